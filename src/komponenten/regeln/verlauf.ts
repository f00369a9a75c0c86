/*
 * Turns a component's entries into the steps a reader sees. `verlaufAus` pairs each entry with the
 * one before and finds the changes, then `lesbar` replaces ids and codes on both sides with labels
 * and names. Changes of place or visibility are not compared at all: they are read from the entry
 * that tells of them and put in front of the others.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { type Feld, labelVon } from '../../kern/regeln/feld.ts';
import { type Aenderung, type Verlaufsschritt, verlaufAus } from '../../kern/regeln/verlauf.ts';
import type { Wert, Werte } from '../../kern/regeln/werte.ts';
import { findeKomponente, type Komponenteneintrag, type Komponentenstand } from './komponente.ts';
import { felder } from './komponenten/index.ts';
import { VERBRAUCH_AUS } from './tanken/index.ts';
import { nurTexte } from './texte.ts';
import {
  ANZEIGE_FELDER,
  verbrauchAus,
  versorgungName,
  weitereVersorgungen,
} from './versorgung/index.ts';

/** What two entries of a component are compared in, beside the name. */
export const VERGLEICHSFELDER: readonly Feld[] = [...felder(), ...ANZEIGE_FELDER];

/** The history of a component, newest entry first. Tanks stand in it with the names of today. */
export function komponentenVerlauf(
  eintraege: readonly Komponenteneintrag[],
  liste: readonly Komponentenstand[],
): Verlaufsschritt<Komponenteneintrag>[] {
  // The old value is read beside the earlier entry's values and the new one beside its own,
  // because the text for `verbrauchAus` depends on `verbraucher` in the same entry. In `art` a
  // move outranks a change of visibility.
  return verlaufAus(eintraege, VERGLEICHSFELDER).map(({ eintrag, vorher, aenderungen }) => ({
    eintrag,
    vorher,
    aenderungen: [
      ...amStammsatz(eintrag),
      ...aenderungen.map((aenderung) => ({
        ...aenderung,
        alt: lesbar(aenderung.key, aenderung.alt, vorher?.werte, liste),
        neu: lesbar(aenderung.key, aenderung.neu, eintrag.werte, liste),
      })),
    ],
    art: eintrag.verschoben ? 'verschoben' : (eintrag.sichtbarkeit ?? 'korrektur'),
  }));
}

/** A move, a hiding and a showing change the base record; their entry only tells of it. */
function amStammsatz({ verschoben, sichtbarkeit }: Komponenteneintrag): Aenderung[] {
  if (verschoben) return [zeile('verschoben', 'Verschoben', verschoben.von, verschoben.nach)];
  if (!sichtbarkeit) return [];
  // The entry holds only the new state, so the old one is taken to be its opposite.
  return sichtbarkeit === 'ausgeblendet'
    ? [zeile('sichtbarkeit', 'Sichtbarkeit', 'sichtbar', 'ausgeblendet')]
    : [zeile('sichtbarkeit', 'Sichtbarkeit', 'ausgeblendet', 'sichtbar')];
}

function lesbar(
  key: string,
  wert: Wert,
  alle: Werte | undefined,
  liste: readonly Komponentenstand[],
): Wert {
  switch (key) {
    case 'verbraucher':
      return wert === 'ja' ? 'Ja' : wert === 'nein' ? 'Nein' : null;
    case 'verbrauchAus':
      // A consumer that says nothing about it has the default.
      return alle?.['verbraucher'] === 'ja' ? labelVon(VERBRAUCH_AUS, verbrauchAus(alle)) : null;
    case 'quellen':
      // An empty list of tanks gives an empty string, which becomes null like other absent values.
      return tanknamen(nurTexte(wert), liste) || null;
    case 'weitere': {
      // A supply named Gas with the tank Flasche reads "Gas (Flasche)". Without tanks the string
      // is empty, so `&&` adds no brackets.
      const texte = weitereVersorgungen(wert).map((versorgung) => {
        const tanks = tanknamen(versorgung.quellen, liste);
        return `${versorgungName(versorgung)}${tanks && ` (${tanks})`}`;
      });
      return texte.join('; ') || null;
    }
    default:
      return wert;
  }
}

function tanknamen(ids: readonly string[], liste: readonly Komponentenstand[]): string {
  const tanks = ids.map((id) => findeKomponente(liste, id));
  // An id that is no longer found keeps its place in the text, so the number of tanks stays right.
  return tanks.map((tank) => (tank ? nameVon(tank) : 'gelöschter Tank')).join(', ');
}

function zeile(key: string, label: string, alt: string, neu: string): Aenderung {
  return { key, label, feld: { key, label, typ: 'text' }, alt, neu };
}
