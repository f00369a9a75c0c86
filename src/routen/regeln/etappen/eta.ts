/** When the goal is reached: before departure by the cruise speed, under way by the day's average. */

import { runden, zahlOderNull } from '../../../kern/regeln/zahl.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import type { Livetempo } from '../routen/index.ts';
import { positiv } from '../routen/zahl.ts';
import type { Strecke } from './strecke.ts';

export interface Etaangaben extends Livetempo {
  /** Of the whole day; under way the rest takes its place. */
  readonly strecke: Strecke | null;
  /**
   * Read only while `unterwegs` is set; before departure the whole distance counts even if a rest
   * is given.
   */
  readonly restKm?: number | null;
  readonly reiseKmh?: number | null;
  /** Shown, never computed with. */
  readonly aktuellKmh?: number | null;
  /** Only a limit of what is plausible. */
  readonly hoechstKmh?: number | null;
  readonly abfahrtMs?: number | null;
  readonly jetztMs?: number | null;
  readonly welt?: string;
}

export interface Schaetzung {
  readonly kmh: number;
  readonly herkunftText: string;
  readonly fahrzeitMin: number;
  /** Nothing while no departure is known. */
  readonly etaMs: number | null;
}

/**
 * Shared by success and refusal, so a page can still show the distance when only the speed is
 * missing.
 */
interface Etagrundlage {
  readonly km: number | null;
  readonly art: Strecke['art'] | null;
  readonly aktuellKmh: number | null;
  readonly hinweise: readonly string[];
}

export interface GeschaetzteAnkunft extends Etagrundlage, Schaetzung {
  readonly ok: true;
  readonly grund: null;
  readonly km: number;
  readonly herkunft: 'tag' | 'reise';
  /** The same by the average while moving. */
  readonly zweit: Schaetzung | null;
}

export type Eta =
  GeschaetzteAnkunft | (Etagrundlage & { readonly ok: false; readonly grund: string });

const MIT = { tag: 'mit Ø Tag', reise: 'mit Reisegeschwindigkeit', fahrend: 'mit Ø fahrend' };

const GRUND = {
  strecke: 'Es fehlt die Strecke: Start und Ziel brauchen eine Position.',
  zuSchnell:
    'Die Geschwindigkeit liegt über der Höchstgeschwindigkeit des Fahrzeugs. Bitte die Angaben prüfen.',
  tempo:
    'Es fehlt die Reisegeschwindigkeit des Fahrzeugs. Trage sie bei den Angaben des Fahrzeugs ein.',
};

/**
 * Checks the distance first, then looks for a usable speed, and refuses with a reason if either
 * fails. Nothing is thrown.
 */
export function eta(p: Etaangaben): Eta {
  const leer = { km: null, art: null, aktuellKmh: zahlOderNull(p.aktuellKmh), hinweise: [] };
  // Written as a negated comparison so that NaN is refused too. A distance of 0 is allowed and
  // gives a travel time of 0.
  if (!p.strecke || !(p.strecke.km >= 0)) return { ...leer, ok: false, grund: GRUND.strecke };
  // A rest of 0 km is kept, since only `null` or undefined falls back to the whole distance.
  const km = runden((p.unterwegs ? p.restKm : null) ?? p.strecke.km, 1);
  const grundlage = { ...leer, km, art: p.strecke.art };

  // A speed equal to the limit still passes, and without a limit any positive one does. As 0 never
  // passes, `schaetzung` cannot divide by zero.
  const plausibel = (kmh: number) => kmh > 0 && kmh <= (positiv(p.hoechstKmh) ?? Infinity);
  // The order is the preference. With an average of 30, a cruise speed of 10 and a limit of 20,
  // the average drops out and 10 is used.
  const kandidaten = [
    { herkunft: 'tag', kmh: (p.unterwegs && p.tagKmh) || 0 },
    { herkunft: 'reise', kmh: p.reiseKmh ?? 0 },
  ] as const;
  const tempo = kandidaten.find(({ kmh }) => plausibel(kmh));
  if (!tempo) {
    // Any positive speed here must have failed at the limit; if there is none, it is missing.
    const grund = kandidaten.some(({ kmh }) => kmh > 0) ? GRUND.zuSchnell : GRUND.tempo;
    return { ...grundlage, ok: false, grund };
  }

  // Under way the rest is travelled from now on, so the clock starts now. Without a current time
  // the departure is used, and without either there is no arrival time.
  const beginnMs = (p.unterwegs ? p.jetztMs : null) ?? p.abfahrtMs ?? null;
  const fahrend = p.fahrendKmh ?? 0;
  // A second estimate that hardly differs is left out: 8.04 beside 8 is dropped, 12 beside 8 is
  // shown.
  const mitVergleich = plausibel(fahrend) && Math.abs(fahrend - tempo.kmh) > 0.05;
  return {
    ...grundlage,
    ...schaetzung(km, tempo.kmh, MIT[tempo.herkunft], beginnMs),
    ok: true,
    grund: null,
    herkunft: tempo.herkunft,
    zweit: mitVergleich ? schaetzung(km, fahrend, MIT.fahrend, beginnMs) : null,
    hinweise: hinweise(beginnMs !== null, p.strecke, p.welt),
  };
}

function schaetzung(
  km: number,
  kmh: number,
  herkunftText: string,
  beginnMs: number | null,
): Schaetzung {
  // The arrival uses the unrounded minutes. 10 km at 7 km/h show as 86 minutes, but 5,142,857 ms
  // are added, not 5,160,000.
  const minuten = (km / kmh) * 60;
  const etaMs = beginnMs === null ? null : Math.round(beginnMs + minuten * MINUTE_MS);
  return { kmh, herkunftText, fahrzeitMin: Math.round(minuten), etaMs };
}

function hinweise(mitUhrzeit: boolean, { art }: Strecke, welt?: string): string[] {
  const laenger =
    welt === 'wasser' || welt === 'luft'
      ? 'Auf dem Wasser ist der Weg meist länger'
      : 'Die Straße ist meist länger';
  // Conditions that do not hold leave `false` in the list, which the filter removes.
  return [
    !mitUhrzeit && 'Ohne Uhrzeit des Beginns steht nur die Fahrzeit, keine Ankunftszeit.',
    'Strömung, Schleusen, Pausen und Tide sind nicht enthalten.',
    art === 'luftlinie' &&
      `Gerechnet auf der Luftlinie. ${laenger}, die Ankunft ist dann eher zu optimistisch.`,
  ].filter((satz) => satz !== false);
}
