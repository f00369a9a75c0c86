import { neueId } from '../../regeln/kennung.ts';
import { daten } from '../zustand.ts';

/** More half-filled forms than that nobody leaves on the way to what they lack. */
const BESUCHE = 50;

interface Besuch {
  /** By key, how to read what stands on the page. */
  readonly stehende: Map<string, () => unknown>;
  hoehe: number;
}

/** The pages that hold something typed, the latest visit last. */
const besuche = new Map<string, Besuch>();
let aktueller = '';
let wiederDa = false;

/**
 * What was typed on a page and not yet stored. It is there again when the page is built anew, and when
 * the back button leads to it; whoever opens the page by a link begins afresh. `lesen` gives it, or
 * nothing when all is stored. The answer is what stands there now, up to the last letter, since the old
 * page works until the new one takes its place.
 */
export function entwurf<T>(schluessel: string, lesen: () => T | undefined): T | undefined {
  const bisher = stehendes<T>(schluessel);
  if (!aktueller) return undefined;
  const besuch = besuche.get(aktueller) ?? { stehende: new Map(), hoehe: 0 };
  besuch.stehende.set(schluessel, lesen);
  besuche.delete(aktueller);
  besuche.set(aktueller, besuch);
  for (const alter of [...besuche.keys()].slice(0, -BESUCHE)) besuche.delete(alter);
  return bisher;
}

export function stehendes<T>(schluessel: string): T | undefined {
  return besuche.get(aktueller)?.stehende.get(schluessel)?.() as T | undefined;
}

/** Whether something typed would be lost with this window. */
export function entwuerfeOffen(): boolean {
  return [...besuche.values()].some(({ stehende }) =>
    [...stehende.values()].some((lesen) => lesen() !== undefined),
  );
}

/**
 * A choice of the page that loses nothing but itself. It is there again like what is typed, but keeps
 * no window from being renewed.
 */
export function getroffeneWahl(schluessel: string): string | undefined {
  return history.state?.wahl?.[schluessel];
}

export function wahlMerken(schluessel: string, wert: string): void {
  const { wahl, ...schritt } = history.state ?? {};
  history.replaceState({ ...schritt, wahl: { ...wahl, [schluessel]: wert } }, '');
}

/** With every page step. A step in the history of the window is one visit, however often it is built. */
export function besuchBeginnen(): void {
  if (!history.state?.besuch) history.replaceState({ ...history.state, besuch: neueId('be') }, '');
  // In another data room nothing of this is meant.
  const neuer = [history.state.besuch, location.hash, daten().datenraumId].join(' ');
  wiederDa = neuer !== aktueller && besuche.has(neuer);
  const voriger = besuche.get(aktueller);
  if (voriger && neuer !== aktueller) voriger.hoehe = scrollY;
  aktueller = neuer;
}

/** Whoever comes back to a form finds the place at which he left it. */
export function stelleWiederfinden(): void {
  if (wiederDa) scrollTo(0, besuche.get(aktueller)?.hoehe ?? 0);
  wiederDa = false;
}
