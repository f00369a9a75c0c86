/*
 * Drives the built application in a real browser through making, opening and restoring backups.
 * The first test makes its file through the application's own pages; the other two write files
 * with Sicherung.bauen and restore them by way of einspielen. The test with the killed browser
 * starts the same profile folder again and again and reads the database directly with standAuf to
 * see which backup it holds. Everything that touches the disk goes into the folder in ordner,
 * which is new for every test, so the helpers work only while a test runs.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as warten } from 'node:timers/promises';
import { type BrowserContext, chromium, type Page } from 'playwright';
import { afterEach, beforeEach, expect, test } from 'vitest';
import * as Sicherung from '../src/austausch/regeln/sicherung/index.ts';
import { chromiumPfad } from '../werkzeug/chromium.mjs';
import { dienen } from '../werkzeug/server.mjs';
import { GEDULD_MS, gehe, mitAnwendung, moduleDa } from './bordmittel.ts';

/**
 * The view that code inside seite.evaluate has of the page's global scope. The import type is
 * erased, so nothing of the application is loaded into the test process.
 */
type Anwendungsfenster = { DV: typeof import('../src/dv.ts').DV };

const WORT = 'Ankerplatz7';
const WIEDERHERSTELLEN = '#/einstellungen/wiederherstellen';

let ordner = '';

beforeEach(async () => {
  // mkdtemp appends random characters to this prefix, so runs side by side don't share files or
  // the browser profile.
  ordner = await mkdtemp(join(tmpdir(), 'drovalin-sicherung-'));
});
// A browser that has just ended may still be writing its last files.
afterEach(() => rm(ordner, { recursive: true, force: true, maxRetries: 5 }));

test('a backup brings back the device as it was when it was made', async () => {
  await mitAnwendung(
    async ({ seite }) => {
      await neuesFahrzeug(seite, 'Möwe');
      await gehe(seite, '#/auswahl');
      await seite.getByText('Du hast noch nie eine Sicherung erstellt.').waitFor();
      await seite.getByRole('link', { name: 'Jetzt sichern' }).click();
      await seite.getByLabel('Schlüsselwort', { exact: true }).fill(WORT);
      await seite.getByLabel('Schlüsselwort wiederholen').fill(WORT);
      await seite.getByRole('button', { name: 'Sicherung erstellen' }).click();
      await seite.getByText('1 Fahrzeuge; ohne Dokumente und Scans', { exact: true }).waitFor();
      // The wait is set up before the tap and awaited after it. Begun afterwards, it could miss a
      // download that starts at once.
      const ausgabe = seite.waitForEvent('download');
      await seite.getByRole('button', { name: 'Auf dem Gerät speichern' }).click();
      const datei = await ausgabe;
      // The clock is set to 08:05 UTC, and the name carries 09-05, the German winter time one hour
      // ahead.
      expect(datei.suggestedFilename()).toBe('Drovalin-Sicherung_2026-03-03_09-05.dvsicherung');
      const pfad = join(ordner, datei.suggestedFilename());
      // Playwright deletes its own copy of a download when the context closes, so the file moves
      // to a path that the test owns and can choose again below.
      await datei.saveAs(pfad);

      // Makes the device differ from the backup, which holds only Möwe. Without this second
      // vehicle a restore that does nothing would pass.
      await neuesFahrzeug(seite, 'Zweitboot');
      await gehe(seite, '#/auswahl');
      // count() looks once and doesn't wait. Without this heading, the expected 0 could come from
      // a page that isn't drawn yet.
      await seite.getByRole('heading', { name: 'Hauptmenü' }).waitFor();
      expect(await seite.getByText('Jetzt sichern').count()).toBe(0);
      await gehe(seite, WIEDERHERSTELLEN);
      await seite.getByLabel('Sicherungsdatei auswählen').setInputFiles(pfad);
      // Differs from WORT in its last character. The file stays chosen after the refusal, so the
      // second try gives just the right word.
      await oeffnenMit(seite, 'Ankerplatz8');
      const falsch = 'Das Schlüsselwort stimmt nicht, oder die Datei ist beschädigt.';
      await seite.getByText(falsch, { exact: true }).waitFor();
      await oeffnenMit(seite, WORT);
      // The row has the number in the backup before the number on the device: 1 for Möwe alone, 2
      // for Möwe and Zweitboot.
      await seite.getByRole('row', { name: 'Fahrzeuge 1 2', exact: true }).waitFor();

      const knopf = seite.getByRole('button', { name: 'Jetzt wiederherstellen' });
      // Nothing may be replaced before the box is ticked, so the button has to be locked at this
      // point.
      expect(await knopf.isDisabled()).toBe(true);
      await seite.getByLabel('Ich weiß es: Alle Daten').check();
      await knopf.click();
      await seite
        .getByText(
          'Wiederhergestellt: Die Sicherung vom 03.03.2026, 09:05 Uhr ist jetzt auf diesem Gerät.',
          { exact: true },
        )
        .waitFor();
      await gehe(seite, '#/fahrzeuge');
      // Waiting for Möwe first proves that the list is drawn; only then does a count of 0 for
      // Zweitboot mean that it is gone.
      await seite.getByRole('link', { name: 'Möwe' }).waitFor();
      expect(await seite.getByText('Zweitboot').count()).toBe(0);
    },
    { zeit: '2026-03-03T08:05:00Z' },
  );
});

test('when the application cannot go on with the restored data, it says so and starts anew', async () => {
  const datei = await sicherung('neu', { tabellen: { tiere: [{ id: 'ti-1' }] } });
  await mitAnwendung(async ({ seite }) => {
    await moduleDa(seite);
    await seite.evaluate(() => {
      const { DV } = globalThis as unknown as Anwendungsfenster;
      // Replaced on the prototype, so it holds for whichever instance the page uses. The change
      // lives in this document alone: after the new start the class is loaded afresh and starten
      // works again.
      DV.Daten.prototype.starten = () => Promise.reject(new Error('Kein Speicher.'));
    });
    // Answered by itself: the notice can come while the tap is still under way, and holds it up.
    const hinweis = new Promise<string>((gesehen) => {
      seite.once('dialog', (dialog) => dialog.accept().then(() => gesehen(dialog.message())));
    });
    await einspielen(seite, datei);
    expect(await hinweis).toContain('sind jetzt auf diesem Gerät');
    await seite.getByRole('heading', { name: 'Willkommen an Bord' }).waitFor();
    await gehe(seite, WIEDERHERSTELLEN);
    await seite.getByLabel('Sicherungsdatei auswählen').setInputFiles(datei);
    // One animal in the file and one on the device: the data did arrive, although the application
    // couldn't go on with it in the old page.
    await seite.getByRole('row', { name: 'Tiere 1 1', exact: true }).waitFor();
  });
});

// Five starts of a browser take long on a busy machine, so this test has more time.
test('a browser killed in the middle of a restore leaves all of the old data or all of the new', async () => {
  // One server for all the starts. The database belongs to the origin, so another address would
  // show the browser an empty device.
  const server = await dienen('dist');
  const dateien = { alt: await grosseSicherung('alt'), neu: await grosseSicherung('neu') };
  try {
    let browser = await geraetStarten(server.adresse);
    await einspielen(browser.seite, dateien.alt);
    // einspielen returns once the tap is done, so this measures from the tap to the message. The
    // waits below begin at the same point and can be compared with it.
    const beginn = performance.now();
    await browser.seite.getByText('Wiederhergestellt').waitFor();
    const dauer = performance.now() - beginn;
    let stand = await standAuf(browser.seite);
    expect(stand).toBe('alt');

    // Parts of the measured time. If the restore took 1000 ms, the browser is killed about 300,
    // 700, 1000 and 1400 ms after the tap, so from well within the restore to probably after its
    // end.
    for (const anteil of [0.3, 0.7, 1, 1.4]) {
      // Restores whichever backup is not on the device. Restoring the same one again would hide a
      // mixture, as old and new would bear one name.
      await einspielen(browser.seite, stand === 'alt' ? dateien.neu : dateien.alt);
      await warten(dauer * anteil);
      await browser.toeten();
      browser = await geraetStarten(server.adresse);
      stand = await standAuf(browser.seite);
      // A mixture reads 'alt and neu' and missing records read as a list of counts, so both fail
      // here. Either whole state is fine, and it decides what the next round restores.
      expect(['alt', 'neu']).toContain(stand);
    }
    await browser.kontext.close();
  } finally {
    await server.beenden();
  }
});

async function neuesFahrzeug(seite: Page, name: string): Promise<void> {
  await gehe(seite, '#/neu');
  await seite.getByRole('radio', { name: 'Motorboot', exact: true }).check();
  await seite.getByLabel('Bezeichnung', { exact: true }).fill(name);
  await seite.getByRole('button', { name: 'Speichern' }).click();
  // Waits until the application shows the new vehicle, so that the caller's next gehe doesn't
  // overtake the saving.
  await seite.getByRole('heading', { name }).waitFor();
}

async function oeffnenMit(seite: Page, wort: string): Promise<void> {
  await seite.getByLabel('Schlüsselwort').fill(wort);
  await seite.getByRole('button', { name: 'Öffnen' }).click();
}

/** Goes as far as the tap that replaces everything. */
async function einspielen(seite: Page, datei: string): Promise<void> {
  // No keyword is given on the way, so this suits files from sicherung(), not the one that the
  // first test makes with WORT.
  await gehe(seite, WIEDERHERSTELLEN);
  await seite.getByLabel('Sicherungsdatei auswählen').setInputFiles(datei);
  await seite.getByLabel('Ich weiß es: Alle Daten').check();
  await seite.getByRole('button', { name: 'Jetzt wiederherstellen' }).click();
}

/**
 * With these sizes a backup has 1 + 4,000 + 4,000 + 20 = 8,021 records and 20 × 500,000 =
 * 10,000,000 bytes of photos. standAuf expects the same numbers.
 */
const SAETZE = 4_000;
const FOTOS = 20;
const FOTO_BYTES = 500_000;

/** A backup that takes a while to restore. Every record and every file in it bears its name. */
function grosseSicherung(stand: string): Promise<string> {
  // The name is part of the identifier, as in 'vl-alt-0' and 'vl-neu-0'. Records of the two
  // backups therefore never overwrite one another, and leftovers show up in the counts.
  const saetze = (praefix: string, anzahl: number, mehr: (i: number) => object) =>
    Array.from({ length: anzahl }, (_, i) => ({
      id: `${praefix}-${stand}-${i}`,
      stand,
      ...mehr(i),
    }));
  // The number in $datei is the place of the photo in the list of blobs handed to sicherung, so
  // there have to be as many blobs as records in dateien.
  const tabellen = {
    datenraeume: saetze('dr', 1, () => ({ name: stand })),
    verlaeufe: saetze('vl', SAETZE, (i) => ({ objektId: `fz-${i}`, nr: 1, werte: {} })),
    dateien: saetze('dt', FOTOS, (i) => ({ mime: 'image/jpeg', inhalt: { $datei: i } })),
    ereignisse: saetze('er', SAETZE, (i) => ({ aktivitaetId: `ak-${i % 100}` })),
  };
  // 'alt' followed by 499,997 spaces. The characters are plain ASCII, so the length in characters
  // is the length in bytes, and standAuf gets the name back with trim().
  const foto = new Blob([stand.padEnd(FOTO_BYTES)]);
  return sicherung(stand, { mitDateien: true, tabellen }, Array(FOTOS).fill(foto));
}

async function sicherung(name: string, angaben: object, dateien: Blob[] = []): Promise<string> {
  const erstelltAm = '2026-03-03T08:05:00.000Z';
  // angaben comes last, so a caller can also replace one of the fields before it.
  const kopf = { format: Sicherung.FORMAT, dbVersion: 16, erstelltAm, ...angaben };
  const pfad = join(ordner, `${name}.dvsicherung`);
  await writeFile(pfad, (await Sicherung.bauen(kopf, dateien)).stream());
  return pfad;
}

interface Geraet {
  readonly kontext: BrowserContext;
  readonly seite: Page;
  /** Ends every process of the browser at once, as a dead battery would. */
  toeten(): Promise<void>;
}

/** The same device each time: its browser keeps its data in one folder. */
async function geraetStarten(adresse: string): Promise<Geraet> {
  // The profile lies in ordner, so what one browser stored is there for the next, and the folder
  // goes away after the test. Two browsers can't use it at once, so the earlier one must have
  // ended.
  const kontext = await chromium.launchPersistentContext(join(ordner, 'profil'), {
    executablePath: chromiumPfad() ?? undefined,
  });
  kontext.setDefaultTimeout(GEDULD_MS);
  const seite = await kontext.newPage();
  await seite.goto(adresse);
  await seite.getByRole('link', { name: 'Programm starten' }).waitFor();
  // A session for the browser as a whole, not for a page, because the process list belongs to the
  // browser. browser() may give null, and then the test stops here, not later in toeten.
  const pruefstand = await kontext.browser()?.newBrowserCDPSession();
  if (!pruefstand) throw new Error('This browser does not tell its processes.');
  return {
    kontext,
    seite,
    async toeten() {
      const { processInfo } = await pruefstand.send('SystemInfo.getProcessInfo');
      const browser = processInfo.find(({ type }) => type === 'browser');
      if (!browser) throw new Error('This browser does not tell its own process.');
      // Listens before the kill, so the event can't be missed. Awaiting it keeps geraetStarten
      // from opening the profile while the old browser still holds it. The negative number below
      // addresses the process group that the browser leads.
      const ende = new Promise((fertig) => kontext.once('close', fertig));
      // The whole group: one by one, the later ones may already have ended by themselves.
      process.kill(-browser.id, 'SIGKILL');
      await ende;
    },
  };
}

/** The name that all records and files on the device bear; anything else when they don't agree. */
async function standAuf(seite: Page): Promise<string> {
  await moduleDa(seite);
  // The function runs in the page and can't see the constants of this module, so they are passed
  // in as arguments.
  return seite.evaluate(
    async ([saetze, fotos]) => {
      const { DV } = globalThis as unknown as Anwendungsfenster;
      const speicher = await new DV.Speicher.IdbSpeicher().oeffnen();
      const { datenraeume, verlaeufe, ereignisse, dateien } = await speicher.alleTabellen();
      speicher.db?.close();
      const anzahlen = [datenraeume, verlaeufe, ereignisse, dateien].map((liste) => liste.length);
      // Lists are compared as text, here '1,4000,4000,20'. With three records of verlaeufe
      // missing, the answer is '1,3997,4000,20 records', which no test accepts as a name.
      if (`${anzahlen}` !== `${[1, saetze, saetze, fotos]}`) return `${anzahlen} records`;
      const texte = await Promise.all(dateien.map(({ inhalt }) => (inhalt as Blob).text()));
      const staende = [...datenraeume, ...verlaeufe, ...ereignisse].map((satz) =>
        Reflect.get(satz, 'stand'),
      );
      // The set leaves a single name if everything agrees, giving 'alt', and otherwise something
      // like 'alt and neu'.
      return [...new Set([...staende, ...texte.map((text) => text.trim())])].join(' and ');
    },
    [SAETZE, FOTOS] as const,
  );
}
