/*
 * Runs the seeded walk through the data door without a browser and expects no faults, but also
 * that enough operations succeeded at least once. Another test compares the histories of two walks
 * with one seed, for a fault can be pursued only if its walk can be repeated. The last test puts a
 * fault into one operation and expects the walk to name it.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Daten } from '../../src/daten.ts';
import { alleNacheinander } from '../../src/kern/daten/nacheinander.ts';
import { neuerVerlaufEintrag } from '../../src/kern/regeln/verlauf.ts';
import { saaten } from './eingaben.ts';
import { HANDGRIFFE } from './handgriffe.ts';
import { tuergang } from './tuergang.ts';

test.each(saaten())('two rough users at the data door break nothing (seed %i)', async (saat) => {
  const { maengel, gelungen } = await tuergang(saat, 2000);
  expect(maengel).toEqual([]);
  // A walk that is refused everywhere would prove nothing.
  expect(gelungen.size / new Set(HANDGRIFFE.map(([name]) => name)).size).toBeGreaterThan(0.85);
});

test('a seed gives the same walk every time', async () => {
  const ende = async () => (await tuergang(2, 100)).tuer.speicher.alle('verlaeufe');
  expect(await ende()).toEqual(await ende());
});

const nichts = async () => {};
/**
 * Writes a history entry with a chosen number past the operations. As creating the animal has
 * already written number 1, another 1 makes a duplicate and a 3 leaves a gap.
 */
const eintrag = (tuer: Daten, id: string, nr: number) =>
  tuer.speicher.speichern('verlaeufe', neuerVerlaufEintrag('tier', id, nr, {}, null, ''));
const tier = (tuer: Daten, werte = {}) => tuer.mitVerlaufAnlegen('tiere', 'tier', 'ti', werte);

// The first item is a part of the message to be found, the second brings the fault about. The
// doubled queue swallows its own failure, so it shows through the notes of Schlangen alone. The
// two orders show when the walk has also taken these queues the other way round.
test.each<[string, (tuer: Daten) => Promise<unknown>]>([
  ['rejects: TypeError', () => Promise.reject(new TypeError())],
  ['queue taken twice', () => alleNacheinander(['a', 'a'], nichts).catch(nichts)],
  ['queues in two orders', () => alleNacheinander(['kosten', 'komponenten'], nichts)],
  ['numbers 1,1', async (tuer) => eintrag(tuer, (await tier(tuer)).id, 1)],
  ['numbers 1,3', async (tuer) => eintrag(tuer, (await tier(tuer)).id, 3)],
  ['no history: tiere', (tuer) => tuer.speicher.speichern('tiere', { id: 'ti', erstelltAm: '' })],
  ['points at nothing', (tuer) => tier(tuer, { ortId: `or-${crypto.randomUUID()}` })],
  ['restored differently', (tuer) => tier(tuer, { gewicht: Number.NaN })],
])('the walk notices a planted fault: %s', async (mangel, fehler) => {
  // The fault strikes when the walk draws this operation, so seed 1 has to draw it within its 100
  // steps.
  const attrappe = vi.spyOn(Daten.prototype, 'ereignisSchnell');
  onTestFinished(() => attrappe.mockRestore());
  attrappe.mockImplementation(async function (this: Daten) {
    await this.komponenteLoeschen('');
    await fehler(this);
    return { ok: false, fehler: {} };
  });
  expect((await tuergang(1, 100)).maengel.join()).toContain(mangel);
});
