/*
 * Adds to Daten a list of the user's own vehicles as pairs of id and name, made from fahrzeugListe
 * by way of fahrzeugwahl.
 */
import { fahrzeugwahl } from '../../fahrzeuge/regeln/fahrzeugwahl.ts';
import { abschnitt } from '../../kern/daten/daten.ts';

export interface EigenesFahrzeug {
  readonly id: string;
  readonly name: string;
}

const eigeneFahrzeugeDaten = abschnitt({
  /** What can be lent or given away: neither borrowed nor gone already. */
  async freigabeFahrzeuge(): Promise<EigenesFahrzeug[]> {
    const staende = await this.fahrzeugListe();
    // Borrowed vehicles are taken out before fahrzeugwahl; an empty label becomes "Fahrzeug".
    return fahrzeugwahl(staende.filter(({ fahrzeug }) => !fahrzeug.geliehen)).map(
      ({ wert, label }) => ({ id: wert, name: label || 'Fahrzeug' }),
    );
  },
});

type EigeneFahrzeugeDaten = typeof eigeneFahrzeugeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends EigeneFahrzeugeDaten {}
}
