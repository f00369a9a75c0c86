import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { abschnitt } from '../../kern/daten/daten.ts';

export interface EigenesFahrzeug {
  readonly id: string;
  readonly name: string;
}

const eigeneFahrzeugeDaten = abschnitt({
  /** What can be lent or given away: neither borrowed nor gone already. */
  async freigabeFahrzeuge(): Promise<EigenesFahrzeug[]> {
    const staende = await this.fahrzeugListe();
    return staende
      .filter(({ fahrzeug }) => !fahrzeug.geliehen)
      .map((stand) => ({ id: stand.fahrzeug.id, name: nameVon(stand) || 'Fahrzeug' }));
  },
});

type EigeneFahrzeugeDaten = typeof eigeneFahrzeugeDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends EigeneFahrzeugeDaten {}
}
