/**
 * The machine-readable zone knows neither ß nor umlauts: it writes SS, AE, OE and UE. The print on
 * the same card knows them, so the zone's names take their spelling from there.
 */

import type { Kandidat } from './kandidat.ts';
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
 * The candidates with the zone's names in the spelling of the print. An umlaut that the print shows
 * without its dots, or that no print confirms, makes the name one to be checked.
 */
export function umlautAbgleich(kandidaten: readonly Kandidat[]): Kandidat[] {
  const drucke = kandidaten.filter(({ quelle, ok, wert }) => quelle !== 'mrz' && ok && wert);
  return kandidaten.map((eine) => {
    if (!ausZone(eine)) return eine;
    const gleicher = drucke.find(({ wert }) => normal(wert) === normal(eine.wert));
    if (gleicher) return inSchreibweiseVon(eine, gleicher.wert);
    const ohnePunkte = drucke
      .map(({ wert }) => mitUmlauten(eine.wert, wert))
      .find((wert) => wert !== null);
    if (ohnePunkte) return zuPruefen(eine, ohnePunkte, 'Der Umlaut ist erschlossen. Bitte prüfen.');
    if (!drucke.length && umschriften(eine.wert).length) {
      return zuPruefen(eine, eine.wert, 'Ein Umlaut steht dort als AE, OE oder UE. Bitte prüfen.');
    }
    return eine;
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

function inSchreibweiseVon(eine: Kandidat, gedruckt: string): Kandidat {
  if (!/[äöüß]/i.test(gedruckt) || gedruckt === eine.wert) return eine;
  const neue = { ...eine };
  if (gedruckt.includes('ß')) mitGedrucktemSz(neue, gedruckt);
  return { ...neue, wert: gedruckt };
}

/** „Mueller“ beside the print „Muller“ is „Müller“; nothing where the two differ in more. */
function mitUmlauten(zone: string, gedruckt: string): string | null {
  const ziel = normal(gedruckt);
  const stellen = umschriften(zone);
  // Each of them is an umlaut or really two letters: the print tells which.
  for (let wahl = 1; wahl < 2 ** Math.min(stellen.length, 6); wahl++) {
    const gewaehlte = stellen.filter((_, i) => wahl & (2 ** i));
    const ohneE = [...zone].filter((_, i) => !gewaehlte.includes(i - 1)).join('');
    if (normal(ohneE) !== ziel) continue;
    return [...zone]
      .map((zeichen, i) => (gewaehlte.includes(i) ? umlautVon(zeichen) : zeichen))
      .filter((_, i) => !gewaehlte.includes(i - 1))
      .join('');
  }
  return null;
}

/** Where a name has AE, OE or UE for an umlaut. In „Bauer“, „Neuer“ and „Quell“ it has none. */
function umschriften(name: string): number[] {
  return [...name.matchAll(/(?<![aeq])[aou]e/gi)].map(({ index }) => index);
}

function umlautVon(vokal: string): string {
  const klein = UMLAUT[vokal.toLowerCase()] ?? vokal;
  return vokal === vokal.toLowerCase() ? klein : klein.toUpperCase();
}

/** So unsure that the field asks to be checked, yet still before the print, which is surely wrong. */
function zuPruefen(eine: Kandidat, wert: string, hinweis: string): Kandidat {
  return { ...eine, wert, konf: Math.min(55, eine.konf), hinweis: dazu(eine.hinweis, hinweis) };
}

function dazu(hinweis: string, satz: string): string {
  return [hinweis, satz].filter(Boolean).join(' ');
}
