/*
 * Checks the form controls in a document: what they show for a stored value, what they report when
 * used, and where the focus goes. Elements are built from small descriptors with the key `k`, so a
 * single control is found as `#f-k`. Controls that are clicked or focused are put into the page
 * first, and reported lists are collected in an array to be compared step by step.
 */
import { beforeEach, expect, test } from 'vitest';
import type { Feld } from '../../regeln/feld.ts';
import { h } from '../h.ts';
import { feldElement, kostenzeilenElement, reihenfolgeElement } from './index.ts';

// Elements left over from one test would otherwise stay in the page, and could hold the focus,
// during the next.
beforeEach(() => document.body.replaceChildren());

const feld = (mehr: Partial<Feld>): Feld => ({ key: 'k', label: 'K', typ: 'text', ...mehr });

/**
 * Only an element in the document can take the focus, so `document.activeElement` says nothing
 * about one that was merely built.
 */
const zeigen = <E extends HTMLElement>(element: E): E => {
  document.body.append(element);
  return element;
};

test('a control shows the stored value in the form in which people type it', () => {
  // Each row is the descriptor, the stored value and the text expected. `4.500` becomes `4,500`
  // for metres, where three decimals are usual, but stays as typed for kilograms, where the point
  // groups thousands.
  const faelle: [Partial<Feld>, unknown, string][] = [
    [{ typ: 'zahl' }, 2.5, '2,5'],
    [{ typ: 'zahl' }, 12.345, '12,345'],
    // Typed, and shown again after a refusal: with a comma it would be a thousandth.
    [{ typ: 'zahl' }, '12.345', '12.345'],
    [{ typ: 'zahl', einheit: 'm' }, '4.500', '4,500'],
    [{ typ: 'zahl', einheit: '€/l' }, '1.899', '1,899'],
    [{ typ: 'zahl', einheit: 'kg' }, '4.500', '4.500'],
    [{ typ: 'ganzzahl' }, 12, '12'],
    [{ typ: 'ganzzahl' }, 0, '0'],
    [{ typ: 'text' }, null, ''],
    [{ typ: 'mehrzeilig' }, 'a\nb', 'a\nb'],
    [{ typ: 'datum' }, '2026-11-03', '2026-11-03'],
    [{ typ: 'zeit' }, '14:30', '14:30'],
    [{ typ: 'auswahl', optionen: ['a', 'b'] }, 'b', 'b'],
    [{ typ: 'auswahl', optionen: ['a', 'b'] }, null, ''],
    // Saving another field must not clear a choice that the list has lost.
    [{ typ: 'auswahl', optionen: ['a', 'b'] }, 'alt', 'alt'],
  ];
  for (const [art, wert, gezeigt] of faelle) {
    const eingabe = feldElement(feld(art), wert).querySelector<HTMLInputElement>('#f-k');
    expect(eingabe?.value, JSON.stringify([art, wert])).toBe(gezeigt);
  }
});

test('lists of choices tick what is stored, and say when there is nothing to choose', () => {
  // The ticked values come in document order, not in stored order: `['c', 'a']` is read back as
  // `['a', 'c']`.
  const gehakt = (element: HTMLElement) =>
    [...element.querySelectorAll<HTMLInputElement>(':checked')].map(({ value }) => value);
  const optionen = ['a', 'b', 'c'];
  expect(gehakt(feldElement(feld({ typ: 'mehrfach', optionen }), ['c', 'a']))).toEqual(['a', 'c']);
  // A bare string is not a list, so it ticks nothing even though it equals an option.
  expect(gehakt(feldElement(feld({ typ: 'mehrfach', optionen }), 'a'))).toEqual([]);
  expect(gehakt(feldElement(feld({ typ: 'auswahl', darstellung: 'wahl', optionen }), 'b'))).toEqual(
    ['b'],
  );
  expect(feldElement(feld({ typ: 'fahrzeuge', optionen: [] }), []).textContent).toContain(
    'Dafür ist noch kein passendes Fahrzeug angelegt.',
  );
});

test('of a new photo and a picture from the gallery the last choice counts', () => {
  const element = zeigen(feldElement(feld({ typ: 'datei', kamera: true }), null));
  const [kamera, galerie] = element.querySelectorAll('input');
  const status = () => element.querySelector('.datei-status')?.textContent;
  expect(status()).toBe('Noch kein Bild gewählt.');
  waehlen(kamera, new File(['12'], 'neu.jpg'));
  waehlen(galerie, new File(['123'], 'alt.jpg'));
  // The later choice has emptied the camera input; otherwise two inputs of the same name would
  // both hold a file.
  expect(kamera?.files).toHaveLength(0);
  expect(galerie?.files).toHaveLength(1);
  expect(status()).toBe('Gewählt: alt.jpg (3 Byte)');
});

test('stops are put in order, and the focus goes with the one that moves', () => {
  const aenderungen: string[][] = [];
  // `weg` is stored but not among the options. It keeps its place and can be moved, under the name
  // `unbekannter Ort`.
  const element = zeigen(
    reihenfolgeElement({
      schluessel: 'stopps',
      label: 'Zwischenziele',
      optionen: ['Kiel', 'Laboe', 'Marstal'],
      liste: ['Kiel', 'weg'],
      maxFn: () => 3,
      onChange: (liste) => aenderungen.push(liste),
    }),
  );
  const druecken = (name: string) =>
    element.querySelector<HTMLElement>(`[aria-label="${name}"]`)?.click();
  const hinzufuegen = (wert: string) => {
    const liste = element.querySelector('select');
    if (liste) liste.value = wert;
    element.querySelector<HTMLElement>('.hinzu')?.click();
    return element.querySelector('.fehler')?.textContent;
  };

  // The first entry cannot go further up, and a press without effect must not be reported as a
  // change.
  druecken('Hoch – Kiel nach oben');
  expect(aenderungen).toEqual([]);
  druecken('Hoch – unbekannter Ort nach oben');
  expect(aenderungen.at(-1)).toEqual(['weg', 'Kiel']);
  // Up and down again cancel each other out, yet both are reported, which brings the count of
  // changes to three.
  druecken('Hoch – Kiel nach oben');
  druecken('Runter – Kiel nach unten');
  expect(aenderungen.at(-1)).toEqual(['weg', 'Kiel']);

  expect(hinzufuegen('')).toBe('Bitte erst einen Ort wählen.');
  expect(hinzufuegen('Marstal')).toBe('');
  expect(aenderungen.at(-1)).toEqual(['weg', 'Kiel', 'Marstal']);
  // Three stops are in the list and `maxFn` allows three, so a fourth is refused with a message.
  expect(hinzufuegen('Laboe')).toBe('Es sind höchstens 3 möglich.');
  // A click by script moves no focus, so the control itself must have put it on the button.
  expect(document.activeElement?.textContent).toBe('Hinzufügen');
  // Three moves and one addition; the empty choice and the refused place reported nothing.
  expect(aenderungen).toHaveLength(4);

  // Kiel goes from the middle to the end and back, and the focus must be on its button at the new
  // place.
  druecken('Runter – Kiel nach unten');
  druecken('Hoch – Kiel nach oben');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Hoch – Kiel nach oben');

  druecken('Marstal entfernen');
  const wahl = element.querySelector('select');
  if (wahl) wahl.value = 'Laboe';
  // Laboe is picked but never added with the button. The next change still reports it at the end
  // of the list, and the selection keeps showing it.
  wahl?.dispatchEvent(new Event('change'));
  druecken('Hoch – Kiel nach oben');
  expect(aenderungen.at(-1)).toEqual(['Kiel', 'weg', 'Laboe']);
  expect(element.querySelector('select')?.value).toBe('Laboe');
});

test('the sum of costs counts amounts as they are typed, and names a foreign currency', () => {
  const summe = (einheit: string, ...betraege: string[]) =>
    kostenzeilenElement(
      feld({ typ: 'kostenzeilen', einheit }),
      betraege.map((betrag) => ({ betrag })),
      null,
      () => {},
      () => {},
    ).querySelector('.summe')?.textContent;
  // 1234.50 and 0.5 make 1235; a word, an empty text and a zero add nothing.
  expect(summe('€', '1 234,50', '0,5', 'viel', '', '0')).toBe('Summe: 1.235,00 €');
  expect(summe('€', '1.200')).toBe('Summe: 1.200,00 €');
  expect(summe('DKK', '20')).toBe('Summe: 20,00 € (in DKK)');
  // Without an amount above zero there is no sum line at all, rather than a sum of zero.
  expect(summe('€', '', '0')).toBeUndefined();
});

/**
 * A `FileList` has no constructor, so a `DataTransfer` supplies one. Assigning it fires no event,
 * which is why the change event is sent by hand.
 */
function waehlen(eingabe: HTMLInputElement | undefined, datei: File): void {
  if (!eingabe) throw new Error('no file input');
  const auswahl = new DataTransfer();
  auswahl.items.add(datei);
  eingabe.files = auswahl.files;
  eingabe.dispatchEvent(new Event('change'));
}

test('a text is never read as markup', () => {
  // Label, help, value and message each carry markup; the value also tries to close its attribute
  // with a quotation mark.
  const element = feldElement(feld({ label: '<b>K</b>', hilfe: '<i>' }), '"><b>', '<u>');
  expect(element.querySelector('b, i, u')).toBeNull();
  expect(h('div', null, element).textContent).toContain('<b>K</b>');
});
