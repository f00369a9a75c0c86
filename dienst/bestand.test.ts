/*
 * Runs the reading of records against a database in memory that is made anew for each test. Rows
 * are written by satzSchreiben directly, without the size check of Bestand.schreiben. Several
 * tests change the rows between two steps of a list, for the generator fetches a record only when
 * it is asked for.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Bestand, type Satz, satzSchreiben } from './bestand.ts';
import { Datenbank } from './datenbank.ts';
import { leihinhalt } from './leihe/inhalt.ts';

let db: Datenbank;
const schreiben = (tabelle: string, satz: Satz) =>
  satzSchreiben(db, 'k', tabelle, satz.id, JSON.stringify(satz));

beforeEach(() => {
  db = new Datenbank(null);
  // satzSchreiben counts up seq in this row and takes the new number from it, so without the
  // account each write would throw.
  db.tun("INSERT INTO konten (id, email, datenraum, epoche) VALUES ('k', 'a@b.de', '', '')");
});
afterEach(() => db.schliessen());

test('half a vehicle never passes for the whole, when it is cleared while it is read', () => {
  schreiben('fahrzeuge', { id: 'fz-1' });
  schreiben('komponenten', { id: 'k-1', fahrzeugId: 'fz-1' });
  const bestand = new Bestand(db, 'k');
  const folge = leihinhalt({ bestand, fahrzeugId: 'fz-1', ausnahmen: [], umfang: 'lesen' });
  expect(folge.next().value).toMatchObject({ id: 'fz-1' });
  bestand.loeschen('fahrzeuge', 'fz-1');
  expect(() => [...folge]).toThrow();
});

test('what hangs on one comes bit by bit and whole, the highest number first', () => {
  const nummern = [2, 10, 1, 3, 2];
  for (const [i, nr] of nummern.entries()) {
    schreiben('zaehlerstaende', { id: `zs-${i}`, zaehlerId: 'z-1', nr });
    // Each of these texts has 33 characters. The limit of 100 at the end lets three through, 99 in
    // all, and the fourth throws.
    schreiben('dokumente', { id: `do-${i}`, fahrzeugId: 'fz-1' });
    schreiben('verlaeufe', {
      id: `vl-${i}`,
      objektTyp: i ? 'frist' : 'kosten',
      objektId: 'x',
      nr,
    });
  }
  const bestand = new Bestand(db, 'k');
  const ids = (tabelle: string, bezug: string) =>
    Array.from(bestand.an(tabelle, bezug), ({ id }) => id);
  // zs-1 has 10 and zs-3 has 3; zs-4 and zs-0 both have 2, so the higher id goes first.
  expect(ids('zaehlerstaende', 'z-1')).toEqual(['zs-1', 'zs-3', 'zs-4', 'zs-0', 'zs-2']);
  expect(ids('dokumente', 'fz-1')).toHaveLength(5);
  expect(bestand.neuesterStand('kosten', 'x')).toMatchObject({ id: 'vl-0' });
  bestand.loeschen('zaehlerstaende', 'zs-1');
  expect(bestand.neuester('zaehlerstaende', 'z-1')).toMatchObject({ id: 'zs-3' });
  // Who holds up all others while he reads may read only so much.
  expect(() => [...new Bestand(db, 'k', 100).an('dokumente', 'fz-1')]).toThrow('zu viel');
});

test.each([
  ['a text that is none', '"2026\\ud800"'],
  ['a text with a sign that cuts it off', '"2026\\u0000-07"'],
  ['a number that only the database can hold', '9223372036854775807'],
])('a list goes on behind what others have written: %s', (_, erstelltAm) => {
  const ids = ['p-3', 'p-2', 'p-1'];
  for (const id of ids) {
    // Put together by hand, for a JavaScript number would round the large one.
    satzSchreiben(db, 'k', 'tagespruefungen', id, `{"id":"${id}","erstelltAm":${erstelltAm}}`);
  }
  const folge = new Bestand(db, 'k').an('tagespruefungen', 'alle');
  // All three tie in what they are ordered by, so the id decides. The fourth step finds the end.
  expect(Array.from({ length: 4 }, () => folge.next().value?.id)).toEqual([...ids, undefined]);
});

test('a long list comes whole, also where each record is deleted as it is read', () => {
  const ids = Array.from({ length: 250 }, (_, i) => `zs-${1000 + i}`);
  for (const [i, id] of ids.entries()) {
    // Seven records share a number, so a page can end in the midst of them: the first takes two of
    // the five with 35.
    schreiben('zaehlerstaende', { id, zaehlerId: 'z-1', nr: Math.floor(i / 7) });
  }
  const bestand = new Bestand(db, 'k');
  const lesen = (dann: (id: string) => void) =>
    Array.from(bestand.an('zaehlerstaende', 'z-1'), ({ id }) => {
      dann(id);
      return id;
    });
  expect(lesen(() => {})).toEqual(ids.toReversed());
  expect(lesen((id) => bestand.loeschen('zaehlerstaende', id))).toEqual(ids.toReversed());
  expect(lesen(() => {})).toEqual([]);
});

test('one step asks for few rows, also when all that were read are gone', () => {
  for (let nr = 0; nr < 500; nr++) {
    schreiben('zaehlerstaende', { id: `zs-${nr}`, zaehlerId: 'z-1', nr });
  }
  const folge = new Bestand(db, 'k').an('zaehlerstaende', 'z-1');
  for (let gelesen = 0; gelesen < 300; gelesen++) folge.next();
  db.tun("DELETE FROM saetze WHERE konto = 'k'");
  const fragen = [vi.spyOn(db, 'eine'), vi.spyOn(db, 'alle')];
  // The 300 places are given up in steps of 1, 2, 4 and so on, which takes nine rounds of three
  // queries. With one for the vanished row and one from the top that makes 29.
  expect(folge.next().done).toBe(true);
  expect(fragen.flatMap(({ mock }) => mock.calls).length).toBeLessThan(50);
});

test('a list that is changed while it is read shows each record once, and none is left out', () => {
  const zeigen = (nr: number) =>
    schreiben('zaehlerstaende', { id: `zs-${nr}`, zaehlerId: 'z-1', nr });
  for (let nr = 9; nr > 0; nr--) zeigen(nr);
  const bestand = new Bestand(db, 'k');
  const gelesen: string[] = [];
  for (const { id } of bestand.an('zaehlerstaende', 'z-1')) {
    gelesen.push(id);
    // New seq numbers make both rows read so far impossible to find again, so the list starts from
    // the top and skips zs-9 and zs-8 by their ids.
    if (id === 'zs-8') for (const nr of [9, 8, 7]) zeigen(nr);
    if (id === 'zs-6')
      for (const nr of [9, 7, 6, 4]) bestand.loeschen('zaehlerstaende', `zs-${nr}`);
  }
  expect(gelesen).toEqual([9, 8, 7, 6, 5, 3, 2, 1].map((nr) => `zs-${nr}`));
});
