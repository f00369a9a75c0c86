import type { Absage } from '../../kern/regeln/ergebnis.ts';
import { h } from '../../kern/seiten/h.ts';
import { melden } from '../../kern/seiten/zustand.ts';

/**
 * Puts the messages of a refusal beside what they are about. `allgemein` names the place for those
 * that belong to no field of the form.
 */
export function kontoFehlerZeigen(
  felder: Readonly<Record<string, { readonly tel: HTMLElement }>>,
  { fehler }: Absage,
): void {
  for (const { tel } of Object.values(felder)) tel.textContent = '';
  for (const [name, text] of Object.entries(fehler)) {
    const tel = (felder[name] ?? felder['allgemein'])?.tel;
    if (tel) tel.textContent = `${tel.textContent} ${text}`.trim();
  }
}

/** For a button: where its failure is told. */
export function fehlerzeile(): HTMLElement {
  return h('p', { class: 'fehler', role: 'alert' });
}

/** Whoever has left the page is not called back to it by a late answer. */
export function abgelaufenMelden(von: Node, text: string): void {
  if (!von.isConnected) return;
  melden(text, { gelungen: false });
  location.hash = '#/konto';
}
