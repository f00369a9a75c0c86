// Cameras write into a photo or a film where it was taken. That stays with its owner: in what goes to
// others it is written over, and the file keeps its length and all that shows it. Any other file that
// holds photos, such as a packed one, knows them by sums that would no longer fit: it goes as it is.
import { crc32 } from '../../austausch/regeln/austausch/crc32.ts';
import type { Dateiinhalt } from '../../kern/regeln/saetze.ts';
import { type Stelle, vierZeichen } from './dateistelle.ts';
import { FILM, filmangaben } from './filmangaben.ts';

/** How a picture, a PDF or a film begins. */
const ANFANG =
  /^(?:\xff\xd8\xff|\x89PNG|GIF8|8BPS|II(?:\*|U|R[OS])|MM(?:.\*|OR)|FUJIFILM|RIFF.{4}(?:WEBP|AVI )|.E\xdf\xa3|\s*%PDF|.{4}(?:ftyp|moov|mdat|wide|free|skip|jP {2}|JXL ))/s;
const MAX_ANFANG = 32;

/** The notes of a camera begin with the order of their bytes, whatever kind of file they lie in. */
const [VORN, HINTEN] = ['II*\0', 'MM\0*'].map(vierZeichen);
const POSITION = 0x8825;
/** By the type of a field. */
const FELDBYTES = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8];

/**
 * Other programs repeat them in a text, as `exif:GPSLatitude="54,19.26N"` or between tags, with any
 * quotes, blanks and line breaks that such a text may have.
 */
const [ANGABE_GROSS, ANGABE_KLEIN] = ['GPSL', 'GpsL'].map(vierZeichen);
const ANGABE =
  /^\w+itude(?:\s*=\s*(?:"(\s*[+-]?\d[^"]*)|'(\s*[+-]?\d[^']*))|(?:\s[^<>]*)?>(\s*[+-]?\d[^<]*))/;
const MAX_ANGABE = 500;
const [G, M] = [...'Gm'].map((zeichen) => zeichen.charCodeAt(0));
const LEERZEICHEN = 32;

const PNG = vierZeichen('\x89PNG');

/** More than any photo has: one that was made for it must not hold up the service. */
const MAX_FUNDE = 500;
const MAX_FELDER = 100;
const NICHTS = new Uint8Array(2000);

export function ohneAufnahmeort(bytes: Uint8Array): Uint8Array {
  const stellen = ortsstellen(bytes);
  return stellen.length > 0 ? ueberschrieben(bytes, stellen) : bytes;
}

/** Refers to the content in place of copying it. */
export async function dateiOhneAufnahmeort(inhalt: Dateiinhalt): Promise<Blob> {
  const datei = new Blob([inhalt]);
  const teile: BlobPart[] = [];
  let fertig = 0;
  for (const { ab, neu } of ortsstellen(new Uint8Array(await datei.arrayBuffer()))) {
    const von = Math.max(ab, fertig);
    const rest = neu.subarray(von - ab);
    teile.push(datei.slice(fertig, von), rest);
    fertig = von + rest.length;
  }
  return new Blob([...teile, datei.slice(fertig)]);
}

/** In their order. */
function ortsstellen(bytes: Uint8Array): Stelle[] {
  if (!ANFANG.test(textAb(bytes, 0, MAX_ANFANG))) return [];
  let bis = 0;
  const stellen = funde(bytes)
    .flatMap((ab) => {
      if (bytes[ab] === G) return angabe(bytes, ab);
      if (bytes[ab] !== M) return positionsfelder(bytes.subarray(ab), ab);
      // Films may stand behind a photo. Many that overlap would each be as long as the file.
      if (ab < bis) return [];
      const film = filmangaben(bytes, ab);
      bis = Math.max(bis, ...film.map((stelle) => stelle.ab + stelle.neu.length));
      return film;
    })
    .filter(({ ab, neu }) => ab + neu.length <= bytes.length)
    .sort(nachOrt);
  return [...stellen, ...pruefsummen(bytes, stellen)].sort(nachOrt);
}

function nachOrt(a: Stelle, b: Stelle): number {
  return a.ab - b.ab;
}

/** Where notes, such a text or a film may begin. Reads each byte once, whatever the file holds. */
function funde(bytes: Uint8Array): number[] {
  const gefunden: number[] = [];
  let vier = 0;
  for (let i = 0; i < bytes.length && gefunden.length < MAX_FUNDE; i++) {
    vier = (vier << 8) | (bytes[i] as number);
    const gesucht =
      vier === VORN ||
      vier === HINTEN ||
      vier === FILM ||
      vier === ANGABE_GROSS ||
      vier === ANGABE_KLEIN;
    if (gesucht) gefunden.push(i - 3);
  }
  return gefunden;
}

/** The list of fields with the position, and the values that lie elsewhere. */
function positionsfelder(notizen: Uint8Array, anfang: number): Stelle[] {
  const sicht = new DataView(notizen.buffer, notizen.byteOffset, notizen.byteLength);
  const vorn = notizen[0] === 'I'.charCodeAt(0);
  const zwei = (p: number) => (p + 2 <= sicht.byteLength ? sicht.getUint16(p, vorn) : 0);
  const vier = (p: number) => (p + 4 <= sicht.byteLength ? sicht.getUint32(p, vorn) : 0);
  const felder = (liste: number) =>
    Array.from({ length: Math.min(zwei(liste), MAX_FELDER) }, (_, i) => liste + 2 + 12 * i);
  const verweis = felder(vier(4)).find((feld) => zwei(feld) === POSITION);
  const liste = verweis ? vier(verweis + 8) : 0;
  // Some programs take out the fields and leave a reference to nowhere.
  if (liste < 8) return [];
  const leer = (ab: number, laenge: number): Stelle => ({
    ab: anfang + ab,
    neu: NICHTS.subarray(0, laenge),
  });
  const werte = felder(liste).flatMap((feld) => {
    const laenge = (FELDBYTES[zwei(feld + 2)] ?? 0) * vier(feld + 4);
    return laenge > 4 ? leer(vier(feld + 8), laenge) : [];
  });
  return [leer(liste, 2 + 12 * felder(liste).length), ...werte];
}

function angabe(bytes: Uint8Array, ab: number): Stelle[] {
  const [ganze = '', ...werte] = ANGABE.exec(textAb(bytes, ab, MAX_ANGABE)) ?? [];
  const wert = werte.find(Boolean);
  if (!wert) return [];
  const neu = new Uint8Array(wert.length).fill(LEERZEICHEN);
  return [{ ab: ab + ganze.length - wert.length, neu }];
}

function textAb(bytes: Uint8Array, ab: number, laenge: number): string {
  return String.fromCharCode(...bytes.subarray(ab, ab + laenge));
}

/** A PNG has one behind each of its parts, and is refused when it is wrong. */
function pruefsummen(bytes: Uint8Array, stellen: readonly Stelle[]): Stelle[] {
  const sicht = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (stellen.length === 0 || sicht.getInt32(0) !== PNG) return [];
  const neue = ueberschrieben(bytes, stellen);
  const summen: Stelle[] = [];
  let [teil, n] = [8, 0];
  while (teil + 12 <= bytes.length) {
    const ende = teil + 8 + sicht.getUint32(teil);
    const davor = n;
    while ((stellen[n]?.ab ?? ende) < ende) n++;
    if (n > davor && ende + 4 <= bytes.length) {
      const summe = new DataView(new ArrayBuffer(4));
      summe.setUint32(0, crc32(neue.subarray(teil + 4, ende)));
      summen.push({ ab: ende, neu: new Uint8Array(summe.buffer) });
    }
    teil = ende + 4;
  }
  return summen;
}

function ueberschrieben(bytes: Uint8Array, stellen: readonly Stelle[]): Uint8Array {
  const neue = Uint8Array.from(bytes);
  for (const { ab, neu } of stellen) neue.set(neu, ab);
  return neue;
}
