import type { Daten } from '../daten/daten.ts';

/** The data door as pages see it: without the store and without the secrets. */
export type Tuer = Omit<Daten, 'speicher' | 'geheimfach' | 'rcGeraet'>;

/** What the screen layer holds for the whole run of the application. */
const zustand: { daten: Daten | null; wurzel: Element | null; meldung: string; warnt: boolean } = {
  daten: null,
  wurzel: null,
  meldung: '',
  warnt: false,
};

/** The data door; pages reach stored data only through it. */
export function daten(): Tuer {
  if (!zustand.daten) throw new Error('Die Daten sind noch nicht bereit.');
  return zustand.daten;
}

/** The clock of the data door, which entries take their time from. */
export function jetztMs(): number {
  return Date.parse(daten().jetzt());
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

/** Leaves a text that the next page shows once at its top. A failure must not look like a success. */
export function melden(text: string, { gelungen = true } = {}): void {
  zustand.meldung = text;
  zustand.warnt = !gelungen;
}

export function meldungWarnt(): boolean {
  return zustand.warnt;
}

export function meldungAbholen(): string {
  const text = zustand.meldung;
  zustand.meldung = '';
  return text;
}
