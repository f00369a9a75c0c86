import type { Fahrzeug, Fahrzeugeintrag } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Komponente, Komponenteneintrag } from '../../komponenten/regeln/komponente.ts';

/** What a deadline or a case is about: a vehicle, or one of its components. */
export interface Bezug {
  readonly fahrzeug: Fahrzeug;
  readonly fahrzeugAktuell: Fahrzeugeintrag;
  readonly komponente: Komponente | null;
  readonly komponenteAktuell: Komponenteneintrag | null;
}
