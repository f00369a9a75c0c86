/*
 * Turns a prepared call and a set of choices into elements for the screen. Nothing here keeps
 * state: a click only runs the callback it was given, and the caller has to draw the row again
 * before another button shows as pressed.
 */
import { hilfe, klappe, warnzeile } from '../../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { TELEFON_SEE } from '../../regeln/mob/grundlage.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';

/** The script of a call, as somebody reads it aloud. */
export function sprechzettelElement(zettel: Notfunk.Sprechzettel, ...danach: Kind[]): HTMLElement {
  // When the position changes, the page replaces only the part from zeilenElemente, so the
  // foldable table stays open and the elements in danach, placed last, keep their place.
  return h(
    'section',
    { class: 'notfunk-zettel', 'aria-label': zettel.titel },
    h('h2', { text: zettel.titel }),
    h(
      'ol',
      { class: 'notfunk-schritte' },
      zettel.schritte.map((text) => h('li', { text })),
    ),
    zettel.hinweise.map((text) => warnzeile('warnung', text)),
    Notfunk.zeilenElemente(h, zettel),
    h(
      'dl',
      { class: 'notfunk-buchstabiert' },
      zettel.buchstabiert.map(([name, buchstaben]) => [
        h('dt', { text: name }),
        h('dd', { text: buchstaben }),
      ]),
    ),
    klappe(
      'Buchstabiertafel',
      h(
        'ul',
        { class: 'notfunk-tafel' },
        zettel.tafel.map((text) => h('li', { text })),
      ),
    ),
    danach,
  );
}

/** The user places the call himself. */
export function telefonTeile(): Kind[] {
  return [
    h('h2', { text: 'Mit dem Telefon (du tippst selbst)' }),
    TELEFON_SEE.map(([nummer, text, hinweis]) => [
      h('a', { class: 'knopf gefahr', href: `tel:${nummer}`, text }),
      hilfe(hinweis),
    ]),
  ];
}

/** Choices side by side; the chosen one shows as pressed. */
export function wahlreihe(name: string, tasten: Kind[], klasse = 'notfunk-reihe'): HTMLElement {
  // A given klasse replaces the default one and is not added to it.
  return h('div', { class: klasse, role: 'group', 'aria-label': name }, tasten);
}

export function wahltaste(inhalt: Kind, gewaehlt: boolean, onclick: () => void): HTMLElement {
  // An unpressed toggle needs the word "false" in aria-pressed; without the attribute it would be
  // announced as a plain button.
  return h(
    'button',
    { type: 'button', class: 'knopf leise', 'aria-pressed': String(gewaehlt), onclick },
    inhalt,
  );
}
