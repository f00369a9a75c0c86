import { abschnitt } from '../../../kern/daten/daten.ts';
import type { Rohwerte } from '../../../kern/regeln/feld.ts';
import * as Aktionen from '../../regeln/aktionen.ts';
import * as Baukasten from '../../regeln/baukasten/index.ts';

/** Where the kit meets the kinds of events. */
const baukastenArten = abschnitt({
  baukastenPruefen(roh?: Rohwerte | null): Baukasten.Baukastenpruefung {
    return Baukasten.pruefeZusammenstellung(roh);
  },

  aktionNormal(id: unknown): string {
    return Aktionen.normal(id);
  },
});

type BaukastenArten = typeof baukastenArten;
declare module '../../../kern/daten/daten.ts' {
  interface Daten extends BaukastenArten {}
}
