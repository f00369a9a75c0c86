import { istZiel } from '../../../orte/regeln/reiseorte/aufenthalt.ts';
import type { Planort } from '../ort.ts';
import { abstandKm } from '../routen/entfernung.ts';
import { hatPosition } from '../routen/punkt.ts';
import { HAFEN_KM } from '../unterwegs/passagen.ts';
import type { Tagesbesuch, Tageseintrag } from '../unterwegs/tagesende.ts';

interface Eintrag extends Tageseintrag {
  /** The goal that was chosen with it. */
  readonly zielOrtId?: string | null;
}

/**
 * Whether a goal was reached and left again on a day, since it was last chosen on the way: whoever casts
 * off there has it proposed once more. The entries of the day come in their order.
 */
export function istVerlassen(
  ziel: Planort,
  besuche: readonly Tagesbesuch[],
  eintraege: readonly Eintrag[],
): boolean {
  const sichtbare = eintraege.filter(({ ausgeblendet }) => !ausgeblendet);
  const gewaehlt = sichtbare.findLastIndex(
    (eine) => eine.zielOrtId === ziel.id && !beieinander(eine, ziel),
  );
  const ankuenfte = sichtbare.slice(gewaehlt + 1).filter(({ artName }) => istZiel(artName));
  const besucht = ({ zeit }: Eintrag) =>
    besuche.some((besuch) => besuch.ortId === ziel.id && besuch.zeit === zeit);
  const erreicht = ankuenfte.find((eine) => besucht(eine) || beieinander(eine, ziel) === true);
  return !!erreicht && beieinander(erreicht, ankuenfte.at(-1)) === false;
}

/** Nothing where a position is missing. */
function beieinander(a: unknown, b: unknown): boolean | null {
  return hatPosition(a) && hatPosition(b) ? abstandKm(a, b) <= HAFEN_KM : null;
}
