/*
 * Lets two devices, `a` and `b`, change the same records apart from each other and checks that
 * both hold the same result once they have synchronised. The usual course is a common start with
 * `abgleichen(a, b)`, separate changes, then `abgleichen(a, b, a)`: `a` sends, `b` fetches and
 * lays together, and `a` fetches the outcome. One clock serves both devices, so a test decides
 * which change is the later one. `inRuhe` closes most tests by making sure that a further round
 * sends nothing. Some tests add a third device without the keyword, or disturb the network.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { anBord, laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, gelungen, idVon, neuePerson } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { istSichtbar } from '../../kern/regeln/ausblenden.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import * as Tanken from '../../komponenten/regeln/tanken/index.ts';
import * as Baukasten from '../../logbuch/regeln/baukasten/index.ts';
import { eingebaut, tankMit } from '../../zaehler/daten/beispiele/boot.ts';
import { Testnetz } from './beispiele/dienst.ts';

let dienst: Testnetz;
let uhr: Uhr;
let a: Daten;
let b: Daten;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  // Shared by the devices and moved only by hand. Two changes without a step of the clock between
  // them would have the same instant, and neither would be the later one.
  uhr = new Uhr();
  a = await dienst.geraet({ uhr });
  b = await dienst.geraet({ uhr });
});
afterEach(() => dienst.beenden());

test('a trip that one device has prolonged stays so when the other adds a note', async () => {
  const { id } = await laufendeReise(a, { bisDatum: '2026-06-21' });
  await abgleichen(a, b);
  const aendern = async (tuer: Daten, neu: Werte) => {
    // The values are read on the device that changes them and sent back in full, as a form does.
    // What that device has not heard of yet therefore goes along in its old state.
    const { werte } = (await tuer.aktivitaetLaden(id))?.aktuell ?? {};
    gelungen(await tuer.aktivitaetAendern(id, { ...werte, ...neu }));
    uhr.weiter({ stunden: 3 });
  };
  await aendern(a, { bisDatum: '2026-06-28' });
  // This change is three hours younger and still carries 2026-06-21 as the end. It must not win as
  // a whole: only the note was changed here, so the prolongation to 2026-06-28 has to stand.
  await aendern(b, { notiz: 'Schlüssel beim Hafenmeister' });
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    expect((await tuer.aktivitaetLaden(id))?.aktuell.werte).toMatchObject({
      bisDatum: '2026-06-28',
      notiz: 'Schlüssel beim Hafenmeister',
    });
  }
  await inRuhe();
});

test('what two devices correct on a vehicle and on a part of it both stands', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const motor = await idVon(a.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  await abgleichen(a, b);
  const laenger = { bezeichnung: 'Möwe', laenge: '12' };
  gelungen(await a.fahrzeugAendern(boot, laenger, 'segelboot-monohull'));
  gelungen(await a.komponenteAendern(motor, { bezeichnung: 'Motor', hersteller: 'Volvo' }));
  uhr.weiter({ minuten: 1 });
  // Both devices have saved the name, but only `b` has changed it, and later. So the name comes
  // from `b`, while the length and the new kind come from `a`.
  gelungen(await b.fahrzeugAendern(boot, { bezeichnung: 'Seemöwe' }));
  gelungen(await b.komponenteAendern(motor, { bezeichnung: 'Hauptmotor' }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const werte = { bezeichnung: 'Seemöwe', laenge: 12 };
    const art = 'segelboot-monohull';
    expect((await tuer.fahrzeugLaden(boot))?.aktuell).toMatchObject({ art, werte });
    expect((await tuer.komponenteLaden(motor))?.aktuell.werte).toMatchObject({
      bezeichnung: 'Hauptmotor',
      hersteller: 'Volvo',
    });
  }
  await inRuhe();
});

/** An engine that both devices know, with 100 hours on its counter. */
async function motorMitStand() {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const motor = await idVon(a.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  const { id } = gelungen(await a.motorZaehler(boot, motor));
  gelungen(await a.zaehlerStandEintragen(id, { wert: 100 }));
  await abgleichen(a, b);
  return { motor, id };
}

test('the hours that two devices count apart add up, but those of one run count once', async () => {
  const { motor, id } = await motorMitStand();
  const fahren = async (stunden: number, ...geraete: Daten[]) => {
    // All the devices start before the clock moves and stop after it. Given two of them, both runs
    // cover the very same hours.
    for (const tuer of geraete) gelungen(await tuer.motorStart(motor));
    uhr.weiter({ stunden });
    for (const tuer of geraete) gelungen(await tuer.motorStopp(motor));
  };
  const steht = async (wert: number) => {
    await abgleichen(a, b, a);
    for (const tuer of [a, b]) expect((await tuer.neuesterStand(id))?.wert).toBe(wert);
  };
  await fahren(2, a);
  await fahren(3, b);
  // Two runs one after the other, each known to one device only: 100 + 2 + 3.
  await steht(105);
  const { laeufe } = await a.laufDokument();
  // The clock has stood still since `b` stopped the engine, so the run that ends at this very
  // instant is the one of three hours. `a` knows it from the round inside `steht`.
  const letzter = laeufe.find(({ stopp }) => stopp === uhr.jetzt())?.id ?? '';
  gelungen(await a.motorLaufKorrigieren(letzter, { datum: a.heute(), zeit: '16:00' }));
  await fahren(1, a, b);
  // The sum is the same as before because the correction takes off one hour and the run on both
  // devices adds one: 105 - 1 + 1. Counted twice, that last hour would give 106.
  await steht(105);
  await inRuhe();
});

test('a counter that is read while another device counts the hours of its engine has them once', async () => {
  const { motor, id } = await motorMitStand();
  gelungen(await b.motorStart(motor));
  uhr.weiter({ stunden: 2 });
  gelungen(await a.zaehlerStandEintragen(id, { wert: 103 }));
  uhr.weiter({ stunden: 1 });
  gelungen(await b.motorStopp(motor));
  await abgleichen(a, b, a);
  // The reading of 103 already contains the two hours that the engine had run by then. Only the
  // hour after it is added, which makes 104 and not 106.
  for (const tuer of [a, b]) expect((await tuer.neuesterStand(id))?.wert).toBe(104);
  await inRuhe();
});

describe('an engine', () => {
  const um = (zeit: string) => uhr.stellen(`2026-06-${zeit}`);
  let motor: string;
  let id: string;
  beforeEach(async () => {
    um('15T07:00');
    // The parentheses are needed: without them the line would begin a block, not an assignment to
    // the two outer variables.
    ({ motor, id } = await motorMitStand());
  });

  const starten = (tuer: Daten) => idVon(tuer.motorStart(motor));
  const stoppen = async (tuer: Daten) => gelungen(await tuer.motorStopp(motor));
  // Without a date the reading counts for today by the device's clock. The cases with a late entry
  // pass the day before.
  const ablesen = async (tuer: Daten, wert: number, datum = tuer.heute()) =>
    gelungen(await tuer.zaehlerStandEintragen(id, { wert, datum }));
  const ende = async (tuer: Daten, lauf: string, zeit: string) =>
    gelungen(await tuer.motorLaufKorrigieren(lauf, { datum: '2026-06-15', zeit }));
  /** It ran from 8 to 11, which the device that stops it at 18 has not heard yet. */
  const zweimalStoppen = async () => {
    // The round between start and stop is what matters: `b` knows the run and can stop it, but has
    // not heard that it ended at 11.
    um('15T08:00');
    const lauf = await starten(a);
    await abgleichen(a, b);
    um('15T11:00');
    await stoppen(a);
    um('15T18:00');
    await stoppen(b);
    return lauf;
  };

  // Each row has a title, the hours expected on both devices and the steps that lead there. The
  // counter stands at 100 at the start, and the closing rounds are the same for all rows.
  test.each<[string, number, () => Promise<void>]>([
    [
      'stopped again on a device that has not heard of its stop',
      103,
      async () => {
        // The stop at 11 counts, three hours after the start: 103. The stop at 18 would make it
        // 110.
        await zweimalStoppen();
      },
    ],
    [
      'whose first stop comes last',
      103,
      async () => {
        await zweimalStoppen();
        // `b` synchronises first, so the service has the stop at 18 before it hears of the one at
        // 11. The order of arrival must not change the 103.
        await abgleichen(b);
      },
    ],
    [
      'forgotten, read off meanwhile, and corrected late',
      102,
      async () => {
        um('15T08:00');
        const lauf = await starten(a);
        um('16T02:00');
        // Stopped 18 hours after the start, with none of it sent. When `b` reads the counter six
        // hours later, it knows nothing of this run.
        await stoppen(a);
        um('16T08:00');
        await ablesen(b, 102);
        um('16T09:00');
        // Corrected, the run has two hours and lies before the reading of 102, which therefore
        // contains them. Adding them again would give 104.
        await ende(a, lauf, '10:00');
      },
    ],
    [
      'corrected on one device, and stopped once more on the other',
      102,
      async () => {
        um('15T08:00');
        const lauf = await starten(a);
        await abgleichen(a, b);
        um('15T11:00');
        await stoppen(a);
        // The correction to 10 o'clock leaves two hours. The stop on `b`, though later than both,
        // may bring back neither 11 nor 18 o'clock.
        await ende(a, lauf, '10:00');
        um('15T18:00');
        await stoppen(b);
      },
    ],
    [
      'stopped on both devices, and corrected once they have heard of each other',
      102,
      async () => {
        const lauf = await zweimalStoppen();
        // `b` goes first and last: it sends its own stop, then `a` sends the earlier one, and `b`
        // fetches that before it corrects the run.
        await abgleichen(b, a, b);
        const { laeufe } = await b.laufDokument();
        const [eintrag] = await b.motorenListe(laeufe[0]?.fahrzeugId ?? '');
        expect(eintrag?.laeufe[0]?.korrigierbar).toBe(true);
        await ende(b, lauf, '10:00');
      },
    ],
    [
      'that ran after a reading which is entered late, elsewhere',
      104,
      async () => {
        um('16T08:00');
        await starten(a);
        um('16T10:00');
        await stoppen(a);
        um('17T08:00');
        // Entered last but dated the 15th, so the two hours of the 16th come after the reading and
        // are added: 102 + 2. `b` does not know that run when it enters the reading.
        await ablesen(b, 102, '2026-06-15');
      },
    ],
    [
      'that ran on both devices after such a reading',
      105,
      async () => {
        // The runs do not overlap and lie after the reading that follows below, so both are added
        // to it: 102 + 2 + 1.
        for (const [tuer, beginn, schluss] of [
          [a, '16T08:00', '16T10:00'],
          [b, '16T12:00', '16T13:00'],
        ] as const) {
          um(beginn);
          await starten(tuer);
          um(schluss);
          await stoppen(tuer);
        }
        um('17T08:00');
        await ablesen(b, 102, '2026-06-15');
      },
    ],
    [
      'read off on one device before a reading of the day before is entered on the other',
      106,
      async () => {
        um('16T08:00');
        await ablesen(a, 106);
        um('16T09:00');
        // Entered an hour after the other reading, but for the day before it. The newest reading
        // is the one with the later date, so the counter stays at 106.
        await ablesen(b, 102, '2026-06-15');
      },
    ],
  ])('%s counts %i hours on both devices', async (_, wert, tun) => {
    await tun();
    await abgleichen(a, b, a);
    for (const tuer of [a, b]) expect((await tuer.neuesterStand(id))?.wert).toBe(wert);
    await inRuhe();
  });

  test('that was started where nobody had heard of the run before runs on once that one is over', async () => {
    um('15T08:00');
    await starten(a);
    await abgleichen(a);
    um('15T11:00');
    await stoppen(a);
    um('15T18:00');
    // `b` has not synchronised since the first start, so for it the engine stands still and this
    // begins a run of its own.
    const zweiter = await starten(b);
    // It hears of the start by now, and only later of the stop.
    await abgleichen(b);
    // Two open runs for one engine are not shown side by side: as long as the stop is unknown
    // here, a single one remains.
    expect((await b.laufDokument()).laeufe).toHaveLength(1);
    await abgleichen(a, b);
    for (const tuer of [a, b]) {
      const { laeufe } = await tuer.laufDokument();
      // With the stop at 11 known, the second run is there again under its own id and still open.
      // It must not have been lost in the meantime.
      expect(laeufe.filter(({ stopp }) => !stopp)).toMatchObject([{ id: zweiter }]);
      expect(laeufe).toHaveLength(2);
    }
    um('15T20:00');
    await stoppen(b);
    await abgleichen(b, a);
    // The first run from 8 to 11 and the second from 18 to 20 are added to the start: 100 + 3 + 2.
    for (const tuer of [a, b]) expect((await tuer.neuesterStand(id))?.wert).toBe(105);
    await inRuhe();
  });

  test('that was started again goes on when the run before is stopped once more elsewhere', async () => {
    um('15T08:00');
    await starten(a);
    await abgleichen(a, b);
    um('15T11:00');
    await stoppen(a);
    um('15T12:00');
    const zweiter = await starten(a);
    um('15T18:00');
    // `b` knows only the first run, so its stop is meant for that one. Applied to the engine as
    // such, it would end the second run, which `a` started at 12.
    await stoppen(b);
    await abgleichen(a, b, a);
    for (const tuer of [a, b]) {
      expect((await tuer.laufDokument()).laeufe).toMatchObject([
        { stopp: new Date('2026-06-15T11:00').toISOString() },
        { id: zweiter, stopp: null },
      ]);
    }
    um('15T20:00');
    await stoppen(b);
    await abgleichen(b, a);
    // Three hours of the first run and eight of the second, from 12 to 20: 100 + 3 + 8.
    expect((await a.neuesterStand(id))?.wert).toBe(111);
    await inRuhe();
  });
});

test('a proof whose kind both devices took from the suggestions is one that the check finds', async () => {
  const schein = 'DE_FEV_FUEHRERSCHEIN_EU';
  const { id, fahrzeugId, personId } = await laufendeReise(a);
  await abgleichen(a, b);
  const artA = await idVon(a.nachweisartAusVorschlag(schein));
  uhr.weiter({ minuten: 1 });
  // Made from the same suggestion a minute later, before either device knows of the other's. The
  // earlier kind, `artA`, is the one expected to remain.
  const artB = await idVon(b.nachweisartAusVorschlag(schein));
  const angaben = { gueltigBis: '2030-01-01', datei: new File(['x'], 'scan.jpg') };
  // The proof hangs on the kind of `b`, and the requirement below on the kind of `a`. The check
  // can allow the trip only if both lead to the same kind.
  await idVon(b.nachweisAnlegen('person', personId, artB, angaben));
  gelungen(await a.anforderungAnlegen(fahrzeugId, { bezeichnung: 'Schein', artIds: [artA] }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const arten = (await tuer.nachweisartenListe('person')).filter(istSichtbar);
    expect(arten).toMatchObject([{ objekt: { id: artA }, anzahlNachweise: 1 }]);
    expect((await tuer.aktivitaetPruefung(id))?.befaehigung.ergebnis).toBe('erlaubt');
    // Taking the suggestion once more returns the kind that is there and does not make a third
    // one.
    expect(await tuer.nachweisartAusVorschlag(schein)).toMatchObject({ id: artA });
  }
  await inRuhe();
});

test('kinds of proof become one also where the fetch that brings them breaks off', async () => {
  const schein = 'DE_FEV_FUEHRERSCHEIN_EU';
  const { personId } = await laufendeReise(a);
  await abgleichen(a, b);
  await idVon(a.nachweisartAusVorschlag(schein));
  const artB = await idVon(b.nachweisartAusVorschlag(schein));
  await idVon(b.nachweisAnlegen('person', personId, artB, { gueltigBis: '2030-01-01' }));
  await abgleichen(b);
  // Small pages spread what `a` has to fetch over several requests, so that the connection can
  // fail between two of them.
  dienst.seitengroesse = 2;
  let weg = false;
  dienst.stoerung = async (_, tun) => {
    if (weg) throw new TypeError('Failed to fetch');
    const antwort = await tun();
    // The answer that contains the proofs is still delivered. Only the request after it fails, so
    // `a` is left with part of what belongs together.
    weg = JSON.stringify(antwort).includes('"tabelle":"nachweise"');
    return antwort;
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ ok: false, offline: true });
  dienst.stoerung = (_, tun) => tun();
  await abgleichen(a);
  // The run with the network restored has to finish what the broken one began, even though some of
  // the records had already arrived.
  expect((await a.nachweisartenListe('person')).filter(istSichtbar)).toHaveLength(1);
});

test('a change of skipper has the time that one device has corrected, and the note of the other', async () => {
  const { id } = await laufendeReise(a, { vonDatum: '2026-06-14' });
  const { personId } = await anBord(a, id, 'Ben', { rolle: 'stellvertreter' });
  const um = (abZeit: string) => ({ abDatum: '2026-06-15', abZeit });
  const wechsel = gelungen(
    await a.verantwortungWechseln(id, personId, um('10:00')),
  ).verantwortungId;
  await abgleichen(a, b);
  gelungen(await a.wechselAendern(wechsel, um('09:00')));
  uhr.weiter({ minuten: 1 });
  // The later change repeats 10:00, the time that `b` still knows. Since `b` has not altered it,
  // the 09:00 of `a` stands and only the note is added.
  gelungen(await b.wechselAendern(wechsel, { ...um('10:00'), notiz: 'Anna schläft' }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    expect((await tuer.wechselLaden(wechsel))?.wechsel).toMatchObject({
      zeit: '09:00',
      notiz: 'Anna schläft',
    });
  }
  await inRuhe();
});

test('whom both devices take on board is there once', async () => {
  const { id } = await laufendeReise(a);
  const ben = await neuePerson(a, 'Ben');
  await abgleichen(a, b);
  gelungen(await a.besatzungHinzufuegen(id, ben, { rolle: 'crew' }));
  uhr.weiter({ minuten: 1 });
  // The second entry for the same person, a minute later and with another role. One entry is to
  // remain, and it has the later role.
  gelungen(await b.besatzungHinzufuegen(id, ben, { rolle: 'stellvertreter' }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const { besatzung } = (await tuer.aktivitaetLaden(id)) ?? {};
    expect(besatzung).toMatchObject([
      { person: { name: 'Anna' } },
      { person: { name: 'Ben' }, aktuell: { werte: { rolle: 'stellvertreter' } } },
    ]);
  }
  await inRuhe();
});

test('a tank holds what both devices have filled in, and each refuelling what both have corrected', async () => {
  const { id, fahrzeugId } = await laufendeReise(a);
  const tankId = await eingebaut(a, fahrzeugId, 'tank', {
    bezeichnung: 'Diesel',
    ...tankMit('Diesel', 200, 30),
  });
  const { fragen, wirkungen } = { ...Baukasten.vorlage('tanken') };
  gelungen(await a.ereignisartAnlegen({ bezeichnung: 'Tanken', fragen, wirkungen }));
  await abgleichen(a, b);
  const tanken = async (tuer: Daten, menge: string) => {
    // The hour between them fixes the order of the two refuellings, on which the levels after each
    // of them depend.
    uhr.weiter({ stunden: 1 });
    const ereignis = await idVon(tuer.ereignisSchnell(id, 'Tanken'));
    const antworten = { tankId, voll: 'nein', literpreis: '1,8', menge };
    return idVon(tuer.ereignisAblaufAusfuehren(ereignis, antworten));
  };
  const erstes = await tanken(a, '40');
  const zweites = await tanken(b, '20');
  const pegel = async (tuer: Daten) => [
    (await tuer.ereignisLaden(erstes))?.aktuell.werte['fuellstandNach'],
    (await tuer.ereignisLaden(zweites))?.aktuell.werte['fuellstandNach'],
    (await tuer.komponenteLaden(tankId))?.aktuell.werte['fuellstand'],
  ];
  await abgleichen(a, b, a);
  // The tank starts with 30 litres. Alone, `b` would reckon 30 + 20 = 50 for its refuelling; with
  // that of `a` before it, the levels are 30 + 40 = 70 and 70 + 20 = 90.
  for (const tuer of [a, b]) expect(await pegel(tuer)).toEqual([70, 90, 90]);

  gelungen(await a.tankvorgangAendern(erstes, { menge: '50' }));
  uhr.weiter({ minuten: 1 });
  gelungen(await b.tankvorgangAendern(erstes, { literpreis: '2' }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const { werte } = (await tuer.ereignisLaden(erstes))?.aktuell ?? {};
    // No device has had this amount before: `a` knew 50 litres at the old price, `b` 40 litres at
    // the new one. It has to be reckoned anew from both corrections, 50 times 2, and the cost
    // entry follows it.
    expect(werte).toMatchObject({ menge: 50, literpreis: 2, betrag: 100 });
    const posten = await tuer.kostenLaden(String(werte?.['kostenId']));
    expect(posten?.aktuell.werte).toMatchObject({ betrag: 100 });
    // The ten litres more in the first refuelling raise the level after the second one and that of
    // the tank too.
    expect(await pegel(tuer)).toEqual([80, 100, 100]);
  }
  await inRuhe();
});

describe('the consumption of a tank', () => {
  let tankId: string;
  let reise: string;
  let motor: string;

  /** The engine burns 9 litres an hour, and both devices know the tank of 300 to be full. */
  beforeEach(async () => {
    const { id, fahrzeugId } = await laufendeReise(a, { bisDatum: '2026-06-21' });
    reise = id;
    const diesel = { bezeichnung: 'Diesel', ...tankMit('Diesel', 300, 200) };
    // The tank takes 300 litres and holds 200. The refuelling of 100 at the end of this setup
    // fills it up, which gives the consumption a known beginning.
    tankId = await eingebaut(a, fahrzeugId, 'tank', diesel);
    motor = await eingebaut(a, fahrzeugId, 'motor', {
      ...{ bezeichnung: 'Motor', verbraucher: 'ja', stoff: 'Diesel', verbrauchAus: 'stunden' },
      quellen: [tankId],
    });
    const zaehler = gelungen(await a.motorZaehler(fahrzeugId, motor)).id;
    gelungen(await a.zaehlerStandEintragen(zaehler, { wert: 100 }));
    const { fragen, wirkungen } = { ...Baukasten.vorlage('tanken') };
    gelungen(await a.ereignisartAnlegen({ bezeichnung: 'Tanken', fragen, wirkungen }));
    await tanken(a, '100');
    await abgleichen(a, b);
  });

  const fahren = async (tuer: Daten, stunden: number) => {
    gelungen(await tuer.motorStart(motor));
    uhr.weiter({ stunden });
    gelungen(await tuer.motorStopp(motor));
  };
  const tanken = async (tuer: Daten, menge: string, voll = 'ja') => {
    // Three minutes apart, two entries never share an instant, yet they are close enough to be one
    // visit to the pump entered on both devices.
    uhr.weiter({ minuten: 3 });
    const ereignis = await idVon(tuer.ereignisSchnell(reise, 'Tanken'));
    const antworten = { tankId, voll, literpreis: '1,8', menge };
    return idVon(tuer.ereignisAblaufAusfuehren(ereignis, antworten));
  };
  const angeben = async (tuer: Daten, fuellstand: number) => {
    uhr.weiter({ minuten: 3 });
    const { werte } = (await tuer.komponenteLaden(tankId))?.aktuell ?? {};
    // The other values go along unchanged, so that only the level counts as stated.
    gelungen(await tuer.komponenteAendern(tankId, { ...werte, fuellstand }));
  };

  test.each<[string, number, () => Promise<void>]>([
    [
      'begins with the refuelling that only the other device knew of',
      9,
      async () => {
        await fahren(a, 10);
        await tanken(a, '90');
        // `b` does not know of the refuelling with 90 litres. Once it does, its own 9 litres
        // belong to the one hour since then, not to everything since the tank was first full.
        await fahren(b, 1);
        await tanken(b, '9');
      },
    ],
    [
      'is that of the way to the pump where both have entered the one refuelling',
      90,
      async () => {
        await fahren(a, 10);
        await tanken(a, '90');
        // The same visit to the pump, typed with slightly different litres. Taken for a second
        // one, it would follow the first without an hour in between.
        await tanken(b, '89,8');
      },
    ],
    [
      'is that of the last day where both fill up the same litres each day',
      90,
      async () => {
        await fahren(a, 10);
        await tanken(a, '90');
        uhr.weiter({ stunden: 8 });
        // The litres are the same as the day before, but ten hours of running lie between. So
        // these are two refuellings, and the 90 litres are those of the second stretch.
        await fahren(b, 10);
        await tanken(b, '90');
      },
    ],
    [
      'outlives a level that was stated, until another one is known',
      90,
      async () => {
        await fahren(a, 10);
        await tanken(a, '90');
        // The stated level begins a new reckoning. What was measured before it, 90 litres in ten
        // hours, is still expected at the end, although both devices refuel afterwards.
        await angeben(a, 250);
        await abgleichen(a, b);
        await tanken(a, '20', 'nein');
        await fahren(b, 1);
        await tanken(b, '59');
      },
    ],
  ])('%s', async (_, liter, tun) => {
    await tun();
    await abgleichen(a, b, a);
    for (const tuer of [a, b]) {
      const tank = await tuer.komponenteLaden(tankId);
      const [gemessen] = await tuer.tanksGemessen(tank ? [tank] : []);
      const { verbrauch, reichweite } = Tanken.tankwerte(gemessen?.aktuell.werte ?? {});
      expect(Math.round(verbrauch?.liter ?? 0)).toBe(liter);
      // A full tank of 300 litres at 9 litres an hour lasts 33.3 hours, rounded to 33. It is the
      // same in all rows because the rate is.
      expect(Math.round(reichweite?.[0]?.wert ?? 0)).toBe(33);
    }
    await inRuhe();
  });

  test('gets no further entry where another device has only reckoned it again', async () => {
    await fahren(a, 10);
    const id = await tanken(a, '90');
    await abgleichen(a, b);
    // Taken before the two new refuellings, which make the devices reckon the values around this
    // one again. Such reckoning is no correction by a person and may leave no trace in the
    // history.
    const vorher = await a.verlaufVon('ereignis', id);
    await tanken(a, '20');
    await tanken(b, '9');
    await abgleichen(a, b, a);
    expect(await a.verlaufVon('ereignis', id)).toEqual(vorher);
  });
});

test('a box of the trip that both devices open holds what is in it once', async () => {
  const { id } = await laufendeReise(a);
  await abgleichen(a, b);
  for (const tuer of [a, b]) {
    // Both devices state the same 200 at the start. Counted once, they make 250 with the payment
    // of 50; counted twice, it would be 450.
    gelungen(await tuer.kasseBuchen(id, { art: 'anfang', betrag: '200' }));
    uhr.weiter({ minuten: 1 });
  }
  gelungen(await b.kasseBuchen(id, { art: 'einzahlung', betrag: '50' }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    expect((await tuer.kasseInfo(id)).rechnung).toMatchObject({ anfang: 200, stand: 250 });
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
  await inRuhe();
});

test('two openings of a box that differ in their money both count', async () => {
  const { id } = await laufendeReise(a);
  await abgleichen(a, b);
  const oeffnen = async (tuer: Daten, waehrung: string, betrag: string, euro: string) =>
    gelungen(await tuer.kasseBuchen(id, { art: 'anfang', waehrung, betrag, euro }));
  await oeffnen(a, 'NOK', '200', '18');
  await oeffnen(b, 'NOK', '500', '45');
  await oeffnen(a, 'DKK', '100', '13');
  // The amounts in this currency are equal and only the euros differ, 13 and 14. That is enough
  // for two separate openings.
  await oeffnen(b, 'DKK', '100', '14');
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const kassen = await tuer.kassenListe(id);
    // The box in DKK comes first: 100 + 100, for 13 + 14 euros. Then the one in NOK: 200 + 500,
    // for 18 + 45 euros.
    expect(kassen.map(({ rechnung }) => [rechnung.stand, rechnung.euroEingezahlt])).toEqual([
      [200, 27],
      [700, 63],
    ]);
  }
  await inRuhe();
});

test('no two moves hide a component: the later one counts', async () => {
  const boot = await angelegt(a, 'segelboot-monohull', 'Möwe');
  const neu = (bezeichnung: string, art: string | null, unter: string | null = null) => {
    uhr.weiter({ minuten: 1 });
    return idVon(a.komponenteAnlegen(boot, unter, art, { bezeichnung }));
  };
  const motor = await neu('Motor', 'motor');
  const segel = await neu('Großsegel', 'segel');
  const latte = await neu('Latte', null, segel);
  await abgleichen(a, b);
  gelungen(await b.komponenteVerschieben(motor, { parentId: latte }));
  uhr.weiter({ minuten: 1 });
  // Each move is allowed where it is made, but together they form a ring: the engine below the
  // batten, the batten below the sail, the sail below the engine. A list that starts at the top
  // would show none of the three.
  gelungen(await a.komponenteVerschieben(segel, { parentId: motor }));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    const plaetze = (await tuer.komponentenListe(boot)).map(({ komponente }) => komponente);
    expect(plaetze).toMatchObject([
      { id: motor, parentId: null, art: 'motor' },
      { id: segel, parentId: motor },
      { id: latte, parentId: segel },
    ]);
    // From there it can be moved again.
    gelungen(await tuer.komponenteVerschieben(segel, { parentId: null, art: 'segel' }));
    // The earlier move was set aside, not lost. With the sail back at the top, the engine is found
    // below the batten again, and sail, batten, engine make a depth of 3.
    expect((await tuer.komponenteLaden(motor))?.tiefe).toBe(3);
  }
});

test('parts whose upper ones are still on their way keep their place', async () => {
  const boot = await angelegt(a, 'segelboot-monohull', 'Möwe');
  await abgleichen(a, b);
  const ids: string[] = [];
  for (let n = 0; n < 30; n++) {
    const art = n > 0 ? null : 'mast';
    // Each part is put below the one before it, so the 30 parts form a single chain with the mast
    // at its top.
    const neu = a.komponenteAnlegen(boot, ids.at(-1) ?? null, art, { bezeichnung: `Teil ${n}` });
    ids.push(await idVon(neu));
  }
  const wege = async (tuer: Daten) =>
    new Map(
      (await tuer.speicher.alle('komponenten')).map(({ id, parentId }) => [id, parentId] as const),
    );
  const vorher = await wege(a);
  let pakete = 0;
  dienst.stoerung = (pfad, tun) => {
    // The counter rises only for sending requests. The first package gets through and the later
    // ones fail, so the service holds a piece of the chain.
    if (pfad.includes('/senden') && ++pakete > 1) throw new TypeError('Failed to fetch');
    return tun();
  };
  expect(await a.abgleichAusfuehren()).toMatchObject({ offline: true });
  dienst.stoerung = (_, tun) => tun();
  await abgleichen(b);
  const lose = (await b.komponentenListe(boot)).filter(({ komponente }) => !komponente.parentId);
  // Only the mast truly has no upper part. The others appear at the top because `b` has not
  // received what they hang on.
  expect(lose.length).toBeGreaterThan(1);
  // Hiding a part saves it on `b`. The place that it seems to have there must not be written
  // along, or it would overrule the true one.
  for (const { komponente } of lose) gelungen(await b.komponenteAusblenden(komponente.id, true));
  await abgleichen(a, b, a);
  for (const tuer of [a, b]) {
    expect(await wege(tuer)).toEqual(vorher);
    expect((await tuer.komponenteLaden(ids.at(-1) ?? ''))?.weg).toHaveLength(29);
  }
  await inRuhe();
});

test('a component that both devices have moved is named where its other place is kept', async () => {
  const boot = await angelegt(a, 'segelboot-monohull', 'Möwe');
  const segel = await idVon(a.komponenteAnlegen(boot, null, 'segel', { bezeichnung: 'Fock' }));
  await abgleichen(a, b);
  gelungen(await a.komponenteVerschieben(segel, { parentId: null, art: 'mast' }));
  gelungen(await b.komponenteVerschieben(segel, { parentId: null, art: 'sonstiges' }));
  // `b` comes second, so it meets the other place at the service and keeps the conflict.
  await abgleichen(a, b);
  const [konflikt] = await b.abgleichKonflikte();
  expect(konflikt?.text).toBe('Komponente: Fock');
});

test.each(['comes first', 'comes last'])(
  'a private value and a correction on a device without keyword, which %s, both stand',
  async (wann) => {
    const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
    // Without the keyword this device cannot read the sealed values, yet it takes part in every
    // round and may change the rest.
    const c = await dienst.geraet({ uhr, wort: null });
    await abgleichen(a, c, b);
    const telefon = async () => {
      const { werte } = (await a.personLaden(anna))?.aktuell ?? {};
      gelungen(await a.personAendern(anna, { ...werte, telefon: '0431 2', notiz: '' }));
      uhr.weiter({ minuten: 1 });
    };
    // The titles speak of the correction on `c`: where it comes last, the private values are
    // changed before it, otherwise after it.
    if (wann === 'comes last') await telefon();
    gelungen(await c.personAendern(anna, { bezeichnung: 'Anne', email: 'anne@example.org' }));
    uhr.weiter({ minuten: 1 });
    if (wann === 'comes first') await telefon();
    // The one that sees least lays them together.
    await abgleichen(a, c, b, a);
    const werte = async (tuer: Daten) => (await tuer.personLaden(anna))?.aktuell.werte ?? {};
    for (const tuer of [a, b]) {
      expect(await werte(tuer)).toMatchObject({ bezeichnung: 'Anne', telefon: '0431 2' });
      // An emptied note may be stored as empty text or be absent. Both count as gone; only the old
      // text must not return.
      expect((await werte(tuer))['notiz'] ?? '').toBe('');
    }
    // Who goes on from there takes nothing away that comes to light later.
    gelungen(await b.personAendern(anna, { ...(await werte(b)), bezeichnung: 'Änne' }));
    // The address typed on `c` is not asked for in the checks before this. With the keyword set,
    // it has to reach all three devices, although `b` has saved the person in between.
    await c.geheimWortSetzen('Sturmvogel 7');
    await abgleichen(b, c, a, b, c, a);
    for (const tuer of [a, b, c]) {
      expect(await werte(tuer)).toMatchObject({
        bezeichnung: 'Änne',
        telefon: '0431 2',
        email: 'anne@example.org',
      });
      expect((await werte(tuer))['notiz'] ?? '').toBe('');
    }
    await inRuhe(c);
  },
);

test('a vehicle that a device without the keyword takes back leaves nothing sealed for ever', async () => {
  const boot = await angelegt(a, 'motorboot', 'Möwe');
  const c = await dienst.geraet({ uhr, wort: null });
  const verkauf = { datum: '2026-06-15', grund: 'verkauft', notiz: 'an Ole' };
  gelungen(await a.fahrzeugAbgeben(boot, verkauf));
  await abgleichen(a, c);
  gelungen(await c.fahrzeugWiederAktiv(boot));
  await abgleichen(c, a, b, c);
  for (const tuer of [a, b]) {
    // The device without the keyword has moved the handing over into the history, its sealed note
    // included. Those with the keyword must be able to read all of it there.
    expect((await tuer.fahrzeugLaden(boot))?.fahrzeug.abgabeVerlauf).toMatchObject([verkauf]);
    expect(await tuer.abgleichUebersicht()).toMatchObject({ verschlossen: 0 });
  }
  await inRuhe(c);
});

test('what is typed with the keyword stands beside what a device without it has typed', async () => {
  const anna = await neuePerson(a, 'Anna', { telefon: '0431 1', notiz: 'seekrank' });
  const c = await dienst.geraet({ uhr, wort: null });
  await abgleichen(a, c, b);
  const werte = async (tuer: Daten) => (await tuer.personLaden(anna))?.aktuell.werte ?? {};
  const aendern = async (tuer: Daten, neu: Werte) => {
    uhr.weiter({ minuten: 1 });
    gelungen(await tuer.personAendern(anna, { ...(await werte(tuer)), ...neu }));
  };
  await aendern(b, { email: 'anna@example.org' });
  await aendern(c, { bezeichnung: 'Anne' });
  // Two changes without the keyword, the name and then the note. The check on `b` below asks for
  // the name only; the note is looked for once `c` has the keyword.
  await aendern(c, { notiz: 'Allergie' });
  await abgleichen(c, b);
  expect(await werte(b)).toMatchObject({ bezeichnung: 'Anne', email: 'anna@example.org' });
  // It follows what was laid together, twice over, while the note was still with one device.
  await aendern(a, { bezeichnung: 'Änne' });
  await abgleichen(a);
  await aendern(a, { telefon: '0431 2' });
  await c.geheimWortSetzen('Sturmvogel 7');
  // Two full rounds and one more run: what `c` can seal and open since it has the keyword has to
  // travel to the others and back.
  await abgleichen(a, b, c, a, b, c, a);
  for (const tuer of [a, b, c]) {
    expect(await werte(tuer)).toMatchObject({
      ...{ bezeichnung: 'Änne', email: 'anna@example.org' },
      ...{ telefon: '0431 2', notiz: 'Allergie' },
    });
  }
  await inRuhe(c);
});

async function abgleichen(...geraete: readonly Daten[]): Promise<void> {
  // Strictly one after the other, since the order decides which device finds what at the service
  // and has to lay it together.
  for (const tuer of geraete) gelungen(await tuer.abgleichAusfuehren());
}

/** Nothing goes to and fro any more. */
async function inRuhe(...weitere: readonly Daten[]): Promise<void> {
  // The list is emptied in place, so that it holds just the requests of the round that follows. If
  // a device still sent something there, the devices would not agree yet and could go on answering
  // each other.
  dienst.anfragen.length = 0;
  await abgleichen(a, b, ...weitere);
  expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
}
