import { schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Satz } from '../../../kern/regeln/saetze.ts';
import type { VerlaufEintrag } from '../../../kern/regeln/verlauf.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import * as Abgleich from '../../regeln/abgleich.ts';
import type { Lauf } from './lauf.ts';
import { inStapeln } from './umschau.ts';

type Nummerntabelle = keyof typeof Abgleich.NUMMERN_TABELLEN;

/** An entry has come or gone out: another one of its object may have the same number. */
export function objektMerken(lauf: Lauf, tabelle: string, eintrag: object | null): void {
  if (!(tabelle in Abgleich.NUMMERN_TABELLEN) || !eintrag) return;
  const id: unknown = Reflect.get(eintrag, Abgleich.NUMMERN_TABELLEN[tabelle as Nummerntabelle]);
  if (typeof id !== 'string') return;
  lauf.objekte.set(tabelle, (lauf.objekte.get(tabelle) ?? new Set()).add(id));
  fallMerken(lauf, eintrag);
}

/** An entry of a person over board has come, or can be read at last. */
export function fallMerken({ faelle }: Lauf, eintrag: object): void {
  const { objektId, werte } = eintrag as Partial<VerlaufEintrag>;
  if (objektId && istTafel(werte) && werte['mob']) faelle.add(objektId);
}

/**
 * Lays together what several devices have entered into a case, before the network can fail: until
 * then the later entry counts, and a search that has ended would go on.
 */
export async function faelleVereinen(lauf: Lauf): Promise<void> {
  for (const id of lauf.faelle) {
    const geschrieben = await lauf.tuer.mobVereinen(id);
    if (geschrieben) lauf.nochmal = true;
    // One that can't be understood stays as it is, and must not hold up all others.
    if (geschrieben === null) lauf.zahlen.uebersprungen++;
  }
  lauf.faelle.clear();
}

/** Numbers anew where two devices gave the same number. That is a change like any other. */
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
      if (neue.length === 0) continue;
      await speicher.mehrereSpeichern(
        neue.map((satz) => schreibeintrag(tabelle as Nummerntabelle, satz as never)),
      );
      lauf.nochmal = true;
    }
  }
  lauf.objekte.clear();
}
