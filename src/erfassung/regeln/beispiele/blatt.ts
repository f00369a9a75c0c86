import { type Seite, seiteVonWoertern } from '../erfassung/seite.ts';

/** A page from its rows as a typewriter would set them: a column is 10 pixels, a line 30. */
export function blatt(text: string, konf = 90): Seite {
  const zeilen = text
    .split('\n')
    .map((zeile, i) =>
      [...zeile.matchAll(/\S+/g)].map(({ 0: t, index }) => {
        const b = { x0: index * 10, y0: i * 30, x1: (index + t.length) * 10, y1: i * 30 + 20 };
        return { t, konf, b };
      }),
    )
    .filter((woerter) => woerter.length);
  return {
    breite: 1000,
    hoehe: 30 * text.split('\n').length,
    zeilen: zeilen.map(seiteVonWoertern),
  };
}

/** The back of the card of Erika Müller, born on 12.08.1974, valid until 30.04.2031. */
export const ZONE = [
  'IDD<<XA12B34C51<<<<<<<<<<<<<<<',
  '7408122F3104301D<<<<<<<<<<<<<<',
  'MUELLER<<ERIKA<MARIA<<<<<<<<<<',
];

/** A page of single lines, each at its place with a size, on a photo that is turned by so much. */
export function satz(
  zeilen: readonly (readonly [x: number, y: number, groesse: number, text: string])[],
  neigung = 0,
): Seite {
  return {
    breite: 2000,
    hoehe: 1000,
    zeilen: zeilen.map(([x, y, groesse, text]) => {
      const woerter = [...text.matchAll(/\S+/g)].map(({ 0: t, index }) => {
        const x0 = x + (index * groesse) / 2;
        const x1 = x0 + (t.length * groesse) / 2;
        const y0 = y + (neigung * (x0 + x1)) / 2;
        return { t, konf: 90, b: { x0, x1, y0, y1: y0 + groesse } };
      });
      return seiteVonWoertern(woerter);
    }),
  };
}
