/*
 * Checks the two things a user enters to reach a research service directly, its address and its
 * password. Each check gives back either the value to use or a German message about the first
 * thing wrong with it.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import { basisadresse } from '../../../konto/regeln/dienstadresse.ts';

const MIN_PASSWORT = 8;

/** The address of a research service as it was typed or pasted, without the path of a call. */
export function dienstAdresse(roh: unknown): ReturnType<typeof basisadresse> {
  // The ending is matched in either case, so /Health goes too, while /konto stays.
  return basisadresse(roh, {
    fehlt: 'Bitte die Adresse des Recherche-Dienstes eintragen.',
    aufruf: /\/(?:research|health)$/i,
  });
}

export function tokenPruefen(
  roh: unknown,
): { ok: true; token: string } | { ok: false; fehler: string } {
  const token = alsText(roh);
  if (!token) return { ok: false, fehler: 'Bitte das Passwort für den Dienst eintragen.' };
  if (/\s/.test(token)) {
    return { ok: false, fehler: 'Das Passwort darf keine Leerzeichen enthalten.' };
  }
  if (token.length < MIN_PASSWORT) {
    return {
      ok: false,
      fehler: `Das Passwort ist zu kurz. Es braucht mindestens ${MIN_PASSWORT} Zeichen.`,
    };
  }
  return { ok: true, token };
}
