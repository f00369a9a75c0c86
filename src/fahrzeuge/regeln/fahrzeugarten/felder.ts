/*
 * Builds the complete field descriptions of a vehicle kind from its field list and the shared
 * catalogue. Sections and starting values both go through the same merge in felder, so a field
 * missing from the kind's list appears in neither the form sections nor the suitability defaults.
 * An unknown kind yields no fields, no sections and empty starting values.
 */
import type { Feld, Option } from '../../../kern/regeln/feld.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { art } from './baum.ts';
import { eignungListe, eignungVorschlag } from './eignung.ts';
import { feldname } from './feldlisten.ts';
import { FELDER, GRUPPEN, type Gruppenname } from './katalog.ts';

export interface Feldgruppe {
  readonly id: Gruppenname;
  readonly titel: string;
  readonly felder: readonly Feld[];
}

/** The fields of a kind besides the name; none for a kind that this device does not know. */
export function felder(artId: string): Feld[] {
  return (art(artId)?.felder ?? []).map((angabe) => {
    const key = feldname(angabe);
    // Later spreads win: { key: 'breite', label: 'Spannweite' } changes the label but keeps the
    // catalogue's typ and einheit. A plain name spreads false, which adds nothing.
    return {
      ...FELDER[key],
      ...(typeof angabe === 'object' && angabe),
      ...(key === 'eignung' && { optionen: eignungOptionen(artId) }),
      key,
    };
  });
}

export function gruppen(artId: string): Feldgruppe[] {
  const alle = felder(artId);
  // Sections follow the order of GRUPPEN, fields within one keep the list's order, and empty
  // sections drop out.
  return GRUPPEN.map(({ id, titel }) => ({
    id,
    titel,
    felder: alle.filter((feld) => feld.gruppe === id),
  })).filter((gruppe) => gruppe.felder.length > 0);
}

/** The values that the form of a new vehicle starts with. */
export function vorgabe(artId: string): Werte {
  const hatEignung = felder(artId).some((feld) => feld.key === 'eignung');
  const eignung = hatEignung ? eignungVorschlag(artId) : [];
  // A non-empty proposal replaces any eignung among the kind's own defaults; an empty one adds no
  // key.
  return { ...art(artId)?.vorgabe, ...(eignung.length > 0 && { eignung }) };
}

function eignungOptionen(artId: string): Option[] {
  return eignungListe(artId).map(({ wert, label, eigen }) => ({
    wert,
    label: eigen ? `${label} (eigener Punkt)` : label,
  }));
}
