import { afterEach, beforeEach, expect, test } from 'vitest';
import { Bestand, type Satz, satzSchreiben } from './bestand.ts';
import { Datenbank } from './datenbank.ts';
import { leihinhalt } from './leihe/inhalt.ts';

let db: Datenbank;
const schreiben = (tabelle: string, satz: Satz) =>
  satzSchreiben(db, 'k', tabelle, satz.id, JSON.stringify(satz));

beforeEach(() => {
  db = new Datenbank(null);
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
  expect(ids('zaehlerstaende', 'z-1')).toEqual(['zs-1', 'zs-3', 'zs-4', 'zs-0', 'zs-2']);
  expect(ids('dokumente', 'fz-1')).toHaveLength(5);
  expect(bestand.neuesterStand('kosten', 'x')).toMatchObject({ id: 'vl-0' });
  bestand.loeschen('zaehlerstaende', 'zs-1');
  expect(bestand.neuester('zaehlerstaende', 'z-1')).toMatchObject({ id: 'zs-3' });
  // Who holds up all others while he reads may read only so much.
  expect(() => [...new Bestand(db, 'k', 100).an('dokumente', 'fz-1')]).toThrow('zu viel');
});
