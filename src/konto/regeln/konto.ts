/** The longest name of a device that the service takes. */
export const GERAET_NAME_MAX = 60;

export { KONTODIENST as STANDARD_DIENST } from '../../kern/regeln/programm/bau.ts';
export { dienstAdresse } from './dienstadresse.ts';
export { fehlerText, TEXT_APP_ZU_ALT } from './dienstfehler.ts';
export { code, email, LOESCH_WORT, loeschWort, MIN_PASSWORT, passwort } from './eingaben.ts';
export {
  LESEDIENST_VERSION,
  TEXT_ABGLEICH,
  TEXT_ABGLEICH_REGELN,
  TEXT_ABMELDEN,
  TEXT_DATEIEN,
  TEXT_DATEN,
  TEXT_LESEDIENST_KURZ,
  TEXT_LESEDIENST_ZUSTIMMUNG,
  TEXT_LESEN_HINWEIS,
  TEXT_LOKAL,
  TEXT_SICHERUNG,
} from './texte.ts';
