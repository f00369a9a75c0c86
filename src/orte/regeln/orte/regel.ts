import type { Wahl } from '../../../kern/regeln/feld.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';

export const REGELARTEN: readonly Wahl[] = [
  { wert: 'befaehigung', label: 'Befähigung: ein Nachweis der Person' },
  { wert: 'ausruestung', label: 'Pflichtausrüstung: etwas muss am Fahrzeug sein' },
];

const BEZUG_TEXT = { fahrzeug: 'je Fahrzeug', person: 'je Person an Bord' };

export const BEZUGSGROESSEN: readonly Wahl[] = Object.entries(BEZUG_TEXT).map(([wert, label]) => ({
  wert,
  label,
}));

export type Regelart = 'befaehigung' | 'ausruestung';
export type Bezugsgroesse = 'fahrzeug' | 'person';

// Older rules lack values, so everybody reads them through these functions.
type Regelwerte = Rohwerte | null | undefined;

export function regelArt(werte: Regelwerte): Regelart {
  return werte?.['art'] === 'ausruestung' ? 'ausruestung' : 'befaehigung';
}

/** A dated hint of a travel check: it can only be switched off and takes no part in any check. */
export function istReisecheckRegel(werte: Regelwerte): boolean {
  return werte?.['art'] === 'reisecheck';
}

export function bezugsgroesse(werte: Regelwerte): Bezugsgroesse {
  return werte?.['bezug'] === 'person' ? 'person' : 'fahrzeug';
}

export function bezugText(werte: Regelwerte): string {
  return BEZUG_TEXT[bezugsgroesse(werte)];
}

export function menge(werte: Regelwerte): number {
  const zahl = Number(werte?.['menge']);
  return Number.isInteger(zahl) && zahl >= 1 ? zahl : 1;
}
