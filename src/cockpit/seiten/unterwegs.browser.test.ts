/*
 * Plays whole trips through the cockpit with a simulated clock and GPS, and checks arrival,
 * remaining distance and distance driven after each stage. Two helpers set up the trips: a night
 * passage out and home over two days, and a short day trip. The tests then cast off, drive in
 * steps, wait or let another device report, and read the figures from the page. The steps build on
 * one another, so a changed wait or step count shifts the numbers that follow.
 */
import { expect, test, vi } from 'vitest';
import { fakt, finde, neueSeiten, oeffnen, texte } from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { autoSeiteErneuern } from '../../kern/seiten/ablauf/zyklus.ts';
import { neuerOrt } from '../../routen/daten/beispiele/fahrten.ts';
import { gpx } from '../../routen/regeln/routen/index.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';

/**
 * Both places share a longitude and lie half a degree of latitude apart, which makes 30 sm or 55.6
 * km, with a course of 180° on the way back.
 */
const HAFEN = { breite: 50, laenge: 8, name: 'Hafen' };
const INSEL = { breite: 50.5, laenge: 8, name: 'Insel' };

/**
 * Runs of white space become one blank, so that the expected texts don't depend on the markup.
 */
const kennzahlen = () =>
  texte('.kennzahlen .kennzahl').map((text) => text.replace(/\s+/g, ' ').trim());

/** Out to the island tonight, and home again tomorrow. */
function nachtfahrt(fahrzeugArt = 'motorboot') {
  return imCockpit(fahrzeugArt, {
    reise: { bisDatum: '2026-06-17' },
    async vorher(tuer, { id }) {
      // One route holds both ways, 111.2 km in all. The tests expect 55.6 km at the start, so only
      // the stretch of the day may count.
      gelungen(await tuer.routeImportieren(id, gpx('Nachtfahrt', [HAFEN, INSEL, HAFEN])));
      const [hafen, insel] = [await neuerOrt(tuer, HAFEN), await neuerOrt(tuer, INSEL)];
      for (const [datum, startOrtId, zielOrtId] of [
        ['2026-06-15', hafen, insel],
        ['2026-06-16', insel, hafen],
      ]) {
        await idVon(tuer.abschnittAnlegen(id, { datum, startOrtId, zielOrtId }));
      }
    },
  });
}

test('a passage keeps its goal past midnight and through a restart, until it has arrived', async () => {
  const t = await nachtfahrt();
  t.stehen();
  // Takes the clock close to midnight, so that the drive begins on the 15th and the five minutes
  // after it lead into the 16th. The arrival then loses its date, as it now lies on the same day.
  await warten(11 * 3600 + 50 * 60);
  await tippen('Ablegen');
  await t.fahren(16);
  expect(kennzahlen()).toEqual(['ETA 16.06. 00:39 Uhr', 'Rest 46,7 km', 'Gefahren 8,3 km']);
  await warten(5 * 60);
  // Five minutes without a fix leave no fresh position, hence no remaining distance. The two steps
  // that follow bring it back.
  expect(kennzahlen()).toEqual(['ETA 00:39 Uhr', 'Rest –', 'Gefahren 8,3 km']);
  await t.fahren(2);
  // The turn to the new day is drawn asynchronously, so the test waits until the new date can be
  // seen.
  await bis(() => texte('.cockpit-zeile').some((zeile) => zeile.includes('Di 16.06.2026')));
  expect(kennzahlen()).toEqual([
    expect.stringMatching(/^ETA \d/),
    'Rest 45,6 km',
    expect.anything(),
  ]);
  // The pages start afresh over the same store, so the goal of the night has to come from what was
  // saved.
  neueSeiten(t.tuer);
  await oeffnen(t.adresse);
  expect(kennzahlen()).toContain('Rest 45,6 km');
  // One step is 0.005° of latitude, about 0.56 km. 16, 2 and 82 steps make 100, which is the half
  // degree to the island, so the next waypoint is the harbour, 30.0 sm away.
  await t.fahren(82);
  expect(texte('.wechselpunkt-zeile')).toEqual([
    expect.stringContaining('Nächster Wechselpunkt Hafen in 30,0 sm, Soll-Kurs 180°.'),
  ]);
  await tippen('Anlegen');
  expect(kennzahlen()).toContain('Rest 55,6 km');
});

test('whoever goes along has his figures at once, and at home the arrival is that of the boat', async () => {
  const t = await nachtfahrt();
  t.stehen();
  expect(kennzahlen()).toContain('Rest 55,6 km');
  // The foreign device id marks the event as reported by someone else's phone.
  const vonAnderen = { position: HAFEN, dazuWerte: { geraetId: 'ge-anderes' } };
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Ablegen', vonAnderen));
  await autoSeiteErneuern();
  expect(kennzahlen()).toContain('Rest 55,6 km');
  await t.fahren(2);
  expect(kennzahlen()).toContain('Rest 54,5 km');
  await t.fahren(14);
  const wechselpunkt = () => finde('.wechselpunkt-zeile').hidden;
  expect([...kennzahlen(), wechselpunkt()]).toEqual([
    'ETA 12:49 Uhr',
    'Rest 46,7 km',
    'Gefahren 8,9 km',
    false,
  ]);
  // From here on the phone's own fixes no longer count as the boat's. The one at 50.3 leaves
  // arrival and distance driven as they were, and takes away the remaining distance and the
  // waypoint.
  finde('.an-bord button').click();
  await warten(60);
  t.gps.fix({ breite: 50.3, laenge: 8 });
  expect([...kennzahlen(), wechselpunkt()]).toEqual([
    'ETA 12:49 Uhr',
    'Rest –',
    'Gefahren 8,9 km',
    true,
  ]);
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Anlegen', vonAnderen));
  await autoSeiteErneuern();
  expect([...kennzahlen().slice(0, 2), wechselpunkt()]).toEqual(['ETA 12:49 Uhr', 'Rest –', true]);
});

test('a second phone reckons from where it lies only beside the boat, and not where that has set off', async () => {
  const t = await nachtfahrt();
  const vonAnderen = { position: HAFEN, dazuWerte: { geraetId: 'ge-anderes' } };
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Ablegen', vonAnderen));
  await autoSeiteErneuern();
  await warten(3600);
  t.stehen();
  expect(kennzahlen()).toContain('Rest –');
  // The time of a point is in seconds, here half an hour ago. The boat was thus last seen at 50.2,
  // while this phone still lies in the harbour.
  const punkte = [[50.2, 8, Date.now() / 1000 - 1800, 0] as const];
  await t.tuer.gpsWegSpeichern(t.id, { punkte, verworfen: 0 });
  await t.tuer.gpsNeuHorcher?.(t.id);
  // 50.18 is about 2.2 km from the boat's last point and gives no distance. At 50.2 the phone is
  // beside it, and 0.3° remain to the island, which is 33.4 km.
  for (const [breite, rest] of [
    [50.18, 'Rest –'],
    [50.2, 'Rest 33,4 km'],
  ] as const) {
    await warten(3600);
    t.gps.fix({ breite, laenge: 8 });
    expect(kennzahlen()).toContain(rest);
  }
});

test('a passenger who sleeps near the airfield reads in the morning how far the flight home is', async () => {
  const t = await nachtfahrt('flugzeug');
  const dazuWerte = { geraetId: 'ge-anderes' };
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Abfahrt', { position: HAFEN, dazuWerte }));
  await warten(1800);
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Ankunft', { position: INSEL, dazuWerte }));
  await oeffnen('#/auswahl');
  vi.setSystemTime(Date.parse('2026-06-16T08:00'));
  await oeffnen(t.adresse);
  // About 3.5 km east of the island. The flight arrived yesterday, so its last point no longer
  // makes this phone count as elsewhere, and the whole way home is shown.
  t.gps.fix({ ...INSEL, laenge: 8.05 });
  expect(kennzahlen()).toContain('Rest 55,6 km');
});

test('a route that another device puts in place counts at once', async () => {
  const t = await nachtfahrt();
  await tippen('Ablegen');
  await t.fahren(16);
  expect(kennzahlen()).toContain('Rest 46,7 km');
  // After 16 steps the boat is at 50.08. What remains is 18.9 km to the first bend, 45.1 km to the
  // second and 35.4 km to the island, 99.3 km when rounded only at the end.
  const umweg = [HAFEN, { ...INSEL, breite: 50.25 }, { ...INSEL, laenge: 8.5 }, INSEL];
  gelungen(await t.tuer.routeImportieren(t.id, gpx('Umweg', umweg)));
  await autoSeiteErneuern();
  expect(kennzahlen()).toContain('Rest 99,3 km');
});

/** To the island, which lies 5.6 km north, and for which the trip is planned from 13:00. */
function tagesausflug(fahrzeugArt: string) {
  return imCockpit(fahrzeugArt, {
    async vorher(tuer, { id, fahrzeugId }) {
      const werte = { bezeichnung: 'Seestern', reisegeschwindigkeit: 10 };
      gelungen(await tuer.fahrzeugAendern(fahrzeugId, werte));
      const [startOrtId, zielOrtId] = [
        await neuerOrt(tuer, HAFEN),
        await neuerOrt(tuer, { ...INSEL, breite: 50.05 }),
      ];
      const tag = { datum: '2026-06-15', beginnZeit: '13:00', startOrtId, zielOrtId };
      await idVon(tuer.abschnittAnlegen(id, tag));
    },
  });
}

test.each([
  ['motorboot', 'Anlegen', 'Ablegen'],
  ['flugzeug', 'Ankunft', 'Abfahrt'],
])('the way home from a day trip (%s) does not lead to its goal', async (art, an, ab) => {
  const t = await tagesausflug(art);
  t.stehen();
  await tippen(ab);
  // Ten steps are 0.05°, exactly the way to the island.
  await t.fahren(10);
  expect(kennzahlen()).toContain('Rest 0,0 km');
  await tippen(an);
  expect(kennzahlen()).toContain('Rest 0,0 km');
  await warten(3600);
  t.stehen();
  await tippen(ab);
  await t.fahren(6);
  // The day's goal has been reached already, so a second departure must not head for it again.
  expect(kennzahlen().slice(0, 2)).toEqual(['ETA –', 'Rest –']);
  await tippen(an);
  expect(kennzahlen().slice(0, 2)).toEqual(['ETA –', 'Rest –']);
});

test('after the planned hour the cockpit says how long the way takes, and no arrival', async () => {
  const t = await tagesausflug('motorboot');
  t.stehen();
  // 5.6 km at 10 km/h take a good 33 minutes from the planned 13:00.
  expect(kennzahlen()).toContain('ETA 13:33 Uhr');
  // Passes the planned hour without casting off. The departure is then unknown, so the cockpit
  // gives only the duration, while the page of the day keeps to the plan.
  await warten(3600 + 60);
  t.stehen();
  expect(kennzahlen()).toContain('ETA 34 min Fahrzeit');
  await oeffnen(`#/tagesabschnitt/${gelungen(await t.tuer.heutigerTag(t.id)).abschnittId}`);
  expect(fakt('Voraussichtliche Ankunft in Insel')).toContain('ca. 13:33 Uhr');
});
