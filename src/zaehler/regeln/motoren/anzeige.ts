/*
 * Builds the rows for engine hours and kilometres, and the texts for where a reading came from.
 * zaehlerAnzeige decides which rows appear and zeile fills them in, so a row without a reading has
 * the same shape as one with it.
 */
import type { Schaltereintrag } from '../schaltereintrag.ts';
import type { Kurzstand, Zaehler } from '../zaehler.ts';

/** Where a reading came from: short for the cockpit, long for pages. */
export const QUELLEN = {
  hand: { kurz: 'Hand', lang: 'per Handeingabe' },
  schalter: { kurz: 'Schalter', lang: 'vom Motorschalter gerechnet' },
  korrektur: { kurz: 'Korrektur', lang: 'nach Korrektur der Stoppzeit' },
  gps: { kurz: 'GPS', lang: 'per GPS' },
} as const;

export interface Anzeigezeile {
  readonly art: Zaehler['art'];
  readonly name: string;
  readonly wert: number | null;
  readonly einheit: string;
  readonly datum: string | null;
  readonly quelle: string | null;
  readonly leer: boolean;
}

type Abgelesen = { readonly einheit: string; readonly stand: Kurzstand | null };

export function quelleText(quelle: unknown, lang = false): string {
  // Comparing entry names, not indexing, lets an unknown or missing origin, even a text like
  // "toString", fall back to Hand.
  const texte = Object.entries(QUELLEN).find(([name]) => name === quelle)?.[1] ?? QUELLEN.hand;
  return lang ? texte.lang : texte.kurz;
}

/** Hours and kilometres side by side. On land the kilometres are there even without a counter. */
export function zaehlerAnzeige(
  motoren: readonly Pick<Schaltereintrag, 'kurz' | 'zaehler'>[],
  strecke: Abgelesen | null,
  welt: string | null,
): Anzeigezeile[] {
  const zeilen = motoren
    .filter(({ zaehler }) => zaehler?.stand)
    .map(({ kurz, zaehler }) => zeile('stunden', kurz, zaehler));
  // One general row stands in when there are engines but none has a reading; without engines there
  // is no hours row.
  if (motoren.length > 0 && zeilen.length === 0) zeilen.push(zeile('stunden', 'Betriebsstunden'));
  if (strecke || welt === 'land') zeilen.push(zeile('strecke', 'Kilometer', strecke));
  return zeilen;
}

/**
 * `leer` depends on whether a reading exists, not on its value: a reading of 0 is shown as 0. An
 * empty unit becomes h or km by kind, an empty origin "hand".
 */
function zeile(art: Zaehler['art'], name: string, zaehler?: Abgelesen | null): Anzeigezeile {
  const stand = zaehler?.stand;
  return {
    art,
    name,
    wert: stand?.wert ?? null,
    einheit: zaehler?.einheit || (art === 'stunden' ? 'h' : 'km'),
    datum: stand?.datum ?? null,
    quelle: stand ? stand.quelle || 'hand' : null,
    leer: !stand,
  };
}
