/** Of what nobody has seen only the longest way that it allows is known. */

/** In metres per second, a little above what such boats reach: 25, 10, 15 and 50 knots. */
const SCHNELLSTE: Readonly<Record<string, number>> = { segelboot: 13, paddelboot: 5, hausboot: 8 };
const SCHNELLSTES = 26;
/** In metres per second squared, as a fast boat that is stopped at once. */
const AENDERUNG = 3;

/**
 * How many metres a boat may have gone between two moments. Its speed at one of them tells much of the
 * next seconds, and nothing of the minutes after.
 */
export function hoechstensGefahren(
  ms: number,
  geschwindigkeit: number | null | undefined,
  art?: string | null,
): number {
  const sekunden = Math.abs(ms) / 1000;
  const schnellstes = SCHNELLSTE[art?.split('-')[0] ?? ''] ?? SCHNELLSTES;
  const tempo = geschwindigkeit ?? schnellstes;
  return sekunden * Math.min(tempo + (AENDERUNG / 2) * sekunden, Math.max(schnellstes, tempo));
}
