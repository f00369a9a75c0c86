/** The heartbeat of a watch. It also goes on where no fix comes any more. */
import * as Huelle from '../../../kern/daten/huelle/index.ts';
import { lebenszeichenVergessen } from './lebenszeichen.ts';
import { wacheNativStoppen } from './nativ.ts';

const TAKT_MS = 30_000;

let timer: ReturnType<typeof setInterval> | null = null;

export function wacheTaktStarten(takt: () => void): void {
  if (Huelle.istHuelle()) Huelle.wachHalten(true);
  timer ??= setInterval(takt, TAKT_MS);
  takt();
}

export function wacheTaktStoppen(): void {
  if (Huelle.istHuelle()) Huelle.wachHalten(false);
  wacheNativStoppen();
  if (timer) clearInterval(timer);
  timer = null;
  lebenszeichenVergessen();
}
