/*
 * Plays a delivery from an owner's device against the records a borrower already has, and checks
 * what would be written and what deleted. Each case gives two sets of records by store, the
 * delivered one and the one here. The helper sends the delivered set through `leihSaetze` and then
 * `leihUnterschied`, the same two steps in the same order for every case. Results are compared as
 * ordered lists, so the order of stores and entries is tested along with their content.
 */
import { expect, test } from 'vitest';
import type { Satz } from '../datensaetze.ts';
import { leihSaetze, leihUnterschied } from './index.ts';

const ZIEL = { fahrzeugId: 'fz-leihe', freigabeId: 'fg-1', datenraumId: 'dr-1', fahrzeugIds: [] };
/**
 * Spread last in an expected record, this replaces the vehicle too: `motor` arrives with 'fz-anna'
 * and has to end up with 'fz-leihe'.
 */
const VOM_BESITZER = { fahrzeugId: 'fz-leihe', vomBesitzer: 'fg-1' };

const motor = { id: 'k-1', fahrzeugId: 'fz-anna', parentId: null };
/**
 * The number is also the last digit of the day, so it must stay between 1 and 9. With 3 the entry
 * is number 3 and was made on 2026-07-03.
 */
const eintrag = (id: string, nr: number, werte: object = {}) => ({
  ...{ id, komponenteId: 'k-1', nr, erstelltAm: `2026-07-0${nr}` },
  werte: { bezeichnung: 'Motor', ...werte },
});

/**
 * Delivered records are packed as rows with a JSON text, because `leihSaetze` takes them in that
 * form; those already here go in as plain objects. Writes are reduced to their objects and
 * deletions to their identifiers.
 */
function unterschied(geliefert: Record<string, object[]>, hier: Record<string, object[]> = {}) {
  const roh = Object.entries(geliefert).flatMap(([tabelle, saetze]) =>
    saetze.map((satz) => ({ tabelle, id: (satz as Satz).id, nutzlast: JSON.stringify(satz) })),
  );
  const bestand = new Map(Object.entries(hier)) as never;
  const { schreiben, loeschen } = leihUnterschied(leihSaetze(roh, 'dr-1'), bestand, ZIEL);
  return {
    schreiben: schreiben.map(({ objekt }) => objekt),
    loeschen: loeschen.map(({ id }) => id),
  };
}

test('what the owner has comes in marked as his, in the data room of the borrower, once', () => {
  // The document with a `kostenId` must not arrive, nor the counter 'z-2', whose kind `zaehlerArt`
  // doesn't know. The other two counters name different data rooms and both end up in 'dr-1',
  // while the part, which names none, gets none.
  const dokumente = [{ id: 'do-1' }, { id: 'do-beleg', kostenId: 'ko-1' }];
  const dateien = [{ id: 'da-1', dokumentId: 'do-1', name: 'Handbuch', groesse: 5 }];
  const zaehler = [
    { id: 'z-1', art: 'stunden', datenraumId: '@' },
    { id: 'z-2', art: 'quatsch' },
    { id: 'z-3', art: 'stunden', datenraumId: 'dr-anna' },
  ];
  const { schreiben } = unterschied({ komponenten: [motor], dokumente, dateien, zaehler });
  // A file is delivered as a record of its own and ends up inside its document, without
  // `dokumentId` and with an empty text for the missing type.
  const leihDateien = [{ id: 'da-1', name: 'Handbuch', mime: '', groesse: 5 }];
  expect(schreiben).toEqual([
    { ...motor, ...VOM_BESITZER },
    { id: 'z-1', art: 'stunden', datenraumId: 'dr-1', ...VOM_BESITZER },
    { id: 'z-3', art: 'stunden', datenraumId: 'dr-1', ...VOM_BESITZER },
    { id: 'do-1', leihDateien, ...VOM_BESITZER },
  ]);
  // What was just written now counts as present, so the same delivery must lead to no second
  // write.
  const hier = { komponenten: [schreiben[0] as object] };
  expect(unterschied({ komponenten: [motor] }, hier).schreiben).toEqual([]);
});

test('an entry of the borrower keeps his notes, and those that still wait follow the owner’s', () => {
  const hier = {
    komponenten: [{ ...motor, ...VOM_BESITZER }],
    komponenteneintraege: [
      { ...eintrag('ke-1', 1) },
      { ...eintrag('ke-kim', 2, { notiz: 'rostig' }), leihAenderung: true },
      { ...eintrag('ke-wartet', 3), leihAenderung: true },
    ],
  };
  // The owner has put 'ke-anna' second and 'ke-kim' third. So 'ke-kim' moves from 2 to 3 but keeps
  // its note, and 'ke-wartet', which the owner hasn't got, moves from 3 to 4 behind the last
  // delivered one. 'ke-1' is equal on both sides and isn't written.
  const komponenteneintraege = [eintrag('ke-1', 1), eintrag('ke-anna', 2), eintrag('ke-kim', 3)];
  expect(unterschied({ komponenten: [motor], komponenteneintraege }, hier).schreiben).toEqual([
    eintrag('ke-anna', 2),
    { ...eintrag('ke-kim', 3, { notiz: 'rostig' }), leihAenderung: true },
    { ...eintrag('ke-wartet', 3), leihAenderung: true, nr: 4 },
  ]);
});

test('entries that the borrower’s devices have numbered by time stay as they are', () => {
  const komponenteneintraege = [eintrag('ke-1', 1), eintrag('ke-anna', 3)];
  const hier = {
    komponenten: [{ ...motor, ...VOM_BESITZER }],
    komponenteneintraege: [eintrag('ke-1', 1), eintrag('ke-kim', 2), eintrag('ke-anna', 3)],
  };
  // The owner lacks 'ke-kim' and counts without a gap: 'ke-anna' is his number 2, but 3 here.
  // Taking his number over would give two entries the number 2.
  const beiAnna = komponenteneintraege.map((stand, i) => ({ ...stand, nr: i + 1 }));
  const geliefert = { komponenten: [motor], komponenteneintraege: beiAnna };
  expect(unterschied(geliefert, hier).schreiben).toEqual([]);
});

test('nothing of the borrower’s own is written over, wherever it has the same identifier', () => {
  // 'k-1' belongs to another vehicle here and fails the comparison in `hauptsaetze`. 'k-neu' is on
  // the borrowed vehicle and passes that comparison, so it takes more than the vehicle to tell
  // that it is the borrower's own. 'ke-9' already hangs on another part, and 'ke-1' has no place
  // once 'k-1' is refused.
  const hier = {
    komponenten: [
      { ...motor, fahrzeugId: 'fz-eigenes' },
      { id: 'k-neu', fahrzeugId: 'fz-leihe', parentId: null, bleibt: true },
    ],
    komponenteneintraege: [{ ...eintrag('ke-9', 1), komponenteId: 'k-anderes' }],
  };
  const geliefert = {
    komponenten: [motor, { id: 'k-neu', parentId: null }, { id: 'k-2', parentId: null }],
    komponenteneintraege: [eintrag('ke-1', 1), { ...eintrag('ke-9', 1), komponenteId: 'k-2' }],
  };
  expect(unterschied(geliefert, hier)).toEqual({
    schreiben: [{ id: 'k-2', parentId: null, ...VOM_BESITZER }],
    loeschen: [],
  });
});

test('what the owner has removed goes with its entries, but not under a part of the borrower', () => {
  const von = (id: string, parentId: string | null) => ({
    ...motor,
    ...VOM_BESITZER,
    id,
    parentId,
  });
  const hier = {
    komponenten: [
      ...[von('k-1', null), von('k-2', null), von('k-3', 'k-2')],
      { id: 'k-kim', fahrzeugId: 'fz-leihe', parentId: 'k-3' },
    ],
    komponenteneintraege: [eintrag('ke-1', 1)],
  };
  // An empty delivery means that the owner has none of these any more. 'k-kim' is the borrower's
  // and hangs on 'k-3', which hangs on 'k-2', so both of them stay; nothing of his is below 'k-1',
  // which goes with its entry.
  expect(unterschied({}, hier).loeschen).toEqual(['k-1', 'ke-1']);
});

test('a counter stays while it has readings that the owner has not got', () => {
  const stand = (id: string, zaehlerId: string, mehr: object) => ({
    id,
    zaehlerId,
    nr: 1,
    ...mehr,
  });
  // Only 'zs-1' has neither mark, so it is still to reach the owner and keeps 'z-1' here. A
  // reading that came from him, or one that was not accepted, holds no counter back.
  const hier = {
    zaehler: ['z-1', 'z-2', 'z-3'].map((id) => ({ id, art: 'stunden', ...VOM_BESITZER })),
    zaehlerstaende: [
      stand('zs-1', 'z-1', {}),
      stand('zs-2', 'z-2', { vomBesitzer: 'fg-1' }),
      stand('zs-3', 'z-3', { nichtAngenommen: true }),
    ],
  };
  expect(unterschied({}, hier).loeschen).toEqual(['z-2', 'z-3', 'zs-2', 'zs-3']);
});

test('a part that hangs on itself, or an entry without values, is left out', () => {
  // 'k-a' and 'k-b' are each other's parent, so the walk in `amFahrzeug`, which starts at parts
  // without one, never gets to them and can't run in circles.
  const komponenten = [motor, { id: 'k-a', parentId: 'k-b' }, { id: 'k-b', parentId: 'k-a' }];
  const komponenteneintraege = [{ ...eintrag('ke-1', 1), werte: null }];
  const { schreiben } = unterschied({ komponenten, komponenteneintraege });
  expect(schreiben.map(({ id }) => id)).toEqual(['k-1']);
});
