// The first minutes of a new user, from an empty device to a running logbook.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung, tippen } from './bordmittel.ts';

/**
 * Level 1 headings of the quick start. tippe and steht recognise a page by them, so a changed
 * heading has to be changed here too.
 */
const FRAGE = 'Willkommen an Bord';
const PERSON = 'Wer fährt?';
const FAHRZEUG = 'Womit bist du unterwegs?';
const AKTIVITAET = 'Deine erste Aktivität';

// The clock is fixed at the end of the call, because the name of the trip contains the date: 5
// July 2026 becomes 05.07.2026 in the list of activities.
test('three steps lead into the first trip, and no way back or reload makes anything twice', async () => {
  await mitAnwendung(
    async ({ seite, adresse }) => {
      await tippe(seite, 'Programm starten', FRAGE);
      await tippe(seite, 'Ich lege eine Person und Fahrzeuge an', PERSON);
      await seite.goBack();
      await steht(seite, FRAGE);
      // Jumps to the third step while no person exists yet. The expected page is the first step
      // that is still open, not the one in the address.
      await seite.goto(`${adresse}#/schnellstart/aktivitaet`);
      await steht(seite, PERSON);
      await seite.getByLabel('Dein Name').fill('Anna');
      await tippe(seite, 'Weiter', FAHRZEUG);
      await seite.getByLabel('Auf dem Wasser').check();
      await seite.getByLabel('Art des Fahrzeugs').selectOption('Motorboot');
      await seite.getByLabel('Name des Fahrzeugs').fill('Seestern');
      await tippe(seite, 'Weiter', AKTIVITAET);
      // Two steps back and two forward, each from a freshly loaded page. Nothing is typed again,
      // so moving on works only if person and vehicle were stored, and a step that stored them
      // anew would show as a double entry in the lists at the end.
      for (const [knopf, ziel] of [
        ['Zurück', FAHRZEUG],
        ['Zurück', PERSON],
        ['Weiter', FAHRZEUG],
        ['Weiter', AKTIVITAET],
      ] as const) {
        await seite.reload();
        await tippe(seite, knopf, ziel);
      }

      await seite.getByText('Schritt 3 von 3').waitFor();
      await seite.getByText('Verantwortlich ist Anna (Skipper) auf Seestern.').waitFor();
      const arten = seite.getByLabel('Was machst du?');
      // The selector leaves out the placeholder. The comparison covers the order too, and the
      // first entry is the one expected to be chosen already.
      expect(await arten.locator('option:not([value=""])').allTextContents()).toEqual([
        'Ausfahrt',
        'Törn',
        'Urlaub',
        'Wasserski',
      ]);
      expect(await arten.locator('option:checked').textContent()).toBe('Ausfahrt');
      await seite.reload();
      await seite.getByRole('button', { name: 'Los geht’s' }).click();
      await seite.getByText('Das Logbuch läuft. Du bist im Cockpit.').waitFor();
      // Back from the cockpit must not open the quick start again, whose work is done.
      await seite.goBack();
      await steht(seite, 'Hauptmenü');

      for (const [liste, ueberschrift, name] of [
        ['aktivitaeten', 'Aktivitäten', 'Ausfahrt Seestern 05.07.2026'],
        ['personen', 'Personen', 'Anna'],
        ['fahrzeuge', 'Meine Fahrzeuge', 'Seestern'],
      ] as const) {
        await seite.goto(`${adresse}#/${liste}`);
        await steht(seite, ueberschrift);
        // Compares the whole list, so a second Anna or Seestern fails just as a missing one does.
        // The texts are read at once without waiting, hence the wait for the heading before.
        expect(await seite.locator('.eintrag strong').allTextContents()).toEqual([name]);
      }
    },
    { zeit: '2026-07-05T08:00:00Z' },
  );
});

test('at the first filling station the missing tank is added, and the amount typed before is still there', async () => {
  await mitAnwendung(async ({ seite, adresse }) => {
    await tippe(seite, 'Programm starten', FRAGE);
    await tippe(seite, 'Ich lege eine Person und Fahrzeuge an', PERSON);
    await seite.getByLabel('Dein Name').fill('Anna');
    await tippe(seite, 'Weiter', FAHRZEUG);
    await seite.getByLabel('An Land').click();
    await seite.getByLabel('Art des Fahrzeugs').selectOption('Auto');
    await seite.getByLabel('Name des Fahrzeugs').fill('Golf');
    await tippe(seite, 'Weiter', AKTIVITAET);
    await tippen(seite.getByRole('button', { name: 'Los geht’s' }));
    await seite.getByText('Das Logbuch läuft. Du bist im Cockpit.').waitFor();
    // Kept because the detour to the kinds of events leaves the running trip, and this address
    // leads back to it.
    const cockpit = seite.url();
    await seite.goto(`${adresse}#/ereignisarten`);
    await seite.getByRole('button', { name: 'Vorschläge für Fahrzeugarten' }).click();
    await seite.getByText('10 Arten mit Zuordnung übernommen').waitFor();
    await seite.goto(cockpit);
    await seite.getByRole('button', { name: /Seite 2/ }).click();
    await tippe(seite, 'Ver- und Entsorgung', 'Ver- und Entsorgung');
    // Typed before any tank exists. It has to outlast a cancelled form, a second visit and a
    // reload before it is compared below.
    await seite.getByLabel('Menge').fill('38,5');
    await tippe(seite, 'Tank hinzufügen', 'Hauptkomponente hinzufügen');
    await seite.getByRole('link', { name: 'Abbrechen' }).click();
    await steht(seite, 'Ver- und Entsorgung');
    await tippe(seite, 'Tank hinzufügen', 'Hauptkomponente hinzufügen');
    // A phone ends the window while its user looks up the tank's size elsewhere.
    await seite.reload();
    await seite.getByLabel('Was ist drin?').selectOption('Diesel');
    await seite.getByRole('button', { name: 'Speichern' }).click();
    await steht(seite, 'Ver- und Entsorgung');
    expect(await seite.getByLabel('Menge').inputValue()).toBe('38,5');
    await seite.getByLabel('Ja, voll').check();
    await tippe(seite, 'Speichern', 'Ver- und Entsorgung');
    // The heading is the same before and after saving, so tippe would be content with the old
    // page. This message is what proves that the amount was stored.
    await seite.getByText('Menge gespeichert').waitFor();
  });
});

// Two ways through the same forms: saving both leaves 2 components, skipping both leaves 0. In
// either case the vehicle itself is kept and offered in the plan.
test.each([
  { plan: 'Aktivität planen', weiter: 'Speichern', komponenten: 2 },
  { plan: 'Logbuch jetzt starten', weiter: 'Überspringen', komponenten: 0 },
])(
  'the vehicle that $plan lacks gets its ticked components before the plan goes on, also by $weiter',
  async ({ plan, weiter, komponenten }) => {
    await mitAnwendung(async ({ seite, adresse }) => {
      await seite.goto(`${adresse}#/aktivitaeten`);
      await tippe(seite, plan, plan);
      await tippe(seite, 'Fahrzeug anlegen', 'Fahrzeug anlegen');
      await seite.getByLabel('Motorboot').check();
      for (const wert of ['motor', 'tank'])
        await seite.locator(`.checkzeile [value=${wert}]`).check();
      await seite.getByLabel('Bezeichnung').fill('Seestern');
      // The motor was ticked first, yet the tank is asked for first. The order of the forms does
      // not follow the order of the ticks.
      await tippe(seite, 'Speichern', 'Komponente 1 von 2: Tank (Kraftstoff)');
      await tippe(seite, weiter, 'Komponente 2 von 2: Motor');
      // A side trip from the motor to a further tank, given up again. It must come back to step 2
      // of 2 and leave nothing behind, or the count at the end would be 3 instead of 2.
      await tippe(seite, 'Tank anlegen', 'Hauptkomponente hinzufügen');
      await tippe(seite, 'Abbrechen', 'Komponente 2 von 2: Motor');
      await tippen(seite.locator('a, button').filter({ hasText: weiter }));
      await steht(seite, plan);
      // Without exact, Playwright would also take longer labels that contain this word.
      const fahrzeuge = seite.getByLabel('Fahrzeug', { exact: true });
      expect(await fahrzeuge.locator('option').allTextContents()).toContain('Seestern');
      await seite.goto(`${adresse}#/fahrzeuge`);
      await tippe(seite, 'Seestern', 'Seestern');
      expect(await seite.locator('.dritte strong').count()).toBe(komponenten);
    });
  },
);

test('who looks around first reaches the main menu, and can go back to the question', async () => {
  await mitAnwendung(async ({ seite }) => {
    await tippe(seite, 'Programm starten', FRAGE);
    await tippe(seite, 'Erst einmal umschauen', 'Hauptmenü');
    await seite.getByText('Den Schnellstart findest du jederzeit im Hauptmenü.').waitFor();
    await seite.goBack();
    await steht(seite, FRAGE);
    await seite.getByRole('link', { name: 'Zur Startseite' }).click();
    // The same button that first led to the question now leads straight to the menu, as the choice
    // to look around is remembered.
    await tippe(seite, 'Programm starten', 'Hauptmenü');
  });
});

/**
 * The text may be just a part of the label, so it has to be distinctive on the page. Waiting for
 * the heading keeps the next step from acting on the page being left.
 */
async function tippe(seite: Page, text: string, ueberschrift: string): Promise<void> {
  await tippen(seite.locator('a, button').filter({ hasText: text }));
  await steht(seite, ueberschrift);
}

function steht(seite: Page, ueberschrift: string): Promise<void> {
  return seite.getByRole('heading', { name: ueberschrift, level: 1 }).waitFor();
}
