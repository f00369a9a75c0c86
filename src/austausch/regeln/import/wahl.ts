import { alsText, gekuerzt } from '../../../kern/regeln/werte.ts';
import { type Lesezelle, spalteName, spaltenRaten, type Tabelle } from '../austausch/index.ts';
import { zelleLeer } from '../tabellen.ts';
import { importziele } from './ziele.ts';

/** What the user has chosen of a file, up to the preview of the import. */
export interface Importwahl {
  readonly blaetter: readonly Tabelle[];
  readonly blatt: number;
  readonly hatKopf: boolean;
  /** The row of the headings, below what may stand above them as a title; -1 without headings. */
  readonly kopf: number;
  /** The kind of all rows; empty when a column tells it. */
  readonly artId: string;
  /** The target of each column; no target stands at two of them. */
  readonly zuordnung: readonly string[];
}

/** What the preview and the import make of that. */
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

const BEISPIELLAENGE = 24;
const TITELLAENGE = 120;
/** So far down the headings are looked for. */
const MAX_TITELZEILEN = 10;

/** The first look at a file. */
export function neueWahl(blaetter: readonly Tabelle[]): Importwahl {
  return neuGeraten({ blaetter, blatt: 0, hatKopf: true, kopf: 0, artId: '', zuordnung: [] });
}

/** Another sheet or another first row: what was assigned says nothing about these columns. */
export function neuGeraten(wahl: Importwahl): Importwahl {
  const kopf = wahl.hatKopf ? kopfstelle(alleZeilen(wahl)) : -1;
  return ergaenzt({ ...wahl, kopf, zuordnung: [] });
}

/** For another kind the assignments stay as far as the kind has them. */
export function mitArt(wahl: Importwahl, artId: string): Importwahl {
  return ergaenzt({ ...wahl, artId });
}

/** Takes the target from the column that has it. */
export function zugeordnet(wahl: Importwahl, spalte: number, ziel: string): Importwahl {
  const zuordnung = wahl.zuordnung.map((bisher, i) => {
    if (i === spalte) return ziel;
    return bisher === ziel ? '' : bisher;
  });
  return { ...wahl, zuordnung };
}

export function importangaben(wahl: Importwahl): Importangaben {
  const { zuordnung, artId } = wahl;
  return { zeilen: datenzeilen(wahl), zuordnung, titel: kopfzeile(wahl), artId, ersteNr: 1 };
}

export function datenzeilen(wahl: Importwahl): readonly Lesezelle[][] {
  return alleZeilen(wahl).slice(wahl.kopf + 1);
}

/** Cells that are only coloured make no column. */
export function istLeer(wahl: Importwahl, spalte: number): boolean {
  return zelleLeer(kopfzeile(wahl)[spalte]) && !beispiele(wahl, spalte);
}

export function spaltentitel(wahl: Importwahl, spalte: number): string {
  return kurz(alsText(kopfzeile(wahl)[spalte]), TITELLAENGE) || `Spalte ${spalteName(spalte)}`;
}

/** The first two filled cells of a column, each short enough for a line of help. */
export function beispiele(wahl: Importwahl, spalte: number): string {
  const texte: string[] = [];
  for (const zeile of datenzeilen(wahl)) {
    const text = alsText(zeile[spalte]);
    if (text) texte.push(kurz(text, BEISPIELLAENGE));
    if (texte.length === 2) break;
  }
  return texte.join(' · ');
}

function kurz(text: string, laenge: number): string {
  return text.length > laenge ? `${gekuerzt(text, laenge - 1)}…` : text;
}

/** Keeps the targets that are still offered and guesses for the columns without one. */
function ergaenzt(wahl: Importwahl): Importwahl {
  const ziele = importziele(wahl.artId);
  const spalten = alleZeilen(wahl).reduce((bisher, zeile) => Math.max(bisher, breite(zeile)), 0);
  const behalten = Array.from({ length: spalten }, (_, i) => {
    const ziel = wahl.zuordnung[i] ?? '';
    return ziele.some(({ key }) => key === ziel) ? ziel : '';
  });
  const kopf = kopfzeile(wahl);
  const geraten = spaltenRaten(
    behalten.map((_, i) => kopf[i]),
    ziele.filter(({ key }) => !behalten.includes(key)),
  );
  return { ...wahl, zuordnung: behalten.map((ziel, i) => ziel || (geraten[i] ?? '')) };
}

function alleZeilen({ blaetter, blatt }: Pick<Importwahl, 'blaetter' | 'blatt'>) {
  return blaetter[blatt]?.zeilen ?? [];
}

function kopfzeile(wahl: Importwahl): readonly Lesezelle[] {
  return alleZeilen(wahl)[wahl.kopf] ?? [];
}

/** The row that names most fields, or else the first one that is more than a title. */
function kopfstelle(zeilen: readonly Lesezelle[][]): number {
  const obere = zeilen.slice(0, MAX_TITELZEILEN);
  const ziele = importziele(null);
  const treffer = obere.map((zeile) => spaltenRaten(zeile, ziele).filter(Boolean).length);
  const meiste = Math.max(0, ...treffer);
  if (meiste > 1) return treffer.indexOf(meiste);
  const gefuellt = (zeile: Lesezelle[]) => zeile.filter((zelle) => !zelleLeer(zelle)).length;
  return meiste > 0
    ? 0
    : Math.max(
        0,
        obere.findIndex((zeile) => gefuellt(zeile) > 1),
      );
}

function breite(zeile: readonly Lesezelle[]): number {
  return zeile.findLastIndex((zelle) => !zelleLeer(zelle)) + 1;
}
