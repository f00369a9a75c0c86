/*
 * Takes papers into the application by photo and by camera, from the first picture to the saved
 * record. Two tests draw lines of text as a photo, hand it to the file input and wait for the page
 * with what was read, before they save and look for the result in a list. The third puts a drawn
 * video stream in place of the camera and disturbs its track, to see what the page tells the user.
 * The data is set up in the page itself, so the order of preparing, reloading and cutting the
 * network matters.
 */
import { expect, test } from 'vitest';
import { anmelden, gehe, mitAnwendung, moduleDa, tippen } from './bordmittel.ts';
import { papierfoto } from './papierfoto.ts';
import { AXE, alleMaengel } from './saison/maengel.ts';
import { Nutzer } from './saison/nutzer.ts';

const BOOTSSCHEIN = [
  'Internationaler Bootsschein',
  '',
  'Bootsname: SEESTERN',
  'Länge: 8,50   Breite: 2,95',
];

/**
 * The amounts agree with each other: 1.037,45 and 197,11 make 1.234,56, the total that the test
 * expects in the form.
 */
const RECHNUNG = [
  'Werft Berger',
  '',
  'Rechnungsnummer: 2026-17',
  'Rechnungsdatum: 05.06.2026',
  '',
  'Antifouling erneuert          1.037,45',
  'Umsatzsteuer 19 %              197,11',
  'Gesamtbetrag                1.234,56 EUR',
];

/**
 * Describes the global through which the code inside the page reaches the application's own data
 * functions. The import is of a type alone and loads nothing.
 */
type Anwendungsfenster = { DV: typeof import('../src/dv.ts').DV };

test('a photo of an invoice becomes a cost post with its receipt, without a network', async () => {
  await mitAnwendung(
    async ({ seite, netz, offlineBereit }) => {
      await seite.addInitScript({ path: AXE });
      await offlineBereit();
      await moduleDa(seite);
      await seite.evaluate(async () => {
        const { DV } = globalThis as unknown as Anwendungsfenster;
        await DV.Ansicht.daten().fahrzeugAnlegen('motorboot', { bezeichnung: 'Möwe' });
        // The engine comes with the first capture; this device has made one before.
        await DV.ErfassungMotor.bereitmachen();
      });
      // From here on the reload and the reading of the photo have only what the device already
      // holds. The vehicle and the engine must therefore be there before.
      await netz(false);
      await seite.reload();
      await gehe(seite, '#/fahrzeuge');
      await seite.getByRole('link', { name: 'Möwe' }).click();
      const adresse = new URL(seite.url()).hash;
      await gehe(seite, `${adresse}/kosten/neu`);
      await seite.getByRole('button', { name: 'Rechnung scannen' }).click();
      await seite.getByText('Gescannt wird Rechnung oder Beleg für die Kosten').waitFor();
      await seite.getByLabel('Aus Datei').setInputFiles(await papierfoto(seite, RECHNUNG));
      await seite.getByRole('heading', { name: 'Das habe ich gelesen' }).waitFor();
      // Reloading would lose the photo: whoever says no to that still has it.
      const frage = seite.waitForEvent('dialog');
      // The timer lets this call return before the reload starts. The question that the page then
      // asks would otherwise hold it up.
      await seite.evaluate(() => void setTimeout(() => location.reload()));
      await (await frage).dismiss();
      for (const width of [1440, 820, 360]) {
        await seite.setViewportSize({ width, height: 740 });
        expect(await alleMaengel(seite)).toEqual([]);
      }
      // The form shows the amount without the point for thousands, 1234,56, and the list of costs
      // shows it with one again.
      const wert = (label: string) => seite.getByLabel(label, { exact: true }).inputValue();
      expect(await wert('Rechnungsnummer')).toBe('2026-17');
      expect(await wert('Rechnungsdatum')).toBe('05.06.2026');
      expect(await wert('Gesamtbetrag (€)')).toBe('1234,56');
      await seite.getByRole('button', { name: 'Angaben sind richtig, speichern' }).click();
      await seite
        .getByText('Kostenposten eingetragen. Die Rechnung hängt als Beleg daran.')
        .waitFor();
      await seite.getByText('1.234,56').first().waitFor();
    },
    { zeit: '2026-06-15T10:00:00Z' },
  );
});

test('the papers of a vehicle that a plan lacks lead back to the plan, also at the second photo', async () => {
  await mitAnwendung(async ({ seite }) => {
    const knopf = (name: string) => tippen(seite.getByRole('button', { name, exact: true }));
    const steht = (name: string) => seite.getByRole('heading', { name, exact: true }).waitFor();
    await gehe(seite, '#/aktivitaeten');
    await tippen(seite.getByRole('link', { name: 'Aktivität planen' }));
    await tippen(seite.getByRole('link', { name: 'Fahrzeug anlegen' }));
    await seite.getByLabel('Motorboot').check();
    await seite.getByLabel('Welches Dokument?').selectOption('Internationaler Bootsschein');
    await knopf('Dokument scannen');
    // Playwright dismisses dialogs that nobody listens to, which would keep the old photo.
    // Accepting lets the page discard it or reload.
    seite.on('dialog', (frage) => frage.accept());
    // Three photos of the same paper: the first is discarded, the second is lost to a reload, and
    // the third has no mishap and is saved. The way back to the plan has to outlast both.
    for (const misslungen of [() => knopf('Verwerfen'), () => seite.reload(), null]) {
      await seite.getByLabel('Aus Datei').setInputFiles(await papierfoto(seite, BOOTSSCHEIN));
      await steht('Das habe ich gelesen');
      await misslungen?.();
    }
    // Whoever taps on until the next page is there makes one boat.
    await seite
      .getByRole('button', { name: 'Angaben sind richtig, speichern' })
      .evaluate((k: HTMLElement) => setInterval(() => k.isConnected && k.click(), 1));
    await seite.getByText('Jetzt geht es hier weiter.').waitFor();
    await steht('Aktivität planen');
    const fahrzeuge = seite.getByLabel('Fahrzeug', { exact: true }).locator('option');
    expect((await fahrzeuge.allTextContents()).join()).toMatch(/seestern/i);
    await gehe(seite, '#/fahrzeuge');
    await steht('Meine Fahrzeuge');
    // The button was clicked every millisecond for as long as it stood in the page, and still one
    // boat came of it.
    expect(await seite.getByText('Seestern').count()).toBe(1);
  });
});

test('whoever holds the phone over a paper sees what to do, and the button', async () => {
  await mitAnwendung(async ({ seite }) => {
    // This holds for the loaded document alone: a reload would bring the real camera function
    // back. The track is kept as a global so that the later steps can disturb it.
    await seite.evaluate(() => {
      const flaeche = document.createElement('canvas');
      Object.assign(flaeche, { width: 720, height: 1280 });
      // A still picture would send nothing.
      setInterval(() => flaeche.getContext('2d')?.fillRect(0, 0, 720, 1280), 50);
      const strom = flaeche.captureStream(10);
      navigator.mediaDevices.getUserMedia = async () => strom;
      Object.assign(globalThis, { spur: strom.getVideoTracks()[0] });
    });
    await anmelden(seite, 'anna@example.org');
    await gehe(seite, '#/erfassung/neu');
    await seite.getByText('Ich stimme zu').waitFor();
    const nutzer = new Nutzer(seite);
    await nutzer.siehtGleich('Mit der Kamera aufnehmen');
    await tippen(seite.getByRole('button', { name: 'Mit der Kamera aufnehmen' }));
    await seite.getByText('Zu dunkel. Bitte mehr Licht.').waitFor();
    // It stands below „Aufnehmen“.
    await nutzer.siehtGleich('Kamera schließen');
    // A call comes in: no photo may be taken of nothing.
    await seite.evaluate('Object.defineProperty(spur, "muted", { value: true })');
    // No event goes with the changed property, and the canvas goes on drawing. The page has to
    // look at the state of the track itself.
    await seite.getByText('Die Kamera ist unterbrochen.').waitFor();
    await tippen(seite.getByRole('button', { name: 'Aufnehmen', exact: true }));
    // The camera view is still open, so the tap on „Aufnehmen“ took no photo.
    await nutzer.siehtGleich('Kamera schließen');
    await seite.evaluate('spur.dispatchEvent(new Event("ended"))');
    await seite.getByText('Die Kamera wurde beendet. Öffne sie noch einmal.').waitFor();
  });
});
