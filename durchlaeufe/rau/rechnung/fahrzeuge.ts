// The four vehicles that lives are lived with, and how their users go about them.
import type { Bauart } from './welt.ts';

export interface Fahrzeug extends Bauart {
  readonly art: string;
  readonly einheit: 'km' | 'sm';
  /** The buttons for setting out and for having arrived. */
  readonly los: string;
  readonly fest: string;
  /** How it is known how much was driven: by the odometer, by switching engines, by their hour meters. */
  readonly zaehlt: 'Tacho' | 'Schalter' | 'Stundenzähler';
}

const LAND = { los: 'Abfahrt', fest: 'Ankunft', zaehlt: 'Tacho', einheit: 'km' } as const;

export const FAHRZEUGE = {
  auto: {
    ...LAND,
    art: 'auto',
    kmh: 80,
    motoren: [{ name: 'Motor', kurz: 'MO', liter: 6, tanks: ['Dieseltank'] }],
  },
  wohnmobil: {
    ...LAND,
    art: 'wohnmobil',
    kmh: 70,
    motoren: [{ name: 'Motor', kurz: 'MO', liter: 8, tanks: ['Dieseltank'] }],
  },
  motorboot: {
    art: 'motorboot',
    kmh: 14,
    einheit: 'sm',
    los: 'Ablegen',
    fest: 'Anlegen',
    zaehlt: 'Schalter',
    motoren: [
      { name: 'Backbord', kurz: 'BB', liter: 9, tanks: ['Tank links'] },
      { name: 'Steuerbord', kurz: 'STB', liter: 11, tanks: ['Tank rechts'] },
    ],
  },
  flugzeug: {
    art: 'flugzeug',
    kmh: 180,
    einheit: 'sm',
    los: 'Abfahrt',
    fest: 'Ankunft',
    zaehlt: 'Stundenzähler',
    motoren: [
      { name: 'Triebwerk', kurz: 'TR', liter: 30, tanks: ['Fläche links', 'Fläche rechts'] },
    ],
  },
} as const satisfies Record<string, Fahrzeug>;

export type Fahrzeugname = keyof typeof FAHRZEUGE;
