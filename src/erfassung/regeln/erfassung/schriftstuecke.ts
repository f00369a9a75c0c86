/**
 * Where on a picture something is written, whatever lines and boxes are printed around it. The reading
 * engine loses what stands alone in the small boxes of a form.
 */

import type { Graubild } from './grau.ts';
import { type Box, median } from './seite.ts';

export type Schrift = {
  /** Words that stand together, each as high as its letters. */
  readonly stuecke: readonly Box[];
  /** 1 for each pixel that belongs to a sign. */
  readonly zeichen: Uint8Array;
  /** How bright the paper is around each pixel. */
  readonly papier: Uint8Array;
};

/** In brightnesses of the paper around it: what is darker is ink. */
const TINTE = 0.72;
/** Around how much of the picture's longer side the paper is looked at. */
const UMKREIS = 1 / 125;
const VIELE = 8000;
/** All in heights of a usual letter. */
const LINIE = 2.2;
const DICKE = 0.25;
const HOECHSTES = 4;
const NIEDRIGSTES = 0.3;
const PUNKT = 0.06;
/** What is narrower and stands alone is what remains of a line. */
const STRICH = 0.2;

export function schriftVon(bild: Graubild): Schrift {
  const { data, width } = bild;
  const papier = umgebung(bild, Math.round(UMKREIS * Math.max(bild.width, bild.height)));
  const schwarz = (stufen: Uint8Array) => {
    return { ...bild, data: stufen.map((s, i) => Number(s < TINTE * (papier[i] ?? 0))) };
  };
  let { data: tinte } = schwarz(data);
  let lose = flecken({ ...bild, data: tinte });
  // In bad light the picture is full of grains.
  if (lose.length > VIELE) {
    tinte = schwarz(umgebung(bild, 1)).data;
    lose = flecken({ ...bild, data: tinte });
  }
  const buchstabe = ueblicheHoehe(lose);
  linienEntfernen({ ...bild, data: tinte }, buchstabe);
  const alle = flecken({ ...bild, data: tinte }).filter((b) => {
    const groesse = Math.max(hoehe(b), b.x1 - b.x0);
    return groesse < HOECHSTES * buchstabe && groesse > PUNKT * buchstabe;
  });
  const buchstaben = alle.filter((b) => hoehe(b) >= NIEDRIGSTES * buchstabe);
  const woerter = verbunden(buchstaben, { weite: 0.45, deckung: 0.5, ungleich: 2.2 });
  const stuecke = verbunden(woerter, { weite: 1.25, deckung: 0.6, ungleich: 1.5 });
  const zeichen = new Uint8Array(data.length);
  for (const b of alle) {
    for (let y = b.y0; y < b.y1; y++) zeichen.fill(1, y * width + b.x0, y * width + b.x1);
  }
  const istSchrift = (b: Box) => b.x1 - b.x0 > STRICH * hoehe(b);
  return { stuecke: stuecke.filter(istSchrift), zeichen, papier };
}

/** The mean brightness of the square around each pixel. */
function umgebung({ data, width, height }: Graubild, radius: number): Uint8Array {
  const reihen = new Uint8Array(data.length);
  const mittel = new Uint8Array(data.length);
  for (let y = 0; y < height; y++) gleitend(data, reihen, radius, [y * width, 1, width]);
  for (let x = 0; x < width; x++) gleitend(reihen, mittel, radius, [x, width, height]);
  return mittel;
}

type Folge = readonly [ab: number, schritt: number, anzahl: number];

function gleitend(
  von: Uint8Array,
  nach: Uint8Array,
  radius: number,
  [ab, schritt, anzahl]: Folge,
): void {
  let summe = 0;
  let pixel = 0;
  for (let i = -radius; i < anzahl; i++) {
    if (i + radius < anzahl) {
      summe += von[ab + (i + radius) * schritt] ?? 0;
      pixel++;
    }
    if (i - radius > 0) {
      summe -= von[ab + (i - radius - 1) * schritt] ?? 0;
      pixel--;
    }
    if (i >= 0) nach[ab + i * schritt] = summe / pixel;
  }
}

/** The boxes around all ink that hangs together. */
function flecken({ data, width, height }: Graubild): Box[] {
  const offen = data.slice();
  const stapel = new Int32Array(data.length);
  const boxen: Box[] = [];
  for (let anfang = 0; anfang < offen.length; anfang++) {
    if (!offen[anfang]) continue;
    let [x0, y0, x1, y1, anzahl] = [width, height, 0, 0, 1];
    stapel[0] = anfang;
    offen[anfang] = 0;
    while (anzahl) {
      const i = stapel[--anzahl] ?? 0;
      const x = i % width;
      const y = (i - x) / width;
      if (x < x0) x0 = x;
      if (x >= x1) x1 = x + 1;
      if (y < y0) y0 = y;
      if (y >= y1) y1 = y + 1;
      for (let ny = Math.max(0, y - 1); ny <= Math.min(height - 1, y + 1); ny++) {
        for (let nx = Math.max(0, x - 1); nx <= Math.min(width - 1, x + 1); nx++) {
          const j = ny * width + nx;
          if (!offen[j]) continue;
          offen[j] = 0;
          stapel[anzahl++] = j;
        }
      }
    }
    boxen.push({ x0, y0, x1, y1 });
  }
  return boxen;
}

/** Specks are many and letters large, so each counts as much as it is high. */
function ueblicheHoehe(boxen: readonly Box[]): number {
  const buchstaben = boxen.filter((b) => hoehe(b) > 5 && b.x1 - b.x0 < 3 * hoehe(b));
  return median(buchstaben.flatMap((b) => Array<number>(hoehe(b)).fill(hoehe(b))));
}

/** Takes away, in place, what goes on for longer than any letter, but not the letters that stand on it. */
function linienEntfernen({ data, width, height }: Graubild, buchstabe: number): void {
  const ganz = data.slice();
  const dicke = Math.ceil(DICKE * buchstabe);
  const strichweg = (i: number, quer: number) => {
    let [von, bis] = [i, i + quer];
    while (ganz[von - quer]) von -= quer;
    while (ganz[bis]) bis += quer;
    if (bis - von > dicke * quer) return;
    for (let j = von; j < bis; j += quer) data[j] = 0;
  };
  const suchen = ([ab, schritt, anzahl]: Folge) => {
    let von = 0;
    for (let i = 0; i <= anzahl; i++) {
      if (i < anzahl && ganz[ab + i * schritt]) continue;
      if (i - von >= LINIE * buchstabe) {
        for (let j = von; j < i; j++) strichweg(ab + j * schritt, schritt === 1 ? width : 1);
      }
      von = i + 1;
    }
  };
  for (let y = 0; y < height; y++) suchen([y * width, 1, width]);
  for (let x = 0; x < width; x++) suchen([x, width, height]);
}

type Nachbarschaft = {
  /** How far apart, in heights. */
  readonly weite: number;
  /** How much of the smaller one stands beside the other. */
  readonly deckung: number;
  /** How many times higher one may be. */
  readonly ungleich: number;
};

/** Joins the boxes that stand beside each other. */
function verbunden(boxen: readonly Box[], { weite, deckung, ungleich }: Nachbarschaft): Box[] {
  const ketten: { box: Box; ende: Box }[] = [];
  for (const b of boxen.toSorted((eine, andere) => eine.x0 - andere.x0)) {
    let naechste: (typeof ketten)[number] | undefined;
    for (const kette of ketten) {
      const { box, ende } = kette;
      const [kleine, grosse] = [hoehe(b), hoehe(box)].sort((a, c) => a - c) as [number, number];
      const abstand = b.x0 - box.x1;
      const gemeinsam = Math.min(ende.y1, b.y1) - Math.max(ende.y0, b.y0);
      const passt =
        abstand <= weite * grosse &&
        abstand >= -grosse &&
        gemeinsam >= deckung * Math.min(hoehe(ende), hoehe(b)) &&
        grosse <= ungleich * kleine;
      if (passt && (!naechste || box.x1 > naechste.box.x1)) naechste = kette;
    }
    if (naechste) {
      const { x0, y0, x1, y1 } = naechste.box;
      naechste.box = {
        x0,
        y0: Math.min(y0, b.y0),
        x1: Math.max(x1, b.x1),
        y1: Math.max(y1, b.y1),
      };
      naechste.ende = b;
    } else ketten.push({ box: b, ende: b });
  }
  return ketten.map(({ box }) => box);
}

function hoehe({ y0, y1 }: Box): number {
  return y1 - y0;
}
