/** How the pages of all checks mark verdicts, requirements and sources. */
import { aufgezaehlt } from '../../kern/regeln/werte.ts';
import { hilfe, klappe, listenklasse } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { gespeicherterLink } from '../../kern/seiten/verweis.ts';
import type { Faelligkeit } from '../../werkstatt/regeln/fristen.ts';
import { mitStatus, statusChip } from '../../werkstatt/seiten/bausteine.ts';
import * as Reisecheck from '../regeln/reisecheck/index.ts';

export const RC_KLASSE: Readonly<Record<Reisecheck.Gesamt, Faelligkeit>> = {
  ok: 'ok',
  pruefen: 'bald',
  fehlt: 'ueberfaellig',
};

export const RC_STATUS_KLASSE: Readonly<Record<string, Faelligkeit>> = {
  Erfüllt: 'ok',
  Prüfen: 'bald',
  Fehlt: 'ueberfaellig',
};

export const RC_KATEGORIE_TITEL: Readonly<Record<string, string>> = {
  Pflicht: 'Pflicht',
  Wichtig: 'Wichtig',
  Empfohlen: 'Empfohlen',
  Hinweis: 'Hinweise',
};

export function rcChip(gesamt: Reisecheck.Gesamt): HTMLElement {
  return statusChip(Reisecheck.GESAMT_TEXT[gesamt], RC_KLASSE[gesamt]);
}

/** A few lines that want attention. */
export function achtungsliste(texte: readonly string[]): HTMLElement | null {
  if (texte.length === 0) return null;
  const zeilen = texte.map((text) => mitStatus(h('li', { class: 'statuszeile', text }), 'bald'));
  return h('ul', { class: 'checkliste' }, zeilen);
}

/** The sources behind a requirement. */
export function quellenliste(quellen: readonly Reisecheck.Quelle[]): HTMLElement {
  if (quellen.length === 0) return hilfe('Keine Quelle genannt. Prüfe diesen Punkt selbst.');
  const zeilen = quellen.map(({ url, titel, amtlich, herausgeber, stand }) =>
    h(
      'li',
      null,
      gespeicherterLink(url, titel),
      ' ',
      aufgezaehlt([
        amtlich ? 'amtlich' : 'nicht als amtlich gekennzeichnet',
        herausgeber,
        stand && `Stand ${stand}`,
      ]),
    ),
  );
  return h('ul', { class: 'quellen' }, zeilen);
}

/** An answer of more points would bury what is missing: it folds away whatever can wait. */
export const LANGE_ANTWORT = 12;

/** Shows what is open, and in a long list only folded what is done: it comes last anyway. */
export function punktliste<P>(
  punkte: readonly P[],
  p: {
    readonly gesamt: number;
    readonly erledigt: (punkt: P) => boolean;
    readonly titel: (anzahl: number) => string;
    readonly zeichnen: (punkt: P) => HTMLElement;
  },
): Kind {
  const liste = (teil: readonly P[]) =>
    teil.length > 0 &&
    h('ul', { class: listenklasse('checkliste', teil.length) }, teil.map(p.zeichnen));
  const erledigte = p.gesamt > LANGE_ANTWORT ? punkte.filter(p.erledigt) : [];
  if (erledigte.length === 0) return liste(punkte);
  const offene = punkte.filter((punkt) => !erledigte.includes(punkt));
  return [liste(offene), klappe(p.titel(erledigte.length), liste(erledigte))];
}
