/** The way of the boat while it searches: a point every second, for as long as it takes. */
import { istZahl } from '../../../kern/regeln/zahl.ts';

export type MobPunkt = readonly [breite: number, laenge: number, ms: number];

export interface Strecke {
  readonly punkte: number;
  readonly meter: number;
  /** Spans without a point of more than 5 seconds, and the longest of them in milliseconds. */
  readonly luecken: number;
  readonly laengste: number;
}

type Entfernung = (b1: number, l1: number, b2: number, l2: number) => number;

/** The tick and every fix offer points: of two that are nearly one moment, the first counts. */
const ABSTAND_MS = 900;
const LUECKE_MS = 5000;

/** Appends the point in place, also where the boat lies still. A clock that was set back is no hindrance. */
export function wegPunkt(punkte: MobPunkt[], breite: number, laenge: number, ms: number): boolean {
  const letzter = punkte.at(-1);
  if (letzter && Math.abs(ms - letzter[2]) < ABSTAND_MS) return false;
  punkte.push([breite, laenge, ms]);
  return true;
}

/** All points of both by time; of two of the same instant the one of `b`. A night has 43,200 of them. */
export function wegZusammen(a?: unknown, b?: unknown): MobPunkt[] {
  const alte = geordnet(a);
  const alle: MobPunkt[] = [];
  let naechster = 0;
  const bis = (ms: number) => {
    for (let alter = alte[naechster]; alter && alter[2] <= ms; alter = alte[++naechster]) {
      if (alter[2] < ms) alle.push(alter);
    }
  };
  for (const punkt of geordnet(b)) {
    bis(punkt[2]);
    alle.push(punkt);
  }
  bis(Number.POSITIVE_INFINITY);
  return alle;
}

export function strecke(punkte: readonly MobPunkt[], entfernung: Entfernung): Strecke {
  let [meter, luecken, laengste] = [0, 0, 0];
  for (const [i, punkt] of punkte.entries()) {
    const davor = punkte[i - 1];
    if (!davor) continue;
    meter += entfernung(davor[0], davor[1], punkt[0], punkt[1]);
    const pause = punkt[2] - davor[2];
    if (pause <= LUECKE_MS) continue;
    luecken++;
    laengste = Math.max(laengste, pause);
  }
  return { punkte: punkte.length, meter, luecken, laengste };
}

/** A clock that was set back leaves its points out of order, and a file may hold anything. */
function geordnet(punkte: unknown): MobPunkt[] {
  const gueltige = Array.isArray(punkte) ? punkte.filter(istPunkt) : [];
  const steigt = gueltige.every((punkt, i) => i === 0 || punkt[2] > (gueltige[i - 1]?.[2] ?? 0));
  if (steigt) return gueltige;
  const jeZeit = new Map(gueltige.map((punkt) => [punkt[2], punkt]));
  return [...jeZeit.values()].sort((p, q) => p[2] - q[2]);
}

function istPunkt(punkt: unknown): punkt is MobPunkt {
  return Array.isArray(punkt) && punkt.length === 3 && punkt.every(istZahl);
}
