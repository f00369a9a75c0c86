/*
 * Checks how words photographed at an angle become upright pages and how a place on such a page is
 * found again. Made-up words, given by their four corners, go through seitenAusLesedienst. The
 * tests compare size, angle, boxes and both kinds of rows: those by end marks and those by height.
 */
import { expect, test } from 'vitest';
import { type Dienstwort, lesedienstLage, seitenAusLesedienst } from './lesedienst.ts';
import { boxAbsolut, boxRelativ, rechteckText, textRahmen } from './textrahmen.ts';

const KARTE = ['BERG', 'ANNA', 'geboren', 'Ulm', '1970', 'Bayern'];

/** Words of one column on a card 400 × 200, photographed turned by an angle about its centre. */
function foto(winkel: number, texte: readonly string[] = KARTE): Dienstwort[] {
  const bogen = (winkel * Math.PI) / 180;
  const [c, s] = [Math.cos(bogen), Math.sin(bogen)];
  return texte.map((t, i) => {
    const [x, y, b, h] = [20, 10 + i * 30, t.length * 12, 20];
    const ecken = [
      [x, y],
      [x + b, y],
      [x + b, y + h],
      [x, y + h],
    ] as const;
    // Turns each corner about 200, 100. The order of the corners stays, since the angle is later
    // read from the first two.
    const v = ecken.flatMap(([ex, ey]) => {
      return [c * (ex - 200) - s * (ey - 100) + 200, s * (ex - 200) + c * (ey - 100) + 200];
    });
    return { t, v, k: 95, e: true };
  });
}

// Within 12 degrees of a quarter turn the angle snaps to it: 8 becomes 0, and -175 becomes -180,
// given as 180. At 15 nothing snaps, and the sides grow to 400 × (0.966 + 0.259) = 490.
test.each([
  [0, 0, 400, 400],
  [8, 0, 400, 400],
  [15, 15, 490, 490],
  [90, 90, 400, 400],
  [-175, 180, 400, 400],
])('writing at %i degrees lies upright afterwards', (winkel, gefunden, breite, hoehe) => {
  const seiten = seitenAusLesedienst({ woerter: foto(winkel) }, { breite: 400, hoehe: 400 });
  expect(seiten).toMatchObject({ breite, hoehe });
  expect(seiten.winkel).toBeCloseTo(gefunden);
  const reihen = seiten.weitere[0].zeilen.map(({ text }) => text);
  expect(reihen).toEqual(KARTE);
});

test('a quarter turn swaps the sides and takes the corner where the writing begins to the top', () => {
  // The writing runs down from 1000, 0 to 1000, 80, hence 90 degrees. That first corner lands at
  // 0, 0 and the opposite one at 80, 30. Without k the confidence is 50.
  const woerter = [{ t: 'Anna', v: [1000, 0, 1000, 80, 970, 80, 970, 0] }];
  const { breite, hoehe, seite } = seitenAusLesedienst({ woerter }, { breite: 1000, hoehe: 2000 });
  expect([breite, hoehe]).toEqual([2000, 1000]);
  expect(seite.zeilen[0]?.woerter).toEqual([
    { t: 'Anna', konf: 50, e: 0, b: { x0: 0, y0: 0, x1: 80, y1: 30 } },
  ]);
});

test('columns meet in the rows by position, and words of another height do not', () => {
  const wort = (t: string, x: number, y: number, h: number) => {
    return { t, v: [x, y, x + 50, y, x + 50, y + h, x, y + h] };
  };
  // The middles of B and 1990 are 11 apart, just within 0.55 × 20 + 0.5 = 11.5. No word has an end
  // mark, so the service's rows are a single one.
  const woerter = [wort('B', 0, 0, 20), wort('79', 0, 100, 20), wort('1990', 300, 6, 30)];
  const { seite, weitere } = seitenAusLesedienst({ woerter });
  expect(seite.zeilen.map(({ text }) => text)).toEqual(['B 79 1990']);
  expect(weitere[0].zeilen.map(({ text }) => text)).toEqual(['B 1990', '79']);
});

test('an answer without words, or with broken ones, gives empty pages', () => {
  // One word has no corners, the other no text, so both are dropped.
  const woerter = [
    { t: 'x', v: [] },
    { t: ' ', v: [0, 0, 9, 0, 9, 9, 0, 9] },
  ];
  const { seite } = seitenAusLesedienst({ woerter }, { breite: 30, hoehe: 20 });
  expect(seite).toEqual({ breite: 30, hoehe: 20, zeilen: [] });
  expect(lesedienstLage({ woerter: [] }, { breite: 30, hoehe: 20 })).toMatchObject({ winkel: 0 });
});

test('a place is found again within the frame of the writing', () => {
  const { seite } = seitenAusLesedienst({ woerter: foto(0) }, { breite: 400, hoehe: 400 });
  const rahmen = textRahmen(seite);
  if (!rahmen) throw new Error('no frame');
  const ort = { x0: 0, y0: 0.45, x1: 0.3, y1: 0.52 };
  expect(rechteckText(seite, ort)).toBe('geboren');
  expect(boxAbsolut(boxRelativ(ort, rahmen), rahmen).y1).toBeCloseTo(ort.y1);
  // One word fewer, and there is no frame. Without a given size the outermost corners set it, here
  // 104 × 150.
  const kurz = seitenAusLesedienst({ woerter: foto(0, KARTE.slice(1)) });
  expect(textRahmen(kurz.seite)).toBeNull();
});
