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
  const teile: Blob[] = [];
  for await (const stueck of stuecke(klartext)) {
    teile.push(await umwandeln(stueck, teile.length, schluessel, iv));
  }
  const geheimtext = new Blob(teile);
  return new Blob([salz, iv, geheimtext, await siegel(stuecke(geheimtext), schluessel, iv)]);
}

/**
 * Null when the keyword gives no key, or the wrong one, or when a single bit has changed. Each
 * piece is read once, for the tag and the content together, and none counts before the tag holds.
 */
export async function entschluesseln(chiffrat: Blob, wort: string): Promise<Blob | null> {
  const anfang = await chiffrat.slice(0, SALZ_BYTES + IV_BYTES).arrayBuffer();
  const geheimtext = chiffrat.slice(SALZ_BYTES + IV_BYTES, -SIEGEL_BYTES);
  const gefunden = new Uint8Array(await chiffrat.slice(-SIEGEL_BYTES).arrayBuffer());

  const iv = new Uint8Array(anfang, SALZ_BYTES);
  const salz = new Uint8Array(anfang, 0, SALZ_BYTES);
  const schluessel = await schluesselAus(wort, salz).catch(() => null);
  if (!schluessel) return null;
  const klartext: Blob[] = [];
  const gelesen = async function* () {
    for await (const stueck of stuecke(geheimtext)) {
      klartext.push(await umwandeln(stueck, klartext.length, schluessel, iv));
      yield stueck;
    }
  };
  return gleich(await siegel(gelesen(), schluessel, iv), gefunden) ? new Blob(klartext) : null;
}

/** Turns a piece of plaintext into ciphertext and back, which is the same step. */
async function umwandeln(
  stueck: Uint8Array<ArrayBuffer>,
  nummer: number,
  { ctr }: Schluessel,
  iv: Uint8Array<ArrayBuffer>,
): Promise<Blob> {
  const counter = zaehler(iv, (nummer * STUECK_BYTES) / BLOCK_BYTES);
  // As a blob at once: the browser moves blobs to the disk when memory runs short.
  return new Blob([
    await crypto.subtle.encrypt({ name: 'AES-CTR', counter, length: 32 }, ctr, stueck),
  ]);
}

/** Takes the same time wherever the first difference is. */
function gleich(a: Uint8Array, b: Uint8Array): boolean {
  return a.reduce((anders, byte, i) => anders | (byte ^ (b[i] ?? 0)), a.length ^ b.length) === 0;
}

/** AES-GCM keeps the count 1 for the tag and begins the content with 2. */
function zaehler(iv: Uint8Array<ArrayBuffer>, block: number): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(BLOCK_BYTES);
  bytes.set(iv);
  new DataView(bytes.buffer).setUint32(IV_BYTES, block + 2);
  return bytes;
}
