/*
 * Mounts the vehicle pages in a browser document over a fresh example store and gives tests short
 * ways to navigate them and read the result. `neueSeiten` has to run before `oeffnen`, because it
 * hands the pages their root, routes and data. The lookups search only inside that shared root.
 */
import type { Daten } from '../../../daten.ts';
import { h } from '../../../kern/seiten/h.ts';
import { wegeSetzen } from '../../../kern/seiten/wegweiser.ts';
import { datenSetzen, wurzelSetzen } from '../../../kern/seiten/zustand.ts';
import { zeige } from '../../../kern/seiten/zyklus.ts';
import { neueTuer } from '../../daten/beispiele/tuer.ts';
import { fahrzeugWege } from '../../wege.ts';

export const wurzel = h('div', { id: 'app' });

/** The vehicle pages over an empty store. */
export function neueSeiten(): Daten {
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  wegeSetzen(fahrzeugWege);
  const tuer = neueTuer();
  datenSetzen(tuer);
  return tuer;
}

export async function oeffnen(adresse: string): Promise<void> {
  // The browser reports the new hash later by an event, so the page is drawn directly and callers
  // can await it.
  location.hash = adresse;
  await zeige();
}

export function finde<E extends HTMLElement = HTMLInputElement>(selektor: string): E {
  const element = wurzel.querySelector<E>(selektor);
  if (!element) throw new Error(`nothing matches ${selektor}`);
  return element;
}

export function knopf(text: string): HTMLButtonElement {
  const treffer = [...wurzel.querySelectorAll('button')].find((k) => k.textContent === text);
  if (!treffer) throw new Error(`no button „${text}“`);
  return treffer;
}

export function texte(selektor: string): string[] {
  return [...wurzel.querySelectorAll<HTMLElement>(selektor)].map((e) => e.textContent ?? '');
}
