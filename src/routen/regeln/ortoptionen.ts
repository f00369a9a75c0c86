import type { AktivitaetWerte } from '../../aktivitaeten/regeln/aktivitaet.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';

/** The places that a day can start from and lead to. */
export interface Ortoptionen {
  readonly optionen: readonly Wahl[];
  /** The activity has planned places, and only those are offered. */
  readonly nurPlan: boolean;
  /** What counts for the day while its own field is empty. */
  readonly abgeleitet?: {
    readonly start: AbgeleiteterOrt | null;
    readonly ziel: AbgeleiteterOrt | null;
  };
}

export interface AbgeleiteterOrt {
  readonly name: string;
  readonly herkunftText: string;
}

/** A place that was chosen stays selectable, whatever has become of it or of the plan. */
export function ortoptionenAus(
  { startOrtId, zwischenzielIds, zielOrtId }: AktivitaetWerte,
  orte: readonly Stand<Objekt>[],
  gewaehlt: readonly unknown[],
): Ortoptionen {
  const plan = [startOrtId, ...zwischenzielIds, zielOrtId].filter(Boolean);
  const nurPlan = plan.length > 0;
  const angeboten = orte.filter(
    ({ objekt, aktuell }) =>
      aktuell.werte['ausgeblendet'] !== 'ja' && (!nurPlan || plan.includes(objekt.id)),
  );
  const bisherige = gewaehlt.flatMap((id) => orte.find(({ objekt }) => objekt.id === id) ?? []);
  const optionen = [...new Set([...angeboten, ...bisherige])].map(({ objekt, aktuell }) => ({
    wert: objekt.id,
    label: String(aktuell.werte['bezeichnung']),
  }));
  return { optionen, nurPlan };
}
