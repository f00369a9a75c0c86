import type { MobPunkt } from './weg.ts';

/** The case that a device records. */
export interface Aufzeichnung {
  readonly ereignisId: string;
  readonly aktivitaetId: string;
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    mobaktiv: { readonly id: 'mobaktiv'; readonly stand: Aufzeichnung | null };
    /** The ways of all cases of one activity, by the case. */
    [id: `gpsmob-${string}`]: {
      readonly id: string;
      readonly aktivitaetId: string;
      readonly mob: Readonly<Record<string, readonly MobPunkt[]>>;
      readonly geaendertAm: string;
    };
    /** Earlier versions wrote one for each case. */
    [id: `mobweg-${string}`]: { readonly id: string; readonly punkte?: readonly MobPunkt[] };
  }
}
