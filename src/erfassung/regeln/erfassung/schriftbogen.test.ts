/*
 * Draws synthetic forms pixel by pixel and follows their words onto a sheet and back. bogenAus
 * gives the sheet and a place for each word; vomBogen needs those same places to turn words read
 * on the sheet into boxes on the page. A plain pattern must yield no places at all.
 */
import { expect, test } from 'vitest';
import { bogenAus, vomBogen } from './schriftbogen.ts';
import { seiteVonWoertern } from './seite.ts';

type Rechteck = readonly [x: number, y: number, b: number, h: number];

/** Black on grey paper: words of letters that are bars, in boxes of thin lines. */
function formular(woerter: readonly Rechteck[], linien: readonly Rechteck[]) {
  const [width, height] = [600, 300];
  const data = new Uint8Array(width * height).fill(180);
  const schwarz = ([x, y, b, h]: Rechteck) => {
    for (let zeile = y; zeile < y + h; zeile++)
      data.fill(20, zeile * width + x, zeile * width + x + b);
  };
  for (const linie of linien) schwarz(linie);
  for (const [x, y, b, h] of woerter) {
    // Bars are 6 wide and start every 10, so a width of 56 gives six bars that end exactly at its
    // edge.
    for (let links = x; links < x + b; links += 10) schwarz([links, y, 6, h]);
  }
  return { data, width, height };
}

test('what stands in the boxes of a form is laid out without them, and leads back to its place', () => {
  const woerter: Rechteck[] = [
    [40, 40, 56, 20],
    // A small code hangs on the line above it.
    [300, 32, 16, 10],
    [330, 60, 96, 20],
  ];
  const bild = formular(woerter, [
    [20, 30, 500, 2],
    [20, 100, 500, 2],
    [280, 30, 2, 72],
  ]);
  const { bild: bogen, plaetze } = bogenAus(bild);
  // Sorted from left to right, since the order of the places is not part of the promise.
  const orte = plaetze.map(({ b }) => [b.x0, b.x1 - b.x0]).sort(([a = 0], [c = 0]) => a - c);
  expect(orte).toEqual([
    [40, 56],
    [300, 16],
    [330, 96],
  ]);
  // Ink is 20 and paper 180, so a value below 60 shows that writing did reach the sheet.
  expect(bogen.data.some((stufe) => stufe < 60)).toBe(true);

  // Plays the reader: each word is put at its place on the sheet, as wide as in the image times
  // the scale of that place.
  const gelesen = plaetze.map(({ x, y, b, mass }, i) => {
    const ort = { x0: x, x1: x + (b.x1 - b.x0) * mass, y0: y, y1: y + 34 };
    return { t: `${i}`, konf: 90, b: ort };
  });
  const seite = { breite: 0, hoehe: 0, zeilen: [seiteVonWoertern(gelesen)] };
  const zurueck = vomBogen(seite, plaetze, { breite: 300, hoehe: 150, mass: 0.5 });
  const [letztes] = zurueck.zeilen.filter(({ b }) => b.x0 === 165);
  // The word at 330 to 426 and 60 to 80, halved by the page's scale of 0.5.
  expect(letztes?.b).toEqual({ x0: 165, x1: 213, y0: 30, y1: 40 });
});

test('a pattern is no writing', () => {
  // 40 columns by 30 rows of equal specks cover the whole image.
  const raster = Array.from({ length: 1200 }, (_, i): Rechteck => {
    return [(i % 40) * 15, Math.floor(i / 40) * 10, 6, 7];
  });
  expect(bogenAus(formular(raster, [])).plaetze).toEqual([]);
});
