/*
 * Draws the further supplies of a consumer as rows and reads them back into `zustand.weitere`. A
 * field is tied to its entry only by the position in the list, which is part of the key that
 * `schluessel` builds. The form must therefore be read before a row is added or removed, and both
 * changes go through `aendern` for that reason. What does not belong to a row is handed back to
 * the caller.
 */
import { inGespeicherterFolge } from '../../../fahrzeuge/regeln/ungezeigtes.ts';
import type { Feld } from '../../../kern/regeln/feld.ts';
import { nurText, type Rohwerte } from '../../../kern/regeln/werte.ts';
import { kleinerKnopf, zeileneditor } from '../../../kern/seiten/felder/bausteine.ts';
import { feldElement } from '../../../kern/seiten/felder/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { nurTexte } from '../../regeln/texte.ts';
import { istStrom } from '../../regeln/versorgung/index.ts';
import { spannungswahl, stoffwahl, tankwahl } from './auswahl.ts';
import type { Formular, Formularzustand, Versorgungseingabe } from './zustand.ts';

const WEITERE: Feld = {
  key: 'weitere',
  label: 'Weitere Versorgungen (freiwillig)',
  typ: 'zeilen',
  hilfe:
    'Läuft das Teil mit mehreren Versorgungen, zum Beispiel ein Kühlschrank mit Gas, 12 V und 230 V? Dann trag die weiteren hier ein. Beim Einschalten wählst du, womit es läuft, und die Laufzeit zählt zu dieser Versorgung.',
};

/** The further supplies of a consumer, one row each. */
export function weitereElement(f: Formular): HTMLElement {
  const { zustand, aendern } = f;
  // The empty `id` marks a supply that is not stored yet. One blank object per drawing is enough,
  // since adding a row redraws the list.
  const neue = { id: '', stoff: '', spannung: '', quellen: [] };
  return zeileneditor(WEITERE, zustand.fehler[WEITERE.key], {
    klasse: 'zeilen',
    zeilen: zustand.weitere.map((zeile, i) => versorgungszeile(f, zeile, i)),
    hinzuText: 'Weitere Versorgung hinzufügen',
    hinzu: () => aendern(() => zustand.weitere.push(neue), '.versorgungszeile:last-child select'),
  });
}

/** Takes the entries of the rows into the state, and gives back all others. */
export function weitereLesen(
  eingaben: Rohwerte,
  zustand: Formularzustand,
): Record<string, unknown> {
  zustand.weitere = zustand.weitere.map((zeile, i) => {
    // A field that is not drawn has no entry, and the row keeps its value: while a voltage is
    // asked for, the tanks stay as they were. An empty string counts as an answer and is taken
    // over.
    const wert = (key: keyof Versorgungseingabe) => eingaben[schluessel(i, key)] ?? zeile[key];
    return {
      id: zeile.id,
      stoff: nurText(wert('stoff')),
      spannung: nurText(wert('spannung')),
      quellen: inGespeicherterFolge(nurTexte(wert('quellen')), zeile.quellen),
    };
  });
  // Without this filter the position keys would end up among the values of the component.
  return Object.fromEntries(
    Object.entries(eingaben).filter(([key]) => !key.startsWith('weitere-')),
  );
}

/**
 * The main supply counts as the first, so the row at index 0 is labelled „Versorgung 2“.
 */
function versorgungszeile(f: Formular, zeile: Versorgungseingabe, i: number): HTMLElement {
  const { zustand, aendern } = f;
  const stoff: Feld = {
    key: schluessel(i, 'stoff'),
    label: `Versorgung ${i + 2}`,
    typ: 'auswahl',
    optionen: stoffwahl(f, zeile.stoff),
    leerText: '– Stoff wählen –',
  };
  // Later rows move up: if index 1 of three goes, the former index 2 is drawn with the keys of
  // index 1. The pressed button is gone afterwards, so the focus moves to the one for adding.
  const entfernen = () =>
    aendern(() => zustand.weitere.splice(i, 1), '[data-feld="weitere"] ~ .hinzu');
  return h(
    'div',
    { class: 'zeile-edit versorgungszeile' },
    feldElement(stoff, zeile.stoff, null, () => aendern(() => {}, `#f-${stoff.key}`)),
    zeile.stoff && herkunft(f, zeile, i),
    kleinerKnopf('Diese Versorgung entfernen', entfernen),
  );
}

/**
 * Called only once a substance is chosen, and a change of substance redraws the row, so the
 * question always fits it: voltage for electricity, tanks for the rest.
 */
function herkunft(f: Formular, zeile: Versorgungseingabe, i: number): HTMLElement {
  if (istStrom(zeile.stoff)) {
    const spannung: Feld = {
      key: schluessel(i, 'spannung'),
      label: 'Welche Spannung?',
      typ: 'auswahl',
      optionen: spannungswahl(f, zeile.spannung),
      leerText: '– Spannung noch nicht angegeben –',
    };
    return feldElement(spannung, zeile.spannung);
  }
  const quellen: Feld = {
    key: schluessel(i, 'quellen'),
    label: 'Woher kommt es? (Tank)',
    typ: 'mehrfach',
    optionen: tankwahl(f, zeile.quellen),
    leerText: 'Es gibt noch keinen Tank. Lege zuerst einen an, die Quelle lässt sich nachtragen.',
  };
  return feldElement(quellen, zeile.quellen);
}

/**
 * Used for drawing and for reading alike, for example `weitere-0-stoff`. The filter in
 * `weitereLesen` depends on the prefix.
 */
function schluessel(zeile: number, key: string): string {
  return `weitere-${zeile}-${key}`;
}
