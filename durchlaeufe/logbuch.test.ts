// A day on the road, from the first tap in the cockpit to the lines of the logbook.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung } from './bordmittel.ts';

/**
 * This is 14:05 in German summer time, two hours ahead of UTC.
 */
const UM_14_05 = { zeit: '2026-07-05T12:05:00Z' };

test('a second departure is refused, and entered with its real time it is marked as such', async () => {
  await mitAnwendung(async ({ seite, kontext }) => {
    await losfahren(seite);
    await blaettern(seite, 3);
    // Sets the clock to the start time once more, because the steps before may have used some of
    // it and the message must say exactly 14:05.
    await kontext.clock.setSystemTime(UM_14_05.zeit);
    await taste(seite, 'Abfahrt');
    await seite.getByText('Abfahrt gespeichert, 14:05 Uhr.').waitFor();

    // One minute, as the text is read as minutes and seconds.
    await kontext.clock.fastForward('01:00');
    await blaettern(seite, 2);
    await taste(seite, 'Sonstige Ereignisse');
    await seite.getByRole('radio', { name: 'Abfahrt' }).check();
    await taste(seite, 'Speichern');
    await seite
      .getByText(
        '„Abfahrt“ geht jetzt nicht, das Fahrzeug hat den Status „In Fahrt“ (erst Anhalten oder Ankunft). Hast du etwas vergessen? Dann trage es mit der echten Uhrzeit nach.',
      )
      .waitFor();
    // At 13:00 the first departure had not happened yet, so the same event that was refused for
    // now is accepted for then.
    await seite.getByLabel('Uhrzeit').fill('13:00');
    await taste(seite, 'Speichern');
    await seite.getByText('Ereignis gespeichert, 13:00 Uhr.').waitFor();

    await taste(seite, 'Logbuch');
    const zeilen = seite.locator('.logbuch a');
    await zeilen.first().waitFor();
    // The entry made last stands first, since the lines follow the time of the event. The time of
    // entry may be any minute from 14:00 to 14:09, which leaves room for a slow run.
    expect(await zeilen.allTextContents()).toEqual([
      expect.stringMatching(/^13:00 Uhr – Abfahrt .* Nachgetragen am 05\.07\.2026, 14:0\d Uhr$/),
      expect.stringMatching(/^14:05 Uhr – Abfahrt .*Gerätezeit$/),
    ]);
    await taste(seite, 'Cockpit öffnen (Vollbild)');
    await seite.getByRole('group', { name: 'Seite wählen' }).waitFor();
  }, UM_14_05);
});

/**
 * Goes through the guided start with one person and one car, and returns once the logbook runs and
 * the cockpit is open.
 */
async function losfahren(seite: Page): Promise<void> {
  await taste(seite, 'Programm starten');
  await taste(seite, 'Ich lege eine Person und Fahrzeuge an');
  await seite.getByLabel('Dein Name').fill('Anna');
  await taste(seite, 'Weiter');
  await seite.getByLabel('An Land').check();
  await seite.getByLabel('Art des Fahrzeugs').selectOption('Auto');
  await seite.getByLabel('Name des Fahrzeugs').fill('Käfer');
  await taste(seite, 'Weiter');
  await taste(seite, 'Los geht’s');
  await seite.getByText('Das Logbuch läuft. Du bist im Cockpit.').waitFor();
}

async function blaettern(seite: Page, nr: number): Promise<void> {
  await seite.getByRole('button', { name: `Seite ${nr} von 3` }).press('Enter');
  // The label may go on after the number, so its beginning is compared. The wait ends when the
  // section is no longer inert, and its buttons can be reached.
  await seite.locator(`section[aria-label^="Seite ${nr} von 3"]:not([inert])`).waitFor();
}

/** By keyboard, since a tap right after another on the same spot would count as a double one. */
function taste(seite: Page, name: string): Promise<void> {
  // The name may be any part of the text, in capitals or not, and the first match in the page is
  // taken.
  return seite.locator('a, button').filter({ hasText: name }).first().press('Enter');
}
