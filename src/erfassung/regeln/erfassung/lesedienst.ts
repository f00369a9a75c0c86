/** Turns what the reading service found on a photo, lying at any angle, into upright pages. */

import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { type Seite, seiteVonWoertern, type Wort, type Zeile } from './seite.ts';

export type Dienstwort = {
  readonly t: string;
  /** x and y of the corners, clockwise from where the writing begins, in pixels of the photo. */
  readonly v: readonly number[];
  readonly k?: number;
  /** Set on the last word of a line. */
  readonly e?: unknown;
};

export type Dienstantwort = {
  readonly woerter: readonly Dienstwort[];
  readonly breite?: number;
  readonly hoehe?: number;
};

export type Groesse = { readonly breite: number; readonly hoehe: number };

/** How the writing lies on the photo, and the size of the upright picture that holds all of it. */
export type Lage = Groesse & {
  /** In degrees, clockwise. */
  readonly winkel: number;
  readonly c: number;
  readonly s: number;
  readonly vorher: { readonly b: number; readonly h: number };
};

export type Dienstseiten = Groesse & {
  /** The rows as the service delivers them. */
  readonly seite: Seite;
  /** The same words once more, in rows by position: there the columns of a table meet. */
  readonly weitere: readonly [Seite];
  readonly winkel: number;
};

/** Up to so many degrees the writing counts as upright, or as turned by a quarter. */
const EINRASTEN = 12;

export function seitenAusLesedienst(
  antwort: Dienstantwort,
  groesse: Partial<Groesse> = {},
): Dienstseiten {
  const lage = lesedienstLage(antwort, groesse);
  const { breite, hoehe, winkel } = lage;
  const woerter = lesedienstWoerter(antwort, lage);
  return {
    seite: { breite, hoehe, zeilen: lesedienstZeilen(woerter) },
    weitere: [{ breite, hoehe, zeilen: lesedienstReihen(woerter) }],
    winkel,
    breite,
    hoehe,
  };
}

export function lesedienstLage(antwort: Dienstantwort, groesse: Partial<Groesse> = {}): Lage {
  let x = 0;
  let y = 0;
  let rechts = 0;
  let unten = 0;
  for (const { t, v } of antwort.woerter) {
    const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = v ?? [];
    const laenge = Math.hypot(x1 - x0, y1 - y0);
    // Long words weigh more: a short one is as high as it is wide.
    const gewicht = laenge && Math.max(1, String(t ?? '').length) / laenge;
    x += (x1 - x0) * gewicht;
    y += (y1 - y0) * gewicht;
    for (const [i, wert] of (v ?? []).entries()) {
      if (i % 2) unten = Math.max(unten, wert);
      else rechts = Math.max(rechts, wert);
    }
  }
  const b = groesse.breite || antwort.breite || rechts;
  const h = groesse.hoehe || antwort.hoehe || unten;
  const winkel = eingerastet((Math.atan2(y, x) * 180) / Math.PI);
  const [c, s] = richtung(winkel);
  return {
    winkel: runden(winkel, 1),
    c,
    s,
    vorher: { b, h },
    breite: Math.round(Math.abs(c) * b + Math.abs(s) * h),
    hoehe: Math.round(Math.abs(s) * b + Math.abs(c) * h),
  };
}

/** The words with their boxes in the upright picture. */
export function lesedienstWoerter(
  { woerter }: Dienstantwort,
  { c, s, vorher, breite, hoehe }: Lage,
): Wort[] {
  return woerter
    .filter(({ t, v }) => String(t ?? '').trim() && v?.length >= 8)
    .map(({ t, v, k, e }) => {
      const ecken = [0, 2, 4, 6].map((i) => {
        const x = (v[i] ?? 0) - vorher.b / 2;
        const y = (v[i + 1] ?? 0) - vorher.h / 2;
        return { x: c * x + s * y + breite / 2, y: c * y - s * x + hoehe / 2 };
      });
      const waagrecht = ecken.map(({ x }) => x);
      const senkrecht = ecken.map(({ y }) => y);
      return {
        t: String(t).trim(),
        konf: istZahl(k) ? Math.round(k) : 50,
        e: e ? 1 : 0,
        b: {
          x0: Math.round(Math.min(...waagrecht)),
          y0: Math.round(Math.min(...senkrecht)),
          x1: Math.round(Math.max(...waagrecht)),
          y1: Math.round(Math.max(...senkrecht)),
        },
      };
    });
}

export function lesedienstZeilen(woerter: readonly Wort[]): Zeile[] {
  const zeilen: Wort[][] = [[]];
  for (const wort of woerter) {
    zeilen.at(-1)?.push(wort);
    if (wort.e) zeilen.push([]);
  }
  return zeilen.filter((zeile) => zeile.length).map(seiteVonWoertern);
}

/** Everything at one height is one row. */
export function lesedienstReihen(woerter: readonly Wort[]): Zeile[] {
  const reihen: { woerter: Wort[]; mitte: number; hoehe: number }[] = [];
  const nachHoehe = woerter.toSorted(
    (a, b) => a.b.y0 + a.b.y1 - b.b.y0 - b.b.y1 || a.b.x0 - b.b.x0,
  );
  for (const wort of nachHoehe) {
    const mitte = (wort.b.y0 + wort.b.y1) / 2;
    const hoehe = Math.max(1, wort.b.y1 - wort.b.y0);
    const reihe = reihen
      .slice(-3)
      .findLast((eine) => Math.abs(eine.mitte - mitte) <= 0.55 * Math.min(eine.hoehe, hoehe) + 0.5);
    if (reihe) {
      reihe.mitte += (mitte - reihe.mitte) / (reihe.woerter.length + 1);
      reihe.hoehe = (reihe.hoehe + hoehe) / 2;
      reihe.woerter.push(wort);
    } else reihen.push({ woerter: [wort], mitte, hoehe });
  }
  return reihen.map((reihe) => seiteVonWoertern(reihe.woerter.sort((a, b) => a.b.x0 - b.b.x0)));
}

/** Above −180 and up to 180 degrees. */
function eingerastet(winkel: number): number {
  const viertel = Math.round(winkel / 90) * 90;
  const genommen = Math.abs(winkel - viertel) <= EINRASTEN ? viertel : winkel;
  return genommen <= -180 ? genommen + 360 : genommen;
}

/** Cosine and sine, exact for quarter turns. */
function richtung(winkel: number): readonly [number, number] {
  if (winkel % 90) {
    const bogen = (winkel * Math.PI) / 180;
    return [Math.cos(bogen), Math.sin(bogen)];
  }
  if (winkel % 180) return [0, Math.sign(winkel)];
  return [winkel ? -1 : 1, 0];
}
