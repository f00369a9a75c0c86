/*
 * Drives the list of books and the page of one book in a real browser: opens them by hash, flips
 * switches, presses buttons and reads what is shown. Before each test, uhr, tuer and sommer are
 * set up afresh, and the helpers read them when called. Spies on tuer count what the page asks
 * for. Where a result arrives later the tests poll for it; a plain expect right after a click
 * demands that the page has already changed.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { finde, knopf, neueSeiten, oeffnen, texte } from '../../anwendung/beispiele/seiten.ts';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { browser } from '../../karte/daten/kartenbild/index.ts';
import { type Sommer, sommerreise } from '../daten/beispiele/sommer.ts';

let uhr: Uhr;
let tuer: Daten;
let sommer: Sommer;

beforeEach(async () => {
  uhr = new Uhr('2026-07-05T12:00');
  tuer = neueSeiten(neueTuer(undefined, { jetzt: uhr.jetzt }));
  sommer = await sommerreise(tuer);
  // No map background can be fetched, so the maps have to be drawn without one and the tests need
  // no network.
  vi.spyOn(browser, 'hole').mockRejectedValue(new Error('offline'));
});

const seiteOeffnen = () => oeffnen(`#/rizirevov/${sommer.id}`);
/**
 * A click flips the switch, whatever its state, so a second call takes the first one back.
 */
const umlegen = (schalter: string) => finde(`[value="${schalter}"]`).click();
const status = () => texte('.rueckmeldung [role=status]')[0];

async function mitFoto(text: string): Promise<string> {
  const flaeche = new OffscreenCanvas(2000, 1000);
  // Nothing is drawn, but some browsers refuse to turn a canvas into a file before it has a
  // context.
  flaeche.getContext('2d');
  const datei = new File([await flaeche.convertToBlob({ type: 'image/jpeg' })], 'foto.jpg');
  return sommer.eintrag(0, text, { datei });
}

/** Every picture of the book has come, or the sentence in its place. */
async function bilderDa(anzahl: number): Promise<void> {
  await expect.poll(() => texte('.buch-foto:not(:empty)').length).toBe(anzahl);
}

test('the list leads to the book, and the book to its file', async () => {
  await oeffnen('#/rizirevov');
  expect(texte('main .eintrag')).toEqual([
    'Sommer / 2026! Ausfahrt, Seestern 01.07.2026 bis 03.07.2026',
  ]);
  await oeffnen(finde<HTMLAnchorElement>('.eintrag').hash);
  expect(texte('.titelblatt h2')).toEqual(['Sommer / 2026!']);
  // The PDF is saved by a click on a link. With the stub no download starts, and the click can be
  // counted.
  const gespeichert = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  knopf('PDF erzeugen').click();
  // The blanks, the slash and the exclamation mark of the title do not reach the file name.
  await expect.poll(status).toBe('Das PDF ist gespeichert: Rizirevov_Sommer_2026.pdf.');
  expect(gespeichert).toHaveBeenCalledOnce();
  await oeffnen('#/rizirevov/ak-unbekannt');
  expect(texte('h1')).toEqual(['Reise nicht gefunden']);
});

test('a photo that this device lacks is named on the page and after the PDF', async () => {
  for (const text of ['eins', 'zwei']) await mitFoto(text);
  const ohne = await mitFoto('drei');
  const datei = await tuer.ereignisDateiHolen(ohne);
  // The record stays and only its content goes, as on a device that knows of a photo without
  // having it.
  if (datei) await tuer.speicher.speichern('ereignisdateien', { ...datei, inhalt: null });
  await seiteOeffnen();
  await bilderDa(3);
  // A picture has no text, so only the sentence for the missing photo is left after the filter.
  expect(texte('.buch-foto').filter(Boolean)).toEqual(['Das Foto liegt nicht auf diesem Gerät.']);
  // The photo is 2000 pixels wide, and the page gets it reduced to 900.
  expect(finde<HTMLImageElement>('.buch-foto img')).toMatchObject({
    alt: 'Foto: Notiz',
    width: 900,
  });
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
  knopf('PDF erzeugen').click();
  await expect.poll(status).toMatch(/\(2 Fotos\)\. 1 Foto liegt nicht auf diesem Gerät\.$/);
});

test('a switch draws the book anew, and no photo is shrunk a second time', async () => {
  for (const text of ['eins', 'zwei']) await mitFoto(text);
  // This spy replaces nothing: the real method still runs, and its calls are counted.
  const geholt = vi.spyOn(tuer, 'rizirevovBild');
  await seiteOeffnen();
  await bilderDa(2);
  const bild = finde('.buch-foto img');
  umlegen('zahlen');
  expect(texte('.reisebuch h3')).not.toContain('Auf einen Blick');
  umlegen('bilder');
  expect(texte('.buch-foto')).toEqual([]);
  umlegen('bilder');
  // toBe compares identity: the very element from before the switches is back in the book.
  expect(finde('.buch-foto img')).toBe(bild);
  // One call for each photo, although the book was drawn anew three times.
  expect(geholt).toHaveBeenCalledTimes(2);
});

test('whoever reads while a switch changes the text above keeps his line', async () => {
  // Twenty entries a day make the book long enough to scroll, with a whole day above the line that
  // is read.
  for (const tag of [0, 1, 2]) {
    for (let i = 0; i < 20; i++) await sommer.eintrag(tag, `Eintrag ${i}`);
  }
  await seiteOeffnen();
  // Looked up anew each time, since a switch may replace the element.
  const zeile = () => finde('[data-stelle^="Tag 2"] li:nth-child(5)');
  zeile().scrollIntoView();
  for (const schalter of ['position', 'tagKopf', 'zahlen', 'datumJeEintrag']) {
    umlegen(schalter);
    // The line was scrolled to the upper edge and may move by less than 2 pixels. The soft check
    // goes on after a failure, so each switch that shifts the line is named.
    expect.soft(Math.abs(zeile().getBoundingClientRect().top), schalter).toBeLessThan(2);
  }
});

test('maps come one at a time, and a choice taken back fetches none', async () => {
  await sommer.eintrag(0, 'Hier', { breite: '47,8', laenge: '12,1' });
  let laufende = 0;
  const karten = vi.spyOn(tuer, 'rizirevovKarten');
  // Taken before the spy is set; calling tuer.kartenbildErzeugen inside the replacement would call
  // the replacement again.
  const zeichnen = tuer.kartenbildErzeugen;
  vi.spyOn(tuer, 'kartenbildErzeugen').mockImplementation(async (...angaben) => {
    // A second map begun before the first is finished would raise the counter to 2.
    expect(++laufende).toBe(1);
    const bild = await zeichnen.apply(tuer, angaben);
    laufende--;
    return bild;
  });
  await seiteOeffnen();
  umlegen('uebersichtskarte');
  // Switched on and straight off again, the maps of the days must not be fetched. The three
  // switches after that draw the book anew while the map is pending, and still only one request
  // may go out.
  umlegen('tageskarten');
  umlegen('tageskarten');
  for (const schalter of ['orte', 'zahlen', 'notizen']) umlegen(schalter);
  expect(status()).toBe('Die Karten werden geholt oder gezeichnet …');
  await expect.poll(() => texte('.buch-karte img')).toHaveLength(1);
  expect(texte('.buch-karte')[0]).toContain('Ohne Kartenhintergrund');
  await expect.poll(status).toBe('');
  expect(karten).toHaveBeenCalledOnce();

  knopf('Karten neu zeichnen').click();
  await expect.poll(status).toBe('');
  expect(karten).toHaveBeenLastCalledWith(sommer.id, expect.objectContaining({ neu: true }));

  // Pressed while the book shows none, it holds for the next one.
  umlegen('uebersichtskarte');
  knopf('Karten neu zeichnen').click();
  umlegen('uebersichtskarte');
  // The first request does not ask for a new drawing, the second comes from the button, and the
  // third carries the press made while no map was shown.
  await expect
    .poll(() => karten.mock.calls.map(([, auftrag]) => auftrag?.neu))
    .toEqual([false, true, true]);
});

test('a stored map that still shows what has been hidden since is drawn anew', async () => {
  const id = await sommer.eintrag(0, 'Geheimer Ort', { breite: '47,8', laenge: '12,1' });
  await sommer.eintrag(0, 'Hier', { breite: '47,9', laenge: '12,2' });
  const gezeichnet = vi.spyOn(tuer, 'kartenbildErzeugen');
  const karteZeigen = async () => {
    await seiteOeffnen();
    umlegen('uebersichtskarte');
    await expect.poll(() => texte('.buch-karte img')).toHaveLength(1);
    return texte('.buch-karte')[0];
  };
  expect(await karteZeigen()).toContain('2 von Hand');
  await karteZeigen();
  // The second visit uses the stored map.
  expect(gezeichnet).toHaveBeenCalledOnce();
  const werte = (await tuer.ereignisLaden(id))?.aktuell.werte;
  // Another device had hidden it before, and this one hears of it only now.
  uhr.stellen('2026-07-05T11:00');
  // The change is dated 11:00, but the map was stored at 12:00. Comparing the times alone would
  // keep the outdated map.
  await tuer.ereignisAendern(id, { ...werte, ausgeblendet: 'ja' });
  expect(await karteZeigen()).toContain('1 von Hand');
});

test('printing waits for the pictures, and nothing goes on once the page is left', async () => {
  for (const text of ['eins', 'zwei', 'drei']) await mitFoto(text);
  const geholt = vi.spyOn(tuer, 'rizirevovBild');
  let bilder = 0;
  // Opens no dialog, and notes how many pictures the book holds at the moment of printing.
  const gedruckt = vi.spyOn(window, 'print').mockImplementation(() => {
    bilder = texte('.buch-foto img').length;
  });
  await seiteOeffnen();
  umlegen('druckDatum');
  // Midnight passes between opening and printing; the title page must show the time of printing.
  uhr.stellen('2026-07-06T00:10');
  knopf('Drucken').click();
  await expect.poll(() => gedruckt.mock.calls.length).toBe(1);
  expect(bilder).toBe(3);
  expect(texte('.titelblatt')[0]).toContain('Ausgedruckt am 06.07.2026, 00:10 Uhr');
  const freigegeben = vi.spyOn(URL, 'revokeObjectURL');
  await oeffnen('#/rizirevov');
  // Each of the three photos has an object URL, which is released when the page is left.
  expect(freigegeben).toHaveBeenCalledTimes(3);

  await seiteOeffnen();
  knopf('Drucken').click();
  // Leaves while printing may still be waiting for its pictures.
  await oeffnen('#/rizirevov');
  const bisher = geholt.mock.calls.length;
  // Half a second gives leftover work the time to show itself: no further photo may be requested,
  // and print must stay at its single call.
  await new Promise((weiter) => setTimeout(weiter, 500));
  expect(geholt).toHaveBeenCalledTimes(bisher);
  expect(gedruckt).toHaveBeenCalledOnce();
});

test('a selection is saved under a name and sets every switch of the next book', async () => {
  await seiteOeffnen();
  finde('form button[type=submit]').click();
  await expect
    .poll(() => texte('.rueckmeldung .fehler'))
    .toEqual(['Bitte gib der Zusammenstellung einen Namen.']);
  knopf('Nur Zahlen der Reise').click();
  // Only the switches that differ from the defaults are named, and as none is added, the sentence
  // about new content is missing.
  expect(texte('.buch-auswahl [role=status]')).toEqual([
    '„Nur Zahlen der Reise“: Nicht mehr im Buch: „Besuchte Orte“, „Die Tage der Reise“, „Mit Fotos“.',
  ]);
  expect(texte('.steuerung')[0]).toContain('schickt nichts ins Netz.');
  // The note on network use follows the switch: with a map it says that the map images come from
  // the net.
  umlegen('uebersichtskarte');
  expect(texte('.steuerung')[0]).toContain('Die Kartenbilder kommen aus dem Netz');
  expect(texte('.steuerung')[0]).not.toContain('schickt nichts ins Netz.');
  umlegen('uebersichtskarte');
  finde('#auswahl-name').value = 'Kurz';
  finde('form button[type=submit]').click();
  await expect.poll(() => texte('.eigene-auswahlen li')).toEqual(['Kurz Löschen']);
  expect(finde('#auswahl-name').value).toBe('');

  await seiteOeffnen();
  // A newly opened page starts from the defaults; the saved selection takes effect only when its
  // button is pressed.
  expect(finde('[value=tage]').checked).toBe(true);
  await expect.poll(() => texte('.eigene-auswahlen li').length).toBe(1);
  knopf('Kurz').click();
  expect(finde('[value=tage]').checked).toBe(false);
  expect(texte('.reisebuch h3')).not.toContain('Tag 1, 01.07.2026');
  knopf('Löschen').click();
  await expect.poll(() => texte('.eigene-auswahlen li')).toEqual([]);
});
