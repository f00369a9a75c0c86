/*
 * Takes the browser to a running watch on a newly created trip, with a simulated position. Callers
 * get back `hier`, which moves the boat: each call starts from MITTE again, so offsets do not add
 * up.
 */
import { expect } from 'vitest';
import { type Anwendung, gehe, moduleDa, tippen } from './bordmittel.ts';
import { reiseAnlegen } from './reise.ts';

export const MITTE = { latitude: 54.5, longitude: 10, accuracy: 5 };

/** On a trip of today. Gives how the boat drifts. */
export async function wacheStarten({ seite, kontext }: Anwendung) {
  await kontext.grantPermissions(['geolocation']);
  const hier = async (ort: Partial<typeof MITTE>) => {
    await kontext.setGeolocation({ ...MITTE, ...ort });
    // Gives the page time to take in the new position before the caller goes on.
    await seite.waitForTimeout(300);
  };
  await hier({});
  await moduleDa(seite);
  await reiseAnlegen(seite);
  await seite.getByRole('button', { name: 'Person über Bord' }).waitFor();
  expect(await seite.getByRole('link', { name: 'Wache: aus', includeHidden: true }).count()).toBe(
    1,
  );
  await gehe(seite, `${new URL(seite.url()).hash}/wache`);
  await seite.getByRole('button', { name: 'Wache starten' }).waitFor();
  await seite.waitForTimeout(1000);
  await tippen(seite.getByRole('button', { name: 'Wache starten' }));
  await seite.getByText('Die Wache läuft.').waitFor();
  return hier;
}
