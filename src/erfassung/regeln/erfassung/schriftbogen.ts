/**
 * All that is written on a picture, laid out anew on a plain sheet in lines of one height: this is what
 * the reading engine reads best. Each word leads back to its place.
 */

import type { Graubild } from './grau.ts';
import { type Schrift, schriftVon } from './schriftstuecke.ts';
import { type Box, type Seite, seiteVonWoertern, type Wort } from './seite.ts';

export type Platz = {
  /** On the picture. */
  readonly b: Box;
  /** The upper left corner on the sheet, and how much larger it is there. */
  readonly x: number;
  readonly y: number;
  readonly mass: number;
};

export type Bogen = { readonly bild: Graubild; readonly plaetze: readonly Platz[] };

/** In pixels, as all that follows in heights of a letter. */
const HOEHE = 34;
const BREITE = 60;
const ZEILE = 2.1;
const LUECKE = 3;
/** Letters reach below their line, and dots above it. */
const RAND = 0.3;
const WEISS = 235;
const MUSTER = 1000;

export function bogenAus(bild: Graubild): Bogen {
  const schrift = schriftVon(bild);
  // So much is never written on one sheet: it is a pattern.
  const plaetze = schrift.stuecke.length < MUSTER ? verteilt(schrift.stuecke) : [];
  const width = Math.ceil(
    Math.max(BREITE * HOEHE, ...plaetze.map(({ b, x, mass }) => x + (b.x1 - b.x0) * mass + HOEHE)),
  );
  const height = Math.ceil((plaetze.at(-1)?.y ?? 0) + ZEILE * HOEHE);
  const bogen = { data: new Uint8Array(width * height).fill(255), width, height };
  for (const platz of plaetze) zeichnen(bild, schrift, platz, bogen);
  return { bild: bogen, plaetze };
}

/** What was read on the sheet, where it stands on a page on which the picture is `mass` times as large. */
export function vomBogen(
  gelesen: Seite,
  plaetze: readonly Platz[],
  { breite, hoehe, mass: aufSeite }: Pick<Seite, 'breite' | 'hoehe'> & { readonly mass: number },
): Seite {
  const jePlatz = new Map<Platz, Wort[]>();
  for (const wort of gelesen.zeilen.flatMap(({ woerter }) => woerter)) {
    const [mitteX, mitteY] = [(wort.b.x0 + wort.b.x1) / 2, (wort.b.y0 + wort.b.y1) / 2];
    const platz = plaetze.find(({ b, x, y, mass }) => {
      const rechts = x + (b.x1 - b.x0) * mass;
      const inZeile = Math.abs(mitteY - y - HOEHE / 2) < (ZEILE * HOEHE) / 2;
      return inZeile && mitteX > x - HOEHE / 2 && mitteX < rechts + HOEHE / 2;
    });
    if (!platz) continue;
    const { b, x, mass } = platz;
    const zurueck = (wert: number) => Math.min(b.x1, Math.max(b.x0, b.x0 + (wert - x) / mass));
    const ort = {
      x0: aufSeite * zurueck(wort.b.x0),
      x1: aufSeite * zurueck(wort.b.x1),
      y0: aufSeite * b.y0,
      y1: aufSeite * b.y1,
    };
    jePlatz.set(platz, [...(jePlatz.get(platz) ?? []), { ...wort, b: ort }]);
  }
  return { breite, hoehe, zeilen: Array.from(jePlatz.values(), seiteVonWoertern) };
}

/** The smallest first, so that in each line all was of about the same size. */
function verteilt(stuecke: readonly Box[]): Platz[] {
  let x = HOEHE;
  let y = HOEHE;
  return stuecke
    .toSorted((a, b) => a.y1 - a.y0 - (b.y1 - b.y0))
    .map((b) => {
      const mass = HOEHE / (b.y1 - b.y0);
      const breite = (b.x1 - b.x0) * mass;
      if (x > HOEHE && x + breite > (BREITE - 1) * HOEHE) {
        x = HOEHE;
        y += ZEILE * HOEHE;
      }
      const platz = { b, x, y, mass };
      x += breite + LUECKE * HOEHE;
      return platz;
    });
}

/** Without the lines around it, and as dark as on white paper. */
function zeichnen(
  { data, width, height }: Graubild,
  { zeichen, papier }: Schrift,
  { b, x, y, mass }: Platz,
  bogen: Graubild,
): void {
  const stufe = (i: number) =>
    zeichen[i] ? Math.min(255, (WEISS * (data[i] ?? 0)) / Math.max(60, papier[i] ?? 0)) : 255;
  const rand = RAND * HOEHE;
  for (let zy = Math.ceil(y - rand); zy < y + HOEHE + rand; zy++) {
    const qy = b.y0 + (zy + 0.5 - y) / mass - 0.5;
    const oben = Math.min(height - 2, Math.max(0, Math.floor(qy)));
    const fy = Math.min(1, Math.max(0, qy - oben));
    for (let zx = Math.ceil(x - 2); zx < x + (b.x1 - b.x0) * mass + 2; zx++) {
      const qx = b.x0 + (zx + 0.5 - x) / mass - 0.5;
      const links = Math.min(width - 2, Math.max(0, Math.floor(qx)));
      const fx = Math.min(1, Math.max(0, qx - links));
      const i = oben * width + links;
      const o = (1 - fx) * stufe(i) + fx * stufe(i + 1);
      const u = (1 - fx) * stufe(i + width) + fx * stufe(i + width + 1);
      bogen.data[zy * bogen.width + zx] = (1 - fy) * o + fy * u;
    }
  }
}
