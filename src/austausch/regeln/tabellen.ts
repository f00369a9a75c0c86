/** The vocabulary that the import and the export of tables share. */
import type { Feld } from '../../kern/regeln/feld.ts';

export function zelleLeer(zelle: unknown): boolean {
  return String(zelle ?? '').trim() === '';
}

/** The heading of a field's column, such as Länge (m). */
export function feldLabel({ label, einheit }: Feld): string {
  return einheit ? `${label} (${einheit})` : label;
}
