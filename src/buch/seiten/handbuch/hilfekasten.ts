/*
 * Looks up the help that belongs to the current address and puts it as a folded box right after
 * the given heading. A page without help stays as it is, and an error in the lookup, the building
 * or the insertion is swallowed, because the page matters more than its help.
 */
import { absatz, klappe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { teileVon } from '../../../kern/seiten/wegweiser.ts';
import { hilfeFuer } from '../../regeln/handbuch/hilfen.ts';
import { ui } from '../../regeln/handbuch/ui.ts';
import { handbuchLink } from './link.ts';

/** What this page is for, folded away beside its heading. It never harms the page. */
export function hilfeKasten(ueberschrift: HTMLElement): void {
  try {
    const hilfe = hilfeFuer(teileVon(location.hash));
    if (hilfe) ueberschrift.after(kasten(hilfe));
  } catch {
    // The page stands without it.
  }
}

function kasten({ kapitel, nr, titel, text }: NonNullable<ReturnType<typeof hilfeFuer>>) {
  // No language is passed here or to the links, so the box stays German like the page around it.
  const { hilfeKopf, hilfeGanze, hilfeFaq } = ui();
  const element = klappe(
    hilfeKopf,
    absatz(text),
    h(
      'p',
      { class: 'knopfreihe' },
      verweis(`${hilfeGanze}: ${nr}. ${titel}`, kapitel),
      verweis(hilfeFaq, 'faq'),
    ),
  );
  element.classList.add('hilfe-kasten');
  return element;
}

function verweis(text: string, kapitel: string): HTMLElement {
  return h('a', { class: 'knopf leise klein', href: handbuchLink(kapitel), text });
}
