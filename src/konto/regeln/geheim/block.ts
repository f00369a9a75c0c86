import { ausBase64, zuBase64 } from './base64.ts';
import { type Geheimschluessel, utf8 } from './schluessel.ts';

export const PRAEFIX = 'v1.';

const IV_BYTES = 12;
const MIN_BYTES = IV_BYTES + 16;
const MAX_GEMERKT = 50_000;

/** Only "schluessel" says that the keyword of this device is another one. */
export class GeheimFehler extends Error {
  readonly code: 'format' | 'schluessel';

  constructor(code: 'format' | 'schluessel') {
    super(code === 'format' ? 'Das ist kein gültiger Block.' : 'Das Schlüsselwort passt nicht.');
    this.code = code;
  }
}

/**
 * Seals a text for one place, which `bindung` names: the block opens nowhere else. Equal texts give
 * equal blocks on all devices, so a record is seen to be unchanged without opening anything.
 */
export async function verschluesseln(
  key: Geheimschluessel,
  bindung: string,
  text: string,
): Promise<string> {
  const merktext = `${bindung}\0${text}`;
  const bekannt = key.merker.get(merktext);
  if (bekannt !== undefined) return bekannt;
  const summe = await crypto.subtle.sign('HMAC', key.hmac, utf8(merktext));
  const iv = new Uint8Array(summe, 0, IV_BYTES);
  const inhalt = await crypto.subtle.encrypt(aesGcm(iv, bindung), key.aes, utf8(text));
  const block = PRAEFIX + zuBase64(verbunden(iv, inhalt));
  if (key.zahl >= MAX_GEMERKT) {
    key.merker.clear();
    key.zahl = 0;
  }
  if (!key.merker.has(merktext)) key.zahl++;
  key.merker.set(merktext, block);
  return block;
}

/** Fails with a `GeheimFehler`. */
export async function oeffnen(
  key: Geheimschluessel,
  bindung: string,
  block: unknown,
): Promise<string> {
  const bytes = blockBytes(block);
  const verfahren = aesGcm(bytes.subarray(0, IV_BYTES), bindung);
  try {
    const klar = await crypto.subtle.decrypt(verfahren, key.aes, bytes.subarray(IV_BYTES));
    return new TextDecoder('utf-8', { ignoreBOM: true }).decode(klar);
  } catch {
    throw new GeheimFehler('schluessel');
  }
}

export function aesGcm(iv: Uint8Array<ArrayBuffer>, bindung: string): AesGcmParams {
  return { name: 'AES-GCM', iv, additionalData: utf8(bindung) };
}

export function verbunden(iv: Uint8Array, inhalt: ArrayBuffer): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(iv.length + inhalt.byteLength);
  bytes.set(iv);
  bytes.set(new Uint8Array(inhalt), iv.length);
  return bytes;
}

function blockBytes(block: unknown): Uint8Array<ArrayBuffer> {
  if (typeof block === 'string' && block.startsWith(PRAEFIX)) {
    try {
      const bytes = ausBase64(block.slice(PRAEFIX.length));
      if (bytes.length >= MIN_BYTES) return bytes;
    } catch {
      // No base64: the same answer as for all else that is no block.
    }
  }
  throw new GeheimFehler('format');
}
