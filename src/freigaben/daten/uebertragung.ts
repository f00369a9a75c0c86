// What the runs of the lending share: they send sealed files, and a failure concerns one thing only.

import type { Daten } from '../../kern/daten/daten.ts';
import { fremdesJson } from '../../kern/regeln/json.ts';
import type { Dateiinhalt } from '../../kern/regeln/saetze.ts';
import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import { dichten, entdichten } from '../../konto/regeln/geheim/index.ts';
import { dateiOhneAufnahmeort } from '../../papiere/regeln/aufnahmeort.ts';

/** What fails is left for the next run. */
export async function versucht(schritt: () => Promise<boolean>): Promise<boolean> {
  try {
    return await schritt();
  } catch {
    return false;
  }
}

declare module '../../kern/daten/daten.ts' {
  interface Daten {
    /** What had come whole and could not be stored, with the time. */
    leihOhnePlatz?: Map<string, number>;
  }
}

/** Stores what was fetched. */
export async function ablegen<T>(
  tuer: Daten,
  was: string,
  schreiben: () => Promise<T>,
): Promise<T> {
  try {
    return await schreiben();
  } catch (fehler) {
    tuer.leihOhnePlatz ??= new Map();
    tuer.leihOhnePlatz.set(was, Date.now());
    throw fehler;
  }
}

/** On a full device the same files must not come over a mobile network again with every run. */
export function fandKeinenPlatz({ leihOhnePlatz }: Daten, was: string): boolean {
  const am = leihOhnePlatz?.get(was);
  return am !== undefined && Date.now() - am < STUNDE_MS;
}

/** Sends a file to somebody else: it opens only with this key and under this name. */
export async function dateiSenden(
  tuer: Daten,
  pfad: string,
  inhalt: Dateiinhalt,
  key: CryptoKey,
  bindung: string,
): Promise<void> {
  const bytes = new Uint8Array(await (await dateiOhneAufnahmeort(inhalt)).arrayBuffer());
  const antwort = await tuer.kontoBytes('PUT', pfad, await dichten(key, bindung, bytes));
  if (antwort.ok && 'json' in antwort && antwort.json['ok'] === true) return;
  throw new Error('The file did not arrive.');
}

export async function dateiHolen(
  tuer: Daten,
  pfad: string,
  mime: string,
  key: CryptoKey,
  bindung: string,
): Promise<Blob> {
  const antwort = await tuer.kontoBytes('GET', pfad);
  if (!antwort.ok || !('bytes' in antwort)) throw new Error('The file did not come.');
  const bytes = new Uint8Array(antwort.bytes);
  return new Blob([await entdichten(key, bindung, bytes)], { type: mime });
}

export function alsBytes(json: unknown): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(JSON.stringify(json));
}

export function ausBytes(bytes: Uint8Array): unknown {
  return fremdesJson(new TextDecoder().decode(bytes));
}
