import { KR_STAMM } from '../../kern/seiten/krumen.ts';
import type { Krume } from '../../kern/seiten/rahmen.ts';
import { satzAdresse } from '../../kern/seiten/wegweiser.ts';

/** The start of the trail of every page of a vehicle and below it. */
export const WEG_FAHRZEUGE: readonly Krume[] = [...KR_STAMM, ['Fahrzeuge', '#/fahrzeuge']];

/** The start of the trail of the pages of vehicle kinds. */
export const ART_WEG: readonly Krume[] = [...KR_STAMM, ['Fahrzeugarten', '#/fahrzeugarten']];

export function fahrzeugAdresse(id: string, unterseite?: string): string {
  return satzAdresse('fahrzeug', id, unterseite);
}
