/*
 * Puts the activity, linked by its id, between the fixed first crumbs and those of the caller.
 */
import { aktivitaetAdresse, KR_AKTIVITAETEN } from '../../aktivitaeten/seiten/krumen.ts';
import { type Krume, krumen } from '../../kern/seiten/rahmen.ts';

export function kartenKrumen(
  { id, name }: { readonly id: string; readonly name: string },
  ...weiter: Krume[]
): HTMLElement {
  return krumen([...KR_AKTIVITAETEN, [name, aktivitaetAdresse(id)], ...weiter]);
}
