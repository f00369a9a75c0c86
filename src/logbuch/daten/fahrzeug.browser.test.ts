/*
 * Checks that the quick answers about a vehicle, its status and its sails, equal those worked out
 * from all its events. The seeded test sends 300 random steps through two windows on one database
 * and, after each, compares the digests' answer with a full calculation over a copy in memory.
 * Clock, database and digests carry over from step to step, so a failure may stem from a much
 * earlier write. The other tests pin down which events a tap reads, what a digest holds, and that
 * simultaneous taps create nothing twice.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { type Segelstand, zustandText } from '../../cockpit/regeln/segeln/index.ts';
import { Daten } from '../../daten.ts';
import * as Status from '../../fahrzeuge/regeln/status/index.ts';
import {
  datenbankName,
  geoeffnet,
  tuerImAnderenFenster,
  tuerUeber,
} from '../../kern/daten/beispiele/umgebung.ts';
import { MemorySpeicher } from '../../kern/daten/speicher/index.ts';
import { ABGELEITET } from '../../kern/daten/speicher/marken.ts';
import type { Blatt } from '../../kern/daten/speicher/spaetesterTag.ts';
import { wuerfel } from '../../kern/regeln/beispiele/wuerfel.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { lokaleDatumZeit, MINUTE_MS, TAG_MS, weltMinute } from '../../kern/regeln/zeit.ts';
import { antworten, vorhanden } from './beispiele/logbuch.ts';

/**
 * The random steps set only the first two, so the third checks a sail that no event names.
 */
const SEGEL = ['ko-1', 'ko-2', 'ko-3'];
const NAMEN = ['Ablegen', 'Anlegen', 'Anker werfen', 'Anker lichten', 'Notiz', 'Wende'];

/** Status and sails as they are defined: from every event in every logbook, over a store that holds nothing back. */
async function ausAllen(
  fenster: Daten,
  fahrzeugId: string,
): Promise<{ stand: Status.Stand; segel: Segelstand }> {
  // The copy runs on the window's clock, so both calculations mean the same moment by "now".
  const tuer = new Daten(new MemorySpeicher(), { jetzt: fenster.jetzt });
  await tuer.speicher.ersetzenAlles(await fenster.speicher.alleTabellen());
  // Taken over by hand, because this instance is never started.
  tuer.datenraumId = fenster.datenraumId;
  const arten = (await tuer.ereignisartenListe()).map(({ aktuell }) => aktuell.werte);
  // Cancelled trips drop out here, as they do in the digests unless somebody asks for them.
  const reisen = (await tuer.aktivitaetenListe()).filter(
    ({ aktuell, status }) => aktuell.werte.fahrzeugId === fahrzeugId && status !== 'storniert',
  );
  const logbuecher = await Promise.all(reisen.map(({ objekt }) => tuer.logbuchLaden(objekt.id)));
  const ereignisse = logbuecher
    .flatMap((logbuch) => vorhanden(logbuch).abschnitte)
    .flatMap((tag) => (tag.ausgeblendet ? [] : tag.ereignisse))
    .filter((zeile) => zeile.art === 'ereignis')
    // In the order of the instants: abroad the clock shows another time.
    .map((zeile) => ({ ...zeile, zeitpunkt: weltzeit(zeile.geschehen), hier: zeile.zeitpunkt }));
  // If two kinds share a key, the later one in the list wins, as a Map keeps the last value.
  const nachName = new Map(arten.map((art) => [Status.artSchluessel(art.bezeichnung), art]));
  const stand = Status.rechnen(ereignisse, nachName, 'wasser', weltzeit(tuer.jetzt()));
  // The calculation runs in world time, but the status names the clock of the place. So the
  // deciding event is looked up again by instant and name, and its own time is cut to the minute:
  // 16 characters, as in 2026-06-15T12:00.
  const letztes = ereignisse.findLast(
    ({ zeitpunkt, artName }) => zeitpunkt === stand.seit && artName === stand.durch,
  );
  return {
    stand: { ...stand, seit: letztes?.hier.slice(0, 16) ?? null },
    segel: await tuer.segelStand(fahrzeugId),
  };
}

/**
 * Brings every time to UTC in one fixed format, so that comparing the strings compares the
 * instants. What a clock at +13:00 shows as 12:00 becomes 23:00 of the day before.
 */
function weltzeit(zeit: string): string {
  return new Date(weltMinute(zeit) * MINUTE_MS).toISOString().slice(0, 16);
}

/** As an update does that changes the digests: their old ones no longer count. */
async function auszuegeVeralten({ speicher }: Daten): Promise<void> {
  const blaetter: Blatt[] = await speicher.woBeginnt('einstellungen', 'id', ABGELEITET);
  for (const { id, spaetestens } of blaetter) {
    // Only the id and, if there is one, `spaetestens` survive; the digest itself is gone and must
    // be derived again. A missing `spaetestens` stays missing instead of being stored as
    // undefined.
    const blatt = { id, ...(spaetestens !== undefined && { spaetestens }) };
    await speicher.speichern('einstellungen', blatt);
  }
}

/**
 * Windows with the same name share one database, but each has its own instance and whatever that
 * holds in memory.
 */
async function fenster(name: string, uhr: Uhr): Promise<Daten> {
  const tuer = new Daten(await geoeffnet(name), { jetzt: uhr.jetzt });
  await tuer.starten();
  return tuer;
}

/** Two boats, ten trips of three days, and all sorts of writes to them, chosen by a seed. */
async function werft(tuer: Daten, uhr: Uhr, saat: number) {
  // Every choice draws from this one sequence. An added or moved draw therefore changes all later
  // steps of a seed.
  const zufall = wuerfel(saat).zahl;
  const eins = <T>(liste: readonly T[]) => vorhanden(liste[zufall(liste.length)]);
  // Sorted by creation, because the identifiers differ from run to run and a seed could not pick
  // the same record by their order. It reads through the first window, also when another one
  // writes.
  const alle = async (tabelle: 'tagesabschnitte' | 'ereignisse') =>
    (await tuer.speicher.alle(tabelle)).sort((a, b) => a.erstelltAm.localeCompare(b.erstelltAm));
  // From 80 minutes ago to 30 minutes ahead in steps of ten, and in half of the draws also 9 or 4
  // days back or 5 days on. At 12:00 that is 10:40 to 12:30, so some events lie in the future.
  const wann = () => {
    const [datum, zeit] = lokaleDatumZeit(
      Date.parse(uhr.jetzt()) + (zufall(12) - 8) * 600_000 + eins([0, 0, 0, -9, -4, 5]) * TAG_MS,
    ).split('T');
    return { datum: vorhanden(datum), zeit: vorhanden(zeit) };
  };
  const boote = [await angelegt(tuer, 'motorboot', 'A'), await angelegt(tuer, 'motorboot', 'B')];
  const { personId, id: erste } = await laufendeReise(tuer, { fahrzeugId: eins(boote) });
  const reisen = [erste];
  while (reisen.length < 10) {
    reisen.push(
      (await laufendeReise(tuer, { fahrzeugId: eins(boote), verantwortlichId: personId })).id,
    );
  }
  // Two rounds give each trip two more days, all dated today. The second in between keeps their
  // creation times apart, on which the sorting in `alle` relies.
  for (const id of [...reisen, ...reisen]) {
    uhr.weiter({ sekunden: 1 });
    await tuer.abschnittAnlegen(id, { datum: tuer.heute() });
  }
  const arten: string[] = [];
  for (const bezeichnung of NAMEN)
    arten.push(gelungen(await tuer.ereignisartAnlegen({ bezeichnung })).id);
  const selten = () => (zufall(3) === 0 ? 'ja' : 'nein');
  let sicherung = await tuer.speicher.alleTabellen();

  const eintragen = async (wo: Daten) =>
    wo.ereignisAnlegen(eins(await alle('tagesabschnitte')).id, { artId: eins(arten), ...wann() });
  // Their clock holds for the time that they have now.
  const fremde = new Set<string>();
  const anEreignis =
    (schritt: (wo: Daten, id: string, werte: Werte) => Promise<unknown>) => async (wo: Daten) => {
      // Only the eight newest, so that several steps hit the same event.
      const ereignisse = (await alle('ereignisse')).filter(({ id }) => !fremde.has(id)).slice(-8);
      if (ereignisse.length === 0) return;
      const werte = { artId: eins(arten), ...wann(), ausgeblendet: selten() };
      await schritt(wo, eins(ereignisse).id, werte);
    };
  // New events stand here four times, which makes them four of nineteen steps. The loop ignores
  // what a step returns, so a refused write does not end the run.
  const schritte: ((wo: Daten) => Promise<unknown>)[] = [
    eintragen,
    eintragen,
    eintragen,
    eintragen,
    anEreignis((wo, id, werte) => wo.ereignisAendern(id, werte)),
    anEreignis(antworten),
    anEreignis((wo, id) =>
      antworten(wo, id, {
        segelWirkung: eins(['gesetzt', 'gerefft', 'geborgen']),
        segelIds: [eins(SEGEL.slice(0, 2))],
        reffstufe: eins(['1. Reff', '2. Reff']),
      }),
    ),
    // Abroad, where the clock shows a day more or less.
    anEreignis(async (wo, id, werte) => {
      const [stunden, zeitzone] = eins([
        [13, '+13:00'],
        [-11, '-11:00'],
      ] as const);
      // Shifts the instant by the zone's hours, so that the UTC text shows the clock there. At
      // 12:00 UTC a draw of 0 means 10:00 UTC: 23:00 at +13:00, but 23:00 of the day before at
      // -11:00.
      const ms = Date.parse(uhr.jetzt()) - (12 + zufall(12)) * 600_000 + stunden * 3_600_000;
      const dort = new Date(ms).toISOString();
      const wann = { datum: dort.slice(0, 10), zeit: dort.slice(11, 16), zeitzone };
      await antworten(wo, id, { ...werte, ...wann });
      // From now on the other steps leave this event alone, as they would give it a time of the
      // home clock.
      fremde.add(id);
    }),
    // Moved to another day, maybe of another trip.
    anEreignis(async (wo, id) => {
      const ereignis = vorhanden(await wo.speicher.holen('ereignisse', id));
      const { id: abschnittId, aktivitaetId } = eins(await alle('tagesabschnitte'));
      // Day and trip change together, or the event would name a day of another trip. The digests
      // of both trips are affected.
      await wo.speicher.speichern('ereignisse', { ...ereignis, abschnittId, aktivitaetId });
    }),
    // Deleted, and back from another device in pieces.
    anEreignis(async (wo, id) => {
      const ereignis = vorhanden(await wo.speicher.holen('ereignisse', id));
      await wo.speicher.mehrereLoeschen([{ tabelle: 'ereignisse', id }]);
      if (selten() === 'ja') return;
      // Numbering goes on after the entries that are still there.
      const nr = (await wo.speicher.wo('verlaeufe', 'objektId', id)).length + 1;
      const werte = { artId: eins(arten), ...wann(), ausgeblendet: 'nein' };
      const eintrag = neuerVerlaufEintrag('ereignis', id, nr, werte, null, wo.jetzt());
      // The history arrives before its event, so for a moment there is an entry without a record.
      await wo.speicher.speichern('verlaeufe', eintrag);
      await wo.speicher.speichern('ereignisse', ereignis);
    }),
    // As the synchronisation writes: past all operations.
    anEreignis(async (wo, id, werte) => {
      // Only the history grows; the event's own record is not touched, and yet the digest has to
      // follow.
      const nr = (await wo.speicher.wo('verlaeufe', 'objektId', id)).length + 1;
      await wo.speicher.speichern(
        'verlaeufe',
        neuerVerlaufEintrag('ereignis', id, nr, werte, null, wo.jetzt()),
      );
    }),
    async (wo) =>
      wo.abschnittAendern(eins(await alle('tagesabschnitte')).id, {
        ...wann(),
        ausgeblendet: selten(),
      }),
    (wo) =>
      selten() === 'ja'
        ? wo.aktivitaetStornieren(eins(reisen))
        : wo.aktivitaetWiederherstellen(eins(reisen)),
    (wo) =>
      wo.aktivitaetNeuerStand(eins(reisen), (bisher) => ({
        werte: { ...bisher, fahrzeugId: eins(boote) },
      })),
    (wo) =>
      wo.ereignisartAendern(eins(arten), {
        bezeichnung: eins(NAMEN),
        ...eins([
          { danachStatus: '' },
          { danachStatus: 'keine' },
          { danachStatus: 'vor-anker', giltImStatus: 'in-fahrt' },
        ]),
      }),
    async () => uhr.weiter({ minuten: 10 * zufall(5) }),
    async () => uhr.weiter({ minuten: 1440 * zufall(6) }),
    async () => uhr.weiter({ minuten: -10 * zufall(4) }),
    async (wo) => {
      sicherung = await wo.speicher.alleTabellen();
    },
  ];
  // A function, because a later step replaces the backup.
  return { boote, eins, schritte, sicherung: () => sicherung };
}

test.each([7, 2026])(
  'the digests tell the same as all events, also while they are being made anew (seed %i)',
  async (saat) => {
    const [name, uhr] = [datenbankName(), new Uhr()];
    const erstes = await fenster(name, uhr);
    const { boote, eins, schritte, sicherung } = await werft(erstes, uhr, saat);
    let fensterliste = [erstes, await fenster(name, uhr)];
    const gesehen = new Set<string | null>();
    const nachgeholt = vi.spyOn(Daten.prototype, 'auszuegeNachholen');
    for (let nr = 1; nr <= 300; nr++) {
      // No two events are created in the same instant, also after the clock was set back.
      uhr.weiter({ sekunden: 0.001 });
      await eins(schritte)(eins(fensterliste));
      // Happens after steps 110 and 220, and brings back whatever the last backup held.
      if (nr % 110 === 0) await eins(fensterliste).speicher.ersetzenAlles(sicherung());
      if (nr % 11 === 0) await auszuegeVeralten(await fenster(name, uhr));
      // Fresh windows, so that nothing held in memory hides the outdated digests.
      if (nr % 11 === 0) fensterliste = [await fenster(name, uhr), await fenster(name, uhr)];
      const [tuer, boot] = [eins(fensterliste), eins(boote)];
      // Any window may be asked, also one that did not write.
      const { stand } = gelungen(await tuer.fahrzeugStatus(boot));
      const lage = await tuer.segelLage(boot, SEGEL);
      const alles = await ausAllen(tuer, boot);
      expect(stand, `after step ${nr}`).toEqual(alles.stand);
      // A sail that still reads "…" makes no statement yet and is passed over; whatever is stated
      // must be right.
      for (const id of SEGEL.filter((id) => lage[id]?.zustand !== '…')) {
        expect(zustandText(lage[id]), `${id} after step ${nr}`).toBe(zustandText(alles.segel[id]));
      }
      gesehen.add(stand.status);
    }
    // The short way was taken, and what it left out was made behind it.
    expect(nachgeholt.mock.calls.length).toBeGreaterThan(5);
    // The spy sits on the prototype and would go on counting in the next seed.
    nachgeholt.mockRestore();
    // How many of the four they are depends on identifiers that no seed chooses.
    expect(gesehen.size).toBeGreaterThan(1);
  },
);

test('a tap reads the events of its own trip once, and a new start those of none', async () => {
  const [name, uhr] = [datenbankName(), new Uhr()];
  const tuer = await fenster(name, uhr);
  const { fahrzeugId, personId, id: frueher } = await laufendeReise(tuer, { fahrzeugArt: 'auto' });
  const { id } = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId });
  gelungen(await tuer.ereignisSchnell(frueher, 'Abfahrt'));
  await tuer.heutigerTag(id);
  // Has the digests made before the counting starts.
  await tuer.fahrzeugStatus(fahrzeugId);
  uhr.weiter({ minuten: 1 });
  const gelesen = vi.spyOn(Daten.prototype, 'ereignisStaende');
  gelungen(await tuer.ereignisSchnell(id, 'Ankunft'));
  await tuer.fahrzeugStatus(fahrzeugId);
  const status = await (await fenster(name, uhr)).fahrzeugStatus(fahrzeugId);
  expect(status).toMatchObject({ stand: { durch: 'Ankunft' } });
  // One call with one argument, the list holding only this trip. Neither the earlier trip nor the
  // new window adds a reading.
  expect(gelesen.mock.calls).toEqual([[[id]]]);
  gelesen.mockRestore();
});

test('the digests name tank events and sail events, also those of a hidden day', async () => {
  const tuer = await fenster(datenbankName(), new Uhr());
  const { id, fahrzeugId } = await laufendeReise(tuer);
  const notiz = gelungen(await tuer.ereignisSchnell(id, 'Notiz'));
  // Makes one note both a tank event and a sail event.
  await antworten(tuer, notiz.id, {
    tankGebucht: true,
    tankId: 'ko-1',
    segelWirkung: 'gesetzt',
    segelIds: ['ko-2'],
  });
  await tuer.abschnittAendern(notiz.abschnittId, { datum: notiz.datum, ausgeblendet: 'ja' });
  await tuer.aktivitaetStornieren(id);
  // Cancelled, the trip counts only for those who ask for cancelled ones too.
  expect(await tuer.logbuchAuszuege(fahrzeugId)).toEqual([]);
  expect(await tuer.logbuchAuszuege(fahrzeugId, { mitStornierten: true })).toMatchObject([
    {
      status: [],
      tank: [{ id: notiz.id, tankId: 'ko-1', zeitpunkt: '2026-06-15T12:00' }],
      segel: [{ wirkung: 'gesetzt', segelIds: ['ko-2'] }],
    },
  ]);
});

test('two windows that tap at once create each kind and the day once', async () => {
  const hier = await tuerUeber();
  await hier.tuer.starten();
  const dort = await tuerImAnderenFenster(hier);
  await dort.starten();
  const { id } = await laufendeReise(hier.tuer);
  // Both start before either has finished, so each may find neither the kind nor the day.
  await Promise.all([hier.tuer, dort].map((tuer) => tuer.ereignisSchnell(id, 'Notiz')));
  expect(await hier.tuer.ereignisartenListe()).toHaveLength(5);
  // The list must match in length as well: one day, holding the events of both taps.
  expect((await dort.logbuchLaden(id))?.abschnitte).toMatchObject([{ anzahlEreignisse: 2 }]);
});
