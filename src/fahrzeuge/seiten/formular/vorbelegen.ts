import type { Werte } from '../../../kern/regeln/werte.ts';
import * as Fahrzeugarten from '../../regeln/fahrzeugarten/index.ts';
import type { Formularzustand } from './zustand.ts';

/**
 * Fills in what the chosen kind suggests. A suggestion belongs to the kind that gave it: untouched,
 * it goes with the next choice; changed by the user, it stays.
 */
export function vorbelegen(zustand: Pick<Formularzustand, 'art' | 'werte' | 'vorbelegt'>): void {
  const { werte } = zustand;
  for (const [key, vorschlag] of Object.entries(zustand.vorbelegt)) {
    if (JSON.stringify(werte[key]) === JSON.stringify(vorschlag)) delete werte[key];
  }
  const vorbelegt: Werte = {};
  for (const [key, vorschlag] of Object.entries(Fahrzeugarten.vorgabe(zustand.art))) {
    if (!istLeer(werte[key])) continue;
    werte[key] = vorschlag;
    vorbelegt[key] = vorschlag;
  }
  zustand.vorbelegt = vorbelegt;
}

function istLeer(wert: unknown): boolean {
  return (wert ?? '') === '' || (Array.isArray(wert) && wert.length === 0);
}
