/*
 * Times common calls of the data layer on a real IndexedDB, each over a store with one year of
 * history and one with ten, so that a call whose cost grows with the history stands out. Both
 * stores are filled before the first measurement and deleted at the end. The calls that save
 * something add to the same stores as they are repeated.
 */
import { expect, test } from 'vitest';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher } from '../src/kern/daten/speicher/index.ts';
import { type Fuellung, fuelle } from './fuellung.ts';
import { messe, messeVergleich } from './messen.ts';

const LAEUFE = 41;

interface Bestand extends Fuellung {
  readonly tuer: Daten;
}

/** What pages do all the time, over the same persons and vehicles with a short or a long history. */
const MESSUNGEN: Record<string, (bestand: Bestand) => Promise<unknown>> = {
  'start the data door': ({ tuer }) => tuer.starten(),
  'list 200 persons': async ({ tuer }) =>
    expect(await tuer.mitVerlaufListe('personen', 'person')).toHaveLength(200),
  'load one person with history': async ({ tuer, personIds: [id = ''] }) =>
    expect(await tuer.mitVerlaufLaden('personen', id)).toMatchObject({ aktuell: { nr: 3 } }),
  'the 100 events of one activity': async ({ tuer, aktivitaetIds: [id = ''] }) => {
    // Two steps as on a page: first the events through the index of their activity, then the
    // histories of just those events.
    const ereignisse = await tuer.speicher.wo('ereignisse', 'aktivitaetId', id);
    expect(await tuer.verlaeufeVon(ereignisse, 'ereignis')).toHaveLength(110);
  },
  'display settings of the device': ({ tuer }) => tuer.geraetAnzeige(),
  'device document with secrets': ({ tuer }) => tuer.rcGeraet(),
  'documents by prefix among the tracks': ({ tuer }) =>
    tuer.speicher.woBeginnt('einstellungen', 'id', 'wache-'),
  'save a new object': ({ tuer }) =>
    tuer.mitVerlaufAnlegen('adressen', 'adresse', 'ad', { bezeichnung: 'Werft' }),
  'save a setting': ({ tuer }) => tuer.rcSchreiben({ cockpitSeite: 1 }),
};

test('the data door after one year and after ten', async (kontext) => {
  const kurz = await gefuellt(1);
  const lang = await gefuellt(10);
  for (const [was, arbeit] of Object.entries(MESSUNGEN)) {
    await messeVergleich(
      kontext,
      `${was}, ten years`,
      LAEUFE,
      () => arbeit(kurz),
      () => arbeit(lang),
    );
  }
  // Reads every entry without an index, as a yardstick for the calls above, and only three times.
  const alles = () => lang.tuer.speicher.alle('verlaeufe');
  await messe(kontext, 'for comparison: the whole history of ten years', 3, alles);
  for (const { tuer } of [kurz, lang]) await loeschen(tuer.speicher as IdbSpeicher);
});

async function gefuellt(jahre: number): Promise<Bestand> {
  const speicher = new IdbSpeicher(`messung-daten-${jahre}`);
  // An earlier run that broke off may have left a database of this name, and its records would mix
  // with the new filling.
  await loeschen(speicher);
  const fuellung = await fuelle(await speicher.oeffnen(), { jahre });
  const tuer = new Daten(speicher);
  // Gives the device document a secret, so that reading it with secrets has one to deal with.
  await tuer.rcSchreiben({ kontoToken: 'geheim' });
  return { ...fuellung, tuer };
}

function loeschen({ db, name }: IdbSpeicher): Promise<unknown> {
  // An open connection holds up the deletion, so it is closed first. Before the first opening
  // there is none, hence the question mark.
  db?.close();
  return new Promise((fertig) => {
    indexedDB.deleteDatabase(name).onsuccess = fertig;
  });
}
