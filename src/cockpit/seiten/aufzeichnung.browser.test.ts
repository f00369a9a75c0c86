/*
 * Drives the cockpit in a real browser under a simulated clock and checks what the GPS recording
 * shows, stores and gives up again. The helper imCockpit opens a trip; the tests then send fixes,
 * let time pass and tap buttons, and read the result from the page or from the store behind
 * t.tuer. Recorded data reaches that store with a delay, so tests that read it or act as another
 * window first call gpsVorAbgleich to have it written. In t.fahren each step covers about 0.556 km
 * in 30 seconds, from which the expected distances follow.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { finde, knopf, neueSeiten, oeffnen, texte } from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { wegLaengeKm } from '../../karte/regeln/weg.ts';
import type { Positionsdienst } from '../../kern/daten/huelle/plugins.ts';
import { autoSeiteErneuern, zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import * as Bildschirm from '../../kern/seiten/geraet/bildschirm.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';
import { gpsFahrt, gpsWeg } from './gps/aufzeichnung.ts';

/**
 * Runs of white space become one blank, so the comparison does not depend on line breaks in the
 * markup.
 */
const position = () => finde('.positionszeile > p').textContent?.replace(/\s+/g, ' ').trim();
const tempo = () => finde('.tempo').ariaLabel;

/**
 * Starts a car trip with an odometer at 1000 km. The standing fix comes before the departure and
 * serves as the starting point for the distance, so n steps afterwards count as n and not as n -
 * 1.
 */
async function abgefahren() {
  const t = await imCockpit('auto', {
    async vorher(tuer, { fahrzeugId }) {
      const werte = { bezeichnung: 'Kilometerstand' };
      const zaehler = await idVon(tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', werte));
      await tuer.zaehlerStandEintragen(zaehler, { wert: 1000 });
    },
  });
  t.stehen();
  await tippen('Abfahrt');
  return t;
}

test('a day by car: its figures, the odometer, and a second run after the closing', async () => {
  const t = await abgefahren();
  const abschliessen = async () => {
    await tippen('Tagesabschluss');
    expect(await tippen('Speichern')).toContain('Die Geschwindigkeit des Tages steht im Logbuch.');
    await oeffnen(t.adresse);
    return (await t.eintraege()).at(-1)?.text;
  };
  await t.fahren(20);
  expect(position()).toBe('Position 50,10000° N, 8,00000° O (GPS, ±10 m) · GPS-Strecke 11,1 km');
  // Ten minutes of standing lower the average of the day but not the one under way: 11.1 km in 10
  // minutes are 66.7 km/h, in 20 minutes 33.4.
  await warten(600);
  expect(await abschliessen()).toBe(
    'Geschwindigkeit (Tagesabschluss): Ø fahrend 66,7 km/h, Ø Tag 33,4 km/h, Strecke 11,1 km, Fahrzeit 10 min, Gesamtzeit 20 min. Aus den GPS-Punkten gerechnet, Luftlinie von Punkt zu Punkt.',
  );
  expect(await tippen('GPS-Strecke übernehmen')).toBe(
    'GPS-Strecke 11,1 km übernommen. Kilometerstand steht jetzt auf 1.011,1 km.',
  );
  // The button is gone once the distance is taken over, so the same kilometres cannot be added to
  // the odometer twice.
  expect(() => knopf('GPS-Strecke übernehmen')).toThrow();

  await warten(6000);
  t.stehen();
  await t.fahren(9);
  // Leaving, writing out and setting up the pages anew makes the second closing rely on what was
  // stored. It must count only the nine steps since the first one, 5.0 km.
  await oeffnen('#/auswahl');
  await t.tuer.gpsVorAbgleich?.();
  neueSeiten(t.tuer);
  await oeffnen(t.adresse);
  expect(await abschliessen()).toContain('Strecke 5,0 km');
  expect(position()).toContain('GPS-Strecke 5 km');
});

test('watch and screen are held under way, and given up with the page', async () => {
  const t = await imCockpit('auto');
  // Three things are held: the position watch, the mark that GPS is active and the wish to keep
  // the screen on.
  const gehalten = () => [t.gps.wachen(), t.tuer.gpsAktiv, Bildschirm.gewuenscht()];
  t.stehen();
  await t.fahren(2);
  // Before the departure the position is already watched, but the screen is not kept on and no
  // distance is told.
  expect([gehalten(), position()]).toEqual([
    [1, true, false],
    expect.not.stringContaining('Strecke'),
  ]);
  await tippen('Abfahrt');
  // Pages that belong to the trip must not let go of the recording, even though the cockpit itself
  // is no longer on display.
  for (const seite of ['cockpit/notiz', 'cockpit/ansichten', 'besuch/neu?von=cockpit', 'karte']) {
    await oeffnen(`${t.adresse}/${seite}`);
    expect(gehalten(), seite).toEqual([1, true, true]);
  }
  const reise = t.adresse.split('/').at(-1);
  await oeffnen(`#/schnellknoepfe/auto?aktivitaet=${reise}`);
  expect(gehalten()).toEqual([1, true, true]);
  await oeffnen('#/auswahl');
  // The map asks for tiles twice after a new size, and only then rests.
  await vi.advanceTimersByTimeAsync(400);
  // No timer may be left either, or the recording would go on working behind a page that has
  // nothing to do with the trip.
  expect([gehalten(), vi.getTimerCount()]).toEqual([[0, false, false], 0]);
});

test('a departure that asks a question begins the recording behind its page, and an arrival ends it', async () => {
  // Giving both kinds a question makes their tap lead to a page of its own instead of saving and
  // staying in the cockpit.
  const t = await imCockpit('auto', {
    vorher: (tuer) =>
      tuer.ereignisartenSichern(
        ['Abfahrt', 'Ankunft'].map((bezeichnung) => ({ bezeichnung, fragen: ['text'] })),
      ),
  });
  await tippen('Abfahrt');
  expect(location.hash).toContain('/cockpit/aktion/');
  await bis(() => Bildschirm.gewuenscht());
  await t.fahren(20);
  await oeffnen(t.adresse);
  // No standing fix came first here, so twenty fixes make nineteen steps, 10.6 km and not 11.1.
  expect(position()).toContain('GPS-Strecke 10,6 km');
  await tippen('Ankunft');
  await bis(() => !Bildschirm.gewuenscht());
  // The arrival releases the screen, yet the position is still watched for the cockpit.
  expect(t.gps.wachen()).toBe(1);
});

test('until the trip is under way the cockpit says which button begins the recording', async () => {
  const t = await imCockpit('auto');
  const zeile = () => finde('.aufbruch');
  expect([zeile().textContent, texte('.aufzeichnung')]).toEqual([
    'Aufzeichnung beginnt mit „Abfahrt“ Seite „Mehr“',
    [],
  ]);
  // A fix with speed but no departure turns the quiet hint into a warning that nothing is being
  // recorded.
  t.gps.fix({ breite: 50, laenge: 8, geschwindigkeit: 25 });
  expect([zeile().classList.contains('faehrt'), zeile().textContent]).toEqual([
    true,
    expect.stringContaining('Noch keine Aufzeichnung!'),
  ]);
  await tippen('Abfahrt');
  expect(texte('.aufbruch')).toEqual([]);
  expect(texte('.aufzeichnung')[0]).toContain('nur, solange diese Seite offen');
});

test('a refused and a lost position are said, and an entry is still one tap', async () => {
  const t = await imCockpit('auto');
  t.gps.verweigern();
  expect(position()).toBe('Position GPS nicht erlaubt, Einträge ohne Position');
  expect(await tippen('Abfahrt')).toBe('Abfahrt gespeichert, 12:00 Uhr.');

  t.stehen();
  await t.fahren(2);
  expect(tempo()).toBe('Aktuell 66,7 km/h, tippen zum Wechseln');
  // After 25 seconds without a fix the speed is too old to be shown, long before the position
  // itself counts as lost.
  await warten(25);
  expect(tempo()).toBe('Aktuell –, tippen zum Wechseln');
  await warten(600);
  expect(position()).toBe('Position wird gesucht … · GPS-Strecke 1,1 km');
  // Two steps of 30 seconds, then 25 and 600 seconds of silence, add up to 11 minutes and 25
  // seconds after twelve.
  expect(await tippen('Ankunft')).toBe('Ankunft gespeichert, 12:11 Uhr.');
  // Both entries were saved without coordinates, the first because the position was refused, the
  // second because it was lost.
  expect(await t.eintraege()).toMatchObject([{ breite: null }, { breite: null }]);
  expect(position()).toContain('1,1 km (zählt nur in Fahrt)');
});

test('a tap changes speed or unit at once, and the unit outlives the page', async () => {
  const t = await abgefahren();
  await t.fahren(4);
  finde('.tempo').click();
  finde('.einheitwahl').click();
  await zeige();
  // Four steps at 66.7 km/h are 36.0 kn and 1.2 nautical miles, so the change of unit reaches both
  // the speed and the distance.
  expect(tempo()).toBe('Ø fahrend 36,0 kn, tippen zum Wechseln');
  expect(texte('.kennzahlen > *').at(-1)).toBe('Gefahren 1,2 sm');
  for (const _ of ['tag', 'aktuell']) finde('.tempo').click();
});

test('fixes are saved every 20 seconds, and what failed goes with the next save', async () => {
  const t = await abgefahren();
  const speichern = vi.spyOn(t.tuer, 'gpsWegSpeichern');
  for (let s = 1; s <= 60; s++) {
    await warten(1);
    t.gps.fix({ breite: 50 + s * 0.0003, laenge: 8 });
    // The refusal is set for one call and meets whichever save comes next; the one after that goes
    // through again.
    if (s === 50) speichern.mockRejectedValueOnce(new Error('full'));
  }
  await t.tuer.gpsVorAbgleich?.();
  expect(speichern).toHaveBeenCalledTimes(4);
  await t.tuer.gpsVorAbgleich?.();
  // All sixty points are there once: the refused save lost none, and trying again doubled none.
  expect((await t.tuer.gpsWegLesen(t.id)).punkte).toHaveLength(60);
});

test.each([
  ['the next cockpit', () => tippen('Ankunft')],
  ['another page', () => oeffnen('#/')],
])('%s writes out what was recorded since the last save', async (_, weiter) => {
  const t = await abgefahren();
  for (let s = 1; s <= 3; s++) {
    await warten(1);
    t.gps.fix({ breite: 50 + s * 0.0003, laenge: 8 });
  }
  const gespeicherte = async () => (await t.tuer.gpsWegLesen(t.id)).punkte.length;
  // Something must still be unsaved at this point, otherwise the change of page would have nothing
  // to prove.
  expect(await gespeicherte()).toBeLessThan(3);
  await weiter();
  // The write may finish after the new page has appeared, so the count is polled.
  await expect.poll(gespeicherte).toBe(3);
});

test('once another window has closed the day, the cockpit counts a new drive', async () => {
  const t = await abgefahren();
  const gefahren = () => texte('.kennzahlen > *').at(-1);
  await t.fahren(4);
  const { abschnittId } = gelungen(await t.tuer.heutigerTag(t.id));
  await t.tuer.gpsVorAbgleich?.();
  // The day is closed directly in the store, as another window would do it, and the open cockpit
  // is not told.
  gelungen(await t.tuer.fahrtTagAbschliessen(abschnittId));
  await t.fahren(2);
  await t.tuer.gpsVorAbgleich?.();
  await t.fahren(1);
  // Only the three steps after the closing count, 1.7 km; all seven would be 3.9.
  expect(gefahren()).toBe('Gefahren 1,7 km');
});

test('what another window has recorded of the way is no gap in this one', async () => {
  const t = await abgefahren();
  await t.fahren(2);
  const nebenan = Array.from({ length: 9 }, (_, i) => [49 + i / 100, 8, 1 + i * 60, 0] as const);
  await t.tuer.gpsWegSpeichern(t.id, { punkte: nebenan, verworfen: 0 });
  await t.fahren(1);
  await t.tuer.gpsVorAbgleich?.();
  // Two points of its own, nine from the other window and one more make twelve. The standing fix
  // before the departure is not part of the way.
  expect(gpsWeg.von(t.id)?.punkte).toHaveLength(12);
});

test('a slow disk gets the newest state next, not a row of outdated ones', async () => {
  const t = await abgefahren();
  // The real method is bound before the spy replaces it, as the delayed version still has to call
  // it.
  const schreiben = t.tuer.gpsFahrtSpeichern.bind(t.tuer);
  const freigeben = vi.fn();
  // The promise stays open until freigeben is called, because its resolver becomes the body of
  // that mock. Each write waits for it.
  const frei = new Promise((weiter) => freigeben.mockImplementation(weiter));
  const speichern = vi
    .spyOn(t.tuer, 'gpsFahrtSpeichern')
    .mockImplementation((...a) => frei.then(() => schreiben(...a)));
  await t.fahren(9);
  freigeben();
  await t.tuer.gpsVorAbgleich?.();
  // The first write had begun with one step, 0.6 km. The states in between are skipped, and the
  // second write carries all nine steps, 5.0 km.
  expect(speichern.mock.calls.map(([, { km }]) => km.toFixed(1))).toEqual(['0.6', '5.0']);
});

test('what another device has brought joins the live records', async () => {
  const t = await abgefahren();
  await t.fahren(2);
  await t.tuer.gpsWegSpeichern(t.id, { punkte: [[49, 8, 1, 0]], verworfen: 0 });
  // Reading an unknown id supplies an empty track of the right shape. The distance is also kept by
  // minute since the epoch, and 5 + 1.112 gives the total of 6.112.
  await t.tuer.gpsSpurSpeichern(t.id, {
    ...(await t.tuer.gpsSpurLesen('keine')),
    km: 6.112,
    // The two steps that this device has counted too, and five kilometres before.
    mi: { 1: 5, [Date.parse('2026-06-15T12:00') / 60_000]: 1.112 },
  });
  await t.tuer.gpsNeuHorcher?.(t.id);
  await t.fahren(1);
  expect(gpsWeg.von(t.id)?.punkte).toHaveLength(4);
  // The shared minute counts once: 5 km from before, 1.112 for the two steps both know and 0.556
  // for the new one make 6.7. Adding both totals would give 7.8.
  expect(position()).toContain('GPS-Strecke 6,7 km');
});

test('an aircraft records figures and way without a status, and no distance for a counter', async () => {
  const t = await imCockpit('flugzeug');
  for (const breite of [50, 50.1]) {
    t.gps.fix({ breite, laenge: 8 });
    await warten(60);
  }
  expect(texte('.kennzahlen > *').at(-1)).toBe('Gefahren 11,1 km');
  expect([gpsWeg.von(t.id)?.punkte.length, texte('.status, .ablauf')]).toEqual([2, []]);
  // The kilometres flown appear among the figures, but the position line offers none, as that
  // distance is meant for an odometer.
  expect(position()).not.toContain('Strecke');
});

// Each day is a script of words: flies and sleeps are steps defined below, any other word is a
// button to tap, and an exclamation mark means that the tap happened on another device. The number
// is how many flights must be found.
test.each([
  ['home without a departure', 'Abfahrt flies Ankunft flies', 2],
  [
    'three legs, of which only the landings are tapped',
    'flies Ankunft flies Ankunft flies Ankunft',
    3,
  ],
  [
    'home the next morning on a locked phone, without a tap',
    'Abfahrt flies Ankunft sleeps flies',
    2,
  ],
  ['a tablet that hears only of the first two taps', 'Abfahrt! flies Ankunft! flies', 2],
])('a pilot forgets taps, and no flight is lost: %s', async (_, tag, fluege) => {
  const t = await imCockpit('flugzeug', { reise: { bisDatum: '2026-06-16' } });
  const schritte: Record<string, () => unknown> = {
    async flies() {
      await warten(1800);
      t.stehen();
      await t.fahren(20);
    },
    // Setting the clock moves the time without running the timers in between, as on a phone that
    // was locked overnight.
    sleeps: () => vi.setSystemTime(Date.parse('2026-06-16T07:00')),
  };
  for (const schritt of tag.split(' ')) {
    // Splitting 'Abfahrt!' leaves an empty string as second part, while 'Abfahrt' leaves
    // undefined. The check further down therefore has to compare with undefined and not test for
    // truth.
    const [art = '', anderswo] = schritt.split('!');
    const vonAnderem = { dazuWerte: { geraetId: 'ge-anderes' } };
    if (schritte[art]) await schritte[art]();
    else if (anderswo === undefined) await tippen(art);
    else {
      gelungen(await t.tuer.ereignisSchnell(t.id, art, vonAnderem));
      await autoSeiteErneuern();
    }
  }
  const fahrten = Fahrt.fahrtenVon(gpsFahrt.von(t.id) ?? Fahrt.neu());
  // The distance is taken from two separate records, the counted drives and the length of the way,
  // and neither may lose a flight.
  const km = [fahrten.reduce((summe, fahrt) => summe + fahrt.km, 0), wegLaengeKm(gpsWeg.von(t.id))];
  // A flight has twenty steps, 11.12 km. In whole kilometres two flights give 22 and three give
  // 33.
  expect(km.map((gezaehlt) => gezaehlt.toFixed())).toEqual(
    Array(2).fill((11.12 * fluege).toFixed()),
  );
});

test('in the shell the positions come from the background, with their own times', async () => {
  let empfaenger: Parameters<Positionsdienst['beobachten']>[1] | undefined;
  const dienst: Partial<Positionsdienst> = {
    async beobachten(_, neuer) {
      empfaenger = neuer;
      return 'wache';
    },
    beenden: async () => {},
  };
  // Any other plugin is answered with null, so the page has to manage with the position service
  // alone.
  const plugin = (name: string) => (name === 'Hintergrundposition' ? dienst : null);
  vi.stubGlobal('DrovalinHuelle', { istNativ: () => true, plugin });
  // The stubbed global is removed even if the test fails, or the tests after it would also believe
  // they run in the shell.
  onTestFinished(() => void vi.unstubAllGlobals());
  const t = await imCockpit('auto');
  await tippen('Abfahrt');
  await bis(() => !!empfaenger);
  // Three fixes arrive in one burst, oldest first, while the clock stands still. Their own times
  // put them a minute apart, and the two steps of 0.01° make 2.2 km.
  for (const i of [2, 1, 0]) {
    empfaenger?.({ latitude: 50 - i * 0.01, longitude: 8, time: Date.now() - i * 60_000 });
  }
  expect(position()).toBe('Position 50,00000° N, 8,00000° O (GPS) · GPS-Strecke 2,2 km');
  // The browser's own position watch stays unused, so there is one source of fixes and not two.
  expect([t.gps.wachen(), ...texte('.aufzeichnung')]).toEqual([
    0,
    'Die Aufzeichnung läuft auch bei ausgeschaltetem Bildschirm weiter.',
  ]);
});
