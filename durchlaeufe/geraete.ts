// How a device becomes one of several of an account.
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { anmelden, gehe, tippen } from './bordmittel.ts';

const ABLAUF_MS = 20_000;

/** Signs in and keeps the keyword, without which private values stay on each device. */
export async function einrichten(
  seite: Page,
  wort: string,
  email = 'kim@example.org',
): Promise<void> {
  await gehe(seite, '#/konto');
  await anmelden(seite, email);
  await seite.getByRole('heading', { name: 'Abgleich zwischen Geräten' }).waitFor();
  await seite.locator('#ko-wort').fill(wort);
  await tippen(seite.getByRole('button', { name: 'Schlüsselwort speichern' }));
  await seite.getByText(/Prüfzeichen: [A-Z2-9]{4}/).waitFor();
}

/**
 * The first time by hand, from the account page. After that it goes by itself, so a tap may meet such
 * a run: the page refuses it then.
 */
export async function abgleichen(seite: Page): Promise<void> {
  const meldung = seite.locator('main > .meldung');
  const fertig = meldung.filter({ hasText: 'Abgleich fertig: ' });
  const laeuftSchon = seite.getByText('Der Abgleich läuft schon.');
  do {
    // The message of the last run says nothing of this one.
    await meldung.evaluateAll((alte) => {
      for (const eine of alte) eine.remove();
    });
    await tippen(seite.getByRole('button', { name: 'Jetzt abgleichen' }));
    // What such a run has brought builds the page anew, without the refusal.
    await fertig
      .or(laeuftSchon)
      .first()
      .waitFor({ timeout: ABLAUF_MS })
      .catch(() => {});
  } while (!(await fertig.isVisible()));
  expect(await seite.getByRole('heading', { name: 'Konflikte' }).count()).toBe(0);
}
