/** What the user types to confirm that everything is deleted, at the service too. */
export const LOESCH_WORT = 'LÖSCHEN';

export { KONTODIENST as STANDARD_DIENST } from '../../kern/regeln/programm/bau.ts';
export { dienstAdresse } from './dienstadresse.ts';
export { fehlerText, TEXT_APP_ZU_ALT } from './dienstfehler.ts';
