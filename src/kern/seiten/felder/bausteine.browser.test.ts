/*
 * Checks that a selection list of 500 places starts with a few entries, fills itself when touched
 * and keeps its value.
 */
import { expect, onTestFinished, test } from 'vitest';
import { auswahlliste } from './bausteine.ts';

const ORTE = Array.from({ length: 500 }, (_, i) => ({ wert: `or-${i}`, label: `Ort ${i}` }));

test.each([
  ['or-300', 'Kein Ort', 'or-300'],
  ['or-weg', 'Kein Ort', ''],
  ['or-weg', undefined, 'or-0'],
])(
  'a long list with %s has its value at once, and all entries when touched',
  (wert, leer, soll) => {
    const liste = document.body.appendChild(auswahlliste({}, ORTE, wert, leer));
    onTestFinished(() => liste.remove());
    expect([liste.value, liste.length < 5]).toEqual([soll, true]);
    liste.dispatchEvent(new Event('pointerdown'));
    // 501 is the 500 places plus the empty entry, which exists only if a text for it is given.
    expect([liste.value, liste.length]).toEqual([soll, leer ? 501 : 500]);
    liste.value = 'or-7';
    // The list is full by now, so focus must not rebuild it and put the first value back.
    liste.dispatchEvent(new Event('focus'));
    expect(liste.value).toBe('or-7');
  },
);
