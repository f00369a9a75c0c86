import { AustauschFehler, teilZuGross, zipFehler } from './fehler.ts';

/**
 * A browser unfolds each piece at once, to a thousand times its size at worst. Small pieces let
 * the limit take effect before the memory is full.
 */
const STUECK = 16_384;

/** Inflates raw deflate data, and stops as soon as more than `grenze` bytes have come out. */
export async function entpacken(gepackt: Uint8Array, grenze: number): Promise<Uint8Array> {
  const leser = inStuecken(gepackt).pipeThrough(entpacker()).getReader();
  const stuecke: Uint8Array[] = [];
  let laenge = 0;
  for (;;) {
    const stueck = await leser.read().catch((ursache) => Promise.reject(zipFehler(ursache)));
    if (stueck.done) return verbunden(stuecke, laenge);
    stuecke.push(stueck.value);
    laenge += stueck.value.length;
    if (laenge > grenze) {
      await leser.cancel();
      throw teilZuGross();
    }
  }
}

function inStuecken(bytes: Uint8Array): ReadableStream<Uint8Array<ArrayBuffer>> {
  let ort = 0;
  return new ReadableStream({
    pull(strom) {
      if (ort >= bytes.length) return strom.close();
      strom.enqueue(bytes.slice(ort, ort + STUECK));
      ort += STUECK;
    },
  });
}

function entpacker(): DecompressionStream {
  try {
    return new DecompressionStream('deflate-raw');
  } catch (ursache) {
    throw new AustauschFehler(
      'browser',
      'Dieser Browser kann Excel-Dateien nicht öffnen. Bitte die Tabelle in Excel als CSV speichern und die CSV-Datei nehmen.',
      ursache,
    );
  }
}

function verbunden(stuecke: readonly Uint8Array[], laenge: number): Uint8Array {
  const ganzes = new Uint8Array(laenge);
  let ort = 0;
  for (const stueck of stuecke) {
    ganzes.set(stueck, ort);
    ort += stueck.length;
  }
  return ganzes;
}
