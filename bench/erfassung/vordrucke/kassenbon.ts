// Till receipts on thermal paper: centred lines, and lines with something at either end.
import type { Papier } from '../papier.ts';

export type Kassenbon = Pick<Papier, 'name' | 'schrift' | 'werte' | 'nieSicher'> & {
  readonly zeilen: readonly (string | readonly [links: string, rechts: string])[];
  /** In points. */
  readonly groesse?: number;
  /** Of the paper roll, in millimetres. */
  readonly breite?: number;
};

/**
 * White space is kept as given, so columns aligned with spaces survive.
 */
const STIL = `
  .k{position:absolute;inset:6mm 5mm;line-height:1.45;color:#3a3a44}
  .k div{display:flex;justify-content:space-between;white-space:pre}
  .k div.mitte{justify-content:center} .k div.gross{font-weight:bold;font-size:135%}`;

export function kassenbon({
  name,
  schrift,
  werte,
  nieSicher,
  zeilen,
  groesse = 8,
  breite = 80,
}: Kassenbon): Papier {
  const inhalt = zeilen.map((zeile) => {
    // A pair is pushed to both edges by the flex layout; a plain string is centred.
    if (typeof zeile !== 'string') return `<div><span>${zeile.join('</span><span>')}</span></div>`;
    const gross = zeile.startsWith('!');
    // A leading „!“ asks for large bold type and is not printed. An empty string becomes a hard
    // space, since an empty line would collapse.
    return `<div class="mitte${gross ? ' gross' : ''}">${zeile.replace(/^!/, '') || '&nbsp;'}</div>`;
  });
  // The roll is as long as its text: 20 lines at 8 points give 16 + 83.52 = 99.52 mm. The 16 holds
  // both insets of 6 mm and some slack.
  const hoehe = 16 + zeilen.length * groesse * 1.45 * 0.36;
  return {
    name,
    artId: 'DE_RECHNUNG',
    schrift,
    seiten: [
      {
        breite,
        hoehe,
        inhalt: `<style>${STIL}</style><div class="k" style="font-size:${groesse}pt">${inhalt.join('')}</div>`,
      },
    ],
    werte,
    ...(nieSicher && { nieSicher }),
  };
}
