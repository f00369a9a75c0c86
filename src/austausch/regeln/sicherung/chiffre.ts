/**
 * AES-GCM for content of any size. The platform's own takes everything in one go and holds four
 * times the content meanwhile, more than a phone has for the photos of years. So AES-CTR, the cipher
 * inside AES-GCM, does the work piece by piece, and `siegel` adds the tag. The result is the same to
 * the byte.
 */
import { type Schluessel, schluesselAus } from './schluessel.ts';
import { siegel } from './siegel.ts';
import { STUECK_BYTES, stuecke } from './stuecke.ts';

const SALZ_BYTES = 16;
const IV_BYTES = 12;
const SIEGEL_BYTES = 16;
const BLOCK_BYTES = 16;

export const KLEINSTES_CHIFFRAT = SALZ_BYTES + IV_BYTES + SIEGEL_BYTES;

/** Result: salt, initialisation vector, ciphertext and tag. */
export async function verschluesseln(klartext: Blob, wort: string): Promise<Blob> {
  const salz = crypto.getRandomValues(new Uint8Array(SALZ_BYTES));
  const iv = crypto.getRandomValues(new Uint8Array(IV_BYTES));
  const schluessel = await schluesselAus(wort, salz);
  const geheimtext = await umwandeln(klartext, schluessel, iv);
  return new Blob([salz, iv, geheimtext, await siegel(geheimtext, schluessel, iv)]);
}

/**
 * Null when the keyword gives no key, or the wrong one, or when a single bit has changed. Nothing is
 * decrypted before that is known.
 */
export async function entschluesseln(chiffrat: Blob, wort: string): Promise<Blob | null> {
  const anfang = await chiffrat.slice(0, SALZ_BYTES + IV_BYTES).arrayBuffer();
  const geheimtext = chiffrat.slice(SALZ_BYTES + IV_BYTES, -SIEGEL_BYTES);
  const gefunden = new Uint8Array(await chiffrat.slice(-SIEGEL_BYTES).arrayBuffer());

  const iv = new Uint8Array(anfang, SALZ_BYTES);
  const salz = new Uint8Array(anfang, 0, SALZ_BYTES);
  const schluessel = await schluesselAus(wort, salz).catch(() => null);
  if (!schluessel) return null;
  const erwartet = await siegel(geheimtext, schluessel, iv);
  const echt = erwartet.every((byte, i) => byte === gefunden[i]);
  return echt ? umwandeln(geheimtext, schluessel, iv) : null;
}

/** Turns plaintext into ciphertext and back, which is the same step. */
async function umwandeln(
  daten: Blob,
  { ctr }: Schluessel,
  iv: Uint8Array<ArrayBuffer>,
): Promise<Blob> {
  const fertig: Blob[] = [];
  for await (const stueck of stuecke(daten)) {
    const block = (fertig.length * STUECK_BYTES) / BLOCK_BYTES;
    const verfahren = { name: 'AES-CTR', counter: zaehler(iv, block), length: 32 };
    // As a blob at once: the browser moves blobs to the disk when memory runs short.
    fertig.push(new Blob([await crypto.subtle.encrypt(verfahren, ctr, stueck)]));
  }
  return new Blob(fertig);
}

/** AES-GCM keeps the count 1 for the tag and begins the content with 2. */
function zaehler(iv: Uint8Array<ArrayBuffer>, block: number): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(BLOCK_BYTES);
  bytes.set(iv);
  new DataView(bytes.buffer).setUint32(IV_BYTES, block + 2);
  return bytes;
}
