import { expect, test } from 'vitest';
import { finde, neueSeiten, oeffnen } from '../../anwendung/beispiele/seiten.ts';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { sommerreise } from '../daten/beispiele/sommer.ts';
import '../../stil.css';

test('a word longer than a line does not push the book over the edge of the screen', async () => {
  const uhr = new Uhr('2026-07-05T12:00');
  const sommer = await sommerreise(neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt })));
  await sommer.eintrag(0, 'W'.repeat(200));
  await oeffnen(`#/rizirevov/${sommer.id}`);
  expect(finde('.reisebuch').textContent).toContain('W'.repeat(200));
  expect(document.documentElement.scrollWidth).toBeLessThanOrEqual(innerWidth);
});
