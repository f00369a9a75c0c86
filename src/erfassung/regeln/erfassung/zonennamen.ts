/**
 * The machine-readable zone knows neither ß nor umlauts: it writes SS, AE, OE and UE. The print on
 * the same card knows them, so the zone's names take their spelling from there.
 */

import { type Kandidat, zuPruefen } from './kandidat.ts';
import { normal } from './texte.ts';

/** A capital B within or behind small letters was an ß. */
const B_FUER_SZ = /([a-zäöü])B(?=[a-zäöü]|\W|$)/g;
const UMLAUT: Readonly<Record<string, string>> = { a: 'ä', o: 'ö', u: 'ü' };

/** Puts right, in place, an ß that was read as B and the zone's SS. Gives how many prints changed. */
export function szAbgleich(kandidaten: readonly Kandidat[]): number {
  const zone = kandidaten.filter(ausZone);
  let geaendert = 0;
  for (const druck of kandidaten) {
    if (druck.quelle === 'mrz' || !druck.wert || !zone.length) continue;
    const wert = druck.wert.replace(B_FUER_SZ, '$1ß');
    const gleiche = zone.filter((eine) => normal(eine.wert) === normal(wert));
    if (wert === druck.wert || !gleiche.length) continue;
    druck.wert = wert;
    druck.hinweis = dazu(druck.hinweis, 'Das ß ist mit der Maschinenzeile abgeglichen.');
    for (const eine of gleiche) mitGedrucktemSz(eine, wert);
    geaendert++;
  }
  return geaendert;
}

/**
 * The candidates with the zone's names in the spelling of the print. What the print shows without
 * its dots, or what no print confirms, becomes a name to be checked.
 */
export function umlautAbgleich(kandidaten: readonly Kandidat[]): Kandidat[] {
  const drucke = kandidaten
    .filter(({ quelle, ok, wert }) => quelle !== 'mrz' && ok && wert)
    .sort((a, b) => b.konf - a.konf);
  return kandidaten.map((eine) => {
    if (!ausZone(eine)) return eine;
    const passende = drucke.flatMap(({ wert }) => {
      const name = gedruckterName(eine, wert);
      return name ? { name, bestaetigt: name === wert && !eine.abgeschnitten } : [];
    });
    const bester = passende.find(({ bestaetigt }) => bestaetigt) ?? passende[0];
    if (bester?.bestaetigt) return inSchreibweise(eine, bester.name);
    // Even then the zone still comes before the print, which is surely wrong.
    if (bester) return zuPruefen(eine, 'Vom Druck ergänzt. Bitte prüfen.', bester.name);
    if (drucke.length) return eine;
    if (umschrift(eine.wert)) {
      return zuPruefen(eine, 'Ein Umlaut steht dort als AE, OE oder UE. Bitte prüfen.');
    }
    return eine.abgeschnitten
      ? zuPruefen(eine, 'Die Zeile ist voll, wo der Name endet, sagt sie nicht. Bitte prüfen.')
      : eine;
  });
}

function ausZone({ quelle, wert }: Kandidat): boolean {
  return quelle === 'mrz' && wert !== '';
}

function mitGedrucktemSz(eine: Kandidat, wert: string): void {
  eine.wert = wert;
  eine.hinweis = dazu(
    eine.hinweis.replace(' (dort steht ß als „SS“)', ''),
    'Das ß ist mit der gedruckten Schreibweise abgeglichen.',
  );
}

function inSchreibweise(eine: Kandidat, wert: string): Kandidat {
  const neue = { ...eine };
  if (wert.includes('ß') && wert !== eine.wert) mitGedrucktemSz(neue, wert);
  return { ...neue, wert };
}

/**
 * The printed name with the dots that the zone proves: „Muller-Luedke“ beside „Mueller Luedke“ is
 * „Müller-Luedke“. Nothing where the two differ in more.
 */
function gedruckterName({ wert, abgeschnitten }: Kandidat, gedruckt: string): string | null {
  const zone = normal(wert);
  let stelle = 0;
  let name = '';
  for (const [i, zeichen] of [...gedruckt].entries()) {
    const buchstaben = normal(zeichen);
    const amEnde = stelle === zone.length && abgeschnitten;
    if (amEnde || zone.startsWith(buchstaben, stelle)) {
      const punkteFehlen =
        !amEnde &&
        buchstaben.length === 1 &&
        umschrift(zone.slice(Math.max(0, stelle - 1), stelle + 2)) === buchstaben &&
        normal(gedruckt[i + 1]) !== 'e';
      name += punkteFehlen ? umlautVon(zeichen) : zeichen;
      if (!amEnde) stelle += punkteFehlen ? 2 : buchstaben.length;
    } else return null;
  }
  return stelle === zone.length ? name : null;
}

/** The vowel of an AE, OE or UE that can be an umlaut. „Bauer“, „Neuer“ and „Quell“ have none. */
function umschrift(name: string): string | undefined {
  return /(?<![aeq])([aou])e/i.exec(name)?.[1];
}

function umlautVon(vokal: string): string {
  const klein = UMLAUT[vokal.toLowerCase()] ?? vokal;
  return vokal === vokal.toLowerCase() ? klein : klein.toUpperCase();
}

function dazu(hinweis: string, satz: string): string {
  return [hinweis, satz].filter(Boolean).join(' ');
}
