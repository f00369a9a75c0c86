/**
 * Places of fields, as fractions. A document never lies at the same place on a photo, but its
 * writing always lies at the same place within the frame that all of it fills.
 */

import { lesedienstReihen } from './lesedienst.ts';
import type { Box, Seite } from './seite.ts';

/** What all words of a page fill, in fractions of it; nothing where there is too little text. */
export function textRahmen(seite: Seite): Box | null {
  const boxen = seite.zeilen.flatMap(({ woerter }) => woerter).map(({ b }) => b);
  const x0 = Math.min(...boxen.map((b) => b.x0));
  const y0 = Math.min(...boxen.map((b) => b.y0));
  const x1 = Math.max(...boxen.map((b) => b.x1));
  const y1 = Math.max(...boxen.map((b) => b.y1));
  if (boxen.length < 6 || x1 - x0 < 1 || y1 - y0 < 1) return null;
  const { breite, hoehe } = mindestens1(seite);
  return { x0: x0 / breite, y0: y0 / hoehe, x1: x1 / breite, y1: y1 / hoehe };
}

export function boxRelativ(box: Box, rahmen: Box): Box {
  const breite = rahmen.x1 - rahmen.x0;
  const hoehe = rahmen.y1 - rahmen.y0;
  return {
    x0: (box.x0 - rahmen.x0) / breite,
    y0: (box.y0 - rahmen.y0) / hoehe,
    x1: (box.x1 - rahmen.x0) / breite,
    y1: (box.y1 - rahmen.y0) / hoehe,
  };
}

export function boxAbsolut(box: Box, rahmen: Box): Box {
  const breite = rahmen.x1 - rahmen.x0;
  const hoehe = rahmen.y1 - rahmen.y0;
  return {
    x0: box.x0 * breite + rahmen.x0,
    y0: box.y0 * hoehe + rahmen.y0,
    x1: box.x1 * breite + rahmen.x0,
    y1: box.y1 * hoehe + rahmen.y0,
  };
}

/** The text of the words whose centre lies in the rectangle. */
export function rechteckText(seite: Seite, { x0, y0, x1, y1 }: Box): string {
  const { breite, hoehe } = mindestens1(seite);
  const woerter = seite.zeilen
    .flatMap((zeile) => zeile.woerter)
    .filter(({ b }) => {
      const x = (b.x0 + b.x1) / 2 / breite;
      const y = (b.y0 + b.y1) / 2 / hoehe;
      return x >= x0 && x <= x1 && y >= y0 && y <= y1;
    });
  return lesedienstReihen(woerter)
    .map(({ text }) => text)
    .join(' ')
    .replace(/\s+/g, ' ')
    .trim();
}

function mindestens1({ breite, hoehe }: Seite): { breite: number; hoehe: number } {
  return { breite: Math.max(1, breite), hoehe: Math.max(1, hoehe) };
}
