/**
 * A page as the eye takes it in: rows from left to right, in each the cells that stand together. The
 * engine's own rows stop at a column or run across two, so they are built anew from the words.
 */

import {
  hoeheVon,
  median,
  mitteY,
  type Seite,
  seiteVonWoertern,
  type Wort,
  type Zeile,
} from './seite.ts';

/** Words with no more than a blank between them. */
export type Zelle = Zeile;
export type Reihe = readonly Zelle[];

/** In heights of the writing: wider than a blank of a typewriter, narrower than between columns. */
const LUECKE = 1.45;
/** How far a row may differ from the others, at first and then. */
const ABWEICHUNGEN = [0.08, 0.02, 0.01];
const QUER = 1.25;
/** In widths of the page: the gap between two columns, and the narrowest column. */
const FALZ = 0.007;
const SCHMALSTE = 0.22;
/** Surer than this a scratch or a shadow is never read. */
const FLECK = 40;

export function reihenVon(seite: Seite): Reihe[] {
  const alle = aufrecht(seite);
  const flecken = alle.filter(istFleck);
  const woerter = alle
    .filter((wort) => !istFleck(wort))
    .map((wort) => {
      // What looks like a speck may be a letter of the word that nobody can read.
      const amRand = flecken.filter((fleck) => klebtAn(fleck, wort)).map(({ konf }) => konf);
      return amRand.length ? { ...wort, konf: Math.min(wort.konf, ...amRand) } : wort;
    });
  return inReihen(woerter).map(inZellen);
}

/** From where to where a column goes, in pixels of the page. */
export type Spalte = { readonly x0: number; readonly x1: number };

/**
 * The pages of a folded paper that lies open: what is wider than high is cut where no word stands from
 * top to bottom. A single column is the whole page.
 */
export function spaltenVon(seite: Seite): Spalte[] {
  const { breite, hoehe } = seite;
  const schnitte = [0];
  if (breite > QUER * hoehe) {
    let rechts = 0;
    const zellen = reihenVon(seite)
      .flat()
      .filter(({ konf }) => konf >= FLECK);
    for (const { b } of zellen.sort((eine, andere) => eine.b.x0 - andere.b.x0)) {
      const mitte = (rechts + b.x0) / 2;
      const links = mitte - (schnitte.at(-1) ?? 0);
      const breitGenug = Math.min(links, breite - mitte) > SCHMALSTE * breite;
      if (b.x0 - rechts > FALZ * breite && breitGenug) schnitte.push(mitte);
      rechts = Math.max(rechts, b.x1);
    }
  }
  return schnitte.map((x0, i) => ({ x0, x1: schnitte[i + 1] ?? breite }));
}

/** The words as they would stand if the photo had been taken from straight above. */
function aufrecht({ zeilen }: Seite): Wort[] {
  const neigung = neigungVon(zeilen);
  return zeilen.flatMap(({ woerter }) =>
    woerter.map((wort) => {
      const { x0, x1, y0, y1 } = wort.b;
      const [x, y] = [(x0 + x1) / 2, (y0 + y1) / 2];
      const faellt = neigung(y);
      return {
        ...wort,
        b: {
          x0: x0 + faellt * y,
          x1: x1 + faellt * y,
          y0: y0 - faellt * x,
          y1: y1 - faellt * x,
        },
      };
    }),
  );
}

/**
 * How far the writing falls to the right, by its height on the page: seen from the side it differs.
 * It is the straight line through what the rows say, without those that say something else.
 */
function neigungVon(zeilen: readonly Zeile[]): (y: number) => number {
  let reihen = zeilen.flatMap((zeile) => {
    const [erstes, letztes] = [zeile.woerter[0], zeile.woerter.at(-1)];
    if (!erstes || !letztes) return [];
    const laenge = (letztes.b.x0 + letztes.b.x1 - erstes.b.x0 - erstes.b.x1) / 2;
    if (laenge < 4 * hoeheVon(erstes)) return [];
    return { y: mitteY(zeile), laenge, faellt: (mitteY(letztes) - mitteY(erstes)) / laenge };
  });
  const mitte = median(reihen.map(({ faellt }) => faellt));
  let neigung = (_: number) => mitte;
  for (const abweichung of ABWEICHUNGEN) {
    reihen = reihen.filter(({ y, faellt }) => Math.abs(faellt - neigung(y)) < abweichung);
    if (reihen.length < 4) break;
    neigung = gerade(reihen);
  }
  return neigung;
}

/** The line with the smallest squares; long rows count more. */
function gerade(reihen: readonly { y: number; laenge: number; faellt: number }[]) {
  const summe = (wert: (reihe: (typeof reihen)[number]) => number) =>
    reihen.reduce((bisher, reihe) => bisher + reihe.laenge * wert(reihe), 0);
  const alle = summe(() => 1);
  const y0 = summe(({ y }) => y) / alle;
  const faellt0 = summe(({ faellt }) => faellt) / alle;
  const streuung = summe(({ y }) => (y - y0) ** 2);
  const steigung = summe(({ y, faellt }) => (y - y0) * (faellt - faellt0)) / (streuung || 1);
  return (y: number) => faellt0 + steigung * (y - y0);
}

function inReihen(woerter: readonly Wort[]): Wort[][] {
  const reihen: { woerter: Wort[]; mitte: number; hoehe: number }[] = [];
  for (const wort of woerter.toSorted((a, b) => mitteY(a) - mitteY(b))) {
    const [mitte, hoehe] = [mitteY(wort), hoeheVon(wort)];
    const reihe = reihen
      .slice(-4)
      .findLast((eine) => Math.abs(eine.mitte - mitte) <= 0.5 * Math.min(eine.hoehe, hoehe));
    if (reihe) {
      reihe.woerter.push(wort);
      reihe.mitte += (mitte - reihe.mitte) / reihe.woerter.length;
      reihe.hoehe += (hoehe - reihe.hoehe) / reihe.woerter.length;
    } else reihen.push({ woerter: [wort], mitte, hoehe });
  }
  return reihen
    .sort((a, b) => a.mitte - b.mitte)
    .map((reihe) => reihe.woerter.sort((a, b) => a.b.x0 - b.b.x0));
}

function inZellen(woerter: readonly Wort[]): Zelle[] {
  const hoehe = median(woerter.map(hoeheVon));
  const zellen: Wort[][] = [];
  let rechts = Number.NEGATIVE_INFINITY;
  for (const wort of woerter) {
    if (wort.b.x0 - rechts > LUECKE * hoehe) zellen.push([]);
    zellen.at(-1)?.push(wort);
    rechts = Math.max(rechts, wort.b.x1);
  }
  return zellen.map(seiteVonWoertern);
}

function klebtAn(fleck: Wort, wort: Wort): boolean {
  const hoehe = hoeheVon(wort);
  const gleichHoch = Math.abs(hoeheVon(fleck) / hoehe - 1) < 0.4;
  const abstand = Math.max(fleck.b.x0 - wort.b.x1, wort.b.x0 - fleck.b.x1);
  const nah = abstand <= LUECKE * hoehe && Math.abs(mitteY(fleck) - mitteY(wort)) < 0.4 * hoehe;
  return gleichHoch && nah && /[\p{L}\d]/u.test(fleck.t);
}

function istFleck({ t, konf }: Wort): boolean {
  return !/[\p{L}\d&/€<]/u.test(t) || (t.length <= 2 && konf < FLECK);
}
