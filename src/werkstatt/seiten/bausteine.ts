import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { type Chipzustand, chip } from '../../kern/seiten/bloecke.ts';
import { kurzMeldung } from '../../kern/seiten/kurzMeldung.ts';
import { melden } from '../../kern/seiten/zustand.ts';
import { zeige } from '../../kern/seiten/zyklus.ts';
import type { Faelligkeit } from '../regeln/fristen.ts';

export const NICHT_GEKLAPPT = 'Das hat nicht geklappt.';

/** Deadlines and cases tell their urgency in the same four ways. */
export const ZUSTAND: Readonly<Record<Faelligkeit, Chipzustand>> = {
  ueberfaellig: 'gefahr',
  bald: 'warnung',
  unbekannt: 'neutral',
  ok: 'gut',
};

export function mitStatus(element: HTMLElement, status: Faelligkeit): HTMLElement {
  element.classList.add(`status-${status}`);
  element.dataset['zustand'] = ZUSTAND[status];
  return element;
}

export function statusChip(text: string, status: Faelligkeit): HTMLElement {
  return mitStatus(chip(text), status);
}

/** Runs what a button writes, and builds the page anew with the message that it gives. */
export async function danachNeu(arbeit: () => Promise<string>): Promise<void> {
  const adresse = location.hash;
  await neuMitMeldung(adresse, await arbeit());
}

/** Whoever has left the page of `adresse` meanwhile stays where he went. */
export async function neuMitMeldung(adresse: string, meldung: string): Promise<void> {
  if (location.hash !== adresse) return kurzMeldung(meldung);
  melden(meldung);
  await zeige();
}

export function ausgang(ergebnis: Ergebnis, gelungen: string): string {
  return ergebnis.ok ? gelungen : (ergebnis.fehler['allgemein'] ?? NICHT_GEKLAPPT);
}
