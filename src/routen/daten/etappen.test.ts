/*
 * Checks the days of a trip from end to end: planning by road, arrival times, stops, weather,
 * costs and the start of the next day. The tests go through the data access of the ready-made
 * trips and swap the answers of the services where a failure or another route is needed. Expected
 * distances follow from the fixed places and the planned length, so changing those places changes
 * the numbers here.
 */
import { expect, test } from 'vitest';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { etaAusKontext } from '../regeln/etappen/index.ts';
import {
  BOZEN,
  HAFEN,
  mitDemBoot,
  mitDemWohnmobil,
  neuerOrt,
  PLAN,
  STEG,
  TONNE,
  TRIENT,
} from './beispiele/fahrten.ts';

/**
 * Without an argument the error has an undefined status, as when no answer came at all.
 */
const fehlerMit = (status?: number) => () =>
  Promise.reject(Object.assign(new Error('Nein.'), { status }));

// In the first answer just one point is complete and within range: 91 is no latitude, and the last
// point lacks its longitude. One point makes no route.
test.each([
  [
    'dienst',
    () => ({ route: { punkte: [BOZEN, null, { breite: 91, laenge: 0 }, { breite: '46' }] } }),
  ],
  ['dienst', () => 'Unsinn'],
  ['anmeldung', fehlerMit(401)],
  ['keine-route', fehlerMit(404)],
  ['netz', fehlerMit()],
])('a planning that fails (%s) stores nothing', async (art, antwort) => {
  const f = await mitDemWohnmobil();
  const tag = await f.neuerTag();
  f.dienste.planung = antwort;
  // The trip and the day are planned by separate methods, and both must report the same kind of
  // failure.
  for (const ergebnis of [await f.tuer.routePlanen(f.id), await f.tuer.tagRoutePlanen(tag)]) {
    expect(ergebnis).toMatchObject({ ok: false, art });
  }
  // Both stores are looked at, since the trip's route and the day's route are kept in different
  // places.
  expect(await f.tuer.routenListe(f.id)).toEqual([]);
  expect(await f.tuer.einstellungLesen(`tagroute-${tag}`)).toBeNull();
});

test('nothing is sent without signing in', async () => {
  const f = await mitDemWohnmobil();
  await f.tuer.rcSchreiben({ kontoToken: null });
  expect(await f.tuer.routePlanen(f.id)).toMatchObject({ art: 'anmeldung' });
  // The refusal alone would not show that the request was held back; the empty record does.
  expect(f.anfragen).toEqual([]);
});

test('a road vehicle goes by the planned route of its day, while that still fits', async () => {
  // The height is typed with a decimal comma and must reach the service as the number 3.1.
  const f = await mitDemWohnmobil({ reisegeschwindigkeit: 75, hoehe: '3,1' });
  const { tuer, id } = f;
  const tag = await f.neuerTag();
  const strecke = async () => (await tuer.reiseZusammenfassung(id))?.tage[0]?.strecke;
  // This plans the trip and not the day, so the day still counts the straight line of 121.1 km and
  // has no arrival time.
  await tuer.routePlanen(id);
  expect(await strecke()).toEqual({ km: 121.1, art: 'luftlinie' });
  expect(await tuer.etaZumZiel(id, tag)).toMatchObject({
    eta: { grund: expect.stringContaining('noch keine Route') },
  });

  // A null among the points and a null warning must be passed over without spoiling the rest of
  // the answer.
  f.dienste.planung = () => ({
    route: { ...PLAN, punkte: [null, ...PLAN.punkte], warnungen: [null] },
  });
  gelungen(await tuer.tagRoutePlanen(tag));
  expect(f.anfragen.at(-1)?.[3]).toMatchObject({ fahrzeug: { hoehe: 3.1 } });
  expect(await strecke()).toEqual({ km: 150, art: 'route' });
  expect(await tuer.tagRouteGpx(tag)).toMatchObject({ name: 'Bozen-Verona-2026-06-02.gpx' });
  const kontext = await tuer.etaKontext(id, tag);
  // With 0 as the time the day has not begun, so the arrival counts from 08:00: 150 km at 75 km/h
  // end at 10:00. The rest is the planned length shared out by the straight legs: from Trient
  // about 70.8 of 121.7 km remain, and 150 times that share is 87.2.
  expect(kontext.ok && etaAusKontext(kontext, { position: TRIENT }, 0)).toMatchObject({
    eta: { etaMs: Date.parse('2026-06-02T10:00') },
    restKm: 87.2,
  });

  const trient = await neuerOrt(tuer, TRIENT);
  // The stored route leads to another goal, so it must not be used for this one.
  expect(await tuer.etaZumZiel(id, tag, { zielOrtId: trient })).toMatchObject({
    eta: { grund: expect.stringContaining('Für dieses Ziel') },
  });
  // The repeated stop and the empty choice drop out, which leaves one.
  expect(await tuer.tagViaSetzen(tag, [trient, trient, ''])).toEqual({ ok: true, anzahl: 1 });
  expect(await tuer.tagKartenDaten(tag)).toMatchObject({
    veraltet: true,
    planOrte: [{}, {}, { nr: 1 }],
  });
  // The new stop makes the stored route outdated, so the day goes back to the straight line until
  // it is planned again.
  expect((await strecke())?.art).toBe('luftlinie');
  await tuer.tagRoutePlanen(tag);
  expect((await strecke())?.art).toBe('route');
});

test('on a road that leads there and back, the way of the day tells what is left', async () => {
  const f = await mitDemWohnmobil({ reisegeschwindigkeit: 75 });
  const [tag, trient] = [
    await f.neuerTag({ zielOrtId: f.startOrtId }),
    await neuerOrt(f.tuer, TRIENT),
  ];
  gelungen(await f.tuer.tagViaSetzen(tag, [trient]));
  f.dienste.planung = () => ({ route: { punkte: [BOZEN, TRIENT, BOZEN], laengeKm: 120 } });
  gelungen(await f.tuer.tagRoutePlanen(tag));
  // This point lies on the way out and on the way back, so the position alone cannot tell which of
  // the two is being driven.
  const mitte = {
    breite: (BOZEN.breite + TRIENT.breite) / 2,
    laenge: (BOZEN.laenge + TRIENT.laenge) / 2,
  };
  // Stores a track from 08:00 on the given day, one point every 500 seconds, and asks for the
  // distance left. The live position is the midpoint each time, so different results come from the
  // track alone.
  const gefahren = async (datum: string, ...orte: (typeof mitte)[]) => {
    const beginn = Date.parse(`${datum}T08:00`) / 1000;
    const punkte = orte.map(
      ({ breite, laenge }, i) => [breite, laenge, beginn + i * 500, 0] as const,
    );
    await f.tuer.gpsWegSpeichern(f.id, { punkte, verworfen: 0 });
    const ankunft = await f.tuer.etaZumZiel(f.id, tag, {
      live: { unterwegs: true, position: mitte },
    });
    // A refusal would give false, which keeps it apart from the null that the first case expects.
    return ankunft.ok && ankunft.eta.km;
  };
  // A track from the day before says nothing about this day, so the distance stays open.
  expect(await gefahren('2026-06-01', BOZEN, TRIENT, mitte)).toBe(null);
  // Each direction is 60 of the 120 km. Halfway out 30 are done and 90 are left.
  expect(await gefahren('2026-06-02', BOZEN, mitte)).toBe(90);
  // After the turn at Trient the same point has 90 behind it and 30 ahead.
  expect(await gefahren('2026-06-02', BOZEN, mitte, TRIENT, mitte)).toBe(30);
});

test('stops that are saved while the service works are kept', async () => {
  const f = await mitDemWohnmobil();
  const [tag, trient] = [await f.neuerTag(), await neuerOrt(f.tuer, TRIENT)];
  // The stop is saved after the request went out and before its answer arrives. The result then
  // belongs to the old stops: it is stored but counts as outdated, and the stop remains.
  f.dienste.planung = () => f.tuer.tagViaSetzen(tag, [trient]).then(() => ({ route: PLAN }));
  await f.tuer.tagRoutePlanen(tag);
  expect(await f.tuer.tagRouteAnsicht(tag)).toMatchObject({
    route: { veraltet: true },
    planung: { via: [{ id: trient }] },
  });
});

test('the summary has the places, weather and costs of each day', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 }, { bisDatum: '2026-06-03' });
  const { tuer, id, zielOrtId } = f;
  await f.einlesen();
  // The second day has no goal of its own, so its distance is unknown. The total stays at the 27.8
  // km of the first day, and one day counts as unclear.
  const [erster, zweiter] = [
    await f.neuerTag({ zielOrtId }),
    await f.neuerTag({ datum: '2026-06-03' }),
  ];
  const posten = {
    gruppe: 'variabel',
    bezeichnung: 'Hafen',
    betrag: '12,5',
    datum: '2026-06-03',
    aktivitaetId: id,
  };
  gelungen(await tuer.kostenAnlegen(f.fahrzeugId, posten));
  gelungen(await tuer.etappeWetterAbrufen(erster));
  // Without a goal there is no way to place weather points on, so the request ends with a message.
  expect(await tuer.etappeWetterAbrufen(zweiter)).toMatchObject({
    fehler: { allgemein: 'Der Tag hat noch keinen Start- und Zielort.' },
  });
  expect(await tuer.reiseZusammenfassung(id)).toMatchObject({
    tage: [
      { wetter: { text: 'Böen bis 10 kn, Welle bis 0,8 m', aktuell: true } },
      { start: { name: 'Hafen' }, ziel: null, kosten: { summe: 12.5, nachDatum: 1 } },
    ],
    streckeSumme: 27.8,
    streckeUnklar: 1,
  });
  expect((await tuer.etappeOrtOptionen(id, [], zweiter)).abgeleitet).toMatchObject({
    start: { name: 'Hafen', herkunftText: 'Ziel des Vortags' },
  });
  // Moving the departure by an hour is enough to make the fetched weather outdated.
  await tuer.abschnittAendern(erster, { datum: '2026-06-02', beginnZeit: '09:00' });
  expect((await tuer.reiseZusammenfassung(id))?.tage[0]?.wetter.aktuell).toBe(false);
});

const BUCHT = { breite: 54.1, laenge: 10.1 };

/**
 * Left out, hafen means that the boat has not landed yet, and zurueck that it has not cast off
 * again. With zurueck false it ends in the bay; with true it then sets off from there for the
 * harbour.
 */
interface Verlauf {
  besucht?: boolean;
  hafen?: typeof BUCHT;
  zurueck?: boolean;
  /** The question at casting off there began with it. */
  vorgeschlagen?: boolean;
}

// The landing at the buoy is about 17 km from the harbour, so there it is the recorded visit that
// ties it to the goal.
test.each<[string, Verlauf, string | null]>([
  ['reached', { hafen: HAFEN }, 'Hafen'],
  ['reached and left for a bay', { hafen: HAFEN, zurueck: false }, null],
  ['visited and left for a bay', { besucht: true, hafen: TONNE, zurueck: false }, null],
  [
    'visited and left for a bay, though proposed again',
    { besucht: true, hafen: HAFEN, zurueck: false, vorgeschlagen: true },
    null,
  ],
  ['chosen anew for the last leg', { besucht: true, hafen: HAFEN, zurueck: true }, 'Hafen'],
  ['not reached yet', {}, 'Hafen'],
])('the next day, after a goal was %s', async (_, verlauf, start) => {
  const { besucht, hafen, zurueck, vorgeschlagen } = verlauf;
  const { tuer, uhr, id, zielOrtId, neuerTag } = await mitDemBoot({}, { bisDatum: '2026-06-03' });
  await neuerTag();
  await neuerTag({ datum: '2026-06-03' });
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }, { bezeichnung: 'Anlegen' }]);
  const eintragen = (name: string, wo: typeof BUCHT) => {
    // The clock moves on before each entry, so no two entries share a time and their order is
    // clear.
    uhr.weiter({ stunden: 1 });
    return idVon(tuer.ereignisSchnell(id, name, { position: { ...wo, genauigkeit: 5 } }));
  };
  const zumHafen = async (wo: typeof BUCHT) => {
    const zielOrt = { id: zielOrtId, name: 'Hafen' };
    // Stores the harbour as the goal of this casting off, as the question in the app would.
    gelungen(await tuer.ereignisAktionSpeichern(await eintragen('Ablegen', wo), { zielOrt }));
  };
  await zumHafen(STEG);
  if (hafen) {
    const ereignisId = await eintragen('Anlegen', hafen);
    if (besucht) gelungen(await tuer.besuchAnlegen(id, { ereignisId, ortId: zielOrtId }));
  }
  if (zurueck !== undefined) {
    // With the proposal taken over, the boat leaves the harbour with that same harbour as its
    // goal. That must not count as a new leg towards it.
    await (vorgeschlagen ? zumHafen(HAFEN) : eintragen('Ablegen', HAFEN));
    await eintragen('Anlegen', BUCHT);
  }
  if (zurueck) await zumHafen(BUCHT);
  const tage = (await tuer.reiseZusammenfassung(id))?.tage;
  expect(tage?.map((tag) => tag.start?.name ?? null)).toEqual(['Steg', start]);
  // Whatever happened after the landing, the goal of the first day stays the harbour.
  expect(tage?.[0]?.ziel?.name).toBe('Hafen');
});
