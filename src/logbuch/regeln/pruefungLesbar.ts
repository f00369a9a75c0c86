/** Frozen checks come from files too. One that cannot be shown stays stored and is passed over. */
import { ERGEBNIS } from '../../aktivitaeten/regeln/aktivitaeten/befaehigung.ts';
import { istTafel } from '../../kern/regeln/werte.ts';

/**
 * The equipment part may be missing, but qualification and deadlines must be there, each with its
 * list.
 */
export function pruefungLesbar(stand: unknown): boolean {
  if (!istTafel(stand) || typeof stand['geprueftAm'] !== 'string') return false;
  const { befaehigung, ausruestung, fristen } = stand;
  return (
    hatBefund(befaehigung) &&
    jedes(befaehigung, 'personen', personLesbar) &&
    (!ausruestung || jedes(ausruestung, 'liste', istTafel)) &&
    jedes(fristen, 'liste', istTafel)
  );
}

/**
 * Here the check is itself the record of one person, so `ergebnis` and `gruende` sit at its top
 * level, not in a list.
 */
export function wechselPruefungLesbar(pruefung: unknown): boolean {
  return istTafel(pruefung) && typeof pruefung['geprueftAm'] === 'string' && personLesbar(pruefung);
}

function personLesbar(person: unknown): boolean {
  return hatBefund(person) && jedes(person, 'gruende', hatBefund);
}

function hatBefund(teil: unknown): boolean {
  // `hasOwn` accepts just the table's own keys; an inherited name such as `toString` does not
  // count as a result.
  return istTafel(teil) && Object.hasOwn(ERGEBNIS, String(teil['ergebnis']));
}

/**
 * An empty list passes, a missing one does not.
 */
function jedes(teil: unknown, key: string, lesbar: (glied: unknown) => boolean): boolean {
  return istTafel(teil) && Array.isArray(teil[key]) && teil[key].every(lesbar);
}
