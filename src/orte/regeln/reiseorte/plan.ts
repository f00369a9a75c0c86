/*
 * Reads the planned stations of a trip from its stored values and tells which part a place plays
 * in them. planVergleich gives the role as a stored value, which GEPLANT labels for choices and
 * planText turns into a sentence.
 */
import { alsListe, textOderNull, type Werte } from '../../../kern/regeln/werte.ts';

export interface Plan {
  readonly startOrtId: string | null;
  readonly zielOrtId: string | null;
  readonly zwischenzielIds: readonly string[];
}

export type Planrolle = 'start' | 'zwischenziel' | 'ziel';
export type Planbezug = Planrolle | 'nein';

export const GEPLANT: readonly { readonly wert: Planbezug; readonly label: string }[] = [
  { wert: 'ziel', label: 'Geplantes Ziel' },
  { wert: 'zwischenziel', label: 'Geplantes Zwischenziel' },
  { wert: 'start', label: 'Geplanter Start' },
  { wert: 'nein', label: 'Nicht geplant' },
];

/**
 * The key type is unknown so that planText can look up any stored value; one that is not listed
 * gives null.
 */
const PLANTEXTE = new Map<unknown, string>([
  ['ziel', 'Das ist dein geplantes Ziel.'],
  ['zwischenziel', 'Das ist eines deiner geplanten Zwischenziele.'],
  ['start', 'Das ist dein geplanter Start.'],
  ['nein', 'Dieser Ort war nicht geplant.'],
]);

/** The plan in the values of an activity. */
export function planAus(werte: Werte): Plan {
  return {
    startOrtId: textOderNull(werte['startOrtId']),
    zielOrtId: textOderNull(werte['zielOrtId']),
    zwischenzielIds: alsListe(werte['zwischenzielIds']).map(String),
  };
}

export function planVorhanden(plan: Plan | null | undefined): boolean {
  return Boolean(plan && (plan.startOrtId || plan.zielOrtId || plan.zwischenzielIds.length > 0));
}

/** The home port of a round trip is reached as its destination. */
export function planVergleich(plan: Plan | null | undefined, ortId: unknown): Planbezug | null {
  // Null means that there is nothing to compare, while 'nein' means that a plan exists without
  // this place.
  if (!plan || !planVorhanden(plan) || !ortId) return null;
  if (plan.zielOrtId === ortId) return 'ziel';
  // Checked before the start, so a place that is both counts as an intermediate stop.
  if (plan.zwischenzielIds.some((id) => id === ortId)) return 'zwischenziel';
  return plan.startOrtId === ortId ? 'start' : 'nein';
}

export function planText(art: unknown): string | null {
  return PLANTEXTE.get(art) ?? null;
}
