/*
 * Checks that what the store of the device keeps ready, in memory or on the device, never differs
 * from what a plain read would give. That covers the current states, the copies of long lists and
 * the digests of activities. `tuerUeber` and `tuerImAnderenFenster` give two windows over the same
 * data, and opening the same name again with `geoeffnet` plays a new start that holds nothing in
 * memory. Most tests first read, so that something is held, then write from elsewhere and read
 * again.
 */
import { expect, test, vi } from 'vitest';
import type { Daten } from '../../../daten.ts';
import { wuerfel } from '../../regeln/beispiele/wuerfel.ts';
import type { Satz } from '../../regeln/saetze.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { nachName, neuerVerlaufEintrag, neuesteStaende } from '../../regeln/verlauf.ts';
import { geoeffnet, tuerImAnderenFenster, tuerUeber } from '../beispiele/umgebung.ts';
import { nacheinander } from '../nacheinander.ts';
import { type IdbSpeicher, type Speicher, schreibeintrag } from './index.ts';
import { ABSCHRIFT } from './marken.ts';

const satz = (tabelle: Tabelle, objekt: Satz & Record<string, unknown>) =>
  schreibeintrag(tabelle, objekt);

/**
 * A place needs its record and an entry in its history. The number goes into the name, as in 'or-7
 * 2', so a state shows which write it comes from.
 */
const ort = (id: string, nr: number) => [
  satz('orte', { id }),
  satz('verlaeufe', {
    ...neuerVerlaufEintrag('ort', id, nr, { bezeichnung: `${id} ${nr}` }, null, ''),
  }),
];
const orte = (length: number, nr: number) =>
  Array.from({ length }, (_, i) => ort(`or-${i}`, nr)).flat();

/**
 * The yardstick: computes the states afresh from two whole reads, without using the held ones.
 */
async function schlichtGelesen({ speicher }: Daten) {
  const [orte, verlaeufe] = await Promise.all([speicher.alle('orte'), speicher.alle('verlaeufe')]);
  return neuesteStaende(orte, verlaeufe, 'ort')
    .map(({ objekt, aktuell }) => ({ objekt, aktuell }))
    .sort(nachName);
}

test.each([1, 2])(
  'the states in memory are those of the store, whatever two windows write (seed %i)',
  async (saat) => {
    const hier = await tuerUeber();
    const fenster = [hier.tuer, await tuerImAnderenFenster(hier)];
    const { zahl, eines } = wuerfel(saat);
    // Shared by both windows, so no two of the writes carry the same number.
    let nr = 0;
    // Few identifiers, so that the writes often hit the same places.
    const id = () => `or-${zahl(12)}`;
    const eintrag = (ortId = id()) =>
      satz('verlaeufe', {
        ...neuerVerlaufEintrag('ort', ortId, ++nr, { bezeichnung: `Ort ${zahl(5)}` }, null, ''),
      });
    const schritte: ((speicher: Speicher) => Promise<unknown>)[] = [
      (s) => s.mehrereSpeichern([satz('orte', { id: id(), nr: ++nr }), eintrag()]),
      (s) => s.mehrereSpeichern([satz('orte', { id: id(), nr: ++nr })]),
      (s) => s.mehrereSpeichern([eintrag()]),
      (s) => s.mehrereLoeschen([{ tabelle: 'orte', id: id() }]),
      async (s) => {
        // Other writes may come between this read and the deletion, and an empty result makes an
        // empty batch.
        const eintraege = await s.wo('verlaeufe', 'objektId', id());
        await s.mehrereLoeschen(eintraege.map((e) => ({ tabelle: 'verlaeufe', id: e.id })));
      },
    ];
    for (let schritt = 0; schritt < 90; schritt++) {
      // Now and then more writes than the marks remember.
      const anzahl = schritt === 45 ? 50 : 1 + zahl(3);
      // The states are also read while the writes run, and that result is dropped. It is there so
      // that a list caught halfway would be held, and then show up in the comparison below.
      await Promise.all([
        ...Array.from({ length: anzahl }, () => eines(schritte)(eines(fenster).speicher)),
        eines(fenster).staende('orte', 'ort'),
      ]);
      expect(await eines(fenster).staende('orte', 'ort')).toEqual(await schlichtGelesen(hier.tuer));
    }
  },
);

test('a start takes a long list from its copy, and adds what was written since', async () => {
  const { tuer } = await tuerUeber();
  const speicher = tuer.speicher as IdbSpeicher;
  const abschriften = () => speicher.anzahl('einstellungen', 'id', ABSCHRIFT);
  await speicher.mehrereSpeichern(orte(250, 1));
  await speicher.staende('ort');
  // The copy is written some time after the states were returned, so the test has to wait for it.
  await expect.poll(abschriften).toBe(1);
  // One place renewed, one added and one deleted: the three kinds of change that the copy does not
  // know of.
  await speicher.mehrereSpeichern([...ort('or-7', 2), ...ort('or-neu', 1)]);
  await speicher.mehrereLoeschen([{ tabelle: 'orte', id: 'or-8' }]);

  const gestartet = await geoeffnet(speicher.name);
  const alle = vi.spyOn(gestartet, 'alle');
  expect(await gestartet.staende('ort')).toEqual(await schlichtGelesen(tuer));
  // Reading a whole store would mean that the copy was not used. The comparison above reads
  // through the other store and does not disturb this count.
  expect(alle).not.toHaveBeenCalled();

  // A write too large for the marks to name.
  await speicher.mehrereSpeichern(orte(150, 3));
  // Only the result is checked here, for a full read is allowed when the marks cannot tell what
  // has changed.
  expect(await (await geoeffnet(speicher.name)).staende('ort')).toEqual(
    await schlichtGelesen(tuer),
  );
});

test('no copy of a list is written after its data was deleted', async ({ onTestFinished }) => {
  const { speicher } = (await tuerUeber()).tuer;
  await speicher.mehrereSpeichern(orte(250, 1));
  // Holds back the delayed writing of the copy until the data is gone. Only `setTimeout` is
  // replaced, so the database itself goes on working.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await speicher.staende('ort');
  await speicher.allesLoeschen();
  vi.runAllTimers();
  expect(await speicher.anzahl('einstellungen', 'id', ABSCHRIFT)).toBe(0);
});

test('a restore in another window is seen, and brings no marks along', async () => {
  const hier = await tuerUeber();
  const dort = await tuerImAnderenFenster(hier);
  const namen = async () =>
    (await hier.tuer.staende('orte', 'ort')).map(({ aktuell }) => aktuell.werte['bezeichnung']);
  // This read makes the window hold an empty list, which the restore must then displace.
  expect(await namen()).toEqual([]);
  await dort.mitVerlaufAnlegen('orte', 'ort', 'or', { bezeichnung: 'Kiel' });
  const gesichert = await dort.speicher.alleTabellen();
  // The writes have left marks among the settings, but neither the backup nor a plain read shows
  // them.
  expect(gesichert.einstellungen).toEqual([]);
  expect(await dort.speicher.alle('einstellungen')).toEqual([]);
  await dort.speicher.allesLoeschen();
  await dort.speicher.ersetzenAlles(gesichert);
  expect(await namen()).toEqual(['Kiel']);
  await dort.speicher.allesLoeschen();
  expect(await namen()).toEqual([]);
});

test('a caller cannot change the states, and one write renews one object', async () => {
  const { tuer } = await tuerUeber();
  await tuer.mitVerlaufAnlegen('orte', 'ort', 'or', { bezeichnung: 'Kiel' });
  const kiel = (await tuer.staende('orte', 'ort')).pop();
  // If there were no state, the assignment would go to the fresh object and not throw, so the test
  // would fail rather than pass for nothing.
  expect(() => Object.assign(kiel?.aktuell.werte ?? {}, { bezeichnung: 'Rom' })).toThrow();
  await tuer.mitVerlaufAnlegen('orte', 'ort', 'or', { bezeichnung: 'Laboe' });
  // 'Kiel' sorts before 'Laboe' and must be the very same object as before, not an equal one.
  expect((await tuer.staende('orte', 'ort'))[0]).toBe(kiel);
});

test.each([
  ['few', []],
  ['many', ['ak-3', 'ak-4']],
])(
  'of %s digests each outlives a start, and falls with a write to its own activity alone',
  async (_, weitere) => {
    const { tuer, name } = await tuerUeber();
    const { speicher } = tuer;
    const ableiten = vi.fn((ids: readonly string[]) =>
      Promise.all(ids.map((id) => speicher.anzahl('ereignisse', 'aktivitaetId', id))),
    );
    const gerechnet = async (in_: Speicher = speicher) => {
      ableiten.mockClear();
      await in_.abgeleitet('zahl', ['ak-1', 'ak-2', ...weitere], ableiten);
      // Each call holds its arguments, and the one argument is a list, so two levels are taken
      // off: [[['ak-1', 'ak-2']]] becomes ['ak-1', 'ak-2'].
      return ableiten.mock.calls.flat(2);
    };
    // Writes through a store of its own, then asks a new start and the window that was open all
    // along. Both must compute the same digests again, and no others.
    const nach = async (...eintraege: ReturnType<typeof satz>[]) => {
      await (await geoeffnet(name)).mehrereSpeichern(eintraege);
      const nachStart = await gerechnet(await geoeffnet(name));
      expect(await gerechnet()).toEqual(nachStart);
      return nachStart;
    };
    expect(await gerechnet()).toEqual(['ak-1', 'ak-2', ...weitere]);
    expect(await nach(satz('orte', { id: 'or-1' }))).toEqual([]);
    expect(await nach(satz('ereignisse', { id: 'er-1', aktivitaetId: 'ak-1' }))).toEqual(['ak-1']);
    // The correction names only the event, so the store has to find out by itself that 'er-1'
    // belongs to 'ak-1'.
    const korrektur = neuerVerlaufEintrag('ereignis', 'er-1', 2, {}, null, '');
    expect(await nach(satz('verlaeufe', { ...korrektur }))).toEqual(['ak-1']);
    const tag = { id: 'ta-1', aktivitaetId: 'ak-2' };
    expect(await nach(satz('tagesabschnitte', tag))).toEqual(['ak-2']);
    // The new record names only 'ak-2', yet the activity that the event has left must lose its
    // digest too.
    const verschoben = satz('ereignisse', { id: 'er-1', aktivitaetId: 'ak-2' });
    expect(await nach(verschoben)).toEqual(['ak-1', 'ak-2']);
  },
);

test('a digest that a write overtook while it was computed is not kept', async () => {
  const { tuer, name } = await tuerUeber();
  const { speicher } = tuer;
  await speicher.abgeleitet('zahl', ['ak-1'], async () => {
    // The write falls in the middle of the computing, so 'alt' is out of date before it is
    // returned.
    await speicher.mehrereSpeichern([satz('ereignisse', { id: 'er-1', aktivitaetId: 'ak-1' })]);
    return ['alt'];
  });
  // The new start would find a wrongly kept digest on the device, the old window in its memory.
  for (const leser of [await geoeffnet(name), speicher]) {
    const gelesen = await leser.abgeleitet('zahl', ['ak-1'], async () => ['neu']);
    expect([...gelesen.values()]).toEqual(['neu']);
  }
});

test('who asks for the same digests at once shares their making, and a write costs only its own', async () => {
  const { speicher } = (await tuerUeber()).tuer;
  const gerechnet: string[] = [];
  const ereignis = satz('ereignisse', { id: 'er-1', aktivitaetId: 'ak-1' });
  const lesen = (...ids: string[]) =>
    speicher.abgeleitet('art', ids, async (fehlende) => {
      gerechnet.push(...fehlende);
      // Once the third digest is under way, an event of 'ak-1' is written, while the others are
      // still waiting for their results.
      if (gerechnet.length === 3) await speicher.mehrereSpeichern([ereignis]);
      return fehlende.map((id) => `von ${id}`);
    });
  const alle = ['ak-1', 'ak-2', 'ak-3'];
  await Promise.all([lesen(...alle), lesen('ak-2'), lesen('ak-3', 'ak-2')]);
  // The three requests name six identifiers in all, but only three digests are made.
  expect(gerechnet).toEqual(alle);
  expect([...(await lesen(...alle))]).toEqual(alle.map((id) => [id, `von ${id}`]));
  // The write has cost 'ak-1' its digest; those of 'ak-2' and 'ak-3' are still used.
  expect(gerechnet).toEqual([...alle, 'ak-1']);
});

test('a full device still deletes, and every window sees each deletion', async ({
  onTestFinished,
}) => {
  const { tuer, name } = await tuerUeber();
  const anlegen = (bezeichnung: string) =>
    tuer.mitVerlaufAnlegen('orte', 'ort', 'or', { bezeichnung });
  const [kiel, laboe] = await Promise.all([anlegen('Kiel'), anlegen('Laboe'), anlegen('Marstal')]);
  const dort = await geoeffnet(name);
  expect(await dort.staende('ort')).toHaveLength(3);
  // Put on the prototype, this hits all the stores opened here. The other window must therefore
  // learn of a deletion without any `put` succeeding.
  const voll = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError');
  });
  onTestFinished(() => voll.mockRestore());
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'orte', id: kiel.id }]);
  expect(await dort.staende('ort')).toHaveLength(2);
  // A second deletion shows that the sign for other windows works more than once on a full device.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'orte', id: laboe.id }]);
  expect(await dort.staende('ort')).toHaveLength(1);
  await tuer.speicher.allesLoeschen();
  expect(await dort.staende('ort')).toEqual([]);
  expect(await (await geoeffnet(name)).alle('verlaeufe')).toEqual([]);
});

test('reads in one go miss no write that they could know of', async () => {
  const hier = await tuerUeber();
  const { speicher } = hier.tuer;
  const dort = await tuerImAnderenFenster(hier);
  const name = async () => (await speicher.staende('ort'))[0]?.aktuell.werte['bezeichnung'];
  await speicher.inEinemZug(async () => {
    await name();
    await speicher.mehrereSpeichern(ort('or-a', 1));
    expect(await name(), 'its own write').toBe('or-a 1');
    await dort.speicher.mehrereSpeichern(ort('or-a', 2));
    // Entering the queue makes the window look for foreign writes. A bare read at this point might
    // still give 'or-a 1'.
    expect(await nacheinander('probe', name), 'inside a queue').toBe('or-a 2');
    await dort.speicher.mehrereSpeichern(ort('or-a', 3));
    // A run started inside another one checks again at its own start.
    expect(await speicher.inEinemZug(name), 'the next page').toBe('or-a 3');
  });
  await dort.speicher.mehrereSpeichern(ort('or-a', 4));
  expect(await name(), 'afterwards').toBe('or-a 4');
});

test('a digest made in one go is never older than the mark that it is kept under', async () => {
  const { tuer, name } = await tuerUeber();
  const { speicher } = tuer;
  const dort = await geoeffnet(name);
  const ereignisse = () => speicher.gehalten('ereignisse', ['ak-1']);
  const zahl = () =>
    speicher.abgeleitet('zahl', ['ak-1'], async () => [(await ereignisse()).length]);
  await speicher.inEinemZug(async () => {
    // Holds the empty list of events, which the run would go on using without a further check.
    await ereignisse();
    await dort.mehrereSpeichern([satz('ereignisse', { id: 'er-1', aktivitaetId: 'ak-1' })]);
    await zahl();
  });
  // Had the digest been made from the held list, 0 would have been kept under the newer mark and
  // returned here.
  expect([...(await zahl()).values()]).toEqual([1]);
});
