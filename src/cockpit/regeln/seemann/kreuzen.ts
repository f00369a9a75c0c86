/** Tacking while it runs: the legs and the countdown to the next turn. */

import { istTafel } from '../../../kern/regeln/werte.ts';
import { dezimal, istZahl, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { type Kreuzplan, kreuzPlan, manoeverName } from './kreuzplan.ts';
import { dauerText } from './zahlen.ts';

export type Kreuzlauf = Kreuzplan & {
  readonly aktiv: true;
  /** The current leg counts from this instant, and has made so many nautical miles since. */
  seitMs: number;
  sm: number;
  schlag: number;
  /** Open until the boat has held a calm course on this leg. */
  refKurs: number | null;
};

export type Kreuzstand = Kreuzlauf | (Kreuzplan & { readonly aktiv: false });

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `kreuzen-${string}`]: {
      readonly id: string;
      readonly aktivitaetId: string;
      readonly stand: Kreuzstand | null;
      readonly geaendertAm: string;
    };
  }
}

export interface Kreuzrest {
  readonly faellig: boolean;
  /** Seconds or nautical miles. */
  readonly rest: number;
  readonly text: string;
}

const SPIELRAUM = 0.0001;

export function kreuzStart(plan: Kreuzplan, jetztMs: number): Kreuzlauf {
  return { ...plan, aktiv: true, seitMs: jetztMs, sm: 0, schlag: 1, refKurs: null };
}

/** A stored state may have come with a file. One that cannot count on is a plan, or nothing. */
export function kreuzstandAus(gespeichert: unknown): Kreuzstand | null {
  if (!istTafel(gespeichert)) return null;
  const geprueft = kreuzPlan(gespeichert);
  if (!geprueft.ok) return null;
  const { aktiv, seitMs, sm, schlag, refKurs } = gespeichert;
  if (aktiv !== true || !istZahl(seitMs)) return { ...geprueft.plan, aktiv: false };
  return {
    ...kreuzStart(geprueft.plan, seitMs),
    sm: zahlOderNull(sm) ?? 0,
    schlag: zahlOderNull(schlag) ?? 1,
    refKurs: zahlOderNull(refKurs),
  };
}

export function kreuzNeuZaehlen(z: Kreuzlauf, jetztMs: number, sm = 0): Kreuzlauf {
  return Object.assign(z, { seitMs: jetztMs, sm });
}

export function kreuzRest(z: Kreuzstand | null, jetztMs: number): Kreuzrest | null {
  if (!z?.aktiv) return null;
  const name = manoeverName(z);
  const nachStrecke = z.art === 'strecke';
  const rest = nachStrecke ? z.wert - z.sm : Math.round(z.wert * 60 - (jetztMs - z.seitMs) / 1000);
  if (rest <= SPIELRAUM) return { faellig: true, rest: 0, text: `Jetzt ${name}` };
  const noch = nachStrecke ? `${dezimal(rest, 2)} sm` : dauerText(rest);
  return { faellig: false, rest, text: `${name} in ${noch}` };
}

export function kreuzKurs(z: Kreuzlauf, schlag = z.schlag): number | null {
  return (schlag % 2 === 1 ? z.kurs1 : z.kurs2) ?? null;
}

export function kreuzNaechsterKurs(z: Kreuzlauf): number | null {
  return kreuzKurs(z, z.schlag + 1);
}
