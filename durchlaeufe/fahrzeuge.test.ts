/*
 * Drives the vehicle pages as a user does: adding, changing the kind, correcting wrong input,
 * working without a network, with two windows, and with the keyboard alone. The helpers at the end
 * fill in the form by the labels of its fields and save it, but they do not wait for the outcome.
 * Each test waits itself for the message or page that it expects, because a refused form stays
 * where it is. The browser's storage carries the vehicles over a reload and the kinds from one
 * window to the other.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { gehe, mitAnwendung } from './bordmittel.ts';

test('a change of kind hides what the new kind lacks, and the way back shows it again', async () => {
  await mitAnwendung(async ({ seite }) => {
    await neuesFahrzeug(seite, 'Motorboot', {
      Bezeichnung: 'Möwe',
      Länge: '9,0',
      'MMSI (Seefunk)': '211234560',
    });
    // 9,0 m still belongs to the class from 6 to 9 m: the upper end is included.
    await seite.getByText('Mittel (6 bis 9 m, aus der Länge gerechnet)', { exact: true }).waitFor();

    await seite.getByRole('link', { name: 'Angaben ändern' }).click();
    await seite.getByRole('radio', { name: 'Auto', exact: true }).check();
    const warnung = seite.getByRole('alert').filter({ hasText: 'Fahrzeugart ändern' });
    await warnung.getByText('Fahrzeugart ändern: Motorboot → Auto', { exact: true }).waitFor();
    await warnung.getByText('MMSI (Seefunk): 211234560', { exact: true }).waitFor();
    const neue =
      'Neu dazu kommen: Kennzeichen, FIN (Fahrgestellnummer), Höhe, Achsen, Mautklasse, Zulässige Anhängelast, Zulässige Stützlast, Aufbau.';
    await warnung.getByText(neue, { exact: true }).waitFor();

    // Saving before the box is ticked must be refused, with a message that says what is missing.
    await speichern(seite);
    await seite
      .getByText('Bitte zuerst die Hinweise zur neuen Fahrzeugart lesen und bestätigen.')
      .waitFor();
    await artwechselBestaetigen(seite);
    await seite.getByText('Erste Schale: Auto', { exact: true }).waitFor();
    // The number is gone from view only. The change back to a boat, below, brings it up again
    // without anybody typing it.
    expect(await seite.getByText('211234560').count()).toBe(0);

    await seite.getByRole('link', { name: 'Angaben ändern' }).click();
    await seite.getByRole('radio', { name: 'Motorboot', exact: true }).check();
    await artwechselBestaetigen(seite);
    await seite.getByText('211234560', { exact: true }).waitFor();
    // Three entries: the vehicle as added and two changes of kind. The refused attempt left none.
    await seite.getByText('Verlauf der Eintragungen (3)', { exact: true }).click();
    // The newest change stands first. Its text is the kind alone, so hiding and showing the radio
    // number does not appear as a change of that number.
    const ersteAenderung = seite.locator('details li li').first();
    expect(await ersteAenderung.innerText()).toBe('Fahrzeugart: Auto → Motorboot');
  });
});

test('wrong input is named field by field, and what is right is shown as it was meant', async () => {
  await mitAnwendung(
    async ({ seite }) => {
      // Four wrong values and the missing name make the five. The clock stands in June 2026: 2028
      // is refused as a year of construction, while 2027 passes further down. A length may not be
      // negative, and axles are whole.
      await neuesFahrzeug(seite, 'Auto', {
        Baujahr: '2028',
        Leergewicht: '1,234.5',
        Länge: '-3',
        Achsen: '2,5',
      });
      await seite
        .getByRole('alert')
        .getByText('Bitte 5 Angaben prüfen.', { exact: true })
        .waitFor();

      // The name looks like markup and has to appear letter by letter. The spaces within the
      // length are dropped: „ 4 , 5 “ is shown as 4,5 m.
      await ausfuellen(seite, {
        Bezeichnung: '<b>Kombi</b> & Co',
        Baujahr: '2027',
        Leergewicht: '1.234,5',
        Länge: ' 4 , 5 ',
        Achsen: '2',
      });
      await speichern(seite);
      await seite.getByRole('heading', { name: '<b>Kombi</b> & Co', exact: true }).waitFor();
      for (const wert of ['2027', '1.234,5 kg', '4,5 m', '2']) {
        await seite.getByText(wert, { exact: true }).waitFor();
      }
    },
    { zeit: '2026-06-15T10:00:00Z' },
  );
});

test('without a network the vehicles are there, and new ones can be added', async () => {
  await mitAnwendung(async ({ seite, netz, offlineBereit }) => {
    await offlineBereit();
    await neuesFahrzeug(seite, 'Auto', { Bezeichnung: 'Kombi' });
    await angesagt(seite, 'Fahrzeug angelegt.');
    // The first vehicle is saved by now, so after the reload it can only come from the device. The
    // second is added with no network at all.
    await netz(false);
    await seite.reload();
    await seite.getByRole('link', { name: 'Zur Liste' }).click();
    await seite.getByRole('link', { name: 'Kombi' }).waitFor();
    await neuesFahrzeug(seite, 'Auto', { Bezeichnung: 'Zweitwagen' });
    await seite.getByRole('link', { name: 'Zur Liste' }).click();
    for (const name of ['Kombi', 'Zweitwagen']) {
      await seite.getByRole('link', { name }).waitFor();
    }
  });
});

test('a kind that one window adds is known in the others without a reload', async () => {
  await mitAnwendung(async ({ seite, kontext, adresse }) => {
    const anderes = await kontext.newPage();
    await anderes.goto(`${adresse}#/fahrzeuge`);
    await anderes.getByRole('heading', { name: 'Meine Fahrzeuge' }).waitFor();

    await seite.goto(`${adresse}#/fahrzeugart/neu?eltern=segelboot`);
    await ausfuellen(seite, { Name: 'Trimaran' });
    await speichern(seite);
    await seite.getByText('Art angelegt.', { exact: true }).waitFor();

    // Leaves the page of kinds and comes back, so that the list is drawn again without loading the
    // document anew.
    const artenDort = async () => {
      await gehe(anderes, '#/fahrzeuge');
      await gehe(anderes, '#/fahrzeugarten');
      await anderes.getByRole('heading', { name: 'Fahrzeugarten' }).waitFor();
      return anderes.locator('.artenbaum strong').allInnerTexts();
    };
    // The news takes a while to get from one window to the other, hence the repeated look.
    await expect.poll(artenDort).toContain('Trimaran');
  });
});

test('the keyboard alone is enough to add and to change a vehicle', async () => {
  await mitAnwendung(async ({ seite }) => {
    // What the tab key looks for, and the heading of the page that Enter opens from there.
    for (const [ziel, ueberschrift] of [
      ['Programm starten', 'Willkommen an Bord'],
      ['Erst einmal umschauen', 'Hauptmenü'],
      ['Stammdaten', 'Stammdaten'],
      ['Fahrzeuge', 'Meine Fahrzeuge'],
      ['Fahrzeug anlegen', 'Fahrzeug anlegen'],
    ] as const) {
      await tabBis(seite, ziel);
      await seite.keyboard.press('Enter');
      await seite.getByRole('heading', { name: ueberschrift, exact: true }).waitFor();
    }
    // The tab key enters the group of kinds at one place. Two steps down and one up then end one
    // below „Auto“, on „Motorrad“.
    await tabBis(seite, 'Auto');
    // On the way through the kinds each arrow chooses one, and the focus stays among them.
    for (const taste of ['ArrowDown', 'ArrowDown', 'ArrowUp']) await seite.keyboard.press(taste);
    expect(await seite.getByRole('radio', { name: 'Motorrad' }).isChecked()).toBe(true);
    await tabBis(seite, 'Bezeichnung');
    await seite.keyboard.type('Enduro');
    // Enter within a text field submits the form, without a way to the button.
    await seite.keyboard.press('Enter');
    await angesagt(seite, 'Fahrzeug angelegt.');

    await tabBis(seite, 'Angaben ändern');
    await seite.keyboard.press('Enter');
    await seite.getByRole('heading', { name: 'Angaben ändern' }).waitFor();
    await tabBis(seite, 'Kennzeichen');
    await seite.keyboard.type('HH-E 1');
    await seite.keyboard.press('Enter');
    await angesagt(seite, 'Gespeichert. Der frühere Stand bleibt im Verlauf sichtbar.');
  });
});

/**
 * Returns as soon as the form is sent. Whether the vehicle was added or the input refused is for
 * the caller to wait for.
 */
async function neuesFahrzeug(
  seite: Page,
  art: string,
  angaben: Readonly<Record<string, string>>,
): Promise<void> {
  await gehe(seite, '#/neu');
  await seite.getByRole('radio', { name: art, exact: true }).check();
  await ausfuellen(seite, angaben);
  await speichern(seite);
}

/**
 * The keys are the exact labels of the form. What a field held before is replaced, which the
 * correction of wrong input relies on.
 */
async function ausfuellen(seite: Page, angaben: Readonly<Record<string, string>>): Promise<void> {
  for (const [label, wert] of Object.entries(angaben)) {
    await seite.getByLabel(label, { exact: true }).fill(wert);
  }
}

/** By keyboard: a tap on the next page, this fast and on the same spot, would count as a double one. */
async function speichern(seite: Page): Promise<void> {
  await seite.getByRole('button', { name: 'Speichern' }).press('Enter');
}

/**
 * Needs the form to show the hints on a new kind, since the box belongs to them.
 */
async function artwechselBestaetigen(seite: Page): Promise<void> {
  await seite.getByLabel('Ich habe die Hinweise gelesen und will die Fahrzeugart ändern.').check();
  await speichern(seite);
}

/** Goes on with the tab key until the control whose name begins so has the focus. */
async function tabBis(seite: Page, name: string): Promise<void> {
  // The limit turns a control that the keyboard cannot reach into a failure instead of an endless
  // loop. The key is pressed before the first look, so the search begins behind the current focus.
  for (let schritt = 0; schritt < 80; schritt++) {
    await seite.keyboard.press('Tab');
    // An input has no text of its own, so its first label speaks for it. Links and buttons are
    // known by their content.
    const erreicht = await seite.evaluate(() => {
      const element = document.activeElement;
      const label = element instanceof HTMLInputElement ? element.labels?.[0] : element;
      return label?.textContent?.trim();
    });
    if (erreicht?.startsWith(name)) return;
  }
  throw new Error(`The tab key does not reach „${name}“.`);
}

/** The message stands in a region that screen readers read out when it appears. */
async function angesagt(seite: Page, text: string): Promise<void> {
  await seite.getByRole('status').getByText(text, { exact: true }).waitFor();
}
