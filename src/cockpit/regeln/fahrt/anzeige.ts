/*
 * Turns the figures of a trip into a name and a text for display, one per mode. The unit is
 * settled first and then goes to the helpers for distance and speed, which put a dash where a
 * value is missing. The arrival figures come from a separate estimate that may be absent.
 */
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import {
  type Anzeigeeinheit,
  dauerText,
  einheitDerWelt,
  einheitGueltig,
  geschwindigkeitText,
  streckeEinheitText,
  uhrText,
} from './einheiten.ts';
import type { Werte } from './stand.ts';

/** What the speed button shows in turn. */
export const MODI = ['aktuell', 'fahrend', 'tag'] as const;
export type Modus = (typeof MODI)[number];

/** What the key figures need of an arrival estimate. */
export interface Ankunft {
  readonly eta?: {
    readonly ok: boolean;
    readonly etaMs?: number | null;
    readonly fahrzeitMin?: number | null;
  } | null;
  readonly restKm?: number | null;
}

export interface Anzeigeoptionen {
  readonly einheit?: unknown;
  readonly eta?: Ankunft | null;
  readonly jetztMs?: number;
}

export interface Kennzahl {
  readonly name: string;
  readonly wert: string;
}

const OHNE_WERT = '–';

export function anzeige(
  werte: Werte,
  welt: string,
  modus: string,
  { einheit, eta, jetztMs }: Anzeigeoptionen = {},
): Kennzahl {
  // A missing or unknown unit falls back to the one of `welt`.
  const sys = einheitGueltig(einheit) ?? einheitDerWelt(welt);
  switch (modus) {
    case 'eta':
      return { name: 'ETA', wert: ankunft(eta?.eta, jetztMs) };
    case 'rest':
      return { name: 'Rest', wert: strecke(eta?.restKm, sys) };
    case 'gefahren':
      // Before the start a dash is shown, so that the distance does not pass for a measured one.
      return { name: 'Gefahren', wert: strecke(werte.gestartet ? werte.km : null, sys) };
    case 'fahrend':
      return { name: 'Ø fahrend', wert: tempo(werte.fahrendKmh, sys) };
    case 'tag':
      return { name: 'Ø Tag', wert: tempo(werte.tagKmh, sys) };
    // Takes 'aktuell' and also every mode that is not known here.
    default:
      return { name: 'Aktuell', wert: tempo(werte.aktuellKmh, sys) };
  }
}

export function naechsterModus(modus: unknown): Modus {
  // After 'tag' the index runs past the end, and an unknown mode gives -1 + 1 = 0: both lead to
  // 'aktuell'. The modes 'eta', 'rest' and 'gefahren' are not in this round.
  return MODI[(MODI as readonly unknown[]).indexOf(modus) + 1] ?? MODI[0];
}

function ankunft(eta: Ankunft['eta'], jetztMs: number | undefined): string {
  if (!eta?.ok) return OHNE_WERT;
  // Without a current time the arrival is compared with itself. An estimate that has no arrival
  // time shows the travel time instead.
  if (typeof eta.etaMs === 'number') return uhrText(eta.etaMs, jetztMs ?? eta.etaMs);
  return `${dauerText((eta.fahrzeitMin ?? 0) * MINUTE_MS)} Fahrzeit`;
}

function strecke(km: number | null | undefined, sys: Anzeigeeinheit): string {
  // Tests the type, so that 0 km is shown as a distance and not as a dash.
  return typeof km === 'number' ? streckeEinheitText(km, sys) : OHNE_WERT;
}

function tempo(kmh: number | null, sys: Anzeigeeinheit): string {
  return kmh === null ? OHNE_WERT : geschwindigkeitText(kmh, sys);
}
