/** Nothing with a history is deleted: it is hidden, by the value `ausgeblendet`, „ja“ or „nein“. */

import { type Feld, JA_NEIN } from './feld.ts';
import type { Rohwerte, Werte } from './werte.ts';

export type Ausblendbar = {
  readonly aktuell: { readonly werte: { readonly ausgeblendet?: unknown } | Werte };
};

export function istAusgeblendet({ aktuell }: Ausblendbar): boolean {
  return aktuell.werte.ausgeblendet === 'ja';
}

export function istSichtbar(stand: Ausblendbar): boolean {
  return !istAusgeblendet(stand);
}

/** What is stored for the answer of a form: only a clear yes hides. */
export function ausblendwert(roh: Rohwerte | null | undefined): 'ja' | 'nein' {
  return roh?.['ausgeblendet'] === 'ja' ? 'ja' : 'nein';
}

/** As the history names it. */
export const AUSGEBLENDET: Feld = {
  key: 'ausgeblendet',
  label: 'Ausgeblendet',
  typ: 'auswahl',
  optionen: JA_NEIN,
};

export const ANZEIGEN: Feld = {
  key: 'ausgeblendet',
  label: 'Anzeigen?',
  typ: 'auswahl',
  darstellung: 'wahl',
  optionen: [
    { wert: 'nein', label: 'Ja, anzeigen' },
    { wert: 'ja', label: 'Nein, ausblenden' },
  ],
};

export function ausblendenFeld(
  hilfe: string,
  label = 'Ausblenden?',
  nein = 'Nein, sichtbar',
): Feld {
  const optionen = [
    { wert: 'nein', label: nein },
    { wert: 'ja', label: 'Ja, ausblenden' },
  ];
  return { key: 'ausgeblendet', label, typ: 'auswahl', darstellung: 'wahl', optionen, hilfe };
}

/** For a kind, which once hidden is no longer offered. */
export function artAusblendenFeld(hilfe: string): Feld {
  return ausblendenFeld(hilfe, 'Ausblenden?', 'Nein, auswählbar');
}
