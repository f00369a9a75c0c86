/*
 * Opens the same named database twice and checks that the first window's overview follows a
 * completion written by the second, and then a restore of an earlier backup.
 */
import { expect, test } from 'vitest';
import { angelegt, idVon } from '../../anwendung/beispiele/tuer.ts';
import { geoeffnet, tuerUeber } from '../../kern/daten/beispiele/umgebung.ts';

test('the completions held in memory follow the writes of another window, and a restore', async () => {
  const { tuer, name } = await tuerUeber();
  await tuer.starten();
  const fz = await angelegt(tuer, 'auto', 'Kombi');
  const roh = { bezeichnung: 'Öl', kategorie: 'wartung', kalenderWert: 1, zuletztAm: '2020-01-01' };
  await idVon(tuer.fristAnlegen(fz, null, roh));
  const ueberfaellige = async () => (await tuer.fristenUebersicht())[fz]?.ueberfaellig;
  // Taken while the starting completion of 2020 is the latest, so restoring it must bring the
  // overdue state back.
  const sicherung = await tuer.speicher.alleTabellen();
  expect(await ueberfaellige()).toBe(1);

  const heute = { datum: tuer.heute(), erstelltAm: tuer.jetzt() };
  // Copies the start under a new id with today's date, which moves the one-year limit into the
  // future.
  const erledigt = sicherung.durchfuehrungen.map((erste) => ({ ...erste, ...heute, id: 'du-2' }));
  const anderes = await geoeffnet(name);
  // Written past the first window's own methods, so its memory has to learn of it from outside.
  await anderes.mehrereSpeichern(
    erledigt.map((objekt) => ({ tabelle: 'durchfuehrungen', objekt })),
  );
  expect(await ueberfaellige()).toBe(0);
  await tuer.speicher.ersetzenAlles(sicherung);
  expect(await ueberfaellige()).toBe(1);
});
