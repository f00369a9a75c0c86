/*
 * Pins down what sealing yields and when it must fail, with the real cryptography of the platform.
 * One group of tests covers the key derived from a keyword and the text blocks made with it,
 * another the one-time key wrapped for a key pair. The tests share the module's memory of the last
 * key, so a test that counts derivations has to empty it first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import * as Geheim from './geheim/index.ts';

// Without this the spy on `deriveBits` would stay in place for the tests after it.
afterEach(() => vi.restoreAllMocks());

/**
 * Repeated calls get the remembered key and its memory of blocks, until another keyword or context
 * replaces it.
 */
const key = () => Geheim.schluessel('Sturmvogel 7', 'dr-konto');

// Stored blocks and the watch of the shell depend on these results: they never change.
test('key, block, check mark and fingerprint have fixed results', async () => {
  expect(await Geheim.verschluesseln(await key(), 'personen/pe-1', '{"p":{"notiz":"ä"}}')).toBe(
    'v1.KuMPTfap0nC32stjfXwVfzV6evbFaKLd+ya31dxgiYn9DEBgXjVwt1k2hyVr2wRn',
  );
  expect(await Geheim.pruefzeichen(await key())).toBe('PQBU');
  expect(await Geheim.abdruck('Möwe')).toBe('a7031335653bb70073dbe9501abd7f91');
});

test('a block opens only at its place and with its keyword', async () => {
  const block = await Geheim.verschluesseln(await key(), 'personen/pe-1', 'Anna');
  expect(await Geheim.oeffnen(await key(), 'personen/pe-1', block)).toBe('Anna');
  const fremd = { code: 'schluessel', message: 'Das Schlüsselwort passt nicht.' };
  await expect(Geheim.oeffnen(await key(), 'personen/pe-2', block)).rejects.toMatchObject(fremd);
  // Only the case of the first letter differs, and that already makes another key.
  const anderer = await Geheim.schluessel('sturmvogel 7', 'dr-konto');
  await expect(Geheim.oeffnen(anderer, 'personen/pe-1', block)).rejects.toMatchObject(fremd);
});

// The last one is proper base64 of 27 bytes, one short of the 28 that the initialisation vector
// (12) and the tag (16) need.
test.each([null, 7, 'v1.', 'v2.AAAA', 'v1.*', `v1.${btoa('x'.repeat(27))}`])(
  '%j is no block',
  async (block) => {
    await expect(Geheim.oeffnen(await key(), '', block)).rejects.toMatchObject({ code: 'format' });
  },
);

test('an empty text has the shortest block', async () => {
  const block = await Geheim.verschluesseln(await key(), 'a', '');
  // 12 bytes of vector and 16 of tag make 28, which base64 writes as 40 characters.
  expect(block).toHaveLength(Geheim.PRAEFIX.length + 40);
  expect(await Geheim.oeffnen(await key(), 'a', block)).toBe('');
});

test('the key is derived once, anew for another context, and again after a failure', async () => {
  Geheim.vergessen();
  const ableiten = vi.spyOn(crypto.subtle, 'deriveBits');
  // The second call comes while the first still derives, and must get the same promise.
  const [a, b] = await Promise.all([key(), key()]);
  expect(a).toBe(b);
  await Geheim.schluessel('Sturmvogel 7', 'anderes Konto');
  expect(await key()).not.toBe(a);
  // One for the pair, one for the other context, and one more for the first context, as only the
  // last key is kept.
  expect(ableiten).toHaveBeenCalledTimes(3);
  // Otherwise the remembered key would answer and the failure prepared next would never be
  // reached.
  Geheim.vergessen();
  ableiten.mockRejectedValueOnce(new Error('Kein Strom.'));
  await expect(key()).rejects.toThrow('Kein Strom.');
  await expect(key()).resolves.toBeTruthy();
});

test('a full memory of blocks begins anew', async () => {
  // The copy has its own memory and counter, so the shared key is left as it was. The counter
  // alone makes it full, though the map holds one entry.
  const voll = { ...(await key()), merker: new Map([['x', 'y']]), zahl: 50_000 };
  await Geheim.verschluesseln(voll, 'a', 'b');
  expect([voll.zahl, voll.merker.size]).toEqual([1, 1]);
});

test('what is wrapped for a borrower opens with his private key alone', async () => {
  const paar = await Geheim.paarErzeugen();
  expect(paar.fp).toBe(await Geheim.abdruck(paar.oeffentlich));
  const { huelle, key: packen } = await Geheim.huellePacken(paar.oeffentlich);
  // RSA with a modulus of 2048 bits gives 256 bytes, whatever the length of what is wrapped.
  expect(Geheim.ausBase64(huelle)).toHaveLength(256);
  const dicht = await Geheim.dichten(packen, 'papiere|1', new Uint8Array([1, 2, 3]));
  const oeffnen = await Geheim.huelleOeffnen(paar.privat, huelle);
  expect(await Geheim.entdichten(oeffnen, 'papiere|1', dicht)).toEqual(new Uint8Array([1, 2, 3]));
  // The place is authenticated along with the content, so the right key does not help at another
  // place. This error comes straight from the platform, not as a `GeheimFehler`.
  await expect(Geheim.entdichten(oeffnen, 'papiere|2', dicht)).rejects.toThrow();
});
