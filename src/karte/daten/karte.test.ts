/*
 * Runs the map functions through the whole application object that `neueTuer` builds, with a set
 * clock, weather service or secret store passed in where a test needs one. The tests cover map
 * data, the choice of what is shown, the notes on offline tiles, weather entries, and the data for
 * trip and day pictures. Each test builds its own object, so none depends on what another has
 * stored. Many expectations use `toMatchObject`, which ignores extra fields but still compares the
 * length of arrays, so an entry that should be left out would make them fail.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { eintrag, KIEL, LABOE, reiseMitRoute, wetterdienst } from './beispiele/reise.ts';

test('the map data have the places and the visible entries that have a position', async () => {
  const tuer = neueTuer();
  const ort = (bezeichnung: string, p?: typeof KIEL) =>
    idVon(tuer.ortAnlegen({ bezeichnung, positionBreite: p?.breite, positionLaenge: p?.laenge }));
  // `Irgendwo` has no position and drops out of `planOrte`, yet Laboe keeps number 2: places are
  // numbered before those without a position are left out.
  const { id } = await laufendeReise(tuer, {
    startOrtId: await ort('Kiel', KIEL),
    zwischenzielIds: [await ort('Irgendwo'), await ort('Laboe', LABOE)],
    bisDatum: '2026-06-20',
  });
  await eintrag(tuer, id, 'Notiz', LABOE, 'Delfin');
  await eintrag(tuer, id, 'Notiz', null);
  const versteckt = await eintrag(tuer, id, 'Notiz', KIEL);
  // The current values are spread first, so that hiding changes this one field and keeps the
  // position. The entry is then missing because it is hidden, not because it has no place.
  await tuer.ereignisFortschreiben(versteckt.id, async ({ aktuell }) => ({
    ok: true,
    werte: { ...aktuell.werte, ausgeblendet: 'ja' },
    quelle: 'aktion',
  }));
  expect(await tuer.kartenDaten(id)).toMatchObject({
    route: null,
    wetter: null,
    planOrte: [
      { rolle: 'start', name: 'Kiel', ...KIEL },
      { rolle: 'zwischen', name: 'Laboe', nr: 2 },
    ],
    ereignisse: [{ artName: 'Notiz', text: 'Delfin', positionQuelle: 'gps', ...LABOE }],
  });
  expect(await tuer.kartePlanen(id, 'grob')).toMatchObject({ ok: true, quelle: 'orte' });
  expect(await tuer.kartePlanen('fehlt', 'grob')).toEqual({
    ok: false,
    grund: 'Diese Aktivität wurde nicht gefunden.',
  });
});

test('saving the general choice ends the own one of that activity alone', async () => {
  const tuer = neueTuer();
  for (const id of ['a', 'b']) await tuer.kartenWahlAktivitaet(id, { aus: [id], seezeichen: true });
  // The second argument names the activity whose own choice ends. `b` must keep the choice saved
  // in the loop above.
  await tuer.kartenWahlGenerell({ aus: ['notiz'], seezeichen: false }, 'a');
  expect(await tuer.kartenWahl('a')).toMatchObject({ eigene: false, wirksam: { aus: ['notiz'] } });
  expect(await tuer.kartenWahl('b')).toMatchObject({ eigene: true, wirksam: { aus: ['b'] } });
});

test('releasing an offline map frees only the tiles that no other activity needs', async () => {
  const tuer = neueTuer();
  // All three notes are made at once, so an update lost between the two for `a` would show in the
  // sums: four keys with one duplicate make 3 tiles, and 10 + 5 make 15 bytes.
  await Promise.all([
    tuer.karteMerken('a', 'grob', ['5/1/1', '5/1/2'], 10),
    tuer.karteMerken('a', 'fein', ['5/1/2', '5/1/3'], 5),
    tuer.karteMerken('b', 'grob', ['5/1/2'], 0),
  ]);
  expect(await tuer.karteInfo('a')).toMatchObject({ stufe: 'fein', anzahl: 3, bytes: 15 });
  // `5/1/2` stays because `b` still needs it. It is released below, once `b` was the last to hold
  // it.
  expect((await tuer.karteFreigeben('a')).keys).toEqual(['5/1/1', '5/1/3']);
  expect(await tuer.karteInfo('a')).toBeNull();
  expect((await tuer.karteFreigeben('b')).keys).toEqual(['5/1/2']);
  // Releasing an activity that never had a map must not leave an empty record behind.
  await tuer.karteFreigeben('c');
  expect(await tuer.einstellungLesen('karte-c')).toBeNull();
});

// The last column is the number of requests: two for the boat, for wind and waves, and one for the
// camper. If the forecast fails, the entry is still written with the wave height alone.
test.each([
  ['motorboot', undefined, 'Wind 12 kn, Welle 0,5 m', 2],
  ['motorboot', /forecast\?/, 'Welle 0,5 m', 2],
  ['wohnmobil', undefined, 'Wind 12 km/h', 1],
])('the weather of a %s goes into the logbook (%s fails)', async (fahrzeugArt, stumm, text, n) => {
  const { holeJson, anfragen } = wetterdienst(new Uhr().jetzt(), stumm);
  const tuer = neueTuer(undefined, { holeJson });
  const { id } = await laufendeReise(tuer, { fahrzeugArt });
  gelungen(await tuer.wetterJetzt(id, KIEL, { automatisch: true }));
  expect((await tuer.logbuchLaden(id))?.abschnitte[0]?.ereignisse.at(-1)).toMatchObject({
    artName: 'Wetter',
    quelle: 'app',
    text: `Wetter (automatisch): ${text}. Modellwert der aktuellen Stunde (Open-Meteo), nicht gemessen.`,
    ...KIEL,
  });
  // Comparing with an array of `n` matchers checks the number of requests as well as their ending;
  // the one that failed counts too.
  expect(anfragen).toEqual(Array(n).fill(expect.stringMatching(/forecast_days=2$/)));
});

test.each([
  ['no position', null, wetterdienst('2026-06-15'), /keine GPS-Position/],
  ['no network', KIEL, wetterdienst('2026-06-15', /./), /kein Netz/],
  ['no value for this hour', KIEL, wetterdienst('2026-06-01'), /keine Werte/],
])('with %s no weather is written', async (_, position, { holeJson }, text) => {
  const tuer = neueTuer(undefined, { holeJson });
  const { id } = await laufendeReise(tuer);
  expect(await tuer.wetterJetzt(id, position)).toMatchObject({
    fehler: { allgemein: expect.stringMatching(text) },
  });
  // A refusal must come before anything is written, so the store holds no entry at all.
  expect(await tuer.speicher.anzahl('ereignisse')).toBe(0);
});

test('the tool kinds are created once, and a renamed one does not come back', async () => {
  const tuer = neueTuer();
  const namen = async () =>
    (await tuer.ereignisartenListe()).map(({ aktuell }) => aktuell.werte.bezeichnung);
  // Both calls run at the same time and must still create one pair of kinds, not two.
  await Promise.all([1, 2].map(() => tuer.werkzeugArtenEinmalSichern()));
  expect(await namen()).toEqual(['Karte', 'Wetter']);
  gelungen(await tuer.ereignisartAendern(await tuer.wetterArtSichern(), { bezeichnung: 'Wind' }));
  // Looking for the name `Wetter` would find nothing now and create it again; the list must stay
  // at two.
  await tuer.werkzeugArtenEinmalSichern();
  expect(await namen()).toEqual(['Karte', 'Wind']);
});

test('the rhythm is one of the list, and saving it keeps the secrets out of the store', async () => {
  let geheim = {};
  const geheimfach = {
    alles: async () => geheim,
    ersetzen: async (neu: object) => {
      geheim = neu;
    },
  };
  const tuer = neueTuer(undefined, { geheimfach });
  await tuer.rcSchreiben({ kontoToken: 'geheim' });
  // 45 is refused and leaves the setting unset, while the text `'30'` below is accepted and stored
  // as the number 30.
  expect(await tuer.geraetWetterRhythmusSetzen(45)).toMatchObject({ ok: false });
  expect(await tuer.geraetWetterRhythmus()).toEqual({ minuten: 0, gesetzt: false });
  await tuer.geraetWetterRhythmusSetzen('30');
  // `toEqual` allows no further field, so a token copied into this record would fail here. The
  // next line shows that it is still kept in `geheimfach`.
  expect(await tuer.einstellungLesen('geraet')).toEqual({ id: 'geraet', wetterRhythmus: 30 });
  expect((await tuer.rcGeraet()).kontoToken).toBe('geheim');
});

test('the picture of a day has the way and the shown events of that day', async () => {
  const uhr = new Uhr();
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const { id } = await reiseMitRoute(tuer, { bisDatum: '2026-06-16' });
  await eintrag(tuer, id, 'Notiz', KIEL);
  uhr.weiter({ stunden: 24 });
  const { abschnittId } = await eintrag(tuer, id, 'Wende', LABOE);
  await eintrag(tuer, id, 'Geschwindigkeit', LABOE);
  // A date and time without a zone is read as local time, so this is local midnight, in seconds.
  const mitternacht = Date.parse('2026-06-16T00:00') / 1000;
  // The points lie at 23:59, 00:00 and 00:01 with latitudes 53.99, 54 and 54.01. The day's picture
  // must hold the last two, so midnight itself belongs to the new day.
  const punkte = [-1, 0, 1].map((i) => [54 + i / 100, 10, mitternacht + i * 60, 0] as const);
  await tuer.gpsWegSpeichern(id, { punkte, verworfen: 0 });
  expect(await tuer.kartenbildDaten(id, abschnittId)).toMatchObject({
    titel: expect.stringMatching(/^Tag \d, 16\.06\.2026$/),
    route: null,
    wegStuecke: [punkte.slice(1).map((punkt) => punkt.slice(0, 2))],
    marker: [{ ...LABOE, symbol: 'WE' }],
    auto: 1,
    see: true,
  });
  expect(await tuer.kartenbildDaten(id)).toMatchObject({ titel: 'Sommertörn', auto: 2 });
  expect(await tuer.kartenbildDaten(id, 'x')).toMatchObject({
    grund: 'Dieser Tag wurde nicht gefunden.',
  });

  // A picture of the trip goes into documents: a hidden day has neither events nor way on it.
  const tag = (await tuer.abschnittLaden(abschnittId))?.abschnitt.aktuell.werte;
  gelungen(await tuer.abschnittAendern(abschnittId, { ...tag, ausgeblendet: 'ja' }));
  // With the second day hidden, only the point from 23:59 is left of the way.
  expect(await tuer.kartenbildDaten(id)).toMatchObject({ auto: 1, wegStuecke: [[[53.99, 10]]] });
});

test('the picture of the day on which the clocks go back has its 25th hour', async () => {
  // Where the clocks go back that night, 23:30 is 24.5 hours after midnight. A day reckoned as
  // midnight plus 24 hours would end at 23:00 and lose both points.
  const uhr = new Uhr('2026-10-25T23:30');
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const { id } = await reiseMitRoute(tuer);
  const { abschnittId } = await eintrag(tuer, id, 'Notiz', KIEL);
  const punkte = [0, 1].map(
    (i) => [54 + i / 100, 10, Date.parse(uhr.jetzt()) / 1000 + i, 0] as const,
  );
  await tuer.gpsWegSpeichern(id, { punkte, verworfen: 0 });
  const wegStuecke = [punkte.map((punkt) => punkt.slice(0, 2))];
  expect(await tuer.kartenbildDaten(id, abschnittId)).toMatchObject({ wegStuecke });
});
