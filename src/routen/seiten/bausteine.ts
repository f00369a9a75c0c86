/** Buttons and small forms that work in the middle of a page and show a refusal where they stand. */

import { type Absage, type Ergebnis, NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import { entwurf } from '../../kern/seiten/ablauf/entwurf.ts';
import { zeige, zeigeAnOrt } from '../../kern/seiten/ablauf/zyklus.ts';
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, fehlerzeile, knopfreihe, warnkarte } from '../../kern/seiten/bloecke.ts';
import { dateiSpeichern } from '../../kern/seiten/dateien/dateiausgabe.ts';
import type { Einzelfeld } from '../../kern/seiten/felder/index.ts';
import { feldgruppe, nurEinmal } from '../../kern/seiten/formular/index.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { melden } from '../../kern/seiten/zustand.ts';

type Erfolg<E> = Extract<E, { ok: true }>;
export type Eingabefeld = Einzelfeld<HTMLInputElement | HTMLSelectElement>;

export function achtung(text: string): HTMLElement {
  return warnkarte('warnung', null, absatz(text));
}

/** A list of values whose lines end between its members, never between a number and its unit. */
export function ungetrennt(text: string): Kind {
  return text
    .split(/(?<=,| ·) |(?<=Uhr) (?=\()/)
    .map((teil, i) => [i > 0 && ' ', h('span', { class: 'route-wert', text: teil })]);
}

export function absageText({ fehler }: Absage): string {
  return Object.values(fehler)[0] ?? NICHT_GEKLAPPT;
}

/**
 * Shows a refusal in the line, and a success on the page built anew: with a message from its top,
 * without one where it was. Whoever has left the page meanwhile only gets a short message. One of
 * many lines keeps its place (`anOrt`), and the message follows its user there.
 */
export async function ausfuehren<E extends Ergebnis>(
  zeile: HTMLElement,
  vorgang: Promise<E | Absage>,
  meldung?: (erfolg: Erfolg<E>) => string | Promise<string>,
  anOrt = false,
): Promise<void> {
  const adresse = location.hash;
  zeile.textContent = '';
  const ergebnis: Ergebnis = await vorgang;
  const satz = ergebnis.ok ? await meldung?.(ergebnis as Erfolg<E>) : absageText(ergebnis);
  if (!ergebnis.ok && zeile.isConnected) zeile.textContent = satz ?? '';
  else if (!ergebnis.ok || location.hash !== adresse) kurzMeldung(satz ?? '');
  else if (satz) {
    melden(satz);
    if (!anOrt) return zeige();
    await zeigeAnOrt();
    if (scrollY > 0) kurzMeldung(satz);
  } else await zeigeAnOrt();
}

/** A button that waits for a service and says so meanwhile. */
export function warteknopf(
  text: string,
  waehrend: string,
  klasse: string,
  aktion: () => Promise<void>,
): HTMLButtonElement {
  const knopf = aktionsknopf(text, klasse, async () => {
    knopf.textContent = waehrend;
    await aktion();
    knopf.textContent = text;
  });
  return knopf;
}

export function gpxKnopf(
  holen: () => Promise<Ergebnis<{ name: string; text: string }>>,
  zeile?: HTMLElement,
) {
  return aktionsknopf('Als GPX-Datei sichern', 'knopf leise', async () => {
    const datei = await holen();
    if (datei.ok) dateiSpeichern(datei.text, datei.name, 'application/gpx+xml');
    else zeile?.replaceChildren(absageText(datei));
  });
}

/** How each small form stores what was typed in it; one in which nothing was typed has nothing to do. */
const sicherungen = new WeakMap<Element, () => Promise<Ergebnis>>();

/** Before an action that goes by the values of a form. A refusal stands at the fields, too. */
export async function getipptesSichern(formular: Element | null | undefined): Promise<Ergebnis> {
  return (await (formular && sicherungen.get(formular))?.()) ?? { ok: true };
}

/**
 * Each message of a refusal goes to its field, and what belongs to none below them all. What is typed
 * survives the other actions of the page; `schluessel` tells them apart where the
 * identifiers of the fields do not.
 */
export function kleinformular<K extends string, E extends Ergebnis>(angaben: {
  readonly schluessel?: string;
  readonly klasse?: string;
  readonly felder: Readonly<Record<K, Eingabefeld>>;
  readonly darunter?: Kind;
  readonly knopf: readonly [text: string, klasse: string];
  readonly speichern: (werte: Record<K, string>) => Promise<E>;
  readonly meldung?: (erfolg: Erfolg<E>) => string;
}): HTMLFormElement {
  const felder = Object.entries<Eingabefeld>(angaben.felder);
  const zeile = fehlerzeile();
  const knopf = h('button', { type: 'submit', text: angaben.knopf[0], class: angaben.knopf[1] });
  const speichern = async (): Promise<E> => {
    const werte = Object.fromEntries(felder.map(([key, { eingabe }]) => [key, getippt(eingabe)]));
    const ergebnis = await angaben.speichern(werte as Record<K, string>);
    if (ergebnis.ok) getipptes.gespeichert();
    return ergebnis;
  };
  const absenden = async (): Promise<E | Absage> => {
    const ergebnis = await speichern();
    return ergebnis.ok || !zeile.isConnected ? ergebnis : anDieFelder(felder, ergebnis);
  };
  const sichern = async (): Promise<Ergebnis> => {
    const ergebnis: Ergebnis = getipptes.geaendert() ? await speichern() : { ok: true };
    if (!ergebnis.ok) zeile.textContent = absageText(anDieFelder(felder, ergebnis));
    return ergebnis;
  };
  const onsubmit = (ereignis: Event) => {
    ereignis.preventDefault();
    nurEinmal(knopf, () => ausfuehren<E>(zeile, absenden(), angaben.meldung));
  };
  const eingaben = felder.map(([, { eingabe }]) => eingabe);
  const elemente = felder.map(([, { feld }]) => feld);
  const getipptes = getipptBehalten(angaben.schluessel, eingaben);
  const formular = h(
    'form',
    { class: angaben.klasse ?? 'route-formular', novalidate: true, onsubmit },
    felder.length > 1 ? feldgruppe({}, elemente) : elemente,
    angaben.darunter,
    knopfreihe(knopf),
    zeile,
  );
  sicherungen.set(formular, sichern);
  if (getipptes.wieder) queueMicrotask(() => formular.closest('details')?.setAttribute('open', ''));
  return formular;
}

/** Puts back what was typed before the page was built anew, and keeps it for the next build. */
function getipptBehalten(
  schluessel: string | undefined,
  eingaben: readonly Eingabefeld['eingabe'][],
) {
  let stand = eingaben.map(({ value }) => value);
  const anders = () => eingaben.map(({ value }, i) => (value === stand[i] ? undefined : value));
  const geaendert = () => anders().some((wert) => wert !== undefined);
  const bisher = entwurf(schluessel ?? eingaben[0]?.id ?? '', () =>
    geaendert() ? anders() : undefined,
  );
  for (const [i, eingabe] of eingaben.entries()) {
    const wert = bisher?.[i];
    if (wert === undefined) continue;
    eingabe.value = wert;
    // The fields that depend on it follow.
    eingabe.dispatchEvent(new Event('change'));
  }
  return {
    wieder: bisher !== undefined,
    geaendert,
    gespeichert(): void {
      stand = eingaben.map(({ value }) => value);
    },
  };
}

/** A half-typed date reads as empty and would be dropped without a word. */
export function getippt(eingabe: Eingabefeld['eingabe']): string {
  return eingabe.validity.badInput ? 'unvollständig' : eingabe.value;
}

function anDieFelder(felder: readonly [string, Eingabefeld][], { fehler }: Absage): Absage {
  for (const [key, { tel }] of felder) tel.textContent = fehler[key] ?? '';
  felder.find(([key]) => fehler[key])?.[1].eingabe.focus();
  const uebrige = Object.keys(fehler).filter((key) => !felder.some(([feld]) => feld === key));
  return { ok: false, fehler: { allgemein: uebrige.map((key) => fehler[key]).join(' ') } };
}
