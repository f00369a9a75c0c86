/** Small enough for any phone, and a whole number of cipher blocks. */
export const STUECK_BYTES = 2 ** 20;

/**
 * Reads content in pieces of `STUECK_BYTES`, so that its size never decides how much memory is
 * needed. All pieces share one buffer: each is gone when the next is asked for.
 *
 * Cutting the pieces out with `slice` would be shorter, but Chromium counts such cuts as copies
 * until they are collected, and refuses to read on when they pass its limit.
 */
export async function* stuecke(daten: Blob): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  const puffer = new Uint8Array(Math.min(STUECK_BYTES, daten.size));
  let voll = 0;
  const leser = daten.stream().getReader();
  for (let gelesen = await leser.read(); !gelesen.done; gelesen = await leser.read()) {
    let rest = gelesen.value;
    while (rest.length > 0) {
      const teil = rest.subarray(0, puffer.length - voll);
      puffer.set(teil, voll);
      voll += teil.length;
      rest = rest.subarray(teil.length);
      if (voll === puffer.length) {
        yield puffer;
        voll = 0;
      }
    }
  }
  if (voll > 0) yield puffer.subarray(0, voll);
}
