import {
  bogenmass,
  KM_JE_BREITENGRAD,
  KM_JE_LAENGENGRAD,
} from '../../../kern/regeln/ortung/erde.ts';
import type { Wegpunkt } from './punkt.ts';

const ERSTE_TOLERANZ_KM = 0.002;
const TOLERANZ_FAKTOR = 1.6;
const MAX_ERHOEHUNGEN = 40;

/** A way on a plane, in kilometres. */
type Ebene = { x: Float64Array; y: Float64Array };

/**
 * The piece of a way between two kept points. `mitte` is the point farthest from the straight line
 * between them; it falls away as soon as the tolerance reaches `grenze`.
 */
type Stueck = { von: number; bis: number; mitte: number; grenze: number };

/** Thins a way to at most `maxAnzahl` points; the ends and every named point always stay. */
export function vereinfachen<P extends Wegpunkt>(punkte: readonly P[], maxAnzahl: number): P[] {
  const bleibende = bleibendeNummern(punkte, maxAnzahl);
  return punkte.filter((_, nummer) => bleibende.has(nummer));
}

/**
 * The thinning itself (Douglas-Peucker): which points stay.
 *
 * Which point a piece is divided at does not depend on the tolerance. So one pass finds the tolerance
 * at which each point falls away, and every wider tolerance only filters what it found.
 */
export function bleibendeNummern(punkte: readonly Wegpunkt[], maxAnzahl: number): Set<number> {
  if (punkte.length <= maxAnzahl) return new Set(punkte.keys());
  const feste = festePunkte(punkte);
  const frei = maxAnzahl - feste.length;
  const teilungen = teilen(ebene(punkte), feste, frei);
  const toleranz = toleranzAb(frei < 0 ? Number.POSITIVE_INFINITY : (teilungen[frei]?.grenze ?? 0));
  const geteilt = teilungen.filter(({ grenze }) => grenze > toleranz).map(({ mitte }) => mitte);
  return new Set([...feste, ...geteilt]);
}

function festePunkte(punkte: readonly Wegpunkt[]): number[] {
  const feste: number[] = [];
  punkte.forEach((punkt, nummer) => {
    if (nummer === 0 || nummer === punkte.length - 1 || punkt.name) feste.push(nummer);
  });
  return feste;
}

/**
 * Divides the way at the points that stay longest, in the order in which they would fall away last,
 * and stops one after the `frei` points that there is room for: the time then grows with the length
 * of the way whatever its shape.
 */
function teilen(weg: Ebene, feste: readonly number[], frei: number): Stueck[] {
  const teilungen: Stueck[] = [];
  if (frei < 0) return teilungen;
  const offene = feste.slice(1).map((bis, i) => stueck(weg, feste[i] ?? 0, bis));
  while (teilungen.length <= frei) {
    const naechstes = groesstesEntnehmen(offene);
    if (!naechstes || naechstes.grenze <= ERSTE_TOLERANZ_KM) break;
    teilungen.push(naechstes);
    const { von, mitte, bis, grenze } = naechstes;
    offene.push(stueck(weg, von, mitte, grenze), stueck(weg, mitte, bis, grenze));
  }
  return teilungen;
}

/** A point can't outlast the one that its piece was made by, hence `hoechstens`. */
function stueck(
  { x, y }: Ebene,
  von: number,
  bis: number,
  hoechstens = Number.POSITIVE_INFINITY,
): Stueck {
  const ax = x[von] ?? 0;
  const ay = y[von] ?? 0;
  const dx = (x[bis] ?? 0) - ax;
  const dy = (y[bis] ?? 0) - ay;
  const quadrat = dx * dx + dy * dy;
  let mitte = von;
  let weiteste = -1;
  for (let i = von + 1; i < bis; i++) {
    const px = (x[i] ?? 0) - ax;
    const py = (y[i] ?? 0) - ay;
    const anteil = quadrat > 0 ? Math.max(0, Math.min(1, (px * dx + py * dy) / quadrat)) : 0;
    const qx = px - anteil * dx;
    const qy = py - anteil * dy;
    const abstand = Math.sqrt(qx * qx + qy * qy);
    if (abstand > weiteste) {
      weiteste = abstand;
      mitte = i;
    }
  }
  return { von, bis, mitte, grenze: Math.min(weiteste, hoechstens) };
}

function groesstesEntnehmen(offene: Stueck[]): Stueck | undefined {
  let bestes = 0;
  offene.forEach((s, i) => {
    if (s.grenze > (offene[bestes]?.grenze ?? 0)) bestes = i;
  });
  return offene.splice(bestes, 1)[0];
}

function toleranzAb(mindestens: number): number {
  let toleranz = ERSTE_TOLERANZ_KM;
  for (let i = 0; i < MAX_ERHOEHUNGEN && toleranz < mindestens; i++) toleranz *= TOLERANZ_FAKTOR;
  return toleranz;
}

function ebene(punkte: readonly Wegpunkt[]): Ebene {
  const mittlereBreite = punkte.reduce((summe, p) => summe + p.breite, 0) / punkte.length;
  const kmJeLaengengrad = KM_JE_LAENGENGRAD * Math.cos(bogenmass(mittlereBreite));
  const x = new Float64Array(punkte.length);
  const y = new Float64Array(punkte.length);
  punkte.forEach(({ breite, laenge }, nummer) => {
    x[nummer] = laenge * kmJeLaengengrad;
    y[nummer] = breite * KM_JE_BREITENGRAD;
  });
  return { x, y };
}
