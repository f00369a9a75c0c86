/*
 * Checks in a real browser, with the real stylesheet, that the cockpit keeps its layout while
 * cards come and go. A helper sets up a boat under way with a route, an engine, quick buttons and
 * a tacking run, and returns a function that sails it fix by fix. The tests measure rectangles
 * before and after fixes, taps and messages and compare them exactly, at several screen sizes. A
 * last group needs no boat under way and looks only at the status light with enlarged text.
 */
import '../../stil.css';
import { describe, expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { finde, texte, wurzel } from '../../anwendung/beispiele/seiten.ts';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { melden } from '../../kern/seiten/zustand.ts';
import { SEGELBOOT } from '../daten/seemannschaft/beispiele/segeltoern.ts';
import { ziel } from '../regeln/seemann/treiben.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';
import { kreuzVergessen } from './seemannschaft/kreuzen/lauf.ts';
import { manoeverStopp } from './seemannschaft/manoever/lauf.ts';

const ROUTE = `<gpx><rte><rtept lat="54" lon="10"/><rtept lat="54.002" lon="10"/>
  <rtept lat="54.002" lon="10.2"/><rtept lat="54.3" lon="10.2"/></rte></gpx>`;
const WETTER =
  'Wetter automatisch gespeichert, 12:00 Uhr. Bedeckt, 17 °C, Wind 14 kn aus SW, Böen 22 kn, 1013 hPa, Welle 1,2 m. Modellwert der aktuellen Stunde (Open-Meteo), nicht gemessen.';

/** A boat that is tacking along its route with the engine running. */
async function aufKreuz(breite: number, hoehe: number, tasten: number) {
  await page.viewport(breite, hoehe);
  const t = await imCockpit(SEGELBOOT, {
    async vorher(tuer, { id, fahrzeugId }) {
      // One kind fewer than there are buttons, because "Wende" takes the last place: 3 buttons are
      // Art 0, Art 1 and Wende.
      const arten = Array.from({ length: tasten - 1 }, (_, i) => ({ bezeichnung: `Art ${i}` }));
      await tuer.ereignisartenSichern(arten);
      await tuer.segelArtenSichern();
      const { angebot } = await tuer.schnellknoepfeFuerFahrzeugart(SEGELBOOT);
      // Takes names that begin with "Art", and "Wende" only as the whole name.
      const keys = angebot.alle.flatMap(({ name, key }) => (/^(Art|Wende$)/.test(name) ? key : []));
      await tuer.geraetKnoepfeSetzen(tasten);
      gelungen(await tuer.schnellknoepfeSetzen(SEGELBOOT, keys));
      gelungen(await tuer.routeImportieren(id, ROUTE, 'route.gpx'));
      const motor = tuer.komponenteAnlegen(fahrzeugId, null, 'motor', { bezeichnung: 'Diesel' });
      gelungen(await tuer.motorStart(await idVon(motor), {}));
      gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
      const plan = { richtung: 'auf', wiederholt: true, wert: 5, kurs1: 0 };
      gelungen(await tuer.kreuzenStarten(id, plan, {}));
    },
  });
  // Registered before any sailing, so that both runs are also ended when an expectation fails.
  onTestFinished(() => {
    manoeverStopp();
    kreuzVergessen(t.id);
  });
  // A font that arrives late would change the width of texts and move what has been measured.
  await document.fonts.ready;
  // The first point of the route, so that the boat starts on it.
  let ort = { breite: 54, laenge: 10 };
  async function segeln(kurs: number, sekunden: number): Promise<void> {
    for (let s = 0; s < sekunden; s++) {
      await warten(1);
      // Each round moves the boat by 2 on its course, which agrees with the speed of 2 that the
      // fix reports.
      ort = ziel(ort.breite, ort.laenge, kurs, 2);
      t.gps.fix({ ...ort, kurs, geschwindigkeit: 2 });
    }
  }
  return { ...t, segeln };
}

/**
 * The numbers of a DOMRect sit behind getters of its prototype, which a comparison of own fields
 * would miss; toJSON gives plain objects that toEqual can compare.
 */
const lagen = (was: string) =>
  [...wurzel.querySelectorAll(was)].map((element) => element.getBoundingClientRect().toJSON());
const knopflagen = () => lagen(':is(.cockpit-mitte, .kreuzen) :is(button, a)');

describe.each([
  [360, 740, 3],
  [360, 740, 15],
  [360, 640, 15],
  [740, 360, 15],
  [820, 1180, 15],
  [1440, 900, 3],
])('at %i × %i with %i quick buttons', (breite, hoehe, tasten) => {
  test('no fix moves a button, not even the one that ends a manoeuvre and a leg', async () => {
    const { segeln } = await aufKreuz(breite, hoehe, tasten);
    const mitEinerKarte = knopflagen();
    await segeln(0, 22);
    expect(knopflagen()).toEqual(mitEinerKarte);

    const kreuzen = lagen('.kreuzen :is(button, a)');
    await tippen('Wende');
    expect(lagen('.kreuzen :is(button, a)')).toEqual(kreuzen);
    const mitZweien = knopflagen();
    await segeln(90, 21);
    // First the leg must have moved on to the second, then the card of the manoeuvre must be gone;
    // only then are the buttons compared with their places under two cards.
    await bis(() => texte('.fragekarte small').join() === 'Schlag 2, danach 000°');
    await bis(() => texte('.fragekarte').length === 1);
    expect(knopflagen()).toEqual(mitZweien);

    const tastenfeld = lagen('.tastenfeld > *');
    // One kind that is a plain entry and one that starts a manoeuvre: neither tap may shift the
    // grid.
    for (const taste of ['Art 1', 'Wende']) {
      await tippen(taste);
      expect(lagen('.tastenfeld > *')).toEqual(tastenfeld);
    }
  });

  test('the helmsman reads courses and waypoint at arm’s length, with one card and with two', async () => {
    const { segeln } = await aufKreuz(breite, hoehe, tasten);
    // The number is also the expected count of cards, since the tap on "Wende" that ends the first
    // round adds the second card.
    for (const karten of [1, 2]) {
      await segeln(0, 2);
      expect(texte('.fragekarte')).toHaveLength(karten);
      const [mitte] = lagen('.cockpit-mitte');
      for (const wert of ['.steuerkurs .grad', '.wechselpunkt-zeile b']) {
        for (const element of wurzel.querySelectorAll(wert)) {
          expect(Number.parseFloat(getComputedStyle(element).fontSize)).toBeGreaterThan(18);
          // Large letters do not help if they are cut off, so each value must also end above the
          // lower edge of the middle part.
          expect(element.getBoundingClientRect().bottom, wert).toBeLessThan(mitte.bottom);
        }
      }
      await bis(() => texte('.steuerkurs .grad').join() === '000°,000°');
      if (karten === 1) await tippen('Wende');
    }
  });

  test('three cards and a long message leave the buttons a finger high', async () => {
    const { tuer, id } = await aufKreuz(breite, hoehe, tasten);
    await warten(60);
    await tippen('Wende');
    gelungen(await tuer.ereignisSchnell(id, 'Anlegen'));
    melden(WETTER);
    await zeige();
    const tastenfeld = lagen('.tastenfeld > *');
    // The grid holds the chosen buttons and "Sonstige Ereignisse", so 3 give 4 and 15 give 16.
    expect([texte('.fragekarte').length, tastenfeld.length]).toEqual([3, tasten + 1]);
    expect(Math.min(...tastenfeld.map(({ height }) => height))).toBeGreaterThanOrEqual(44);
    // As high as the viewport, so the page itself has nothing to scroll.
    expect(document.documentElement.scrollHeight).toBe(hoehe);
    const karten = finde('.cockpit-karten').getBoundingClientRect();
    const unten = (was: string) => finde(was).getBoundingClientRect().bottom;
    expect(unten('.meldung')).toBeLessThanOrEqual(karten.top);
    expect(unten('.fragekarte')).toBeLessThanOrEqual(karten.bottom);
  });
});

test('the place of a card that has gone is closed by a tap; an answered card leaves none', async () => {
  const { segeln } = await aufKreuz(360, 740, 3);
  const zuerst = lagen('.tastenfeld > *');
  await segeln(0, 1);
  await tippen('Wende');
  // Ending the manoeuvre by hand gives the buttons their old places back at once, while one that
  // ends by sailing leaves a gap until it is tapped.
  await tippen('Abbrechen');
  expect(lagen('.tastenfeld > *')).toEqual(zuerst);
  await tippen('Wende');
  await segeln(90, 21);
  await bis(() => texte('.kartenluecke').length === 1);
  finde('.kartenluecke').click();
  expect(lagen('.tastenfeld > *')).toEqual(zuerst);
});

test.each([
  [740, 360],
  [568, 320],
  [360, 740],
])(
  'at %i × %i the status stands whole beside the dots, with text at twice its size too',
  async (breite, hoehe) => {
    await page.viewport(breite, hoehe);
    const { style } = document.documentElement;
    // The style belongs to the root element, which outlasts the test and would enlarge the text of
    // later ones.
    onTestFinished(() => {
      style.fontSize = '';
    });
    style.fontSize = '225%';
    await imCockpit('motorboot');
    await document.fonts.ready;
    const { textContent, scrollWidth, clientWidth } = finde('.leuchte');
    // A content as wide as its box means that no part of the word is cut off.
    expect([textContent, scrollWidth]).toEqual(['Festgemacht', clientWidth]);
  },
);
