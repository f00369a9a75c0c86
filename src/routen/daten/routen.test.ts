/*
 * Checks a boat's routes through the data access: reading in, replacing, editing, the form's
 * rules, fetching weather and the change points. Several tests run two calls at once or save a
 * form that has grown old, because changes made side by side must not undo one another. The
 * weather tests swap the service for one that fails or has moved on, and compare what is stored
 * before and after.
 */
import { expect, test } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { mitDemBoot, STEG, vorhersage } from './beispiele/fahrten.ts';

test('of routes that are read at once only one is visible, and an earlier one comes back', async () => {
  const f = await mitDemBoot();
  // Routes are hidden and not deleted, so this filter tells the current one from those that were
  // replaced.
  const sichtbare = async () =>
    (await f.tuer.routenListe(f.id)).filter(
      ({ aktuell }) => aktuell.werte['ausgeblendet'] === 'nein',
    );
  // Both imports start before either has finished; one of them must still end up hidden.
  const [erste] = await Promise.all([f.einlesen(), f.einlesen()]);
  expect(await sichtbare()).toHaveLength(1);
  const verwenden = () => f.tuer.routeVerwenden(f.id, erste);
  // Choosing the same route twice at once changes something only once, and the second call reports
  // that nothing was left to do.
  expect(await Promise.all([verwenden(), verwenden()])).toMatchObject([
    { geaendert: true },
    { geaendert: false },
  ]);
  expect(await sichtbare()).toMatchObject([{ objekt: { id: erste } }]);
  await f.tuer.routeAusblenden(erste);
  // Hiding the current route does not bring the other one forward: both are listed as earlier
  // ones.
  expect(await f.tuer.routeAnsicht(f.id)).toMatchObject({ route: null, fruehere: [{}, {}] });
});

test('a form that was open meanwhile neither undoes a change nor brings a replaced route back', async () => {
  const f = await mitDemBoot();
  await f.einlesen();
  // These values stand for the form as it was opened, before the note and the second import.
  const { id, aktuell } = await f.route();
  await f.aendern({ notiz: 'Schleuse' });
  await f.einlesen();
  // The form sends all its old values and, as the third argument, the state it started from. Only
  // the name differs between the two, so the newer note and the hidden state have to survive.
  await f.tuer.routeAendern(id, { ...aktuell.werte, bezeichnung: 'Kiel/Sønderborg 2' }, aktuell);
  expect((await f.tuer.routeLaden(id))?.aktuell.werte).toMatchObject({
    notiz: 'Schleuse',
    ausgeblendet: 'ja',
  });
  // The slash and the letter ø drop out of the file name and the space becomes a hyphen.
  expect(await f.tuer.routeGpx(id)).toMatchObject({ name: 'KielSnderborg-2.gpx' });
});

test('a unit changed elsewhere and a speed typed here must go together', async () => {
  const f = await mitDemBoot();
  await f.einlesen();
  await f.aendern({ einheit: 'kmh' });
  const { id, aktuell } = await f.route();
  // The open form still holds km/h, where 90 was meant; the stored unit is now knots.
  await f.aendern({ einheit: 'kn' });
  // The typed 90 is joined with the newer unit and then checked, and 90 is over the limit of 80
  // knots.
  expect(
    await f.tuer.routeAendern(id, { ...aktuell.werte, geschwindigkeit: '90' }, aktuell),
  ).toMatchObject({ fehler: { geschwindigkeit: expect.stringContaining('über 80 Knoten') } });
});

// The pairs mark the edges: 80 passes and 80.5 does not, 0.06 sea miles pass and 0.05 do not. A
// time without a date, or a distance without its kind, is charged to the field that is missing.
test.each([
  [{ geschwindigkeit: '80', wetterArt: 'strecke', wetterAbstand: '0,06', wetterEinheit: 'sm' }, []],
  [{ geschwindigkeit: '80,5' }, ['geschwindigkeit']],
  [{ geschwindigkeit: '0' }, ['geschwindigkeit']],
  [{ geschwindigkeit: '5', einheit: '' }, ['einheit']],
  [{ abfahrtZeit: '08:00' }, ['abfahrtDatum']],
  [{ wetterAbstand: '5' }, ['wetterArt']],
  [{ wetterArt: 'zeit', wetterAbstand: '0,05' }, ['wetterAbstand']],
  [{ wetterArt: 'strecke', wetterAbstand: '0,05', wetterEinheit: 'sm' }, ['wetterAbstand']],
  [{ wetterArt: 'strecke', wetterAbstand: '5', wetterEinheit: 'h' }, ['wetterEinheit']],
])('the check of %j objects to %j', async (roh, felder) => {
  const { tuer } = await mitDemBoot();
  // The result lists the fields with an error, so a case also fails when an additional field
  // objects.
  expect(
    Object.keys(tuer.pruefenRoute({ bezeichnung: 'R', einheit: 'kn', ...roh }).fehler),
  ).toEqual(felder);
});

test('weather is read at each arrival, compared by departure, and outdated by another speed', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  expect(await f.tuer.wetterAbrufen(f.id)).toMatchObject({
    ok: true,
    punkte: 3,
    ohneWetter: 0,
    ohneMeer: 0,
  });
  expect(await f.tuer.wetterStand(f.id, 60)).toMatchObject({
    aktuell: true,
    zeilen: [9, 10, 12].map((boeen) => ({ wetter: { boeen }, tide: { hoch: { hoehe: 1 } } })),
    vergleich: [9, 10, 11, 12, 13].map((wert) => ({ schwerste: { boeen: { wert, nr: 3 } } })),
  });
  // A new speed shifts the arrivals, so the stored weather no longer belongs to the plan.
  await f.aendern({ geschwindigkeit: 6.1 });
  expect(await f.tuer.wetterStand(f.id)).toMatchObject({ ok: true, aktuell: false });
});

// In the last case the marine request is answered and the other gets false. Waves without wind are
// not enough to replace what is stored.
test.each([
  ['nothing', () => null],
  ['nonsense', () => ({ hourly: { time: 'gestern' } })],
  ['an error', () => Promise.reject(new Error('Antwort 500'))],
  ['waves alone', (url: string) => url.includes('/v1/marine') && vorhersage(url)],
])('a service that answers %s leaves the stored weather alone', async (_, antwort) => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  await f.tuer.wetterAbrufen(f.id);
  const vorher = await f.tuer.wetterStand(f.id);
  f.dienste.wetter = antwort;
  expect(await f.tuer.wetterAbrufen(f.id)).toMatchObject({ ok: false, offline: true });
  // The whole state is compared, so even the time of the fetch must not have moved.
  expect(await f.tuer.wetterStand(f.id)).toEqual(vorher);
});

test('a network that breaks off leaves each point what it had', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  const abrufen = async () => {
    const abruf = await f.tuer.wetterAbrufen(f.id);
    const stand = await f.tuer.wetterStand(f.id);
    // Throwing here also narrows both results to their successful form for the lines below.
    if (!abruf.ok || !stand.ok) throw new Error('Kein Wetter.');
    const werte = stand.zeilen.map(({ wetter, meer }) => [wetter?.boeen, meer?.welle]);
    return { ohneAntwort: abruf.ohneAntwort, abgerufenAm: stand.abgerufenAm, werte };
  };
  const vorher = await abrufen();
  f.uhr.weiter({ minuten: 5 });
  // The & after the number matters: latitude=54 would also be found in latitude=54.1, and then all
  // three points would get an answer.
  f.dienste.wetter = (url) =>
    url.includes(`latitude=${STEG.breite}&`) ? vorhersage(url) : Promise.reject(new TypeError());
  // Two points went without an answer and kept their values. The time of the fetch stays the old
  // one too, although the clock is five minutes further on.
  expect(await abrufen()).toEqual({ ...vorher, ohneAntwort: 2 });
  await f.aendern({ abfahrtZeit: '09:00' });
  // The later departure reads other hours, also at the points that got no answer, so whole series
  // must have been kept and not single values.
  expect((await abrufen()).werte).toEqual([9, 10, 12].map((boeen) => [boeen, 0.8]));
});

test('a forecast that is fetched again under way keeps the hours that have passed', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  // The points are reached at 20:30, 23:30 and about 04:00: 6 and 9 sea miles at 2 knots take 3
  // and 4.5 hours. The nearest full hours are 21, 0 and 4.
  await f.aendern({ abfahrtZeit: '20:30', geschwindigkeit: 2 });
  const abrufen = async () => {
    const { vorbei, ohneWetter } = gelungen(await f.tuer.wetterAbrufen(f.id));
    const stand = await f.tuer.wetterStand(f.id);
    return [vorbei, ohneWetter, stand.ok && stand.zeilen.map(({ wetter }) => wetter?.boeen)];
  };
  expect(await abrufen()).toEqual([0, 0, [21, 0, 4]]);
  f.uhr.stellen('2026-06-03T08:00');
  // The new forecast starts on 3 June at 00:00. Of the three hours only 21:00 on 2 June lies
  // before that, so one point counts as past and keeps its old value.
  f.dienste.wetter = (url) => vorhersage(url, 48);
  expect(await abrufen()).toEqual([1, 0, [21, 0, 4]]);
});

test('a service that knows none of the hours any more leaves the stored weather alone', async () => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  await f.tuer.wetterAbrufen(f.id);
  const vorher = await f.tuer.wetterStand(f.id);
  // The trip is over on the morning of 2 June, so a forecast from 3 June on has none of its hours.
  f.dienste.wetter = (url) => vorhersage(url, 48);
  expect(await f.tuer.wetterAbrufen(f.id)).toMatchObject({
    ok: false,
    fehler: { allgemein: expect.stringContaining('keine Prognose mehr') },
  });
  expect(await f.tuer.wetterStand(f.id)).toEqual(vorher);
});

// The edges lie 15 days before the start at 08:00 and 24 hours after the last arrival at 10:30;
// one minute beyond either is refused.
test.each([
  ['2026-05-18T08:00', true],
  ['2026-05-18T07:59', false],
  ['2026-06-03T10:30', true],
  ['2026-06-03T10:31', false],
])('at %s a forecast can be had: %s', async (zeit, ok) => {
  const f = await mitDemBoot({ reisegeschwindigkeit: 11.1 });
  await f.einlesen();
  f.uhr.stellen(zeit);
  expect((await f.tuer.wetterAbrufen(f.id)).ok).toBe(ok);
});

test('names, hand points and the rule all survive when they are saved at once', async () => {
  const f = await mitDemBoot();
  const { tuer, id } = f;
  // Without a route there is no point to name yet.
  expect((await tuer.wechselpunktBenennen(id, 1, 'Huk')).ok).toBe(false);
  await f.einlesen();
  // The three calls change the same change points at once. If one wrote back an older state, a
  // name, a point or the rule would be lost.
  const [hand] = await Promise.all([
    tuer.wechselpunktHandNeu(id, { breite: '54,09 N', laenge: '10,1' }),
    tuer.wechselpunktBenennen(id, 1, 'Huk'),
    tuer.wechselpunktRegelSetzen(id, { abstandSm: '0,5' }),
  ]);
  // The hand point lies beside the second leg and so comes third, after the named buoy. Setting
  // the distance leaves the angle of the rule at 30.
  expect((await f.route()).wechselpunkte).toMatchObject({
    liste: ['Steg', 'Huk', 'Punkt 3', 'Hafen'].map((name) => ({ name })),
    regel: { abstandSm: 0.5, knickGrad: 30 },
  });
  const loeschen = () => tuer.wechselpunktHandLoeschen(id, gelungen(hand).id);
  // Deleting the point a second time is refused, since it is already gone.
  expect([(await loeschen()).ok, (await loeschen()).ok]).toEqual([true, false]);
});
