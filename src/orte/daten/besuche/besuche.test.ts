/*
 * Runs visits through the whole data layer, from logbook event to evaluation, against a store in
 * memory and a clock that moves only when told. Every test starts with a fresh store, one harbour
 * and a running trip bound for it. Times in the expectations follow from the helpers: each event
 * recorded through `spaeter` moves the clock on by an hour first, so the first arrival is at 14:00
 * and the second at 16:00. Adding or dropping such a step shifts all later times of that test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { laufendeReise, type Reise } from '../../../anwendung/beispiele/reise.ts';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  VollerSpeicher,
} from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../../daten.ts';
import { ereignis } from '../beispiele/orte.ts';

/**
 * Only arrivals are recorded with this position, so a place that shows 43.9 can have it only from
 * an arrival.
 */
const HIER = { breite: 43.9, laenge: 15.4 };

let speicher: VollerSpeicher;
let uhr: Uhr;
let tuer: Daten;
let reise: Reise;
let hafen: string;

// The harbour has to exist before the trip, which names it as its destination.
beforeEach(async () => {
  speicher = new VollerSpeicher();
  uhr = new Uhr();
  tuer = neueTuer(speicher, { jetzt: uhr.jetzt });
  hafen = await idVon(tuer.ortAnlegen({ bezeichnung: 'Hafen', ausstattung: ['strom'] }));
  reise = await laufendeReise(tuer, { zielOrtId: hafen });
});

/**
 * Gives back the raw result, so that a test can expect a refusal as well as unwrap a success with
 * `gelungen` or `idVon`.
 */
const besuchen = (roh: Record<string, unknown>) => tuer.besuchAnlegen(reise.id, roh);
const werteVon = async (id: string) => (await tuer.besuchLaden(id))?.aktuell.werte;

/**
 * The clock moves before the event is written, so no two events share a time and each stay has a
 * length.
 */
async function spaeter(art: string, position?: typeof HIER): Promise<string> {
  uhr.weiter({ stunden: 1 });
  return ereignis(tuer, reise.id, art, position);
}

/**
 * Casts off and ties up again, which takes two hours; the id is that of the arrival.
 */
async function anlegen(): Promise<string> {
  await spaeter('Ablegen');
  return spaeter('Anlegen', HIER);
}

/**
 * A day's list can hold other lines besides events, hence the filter on `art`.
 */
async function ereignisse() {
  const tage = (await tuer.logbuchLaden(reise.id))?.abschnitte ?? [];
  return tage.flatMap((tag) => tag.ereignisse).filter((zeile) => zeile.art === 'ereignis');
}

/**
 * Reads the logbook anew for each question, so that it is asked about the latest events.
 */
const frage = async () => tuer.reiseortFrage(reise.id, await ereignisse());

test('a visit gives the place its position, and the next arrival there is recognised', async () => {
  const ereignisId = await anlegen();
  // The harbour has no position yet, so nothing can be suggested from nearby; the plan can only
  // offer its name.
  expect(await frage()).toMatchObject({
    ereignisId,
    vorschlag: null,
    plan: { art: null, zielName: 'Hafen' },
  });
  const besuch = gelungen(await besuchen({ ereignisId, ortId: hafen }));
  expect(await werteVon(besuch.id)).toMatchObject({
    zeit: '14:00',
    geplant: 'ziel',
    ausstattung: ['strom'],
  });
  expect(await frage()).toBeNull();

  const wieder = await anlegen();
  // The first visit gave the harbour the position of its arrival, and the second arrival is at the
  // same spot: distance 0.
  expect(await frage()).toMatchObject({
    vorschlag: { ortId: hafen, abstand: 0 },
    plan: { art: 'ziel' },
  });
  gelungen(await besuchen({ ereignisId: wieder, ortId: hafen, ausstattung: [] }));
  // Version 1 is the new place, 2 added the position, and 3 emptied the equipment. An empty list
  // is thus an answer of its own, unlike a missing one.
  expect((await tuer.ortLaden(hafen))?.aktuell).toMatchObject({
    nr: 3,
    werte: { ausstattung: [] },
  });
  // Newest first: the second visit has no departure after it and so no stay; the first lasted from
  // 14:00 to the departure at 15:00.
  expect(await tuer.ortAuswertung(hafen)).toMatchObject({
    anzahl: 2,
    besuche: [{ aufenthalt: null }, { aufenthalt: { text: '1 h' } }],
  });
});

test('under way the question reads nothing', async () => {
  await anlegen();
  await spaeter('Ablegen');
  const liste = await ereignisse();
  // The spies are set only after the list has been read, so that they count just what the question
  // itself reads.
  const gelesen = (['wo', 'holen', 'alle', 'staende'] as const).map((name) =>
    vi.spyOn(speicher, name),
  );
  expect(await tuer.reiseortFrage(reise.id, liste)).toBeNull();
  // A count of 0 becomes an empty list and vanishes; a single read would leave its number behind.
  expect(gelesen.flatMap(({ mock }) => mock.calls.length || [])).toEqual([]);
});

test('an arrival gets one visit, however many answers come at once and though it is hidden', async () => {
  const ereignisId = await anlegen();
  const roh = { ereignisId, ortId: hafen, betrag: '20' };
  // All three start before any has finished, so the check for an existing visit and the write must
  // not be interleaved.
  const [erster, zweiter, dritter] = await Promise.all([
    besuchen(roh),
    besuchen(roh),
    tuer.besuchUeberspringen(reise.id, ereignisId),
  ]);
  const { id } = gelungen(erster);
  expect(zweiter).toEqual({
    ok: false,
    fehler: { allgemein: 'Zu dieser Ankunft gibt es schon einen Besuch.' },
  });
  // Skipping an arrival that already has a visit is no error: it returns the id of that visit and
  // changes nothing.
  expect(dritter).toEqual({ ok: true, id, geaendert: false });
  gelungen(await tuer.besuchAusblenden(id, true));
  expect(await besuchen(roh)).toEqual(zweiter);
  // The hidden visit no longer counts, but it stays in the list, and its 20 remain in the trip as
  // costs without a place.
  expect(await tuer.reiseAuswertung(reise.id)).toMatchObject({
    anzahlBesuche: 0,
    ohneOrt: 20,
    besuche: [{}],
  });
});

test('a skipped visit ends the question and nothing more', async () => {
  const ereignisId = await anlegen();
  const id = await idVon(tuer.besuchUeberspringen(reise.id, ereignisId));
  // The skipped record exists, as its id shows, but the list leaves it out unless asked for it.
  expect([await frage(), await tuer.besuchListe()]).toEqual([null, []]);
  expect(await tuer.besuchAusblenden(id, true)).toMatchObject({ ok: false });
  // Another trip of the same vehicle: an arrival can be skipped only from the trip it belongs to.
  const andere = await laufendeReise(tuer, { fahrzeugId: reise.fahrzeugId });
  expect(await tuer.besuchUeberspringen(andere.id, ereignisId)).toMatchObject({ ok: false });
});

test('a visit that is entered later takes position and time of its arrival, also when it was skipped', async () => {
  const offene = async () => (await tuer.ankuenfteOhneBesuch(reise.id)).map(({ id }) => id);
  const mittags = await anlegen();
  await tuer.besuchUeberspringen(reise.id, mittags);
  const abends = await anlegen();
  // Newest first; a skipped arrival still counts as open, because it can be entered later.
  expect(await offene()).toEqual([abends, mittags]);

  // `ankunftId` enters a visit afterwards. The skipped record keeps the event, so the new visit
  // has `ereignisId` null, yet takes the arrival's time of 14:00.
  const spaet = gelungen(await besuchen({ ankunftId: mittags, ortId: hafen }));
  expect(await tuer.besuchLaden(spaet.id)).toMatchObject({
    objekt: { ereignisId: null },
    aktuell: { werte: { zeit: '14:00' } },
  });
  // Entering the earlier arrival leaves the question about the later one standing, now with a
  // suggestion, since the harbour has got its position.
  expect(await frage()).toMatchObject({ ereignisId: abends, vorschlag: { ortId: hafen } });

  // Nobody has answered the question of the cockpit yet: this does.
  const eingetragen = gelungen(await besuchen({ ankunftId: abends, ortId: hafen }));
  expect([await frage(), await offene()]).toEqual([null, []]);
  expect(await besuchen({ ankunftId: abends, ortId: hafen })).toMatchObject({
    fehler: { allgemein: 'Zu dieser Ankunft gibt es schon einen Besuch.' },
  });

  // At the wrong place it is hidden, and entered anew.
  gelungen(await tuer.besuchAusblenden(eingetragen.id, true));
  // Hiding frees the arrival for `ankunftId`, whereas a second answer through `ereignisId` stays
  // refused even when the visit is hidden.
  expect(await offene()).toEqual([abends]);
  const neu = gelungen(await besuchen({ ankunftId: abends, neuerOrtName: 'Bucht' }));
  expect(await werteVon(neu.id)).toMatchObject({ zeit: '16:00' });
  expect((await tuer.ortLaden(neu.ortId))?.aktuell.werte).toMatchObject({ positionBreite: 43.9 });
});

test('a corrected arrival takes along the visit that shows its time, and no other', async () => {
  const mittags = await anlegen();
  const abends = await anlegen();
  const besuch = await idVon(besuchen({ ereignisId: mittags, ortId: hafen }));
  await tuer.besuchUeberspringen(reise.id, abends);
  const spaet = await idVon(besuchen({ ankunftId: abends, ortId: hafen }));
  // Corrects the time of one arrival and returns the times of both visits, so each expectation
  // also shows that the other did not move.
  const verschieben = async (id: string, zeit: string) => {
    const werte = (await tuer.ereignisLaden(id))?.aktuell.werte;
    gelungen(await tuer.ereignisAendern(id, { ...werte, zeit }));
    return Promise.all([besuch, spaet].map(async (b) => (await werteVon(b))?.['zeit']));
  };
  expect(await verschieben(mittags, '13:40')).toEqual(['13:40', '16:00']);
  expect(await verschieben(abends, '15:50')).toEqual(['13:40', '15:50']);
  // From here the visit shows 13:55 and its arrival 13:40. As the two differ, the next correction
  // to 13:30 leaves the visit alone.
  gelungen(await tuer.besuchAendern(besuch, { zeit: '13:55' }));
  expect(await verschieben(mittags, '13:30')).toEqual(['13:55', '15:50']);
});

test('the costs of a visit move with it, but not those that have a day of their own', async () => {
  const ankunft = await anlegen();
  const zeilen = [
    { betrag: '20', bezeichnung: 'Liegeplatz' },
    { betrag: '3', bezeichnung: 'Dusche' },
  ];
  const { id, kostenIds } = gelungen(await besuchen({ ereignisId: ankunft, ortId: hafen, zeilen }));
  // A post follows its visit only if both have the same `erstelltAm`; without this hour the power
  // would pass for entered together with it.
  uhr.weiter({ stunden: 1 });
  const { fahrzeugId } = reise;
  const strom = { gruppe: 'variabel', bezeichnung: 'Strom', betrag: '4', besuchId: id };
  gelungen(await tuer.kostenAnlegen(fahrzeugId, strom));
  const dusche = await tuer.kostenLaden(kostenIds[1] ?? '');
  const tage = async () =>
    (await tuer.kostenListe(fahrzeugId)).map(({ aktuell: { werte } }) => [
      werte['bezeichnung'],
      werte['datum'],
    ]);

  const verschieben = async (datum: string) => {
    const werte = (await tuer.ereignisLaden(ankunft))?.aktuell.werte;
    gelungen(await tuer.ereignisAendern(ankunft, { ...werte, datum }));
  };
  await verschieben('2026-06-14');
  // The two posts entered with the visit moved from the 15th to the 14th; the power, added later,
  // kept its day.
  expect(await tage()).toEqual([
    ['Strom', '2026-06-15'],
    ['Dusche', '2026-06-14'],
    ['Liegeplatz', '2026-06-14'],
  ]);
  // The shower now has the 12th while the visit has the 14th, so the next move takes only the
  // berth along.
  gelungen(
    await tuer.kostenAendern(kostenIds[1] ?? '', { ...dusche?.aktuell.werte, datum: '2026-06-12' }),
  );
  await verschieben('2026-06-13');
  expect(await tage()).toEqual([
    ['Strom', '2026-06-15'],
    ['Liegeplatz', '2026-06-13'],
    ['Dusche', '2026-06-12'],
  ]);
});

test('what is paid for a visit goes to the vehicle that its trip has now', async () => {
  // No arrival is named here: a visit can be entered with just a place.
  const besuchId = await idVon(besuchen({ ortId: hafen }));
  const richtiges = await angelegt(tuer, 'motorboot', 'Möwe');
  const werte = (await tuer.aktivitaetLaden(reise.id))?.aktuell.werte;
  gelungen(await tuer.aktivitaetAendern(reise.id, { ...werte, fahrzeugId: richtiges }));
  expect(await tuer.besuchLaden(besuchId)).toMatchObject({ fahrzeug: { name: 'Möwe' } });
  const liegegeld = { gruppe: 'variabel', bezeichnung: 'Liegegeld', betrag: 20, besuchId };
  // The visit follows the trip to its new vehicle, so a post for it is refused on the old one.
  expect((await tuer.kostenAnlegen(reise.fahrzeugId, liegegeld)).ok).toBe(false);
  gelungen(await tuer.kostenAnlegen(richtiges, liegegeld));
  expect((await tuer.besuchLaden(besuchId))?.kosten).toHaveLength(1);
});

test('all that is wrong is told at once, and nothing is written', async () => {
  const vorher = await speicher.alleTabellen();
  // The empty row is passed over without an error but still counts, so the row without an amount
  // is number 3. Only the first faulty row is told, not the fourth.
  const zeilen = [
    { neueKostenart: 'Müll', betrag: '2' },
    {},
    { kostenart: 'strom' },
    { betrag: 'x' },
  ];
  // The amount of power is given without saying whether the machine sells time or kWh, and a price
  // of 0 is refused: two errors of their own.
  const strom = { landstrom: 'ja', landstromMenge: '2', landstromBetrag: '0' };
  expect(
    await besuchen({
      neuerOrtName: 'HAFEN',
      standortId: 'so-1',
      datum: '2026-06-16',
      zeilen,
      ...strom,
    }),
  ).toEqual({
    ok: false,
    fehler: {
      neuerOrtName: 'Diesen Ort gibt es schon. Wähle ihn oben aus der Liste.',
      standortId: 'Ein Standort gehört zu einem schon vorhandenen Ort.',
      datum: 'Ein Besuch liegt nicht in der Zukunft.',
      zeilen: 'Zeile 3: Bitte einen Betrag eingeben.',
      landstromAutomat: 'Bitte wählen, ob der Automat Zeit oder Strom (kWh) verkauft.',
      landstromBetrag: 'Der Betrag muss größer als 0 sein.',
    },
  });
  expect(await besuchen({ zeilen: [{ betrag: '5' }] })).toEqual({
    ok: false,
    fehler: { ortId: 'Bitte einen Ort wählen oder einen neuen Namen eingeben.' },
  });
  // Even the new kind of cost in the valid first row must not have been created.
  expect(await speicher.alleTabellen()).toEqual(vorher);
});

test('place, visit, new kind, payment means and posts are written as one, each once', async () => {
  // The two spellings differ only in case and must lead to one new kind, named as it was first
  // written.
  const zeilen = ['Hund', 'hund'].map((neueKostenart) => ({ neueKostenart, betrag: '2' }));
  const roh = {
    ereignisId: await anlegen(),
    neuerOrtName: 'Bucht',
    zeilen,
    neuesZahlungsmittel: 'Karte',
    landstromBetrag: '9',
  };
  const vorher = await speicher.alleTabellen();
  // The whole request needs room for 12 entries. With 11 it must fail and leave every table as it
  // was, which shows that all goes into one write.
  Object.assign(speicher, { voll: true, platzFuer: 11 });
  await expect(besuchen(roh)).rejects.toThrow('voll');
  expect(await speicher.alleTabellen()).toEqual(vorher);
  speicher.platzFuer = 12;
  // The same request now succeeds, so the failure left no place or visit behind that would block
  // it. Both posts come from the rows; `landstromBetrag` without `landstrom` adds no third.
  const besuch = await tuer.besuchLaden(await idVon(besuchen(roh)));
  const posten = {
    artName: 'Hund',
    zahlungName: 'Karte',
    ortName: 'Bucht',
    aktivitaetName: 'Sommertörn',
  };
  expect(besuch).toMatchObject({
    kosten: [posten, posten],
    ort: { werte: { positionBreite: 43.9 } },
    geplantText: 'Nicht geplant',
  });
});

test('amounts in another currency take the rate of its cash box', async () => {
  const roh = { ortId: hafen, waehrung: 'NOK', zeilen: [{ betrag: '250' }] };
  expect(await besuchen(roh)).toMatchObject({
    fehler: { zeilen: expect.stringContaining('keinen Kurs für NOK') },
  });
  // The opening balance sets the rate: 1000 NOK for 100 euros makes the 250 NOK worth 25.
  gelungen(
    await tuer.kasseBuchen(reise.id, {
      art: 'anfang',
      waehrung: 'NOK',
      betrag: '1000',
      euro: '100',
    }),
  );
  gelungen(await besuchen(roh));
  expect(await tuer.ortAuswertung(hafen)).toMatchObject({ summe: 25, grundlage: 'gerechnet' });
});

test('a change touches only what it names, and never the place', async () => {
  const ohne = await idVon(besuchen({ ortId: hafen }));
  // Saying no to power that was never entered leaves the values as they were, so nothing counts as
  // changed.
  expect(await tuer.besuchAendern(ohne, { landstrom: 'nein' })).toMatchObject({ geaendert: false });
  const id = await idVon(
    besuchen({ ortId: hafen, notiz: 'ruhig', landstrom: 'ja', landstromAutomat: 'zeit' }),
  );
  // `ortId` is ignored in a change, and the equipment goes to no new version of the place, which
  // stays at number 1.
  gelungen(
    await tuer.besuchAendern(id, { landstromMenge: '3', ausstattung: ['wc'], ortId: 'or-2' }),
  );
  expect(await werteVon(id)).toMatchObject({
    ortId: hafen,
    notiz: 'ruhig',
    landstromAutomat: 'zeit',
    landstromMenge: 3,
  });
  expect((await tuer.ortLaden(hafen))?.aktuell.nr).toBe(1);
  // Without power its details mean nothing, so they are cleared along with it.
  gelungen(await tuer.besuchAendern(id, { landstrom: 'nein' }));
  expect(await werteVon(id)).toMatchObject({ landstromAutomat: null, landstromMenge: null });
  const { fehler } = (await tuer.besuchAendern(id, { datum: '', standortId: 'so-1' })) as {
    fehler: object;
  };
  expect(Object.keys(fehler)).toEqual(['datum', 'standortId']);
});

test('a visit at an event of any kind has its stay', async () => {
  // A note is neither arrival nor departure and is missing from the digest of the trip; its stay
  // can be found only because the event is read on its own.
  const id = await idVon(besuchen({ ereignisId: await spaeter('Notiz'), ortId: hafen }));
  await spaeter('Ablegen');
  expect((await tuer.besuchLaden(id))?.aufenthalt).toMatchObject({
    minuten: 60,
    bis: { artName: 'Ablegen' },
  });
});

test('the kitty stays out of the trip’s own sums; a borrower pays the owner’s fixed share', async () => {
  // `mehr` replaces the default as a whole, so the fixed post below has no `aktivitaetId` and
  // reaches the trip only through its vehicle.
  const posten = (gruppe: string, betrag: string, mehr: object = { aktivitaetId: reise.id }) =>
    idVon(tuer.kostenAnlegen(reise.fahrzeugId, { bezeichnung: 'Beleg', gruppe, betrag, ...mehr }));
  await posten('variabel', '30');
  await posten('reisekasse', '12');
  await posten('fix', '365', { rhythmus: 'einmalig' });
  // The own sum is the 30 alone. The total is 30 + 12 and a fixed share of 1 from the 365 of the
  // year.
  expect(await tuer.reiseAuswertung(reise.id)).toMatchObject({
    summe: 30,
    reisekassePosten: [{}],
    gesamt: { gesamt: 43 },
  });
  expect(await tuer.reiseAuswertung(reise.id, { fixEin: false })).toMatchObject({
    gesamt: { gesamt: 42 },
  });
  const [fahrzeug] = await speicher.alle('fahrzeuge');
  // Marks the vehicle as borrowed directly in the store, with the owner's fixed costs for 2026.
  if (fahrzeug)
    await speicher.speichern('fahrzeuge', {
      ...fahrzeug,
      geliehen: { freigabeId: 'fg-1', fixJahre: { 2026: 3650 } },
    });
  // The 30 now count as kitty, which makes 42. The share is 10 from the owner's 3650, and the
  // vehicle's own 365 drop out: 52.
  expect(await tuer.reiseAuswertung(reise.id)).toMatchObject({
    geliehen: true,
    gesamt: { gesamt: 52, reisekasse: { summe: 42 } },
  });
});

test('bought power does not last an hour longer because the clock goes back', async () => {
  // This is 01:30 in central European summer time, an hour and a half before the clocks go back.
  uhr.stellen('2026-10-24T23:30Z');
  // The trip from `beforeEach` began in June; `besuchen` reads `reise`, so the new one has to take
  // its place.
  reise = await laufendeReise(tuer, { fahrzeugId: reise.fahrzeugId });
  const strom = { landstromAutomat: 'zeit', landstromMenge: '2', landstromBetrag: '2' };
  const besuch = await idVon(besuchen({ ortId: hafen, zeit: '01:30', landstrom: 'ja', ...strom }));
  // The wall clock now shows 02:10, only 40 minutes on. Of the 120 minutes bought, 100 have really
  // passed, so 20 are left and not 80.
  uhr.weiter({ minuten: 100 });
  expect(await tuer.besuchLaden(besuch)).toMatchObject({ landstrom: { restText: 'Noch 20 min' } });
});
