import { verschluesseln } from './chiffre.ts';
import { sha256 } from './pruefsumme.ts';
import { KENNUNG, OFFEN, VERSCHLUESSELT } from './vorspann.ts';

/** The number that backups and hand-over files carry in their header as `format`. */
export const FORMAT = 1;

/** A file's content as the store gives it: databases of older versions hold plain bytes. */
export type Inhalt = Blob | BufferSource;

/**
 * Writes a container. Its header gets the lengths and the checksum of the files, on the object that
 * was passed. The file refers to the contents instead of copying them; only encryption makes a copy.
 */
export async function bauen(
  kopf: object,
  dateien: readonly Inhalt[],
  schluessel = '',
): Promise<Blob> {
  const inhalt = new Blob([...dateien]);
  Object.assign(kopf, {
    dateien: dateien.map((datei) => (datei instanceof Blob ? datei.size : datei.byteLength)),
    dateiPruefsumme: await sha256(inhalt),
  });
  const kopfText = new Blob([JSON.stringify(kopf)]);
  const nutzlast = new Blob([uint32(kopfText.size), kopfText, inhalt]);
  return schluessel
    ? new Blob([KENNUNG, Uint8Array.of(VERSCHLUESSELT), await verschluesseln(nutzlast, schluessel)])
    : new Blob([KENNUNG, Uint8Array.of(OFFEN), nutzlast]);
}

function uint32(zahl: number): ArrayBuffer {
  const bytes = new DataView(new ArrayBuffer(4));
  bytes.setUint32(0, zahl);
  return bytes.buffer;
}
