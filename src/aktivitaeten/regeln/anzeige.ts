import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Zeitraum } from './aktivitaet.ts';
import type { Befund } from './aktivitaeten/befaehigung.ts';
import type { Friststand } from './aktivitaeten/fristen.ts';
import type { Aktivitaetsstatus } from './aktivitaeten/zeitraum.ts';

export const AK_STATUS: Readonly<Record<Aktivitaetsstatus, string>> = {
  laeuft: 'Läuft',
  geplant: 'Geplant',
  vorbei: 'Vorbei',
  storniert: 'Storniert',
};

export const AK_KLASSE = {
  laeuft: 'status-ok',
  geplant: '',
  vorbei: '',
  storniert: 'status-ueberfaellig',
} as const satisfies Record<Aktivitaetsstatus, string>;

export const ERG_KLASSE = {
  erlaubt: 'status-ok',
  nicht_erlaubt: 'status-ueberfaellig',
  unklar: 'status-bald',
} as const satisfies Record<Befund, string>;

export const FRIST_ERG = {
  ueberfaellig: { text: 'Überfällig', klasse: 'status-ueberfaellig' },
  faellig: { text: 'Wird fällig', klasse: 'status-bald' },
  unbekannt: { text: 'Angaben fehlen', klasse: 'status-unbekannt' },
  ok: { text: 'In Ordnung', klasse: 'status-ok' },
} as const satisfies Record<Friststand, { text: string; klasse: string }>;

/** Such as 03.11.2026, 14:30 Uhr; without a time the date alone. */
export function zeitText(datum: string | null | undefined, zeit?: string | null): string {
  return zeit ? `${Hilfen.datum(datum)}, ${zeit} Uhr` : Hilfen.datum(datum);
}

export function zeitraumText({ vonDatum, vonZeit, bisDatum, bisZeit }: Zeitraum): string {
  return `${zeitText(vonDatum, vonZeit)} bis ${zeitText(bisDatum, bisZeit)}`;
}

/** A local date-time in the form of `zeitText`. */
export function jetztText(lokal: string): string {
  return zeitText(lokal, lokal.slice(11, 16));
}
