/*
 * Builds the lines of PDF page content for text, strokes, filled rectangles and placed pictures.
 * Each builder returns one string and keeps no state, so the caller decides the order of drawing.
 * Sizes and positions go through one helper that rounds them; grey levels are written as given,
 * from 0 for black to 1 for white.
 */
import { runden } from '../../../kern/regeln/zahl.ts';
import { type Druckwert, kodiert } from './text.ts';

export type Schrift = { groesse: number; fett?: boolean; grau?: boolean };

export function textBefehl(
  x: number,
  y: number,
  text: Druckwert,
  { groesse, fett, grau }: Schrift,
): string {
  const farbe = grau ? '0.35' : '0';
  const font = fett ? '/F2' : '/F1';
  return `${farbe} g BT ${font} ${zahlen(groesse)} Tf ${zahlen(x, y)} Td (${kodiert(text)}) Tj ET`;
}

export function linieBefehl(x1: number, y1: number, x2: number, y2: number, grau = 0.6): string {
  return `${grau} G 0.5 w ${zahlen(x1, y1)} m ${zahlen(x2, y2)} l S`;
}

export function flaecheBefehl(x: number, y: number, b: number, h: number, grau: number): string {
  return `${grau} g ${zahlen(x, y, b, h)} re f`;
}

export function bildBefehl(nummer: number, x: number, y: number, b: number, h: number): string {
  // The matrix stretches the picture's unit square to b by h and moves it to x, y; q and Q keep it
  // from later commands.
  return `q ${zahlen(b)} 0 0 ${zahlen(h, x, y)} cm /Im${nummer} Do Q`;
}

function zahlen(...werte: number[]): string {
  return werte.map(zahl).join(' ');
}

/** Hundredths of a point are finer than any printer. */
function zahl(n: number): string {
  return String(runden(n, 2));
}
