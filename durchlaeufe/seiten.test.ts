// What concerns every window and every page: clearing the data, and the way out of a failure.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung, moduleDa } from './bordmittel.ts';
import { oeffnen } from './saison/nutzer.ts';

// Both windows belong to one browser context and so share the stored data. First the question is
// refused and the vehicle must survive, then it is accepted, and the second window has to empty
// itself without a reload.
test('clearing all data empties every open window', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await fahrzeugAnlegen(seite);
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/fahrzeuge`);
    await zweites.getByText('Nordwind').waitFor();

    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.dismiss());
    await seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click();
    // A clearing that had begun would hold this queue until it is through.
    await seite.evaluate(() => navigator.locks.request('drovalin:datenbestand', () => {}));
    await oeffnen(seite, '#/fahrzeuge');
    expect(await seite.getByText('Nordwind').count()).toBe(1);
    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.accept());
    await seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click();
    await seite.getByText('Alle Daten auf diesem Gerät wurden gelöscht.').waitFor();
    await zweites.getByText('Hier ist noch kein Fahrzeug.').waitFor();
  });
});

test('a window that is still starting hears that the data was cleared', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await fahrzeugAnlegen(seite);
    // The start needs this queue, and waits there with the store open.
    await seite.evaluate(() =>
      new Promise((gehalten) => {
        // The inner promise is never fulfilled, so the lock is held as long as this page lives.
        // The outer one is fulfilled as soon as the lock is granted, and the empty then drops its
        // value, a function that could not be handed out of the page.
        navigator.locks.request('drovalin:fahrzeugarten', () => new Promise(gehalten));
      }).then(() => {}),
    );
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/fahrzeuge`);
    await oeffnen(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.accept());
    // Listens before the click, so that a quick reload is not missed. The first load was over when
    // goto returned, so this one is a new start of the second window.
    await Promise.all([
      zweites.waitForEvent('load'),
      seite.getByRole('button', { name: 'Alle Daten auf diesem Gerät löschen' }).click(),
    ]);
  });
});

test('the error page leads to the main menu, also when that failed or the start itself', async () => {
  await mitAnwendung(async ({ seite }) => {
    const zumMenue = async () => {
      await seite.getByRole('heading', { name: 'Das hat nicht geklappt' }).waitFor();
      await seite.getByRole('link', { name: 'Zum Hauptmenü' }).click();
      await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
    };
    await oeffnen(seite, '#/schnellstart/beenden');
    // The last escape is cut short, with one hex digit instead of two, so decoding the address
    // throws.
    await oeffnen(seite, '#/fahrzeug/%E0%A4%A');
    await zumMenue();
    await moduleDa(seite);
    await seite.evaluate(() => {
      const { Daten } = (globalThis as unknown as { DV: { Daten: { prototype: object } } }).DV;
      // The replaced method lives in the memory of this page alone and is gone after a fresh load.
      Object.assign(Daten.prototype, { sicherungErinnerung: () => Promise.reject(new Error()) });
    });
    await oeffnen(seite, '#/auswahl');
    await zumMenue();
    // Runs before the page's own scripts at each load. The first time session storage is empty, so
    // the database is taken away and the start fails; the entry then made spares the next load. It
    // relies on nothing else having been stored there before.
    await seite.addInitScript(() => {
      if (!sessionStorage.length) Object.defineProperty(globalThis, 'indexedDB', { value: null });
      sessionStorage.setItem('zweiter', 'Start');
    });
    await seite.reload();
    await zumMenue();
  });
});

test('the back button never comes to a form that is saved, nor twice to the page before it', async () => {
  await mitAnwendung(async ({ seite }) => {
    const steht = (name: string) => seite.getByRole('heading', { name, level: 1 }).waitFor();
    // Puts the list into the history, as the page that a single step back must reach at the end,
    // past both saved forms.
    await oeffnen(seite, '#/fahrzeuge');
    await fahrzeugAnlegen(seite);
    await seite.getByRole('link', { name: 'Hauptkomponente hinzufügen' }).click();
    await seite.getByLabel('Sonstiges').check();
    await seite.getByLabel('Bezeichnung').fill('Winsch');
    await seite.getByRole('button', { name: 'Speichern' }).click();
    await seite.getByText('Hauptkomponente angelegt.').waitFor();
    await steht('Nordwind');
    await seite.goBack();
    await steht('Meine Fahrzeuge');
  });
});

/**
 * Returns only after the message, with the vehicle stored and its page open; the last test goes on
 * from there.
 */
async function fahrzeugAnlegen(seite: Page): Promise<void> {
  await oeffnen(seite, '#/neu');
  await seite.getByLabel('Motorboot', { exact: true }).check();
  await seite.getByLabel('Bezeichnung').fill('Nordwind');
  await seite.getByRole('button', { name: 'Speichern' }).click();
  await seite.getByText('Fahrzeug angelegt.').waitFor();
}
