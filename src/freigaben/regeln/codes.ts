/** The codes that open a lending and a control, and the link that carries one. */
import { alsText } from '../../kern/regeln/werte.ts';
import { dienstAdresse } from '../../konto/regeln/dienstadresse.ts';

export const EINLADUNG_CODE = 10;
export const KONTROLLE_CODE = 8;
/** How long a control code may hold, in hours. */
export const KONTROLLE_STUNDEN = [
  { wert: 1, label: '1 Stunde' },
  { wert: 4, label: '4 Stunden' },
  { wert: 24, label: '1 Tag (Standard)' },
  { wert: 72, label: '3 Tage' },
  { wert: 168, label: '7 Tage (Höchstwert)' },
] as const;

/**
 * 0, 1, I, L and O are left out because they are easily mistaken for one another; a code that
 * holds one is refused, not corrected.
 */
export const CODE_ZEICHEN = '23456789ABCDEFGHJKMNPQRSTUVWXYZ';
/**
 * Equals the longest choice in KONTROLLE_STUNDEN and the 7 days named in the message of stunden,
 * so the three must change together.
 */
const MAX_STUNDEN = 168;

type Code = { ok: true; code: string } | { ok: false; fehler: string };

export function codeEinladung(roh: unknown): Code {
  return pruefen(roh, EINLADUNG_CODE, 'Der Code aus der E-Mail');
}

export function codeKontrolle(roh: unknown): Code {
  return pruefen(roh, KONTROLLE_CODE, 'Der Kontroll-Code');
}

/** In two halves, such as ABCD-EFGH. */
export function codeAnzeige(code: unknown): string {
  const text = alsText(code);
  // An odd length gives the longer part to the end: 5 characters split into 2 and 3.
  const mitte = Math.floor(text.length / 2);
  return text.length > 4 ? `${text.slice(0, mitte)}-${text.slice(mitte)}` : text;
}

export function stunden(
  roh: unknown,
): { ok: true; stunden: number } | { ok: false; fehler: string } {
  const zahl = alsText(roh) ? Number(roh) : Number.NaN;
  // Whole hours between the offered ones pass too: 5 does, 1.5 and 169 don't.
  return Number.isInteger(zahl) && zahl >= 1 && zahl <= MAX_STUNDEN
    ? { ok: true, stunden: zahl }
    : { ok: false, fehler: 'Die Gültigkeit liegt zwischen 1 Stunde und 7 Tagen.' };
}

/** Names the service too: whoever controls needs neither an account nor a setting. */
export function kontrollLink(appAdresse: string, dienstUrl: string, code: string): string {
  const app = appAdresse.trim().replace(/#.*$/s, '');
  // Encoding turns the slashes of the service address into %2F, so that it stays a single segment
  // of the route.
  return `${app}#/kontrolle/${encodeURIComponent(code)}/${encodeURIComponent(dienstUrl)}`;
}

export function kontrollLinkLesen(
  code: unknown,
  dienst: unknown,
): { code: string; dienstUrl: string } {
  // Each part is judged alone, so a bad code still leaves a good service address standing. A
  // caller has to look for the empty text, as a refusal is not reported otherwise.
  const [gelesen, adresse] = [codeKontrolle(entziffert(code)), dienstAdresse(entziffert(dienst))];
  return { code: gelesen.ok ? gelesen.code : '', dienstUrl: adresse.ok ? adresse.url : '' };
}

function pruefen(roh: unknown, laenge: number, name: string): Code {
  // Blanks and hyphens go before the length is measured: ' abcd-efgh ' becomes ABCDEFGH and counts
  // 8.
  const code = alsText(roh).toUpperCase().replace(/[\s-]/g, '');
  return code.length === laenge && [...code].every((zeichen) => CODE_ZEICHEN.includes(zeichen))
    ? { ok: true, code }
    : { ok: false, fehler: `${name} hat ${laenge} Zeichen (Buchstaben und Ziffern).` };
}

/**
 * A broken escape such as %E0 makes decodeURIComponent throw; a damaged link then reads as empty
 * instead of stopping the caller.
 */
function entziffert(teil: unknown): string {
  try {
    return decodeURIComponent(alsText(teil));
  } catch {
    return '';
  }
}
