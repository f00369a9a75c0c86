/*
 * Replaces a yearly post by a dearer one in three cases and checks the end that the old post gets,
 * in the answer as well as in what is loaded afterwards.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, neueTuer } from '../../anwendung/beispiele/tuer.ts';

test.each([
  ['in use until now', null, '2026-02-28'],
  ['ended long ago', '2023-12-31', '2023-12-31'],
  ['planned to end later', '2026-12-31', '2026-02-28'],
])('a post %s ends at the earlier of its own end and the new beginning', async (_, bis, ende) => {
  const tuer = neueTuer();
  const { fahrzeugId } = await laufendeReise(tuer);
  const platz = { gruppe: 'fix', rhythmus: 'jaehrlich', bezeichnung: 'Liegeplatz', betrag: 1200 };
  const werte = { ...platz, datum: '2022-03-01' };
  const { id } = gelungen(await tuer.kostenAnlegen(fahrzeugId, { ...werte, bis }));
  // A beginning on 2026-03-15 makes 2026-02-28 the latest end; an own end of 2023-12-31 is earlier
  // and stays.
  const neu = await tuer.kostenAbloesen(id, { ...werte, betrag: 1500, bis: null }, '2026-03-15');
  expect(neu).toMatchObject({ ok: true, bis: ende });
  expect((await tuer.kostenLaden(id))?.aktuell.werte['bis']).toBe(ende);
});
