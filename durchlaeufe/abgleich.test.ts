/*
 * Lets two browser devices share one account service and looks on one for what was entered on the
 * other. Each journey first puts data on the first device, then calls einrichten and abgleichen
 * there, and only afterwards on the second. The two have separate browser contexts and no storage
 * in common, so what the second shows has come by way of the server.
 */
import type { Page } from 'playwright';
import { test } from 'vitest';
import type { AufFahrt } from './aufFahrt.ts';
import { gehe, mitAnwendung, mitZweitemGeraet, moduleDa, tippen } from './bordmittel.ts';
import { abgleichen, einrichten } from './geraete.ts';
import { reiseAnlegen } from './reise.ts';

const WORT = 'Sturmvogel 7';

test('what one device has stands on the other, and a backup lies at the service', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await personAnlegen(seite, 'Anna', '0431 1');
    await einrichten(seite, WORT);
    await abgleichen(seite);
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await einrichten(zweite, WORT);
      await abgleichen(zweite);
      await gehe(zweite, '#/personen');
      await zweite.getByRole('link', { name: /Anna/ }).click();
      await zweite.getByText('0431 1').first().waitFor();
      // From now on it goes by itself.
      await personAnlegen(seite, 'Ben', '0431 2');
      await gehe(zweite, '#/personen');
      // No abgleichen follows Ben's entry, so this link appears only if both devices exchange by
      // themselves.
      await zweite.getByRole('link', { name: /Ben/ }).waitFor({ timeout: 120_000 });

      await gehe(seite, '#/konto');
      // Labels match by substring, so without exact this would also find the field for the
      // repetition, and fill would fail on two matches.
      await seite.getByLabel('Schlüsselwort', { exact: true }).fill('Notfallwort');
      await seite.getByLabel('Schlüsselwort wiederholen').fill('Notfallwort');
      await seite.getByRole('button', { name: 'Jetzt beim Dienst sichern' }).click();
      await seite.getByText('Die Sicherung liegt verschlüsselt beim Dienst').waitFor();
      await gehe(zweite, '#/konto');
      await zweite.getByRole('button', { name: 'Wiederherstellen …' }).click();
      await zweite.getByRole('heading', { name: 'Aus Sicherung wiederherstellen' }).waitFor();
      // The backup has a word of its own, different from WORT, and is opened on the device that
      // did not make it.
      await zweite.getByLabel('Schlüsselwort').fill('Notfallwort');
      await zweite.getByRole('button', { name: 'Öffnen' }).click();
      await zweite.getByText('Personen').first().waitFor();
    });
  });
});

test('the cockpit of the tablet follows a phone that goes into a pocket after one tap', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await moduleDa(seite);
    await reiseAnlegen(seite);
    await seite.locator('.cockpit').waitFor();
    const reise = new URL(seite.url()).hash;
    await einrichten(seite, WORT);
    await abgleichen(seite);
    await mitZweitemGeraet(anwendung, async (tablet) => {
      await einrichten(tablet, WORT);
      await abgleichen(tablet);
      // Both must show Ablegen before the tap, or a later change on the tablet would prove
      // nothing.
      for (const geraet of [tablet, seite]) {
        await gehe(geraet, reise);
        await tippen(geraet.getByRole('button', { name: /^Seite 3 von 3/ }));
        await geraet.getByRole('button', { name: 'Ablegen' }).first().waitFor();
      }
      await tippen(seite.getByRole('button', { name: 'Ablegen' }).first());
      await seite.getByText('Ablegen gespeichert').waitFor();
      // From now on nothing leaves it by the clock.
      await seite.evaluate(() => {
        // An own property hides the getter of the prototype, so listeners of the event read true
        // although the window stays open.
        Object.defineProperty(document, 'hidden', { value: true });
        document.dispatchEvent(new Event('visibilitychange'));
      });
      await tablet.getByRole('button', { name: 'Anlegen' }).first().waitFor();
    });
  });
});

/**
 * Writes through the data layer in the page, without the form. The values go in as an argument
 * because the function runs in the browser and can't see variables of the test.
 */
async function personAnlegen(seite: Page, bezeichnung: string, telefon: string): Promise<void> {
  await moduleDa(seite);
  await seite.evaluate(
    async (werte) => {
      const { DV } = globalThis as unknown as Pick<AufFahrt, 'DV'>;
      await DV.Ansicht.daten().personAnlegen(werte);
    },
    { bezeichnung, telefon },
  );
}
