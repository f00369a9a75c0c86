/** The logbook writes in the unit of the vehicle's world, the cockpit in the one of the device. */

import type { Anzeigeeinheit } from '../../../kern/regeln/geraet.ts';
import { datum } from '../../../kern/regeln/hilfen/index.ts';
import { dauer } from '../../../kern/regeln/hilfen/zeiten.ts';
import { KM_PRO_SM } from '../../../kern/regeln/ortung/erde.ts';
import { runden } from '../../../kern/regeln/zahl.ts';
import { lokalesDatum, MINUTE_MS, uhrzeit } from '../../../kern/regeln/zeit.ts';

export { type Anzeigeeinheit, EINHEIT_STANDARD } from '../../../kern/regeln/geraet.ts';

/**
 * A knot is one nautical mile an hour, so one factor serves distances and speeds alike.
 */
export const KN_IN_KMH = KM_PRO_SM;

/** Made with the first number: the start would wait for it. */
let eineStelle: Intl.NumberFormat | undefined;

export function einheit(welt: string): 'kn' | 'km/h' {
  return geschwEinheit(einheitDerWelt(welt));
}

/**
 * Water and air count in nautical miles; any other string, even an unknown one, falls to km.
 */
export function einheitDerWelt(welt: string): Anzeigeeinheit {
  return welt === 'wasser' || welt === 'luft' ? 'sm' : 'km';
}

/**
 * Null stays null, so that a speed nobody knows is not taken for standing still.
 */
export function inEinheit(kmh: number | null, welt: string): number | null {
  return kmh === null ? null : umgerechnet(kmh, einheitDerWelt(welt));
}

export function einheitGueltig(wert: unknown): Anzeigeeinheit | null {
  return wert === 'km' || wert === 'sm' ? wert : null;
}

/**
 * Whatever is not 'km' leads to 'km', so a missing or broken value lands on a valid unit.
 */
export function naechsteEinheit(wert: unknown): Anzeigeeinheit {
  return wert === 'km' ? 'sm' : 'km';
}

export function geschwEinheit(sys: unknown): 'kn' | 'km/h' {
  return sys === 'sm' ? 'kn' : 'km/h';
}

export function geschwindigkeitText(kmh: number, sys: unknown): string {
  return `${zahlIn(kmh, sys)} ${geschwEinheit(sys)}`;
}

/**
 * Number and label fall back together: for any value but 'sm' the kilometres stay unconverted and
 * the label is km.
 */
export function streckeEinheitText(km: number, sys: unknown): string {
  return `${zahlIn(km, sys)} ${einheitGueltig(sys) ?? 'km'}`;
}

/** Such as 14:05 Uhr, and 07.06. 14:05 Uhr when seen on another day. */
export function uhrText(ms: number, jetztMs: number): string {
  const tag = lokalesDatum(ms);
  const zeit = `${uhrzeit(ms)} Uhr`;
  // The first six characters of the German date are day and month with their dots; the year is cut
  // off.
  return tag === lokalesDatum(jetztMs) ? zeit : `${datum(tag).slice(0, 6)} ${zeit}`;
}

/** Such as 1 h 02 min. */
export function dauerText(ms: number): string {
  return dauer(ms / MINUTE_MS);
}

function zahlIn(km: number, sys: unknown): string {
  // Only the minimum of decimals is set, and the formatter would by itself show up to three.
  // Rounding first keeps it at one: 1234.56 becomes 1.234,6.
  eineStelle ??= new Intl.NumberFormat('de-DE', { minimumFractionDigits: 1 });
  return eineStelle.format(runden(umgerechnet(km, sys), 1));
}

function umgerechnet(km: number, sys: unknown): number {
  return sys === 'sm' ? km / KN_IN_KMH : km;
}
