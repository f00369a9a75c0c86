/*
 * Lets different versions of the application meet on one service, or on one store, and checks that
 * no data is lost between them. An earlier and a later version are built from changed sources and
 * run beside today's. Most tests make a change on one device, synchronise the devices in a chosen
 * order and then compare what each one holds. The first test does without the service and
 * exchanges the served application under an open browser window. Service and clock are made anew
 * for each test, and all devices of a test share them.
 */
import { cp, rm } from 'node:fs/promises';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { laufendeReise } from '../src/anwendung/beispiele/reise.ts';
import { angelegt, gelungen, neuePerson } from '../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../src/anwendung/beispiele/uhr.ts';
import { Daten } from '../src/daten.ts';
import type { DatenOptionen } from '../src/kern/daten/daten.ts';
import { MemorySpeicher } from '../src/kern/daten/speicher/index.ts';
import { neuester, type Objekttyp, type VerlaufEintrag } from '../src/kern/regeln/verlauf.ts';
import type { Werte } from '../src/kern/regeln/werte.ts';
import { Testnetz } from '../src/konto/daten/beispiele/dienst.ts';
import { gehe, mitAnwendung, moduleDa, tippen } from './bordmittel.ts';
import { anwendungVon, FRUEHER, kernVon, mitnehmen, SPAETER } from './fassungen.ts';
import { wacheStarten } from './wache.ts';

let dienst: Testnetz;
let uhr: Uhr;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  uhr = new Uhr();
});
afterEach(() => dienst.beenden());

test('a watch that an older window began goes on when that one is loaded anew', async () => {
  const ordner = await anwendungVon(FRUEHER);
  await mitAnwendung(
    async (anwendung) => {
      // The window opens with the older application, which is served from the folder.
      const { seite, kontext, adresse, offlineBereit } = anwendung;
      await offlineBereit();
      await moduleDa(seite);
      // The folder being served now gets today's application, as an update on the server would do
      // it. That one must have been built into `dist` before.
      await rm(ordner, { recursive: true });
      await cp('dist', ordner, { recursive: true });
      // Asks for the new service worker at once instead of waiting until the browser looks for it.
      await seite.evaluate(async () => (await navigator.serviceWorker.ready).update());
      await seite.getByText('Eine neue Version von Drovalin ist bereit.').waitFor();
      const neues = await kontext.newPage();
      await neues.goto(`${adresse}#/auswahl`);
      // It looks for running watches, and the store keeps what it finds.
      await moduleDa(neues);
      await neues.waitForTimeout(1000);

      // The watch begins in the older window while the newer version is already running beside it.
      // The newer window then closes, so that the reloaded one alone can go on with the watch.
      const hier = await wacheStarten(anwendung);
      await neues.close();
      // The page of the watch would ask for its own one alone.
      await gehe(seite, '#/auswahl');
      await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
      await tippen(seite.getByRole('button', { name: 'Jetzt neu laden' }));
      await seite.getByText('Eine neue Version').waitFor({ state: 'detached' });
      await seite.getByRole('heading').first().waitFor();
      // The position moves further west with each report. The alarm shows that the watch was still
      // at work after the reload, though nobody began it again.
      for (const longitude of [9.99, 9.98, 9.97, 9.96]) await hier({ longitude });
      await seite.getByRole('alertdialog', { name: 'STANDORT-ALARM' }).waitFor();
    },
    { ordner },
  );
});

test('a device gets with its update what it could not read before, and sends what it kept', async () => {
  const neues = await dienst.geraet({ uhr });
  const altes = await geraetMit(FRUEHER);
  await angelegt(neues, 'motorboot', 'Möwe');
  const { id } = gelungen(await neues.tierAnlegen({ bezeichnung: 'Rex', tierart: 'Hund' }));
  gelungen(await neues.merkmalAnlegen('Rigg'));
  await neues.einstellungSchreiben({ id: 'wechselpunkte-ak-1', von: 'neu' });
  await ab(neues);
  // The older version meets records that it has no place for. It has to count them as skipped, not
  // fail.
  expect((await ab(altes)).uebersprungen).toBeGreaterThan(0);
  // In the earlier version this document stays on its device. It has to go out once the update
  // knows that it is to be shared.
  gelungen(await altes.merkmalAnlegen('Kiel'));
  await altes.einstellungSchreiben({ id: 'wechselpunkte-ak-2', von: 'alt' });
  // So many that the next fetch does not reach back.
  for (let i = 0; i < 120; i++) await neues.einstellungSchreiben({ id: `wechsel-${i}` });
  for (const tuer of [neues, altes]) await ab(tuer);

  // Same data, today's code: what was skipped has to be fetched now, although many later changes
  // lie on top of it.
  const aktualisiert = await mitUpdate(altes);
  expect(await ab(aktualisiert)).toMatchObject({ uebersprungen: 0 });
  await ab(neues);
  for (const tuer of [neues, aktualisiert]) {
    expect((await tuer.tierLaden(id))?.aktuell.werte).toMatchObject({ tierart: 'Hund' });
    const eigene = (await tuer.merkmaleListe()).filter(({ label }) => /Rigg|Kiel/.test(label));
    // One was made on each device, and each device must know both.
    expect(eigene).toHaveLength(2);
    expect(await tuer.einstellungLesen('wechselpunkte-ak-1')).toMatchObject({ von: 'neu' });
    expect(await tuer.einstellungLesen('wechselpunkte-ak-2')).toMatchObject({ von: 'alt' });
    expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
  }
});

test('a window of an older version that synchronises keeps nothing from the newer one beside it', async () => {
  const anderes = await dienst.geraet({ uhr });
  const neues = await dienst.geraet({ uhr });
  const { Daten: Tuer } = await kernVon(FRUEHER);
  // Two versions work on one and the same store here, like two windows of one browser. What the
  // older one notes about its progress is there for the newer one too.
  const altes = new Tuer(neues.speicher, wie(neues));
  await altes.starten();
  gelungen(await anderes.merkmalAnlegen('Rigg'));
  for (const tuer of [anderes, neues]) await ab(tuer);

  gelungen(await anderes.merkmalAnlegen('Kiel'));
  const { id } = gelungen(await anderes.tierAnlegen({ bezeichnung: 'Rex', tierart: 'Hund' }));
  for (let i = 0; i < 120; i++) await anderes.einstellungSchreiben({ id: `wechsel-${i}` });
  // The order is the point: the older window synchronises before the newer one. If it marked as
  // done what it could not read, the newer one would never ask for it.
  for (const tuer of [anderes, altes, neues]) await ab(tuer);
  expect((await neues.merkmaleListe()).map(({ label }) => label)).toContain('Kiel');
  expect(await neues.tierLaden(id)).not.toBeNull();
});

test('what a later version adds to a record, an older device neither takes away nor shows', async () => {
  const heutiges = await dienst.geraet({ uhr });
  const spaeteres = await geraetMit(SPAETER);
  const anna = await neuePerson(heutiges, 'Anna', { telefon: '0431 1' });
  await inRuhe(heutiges, spaeteres);
  // Today's version has neither field. In the later one the first is private and the second may be
  // seen by everybody.
  await aendern(spaeteres, 'person', anna, { blutgruppe: '0+', sprache: 'Dänisch' });
  await inRuhe(spaeteres, heutiges);
  expect(await werteVon(heutiges, anna)).toMatchObject({ telefon: '0431 1', sprache: 'Dänisch' });

  // Changes two values with today's means and says nothing of the other two, which must come
  // through untouched.
  gelungen(await heutiges.personAendern(anna, { bezeichnung: 'Anne', telefon: '0431 2' }));
  await inRuhe(heutiges, spaeteres);
  const alles = { bezeichnung: 'Anne', telefon: '0431 2', blutgruppe: '0+', sprache: 'Dänisch' };
  expect(await werteVon(spaeteres, anna)).toMatchObject(alles);
  // Neither the telephone numbers nor the blood group may lie on the service in readable form. The
  // language is left out of this check, as it is not private.
  expect((await dienst.texte()).join()).not.toMatch(/0431|0\+"/);
});

test('recordings of a kind that only later versions know outlast an older device, and come with its update', async () => {
  const heutiges = await dienst.geraet({ uhr });
  const spaeteres = await geraetMit(SPAETER);
  const drittes = await geraetMit(SPAETER);
  // The cast gets an identifier past today's types, which do not know this kind of document.
  const wind = async (tuer: Daten) =>
    (await tuer.einstellungLesen('gpswind-ak-1' as never))?.['wind'];
  // Files are synchronised by a call of their own, apart from the records.
  const dateien = async (tuer: Daten) => gelungen(await tuer.dateienAbgleichen());
  const segeln = async (tuer: Daten, breite: number) => {
    const verworfen = 0;
    await tuer.gpsWegSpeichern('ak-1', { punkte: [[breite, 10, 1000 * breite, 1]], verworfen });
    await dateien(tuer);
  };
  for (const tuer of [heutiges, spaeteres, drittes]) {
    await ab(tuer);
    await dateien(tuer);
  }
  await spaeteres.einstellungSchreiben({
    ...{ id: 'gpswind-ak-1', aktivitaetId: 'ak-1', wind: ['SW 5'], geaendertAm: '2026-06-20' },
  } as never);
  // The wind goes up together with the first track. Then today's version, which cannot read the
  // wind, writes to the same recording twice. Only afterwards does the third device fetch, so it
  // sees whether the wind outlasted that.
  await segeln(spaeteres, 54.1);
  await segeln(heutiges, 54.2);
  await segeln(heutiges, 54.3);
  await dateien(drittes);
  expect(await wind(drittes)).toEqual(['SW 5']);
  expect(await wind(heutiges)).toBeUndefined();
  for (const tuer of [drittes, heutiges]) {
    // A file with a part that one side does not understand must not travel back and forth for
    // ever.
    expect(await dateien(tuer)).toMatchObject({ spurHoch: 0, spurRunter: 0 });
  }
  // The update leads to the later version here, as today's has no place for the wind either.
  const aktualisiert = await mitUpdate(heutiges, await kernVon(SPAETER));
  await dateien(aktualisiert);
  expect(await wind(aktualisiert)).toEqual(['SW 5']);
});

test('two versions that lay the same changes together otherwise come to rest', async () => {
  const heutiges = await dienst.geraet({ uhr });
  const spaeteres = await geraetMit(SPAETER);
  const { id } = await laufendeReise(heutiges, { bisDatum: '2026-06-21' });
  await inRuhe(heutiges, spaeteres);
  // The two changes touch different fields. Today's version can take them one by one, but the
  // later one treats these two fields as belonging together, so each may reach another result.
  await aendern(heutiges, 'aktivitaet', id, { bisDatum: '2026-06-28' });
  // Gives the two changes a clear order in time.
  uhr.weiter({ minuten: 1 });
  await aendern(spaeteres, 'aktivitaet', id, { notiz: 'Schlüssel beim Hafenmeister' });
  await inRuhe(spaeteres, heutiges);
  const [hier, dort] = await Promise.all(
    [heutiges, spaeteres].map((tuer) => tuer.aktivitaetLaden(id)),
  );
  // Which values win is left open. What counts is that both devices end with the same ones.
  expect(hier?.aktuell.werte).toEqual(dort?.aktuell.werte);
});

/**
 * Store and data door come from the same build. Each call builds anew, so even two devices of one
 * version share no module.
 */
async function geraetMit(fassung: Parameters<typeof kernVon>[0]): Promise<Daten> {
  const { MemorySpeicher, Daten: Tuer } = await kernVon(fassung);
  return dienst.geraet({ uhr, speicher: new MemorySpeicher(), Tuer });
}

/** As often as minutes pass while nobody touches them. */
async function inRuhe(...geraete: readonly Daten[]): Promise<void> {
  // One round is not enough: what the last device sends reaches the first in the round after.
  // After three rounds a further one must neither send nor fetch anything.
  for (let i = 0; i < 3; i++) for (const tuer of geraete) await ab(tuer);
  for (const tuer of geraete) expect(await ab(tuer)).toMatchObject({ gesendet: 0, geholt: 0 });
}

/** With fields that no form of today has. */
async function aendern(tuer: Daten, typ: Objekttyp, id: string, neu: Werte): Promise<void> {
  const aktuell = neuester(await tuer.verlaufVon(typ, id)) as VerlaufEintrag;
  // The fields are made up from the keys of the new values, so that a version can write what its
  // forms do not offer. Values that are not named keep their current state.
  const felder = Object.keys(neu).map((key) => ({ key, label: key, typ: 'text' as const }));
  const werte = { ...aktuell.werte, ...neu };
  await tuer.mitVerlaufAendern(typ, id, { aktuell }, werte, felder);
}

async function werteVon(tuer: Daten, personId: string) {
  return (await tuer.personLaden(personId))?.aktuell.werte;
}

async function ab(tuer: Daten) {
  return gelungen(await tuer.abgleichAusfuehren());
}

/** The same device, started anew with another version, which is today's unless one is named. */
async function mitUpdate(tuer: Daten, kern = { Daten, MemorySpeicher }): Promise<Daten> {
  // The copy leaves the old store as it is. The new version starts on its own store, with the same
  // clock and secrets and the same service.
  const speicher = new kern.MemorySpeicher();
  await mitnehmen(tuer.speicher, speicher);
  const neu = new kern.Daten(speicher, wie(tuer));
  await neu.starten();
  return neu;
}

function wie({ jetzt, geheimfach }: Daten): DatenOptionen {
  return { jetzt, geheimfach, kontoAnfrage: dienst.anfrage, kontoBytes: dienst.bytes };
}
