import { notrufVergessen } from './notruf/pruefen.ts';
import { wiederfindenBannerWeg } from './wiederfinden/banner.ts';

/** Alarms belong to an account: without the sign-in nothing of them may stay in sight. */
export function alarmeVergessen(): void {
  notrufVergessen();
  wiederfindenBannerWeg();
}
