import type { Feld } from '../../regeln/feld.ts';
import { h, type Kind } from '../h.ts';

/** Fields that belong together, under a title where it helps. */
export interface Feldgruppe {
  readonly titel?: string | null | undefined;
  readonly hinweis?: Kind;
  readonly felder: readonly Feld[];
  /** Folded away under its title while none of its fields has a value or a message. */
  readonly klappbar?: boolean;
}

export function feldgruppe(
  { titel, hinweis }: Pick<Feldgruppe, 'titel' | 'hinweis'>,
  ...felder: Kind[]
): HTMLFieldSetElement {
  return h(
    'fieldset',
    { class: 'gruppe' },
    titel && h('legend', { text: titel }),
    Boolean(hinweis) && h('p', { class: 'hilfe' }, hinweis),
    felder,
  );
}
