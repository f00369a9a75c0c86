import { anfaengeVon } from './dokumente.ts';
import type { Tabelle } from './tabellen.ts';

/** How the settings documents begin that travel between a user's devices. */
export const EINSTELLUNG_ANFAENGE: readonly string[] = Object.freeze(anfaengeVon('geraete'));

/** The settings documents that travel between a user's devices; all others stay where they are. */
export const EINSTELLUNG_ID = new RegExp(`^(?:${EINSTELLUNG_ANFAENGE.join('|')})`);

/** The documents that travel entry by entry. */
const DOKUMENT_IN_TEILEN = new RegExp(`^(?:${anfaengeVon('teile').join('|')})`);

/** What the cockpit records of an activity. It travels by itself, as one package. */
export const GPS_DOKUMENT = new RegExp(`^(?:${anfaengeVon('spuren').join('|')})`);

/** The stores with numbered entries, and the field that names the object of an entry. */
export const NUMMERN_TABELLEN = Object.freeze({
  verlaeufe: 'objektId',
  eintraege: 'fahrzeugId',
  komponenteneintraege: 'komponenteId',
  zaehlerstaende: 'zaehlerId',
} as const satisfies { readonly [T in Tabelle]?: string });

/** Whether a write of this record is news for the user's other devices. */
export function zaehltAlsAenderung(tabelle: Tabelle, id: unknown): boolean {
  if (tabelle === 'datenraeume') return false;
  if (tabelle !== 'einstellungen') return true;
  return EINSTELLUNG_ID.test(String(id)) || DOKUMENT_IN_TEILEN.test(String(id));
}
