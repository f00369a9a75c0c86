/** What an entry may take from the latest fix. No entry ever waits for a better one. */

export const GPS_FRISCH_MS = 120_000;
export const KURS_FRISCH_MS = 30_000;

/** Metres per second, just under a knot. A receiver at rest gives no usable course. */
export const KURS_MIN_MS = 0.5;

/** The clock of the receiver may be a little ahead of that of the device. */
const VORLAUF_MS = 5_000;

interface Fix {
  readonly breite?: number | null;
  readonly laenge?: number | null;
  readonly zeitMs?: number | null;
  readonly geschwindigkeit?: number | null;
  readonly kurs?: number | null;
}

export function gpsFrisch<F extends Fix>(fix: F | null | undefined, jetztMs: number): F | null {
  const hatPosition = typeof fix?.breite === 'number' && typeof fix.laenge === 'number';
  return hatPosition && hoechstensAlt(fix, jetztMs, GPS_FRISCH_MS) ? fix : null;
}

/** The course over ground in whole degrees from 0 to 359. */
export function kursGrad(fix: Fix | null | undefined, jetztMs: number): number | null {
  if (!fix || !hoechstensAlt(fix, jetztMs, KURS_FRISCH_MS)) return null;
  const { kurs, geschwindigkeit } = fix;
  const inFahrt = Number.isFinite(geschwindigkeit) && Number(geschwindigkeit) >= KURS_MIN_MS;
  const gueltig = typeof kurs === 'number' && kurs >= 0 && kurs <= 360;
  return inFahrt && gueltig ? Math.round(kurs) % 360 : null;
}

export function kursText(grad: number): string {
  return `${String(grad).padStart(3, '0')}°`;
}

function hoechstensAlt({ zeitMs }: Fix, jetztMs: number, grenzeMs: number): boolean {
  if (typeof zeitMs !== 'number') return false;
  return jetztMs - zeitMs <= grenzeMs && jetztMs - zeitMs >= -VORLAUF_MS;
}
