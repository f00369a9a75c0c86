import { tippSchreibt } from '../ablauf/doppeltipp.ts';
import { fehlerDahinter, schreibfehler } from '../ablauf/fehlerseite.ts';

/**
 * Runs what a button does, unless it is still doing it: a double tap writes once. The button shows
 * that it is busy and is free again afterwards, except when the task left for another address:
 * until that page is there, a further tap would write once more. A failure ends on the error page,
 * but a full device leaves the page as it is.
 */
export async function nurEinmal(
  knopf: HTMLElement,
  aufgabe: () => Promise<unknown>,
): Promise<void> {
  if (knopf.hasAttribute('aria-busy')) return;
  tippSchreibt();
  const adresse = location.hash;
  // Not `disabled`: the button would lose the focus.
  for (const merkmal of ['aria-busy', 'aria-disabled']) knopf.setAttribute(merkmal, 'true');
  try {
    await aufgabe();
  } catch (fehler) {
    if (knopf.isConnected) schreibfehler(fehler);
    else fehlerDahinter(fehler);
  }
  if (location.hash !== adresse) return;
  for (const merkmal of ['aria-busy', 'aria-disabled']) knopf.removeAttribute(merkmal);
}
