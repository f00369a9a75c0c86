/** Small enough for any phone, and a whole number of cipher blocks. */
export const STUECK_BYTES = 2 ** 21;

/**
 * Reads content in pieces of `STUECK_BYTES`, so that its size never decides how much memory is
 * needed. A piece is gone when the next is asked for: where the browser can, all share one buffer.
 */
export function stuecke(daten: Blob): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  const leser = bytestromVon(daten);
  return leser ? ausStrom(leser, daten.size) : ausSchnitten(daten);
}

async function* ausStrom(leser: ReadableStreamBYOBReader, groesse: number) {
  let puffer = new ArrayBuffer(STUECK_BYTES);
  for (let ab = 0; ab < groesse; ab += STUECK_BYTES) {
    const laenge = Math.min(STUECK_BYTES, groesse - ab);
    for (let voll = 0; voll < laenge; ) {
      const { value, done } = await leser.read(new Uint8Array(puffer, voll, laenge - voll));
      if (done) throw new Error('Der Inhalt ist kürzer als angegeben.');
      puffer = value.buffer;
      voll += value.length;
    }
    yield new Uint8Array(puffer, 0, laenge);
  }
}

async function* ausSchnitten(daten: Blob) {
  for (let ab = 0; ab < daten.size; ab += STUECK_BYTES) {
    yield new Uint8Array(await daten.slice(ab, ab + STUECK_BYTES).arrayBuffer());
  }
}

/** Not every browser lets a reader bring its own buffer. */
function bytestromVon(daten: Blob): ReadableStreamBYOBReader | null {
  try {
    return daten.stream().getReader({ mode: 'byob' });
  } catch {
    return null;
  }
}
