import type { Absage } from '../../kern/regeln/ergebnis.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { geheZu } from '../../kern/seiten/formular/index.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { melden } from '../../kern/seiten/zustand.ts';

const SEITE = '#/konto';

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

/** Whoever has left the page is not called back to it by a late answer. */
export async function abgelaufenMelden(von: Node, text: string): Promise<void> {
  if (!von.isConnected) return;
  melden(text, { gelungen: false });
  await geheZu(SEITE);
}

/**
 * Builds the account page anew after something has changed, also one that was left and opened again
 * meanwhile. On any other page the text stands at the bottom.
 */
export async function kontoNeu(text: string, art?: { gelungen: boolean }): Promise<void> {
  if (!aufKontoseite()) return kurzMeldung(text);
  melden(text, art);
  await zeige();
}

export function aufKontoseite(): boolean {
  return location.hash.startsWith(SEITE);
}
