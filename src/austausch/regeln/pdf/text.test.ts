/*
 * Pins down how text is encoded, measured and wrapped, through the exports of `index.ts`. The
 * expected widths follow from the tables in `schrift.ts`, so a changed width shows up here as a
 * different number or line break.
 */
import { expect, test } from 'vitest';
import { breite, kodiert, umbrechen } from './index.ts';

// The doubled backslashes are single ones in the output: ü is byte 0xfc, written as a backslash
// and the octal digits 374.
test.each([
  ['Grüße', 'Gr\\374\\337e'],
  ['12 € „so“ – 5°', '12 \\200 \\204so\\223 \\226 5\\260'],
  ['(a\\b)', '\\(a\\\\b\\)'],
  ['eins\r\n\tzwei', 'eins zwei'],
  ['Kiel → Marstal', 'Kiel > Marstal'],
  ['Ærø Šibenik Świnoujście', '\\306r\\370 \\212ibenik Swinoujscie'],
  ['Łódź đ ı ễ ×', 'L\\363dz d i e \\327'],
  ['Ĳsselmeer ĳ ĸ ŉ ſ', 'IJsselmeer ij k \\222n s'],
  ['Ж 😀 \u0000\u007f', '? ?? ??'],
  ['Mu\u0308ller', 'M\\374ller'],
  [0, '0'],
  [undefined, ''],
])('the text %j is written as %j', (text, erwartet) => {
  expect(kodiert(text)).toBe(erwartet);
});

// The first width is the sum 5837 in thousandths, times 8 / 1000 = 46.696.
test.each([
  ['Seite 1 von 3', 8, false, 46.696],
  ['→', 1000, false, 584],
  ['ā', 1000, true, 556],
  ['😀', 1000, false, 1112],
  ['Mu\u0308ller', 10, false, breite('Müller', 10)],
  [null, 10, false, 0],
])('the text %j at %d points (bold: %s) is %d points wide', (text, groesse, fett, erwartet) => {
  expect(breite(text, groesse, fett)).toBeCloseTo(erwartet, 9);
});

const KAPITAEN = 'Donaudampfschifffahrtsgesellschaftskapitän';

// At 10 points „aa aa“ measures 4 × 556 + 278 = 2502 thousandths, exactly 25.02 points, which
// separates the two limit cases. Three m take 24.99 of 30 points and a fourth would need 33.32,
// hence the cut after „mmm“.
test.each([
  ['an empty text is one empty line', '', 100, ['']],
  ['only line feeds begin new lines', 'a\r\n\nb\rc', 100, ['a', '', 'b c']],
  ['runs of white space become one blank', '  a\t \u00a0b\u2009c ', 100, ['a b c']],
  ['a line may be exactly as wide as allowed', 'aa aa', 25.02, ['aa aa']],
  ['a line may not be wider than allowed', 'aa aa', 25.01, ['aa', 'aa']],
  [
    'a word wider than a line is cut, and the text goes on behind its end',
    `Der ${KAPITAEN} kam an`,
    100,
    ['Der', KAPITAEN.slice(0, 20), KAPITAEN.slice(20), 'kam an'],
  ],
  ['the next word joins the end of a cut word', 'mmmmm a', 30, ['mmm', 'mm a']],
  ['a letter wider than the line stands alone', 'ab', 1, ['a', 'b']],
])('%s', (_, text, maxBreite, erwartet) => {
  expect(umbrechen(text, maxBreite, 10)).toEqual(erwartet);
});

// The regular width is 36.14 points, but bold needs 39.44, so only the bold text breaks.
test('bold text is wrapped by its own widths', () => {
  const text = 'bbb bbb';
  const schmal = breite(text, 10, false);
  expect(umbrechen(text, schmal, 10, false)).toEqual([text]);
  expect(umbrechen(text, schmal, 10, true)).toEqual(['bbb', 'bbb']);
});
