import { crc32 } from './crc32.ts';

export type Datei = { name: string; bytes: Uint8Array };

type Teil = { name: Uint8Array; bytes: Uint8Array; pruefsumme: number };

const VERSION = 20;
const NAME_IN_UTF8 = 0x0800;
const GESPEICHERT = 0;
/** The earliest date that ZIP knows: equal content gives equal archives, whenever it is written. */
const ERSTER_JANUAR_1980 = 0x0021;

const TEILKOPF = 30;
const VERZEICHNISKOPF = 46;
const ENDSATZ = 22;

/** A ZIP archive of the files as they are, uncompressed; it stays below 4 GB and 65,535 files. */
export function zipSchreiben(dateien: readonly Datei[]): Uint8Array<ArrayBuffer> {
  const utf8 = new TextEncoder();
  const teile = dateien.map(({ name, bytes }) => {
    return { name: utf8.encode(name), bytes, pruefsumme: crc32(bytes) };
  });
  const archiv = new Ausgabe(archivlaenge(teile));

  const orte = teile.map((teil) => {
    const ort = archiv.ort;
    archiv.vierBytes(0x04034b50);
    teilBeschreiben(archiv, teil);
    archiv.roh(teil.name);
    archiv.roh(teil.bytes);
    return ort;
  });

  const verzeichnis = archiv.ort;
  for (const [i, teil] of teile.entries()) {
    archiv.vierBytes(0x02014b50);
    archiv.zweiBytes(VERSION);
    teilBeschreiben(archiv, teil);
    archiv.zweiBytes(0, 0, 0); // comment, disk, internal attributes
    archiv.vierBytes(0, orte[i] ?? 0); // external attributes, place of the part
    archiv.roh(teil.name);
  }

  const verzeichnislaenge = archiv.ort - verzeichnis;
  archiv.vierBytes(0x06054b50);
  archiv.zweiBytes(0, 0, teile.length, teile.length);
  archiv.vierBytes(verzeichnislaenge, verzeichnis);
  archiv.zweiBytes(0);
  return archiv.bytes;
}

/** The fields that a part's own header and its header in the directory have in common. */
function teilBeschreiben(archiv: Ausgabe, { name, bytes, pruefsumme }: Teil): void {
  archiv.zweiBytes(VERSION, NAME_IN_UTF8, GESPEICHERT, 0, ERSTER_JANUAR_1980);
  archiv.vierBytes(pruefsumme, bytes.length, bytes.length);
  archiv.zweiBytes(name.length, 0);
}

function archivlaenge(teile: readonly Teil[]): number {
  return teile.reduce(
    (summe, { name, bytes }) => summe + TEILKOPF + VERZEICHNISKOPF + 2 * name.length + bytes.length,
    ENDSATZ,
  );
}

/** Writes numbers, lowest byte first, and bytes one behind the other into one buffer. */
class Ausgabe {
  readonly bytes: Uint8Array<ArrayBuffer>;
  ort = 0;
  private readonly sicht: DataView;

  constructor(laenge: number) {
    this.bytes = new Uint8Array(laenge);
    this.sicht = new DataView(this.bytes.buffer);
  }

  zweiBytes(...zahlen: number[]): void {
    for (const zahl of zahlen) {
      this.sicht.setUint16(this.ort, zahl, true);
      this.ort += 2;
    }
  }

  vierBytes(...zahlen: number[]): void {
    for (const zahl of zahlen) {
      this.sicht.setUint32(this.ort, zahl, true);
      this.ort += 4;
    }
  }

  roh(bytes: Uint8Array): void {
    this.bytes.set(bytes, this.ort);
    this.ort += bytes.length;
  }
}
