/** What was read of one photo: rows of words, each with its place and how sure the reading is. */

import { normal } from './texte.ts';

/** In pixels of the picture that was read, from its top left corner. */
export type Box = {
  readonly x0: number;
  readonly y0: number;
  readonly x1: number;
  readonly y1: number;
};

export type Wort = {
  readonly t: string;
  readonly konf: number;
  readonly b: Box;
  /** Words of the reading service: 1 for the last one of a line. */
  readonly e?: 0 | 1;
  /** Only another reading of the photo has it. */
  readonly ergaenzt?: true;
};

/** The text is always that of the words, joined by single blanks: offsets in it lead back to them. */
export type Zeile = {
  readonly text: string;
  readonly konf: number;
  readonly b: Box;
  readonly woerter: readonly Wort[];
};

export type Seite = {
  readonly breite: number;
  readonly hoehe: number;
  readonly zeilen: readonly Zeile[];
};

/** What the reading engine delivers; any of its lists can be missing. */
export type Erkennung = {
  readonly text?: string;
  readonly confidence?: number;
  readonly blocks?: readonly Block[] | null;
};
type Block = { readonly paragraphs?: readonly Absatz[] | null };
type Absatz = { readonly lines?: readonly { readonly words?: readonly ErkanntesWort[] }[] | null };
export type ErkanntesWort = {
  readonly text: string;
  readonly confidence: number;
  readonly bbox: Box;
};

export function seiteAusErkennung(ergebnis: Erkennung, breite = 0, hoehe = 0): Seite {
  const zeilen = erkannteZeilen(ergebnis)
    .map((woerter) =>
      woerter
        .filter(({ text }) => text.trim())
        .map(({ text, confidence, bbox }) => {
          return { t: text.trim(), konf: Math.round(confidence), b: bbox };
        }),
    )
    .filter((woerter) => woerter.length);
  return { breite, hoehe, zeilen: zeilen.map(seiteVonWoertern) };
}

export function erkannteZeilen({ blocks }: Erkennung): (readonly ErkanntesWort[])[] {
  return (blocks ?? [])
    .flatMap(({ paragraphs }) => paragraphs ?? [])
    .flatMap(({ lines }) => lines ?? [])
    .map(({ words }) => words ?? []);
}

/** „P.2/P.4“ is the longest number of a field. */
const KLEINES = 7;

/** One row of the words that stand in it. */
export function seiteVonWoertern(woerter: readonly Wort[]): Zeile {
  return {
    text: woerter.map(({ t }) => t).join(' '),
    konf: Math.round(mittel(woerter.map(({ konf }) => konf))),
    b: {
      x0: Math.min(...woerter.map(({ b }) => b.x0)),
      y0: Math.min(...woerter.map(({ b }) => b.y0)),
      x1: Math.max(0, ...woerter.map(({ b }) => b.x1)),
      y1: Math.max(0, ...woerter.map(({ b }) => b.y1)),
    },
    woerter,
  };
}

/** The first page with the rows of the second that it doesn't have yet. */
export function seitenVereinen(a: Seite, b: Seite): Seite {
  const zeilen = a.zeilen.map((zeile) => ({ zeile, form: normal(zeile.text) }));
  for (const zeile of b.zeilen) {
    const form = normal(zeile.text);
    const doppelt = zeilen.some(
      (da) => da.form === form || (da.form.includes(form) && ueberlappt(da.zeile.b, zeile.b) > 0.6),
    );
    if (!doppelt) zeilen.push({ zeile, form });
  }
  return {
    breite: Math.max(a.breite, b.breite),
    hoehe: Math.max(a.hoehe, b.hoehe),
    zeilen: zeilen.map(({ zeile }) => zeile),
  };
}

/**
 * The numbers of fields are so small that each reading misses some. Each gets those of the others that
 * stand where it has read nothing.
 */
export function mitKleinem(seite: Seite, andere: readonly Seite[]): Seite {
  const eigene = seite.zeilen.flatMap(({ woerter }) => woerter).map(({ b }) => b);
  const neue: Wort[] = [];
  for (const wort of andere.flatMap(({ zeilen }) => zeilen.flatMap(({ woerter }) => woerter))) {
    const belegt = [...eigene, ...neue.map(({ b }) => b)].some((b) => ueberlappt(b, wort.b) > 0.1);
    if (wort.t.length <= KLEINES && wort.konf >= 50 && !belegt)
      neue.push({ ...wort, ergaenzt: true });
  }
  return { ...seite, zeilen: [...seite.zeilen, ...neue.map((wort) => seiteVonWoertern([wort]))] };
}

export function seitenText({ zeilen }: Seite): string {
  return zeilen.map(({ text }) => text).join('\n');
}

/** The rows from top to bottom, which need not be the order in which they were read. */
export function nachOben({ zeilen }: Seite): Zeile[] {
  return zeilen.toSorted((a, b) => mitteY(a) - mitteY(b) || a.b.x0 - b.b.x0);
}

export function mitteY({ b }: Pick<Zeile, 'b'>): number {
  return (b.y0 + b.y1) / 2;
}

export function hoeheVon({ b }: Pick<Zeile, 'b'>): number {
  return Math.max(1, b.y1 - b.y0);
}

export function mittel(zahlen: readonly number[]): number {
  return zahlen.reduce((summe, zahl) => summe + zahl, 0) / (zahlen.length || 1);
}

export function median(zahlen: readonly number[]): number {
  return Float64Array.from(zahlen).sort()[Math.floor(zahlen.length / 2)] ?? 0;
}

/** The share of the smaller box that lies in the other. */
function ueberlappt(a: Box, b: Box): number {
  const breite = Math.min(a.x1, b.x1) - Math.max(a.x0, b.x0);
  const hoehe = Math.min(a.y1, b.y1) - Math.max(a.y0, b.y0);
  const kleinere = Math.min(flaeche(a), flaeche(b));
  return kleinere > 0 ? (Math.max(0, breite) * Math.max(0, hoehe)) / kleinere : 0;
}

function flaeche({ x0, y0, x1, y1 }: Box): number {
  return (x1 - x0) * (y1 - y0);
}
