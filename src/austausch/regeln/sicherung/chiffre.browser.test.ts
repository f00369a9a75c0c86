import { expect, test } from 'vitest';
import { bauen } from './bauen.ts';
import { entschluesseln, verschluesseln } from './chiffre.ts';
import { auspacken, sha256 } from './index.ts';
import { STUECK_BYTES } from './stuecke.ts';

const WORT = 'Ankerplatz7';

test.each([0, 15, STUECK_BYTES, 2 * STUECK_BYTES + 17])(
  'the platform’s AES-GCM and ours read each other with %i bytes',
  async (groesse) => {
    const klartext = muster(groesse);
    const unser = new Uint8Array(
      await (await verschluesseln(new Blob([klartext]), WORT)).arrayBuffer(),
    );
    const [salz, iv, geheim] = [unser.slice(0, 16), unser.slice(16, 28), unser.slice(28)];
    const schluessel = await plattformSchluessel(salz);
    const gelesen = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, schluessel, geheim);
    expect(await sha256(gelesen)).toBe(await plattformSha256(klartext));

    const fremd = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, schluessel, klartext);
    const geoeffnet = await entschluesseln(new Blob([salz, iv, fremd]), WORT);
    expect(geoeffnet && (await sha256(geoeffnet))).toBe(await plattformSha256(klartext));
  },
);

test('a small file that claims very many files does not stop the browser', async () => {
  const viele = 100_000;
  const datei = await bauen({}, [new Uint8Array(viele)]);
  const text = await datei.text();
  const gestreckt = text.replace(`[${viele}]`, `[${Array(viele).fill(1)}]`);
  const kopfLaenge = gestreckt.length - viele - 24;
  const bytes = new TextEncoder().encode(gestreckt);
  new DataView(bytes.buffer).setUint32(20, kopfLaenge);
  const { dateien } = await auspacken(bytes);
  expect(dateien.anzahl).toBe(viele);
  expect(dateien.datei(viele - 1)?.size).toBe(1);
});

function muster(groesse: number): Uint8Array<ArrayBuffer> {
  return Uint8Array.from({ length: groesse }, (_, i) => i % 251);
}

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
