import { expect, test } from 'vitest';
import {
  type Anwendung,
  anmelden,
  gehe,
  mitAnwendung,
  mitZweitemGeraet,
  moduleDa,
  tippen,
} from './bordmittel.ts';
import { reiseAnlegen } from './reise.ts';

const HIER = { breite: 54.20575, laenge: 8.5, genauigkeit: 5 };

test('a person over board opens the script on the other device, which tells that it has called', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await mitZweitemGeraet(anwendung, async (zweite) => {
      for (const eine of [seite, zweite]) {
        await gehe(eine, '#/konto');
        await anmelden(eine, 'kim@example.org');
        await eine.getByText('Du bist angemeldet.', { exact: true }).waitFor();
      }
      await ueberBord(anwendung);
      await zweite.getByRole('heading', { name: 'PERSON ÜBER BORD · Möwe' }).waitFor();
      await zweite.getByText("Position 54° 12,345' N").waitFor();
      await tippen(zweite.getByRole('button', { name: 'Notruf abgesetzt' }));
      await zweite.getByText('Notruf als abgesetzt vermerkt um').waitFor();
      await gehe(zweite, '#/einstellungen');
      await zweite.getByText('PERSON ÜBER BORD · Notruf öffnen').waitFor();
      await tippen(seite.getByRole('button', { name: 'Notruf', exact: true }));
      // The boat hears of it with one of its next questions.
      await expect
        .poll(async () => {
          await tippen(seite.getByRole('button', { name: 'Schließen' }));
          await tippen(seite.getByRole('button', { name: 'Notruf', exact: true }));
          await seite.getByText('Position beim Knopfdruck').waitFor();
          return seite.getByText('Notruf ist als abgesetzt vermerkt').count();
        })
        .toBe(1);
    });
  });
});

test('without a network another device reads the alarm from the screen', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, netz } = anwendung;
    await ueberBord(anwendung);
    await netz(false);
    await tippen(seite.getByRole('button', { name: 'QR-Code mit den Notrufdaten zeigen' }));
    const foto = await seite.getByRole('img', { name: 'QR-Code mit den Notrufdaten' }).screenshot();
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await moduleDa(zweite);
      await zweite.waitForFunction(() => navigator.serviceWorker.controller !== null);
      await zweite.context().setOffline(true);
      await gehe(zweite, '#/scan');
      const feld = zweite.getByLabel('Oder Foto vom Code aufnehmen');
      await feld.setInputFiles({ name: 'code.png', mimeType: 'image/png', buffer: foto });
      await zweite.getByRole('heading', { name: 'PERSON ÜBER BORD · Möwe' }).waitFor();
      await tippen(zweite.getByRole('button', { name: 'Notruf abgesetzt' }));
      await zweite.getByText('Auf diesem Gerät gemerkt.').waitFor();
    });
  });
});

/** A trip of today with the boat „Möwe“, and the press in its cockpit. */
async function ueberBord({ seite, kontext }: Anwendung): Promise<void> {
  await kontext.grantPermissions(['geolocation']);
  await kontext.setGeolocation({ latitude: HIER.breite, longitude: HIER.laenge, accuracy: 5 });
  await moduleDa(seite);
  await reiseAnlegen(seite);
  await tippen(seite.getByRole('button', { name: 'Person über Bord' }));
  await seite.getByText('Seit dem Sturz').waitFor();
}
