// What the pages of lending share.

import { NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { fehlerzeile } from '../../kern/seiten/bloecke.ts';
import { feldElement, kaestchen } from '../../kern/seiten/felder/index.ts';
import { h } from '../../kern/seiten/h.ts';
import type { Dienstabsage } from '../../konto/daten/dienstfrage.ts';
import { abgelaufenMelden } from '../../konto/seiten/bausteine.ts';
import type { EigenesFahrzeug } from '../daten/eigeneFahrzeuge.ts';
import * as Freigaben from '../regeln/freigaben.ts';

/** Whoever is no longer signed in is led to the account; every other answer is the page's. */
export async function angemeldet<A extends { readonly ok: true } | Dienstabsage>(
  von: Node,
  vorgang: Promise<A>,
): Promise<A> {
  const antwort: { readonly ok: true } | Dienstabsage = await vorgang;
  if (!antwort.ok && antwort.abgelaufen) {
    abgelaufenMelden(von, antwort.fehler['allgemein'] ?? NICHT_GEKLAPPT);
  }
  return antwort as A;
}

export function statusText(status: string): string {
  return Freigaben.STATUS_TEXT[status] ?? status;
}

export function alsWahl(liste: readonly EigenesFahrzeug[]): Wahl[] {
  return liste.map(({ id, name }) => ({ wert: id, label: name }));
}

/** Things to tick off, and a line for what is wrong with the choice. */
export function hakenFeld(
  key: string,
  label: string,
  optionen: readonly Wahl[],
  angehakt: readonly string[],
  mehr: { readonly leerText?: string; readonly onchange?: () => void } = {},
) {
  const tel = fehlerzeile();
  const { leerText = '', onchange } = mehr;
  const feld = feldElement(
    { key, label, typ: 'mehrfach', optionen, leerText },
    angehakt,
    null,
    onchange,
  );
  feld.append(tel);
  return { feld, tel, gewaehlte: () => angehakte(feld) };
}

export function angehakte(element: ParentNode): string[] {
  return [...element.querySelectorAll<HTMLInputElement>(':checked')].map(({ value }) => value);
}

/** What somebody agrees to here. It is long, and still leaves room for what there is to fill in. */
export function bedingung(text: string): HTMLElement {
  return h('p', { class: 'hilfe bedingung', text });
}

/** Of several answers under way only that to the latest question counts. */
export function nurLetzte() {
  let letzte = 0;
  return async <A>(frage: Promise<A>, weiter: (antwort: A) => void): Promise<void> => {
    const nummer = ++letzte;
    const antwort = await frage;
    if (nummer === letzte) weiter(antwort);
  };
}

/** One thing to agree to, and a line for what is wrong with that. */
export function einzelhaken(text: string, angekreuzt: boolean, erklaerung?: string) {
  const tel = fehlerzeile();
  const { eingabe, zeile } = kaestchen(text, angekreuzt, erklaerung);
  return { eingabe, tel, feld: h('div', { class: 'feld' }, zeile, tel) };
}
