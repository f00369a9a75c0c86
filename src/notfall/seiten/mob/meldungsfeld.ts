import { h } from '../../../kern/seiten/h.ts';

const SICHTBAR_MS = 10_000;
const LESEN_MS = 4000;

/** The one message of the search page. `platz` says what is in sight: the map, or a sheet above it. */
export function meldungsfeld(platz: () => HTMLElement) {
  let zeitgeber: ReturnType<typeof setTimeout> | undefined;
  let ungelesen: ReturnType<typeof setTimeout> | undefined;
  const element = h('p', {
    class: 'mob-meldung',
    role: 'status',
    title: 'Antippen schließt die Meldung',
    onclick: () => melden(''),
  });
  return {
    melden,
    /** What answers no tap waits until the answer to the last one has been read. */
    frei: () => ungelesen === undefined,
    aufhoeren: () => clearTimeout(zeitgeber),
  };

  function melden(text: string): void {
    clearTimeout(zeitgeber);
    clearTimeout(ungelesen);
    ungelesen = text ? setTimeout(gelesen, LESEN_MS) : undefined;
    if (element.parentElement !== platz()) platz().append(element);
    element.textContent = text;
    if (text) zeitgeber = setTimeout(melden, SICHTBAR_MS, '');
  }

  function gelesen(): void {
    ungelesen = undefined;
  }
}
