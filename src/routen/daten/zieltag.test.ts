/*
 * Plays short voyages through the data layer and checks which goal `zieltag` finds for the day.
 * Each case is a script of events parted by commas, which the test turns into stored events one
 * after the other. Only then does it read the day's basis and the vehicle's status, since both
 * depend on what was stored before.
 */
import { expect, test } from 'vitest';
import { gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import { tagOrte } from '../regeln/etappenbasis.ts';
import type { Position } from '../regeln/routen/index.ts';
import { zieltag } from '../regeln/unterwegs/zieltag.ts';
import { HAFEN, mitDemBoot, STEG } from './beispiele/fahrten.ts';

/**
 * Positions by name. Only the jetty and the harbour are also stored places; the others give an
 * event a position and nothing more.
 */
const WO = new Map<string, Position>([
  ['Steg', STEG],
  ['Hafen', HAFEN],
  ['Box', { ...HAFEN, breite: 54.105 }],
  ['Mole', { ...HAFEN, breite: 54.12 }],
  ['Bucht', { breite: 54.05, laenge: 10.1 }],
]);

interface Plan {
  /**
   * Left out, the trip keeps its own start and the day gets none; `null` empties the start of the
   * trip as well.
   */
  start?: 'Hafen' | null;
  mehrtaegig?: boolean;
}

/** From the jetty to the harbour, where the box lies in it and the pier 2 km outside; „?“ has no position. */
test.each<[string, string, string | null, Plan?]>([
  ['on its way out', 'ab Steg', 'Hafen'],
  ['after a stop on its way out', 'ab Steg, an Bucht, ab Bucht', 'Hafen'],
  ['at its goal', 'ab Steg, an Hafen', 'Hafen'],
  ['at another berth there', 'ab Steg, an Hafen, ab Hafen, an Box', 'Hafen'],
  ['on its way home', 'ab Steg, an Hafen, ab Hafen', null],
  ['home again', 'ab Steg, an Hafen, ab Hafen, an Steg', null],
  ['on its way home from a pier', 'ab Steg, an Mole in Hafen, ab Mole', null],
  ['on its way home, arrived without a position', 'ab Steg, an ? in Hafen, ab ?', null],
  ['on its way home, that being chosen', 'ab Steg, an Hafen, ab Hafen nach Steg', 'Steg'],
  ['on its way home, the goal being proposed', 'ab Steg, an Hafen, ab Hafen nach Hafen', null],
  ['out again', 'ab Steg, an Hafen, ab Hafen, an Steg, ab Steg nach Hafen', 'Hafen'],
  ['on a round trip', 'ab ?, an Hafen, ab Hafen', 'Hafen', { start: 'Hafen' }],
  ['on one without a start', 'ab Hafen, an Box, ab Box, an Bucht', 'Hafen', { start: null }],
  ['on a longer trip', 'ab Steg, an Hafen, ab Hafen', 'Hafen', { mehrtaegig: true }],
])('where a boat heads that is %s', async (_, fahrt, erwartet, { start, mehrtaegig } = {}) => {
  const f = await mitDemBoot(
    {},
    { ...(mehrtaegig && { bisDatum: '2026-06-03' }), ...(start === null && { startOrtId: '' }) },
  );
  const { tuer, uhr, id } = f;
  const orte = new Map([
    ['Steg', f.startOrtId],
    ['Hafen', f.zielOrtId],
  ]);
  await f.neuerTag({ startOrtId: orte.get(start ?? ''), zielOrtId: mehrtaegig && f.zielOrtId });
  await tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }, { bezeichnung: 'Anlegen' }]);
  for (const halt of fahrt.split(', ')) {
    // "ab Hafen nach Steg" gives `ab`, `Hafen`, `nach` and `Steg`; a plain "an Box" leaves `wie`
    // undefined and `dort` empty.
    const [was, hier = '', wie, dort = ''] = halt.split(' ');
    const [wo, ort] = [WO.get(hier), orte.get(dort) ?? ''];
    // An hour passes before each event, so that no two share a time and their order is clear.
    uhr.weiter({ stunden: 1 });
    const position = wo ? { ...wo, genauigkeit: 5 } : null;
    const name = was === 'ab' ? 'Ablegen' : 'Anlegen';
    const ereignisId = await idVon(tuer.ereignisSchnell(id, name, { position }));
    // "in" files the event as a visit to a stored place, whatever its own position says.
    if (wie === 'in') gelungen(await tuer.besuchAnlegen(id, { ereignisId, ortId: ort }));
    // "nach" records the goal chosen when casting off, as a second step on the event just stored.
    if (wie === 'nach') {
      const zielOrt = { id: ort, name: dort };
      gelungen(await tuer.ereignisAktionSpeichern(ereignisId, { zielOrt }));
    }
  }
  const [basis, status] = [await tuer.etappenBasis(id), await tuer.fahrzeugStatus(f.fahrzeugId)];
  const { wirksam, seit } = gelungen(status).stand;
  // The time since when counts only while the boat is under way; otherwise `zieltag` gets `null`.
  const tag = basis && zieltag(basis, tuer.heute(), wirksam === 'in-fahrt' ? seit : null);
  expect((tag && tagOrte(basis, tag).ziel?.name) ?? null).toBe(erwartet);
});
