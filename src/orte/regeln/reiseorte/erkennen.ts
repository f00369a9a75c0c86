import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../../kern/regeln/ausblenden.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/ortsnamen.ts';
import { type Ortstand, positionVon, type Standortstand } from '../saetze.ts';

/** Pitches and harbours lie close together: a wider circle finds places where nobody has been. */
export const ORT_RADIUS_M = 150;

interface Stelle {
  readonly ortId: string;
  readonly standortId: string | null;
  readonly name: string;
}

export interface Kandidat extends Stelle {
  readonly breite: number;
  readonly laenge: number;
}

export interface Vorschlag extends Stelle {
  /** In whole metres. */
  readonly abstand: number;
}

/** What can be recognised at a position: the visible places, then their visible sites. */
export function kandidaten(
  orte: readonly Ortstand[],
  standorte: readonly Standortstand[],
): Kandidat[] {
  const sichtbare = orte.filter((ort) => !istAusgeblendet(ort));
  const ortNamen = new Map(sichtbare.map((ort) => [ort.objekt.id, nameVon(ort)]));
  return [
    ...sichtbare.flatMap((ort) =>
      mitPosition(ort, { ortId: ort.objekt.id, standortId: null, name: nameVon(ort) }),
    ),
    ...standorte.flatMap((standort) => {
      const { id: standortId, ortId } = standort.objekt;
      if (!ortNamen.has(ortId) || istAusgeblendet(standort)) return [];
      const name = `${ortNamen.get(ortId)}, ${nameVon(standort)}`;
      return mitPosition(standort, { ortId, standortId, name });
    }),
  ];
}

/** Of two at the same distance the earlier one wins, so a place beats its own site. */
export function naechster(
  liste: readonly Kandidat[],
  breite: unknown,
  laenge: unknown,
  radius = ORT_RADIUS_M,
): Vorschlag | null {
  if (typeof breite !== 'number' || typeof laenge !== 'number') return null;
  let bester: Vorschlag | null = null;
  for (const kandidat of liste) {
    const abstand = entfernungMeter(breite, laenge, kandidat.breite, kandidat.laenge);
    if (bester ? abstand < bester.abstand : abstand <= radius) {
      const { ortId, standortId, name } = kandidat;
      bester = { ortId, standortId, name, abstand };
    }
  }
  return bester && { ...bester, abstand: Math.round(bester.abstand) };
}

function mitPosition({ aktuell }: Ortstand, stelle: Stelle): Kandidat[] {
  const position = positionVon(aktuell.werte);
  return position ? [{ ...stelle, ...position }] : [];
}
