import type { Daten } from '../../../kern/daten/daten.ts';
import type { Schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import type { Komponentenstand } from '../../../komponenten/regeln/komponente.ts';
import type { Ablauf } from '../../regeln/baukasten/ablauf.ts';
import type { Gerechnetes } from '../../regeln/baukasten/aktion.ts';

/** What every effect is prepared from. */
export interface Umfeld {
  readonly tuer: Daten;
  readonly ablauf: Ablauf;
  readonly fahrzeugId: string;
  readonly komponenten: readonly Komponentenstand[];
}

/** What one effect adds to the one write of the flow. Preparing it only reads. */
export interface Beitrag<Bericht> {
  /** For the entry of the event. */
  readonly werte: Gerechnetes;
  readonly schreiben: readonly Schreibeintrag[];
  readonly bericht: Bericht | null;
}

export const NICHTS: { ok: true } & Beitrag<never> = {
  ok: true,
  werte: {},
  schreiben: [],
  bericht: null,
};
