/*
 * Checks how a choice of hidden kinds is read, combined, switched and listed. Keys ignore case and
 * outer spaces, so differently written names count as one kind.
 */
import { expect, test } from 'vitest';
import { artenListe, aussehen, lesen, umschalten, wirksam } from './kartenEreignisse.ts';

test('the choice of an activity replaces the general one, but for sea marks it says nothing of', () => {
  const generell = lesen({ aus: ['Notiz', ' NOTIZ ', ''], seezeichen: false });
  expect(wirksam(null, null)).toEqual({ aus: ['geschwindigkeit'], seezeichen: true });
  expect(wirksam(generell, null)).toEqual({ aus: ['notiz'], seezeichen: false });
  // The unusable list becomes an empty one and still replaces the general list; 'ja' is no
  // boolean, becomes null and lets the general false through.
  expect(wirksam(generell, lesen({ aus: 'kaputt', seezeichen: 'ja' }))).toEqual({
    aus: [],
    seezeichen: false,
  });
});

test('a kind that is off is offered even without an event', () => {
  const ereignisse = ['Wende', 'Öl', 'wende', ' '].map((artName) => ({ artName }));
  // Öl is already off: its key is removed and appended again, so three remain.
  const wahl = umschalten(
    { aus: ['person über bord', 'baden', 'öl'], seezeichen: true },
    'Öl',
    false,
  );
  expect(wahl.aus).toHaveLength(3);
  expect(artenListe(ereignisse, wahl).map(({ name, anzahl, an }) => [name, anzahl, an])).toEqual([
    ['baden', 0, false],
    ['Person über bord', 0, false],
    ['Wende', 2, true],
    ['Öl', 1, false],
  ]);
});

test('a kind may bear any name', () => {
  expect([' WENDE', 'constructor'].map((name) => aussehen(name).symbol)).toEqual(['WE', '•']);
});
