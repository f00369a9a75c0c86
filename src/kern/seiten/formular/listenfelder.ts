/** The fields that hold a list of which the user adds, removes or orders members. */

import type { Feld } from '../../regeln/feld.ts';
import { alsListe } from '../../regeln/werte.ts';
import {
  type Angabezeile,
  fotosElement,
  type Kostenzeile,
  kostenzeilenElement,
  reihenfolgeElement,
  zeilenElement,
} from '../felder/index.ts';
import type { Formularzustand } from './zustand.ts';

/**
 * Both ways to change a list need `lesen` before `zeichnen`: the drawing builds the fields from
 * `zustand.werte`, and whatever was typed and not yet read would be gone.
 */
export interface Listenformular {
  readonly formular: HTMLFormElement;
  readonly zustand: Formularzustand;
  readonly lesen: () => void;
  readonly zeichnen: () => void;
}

/**
 * This very object goes into the list, without a copy, so nothing may write to it. `formularLesen`
 * builds new row objects from the page instead of filling this one.
 */
const NEUE_ANGABE: Angabezeile = { key: '', label: '', typ: 'text', papier: '' };
const NEUE_KOSTENZEILE: Kostenzeile = { kostenart: '', neueKostenart: '', betrag: '' };

/** Nothing for a field of another type. */
export function listenfeld(f: Listenformular, feld: Feld): HTMLElement | null {
  const { key } = feld;
  const fehler = f.zustand.fehler[key];
  // The list as of this drawing. The handlers below take it from the state again, as rows may have
  // been typed in since.
  const liste = alsListe(f.zustand.werte[key]);
  switch (feld.typ) {
    case 'reihenfolge':
      return reihenfolge(f, feld, liste as string[]);
    case 'zeilen':
      return zeilenElement(
        feld,
        liste as Angabezeile[],
        fehler,
        () => hinzu(f, key, [NEUE_ANGABE], `${editor(key)} .zeile-edit:last-child .ze-label`),
        (index) => weg(f, key, index, `${editor(key)} ~ .hinzu`),
      );
    case 'kostenzeilen':
      return kostenzeilenElement(
        feld,
        liste as Kostenzeile[],
        fehler,
        () => hinzu(f, key, [NEUE_KOSTENZEILE], `${editor(key)} .zeile-edit:last-child .kz-art`),
        (index) => weg(f, key, index, `${editor(key)} ~ .hinzu`),
      );
    case 'fotos':
      return fotosElement(
        feld,
        liste as File[],
        (neue) => hinzu(f, key, neue, '#sb-form-foto-datei'),
        (index) => weg(f, key, index, '#sb-form-foto-datei'),
      );
    default:
      return null;
  }
}

function reihenfolge(f: Listenformular, feld: Feld, liste: readonly string[]): HTMLElement {
  const { key, maxFn, maxText } = feld;
  // The limit and its text may depend on other fields, so the form is read at each call and not
  // once at the drawing.
  const aktuelle = () => {
    f.lesen();
    return f.zustand.werte;
  };
  return reihenfolgeElement({
    schluessel: key,
    label: feld.label,
    hilfe: feld.hilfe,
    optionen: feld.optionen ?? [],
    liste,
    fehler: f.zustand.fehler[key],
    maxFn: maxFn && (() => maxFn(aktuelle())),
    maxText: maxText && ((laenge) => maxText(laenge, aktuelle())),
    // Nothing is drawn here. The old message is dropped from the state, so that the next drawing
    // does not show it beside the new order; those of other fields stay.
    onChange: (neu) => {
      f.zustand.werte[key] = neu;
      delete f.zustand.fehler[key];
    },
  });
}

/**
 * With two rows on the page, `lesen` brings both into the state as typed, the new one makes three,
 * and the drawing shows them. Only then can `fokus` find the new last row.
 */
function hinzu(f: Listenformular, key: string, neue: readonly unknown[], fokus: string): void {
  f.lesen();
  f.zustand.werte[key] = [...alsListe(f.zustand.werte[key]), ...neue];
  f.zeichnen();
  f.formular.querySelector<HTMLElement>(fokus)?.focus();
}

/**
 * The index fits because `lesen` gives the rows in the order of the page: index 1 of a, b, c
 * leaves a and c. Comparing values would not do, as two empty rows are alike. The button that was
 * tapped goes with its row, so the focus needs another place.
 */
function weg(f: Listenformular, key: string, index: number, fokus: string): void {
  f.lesen();
  f.zustand.werte[key] = alsListe(f.zustand.werte[key]).filter((_, i) => i !== index);
  f.zeichnen();
  f.formular.querySelector<HTMLElement>(fokus)?.focus({ preventScroll: true });
}

/**
 * Escaped, since a quote in a key would end the selector early.
 */
function editor(key: string): string {
  return `[data-feld="${CSS.escape(key)}"]`;
}
