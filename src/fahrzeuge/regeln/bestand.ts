import { gruppiere } from '../../kern/regeln/listen.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { neuester } from '../../kern/regeln/verlauf.ts';
import { type Fahrzeug, type Fahrzeugeintrag, type Fahrzeugstand, nameVon } from './fahrzeug.ts';

/** The vehicles of a data room with their current entries, by name. */
export function fahrzeugstaende(
  datenraumId: string | null,
  fahrzeuge: readonly Fahrzeug[],
  eintraege: readonly Fahrzeugeintrag[],
): Fahrzeugstand[] {
  const jeFahrzeug = gruppiere(eintraege, (eintrag) => eintrag.fahrzeugId);
  return fahrzeuge
    .filter((fahrzeug) => fahrzeug.datenraumId === datenraumId)
    .flatMap((fahrzeug) => {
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
  return staende
    .filter(({ fahrzeug }) => fahrzeug.abgabe)
    .sort((a, b) => (datum(a) === datum(b) ? 0 : datum(a) < datum(b) ? 1 : -1));
}
