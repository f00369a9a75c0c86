import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { Daten } from '../../daten.ts';
import * as Status from '../../fahrzeuge/regeln/status/index.ts';
import {
  datenbankName,
  geoeffnet,
  tuerImAnderenFenster,
  tuerUeber,
} from '../../kern/daten/beispiele/umgebung.ts';
import { MemorySpeicher } from '../../kern/daten/speicher/index.ts';
import { wuerfel } from '../../kern/regeln/beispiele/wuerfel.ts';
import { neuerVerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { lokaleDatumZeit } from '../../kern/regeln/zeit.ts';
import { antworten, vorhanden } from './beispiele/logbuch.ts';

const NAMEN = ['Ablegen', 'Anlegen', 'Anker werfen', 'Anker lichten', 'Notiz', 'Wende'];

/** The status as it is defined: from every event in every logbook, over a store that holds nothing back. */
async function statusAusAllen(fenster: Daten, fahrzeugId: string): Promise<Status.Stand> {
  const tuer = new Daten(new MemorySpeicher(), { jetzt: fenster.jetzt });
  await tuer.speicher.ersetzenAlles(await fenster.speicher.alleTabellen());
  tuer.datenraumId = fenster.datenraumId;
  const arten = (await tuer.ereignisartenListe()).map(({ aktuell }) => aktuell.werte);
  const reisen = (await tuer.aktivitaetenListe()).filter(
    ({ aktuell, status }) => aktuell.werte.fahrzeugId === fahrzeugId && status !== 'storniert',
  );
  const logbuecher = await Promise.all(reisen.map(({ objekt }) => tuer.logbuchLaden(objekt.id)));
  const ereignisse = logbuecher
    .flatMap((logbuch) => vorhanden(logbuch).abschnitte)
    .flatMap((tag) => (tag.ausgeblendet ? [] : tag.ereignisse))
    .filter(({ art }) => art === 'ereignis');
  const nachName = new Map(arten.map((art) => [Status.artSchluessel(art.bezeichnung), art]));
  return Status.rechnen(ereignisse, nachName, 'wasser', tuer.jetztLokal());
}

async function fenster(name: string, uhr: Uhr): Promise<Daten> {
  const tuer = new Daten(await geoeffnet(name), { jetzt: uhr.jetzt });
  await tuer.starten();
  return tuer;
}

/** Two boats, four trips of three days, and all sorts of writes to them, chosen by a seed. */
async function werft(tuer: Daten, uhr: Uhr, saat: number) {
  const zufall = wuerfel(saat).zahl;
  const eins = <T>(liste: readonly T[]) => vorhanden(liste[zufall(liste.length)]);
  const alle = async (tabelle: 'tagesabschnitte' | 'ereignisse') =>
    (await tuer.speicher.alle(tabelle)).sort((a, b) => a.erstelltAm.localeCompare(b.erstelltAm));
  const wann = () => {
    const [datum, zeit] = lokaleDatumZeit(
      new Date(Date.parse(uhr.jetzt()) + (zufall(12) - 8) * 600_000).toISOString(),
    ).split('T');
    return { datum: vorhanden(datum), zeit: vorhanden(zeit) };
  };
  const boote = [await angelegt(tuer, 'motorboot', 'A'), await angelegt(tuer, 'motorboot', 'B')];
  const { personId, id: erste } = await laufendeReise(tuer, { fahrzeugId: eins(boote) });
  const reisen = [erste];
  while (reisen.length < 4) {
    reisen.push(
      (await laufendeReise(tuer, { fahrzeugId: eins(boote), verantwortlichId: personId })).id,
    );
  }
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
  const anEreignis =
    (schritt: (wo: Daten, id: string, werte: Werte) => Promise<unknown>) => async (wo: Daten) => {
      const ereignisse = (await alle('ereignisse')).slice(-8);
      if (ereignisse.length === 0) return;
      const werte = { artId: eins(arten), ...wann(), ausgeblendet: selten() };
      await schritt(wo, eins(ereignisse).id, werte);
    };
  const schritte: ((wo: Daten) => Promise<unknown>)[] = [
    eintragen,
    eintragen,
    eintragen,
    eintragen,
    anEreignis((wo, id, werte) => wo.ereignisAendern(id, werte)),
    anEreignis(antworten),
    // As the synchronisation writes: past all operations.
    anEreignis(async (wo, id, werte) => {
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
    async () => uhr.weiter({ minuten: -10 * zufall(4) }),
    async (wo) => {
      sicherung = await wo.speicher.alleTabellen();
    },
  ];
  return { boote, eins, schritte, sicherung: () => sicherung };
}

test.each([7, 2026])(
  'the status from the digests is the status from all events, after each of 300 random steps (seed %i)',
  async (saat) => {
    const [name, uhr] = [datenbankName(), new Uhr()];
    const erstes = await fenster(name, uhr);
    const { boote, eins, schritte, sicherung } = await werft(erstes, uhr, saat);
    let fensterliste = [erstes, await fenster(name, uhr)];
    const gesehen = new Set<string | null>();
    for (let nr = 1; nr <= 300; nr++) {
      // No two events are created in the same instant, also after the clock was set back.
      uhr.weiter({ sekunden: 0.001 });
      await eins(schritte)(eins(fensterliste));
      if (nr % 110 === 0) await eins(fensterliste).speicher.ersetzenAlles(sicherung());
      if (nr % 22 === 0) fensterliste = [await fenster(name, uhr), await fenster(name, uhr)];
      const [tuer, boot] = [eins(fensterliste), eins(boote)];
      const { stand } = gelungen(await tuer.fahrzeugStatus(boot));
      expect(stand, `after step ${nr}`).toEqual(await statusAusAllen(tuer, boot));
      gesehen.add(stand.status);
    }
    expect([...gesehen].sort()).toEqual(['festgemacht', 'in-fahrt', null, 'vor-anker']);
  },
);

test('a tap reads the events of its own trip once, and a new start those of none', async () => {
  const [name, uhr] = [datenbankName(), new Uhr()];
  const tuer = await fenster(name, uhr);
  const { fahrzeugId, personId, id: frueher } = await laufendeReise(tuer, { fahrzeugArt: 'auto' });
  const { id } = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId });
  gelungen(await tuer.ereignisSchnell(frueher, 'Abfahrt'));
  await tuer.heutigerTag(id);
  await tuer.fahrzeugStatus(fahrzeugId);
  uhr.weiter({ minuten: 1 });
  const gelesen = vi.spyOn(Daten.prototype, 'ereignisStaende');
  gelungen(await tuer.ereignisSchnell(id, 'Ankunft'));
  await tuer.fahrzeugStatus(fahrzeugId);
  const status = await (await fenster(name, uhr)).fahrzeugStatus(fahrzeugId);
  expect(status).toMatchObject({ stand: { durch: 'Ankunft' } });
  expect(gelesen.mock.calls).toEqual([[[id]]]);
  gelesen.mockRestore();
});

test('the digests name tank events and sail events, also those of a hidden day', async () => {
  const tuer = await fenster(datenbankName(), new Uhr());
  const { id, fahrzeugId } = await laufendeReise(tuer);
  const notiz = gelungen(await tuer.ereignisSchnell(id, 'Notiz'));
  await antworten(tuer, notiz.id, {
    tankGebucht: true,
    tankId: 'ko-1',
    segelWirkung: 'gesetzt',
    segelIds: ['ko-2'],
  });
  await tuer.abschnittAendern(notiz.abschnittId, { datum: notiz.datum, ausgeblendet: 'ja' });
  await tuer.aktivitaetStornieren(id);
  expect(await tuer.logbuchAuszuege(fahrzeugId)).toEqual([]);
  expect(await tuer.logbuchAuszuege(fahrzeugId, { mitStornierten: true })).toMatchObject([
    {
      status: [],
      tank: [{ id: notiz.id, tankId: 'ko-1', zeitpunkt: '2026-06-15T12:00' }],
      segel: [{ segelWirkung: 'gesetzt', segelIds: ['ko-2'] }],
    },
  ]);
});

test('two windows that tap at once create each kind and the day once', async () => {
  const hier = await tuerUeber();
  await hier.tuer.starten();
  const dort = await tuerImAnderenFenster(hier);
  await dort.starten();
  const { id } = await laufendeReise(hier.tuer);
  await Promise.all([hier.tuer, dort].map((tuer) => tuer.ereignisSchnell(id, 'Notiz')));
  expect(await hier.tuer.ereignisartenListe()).toHaveLength(5);
  expect((await dort.logbuchLaden(id))?.abschnitte).toMatchObject([{ anzahlEreignisse: 2 }]);
});
