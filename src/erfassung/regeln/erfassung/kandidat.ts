import { type Datumsart, datumLesen } from './datum.ts';

/** Where a value was found: in the machine-readable zone, behind a number, beside a caption, … */
export type Quelle =
  'mrz' | 'marke' | 'beschriftung' | 'tabelle' | 'muster' | 'rest' | 'lernen' | 'hand';

/** One reading of one field from one place. Readers propose many; `entscheiden` weighs them. */
export type Kandidat = {
  wert: string;
  readonly konf: number;
  readonly quelle: Quelle;
  /** False for a value that is known to be doubtful. */
  readonly ok: boolean;
  hinweis: string;
  /** A check digit agrees with it, or the sum of others. */
  readonly geprueft?: boolean;
  /** Which reading of the capture it comes from. */
  readonly lesung?: number;
  /** The value may go on: the zone has no room for long names. */
  readonly abgeschnitten?: boolean;
};

/** What a reader found, by the role of the field. */
export type Kandidaten = Record<string, Kandidat[]>;

export const ZIFFER_ANGEPASST =
  'Eine Ziffer war nicht sicher gelesen und wurde angepasst. Bitte prüfen.';

export function kandidat(
  wert: string,
  konf: number,
  quelle: Quelle,
  ok = true,
  hinweis = '',
): Kandidat {
  return { wert, konf: Math.min(100, Math.max(0, Math.round(konf))), quelle, ok, hinweis };
}

/** So unsure that the field asks to be checked. */
export function zuPruefen(einer: Kandidat, warum: string, wert = einer.wert): Kandidat {
  const hinweis = [einer.hinweis, warum].filter(Boolean).join(' ');
  return { ...einer, wert, konf: Math.min(55, einer.konf), hinweis };
}

export function einsKandidat(
  felder: Kandidaten,
  rolle: string,
  neuer: Kandidat | null | undefined | false,
): void {
  if (neuer) felder[rolle] = [...(felder[rolle] ?? []), neuer];
}

export function vereint(...alle: readonly Kandidaten[]): Kandidaten {
  const felder: Kandidaten = {};
  for (const [rolle, liste] of alle.flatMap((eine) => Object.entries(eine))) {
    felder[rolle] = [...(felder[rolle] ?? []), ...liste];
  }
  return felder;
}

export function datumKandidat(
  text: string,
  konf: number,
  quelle: Quelle,
  art: Datumsart,
  heute: string,
  hinweis = '',
): Kandidat | null {
  const datum = datumLesen(text, art, heute);
  if (!datum) return null;
  const { iso, korrigiert, roh } = datum;
  if (!iso) {
    return kandidat(roh || text, Math.min(40, konf), quelle, false, 'Kein gültiges Datum gelesen.');
  }
  if (!korrigiert) return kandidat(iso, konf, quelle, true, hinweis);
  return kandidat(iso, Math.min(55, konf), quelle, true, ZIFFER_ANGEPASST);
}
