/** A sheet that was photographed from the side is a quadrilateral: where its corners are. */

import { type Bild, dokumentFlaeche, type Flaeche } from './dokumentbereich.ts';
import { median } from './seite.ts';

export type Punkt = readonly [x: number, y: number];
/** Clockwise from the upper left one, in pixels of the picture. */
export type Ecken = readonly [Punkt, Punkt, Punkt, Punkt];

/** In cells: how far the edge of a real sheet can be from a straight line. */
const GERADE = 1.6;
/** So much of each edge must lie on its line: elsewhere a finger may hold the sheet. */
const DECKUNG = 0.8;
/** The share of its box that a sheet fills, however it lies. */
const GEFUELLT = 0.6;
/** The ends of an edge are round, for the corners get lost. */
const ENDE = 0.06;

/**
 * Nothing where no sheet with four straight edges can be told from the table, either by its colour or,
 * in bad light, by its brightness.
 */
export function blattEcken(bild: Bild): Ecken | null {
  const farbig = dokumentFlaeche(bild);
  const helle = dokumentFlaeche(bild, helleZellen);
  const nachFarbe = farbig && eckenVon(farbig);
  if (nachFarbe) return nachFarbe;
  if (!helle || (farbig && istHalb(helle, farbig))) return null;
  return eckenVon(helle);
}

/** The lower half of a folded sheet lies in the shade. A tattered area is no sheet to compare with. */
function istHalb(eine: Flaeche, ganze: Flaeche): boolean {
  const [breite, hoehe] = [ganze.rechts - ganze.links, ganze.unten - ganze.oben];
  const gefuellt = summe([...ganze.zellen], Number) / (breite * hoehe);
  const kleiner =
    eine.rechts - eine.links < DECKUNG * breite || eine.unten - eine.oben < DECKUNG * hoehe;
  return kleiner && gefuellt > GEFUELLT;
}

function eckenVon({ zellen, breite, schritt }: Flaeche): Ecken | null {
  const rand = randpunkte(zellen, breite);
  const grob = groesstesViereck(huelle(rand));
  if (!grob) return null;
  const kanten = grob.map((ecke, i) => kante(rand, ecke, grob[(i + 1) % 4] as Punkt));
  const ecken = kanten.map((eine, i) => {
    const vorige = kanten[(i + 3) % 4];
    return eine && vorige ? schnitt(vorige, eine) : null;
  });
  const ganze = ecken.flatMap((ecke) => (ecke ? [ecke] : []));
  if (ganze.length < 4) return null;
  const [ax, ay] = mitte(ganze);
  // The cells tell the edge to half their size. What little of the table comes along does no harm.
  const nachAussen = (wert: number, von: number) => (wert + Math.sign(wert - von)) * schritt;
  const gross = ganze.map(([x, y]) => [nachAussen(x, ax), nachAussen(y, ay)] as const);
  const erste = gross.reduce((beste, [x, y], i) => {
    const [bx, by] = gross[beste] as Punkt;
    return x + y < bx + by ? i : beste;
  }, 0);
  return [0, 1, 2, 3].map((i) => gross[(erste + i) % 4]) as unknown as Ecken;
}

/** 1 for every cell that is as bright as the paper, and not as the table at the border of the photo. */
function helleZellen(bild: Bild, schritt: number, breite: number, hoehe: number): Uint8Array {
  const hell = helligkeiten(bild, schritt, breite, hoehe);
  const grenze = trennung(hell);
  const innen = (i: number) => {
    const [x, y] = [i % breite, Math.floor(i / breite)];
    return x > 0 && y > 0 && x < breite - 1 && y < hoehe - 1;
  };
  const tisch = median([...hell.filter((_, i) => !innen(i))]);
  return hell.map((stufe, i) => Number(innen(i) && stufe > grenze !== tisch > grenze));
}

function helligkeiten(
  { data, width }: Bild,
  schritt: number,
  breite: number,
  hoehe: number,
): Uint8Array {
  const hell = new Uint8Array(breite * hoehe);
  for (let i = 0; i < hell.length; i++) {
    const ab = (Math.floor(i / breite) * width + (i % breite)) * schritt;
    let summe = 0;
    for (let y = 0; y < schritt; y++) {
      for (let x = 0; x < schritt; x++) summe += data[(ab + y * width + x) * 4 + 1] ?? 0;
    }
    hell[i] = summe / schritt ** 2;
  }
  return hell;
}

/** The brightness that best parts the dark from the bright ones: both then differ little among themselves. */
function trennung(hell: Uint8Array): number {
  const stufen = new Float64Array(256);
  for (const stufe of hell) stufen[stufe] = (stufen[stufe] ?? 0) + 1;
  const alle = summe(Array.from(stufen), (anzahl) => anzahl);
  const gesamt = stufen.reduce((bisher, anzahl, stufe) => bisher + anzahl * stufe, 0);
  let [beste, weiteste, dunkle, darin] = [0, 0, 0, 0];
  for (const [stufe, anzahl] of stufen.entries()) {
    dunkle += anzahl;
    darin += anzahl * stufe;
    if (!dunkle || dunkle === alle) continue;
    const unterschied = darin / dunkle - (gesamt - darin) / (alle - dunkle);
    const guete = dunkle * (alle - dunkle) * unterschied ** 2;
    if (guete > weiteste) [beste, weiteste] = [stufe, guete];
  }
  return beste;
}

/** The outermost cells of each row and column. */
function randpunkte(zellen: Uint8Array, breite: number): Punkt[] {
  const hoehe = zellen.length / breite;
  const punkte: Punkt[] = [];
  const aussen = (anzahl: number, bei: (i: number) => number, alsPunkt: (i: number) => Punkt) => {
    let von = 0;
    while (von < anzahl && !zellen[bei(von)]) von++;
    let bis = anzahl - 1;
    while (bis > von && !zellen[bei(bis)]) bis--;
    if (von < anzahl) punkte.push(alsPunkt(von), alsPunkt(bis));
  };
  for (let y = 0; y < hoehe; y++) {
    aussen(
      breite,
      (x) => y * breite + x,
      (x) => [x, y],
    );
  }
  for (let x = 0; x < breite; x++) {
    aussen(
      hoehe,
      (y) => y * breite + x,
      (y) => [x, y],
    );
  }
  return punkte;
}

/** Clockwise, as the eye sees it. */
function huelle(punkte: readonly Punkt[]): Punkt[] {
  const sortiert = punkte.toSorted((a, b) => a[0] - b[0] || a[1] - b[1]);
  const haelfte = (folge: readonly Punkt[]) => {
    const kette: Punkt[] = [];
    for (const punkt of folge) {
      while (kette.length > 1 && !rechtsherum(kette.at(-2), kette.at(-1), punkt)) kette.pop();
      kette.push(punkt);
    }
    return kette.slice(0, -1);
  };
  return [...haelfte(sortiert), ...haelfte(sortiert.toReversed())];
}

function rechtsherum(a: Punkt | undefined, b: Punkt | undefined, c: Punkt): boolean {
  return a !== undefined && b !== undefined && doppelteFlaeche(a, b, c) > 0;
}

function doppelteFlaeche([ax, ay]: Punkt, [bx, by]: Punkt, [cx, cy]: Punkt): number {
  return (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
}

/** Of all diagonals the one with the largest triangles on its two sides. */
function groesstesViereck(ecken: readonly Punkt[]): Punkt[] | null {
  let bestes: Punkt[] | null = null;
  let groesste = 0;
  const weiteste = (a: Punkt, b: Punkt, moegliche: readonly Punkt[]) =>
    moegliche.reduce<{ punkt?: Punkt; flaeche: number }>(
      (bisher, punkt) => {
        const flaeche = Math.abs(doppelteFlaeche(a, b, punkt));
        return flaeche > bisher.flaeche ? { punkt, flaeche } : bisher;
      },
      { flaeche: 0 },
    );
  for (const [i, a] of ecken.entries()) {
    for (const [j, c] of ecken.entries()) {
      if (j < i + 2) continue;
      const b = weiteste(a, c, ecken.slice(i + 1, j));
      const d = weiteste(a, c, [...ecken.slice(j + 1), ...ecken.slice(0, i)]);
      if (!b.punkt || !d.punkt || b.flaeche + d.flaeche <= groesste) continue;
      groesste = b.flaeche + d.flaeche;
      bestes = [a, b.punkt, c, d.punkt];
    }
  }
  return bestes;
}

/** A point of the line and its direction. */
type Gerade = { readonly punkt: Punkt; readonly richtung: Punkt };

/** The line through what lies between two corners; nothing where that is not straight. */
function kante(rand: readonly Punkt[], von: Punkt, bis: Punkt): Gerade | null {
  const laenge = Math.hypot(bis[0] - von[0], bis[1] - von[1]);
  if (laenge < 20) return null;
  const richtung: Punkt = [(bis[0] - von[0]) / laenge, (bis[1] - von[1]) / laenge];
  const laengs = ([x, y]: Punkt) => (x - von[0]) * richtung[0] + (y - von[1]) * richtung[1];
  const quer = ([x, y]: Punkt) => (y - von[1]) * richtung[0] - (x - von[0]) * richtung[1];
  const nahe = rand
    .map((punkt) => ({ s: laengs(punkt), t: quer(punkt) }))
    .filter(({ s, t }) => s > ENDE * laenge && s < (1 - ENDE) * laenge && Math.abs(t) < 3 * GERADE);
  const ausgleich = (punkte: typeof nahe) => {
    const [s0, t0] = [summe(punkte, ({ s }) => s), summe(punkte, ({ t }) => t)].map(
      (alle) => alle / punkte.length,
    ) as [number, number];
    const steigung =
      summe(punkte, ({ s, t }) => (s - s0) * (t - t0)) / summe(punkte, ({ s }) => (s - s0) ** 2);
    return { bei: (s: number) => t0 + steigung * (s - s0), steigung };
  };
  const erste = ausgleich(nahe);
  const darauf = nahe.filter(({ s, t }) => Math.abs(t - erste.bei(s)) < GERADE);
  const belegt = new Set(darauf.map(({ s }) => Math.floor((20 * s) / laenge)));
  if (belegt.size < DECKUNG * 20 * (1 - 2 * ENDE)) return null;
  const { bei, steigung } = ausgleich(darauf);
  const t = bei(0);
  return {
    punkt: [von[0] - t * richtung[1], von[1] + t * richtung[0]],
    richtung: [richtung[0] - steigung * richtung[1], richtung[1] + steigung * richtung[0]],
  };
}

function schnitt(a: Gerade, b: Gerade): Punkt | null {
  const nenner = a.richtung[0] * b.richtung[1] - a.richtung[1] * b.richtung[0];
  if (Math.abs(nenner) < 0.3) return null;
  const [dx, dy] = [b.punkt[0] - a.punkt[0], b.punkt[1] - a.punkt[1]];
  const s = (dx * b.richtung[1] - dy * b.richtung[0]) / nenner;
  return [a.punkt[0] + s * a.richtung[0], a.punkt[1] + s * a.richtung[1]];
}

function mitte(punkte: readonly Punkt[]): Punkt {
  return [summe(punkte, ([x]) => x) / punkte.length, summe(punkte, ([, y]) => y) / punkte.length];
}

function summe<T>(liste: readonly T[], wert: (eines: T) => number): number {
  return liste.reduce((bisher, eines) => bisher + wert(eines), 0);
}
