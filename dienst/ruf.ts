// What every call of the service works with: who asks, what was sent, and how it refuses.
import type { Meldungen } from '../src/kern/regeln/ergebnis.ts';
import { istTafel } from '../src/kern/regeln/werte.ts';
import type { Anbieter } from './anbieter.ts';
import type { Datenbank } from './datenbank.ts';
import type { Geheimnisse } from './geheimnisse.ts';

export interface Umgebung {
  readonly db: Datenbank;
  readonly jetzt: () => number;
  readonly geheim: Geheimnisse;
  readonly anbieter: Anbieter;
}

export interface Konto {
  readonly id: string;
  readonly email: string;
  readonly passwort: string | null;
  readonly datenraum: string;
  readonly epoche: string;
  readonly seq: number;
  /** The sign-in that asks, as the list of devices names it. */
  readonly kennung: string;
}

export type Tafel = Readonly<Record<string, unknown>>;

export interface FreierRuf extends Umgebung {
  readonly werte: Tafel;
  readonly suche: URLSearchParams;
  /** The network address of who asks. */
  readonly woher: string;
  /** Has a turn of his own: an account, or without a sign-in a network address. */
  readonly wer: string;
}

export interface Ruf extends FreierRuf {
  /** From the sign-in, never from what was sent. */
  readonly konto: Konto;
  readonly bytes: Buffer;
}

/** `ok` is added on the way out. */
export type Antwort = Tafel | Bytes;
export type Rufliste<R = Ruf, A = Antwort> = Readonly<
  Record<`${'GET' | 'POST' | 'PUT'} /${string}`, (ruf: R) => A>
>;

/**
 * A list in an answer that is read only while it goes out, and so can be as long as ten years make it. A
 * step that comes to nothing gives null.
 */
export class Folge {
  readonly eintraege: Iterable<object | null>;

  constructor(eintraege: Iterable<object | null>) {
    this.eintraege = eintraege;
  }
}

export class Bytes {
  readonly inhalt: Uint8Array;
  readonly verschluesselt: boolean;

  constructor(inhalt: Uint8Array, verschluesselt: boolean) {
    this.inhalt = inhalt;
    this.verschluesselt = verschluesselt;
  }
}

/** Ends a call with a sentence for the user, and undoes what it has written. */
export class Absage extends Error {
  readonly status: number;
  readonly feld: string | undefined;

  constructor(status: number, text: string, feld?: string) {
    super(text);
    this.status = status;
    this.feld = feld;
  }
}

export function text(werte: Tafel, name: string, hoechstens = 200): string {
  const wert = werte[name];
  if (typeof wert !== 'string' || !wert || wert.length > hoechstens) throw fehlt(name);
  return wert;
}

export function zahl(werte: Tafel, name: string): number {
  const wert = werte[name];
  if (!Number.isSafeInteger(wert)) throw fehlt(name);
  return wert as number;
}

export function liste(werte: Tafel, name: string, hoechstens: number): readonly Tafel[] {
  const wert = werte[name];
  if (!Array.isArray(wert) || wert.length > hoechstens || !wert.every(istTafel)) throw fehlt(name);
  return wert;
}

/** Of the query. */
export function angabe(suche: URLSearchParams, name: string): string {
  return text({ [name]: suche.get(name) }, name);
}

export function fehlt(name: string): Absage {
  return new Absage(400, `Die Anfrage ist unvollständig (${name}).`, name);
}

export function zuViel(): Absage {
  return new Absage(413, 'Das ist zu viel auf einmal für den Dienst.');
}

/** The first message of a form's rules. */
export function ausMeldungen(meldungen: Meldungen): Absage {
  const [[feld, meldung] = ['', '']] = Object.entries(meldungen);
  return new Absage(400, meldung || 'Die Angaben sind nicht vollständig.', feld);
}
