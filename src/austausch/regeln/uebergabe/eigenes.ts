import type { Satz } from '../../../kern/regeln/saetze.ts';
import { istTafel, ohneFelder, type Werte } from '../../../kern/regeln/werte.ts';
import { VERSCHLUSSFELDER } from '../../../konto/regeln/dienstform/ungesehen.ts';

/**
 * What says nothing to the next owner: who borrowed the vehicle and what came back from whom, the
 * events, runs, drives and costs of the owner before, and what only his keyword opens.
 */
const BLEIBT_ZURUECK: ReadonlySet<string> = new Set([
  'gast',
  'geliehen',
  'vomBesitzer',
  'leihEigen',
  'leihAenderung',
  'leihDateien',
  'bleibt',
  'nichtAngenommen',
  'nichtWeil',
  'ereignisId',
  'laufId',
  'zuletztGefahren',
  'kostenId',
  ...VERSCHLUSSFELDER,
]);

/** These values name other vehicles of the owner. */
const ANDERE_FAHRZEUGE: ReadonlySet<string> = new Set([
  'hauptfahrzeugId',
  'zugfahrzeuge',
  'bootsliste',
]);

/** The public part of a workshop's address. */
export const UEBERGABE_ADRESSFELDER = ['bezeichnung', 'art', 'plz', 'ort', 'land'] as const;

export function ohneEigenes<S extends Satz>(satz: S): S {
  return ohneFelder(satz, BLEIBT_ZURUECK);
}

/** An entry of the vehicle that names no other one. */
export function ohneAndereFahrzeuge<S extends Satz>(eintrag: S): S {
  const werte: unknown = Reflect.get(eintrag, 'werte');
  return istTafel(werte) ? { ...eintrag, werte: ohneFelder(werte, ANDERE_FAHRZEUGE) } : eintrag;
}

/** An entry of an address without contact persons and notes. */
export function oeffentlicheAdresse<E extends Satz & { readonly werte: Werte }>(eintrag: E): E {
  const werte = UEBERGABE_ADRESSFELDER.map((feld) => [feld, eintrag.werte[feld] ?? null]);
  return { ...eintrag, werte: Object.fromEntries(werte) };
}
