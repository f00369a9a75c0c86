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
  return { breite: 1000, hoehe: 30 * text.split('\n').length, zeilen: zeilen.map(seiteVonWoertern) };
}

/** The back of the card of Erika Müller, born on 12.08.1974, valid until 30.04.2031. */
export const ZONE = [
  'IDD<<XA12B34C51<<<<<<<<<<<<<<<',
  '7408122F3104301D<<<<<<<<<<<<<<',
  'MUELLER<<ERIKA<MARIA<<<<<<<<<<',
];
