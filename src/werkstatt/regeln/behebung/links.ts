import { KARTENSUCHE } from '../../../kern/regeln/programm/bau.ts';
import { aufgezaehlt, einzeilig } from '../../../kern/regeln/werte.ts';

export const MAX_ORT = 80;

/** The search for workshops in the map service; nothing is sent until the user opens it. */
export function werkstattLink(ort?: string | null): string {
  // A cut through an emoji would leave half of it, which no address can hold.
  const ganz = einzeilig(ort)
    .slice(0, MAX_ORT)
    .replace(/\p{Surrogate}/gu, '');
  const suche = aufgezaehlt(['Autowerkstatt', ganz], ' ');
  return `${KARTENSUCHE.replace(/\/+$/, '')}/search?query=${encodeURIComponent(suche)}`;
}

/** The link that dials a number, or nothing for a text that is more than a number. */
export function anrufLink(nummer: string): string | null {
  if (!/^[\d +()/-]{3,}$/.test(nummer)) return null;
  // The 0 in „+49 (0) 40“ is dialled only where the country code is left out.
  const international = nummer.replace(/^([ (]*(?:\+|00) *\d{1,3})[ )/-]*\( *0 *\)/, '$1');
  return `tel:${international.replace(/[^+\d]/g, '')}`;
}
