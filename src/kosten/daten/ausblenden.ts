/*
 * Hides or shows objects whose values are kept as a history: the current entry is loaded, its flag
 * replaced, and the whole set of values handed on as a change. Nothing is deleted, so showing
 * again takes the same path.
 */
import type { Daten } from '../../kern/daten/daten.ts';
import { absage, type Ergebnis } from '../../kern/regeln/ergebnis.ts';
import type { Tabelle } from '../../kern/regeln/tabellen.ts';
import type { Objekttyp } from '../../kern/regeln/verlauf.ts';
import { KOSTENART_FELDER } from '../regeln/listen.ts';

export type Geaendert = Ergebnis<{ id: string; geaendert: boolean }>;

interface Ausblendbar {
  readonly tabelle: Tabelle;
  readonly typ: Objekttyp;
  readonly nichtGefunden: string;
}

/** Hides an object of the data room or shows it again; its history grows only when that is news. */
export async function sichtbarkeitSetzen(
  daten: Daten,
  { tabelle, typ, nichtGefunden }: Ausblendbar,
  id: string,
  ausblenden: boolean,
): Promise<Geaendert> {
  const geladen = await daten.mitVerlaufLaden(tabelle, id);
  // An object of another data room gets the same answer as one that does not exist.
  if (!geladen || geladen.objekt.datenraumId !== daten.datenraumId) {
    return absage({ allgemein: nichtGefunden });
  }
  const werte = { ...geladen.aktuell.werte, ausgeblendet: ausblenden ? 'ja' : 'nein' };
  return daten.mitVerlaufAendern(typ, id, geladen, werte, KOSTENART_FELDER);
}
