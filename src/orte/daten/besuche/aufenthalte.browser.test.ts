/*
 * Checks that the length of a stay runs from the arrival to the next departure, is given again
 * without another query, and changes when an event is hidden or a kind renamed. The clock moves on
 * one hour before each event, so the lengths can be counted by hand.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';
import { Daten } from '../../../daten.ts';
import { nameVon } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { tuerUeber } from '../../../kern/daten/beispiele/umgebung.ts';
import { ereignis } from '../beispiele/orte.ts';

test('stays come without reading a logbook again, and follow every change that bears on them', async () => {
  const uhr = new Uhr();
  const { tuer: erste, geheimfach } = await tuerUeber();
  // A second Daten over the same store, so that the test's own clock is used.
  const tuer = new Daten(erste.speicher, { jetzt: uhr.jetzt, geheimfach });
  await tuer.starten();
  const reise = await laufendeReise(tuer);
  const spaeter = (art: string) => {
    uhr.weiter({ stunden: 1 });
    return ereignis(tuer, reise.id, art);
  };
  await spaeter('Ablegen');
  await idVon(
    tuer.besuchAnlegen(reise.id, { ereignisId: await spaeter('Anlegen'), neuerOrtName: 'Kiel' }),
  );
  const dauer = async () => (await tuer.besuchListe())[0]?.aufenthalt?.text;
  expect(await dauer()).toBeUndefined();
  await spaeter('Notiz');
  const abfahrt = await spaeter('Ablegen');
  // Arrival at hour 2, note at 3, departure at 4: the note does not end the stay, which gives 4 −
  // 2 = 2.
  expect(await dauer()).toBe('2 h');

  const gelesen = vi.spyOn(tuer.speicher, 'wo');
  expect(await dauer()).toBe('2 h');
  expect(gelesen).not.toHaveBeenCalled();

  const werte = (await tuer.ereignisLaden(abfahrt))?.aktuell.werte;
  gelungen(await tuer.ereignisAendern(abfahrt, { ...werte, ausgeblendet: 'ja' }));
  expect(await dauer()).toBeUndefined();
  const notiz = (await tuer.ereignisartenListe()).find((art) => nameVon(art) === 'Notiz');
  if (!notiz) throw new Error('no kind');
  await tuer.mitVerlaufAendern(
    'ereignisart',
    notiz.objekt.id,
    notiz,
    { bezeichnung: 'Abfahrt' },
    [],
  );
  // The departure at hour 4 is hidden, and the renamed note at hour 3 now counts as one: 3 − 2 =
  // 1.
  expect(await dauer()).toBe('1 h');
});
