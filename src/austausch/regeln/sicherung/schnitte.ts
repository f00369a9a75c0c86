/** Shorter pieces cost more than the copies they save. */
const KLEINSTES_STUECK = 8 * 2 ** 10;

/**
 * Cuts a stream of content where its files end, so that no piece belongs to two of them. `grenzen`
 * says where the first file begins and each one ends.
 *
 * Chromium shares whole pieces between blobs but copies what is cut out of the middle of one, and
 * when the copies pass its limit, the blobs can't be read any more.
 */
export async function* anDateienGeschnitten(
  inhalt: AsyncIterable<Uint8Array<ArrayBuffer>>,
  grenzen: readonly number[],
): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  const schnitte = grobeSchnitte(grenzen);
  let stelle = grenzen[0] ?? 0;
  let schnitt = schnitte.next();
  for await (const stueck of inhalt) {
    let rest = stueck;
    while (!schnitt.done && schnitt.value < stelle + rest.length) {
      yield rest.subarray(0, schnitt.value - stelle);
      rest = rest.subarray(schnitt.value - stelle);
      stelle = schnitt.value;
      schnitt = schnitte.next();
    }
    if (rest.length > 0) yield rest;
    stelle += rest.length;
  }
}

function* grobeSchnitte(grenzen: readonly number[]): Generator<number> {
  let letzter = grenzen[0] ?? 0;
  for (const grenze of grenzen) {
    if (grenze - letzter < KLEINSTES_STUECK) continue;
    yield grenze;
    letzter = grenze;
  }
}
