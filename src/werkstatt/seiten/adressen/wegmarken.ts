import { KR_STAMM } from '../../../kern/seiten/krumen.ts';
import type { Krume } from '../../../kern/seiten/rahmen.ts';
import { enc } from '../../../kern/seiten/wegweiser.ts';

/** The start of the trail of the address pages. */
export const KR_ADRESSEN = KR_STAMM;

export const UNTER_ADRESSEN: readonly Krume[] = [...KR_ADRESSEN, ['Adressen', '#/adressen']];

export function adresseHash(id: string): string {
  return `#/adresse/${enc(id)}`;
}
