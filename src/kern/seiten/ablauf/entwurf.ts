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
let vomFehlenden = false;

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
  aufgehobenesNehmen(neuer);
  wiederDa = neuer !== aktueller && besuche.has(neuer);
  const voriger = besuche.get(aktueller);
  if (voriger && neuer !== aktueller) voriger.hoehe = scrollY;
  aktueller = neuer;
}

/**
 * Whoever leaves to add what a form lacks may be away for long, and a phone ends the window meanwhile:
 * the step in its history keeps what stands here.
 */
export function entwurfAufheben(): void {
  const aufheben = (stehende: [string, unknown][]) =>
    history.replaceState({ ...history.state, entwurf: { besuch: aktueller, stehende } }, '');
  try {
    const stehende = [...(besuche.get(aktueller)?.stehende ?? [])];
    aufheben(stehende.map(([schluessel, lesen]) => [schluessel, lesen()]));
  } catch {
    // Too large for the history, such as photos: then only memory has it.
    aufheben([]);
  }
}

/** Whether the page is there again because something was added that it lacked. */
export function kommtVomFehlenden(): boolean {
  return vomFehlenden;
}

/** Taken once: what is saved afterwards must not come back. */
function aufgehobenesNehmen(neuer: string): void {
  const { entwurf, ...schritt } = history.state;
  vomFehlenden = entwurf?.besuch === neuer;
  if (!entwurf) return;
  history.replaceState(schritt, '');
  if (!vomFehlenden || besuche.has(neuer)) return;
  const stehende: [string, unknown][] = entwurf.stehende;
  besuche.set(neuer, { stehende: new Map(stehende.map(([k, wert]) => [k, () => wert])), hoehe: 0 });
}

/** Whoever comes back to a form finds the place at which he left it. */
export function stelleWiederfinden(): void {
  if (wiederDa) scrollTo(0, besuche.get(aktueller)?.hoehe ?? 0);
  wiederDa = false;
}
