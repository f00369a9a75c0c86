/*
 * One connection writes and another to the same database reads, so the reader must not rely on
 * anything it remembers itself.
 */
import { expect, test } from 'vitest';
import { datenbankName, geoeffnet } from '../beispiele/umgebung.ts';

/**
 * The value equals the number unless given, so it tells which reading was found.
 */
const stand = (nr: number, zaehlerId = 'za-1', wert = nr) => ({
  id: `zs-${nr}`,
  zaehlerId,
  nr,
  wert,
  datum: '2026-06-15',
  notiz: null,
  erstelltAm: '',
});

test('the newest reading follows every write of every window, and stays out of backups', async () => {
  const name = datenbankName();
  const [hier, dort] = [await geoeffnet(name), await geoeffnet(name)];
  const schreiben = (...staende: ReturnType<typeof stand>[]) =>
    dort.mehrereSpeichern(staende.map((objekt) => ({ tabelle: 'zaehlerstaende', objekt })));
  // Each pair holds a write and the value that za-1 must show after it, and the steps build on one
  // another. Moving zs-5 to za-2 leaves 4 as the newest; zs-6, written twice in one batch, ends at
  // za-2, so 4 stays.
  const schritte: [() => Promise<void>, number | undefined][] = [
    [() => schreiben(), undefined],
    [() => schreiben(stand(2)), 2],
    [() => schreiben(stand(3)), 3],
    [() => schreiben(stand(1)), 3],
    [() => schreiben(stand(5), stand(4)), 5],
    [() => schreiben({ ...stand(5), id: 'zs-40', wert: 40 }), 40],
    [() => dort.mehrereLoeschen([{ tabelle: 'zaehlerstaende', id: 'zs-40' }]), 5],
    [() => schreiben(stand(5, 'za-1', 50)), 50],
    [() => schreiben(stand(5, 'za-2')), 4],
    [() => schreiben(stand(6), stand(6, 'za-2')), 4],
    [() => dort.mehrereLoeschen([{ tabelle: 'zaehlerstaende', id: 'zs-4' }]), 3],
    [() => dort.ersetzenAlles({ zaehlerstaende: [stand(1)] }), 1],
  ];
  for (const [schritt, wert] of schritte) {
    await schritt();
    expect((await hier.neuesterStand('za-1'))?.wert).toBe(wert);
  }
  expect((await hier.alleTabellen()).einstellungen).toEqual([]);
});
