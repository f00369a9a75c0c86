/*
 * Replays a double tap on the save button of the form for a new vehicle as raw touch events, and
 * counts the clicks that arrive on the page after it. The first tap saves. Only then is a click
 * counter put on that page, and two more taps hit the same spot.
 */
import { expect, test } from 'vitest';
import { mitAnwendung } from './bordmittel.ts';

test('the second half of a double tap on „Speichern“ does nothing on the next page', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    await seite.goto(`${adresse}#/neu`);
    await seite.getByLabel('Motorboot', { exact: true }).check();
    await seite.getByLabel('Bezeichnung', { exact: true }).fill('Nordwind');
    // Measured once, before the page changes, so that the later taps land where the button was.
    const knopf = await seite.getByRole('button', { name: 'Speichern' }).boundingBox();
    if (!knopf) throw new Error('no button');
    const stelle = { x: knopf.x + knopf.width / 2, y: knopf.y + knopf.height / 2 };
    const geraet = await kontext.newCDPSession(seite);
    const beginn = Date.now();
    // The touches carry their own time, however long the machine takes between them.
    const tippen = async (nachMs: number) => {
      const timestamp = (beginn + nachMs) / 1000;
      const senden = 'Input.dispatchTouchEvent';
      await geraet.send(senden, { type: 'touchStart', touchPoints: [stelle], timestamp });
      await geraet.send(senden, { type: 'touchEnd', touchPoints: [], timestamp: timestamp + 0.03 });
    };
    await tippen(0);
    await seite.getByText('Fahrzeug angelegt.').waitFor();
    await seite.evaluate(() => {
      const { dataset } = document.body;
      addEventListener('click', (klick) => {
        klick.preventDefault();
        dataset['klicks'] = String(Number(dataset['klicks'] ?? 0) + 1);
      });
    });
    // 120 ms after the first tap this must count for nothing, while the one at 800 ms must count:
    // one click, not two.
    await tippen(120);
    await tippen(800);
    await seite.locator('body[data-klicks]').waitFor();
    await seite.keyboard.press('Shift');
    expect(await seite.locator('body').getAttribute('data-klicks')).toBe('1');
  });
});
