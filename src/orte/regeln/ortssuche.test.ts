import { expect, test, vi } from 'vitest';
import { fund } from '../daten/beispiele/orte.ts';
import * as Ortssuche from './ortssuche.ts';

test('only the tidied name leaves the device, and one letter not at all', async () => {
  const holen = vi.fn(async () => [fund('Bad Tölz')]);
  expect(await Ortssuche.suchen(' a ', holen)).toMatchObject({ ok: false, grund: 'zukurz' });
  await Ortssuche.suchen('  Bad \t Tölz&x=1 ', holen);
  // One call in the list proves that the single letter sent nothing. The `&` is encoded, so typed
  // text cannot add a parameter of its own.
  expect(holen.mock.calls).toEqual([
    [
      'https://nominatim.openstreetmap.org/search?format=jsonv2&addressdetails=1&limit=10&accept-language=de&q=Bad%20T%C3%B6lz%26x%3D1',
    ],
  ]);
});

test.each([
  ['no list', { error: 'x' }],
  ['no objects', [null, 'Kiel', 3, []]],
  ['no country', [fund('Kiel', { country: ' ' })]],
  ['no name', [{ ...fund(''), name: { de: 'Kiel' } }]],
  ['no position', [fund('Kiel', {}, ''), { ...fund('Kiel'), lon: null }, fund('Kiel', {}, 'x')]],
  ['a position off the earth', [fund('Kiel', {}, '91')]],
])('an answer with %s has no hits', async (_, antwort) => {
  expect(await Ortssuche.suchen('Kiel', async () => antwort)).toMatchObject({
    grund: 'leer',
    text: expect.stringContaining('Zu „Kiel“ hat die Suche keinen Ort gefunden.'),
  });
});

test('hits are named from the address where need be, and told apart by their label', () => {
  // The first has no name and takes the town, which goes before the village. The third has the
  // same label as the second and is dropped although its latitude differs.
  const treffer = Ortssuche.kandidaten([
    fund('', { village: 'Au', town: 'Markt', state_district: 'Schwaben' }, '48.1234567'),
    fund('Eck', { municipality: 'Au', county: 'BAYERN' }),
    fund('Eck', { municipality: 'Au' }, '49'),
  ]);
  expect(treffer).toMatchObject([
    { label: 'Markt, Schwaben, Bayern, Deutschland', gemeinde: null, breite: 48.12346 },
    { label: 'Eck, Au, Bayern, Deutschland', kreis: null, landCode: 'DE', schluessel: 'node7' },
  ]);
  expect(treffer.map((t) => Ortssuche.kette(t).map(({ ebene }) => ebene))).toEqual([
    ['land', 'region', 'kreis'],
    ['land', 'region'],
  ]);
});
