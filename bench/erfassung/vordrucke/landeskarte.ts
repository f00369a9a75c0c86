// Driving licences of other countries: the same numbers beside the values, placed and named as each
// country likes it.
import { an, type Blatt, type Papier } from '../papier.ts';
import { KARTE, kasten, lichtbild, schutzgrund } from './bausteine.ts';

type Eintrag = readonly [nummer: string, wert: string];

export type Landeskarte = Pick<Papier, 'name' | 'schrift' | 'werte'> & {
  /**
   * Taken from the table, so a new country there is at once allowed here. The key is also what is
   * printed in the blue field.
   */
  readonly land: keyof typeof LAENDER;
  /**
   * Placed by number and not by order. A number that the country's table lacks lands in the upper
   * left corner.
   */
  readonly felder: readonly Eintrag[];
  /** Class, since when, until when and restrictions, as printed. */
  readonly klassen?: readonly (readonly string[])[];
  readonly legende?: string;
};

/** Where each number stands on the front, in millimetres. */
const LAENDER = {
  A: {
    titel: 'FÜHRERSCHEIN',
    staat: 'REPUBLIK ÖSTERREICH',
    bild: [4, 14, 21, 28],
    orte: { 1: [28, 12], 2: [28, 16], 3: [28, 20], '4a': [28, 24], '4b': [28, 28], '4c': [55, 24] },
    unten: { 5: [28, 32], 9: [28, 47] },
  },
  I: {
    titel: 'PATENTE DI GUIDA',
    staat: 'REPUBBLICA ITALIANA',
    bild: [3, 15, 20, 25],
    orte: { 1: [26, 11], 2: [26, 15], 3: [26, 19], '4a': [26, 23], '4c': [52, 23], '4b': [26, 27] },
    unten: { 5: [26, 31], 9: [3, 47] },
  },
  F: {
    titel: 'PERMIS DE CONDUIRE',
    staat: 'RÉPUBLIQUE FRANÇAISE',
    bild: [4, 13, 22, 29],
    orte: {
      1: [29, 11],
      2: [29, 15],
      3: [29, 19.5],
      '4a': [29, 24],
      '4b': [56, 24],
      '4c': [29, 28],
    },
    unten: { 5: [29, 32.5], 9: [29, 46] },
  },
  DK: {
    titel: 'KØREKORT',
    staat: 'DANMARK',
    bild: [4, 15, 20, 26],
    orte: { 1: [27, 13], 2: [27, 17], 3: [27, 21], '4a': [27, 26], '4b': [27, 30], '4c': [53, 26] },
    unten: { 5: [27, 34], 9: [27, 48] },
  },
  NL: {
    titel: 'RIJBEWIJS',
    staat: 'KONINKRIJK DER NEDERLANDEN',
    bild: [3, 12, 23, 30],
    orte: { 1: [29, 11], 2: [29, 15], 3: [29, 19], '4a': [29, 23], '4b': [55, 23], '4c': [29, 27] },
    unten: { 5: [29, 31], 9: [29, 45] },
  },
} as const;

/**
 * One page, or two when klassen is given. An empty list counts as given and yields a back with its
 * headings alone; legende has no effect without klassen.
 */
export function landeskarte(k: Landeskarte): Papier {
  const { name, schrift, werte, klassen } = k;
  return {
    name,
    artId: 'DE_FEV_FUEHRERSCHEIN_EU',
    schrift,
    seiten: klassen ? [vorn(k), hinten(klassen, k.legende ?? '')] : [vorn(k)],
    werte,
  };
}

function vorn({ land, felder }: Landeskarte): Blatt {
  const { titel, staat, bild, orte, unten } = LAENDER[land];
  // The countries have differently typed tables, so both parts are merged into one plain record
  // that any number can be looked up in. The keys written as 1 or 5 are strings at run time and
  // match „1“ and „5“.
  const alle: Readonly<Record<string, readonly number[]>> = { ...orte, ...unten };
  const [x, y, breite, hoehe] = bild;
  const inhalt = [
    GRUND,
    kasten(3, 3, 10, 7, 'background:#2b4c9b'),
    an(4.5, 3.7, 10, land, 'color:#fff;font-weight:bold'),
    an(16, 2.6, 9, titel, 'font-weight:bold;color:#2b4c9b'),
    an(16, 6.6, 5.5, staat, 'color:#2b4c9b'),
    lichtbild(x, y, breite, hoehe),
    ...felder.map(([nummer, wert]) => {
      // For F the number 4b has its place at 56/24: the number itself goes to 56/24.5 and the
      // value to 61/24.
      const [links = 0, oben = 0] = alle[nummer] ?? [];
      return an(links, oben + 0.5, 5, `${nummer}.`) + an(links + 5, oben, 7.5, wert);
    }),
  ];
  return { ...KARTE, inhalt: inhalt.join('') };
}

function hinten(klassen: readonly (readonly string[])[], legende: string): Blatt {
  // Left edges of the columns 9 to 12. Cells are matched by position, so a missing date needs an
  // empty string to keep the later ones in place, and a fifth cell would fall to the left edge.
  const spalten = [26, 40, 54, 68];
  // Rows are 3.4 mm high and start at 6 mm, so 14 of them end at 53.6 mm, just within the card.
  const zeilen = klassen.flatMap((werte, i) => [
    kasten(25, 6 + i * 3.4, 57, 3.4, 'border-bottom:.1mm solid #a77'),
    ...werte.map((wert, j) => an(spalten[j] ?? 0, 6.6 + i * 3.4, 5.5, wert)),
  ]);
  const nummern = ['9.', '10.', '11.', '12.'].map((n, i) => an(spalten[i] ?? 0, 3, 5, n));
  return { ...KARTE, inhalt: [GRUND, ...nummern, ...zeilen, an(3, 14, 4, legende)].join('') };
}

/**
 * Set when the module loads, after the functions that use it. That works because they read it when
 * called; a call before this line has run would throw.
 */
const GRUND = schutzgrund(24, 'rgb(190 90 110/.16)', '#f4dedd,#f8efe2 55%,#e6e8f0');
