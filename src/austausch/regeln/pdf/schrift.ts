/** What a viewer is told to print (`byte`) and how far it moves the pen, in thousandths of the font size. */
export type Zeichen = { byte: number; breite: number };

type Schnitt = { tafel: ReadonlyMap<number, Zeichen>; ersatz: Zeichen };

/** Finds how one UTF-16 code unit stands in Helvetica; what the font lacks prints as a question mark. */
export function zeichen(einheit: number, fett: boolean): Zeichen {
  const { tafel, ersatz } = fett ? FETT : NORMAL;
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
];

/** Accented letters are as wide as their base letter. */
const GRUND = {
  a: 'àáâãåāă',
  e: 'èéêëēĕ',
  i: 'ìíîïī',
  o: 'òóôõøō',
  u: 'ùúûū',
  c: 'ç',
  n: 'ñ',
  y: 'ýÿ',
  A: 'ÀÁÂÃÅ',
  E: 'ÈÉÊË',
  I: 'ÌÍÎÏ',
  O: 'ÒÓÔÕØ',
  U: 'ÙÚÛ',
  C: 'Ç',
  N: 'Ñ',
  Y: 'Ý',
};

const FRAGEZEICHEN = code('?');
const NORMAL = schnitt(BREITE_NORMAL, (sonder) => sonder[2]);
const FETT = schnitt(BREITE_FETT, (sonder) => sonder[3]);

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
  for (const [grund, buchstaben] of Object.entries(GRUND)) {
    for (const einheit of [...buchstaben].map(code)) {
      // Latin-1 letters keep their code in Windows-1252; the others are not in it.
      const byte = einheit <= 255 ? einheit : FRAGEZEICHEN;
      tafel.set(einheit, { byte, breite: breiteVon(code(grund)) });
    }
  }
  const pfeilspitze = code('>');
  tafel.set(code('→'), { byte: pfeilspitze, breite: breiteVon(pfeilspitze) });
  return { tafel, ersatz: { byte: FRAGEZEICHEN, breite: breiteVon(FRAGEZEICHEN) } };
}

function code(buchstabe: string): number {
  return buchstabe.charCodeAt(0);
}
