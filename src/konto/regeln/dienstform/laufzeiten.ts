import { istTafel } from '../../../kern/regeln/werte.ts';
import { kanonisch } from './kanonisch.ts';

/** When a device made or fetched something. */
const LAUFZEITEN = ['erstelltAm', 'aktualisiertAm', 'rueckAb', 'erfasstAm', 'zurueckAm', 'inhalt'];

/** Written once: a version that says less has lost something on its way, and numbers follow by themselves. */
const ENDGUELTIGE = ['eintraege', 'komponenteneintraege', 'zaehlerstaende', 'durchfuehrungen'];
const VON_SELBST = ['nr', 'korrekturZu', 'leihAenderung', 'leihEigen'];

/**
 * Whether the user loses nothing when his version gives way: it says the same and only came about at
 * another time, as when two devices of a borrower each take up one lending, or one of them is that of the
 * vehicle's owner, who has it by now. A borrowed vehicle is as the list of his lendings says.
 */
export function nichtsZuEntscheiden(tabelle: string, eigene: unknown, dortige: unknown): boolean {
  if ([eigene, dortige].some((satz) => istTafel(satz) && (satz['vomBesitzer'] || satz['geliehen'])))
    return true;
  const [hier, dort] = [ohneLaufzeiten(eigene), ohneLaufzeiten(dortige)];
  if (!ENDGUELTIGE.includes(tabelle) || !istTafel(hier)) return kanonisch(dort) === kanonisch(hier);
  return Object.entries(hier).every(
    ([name, inhalt]) =>
      VON_SELBST.includes(name) || (istTafel(dort) && enthaelt(dort[name], inhalt)),
  );
}

function ohneLaufzeiten(wert: unknown): unknown {
  if (Array.isArray(wert)) return wert.map(ohneLaufzeiten);
  if (!istTafel(wert)) return wert;
  return Object.fromEntries(
    Object.entries(wert).flatMap(([name, inhalt]) =>
      LAUFZEITEN.includes(name) ? [] : [[name, ohneLaufzeiten(inhalt)]],
    ),
  );
}

function enthaelt(ganzes: unknown, teil: unknown): boolean {
  if (teil === null || teil === undefined || (Array.isArray(teil) && teil.length === 0))
    return true;
  if (!istTafel(ganzes) || !istTafel(teil)) return kanonisch(ganzes) === kanonisch(teil);
  return Object.entries(teil).every(([name, wert]) => enthaelt(ganzes[name], wert));
}
