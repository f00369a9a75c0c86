/*
 * Checks through `tuer` how suggested kinds are taken over, how a hidden kind behaves and who gets
 * a default assignment. Each test opens its own `tuer` and so starts without kinds, and the order
 * of the tests does not matter.
 */
import { expect, test } from 'vitest';
import { idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';

test.each([
  ['segelboot-katamaran', ['Ausfahrt', 'Segeln', 'Törn', 'Urlaub']],
  ['motorboot', ['Ausfahrt', 'Törn', 'Urlaub', 'Wasserski']],
  ['auto', ['Ausfahrt', 'Rallye', 'Urlaub']],
])('the suggestions for a %s, taken over by two windows at once', async (fahrzeugart, namen) => {
  const tuer = neueTuer();
  // Both calls can find the same kinds missing; without the check inside the queue of
  // aktivitaetsartAnlegen a name could come twice.
  await Promise.all([
    tuer.aktivitaetsartenAusVorschlaegen(),
    tuer.aktivitaetsartenAusVorschlaegen(),
  ]);
  expect((await tuer.aktivitaetsartenFuerFahrzeugart(fahrzeugart)).map(nameVon)).toEqual(namen);
});

test('a hidden kind keeps its name and its assignment, and is offered only to who has it', async () => {
  const tuer = neueTuer();
  const zuordnung = { alle: 'nein', wasser: 'ja' };
  const id = await idVon(tuer.aktivitaetsartAnlegen({ bezeichnung: 'Segeln', zuordnung }));
  await tuer.aktivitaetsartAendern(id, { bezeichnung: 'Segeln', ausgeblendet: 'ja' });
  expect(await tuer.aktivitaetsartAnlegen({ bezeichnung: ' segeln' })).toMatchObject({ ok: false });
  expect(await tuer.aktivitaetsartenFuerFahrzeugart(null)).toEqual([]);
  // The kind is for water and hidden, so for a car only its id in the second argument brings it
  // back.
  expect(await tuer.aktivitaetsartenFuerFahrzeugart('auto', [id])).toMatchObject([
    { aktuell: { werte: { zuordnung } } },
  ]);
  expect(await tuer.aktivitaetsartenAusVorschlaegen()).toEqual({ ok: true, anzahl: 5 });
});

test('only a suggested kind without any assignment gets the default one', async () => {
  const tuer = neueTuer();
  await tuer.aktivitaetsartAnlegen({ bezeichnung: 'Törn' });
  for (const bezeichnung of ['rallye', 'Angeln']) {
    // Written past aktivitaetsartAnlegen, which would have filled in an assignment.
    await tuer.mitVerlaufAnlegen('aktivitaetsarten', 'aktivitaetsart', 'ar', { bezeichnung });
  }
  expect(await tuer.aktivitaetsartenVorauswahlUebernehmen()).toMatchObject({ namen: ['rallye'] });
  // Angeln has no assignment and so fits a motorboat too; rallye has now got one that leaves it
  // out.
  const passende = await tuer.aktivitaetsartenFuerFahrzeugart('motorboot');
  expect(passende.map(nameVon)).toEqual(['Angeln', 'Törn']);
});
