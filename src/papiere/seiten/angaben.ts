import { alsText, type Feld, type Werte } from '../../kern/regeln/feld.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Fakt } from '../../kern/seiten/fakten.ts';

/** The fields that have a value, as they are shown. */
export function gefuellte(felder: readonly Feld[], werte: Werte): Fakt[] {
  return felder
    .map((feld) => ({ label: feld.label, text: angabe(feld, werte) }))
    .filter(({ text }) => text);
}

/** A row that was made a date later on still shows the text that was entered before. */
export function angabe(feld: Feld, werte: Werte): string {
  return Hilfen.wert(feld, werte[feld.key]) || alsText(werte[feld.key]);
}
