import { type GpsPunkt, tempoKmh, zuSchnell } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';

/** Where something was seen, and when. */
export type Sichtung = Pick<GpsPunkt, 'breite' | 'laenge' | 'zeitMs'>;

/** No receiver that lies in a house seems to be so far away for so long. */
const FORT_M = 200;
const FORT_MS = 5 * MINUTE_MS;
/** But it may begin with a wrong place. */
const ANLAUF_MS = 15_000;

/** The receiver of a phone that was left where the vehicle set off seems to wander so far. */
const LIEGT_M = 100;

/** The length of a ship, and what two receivers scatter. */
const NEBENEINANDER_M = 300;
/** The clocks of two devices differ by less. */
const UHREN_MS = MINUTE_MS;

/**
 * Whether a device goes along with a vehicle under way, and the way that both have gone. It does if it moves,
 * unless the vehicle was seen where it can't have been with it: of one that nobody sees, whoever moves tells
 * where it is. Nothing is said of a device that lies still.
 */
export function mitfahrt(
  eigene: readonly Sichtung[],
  fahrzeug: readonly Sichtung[],
  welt: string,
): { anBord: boolean | null; weg: readonly Sichtung[] } {
  const beginnMs = eigene[0]?.zeitMs ?? 0;
  const davor = fahrzeug.filter(({ zeitMs }) => zeitMs < beginnMs).slice(-1);
  const seither = fahrzeug.filter(({ zeitMs }) => zeitMs >= beginnMs);
  const fern = zuletztFern(eigene, [...davor, ...seither], welt);
  if (fern) return { anBord: false, weg: eigene.filter(({ zeitMs }) => zeitMs >= fern.zeitMs) };
  return { anBord: bewegtSich(eigene, beginnMs) || null, weg: [...davor, ...eigene] };
}

/** Whether it has left the place where it began. */
function bewegtSich(eigene: readonly Sichtung[], beginnMs: number): boolean {
  const beginn = eigene.filter(({ zeitMs }) => zeitMs - beginnMs < ANLAUF_MS);
  const dort = eigene.findLastIndex((ich) => beginn.some((eine) => abstandM(eine, ich) <= FORT_M));
  const [fort, hier] = [eigene[dort + 1], eigene.at(-1)];
  return !!fort && !!hier && hier.zeitMs - fort.zeitMs >= FORT_MS;
}

/** A single sighting may be wrong, and those at the first place may be of a phone that was left there. */
function zuletztFern(
  eigene: readonly Sichtung[],
  fahrzeug: readonly Sichtung[],
  welt: string,
): Sichtung | undefined {
  const gesehen = fahrzeug.filter(
    (dort, i, [start = dort]) => i === 0 || abstandM(start, dort) > LIEGT_M,
  );
  const fern = (dort: Sichtung) =>
    !eigene.some((ich) => nebeneinander(ich, dort)) &&
    eigene.some((ich) => unerreichbar(ich, dort, welt));
  return gesehen.findLast((dort, i) => fern(dort) && fern(gesehen[i + 1] ?? dort));
}

function nebeneinander(a: Sichtung, b: Sichtung): boolean {
  return Math.abs(a.zeitMs - b.zeitMs) <= UHREN_MS && abstandM(a, b) <= NEBENEINANDER_M;
}

function unerreichbar(a: Sichtung, b: Sichtung, welt: string): boolean {
  // A way has whole seconds.
  const dauerMs = Math.abs(a.zeitMs - b.zeitMs) + 1000;
  return zuSchnell(tempoKmh((abstandM(a, b) - NEBENEINANDER_M) / 1000, dauerMs), welt);
}

function abstandM(a: Sichtung, b: Sichtung): number {
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge);
}
