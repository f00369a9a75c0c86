/*
 * Checks the records a window holds in memory against the store beneath them, with two connections
 * to one database standing for two windows. One test mixes random writes, deletions and held
 * reads, then compares `gehalten` with plain reads by `wo`. The other walks a fixed list of writes
 * and asks the first window after each what it now holds.
 */
import { expect, test } from 'vitest';
import { wuerfel } from '../../regeln/beispiele/wuerfel.ts';
import type { Tabelle } from '../../regeln/tabellen.ts';
import { datenbankName, geoeffnet } from '../beispiele/umgebung.ts';
import { type Speicher, schreibeintrag } from './index.ts';

test.each([
  ['komponenteneintraege', 'komponenteId'],
  ['verlaeufe', 'objektId'],
] as const)('held %s are those of the store, whatever two windows write', async (tabelle, feld) => {
  const name = datenbankName();
  const fenster = [await geoeffnet(name), await geoeffnet(name)];
  const { zahl, eines } = wuerfel(1);
  // The same key may be drawn twice. Its records must then come twice, since `gehalten` answers
  // key by key, as the plain reads below do.
  const schluessel = () => Array.from({ length: 3 }, () => `ko-${zahl(5)}`);
  let nr = 0;
  // A record that is written again may move to another key.
  const satz = () => ({ id: `en-${zahl(12)}`, [feld]: `ko-${zahl(5)}`, nr: ++nr });
  // Held reads are among the steps, so that readings begin while writes are under way and leave
  // something in memory that can go stale.
  const schritte: ((speicher: Speicher) => Promise<unknown>)[] = [
    (s) => s.mehrereSpeichern([schreibeintrag<Tabelle>(tabelle, satz())]),
    (s) => s.mehrereLoeschen([{ tabelle, id: satz().id }]),
    (s) => s.gehalten(tabelle, schluessel()),
  ];
  for (let schritt = 0; schritt < 80; schritt++) {
    // Now and then more writes than the marks remember.
    const anzahl = schritt === 40 ? 90 : 1 + zahl(4);
    await Promise.all(Array.from({ length: anzahl }, () => eines(schritte)(eines(fenster))));
    // The window that is asked is drawn anew and need not be the one that wrote.
    const [hier, gefragt] = [eines(fenster), schluessel()];
    const schlicht = await Promise.all(gefragt.map((wert) => hier.wo(tabelle, feld, wert)));
    expect(await hier.gehalten(tabelle, gefragt)).toEqual(schlicht.flat());
  }
});

test('the runs in memory follow every write of every window, and none that failed', async () => {
  const name = datenbankName();
  const [hier, dort] = [await geoeffnet(name), await geoeffnet(name)];
  const dokument = (nr: number) => ({ id: 'motorlaeufe', nr });
  // A function cannot be cloned into IndexedDB, so the second record makes the whole call fail.
  // The first, with 9, must then show up neither in the store nor in memory: the list below still
  // expects 2.
  const scheitern = () =>
    expect(
      hier.mehrereSpeichern([
        { tabelle: 'einstellungen', objekt: dokument(9) },
        { tabelle: 'einstellungen', objekt: { id: 'unspeicherbar', wert: () => {} } },
      ]),
    ).rejects.toThrow();
  const schritte: [() => Promise<void>, number | undefined][] = [
    [() => hier.speichern('einstellungen', dokument(1)), 1],
    [() => dort.speichern('einstellungen', dokument(2)), 2],
    [scheitern, 2],
    [() => dort.mehrereLoeschen([{ tabelle: 'einstellungen', id: 'motorlaeufe' }]), undefined],
    [() => dort.ersetzenAlles({ einstellungen: [dokument(3)] }), 3],
    [() => dort.ersetzenAlles({ einstellungen: [dokument(4)] }), 4],
  ];
  // One after the other, because each step builds on the last. The read after each step also
  // leaves `hier` holding a state that the next write makes obsolete.
  for (const [schritt, nr] of schritte) {
    await schritt();
    expect((await hier.gehalten('einstellungen', ['motorlaeufe']))[0]?.['nr']).toBe(nr);
  }
});
