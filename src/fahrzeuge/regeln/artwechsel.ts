/*
 * Works out, without changing the vehicle, what drops out and what is added when its kind is
 * switched. Both directions use one set difference over field keys: old minus new gives the fields
 * that go, new minus old those that appear.
 */
import { wert } from '../../kern/regeln/hilfen/index.ts';
import type { Werte } from '../../kern/regeln/werte.ts';
import { artSicher, felder, mitPunktnamen, type Welt } from './fahrzeugarten/index.ts';

interface Artname {
  readonly id: string;
  readonly name: string;
  readonly welt: Welt;
}

/** What another kind would change for a vehicle. Nothing is lost: hidden values come back. */
export interface Artwechselfolgen {
  readonly alt: Artname;
  readonly neu: Artname;
  readonly weltWechsel: boolean;
  /** Filled fields that the new kind lacks. */
  readonly entfallen: readonly { readonly label: string; readonly wert: string }[];
  readonly neuFelder: readonly string[];
}

export function artwechselfolgen(alteArt: string, neueArt: string, werte: Werte): Artwechselfolgen {
  const alt = artname(alteArt);
  const neu = artname(neueArt);
  // Done before the values are turned into text, so a point from another device reads as words and
  // not as its identifier.
  const lesbar = mitPunktnamen(werte);
  return {
    alt,
    neu,
    weltWechsel: alt.welt !== neu.welt,
    entfallen: nurIn(alteArt, neueArt).flatMap((feld) => {
      const text = wert(feld, lesbar[feld.key]);
      return text === null ? [] : [{ label: feld.label, wert: text }];
    }),
    neuFelder: nurIn(neueArt, alteArt).map(({ label }) => label),
  };
}

function artname(artId: string): Artname {
  const { id, name, welt } = artSicher(artId);
  return { id, name, welt };
}

/**
 * Compares by key alone: a field that both kinds have under different labels, such as breite on
 * auto and flugzeug, is in neither result.
 */
function nurIn(artId: string, andereArt: string) {
  const andere = new Set(felder(andereArt).map(({ key }) => key));
  return felder(artId).filter(({ key }) => !andere.has(key));
}
