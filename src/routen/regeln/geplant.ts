import { alsListe, textOderNull, zahlOderNull } from '../../kern/regeln/feld.ts';
import { planWarnungen } from './planantwort.ts';
import type { Planungsangaben } from './route.ts';
import type { Planwarnung } from './routen/index.ts';

/** What the planning service said of the route of an activity or of a day. */
export interface Geplant {
  readonly warnungen: readonly Planwarnung[];
  readonly am: string | null;
  readonly dauerMin: number | null;
  /** The measures that the vehicle lacked, so that nothing was checked against them. */
  readonly fehlend: readonly string[];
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
