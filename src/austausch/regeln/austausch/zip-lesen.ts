import { entpacken } from './entpacken.ts';
import { teilZuGross, zipFehler } from './fehler.ts';

/** Gives the content of a part of the archive, or null when it has no part of that name. */
export type Teilleser = (name: string) => Promise<Uint8Array | null>;

/** Of all parts that are read together: a directory may name one of them a thousand times. */
const MAX_ENTPACKT = 60 * 1024 * 1024;
const MAX_TEILE = 5000;

const ENDSATZ = { kennung: 0x06054b50, laenge: 22, laengsterKommentar: 65_535 };
const EINTRAG = { kennung: 0x02014b50, laenge: 46 };
const TEILKOPF = { kennung: 0x04034b50, laenge: 30 };
const GESPEICHERT = 0;
const DEFLATE = 8;

type Eintrag = { methode: number; gepackt: number; groesse: number; ort: number };

/** Opens a ZIP archive. Its parts are unpacked only when they are asked for. */
export function zipOeffnen(bytes: Uint8Array): Teilleser {
  const sicht = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const verzeichnis = verzeichnisLesen(bytes, sicht);
  let frei = MAX_ENTPACKT;
  return async (name) => {
    const eintrag = verzeichnis.get(schluessel(name));
    if (!eintrag) return null;
    const teil = await teilLesen(bytes, sicht, eintrag, frei);
    frei -= teil.length;
    if (frei < 0) throw teilZuGross();
    return teil;
  };
}

function verzeichnisLesen(bytes: Uint8Array, sicht: DataView): Map<string, Eintrag> {
  const endsatz = endsatzSuchen(sicht);
  const anzahl = sicht.getUint16(endsatz + 10, true);
  if (anzahl > MAX_TEILE) throw zipFehler();

  const verzeichnis = new Map<string, Eintrag>();
  const utf8 = new TextDecoder();
  let ort = sicht.getUint32(endsatz + 16, true);
  for (let i = 0; i < anzahl; i++) {
    kopfPruefen(sicht, ort, EINTRAG);
    const nameAb = ort + EINTRAG.laenge;
    const nameBis = nameAb + sicht.getUint16(ort + 28, true);
    verzeichnis.set(schluessel(utf8.decode(bytes.subarray(nameAb, nameBis))), {
      methode: sicht.getUint16(ort + 10, true),
      gepackt: sicht.getUint32(ort + 20, true),
      groesse: sicht.getUint32(ort + 24, true),
      ort: sicht.getUint32(ort + 42, true),
    });
    ort = nameBis + sicht.getUint16(ort + 30, true) + sicht.getUint16(ort + 32, true);
  }
  return verzeichnis;
}

/** The record that closes the archive; only a comment may follow it. */
function endsatzSuchen(sicht: DataView): number {
  const letzter = sicht.byteLength - ENDSATZ.laenge;
  const erster = Math.max(0, letzter - ENDSATZ.laengsterKommentar);
  for (let ort = letzter; ort >= erster; ort--) {
    if (sicht.getUint32(ort, true) === ENDSATZ.kennung) return ort;
  }
  throw zipFehler();
}

/** Sizes come from the directory: the part's own header may leave them to a record behind its data. */
async function teilLesen(
  bytes: Uint8Array,
  sicht: DataView,
  { methode, gepackt, groesse, ort }: Eintrag,
  frei: number,
): Promise<Uint8Array> {
  if (groesse > frei) throw teilZuGross();
  kopfPruefen(sicht, ort, TEILKOPF);
  const beginn =
    ort + TEILKOPF.laenge + sicht.getUint16(ort + 26, true) + sicht.getUint16(ort + 28, true);
  const daten = bytes.subarray(beginn, beginn + gepackt);
  if (methode === DEFLATE) return entpacken(daten, frei);
  if (methode !== GESPEICHERT) throw zipFehler();
  return daten;
}

/** Programs differ in letter case and in the direction of their slashes. */
function schluessel(name: string): string {
  return name.replaceAll('\\', '/').toLowerCase();
}

function kopfPruefen(sicht: DataView, ort: number, kopf: { kennung: number; laenge: number }) {
  const passt = ort + kopf.laenge <= sicht.byteLength;
  if (!passt || sicht.getUint32(ort, true) !== kopf.kennung) throw zipFehler();
}
