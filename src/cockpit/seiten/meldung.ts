/** What the cockpit tells once: how an action ended, and that no engine runs. */

import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { h } from '../../kern/seiten/h.ts';
import { jetztMs, melden, meldungAbholen, meldungWarnt } from '../../kern/seiten/zustand.ts';

export interface Meldung {
  readonly text: string;
  /** A weather report goes sooner than the rest; a refusal looks like one. */
  readonly art?: 'kurz' | 'absage';
}

export const MELDUNG_KURZ_MS = 6000;
export const MELDUNG_MAX_MS = 60_000;

/** Beyond so many characters a message takes smaller letters, to stay within its place. */
const LANG_AB = 64;
const SEHR_LANG_AB = 125;

let gezeigt: { meldung: Meldung; bisMs: number; element: HTMLElement } | null = null;
let hinterlassen: Meldung | null = null;
let motorHinweis: string | null = null;

export function cockpitMelden(meldung: Meldung): void {
  hinterlassen = meldung;
  melden(meldung.text, { gelungen: meldung.art !== 'absage' });
}

/** Waits for the next build of the cockpit, whichever pages come before it. */
export function motorHinweisSetzen(text: string | null): void {
  motorHinweis = text;
}

/**
 * Lies over the title in a place of its own, so that nothing moves when it comes or goes. Two builds may
 * follow each other at once, as when a fix and a tap meet: one without news leaves the message standing.
 */
export function meldungenBauen(): HTMLElement {
  const art = meldungWarnt() ? 'absage' : undefined;
  const text = meldungAbholen();
  const meldung: Meldung = text === hinterlassen?.text ? hinterlassen : { text, art };
  const hinweis = motorHinweis;
  const stehende = !hinterlassen && gezeigt?.element.isConnected ? gezeigt : null;
  gezeigt = null;
  hinterlassen = null;
  motorHinweis = null;
  return h(
    'div',
    { class: 'cockpit-meldungen' },
    text ? meldungBauen(meldung) : stehende && meldungBauen(stehende.meldung, stehende.bisMs),
    hinweis && h('p', { class: 'cockpit-hinweis', role: 'status', text: hinweis }),
  );
}

/**
 * Writing years of runs takes most of the time that a tap may take, so a switch is confirmed before
 * the new build. Only for the eye: that build reads the message out.
 */
export function vorabMelden(knopf: HTMLElement, text: string): void {
  if (!knopf.isConnected) return;
  const meldung = meldungBauen({ text });
  meldung.ariaHidden = 'true';
  knopf.closest('.cockpit')?.querySelector('.cockpit-meldungen')?.replaceChildren(meldung);
}

export function meldungBauen(meldung: Meldung, bisMs = jetztMs() + dauerMs(meldung)): HTMLElement {
  const { text, art } = meldung;
  // What the tap did not find running is told together with the tap.
  const entfernen = (): void => {
    element.parentElement?.querySelector('.cockpit-hinweis')?.remove();
    element.remove();
  };
  const element = h('p', {
    class: 'meldung',
    role: 'status',
    title: 'Antippen schließt die Meldung',
    'data-art': art,
    'data-lang': text.length > SEHR_LANG_AB ? 'sehr' : text.length > LANG_AB,
    text,
    onclick: entfernen,
  });
  // Timers stand still in the background.
  const nachsehen = () => jetztMs() >= bisMs && entfernen();
  const zeitgeber = setTimeout(entfernen, bisMs - jetztMs());
  document.addEventListener('visibilitychange', nachsehen);
  beimVerlassen(() => {
    clearTimeout(zeitgeber);
    document.removeEventListener('visibilitychange', nachsehen);
  });
  gezeigt = { meldung, bisMs, element };
  return element;
}

function dauerMs({ art }: Meldung): number {
  return art === 'kurz' ? MELDUNG_KURZ_MS : MELDUNG_MAX_MS;
}
