// A film is a row of boxes, each with its length and its kind, and some hold others. What tells about it,
// such as where it was taken, lies in boxes that no player needs.
import { type Stelle, vierZeichen } from './dateistelle.ts';

interface Kasten {
  readonly art: number;
  readonly ab: number;
  /** Where its content begins. */
  readonly inhalt: number;
  readonly ende: number;
}

/** The box that tells how to play all others, and in it one for each track. */
export const FILM = vierZeichen('moov');
const SPUR = vierZeichen('trak');
const ANGABEN = ['udta', 'meta'].map(vierZeichen);
/** A box of this kind is passed over. */
const LEER = new TextEncoder().encode('free');
const KOPF = 8;
/** More than any film has: one that was made for it must not hold up the service. */
const MAX_KAESTEN = 500;

/** All that a film tells about itself, to be written over. Its kind stands at `ab`. */
export function filmangaben(bytes: Uint8Array, ab: number): Stelle[] {
  const sicht = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let gelesen = 0;
  const teile = ({ inhalt, ende }: Pick<Kasten, 'inhalt' | 'ende'>): Kasten[] => {
    const gefunden: Kasten[] = [];
    for (let von = inhalt; gelesen < MAX_KAESTEN; gelesen++) {
      const kasten = kastenAb(sicht, von, ende);
      if (!kasten) break;
      gefunden.push(kasten);
      von = kasten.ende;
    }
    return gefunden;
  };
  const film = kastenAb(sicht, ab - 4, bytes.length);
  return (film ? teile(film) : [])
    .flatMap((teil) => (teil.art === SPUR ? teile(teil) : teil))
    .filter(({ art }) => ANGABEN.includes(art))
    .flatMap((angabe) => [
      { ab: angabe.ab + 4, neu: LEER },
      { ab: angabe.inhalt, neu: new Uint8Array(angabe.ende - angabe.inhalt) },
    ]);
}

function kastenAb(sicht: DataView, ab: number, bis: number): Kasten | null {
  if (ab < 0 || ab + KOPF > bis) return null;
  const kurz = sicht.getUint32(ab);
  // A long one says its length behind its kind, the last one may say none.
  const inhalt = kurz === 1 ? ab + 2 * KOPF : ab + KOPF;
  if (inhalt > bis) return null;
  const laenge = kurz === 1 ? Number(sicht.getBigUint64(ab + KOPF)) : kurz || bis - ab;
  const ende = Math.min(ab + laenge, bis);
  return ende < inhalt ? null : { art: sicht.getInt32(ab + 4), ab, inhalt, ende };
}
