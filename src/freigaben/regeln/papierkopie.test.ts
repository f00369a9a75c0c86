/*
 * Packs a vehicle's proofs for a borrower and checks which go along, when the copy counts as
 * complete and when its state text changes. The last case takes the other direction and reads
 * papers as another device has described them. File records come from a lookup function that each
 * case passes in, so no store is needed.
 */
import { expect, test } from 'vitest';
import type { EigenerNachweis } from '../../papiere/regeln/nachweis.ts';
import { gepackt, ohneDateien, papiereAus, type Scan, standtext } from './papierkopie.ts';

const SCAN = { id: 'nd-1', name: 'a.pdf', mime: 'application/pdf', groesse: 1 } as Scan;

/**
 * `mehr` lands beside the values, not among them, since `fehltHier` looks for `geheim` there.
 */
function nachweis(id: string, werte: object = {}, mehr: object = {}): EigenerNachweis {
  const art = { aktuell: { werte: { bezeichnung: 'Brief' } } };
  return { nachweis: { id }, aktuell: { werte, ...mehr }, art } as unknown as EigenerNachweis;
}

test('fifty papers go along, in the order of their identifiers', () => {
  // The identifiers run down from 'nw-99' to 'nw-49', all with two digits, so that text order
  // equals number order. Sorted, the first fifty end at 'nw-98' and 'nw-99' is cut off.
  const viele = Array.from({ length: 51 }, (_, i) =>
    nachweis(`nw-${String(99 - i)}`, { nr: 99 - i }),
  );
  const { papiere } = gepackt(viele, () => null);
  expect(papiere).toHaveLength(50);
  expect([papiere[0]?.werte, papiere[49]?.werte]).toEqual([{ nr: 49 }, { nr: 98 }]);
});

// A name in the values is enough to expect a file, even without a file record. The last file is
// here in full but one byte over the limit, so `reisefertig` is what fails.
test.each<[string, EigenerNachweis, Scan | null, boolean]>([
  ['without a file', nachweis('a'), null, true],
  ['with its file', nachweis('a'), { ...SCAN, inhalt: new Blob(['x']) }, true],
  ['whose file is elsewhere', nachweis('a'), { ...SCAN, inhalt: null }, false],
  ['whose file is named only', nachweis('a', { dateiName: 'a.pdf' }), null, false],
  ['with sealed values', nachweis('a', {}, { geheim: 'v1.x' }), null, false],
  [
    'whose file is too large',
    nachweis('a'),
    { ...SCAN, inhalt: new Blob([new Uint8Array(20 * 1024 * 1024 + 1)]) },
    false,
  ],
])('whether a paper %s is complete', (_, stand, scan, vollstaendig) => {
  expect(gepackt([stand], () => scan).vollstaendig).toBe(vollstaendig);
});

test('the state is the same for the same paper on another device, and another for another key', () => {
  const von = (werte: object, scan: Scan | null = null) =>
    gepackt([nachweis('a', werte)], () => scan);
  // `ausgefuellte` drops the empty value and the note, which leaves the same values on both sides.
  const hier = von({ nummer: '1', klassen: null, notiz: 'x' });
  expect(standtext(hier, 'fp')).toBe(standtext(von({ nummer: '1' }), 'fp'));
  expect(standtext(hier, 'fp')).not.toBe(standtext(hier, 'fq'));
  const mitScan = von({}, { ...SCAN, inhalt: new Blob(['x']) });
  expect(standtext(mitScan, 'fp')).not.toBe(standtext(von({}), 'fp'));
  // One paper with a small file is complete at first; taking its file away has to make the copy
  // incomplete.
  expect(ohneDateien(mitScan)).toMatchObject({ papiere: [{ datei: null }], vollstaendig: false });
});

test('what another device calls papers is taken as far as it is some', () => {
  const papier = { art: {}, werte: { nummer: '1' } };
  // Each field falls back by itself: the empty name becomes 'Datei', the number a text and the
  // unreadable size 0. The `nr` 0 is valid and must not turn into null.
  const datei = { nr: 0, name: '', mime: 7, groesse: 'viel' };
  expect(papiereAus({ papiere: [null, { art: [] }, papier, { ...papier, datei }] })).toEqual([
    { ...papier, datei: null, nr: null },
    { ...papier, datei: { name: 'Datei', mime: '7', groesse: 0 }, nr: 0 },
  ]);
  expect(papiereAus(null)).toEqual([]);
});
