import { type GpsPunkt, tempoKmh, zuSchnell } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { GPS_FRISCH_MS } from '../../../kern/regeln/ortung/position.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';

/** Where something was seen, and when. */
export type Sichtung = Pick<GpsPunkt, 'breite' | 'laenge' | 'zeitMs'>;

/** No receiver that lies in a house seems to be so far away for so long. */
const FORT_M = 200;
const FORT_MS = 5 * MINUTE_MS;
/** But it may begin with a wrong place. */
const ANLAUF_MS = 15_000;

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
  // What was seen at the first place later may be a phone that was left there.
  const gesehen = fahrzeug.filter(
    (dort, i, [start = dort]) => i === 0 || abstandM(start, dort) > FORT_M,
  );
  const davor = gesehen.filter(({ zeitMs }) => zeitMs < beginnMs).slice(-1);
  const seither = gesehen.filter(({ zeitMs }) => zeitMs >= beginnMs);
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

/** A single sighting may be wrong: a phone that is taken up begins with a rough place, or an old one. */
function zuletztFern(
  eigene: readonly Sichtung[],
  gesehen: readonly Sichtung[],
  welt: string,
): Sichtung | undefined {
  // A way has whole seconds.
  const fern = (dort: Sichtung, spielMs = 1000) => {
    const danach = eigene.findLastIndex(({ zeitMs }) => zeitMs < dort.zeitMs) + 1;
    const umDieZeit = eigene.slice(Math.max(0, danach - 1), danach + 1);
    return (
      umDieZeit.some((ich) => unerreichbar(ich, dort, spielMs, welt)) &&
      !eigene.some((ich) => nebeneinander(ich, dort))
    );
  };
  return gesehen.findLast((dort, i) => {
    const naechste = gesehen[i + 1];
    return naechste ? fern(dort) && fern(naechste) : fern(dort, GPS_FRISCH_MS);
  });
}

function nebeneinander(a: Sichtung, b: Sichtung): boolean {
  return Math.abs(a.zeitMs - b.zeitMs) <= UHREN_MS && abstandM(a, b) <= NEBENEINANDER_M;
}

function unerreichbar(a: Sichtung, b: Sichtung, spielMs: number, welt: string): boolean {
  const dauerMs = Math.abs(a.zeitMs - b.zeitMs) + spielMs;
  return zuSchnell(tempoKmh((abstandM(a, b) - NEBENEINANDER_M) / 1000, dauerMs), welt);
}

function abstandM(a: Sichtung, b: Sichtung): number {
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge);
}
