/*
 * Checks in a real browser, with the app's stylesheet loaded, that the page of the book neither
 * grows wider than the screen nor squeezes its texts. Each test builds its own summer trip under a
 * fixed clock and opens the book by its hash.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { finde, neueSeiten, oeffnen } from '../../anwendung/beispiele/seiten.ts';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { verdrahten } from '../../anwendung/verdrahtung.ts';
import { sommerreise } from '../daten/beispiele/sommer.ts';
import '../../stil.css';

test('a word longer than a line does not push the book over the edge of the screen', async () => {
  const uhr = new Uhr('2026-07-05T12:00');
  const sommer = await sommerreise(neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt })));
  await sommer.eintrag(0, 'W'.repeat(200));
  await oeffnen(`#/rizirevov/${sommer.id}`);
  expect(finde('.reisebuch').textContent).toContain('W'.repeat(200));
  // 200 letters without a gap offer no place to wrap, so the page would scroll sideways unless the
  // word itself is broken.
  expect(document.documentElement.scrollWidth).toBeLessThanOrEqual(innerWidth);
});

test('beside the book, the texts above its switches keep their place', async () => {
  await page.viewport(1366, 768);
  const uhr = new Uhr('2026-07-05T12:00');
  const sommer = await sommerreise(neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt })));
  verdrahten();
  await oeffnen(`#/rizirevov/${sommer.id}`);
  expect(finde('.steuerung > .hilfe-kasten')).toBeTruthy();
  for (const text of document.querySelectorAll('.steuerung > .hilfe')) {
    // A box that has been squashed is lower than its content, and scrollHeight then exceeds
    // clientHeight.
    expect(text.clientHeight).toBeGreaterThanOrEqual(text.scrollHeight);
  }
});
