/*
 * Judges from its cases how far a vehicle can be used, and how urgent a single case is. Only open
 * cases count; missing values are treated as not open.
 */
import type { Vorgangswerte } from './vorgang.ts';

/** How fit for use a vehicle is. */
export type Einsatz = 'nicht' | 'bedingt' | 'ok';

type Werte = Partial<Vorgangswerte> | null | undefined;

export function istOffen(werte: Werte): boolean {
  return werte?.status === 'offen';
}

export function istOffeneStoerung(werte: Werte): boolean {
  return istOffen(werte) && werte?.art === 'stoerung';
}

/** Whether a case restricts its vehicle. */
export function bremst(werte: Werte): boolean {
  return istOffen(werte) && (werte?.auswirkung === 'nicht' || werte?.auswirkung === 'bedingt');
}

export function einsatz(wertListe?: readonly Werte[] | null): Einsatz {
  const bremsende = (wertListe ?? []).filter(bremst);
  if (bremsende.length === 0) return 'ok';
  // The worst case decides: a single "nicht" outweighs any number of "bedingt".
  return bremsende.some((werte) => werte?.auswirkung === 'nicht') ? 'nicht' : 'bedingt';
}

/** The higher, the earlier in a list. */
export function rang(werte: Werte): number {
  if (!istOffen(werte)) return 0;
  // An open case that restricts nothing still gets 2, ahead of the 0 for those not open.
  return { nicht: 4, bedingt: 3, ok: 2 }[einsatz([werte])];
}

export function ueberfaellig(werte: Werte, heute?: string | null): boolean {
  const bis = werte?.reparierenBis;
  // The last day itself is not yet overdue.
  return istOffen(werte) && !!bis && !!heute && bis < heute;
}
