// What a finger does on the glass, which no click of a test shows.
import type { CDPSession } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung } from './bordmittel.ts';

// Sends touches, not clicks, because a click made by the test would skip the step from finger to
// click that is at stake here.
test('the second half of a double tap on „Speichern“ does nothing on the next page', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await seite.goto(`${adresse}#/neu`);
    await seite.getByLabel('Motorboot', { exact: true }).check();
    await seite.getByLabel('Bezeichnung', { exact: true }).fill('Nordwind');
    const knopf = await seite.getByRole('button', { name: 'Speichern' }).boundingBox();
    if (!knopf) throw new Error('no button');
    const stelle = { x: knopf.x + knopf.width / 2, y: knopf.y + knopf.height / 2 };
    const geraet = await kontext.newCDPSession(seite);
    const beginn = Date.now();
    // The touches carry their own time, however long the machine takes between them.
    const tippen = async (nachMs: number) => {
      await aufsetzen(geraet, stelle, beginn + nachMs);
      await abheben(geraet, beginn + nachMs + 30);
    };
    await tippen(0);
    await seite.getByText('Fahrzeug angelegt.').waitFor();
    // The listener comes after the save has gone through, so the tap that saved is not in the
    // count. Stopping the default keeps a counted click from leading to another page.
    await seite.evaluate(() => {
      const { dataset } = document.body;
      addEventListener('click', (klick) => {
        klick.preventDefault();
        dataset['klicks'] = String(Number(dataset['klicks'] ?? 0) + 1);
      });
    });
    await tippen(120);
    // Far enough from the first tap to be one of its own. It shows that the page does take taps,
    // and the count of 1 is due to it.
    await tippen(800);
    await seite.locator('body[data-klicks]').waitFor();
    await seite.keyboard.press('Shift');
    expect(await seite.locator('body').getAttribute('data-klicks')).toBe('1');
  });
});

test('a button that moves away under the finger takes the tap all the same', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await seite.goto(`${adresse}#/einstellungen`);
    const ziel = await seite.getByRole('link', { name: 'Deine Daten' }).boundingBox();
    if (!ziel) throw new Error('no link');
    const geraet = await kontext.newCDPSession(seite);
    // The finger stays down until the link has moved away.
    await aufsetzen(geraet, { x: ziel.x + ziel.width / 2, y: ziel.y + ziel.height / 2 });
    // As when the service answers late, and what it says takes its place above.
    await seite.locator('main').evaluate((main, hoehe) => {
      main.style.paddingTop = `${hoehe}px`;
    }, ziel.height * 2);
    // The link has slid down by twice its own height, so something else now lies under the finger.
    // The tap still has to go to what was touched first.
    await abheben(geraet);
    await seite.waitForURL(/#\/einstellungen\/daten$/);
  });
});

type Stelle = { readonly x: number; readonly y: number };

/**
 * Times are given in milliseconds, as `Date.now()` has them, and sent in seconds. Without one the
 * touch happens now.
 */
async function aufsetzen(geraet: CDPSession, stelle: Stelle, um = Date.now()): Promise<void> {
  await geraet.send('Input.dispatchTouchEvent', {
    type: 'touchStart',
    touchPoints: [stelle],
    timestamp: um / 1000,
  });
}

/**
 * The empty list means that no finger is left on the glass. No position goes with it, so the place
 * is that of the touch before.
 */
async function abheben(geraet: CDPSession, um = Date.now()): Promise<void> {
  await geraet.send('Input.dispatchTouchEvent', {
    type: 'touchEnd',
    touchPoints: [],
    timestamp: um / 1000,
  });
}
