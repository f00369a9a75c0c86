/*
 * Turns rows of a licence's class table into one entry per class, with start, end and key numbers,
 * and prints such entries as a single text. A row counts only if its first word, cleaned of other
 * signs, is a listed class and a date with a four-digit year follows. The confidence is the mean
 * over the rows that were taken.
 */
import { datenInText, datumAnzeige } from './datum.ts';
import { mittel, nachOben, type Seite, type Zeile } from './seite.ts';

export type Klasse = {
  readonly klasse: string;
  readonly von: string;
  readonly bis: string;
  /** The key numbers that restrict the class. */
  readonly zusatz: readonly string[];
};

export const KLASSEN = 'AM A1 A2 A B1 BE B C1E C1 CE C D1E D1 DE D T L S M'.split(' ');

/** The table on the back of a driving licence. Its columns must stand in one row. */
export function klassenTabelle(
  seite: Seite,
  heute: string,
): { readonly zeilen: Klasse[]; readonly konf: number } {
  const zeilen = new Map<string, Klasse>();
  const sicherheiten: number[] = [];
  for (const zeile of nachOben(seite)) {
    const gelesen = klasseAus(zeile, heute);
    // The first row of a class wins; a later one for the same class changes neither the entry nor
    // the confidence.
    if (!gelesen || zeilen.has(gelesen.klasse)) continue;
    zeilen.set(gelesen.klasse, gelesen);
    sicherheiten.push(zeile.konf);
  }
  return { zeilen: [...zeilen.values()], konf: Math.round(mittel(sicherheiten)) };
}

export function klassenTabelleText(zeilen: readonly Klasse[]): string {
  return zeilen
    .map(({ klasse, von, bis, zusatz }) => {
      const ende = bis && ` bis ${datumAnzeige(bis)}`;
      const zahlen = zusatz.length ? `, Schlüsselzahl ${zusatz.join(' ')}` : '';
      return `${klasse}: ab ${datumAnzeige(von)}${ende}${zahlen}`;
    })
    .join('; ');
}

function klasseAus({ woerter: [erstes, ...andere] }: Zeile, heute: string): Klasse | null {
  const klasse = (erstes?.t ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '');
  if (!KLASSEN.includes(klasse)) return null;
  const rest = andere.map(({ t }) => t).join(' ');
  const daten = datenInText(rest, 'ausgestellt', heute).filter(
    ({ roh, iso }) => iso && /^\d{1,2}\s*[.,]\s*\d{1,2}\s*[.,]\s*\d{4}$/.test(roh.trim()),
  );
  const [von, bis] = daten;
  if (!von?.iso) return null;
  // The dates are cut out first: one broken by a blank, such as 01 .02.1990, would otherwise leave
  // its 01 as a key number. From what remains, „79.03;“ becomes 79.03 and words fall away.
  const zusatz = daten
    .reduce((text, { roh }) => text.replace(roh, ''), rest)
    .split(/\s+/)
    .map((stueck) => stueck.replace(/[;,]+$/, ''))
    .filter((stueck) => /^\d{1,3}(?:[.,]\d{1,3}){0,2}$/.test(stueck));
  return { klasse, von: von.iso, bis: bis?.iso ?? '', zusatz };
}
