import { expect } from 'vitest';
import type { Daten } from '../../daten.ts';
import { alleRufen, haken } from '../../kern/seiten/haken.ts';
import { h } from '../../kern/seiten/h.ts';
import { datenSetzen, wurzelSetzen } from '../../kern/seiten/zustand.ts';
import { zeige } from '../../kern/seiten/zyklus.ts';
import { neueTuer } from './tuer.ts';
import { verdrahten } from '../verdrahtung.ts';

export const wurzel = h('div', { id: 'app' });

/** All pages of the application over a data door, by default an empty one. */
export function neueSeiten(tuer = neueTuer()): Daten {
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  datenSetzen(tuer);
  verdrahten();
  alleRufen(haken.beimStart);
  return tuer;
}

export async function oeffnen(adresse: string): Promise<void> {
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

/** Enters values by field key, one after another: a field may bring the next one onto the page. */
export function ausfuellen(werte: Record<string, string>): void {
  for (const [name, wert] of Object.entries(werte)) {
    const feld = finde(`[name="${name}"]`);
    if (feld.type === 'radio') finde(`[name="${name}"][value="${wert}"]`).click();
    else {
      feld.value = wert;
      for (const art of ['input', 'change']) feld.dispatchEvent(new Event(art, { bubbles: true }));
    }
  }
}

/** Fills in the form, saves it and waits for the page that it leads to. A refusal fails the test. */
export async function absenden(werte: Record<string, string> = {}): Promise<void> {
  const formular = location.hash;
  ausfuellen(werte);
  finde('[type=submit]').click();
  await expect.poll(() => location.hash !== formular || texte('.fehler')).toBe(true);
  await zeige();
}
