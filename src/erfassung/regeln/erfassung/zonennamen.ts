/**
 * The machine-readable zone knows no ß, umlauts or hyphens: it writes SS, AE, OE, UE and a gap. The
 * print on the same card knows them, so the zone's names take their spelling from there.
 */

import { type Kandidat, zuPruefen } from './kandidat.ts';
import { normal } from './texte.ts';

/** A capital B within or behind small letters was an ß. */
const B_FUER_SZ = /([a-zäöü])B(?=[a-zäöü]|\W|$)/g;
const UMLAUT: Readonly<Record<string, string>> = { a: 'ä', o: 'ö', u: 'ü', A: 'Ä', O: 'Ö', U: 'Ü' };
/** The vowel of an AE, OE or UE that can be an umlaut. „Bauer“, „Neuer“ and „Quell“ have none. */
const UMSCHRIFT = /(?<![aeq])[aou]e/i;
/** So surely a hyphen must have been read to be one. */
const DEUTLICH = 60;

const ERGAENZT = 'Vom Druck ergänzt. Bitte prüfen.';
const VOLL = 'Die Zeile ist voll, wo der Name endet, sagt sie nicht. Bitte prüfen.';
const VIELLEICHT_STRICH = 'Ein Bindestrich steht dort als Lücke. Bitte prüfen.';
const VIELLEICHT_UMLAUT = 'Ein Umlaut steht dort als AE, OE oder UE. Bitte prüfen.';

/** Puts right, in place, an ß that was read as B and the zone's SS. Gives how many prints changed. */
export function szAbgleich(kandidaten: readonly Kandidat[]): number {
  const zone = kandidaten.filter(({ quelle, wert }) => quelle === 'mrz' && wert);
  let geaendert = 0;
  for (const druck of kandidaten) {
    const wert = druck.wert.replace(B_FUER_SZ, '$1ß');
    const gleiche = zone.filter((eine) => normal(eine.wert) === normal(wert));
    if (druck.quelle === 'mrz' || wert === druck.wert || !gleiche.length) continue;
    schreiben(druck, wert, 'Das ß ist mit der Maschinenzeile abgeglichen.');
    for (const eine of gleiche) {
      eine.hinweis = eine.hinweis.replace(' (dort steht ß als „SS“)', '');
      schreiben(eine, wert, 'Das ß ist mit der gedruckten Schreibweise abgeglichen.');
    }
    geaendert++;
  }
  return geaendert;
}

/** The candidates, those of the zone in the spelling of a print that says the same name. */
export function umlautAbgleich(kandidaten: readonly Kandidat[]): Kandidat[] {
  const drucke = kandidaten
    .filter(({ quelle, ok, wert }) => quelle !== 'mrz' && ok && wert)
    .sort((a, b) => b.konf - a.konf);
  return kandidaten.map((einer) => (einer.quelle === 'mrz' ? wieGedruckt(einer, drucke) : einer));
}

function wieGedruckt(zone: Kandidat, drucke: readonly Kandidat[]): Kandidat {
  for (const { wert, konf } of drucke) {
    const name = mitPunkten(wert, zone);
    if (!name) continue;
    if (zone.abgeschnitten) return zuPruefen(zone, ERGAENZT, name);
    const strichSicher = konf >= DEUTLICH || !name.includes('-');
    return strichSicher ? { ...zone, wert: name } : zuPruefen(zone, VIELLEICHT_STRICH, name);
  }
  if (zone.abgeschnitten) return zuPruefen(zone, VOLL);
  if (UMSCHRIFT.test(zone.wert)) return zuPruefen(zone, VIELLEICHT_UMLAUT);
  return zone.wert.includes(' ') ? zuPruefen(zone, VIELLEICHT_STRICH) : zone;
}

/**
 * A printed name with the dots that the zone proves: „Muller-Luedke“ beside „Mueller Luedke“ is
 * „Müller-Luedke“. Nothing where the two differ in more.
 */
function mitPunkten(gedruckt: string, { wert, abgeschnitten }: Kandidat): string | null {
  const zeichen = [...gedruckt];
  // For each printed letter a group with what the zone can have written: the match tells what it has.
  const gruppen = zeichen.map((eines, i) => {
    const form = normal(eines);
    const kannUmlaut = UMLAUT[eines] && !/[aeq]/i.test(zeichen[i - 1] ?? '');
    return kannUmlaut ? `(${form}e|${form})` : `(${form})`;
  });
  // A zone that was full has only the beginning of the name.
  const mindestens = abgeschnitten ? 1 : zeichen.length;
  for (let laenge = zeichen.length; laenge >= mindestens; laenge--) {
    const muster = new RegExp(`^${gruppen.slice(0, laenge).join('')}$`);
    const [, ...geschrieben] = muster.exec(normal(wert)) ?? [];
    if (geschrieben.length === 0) continue;
    const mitE = (eines: string, i: number) => geschrieben[i] === `${normal(eines)}e`;
    return zeichen.map((eines, i) => (mitE(eines, i) && UMLAUT[eines]) || eines).join('');
  }
  return null;
}

function schreiben(kandidat: Kandidat, wert: string, warum: string): void {
  kandidat.wert = wert;
  kandidat.hinweis = [kandidat.hinweis, warum].filter(Boolean).join(' ');
}
