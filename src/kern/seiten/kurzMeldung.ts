import { h } from './h.ts';

const SICHTBAR_MS = 6000;

let ausblenden: ReturnType<typeof setTimeout> | undefined;

/** A short notice at the bottom of the screen that survives page changes; an empty text hides it. */
export function kurzMeldung(text: string): void {
  clearTimeout(ausblenden);
  const notiz = vorhandene() ?? neue();
  notiz.textContent = text;
  notiz.hidden = text === '';
  ausblenden = setTimeout(() => {
    notiz.hidden = true;
  }, SICHTBAR_MS);
}

/** Hides it, unless another one has taken its place. */
export function kurzMeldungZuruecknehmen(text: string): void {
  if (vorhandene()?.textContent === text) kurzMeldung('');
}

function vorhandene(): HTMLElement | null {
  return document.getElementById('kurzmeldung');
}

function neue(): HTMLElement {
  const notiz = h('p', { id: 'kurzmeldung', class: 'kurzmeldung', role: 'status' });
  document.body.append(notiz);
  return notiz;
}
