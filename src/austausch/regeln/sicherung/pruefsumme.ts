/*
 * Feeds the content into one running hash piece by piece as `stuecke` reads it, so a large Blob
 * need not be in memory whole.
 */
import { sha256 as rechenwerk } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { stuecke } from './stuecke.ts';

/** The SHA-256 as lower-case hexadecimal digits. */
export async function sha256(daten: Blob | BufferSource): Promise<string> {
  const summe = rechenwerk.create();
  for await (const stueck of stuecke(daten instanceof Blob ? daten : new Blob([daten]))) {
    summe.update(stueck);
  }
  return bytesToHex(summe.digest());
}
