import { afterEach, expect, vi } from 'vitest';
import type { Daten } from '../../daten.ts';
import { alleRufen, haken, hakenSetzen } from '../../kern/seiten/ablauf/haken.ts';
import { zeige } from '../../kern/seiten/ablauf/zyklus.ts';
import { h } from '../../kern/seiten/h.ts';
import { datenSetzen, wurzelSetzen } from '../../kern/seiten/zustand.ts';
import { verdrahten } from '../verdrahtung.ts';
import { neueTuer } from './tuer.ts';

export const wurzel = h('div', { id: 'app' });

afterEach(() => {
  vi.restoreAllMocks();
  location.hash = '';
});

/**
 * All pages of the application over a data door, by default an empty one. They stand without the
 * help beside their heading, which would be among the texts and links of every test.
 */
export function neueSeiten(tuer = neueTuer()): Daten {
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  datenSetzen(tuer);
  verdrahten();
  const { hilfeKasten: _, ...ohneHilfe } = haken;
  hakenSetzen(ohneHilfe);
  alleRufen([...haken.beimStart, ...haken.nachErsterSeite]);
  return tuer;
}

/** Opens a page and waits for the answer of the service, which a busy machine may give after it. */
export async function oeffnen(adresse: string): Promise<void> {
  location.hash = adresse;
  await zeige();
  await expect.poll(() => texte('p')).not.toContain('Wird geladen …');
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
    if (['radio', 'checkbox'].includes(feld.type))
      finde(`[name="${name}"][value="${wert}"]`).click();
    else setze(`[name="${name}"]`, wert);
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

/** Types or chooses, and leaves the control. */
export function setze(selektor: string, wert: string): void {
  const steuerung = finde(selektor);
  steuerung.value = wert;
  for (const art of ['input', 'change']) steuerung.dispatchEvent(new Event(art, { bubbles: true }));
}

/** Taps a button that leads to another address, and waits for the page there. */
export async function weiterMit(text: string): Promise<void> {
  const bisher = location.hash;
  knopf(text).click();
  await expect.poll(() => location.hash).not.toBe(bisher);
  await zeige();
}

export async function folge(text: string): Promise<void> {
  const verweis = [...document.querySelectorAll('a')].find((a) => a.textContent === text);
  if (!verweis) throw new Error(`no link „${text}“`);
  await oeffnen(verweis.getAttribute('href') ?? '');
}

/** What the page says beside a term. */
export function fakt(label: string): string | undefined {
  return texte('dd')[texte('dt').indexOf(label)];
}

/** Waits for a page with this message and no other. */
export async function gemeldet(text: string): Promise<void> {
  await expect.poll(() => texte('.meldung')).toEqual([text]);
}

export function dateienWaehlen(selektor: string, ...dateien: File[]): void {
  const auswahl = new DataTransfer();
  for (const datei of dateien) auswahl.items.add(datei);
  finde(selektor).files = auswahl.files;
  finde(selektor).dispatchEvent(new Event('change', { bubbles: true }));
}
