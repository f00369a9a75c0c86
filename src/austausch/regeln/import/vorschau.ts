/*
 * Builds the preview of an import. Objections to the table as a whole come first and end it with a
 * message; otherwise the rows are read, given a status and counted. Errors in single rows do not
 * stop the preview but stay with their rows.
 */
import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istWaehlbar } from '../../../fahrzeuge/regeln/pruefung.ts';
import type { Textantwort } from '../../../kern/regeln/ergebnis.ts';
import { ART_ZIEL } from '../austausch/index.ts';
import { einordnen, type Importzeile, type Zeilenstatus } from './einordnen.ts';
import type { Importangaben } from './wahl.ts';
import { zeilenLesen } from './zeilen.ts';
import { zielnamen } from './ziele.ts';

/** The most rows of vehicles in one import. */
const IMPORT_MAX = 1000;

export interface Importbild {
  readonly zeilen: readonly Importzeile[];
  readonly zaehlung: Readonly<Record<Zeilenstatus, number>>;
  /** Fields with a value in some row whose kind lacks them. */
  readonly nichtVerwendet: readonly string[];
}

/** What an import would do with each row. It never touches a vehicle that is there already. */
export function importvorschau(
  angaben: Importangaben,
  vorhandene: readonly Fahrzeugstand[],
  jahr: number,
): Textantwort<Importbild> {
  const einwand = einwandGegen(angaben);
  if (einwand) return { ok: false, fehler: einwand };
  const { gelesene, ohneFeld } = zeilenLesen(angaben, jahr);
  // Rows can exist and still be blank in each assigned column, which the earlier check of the row
  // count does not notice.
  if (gelesene.length === 0) {
    return { ok: false, fehler: 'In den zugeordneten Spalten steht nichts.' };
  }
  const zeilen = einordnen(gelesene, vorhandene);
  return { ok: true, zeilen, zaehlung: gezaehlt(zeilen), nichtVerwendet: zielnamen(ohneFeld) };
}

function einwandGegen({ zeilen, zuordnung, artId }: Importangaben): string | null {
  // Blank rows count here as well, since nothing has been read yet: 1000 rows pass, 1001 do not.
  if (zeilen.length > IMPORT_MAX) {
    return `Die Tabelle hat mehr als ${IMPORT_MAX} Zeilen. Bitte in kleinere Dateien teilen.`;
  }
  if (zeilen.length === 0) return 'Unter der Kopfzeile stehen keine Zeilen.';
  if (artId && !istWaehlbar(artId)) return 'Bitte die Fahrzeugart wählen.';
  if (!artId && !zuordnung.includes(ART_ZIEL)) {
    return 'Bitte die Fahrzeugart wählen oder eine Spalte mit der Fahrzeugart zuordnen.';
  }
  // Brand or model is enough because the reading of the rows builds a missing name from them.
  if (!['bezeichnung', 'marke', 'modell'].some((key) => zuordnung.includes(key))) {
    return 'Bitte mindestens eine Spalte der Bezeichnung zuordnen. Es geht auch mit Marke oder Modell.';
  }
  return null;
}

function gezaehlt(zeilen: readonly Importzeile[]): Importbild['zaehlung'] {
  // Each status starts at 0, so one that does not occur still has a number.
  const zaehlung = { neu: 0, vorhanden: 0, doppelt: 0, fehler: 0 };
  for (const { status } of zeilen) zaehlung[status]++;
  return zaehlung;
}
