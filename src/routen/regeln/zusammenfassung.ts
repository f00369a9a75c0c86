/** One row for each visible day of a trip, and their sums. */
import type { Dokument } from '../../kern/regeln/saetze.ts';
import type { Reisegesamt } from '../../kosten/regeln/reisekasse/index.ts';
import type { Tag } from '../../logbuch/regeln/geladen.ts';
import * as Etappen from './etappen/index.ts';
import { type Etappenbasis, type Etappenorte, tagOrte, tagPlan, tagRegel } from './etappenbasis.ts';
import type { Wetterregel, Wetterzeile } from './routen/index.ts';
import { ausgewertet, geholtFuer, istWetterdokument } from './wetter.ts';

export interface Reisezusammenfassung extends Omit<Etappen.Summen<Tageszeile>, 'zeilen'> {
  readonly ok: true;
  readonly tage: readonly Etappe[];
  readonly gesamt: Reisegesamt;
}

export type Etappe = Tageszeile & { readonly kosten: Etappen.Tageskosten };

interface Tageszeile extends Etappenorte {
  readonly id: string;
  readonly datum: string;
  /** Its date lies outside the period of the activity. */
  readonly ausserhalb: boolean;
  /** Older days name start and goal as free text. */
  readonly vonText: string | null;
  readonly nachText: string | null;
  readonly strecke: Etappen.Strecke | null;
  readonly ereignisse: { readonly anzahl: number; readonly text: string };
  readonly wetter: Tageswetter;
  /** What is missing before the weather can be fetched. */
  readonly wetterGrund: string | null;
}

export interface Tageswetter {
  readonly quelle: 'hand' | 'online' | 'unklar';
  readonly text: string | null;
  /** It holds for the day as it is planned now. */
  readonly aktuell: boolean;
  readonly abgerufenAm: string | null;
  readonly grund: string | null;
  readonly zeilen: readonly Wetterzeile[];
}

export function tageszeile(b: Etappenbasis, tag: Tag, wetterdokument: Dokument | null): Tageszeile {
  const { datum, von, nach } = tag.aktuell.werte;
  const [orte, plan] = [tagOrte(b, tag), tagPlan(b, tag)];
  return {
    ...orte,
    id: tag.objekt.id,
    datum,
    ausserhalb: tag.ausserhalb,
    vonText: von || null,
    nachText: nach || null,
    strecke: plan.strecke,
    ereignisse: Etappen.ereignisKurz(tag.ereignisse),
    wetter: tagWetter(tag, wetterdokument, plan, tagRegel(b), orte),
    wetterGrund: plan.grund,
  };
}

/** What was typed by hand goes before what was fetched. */
function tagWetter(
  tag: Tag,
  dok: Dokument | null,
  plan: Etappen.Tagesplan,
  regel: Wetterregel,
  orte: Etappen.Tagesorte,
): Tageswetter {
  const ohne = { text: null, aktuell: false, abgerufenAm: null, grund: null, zeilen: [] };
  const { wetterHand } = tag.aktuell.werte;
  if (wetterHand) return { ...ohne, quelle: 'hand', text: wetterHand, aktuell: true };
  if (!istWetterdokument(dok)) return { ...ohne, quelle: 'unklar', grund: plan.grund };
  const { zeilen, schwerste } = ausgewertet(dok, 0);
  const gleicheOrte = dok['startOrtId'] === orte.startOrtId && dok['zielOrtId'] === orte.zielOrtId;
  return {
    quelle: 'online',
    text:
      Etappen.wetterKurz(schwerste, dok.windEinheit) ??
      'Das Wettermodell liefert für diesen Tag keine Werte.',
    aktuell: gleicheOrte && geholtFuer(dok, plan.abfahrt, plan.kmh, regel),
    abgerufenAm: dok.abgerufenAm,
    grund: null,
    zeilen,
  };
}
