/*
 * Times the pages about places with a real document: a harbour with 300 visits, the list of 2,000
 * places, the form for a visit, and the question after an arrival. `heimathafen` writes places and
 * visits before the pages are set up. The first opening is timed by hand ahead of the repeated
 * ones, because it has to happen without digests.
 */
import { expect, test } from 'vitest';
import { neueSeiten, oeffnen, texte, wurzel } from '../src/anwendung/beispiele/seiten.ts';
import { Daten } from '../src/daten.ts';
import { IdbSpeicher, type Schreibeintrag } from '../src/kern/daten/speicher/index.ts';
import { neueSaetze } from '../src/orte/daten/schreiben.ts';
import { aufenthalt, istZiel } from '../src/orte/regeln/reiseorte/index.ts';
import { fuelle } from './fuellung.ts';
import { messe, zeileMelden } from './messen.ts';

const NAME = 'messung-orte';
const BESUCHE = 300;
const ORTE = 2_000;

test('a home harbour that has seen 300 trips, among 2,000 places', async (t) => {
  // Not awaited: IndexedDB takes requests for one name in order, so the opening waits for the
  // deletion.
  indexedDB.deleteDatabase(NAME);
  const speicher = await new IdbSpeicher(NAME).oeffnen();
  const { aktivitaetIds } = await fuelle(speicher, { jahre: 10 });
  const tuer = new Daten(speicher);
  await tuer.starten();
  const reisen = aktivitaetIds.slice(0, BESUCHE);
  const hafen = await heimathafen(tuer, reisen);
  neueSeiten(tuer);
  // Returns a function, so that `messe` can call it for each round; asking for the size includes
  // the layout.
  const seite = (adresse: string) => async () => {
    await oeffnen(adresse);
    wurzel.getBoundingClientRect();
  };

  // The visits appear later than the page itself, so this looks once a frame until their text is
  // there.
  const besuche = async () => {
    while (!wurzel.textContent?.includes('Zuletzt dort')) await new Promise(requestAnimationFrame);
  };

  const beginn = performance.now();
  // Both rows count from the same `beginn`: a page after 80 ms and visits after 200 give 80 and
  // 200, not 120.
  const einmalig = (was: string) =>
    zeileMelden(t, { was, ms: performance.now() - beginn, laeufe: 1, bemerkung: 'no digests yet' });
  await seite(`#/ort/${hafen}`)();
  einmalig('page: home harbour, first after a restore');
  await besuche();
  einmalig('its visits, first after a restore');
  expect(texte('.eintrag').filter((text) => text.includes('Aufenthalt'))).toHaveLength(BESUCHE);
  await messe(t, 'page: home harbour with its 300 visits', 11, () =>
    seite(`#/ort/${hafen}`)().then(besuche),
  );
  await messe(t, 'page: 2,000 places', 5, seite('#/orte'));
  await messe(t, 'page: record a visit', 5, seite(`#/aktivitaet/${reisen[0]}/besuch/neu`));

  const zeit = { datum: '2026-06-30', zeit: '18:00', zeitpunkt: '2026-06-30T18:00' };
  // Handed over without being stored. It lies at the position of `Steg 0`, so the harbour is the
  // expected suggestion.
  const ankunft = { id: 'ev-offen', artName: 'Anlegen', ...zeit, breite: 53, laenge: 8 };
  await messe(t, 'question after an arrival, 2,000 places', 41, async () => {
    const frage = await tuer.reiseortFrage(reisen[0] ?? '', [ankunft]);
    expect(frage?.vorschlag?.ortId).toBe(hafen);
  });
  // An open connection would block the deletion.
  speicher.db?.close();
  indexedDB.deleteDatabase(NAME);
});

/** Adds places, and to the first of them one visit on each trip, at an arrival that has a stay. */
async function heimathafen(tuer: Daten, reisen: readonly string[]): Promise<string> {
  const jetzt = tuer.jetzt();
  // Fills up to 2,000: with 12 places already there, 1,988 are added. They lie 0.01 degrees of
  // latitude apart.
  const orte = Array.from({ length: ORTE - (await tuer.orteListe()).length }, (_, i) => {
    const werte = { bezeichnung: `Steg ${i}`, positionBreite: 53 + i / 100, positionLaenge: 8 };
    return neueSaetze(tuer, 'ort', werte, jetzt);
  });
  const ortId = orte[0]?.id ?? '';
  const saetze: Schreibeintrag[] = orte.flatMap(({ speichern }) => speichern);
  for (const aktivitaetId of reisen) {
    const tage = (await tuer.logbuchLaden(aktivitaetId))?.abschnitte ?? [];
    const zeilen = tage.flatMap((tag) => tag.ereignisse).filter((z) => z.art === 'ereignis');
    // The first arrival of the trip that has a stay; without one the visit gets neither date nor
    // event.
    const halt = zeilen.find(({ id, artName }) => istZiel(artName) && aufenthalt(zeilen, id));
    const werte = { status: 'besucht', ortId, datum: halt?.datum ?? null, ausstattung: ['strom'] };
    const bezug = { aktivitaetId, ereignisId: halt?.id };
    saetze.push(...neueSaetze(tuer, 'besuch', werte, jetzt, bezug).speichern);
  }
  await tuer.speicher.mehrereSpeichern(saetze);
  return ortId;
}
