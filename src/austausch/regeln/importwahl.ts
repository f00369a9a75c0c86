import { alsText } from '../../kern/regeln/werte.ts';
import { type Lesezelle, spalteName, spaltenRaten, type Tabelle } from './austausch/index.ts';
import type { Importangaben } from './importvorschau.ts';
import { importziele } from './importziele.ts';

/** What the user has chosen of a file, up to the preview of the import. */
export interface Importwahl {
  readonly blaetter: readonly Tabelle[];
  readonly blatt: number;
  /** The first row holds the headings. */
  readonly hatKopf: boolean;
  /** The kind of all rows; empty when a column tells it. */
  readonly artId: string;
  /** The target of each column; no target stands at two of them. */
  readonly zuordnung: readonly string[];
}

const BEISPIELLAENGE = 24;

/** The first look at a file. */
export function neueWahl(blaetter: readonly Tabelle[]): Importwahl {
  return neuGeraten({ blaetter, blatt: 0, hatKopf: true, artId: '', zuordnung: [] });
}

/** Another sheet or another first row: what was assigned says nothing about these columns. */
export function neuGeraten(wahl: Importwahl): Importwahl {
  return ergaenzt({ ...wahl, zuordnung: [] });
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
  return { zeilen: datenzeilen(wahl), zuordnung, artId, ersteNr: 1 };
}

export function datenzeilen({ hatKopf, ...wahl }: Importwahl): readonly Lesezelle[][] {
  return alleZeilen(wahl).slice(hatKopf ? 1 : 0);
}

export function spaltentitel(wahl: Importwahl, spalte: number): string {
  return alsText(kopfzeile(wahl)[spalte]) || `Spalte ${spalteName(spalte)}`;
}

/** The first two filled cells of a column, each short enough for a line of help. */
export function beispiele(wahl: Importwahl, spalte: number): string {
  const texte: string[] = [];
  for (const zeile of datenzeilen(wahl)) {
    const text = alsText(zeile[spalte]);
    if (text)
      texte.push(text.length > BEISPIELLAENGE ? `${text.slice(0, BEISPIELLAENGE - 1)}…` : text);
    if (texte.length === 2) break;
  }
  return texte.join(' · ');
}

/** Keeps the targets that are still offered and guesses for the columns without one. */
function ergaenzt(wahl: Importwahl): Importwahl {
  const ziele = importziele(wahl.artId);
  const spalten = alleZeilen(wahl).reduce((breite, zeile) => Math.max(breite, zeile.length), 0);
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
  return (wahl.hatKopf && alleZeilen(wahl)[0]) || [];
}
