import type { Wahl } from '../../kern/regeln/feld.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { wegZumFehlenden } from '../../kern/seiten/verweis.ts';
import { fuehrtHin } from '../../kern/seiten/wegweiser.ts';

/** Something that must be there before a form is of use, and the way to get it. */
export type Voraussetzung = readonly [satz: string, aktion: Kind];

/** Nothing when all is there. */
export function esFehlt(...liste: (Voraussetzung | false)[]): HTMLElement | null {
  const offene = liste.filter((eine) => eine !== false);
  const zeilen = offene.map(([satz, aktion]) => [absatz(satz), knopfreihe(aktion)]);
  return offene.length > 0 ? h('div', { class: 'leer' }, zeilen) : null;
}

export function keinFahrzeug(): Voraussetzung {
  return ['Es gibt noch kein Fahrzeug. ', wegZumFehlenden('Fahrzeug anlegen', '#/neu')];
}

export function keinePerson(satz = 'Es gibt noch keine Person. '): Voraussetzung {
  return [satz, wegZumFehlenden('Person anlegen', '#/personen/neu')];
}

/** Where there is one choice only, it is made for the user. */
export function einzige(optionen: readonly Wahl[]): string {
  return optionen.length === 1 ? (optionen[0]?.wert ?? '') : '';
}

/** A name inside a sentence that leads to its page; plain text where there is no such page. */
export function link(text: string, href: string): Kind {
  return fuehrtHin(href) ? h('a', { href, text }) : text;
}

export function verbunden(glieder: readonly Kind[], trenner: string): Kind[] {
  return glieder.flatMap((glied, i) => (i > 0 ? [trenner, glied] : [glied]));
}

export function fett(text: string): HTMLElement {
  return h('strong', { text });
}

/** Who held something from when on, in the order of time. */
export function abfolge(zeilen: readonly Kind[]): HTMLElement {
  const glieder = zeilen.filter(Boolean).map((zeile) => h('li', null, zeile));
  return h('ol', { class: 'abfolge' }, glieder);
}
