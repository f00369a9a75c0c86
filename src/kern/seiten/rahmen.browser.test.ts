/*
 * Checks the building blocks of a page in a browser, because several answers depend on real
 * layout, focus and scrolling. The tests that draw pages share one root element, put back into an
 * emptied body before each run. They call `seite`, which replaces the content of that root, and
 * then measure boxes or ask what lies at a point of the screen. Widths and font sizes are set
 * before the page is built, as `seite` fits tiles while it runs.
 */
import '../../stil.css';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { block, eintraege, knopfreihe, spalten, vorweg, zeile } from './bloecke.ts';
import { anhaengen, h } from './h.ts';
import { kacheln, kachelUeberlaeuft } from './kacheln.ts';
import { krumen, leiste, seite } from './rahmen.ts';
import { melden, wurzelSetzen } from './zustand.ts';

const wurzel = h('div', { id: 'app' });

beforeEach(() => {
  // The root must hang in the document: a detached element takes no focus and has no size to
  // measure.
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
});

test('elements take texts as text, skip what is absent and keep the order of nested children', () => {
  // Null and false set no attribute, but 0 is a value like any other, so only `data-n=0` remains.
  const element = h('p', { text: '<b>1</b>', title: null, hidden: false, 'data-n': 0 });
  anhaengen(element, ['a', null, ['b', ['c', 5]], false]);
  expect(element.textContent).toBe('<b>1</b>abc5');
  expect(element.childElementCount).toBe(0);
  expect([...element.attributes].map((a) => `${a.name}=${a.value}`)).toEqual(['data-n=0']);
});

test('a message shows once, on the next page, and the heading takes the focus', () => {
  melden('Gespeichert <&>.');
  seite('Eins', h('h1', { text: 'Eins' }));
  expect(wurzel.querySelector('main')?.firstElementChild?.textContent).toBe('Gespeichert <&>.');
  expect(document.activeElement?.textContent).toBe('Eins');
  expect(document.title).toBe('Eins – Drovalin');
  // The first page has fetched the message, so this one finds none waiting.
  seite('Zwei', h('h1', { text: 'Zwei' }));
  expect(wurzel.querySelector('.meldung')).toBeNull();
});

test('trails separate their steps and link those with an address', () => {
  const weg = krumen([['Hauptmenü', '#/auswahl'], ['Fahrzeuge']]);
  expect(weg.textContent).toBe('Hauptmenü › Fahrzeuge');
  expect(weg.querySelectorAll('a')).toHaveLength(1);
});

/**
 * Built by hand, since `kachel` returns null for an address that leads nowhere.
 */
const kachelMit = (titel: string) =>
  h('a', { class: 'kachel', href: '#/' }, h('span', { class: 'kachel-titel', text: titel }));

// Each row gives the width of the root, the titles, whether one column or several are expected,
// and whether words have to break.
test.each([
  ['short titles share rows', 700, ['Orte', 'Tiere', 'Personen', 'Gebiete'], 'viele', false],
  [
    'long words get a row of their own',
    360,
    ['Sicherheitsausrüstung', 'Orte', 'Tiere'],
    'eine',
    false,
  ],
  [
    'a word wider than the screen breaks',
    320,
    ['Donaudampfschifffahrtsgesellschaft'],
    'eine',
    true,
  ],
])('on a tile page %s and nothing is cut', (_, breite, titel, spalten, notfall) => {
  wurzel.style.width = `${breite}px`;
  seite('Kacheln', [h('h1', { text: 'Kacheln' }), kacheln(...titel.map(kachelMit))], leiste('x'));
  const raster = wurzel.querySelector<HTMLElement>('.kacheln') ?? h('div');
  // The comma belongs to the prefix: without it `repeat(10, …` would count as one column too.
  expect(raster.style.gridTemplateColumns.startsWith('repeat(1,')).toBe(spalten === 'eine');
  expect(raster.classList.contains('umbruch-notfall')).toBe(notfall);
  expect(kachelUeberlaeuft(raster)).toBe(false);
  // The root outlives the test, and its width would narrow the pages after it.
  wurzel.style.width = '';
});

test.each([
  { breite: 360, hoehe: 740, schrift: 100, wartet: true },
  { breite: 360, hoehe: 740, schrift: 130, wartet: false },
  { breite: 360, hoehe: 740, schrift: 200, wartet: false },
  { breite: 740, hoehe: 360, schrift: 100, wartet: false },
  { breite: 820, hoehe: 1180, schrift: 200, wartet: true },
])(
  'at $breite x $hoehe with text at $schrift per cent, the bottom edge hides neither focus nor action',
  async ({ breite, hoehe, schrift, wartet }) => {
    await page.viewport(breite, hoehe);
    // At 100 this gives 112.5 %, which is 18px where the browser's default is 16px; at 200 it is
    // 36px.
    document.documentElement.style.fontSize = `${1.125 * schrift}%`;
    onTestFinished(() => document.documentElement.removeAttribute('style'));
    const knopf = (text: string) => h('button', { class: 'knopf', text });
    const knoepfe = Array.from({ length: 30 }, (_, nr) => knopf(`Nr. ${nr}`));
    const aktion = knopf('Los');
    seite(
      'Lang',
      [knoepfe.map((einer) => knopfreihe(einer)), vorweg(knopfreihe(aktion))],
      leiste(knopf('Zurück'), knopf('Weiter')),
    );
    // Before any scrolling the action is either in sight and uncovered, although thirty rows
    // precede it in the document, or it starts below the window.
    expect([aktion.getBoundingClientRect().top < hoehe, frei(aktion)]).toEqual([wartet, wartet]);
    for (const einer of [...knoepfe, aktion]) {
      // Focus makes the browser scroll the button into view; it must not come to rest beneath the
      // bar.
      einer.focus();
      expect(frei(einer), einer.textContent).toBe(true);
    }
  },
);

test('a wide screen has blocks side by side and long lists in columns, each in reading order', async () => {
  const zeilen = Array.from({ length: 20 }, (_, nr) => zeile({ titel: `Nr. ${nr}`, href: '#/' }));
  const lage = (element: Element) => element.getBoundingClientRect();
  // Reading order means further down, or further right in the same row.
  const danach = (eins: DOMRect, zwei: DOMRect) =>
    zwei.top >= eins.bottom || (zwei.top === eins.top && zwei.left >= eins.right);
  for (const [breite, nebeneinander] of [
    [390, false],
    [1180, true],
  ] as const) {
    await page.viewport(breite, 820);
    seite('Zwei Spalten', spalten(block('Reise', 'a'), [block('Crew', 'b'), block('Kosten', 'c')]));
    const [reise, crew, kosten] = [...wurzel.querySelectorAll('.block')].map(lage);
    expect(reise?.top === crew?.top).toBe(nebeneinander);
    expect(crew && kosten && danach(crew, kosten)).toBe(true);
    seite('Liste', [block('Kurz', 'a'), block('Auch kurz', 'b'), block('Lang', eintraege(zeilen))]);
    const [kurz, auchKurz] = [...wurzel.querySelectorAll('.block')].map(lage);
    expect(kurz?.top === auchKurz?.top).toBe(nebeneinander);
    const plaetze = zeilen.map(lage);
    // Rows of one column share their left edge, so the distinct edges count the columns.
    expect(new Set(plaetze.map(({ left }) => left)).size).toBe(nebeneinander ? 3 : 1);
    // After `slice(1)` the index `i` points at the predecessor: for i = 0, `platz` is the second
    // row.
    for (const [i, platz] of plaetze.slice(1).entries()) {
      expect(danach(plaetze[i] as DOMRect, platz), `row ${i + 1}`).toBe(true);
    }
  }
});

test.each([
  { breite: 360, hoehe: 740, schrift: 150 },
  { breite: 320, hoehe: 568, schrift: 200 },
  { breite: 740, hoehe: 360, schrift: 150 },
])(
  'at $breite x $hoehe with text at $schrift per cent a full bar leaves the screen to the page',
  async ({ breite, hoehe, schrift }) => {
    await page.viewport(breite, hoehe);
    document.documentElement.style.fontSize = `${1.125 * schrift}%`;
    onTestFinished(() => document.documentElement.removeAttribute('style'));
    const knoepfe = (...texte: string[]) =>
      texte.map((text) => h('button', { class: 'knopf', text }));
    const oben = knoepfe(...Array.from({ length: 30 }, (_, nr) => `Nr. ${nr}`));
    const unten = knoepfe(
      'Zur Liste',
      'Aktivität planen',
      'Logbuch jetzt starten',
      'Angaben ändern',
    );
    seite('Lang', [oben.map((einer) => knopfreihe(einer))], leiste(...unten));
    // `leiste` appends the buttons directly, so their parent is the bar. At a height of 740 it may
    // take 186px, one of them for rounding.
    expect(unten[0]?.parentElement?.offsetHeight).toBeLessThanOrEqual(hoehe / 4 + 1);
    for (const einer of [...oben, ...unten]) {
      einer.focus();
      expect(frei(einer), einer.textContent).toBe(true);
    }
  },
);

/** Whether its lower edge is in sight. */
function frei(element: Element): boolean {
  // Probes the middle, 2px above the lower edge: x 20, width 100 and bottom 700 give the point
  // (70, 698). Something lying on top is returned instead, and outside the window the answer is
  // null.
  const { x, width, bottom } = element.getBoundingClientRect();
  return document.elementFromPoint(x + width / 2, bottom - 2) === element;
}
