/** Small enough for any phone, and a whole number of cipher blocks. */
export const STUECK_BYTES = 2 ** 21;

/**
 * Reads content in pieces of `STUECK_BYTES`, so that its size never decides how much memory is
 * needed. Slices, not `stream()`: in Chromium a stream that is being read can be cleared away as
 * garbage together with what waits for it, and a backup would never end.
 */
export async function* stuecke(daten: Blob): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  for (let ab = 0; ab < daten.size; ab += STUECK_BYTES) {
    yield new Uint8Array(await daten.slice(ab, ab + STUECK_BYTES).arrayBuffer());
  }
}

/** A copy that nobody else can change. A chosen file may give other bytes each time it is read. */
export async function abschrift(daten: Blob): Promise<Blob> {
  const teile: Blob[] = [];
  for await (const stueck of stuecke(daten)) teile.push(new Blob([stueck]));
  return new Blob(teile);
}
