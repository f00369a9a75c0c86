import { h } from '../../../kern/seiten/h.ts';

const SICHTBAR_MS = 10_000;

/** The one message of the search page. `platz` says what is in sight: the map, or a sheet above it. */
export function meldungsfeld(platz: () => HTMLElement) {
  let zeitgeber: ReturnType<typeof setTimeout> | undefined;
  const element = h('p', {
    class: 'mob-meldung',
    role: 'status',
    title: 'Antippen schließt die Meldung',
    onclick: () => melden(''),
  });
  return { melden, aufhoeren: () => clearTimeout(zeitgeber) };

  function melden(text: string): void {
    clearTimeout(zeitgeber);
    if (element.parentElement !== platz()) platz().append(element);
    element.textContent = text;
    if (text) zeitgeber = setTimeout(melden, SICHTBAR_MS, '');
  }
}
