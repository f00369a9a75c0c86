/** The alarm of a person over board, as it travels to other devices. */
import { gekuerzt, istTafel, type Rohwerte } from '../../kern/regeln/werte.ts';
import { istZahl } from '../../kern/regeln/zahl.ts';
import { unfallort } from './mob/fall.ts';
import { weltzeit } from './mob/fallzeit.ts';

export interface Notrufdaten {
  readonly art: string;
  readonly name: string;
  readonly rufzeichen: string;
  readonly mmsi: string;
  readonly atis: string;
  readonly ms: number | null;
  readonly breite: number | null;
  readonly laenge: number | null;
  /** By how many metres the place may be off. */
  readonly genauigkeit: number | null;
  readonly personen: number | null;
  readonly uebung: boolean;
}

export interface Notrufmeldung {
  /** The event on the device that raised the alarm, and that device. */
  readonly kennung: string;
  readonly geraet: string;
  /** Another device can have heard of the alarm before the service has. */
  readonly daten: Notrufdaten | null;
}

export interface Notruf extends Notrufmeldung {
  readonly daten: Notrufdaten;
}

/** An alarm that this device has learned of. It stays here. */
export interface Notrufmerker extends Notrufmeldung {
  readonly id: string;
  /** When somebody tapped here that the call for help had gone out. */
  readonly abgesetztAm: number | null;
  /** The service has heard of that. */
  readonly gesendet: boolean;
  readonly gemerktMs: number;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `mobqr-${string}`]: Notrufmerker;
  }
}

/** When and where help is needed, for those who have no part in the clock of the case. */
export function notrufort(
  w: Rohwerte,
): Pick<Notrufdaten, 'ms' | 'breite' | 'laenge' | 'genauigkeit'> {
  const { ms, breite = null, laenge = null, genauigkeit = null } = unfallort(w);
  return { ms: ms === undefined ? null : weltzeit(w, ms), breite, laenge, genauigkeit };
}

const MAX_TEXT = 80;
const MAX_MS = 1e14;
/** Half around the earth. */
const MAX_M = 2e7;

/**
 * The one reader of an alarm, whether the service, a code or a file has brought it: anybody can make
 * one. Nothing without a proper identifier.
 */
export function notrufLesen({ kennung, geraet, daten }: Rohwerte): Notrufmeldung | null {
  return istKennung(kennung, 80) && istKennung(geraet, 64)
    ? { kennung, geraet, daten: notrufdaten(daten) }
    : null;
}

/** Each value passes its limits; one that doesn't is missing. */
export function notrufdaten(roh: unknown): Notrufdaten | null {
  if (!istTafel(roh)) return null;
  const text = (feld: string) => {
    const wert = roh[feld];
    return typeof wert === 'string' ? gekuerzt(wert, MAX_TEXT) : '';
  };
  return {
    art: text('art'),
    name: text('name'),
    rufzeichen: text('rufzeichen'),
    mmsi: text('mmsi'),
    atis: text('atis'),
    ms: zahlIn(roh['ms'], 0, MAX_MS),
    breite: zahlIn(roh['breite'], -90, 90),
    laenge: zahlIn(roh['laenge'], -180, 180),
    genauigkeit: zahlIn(roh['genauigkeit'], 0, MAX_M),
    personen: zahlIn(roh['personen'], 0, 999),
    uebung: roh['uebung'] === true,
  };
}

export function merkerLesen(roh: Rohwerte): Notrufmerker | null {
  const notruf = notrufLesen(roh);
  if (!notruf) return null;
  return {
    ...notruf,
    id: `mobqr-${notruf.kennung}`,
    abgesetztAm: zeitpunktLesen(roh['abgesetztAm']),
    gesendet: roh['gesendet'] === true,
    gemerktMs: zeitpunktLesen(roh['gemerktMs']) ?? 0,
  };
}

/** Milliseconds that a date can hold. */
export function zeitpunktLesen(wert: unknown): number | null {
  return zahlIn(wert, 1, MAX_MS);
}

function istKennung(wert: unknown, hoechstens: number): wert is string {
  return typeof wert === 'string' && /^[\w-]{4,}$/.test(wert) && wert.length <= hoechstens;
}

function zahlIn(wert: unknown, von: number, bis: number): number | null {
  return istZahl(wert) && wert >= von && wert <= bis ? wert : null;
}
