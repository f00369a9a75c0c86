import type { Daten } from '../daten/daten.ts';

/** What the screen layer holds for the whole run of the application. */
const zustand: { daten: Daten | null; wurzel: Element | null; meldung: string } = {
  daten: null,
  wurzel: null,
  meldung: '',
};

/** The data door; pages reach stored data only through it. */
export function daten(): Daten {
  if (!zustand.daten) throw new Error('Die Daten sind noch nicht bereit.');
  return zustand.daten;
}

/** Whether the start came as far as the data door; before that no page can be built. */
export function laeuft(): boolean {
  return zustand.daten !== null;
}

export function datenSetzen(tuer: Daten): void {
  zustand.daten = tuer;
}

/** The element that pages are drawn into. */
export function wurzel(): Element {
  if (!zustand.wurzel) throw new Error('The page has no root yet.');
  return zustand.wurzel;
}

export function wurzelSetzen(element: Element): void {
  zustand.wurzel = element;
}

/** Leaves a text that the next page shows once at its top. */
export function melden(text: string): void {
  zustand.meldung = text;
}

export function meldungAbholen(): string {
  const text = zustand.meldung;
  zustand.meldung = '';
  return text;
}
