import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { alsListe, textOderNull } from '../../kern/regeln/werte.ts';
import { zahlOderNull } from '../../kern/regeln/zahl.ts';
import { planWarnungen } from './planantwort.ts';
import { type Planungsangaben, routeFehler } from './route.ts';
import type { Planwarnung } from './routen/index.ts';

/** What the planning service said of the route of an activity or of a day. */
export interface Geplant {
  readonly warnungen: readonly Planwarnung[];
  readonly am: string | null;
  readonly dauerMin: number | null;
  /** The measures that the vehicle lacked, so that nothing was checked against them. */
  readonly fehlend: readonly string[];
}

/** What the user is told of a planning that worked. */
export interface Planbericht extends Omit<Geplant, 'am'> {
  readonly laengeKm: number;
}

export type Fehlerart = 'anmeldung' | 'keine-route' | 'netz' | 'dienst';
export type Planergebnis<Erfolg> = Ergebnis<Erfolg, { art?: Fehlerart }>;

export function gescheitert(art: Fehlerart, text: string) {
  return { ...routeFehler(text), art };
}

export function geplantAus(
  satz: { readonly id: string } & { readonly [K in keyof Planungsangaben]?: unknown },
): Geplant {
  return {
    warnungen: planWarnungen(satz.warnungen),
    am: textOderNull(satz.geplantAm),
    dauerMin: zahlOderNull(satz.dauerMin),
    fehlend: alsListe(satz.fehlendeAngaben).map(String),
  };
}
