/** The same key twice, because the platform ties a key to one way of using it. */
export type Schluessel = { gcm: CryptoKey; ctr: CryptoKey };

export const RUNDEN = 200_000;

/** Slow on purpose: whoever guesses keywords pays this for each guess. */
export async function schluesselAus(
  wort: string,
  salz: Uint8Array<ArrayBuffer>,
): Promise<Schluessel> {
  const { subtle } = crypto;
  const text = new TextEncoder().encode(wort);
  const quelle = await subtle.importKey('raw', text, 'PBKDF2', false, ['deriveBits']);
  const ableitung = { name: 'PBKDF2', hash: 'SHA-256', salt: salz, iterations: RUNDEN };
  const bytes = await subtle.deriveBits(ableitung, quelle, 256);
  const [gcm, ctr] = await Promise.all([
    subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt']),
    subtle.importKey('raw', bytes, 'AES-CTR', false, ['encrypt']),
  ]);
  return { gcm, ctr };
}
