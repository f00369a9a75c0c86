/** The proof kinds that are suggested for Germany and the European Union. */

import { klon } from '../../../kern/regeln/klon.ts';
import { FUER_FAHRZEUGE } from './fuerFahrzeuge.ts';
import { FUER_PERSONEN } from './fuerPersonen.ts';
import { FUER_TIERE } from './fuerTiere.ts';
import { type Vorschlag, vorschlag } from './vorschlag.ts';

export { GEPRUEFT_AM, PRUEFSTATUS, type Pruefstatus, type Vorschlag } from './vorschlag.ts';

/**
 * Built once on loading, persons first, then animals and vehicles. An id must be unique across the
 * three lists, as finde stops at the first match.
 */
const VORSCHLAEGE = [
  ...FUER_PERSONEN.map((angaben) => vorschlag('person', angaben)),
  ...FUER_TIERE.map((angaben) => vorschlag('tier', angaben)),
  ...FUER_FAHRZEUGE.map((angaben) => vorschlag('fahrzeug', angaben)),
];

export function alle(): Vorschlag[] {
  // Callers get copies, so their changes cannot reach the shared table.
  return klon(VORSCHLAEGE);
}

export function finde(id: string): Vorschlag | null {
  // An unknown id gives null.
  return klon(VORSCHLAEGE.find((eintrag) => eintrag.id === id) ?? null);
}
