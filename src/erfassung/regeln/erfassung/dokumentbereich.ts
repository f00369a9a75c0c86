import { median } from './seite.ts';

/** Red, green, blue and alpha of every pixel, row by row. */
export type Bild = {
  readonly data: Uint8ClampedArray | Uint8Array;
  readonly width: number;
  readonly height: number;
};

export type Bereich = {
  readonly x: number;
  readonly y: number;
  readonly b: number;
  readonly h: number;
  /** The share of the picture that it covers. */
  readonly anteil: number;
};

/** The longer side of the picture in cells: enough to find a card, and quick for a live camera. */
const ZELLEN = 320;
const RAND = 3;
/** In cells: how wide a fold is at most. */
const FALZ = 6;
/** In heights: how much its two sides may differ, seen from the side. */
const VERSATZ = 0.25;

/**
 * The document on a photo: the largest connected area that doesn't look like the table around it,
 * whose colour the border of the photo shows. Nothing when the whole photo counts.
 */
export function dokumentBereich(bild: Bild): Bereich | null {
  const { width, height } = bild;
  const flaeche = dokumentFlaeche(bild);
  if (!flaeche) return null;
  const { schritt, links, oben, rechts, unten } = flaeche;
  const x = Math.max(0, (links - 2) * schritt);
  const y = Math.max(0, (oben - 2) * schritt);
  const b = Math.min(width, (rechts + 3) * schritt) - x;
  const h = Math.min(height, (unten + 3) * schritt) - y;
  const anteil = (b * h) / (width * height);
  return anteil < 0.06 || anteil > 0.94 ? null : { x, y, b, h, anteil };
}

export type Flaeche = {
  /** 1 for each cell that belongs to it, row by row, `breite` in each. */
  readonly zellen: Uint8Array;
  readonly breite: number;
  /** A cell has so many pixels in each direction. */
  readonly schritt: number;
  readonly links: number;
  readonly oben: number;
  readonly rechts: number;
  readonly unten: number;
};

/** That area itself, by the colours or by another way to tell the cells that don't look like the table. */
export function dokumentFlaeche(bild: Bild, fremde = fremdeZellen): Flaeche | null {
  const { width, height } = bild;
  const schritt = Math.max(1, Math.floor(Math.max(width, height) / ZELLEN));
  const breite = Math.floor(width / schritt);
  const hoehe = Math.floor(height / schritt);
  if (breite < 8 || hoehe < 8) return null;
  const maske = geoeffnet(fremde(bild, schritt, breite, hoehe), breite, hoehe);
  const feld = groessteFlaeche(maske, breite);
  return feld && { ...feld, schritt, breite };
}

/**
 * 1 for every cell whose colour is not that of the table. A live camera asks for it twice a second,
 * so the colours of all cells lie in three arrays, not in an object each.
 */
function fremdeZellen(bild: Bild, schritt: number, breite: number, hoehe: number): Uint8Array {
  const farbton = new Float64Array(breite * hoehe);
  const saettigung = new Float64Array(breite * hoehe);
  const helligkeit = new Float64Array(breite * hoehe);
  const amRand: number[] = [];
  for (let i = 0; i < farbton.length; i++) {
    const x = i % breite;
    const y = Math.floor(i / breite);
    const ab = (y * bild.width + x) * schritt * 4;
    const [rot, gruen, blau] = [bild.data[ab] ?? 0, bild.data[ab + 1] ?? 0, bild.data[ab + 2] ?? 0];
    const groesster = Math.max(rot, gruen, blau);
    const spanne = groesster - Math.min(rot, gruen, blau);
    farbton[i] = spanne && farbtonVon(rot, gruen, blau, groesster, spanne);
    saettigung[i] = spanne && spanne / groesster;
    helligkeit[i] = groesster / 255;
    const innen = x >= RAND && x < breite - RAND && y >= RAND && y < hoehe - RAND;
    if (!innen) amRand.push(i);
  }
  const vomTisch = (werte: Float64Array) => median(amRand.map((i) => werte[i] ?? 0));
  const [ton, satt, hell] = [vomTisch(farbton), vomTisch(saettigung), vomTisch(helligkeit)];
  const fremde = new Uint8Array(farbton.length);
  for (let i = 0; i < fremde.length; i++) {
    const unterschied = Math.abs((farbton[i] ?? 0) - ton);
    const wieTisch =
      Math.min(unterschied, 360 - unterschied) < 22 &&
      Math.abs((saettigung[i] ?? 0) - satt) < 0.22 &&
      Math.abs((helligkeit[i] ?? 0) - hell) < 0.32;
    fremde[i] = Number(!wieTisch);
  }
  return fremde;
}

/** In degrees. */
function farbtonVon(
  rot: number,
  gruen: number,
  blau: number,
  groesster: number,
  spanne: number,
): number {
  let sechstel = 4 + (rot - gruen) / spanne;
  if (groesster === rot) sechstel = (gruen - blau) / spanne + 6;
  else if (groesster === gruen) sechstel = 2 + (blau - rot) / spanne;
  return (sechstel * 60) % 360;
}

/** Single stray cells go, areas keep their size. */
function geoeffnet(maske: Uint8Array, breite: number, hoehe: number): Uint8Array {
  const verkleinert = nachbarschaft(maske, breite, hoehe, (anzahl) => anzahl === 9);
  return nachbarschaft(verkleinert, breite, hoehe, (anzahl) => anzahl > 0);
}

function nachbarschaft(
  maske: Uint8Array,
  breite: number,
  hoehe: number,
  gilt: (anzahl: number) => boolean,
): Uint8Array {
  const neue = new Uint8Array(maske.length);
  for (let y = 1; y < hoehe - 1; y++) {
    for (let x = 1; x < breite - 1; x++) {
      let anzahl = 0;
      for (let zeile = y - 1; zeile <= y + 1; zeile++) {
        const i = zeile * breite + x;
        anzahl += (maske[i - 1] ?? 0) + (maske[i] ?? 0) + (maske[i + 1] ?? 0);
      }
      neue[y * breite + x] = Number(gilt(anzahl));
    }
  }
  return neue;
}

type Feld = {
  readonly links: number;
  readonly oben: number;
  readonly rechts: number;
  readonly unten: number;
};

/** The connected area with the most cells, and the box around it. A fold can part a sheet in two. */
function groessteFlaeche(maske: Uint8Array, breite: number) {
  const gehoertZu = new Int32Array(maske.length);
  const offen = new Int32Array(maske.length);
  const felder: (Feld & { readonly anfang: number; readonly anzahl: number })[] = [];
  for (let anfang = 0; anfang < maske.length; anfang++) {
    if (!maske[anfang]) continue;
    const feld = { links: breite, oben: maske.length, rechts: 0, unten: 0 };
    let anzahl = 0;
    let stapel = 0;
    maske[anfang] = 0;
    offen[stapel++] = anfang;
    while (stapel) {
      const i = offen[--stapel] ?? 0;
      const x = i % breite;
      const y = Math.floor(i / breite);
      anzahl++;
      gehoertZu[i] = anfang;
      feld.links = Math.min(feld.links, x);
      feld.rechts = Math.max(feld.rechts, x);
      feld.oben = Math.min(feld.oben, y);
      feld.unten = Math.max(feld.unten, y);
      // The outermost cells are never set, so no neighbour lies beyond the edge.
      for (const j of [i - 1, i + 1, i - breite, i + breite]) {
        if (!maske[j]) continue;
        maske[j] = 0;
        offen[stapel++] = j;
      }
    }
    felder.push({ ...feld, anfang, anzahl });
  }
  const [groesstes, ...andere] = felder.sort((a, b) => b.anzahl - a.anzahl);
  if (!groesstes) return null;
  const teile = [groesstes, ...andere.filter((eines) => istAndereHaelfte(eines, groesstes))];
  const anfaenge = teile.map(({ anfang }) => anfang);
  return {
    links: Math.min(...teile.map(({ links }) => links)),
    oben: Math.min(...teile.map(({ oben }) => oben)),
    rechts: Math.max(...teile.map(({ rechts }) => rechts)),
    unten: Math.max(...teile.map(({ unten }) => unten)),
    zellen: Uint8Array.from(gehoertZu, (eine) => Number(anfaenge.includes(eine))),
  };
}

/** Close beside or below, and as high or as wide. */
function istAndereHaelfte(eine: Feld, andere: Feld): boolean {
  const nebeneinander = (a: Feld, b: Feld) => {
    const luecke = Math.max(a.links, b.links) - Math.min(a.rechts, b.rechts);
    const versetzt = Math.abs(a.oben - b.oben) + Math.abs(a.unten - b.unten);
    // Where the fold runs aslant, the boxes around the two halves overlap.
    const erlaubt = VERSATZ * (b.unten - b.oben);
    return luecke <= FALZ && luecke > -erlaubt && versetzt < erlaubt;
  };
  const gekippt = ({ links, oben, rechts, unten }: Feld): Feld => {
    return { links: oben, oben: links, rechts: unten, unten: rechts };
  };
  return nebeneinander(eine, andere) || nebeneinander(gekippt(eine), gekippt(andere));
}
