/*
 * Pins down when a trip still counts as under way once its planned end has passed, and how trips
 * that share one vehicle affect each other. Taps of event kinds go in through `tipp` or
 * `ereignisSchnell`, the clock moves to `DANACH` where lateness matters, and `stand` reads the
 * outcome back. What was tapped decides the result, not the plan alone.
 */
import { expect, test } from 'vitest';
import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { unterwegs, vorhanden } from './beispiele/logbuch.ts';

const DANACH = '2026-06-18T02:10';

/**
 * Reads the trip twice, singly and out of the list, and fails if the two disagree on `status` or
 * `unterwegs`. So each call also checks that both ways of reading follow the same rule.
 */
async function stand({ tuer, id }: Awaited<ReturnType<typeof unterwegs>>) {
  const a = vorhanden(await tuer.aktivitaetLaden(id));
  const inDerListe = (await tuer.aktivitaetenListe()).find(({ objekt }) => objekt.id === id);
  expect(inDerListe).toMatchObject({ status: a.status, unterwegs: a.unterwegs });
  return [a.status, dauertAn(a, tuer.heute())];
}

test.each([
  ['auto', ['Abfahrt'], true],
  ['auto', ['Abfahrt', 'Ankunft'], false],
  ['auto', ['Notiz'], false],
  ['segelboot-monohull', ['Ablegen', 'Anker werfen'], true],
  ['segelboot-monohull', ['Ablegen', 'Anlegen'], false],
  ['flugzeug', ['Abfahrt'], true],
  ['flugzeug', ['Abfahrt', 'Ankunft'], false],
])('two days after the end of its plan, %s with %j: the trip is on: %s', async (art, tipps, an) => {
  const reise = await unterwegs({ fahrzeugArt: art });
  // The boat rows tap these names, so the kinds have to exist before the loop. Dropping an anchor
  // leaves the boat trip on, while `Anlegen` ends it.
  await reise.tuer.ereignisartenSichern([
    { bezeichnung: 'Ablegen' },
    { bezeichnung: 'Anlegen' },
    { bezeichnung: 'Anker werfen' },
  ]);
  for (const name of tipps) gelungen(await reise.tipp(name));
  reise.uhr.stellen(DANACH);
  expect(await stand(reise)).toEqual([an ? 'laeuft' : 'vorbei', an]);
});

test('two trips of an aircraft on one day have each its own departures and landings', async () => {
  const reise = await unterwegs({ fahrzeugArt: 'flugzeug' });
  const { tuer, id, fahrzeugId } = reise;
  const zweite = await laufendeReise(tuer, { fahrzeugId, vonDatum: '2026-06-15' });
  const letzte = async () => [
    (await tuer.letzterFlugeintrag(id))?.id,
    (await tuer.letzterFlugeintrag(zweite.id))?.id,
  ];
  gelungen(await reise.tipp('Abfahrt'));
  const landung = gelungen(await reise.tipp('Ankunft'));
  // The landing belongs to the first trip only, although the second has the same aircraft and
  // date, hence `undefined`.
  expect(await letzte()).toEqual([landung.id, undefined]);
  const abflug = gelungen(await tuer.ereignisSchnell(zweite.id, 'Abfahrt'));
  expect(await letzte()).toEqual([landung.id, abflug.id]);
});

test('a trip whose arrival was forgotten ends where its vehicle arrives on another one', async () => {
  const reise = await unterwegs();
  const { tuer, uhr, fahrzeugId } = reise;
  gelungen(await reise.tipp('Abfahrt'));
  uhr.stellen(DANACH);
  const naechste = await laufendeReise(tuer, { fahrzeugId, vonDatum: '2026-06-18' });
  // A later trip with the same vehicle does not end the open one by merely existing. Only the
  // arrival tapped on it below does.
  expect(await stand(reise)).toEqual(['laeuft', true]);
  gelungen(await tuer.ereignisSchnell(naechste.id, 'Ankunft'));
  expect(await stand(reise)).toEqual(['vorbei', false]);
});
