/*
 * Checks that short lists drawn from large or numerous records follow writes made elsewhere, and
 * that a new start takes them from the copy on the device. Stores opened under the same name share
 * the data but each has its own memory, so reading through one after writing through another shows
 * whether the change got across.
 */
import { expect, test, vi } from 'vitest';
import type { Reisecheck } from '../../../checks/regeln/saetze.ts';
import { geoeffnet } from '../beispiele/umgebung.ts';
import { ABSCHRIFT } from './marken.ts';
import { schreibeintrag } from './speicher.ts';

const check = (id: string, stand: string) => ({ id, stand, ergebnis: 'x'.repeat(60_000) });
const auszug = ({ id, stand }: Reisecheck) => ({ id, stand });

test('large records are read for their list once, and then only those that were written', async () => {
  const hier = await geoeffnet();
  const dort = await geoeffnet(hier.name);
  const liste = async (speicher: typeof hier) =>
    (await speicher.auszuege('reisechecks', 'probe', auszug)).map(({ id, stand }) => id + stand);
  const schreiben = (speicher: typeof hier, ...saetze: object[]) =>
    speicher.mehrereSpeichern(
      saetze.map((objekt) => ({ tabelle: 'reisechecks', objekt }) as never),
    );
  await schreiben(hier, check('a', '1'), check('b', '1'));
  expect(await liste(dort)).toEqual(['a1', 'b1']);
  // The list can be back before its copy is stored, and the start further down relies on that
  // copy, so wait for it.
  await expect.poll(() => dort.anzahl('einstellungen', 'id', ABSCHRIFT)).toBe(1);

  await schreiben(hier, check('b', '2'), check('c', '1'));
  await hier.mehrereLoeschen([{ tabelle: 'reisechecks', id: 'a' }]);
  // Nothing of a1 and b1 may come back: a was deleted and b written anew.
  expect(await liste(dort)).toEqual(['b2', 'c1']);
  const gestartet = await geoeffnet(hier.name);
  // Spied on only after opening, so that just the readings for the list count.
  const alle = vi.spyOn(gestartet, 'alle');
  expect(await liste(gestartet)).toEqual(['b2', 'c1']);
  expect(alle).not.toHaveBeenCalled();

  // Replacing everything must outdate both what this window holds in memory and the copy that the
  // next start finds.
  await hier.ersetzenAlles({ reisechecks: [check('z', '9')] as never });
  expect(await liste(hier)).toEqual(['z9']);
  expect(await liste(await geoeffnet(hier.name))).toEqual(['z9']);
});

test('ten years of ended watches are not read to find the one that runs', async () => {
  const hier = await geoeffnet();
  const dort = await geoeffnet(hier.name);
  const laufende = async (speicher: typeof hier) => {
    // A null leaves the record out, so ended watches take no room in the list.
    const wachen = speicher.auszuege('einstellungen', 'probe', (wache) =>
      Reflect.get(wache, 'an') ? wache : null,
    );
    return (await wachen).map(({ id }) => id);
  };
  const wache = (nr: number, an: boolean) =>
    schreibeintrag('einstellungen', { id: `wache-ak-${nr}`, an } as never);
  await hier.mehrereSpeichern([wache(1, false), wache(2, true)]);
  expect(await laufende(dort)).toEqual(['wache-ak-2']);
  await dort.mehrereSpeichern([wache(2, false), wache(3, true)]);
  expect(await laufende(hier)).toEqual(['wache-ak-3']);
  await expect.poll(() => dort.anzahl('einstellungen', 'id', ABSCHRIFT)).toBe(1);

  const gestartet = await geoeffnet(hier.name);
  // Lists from this store look only at identifiers with a certain beginning, hence another method
  // than above.
  const alle = vi.spyOn(gestartet, 'woBeginnt');
  expect(await laufende(gestartet)).toEqual(['wache-ak-3']);
  expect(alle).not.toHaveBeenCalled();
  // On a full device no mark tells of it.
  gestartet.nachholen([wache(4, true)]);
  expect(await laufende(gestartet)).toEqual(['wache-ak-3', 'wache-ak-4']);
});
