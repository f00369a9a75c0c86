import { gekuerzt, istTafel } from '../../../kern/regeln/werte.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { zahl } from './zahl.ts';

export type Position = { breite: number; laenge: number };

/** A position on a way; the name is there only when the file or a nearby mark gives one. */
export type Wegpunkt = Position & { name?: string };

/** A point of a measured way: `km` is its distance from the first point along the way. */
export type Routenpunkt = Wegpunkt & { km: number };

/** What a route file holds before its way is chosen, each list in file order. */
export type Geometrie = {
  name: string | null;
  route: Wegpunkt[];
  spur: Wegpunkt[];
  marken: Wegpunkt[];
};

const MAX_NAME = 80;

export function gueltig(breite: unknown, laenge: unknown): boolean {
  return imBereich(breite, 90) && imBereich(laenge, 180);
}

/** Whether a place, a fix or a point of an answer lies somewhere on earth. */
export function hatPosition<T>(ort: T): ort is T & Position {
  return istTafel(ort) && gueltig(ort['breite'], ort['laenge']);
}

/** Makes a point from coordinates as a file writes them; null when they are no position on earth. */
export function wegpunkt(breite: unknown, laenge: unknown, name = ''): Wegpunkt | null {
  const b = zahl(breite);
  const l = zahl(laenge);
  if (b === null || l === null || !gueltig(b, l)) return null;
  const position = { breite: runden(b, 6), laenge: runden(l, 6) };
  const kurz = gekuerzt(name.trim(), MAX_NAME);
  return kurz ? { ...position, name: kurz } : position;
}

function imBereich(wert: unknown, grenze: number): boolean {
  return typeof wert === 'number' && wert >= -grenze && wert <= grenze;
}
