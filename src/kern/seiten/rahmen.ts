import { COPYRIGHT } from '../regeln/programm/texte.ts';
import { VERSION } from '../regeln/programm/version.ts';
import { haken } from './ablauf/haken.ts';
import { h, type Kind } from './h.ts';
import { kachelnAnpassen } from './kacheln.ts';
import { notfunkKnopf } from './notfunk.ts';
import { meldungAbholen, meldungWarnt, wurzel } from './zustand.ts';

/** A step of a trail: its text and, except for the page itself, its address. */
export type Krume = readonly [text: string, adresse?: string];

/** A long list, or more blocks than anybody wants to scroll through, fill a wide screen. */
const VIEL = [
  ':scope > .viele',
  ':scope > .block > .viele',
  ':scope > .block > [open] > .viele',
  ':scope > .block ~ .block ~ .block ~ .block',
].join();

/** Replaces the whole page: header, content, footer and the action bar at the bottom edge. */
export function seite(titel: string, inhalt: Kind, leiste?: HTMLElement | null): void {
  document.title = `${titel} – Drovalin`;
  const meldung = meldungAbholen();
  const ton = meldungWarnt() && 'warnung';
  const main = h(
    'main',
    { class: 'inhalt', id: 'inhalt' },
    meldung && h('p', { class: 'meldung', role: 'status', 'data-zustand': ton, text: meldung }),
    inhalt,
  );
  wurzel().replaceChildren(kopf(), main, fuss(), ...(leiste ? [leiste] : []));
  ueberschriftAnsagen(main);
  // Said once: a fold that is opened later must not rearrange the page around it.
  main.classList.toggle('breit', main.querySelector(VIEL) !== null);
  if (main.querySelector(':scope > .kacheln')) {
    main.classList.add('kachelseite');
    kachelnAnpassen(main);
  }
  scrollTo(0, 0);
}

/** The bar of actions: quiet links first, the main link or button last. */
export function leiste(...aktionen: Kind[]): HTMLElement {
  return h('div', { class: 'leiste' }, aktionen);
}

export function krumen(liste: readonly Krume[]): HTMLElement {
  const schritte = liste.flatMap(([text, adresse], i) => [
    i > 0 && ' › ',
    adresse ? h('a', { href: adresse, text }) : text,
  ]);
  return h('nav', { class: 'krumen', 'aria-label': 'Wo du bist' }, schritte);
}

export function kopf(): HTMLElement {
  return h(
    'header',
    { class: 'kopf' },
    h(
      'a',
      { class: 'kopf-marke', href: '#/auswahl' },
      h('img', { src: 'icons/icon.svg', width: 32, height: 32, alt: '' }),
      'Drovalin',
    ),
    h('span', { class: 'version', text: `Version ${VERSION}` }),
    notfunkKnopf('notfunk-knopf'),
  );
}

/** The page for a record that does not exist. */
export function nichtGefunden(
  text: string,
  zurueck = { href: '#/fahrzeuge', text: 'Zurück zu meinen Fahrzeugen' },
): void {
  seite('Nicht gefunden', [h('h1', { text }), h('p', { class: 'nebenweg' }, h('a', zurueck))]);
}

function fuss(): HTMLElement {
  return h('footer', { class: 'fuss', text: COPYRIGHT });
}

/** The heading takes the focus, so that screen readers announce the new page from there. */
function ueberschriftAnsagen(main: Element): void {
  const ueberschrift = main.querySelector('h1');
  if (!ueberschrift) return;
  ueberschrift.setAttribute('tabindex', '-1');
  ueberschrift.focus({ preventScroll: true });
  haken.hilfeKasten?.(ueberschrift);
}
