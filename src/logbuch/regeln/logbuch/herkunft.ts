/** Who made an entry, and where its time and its position came from. */

import { weltMinute, zweistellig } from '../../../kern/regeln/zeit.ts';

export const QUELLEN = {
  nutzer: 'Nutzer',
  app: 'App',
  dienst: 'Dienst',
  fahrzeug: 'Fahrzeug',
} as const;

export const ZEIT_HERKUNFT = {
  geraet: 'automatisch (Gerätezeit)',
  gps: 'automatisch (GPS)',
  hand: 'von Hand',
  app: 'von der App gesetzt',
} as const;

export const POSITION_HERKUNFT = { gps: 'automatisch (GPS)', hand: 'von Hand' } as const;

export type Quelle = keyof typeof QUELLEN;
export type ZeitHerkunft = keyof typeof ZEIT_HERKUNFT;
export type PositionHerkunft = keyof typeof POSITION_HERKUNFT;

export interface MitHerkunft {
  readonly quelle?: unknown;
  readonly quelleName?: unknown;
  readonly zeitHerkunft?: unknown;
  readonly breite?: unknown;
  readonly laenge?: unknown;
  readonly positionQuelle?: unknown;
}

const ZONE = /^[+-]\d\d:\d\d$/;

interface Zeitangabe {
  readonly zeitHerkunft?: unknown;
  readonly erstelltAm?: unknown;
  readonly zeitzone?: unknown;
}

/**
 * When an entry happened, as an instant, or as the local time of one that is still to come. Shown is the
 * clock of the place, but that may be set back on the way, so nothing is put in order by it: what the
 * device's clock has dated happened when it was entered, and what was typed keeps the zone of then.
 */
export function geschehen({ zeitHerkunft, erstelltAm, zeitzone }: Zeitangabe, lokal: string) {
  if (ZONE.test(String(zeitzone))) return `${lokal}${zeitzone}`;
  return zeitHerkunft === 'geraet' && erstelltAm ? String(erstelltAm) : lokal;
}

/**
 * The zone to keep with a time that was typed, or with the instant of a tap. A plan has none: it holds
 * by the clock of wherever one is then.
 */
export function hiesigeZone(zeit: string, jetzt: string): { zeitzone: string | null } {
  if (!(weltMinute(zeit) <= weltMinute(jetzt))) return { zeitzone: null };
  const minuten = -new Date(zeit).getTimezoneOffset();
  const betrag = Math.abs(minuten);
  const uhr = [Math.floor(betrag / 60), betrag % 60].map(zweistellig).join(':');
  return { zeitzone: Number.isNaN(minuten) ? null : `${minuten < 0 ? '-' : '+'}${uhr}` };
}

export function quelleNormal(code: unknown): Quelle {
  return steht(code, QUELLEN) ? code : 'nutzer';
}

export function zeitHerkunftNormal(code: unknown): ZeitHerkunft | null {
  return steht(code, ZEIT_HERKUNFT) ? code : null;
}

export function quelleText(code: unknown, geraetename?: unknown): string {
  const text = QUELLEN[quelleNormal(code)];
  return code === 'fahrzeug' && geraetename ? `${text} (${geraetename})` : text;
}

export function zeitHerkunftText(code: unknown): string {
  return steht(code, ZEIT_HERKUNFT) ? ZEIT_HERKUNFT[code] : 'nicht festgehalten';
}

export function positionHerkunftText(code: unknown): string {
  return POSITION_HERKUNFT[code === 'gps' ? 'gps' : 'hand'];
}

export function herkunftZeilen(eintrag: MitHerkunft): [label: string, wert: string][] {
  const zeilen: [string, string][] = [
    ['Quelle', quelleText(eintrag.quelle, eintrag.quelleName)],
    ['Datum und Uhrzeit', zeitHerkunftText(eintrag.zeitHerkunft)],
  ];
  if (typeof eintrag.breite === 'number' && typeof eintrag.laenge === 'number') {
    zeilen.push(['Position', positionHerkunftText(eintrag.positionQuelle)]);
  }
  return zeilen;
}

export function herkunftKurz(eintrag: MitHerkunft): string {
  return herkunftZeilen(eintrag)
    .map(([label, wert]) => `${label}: ${wert}`)
    .join(' · ');
}

function steht<T extends object>(code: unknown, vokabular: T): code is keyof T {
  return typeof code === 'string' && Object.hasOwn(vokabular, code);
}
