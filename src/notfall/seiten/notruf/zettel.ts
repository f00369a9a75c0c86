/** The script for a person over board: beside the search, and on each device that has heard of it. */
import { kontoFeld } from '../../../kern/seiten/felder/index.ts';
import { h, type Kind } from '../../../kern/seiten/h.ts';
import { position, zeitpunkt } from '../../regeln/mob/grundlage.ts';
import { notruf } from '../../regeln/mob/notruf.ts';
import * as Notfunk from '../../regeln/notfunk/index.ts';
import type { Notrufdaten } from '../../regeln/notruf.ts';
import {
  sprechzettelElement,
  telefonTeile,
  wahlreihe,
  wahltaste,
} from '../notfunk/sprechzettel.ts';

/** Kept while the page stands: a closed sheet opens again as it was. */
export interface Notrufwahl {
  revier?: 'binnen' | 'see';
  sprache: string;
  km: string;
}

interface Grundlage {
  /** As it is known by now: place and time may be corrected while somebody reads. */
  readonly alarm: () => Notrufdaten;
  readonly wahl: Notrufwahl;
  readonly kilometer: { readonly id: string; readonly label: string };
  /** What stands between the lines and the telephone numbers. */
  readonly danach?: (aufSee: boolean) => Kind;
}

export function notrufzettel({ alarm, wahl, kilometer, danach }: Grundlage) {
  wahl.revier ??= Notfunk.revierVorschlag({ ...alarm() });
  const element = h('div', { class: 'notfunk' });
  const [stelle, zeit] = [h('p', { class: 'notruf-stelle' }), h('p')];
  const zettel = h('div');
  let gezeigt = '';
  zeichnen();
  return { element, folgen };

  /** Whoever reads aloud has the lines redrawn under his eyes only when they would lead astray. */
  function folgen(): void {
    if (ortstext() !== gezeigt) ortNeu();
  }

  function ortstext(): string {
    const { ms, breite, laenge, genauigkeit } = alarm();
    return JSON.stringify([ms, breite, laenge, genauigkeit]);
  }

  function zeichnen(): void {
    ortNeu();
    element.replaceChildren(h('div', null, teile()));
  }

  function ortNeu(): void {
    gezeigt = ortstext();
    const { ms } = alarm();
    const ungenau = Notfunk.ungenauigkeit(alarm());
    const zeilen = [...position(alarm()).split('  '), ungenau && `± ${ungenau}`];
    stelle.replaceChildren(
      'Position:',
      ...zeilen.flatMap((text) => (text ? [h('strong', { text })] : [])),
    );
    zeit.replaceChildren('Zeit: ', ms ? h('strong', { text: zeitpunkt(ms) }) : '–');
    zettelNeu();
  }

  function zettelNeu(): void {
    const { revier, sprache, km } = wahl;
    const angaben = { ...alarm(), start: alarm(), revier, sprache, stromkilometer: km.trim() };
    zettel.replaceChildren(sprechzettelElement(notruf(angaben)));
  }

  function teile(): Kind[] {
    const aufSee = wahl.revier === 'see';
    return [
      wahlreihe('Revier und Sprache', [
        taste('See', aufSee, { revier: 'see' }),
        taste('Binnen', !aufSee, { revier: 'binnen' }),
        Notfunk.SPRACHEN.map(({ id, name }) => taste(name, wahl.sprache === id, { sprache: id })),
      ]),
      stelle,
      zeit,
      !aufSee && kilometerfeld(),
      zettel,
      danach?.(aufSee),
      aufSee && telefonTeile(),
    ];
  }

  function taste(text: string, gewaehlt: boolean, aenderung: Partial<Notrufwahl>): HTMLElement {
    return wahltaste(text, gewaehlt, () => {
      Object.assign(wahl, aenderung);
      zeichnen();
    });
  }

  function kilometerfeld(): HTMLElement {
    const { id, label } = kilometer;
    const { eingabe, feld } = kontoFeld(id, label, 'text', wahl.km, { inputmode: 'decimal' });
    eingabe.addEventListener('input', () => {
      wahl.km = eingabe.value;
      zettelNeu();
    });
    return feld;
  }
}
