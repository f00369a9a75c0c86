/*
 * Checks the anchor watch in one window, across two windows of a browser and across two devices of
 * an account. The tests start a watch with wacheStarten, then move the position with the function
 * that it gives, or through the browser context once the window is closed. A watch and its alarm
 * are stored, so they are expected to survive a reload and to show up elsewhere. Where an alarm
 * must be absent, the tests first wait for something else, since count() doesn't wait.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { anmelden, gehe, mitAnwendung, mitZweitemGeraet, moduleDa, tippen } from './bordmittel.ts';
import { abgleichen, einrichten } from './geraete.ts';
import type { Fenster } from './rau/fenster.ts';
import { Nutzer } from './saison/nutzer.ts';
import { MITTE, wacheStarten } from './wache.ts';

test('three fixes outside wake whoever sleeps, on every page and after a restart', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    const hier = await wacheStarten(anwendung);
    await seite.getByText('Abstand: 0 m von 20 m erlaubt').waitFor();
    await gehe(seite, '#/auswahl');
    await seite.getByText(/^Wache an: Möwe · seit .* · Ort ansehen$/).waitFor();
    // Measured from 54.5, 10, these lie about 59, 72 and 84 m away, all beyond the allowed 20 m.
    // The alarm names the last distance.
    for (const [breite, laenge] of [
      [54.4996, 9.9994],
      [54.4995, 9.9993],
      [54.4994, 9.9992],
    ] as const) {
      await hier({ latitude: breite, longitude: laenge });
    }
    const alarm = seite.getByRole('alertdialog', { name: 'STANDORT-ALARM' });
    await alarm.getByText('84 m vom Standort (Richtung SW)').waitFor();
    // A heading pushed out over the upper edge would have a negative y.
    expect((await alarm.getByRole('heading').boundingBox())?.y).toBeGreaterThan(0);
    // In a holder the phone lies on its side.
    await seite.setViewportSize({ width: 740, height: 360 });
    // The window is 360 high, so the top of the button has to lie clearly within it without
    // scrolling.
    expect((await alarm.getByRole('button', { name: 'Ton aus' }).boundingBox())?.y).toBeLessThan(
      300,
    );
    await seite.setViewportSize({ width: 360, height: 740 });
    await schriftgroesse(seite, '225%');
    await new Nutzer(seite).siehtGleich('Ton aus');
    await schriftgroesse(seite, '');
    await alarm
      .getByText('Nachrichten an andere Geräte: nicht gesendet (Kein Konto angemeldet.).')
      .waitFor();
    // The alarm must come back from what was stored, as the new page has seen none of the three
    // fixes.
    await seite.reload();
    await alarm.waitFor();
    await tippen(alarm.getByRole('button', { name: 'Ton aus' }));
    expect(await alarm.count()).toBe(0);
    // A reload in the same moment would come before the write.
    await moduleDa(seite);
    await expect.poll(() => seite.evaluate(tonIstAus)).toBe(true);
    await seite.reload();
    await gehe(seite, '#/einstellungen');
    await seite.getByRole('heading', { name: 'Einstellungen' }).waitFor();
    expect(await alarm.count()).toBe(0);
  });
});

function schriftgroesse(seite: Page, groesse: string): Promise<void> {
  return seite.evaluate((fontSize) => {
    document.documentElement.style.fontSize = fontSize;
  }, groesse);
}

async function tonIstAus(): Promise<boolean> {
  // Without a running watch or an alarm the comparison gives false, so the poll above can't take a
  // missing watch for a quieted one.
  const [wache] = await (globalThis as Fenster).DV.Ansicht.daten().laufendeWachen();
  return wache?.alarm?.quittiert === true;
}

test('a watch goes on when the window that began it is closed', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, kontext, adresse } = anwendung;
    // Opened and drawn before the watch begins, so that it is there to take over when the first
    // window closes.
    const zweites = await kontext.newPage();
    await zweites.goto(adresse);
    await zweites.getByRole('heading').first().waitFor();
    await wacheStarten(anwendung);
    await seite.close();
    // At this latitude 0.01 degrees of longitude are about 650 m, so a single step already leaves
    // the circle. The position is set on the context because the first page is gone, and the
    // pauses let the steps arrive separately.
    for (const laenge of [9.99, 9.98, 9.97, 9.96]) {
      await kontext.setGeolocation({ ...MITTE, longitude: laenge });
      await zweites.waitForTimeout(300);
    }
    await zweites.getByRole('alertdialog', { name: 'STANDORT-ALARM' }).waitFor();
  });
});

test('a watch that one window ends is ended in the other', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, kontext, adresse } = anwendung;
    const hier = await wacheStarten(anwendung);
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/auswahl`);
    await zweites.getByText(/^Wache an: Möwe/).waitFor();
    await tippen(seite.getByRole('button', { name: 'Wache beenden' }));
    await seite.getByRole('heading', { name: 'Standortwache (Alarmanlage)' }).waitFor();
    // These would set off an alarm if the watch still ran. The second after them gives a wrong
    // alarm time to appear before it is counted.
    for (const laenge of [9.99, 9.98, 9.97, 9.96]) await hier({ longitude: laenge });
    await zweites.waitForTimeout(1000);
    await gehe(zweites, '#/einstellungen');
    await zweites.getByRole('heading', { name: 'Einstellungen' }).waitFor();
    expect(await zweites.getByRole('alertdialog').count()).toBe(0);
  });
});

test('„Ton aus“ in one window is quiet in the other, and the end there takes its alarm along', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, kontext, adresse } = anwendung;
    const hier = await wacheStarten(anwendung);
    const zweites = await kontext.newPage();
    await zweites.goto(`${adresse}#/auswahl`);
    const wacheAn = zweites.getByText(/^Wache an: Möwe/);
    // Makes sure that the second window knows of the watch before the boat moves. Otherwise its
    // disappearance at the end would prove nothing.
    await wacheAn.waitFor();
    for (const laenge of [9.99, 9.98, 9.97, 9.96]) await hier({ longitude: laenge });
    const alarm = zweites.getByRole('alertdialog');
    await alarm.waitFor();
    await tippen(seite.getByRole('button', { name: 'Ton aus' }));
    await alarm.waitFor({ state: 'detached' });
    await tippen(seite.getByRole('button', { name: 'Wache beenden' }));
    await wacheAn.waitFor({ state: 'detached' });
  });
});

test('another device of the account follows the vehicle, and ends the watch from afar', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await einrichten(seite, WORT);
    await abgleichen(seite);
    const hier = await wacheStarten(anwendung);
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await einrichten(zweite, WORT);
      await abgleichen(zweite);
      for (const laenge of [9.99, 9.98, 9.97]) await hier({ longitude: laenge });
      // The other device can't show a position that hasn't been sent, so its reload has to wait
      // for this message.
      await seite.getByText('Fahrzeug wiederfinden: Position gesendet').first().waitFor();
      await zweite.reload();
      await tippen(zweite.getByText('WACHE-ALARM · Fahrzeug auf der Karte zeigen'));
      await zweite.getByText('54.50000, 9.97000').waitFor();
      const halten = zweite.getByRole('button', { name: 'Wache auf dem anderen Gerät beenden' });
      // A short press, then one that is held until the message comes. click() would let go at
      // once, so the mouse is worked by hand.
      await halten.hover();
      await zweite.mouse.down();
      await zweite.mouse.up();
      await zweite.mouse.down();
      await zweite.getByText('Die Wache ist beendet.').waitFor();
      await zweite.mouse.up();
      await seite.getByText('Die Wache wurde auf einem anderen Gerät beendet.').waitFor();
      expect(await seite.getByRole('alertdialog').count()).toBe(0);
    });
  });
});

test('who signs out during an alarm quiets it on the other devices, and keeps his own watch', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    const hier = await wacheStarten(anwendung);
    await einrichten(seite, WORT);
    await mitZweitemGeraet(anwendung, async (zweite) => {
      await anmelden(zweite, 'kim@example.org');
      const banner = zweite.getByText('WACHE-ALARM · Fahrzeug auf der Karte zeigen');
      for (const laenge of [9.99, 9.98, 9.97]) await hier({ longitude: laenge });
      await tippen(seite.getByRole('button', { name: 'Ton aus' }));
      // Quiet on the own device alone: the banner on the other one must still be there. This also
      // makes the 0 after signing out mean something.
      await expect.poll(() => bannerNachNeuladen(zweite, banner)).toBe(1);
      await gehe(seite, '#/konto');
      await tippen(seite.getByRole('button', { name: 'Abmelden' }).first());
      await seite.getByText('Du bist abgemeldet.').waitFor();
      expect(await bannerNachNeuladen(zweite, banner)).toBe(0);
      await anmelden(seite, 'kim@example.org');
      await gehe(seite, '#/auswahl');
      await seite.getByRole('link', { name: 'Möwe wird nicht mehr bewacht' }).waitFor();
    });
  });
});

async function bannerNachNeuladen(zweite: Page, banner: Locator): Promise<number> {
  // Begun before the reload, so that a quick answer isn't missed. The pause after the answer
  // leaves the page time to draw, because count() would otherwise report 0 too early.
  const gefragt = zweite.waitForResponse(/\/wache\/lage/);
  await zweite.reload();
  await gefragt;
  await zweite.waitForTimeout(1000);
  return banner.count();
}

/**
 * May stand below the tests that use it: their functions run only after the whole module has been
 * evaluated. Used directly at the top level further up, it would throw.
 */
const WORT = 'Sturmvogel 7';
