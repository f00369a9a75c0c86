/**
 * AES-GCM for content of any size. The platform's own takes everything in one go and holds four
 * times the content meanwhile, more than a phone has for the photos of years. So AES-CTR, the cipher
 * inside AES-GCM, does the work piece by piece, and `siegel` adds the tag. The result is the same to
 * the byte.
 */
import type { Nutzlast } from './nutzlast.ts';
import { type Schluessel, schluesselAus } from './schluessel.ts';
import { anDateienGeschnitten } from './schnitte.ts';
import { siegel } from './siegel.ts';
import { STUECK_BYTES, stuecke } from './stuecke.ts';

type Bytes = Uint8Array<ArrayBuffer>;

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
  const geheimtext = await alsBlob(umwandeln(klartext, schluessel, iv));
  return new Blob([salz, iv, geheimtext, await siegel(geheimtext, schluessel, iv)]);
}

/** Null when the keyword gives no key, or the wrong one, or when a single bit has changed. */
export async function entschluesseln(chiffrat: Blob, wort: string): Promise<Nutzlast | null> {
  const anfang = await chiffrat.slice(0, SALZ_BYTES + IV_BYTES).arrayBuffer();
  const geheimtext = chiffrat.slice(SALZ_BYTES + IV_BYTES, -SIEGEL_BYTES);
  const gefunden = new Uint8Array(await chiffrat.slice(-SIEGEL_BYTES).arrayBuffer());

  const iv = new Uint8Array(anfang, SALZ_BYTES);
  const salz = new Uint8Array(anfang, 0, SALZ_BYTES);
  const schluessel = await schluesselAus(wort, salz).catch(() => null);
  if (!schluessel) return null;
  const erwartet = await siegel(geheimtext, schluessel, iv);
  const echt = erwartet.every((byte, i) => byte === gefunden[i]);
  return echt ? klartextVon(geheimtext, schluessel, iv) : null;
}

function klartextVon(geheimtext: Blob, schluessel: Schluessel, iv: Bytes): Nutzlast {
  return {
    groesse: geheimtext.size,
    ausschnitt(grenzen) {
      const klartext = entschluesselt(grenzen[0] ?? 0, grenzen.at(-1) ?? 0);
      return alsBlob(anDateienGeschnitten(klartext, grenzen));
    },
  };

  async function* entschluesselt(von: number, bis: number) {
    let zuviel = von % BLOCK_BYTES;
    const ab = von - zuviel;
    for await (const stueck of umwandeln(geheimtext.slice(ab, bis), schluessel, iv, ab)) {
      yield stueck.subarray(zuviel);
      zuviel = 0;
    }
  }
}

/** Turns plaintext into ciphertext and back, which is the same step. `ab` is where the data begin. */
async function* umwandeln(
  daten: Blob,
  { ctr }: Schluessel,
  iv: Bytes,
  ab = 0,
): AsyncGenerator<Bytes> {
  let block = ab / BLOCK_BYTES;
  for await (const stueck of stuecke(daten)) {
    const verfahren = { name: 'AES-CTR', counter: zaehler(iv, block), length: 32 };
    yield new Uint8Array(await crypto.subtle.encrypt(verfahren, ctr, stueck));
    block += STUECK_BYTES / BLOCK_BYTES;
  }
}

/** AES-GCM keeps the count 1 for the tag and begins the content with 2. */
function zaehler(iv: Bytes, block: number): Bytes {
  const bytes = new Uint8Array(BLOCK_BYTES);
  bytes.set(iv);
  new DataView(bytes.buffer).setUint32(IV_BYTES, block + 2);
  return bytes;
}

/** Hands each piece to the browser at once, which moves it to the disk when memory runs short. */
async function alsBlob(teile: AsyncIterable<Bytes>): Promise<Blob> {
  const fertig: Blob[] = [];
  for await (const teil of teile) fertig.push(new Blob([teil]));
  return new Blob(fertig);
}
