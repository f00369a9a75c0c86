/*
 * Checks that two windows working on the same data lose no run when they switch different engines
 * at the same moment.
 */
import { expect, test } from 'vitest';
import { angelegt } from '../../anwendung/beispiele/tuer.ts';
import { tuerImAnderenFenster, tuerUeber } from '../../kern/daten/beispiele/umgebung.ts';
import { eingebaut } from './beispiele/boot.ts';

test('two windows switch two engines at the same moment: both runs are there', async () => {
  const hier = await tuerUeber();
  const { tuer } = hier;
  await tuer.starten();
  const dort = await tuerImAnderenFenster(hier);
  await dort.starten();
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Seestern');
  const motor = (bezeichnung: string) => eingebaut(tuer, fahrzeugId, 'motor', { bezeichnung });
  const [backbord, steuerbord] = [await motor('Backbord'), await motor('Steuerbord')];
  // Each window starts one engine. The stops below are crossed, so each window ends the run that
  // the other one began, and the final list is read in the window that did not read the first.
  await Promise.all([tuer.motorStart(backbord), dort.motorStart(steuerbord)]);
  expect(await tuer.motorenListe(fahrzeugId)).toMatchObject([{ laeuft: true }, { laeuft: true }]);
  await Promise.all([dort.motorStopp(backbord), tuer.motorStopp(steuerbord)]);
  expect(await dort.motorenListe(fahrzeugId)).toMatchObject([{ laeuft: false }, { laeuft: false }]);
});
