/*
 * Joins each vehicle of a data room with its newest usable entry, and derives lists and a name
 * lookup from such pairs. fahrzeugstaende builds the pairs that the other functions take, so a
 * vehicle it leaves out is missing there too.
 */
import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheNamen, vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { hatWerte, neuester } from '../../kern/regeln/verlauf.ts';
import { type Fahrzeug, type Fahrzeugeintrag, type Fahrzeugstand, nameVon } from './fahrzeug.ts';

export type Fahrzeugnamen = ReadonlyMap<
  string,
  { readonly name: string; readonly abgegeben: boolean }
>;

/** The vehicles of a data room with their current entries, by name. */
export function fahrzeugstaende(
  datenraumId: string | null,
  fahrzeuge: readonly Fahrzeug[],
  eintraege: readonly Fahrzeugeintrag[],
): Fahrzeugstand[] {
  // Filtering before grouping keeps an entry without values from becoming the current one.
  const jeFahrzeug = gruppiere(eintraege.filter(hatWerte), (eintrag) => eintrag.fahrzeugId);
  return fahrzeuge
    .filter((fahrzeug) => fahrzeug.datenraumId === datenraumId)
    .flatMap((fahrzeug) => {
      // A vehicle without a usable entry is dropped, since the name it is sorted by lives in the
      // entry.
      const aktuell = neuester(jeFahrzeug.get(fahrzeug.id) ?? []);
      return aktuell ? [{ fahrzeug, aktuell }] : [];
    })
    .sort((a, b) => vergleicheNamen(nameVon(a), nameVon(b)));
}

export function aktive(staende: readonly Fahrzeugstand[]): Fahrzeugstand[] {
  return staende.filter(({ fahrzeug }) => !fahrzeug.abgabe);
}

/** The latest give-away first; on one day the order of the list stays. */
export function abgegebene(staende: readonly Fahrzeugstand[]): Fahrzeugstand[] {
  const datum = ({ fahrzeug }: Fahrzeugstand) => fahrzeug.abgabe?.datum ?? '';
  // filter makes a new array, so sorting leaves the caller's list in its order.
  return staende
    .filter(({ fahrzeug }) => fahrzeug.abgabe)
    .sort((a, b) => vergleicheTexte(datum(b), datum(a)));
}

export function fahrzeugnamen(staende: readonly Fahrzeugstand[]): Fahrzeugnamen {
  return new Map(
    staende.map((stand) => [
      stand.fahrzeug.id,
      { name: nameVon(stand), abgegeben: !!stand.fahrzeug.abgabe },
    ]),
  );
}
