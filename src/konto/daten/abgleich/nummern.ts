import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import { inStapeln } from './umschau.ts';

type Nummerntabelle = keyof typeof Abgleich.NUMMERN_TABELLEN;

/** An entry has come or gone out: another one of its object may have the same number. */
export function objektMerken({ objekte }: Lauf, tabelle: string, eintrag: object | null): void {
  if (!(tabelle in Abgleich.NUMMERN_TABELLEN) || !eintrag) return;
  const id: unknown = Reflect.get(eintrag, Abgleich.NUMMERN_TABELLEN[tabelle as Nummerntabelle]);
  if (typeof id !== 'string') return;
  objekte.set(tabelle, (objekte.get(tabelle) ?? new Set()).add(id));
}

/**
 * Numbers anew where two devices gave the same number, and lays the entries of a person over board
 * together. Both are changes like any other.
 */
export async function nummernPruefen(lauf: Lauf): Promise<void> {
  const { speicher } = lauf.tuer;
  for (const [tabelle, ids] of lauf.objekte) {
    const feld = Abgleich.NUMMERN_TABELLEN[tabelle as Nummerntabelle];
    for await (const stapel of inStapeln(lauf, [...ids])) {
      lauf.halt.throwIfAborted();
      const saetze: readonly Satz[] = await speicher.woEines(
        tabelle as 'verlaeufe',
        feld as 'objektId',
        stapel,
      );
      const neue = Abgleich.nummernNeu(
        saetze.filter((satz) => Abgleich.dazu(tabelle, satz)),
        feld,
      );
      if (neue.length > 0) {
        await speicher.mehrereSpeichern(
          neue.map((satz) => schreibeintrag(tabelle as Nummerntabelle, satz as never)),
        );
        lauf.nochmal = true;
      }
      for (const id of tabelle === 'verlaeufe' ? faelleAus(saetze) : []) {
        if (await lauf.tuer.mobVereinen(id)) lauf.nochmal = true;
      }
    }
  }
  lauf.objekte.clear();
}

function faelleAus(saetze: readonly Satz[]): Set<string> {
  const eintraege = saetze as readonly VerlaufEintrag[];
  return new Set(eintraege.flatMap(({ werte, objektId }) => (werte?.['mob'] ? [objektId] : [])));
}
