/*
 * Takes a vehicle from one device to another by way of a file. The first half creates the vehicle,
 * gives it away and saves the encrypted file; the second opens that file in a fresh application
 * without network and takes the vehicle over. The file at pfad is all that passes between the
 * halves, so their order matters.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { gehe, mitAnwendung } from './bordmittel.ts';

const WORT = 'Ankerplatz';
/**
 * Shared by both halves. The date appears in the name of the file and again in what the receiver
 * reads.
 */
const UMSTAENDE = { zeit: '2026-05-10T08:05:00Z' };

let ordner = '';

beforeEach(async () => {
  ordner = await mkdtemp(join(tmpdir(), 'drovalin-uebergabe-'));
});
afterEach(() => rm(ordner, { recursive: true, force: true }));

test('a sold vehicle reaches the device of its new owner, where no network is', async () => {
  const pfad = join(ordner, 'boot.dvuebergabe');
  await mitAnwendung(async ({ seite }) => {
    await gehe(seite, '#/neu');
    await seite.getByRole('radio', { name: 'Motorboot', exact: true }).check();
    await seite.getByLabel('Bezeichnung', { exact: true }).fill('Möwe');
    await seite.getByRole('button', { name: 'Speichern' }).click();
    // This link and the button two steps on have the same name; the role tells them apart.
    await seite.getByRole('link', { name: 'Fahrzeug abgeben' }).click();
    await seite.getByLabel('Verschenkt').check();
    await seite.getByRole('button', { name: 'Fahrzeug abgeben' }).click();
    await seite.getByLabel('Schlüsselwort (freiwillig)').fill(WORT);
    await seite.getByRole('button', { name: 'Übergabedatei erstellen' }).click();
    await seite.getByText(', verschlüsselt)').waitFor();
    const ausgabe = seite.waitForEvent('download');
    // The button stands where the one before stood, and a second tap there would be none.
    await seite.waitForTimeout(500);
    await seite.getByRole('button', { name: 'Auf dem Gerät speichern' }).click();
    const datei = await ausgabe;
    // The umlaut is written out for the file name: Möwe becomes Moewe.
    expect(datei.suggestedFilename()).toBe('Drovalin-Uebergabe_Moewe_2026-05-10.dvuebergabe');
    await datei.saveAs(pfad);
  }, UMSTAENDE);

  await mitAnwendung(async ({ seite, netz, offlineBereit }) => {
    // The order counts: the application has to be ready for offline use before the network goes,
    // as the reload then has no server to load from.
    await offlineBereit();
    await netz(false);
    await seite.reload();
    await gehe(seite, '#/fahrzeuge');
    await seite.getByRole('link', { name: 'Übergabedatei einlesen' }).click();
    await seite.getByLabel('Übergabedatei auswählen').setInputFiles(pfad);
    await seite.getByLabel('Schlüsselwort').fill(WORT);
    await seite.getByRole('button', { name: 'Öffnen' }).click();
    await seite.getByText('Möwe (Motorboot), verschenkt am 10.05.2026.').waitFor();
    await seite.getByRole('button', { name: 'Fahrzeug übernehmen' }).click();
    await seite.getByText('Das Fahrzeug ist übernommen.').waitFor();
    await seite.getByRole('heading', { name: 'Möwe' }).waitFor();
  }, UMSTAENDE);
});
