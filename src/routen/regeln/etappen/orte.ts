/** Where each day starts and where it leads. Derived for every drawing, never stored. */
import type { Wahl } from '../../../kern/regeln/feld.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import type { OrtKurz } from '../ort.ts';

export type Herkunft = 'tag' | 'reise' | 'vortag' | 'ablegen';

export interface Tagesangaben {
  readonly id: string;
  readonly datum: string;
  /** The day's own choice. */
  readonly startOrtId?: Kennung;
  readonly zielOrtId?: Kennung;
  /** The goal that was chosen when casting off, and the place of the day's last visit. */
  readonly wunschOrtId?: Kennung;
  readonly tatsaechlichOrtId?: Kennung;
  /** Goals that were reached and left again. */
  readonly verlasseneOrtIds?: readonly string[];
}

export interface Tagesorte {
  readonly startOrtId: string | null;
  readonly startHerkunft: Herkunft | null;
  readonly zielOrtId: string | null;
  readonly zielHerkunft: Herkunft | null;
}

type Kennung = string | null | undefined;

export const HERKUNFT_TEXT: Readonly<Record<Herkunft, string>> = {
  tag: '',
  reise: 'aus der Planung der Reise',
  vortag: 'Ziel des Vortags',
  ablegen: 'beim Ablegen gewählt',
};

export function herkunftText(herkunft: Herkunft | null): string {
  return (herkunft && HERKUNFT_TEXT[herkunft]) ?? '';
}

/** A day starts where the one before has ended. Only a trip of one day lends its goal to the day. */
export function tagesOrte(reise: {
  readonly tage: readonly Tagesangaben[];
  readonly reiseStartId: Kennung;
  readonly reiseZielId: Kennung;
  readonly eintaegig: boolean;
}): Map<string, Tagesorte> {
  const orte = new Map<string, Tagesorte>();
  let bisher: Quelle = [reise.reiseStartId, 'reise'];
  for (const tag of reise.tage.toSorted((a, b) => vergleicheTexte(a.datum, b.datum))) {
    const [startOrtId, startHerkunft] = erste([tag.startOrtId, 'tag'], bisher);
    const [zielOrtId, zielHerkunft] = erste(
      [tag.zielOrtId, 'tag'],
      [tag.wunschOrtId, 'ablegen'],
      [reise.eintaegig ? reise.reiseZielId : null, 'reise'],
    );
    orte.set(tag.id, { startOrtId, startHerkunft, zielOrtId, zielHerkunft });
    const verlassen = zielOrtId && tag.verlasseneOrtIds?.includes(zielOrtId);
    bisher = [tag.tatsaechlichOrtId || (verlassen ? null : zielOrtId), 'vortag'];
  }
  return orte;
}

/** The visible places of the plan, or all without a plan; the chosen one always stays. */
export function ortOptionen(
  planIds: readonly Kennung[],
  orte: readonly Pick<OrtKurz, 'id' | 'name' | 'ausgeblendet'>[],
  gewaehlt: Kennung,
): Wahl[] {
  const plan = planIds.filter(Boolean);
  return orte
    .filter(
      ({ id, ausgeblendet }) =>
        id === gewaehlt || (!ausgeblendet && (!plan.length || plan.includes(id))),
    )
    .map(({ id, name }) => ({ wert: id, label: name }));
}

type Quelle = readonly [Kennung, Herkunft];

function erste(...quellen: Quelle[]): [string, Herkunft] | [null, null] {
  const [id, herkunft] = quellen.find(([kennung]) => kennung) ?? [];
  return id && herkunft ? [id, herkunft] : [null, null];
}
