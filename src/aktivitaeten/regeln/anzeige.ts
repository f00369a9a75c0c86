/*
 * Turns statuses, results and periods into the words and chip states that are shown. The tables
 * are checked with `satisfies` or a typed record, so a status added to one of the unions fails to
 * compile until it has an entry here, while the chip states keep their literal types.
 */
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

/** The emphasis of each status and each result, as the state of a chip. */
export const AK_KLASSE = {
  laeuft: 'gut',
  geplant: 'neutral',
  vorbei: 'neutral',
  storniert: 'gefahr',
} as const satisfies Record<Aktivitaetsstatus, string>;

export const ERG_KLASSE = {
  erlaubt: 'gut',
  nicht_erlaubt: 'gefahr',
  unklar: 'warnung',
} as const satisfies Record<Befund, string>;

export const FRIST_ERG = {
  ueberfaellig: { text: 'Überfällig', klasse: 'gefahr' },
  faellig: { text: 'Wird fällig', klasse: 'warnung' },
  unbekannt: { text: 'Angaben fehlen', klasse: 'neutral' },
  ok: { text: 'In Ordnung', klasse: 'gut' },
} as const satisfies Record<Friststand, { text: string; klasse: string }>;

/** Such as 03.11.2026, 14:30 Uhr; without a time the date alone. */
export function zeitText(datum: string | null | undefined, zeit?: string | null): string {
  // An empty time counts as none, so no stray comma or „Uhr“ is left behind.
  return zeit ? `${Hilfen.datum(datum)}, ${zeit} Uhr` : Hilfen.datum(datum);
}

export function zeitraumText({ vonDatum, vonZeit, bisDatum, bisZeit }: Zeitraum): string {
  return `${zeitText(vonDatum, vonZeit)} bis ${zeitText(bisDatum, bisZeit)}`;
}

/** A local date-time in the form of `zeitText`. */
export function jetztText(lokal: string): string {
  // Characters 11 to 15 are the time: '2026-11-03T14:30' yields '14:30'. The whole text goes on as
  // the date, so `Hilfen.datum` has to cope with a date-time.
  return zeitText(lokal, lokal.slice(11, 16));
}
