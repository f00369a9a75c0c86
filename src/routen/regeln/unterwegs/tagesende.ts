import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { istZiel } from '../../../orte/regeln/reiseorte/aufenthalt.ts';
import { abstandKm } from '../routen/entfernung.ts';
import { hatPosition } from '../routen/punkt.ts';
import { HAFEN_KM } from './passagen.ts';

export interface Tagesbesuch {
  readonly zeit: string;
  readonly ortId: string | null;
}

export interface Tageseintrag {
  readonly artName: string;
  readonly zeit: string | null;
  readonly ausgeblendet: boolean;
  readonly breite: number | null;
  readonly laenge: number | null;
}

/**
 * The place where a day has ended: that of its last visit, unless the vehicle has gone on and arrived
 * elsewhere, and nobody has said where. The entries of the day come in their order.
 */
export function tagesendeOrt(
  besuche: readonly Tagesbesuch[],
  eintraege: readonly Tageseintrag[],
): string | null {
  const letzter = besuche
    .filter(({ ortId }) => ortId)
    .sort((a, b) => vergleicheTexte(a.zeit, b.zeit))
    .at(-1);
  const ankuenfte = eintraege.filter((e) => !e.ausgeblendet && istZiel(e.artName));
  const [dort, zuletzt] = [
    ankuenfte.findLast(({ zeit }) => zeit === letzter?.zeit),
    ankuenfte.at(-1),
  ];
  const anderswo = hatPosition(dort) && hatPosition(zuletzt) && abstandKm(dort, zuletzt) > HAFEN_KM;
  return anderswo ? null : (letzter?.ortId ?? null);
}
