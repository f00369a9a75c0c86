/*
 * Drives the damage report pages in a real browser, from filling in the form to the finished PDF.
 * The tests start from a fresh data layer with one car and a set clock, then work through the
 * pages or write directly through tuer where the form is not the point. They check the messages,
 * the lists and the text of the PDF. Downloads are caught before the browser carries them out, so
 * the content can be read.
 */
import { expect, test, vi } from 'vitest';
import {
  absenden,
  ausfuellen,
  dateienWaehlen,
  finde,
  gemeldet,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
} from '../../../anwendung/beispiele/seiten.ts';
import { angelegt, gelungen, neueTuer } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';

/**
 * The date is the day the clock in auto is set to. Kind and date come back in the name of the
 * fault: "Schaden: Glasschaden, 14.11.2026".
 */
const WERTE = { schadenart: 'glas', datum: '2026-11-14', hergang: 'Steinschlag auf der A7' };

/**
 * The spaces and brackets in the car's name matter: the first test expects them to be turned into
 * a plain file name, Mein_Auto_rot.
 */
async function auto() {
  const tuer = neueSeiten(neueTuer(undefined, { jetzt: new Uhr('2026-11-14T12:00').jetzt }));
  return { tuer, fz: await angelegt(tuer, 'auto', 'Mein Auto (rot)') };
}

/** As a phone held upright stores it: 2000 × 1000 pixels, with the note to turn them. */
async function hochkantFoto(): Promise<File> {
  const flaeche = new OffscreenCanvas(2000, 1000);
  // The returned context is not used; the call gives the canvas a rendering context before it is
  // encoded.
  flaeche.getContext('2d');
  const jpeg = await flaeche.convertToBlob({ type: 'image/jpeg' });
  const exif =
    '\xff\xe1\0\x22Exif\0\0MM\0\x2a\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0';
  // Takes each character as one byte, which works because no code in the string goes above 255.
  const drehung = Uint8Array.from(exif, (zeichen) => zeichen.charCodeAt(0));
  // The first two bytes are the marker a JPEG has to begin with, so the note is inserted right
  // behind them and not in front.
  return new File([jpeg.slice(0, 2), drehung, jpeg.slice(2)], 'foto.jpg', { type: 'image/jpeg' });
}

/**
 * Finds the file picker in the form and also the one on the page of a saved report.
 */
function waehlen(...dateien: File[]): void {
  dateienWaehlen('input[multiple]', ...dateien);
}

/**
 * Presses the button and catches the link that the page clicks to start the download. The spy has
 * to be in place before the button is pressed. It sits on the prototype of anchors, so the click
 * on the button itself still goes through.
 */
async function pdfErzeugen(): Promise<{ name: string; inhalt: string }> {
  const verweis = await new Promise<HTMLAnchorElement>((geladen) => {
    // A function and not an arrow, because the clicked link arrives as this.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
      this: HTMLAnchorElement,
    ) {
      geladen(this);
    });
    knopf('PDF erzeugen').click();
  });
  // Reading the PDF as text is enough here, since the tests look for the plain entries that give
  // the size of the image.
  return { name: verweis.download, inhalt: await (await fetch(verweis.href)).text() };
}

test('a report with a photo opens its fault, and its PDF holds the photo upright and shrunk', async () => {
  const { fz } = await auto();
  await oeffnen(`#/fahrzeug/${fz}/schadensbericht/neu`);
  ausfuellen(WERTE);
  waehlen(await hochkantFoto());
  // Answering 'ja' redraws the form after the values and the photo are already in it, so this also
  // proves that they survive. verletzteText has to come second, as its field exists only after
  // that answer.
  await absenden({ verletzte: 'ja', verletzteText: 'Fahrer, Schnitt' });
  await gemeldet(
    'Der Schadensbericht ist gespeichert. Dazu ist eine Störung in der Werkstatt angelegt. 1 Foto abgelegt.',
  );
  expect(texte('dd')).toContain('Fahrer, Schnitt');
  await expect.poll(() => finde<HTMLImageElement>('.belege img').alt).toBe('Foto: Schadensfoto 1');

  const { name, inhalt } = await pdfErzeugen();
  expect(name).toBe('Schadensbericht_Mein_Auto_rot.pdf');
  // Turned upright, 2000 × 1000 becomes 1000 × 2000; shrunk to a height of 1400, a factor of 0.7,
  // the width is 700.
  expect(inhalt).toContain('/Width 700 /Height 1400');
  expect(texte('.rueckmeldung')[0]).toBe(`Das PDF ist gespeichert: ${name} (1 Foto).`);
  await oeffnen(`#/fahrzeug/${fz}/werkstatt`);
  expect(texte('.eintrag strong')).toEqual(['Schaden: Glasschaden, 14.11.2026']);
});

test('files that are refused or cannot be written cost neither the report nor the other files', async () => {
  const { tuer, fz } = await auto();
  const foto = await hochkantFoto();
  await oeffnen(`#/fahrzeug/${fz}/schadensbericht/neu`);
  waehlen(foto, new File([], 'leer.jpg'), foto);
  // Fails just the first write. Of the three files the first photo is lost to this error, the
  // empty file is refused and the second photo is filed, hence 1 filed and 2 failed. The message
  // shows a general sentence instead of the text of the error.
  vi.spyOn(tuer, 'dokumentAnlegen').mockRejectedValueOnce(new Error('Die Platte klemmt.'));
  await absenden(WERTE);
  await gemeldet(
    'Der Schadensbericht ist gespeichert. Dazu ist eine Störung in der Werkstatt angelegt. 1 Foto abgelegt. 2 Dateien konnten nicht abgelegt werden (Das hat nicht geklappt.). Du kannst sie hier noch aufnehmen oder wählen.',
  );
  // On the report's page the answer to the photo picker is the second .rueckmeldung; the first
  // belongs to the PDF.
  waehlen(new File([], 'leer.jpg'));
  await expect
    .poll(() => texte('.rueckmeldung')[1])
    .toBe('Bitte ein Foto aufnehmen oder eine Datei auswählen.');
  waehlen(foto, foto);
  await gemeldet('2 Dateien abgelegt.');
  // One photo from the form and two added on the page.
  expect(texte('.belege a')).toHaveLength(3);
});

test('page and PDF say so when a photo is not on this device; a hidden report stays reachable', async () => {
  const { tuer, fz } = await auto();
  const { id } = gelungen(await tuer.schadensberichtAnlegen(fz, null, WERTE));
  await tuer.schadensberichtFotoAnlegen(id, await hochkantFoto());
  // Empties the stored content but keeps the entry, as on a device that knows of the photo without
  // having it.
  const [datei] = await tuer.speicher.alle('dateien');
  if (datei) await tuer.speicher.speichern('dateien', { ...datei, inhalt: null });
  await oeffnen(`#/schadensbericht/${id}`);
  await expect
    .poll(() => texte('.belege .hilfe'))
    .toEqual(['Das Foto liegt nicht auf diesem Gerät.']);
  // The PDF is still made without the photo, and the message counts what is missing.
  await pdfErzeugen();
  expect(texte('.rueckmeldung')[0]).toContain(
    '.pdf. 1 Foto fehlt (nicht auf diesem Gerät oder kein JPEG).',
  );

  knopf('Ausblenden').click();
  await gemeldet('Der Bericht ist ausgeblendet. Er bleibt gespeichert.');
  await oeffnen(`#/fahrzeug/${fz}/schadensberichte`);
  expect([texte('summary'), texte('details strong')]).toEqual([
    ['Ausgeblendet (1)'],
    ['Glasschaden'],
  ]);
});
