// What the user types for the account, checked before anything is sent.
import { alsText } from '../../kern/regeln/werte.ts';

/**
 * Counted in UTF-16 units as `length` gives them, while the upper limit counts bytes.
 */
export const MIN_PASSWORT = 10;
/** What the user types to confirm that everything is deleted, at the service too. */
export const LOESCH_WORT = 'LÖSCHEN';

/**
 * Measured after UTF-8 encoding, so umlauts weigh double: 100 times "ä" makes 200 bytes and
 * passes, 101 times is refused.
 */
const MAX_PASSWORT_BYTES = 200;
const MAX_EMAIL = 254;

/**
 * `ok` decides the shape: the checked value exists only after a success, the message for the user
 * only after a failure.
 */
type Pruefung<Wert> = ({ ok: true } & Wert) | { ok: false; fehler: string };

export function email(roh: unknown): Pruefung<{ email: string }> {
  const adresse = alsText(roh).toLowerCase();
  if (!adresse) return nein('Bitte die E-Mail-Adresse eintragen.');
  if (adresse.length > MAX_EMAIL || !/^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(adresse)) {
    return nein('Das ist keine gültige E-Mail-Adresse.');
  }
  return { ok: true, email: adresse };
}

/** Blanks belong to a password. */
export function passwort(roh: unknown): Pruefung<{ passwort: string }> {
  // Null and undefined become the empty text here; `String` alone would turn them into the words
  // "null" and "undefined".
  const wort = String(roh ?? '');
  if (!wort) return nein('Bitte ein Passwort eintragen.');
  if (wort.length < MIN_PASSWORT) {
    return nein(`Das Passwort ist zu kurz. Es braucht mindestens ${MIN_PASSWORT} Zeichen.`);
  }
  if (new TextEncoder().encode(wort).length > MAX_PASSWORT_BYTES) {
    return nein('Das Passwort ist zu lang.');
  }
  return { ok: true, passwort: wort };
}

export function code(roh: unknown): Pruefung<{ code: string }> {
  // Blanks inside go too, so "012 345" becomes "012345"; it stays a text, which keeps the leading
  // zero.
  const ziffern = alsText(roh).replace(/\s/g, '');
  if (!/^\d{6}$/.test(ziffern)) return nein('Der Code besteht aus sechs Ziffern.');
  return { ok: true, code: ziffern };
}

export function loeschWort(roh: unknown): Pruefung<object> {
  const wort = alsText(roh).toUpperCase();
  // Upper case comes first, so "löschen" and "loeschen" both pass.
  if (wort === LOESCH_WORT || wort === 'LOESCHEN') return { ok: true };
  return nein(`Zum Löschen bitte das Wort ${LOESCH_WORT} eintippen.`);
}

function nein(fehler: string): { ok: false; fehler: string } {
  return { ok: false, fehler };
}
