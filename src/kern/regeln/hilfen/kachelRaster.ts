export interface Kachelfrage {
  /** Inner width of the grid; all lengths in pixels. */
  readonly breite: number;
  /** Height left for the tiles when the whole page is to fit the screen. */
  readonly hoehe: number;
  readonly anzahl: number;
  /** Root font size: the layout grows with enlarged text. */
  readonly rem: number;
  readonly abstand: number;
  readonly hoechstSpalten?: number;
}

export interface Kachelraster {
  readonly spalten: number;
  /** The least height of a row; rows grow with their text. */
  readonly hoehe: number;
}

/* In rem. */
const SCHMALSTE = 12;
const BREITESTE = 26;
const NIEDRIGSTE = 4.8;
const BEQUEM = 5.5;
const HOECHSTE = 9;

/**
 * Lays out a tile page so that it fills the screen without scrolling: the widest tiles whose rows
 * stay comfortably high, or one column more where that leaves fewer holes in the last row. Where
 * not even the narrowest tiles fit, those scroll the least.
 */
export function kachelRaster(frage: Kachelfrage): Kachelraster {
  const { von, bis } = spaltenGrenzen(frage);
  for (let spalten = von; spalten < bis; spalten += 1) {
    if (freieHoehe(frage, spalten) < BEQUEM * frage.rem) continue;
    const eineMehr = luecken(frage, spalten + 1) < luecken(frage, spalten);
    return raster(frage, eineMehr ? spalten + 1 : spalten);
  }
  return raster(frage, bis);
}

function spaltenGrenzen(frage: Kachelfrage): { von: number; bis: number } {
  const { breite, anzahl, rem, abstand, hoechstSpalten = anzahl } = frage;
  const passend = (kachel: number) => (breite + abstand) / (kachel * rem + abstand);
  const bis = Math.max(1, Math.min(Math.floor(passend(SCHMALSTE)), anzahl, hoechstSpalten));
  return { von: Math.min(Math.max(1, Math.ceil(passend(BREITESTE))), bis), bis };
}

function raster(frage: Kachelfrage, spalten: number): Kachelraster {
  const { rem } = frage;
  const hoehe = Math.min(Math.max(freieHoehe(frage, spalten), NIEDRIGSTE * rem), HOECHSTE * rem);
  return { spalten, hoehe };
}

/** The height of each row when all rows together take up the free height. */
function freieHoehe({ hoehe, anzahl, abstand }: Kachelfrage, spalten: number): number {
  const reihen = Math.ceil(anzahl / spalten);
  return (hoehe - (reihen - 1) * abstand) / reihen;
}

function luecken({ anzahl }: Kachelfrage, spalten: number): number {
  return Math.ceil(anzahl / spalten) * spalten - anzahl;
}
