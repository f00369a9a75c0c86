// Between two accounts: a one-time key, wrapped for the public key of the one who may read.
import { ausBase64, zuBase64 } from './base64.ts';
import { aesGcm, verbunden } from './block.ts';
import { abdruck } from './schluessel.ts';

/** The key pair of a borrower; both keys in base64. */
export interface Leihpaar {
  readonly oeffentlich: string;
  readonly privat: string;
  /** The fingerprint of the text `oeffentlich`. */
  readonly fp: string;
}

const RSA = { name: 'RSA-OAEP', hash: 'SHA-256' };
const IV_BYTES = 12;

export async function paarErzeugen(): Promise<Leihpaar> {
  const { subtle } = crypto;
  const paar = await subtle.generateKey(
    { ...RSA, modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) },
    true,
    ['encrypt', 'decrypt'],
  );
  const oeffentlich = zuBase64(new Uint8Array(await subtle.exportKey('spki', paar.publicKey)));
  const privat = zuBase64(new Uint8Array(await subtle.exportKey('pkcs8', paar.privateKey)));
  return { oeffentlich, privat, fp: await abdruck(oeffentlich) };
}

/** A new key, and the same wrapped so that only the owner of the private key finds it. */
export async function huellePacken(
  oeffentlich: string,
): Promise<{ readonly huelle: string; readonly key: CryptoKey }> {
  const { subtle } = crypto;
  const empfaenger = await subtle.importKey('spki', ausBase64(oeffentlich), RSA, false, [
    'encrypt',
  ]);
  const bytes = crypto.getRandomValues(new Uint8Array(32));
  const huelle = zuBase64(new Uint8Array(await subtle.encrypt(RSA, empfaenger, bytes)));
  return { huelle, key: await subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt']) };
}

export async function huelleOeffnen(privat: string, huelle: string): Promise<CryptoKey> {
  const { subtle } = crypto;
  const eigener = await subtle.importKey('pkcs8', ausBase64(privat), RSA, false, ['decrypt']);
  const bytes = await subtle.decrypt(RSA, eigener, ausBase64(huelle));
  return subtle.importKey('raw', bytes, 'AES-GCM', false, ['decrypt']);
}

export async function dichten(
  key: CryptoKey,
  bindung: string,
  bytes: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const iv = crypto.getRandomValues(new Uint8Array(IV_BYTES));
  return verbunden(iv, await crypto.subtle.encrypt(aesGcm(iv, bindung), key, bytes));
}

export async function entdichten(
  key: CryptoKey,
  bindung: string,
  dicht: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const verfahren = aesGcm(dicht.subarray(0, IV_BYTES), bindung);
  return new Uint8Array(await crypto.subtle.decrypt(verfahren, key, dicht.subarray(IV_BYTES)));
}
