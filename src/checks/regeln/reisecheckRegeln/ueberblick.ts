/*
 * Turns the rules of several places and areas into one dated summary. Each group is first reduced
 * to check rules that are not switched off, then dated by its newest entry and sorted; groups left
 * empty drop out. The total and the overall date are taken from the groups that remain, so a
 * dropped group affects neither.
 */
import { vergleicheNamen } from '../../../kern/regeln/sortierung.ts';
import { alsText, type Werte } from '../../../kern/regeln/werte.ts';
import type { Ebene } from '../../../orte/regeln/gebiete/index.ts';
import { KATEGORIEN, rang } from '../reisecheck/vokabular.ts';
import { ist, normal } from './regel.ts';

export const STAND_HINWEIS = 'die Daten können veraltet sein';

export interface Gruppe {
  readonly name: string;
  readonly ebene: Ebene | null;
  readonly stand: string | null;
  readonly standText: string;
  readonly eintraege: readonly Werte[];
}

export interface Ueberblick {
  readonly gruppen: readonly Gruppe[];
  readonly anzahl: number;
  readonly stand: string | null;
  readonly standText: string | null;
}

/** What is already known about the places and areas of a trip, each with its date. */
export function ueberblick(
  gruppen: readonly (Pick<Gruppe, 'name' | 'ebene'> & { readonly regeln: readonly Werte[] })[],
  datum: (stand: string) => string = (stand) => stand,
): Ueberblick {
  const standText = (stand: string) => `Stand: ${datum(stand)}, ${STAND_HINWEIS}.`;
  const gefuellte = gruppen
    .map(({ name, ebene, regeln }) => {
      // Only „nein“ excludes a rule; one without `gilt` counts as switched on. `filter` also makes
      // a new array, so the sorting below leaves the caller's list in its order.
      const eintraege = regeln.filter((regel) => ist(regel) && regel['gilt'] !== 'nein');
      const stand = neuestes(eintraege.map((regel) => alsText(regel['pruefDatum'])));
      return {
        name,
        ebene,
        stand,
        standText: stand ? standText(stand) : `Stand unbekannt, ${STAND_HINWEIS}.`,
        eintraege: eintraege.sort(nachGewicht),
      };
    })
    .filter(({ eintraege }) => eintraege.length > 0);
  const stand = neuestes(gefuellte.map((gruppe) => gruppe.stand ?? ''));
  return {
    gruppen: gefuellte,
    anzahl: gefuellte.reduce((summe, { eintraege }) => summe + eintraege.length, 0),
    stand,
    standText: stand && standText(stand),
  };
}

function nachGewicht(a: Werte, b: Werte): number {
  return (
    rang(KATEGORIEN, a['kategorie']) - rang(KATEGORIEN, b['kategorie']) ||
    vergleicheNamen(normal(a['anforderung']), normal(b['anforderung']))
  );
}

/**
 * Sorting as text gives the order of time only for dates written year first. Empty texts sort to
 * the front, so null results only when there is no date at all.
 */
function neuestes(daten: readonly string[]): string | null {
  return [...daten].sort().at(-1) || null;
}
