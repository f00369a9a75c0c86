/** A list whose lines are hidden and shown again where they stand. */

import { zeigeAnOrt } from './ablauf/zyklus.ts';
import { aktionsknopf } from './aktionsknopf.ts';
import { listenklasse } from './bloecke.ts';
import { h, type Kind } from './h.ts';

export function schaltliste(zeilen: readonly HTMLElement[]): HTMLElement {
  return h('ul', { class: listenklasse('eintraege schaltliste', zeilen.length) }, zeilen);
}

export function schaltzeile(text: Kind, ausgeblendet: boolean, ...knoepfe: Kind[]): HTMLElement {
  const marke = ausgeblendet && ' – ausgeblendet';
  return h(
    'li',
    { class: ausgeblendet && 'ausgeblendet' },
    h('span', null, text, marke),
    ' ',
    knoepfe,
  );
}

export function ausblendschalter(
  ausgeblendet: boolean,
  setzen: (ausblenden: boolean) => Promise<unknown>,
): HTMLElement {
  return listenknopf(ausblendText(ausgeblendet), () => setzen(!ausgeblendet));
}

/** The rebuilt page shows what came of it, at the place where the user was. */
export function listenknopf(text: string, tun: () => Promise<unknown>): HTMLElement {
  const knopf = aktionsknopf(text, 'knopf leise klein', async () => {
    await tun();
    if (knopf.isConnected) await zeigeAnOrt();
  });
  return knopf;
}

export function ausblendText(ausgeblendet: boolean): string {
  return ausgeblendet ? 'Wieder einblenden' : 'Ausblenden';
}
