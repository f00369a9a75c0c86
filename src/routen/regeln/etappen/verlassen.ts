import { beginntOderEndetFahrt } from '../../../logbuch/regeln/logbuch/ankunft.ts';
import { istWeiter, istZiel } from '../../../orte/regeln/reiseorte/aufenthalt.ts';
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
  const ankuenfte = seitWahl(ziel, eintraege).filter(({ artName }) => istZiel(artName));
  const erreicht = ankuenfte.find((eine) => istDort(eine, ziel, besuche));
  return !!erreicht && beieinander(erreicht, ankuenfte.at(-1)) === false;
}

/** The same from the moment of casting off there; but a round trip leads back to where it has begun. */
export function istRueckfahrt(
  ziel: Planort,
  besuche: readonly Tagesbesuch[],
  eintraege: readonly Eintrag[],
): boolean {
  const istHalt = ({ artName }: Eintrag) => beginntOderEndetFahrt(artName);
  const beginn = eintraege.find((eine) => !eine.ausgeblendet && istHalt(eine));
  if (beginn && istWeiter(beginn.artName) && beieinander(beginn, ziel)) return false;
  const halte = seitWahl(ziel, eintraege).filter(istHalt);
  const dort = halte.findLastIndex(
    (einer) => istZiel(einer.artName) && istDort(einer, ziel, besuche),
  );
  return dort >= 0 && dort < halte.length - 1;
}

function seitWahl(ziel: Planort, eintraege: readonly Eintrag[]): readonly Eintrag[] {
  const sichtbare = eintraege.filter(({ ausgeblendet }) => !ausgeblendet);
  const gewaehlt = sichtbare.findLastIndex(
    (eine) => eine.zielOrtId === ziel.id && !beieinander(eine, ziel),
  );
  return sichtbare.slice(gewaehlt + 1);
}

function istDort(eintrag: Eintrag, ziel: Planort, besuche: readonly Tagesbesuch[]): boolean {
  const besucht = besuche.some(({ ortId, zeit }) => ortId === ziel.id && zeit === eintrag.zeit);
  return besucht || beieinander(eintrag, ziel) === true;
}

/** Nothing where a position is missing. */
function beieinander(a: unknown, b: unknown): boolean | null {
  return hatPosition(a) && hatPosition(b) ? abstandKm(a, b) <= HAFEN_KM : null;
}
