/*
 * Drives the backup and restore pages in a real browser, against the application's own data layer
 * on a store in memory. Before each test the root element is attached again and a new data object
 * with a fixed clock is put behind the pages, so records don't carry over. Tests then call a page
 * function directly, work its controls by their visible names and check the text, the focus or the
 * recorded backup date. Failures, the service and the Android shell are played by mocks.
 */
import '../../../stil.css';
import axe from 'axe-core';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wege } from '../../../anwendung/wege.ts';
import { Daten } from '../../../daten.ts';
import { MemorySpeicher, schreibeintrag } from '../../../kern/daten/speicher/index.ts';
import { eingabeVergessen, formularOffen } from '../../../kern/seiten/ablauf/eingabe.ts';
import { h } from '../../../kern/seiten/h.ts';
import { wegeSetzen } from '../../../kern/seiten/wegweiser.ts';
import { datenSetzen, wurzelSetzen } from '../../../kern/seiten/zustand.ts';
import { dienstsicherungen } from '../../../konto/seiten/abgleich/sicherung.ts';
import { seiteSichern } from './erstellen.ts';
import { seiteEinstellungenSicherung } from './uebersicht.ts';
import { seiteWiederherstellen } from './wiederherstellen.ts';

const ZEIT = '2026-03-03T08:05:00.000Z';
const wurzel = h('div', { id: 'app' });
/**
 * One spy serves the whole file; its calls and answer are reset before each test, and it declines
 * unless a test says otherwise.
 */
const nachfrage = vi.spyOn(window, 'confirm');
let tuer: Daten;

beforeEach(async () => {
  document.body.replaceChildren(wurzel);
  wurzelSetzen(wurzel);
  wegeSetzen(wege);
  tuer = new Daten(new MemorySpeicher(), { jetzt: () => ZEIT });
  await tuer.starten();
  datenSetzen(tuer);
  nachfrage.mockReset().mockReturnValue(false);
});

const knopf = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * The exact match matters: „Schlüsselwort“ is also the beginning of „Schlüsselwort wiederholen“.
 */
const schluessel = (name = 'Schlüsselwort') => page.getByLabelText(name, { exact: true });

// The first row has 7 characters, one too few. The second shows that a single empty field is no
// consent to go without a keyword. The third is long enough twice, so the complaint moves to the
// repeated field.
test.each([
  ['kurz-7z', 'kurz-7z', 'Das Schlüsselwort braucht mindestens 8 Zeichen.', 'schluessel'],
  ['', 'Ankerplatz7', 'Das Schlüsselwort braucht mindestens 8 Zeichen.', 'schluessel'],
  [
    'Ankerplatz7',
    'Ankerplatz8',
    'Die beiden Schlüsselwörter sind nicht gleich.',
    'schluessel-nochmal',
  ],
])('the keyword „%s“ with „%s“ is refused at its field', async (erstes, zweites, meldung, feld) => {
  const erzeugen = vi.spyOn(tuer, 'sicherungErzeugen');
  await seiteSichern();
  await schluessel().fill(erstes);
  await schluessel('Schlüsselwort wiederholen').fill(zweites);
  await knopf('Sicherung erstellen').click();
  await expect.element(page.getByText(meldung)).toBeVisible();
  expect(document.activeElement?.id).toBe(feld);
  expect(erzeugen).not.toHaveBeenCalled();
});

test('without a keyword nothing is made before the user agrees', async () => {
  await seiteSichern();
  await knopf('Sicherung erstellen').click();
  expect(nachfrage).toHaveBeenCalledOnce();
  await expect.element(knopf('Sicherung erstellen')).toBeVisible();

  nachfrage.mockReturnValue(true);
  await knopf('Sicherung erstellen').click();
  await expect.element(page.getByText('Ohne Schlüsselwort, jeder kann sie lesen')).toBeVisible();
  // The backup exists and is shown, but it hasn't been given out, so no date is recorded.
  expect((await tuer.sicherungInfo()).letzte).toBeNull();
});

test('a backup that lacks what another device has says so', async () => {
  const datei = {
    id: 'da-1',
    name: 'Police.pdf',
    mime: 'application/pdf',
    inhalt: new Blob(['%PDF']),
  };
  // One record has its content and the other has none, as if the file lay on another device. The
  // checkbox starts ticked, so both are asked for and exactly one is reported missing.
  await tuer.speicher.mehrereSpeichern([
    schreibeintrag('dateien', datei as never),
    schreibeintrag('dateien', { ...datei, id: 'da-2', inhalt: null } as never),
  ]);
  nachfrage.mockReturnValue(true);
  await seiteSichern();
  await knopf('Sicherung erstellen').click();
  await expect.element(page.getByText('1 Datei fehlt, denn sie liegt nicht')).toBeVisible();
});

test('in the Android shell only a completed share counts as a backup', async () => {
  // Rejects by default, as a share sheet does that was closed; the later resolved value replaces
  // this for one call.
  const teilen = vi.fn(() => Promise.reject(new Error('Share canceled')));
  const plugins: Record<string, unknown> = {
    Dateisystem: { schreiben: async () => ({ adresse: 'file:///ausgabe/a' }) },
    Teilen: { teilen },
  };
  vi.stubGlobal('DrovalinHuelle', {
    istNativ: () => true,
    plugin: (name: string) => plugins[name],
  });
  nachfrage.mockReturnValue(true);
  await seiteSichern();
  await knopf('Sicherung erstellen').click();
  await knopf('Auf dem Gerät speichern').click();
  await expect.poll(() => teilen).toHaveBeenCalledOnce();
  expect((await tuer.sicherungInfo()).letzte).toBeNull();

  teilen.mockResolvedValueOnce(undefined as never);
  await knopf('Auf dem Gerät speichern').click();
  // The date is stored without the button waiting for it, hence the polling. The fixed clock makes
  // the exact value predictable.
  await expect.poll(async () => (await tuer.sicherungInfo()).letzte).toBe(ZEIT);
  // The setup before each test doesn't remove this global, and later tests would otherwise still
  // run as if inside the shell.
  vi.unstubAllGlobals();
});

test('a backup that was fetched from the service stays while news of other devices come', async () => {
  const { bytes, groesse } = await tuer.sicherungErzeugen({ schluessel: 'Ankerplatz7' });
  const sicherung = { id: 's', erstelltAm: ZEIT, groesse, app: '', teile: 1, summe: '' };
  const inhalt = new Uint8Array(await bytes.arrayBuffer());
  vi.spyOn(tuer, 'sicherungListeVomDienst').mockResolvedValue({
    ok: true,
    sicherungen: [sicherung],
  });
  vi.spyOn(tuer, 'sicherungVomDienstLaden').mockResolvedValue({
    ok: true,
    bytes: inhalt,
    erstelltAm: ZEIT,
  });
  wurzel.replaceChildren(dienstsicherungen());
  await knopf('Wiederherstellen …').click();
  await expect.poll(() => location.hash).toBe('#/einstellungen/wiederherstellen');
  // Clears what was noted as input before, so that the open form found below stems from the page
  // built next.
  eingabeVergessen();
  seiteWiederherstellen();
  // The fetched backup is locked and already there, so the page begins with its keyword and not
  // with the choice of a file.
  await expect.element(schluessel()).toBeVisible();
  // Only a page without input is built anew.
  expect(formularOffen()).toBe(true);
  // The address outlives the test, because the setup doesn't reset it.
  location.hash = '';
});

test('a restore that failed leaves the button ready and says that nothing changed', async () => {
  const { bytes } = await tuer.sicherungErzeugen();
  seiteWiederherstellen();
  await dateiWaehlen(bytes);
  await page.getByText('Ich weiß es').click();
  // Ends in the very sentence that the page appends itself. The exact match below proves that it
  // is shown once, not twice.
  const meldung = 'Wiederherstellen abgebrochen. Es wurde nichts verändert.';
  vi.spyOn(tuer.speicher, 'ersetzenAlles').mockRejectedValueOnce(new Error(meldung));
  await knopf('Jetzt wiederherstellen').click();
  await expect
    .element(page.getByText(`Das hat nicht geklappt: ${meldung}`, { exact: true }))
    .toBeVisible();
  await expect.element(knopf('Jetzt wiederherstellen')).toBeEnabled();
  // A second click takes the consent back, which has to disable the button again.
  await page.getByText('Ich weiß es').click();
  await expect.element(knopf('Jetzt wiederherstellen')).toBeDisabled();
  await knopf('Andere Datei').click();
  await expect.element(page.getByLabelText('Sicherungsdatei auswählen')).toHaveFocus();
});

test('a restore that fails after its page was left still says so', async () => {
  const { bytes } = await tuer.sicherungErzeugen();
  seiteWiederherstellen();
  await dateiWaehlen(bytes);
  await page.getByText('Ich weiß es').click();
  const gesagt = vi.spyOn(window, 'alert').mockImplementation(() => {});
  // Emptying the root in the middle of the work stands for leaving the page. The message can then
  // no longer appear in it and is expected through alert instead.
  vi.spyOn(tuer.speicher, 'ersetzenAlles').mockImplementationOnce(async () => {
    wurzel.replaceChildren();
    throw new Error('Wiederherstellen abgebrochen.');
  });
  await knopf('Jetzt wiederherstellen').click();
  await expect.poll(() => gesagt.mock.lastCall?.[0]).toContain('Wiederherstellen abgebrochen.');
});

test('every page and step is accessible', async () => {
  await seiteEinstellungenSicherung();
  await zugaenglich();
  const datei = { id: 'dt-1', name: 'a', mime: '', groesse: 1, inhalt: new Blob(['a']) };
  await tuer.speicher.mehrereSpeichern([
    schreibeintrag('tiere', { id: 'ti-1', erstelltAm: '' }),
    schreibeintrag('dateien', datei as never),
  ]);
  // Built again, because the page was first checked with an empty store and now has records to
  // show.
  await seiteEinstellungenSicherung();
  await zugaenglich();
  await userEvent.selectOptions(page.getByLabelText('Erinnerung an die Sicherung'), 'Nie erinnern');
  await expect.element(page.getByText('Gespeichert.')).toBeVisible();
  expect((await tuer.sicherungInfo()).erinnerungTage).toBe(0);

  await seiteSichern();
  // Four characters are refused, which brings the form with its error message before the
  // accessibility check.
  await schluessel().fill('kurz');
  await knopf('Sicherung erstellen').click();
  await zugaenglich();
  for (const name of ['Schlüsselwort', 'Schlüsselwort wiederholen']) {
    await schluessel(name).fill('Ankerplatz7');
  }
  await knopf('Sicherung erstellen').click();
  await expect.element(page.getByText('; dazu 1 Datei (Dokumente und Scans)')).toBeVisible();
  await zugaenglich();

  const { bytes } = await tuer.sicherungErzeugen({ schluessel: 'Ankerplatz7', mitDateien: true });
  seiteWiederherstellen();
  await dateiWaehlen(new Blob(['keine']));
  await expect.element(page.getByText('Das ist keine Drovalin-Sicherung.')).toBeVisible();
  await zugaenglich();
  await dateiWaehlen(bytes);
  // Opens with an empty keyword first, so that the step is also checked after an attempt without
  // one.
  await knopf('Öffnen').click();
  await zugaenglich();
  await schluessel().fill('Ankerplatz7');
  await knopf('Öffnen').click();
  // The one animal counts 1 on the device and 1 in the backup.
  await expect.element(page.getByRole('row', { name: 'Tiere 1 1' })).toBeVisible();
  await zugaenglich();
});

async function dateiWaehlen(inhalt: Blob): Promise<void> {
  const datei = new File([inhalt], 'a.dvsicherung');
  await userEvent.upload(page.getByLabelText('Sicherungsdatei auswählen'), datei);
}

async function zugaenglich(): Promise<void> {
  const { violations } = await axe.run(wurzel);
  // Each violation becomes its rule and the markup concerned, so a failing comparison with the
  // empty list names the elements at once.
  expect(violations.flatMap(({ id, nodes }) => nodes.map((n) => `${id}: ${n.html}`))).toEqual([]);
}
