/*
 * Walks through the account pages as a new user, as one with two devices and as an admin. Each
 * test gets its own application, and mitZweitemGeraet adds a second page to it, so that what is
 * done on one device can be looked for on the other. The two devices are driven in turn, and the
 * second learns of a change when it asks the service.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { ADMIN, anmelden, gehe, mitAnwendung, mitZweitemGeraet, tippen } from './bordmittel.ts';

test('from the first start a user signs in with a code and goes on with his person', async () => {
  await mitAnwendung(async ({ seite, netz }) => {
    await gehe(seite, '#/auswahl');
    await seite.getByText('Ich melde mich mit einem Konto an').click();
    await seite.getByRole('heading', { name: 'Weiter mit dem Schnellstart' }).waitFor();
    // The capitals and the trailing blank are on purpose: the page must show the address in small
    // letters and without the blank.
    await anmelden(seite, 'Kim@Example.org ');
    expect(await seite.getByText('Als kim@example.org seit').count()).toBe(1);
    // The same button is pressed twice. Without a network the sign-in must be kept, not dropped,
    // and with it the service must confirm it.
    await netz(false);
    await tippen(seite.getByRole('button', { name: 'Anmeldung prüfen' }));
    await seite.getByText('Die Anmeldung bleibt hier gespeichert.').waitFor();
    await netz(true);
    await tippen(seite.getByRole('button', { name: 'Anmeldung prüfen' }));
    await seite.getByText('Die Anmeldung gilt.').waitFor();
    await tippen(seite.getByRole('link', { name: 'Weiter: Person und Fahrzeug anlegen' }));
    await seite.getByRole('heading', { name: 'Wer fährt?' }).waitFor();
  });
});

test('who deletes the account is signed out on the other device too, and keeps his data', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await mitZweitemGeraet(anwendung, async (zweite) => {
      // Both pages sign in to the same account, so deleting it on one has to end the sign-in of
      // the other.
      for (const eine of [seite, zweite]) await anmelden(eine, 'kim@example.org');
      await seite.getByText('Konto löschen').click();
      const wort = seite.getByRole('textbox', { name: 'Zur Bestätigung LÖSCHEN eintippen' });
      await wort.fill('weg');
      await tippen(seite.getByRole('button', { name: 'Konto beim Dienst löschen' }));
      await seite.getByText('Zum Löschen bitte das Wort LÖSCHEN eintippen.').waitFor();
      // Small letters and oe for Ö are accepted as the word, while "weg" above is refused and
      // deletes nothing.
      await wort.fill('loeschen');
      await tippen(seite.getByRole('button', { name: 'Konto beim Dienst löschen' }));
      await seite.getByText('Das Konto ist beim Dienst gelöscht.').waitFor();
      await tippen(zweite.getByRole('button', { name: 'Anmeldung prüfen' }));
      await zweite.getByText('Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.').waitFor();
    });
  });
});

test('an admin tests the service and names a developer, who sees the table alone', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    // Asked for before signing in, when the page must deny itself. The same visitor gets in
    // further down as admin.
    await gehe(seite, '#/entwickler');
    await seite.getByText('Diese Seite gibt es für dich nicht.').waitFor();
    await anmelden(seite, ADMIN);
    await hauptmenue(seite);
    await seite.getByText('Nur für Entwickler').click();
    await seite.getByRole('link', { name: /^Entwickler/ }).click();
    await tippen(seite.getByRole('button', { name: 'Verbindung testen' }));
    await seite.getByText('Der Dienst antwortet und ist bereit (Version').waitFor();
    await gehe(seite, '#/rollen');
    await seite.getByLabel('E-Mail-Adresse').fill('ben@example.org');
    await seite.getByLabel('Name').fill('Ben');
    await tippen(seite.getByRole('button', { name: 'Eintragen' }));
    await seite.getByText('Eingetragen. Die Person sieht den Bereich').waitFor();
    // One entry can be removed, the one just made, so the admin has no such button for himself.
    expect(await seite.getByRole('button', { name: 'Entfernen' }).count()).toBe(1);
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await anmelden(zweite, 'ben@example.org');
      await hauptmenue(zweite);
      await zweite.getByText('Nur für Entwickler').click();
      await zweite.getByRole('link', { name: /^Rollen/ }).click();
      await zweite.getByText('Ändern dürfen die Tabelle nur Admins.').waitFor();
      // Counting does not wait, so the sentence above has to be there first. Not a single button
      // may remain, which covers adding as well as removing.
      expect(await zweite.getByRole('button').count()).toBe(0);
    });
  });
});

/** The guided first start would take the place of the menu on an empty device. */
async function hauptmenue(seite: Page): Promise<void> {
  // This address ends the guided start. The heading is awaited so that callers can click in the
  // menu at once.
  await gehe(seite, '#/schnellstart/beenden');
  await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
}
