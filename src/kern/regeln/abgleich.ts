import type { Tabelle } from './tabellen.ts';

/** The settings documents that travel between a user's devices; all others stay where they are. */
export const EINSTELLUNG_ID =
  /^(?:(?:wechselpunkte-|tagroute-|wechsel-|wache-|kreuzen-|fahrtart-|kartenwahl)|wortpruefung$)/;

/** Whether a write of this record is news for the user's other devices. */
export function zaehltAlsAenderung(tabelle: Tabelle, id: unknown): boolean {
  if (tabelle === 'datenraeume') return false;
  return tabelle !== 'einstellungen' || EINSTELLUNG_ID.test(String(id));
}
