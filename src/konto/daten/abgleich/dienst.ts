// What the run asks of the service. An answer of another form is none: in a harbour's network a page
// answers everything with success.
import type { Daten } from '../../../kern/daten/daten.ts';
import { alsListe, alsTafel, istTafel } from '../../../kern/regeln/werte.ts';
import { schluessel } from '../../regeln/abgleich.ts';
import { dienstFrage, KEINE_ANTWORT } from '../dienstfrage.ts';
import type { Lauf } from './lauf.ts';
import { ueberspringen } from './zustand.ts';

/** One record as the service has it. */
export interface Dienstversion {
  readonly tabelle: string;
  readonly id: string;
  readonly seq: number;
  /** Nothing when it is deleted there. */
  readonly nutzlast: string | null;
}

export interface Seite {
  readonly eintraege: readonly Dienstversion[];
  readonly weiter: boolean;
  readonly bis: number;
  readonly seq: number;
}

export type Sendung = {
  readonly tabelle: string;
  readonly id: string;
  readonly basis: number;
} & ({ readonly nutzlast: string } | { readonly geloescht: true });

export async function epocheLesen({ tuer }: Pick<Lauf, 'tuer'>): Promise<string> {
  return (await epocheUndStand(tuer)).epoche;
}

export async function epocheUndStand(tuer: Daten): Promise<{ epoche: string; seq: unknown }> {
  const { epoche, seq } = await dienstFrage(tuer, 'GET', '/abgleich/stand');
  if (typeof epoche !== 'string' || !epoche) throw new Error(KEINE_ANTWORT);
  return { epoche, seq };
}

export async function seiteLesen(lauf: Lauf, seit: number): Promise<Seite> {
  const frage = `seit=${seit}&epoche=${encodeURIComponent(lauf.epoche)}`;
  const antwort = await dienstFrage(lauf.tuer, 'GET', `/abgleich/aenderungen?${frage}`);
  const { eintraege, weiter, bis, seq } = antwort;
  // A page that leads nowhere would be asked for without end.
  if (!Array.isArray(eintraege) || !istZahl(bis) || !istZahl(seq) || (weiter && bis <= seit)) {
    throw new Error(KEINE_ANTWORT);
  }
  return { eintraege: versionen(lauf, eintraege), weiter: weiter === true, bis, seq };
}

/** Of each record sent either the number that it got, or the version that the service keeps. */
export async function paketAbgeben(
  lauf: Lauf,
  eintraege: readonly Sendung[],
): Promise<{
  readonly angenommen: ReadonlyMap<string, number>;
  readonly konflikte: readonly Dienstversion[];
}> {
  const body = { epoche: lauf.epoche, eintraege };
  const antwort = await dienstFrage(lauf.tuer, 'POST', '/abgleich/senden', body);
  const { angenommen, konflikte } = antwort;
  if (!Array.isArray(angenommen)) throw new Error(KEINE_ANTWORT);
  const nummern = angenommen
    .filter(istTafel)
    .flatMap(({ tabelle, id, seq }) =>
      istZahl(seq) ? [[schluessel(String(tabelle), String(id)), seq] as const] : [],
    );
  return { angenommen: new Map(nummern), konflikte: versionen(lauf, alsListe(konflikte)) };
}

function versionen(lauf: Lauf, liste: readonly unknown[]): Dienstversion[] {
  return liste.flatMap((eintrag) => {
    const { tabelle, id, seq, nutzlast, geloescht } = alsTafel(eintrag);
    const inhalt = geloescht === true ? null : nutzlast;
    if (
      typeof tabelle === 'string' &&
      typeof id === 'string' &&
      istZahl(seq) &&
      (inhalt === null || typeof inhalt === 'string')
    ) {
      return [{ tabelle, id, seq, nutzlast: inhalt }];
    }
    ueberspringen(lauf, seq);
    return [];
  });
}

function istZahl(wert: unknown): wert is number {
  return Number.isSafeInteger(wert);
}
