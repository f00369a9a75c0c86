import type { Verlaufsschritt } from '../../../kern/regeln/verlauf.ts';
import type { Wert } from '../../../kern/regeln/werte.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import type { Fristeintrag } from './frist.ts';

export function zaehlerIn(liste: readonly Zaehlereintrag[], id: unknown): Zaehlereintrag | null {
  return liste.find(({ zaehler }) => zaehler.id === id) ?? null;
}

/** The history of a deadline with the names of its counters in place of their identifiers. */
export function mitZaehlernamen(
  verlauf: readonly Verlaufsschritt<Fristeintrag>[],
  liste: readonly Zaehlereintrag[],
): Verlaufsschritt<Fristeintrag>[] {
  const name = (id: Wert) => id && (zaehlerIn(liste, id)?.label ?? 'unbekannter Zähler');
  return verlauf.map((schritt) => ({
    ...schritt,
    aenderungen: schritt.aenderungen.map((aenderung) =>
      aenderung.key === 'zaehlerId'
        ? { ...aenderung, alt: name(aenderung.alt), neu: name(aenderung.neu) }
        : aenderung,
    ),
  }));
}
