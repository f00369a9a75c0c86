/*
 * Fills a database with ten years, gives the boat away, then times three kinds of files and the
 * preview of an import. All stores work on the same database by its name. Every connection is
 * noted, because the database is deleted at the end.
 */
import { expect, test } from 'vitest';
import { gelungen } from '../src/anwendung/beispiele/tuer.ts';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher } from '../src/kern/daten/speicher/index.ts';
import { fuelle } from './fuellung/index.ts';
import { loeschen } from './loeschen.ts';
import { GRENZEN, messe } from './messen.ts';

const ZEILEN = 1000;

test('a boat of ten years is handed over, and tables go out and in', async (kontext) => {
  const speicher = new IdbSpeicher('messung-uebergabe');
  await loeschen(speicher);
  const { stamm } = await fuelle(await speicher.oeffnen(), 10);
  const offene: IdbSpeicher[] = [];
  // A new store over the same database starts with empty memory, as after a start of the
  // application.
  const frisch = async () => {
    const weiterer = await new IdbSpeicher(speicher.name).oeffnen();
    offene.push(weiterer);
    const tuer = new Daten(weiterer);
    await tuer.starten();
    return tuer;
  };
  // This one serves all repeated runs, so their times are those of a store already in use. The
  // first time comes from a fresh one.
  const tuer = await frisch();
  const { id } = stamm.boot;
  const abgabe = { datum: tuer.heute(), grund: 'verkauft' };
  gelungen(await tuer.fahrzeugAbgeben(id, abgabe));
  const arbeiten: [string, (tuer: Daten) => Promise<{ readonly ok: boolean }>][] = [
    ['hand-over file without contents', (t) => t.uebergabeErzeugen(id, { mitDateien: false })],
    ['technical record', (t) => t.akteErzeugen(id)],
    ['export of all three tables', (t) => t.exportDatei(['fahrzeuge', 'kosten', 'orte'], 'xlsx')],
  ];
  for (const [was, arbeit] of arbeiten) {
    // Each on a device that was just started: the store holds nothing in memory yet.
    const zuerst = await frisch();
    const beginn = performance.now();
    expect(await arbeit(zuerst)).toMatchObject({ ok: true });
    const dauer = Math.round(performance.now() - beginn);
    await messe(kontext, was, 5, () => arbeit(tuer), `${dauer} ms the first time`, GRENZEN.datei);
  }

  const zeilen = Array.from({ length: ZEILEN }, (_, i) => [
    `Boot ${i}`,
    `DE-${i}`,
    '7,5',
    '3.080 kg',
    '3.11.98',
    'Dies',
  ]);
  // Goes with the cells of a row by position: "7,5" belongs to laenge and "3.080 kg" to
  // gesamtgewicht. Adding a column means changing both lists.
  const zuordnung = [
    'bezeichnung',
    'hin',
    'laenge',
    'gesamtgewicht',
    'erstzulassung',
    'kraftstoff',
  ];
  const angaben = { zeilen, zuordnung, artId: 'motorboot' };
  // Each run must count all 1,000 rows as new, so rows that are no longer understood fail the
  // bench.
  const vorschau = async () =>
    expect(await tuer.importVorschau(angaben)).toMatchObject({ zaehlung: { neu: ZEILEN } });
  await messe(kontext, 'preview of an import', 9, vorschau, '1,000 rows', GRENZEN.vorschau);
  // IndexedDB holds back the deletion of a database while a connection to it is open.
  for (const { db } of offene) db?.close();
  await loeschen(speicher);
});
