/*
 * Lays out a table from top to bottom on a `Seitenfluss`, whose `y` is the shared cursor that each
 * header and row moves down. Column positions are worked out once; then each row is wrapped,
 * measured and drawn, with a new page and a repeated header when it does not fit. Rows too tall
 * for a page go through the same loop in slices.
 */
import { nutzB, rand, rechteKante, SEITENANFANG } from './masse.ts';
import type { Seitenfluss } from './seitenfluss.ts';
import type { Druckwert } from './text.ts';
import { umbrechen } from './umbrechen.ts';

/** A column without `breite` (or with 0) takes a share of what the others leave. */
export type Spalte = { titel: Druckwert; breite?: number };

type Feld = { titel: Druckwert; x: number; textbreite: number };

const GROESSE = 9;
const ZEILENHOEHE = 11.5;
const ZELLRAND = 3;
const MIN_SPALTE = 40;
const KOPFHOEHE = ZEILENHOEHE + 6;
/**
 * Lines that fit below a header on a fresh page, cell padding included: (786 − 17.5 − 6 − 56) /
 * 11.5 = 61.4, so 61. Rounding up would make a slice that fits on no page.
 */
const ZEILEN_JE_SEITE = Math.floor(
  (SEITENANFANG - KOPFHOEHE - 2 * ZELLRAND - rand.unten) / ZEILENHOEHE,
);

/** Sets a table whose header row stands on each of its pages; only a row taller than a page is split. */
export function tabelle(
  fluss: Seitenfluss,
  spalten: readonly Spalte[],
  zeilen: readonly (readonly Druckwert[])[],
): void {
  const felder = felderAus(spalten);
  kopfzeile(fluss, felder);
  for (const zeile of zeilen) {
    const zellen = felder.map((feld, i) => umbrechen(zeile[i], feld.textbreite, GROESSE));
    // Missing cells already wrap to one empty line; the 1 keeps a row's height when there are no
    // columns at all.
    const anzahl = Math.max(1, ...zellen.map((z) => z.length));
    for (let ab = 0; ab < anzahl; ab += ZEILEN_JE_SEITE) {
      const hoehe = Math.min(anzahl - ab, ZEILEN_JE_SEITE) * ZEILENHOEHE + 2 * ZELLRAND;
      if (!fluss.reicht(hoehe)) {
        fluss.neueSeite();
        kopfzeile(fluss, felder);
      }
      for (const [i, feld] of felder.entries()) {
        zelle(fluss, feld, zellen[i]?.slice(ab, ab + ZEILEN_JE_SEITE) ?? []);
      }
      fluss.y -= hoehe;
    }
    // Drawn after the last slice, so a split row is ruled off only where it ends.
    fluss.linie(rand.links, fluss.y + 1, rechteKante, fluss.y + 1, 0.8);
  }
  fluss.y -= 6;
}

function felderAus(spalten: readonly Spalte[]): Feld[] {
  const fest = spalten.reduce((summe, s) => summe + (s.breite || 0), 0);
  const offene = spalten.filter((s) => !s.breite).length;
  // With widths 100, 0 and 0, each open column gets (495 − 100) / 2 = 197.5. Without open columns
  // this divides by zero, but then no column uses the result.
  const anteil = Math.max(MIN_SPALTE, (nutzB - fest) / offene);
  const breiten = spalten.map((s) => s.breite || anteil);
  const gesamt = breiten.reduce((summe, b) => summe + b, 0);
  // Shrinks columns that are too wide together, but never stretches narrow ones: 600 fixed plus an
  // open 40 is scaled by 495 / 640.
  const faktor = Math.min(1, nutzB / gesamt);

  let links = rand.links;
  return spalten.map(({ titel }, i) => {
    const breite = (breiten[i] ?? 0) * faktor;
    const feld = { titel, x: links + ZELLRAND, textbreite: breite - 2 * ZELLRAND };
    links += breite;
    return feld;
  });
}

function kopfzeile(fluss: Seitenfluss, felder: readonly Feld[]): void {
  // `platz` also sets a waiting heading, so it has to run before `fluss.y` is read for the grey
  // bar.
  fluss.platz(ZEILENHOEHE + 2 * ZELLRAND + 6);
  const hoehe = KOPFHOEHE - 1;
  fluss.flaeche(rand.links, fluss.y - hoehe, nutzB, hoehe, 0.9);
  for (const { x, titel } of felder) {
    fluss.text(x, fluss.y - 11, titel, { groesse: GROESSE, fett: true });
  }
  fluss.y -= KOPFHOEHE;
  fluss.linie(rand.links, fluss.y + 1, rechteKante, fluss.y + 1, 0.4);
}

function zelle(fluss: Seitenfluss, { x }: Feld, zeilen: readonly string[]): void {
  for (const [k, text] of zeilen.entries()) {
    if (text) fluss.text(x, fluss.y - 11 - k * ZEILENHOEHE, text, { groesse: GROESSE });
  }
}
