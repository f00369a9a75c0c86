/*
 * Follows records that wait for room on a full device: reads must show them, a reload must keep
 * them, and the next write that succeeds must store them. The device is made full by letting put
 * throw, so reading and clearing go on working.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { VerlaufEintrag } from '../../regeln/verlauf.ts';
import { geoeffnet } from '../beispiele/umgebung.ts';
import { type IdbSpeicher, type Schreibeintrag, schreibeintrag } from './index.ts';

const ART = { id: 'ea-1', erstelltAm: '2026-06-15T10:00:00.000Z' };
const EINTRAG = { id: 'vl-1', objektTyp: 'ereignisart', objektId: ART.id, nr: 1, werte: {} };
const BEIDE: Schreibeintrag[] = [
  schreibeintrag('ereignisarten', ART),
  schreibeintrag('verlaeufe', EINTRAG as unknown as VerlaufEintrag),
];

test('without room records are held for every read, and the first write that fits takes them along', async () => {
  const speicher = await geoeffnet();
  // Held before, so that they have to be noticed.
  expect(await alleLesungen(speicher)).toEqual([[], null, [], [], []]);
  const frei = vollesGeraet();
  await expect(speicher.mehrereSpeichern(BEIDE)).rejects.toThrow('Voll.');
  speicher.nachholen(BEIDE);
  expect(speicher.voll).toBe(true);
  const alle = [[ART], ART, [EINTRAG], [EINTRAG], [ART.id]];
  expect(await alleLesungen(speicher)).toEqual(alle);
  // Nothing of this is on the device, but the window loaded anew still holds it.
  expect(await speicher.anzahl('ereignisarten')).toBe(0);
  // Opening the same name again stands for the reload, as both find the waiting records in
  // sessionStorage under that name.
  const danach = await geoeffnet(speicher.name);
  expect(await alleLesungen(danach)).toEqual(alle);

  await expect(speicher.speichern('orte', { id: 'or-1' })).rejects.toThrow('Voll.');
  frei();
  await speicher.speichern('orte', { id: 'or-1' });
  expect(speicher.voll).toBe(false);
  expect(await alleLesungen(speicher)).toEqual(alle);
  expect(await alleLesungen(danach)).toEqual(alle);
  // Unlike the other reads, anzahl counts what is on the device: 0 before and 1 now, so the write
  // of or-1 took ART along.
  expect(await speicher.anzahl('ereignisarten')).toBe(1);
});

test('the newest version of a held record counts, and clearing everything drops it', async () => {
  const speicher = await geoeffnet();
  const frei = vollesGeraet();
  // Both have the id or-1, so the second takes the place of the first instead of joining it.
  for (const nr of [1, 2]) speicher.nachholen([schreibeintrag('orte', { id: 'or-1', nr })]);
  expect(await speicher.alle('orte')).toEqual([{ id: 'or-1', nr: 2 }]);
  await speicher.allesLoeschen();
  expect(await speicher.alle('orte')).toEqual([]);
  // A store opened anew would take up what sessionStorage still holds for this data, so clearing
  // must reach that copy as well.
  expect(await (await geoeffnet(speicher.name)).alle('orte')).toEqual([]);
  frei();
  await speicher.speichern('orte', { id: 'or-2' });
  expect(await speicher.alle('orte')).toEqual([{ id: 'or-2' }]);
});

test('held records whose data has been replaced hold up only one write', async () => {
  const speicher = await geoeffnet();
  speicher.nachholen([schreibeintrag('orte', { id: 'or-1', datenraumId: 'dr-weg' })]);
  const schreiben = () => speicher.speichern('orte', { id: 'or-2' });
  // The held or-1 goes along with this write and makes it fail. It is then given up, so the same
  // call succeeds the second time and stores or-2 alone.
  await expect(schreiben()).rejects.toThrow('gelöscht oder ersetzt');
  await schreiben();
  expect(await speicher.alle('orte')).toEqual([{ id: 'or-2' }]);
});

async function alleLesungen(speicher: IdbSpeicher) {
  // The expected arrays above rely on this order: whole table, one id, index, held records,
  // current states.
  return Promise.all([
    speicher.alle('ereignisarten'),
    speicher.holen('ereignisarten', ART.id),
    speicher.wo('verlaeufe', 'objektId', ART.id),
    speicher.gehalten('verlaeufe', [ART.id]),
    speicher.staende('ereignisart').then((staende) => staende.map(({ objekt }) => objekt.id)),
  ]);
}

/** Until the given function is called. */
function vollesGeraet(): () => void {
  // Replaced on the prototype, so it affects every connection of the page, also one opened later.
  const voll = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Voll.', 'QuotaExceededError');
  });
  const frei = () => voll.mockRestore();
  // Also restores put when a test fails before it calls frei, or the next test would start with a
  // full device.
  onTestFinished(frei);
  return frei;
}
