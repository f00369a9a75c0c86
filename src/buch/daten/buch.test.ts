/*
 * Checks what a trip looks like once it has been loaded and made into a book: figures, nights,
 * hidden things, engine and helm times, crew and who led on which day. Each test starts with a new
 * store, a clock of its own and the sample summer trip. Tests then move the clock or change the
 * data and load again, since results depend on both.
 */
import { beforeEach, expect, test } from 'vitest';
import { anBord, laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import * as Rizirevov from '../regeln/rizirevov/index.ts';
import { type Sommer, sommerreise } from './beispiele/sommer.ts';

let uhr: Uhr;
let tuer: Daten;
let sommer: Sommer;

beforeEach(async () => {
  // Two days after the sample trip has ended. The store reads this clock, so moving it changes
  // what counts as now.
  uhr = new Uhr('2026-07-05T12:00');
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  sommer = await sommerreise(tuer);
});

/**
 * Loads anew on each call, so a test sees its latest changes.
 */
const buch = async (optionen = {}) =>
  Rizirevov.bauen(await tuer.rizirevovLaden(sommer.id), optionen);

test('three days in July give their figures', async () => {
  const { zahlen, abschnitte } = await buch();
  // Distance and time are the sums of the two daily entries. These entries do not count as events,
  // hence the 0. The two nights are the one at the camp site and the one without a visit.
  expect(Object.fromEntries(zahlen)).toEqual({
    Reisetage: '3',
    'Tage im Logbuch': '3',
    Ereignisse: '0',
    'Orte besucht': '2',
    'Gefahrene Strecke': '1300,2 km',
    'Gefahrene Zeit': '14 h 00 min',
    Störungen: 'keine',
    'Nächte mit Platz': '2',
  });
  expect(abschnitte).toMatchObject([
    {
      titel: 'Übernachtungen',
      zeilen: [
        ['Nächte auf Campingplatz', '1'],
        ['Nächte auf Stellplatz', '0'],
        ['Nächte frei stehend', '1'],
      ],
    },
  ]);
});

test('a night counts for no place from which the vehicle has gone on', async () => {
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ankunft' }]);
  const artId = (await tuer.ereignisartenListe()).find(
    ({ aktuell }) => aktuell.werte.bezeichnung === 'Ankunft',
  )?.objekt.id;
  // An arrival on the first day at the given latitude, with the longitude fixed at 11.
  const ankommen = (zeit: string, breite: string) =>
    sommer.eintrag(0, '', { artId, zeit, breite, laenge: '11' });
  const naechte = async () => Object.fromEntries((await buch()).zahlen)['Nächte mit Platz'];
  // At 19:00, the time of the visit to the camp site, the arrival leaves both nights in place.
  await ankommen('19:00', '46');
  expect(await naechte()).toBe('2');
  // This arrival is later than the visit and at another latitude, so the night of 1 July no longer
  // belongs to the camp site and the count falls from 2 to 1.
  await ankommen('22:00', '47');
  expect(await naechte()).toBe('1');
});

test('what its owner has hidden is not in the book, whatever the switches say', async () => {
  const ausblenden = { ausgeblendet: 'ja' };
  // Turns every switch on, so that nothing is missing merely because it was not chosen.
  const alles = Object.fromEntries(Rizirevov.SCHALTER.map(({ key }) => [key, true]));
  const besuch = await sommer.besuch('hafen', '2026-07-01', 'Geheimer Steg');
  const { stoerung } = sommer;
  await sommer.besuch('anker', '2026-07-02', 'Geheime Bucht');
  await sommer.eintrag(1, 'Geheimer Unfall', { artId: stoerung });
  const unfall = await sommer.eintrag(0, 'Geheimer Kratzer', { artId: stoerung });
  // Four secret texts give six hits, as some stand in the book more than once. This also proves
  // that they were there before being hidden.
  expect(JSON.stringify(await buch(alles)).match(/Geheim/g)).toHaveLength(6);

  // Hiding is tried in three ways: on a visit, on an event and on a whole day. The bay and the
  // accident on 2 July are hidden only through their day.
  gelungen(await tuer.besuchAendern(besuch, ausblenden));
  const ereignis = (await tuer.ereignisLaden(unfall))?.aktuell.werte;
  gelungen(await tuer.ereignisAendern(unfall, { ...ereignis, ...ausblenden }));
  const tag = (await tuer.abschnittLaden(sommer.tage[1]))?.abschnitt.aktuell.werte;
  gelungen(await tuer.abschnittAendern(sommer.tage[1], { ...tag, ...ausblenden }));
  const danach = await buch(alles);
  expect(JSON.stringify(danach)).not.toContain('Geheim');
  // The distance still includes the 1084,8 km of the hidden day, while its night is gone and only
  // the camp site is left.
  expect(Object.fromEntries(danach.zahlen)).toMatchObject({
    'Orte besucht': '2',
    'Gefahrene Strecke': '1300,2 km',
    Störungen: 'keine',
    'Nächte mit Platz': '1',
  });
});

test('an engine counts from the start of the trip to its end or to now', async () => {
  const { id, fahrzeugId } = sommer;
  const motor = await idVon(
    tuer.komponenteAnlegen(fahrzeugId, null, 'motor', { bezeichnung: 'Diesel' }),
  );
  // One hour before the trip begins, so the engine is running but has no time within the trip yet.
  uhr.stellen('2026-06-30T23:00');
  gelungen(await tuer.motorStart(motor));
  expect(await tuer.reiseMotorzeiten(id)).toEqual([]);
  uhr.stellen('2026-07-01T02:00');
  // Three hours have run, but only the 120 minutes since midnight belong to the trip.
  expect(await tuer.reiseMotorzeiten(id)).toEqual([{ name: 'Diesel', minuten: 120, laeufe: 1 }]);
  uhr.stellen('2026-07-09T02:00');
  // The engine is never stopped, yet counting ends with the trip at 23:59 on 3 July: 4320 - 1 =
  // 4319 minutes.
  expect(await tuer.reiseMotorzeiten(id)).toMatchObject([{ minuten: 3 * 24 * 60 - 1 }]);
  expect(await tuer.reiseMotorzeiten('ak-unbekannt')).toEqual([]);
});

test('engine and helm count on in the hour that comes twice', async () => {
  // In Central European time this is 02:50 in summer time, ten minutes before the clocks go back.
  uhr.stellen('2026-10-25T00:50Z');
  const boot = await laufendeReise(tuer, { vonZeit: '02:40' });
  const motor = await idVon(
    tuer.komponenteAnlegen(boot.fahrzeugId, null, 'motor', { bezeichnung: 'Diesel' }),
  );
  gelungen(await tuer.motorStart(motor));
  // The wall clock now shows 02:10, earlier than the start at 02:40. Real time has gone on: 20
  // minutes for the engine and 30 for the helm.
  uhr.weiter({ minuten: 20 });
  expect(await tuer.rizirevovLaden(boot.id)).toMatchObject({
    motorzeiten: [{ minuten: 20 }],
    ruderzeiten: [{ minuten: 30 }],
  });
});

test('trips are listed by their start, without cancelled ones', async () => {
  const namen = async () => (await tuer.reisebuecherListe()).map(({ name }) => name);
  expect(await namen()).toEqual(['Sommer / 2026!']);
  gelungen(await tuer.aktivitaetStornieren(sommer.id, {}));
  expect(await namen()).toEqual([]);
  // Cancelling takes a trip off the list, but it can still be loaded by its id.
  expect((await tuer.rizirevovLaden(sommer.id))?.titel).toBe('Sommer / 2026!');
  expect(await tuer.rizirevovLaden('ak-unbekannt')).toBeNull();
});

test('selections saved at once both survive, and an unknown one cannot be deleted', async () => {
  const speichern = (name: string) => tuer.rizirevovZusammenstellungSpeichern(name, {});
  // Both saves start before either has finished, so one that overwrote the other's result would
  // show up here.
  await Promise.all([speichern('Oma'), speichern('Gericht')]);
  const liste = await tuer.rizirevovZusammenstellungen();
  // Sorted by name, not by the order of saving.
  expect(liste.map(({ name }) => name)).toEqual(['Gericht', 'Oma']);
  expect(await speichern(' ')).toEqual({
    ok: false,
    fehler: 'Bitte gib der Zusammenstellung einen Namen.',
  });
  expect(await tuer.rizirevovZusammenstellungLoeschen('rv-unbekannt')).toEqual({
    ok: false,
    fehler: 'Diese Zusammenstellung gibt es nicht.',
  });
  expect(await tuer.rizirevovZusammenstellungLoeschen(liste[0]?.id ?? '')).toEqual({ ok: true });
  expect(await tuer.rizirevovZusammenstellungen()).toMatchObject([{ name: 'Oma' }]);
});

// In the first row Anna hands over at the very minute the trip starts, has led for 0 minutes and
// drops out. In the second she has led for two days and stays in the book.
test.each([
  ['2026-07-01', '08:00', ['Ben']],
  ['2026-07-03', '10:00', ['Ben', 'Anna']],
])(
  'a skipper who hands over at %s %s and is taken off the list',
  async (abDatum, abZeit, namen) => {
    // The clock stands before the trip, so the handover is entered ahead of time.
    uhr.stellen('2026-06-30T12:00');
    const reise = await laufendeReise(tuer, {
      vonDatum: '2026-07-01',
      vonZeit: '08:00',
      bisDatum: '2026-07-04',
    });
    const ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
    uhr.weiter({ minuten: 1 });
    gelungen(await tuer.verantwortungWechseln(reise.id, ben.personId, { abDatum, abZeit }));
    const anna = (await tuer.aktivitaetLaden(reise.id))?.besatzung.find(
      ({ person }) => person.id === reise.personId,
    );
    const entfernt = { rolle: 'verantwortlich', entfernt: 'ja' };
    gelungen(await tuer.besatzungAendern(anna?.besatzung.id ?? '', entfernt));
    uhr.stellen('2026-07-05T12:00');
    const { besatzung = [] } = (await tuer.rizirevovLaden(reise.id)) ?? {};
    // Anna comes after Ben because people taken off the list are added behind the present crew.
    expect(besatzung.map(({ name }) => name)).toEqual(namen);
  },
);

// A movement reads as day of the trip, time and kind. Only a handover before the first departure
// of a day that began at rest gives that day to Ben. In the third and fourth rows the boat was
// already under way at midnight, and in the last it does not move at all, so Anna, who led at the
// start of the day, keeps it.
test.each([
  ['in the morning', ['2 08:00 Ablegen', '2 12:00 Anlegen'], '07:30', 'Ben'],
  ['under way', ['2 08:00 Ablegen', '2 12:00 Anlegen'], '09:00', 'Anna'],
  [
    'before she arrives',
    ['1 22:00 Ablegen', '2 02:00 Anlegen', '2 09:00 Ablegen'],
    '01:00',
    'Anna',
  ],
  ['on a drive through the night', ['1 22:00 Ablegen', '2 09:00 Ablegen'], '08:30', 'Anna'],
  ['on a day in the harbour', [], '08:30', 'Anna'],
])('who hands over %s: the book names for that day', async (_, fahrten, abZeit, name) => {
  uhr.stellen('2026-07-01T08:00');
  const plan = { vonDatum: '2026-07-01', bisDatum: '2026-07-03' };
  const reise = await laufendeReise(tuer, plan);
  const ben = await anBord(tuer, reise.id, 'Ben', { rolle: 'stellvertreter' });
  gelungen(await tuer.tagesabschnitteVorbereiten(reise.id));
  const tage = await tuer.abschnittStaende(reise.id);
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }, { bezeichnung: 'Anlegen' }]);
  // Moved to the last day, so that all movements to be entered lie in the past.
  uhr.stellen('2026-07-03T12:00');
  for (const fahrt of fahrten) {
    const [tag, zeit, art = ''] = fahrt.split(' ');
    // Days in the table count from 1, the array from 0.
    const abschnittId = tage[Number(tag) - 1]?.objekt.id;
    const wann = { abschnittId, datum: `2026-07-0${tag}`, zeit };
    gelungen(await tuer.ereignisSchnell(reise.id, art, wann));
  }
  const wechsel = { abDatum: '2026-07-02', abZeit };
  gelungen(await tuer.verantwortungWechseln(reise.id, ben.personId, wechsel));
  const roh = await tuer.rizirevovLaden(reise.id);
  // The handover falls on 2 July, so the first day is Anna's and the third Ben's in each row; only
  // the middle one varies.
  expect(roh?.tage.map((tag) => tag.verantwortlicher)).toEqual(['Anna', name, 'Ben']);
});
