/*
 * Runs the lending queries against a new store holding one car, whose lending is written straight
 * into its record, and checks the text form used to compare records.
 */
import { expect, test } from 'vitest';
import { angelegt, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Geliehen } from '../regeln/leihe.ts';
import { stabilJson } from '../regeln/stabilJson.ts';

const LAEUFT = { freigabeId: 'fg-1' };

// The fixed day is 2026-06-15: a start one day later already allows online checks, but no entries
// yet.
test.each<[string, Partial<Geliehen> | null, boolean, object]>([
  ['an own vehicle', null, false, { freigabeId: null }],
  ['co-use from today', { rechte: 'mitnutzen', ab: '2026-06-15' }, true, LAEUFT],
  ['co-use from tomorrow', { rechte: 'mitnutzen', ab: '2026-06-16' }, false, LAEUFT],
  ['unknown rights', { rechte: 'alles' }, false, LAEUFT],
  [
    'an ended lending',
    { rechte: 'mitnutzen', beendetAm: '2026-06-14' },
    false,
    { fehler: expect.stringContaining('ist zu Ende') },
  ],
])('entries for the owner and online checks of %s', async (_, leihe, schreibbar, weg) => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Golf');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (fahrzeug && leihe) {
    await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, geliehen: { ...LAEUFT, ...leihe } });
  }
  expect(await tuer.leihSchreibbar(id)).toBe(schreibbar);
  expect(await tuer.leihCheckWeg(id)).toEqual(weg);
  // An ended lending still counts here, since the list filters on the lending being present, not
  // on its running.
  expect(await tuer.leihFahrzeuge()).toHaveLength(leihe ? 1 : 0);
});

test('the stable text of a record has its fields in order, and an empty one as null', () => {
  // JSON.stringify alone would drop the undefined field and keep b before a.
  expect(stabilJson({ b: [undefined, { z: 1, a: 'ä' }], a: undefined })).toBe(
    '{"a":null,"b":[null,{"a":"ä","z":1}]}',
  );
});
