/*
 * Runs the hand-over in a real browser, from giving a vehicle away to taking it over from the
 * file. Each test starts with neueSeiten() and uses the returned tuer in two ways: to prepare data
 * without clicking through pages, and to act as a second window while a page is open. Failures are
 * produced by spies that reject a single call, so the following attempt runs the real code. The
 * pages are checked by their visible texts, the address and the stored vehicles.
 */
import '../../../stil.css';
import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  absenden,
  finde,
  gemeldet,
  neueSeiten,
  oeffnen,
  texte,
  weiterMit,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { angelegt, gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';

const knopf = (name: string) => page.getByRole('button', { name, exact: true });
const UEBERNEHMEN = '#/einstellungen/uebernehmen';

async function zugaenglich(): Promise<void> {
  const { violations } = await axe.run(wurzel);
  // Turns each violation into a rule id with the element's HTML, so a failing run names the spot
  // and not just a count.
  expect(violations.flatMap(({ id, nodes }) => nodes.map((n) => `${id}: ${n.html}`))).toEqual([]);
}

/**
 * Opens the page anew for each file, so every attempt begins at the first step. The file name is
 * always the same, which leaves the content to decide the outcome.
 */
async function dateiWaehlen(inhalt: Blob): Promise<void> {
  await oeffnen(UEBERNEHMEN);
  const datei = new File([inhalt], 'a.dvuebergabe');
  await userEvent.upload(page.getByLabelText('Übergabedatei auswählen'), datei);
}

test('a vehicle is given away, handed over and set active again', async () => {
  const tuer = neueSeiten();
  await oeffnen('#/abgeben');
  await expect.element(page.getByText('Du hast kein Fahrzeug')).toBeVisible();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  // The caravan is attached to the car so that giving the car away has something to release. The
  // message expected below names it.
  await angelegt(tuer, 'wohnwagen', 'Wohnwagen', { hauptfahrzeugId: id });
  await oeffnen(`#/fahrzeug/${id}/uebergabe`);
  await expect.element(page.getByText('noch nicht abgegeben')).toBeVisible();
  await oeffnen(`#/fahrzeug/${id}/abgeben`);
  await zugaenglich();
  // Submitted without a reason first: the form has to stay and ask for one.
  finde('[type=submit]').click();
  await expect.element(page.getByText('Bitte einen Grund wählen.')).toBeVisible();
  await absenden({ grund: 'verkauft', notiz: 'an Ben' });
  await gemeldet(
    'Das Fahrzeug ist abgegeben. Jetzt kannst du die Übergabedatei und das PDF erzeugen. Hinweis: Wohnwagen gehört nicht mehr zu diesem Fahrzeug. Es bleibt bestehen.',
  );
  await zugaenglich();

  // Only the first attempt fails. The second click gets a real PDF, which shows that the form is
  // usable again after an error.
  vi.spyOn(tuer, 'akteErzeugen').mockRejectedValueOnce(new Error('Lesefehler.'));
  await knopf('PDF erstellen').click();
  await expect
    .element(page.getByText('Das hat nicht geklappt: Lesefehler.', { exact: true }))
    .toBeVisible();
  await knopf('PDF erstellen').click();
  await expect.element(page.getByText('Technik-Akte_Kombi_2026-06-15.pdf')).toBeVisible();
  // One character is enough to make the file an encrypted one, which the result then says.
  await page.getByLabelText('Schlüsselwort (freiwillig)').fill('x');
  await knopf('Übergabedatei erstellen').click();
  await expect.element(page.getByText(', verschlüsselt)')).toBeVisible();
  await zugaenglich();

  // Answers the browser's question in advance, as nobody is there to confirm it.
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await weiterMit('Wieder aktiv setzen');
  await gemeldet('Das Fahrzeug ist wieder aktiv.');
});

test('a hand-over without files that are on another device says so', async () => {
  const tuer = neueSeiten();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  const datei = new File(['x'], 'a.pdf');
  await idVon(tuer.dokumentAnlegen(id, null, { quelle: 'datei', art: 'beleg', datei }));
  const [satz] = await tuer.speicher.alle('dateien');
  if (!satz) throw new Error('no file');
  // Keeps the record of the file but takes its content away, as if the content were on another
  // device. The hand-over must still be made and count 1 missing file.
  await tuer.speicher.speichern('dateien', { ...satz, inhalt: null });
  gelungen(await tuer.fahrzeugAbgeben(id, { datum: '2026-06-01', grund: 'verkauft' }));
  await oeffnen(`#/fahrzeug/${id}/uebergabe`);
  await knopf('Übergabedatei erstellen').click();
  await expect.element(page.getByText('1 Datei fehlt, denn sie liegt nicht')).toBeVisible();
});

test('a give-away that another window was quicker with is told above the form', async () => {
  const tuer = neueSeiten();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  // The page is opened before the give-away is saved behind its back. The other way round it would
  // redirect at once, and the form could not be submitted at all.
  await oeffnen(`#/fahrzeug/${id}/abgeben`);
  const abgabe = { datum: '2026-06-01', grund: 'verkauft' };
  gelungen(await tuer.fahrzeugAbgeben(id, abgabe));
  // A reason is picked so that the refusal comes from the earlier give-away and not from an
  // incomplete form.
  finde('[value=verschenkt]').click();
  finde('[type=submit]').click();
  await expect.poll(() => texte('.fehlerkasten')).toEqual(['Dieses Fahrzeug ist schon abgegeben.']);
  await oeffnen(`#/fahrzeug/${id}/abgeben`);
  await expect.poll(() => location.hash).toBe(`#/fahrzeug/${id}/uebergabe`);
});

test('a file that is none of a hand-over is refused with what helps, and creates nothing', async () => {
  const tuer = neueSeiten();
  const id = await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'M-AB 1' });
  gelungen(await tuer.fahrzeugAbgeben(id, { datum: '2026-06-01', grund: 'verkauft' }));
  const { bytes } = gelungen(await tuer.uebergabeErzeugen(id));
  // Three ways to be wrong, each with its own message: a proper file of another kind, a few bytes
  // that are no such file, and a hand-over cut off at half its size.
  for (const [datei, meldung] of [
    [(await tuer.sicherungErzeugen()).bytes, 'Eine Sicherung gehört unter Einstellungen'],
    [new Blob([Uint8Array.of(0xff, 0xd8, 0xff)]), 'Das ist keine Drovalin-Sicherung.'],
    [bytes.slice(0, bytes.size / 2), 'Die Datei ist beschädigt.'],
  ] as const) {
    await dateiWaehlen(datei);
    await expect.element(page.getByText(meldung)).toBeVisible();
  }

  // The vehicle given away above is still stored with the same number plate, so the page warns
  // before creating another.
  await dateiWaehlen(bytes);
  await expect.element(page.getByText('Dieses Fahrzeug gibt es vielleicht schon.')).toBeVisible();
  await zugaenglich();
  // Storing fails once. The list leaves out vehicles given away, so an empty list proves that the
  // failed attempt left nothing behind.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValueOnce(new Error('Kein Platz.'));
  await knopf('Trotzdem übernehmen').click();
  await expect
    .element(page.getByText('Das hat nicht geklappt: Kein Platz. Es wurde nichts angelegt.'))
    .toBeVisible();
  expect(await tuer.fahrzeugListe()).toEqual([]);
  await weiterMit('Trotzdem übernehmen');
  await gemeldet(
    'Das Fahrzeug ist übernommen. Du bist jetzt Besitzer, mit der technischen Historie des bisherigen Besitzers.',
  );
  // The same file again, now after a successful take-over: the question about an earlier take-over
  // replaces the one about the number plate.
  await dateiWaehlen(bytes);
  await expect.element(knopf('Trotzdem noch einmal übernehmen')).toBeVisible();
});

test('what another window takes over meanwhile is asked about before a second one is created', async () => {
  const tuer = neueSeiten();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  gelungen(await tuer.fahrzeugAbgeben(id, { datum: '2026-06-01', grund: 'verkauft' }));
  const { bytes } = gelungen(await tuer.uebergabeErzeugen(id));
  await dateiWaehlen(bytes);
  await expect.element(knopf('Fahrzeug übernehmen')).toBeVisible();
  // Takes the file over while the preview is already on screen, so the page still offers its first
  // button. The click must then lead to a question and not to a second vehicle.
  gelungen(await tuer.uebergabeEinspielen(await tuer.uebergabeLesen(bytes)));
  await knopf('Fahrzeug übernehmen').click();
  await expect.element(page.getByText('Diese Übergabe ist schon übernommen')).toBeVisible();
  await weiterMit('Trotzdem noch einmal übernehmen');
  // One from the direct take-over and one from the confirmed click; the vehicle given away doesn't
  // count here.
  expect(await tuer.fahrzeugListe()).toHaveLength(2);
});
