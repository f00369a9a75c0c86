/*
 * Checks the layout of documents by the drawing commands in the finished file. Helpers decode the
 * bytes, cut out the content of each page and split it into lines, mostly without the three footer
 * commands. Heights count upwards from the bottom edge: content runs from 786 down to 56, and from
 * 50 to 545 across. Pictures are bare JPEG headers built in memory, since the layout needs no more
 * than their size.
 */
import { expect, test } from 'vitest';
import { type Dokument, neu } from './index.ts';

const SPALTEN = [{ titel: 'Datum', breite: 95 }, { titel: 'Was' }];

test('headings, paragraphs and rows stand below each other at their prescribed places', () => {
  const dokument = neu()
    .titel('Akte', 'Möwe')
    .abschnitt('Fahrzeug')
    .absatz('eins\n\nzwei', { fett: true })
    .absatz('klein', { groesse: 8, grau: true })
    .zeile('Leer', '')
    .zeile('Null', 0);
  // Text stands its own size below the current height: 786 - 20 gives 766 for the title. The empty
  // line of the paragraph draws nothing but still takes 13.5 points, hence 686 and then 659. An
  // empty value shows as a dash, octal 226, while the number 0 is printed.
  expect(seiten(dokument)[0]).toEqual([
    '0 g BT /F2 20 Tf 50 766 Td (Akte) Tj ET',
    '0.35 g BT /F1 10 Tf 50 748 Td (M\\366we) Tj ET',
    '0.3 G 0.5 w 50 738 m 545 738 l S',
    '0 g BT /F2 12 Tf 50 705 Td (Fahrzeug) Tj ET',
    '0 g BT /F2 10 Tf 50 686 Td (eins) Tj ET',
    '0 g BT /F2 10 Tf 50 659 Td (zwei) Tj ET',
    '0.35 g BT /F1 8 Tf 50 644.5 Td (klein) Tj ET',
    '0 g BT /F2 10 Tf 50 628.7 Td (Leer) Tj ET',
    '0 g BT /F1 10 Tf 180 628.7 Td (\\226) Tj ET',
    '0 g BT /F2 10 Tf 50 615.2 Td (Null) Tj ET',
    '0 g BT /F1 10 Tf 180 615.2 Td (0) Tj ET',
  ]);
});

test('the title page is centred and stands alone', () => {
  const dokument = neu().titelseite({
    kopf: 'Heft',
    titel: 'Reise',
    untertitel: 'Mai',
    zeilen: [['Tage', 7]],
    fuss: 'Ende',
  });
  // The head is set in capitals, and the empty second page shows that later content cannot land on
  // the title page.
  expect(seiten(dokument)).toEqual([
    [
      '0.25 g 50 608.88 495 3 re f',
      '0.35 g BT /F2 11 Tf 283.14 578.88 Td (HEFT) Tj ET',
      '0 g BT /F2 30 Tf 257.48 538.88 Td (Reise) Tj ET',
      '0.35 g BT /F1 13 Tf 287.03 496.88 Td (Mai) Tj ET',
      '0.6 g 50 466.88 495 1 re f',
      '0 g BT /F1 11 Tf 278.85 438.88 Td (Tage: 7) Tj ET',
      '0.35 g BT /F1 9 Tf 286.99 76 Td (Ende) Tj ET',
    ],
    [],
  ]);
});

test('a table draws its header, the wrapped cells of each row and a line below it', () => {
  const dokument = neu().tabelle(SPALTEN, [['04.05.2026', 'Öl\nFilter'], [undefined]]);
  // Lines of a cell are 11.5 points apart and each row adds 6, so the two-line row takes 29 points
  // and the empty one 17.5. A missing cell draws nothing, but the row keeps the height of one
  // line.
  expect(seiten(dokument)[0]).toEqual([
    '0.9 g 50 769.5 495 16.5 re f',
    '0 g BT /F2 9 Tf 53 775 Td (Datum) Tj ET',
    '0 g BT /F2 9 Tf 148 775 Td (Was) Tj ET',
    '0.4 G 0.5 w 50 769.5 m 545 769.5 l S',
    '0 g BT /F1 9 Tf 53 757.5 Td (04.05.2026) Tj ET',
    '0 g BT /F1 9 Tf 148 757.5 Td (\\326l) Tj ET',
    '0 g BT /F1 9 Tf 148 746 Td (Filter) Tj ET',
    '0.8 G 0.5 w 50 740.5 m 545 740.5 l S',
    '0.8 G 0.5 w 50 723 m 545 723 l S',
  ]);
});

test.each([
  ['too wide columns shrink in proportion', [300, 200, 100], [53, 300.5, 465.5]],
  ['columns without width share the rest', [95, 0, undefined], [53, 148, 348]],
  ['no column gets less than 40 before all shrink', [480, 0], [53, 509.92]],
])('%s', (_, breiten, erwartet) => {
  const dokument = neu().tabelle(
    breiten.map((breite) => ({ titel: 'x', breite })),
    [],
  );
  // Each text stands 3 points inside its column. In the first case 600 points shrink by 495 / 600,
  // so 300 becomes 247.5 and the second text stands at 300.5. In the last, 15 points remain for
  // the second column; it gets 40, and then both shrink by 495 / 520.
  expect(textstellen(dokument).map(({ x }) => x)).toEqual(erwartet);
});

test('the header row is repeated on every page of a table, and rows stay whole', () => {
  const zeilen = Array.from({ length: 50 }, (_, i) => [i, 'eins\nzwei']);
  const blaetter = seiten(neu().tabelle(SPALTEN, zeilen)).map((befehle) => befehle.join('\n'));
  // Below the header of 16.5 points, 713.5 remain, room for 24 rows of 29 points. Fifty rows
  // therefore need 24, 24 and 2.
  expect(blaetter).toHaveLength(3);
  for (const blatt of blaetter) {
    expect(blatt).toContain('Td (Datum)');
    // A row torn apart by a page break would leave more of one word than of the other on that
    // page.
    expect(blatt.match(/\(eins\)/g)).toHaveLength(blatt.match(/\(zwei\)/g)?.length ?? 0);
  }
});

test('a row taller than a page goes on below a repeated header, and loses no line', () => {
  const zeilen = Array.from({ length: 100 }, (_, i) => `Zeile ${i}`);
  const dokument = neu().tabelle(SPALTEN, [['heute', zeilen.join('\n')]]);
  expect(dokument.seitenAnzahl()).toBe(2);
  for (const seite of seiten(dokument)) expect(seite.join()).toContain('(Datum)');
  // Comparing the whole sequence finds lost lines as well as doubled or swapped ones.
  expect(
    seiten(dokument)
      .join()
      .match(/Zeile \d+/g),
  ).toEqual(zeilen);
  expect(Math.min(...textstellen(dokument).map(({ y }) => y))).toBeGreaterThan(56);
});

test('a title wider than the page is wrapped', () => {
  const dokument = neu().titel('Schadensbericht '.repeat(4));
  expect(textstellen(dokument).map(({ y }) => y)).toEqual([766, 738]);
});

test('long texts continue on the next page', () => {
  const zeilen = Array.from({ length: 60 }, (_, i) => `Zeile ${i}`).join('\n');
  for (const dokument of [neu().absatz(zeilen), neu().zeile('Notiz', zeilen)]) {
    expect(dokument.seitenAnzahl()).toBe(2);
    expect(textstellen(dokument).every(({ y }) => y >= 56)).toBe(true);
    expect(seiten(dokument)[1]?.[0]).toContain('776 Td (Zeile 54)');
  }
});

test('space that leaves the page begins a new one at its top', () => {
  // 786 - 730 is 56, exactly the lower margin, which still counts as on the page; one point more
  // does not.
  expect(neu().abstand(730).seitenAnzahl()).toBe(1);
  const dokument = neu().abstand(731).absatz('oben');
  expect(seiten(dokument)).toEqual([[], ['0 g BT /F1 10 Tf 50 776 Td (oben) Tj ET']]);
});

// The factor is the smallest of width 495, the height limit and 1. A picture of 2000 by 1000
// shrinks by 0.23 to the usual height of 230, one 990 wide by 0.5. The last number is the lower
// edge: 786 - 100 gives 686.
test.each([
  ['is drawn at a point for each pixel', 200, 100, {}, 'q 200 0 0 100 50 686 cm'],
  ['is reduced to the usual height', 2000, 1000, {}, 'q 460 0 0 230 50 556 cm'],
  ['is reduced to the wished height', 2000, 1000, { maxH: 100 }, 'q 200 0 0 100 50 686 cm'],
  ['is reduced to the width of the page', 990, 100, {}, 'q 495 0 0 50 50 736 cm'],
])('a picture %s', (_, breite, hoehe, angaben, erwartet) => {
  const dokument = neu();
  expect(dokument.bild(jpegKopf(breite, hoehe), angaben)).toBe(true);
  expect(seiten(dokument)[0]).toEqual([`${erwartet} /Im1 Do Q`]);
});

test('a picture moves to the next page together with its caption', () => {
  const mitUnterschrift = (frei: number) => {
    // Leaves exactly the given number of points free on the first page.
    const dokument = neu().abstand(730 - frei);
    dokument.bild(jpegKopf(200, 100), { unterschrift: 'Hafen' });
    return dokument;
  };
  // The picture needs 100 points, its surroundings 6 and the caption 14, together 120, so 119 are
  // one too few.
  expect(mitUnterschrift(120).seitenAnzahl()).toBe(1);
  expect(seiten(mitUnterschrift(119))).toEqual([
    [],
    ['q 200 0 0 100 50 686 cm /Im1 Do Q', '0.35 g BT /F1 8 Tf 50 674 Td (Hafen) Tj ET'],
  ]);
});

test('a picture that may be smaller takes what is left of the page, and else the next one', () => {
  const bei = (frei: number) => {
    const dokument = neu().abstand(730 - frei);
    dokument.bild(jpegKopf(200, 100), { minH: 50 });
    return seiten(dokument);
  };
  // Of 66 free points 6 go to the space around, and 60 is enough for the minimum of 50: the
  // picture shrinks to 120 by 60. With 55 only 49 are left, so it moves on at full size.
  expect(bei(66)).toEqual([['q 120 0 0 60 50 62 cm /Im1 Do Q']]);
  expect(bei(55)).toEqual([[], ['q 200 0 0 100 50 686 cm /Im1 Do Q']]);
});

test('a heading goes to the next page with what stands below it', () => {
  // 130 points are left. The heading alone would fit, but its 30 and the picture's 106 make 136,
  // so both move.
  const dokument = neu().abstand(600).abschnitt('Hafen');
  dokument.bild(jpegKopf(200, 100));
  expect(seiten(dokument)).toEqual([
    [],
    ['0 g BT /F2 12 Tf 50 765 Td (Hafen) Tj ET', 'q 200 0 0 100 50 656 cm /Im1 Do Q'],
  ]);
  // With nothing below it the heading stays on the first page; asking for the bytes is what
  // finally draws it.
  expect(seiten(neu().abstand(600).abschnitt('Hafen'))[0]).toHaveLength(1);
});

test('bytes that are no picture leave the document as it was', () => {
  // With 30 points left, a page begun before the bytes were checked would show up in the count.
  const dokument = neu().abstand(700);
  expect(dokument.bild(new TextEncoder().encode('no picture at all'))).toBe(false);
  expect([dokument.bilderAnzahl(), dokument.seitenAnzahl()]).toEqual([0, 1]);
});

test('every page carries the footer with the page count of the moment', () => {
  const dokument = neu({ fuss: 'Drovalin' });
  expect(fuesse(dokument)).toEqual([['Drovalin', 'Seite 1 von 1']]);
  // The document grows after its bytes were asked for, so this also shows that the first footer
  // did not stay in the page.
  dokument.abstand(731);
  expect(fuesse(dokument)).toEqual([
    ['Drovalin', 'Seite 1 von 2'],
    ['Drovalin', 'Seite 2 von 2'],
  ]);
  // However large, one gap begins just one page, so two of them give three pages.
  expect(inhalte(neu({ fuss: 'Drovalin' }).abstand(9999).abstand(9999))[0]).toEqual([
    '0.7 G 0.5 w 50 42 m 545 42 l S',
    '0.35 g BT /F1 8 Tf 50 28 Td (Drovalin) Tj ET',
    '0.35 g BT /F1 8 Tf 498.3 28 Td (Seite 1 von 3) Tj ET',
  ]);
});

/** The drawing commands of each page without its footer. */
function seiten(dokument: Dokument): string[][] {
  // The footer is always three commands, a line and two texts, even when its text is empty.
  return inhalte(dokument).map((befehle) => befehle.slice(0, -3));
}

function fuesse(dokument: Dokument): (string | undefined)[][] {
  return inhalte(dokument).map((befehle) =>
    befehle.slice(-2).map((befehl) => befehl.match(/\((.*)\)/)?.[1]),
  );
}

function inhalte(dokument: Dokument): string[][] {
  const datei = new TextDecoder('latin1').decode(dokument.bytes());
  // Takes streams whose dictionary starts with the length. Those of pictures start with their type
  // and are passed over.
  const stroeme = datei.matchAll(/<< \/Length \d+ >>\nstream\n(.*?)\nendstream/gs);
  return [...stroeme].map(([, inhalt = '']) => inhalt.split('\n'));
}

function textstellen(dokument: Dokument): { x: number; y: number }[] {
  const stellen = seiten(dokument)
    .flat()
    .join('\n')
    .matchAll(/Tf (\S+) (\S+) Td/g);
  return [...stellen].map(([, x, y]) => ({ x: Number(x), y: Number(y) }));
}

/**
 * The smallest header the reader accepts: start of image, a baseline frame marker, and a segment
 * of 17 bytes, 21 in total. Numbers are big-endian, which DataView writes by default, and the
 * height comes before the width.
 */
function jpegKopf(breite: number, hoehe: number): Uint8Array {
  const bild = new DataView(new ArrayBuffer(21));
  bild.setUint32(0, 0xffd8ffc0);
  bild.setUint16(4, 17);
  bild.setUint8(6, 8);
  bild.setUint16(7, hoehe);
  bild.setUint16(9, breite);
  bild.setUint8(11, 3);
  return new Uint8Array(bild.buffer);
}
