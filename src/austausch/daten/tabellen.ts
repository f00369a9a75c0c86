import { abschnitt } from '../../kern/daten/daten.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { EXPORT_TABELLEN } from '../regeln/tabellen.ts';

const tabellenDaten = abschnitt({
  exportAuswahl(): Wahl[] {
    return EXPORT_TABELLEN.map(({ wert, label }) => ({ wert, label }));
  },
});

type TabellenDaten = typeof tabellenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends TabellenDaten {}
}
