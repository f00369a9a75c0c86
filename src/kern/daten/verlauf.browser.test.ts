/*
 * Follows objects and their histories through creating, changing and listing. Most tests begin
 * with `angelegt`, which makes one person and hands out `laden` to read it afresh. What was loaded
 * is passed back with a change as the state the user saw, so a test can keep an old one and change
 * from it later.
 */
import { expect, test } from 'vitest';
import type { Feld } from '../regeln/feld.ts';
import { neuerVerlaufEintrag, neuesteStaende } from '../regeln/verlauf.ts';
import { tuerImAnderenFenster, tuerUeber } from './beispiele/umgebung.ts';
import { schreibeintrag } from './speicher/index.ts';

/**
 * `bezeichnung` and `notiz` are left out: a difference in these alone does not count as a change.
 */
const FELDER: Feld[] = [
  { key: 'telefon', label: 'Telefon', typ: 'text' },
  { key: 'email', label: 'E-Mail', typ: 'text' },
];

async function angelegt() {
  const { tuer, ...rest } = await tuerUeber();
  const werte = { bezeichnung: 'Eva', telefon: '1', email: null };
  const { id } = await tuer.mitVerlaufAnlegen('personen', 'person', 'pe', werte);
  const laden = async () => {
    const geladen = await tuer.mitVerlaufLaden('personen', id, FELDER);
    if (!geladen) throw new Error('not found');
    return geladen;
  };
  return { tuer, rest, id, werte, laden };
}

test('a new object has its first entry of the same instant', async () => {
  const { laden, id, werte } = await angelegt();
  const { objekt, aktuell, verlauf } = await laden();
  // The room is null because `angelegt` never calls `starten`, which is what gives a door its
  // room.
  expect(objekt).toEqual({ id, datenraumId: null, erstelltAm: aktuell.erstelltAm });
  expect(aktuell).toMatchObject({ objektTyp: 'person', objektId: id, nr: 1, werte });
  expect(verlauf).toEqual([{ eintrag: aktuell, vorher: null, aenderungen: [] }]);
});

test('a change appends an entry; what the fields do not show writes none', async () => {
  const { tuer, laden, id, werte } = await angelegt();
  const geladen = await laden();
  // Only `notiz` differs, and no field shows it, so nothing is written. Once `telefon` changes
  // too, the new entry takes `notiz` along with the rest of the values.
  const ohne = { ...werte, notiz: 'kein Feld' };
  expect(await tuer.mitVerlaufAendern('person', id, geladen, ohne, FELDER)).toEqual({
    ok: true,
    id,
    geaendert: false,
  });
  const neu = { ...ohne, telefon: '2' };
  await tuer.mitVerlaufAendern('person', id, geladen, neu, FELDER, { quelle: 'aktion' });
  const { aktuell, verlauf } = await laden();
  const korrekturZu = geladen.aktuell.id;
  expect(aktuell).toMatchObject({ nr: 2, werte: neu, quelle: 'aktion', korrekturZu });
  // Newest first: one changed field in entry 2, none in entry 1, which has nothing before it.
  expect(verlauf.map(({ aenderungen }) => aenderungen.length)).toEqual([1, 0]);
});

test('two windows that change one object at once both keep their change', async () => {
  const { tuer, rest, laden, id, werte } = await angelegt();
  const dort = await tuerImAnderenFenster(rest);
  const geladen = await laden();
  // Both start from entry 1 and pass complete values, so the second still carries the old
  // `telefon` or the empty `email`. Only what differs from `geladen` may be carried over: entry 2
  // holds one change, entry 3 both.
  await Promise.all([
    tuer.mitVerlaufAendern('person', id, geladen, { ...werte, telefon: '2' }, FELDER),
    dort.mitVerlaufAendern('person', id, geladen, { ...werte, email: 'e@example.org' }, FELDER),
  ]);
  const { aktuell, verlauf } = await laden();
  expect(aktuell.werte).toEqual({ bezeichnung: 'Eva', telefon: '2', email: 'e@example.org' });
  expect(verlauf.map(({ eintrag }) => eintrag.nr)).toEqual([3, 2, 1]);
});

test('a change of an object that is gone leaves no entry behind', async () => {
  const { tuer, laden, id, werte } = await angelegt();
  const geladen = await laden();
  // `geladen` outlives the clearing in memory, so the change below starts from an object the store
  // no longer has.
  await tuer.allesLoeschen();
  const aendern = tuer.mitVerlaufAendern('person', id, geladen, { ...werte, telefon: '2' }, FELDER);
  await expect(aendern).rejects.toThrow('gibt es nicht mehr');
  expect(await tuer.speicher.anzahl('verlaeufe')).toBe(0);
});

test('of two entries with one number a change goes on from the one that was shown', async () => {
  const { tuer, laden, id, werte } = await angelegt();
  // Two entries numbered 2 that differ in `telefon`, "0" and "1". The test leaves open which one
  // is shown; the change must keep that one's number and add `email` as entry 3.
  const doppelt = ['vl-zz-1', 'vl-zz-2'].map((eintragId, i) => ({
    ...neuerVerlaufEintrag('person', id, 2, { ...werte, telefon: `${i}` }, null, ''),
    id: eintragId,
  }));
  await tuer.speicher.mehrereSpeichern(doppelt.map((e) => schreibeintrag('verlaeufe', e)));
  const geladen = await laden();
  const neu = { ...geladen.aktuell.werte, email: 'neu' };
  await tuer.mitVerlaufAendern('person', id, geladen, neu, FELDER);
  expect((await laden()).aktuell).toMatchObject({ nr: 3, werte: neu });
});

test('lists get the same entries as from the whole history, whatever the identifiers', async () => {
  const { tuer } = await tuerUeber();
  const reihe = (anzahl: number, id: (i: number) => string) =>
    Array.from({ length: anzahl }, (_, i) => ({ id: id(i), erstelltAm: '' }));
  // Each row is longer than the 20 keys below which `vieleLesen` reads key by key, while the slice
  // of three stays below it. The slice from 30 to 100 cuts across three rows: 30, 25 and 15
  // objects.
  const orte = [
    ...reihe(60, (i) => `or-${i}`),
    ...reihe(25, (i) => `x-${i}`),
    ...reihe(30, (i) => `ohne${i}`),
    ...reihe(25, (i) => `fz-${i}`),
    { id: '-', erstelltAm: '' },
  ];
  // The newer entry comes first, so the order of writing does not give the current state away. The
  // third has the highest number but belongs to another kind, and must not pass for the state of
  // the place.
  const eintraege = orte.flatMap(({ id }) => [
    neuerVerlaufEintrag('ort', id, 2, { bezeichnung: `${id}, neu` }, null, ''),
    neuerVerlaufEintrag('ort', id, 1, { bezeichnung: id }, null, ''),
    neuerVerlaufEintrag('fahrzeugstandort', id, 3, {}, null, ''),
  ]);
  await tuer.speicher.mehrereSpeichern(eintraege.map((e) => schreibeintrag('verlaeufe', e)));
  const alle = await tuer.speicher.alle('verlaeufe');

  for (const objekte of [orte, orte.slice(30, 100), orte.slice(0, 3), [...orte, ...orte], []]) {
    const gelesen = await tuer.verlaeufeVon(objekte, 'ort');
    expect(neuesteStaende(objekte, gelesen, 'ort')).toEqual(neuesteStaende(objekte, alle, 'ort'));
    // Two entries for each object, without the one of the other kind. The doubled list repeats the
    // same 141 objects, so it still gives 282, and the empty list gives none.
    expect(gelesen).toHaveLength(new Set(objekte).size * 2);
  }
});
