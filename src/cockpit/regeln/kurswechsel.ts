import type { Ort } from './seemann/geometrie.ts';
import * as Seemann from './seemann/index.ts';
import type { Messung } from './segeln/start.ts';

/** Where the boat is and how it moves at the tap, and what the user has to say. */
export interface Kurslage extends Messung {
  readonly notiz?: unknown;
  readonly position?: (Ort & { readonly genauigkeit?: number | null }) | null;
}

export interface Kurswechseleingabe extends Kurslage {
  readonly grund?: unknown;
  /** As typed. */
  readonly steuerkurs?: unknown;
}

export interface Kursgewechselt {
  readonly id: string;
  readonly abschnittId: string;
  readonly datum: string;
  readonly zeit: string;
  readonly kurs: number | null;
  /** The entry has one. */
  readonly position: boolean;
  readonly text: string;
}

export const NUR_ZU_WASSER = 'Einen Kurswechsel gibt es nur bei Wasserfahrzeugen.';

/** The drift of the leg that ends here, and the steering course of the next. */
export function steuerkursSaetze(
  bisher: Seemann.Steuerkurs | null,
  position: Ort | null,
  neu: number | null,
): string[] {
  const { kursText, quelleText, versatzText } = Seemann;
  const versatz = bisher && Seemann.versatz(bisher.grad, bisher.start, position);
  return [
    versatz &&
      `Bisher Steuerkurs ${kursText(bisher.grad)} (${quelleText(bisher.quelle)}), ${versatzText(versatz)}.`,
    neu !== null && `Neuer Steuerkurs ${kursText(neu)} (von Hand).`,
  ].flatMap((satz) => satz || []);
}
