/*
 * Tests how papers are stored, shown and given back: a proof with a photo offline, a large PDF
 * through a backup, and files or links from elsewhere that must not run. The first two tests fill
 * in the forms as a user would. The others write their records through `untergeschoben`, which
 * bypasses the forms and returns the addresses to visit. `gehe`, `gespeichert` and `geoeffnet`
 * cover the waits for pages, downloads and opened files.
 */
import { createHash, randomBytes } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { mitAnwendung, moduleDa } from './bordmittel.ts';

/**
 * This gives the page's global `DV` its type and loads nothing at run time.
 */
type Anwendungsfenster = { DV: typeof import('../src/dv.ts').DV };

test('a proof with a photo warns before it expires and opens, all without a network', async () => {
  await mitAnwendung(
    async ({ seite, netz, offlineBereit }) => {
      await offlineBereit();
      await netz(false);
      await seite.reload();
      await gehe(seite, '#/personen');
      await link(seite, 'Person hinzufügen').click();
      await seite.getByLabel('Name', { exact: true }).fill('Anna');
      await speichern(seite, 'Person angelegt.');
      await link(seite, 'Nachweis hinzufügen').click();
      await link(seite, 'Vorschläge ansehen').click();
      const name = 'Führerschein (EU-Kartenführerschein)';
      await seite.getByRole('article', { name }).getByRole('button').click();
      await seite.getByText('Art übernommen.').waitFor();
      // Not to the list of all kinds: the form waits for this one.
      await link(seite, 'Zurück').click();
      await seite.getByLabel('Art des Nachweises').selectOption(name);
      // The clock of this test is set to 2026-03-03, so this date is exactly the 20 days ahead
      // that the page must report.
      await seite.getByLabel('Ablaufdatum des Dokuments').fill('2026-03-23');
      await seite
        .getByLabel('Scan oder Foto')
        .setInputFiles('src/austausch/regeln/pdf/beispiele/farbe.jpg');
      await speichern(seite, 'Nachweis angelegt.');
      await seite.getByText('noch 20 Tage').waitFor();

      await link(seite, 'Personen').click();
      await link(seite, '1 Nachweis läuft bald ab').click();
      await link(seite, name).click();
      // The wait for the window must already be running when the button is pressed, or the event
      // could pass unnoticed.
      const [fenster] = await Promise.all([
        seite.waitForEvent('popup'),
        knopf(seite, 'Öffnen').click(),
      ]);
      // `naturalWidth` stays 0 until the picture is decoded, so this waits for a real image and
      // not just for its element.
      await fenster.waitForFunction(() => document.querySelector('img')?.naturalWidth);
    },
    { zeit: '2026-03-03T08:05:00Z' },
  );
});

test('a large PDF at a component comes back byte for byte, also out of a backup', async () => {
  // The 9 bytes of the header and 20 MiB of random data make 20971529 bytes. Random bytes differ
  // at every place, so a lost or swapped piece changes the checksum.
  const buffer = Buffer.concat([Buffer.from('%PDF-1.4\n'), randomBytes(20 * 1024 ** 2)]);
  await mitAnwendung(async ({ seite }) => {
    await moduleDa(seite);
    const heizung = await seite.evaluate(async () => {
      const daten = (globalThis as unknown as Anwendungsfenster).DV.Ansicht.daten();
      const boot = await daten.fahrzeugAnlegen('motorboot', { bezeichnung: 'Möwe' });
      const teil = await daten.komponenteAnlegen(boot.ok ? boot.id : '', null, 'sonstiges', {
        bezeichnung: 'Heizung',
      });
      return teil.ok && teil.id;
    });
    await gehe(seite, `#/komponente/${heizung}`);
    await link(seite, 'Dokument hinzufügen').click();
    await seite
      .getByLabel('Datei wählen')
      .setInputFiles({ name: 'Anleitung.pdf', mimeType: 'application/pdf', buffer });
    await speichern(seite, 'Dokument abgelegt.');
    // The address holds the record's id. Opening it again after the restore also proves that the
    // backup has kept the ids.
    const adresse = new URL(seite.url()).hash;
    // It checks both ways out of the store: the type and size of what is opened, and the checksum
    // of what is saved.
    const unversehrt = async () => {
      await seite.getByText('Bedienungsanleitung an: Heizung').waitFor();
      expect(await geoeffnet(seite)).toEqual({ type: 'application/pdf', size: buffer.length });
      expect(summe(await readFile(await gespeichert(seite)))).toBe(summe(buffer));
    };
    await unversehrt();

    await gehe(seite, '#/einstellungen/sichern');
    // Playwright dismisses a dialog nobody listens for, so the consent has to be registered before
    // the press. `once` covers one dialog, hence the second registration for the deletion.
    seite.once('dialog', (frage) => frage.accept());
    await knopf(seite, 'Sicherung erstellen').click();
    const sicherung = await gespeichert(seite);
    await gehe(seite, '#/einstellungen/loeschen');
    seite.once('dialog', (frage) => frage.accept());
    await knopf(seite, 'Alle Daten auf diesem Gerät löschen').click();
    await seite.getByText('Alle Daten auf diesem Gerät wurden gelöscht.').waitFor();
    await gehe(seite, '#/einstellungen/wiederherstellen');
    await seite.getByLabel('Sicherungsdatei auswählen').setInputFiles(sicherung);
    await seite.getByLabel('Ich weiß es: Alle Daten').check();
    await knopf(seite, 'Jetzt wiederherstellen').click();
    await seite.getByText('Wiederhergestellt:').waitFor();
    await gehe(seite, adresse);
    await unversehrt();
  });
});

/**
 * If this ever runs in the application's origin, it leaves a mark that the test can look for
 * afterwards.
 */
const SKRIPT = '<script>localStorage.setItem("gelaufen", "ja")</script>';

// `typ` is the type of the stored blob, `mime` what the record says about it. The second case lets
// the two contradict each other.
test.each([
  { was: 'a page', typ: 'text/html', mime: 'text/html', inhalt: SKRIPT },
  {
    was: 'a page that claims to be a picture',
    typ: 'text/html',
    mime: 'image/png',
    inhalt: SKRIPT,
  },
  {
    was: 'a drawing',
    typ: 'image/svg+xml',
    mime: 'image/svg+xml',
    inhalt: `<svg xmlns="http://www.w3.org/2000/svg">${SKRIPT}</svg>`,
  },
])('$was from somebody else has no preview and is only saved', async (datei) => {
  await mitAnwendung(async ({ seite, kontext }) => {
    for (const adresse of await untergeschoben(seite, datei, ['dokument', 'nachweis'])) {
      await gehe(seite, adresse);
      await Promise.all([seite.waitForEvent('download'), knopf(seite, 'Öffnen').click()]);
      expect(await seite.locator('main img').count()).toBe(0);
    }
    // A second page would mean that the file was opened in a window after all.
    expect(kontext.pages()).toHaveLength(1);
    expect(await seite.evaluate(() => localStorage.getItem('gelaufen'))).toBeNull();
  });
});

test('a stored link that is no address in the web stands there as text', async () => {
  await mitAnwendung(async ({ seite }) => {
    const datei = { typ: '', mime: '', inhalt: '' };
    for (const adresse of await untergeschoben(seite, datei, ['link', 'art'])) {
      await gehe(seite, adresse);
      await seite.getByText('javascript:alert(1)').waitFor();
      // Every link on the page must lead inside the application, so the stored address may appear
      // as text but not as a target.
      expect(await seite.locator('a:not([href^="#/"])').count()).toBe(0);
    }
  });
});

/** Puts papers straight into the store, as a file from elsewhere would, and gives their addresses. */
async function untergeschoben(
  seite: Page,
  datei: { typ: string; mime: string; inhalt: string },
  welche: readonly ('dokument' | 'link' | 'art' | 'nachweis')[],
): Promise<string[]> {
  // The global `DV` is used right after this, so the modules must be loaded first.
  await moduleDa(seite);
  const adressen = await seite.evaluate(async ({ typ, mime, inhalt }) => {
    const { DV } = globalThis as unknown as Anwendungsfenster;
    const tuer = DV.Ansicht.daten() as InstanceType<typeof DV.Daten>;
    const boot = await tuer.fahrzeugAnlegen('motorboot', { bezeichnung: 'Möwe' });
    const fahrzeugId = boot.ok ? boot.id : '';
    const boese = 'javascript:alert(1)';
    const dokument = (werte: Record<string, string>) =>
      tuer.mitVerlaufAnlegen(
        'dokumente',
        'dokument',
        'do',
        { bezeichnung: 'Gabe', ...werte },
        { fahrzeugId },
      );
    const mitDatei = await dokument({ quelle: 'datei', dateiTyp: mime });
    const mitLink = await dokument({ quelle: 'link', link: boese });
    const werte = { bezeichnung: 'Gabe', herkunft: 'vorschlag', quelleUrl: boese };
    const art = await tuer.mitVerlaufAnlegen('nachweisarten', 'nachweisart', 'na', werte);
    const besitzer = { artId: art.id, besitzerTyp: 'fahrzeug', besitzerId: fahrzeugId };
    const nachweis = await tuer.mitVerlaufAnlegen('nachweise', 'nachweis', 'nw', {}, besitzer);
    // Both kinds of file share these fields. They differ in their store, their id and the field
    // that points to their owner.
    const satz = {
      name: 'gabe',
      mime,
      groesse: 1,
      inhalt: new Blob([inhalt], { type: typ }),
      erstelltAm: '',
    };
    await tuer.speicher.speichern('dateien', { ...satz, id: 'da-1', dokumentId: mitDatei.id });
    await tuer.speicher.speichern('nachweisdateien', {
      ...satz,
      id: 'nd-1',
      nachweisId: nachweis.id,
    });
    // All four records are created on each call, and `welche` then picks the addresses in the
    // order asked for.
    return {
      dokument: `#/dokument/${mitDatei.id}`,
      link: `#/dokument/${mitLink.id}`,
      art: `#/nachweisart/${art.id}`,
      nachweis: `#/nachweis/${nachweis.id}`,
    };
  }, datei);
  return welche.map((name) => adressen[name]);
}

/** What the window would get; a browser without a screen has no viewer for PDF files. */
async function geoeffnet(seite: Page): Promise<{ type: string; size: number }> {
  // With `open` returning null the application finds no window and offers a link instead, whose
  // target can be fetched and measured.
  await seite.evaluate(() => Object.assign(globalThis, { open: () => null }));
  await knopf(seite, 'Öffnen').click();
  return link(seite, 'Tippe hier, um die Datei zu öffnen').evaluate(
    async (a: HTMLAnchorElement) => {
      const { type, size } = await (await fetch(a.href)).blob();
      return { type, size };
    },
  );
}

/** Gives the path of the saved file. */
async function gespeichert(seite: Page): Promise<string> {
  const [datei] = await Promise.all([
    seite.waitForEvent('download'),
    knopf(seite, 'Auf dem Gerät speichern').press('Enter'),
  ]);
  // `path()` waits until the download is finished. Playwright deletes the file when the context
  // closes, so it has to be used before that.
  return datei.path();
}

async function speichern(seite: Page, meldung: string): Promise<void> {
  await knopf(seite, 'Speichern').press('Enter');
  // The message is the sign that saving has succeeded, so callers can move on without losing the
  // record.
  await seite.getByText(meldung).waitFor();
}

/** Waits until the old page is gone: its main area is marked, and the new page has its own. */
async function gehe(seite: Page, adresse: string): Promise<void> {
  // The old page must be there before it is marked. Otherwise its main area could appear later
  // without the mark and pass for the new one.
  await bereit(seite);
  await seite.evaluate((ziel) => {
    document.querySelector('main')?.setAttribute('data-alt', '');
    location.hash = ziel;
  }, adresse);
  await seite.locator('main:not([data-alt]) h1').waitFor();
}

const bereit = (seite: Page) => seite.locator('main h1').waitFor();
const link = (seite: Page, name: string) => seite.getByRole('link', { name }).first();
/**
 * `exact` matters here: names otherwise match in part and without regard to case, so "Speichern"
 * would also find "Auf dem Gerät speichern".
 */
const knopf = (seite: Page, name: string) => seite.getByRole('button', { name, exact: true });
const summe = (bytes: Buffer) => createHash('sha256').update(bytes).digest('hex');
