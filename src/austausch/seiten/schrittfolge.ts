import { h, type Kind, textSetzen } from '../../kern/seiten/h.ts';
import { arbeitszeile } from './bausteine.ts';

/** A page that works in steps: one is shown at a time, and none can be used while the page works. */
export interface Schrittfolge {
  readonly element: HTMLElement;
  zeigen(...inhalt: Kind[]): void;
  /** The task can tell how far it is. */
  arbeiten<T>(text: string, aufgabe: (melden: (text: string) => void) => Promise<T>): Promise<T>;
}

export function schrittfolge(): Schrittfolge {
  const schritt = h('div', { class: 'schritt' });
  const status = arbeitszeile();
  return {
    element: h('div', { class: 'schrittfolge' }, schritt, status),
    zeigen(...inhalt) {
      const loestAb = schritt.hasChildNodes();
      schritt.replaceChildren(h('div', { class: 'schritt' }, inhalt));
      // The step before took the focus with it.
      if (loestAb) schritt.querySelector<HTMLElement>('[tabindex], input')?.focus();
    },
    async arbeiten(text, aufgabe) {
      schritt.inert = true;
      status.textContent = text;
      status.scrollIntoView({ block: 'nearest' });
      try {
        return await aufgabe((stand) => textSetzen(status, stand));
      } finally {
        status.textContent = '';
        schritt.inert = false;
      }
    },
  };
}
