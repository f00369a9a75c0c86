import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { melden } from '../../kern/seiten/zustand.ts';
import { zeige, zeigeAnOrt } from '../../kern/seiten/zyklus.ts';
import { mitBetraegen } from './betraege.ts';

/** Tells how an action on the open page went, and draws the page again. */
export function meldenUndZeigen(ergebnis: Ergebnis, erfolg = ''): Promise<void> {
  const meldung = ergebnis.ok
    ? erfolg
    : (ergebnis.fehler['allgemein'] ?? 'Das hat nicht geklappt.');
  melden(meldung);
  return meldung ? zeige() : zeigeAnOrt();
}

export function ausblendknopf(
  ausgeblendet: boolean,
  klasse: string,
  setzen: (ausblenden: boolean) => Promise<Ergebnis>,
  meldungen?: { readonly aus: string; readonly ein: string },
): HTMLElement {
  return aktionsknopf(ausgeblendet ? 'Wieder einblenden' : 'Ausblenden', klasse, async () =>
    meldenUndZeigen(await setzen(!ausgeblendet), meldungen?.[ausgeblendet ? 'ein' : 'aus']),
  );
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
