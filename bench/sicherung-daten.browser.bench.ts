/*
 * Measures the reminder on databases of one and ten years, then writes, reads and restores a
 * backup of the larger one. The order is fixed: reading needs the file that writing left in datei,
 * and restoring needs what reading left in gelesen.
 */
import { expect, test } from 'vitest';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher } from '../src/kern/daten/speicher/index.ts';
import { fuelle } from './fuellung/index.ts';
import { loeschen } from './loeschen.ts';
import { messe, messeVergleich } from './messen.ts';

const LAEUFE = 1;

test('the backup of ten years without files, and its reminder', async (kontext) => {
  const kurz = await gefuellt(1);
  const lang = await gefuellt(10);
  const erinnerung = { was: 'reminder of the next backup', laeufe: 41 };
  await messeVergleich(kontext, erinnerung, [kurz, lang], (tuer) => tuer.sicherungErinnerung());

  let datei = new Blob();
  await messe(kontext, 'back up ten years', LAEUFE, async () => {
    datei = (await lang.sicherungErzeugen()).bytes;
  });
  const groesse = `${(datei.size / 1e6).toFixed(1)} MB`;
  // Read once untimed, which gives the variable its type and the restore a value.
  let gelesen = await lang.sicherungLesen(datei);
  const lesen = async () => {
    gelesen = await lang.sicherungLesen(datei);
  };
  await messe(kontext, 'read the backup of ten years', LAEUFE, lesen, groesse);
  await messe(kontext, 'restore ten years', LAEUFE, () => lang.sicherungEinspielen(gelesen));
  // Shows that the large filling is there after the restore.
  expect(await lang.speicher.anzahl('ereignisse')).toBeGreaterThan(50_000);
  for (const tuer of [kurz, lang]) await loeschen(tuer.speicher as IdbSpeicher);
});

async function gefuellt(jahre: number): Promise<Daten> {
  const speicher = new IdbSpeicher(`messung-sicherung-${jahre}`);
  // An aborted run may have left a database of this name, and its rows would add to the new ones.
  await loeschen(speicher);
  await fuelle(await speicher.oeffnen(), jahre);
  return new Daten(speicher);
}
