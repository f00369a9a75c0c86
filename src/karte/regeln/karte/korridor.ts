/** The tiles of a strip along a line, in the Web Mercator scheme. */

import { bogenmass } from '../../../kern/regeln/ortung/erde.ts';
import { hatPosition, type Position } from '../../../routen/regeln/routen/punkt.ts';
import { type Kachel, keyVon } from './quellen.ts';

/** The whole part is the tile, the fraction the place inside it. */
export interface Kachelort {
  readonly x: number;
  readonly y: number;
}

export interface Grenzen {
  readonly sued: number;
  readonly nord: number;
  readonly west: number;
  readonly ost: number;
}

/** Up to this zoom the strip takes one more tile on every side. */
export const PUFFER_BIS_ZOOM = 11;

const MAX_BREITE = 85.0511;
const ABBRUCH_BEI = 20_000;

export function kachelKomma(breite: number, laenge: number, z: number): Kachelort {
  const phi = bogenmass(Math.max(-MAX_BREITE, Math.min(MAX_BREITE, breite)));
  return {
    x: ((laenge + 180) / 360) * 2 ** z,
    y: ((1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2) * 2 ** z,
  };
}

export function kachelNr(breite: number, laenge: number, z: number): Kachelort {
  const { x, y } = kachelKomma(breite, laenge, z);
  return { x: Math.floor(x), y: Math.floor(y) };
}

/** Sorted by zoom, column and row. Counting stops as soon as there are more than `abbruchBei`. */
export function korridorKacheln(
  punkte: readonly Position[],
  zMin: number,
  zMax: number,
  abbruchBei?: number,
): { kacheln: Kachel[]; zuViele: boolean } {
  const gefunden = new Map<string, Kachel>();
  const zuViele = () => gefunden.size > (abbruchBei || ABBRUCH_BEI);
  for (let z = zMin; z <= zMax && !zuViele(); z++) {
    for (const ort of proben(punkte.filter(hatPosition), z)) {
      for (const kachel of band(ort, z)) gefunden.set(keyVon(kachel), kachel);
      if (zuViele()) break;
    }
  }
  const kacheln = [...gefunden.values()].sort((a, b) => a.z - b.z || a.x - b.x || a.y - b.y);
  return { kacheln, zuViele: zuViele() };
}

export function grenzen(punkte: readonly Position[]): Grenzen | null {
  return punkte.filter(hatPosition).reduce<Grenzen | null>(
    (bisher, { breite, laenge }) => ({
      sued: Math.min(breite, bisher?.sued ?? breite),
      nord: Math.max(breite, bisher?.nord ?? breite),
      west: Math.min(laenge, bisher?.west ?? laenge),
      ost: Math.max(laenge, bisher?.ost ?? laenge),
    }),
    null,
  );
}

export function aufDerKarte({ z, x, y }: Kachel): boolean {
  return Math.min(x, y) >= 0 && Math.max(x, y) < 2 ** z;
}

/** At least two samples for every tile that the line crosses. */
function* proben(punkte: readonly Position[], z: number): Generator<Kachelort> {
  let davor: Kachelort | null = null;
  for (const { breite, laenge } of punkte) {
    const ort = kachelKomma(breite, laenge, z);
    const von: Kachelort = davor ?? ort;
    const [dx, dy] = [ort.x - von.x, ort.y - von.y];
    const schritte = Math.max(1, Math.ceil(2 * Math.max(Math.abs(dx), Math.abs(dy))));
    for (let s = 1; s <= schritte; s++) {
      yield { x: von.x + (dx * s) / schritte, y: von.y + (dy * s) / schritte };
    }
    davor = ort;
  }
}

function band(ort: Kachelort, z: number): Kachel[] {
  const abstaende = z <= PUFFER_BIS_ZOOM ? [-1, 0, 1] : [0];
  const [x, y] = [Math.floor(ort.x), Math.floor(ort.y)];
  return abstaende
    .flatMap((dx) => abstaende.map((dy) => ({ z, x: x + dx, y: y + dy })))
    .filter(aufDerKarte);
}
