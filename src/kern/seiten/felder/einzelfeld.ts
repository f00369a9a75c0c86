import type { Feld, Feldtyp } from '../../regeln/feld.ts';
import { type Attribute, h } from '../h.ts';
import { beschreibung, fehlerAbsatz, hilfeAbsatz, type Meldung } from './bausteine.ts';

/** What is told in words, or is a file, has a line of its own; any other field may share it. */
const GANZE_ZEILE = new Set<Feldtyp>(['mehrzeilig', 'datei']);
const ERZAEHLT = /notiz|beschreibung|^text$/i;

/** A field with a single control, which takes the attributes that tie it to its label and texts. */
export function einzelfeld(
  feld: Feld,
  fehler: Meldung,
  steuerung: (attribute: Attribute) => HTMLElement,
  stand?: HTMLElement | false,
): HTMLElement {
  const id = `f-${feld.key}`;
  const hilfe = hilfeAbsatz(feld.hilfe, `${id}-h`);
  const einheit = feld.einheit
    ? h('span', { class: 'einheit', id: `${id}-einheit`, text: feld.einheit })
    : null;
  const meldung = fehlerAbsatz(fehler, `${id}-fehler`);
  const element = steuerung({
    id,
    name: feld.key,
    'aria-describedby': beschreibung(hilfe, einheit, meldung) || null,
    'aria-invalid': meldung && 'true',
  });
  const kurz = !GANZE_ZEILE.has(feld.typ) && !ERZAEHLT.test(feld.key);
  return h(
    'div',
    {
      class: ['feld', kurz && 'kurz', meldung && 'hat-fehler'].filter(Boolean).join(' '),
      'data-typ': feld.koordinate ?? feld.typ,
    },
    h('div', { class: 'feld-kopf' }, h('label', { for: id, text: feld.label }), hilfe),
    h('div', { class: 'eingabe' }, element, einheit),
    stand,
    meldung,
  );
}
