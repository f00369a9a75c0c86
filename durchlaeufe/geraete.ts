// How a device becomes one of several of an account.
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { anmelden, gehe, tippen } from './bordmittel.ts';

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
  await seite.getByRole('button', { name: 'Schlüsselwort speichern' }).click();
  await seite.getByText(/Prüfzeichen: [A-Z2-9]{4}/).waitFor();
}

/** The first time by hand, from the account page. After that it goes by itself. */
export async function abgleichen(seite: Page): Promise<void> {
  await tippen(seite.getByRole('button', { name: 'Jetzt abgleichen' }));
  await seite.getByText('Abgleich fertig: ').waitFor();
  expect(await seite.getByRole('heading', { name: 'Konflikte' }).count()).toBe(0);
}
