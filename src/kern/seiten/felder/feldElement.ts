import { type Feld, type Option, optWert } from '../../regeln/feld.ts';
import { alsListe } from '../../regeln/werte.ts';
import { inTausendergruppen, mitKomma } from '../../regeln/zahl.ts';
import { type Attribute, h } from '../h.ts';
import { type Aenderung, auswahlliste, type Meldung } from './bausteine.ts';
import { dateifeld, kamerafeld } from './dateifeld.ts';
import { einzelfeld } from './einzelfeld.ts';
import { baumfeld, mehrfachfeld, wahlfeld } from './wahlgruppe.ts';

/** The control of one field with its current value and message, drawn from its descriptor. */
export function feldElement(
  feld: Feld,
  wert: unknown,
  fehler?: Meldung,
  aenderung?: Aenderung,
): HTMLElement {
  switch (feld.typ) {
    case 'auswahl':
      return feld.darstellung === 'wahl'
        ? wahlfeld(feld, text(wert), fehler, aenderung)
        : einzelfeld(feld, fehler, (attribute) => liste(feld, text(wert), attribute, aenderung));
    case 'mehrfach':
    case 'fahrzeuge':
      return mehrfachfeld(feld, alsListe(wert), fehler, aenderung);
    case 'baum':
      return baumfeld(feld, alsListe(wert), fehler, aenderung);
    case 'datei':
      return feld.kamera
        ? kamerafeld(feld, wert, fehler, aenderung)
        : dateifeld(feld, wert, fehler, aenderung);
    default:
      return einzelfeld(feld, fehler, (attribute) =>
        eingabe(
          feld,
          feld.typ === 'zahl'
            ? zahltext(wert, MIT_DREI_STELLEN.test(feld.einheit ?? ''))
            : text(wert),
          {
            ...attribute,
            oninput: aenderung,
          },
        ),
      );
  }
}

function liste(feld: Feld, wert: string, attribute: Attribute, onchange?: Aenderung) {
  const leer = feld.leerText ?? '– bitte wählen –';
  const optionen = mitBisheriger(feld.optionen ?? [], wert);
  return auswahlliste({ ...attribute, 'aria-label': feld.ansage, onchange }, optionen, wert, leer);
}

/**
 * A stored choice that is no longer offered stays chosen: the list would otherwise show nothing,
 * and the next save would clear it without a word. A choice may be an identifier, which says nothing
 * to anybody.
 */
function mitBisheriger(optionen: readonly Option[], wert: string): readonly Option[] {
  if (wert === '' || optionen.some((option) => optWert(option) === wert)) return optionen;
  const lesbar = optionen.some((option) => typeof option === 'string');
  const label = `${lesbar ? wert : 'Bisherige Wahl'} (nicht mehr in der Liste)`;
  return [...optionen, { wert, label }];
}

function eingabe(feld: Feld, wert: string, attribute: Attribute): HTMLElement {
  switch (feld.typ) {
    case 'datum':
      return h('input', { ...attribute, type: 'date', max: feld.spaetestens, value: wert });
    case 'zeit':
      return h('input', { ...attribute, type: 'time', value: wert });
    case 'mehrzeilig':
      return h('textarea', {
        ...attribute,
        rows: 4,
        maxlength: feld.maxLaenge,
        autocapitalize: 'sentences',
        value: wert,
      });
    case 'zahl':
      return zeile(attribute, wert, { inputmode: 'decimal' });
    case 'ganzzahl':
      return zeile(attribute, wert, { inputmode: 'numeric' });
    default:
      return zeile(attribute, wert, {
        autocapitalize: feld.typ === 'text' && 'sentences',
        'aria-label': feld.ansage,
      });
  }
}

function zeile(attribute: Attribute, value: string, mehr: Attribute): HTMLInputElement {
  return h('input', { ...attribute, type: 'text', autocomplete: 'off', ...mehr, value });
}

/** The value as it stands: what the user typed keeps its blanks through a redraw. */
function text(wert: unknown): string {
  return wert === null || wert === undefined ? '' : String(wert);
}

/** Metres, tonnes and the price of a litre: 4.500 is understood as four and a half of them, and reads so. */
const MIT_DREI_STELLEN = /^(?:m|t|€\/.+)$/;

/** A stored number with its comma; the thousands points that a user typed stay what they are. */
function zahltext(wert: unknown, mitDreiStellen: boolean): string {
  const getippt = text(wert);
  const gruppen = !mitDreiStellen && inTausendergruppen(wert);
  return getippt.includes(',') || gruppen ? getippt : mitKomma(getippt);
}
