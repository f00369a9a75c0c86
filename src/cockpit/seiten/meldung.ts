/** What the cockpit tells once: how an action ended, and that no engine runs. */

import { beimVerlassen } from '../../kern/seiten/ablauf/zyklus.ts';
import { h } from '../../kern/seiten/h.ts';
import { jetztMs, melden, meldungAbholen } from '../../kern/seiten/zustand.ts';

export interface Meldung {
  readonly text: string;
  /** A weather report goes sooner than the rest; a refusal looks like one. */
  readonly art?: 'kurz' | 'absage';
}

export const MELDUNG_KURZ_MS = 6000;
export const MELDUNG_MAX_MS = 60_000;

let hinterlassen: Meldung | null = null;
let motorHinweis: string | null = null;

export function cockpitMelden(meldung: Meldung): void {
  hinterlassen = meldung;
  melden(meldung.text);
}

/** Waits for the next build of the cockpit, whichever pages come before it. */
export function motorHinweisSetzen(text: string | null): void {
  motorHinweis = text;
}

/** Lies over the title in a place of its own, so that nothing moves when it comes or goes. */
export function meldungenBauen(): HTMLElement {
  const text = meldungAbholen();
  const meldung = text === hinterlassen?.text ? hinterlassen : { text };
  const hinweis = motorHinweis;
  hinterlassen = null;
  motorHinweis = null;
  return h(
    'div',
    { class: 'cockpit-meldungen' },
    text && meldungBauen(meldung),
    hinweis && h('p', { class: 'cockpit-hinweis', role: 'status', text: hinweis }),
  );
}

export function meldungBauen({ text, art }: Meldung): HTMLElement {
  const dauerMs = art === 'kurz' ? MELDUNG_KURZ_MS : MELDUNG_MAX_MS;
  const bisMs = jetztMs() + dauerMs;
  const entfernen = (): void => element.remove();
  const element = h('p', {
    class: 'meldung',
    role: 'status',
    title: 'Antippen schließt die Meldung',
    'data-art': art,
    'data-lang': text.length > 64,
    text,
    onclick: entfernen,
  });
  // Timers stand still in the background.
  const nachsehen = () => jetztMs() >= bisMs && entfernen();
  const zeitgeber = setTimeout(entfernen, dauerMs);
  document.addEventListener('visibilitychange', nachsehen);
  beimVerlassen(() => {
    clearTimeout(zeitgeber);
    document.removeEventListener('visibilitychange', nachsehen);
  });
  return element;
}
