import { istZahl } from '../zahl.ts';

/** A position of this device in degrees, metres, metres per second and milliseconds since 1970. */
export interface GpsFix {
  readonly breite: number;
  readonly laenge: number;
  readonly genauigkeit: number | null;
  readonly zeitMs: number;
  readonly geschwindigkeit: number | null;
  /** Over ground, from north. */
  readonly kurs: number | null;
}

type Ungeprueft = { readonly [K in keyof GpsFix]?: unknown };

export const GPS_FRISCH_MS = 120_000;
export const KURS_FRISCH_MS = 30_000;
/** The clocks of receiver and device never quite agree. */
const VORLAUF_MS = 5000;
/** A receiver that stands gives no usable course. */
export const KURS_MIN_MS = 0.5;

/** The fix while it is fresh enough to be the position of an entry. */
export function gpsFrisch<F extends Ungeprueft>(
  fix: F | null | undefined,
  jetztMs: number,
): F | null {
  if (!fix || !istZahl(fix.breite) || !istZahl(fix.laenge)) return null;
  return juengerAls(GPS_FRISCH_MS, fix, jetztMs) ? fix : null;
}

/** The course over ground in whole degrees, 0 to 359, while the vehicle moves. */
export function kursGrad(fix: Ungeprueft | null | undefined, jetztMs: number): number | null {
  if (!fix || !istZahl(fix.kurs) || fix.kurs < 0 || fix.kurs > 360) return null;
  if (!istZahl(fix.geschwindigkeit) || fix.geschwindigkeit < KURS_MIN_MS) return null;
  return juengerAls(KURS_FRISCH_MS, fix, jetztMs) ? Math.round(fix.kurs) % 360 : null;
}

function juengerAls(ms: number, { zeitMs }: Ungeprueft, jetztMs: number): boolean {
  return istZahl(zeitMs) && jetztMs - zeitMs <= ms && jetztMs - zeitMs >= -VORLAUF_MS;
}
