import '../../stil.css';
import { expect, test } from 'vitest';
import { laufendeReise } from '../beispiele/reise.ts';
import { neueSeiten, oeffnen, wurzel } from '../beispiele/seiten.ts';
import { gelungen } from '../beispiele/tuer.ts';

const LANG = 'W'.repeat(60);

test('a long word in a promised trip or in the history does not widen the page of a vehicle', async () => {
  const tuer = neueSeiten();
  const { fahrzeugId } = await laufendeReise(tuer, { bezeichnung: LANG });
  gelungen(await tuer.fahrzeugAendern(fahrzeugId, { bezeichnung: LANG }));
  const stoerung = { bezeichnung: 'Leck', datum: tuer.heute(), auswirkung: 'nicht' };
  gelungen(await tuer.vorgangAnlegen(fahrzeugId, null, 'stoerung', stoerung));
  await oeffnen(`#/fahrzeug/${fahrzeugId}`);
  for (const klappe of wurzel.querySelectorAll('details')) klappe.open = true;
  expect(document.documentElement.scrollWidth).toBeLessThanOrEqual(innerWidth);
});
