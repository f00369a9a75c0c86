import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { imJahrBeschnitten, tagNr } from '../kalender.ts';

export interface Zeitraum {
  readonly vonDatum?: unknown;
  readonly bisDatum?: unknown;
}

export interface Nutzung {
  /** Up to and including today. */
  readonly genutzt: number;
  readonly geplant: number;
}

export interface Ablesung {
  readonly datum: string;
  readonly wert: number;
}

export interface Jahresstrecke {
  readonly km: number;
  readonly ab: string;
  readonly bis: string;
  /** There is no reading before the year: the distance counts from the first one in it. */
  readonly ohneAnfang: boolean;
}

/** The days of a year on which at least one activity runs. */
export function nutzungstage(
  aktivitaeten: readonly Zeitraum[],
  jahr: number,
  heute: string,
): Nutzung {
  const tage = new Set<number>();
  for (const { vonDatum, bisDatum } of aktivitaeten) {
    const [erster, letzter] = imJahrBeschnitten(tagNr(vonDatum), tagNr(bisDatum || vonDatum), jahr);
    for (let tag = erster; tag <= letzter; tag++) tage.add(tag);
  }
  const heuteNr = tagNr(heute);
  const genutzt = [...tage].filter((tag) => tag <= heuteNr).length;
  return { genutzt, geplant: tage.size - genutzt };
}

/** From the last reading before the year to the last one in it, up to today. */
export function kilometerImJahr(
  staende: readonly Ablesung[],
  jahr: number,
  heute: string,
): Jahresstrecke | null {
  const folge = bisJahresende(staende, jahr, heute).sort(
    (a, b) => vergleicheTexte(a.datum, b.datum) || a.wert - b.wert,
  );
  const neujahr = `${jahr}-01-01`;
  const vorher = folge.findLast(({ datum }) => datum < neujahr);
  const [anfang, ende] = [vorher ?? folge[0], folge.at(-1)];
  if (!anfang || !ende || ende.wert <= anfang.wert) return null;
  return { km: ende.wert - anfang.wert, ab: anfang.datum, bis: ende.datum, ohneAnfang: !vorher };
}

function bisJahresende(staende: readonly Ablesung[], jahr: number, heute: string): Ablesung[] {
  const silvester = `${jahr}-12-31`;
  const ende = heute < silvester ? heute : silvester;
  return staende.filter(({ datum, wert }) => datum && datum <= ende && Number.isFinite(wert));
}
