import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { istWaehlbar } from '../../../fahrzeuge/regeln/pruefung.ts';
import type { Textantwort } from '../../../kern/regeln/ergebnis.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import { ART_ZIEL, type Lesezelle } from '../austausch/index.ts';
import { einordnen } from './einordnen.ts';
import { zeilenLesen } from './zeilen.ts';
import { zielnamen } from './ziele.ts';

/** The most rows of vehicles in one import. */
const IMPORT_MAX = 1000;

export interface Importangaben {
  /** The rows below the header. */
  readonly zeilen: readonly (readonly (Lesezelle | null | undefined)[])[];
  /** The target of each column; empty for one that is not taken over. */
  readonly zuordnung: readonly string[];
  /** The heading of each column, which may name the unit of the numbers below it. */
  readonly titel?: readonly Lesezelle[];
  /** The kind of all rows; empty when a column tells it. */
  readonly artId?: string | null;
  /** The number that the first row is shown with. */
  readonly ersteNr?: number;
}

export type Zeilenstatus = 'neu' | 'vorhanden' | 'doppelt' | 'fehler';

export interface Importzeile {
  readonly nr: number;
  readonly status: Zeilenstatus;
  readonly artId: string | null;
  readonly artName: string;
  readonly bezeichnung: string;
  readonly kennung: string;
  /** What is stored for the row; nothing without a kind. */
  readonly werte: Werte | null;
  readonly fehlerListe: readonly string[];
}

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
  if (gelesene.length === 0) {
    return { ok: false, fehler: 'In den zugeordneten Spalten steht nichts.' };
  }
  const zeilen = einordnen(gelesene, vorhandene);
  return { ok: true, zeilen, zaehlung: gezaehlt(zeilen), nichtVerwendet: zielnamen(ohneFeld) };
}

function einwandGegen({ zeilen, zuordnung, artId }: Importangaben): string | null {
  if (zeilen.length > IMPORT_MAX) {
    return `Die Tabelle hat mehr als ${IMPORT_MAX} Zeilen. Bitte in kleinere Dateien teilen.`;
  }
  if (zeilen.length === 0) return 'Unter der Kopfzeile stehen keine Zeilen.';
  if (artId && !istWaehlbar(artId)) return 'Bitte die Fahrzeugart wählen.';
  if (!artId && !zuordnung.includes(ART_ZIEL)) {
    return 'Bitte die Fahrzeugart wählen oder eine Spalte mit der Fahrzeugart zuordnen.';
  }
  if (!['bezeichnung', 'marke', 'modell'].some((key) => zuordnung.includes(key))) {
    return 'Bitte mindestens eine Spalte der Bezeichnung zuordnen. Es geht auch mit Marke oder Modell.';
  }
  return null;
}

function gezaehlt(zeilen: readonly Importzeile[]): Importbild['zaehlung'] {
  const zaehlung = { neu: 0, vorhanden: 0, doppelt: 0, fehler: 0 };
  for (const { status } of zeilen) zaehlung[status]++;
  return zaehlung;
}
