// A film is a row of boxes, each with its length and its kind, and some hold others. What tells about it,
// such as where it was taken, lies in boxes that no player needs.
import { type Stelle, vierZeichen } from './dateistelle.ts';

interface Kasten {
  readonly art: string;
  readonly ab: number;
  /** Where its content begins. */
  readonly inhalt: number;
  readonly ende: number;
}

const ANGABEN = ['udta', 'meta'];
/** A box of this kind is passed over. */
const LEER = new TextEncoder().encode('free');
const KOPF = 8;
/** More than any film has: one that was made for it must not hold up the service. */
const MAX_KAESTEN = 500;

/** All that a film tells about itself, to be written over. Nothing in any other file. */
export function filmangaben(bytes: Uint8Array): Stelle[] {
  const sicht = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const filme = kaesten(sicht, 0, bytes.length, ['moov']);
  const teile = filme.flatMap((film) =>
    kaesten(sicht, film.inhalt, film.ende, ['trak', ...ANGABEN]),
  );
  const spuren = teile.filter(({ art }) => art === 'trak');
  return [
    ...teile.filter(({ art }) => art !== 'trak'),
    ...spuren.flatMap((spur) => kaesten(sicht, spur.inhalt, spur.ende, ANGABEN)),
  ].flatMap(({ ab, inhalt, ende }) => [
    { ab: ab + 4, neu: LEER },
    { ab: inhalt, neu: new Uint8Array(ende - inhalt) },
  ]);
}

/** Those of some kinds that stand in a part of the file. */
function kaesten(sicht: DataView, von: number, bis: number, arten: readonly string[]): Kasten[] {
  const gefunden: Kasten[] = [];
  const gesuchte = new Map(arten.map((art) => [vierZeichen(art), art]));
  for (let ab = von; ab + KOPF <= bis && gefunden.length < MAX_KAESTEN; ) {
    const kurz = sicht.getUint32(ab);
    // A long one says its length behind its kind, the last one may say none.
    const inhalt = kurz === 1 ? ab + 2 * KOPF : ab + KOPF;
    if (inhalt > bis) break;
    const laenge = kurz === 1 ? Number(sicht.getBigUint64(ab + KOPF)) : kurz || bis - ab;
    const ende = Math.min(ab + laenge, bis);
    if (ende < inhalt) break;
    const art = gesuchte.get(sicht.getInt32(ab + 4));
    if (art) gefunden.push({ art, ab, inhalt, ende });
    ab = ende;
  }
  return gefunden;
}
