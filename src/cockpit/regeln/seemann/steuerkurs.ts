/** The course that is steered, and how far the way over ground has left it since it was set. */
import { labelVon, type Wahl } from '../../../kern/regeln/feld.ts';
import { meter, type Ort, richtung, winkel } from './geometrie.ts';

export type Steuerkursdokument = {
  readonly id: string;
  readonly aktivitaetId: string;
  readonly grad: number | null;
  /** Open until a fresh position is known. */
  readonly start: Ort | null;
  readonly quelle: string;
  readonly geaendertAm: string;
};

export type Steuerkurs = Steuerkursdokument & { readonly grad: number };

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `steuerkurs-${string}`]: Steuerkursdokument;
  }
}

export interface Versatz {
  /** Degrees, negative to port. */
  readonly versatz: number;
  /** The course made good. */
  readonly grund: number;
  readonly meter: number;
}

export const KURS_QUELLEN: readonly Wahl[] = [
  { wert: 'hand', label: 'von Hand' },
  { wert: 'bordnetz', label: 'Bordnetz' },
  { wert: 'kompass', label: 'Tablet-Kompass' },
];

export const KEIN_STEUERKURS = 'Bitte den Steuerkurs als Zahl von 0 bis 360 eingeben.';

/** Over a shorter way the scatter of the positions would pass for drift. */
export const VERSATZ_MIN_M = 50;

export function quelleText(quelle: unknown): string {
  return labelVon(KURS_QUELLEN, quelle) ?? 'von Hand';
}

export function versatz(steuer: unknown, start?: Ort | null, jetzt?: Ort | null): Versatz | null {
  if (typeof steuer !== 'number' || !start || !jetzt) return null;
  const strecke = [start.breite, start.laenge, jetzt.breite, jetzt.laenge] as const;
  const weg = meter(...strecke);
  if (!(weg >= VERSATZ_MIN_M)) return null;
  const grund = richtung(...strecke);
  return { versatz: Math.round(winkel(steuer, grund)), grund, meter: Math.round(weg) };
}

export function versatzText(v?: Versatz | null): string {
  if (!v) return 'Versatz noch offen';
  if (v.versatz === 0) return 'kein Versatz';
  return `Versatz ${Math.abs(v.versatz)}° nach ${v.versatz < 0 ? 'Backbord' : 'Steuerbord'}`;
}
