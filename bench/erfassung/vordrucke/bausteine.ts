// What sheets of every kind are drawn with.
import { an, type Blatt } from '../papier.ts';

export const A4 = { breite: 210, hoehe: 297 };
export const A5 = { breite: 148, hoehe: 210 };
export const A6 = { breite: 105, hoehe: 148 };
export const KARTE = { breite: 85.6, hoehe: 54 };

export type Feld = readonly [x: number, y: number, beschriftung: string, wert: string];

export type Feldart = {
  /** Sizes of captions and values in points, and millimetres from the one down to the other. */
  readonly klein?: number;
  readonly gross?: number;
  readonly abstand?: number;
  /** CSS of the printed captions, and of what was filled in. */
  readonly vordruck?: string;
  readonly eintrag?: string;
  /** How far the printer was off the form, in millimetres. */
  readonly versatz?: readonly [rechts: number, unten: number];
};

/** Small captions with their values below, each at its place in millimetres. */
export function felder(liste: readonly Feld[], art: Feldart = {}): string {
  const { klein = 5, gross = 9, abstand = klein * 0.46, vordruck = '', eintrag = '' } = art;
  const [rechts, unten] = art.versatz ?? [0, 0];
  return liste
    .map(
      ([x, y, titel, wert]) =>
        an(x, y, klein, titel, vordruck) +
        an(x + rechts, y + abstand + unten, gross, wert, eintrag),
    )
    .join('');
}

/** A whole sheet with its own rules; measures within are real ones. */
export function bogen(format: Pick<Blatt, 'breite' | 'hoehe'>, stil: string, html: string): Blatt {
  const grundregeln = `.s{position:absolute;inset:0;line-height:1.3} .s p{line-height:inherit}
    .s table{border-collapse:collapse;font-size:inherit} .s td{vertical-align:top;padding:.5mm 1.5mm .5mm 0}
    .s .re{text-align:right} .s .ab{position:absolute}`;
  return { ...format, inhalt: `<style>${grundregeln}${stil}</style><div class="s">${html}</div>` };
}

/** Fine lines on coloured ground, as on papers that nobody should copy. */
export function schutzgrund(winkel: number, linie: string, farben: string): string {
  return `<div style="position:absolute;inset:0;background:repeating-linear-gradient(${winkel}deg,${linie} 0 .2mm,rgb(0 0 0/0) .2mm 1mm),linear-gradient(${winkel + 70}deg,${farben})"></div>`;
}

export function kasten(x: number, y: number, breite: number, hoehe: number, stil = ''): string {
  return `<div style="position:absolute;left:${x}mm;top:${y}mm;width:${breite}mm;height:${hoehe}mm;${stil || 'border:.15mm solid #555'}"></div>`;
}

export function lichtbild(x: number, y: number, breite: number, hoehe: number): string {
  const kopf =
    'background:radial-gradient(circle at 50% 38%,#5d564f 23%,#c3c3be 25% 60%,#73777c 62%)';
  return kasten(x, y, breite, hoehe, kopf);
}

export function stempel(x: number, y: number, grad: number, text: string, stil = ''): string {
  return an(
    x,
    y,
    8,
    text,
    `color:#3a4a94;opacity:.85;text-align:center;transform:rotate(${grad}deg);${stil}`,
  );
}

export function dienstsiegel(x: number, y: number, durchmesser: number, text: string): string {
  const rand = `border:.4mm double rgb(60 60 120/.7);border-radius:50%;display:flex;align-items:center;justify-content:center;text-align:center;color:rgb(60 60 120/.8);font-size:${durchmesser / 5}pt`;
  return kasten(x, y, durchmesser, durchmesser, rand).replace('</div>', `${text}</div>`);
}

/** Written by hand: no two letters stand alike. */
export function handschrift(text: string, stil = "font-family:'Z003';color:#1f2f7a"): string {
  const buchstaben = Array.from(text, (zeichen, i) => {
    if (/\s/.test(zeichen)) return zeichen;
    const schwung = (zeichen.charCodeAt(0) * 31 + i * 17) % 13;
    return `<span style="display:inline-block;transform:translateY(${(schwung - 6) / 90}em) rotate(${(schwung - 6) * 0.7}deg)">${zeichen}</span>`;
  });
  return `<span style="${stil}">${buchstaben.join('')}</span>`;
}
