/*
 * Checks the piecewise encryption against the platform's own AES-GCM, and containers against
 * awkward input. The helpers at the end derive key and checksum with Web Crypto alone, so a
 * mistake in the project's code cannot cancel itself out in the comparison.
 */
import { expect, test } from 'vitest';
import { bauen } from './bauen.ts';
import { entschluesseln, verschluesseln } from './chiffre.ts';
import { auspacken, sha256 } from './index.ts';
import { STUECK_BYTES } from './stuecke.ts';

const WORT = 'Ankerplatz7';

// The sizes cover no content, less than one cipher block, exactly one piece, and a third piece
// that ends in mid-block. With several pieces, the block counter has to carry on correctly from
// one to the next.
test.each([0, 15, STUECK_BYTES, 2 * STUECK_BYTES + 17])(
  'the platform’s AES-GCM and ours read each other with %i bytes',
  async (groesse) => {
    const klartext = muster(groesse);
    const unser = new Uint8Array(
      await (await verschluesseln(new Blob([klartext]), WORT)).arrayBuffer(),
    );
    // Salt and vector take 16 and 12 bytes; the remainder is ciphertext with the tag at its end,
    // the form in which Web Crypto expects it.
    const [salz, iv, geheim] = [unser.slice(0, 16), unser.slice(16, 28), unser.slice(28)];
    const schluessel = await plattformSchluessel(salz);
    const gelesen = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, schluessel, geheim);
    expect(await sha256(gelesen)).toBe(await plattformSha256(klartext));

    const fremd = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, schluessel, klartext);
    const geoeffnet = await entschluesseln(new Blob([salz, iv, fremd]), WORT);
    // A refused file gives null, which then fails the comparison instead of reaching `sha256`.
    expect(geoeffnet && (await sha256(geoeffnet))).toBe(await plattformSha256(klartext));
  },
);

test('a small file that claims very many files does not stop the browser', async () => {
  const viele = 100_000;
  const datei = await bauen({}, [new Uint8Array(viele)]);
  const text = await datei.text();
  // One length of 100,000 becomes 100,000 lengths of 1. The sum and the content stay the same, so
  // the checksum still holds.
  const gestreckt = text.replace(`[${viele}]`, `[${Array(viele).fill(1)}]`);
  // Before the header text stand 20 bytes of prefix and 4 of length, behind it the content. The
  // text grows from 105 to 200,098 characters, and the length field must follow or the header
  // would be cut short.
  const kopfLaenge = gestreckt.length - viele - 24;
  const bytes = new TextEncoder().encode(gestreckt);
  new DataView(bytes.buffer).setUint32(20, kopfLaenge);
  const { dateien } = await auspacken(bytes);
  expect(dateien.anzahl).toBe(viele);
  expect(dateien.datei(viele - 1)?.size).toBe(1);
});

test('every encryption has a salt and an initialisation vector of its own', async () => {
  const anfang = async () => (await verschluesseln(new Blob(['x']), WORT)).arrayBuffer();
  const [a, b] = [new Uint8Array(await anfang()), new Uint8Array(await anfang())];
  expect(a.slice(0, 16)).not.toEqual(b.slice(0, 16));
  expect(a.slice(16, 28)).not.toEqual(b.slice(16, 28));
});

test.each(['', WORT])(
  'a file that changes while it is read gives what was checked (%s)',
  async (wort) => {
    const bytes = new Uint8Array(await (await bauen({}, [new Blob(['100'])], wort)).arrayBuffer());
    // Points at the first character of the content, „1“; in the encrypted file the 16 bytes of the
    // tag lie behind the content as well.
    const stelle = bytes.length - (wort ? 19 : 3);
    /** Like a file on a disk: each part reads the bytes as they are by then. */
    const teil = (von: number, bis: number): Blob =>
      Object.assign(new Blob([bytes.subarray(von, bis)]), {
        // Follows `Blob.slice`, where negative positions count from the end; `entschluesseln` uses
        // one to find the tag.
        slice: (a = 0, b = bis - von) =>
          teil((a < 0 ? bis : von) + a, Math.min(bis, (b < 0 ? bis : von) + b)),
        async arrayBuffer() {
          const gelesen = bytes.slice(von, bis).buffer;
          // Flips a bit after the bytes were copied, so a second read would give „900“ for „100“.
          // In counter mode a flipped ciphertext bit flips the same bit of the plaintext, so one
          // mask serves both cases.
          if (von <= stelle && stelle < bis) bytes[stelle] = (bytes[stelle] ?? 0) ^ 8;
          return gelesen;
        },
      });
    const { dateien } = await auspacken(teil(0, bytes.length), wort);
    expect(await dateien.datei(0)?.text()).toBe('100');
  },
);

function muster(groesse: number): Uint8Array<ArrayBuffer> {
  // 251 is no multiple of the block size 16, so neighbouring blocks differ and a swapped one
  // changes the checksum.
  return Uint8Array.from({ length: groesse }, (_, i) => i % 251);
}

/**
 * Hash, iteration count and key length must equal those behind `schluesselAus`; with any other key
 * the platform's `decrypt` rejects.
 */
async function plattformSchluessel(salz: Uint8Array<ArrayBuffer>): Promise<CryptoKey> {
  const wort = new TextEncoder().encode(WORT);
  const quelle = await crypto.subtle.importKey('raw', wort, 'PBKDF2', false, ['deriveKey']);
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt: salz, iterations: 200_000 },
    quelle,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  );
}

async function plattformSha256(bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  const summe = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return Array.from(summe, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
