/*
 * Turns single UTF-16 code units into the byte and advance width with which regular or bold
 * Helvetica prints them. The two tables are built once, while the module loads, and afterwards
 * `zeichen` only looks things up. Each table is filled in layers: ASCII, then the characters in
 * `SONDER`, then accented letters that borrow from the entries already there. Measuring and
 * encoding in `text.ts` share these tables, so wrapping reckons with the same substitutes that are
 * printed.
 */
import { grundbuchstabe } from '../../../kern/regeln/grundbuchstabe.ts';

/** What a viewer is told to print (`byte`) and how far it moves the pen, in thousandths of the font size. */
export type Zeichen = { byte: number; breite: number };

/**
 * `tafel` is keyed by UTF-16 code unit, not by output byte: € sits under 0x20ac and yields the
 * byte 0x80.
 */
type Schnitt = { tafel: ReadonlyMap<number, Zeichen>; ersatz: Zeichen };

/** Finds how one UTF-16 code unit stands in Helvetica; what the font lacks prints as a question mark. */
export function zeichen(einheit: number, fett: boolean): Zeichen {
  // Only widths differ between the two tables. `kodiert` relies on this, as it asks for the
  // regular face even when the text will be bold.
  const { tafel, ersatz } = fett ? FETT : NORMAL;
  // A character outside the basic plane arrives as two surrogates and so becomes two question
  // marks: 😀 at size 1000 is 2 × 556 = 1112 wide.
  return tafel.get(einheit) ?? ersatz;
}

/** Widths of the codes 32 to 126. */
const BREITE_NORMAL = [
  278, 278, 355, 556, 556, 889, 667, 191, 333, 333, 389, 584, 278, 333, 278, 278, 556, 556, 556,
  556, 556, 556, 556, 556, 556, 556, 278, 278, 584, 584, 584, 556, 1015, 667, 667, 722, 722, 667,
  611, 778, 722, 278, 500, 667, 556, 833, 722, 778, 667, 778, 722, 667, 611, 722, 667, 944, 667,
  667, 611, 278, 278, 278, 469, 556, 333, 556, 556, 500, 556, 556, 278, 556, 556, 222, 222, 500,
  222, 833, 556, 556, 556, 556, 333, 500, 278, 556, 500, 722, 500, 500, 500, 334, 260, 334, 584,
];

/**
 * The position is the code minus 32, so both lists need the same order and all 95 entries; a
 * dropped number would shift every width behind it. The letter b, code 98, is at index 66: 556
 * regular, 611 here.
 */
const BREITE_FETT = [
  278, 333, 474, 556, 556, 889, 722, 238, 333, 333, 389, 584, 278, 333, 278, 278, 556, 556, 556,
  556, 556, 556, 556, 556, 556, 556, 333, 333, 584, 584, 584, 611, 975, 722, 722, 722, 722, 667,
  611, 778, 722, 278, 556, 722, 611, 833, 722, 778, 667, 778, 722, 667, 611, 722, 667, 944, 667,
  667, 611, 333, 278, 333, 584, 556, 333, 556, 611, 556, 611, 556, 333, 611, 611, 278, 278, 556,
  278, 889, 611, 611, 611, 611, 389, 556, 333, 611, 556, 778, 556, 556, 500, 389, 280, 389, 584,
];

/** Character, its byte in Windows-1252, its regular and its bold width. */
const SONDER: readonly (readonly [string, number, number, number])[] = [
  ['€', 0x80, 556, 556],
  ['‚', 0x82, 222, 278],
  ['„', 0x84, 333, 500],
  ['…', 0x85, 1000, 1000],
  ['‘', 0x91, 222, 278],
  ['’', 0x92, 222, 278],
  ['“', 0x93, 333, 500],
  ['”', 0x94, 333, 500],
  ['•', 0x95, 350, 350],
  ['–', 0x96, 556, 556],
  ['—', 0x97, 1000, 1000],
  ['™', 0x99, 1000, 1000],
  ['‹', 0x8b, 333, 333],
  ['›', 0x9b, 333, 333],
  ['ä', 0xe4, 556, 556],
  ['ö', 0xf6, 556, 611],
  ['ü', 0xfc, 556, 611],
  ['Ä', 0xc4, 667, 722],
  ['Ö', 0xd6, 778, 778],
  ['Ü', 0xdc, 722, 722],
  ['ß', 0xdf, 611, 611],
  ['°', 0xb0, 400, 400],
  ['±', 0xb1, 584, 584],
  ['²', 0xb2, 333, 333],
  ['³', 0xb3, 333, 333],
  ['µ', 0xb5, 556, 611],
  ['·', 0xb7, 278, 278],
  ['§', 0xa7, 556, 556],
  ['©', 0xa9, 737, 737],
  ['«', 0xab, 556, 556],
  ['»', 0xbb, 556, 556],
  ['\u00a0', 0xa0, 278, 278],
  ['\u00ad', 0xad, 333, 333],
  ['ƒ', 0x83, 556, 556],
  ['†', 0x86, 556, 556],
  ['‡', 0x87, 556, 556],
  ['ˆ', 0x88, 333, 333],
  ['‰', 0x89, 1000, 1000],
  ['Š', 0x8a, 667, 667],
  ['Œ', 0x8c, 1000, 1000],
  ['Ž', 0x8e, 611, 611],
  ['˜', 0x98, 333, 333],
  ['š', 0x9a, 500, 556],
  ['œ', 0x9c, 944, 944],
  ['ž', 0x9e, 500, 500],
  ['Ÿ', 0x9f, 667, 667],
  ['¡', 0xa1, 333, 333],
  ['¢', 0xa2, 556, 556],
  ['£', 0xa3, 556, 556],
  ['¤', 0xa4, 556, 556],
  ['¥', 0xa5, 556, 556],
  ['¦', 0xa6, 260, 280],
  ['¨', 0xa8, 333, 333],
  ['ª', 0xaa, 370, 370],
  ['¬', 0xac, 584, 584],
  ['®', 0xae, 737, 737],
  ['¯', 0xaf, 333, 333],
  ['´', 0xb4, 333, 333],
  ['¶', 0xb6, 537, 556],
  ['¸', 0xb8, 333, 333],
  ['¹', 0xb9, 333, 333],
  ['º', 0xba, 365, 365],
  ['¼', 0xbc, 834, 834],
  ['½', 0xbd, 834, 834],
  ['¾', 0xbe, 834, 834],
  ['¿', 0xbf, 611, 611],
  ['Æ', 0xc6, 1000, 1000],
  ['Ð', 0xd0, 722, 722],
  ['×', 0xd7, 584, 584],
  ['Þ', 0xde, 667, 667],
  ['æ', 0xe6, 889, 889],
  ['ð', 0xf0, 556, 611],
  ['÷', 0xf7, 584, 584],
  ['þ', 0xfe, 556, 611],
];

/** The blocks of Unicode that hold Latin letters with accents. */
const LATEIN = [
  [0xc0, 0x24f],
  [0x1e00, 0x1eff],
] as const;

/**
 * These three constants are computed at load time and must stay below the lists and `LATEIN`.
 * `schnitt` reads `SONDER`, `LATEIN` and `FRAGEZEICHEN`, and a `const` that is used before its
 * declaration has run throws.
 */
const FRAGEZEICHEN = code('?');
const NORMAL = schnitt(BREITE_NORMAL, (sonder) => sonder[2]);
const FETT = schnitt(BREITE_FETT, (sonder) => sonder[3]);

/**
 * Builds the table of one face. The callback picks the matching width column of `SONDER`, while
 * the bytes come out the same for both faces.
 */
function schnitt(
  breiten: readonly number[],
  sonderbreite: (sonder: (typeof SONDER)[number]) => number,
): Schnitt {
  const breiteVon = (einheit: number) => breiten[einheit - 32] ?? 0;
  const tafel = new Map<number, Zeichen>();
  for (const [i, breite] of breiten.entries()) tafel.set(32 + i, { byte: 32 + i, breite });
  for (const sonder of SONDER) {
    tafel.set(code(sonder[0]), { byte: sonder[1], breite: sonderbreite(sonder) });
  }
  // This pass comes after the other two because it finds base letters in the table they filled. A
  // letter whose base is not there gets no entry and falls to the question mark.
  for (const [von, bis] of LATEIN) {
    for (let einheit = von; einheit <= bis; einheit++) {
      // An entry from `SONDER` wins over the base letter: Š keeps its byte 0x8a. Without one, é
      // takes the width of e but its own byte 0xe9, while ā becomes a plain a with byte 0x61.
      const grund =
        tafel.get(einheit) ?? tafel.get(code(grundbuchstabe(String.fromCharCode(einheit))));
      // Latin-1 letters keep their code in Windows-1252; the others print as their base letter.
      if (grund) tafel.set(einheit, einheit <= 255 ? { ...grund, byte: einheit } : grund);
    }
  }
  // Windows-1252 has no arrow, and the Latin blocks do not cover it, so it borrows both byte and
  // width (584) from the greater-than sign.
  const pfeilspitze = code('>');
  tafel.set(code('→'), { byte: pfeilspitze, breite: breiteVon(pfeilspitze) });
  return { tafel, ersatz: { byte: FRAGEZEICHEN, breite: breiteVon(FRAGEZEICHEN) } };
}

function code(buchstabe: string): number {
  return buchstabe.charCodeAt(0);
}
