import { expect, test } from 'vitest';
import { dauertAn } from '../../aktivitaeten/regeln/aktivitaeten/index.ts';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { unterwegs, vorhanden } from './beispiele/logbuch.ts';

const DANACH = '2026-06-18T02:10';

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
  await reise.tuer.ereignisartenSichern([
    { bezeichnung: 'Ablegen' },
    { bezeichnung: 'Anlegen' },
    { bezeichnung: 'Anker werfen' },
  ]);
  for (const name of tipps) gelungen(await reise.tipp(name));
  reise.uhr.stellen(DANACH);
  expect(await stand(reise)).toEqual([an ? 'laeuft' : 'vorbei', an]);
});

test('an aircraft has landed from its arrival to the next departure or the next day', async () => {
  const reise = await unterwegs({ fahrzeugArt: 'flugzeug' });
  const { tuer, uhr, id, fahrzeugId } = reise;
  const gelandet = () => tuer.heuteGelandet(id);
  expect(await gelandet()).toBe(false);
  gelungen(await reise.tipp('Abfahrt'));
  gelungen(await reise.tipp('Ankunft'));
  expect(await gelandet()).toBe(true);
  const danach = await laufendeReise(tuer, { fahrzeugId, vonDatum: '2026-06-15' });
  expect(await tuer.heuteGelandet(danach.id)).toBe(false);

  // Typed later, for a flight of the morning.
  gelungen(await reise.tipp('Abfahrt', { zeit: '09:00' }));
  expect(await gelandet()).toBe(true);
  gelungen(await reise.tipp('Abfahrt'));
  expect(await gelandet()).toBe(false);

  uhr.stellen('2026-06-16T00:20');
  const ankunft = gelungen(await reise.tipp('Ankunft')).id;
  expect(await gelandet()).toBe(true);
  gelungen(await reise.korrigieren(ankunft, { ausgeblendet: 'ja' }));
  expect(await gelandet()).toBe(false);
  gelungen(await reise.tipp('Ankunft'));
  uhr.stellen('2026-06-17T06:00');
  expect(await gelandet()).toBe(false);
});

test('a trip whose arrival was forgotten ends where its vehicle arrives on another one', async () => {
  const reise = await unterwegs();
  const { tuer, uhr, fahrzeugId } = reise;
  gelungen(await reise.tipp('Abfahrt'));
  uhr.stellen(DANACH);
  const naechste = await laufendeReise(tuer, { fahrzeugId, vonDatum: '2026-06-18' });
  expect(await stand(reise)).toEqual(['laeuft', true]);
  gelungen(await tuer.ereignisSchnell(naechste.id, 'Ankunft'));
  expect(await stand(reise)).toEqual(['vorbei', false]);
});
