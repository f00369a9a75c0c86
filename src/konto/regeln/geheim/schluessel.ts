import { PRUEFZEICHEN_TEXT, SALZ } from '../vertrag.ts';

/** The key of a keyword. It lives in memory only. */
export interface Geheimschluessel {
  readonly aes: CryptoKey;
  readonly hmac: CryptoKey;
  /** The blocks made so far, by what they hold: unchanged records need no cryptography. */
  readonly merker: Map<string, string>;
  zahl: number;
}

export const RUNDEN = 200_000;
/** The shortest keyword that the callers accept. */
export const MIN_LAENGE = 8;

const ZEICHEN = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

/** Deriving is slow on purpose, so the last key is kept, already while it is being made. */
let letzter: { readonly text: string; readonly key: Promise<Geheimschluessel> } | null = null;

/** The same keyword and context give the same key on every device. */
export function schluessel(wort: string, kontext: string): Promise<Geheimschluessel> {
  const text = `${kontext}|${wort}`;
  if (letzter?.text === text) return letzter.key;
  const platz = { text, key: abgeleitet(wort, kontext) };
  letzter = platz;
  platz.key.catch(() => {
    if (letzter === platz) letzter = null;
  });
  return platz.key;
}

export function vergessen(): void {
  letzter = null;
}

/** Four characters by which a user sees that two devices have the same keyword. */
export async function pruefzeichen({ hmac }: Geheimschluessel): Promise<string> {
  const summe = new Uint8Array(await crypto.subtle.sign('HMAC', hmac, utf8(PRUEFZEICHEN_TEXT)));
  return Array.from(summe.subarray(0, 4), (byte) => ZEICHEN[byte % 32]).join('');
}

/** The fingerprint of a text: half of its SHA-256, in hexadecimal digits. */
export async function abdruck(text: string): Promise<string> {
  const summe = new Uint8Array(await crypto.subtle.digest('SHA-256', utf8(text)));
  return Array.from(summe.subarray(0, 16), (b) => b.toString(16).padStart(2, '0')).join('');
}

export function utf8(text: string): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(text);
}

async function abgeleitet(wort: string, kontext: string): Promise<Geheimschluessel> {
  const { subtle } = crypto;
  const basis = await subtle.importKey('raw', utf8(wort), 'PBKDF2', false, ['deriveBits']);
  const verfahren = {
    name: 'PBKDF2',
    hash: 'SHA-256',
    salt: utf8(SALZ + kontext),
    iterations: RUNDEN,
  };
  const bits = await subtle.deriveBits(verfahren, basis, 512);
  const [aes, hmac] = await Promise.all([
    subtle.importKey('raw', bits.slice(0, 32), 'AES-GCM', false, ['encrypt', 'decrypt']),
    subtle.importKey('raw', bits.slice(32), { name: 'HMAC', hash: 'SHA-256' }, false, ['sign']),
  ]);
  return { aes, hmac, merker: new Map(), zahl: 0 };
}
