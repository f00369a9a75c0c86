/*
 * Sums up what happened when the requirements of a check were carried over into rules. Each target
 * comes with its plan, and regelbilanz turns the plans into overall counts and counts per target.
 * It only counts and changes nothing.
 */
import type { Plan } from './fortschreiben.ts';
import type { Ziel } from './zuordnen.ts';

/** What became of the requirements of a check as rules. */
export type Regelbilanz =
  | { readonly ok: false; readonly grund: 'fehler' | 'nicht-gefunden' }
  | (Zahlen & {
      readonly ok: true;
      readonly gleich: number;
      readonly ziele: readonly (Zahlen & Pick<Ziel, 'typ' | 'name'>)[];
      /** How many requirements belong to no place and no area. */
      readonly ohneZiel: number;
      /**
       * Can be set although ok is true, unlike the reasons of the failed case.
       */
      readonly grund: 'leer' | 'kein-gebiet' | null;
    });

interface Zahlen {
  readonly neu: number;
  readonly aktualisiert: number;
}

export function regelbilanz(
  plaene: readonly { readonly ziel: Ziel; readonly plan: Plan }[],
  ohneZiel: number,
  grund: 'leer' | 'kein-gebiet' | null,
): Regelbilanz {
  // With no plans every sum is 0.
  const summe = (zahl: (plan: Plan) => number) =>
    plaene.reduce((bisher, { plan }) => bisher + zahl(plan), 0);
  return {
    ok: true,
    neu: summe(({ anlegen }) => anlegen.length),
    aktualisiert: summe(({ aendern }) => aendern.length),
    gleich: summe(({ gleich }) => gleich),
    ziele: plaene.map(({ ziel: { typ, name }, plan }) => ({
      typ,
      name,
      neu: plan.anlegen.length,
      aktualisiert: plan.aendern.length,
    })),
    ohneZiel,
    grund,
  };
}
