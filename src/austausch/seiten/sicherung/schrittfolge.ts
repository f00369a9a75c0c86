import { h, type Kind } from '../../../kern/seiten/h.ts';
import { arbeitszeile } from './bausteine.ts';

/** A page that works in steps: one is shown at a time, and none can be used while the page works. */
export interface Schrittfolge {
  readonly element: HTMLElement;
  zeigen(...inhalt: Kind[]): void;
  arbeiten<T>(text: string, aufgabe: () => Promise<T>): Promise<T>;
}

export function schrittfolge(): Schrittfolge {
  const schritt = h('div', { class: 'schritt' });
  const status = arbeitszeile();
  return {
    element: h('div', { class: 'schrittfolge' }, schritt, status),
    zeigen: (...inhalt) => schritt.replaceChildren(h('div', { class: 'schritt' }, inhalt)),
    async arbeiten(text, aufgabe) {
      schritt.inert = true;
      status.textContent = text;
      status.scrollIntoView({ block: 'nearest' });
      try {
        return await aufgabe();
      } finally {
        status.textContent = '';
        schritt.inert = false;
      }
    },
  };
}
