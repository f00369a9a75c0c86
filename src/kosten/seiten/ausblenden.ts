import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { zeigeAnOrt } from '../../kern/seiten/zyklus.ts';
import { meldeknopf } from '../../komponenten/seiten/meldeknopf.ts';
import { mitBetraegen } from './betraege.ts';

type Setzen = (ausblenden: boolean) => Promise<Ergebnis>;

/** Hides or shows again; the page says on top what that means. */
export function ausblendknopf(
  ausgeblendet: boolean,
  klasse: string,
  setzen: Setzen,
  meldungen: { readonly aus: string; readonly ein: string },
): HTMLElement {
  return meldeknopf(aufschrift(ausgeblendet), klasse, {
    tun: () => setzen(!ausgeblendet),
    meldung: () => meldungen[ausgeblendet ? 'ein' : 'aus'],
  });
}

/** The same in a long list, which keeps its place: the line itself shows what happened. */
export function listenknopf(ausgeblendet: boolean, setzen: Setzen): HTMLElement {
  const knopf = aktionsknopf(aufschrift(ausgeblendet), 'knopf leise klein', async () => {
    await setzen(!ausgeblendet);
    if (knopf.isConnected) await zeigeAnOrt();
  });
  return knopf;
}

/** Lines that are hidden and shown again where they stand. */
export function schaltliste(
  zeilen: readonly { text: string; ausgeblendet: boolean; knopf: Kind }[],
): HTMLElement {
  return h(
    'ul',
    { class: 'eintraege schaltliste' },
    zeilen.map(({ text, ausgeblendet, knopf }) =>
      h(
        'li',
        { class: ausgeblendet && 'ausgeblendet' },
        h('span', { class: 'text' }, mitBetraegen(text), ausgeblendet && ' – ausgeblendet'),
        ' ',
        knopf,
      ),
    ),
  );
}

function aufschrift(ausgeblendet: boolean): string {
  return ausgeblendet ? 'Wieder einblenden' : 'Ausblenden';
}
