/*
 * Fills the module's route table with builders that report their name and placeholders to one
 * mock, then checks which page an address opens and whether links to it are shown. Opening falls
 * back to the start page, while `fuehrtHin` demands a route that covers the whole address.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fuehrtHin, teileVon, weg, wegBereiten, wegeSetzen } from './wegweiser.ts';

const gebaut = vi.fn();
const seite = (name: string) => (werte: object) => gebaut(name, werte);

// `aktivitaet/:id` stands before `aktivitaet/neu`, so the fixed word must win by rank, not by
// order in the list.
beforeEach(() => {
  gebaut.mockClear();
  wegeSetzen([
    weg('', seite('start')),
    weg('aktivitaet/:id', seite('aktivitaet')),
    weg('aktivitaet/neu', seite('aktivitaet neu')),
    weg('aktivitaet/:id/karte', seite('karte')),
    weg('aktivitaet/:id/karte/offline', seite('karte offline')),
    weg('ort/:id', seite('ort')),
    weg('ort/:id/regel/neu', seite('regel')),
    weg('kosten/:id', seite('posten')),
    weg('kosten/listen', seite('listen')),
    weg('erfassung', seite('erfassung'), { alles: true }),
    weg('leer', seite('leer'), { fuehrtZu: ['#/gibt/es/nicht'] }),
    weg('menue', seite('menue'), { fuehrtZu: ['#/gibt/es/nicht', '#/kosten/listen'] }),
  ]);
});

afterEach(() => wegeSetzen([]));

// Segments are split before they are decoded: `a%2Fb%20c` stays one segment and becomes `a/b c`.
// `#/aktivitaet` lacks the segment for `:id`, so no route fits and the start page opens.
test.each([
  ['', 'start', {}],
  ['#/', 'start', {}],
  ['#/unbekannt', 'start', {}],
  ['#/aktivitaet', 'start', {}],
  ['#/aktivitaet/neu', 'aktivitaet neu', {}],
  ['#/aktivitaet/ak-1?tag=3', 'aktivitaet', { id: 'ak-1' }],
  ['#/aktivitaet/ak-1/cockpit', 'aktivitaet', { id: 'ak-1' }],
  ['#/aktivitaet//ak-1/karte/', 'karte', { id: 'ak-1' }],
  ['#/aktivitaet/ak-1/karte/offline', 'karte offline', { id: 'ak-1' }],
  ['#/ort/a%2Fb%20c/regel/neu', 'regel', { id: 'a/b c' }],
  ['#/kosten/listen', 'listen', {}],
  ['#/leer', 'start', {}],
  ['#/menue', 'menue', {}],
])('the address "%s" shows the page "%s"', async (adresse, name, werte) => {
  (await wegBereiten(teileVon(adresse)))();
  expect(gebaut).toHaveBeenCalledExactlyOnceWith(name, werte);
});

test('a damaged address fails with words that the user understands', async () => {
  await expect(wegBereiten(teileVon('#/ort/%E0%A4%A'))).rejects.toThrow(
    'Diese Adresse ist beschädigt.',
  );
});

// `#/ort/or-1/loeschen` has three segments but its best route names two, so no link is shown;
// `alles` lifts that limit for `erfassung`.
test.each([
  ['#/ort/or-1', true],
  ['#/ort/or-1/loeschen', false],
  ['#/kosten', false],
  ['#/leer', false],
  ['#/menue', true],
  ['#/erfassung/neu', true],
])('links to "%s" are shown: %s', (adresse, gezeigt) => {
  expect(fuehrtHin(adresse)).toBe(gezeigt);
});
