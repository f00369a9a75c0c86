/*
 * Opens the same database twice and checks that one connection reads what either of them last
 * committed. The steps build on each other, so their order matters.
 */
import { expect, test } from 'vitest';
import { datenbankName, geoeffnet } from '../beispiele/umgebung.ts';

test('the runs in memory follow every write of every window, and none that failed', async () => {
  const name = datenbankName();
  const [hier, dort] = [await geoeffnet(name), await geoeffnet(name)];
  const dokument = (nr: number) => ({ id: 'motorlaeufe', nr });
  // A function cannot be cloned, so the second put throws and the whole transaction is rolled
  // back, including number 9.
  const scheitern = () =>
    expect(
      hier.mehrereSpeichern([
        { tabelle: 'einstellungen', objekt: dokument(9) },
        { tabelle: 'einstellungen', objekt: { id: 'unspeicherbar', wert: () => {} } },
      ]),
    ).rejects.toThrow();
  // Each step comes with the number that must be readable after it; undefined means that the
  // document is gone.
  const schritte: [() => Promise<void>, number | undefined][] = [
    [() => hier.speichern('einstellungen', dokument(1)), 1],
    [() => dort.speichern('einstellungen', dokument(2)), 2],
    [scheitern, 2],
    [() => dort.mehrereLoeschen([{ tabelle: 'einstellungen', id: 'motorlaeufe' }]), undefined],
    [() => dort.ersetzenAlles({ einstellungen: [dokument(3)] }), 3],
    [() => dort.ersetzenAlles({ einstellungen: [dokument(4)] }), 4],
  ];
  for (const [schritt, nr] of schritte) {
    await schritt();
    expect((await hier.holen('einstellungen', 'motorlaeufe'))?.['nr']).toBe(nr);
  }
});
