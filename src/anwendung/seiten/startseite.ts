/*
 * Fills the root element with the start page: the mark, the emergency and scan buttons, the key
 * sentences and the two ways onward. The key text is cut into sentences, and each gets a letter by
 * its position.
 */
import { COPYRIGHT, INFOTEXT, KERNSATZ } from '../../kern/regeln/programm/texte.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import { absatz, knopfreihe } from '../../kern/seiten/bloecke.ts';
import { h } from '../../kern/seiten/h.ts';
import { notfunkKnopf, scanKnopf } from '../../kern/seiten/notfunk.ts';
import { wurzel } from '../../kern/seiten/zustand.ts';

/**
 * Matched to the sentences by position; a fourth sentence would get an empty chip.
 */
const BUCHSTABEN = ['D', 'R', 'V'];

/** Greets the user and leads into the application; stands without the frame of the other pages. */
export function seiteStart(): void {
  document.title = 'Drovalin';
  wurzel().replaceChildren(
    h(
      'main',
      { class: 'startseite' },
      h(
        'div',
        { class: 'start-marke' },
        h('img', { src: 'icons/icon.svg', width: 112, height: 112, alt: '' }),
        h('span', { text: 'Drovalin' }),
      ),
      notfunkKnopf('notfunk-gross'),
      scanKnopf(),
      h('h1', null, saetze(KERNSATZ).map(satzZeile)),
      h('p', { class: 'start-info', text: INFOTEXT }),
      knopfreihe(
        h('a', { class: 'knopf gross', href: '#/auswahl', text: 'Programm starten' }),
        h('a', { class: 'knopf gross leise', href: '#/neu-im-programm', text: 'Neu im Programm' }),
      ),
    ),
    h('footer', { class: 'fuss' }, absatz(COPYRIGHT), absatz(`Version ${VERSION}`)),
  );
  // Replacing the content does not by itself bring the window back to the top.
  scrollTo(0, 0);
}

function satzZeile(satz: string, nr: number): HTMLElement {
  // Hidden from screen readers, which would otherwise read a stray letter before each sentence.
  const chip = h('span', {
    class: 'start-chip',
    'aria-hidden': 'true',
    text: BUCHSTABEN[nr] ?? '',
  });
  return h('span', { class: 'start-satz' }, chip, h('span', { text: `${satz} ` }));
}

/** Cut at every full stop followed by a blank; each sentence keeps its full stop. */
function saetze(text: string): string[] {
  // The lookbehind leaves the full stop in place and only the blank is consumed: "A. B. C."
  // becomes "A.", "B." and "C.".
  return text.split(/(?<=\.) /);
}
