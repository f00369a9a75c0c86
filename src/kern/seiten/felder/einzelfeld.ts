import type { Feld, Feldtyp } from '../../regeln/feld.ts';
import { type Attribute, h } from '../h.ts';
import { beschreibung, fehlerAbsatz, hilfeAbsatz, type Meldung } from './bausteine.ts';

/** These need a line of their own, as do remarks and whatever takes long to explain. */
const GANZE_ZEILE = new Set<Feldtyp>(['mehrzeilig', 'datei']);
const BEMERKUNG = /notiz|beschreibung|^text$/i;
const KURZE_HILFE = 110;
const EINHEIT = /einheit$/i;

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
  const kurz = teiltZeile(feld);
  return h(
    'div',
    {
      class: ['feld', kurz && 'kurz', meldung && 'hat-fehler'].filter(Boolean).join(' '),
      'data-typ': kurz && (feld.koordinate ?? (EINHEIT.test(feld.key) ? 'einheit' : feld.typ)),
    },
    h('div', { class: 'feld-kopf' }, h('label', { for: id, text: feld.label }), hilfe),
    h('div', { class: 'eingabe' }, element, einheit),
    stand,
    meldung,
  );
}

function teiltZeile({ typ, key, koordinate, hilfe = '' }: Feld): boolean {
  if (koordinate) return true;
  return !GANZE_ZEILE.has(typ) && !BEMERKUNG.test(key) && hilfe.length <= KURZE_HILFE;
}
