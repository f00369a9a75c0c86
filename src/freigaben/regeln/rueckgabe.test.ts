/*
 * Follows a borrower's records on their way home: whether they were made during the lending, which
 * entries are sent and in what order, and how counter readings go on once the owner's side has
 * answered. The vehicle and the builders below share one lending that starts on 2026-07-10, and
 * parts and entries are made at noon of that day. Time therefore excludes none of them, and each
 * case turns on the one property it changes.
 */
import { expect, test } from 'vitest';
import type { Fahrzeug } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Zaehlerstand } from '../../zaehler/regeln/staende.ts';
import type { Zaehler } from '../../zaehler/regeln/zaehler.ts';
import { ausDerLeihe } from './leihzeit.ts';
import { type Leihbestand, rueckeintraege } from './rueckgabe/eintraege.ts';
import { nachAntwort, offeneStaende, type Standantwort } from './rueckgabe/staende.ts';

/**
 * There is no end and no earlier lending. Any day from `ab` on belongs to it, and whatever was
 * made before `rueckAb` belongs to none.
 */
const FAHRZEUG = {
  id: 'fz-1',
  geliehen: { freigabeId: 'fg-1', ab: '2026-07-10', rueckAb: '2026-07-01T08:00:00.000Z' },
} as Fahrzeug;

const LEER: Leihbestand = {
  ...{ komponenten: [], komponenteneintraege: [], fristen: [], durchfuehrungen: [] },
  ...{ vorgaenge: [], kosten: [], verlaeufe: [] },
};

const am = (minute: number) => `2026-07-10T12:${String(minute).padStart(2, '0')}:00.000Z`;

/**
 * `bleibt` marks a part that goes home. A case passes undefined for it to get a part of the
 * borrower's own.
 */
function teil(id: string, minute: number, mehr: object = {}) {
  const komponente = { id, fahrzeugId: 'fz-1', parentId: null, art: null, erstelltAm: am(minute) };
  return { ...komponente, bleibt: true as const, ...mehr };
}

function stand(komponenteId: string, nr: number, mehr: object = {}) {
  const werte = { bezeichnung: komponenteId, notiz: 'privat' };
  const eintrag = { id: `${komponenteId}-${nr}`, komponenteId, nr, werte, erstelltAm: am(nr) };
  return { ...eintrag, quelle: 'hand', korrekturZu: null, ...mehr };
}

function schluessel(bestand: Partial<Leihbestand>): string[] {
  return rueckeintraege(FAHRZEUG, { ...LEER, ...bestand }).map(({ eintrag }) => eintrag.schluessel);
}

// The days are those of Berlin in summer, two hours ahead of the records, so the cases need that
// time zone. The first one is 23:59 on the 9th there, a minute too early.
test.each([
  ['2026-07-09T21:59:00.000Z', false],
  // Midnight in Berlin is ten in the evening by the clock of the records.
  ['2026-07-09T22:00:00.000Z', true],
  ['2026-07-01T07:00:00.000Z', false],
  [undefined, false],
])('what was created at %s belongs to the lending: %s', (erstelltAm, neu) => {
  expect(ausDerLeihe(FAHRZEUG, erstelltAm)).toBe(neu);
});

test('a part comes after the one below which it was moved, with all its states but those that hide it', () => {
  // 'a' is older than 'b' but hangs on it, so order of creation alone would send a child before
  // its parent. The states of 'a' are given as 2, 1 and have to come out as 1, 2.
  const komponenten = [
    teil('a', 1, { parentId: 'b' }),
    teil('b', 2),
    teil('meins', 3, { bleibt: undefined }),
  ];
  const komponenteneintraege = [
    ...[stand('a', 2), stand('a', 1), stand('a', 3, { sichtbarkeit: 'ausgeblendet' })],
    ...[stand('b', 1), stand('meins', 1)],
  ];
  expect(schluessel({ komponenten, komponenteneintraege })).toEqual(['ke:b-1', 'ke:a-1', 'ke:a-2']);
});

test.each<[string, object, boolean]>([
  ['a repair', {}, true],
  ['one that has become a private expense', { gruppe: 'variabel' }, false],
  ['one of a part of his own', { komponenteId: 'meins' }, false],
  ['one of a case that goes home', { vorgangId: 'vg-1' }, true],
  ['one of a case that stays', { vorgangId: 'vg-meins' }, false],
])('costs: %s', (_, werte, geht) => {
  const [vorgang, eigener] = [
    { id: 'vg-1', fahrzeugId: 'fz-1', komponenteId: null, erstelltAm: am(1) },
    { id: 'vg-meins', fahrzeugId: 'fz-1', komponenteId: 'meins', erstelltAm: am(1) },
  ];
  // The values of a cost are in its history entry, and `werte` is replaced as a whole below.
  // Neither the costs nor the cases add a key of their own, so the result is this one entry or
  // nothing.
  const eintrag = { ...stand('x', 1), objektTyp: 'kosten' as const, objektId: 'ko-1' };
  const alle = schluessel({
    komponenten: [teil('meins', 1, { bleibt: undefined })],
    vorgaenge: [vorgang, eigener],
    kosten: [{ id: 'ko-1', fahrzeugId: 'fz-1', erstelltAm: am(1) }],
    verlaeufe: [{ ...eintrag, id: 'vl-1', werte: { gruppe: 'instandhaltung', ...werte } }],
  });
  expect(alle).toEqual(geht ? ['ve:vl-1'] : []);
});

const ZAEHLER = { id: 'za-1', komponenteId: 'ko-1', art: 'stunden' } as Zaehler;

function ablesung(nr: number, wert: number, mehr: Partial<Zaehlerstand> = {}): Zaehlerstand {
  const datum = '2026-07-10';
  return {
    id: `zs-${nr}`,
    zaehlerId: 'za-1',
    nr,
    wert,
    datum,
    notiz: null,
    erstelltAm: '',
    ...mehr,
  };
}

test('a run counts by what it added, a reading by what it says', () => {
  const lauf = { quelle: 'schalter' };
  // The first run has nothing before it and counts in full, 2.1. The third reading is 2.3 above
  // the second, but its stored `plus` of 1.5 takes precedence. One by hand has no `plus`. The
  // owner's own reading and the one not accepted are not open.
  const staende = [
    ablesung(1, 2.1, lauf),
    ablesung(2, 100, { vomBesitzer: 'fg-1' }),
    ablesung(3, 102.3, { ...lauf, plus: 1.5 }),
    ablesung(4, 110),
    ablesung(5, 90, { nichtAngenommen: true }),
  ];
  expect(offeneStaende(ZAEHLER, staende).map(({ id, plus }) => [id, plus])).toEqual([
    ['zs-1', 2.1],
    ['zs-3', 1.5],
    ['zs-4', null],
  ]);
});

test('what still waits goes on from the owner’s latest value, up to the next reading by hand', () => {
  const lauf = { quelle: 'schalter' };
  const staende = [
    ablesung(1, 2, lauf),
    ablesung(2, 3, lauf),
    ablesung(3, 120),
    ablesung(4, 121, lauf),
  ];
  // Only the first run is answered, with number 7 and value 102. The second had added 1 and
  // becomes 103. The reading by hand keeps its 120, and the last run adds its 1 to that. Numbers
  // go on from 7, and all move to the owner's counter.
  const antworten = new Map<string, Standantwort>([
    ['zs-1', { ok: true, zaehlerId: 'za-besitzer', nr: 7, wert: 102 }],
  ]);
  const neue = nachAntwort(staende, antworten, 'fg-1');
  expect(neue.map(({ zaehlerId, nr, wert }) => [zaehlerId, nr, wert])).toEqual([
    ['za-besitzer', 7, 102],
    ['za-besitzer', 8, 103],
    ['za-besitzer', 9, 120],
    ['za-besitzer', 10, 121],
  ]);
  // Only the answered reading is marked as the owner's; the others have new numbers but are still
  // to be sent.
  expect(neue.map(({ vomBesitzer }) => vomBesitzer)).toEqual([
    'fg-1',
    undefined,
    undefined,
    undefined,
  ]);
});
