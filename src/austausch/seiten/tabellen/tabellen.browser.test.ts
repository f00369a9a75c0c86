/*
 * Runs the import and export pages in a real browser, from choosing a file to the stored vehicles
 * or the finished table. Each test starts with `neueSeiten`, opens a page by its address and works
 * it through labels and buttons as a user would. Where a failure or a delay is needed, a single
 * method of the data layer is spied on and the rest stays real. Some steps are also checked for
 * accessibility.
 */
import '../../../stil.css';
import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import {
  dateienWaehlen,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { eingabenBeobachten } from '../../../kern/seiten/ablauf/eingabe.ts';
import { autoSeiteErneuern } from '../../../kern/seiten/ablauf/zyklus.ts';
import { xlsxSchreiben } from '../../regeln/austausch/index.ts';

const knopf = (name: string) => page.getByRole('button', { name, exact: true });
const ziel = (spalte: string) => page.getByLabelText(`Wohin kommt ${spalte}?`);
const art = () => page.getByLabelText('Fahrzeugart für alle Zeilen');

/**
 * The file name has no extension on purpose of no test relying on it: text, workbook or old format
 * has to be recognised from the content.
 */
async function tabelleWaehlen(inhalt: BlobPart): Promise<void> {
  await oeffnen('#/einstellungen/import');
  dateienWaehlen('[type=file]', new File([inhalt], 'Fahrzeuge'));
}

/**
 * Each violation is flattened to its rule and the HTML concerned, so a failing comparison shows at
 * once what is wrong and where.
 */
async function zugaenglich(): Promise<void> {
  const { violations } = await axe.run(wurzel);
  expect(violations.flatMap(({ id, nodes }) => nodes.map((n) => `${id}: ${n.html}`))).toEqual([]);
}

test('the columns keep what still fits when the kind changes, and no target stands at two', async () => {
  neueSeiten();
  await tabelleWaehlen(
    'Art;Bez;Tiefgang;Länge\nBoot;Möwe;1,2;7\n;Kombi mit einem sehr langen Namen;;\n',
  );
  await expect.element(ziel('Art')).toHaveValue('__art');
  // Samples are cut when long: 23 characters of the second name remain, followed by the ellipsis.
  await expect.element(page.getByText('z. B. Möwe · Kombi mit einem sehr la…')).toBeVisible();
  await zugaenglich();

  // Sets up the clash: Länge takes the width first, then Tiefgang asks for the same target. The
  // later choice wins and Länge is left without one.
  await ziel('Länge').selectOptions('Breite (m)');
  // The focus is set by hand so that the check below can tell whether it survives the change.
  (ziel('Tiefgang').element() as HTMLElement).focus();
  await ziel('Tiefgang').selectOptions('Breite (m)');
  await expect.element(ziel('Länge')).toHaveValue('');
  await expect.element(ziel('Tiefgang')).toHaveFocus();
  // One kind for all rows makes the column with the kind needless, so it loses its target. The
  // width still fits a car and stays with Tiefgang, while Länge, which had none, gets its own
  // target back.
  await art().selectOptions('Auto');
  await expect.element(ziel('Art')).toHaveValue('');
  await expect.element(ziel('Tiefgang')).toHaveValue('breite');
  await expect.element(ziel('Länge')).toHaveValue('laenge');

  // Unticking the box turns the heading into a data row, so 2 rows become 3. The columns are then
  // named by letter and have no targets, which is why the preview is refused.
  await page.getByText('Die erste Zeile enthält die Überschriften').click();
  await expect.element(page.getByText('3 Zeilen mit Daten')).toBeVisible();
  await expect.element(ziel('Spalte B')).toHaveValue('');
  await knopf('Weiter zur Vorschau').click();
  await expect.element(page.getByText('Bitte mindestens eine Spalte')).toBeVisible();
});

test('a title, coloured cells and units are read as people write them, and Back loses none of it', async () => {
  neueSeiten();
  // Adds 70 empty cells to the title, heading and data rows, like a sheet whose formatting reaches
  // far beyond its content. Only the four named columns may show up.
  const leer = ';'.repeat(70);
  const kopf = `Name;Länge;zGG;Farbe${leer}`;
  await tabelleWaehlen(`sep=;\nUnsere Boote 2026${leer}\n${kopf}\nMöwe;22 ft;3,5 t;rot${leer}\n`);
  await expect.element(page.getByText('1 Zeile mit Daten')).toBeVisible();
  expect(texte('label[for^=f-spalte]')).toEqual(['Name', 'Länge', 'zGG', 'Farbe']);
  await art().selectOptions('Motorboot');
  // A choice made by hand, so finding it again after leaving the page shows that the user's own
  // changes were kept and not merely suggested anew.
  await ziel('Farbe').selectOptions('Marke');
  await oeffnen('#/fahrzeuge');
  await oeffnen('#/einstellungen/import');
  await expect.element(ziel('Farbe')).toHaveValue('marke');
  await knopf('Weiter zur Vorschau').click();
  // Units are converted on the way: 22 ft times 0.3048 is 6.7056, shown as 6,71 m, and 3,5 t
  // becomes 3.500 kg.
  await expect
    .poll(() => texte('.importzeilen td:last-child p'))
    .toEqual(['Motorboot', 'Marke: rot · Länge: 6,71 m · Zulässiges Gesamtgewicht: 3.500 kg']);
  await knopf('1 Fahrzeug übernehmen').click();
  await expect.element(page.getByRole('heading', { name: '1 Fahrzeug übernommen' })).toBeVisible();
  // After a successful import the remembered choice is gone, so the page starts with the file
  // field again.
  await oeffnen('#/einstellungen/import');
  await expect.element(page.getByLabelText('Datei auswählen')).toBeVisible();
});

test('a failed import says that nothing changed, and can be tried again', async () => {
  const tuer = neueSeiten();
  // The last row is empty and must not count, which leaves one vehicle. The sheet stands second in
  // the workbook, so it has to be selected first.
  const blatt = (name: string) => ({ name, zeilen: [['Name'], ['Möwe'], ['']] });
  await tabelleWaehlen(xlsxSchreiben([{ name: 'Alt', zeilen: [['x'], ['y']] }, blatt('Neu')]));
  await page.getByLabelText('Blatt der Excel-Datei').selectOptions('Neu');
  await art().selectOptions('Motorboot');
  await knopf('Weiter zur Vorschau').click();
  await zugaenglich();
  // Only the first call is rejected; the second click reaches the real storage and succeeds
  // without the file being chosen again.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValueOnce(new Error('Kein Platz.'));
  await knopf('1 Fahrzeug übernehmen').click();
  const meldung = 'Das hat nicht geklappt: Kein Platz. Es wurde nichts verändert.';
  await expect.element(page.getByText(meldung)).toBeVisible();
  await knopf('1 Fahrzeug übernehmen').click();
  await expect.element(page.getByRole('heading', { name: '1 Fahrzeug übernommen' })).toHaveFocus();
  await zugaenglich();

  // The same name is now in the store, so the row counts as existing and there is nothing left to
  // take over.
  await tabelleWaehlen('Name\nMöwe\n');
  await art().selectOptions('Motorboot');
  await knopf('Weiter zur Vorschau').click();
  await expect.element(page.getByText('0 neue Fahrzeuge werden übernommen.')).toBeVisible();
  await expect.element(knopf('0 Fahrzeuge übernehmen')).toBeDisabled();
});

test('what is chosen while the preview comes changes nothing of what it shows', async () => {
  const tuer = neueSeiten();
  await tabelleWaehlen('Name\nMöwe\n');
  await art().selectOptions('Motorboot');
  let weiter = () => {};
  const gewaehlt = new Promise<void>((fertig) => {
    weiter = fertig;
  });
  // The real method is bound before the spy takes its place. The spy waits for `gewaehlt` and then
  // calls it, which holds the preview back until `weiter` runs.
  const vorschau = tuer.importVorschau.bind(tuer);
  vi.spyOn(tuer, 'importVorschau').mockImplementationOnce((angaben) =>
    gewaehlt.then(() => vorschau(angaben)),
  );
  await knopf('Weiter zur Vorschau').click();
  // Changed while the preview is still pending. Both the preview and the stored vehicle must keep
  // the kind that was set at the click.
  await art().selectOptions('Auto');
  weiter();
  await expect.element(page.getByText('Motorboot', { exact: true })).toBeVisible();
  await knopf('1 Fahrzeug übernehmen').click();
  await expect.element(page.getByRole('heading', { name: '1 Fahrzeug übernommen' })).toBeVisible();
  expect((await tuer.fahrzeugListe()).map(({ fahrzeug }) => fahrzeug.art)).toEqual(['motorboot']);
});

test('a file that is no table brings the choice back', async () => {
  neueSeiten();
  await tabelleWaehlen(Uint8Array.of(0xd0, 0xcf, 0x11, 0xe0, 0xa1));
  await expect.element(page.getByText('Das ist das alte Excel-Format (.xls).')).toBeVisible();
  // The spy starts only after the first file has been read, so it sees the second one alone. That
  // one is a single byte over the limit and has to be turned away unread.
  const lesen = vi.spyOn(Blob.prototype, 'arrayBuffer');
  const zuGross = new Uint8Array(25 * 1024 * 1024 + 1);
  dateienWaehlen('[type=file]', new File([zuGross], 'Fahrzeuge'));
  await expect.element(page.getByText('Die Datei ist zu groß (über 25 MB).')).toBeVisible();
  expect(lesen).not.toHaveBeenCalled();
});

test('one table goes into a CSV file, several do not', async () => {
  neueSeiten();
  await oeffnen('#/einstellungen/export');
  await zugaenglich();
  await page.getByText('CSV (.csv), nur eine Tabelle').click();
  await knopf('Datei erstellen').click();
  await expect.element(page.getByText('Eine CSV-Datei enthält nur eine Tabelle.')).toBeVisible();
  // All tables are ticked at first, so these clicks untick two of them and leave only the costs.
  for (const name of ['Fahrzeuge', 'Orte'])
    await page.getByLabelText(name, { exact: true }).click();
  await knopf('Datei erstellen').click();
  await expect.element(page.getByText('Kosten: 0 Zeilen')).toBeVisible();
  expect(texte('dd')[0]).toMatch(/^Drovalin-Kosten-2026-06-15\.csv$/);
  await zugaenglich();
});

test('a table that is ready to be saved stays when another device sends something new', async () => {
  neueSeiten();
  eingabenBeobachten();
  await oeffnen('#/einstellungen/export');
  await knopf('Datei erstellen').click();
  await expect.element(page.getByText('Die Datei ist fertig')).toBeVisible();
  // Stands in for the refresh that new data would set off. The finished file exists only on this
  // page, so a redraw would lose it.
  await autoSeiteErneuern();
  await expect.element(knopf('Auf dem Gerät speichern')).toBeVisible();
});
