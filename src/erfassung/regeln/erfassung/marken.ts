import { type Fundstelle, woerterAb } from './beschriftung.ts';
import { hoeheVon, mitteY, nachOben, type Seite, type Zeile } from './seite.ts';
import { saeubern } from './texte.ts';

export type Markenwahl = {
  readonly codeMuster?: RegExp;
  /** The code that was printed, from what was read of it. */
  readonly gedruckt?: (gelesen: string) => string;
  /** A blank alone separates the code from its value. */
  readonly codeOhnePunkt?: boolean;
  readonly lueckenFaktor?: number;
  /** Codes whose value can go on in the next row. */
  readonly mehrzeilig?: readonly string[];
};

type Treffer = { readonly code: string; readonly ab: number; readonly ende: number };

const FELDNUMMER = /(?:^|\s)\d{1,2}[abc]?\s?[.,:]/i;

/**
 * The values behind the numbers that a paper prints before its fields, such as „4a.“ or „D.1“, by
 * code. Each goes up to the next code or to a wide gap; of several the longest stays.
 */
export function marken(
  seite: Seite,
  codes: readonly string[],
  { lueckenFaktor = 4.5, mehrzeilig = [], ...form }: Markenwahl = {},
): Record<string, Fundstelle> {
  const werte: Record<string, Fundstelle> = {};
  const zeilen = nachOben(seite);
  for (const [i, zeile] of zeilen.entries()) {
    const treffer = trefferIn(zeile.text, codes, form);
    for (const [t, { code, ende }] of treffer.entries()) {
      const naechster = treffer[t + 1];
      const rest = woerterAb(zeile, ende, lueckenFaktor);
      const stueck = naechster ? zeile.text.slice(ende, naechster.ab) : rest.text;
      const weiter =
        !naechster && mehrzeilig.includes(code) ? fortsetzung(zeile, zeilen[i + 1]) : '';
      const text = [saeubern(stueck), weiter].filter(Boolean).join(' ');
      const konf = rest.text ? Math.min(zeile.konf, rest.konf) : zeile.konf;
      if (text.length > (werte[code]?.text.length ?? 0)) werte[code] = { text, konf };
    }
  }
  return werte;
}

/**
 * A code stands at the start of the row or behind a blank that no hit has taken yet: so the day of
 * „3. 10.07.1970“ is not taken for field 10.
 */
function trefferIn(
  text: string,
  codes: readonly string[],
  { codeMuster = /\d{1,2}[abc]?/, codeOhnePunkt, gedruckt = (code) => code }: Markenwahl,
): Treffer[] {
  const trenner = codeOhnePunkt ? '(?:\\s?[.,:]\\s?|\\s+)' : '\\s?[.,:]\\s?';
  const muster = new RegExp(`(^|\\s)(${codeMuster.source})${trenner}`, 'gi');
  const treffer: Treffer[] = [];
  for (let fund = muster.exec(text); fund; fund = muster.exec(text)) {
    const [ganzes, davor = '', gelesen = ''] = fund;
    const gemeint = gedruckt(gelesen).toLowerCase();
    const code = codes.find((eigener) => eigener.toLowerCase() === gemeint);
    const ab = fund.index + davor.length;
    if (code) treffer.push({ code, ab, ende: fund.index + ganzes.length });
    else muster.lastIndex = ab + 1;
  }
  return treffer;
}

function fortsetzung(zeile: Zeile, naechste: Zeile | undefined): string {
  if (!naechste || FELDNUMMER.test(naechste.text)) return '';
  const nah = mitteY(naechste) - zeile.b.y1 < 1.6 * hoeheVon(zeile);
  if (!nah || naechste.b.x0 < zeile.b.x0 - 5) return '';
  const text = saeubern(naechste.text).replace(/[. ]+$/, '');
  return text.length >= 3 ? text : '';
}
