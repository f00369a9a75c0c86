/*
 * Measures in a real browser that text without a break does not push a page wider than the window.
 * The stylesheet is loaded because the measured width depends on it.
 */
import '../../stil.css';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { laufendeReise } from '../beispiele/reise.ts';
import { neueSeiten, oeffnen, wurzel } from '../beispiele/seiten.ts';
import { angelegt, gelungen } from '../beispiele/tuer.ts';

/**
 * Sixty wide letters without a blank, so a line cannot break between words.
 */
const LANG = 'W'.repeat(60);

test('a long word in a promised trip or in the history does not widen the page of a vehicle', async () => {
  const tuer = neueSeiten();
  const { fahrzeugId } = await laufendeReise(tuer, { bezeichnung: LANG });
  gelungen(await tuer.fahrzeugAendern(fahrzeugId, { bezeichnung: LANG }));
  const stoerung = { bezeichnung: 'Leck', datum: tuer.heute(), auswirkung: 'nicht' };
  gelungen(await tuer.vorgangAnlegen(fahrzeugId, null, 'stoerung', stoerung));
  await oeffnen(`#/fahrzeug/${fahrzeugId}`);
  // What a closed fold hides takes up no width, so all are opened before measuring.
  for (const klappe of wurzel.querySelectorAll('details')) klappe.open = true;
  expect(document.documentElement.scrollWidth).toBeLessThanOrEqual(innerWidth);
});

test('a long telephone number does not widen the page of a case', async () => {
  // A fixed width allows an exact comparison: `scrollWidth` does not fall below the visible width,
  // so 360 means that nothing sticks out.
  await page.viewport(360, 740);
  const tuer = neueSeiten();
  const fahrzeugId = await angelegt(tuer, 'auto', 'Kombi');
  const telefon = '0'.repeat(40);
  gelungen(await tuer.adresseAnlegen({ bezeichnung: 'Autohaus', art: 'werkstatt', telefon }));
  const stoerung = { bezeichnung: 'Leck', auswirkung: 'keine' };
  const { id } = gelungen(await tuer.vorgangAnlegen(fahrzeugId, null, 'stoerung', stoerung));
  await oeffnen(`#/vorgang/${id}`);
  expect(document.documentElement.scrollWidth).toBe(360);
});
