/** Texts as a reading engine delivers them: noisy, in capitals, with umlauts spelt out. */

const UMLAUTE: Readonly<Record<string, string>> = {
  ...buchstaben('äÄ', 'ae'),
  ...buchstaben('öÖ', 'oe'),
  ...buchstaben('üÜ', 'ue'),
  ß: 'ss',
  ...buchstaben('áàâ', 'a'),
  ...buchstaben('éèê', 'e'),
  í: 'i',
  ...buchstaben('óô', 'o'),
  ú: 'u',
  ...buchstaben('çč', 'c'),
  ñ: 'n',
  š: 's',
  ž: 'z',
};

/** Two texts are the same when this form is: letters and digits, umlauts written out. */
export function normal(text: unknown): string {
  return normalText(text).replace(/[^a-z0-9]/g, '');
}

/** Lower case with umlauts written out; blanks, digits and punctuation stay. */
export function normalText(text: unknown): string {
  return String(text ?? '')
    .replace(/[^\0-\x7f]/g, (zeichen) => UMLAUTE[zeichen] ?? zeichen)
    .toLowerCase();
}

export function leer(wert: unknown): boolean {
  return String(wert ?? '').trim() === '';
}

/** Without the strokes and quotes that stick to words which stand beside a line or a stamp. */
export function saeubern(text: unknown): string {
  return String(text ?? '')
    .replace(/[|\\_*"„“”‚‘’`~^]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}

/** A number or a list of classes, without the blanks that a reading puts beside a stroke: „B/ L“. */
export function ohneLuecken(text: string): string {
  return saeubern(text).replace(/ ?([/-]) ?/g, '$1');
}

/** How many letters must be put in, left out or changed to make one text of the other. */
export function abstand(a: string, b: string): number {
  let zeile = Array.from({ length: b.length + 1 }, (_, j) => j);
  for (let i = 1; i <= a.length; i++) {
    const naechste = [i];
    for (let j = 1; j <= b.length; j++) {
      const ersetzt = (zeile[j - 1] ?? 0) + Number(a[i - 1] !== b[j - 1]);
      naechste.push(Math.min(ersetzt, (zeile[j] ?? 0) + 1, (naechste[j - 1] ?? 0) + 1));
    }
    zeile = naechste;
  }
  return zeile[b.length] ?? 0;
}

export function ohneAkzente(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '');
}

/** Whether two names are the same but for the dots and accents over their letters. */
export function gleicheBuchstaben(a: string, b: string): boolean {
  const buchstaben = (text: string) => ohneAkzente(text).replace(/\P{L}/gu, '').toLowerCase();
  return buchstaben(a) === buchstaben(b);
}

export function hatUmlaut(text: string): boolean {
  return /[äöü]/i.test(text);
}

export function ziffernAnteil(text: string): number {
  return text.replace(/\D/g, '').length / Math.max(1, text.length);
}

function buchstaben(zeichen: string, ersatz: string): Record<string, string> {
  return Object.fromEntries([...zeichen].map((eines) => [eines, ersatz]));
}
