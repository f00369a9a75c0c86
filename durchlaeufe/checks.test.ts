// Online checks take minutes. Whoever has started one goes on with his trip meanwhile.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { anmelden, gehe, mitAnwendung, moduleDa, tippen } from './bordmittel.ts';
import { abgleichen, einrichten } from './geraete.ts';
import type { Fenster } from './rau/fenster.ts';
import { reiseAnlegen } from './reise.ts';
import { oeffnen } from './saison/nutzer.ts';

/**
 * Shared part of the requirement in the second test, which adds the text and the proofKey.
 */
const TEIL = { subjectKey: 'vehicle', subjectType: 'Fahrzeug', category: 'Pflicht' };

/** A research that answers when the test says so. */
function langsameRecherche(...requirements: object[]) {
  // Each call of recherche leaves its promise open and puts the function that settles it in here.
  // The length therefore tells how many researches still wait, and offen.pop()?.() lets the latest
  // one answer.
  const offen: (() => void)[] = [];
  const antwort = { result: { researchStatus: 'vollständig', requirements } };
  const recherche = () =>
    new Promise<typeof antwort>((antworten) => offen.push(() => antworten(antwort)));
  return { offen, recherche };
}

/**
 * Waits for the thanks, so that no caller starts a check before the consent is confirmed.
 */
async function zustimmen(seite: Page): Promise<void> {
  await gehe(seite, '#/reisecheck/dienst');
  await tippen(seite.getByRole('button', { name: 'Ich stimme zu' }));
  await seite.getByText('Danke, die Zustimmung ist festgehalten.').waitFor();
}

// Five rounds, one for each place in dort: start a check, go elsewhere while it waits, let it end,
// and see that the address has stayed. Only then does the round move on to a page where the end
// may be told.
test('a check that ends tears nobody from the map, the helm, the watch or a code', async () => {
  const { offen, recherche } = langsameRecherche({ requirement: 'Licht an', area: 'Dänemark' });
  await mitAnwendung(
    async ({ seite }) => {
      await moduleDa(seite);
      await reiseAnlegen(seite);
      const reise = await seite.evaluate(async () => {
        const tuer = (globalThis as Fenster).DV.Ansicht.daten();
        // The address is #/aktivitaet/ and the identifier, so splitting at the slashes gives '#',
        // 'aktivitaet' and the identifier at index 2.
        const id = location.hash.split('/')[2] ?? '';
        const werte = (await tuer.aktivitaetLaden(id))?.aktuell.werte;
        // The other values are spread in first, so the change hands over the whole record and not
        // just the area.
        await tuer.aktivitaetAendern(id, { ...werte, gebiet: 'Dänemark' });
        return id;
      });
      await einrichten(seite, 'Sonnensegel am Abend');
      await abgleichen(seite);
      await zustimmen(seite);
      // Asks the data layer and not the page, so the count can be polled without leaving the place
      // under test.
      const gespeicherte = () =>
        seite.evaluate(async (id) => {
          const tuer = (globalThis as Fenster).DV.Ansicht.daten();
          return (await tuer.reisecheckListe(id)).length;
        }, reise);
      const dort = [
        `#/aktivitaet/${reise}/karte`,
        `#/aktivitaet/${reise}/cockpit/ereignis`,
        `#/aktivitaet/${reise}/cockpit/wechsel`,
        `#/aktivitaet/${reise}/wache`,
        '#/kontrollpapiere',
      ];
      for (const [i, adresse] of dort.entries()) {
        await gehe(seite, `#/reisecheck/${reise}`);
        await tippen(seite.getByRole('button', { name: /online prüfen$/ }));
        // The research must have been asked before the page is left. Each round takes its function
        // out again, so the count is 1 every time and doesn't grow.
        await expect.poll(() => offen.length).toBe(1);
        await oeffnen(seite, adresse);
        if (adresse === '#/kontrollpapiere') {
          await tippen(seite.getByRole('button', { name: 'Code erzeugen' }));
          await seite.getByText('Er wird nur jetzt angezeigt.').waitFor();
        }
        offen.pop()?.();
        // Each round stores one more check: 1 after the map, 5 after the code. Waiting for this
        // makes the look at the address meaningful, for before it nothing could have led away.
        await expect.poll(gespeicherte).toBe(i + 1);
        // The next page tells it, and no page has come in between.
        expect(new URL(seite.url()).hash).toBe(adresse);
        await gehe(seite, '#/stammdaten');
        // The run ends a moment after it has stored: whoever leaves before that is led to the check itself.
        const gesagt = seite.getByText('Der Check ist gespeichert.');
        // The slash at the end matters: it matches a single check below the trip, but not the page
        // of the trip's checks where the round began.
        const beimCheck = () => new URL(seite.url()).hash.startsWith(`#/reisecheck/${reise}/`);
        await expect.poll(async () => (await gesagt.isVisible()) || beimCheck()).toBe(true);
      }
    },
    { anbieter: { recherche } },
  );
});

// Follows one requirement from the check to the form and back, twice, till the wanted number is
// reached.
test('what a check at home misses is entered from there, and only once', async () => {
  const { offen, recherche } = langsameRecherche({
    ...TEIL,
    requirement: 'Feuerlöscher | 2 | je Fahrzeug',
    proofKey: 'Ausrüstung',
  });
  await mitAnwendung(
    async ({ seite }) => {
      await moduleDa(seite);
      const fahrzeug = await seite.evaluate(async () => {
        const tuer = (globalThis as Fenster).DV.Ansicht.daten();
        // The declared result promises only ok, so the identifier is read by name and turned into
        // text.
        const id = async (ergebnis: Promise<{ ok: boolean }>) =>
          String(Reflect.get(await ergebnis, 'id'));
        const fz = await id(tuer.fahrzeugAnlegen('motorboot', { bezeichnung: 'Möwe' }));
        // Place, berth and vehicle are tied in this order because each step needs the identifier
        // that an earlier one gave.
        const ort = await id(tuer.ortAnlegen({ bezeichnung: 'Kappeln', land: 'Deutschland' }));
        const standort = await id(tuer.standortAnlegen(ort, { bezeichnung: 'Steg 3' }));
        await tuer.fahrzeugStandortSetzen(fz, standort);
        return fz;
      });
      await anmelden(seite, 'kim@example.org');
      await zustimmen(seite);
      await gehe(seite, `#/fahrzeug/${fahrzeug}/grundcheck`);
      await tippen(seite.getByRole('button', { name: 'Grundcheck starten' }));
      await expect.poll(() => offen.length).toBe(1);
      offen.pop()?.();
      // The requirement asks for 2. The first pass enters 1, which leaves 1 of 2 and a link to add
      // to the number; the second enters 1 more, and 1 + 1 gives 2 of 2.
      for (const [link, anzahl, befund] of [
        ['Als Komponente eintragen', '1', 'eingetragen sind 1, Soll ist 2.'],
        ['Menge ergänzen', '1', '2 von 2 eingetragen.'],
      ] as const) {
        await tippen(seite.getByRole('link', { name: link }));
        await seite.getByLabel('Anzahl').fill(anzahl);
        await tippen(seite.getByRole('button', { name: 'Speichern' }));
        await seite.getByText('Hauptkomponente angelegt.').waitFor();
        await seite.getByText(befund).waitFor();
      }
      await seite.goBack();
      // Wait for the heading before counting: count() answers at once and would also give 0 on a
      // page that is still being built.
      await seite.getByRole('heading', { name: 'Grundcheck', level: 1 }).waitFor();
      // No save button means that going back did not open the filled form again, where the same
      // part could be entered twice.
      expect(await seite.getByRole('button', { name: 'Speichern' }).count()).toBe(0);
    },
    { anbieter: { recherche } },
  );
});
