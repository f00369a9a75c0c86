/*
 * Reads the year of a cost page from the address and builds the bar that leads one year back or
 * forward.
 */
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import { hashParam } from '../../../kern/seiten/wegweiser.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import { jahrGueltig } from '../../regeln/kalender.ts';

/** The year that the address names, otherwise the current one. */
export function kostenJahrWahl(): number {
  // parseInt reads leading digits, so "2024abc" gives 2024; text without them gives NaN, which
  // jahrGueltig has to refuse for the fallback to work.
  const jahr = Number.parseInt(hashParam('jahr'), 10);
  return jahrGueltig(jahr) ? jahr : daten().jahrVon();
}

export function kostenJahrLeiste(basis: string, jahr: number): HTMLElement {
  return h(
    'nav',
    { class: 'jahrleiste', 'aria-label': 'Jahr' },
    verweis(`◀ ${jahr - 1}`, `${basis}?jahr=${jahr - 1}`, 'knopf leise klein'),
    h('strong', { text: `Jahr ${jahr}` }),
    verweis(`${jahr + 1} ▶`, `${basis}?jahr=${jahr + 1}`, 'knopf leise klein'),
  );
}
