import type { Wahl } from '../../kern/regeln/feld.ts';
import * as Etappen from './etappen/index.ts';
import { type Etappenbasis, planOrtIds, tagIn, tagOrte } from './etappenbasis.ts';
import type { OrtKurz } from './ort.ts';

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
  readonly id: string;
  readonly name: string;
  readonly herkunft: Etappen.Herkunft;
  readonly herkunftText: string;
}

/** A place that was chosen stays selectable, whatever has become of it or of the plan. */
export function ortoptionenAus(
  b: Etappenbasis,
  gewaehlt: readonly unknown[],
  abschnittId: string | null,
): Ortoptionen {
  const plan = planOrtIds(b.lb);
  const optionen = Etappen.ortOptionen(plan, [...b.orte.values()], null);
  for (const ort of gewaehlt.flatMap((id) => b.orte.get(String(id)) ?? [])) {
    if (!optionen.some(({ wert }) => wert === ort.id))
      optionen.push({ wert: ort.id, label: ort.name });
  }
  const tag = tagIn(b, abschnittId);
  const { start, startHerkunft, ziel, zielHerkunft } = tagOrte(b, tag);
  const abgeleitet = {
    start: vonSelbst(start, startHerkunft),
    ziel: vonSelbst(ziel, zielHerkunft),
  };
  return { optionen, nurPlan: plan.length > 0, ...(tag && { abgeleitet }) };
}

function vonSelbst(ort: OrtKurz | null, herkunft: Etappen.Herkunft | null): AbgeleiteterOrt | null {
  if (!ort || !herkunft || herkunft === 'tag') return null;
  return { id: ort.id, name: ort.name, herkunft, herkunftText: Etappen.herkunftText(herkunft) };
}
