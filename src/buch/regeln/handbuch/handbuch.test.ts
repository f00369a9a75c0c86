/*
 * Holds the manual to rules that its many texts could easily break: both languages must match
 * point by point, use only characters that the PDF can show, and cite chapters that exist. The
 * texts are first flattened into one list for these checks. The rest covers the order of the
 * pictures, the lookup of chapters and which page leads to which help.
 */
import { expect, test } from 'vitest';
import * as Handbuch from './index.ts';

/**
 * Single texts become lists of one, so that paragraphs and lists can be checked alike.
 */
const TEXTE = Handbuch.KAPITEL.flatMap(({ id, titel, bloecke }) => [
  { id, de: [titel.de], en: [titel.en] },
  ...bloecke.map((b) => ({ id, de: [b.de].flat(), en: [b.en].flat() })),
]);

test('every text has its twin in the other language, with as many points', () => {
  for (const { de, en } of TEXTE) {
    // The second argument names the first German text when the check fails.
    expect(de.length, de[0]).toBe(en.length);
    for (const text of [...de, ...en]) expect(text, de[0]).toMatch(/\S/);
  }
});

test('the PDF can show every character', () => {
  const fremd = TEXTE.flatMap(({ de, en }) =>
    [...de, ...en].flatMap((text) => text.match(/[^ -~äöüÄÖÜßé„“”’…°–€·›]/gu) ?? []),
  );
  expect(fremd).toEqual([]);
});

test('both languages cite the same chapters, and none cites itself', () => {
  // Keeps the numbers apart by text, so a reference in another point or order counts as a
  // difference. Only a number right behind the word is found.
  const genannt = (texte: string[], wort: string) =>
    texte.map((text) => [...text.matchAll(new RegExp(`${wort} ([\\d]+)`, 'g'))].map(([, n]) => n));
  const nummern = TEXTE.map(({ id, de, en }) => {
    expect(genannt(en, 'chapter')).toEqual(genannt(de, 'Kapitel'));
    return [id, genannt(de, 'Kapitel').flat().map(Number)] as const;
  });
  // Without this, a pattern that finds nothing would let the loops below pass on empty lists.
  expect(nummern.flatMap(([, n]) => n).length).toBeGreaterThan(20);
  for (const [id, zitiert] of nummern) {
    for (const nr of zitiert) {
      // Chapters count from 1: chapter 3 stands at index 2.
      expect(Handbuch.inhaltsliste()[nr - 1]?.id, `${id} cites ${nr}`).toBeDefined();
      expect(Handbuch.inhaltsliste()[nr - 1]?.id).not.toBe(id);
    }
  }
});

test('the chapters show the pictures in their order', () => {
  const bilder = Handbuch.KAPITEL.flatMap(({ bloecke }) =>
    bloecke.flatMap((b) => (b.typ === 'bild' ? b.id : [])),
  );
  // A set keeps the place of the first occurrence. 33 blocks show 32 pictures, so one is shown
  // twice.
  expect([...new Set(bilder)]).toEqual([...Handbuch.BILDER]);
  expect(bilder).toHaveLength(33);
});

test('a chapter in one language, with its neighbours', () => {
  expect(Handbuch.inhaltsliste('en')).toHaveLength(22);
  expect(Handbuch.kapitel('schnellstart')).toMatchObject({ nr: 1, vorher: null });
  expect(Handbuch.kapitel('faq', 'en')).toMatchObject({
    nr: 22,
    titel: 'Frequently asked questions',
    vorher: { id: 'verleih' },
    naechstes: null,
  });
  expect(Handbuch.kapitel('gibt-es-nicht')).toBeNull();
  expect(Handbuch.kapitel('karte', 'en')?.bloecke.find((b) => b.typ === 'bild')).toEqual({
    typ: 'bild',
    text: 'Route, track and events',
    bild: 'karte',
  });
});

// `toString` exists on every plain object, so a lookup by mere presence would wrongly accept it.
test.each(['fr', '', undefined, null, 'toString'])('the language %j is German', (s) => {
  expect(Handbuch.sprache(s)).toBe('de');
});

const FZ = 'fz-1';
test.each([
  [['fahrzeug', FZ, 'grundcheck'], 'checks'],
  [['fahrzeug', FZ, 'uebergabe'], 'verleih'],
  [['fahrzeug', FZ], 'fahrzeug'],
  [['fahrzeug', FZ, 'karte'], 'fahrzeug'],
  [['fahrzeug'], undefined],
  [['fahrzeuge'], 'erfassen'],
  [['einstellungen'], undefined],
  [['einstellungen', 'import'], 'erfassen'],
  [['aktivitaet', 'ak-1'], 'planen'],
  [['aktivitaet', 'ak-1', 'karte'], 'karte'],
  [['aktivitaet', 'ak-1', 'kasse', 'neu'], 'kasse'],
  [['aktivitaet', 'ak-1', 'cockpit'], undefined],
  [['aktivitaet'], undefined],
  [['handbuch', 'karte'], undefined],
  [['handbuch', 'x', 'karte'], undefined],
  [undefined, undefined],
])('the help for %j leads to %j', (teile, kapitel) => {
  // `hilfeFuer` returns null where there is no help; the `?.` turns this into the undefined of the
  // table.
  expect(Handbuch.hilfeFuer(teile)?.kapitel).toBe(kapitel);
});

test('the help speaks the language that it is asked in', () => {
  const [de, en] = ['de', 'en'].map((s) => Handbuch.hilfeFuer(['stammdaten'], s));
  expect(de).toMatchObject({ nr: 3, titel: expect.stringMatching(/^Meine Stammdaten/) });
  expect(en).toMatchObject({ nr: 3, titel: expect.stringMatching(/^My master data/) });
  expect(en?.text).not.toBe(de?.text);
});
