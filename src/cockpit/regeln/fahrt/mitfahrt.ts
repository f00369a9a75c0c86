import { type GpsPunkt, LUECKE_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';

/** Where something was seen, and when. */
export type Sichtung = Pick<GpsPunkt, 'breite' | 'laenge' | 'zeitMs'>;

/** The length of a ship, and what two receivers scatter. */
const NEBENEINANDER_M = 200;

/** The receiver of a phone that was left in the house seems to wander so far. */
const LIEGT_M = 100;

/** What devices with a network know of each other is never so old. Nobody rides beside a boat for so long. */
const GEMEINSAM_MS = 5 * MINUTE_MS;

/**
 * Whether a device goes along with a vehicle under way. It does if it has moved on for some minutes and was
 * beside the vehicle wherever that was seen meanwhile. A house by the water doesn't move, and who rides home
 * from the quay, or along the shore, is elsewhere when the vehicle is seen next. Nothing is said while that
 * may still come, nor while a device lies where the vehicle was. Of a vehicle that nobody has seen, whoever
 * moves tells where it is.
 */
export function faehrtMit(
  eigene: readonly Sichtung[],
  fahrzeug: readonly Sichtung[],
): boolean | null {
  const hier = eigene.at(-1);
  const gesehen = fahrzeug.at(-1);
  if (!hier) return null;
  if (!gesehen) return faehrt(eigene[0] ?? hier, hier);
  const stilleMs = hier.zeitMs - gesehen.zeitMs;
  // A vehicle may lie for a while after the tap, and then has to get a bit away.
  if (stilleMs > LUECKE_MS + GEMEINSAM_MS) return false;
  const dort = fahrzeug.map((eine) => {
    const ich = stelleUm(eigene, eine.zeitMs) ?? hier;
    return { ich, daneben: abstandM(ich, eine) <= NEBENEINANDER_M };
  });
  const [beginn] = dort.slice(dort.findLastIndex(({ daneben }) => !daneben) + 1);
  if (!beginn) return false;
  const ende = stilleMs >= GEMEINSAM_MS ? hier : (dort.at(-1)?.ich ?? hier);
  return ende.zeitMs - beginn.ich.zeitMs < GEMEINSAM_MS ? null : faehrt(beginn.ich, ende);
}

/** Where a vehicle was seen since its departure. A way that doesn't leave it may be that of a phone left there. */
export function gesehenSeit(abfahrt: Sichtung | null, weg: readonly Sichtung[]): Sichtung[] {
  const [start] = abfahrt ? [abfahrt] : weg;
  if (!start) return [];
  const fort = weg.findIndex((punkt) => abstandM(start, punkt) > LIEGT_M);
  return [start, ...(fort < 0 ? [] : weg.slice(fort))];
}

function faehrt(von: Sichtung, bis: Sichtung): true | null {
  return abstandM(von, bis) > NEBENEINANDER_M || null;
}

/** Between two fixes on the line between them, else where the first or the last one was. */
function stelleUm(eigene: readonly Sichtung[], zeitMs: number): Sichtung | undefined {
  const danach = eigene.findIndex((eine) => eine.zeitMs >= zeitMs);
  const [a, b] = [eigene[danach - 1], eigene[danach]];
  if (!a || !b) return b ?? eigene.at(-1);
  const teil = (zeitMs - a.zeitMs) / (b.zeitMs - a.zeitMs);
  const zwischen = (von: number, bis: number) => von + (bis - von) * teil;
  return { breite: zwischen(a.breite, b.breite), laenge: zwischen(a.laenge, b.laenge), zeitMs };
}

function abstandM(a: Sichtung, b: Sichtung): number {
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge);
}
