/**
 * A contract with all data that is stored anywhere and with the watch of the Android shell, which
 * makes the same key and the same blocks by itself. None of these texts may ever change.
 */

/** Before the context, as the salt of the keyword's key. */
export const SALZ = 'drovalin-geheim-v1|';

/** What the check mark of a key is computed from. */
export const PRUEFZEICHEN_TEXT = 'drovalin-pruefzeichen-v1';

/** Sealed by the first device with a keyword; who can open it has the same keyword. */
export const PRUEFTEXT = 'Drovalin: Das Schlüsselwort passt.';

/** Before the account's e-mail address, the context of the key that seals the lending key. */
export const LEIH_KONTEXT = 'leihschluessel|';
