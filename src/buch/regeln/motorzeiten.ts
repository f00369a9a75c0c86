/*
 * Adds up, for each engine of one vehicle, the parts of its runs that lie within the trip, and
 * leaves out engines that did not run in that time.
 */
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { MINUTE_MS } from '../../kern/regeln/zeit.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import { istMotor } from '../../komponenten/regeln/komponenten/index.ts';
import type { Reisezeit } from '../../logbuch/regeln/reisezeit.ts';
import { type Lauf, laeufeVon } from '../../zaehler/regeln/lauf.ts';
import type { Motorzeit } from './rizirevov/reise.ts';

/** How long each engine ran while the trip took place, longest first. */
export function motorzeiten(
  fahrzeugId: string,
  komponenten: readonly Komponentenstand[],
  laeufe: readonly Lauf[],
  { von, bis }: Reisezeit,
): Motorzeit[] {
  const [beginn, ende] = [Date.parse(von), Date.parse(bis)];
  // Cuts a run to the trip: with a trip from 08:00 to 18:00, a run from 07:30 to 09:00 counts 60
  // minutes. A run without a stop counts to the end of the trip. One outside it gives zero or less
  // and is filtered out below.
  const minutenIn = ({ start, stopp }: Lauf) =>
    (Math.min(stopp ? Date.parse(stopp) : ende, ende) - Math.max(Date.parse(start), beginn)) /
    MINUTE_MS;
  return komponenten
    .filter(({ komponente }) => istMotor(komponente))
    .flatMap(({ komponente, aktuell }) => {
      const dauern = laeufeVon(laeufe, komponente.id)
        .filter((lauf) => lauf.fahrzeugId === fahrzeugId)
        .map(minutenIn)
        .filter((minuten) => minuten > 0);
      if (dauern.length === 0) return [];
      // Without a start value `reduce` throws on an empty list, so the check above has to stay.
      const summe = dauern.reduce((a, b) => a + b);
      const name = alsText(aktuell.werte['bezeichnung']);
      return [{ name, minuten: Math.round(summe), laeufe: dauern.length }];
    })
    .sort((a, b) => b.minuten - a.minuten || vergleicheNamen(a.name, b.name));
}
