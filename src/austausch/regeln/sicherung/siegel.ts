/**
 * The tag of AES-GCM for a ciphertext that is read piece by piece. The tag is a polynomial over the
 * blocks of the ciphertext, taken at a point h that follows from the key. The platform computes it
 * for each piece, as for data that is only authenticated; what remains here is to join the pieces:
 * moving one in front of n further blocks multiplies it by the nth power of h.
 */
import type { Schluessel } from './schluessel.ts';

const BLOCK_BYTES = 16;
const LEER = new Uint8Array(0);

export async function siegel(
  geheimtext: AsyncIterable<Uint8Array<ArrayBuffer>>,
  schluessel: Schluessel,
  iv: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const stempel = async (stueck: Uint8Array<ArrayBuffer>) => {
    const verfahren = { name: 'AES-GCM', iv, additionalData: stueck };
    return zahlAus(await crypto.subtle.encrypt(verfahren, schluessel.gcm, LEER));
  };
  const h = await punkt(schluessel);
  const maske = await stempel(LEER);
  let summe = 0n;
  let laenge = 0;
  for await (const stueck of geheimtext) {
    laenge += stueck.length;
    // The platform closes each piece with its length, which belongs only behind the last one.
    const teil = (await stempel(stueck)) ^ maske ^ mal(bits(stueck.length) << 64n, h);
    summe = mal(summe, hoch(h, Math.ceil(stueck.length / BLOCK_BYTES))) ^ teil;
  }
  return bytesAus(summe ^ mal(bits(laenge), h) ^ maske);
}

/** The block of zeros, encrypted. */
async function punkt({ ctr }: Schluessel): Promise<bigint> {
  const nullen = new Uint8Array(BLOCK_BYTES);
  const verfahren = { name: 'AES-CTR', counter: nullen, length: 32 };
  return zahlAus(await crypto.subtle.encrypt(verfahren, ctr, nullen));
}

function bits(bytes: number): bigint {
  return BigInt(bytes) * 8n;
}

/** Multiplies in the field of AES-GCM, whose numbers carry their lowest power in the highest bit. */
function mal(a: bigint, b: bigint): bigint {
  let ergebnis = 0n;
  let verschoben = b;
  for (let stelle = 127n; stelle >= 0n; stelle--) {
    if ((a >> stelle) & 1n) ergebnis ^= verschoben;
    verschoben = (verschoben >> 1n) ^ (verschoben & 1n ? 0xe1n << 120n : 0n);
  }
  return ergebnis;
}

function hoch(basis: bigint, exponent: number): bigint {
  if (exponent === 1) return basis;
  const haelfte = hoch(basis, Math.floor(exponent / 2));
  const quadrat = mal(haelfte, haelfte);
  return exponent % 2 ? mal(quadrat, basis) : quadrat;
}

function zahlAus(block: ArrayBuffer): bigint {
  const sicht = new DataView(block);
  return (sicht.getBigUint64(0) << 64n) | sicht.getBigUint64(8);
}

function bytesAus(zahl: bigint): Uint8Array<ArrayBuffer> {
  const sicht = new DataView(new ArrayBuffer(BLOCK_BYTES));
  sicht.setBigUint64(0, zahl >> 64n);
  sicht.setBigUint64(8, BigInt.asUintN(64, zahl));
  return new Uint8Array(sicht.buffer);
}
