// The papers of a lent vehicle, from the owner's device to the borrower's.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { AufFahrt } from './aufFahrt.ts';
import { anmelden, gehe, mitAnwendung, mitZweitemGeraet, moduleDa } from './bordmittel.ts';
import { FOTO } from './saison/handgriffe.ts';
import { Nutzer } from './saison/nutzer.ts';

const KIM = 'kim@example.org';

test('a borrower has the papers of the motorhome with him, also without a network', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    const anna = await angemeldet(seite, 'anna@example.org');
    await seite.evaluate(async () => {
      const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
      await tuer.fahrzeugAnlegen('wohnmobil', { bezeichnung: 'Wanda' });
      await tuer.nachweisartAusVorschlag('DE_FZV_ZB_I');
    });
    await anna.gehtZu('Stammdaten', 'Fahrzeuge', 'Wanda', 'Nachweis hinzufügen');
    await anna.fuellt({ 'Art des Nachweises': 'Zulassungsbescheinigung Teil I (Fahrzeugschein)' });
    await anna.fuellt({ 'Nummer der EG-Typgenehmigung': 'ZB-4711', Scan: FOTO });
    await anna.tippt('Speichern');
    const code = await verliehen(seite);

    await mitZweitemGeraet(anwendung, async (zweite) => {
      const kim = await angemeldet(zweite, KIM);
      await gehe(zweite, '#/verleih');
      await kim.fuellt({ 'Code aus der E-Mail': code });
      await kim.drueckt('Annehmen');
      await kim.liest('Du hast den Verleih angenommen.');
      await kim.tippt('In meiner Fahrzeugliste', 'Wanda');
      await kim.liest('Die Fahrzeug-Papiere sind noch nicht übertragen.');
      for (const eine of [seite, zweite]) await papierlauf(eine);
      await zweite.context().setOffline(true);
      await gehe(zweite, '#/fahrzeuge');
      await kim.tippt('Wanda');
      await kim.liest('Fahrzeug-Papiere vom Besitzer übertragen am');
      await kim.drueckt('Zulassungsbescheinigung');
      await kim.liest('ZB-4711');
      const scan = zweite.context().waitForEvent('page');
      await kim.drueckt('Scan öffnen');
      expect((await scan).url()).toMatch(/^blob:/);
    });
  });
});

async function angemeldet(seite: Page, email: string): Promise<Nutzer> {
  await moduleDa(seite);
  await gehe(seite, '#/konto');
  await anmelden(seite, email);
  await seite.getByText('Du bist angemeldet.', { exact: true }).waitFor();
  return new Nutzer(seite);
}

/** Lends the only vehicle to Kim from today on, and gives the code. */
function verliehen(seite: Page): Promise<string> {
  return seite.evaluate(async (email) => {
    const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
    await tuer.abgleichAusfuehren();
    const [fahrzeug] = await tuer.freigabeFahrzeuge();
    const bis = new Date(Date.now() + 9 * 86_400_000).toISOString().slice(0, 10);
    const antwort = await tuer.freigabeEinladen({
      ...{ fahrzeugId: fahrzeug?.id, email, bis, nachweisArt: 'Führerschein', bestaetigt: true },
      ...{ rechte: 'mitnutzen', gastName: 'Kim' },
    });
    if (!antwort.ok) throw new Error(JSON.stringify(antwort.fehler));
    return antwort.entwicklungsCode ?? '';
  }, KIM);
}

/** What each device does by itself every few minutes. */
async function papierlauf(seite: Page): Promise<void> {
  await seite.evaluate(async () => {
    const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
    await tuer.leihPapiereAbgleichen({ erzwingen: true });
  });
}
