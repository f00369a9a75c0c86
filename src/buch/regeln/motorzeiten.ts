import { bis, von } from '../../aktivitaeten/regeln/aktivitaeten/zeitraum.ts';
import type { AktivitaetGeladen } from '../../aktivitaeten/regeln/geladen.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { MINUTE_MS } from '../../kern/regeln/zeit.ts';
import type { Komponentenstand } from '../../komponenten/regeln/komponente.ts';
import { istMotor } from '../../komponenten/regeln/komponenten/index.ts';
import { type Lauf, laeufeVon } from '../../zaehler/regeln/lauf.ts';
import type { Motorzeit } from './rizirevov/reise.ts';

/** How long each engine ran from the start of a trip to its end or up to now, longest first. */
export function motorzeiten(
  { aktuell: { werte }, fahrzeug }: AktivitaetGeladen,
  komponenten: readonly Komponentenstand[],
  laeufe: readonly Lauf[],
  jetzt: string,
): Motorzeit[] {
  const beginn = Date.parse(von(werte));
  const ende = Math.min(Date.parse(bis(werte)), Date.parse(jetzt));
  const minutenIn = ({ start, stopp }: Lauf) =>
    (Math.min(stopp ? Date.parse(stopp) : ende, ende) - Math.max(Date.parse(start), beginn)) /
    MINUTE_MS;
  return komponenten
    .filter(({ komponente }) => istMotor(komponente))
    .flatMap(({ komponente, aktuell }) => {
      const dauern = laeufeVon(laeufe, komponente.id)
        .filter(({ fahrzeugId }) => fahrzeugId === fahrzeug.id)
        .map(minutenIn)
        .filter((minuten) => minuten > 0);
      if (dauern.length === 0) return [];
      const summe = dauern.reduce((a, b) => a + b);
      const name = alsText(aktuell.werte['bezeichnung']);
      return [{ name, minuten: Math.round(summe), laeufe: dauern.length }];
    })
    .sort((a, b) => b.minuten - a.minuten || vergleicheNamen(a.name, b.name));
}
