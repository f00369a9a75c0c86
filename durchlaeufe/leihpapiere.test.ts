// What owner and borrower of a vehicle send each other while both go about their business.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { AufFahrt } from './aufFahrt.ts';
import {
  anmelden,
  GEDULD_MS,
  gehe,
  mitAnwendung,
  mitZweitemGeraet,
  moduleDa,
} from './bordmittel.ts';
import { FOTO } from './saison/handgriffe.ts';
import { Nutzer } from './saison/nutzer.ts';

const KIM = 'kim@example.org';

// The way out and the way back are tested in one go. The papers go from Anna to Kim by papierlauf
// and are read offline; a part that Kim adds offline must then appear at Anna's without a further
// step on his page.
test('a borrower has the papers with him without a network, and what he enters goes home after it', async () => {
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
      // Accepting the loan does not bring the papers yet, which shows that the runs below are what
      // brings them.
      await kim.liest('Die Fahrzeug-Papiere sind noch nicht übertragen.');
      // The owner goes first: her run has to pass the papers on before the borrower's can collect
      // them.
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

      // Entered while still offline, so the part exists on Kim's device alone until the network
      // returns.
      await zweite.evaluate(async () => {
        const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
        const [wanda] = await tuer.fahrzeugListe();
        const teil = { bezeichnung: 'Markise', bleibt: 'ja' };
        await tuer.komponenteAnlegen(wanda?.fahrzeug.id ?? '', null, 'sonstiges', teil);
      });
      await zweite.context().setOffline(false);
      // Nothing is pressed on Kim's page after the network is back, so his device must send the
      // part by itself. That takes a while, hence the long patience, and each poll lets Anna's
      // device sync once more before it looks.
      await expect.poll(() => teile(seite), { timeout: GEDULD_MS }).toEqual(['Markise']);
    });
  });
});

async function angemeldet(seite: Page, email: string): Promise<Nutzer> {
  await moduleDa(seite);
  await gehe(seite, '#/konto');
  await anmelden(seite, email);
  // Exact, or a longer text containing this sentence would match as well.
  await seite.getByText('Du bist angemeldet.', { exact: true }).waitFor();
  return new Nutzer(seite);
}

/** Lends the only vehicle to Kim from today on, and gives the code. */
function verliehen(seite: Page): Promise<string> {
  return seite.evaluate(async (email) => {
    const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
    // Synced before the invitation, so that the service has the latest state of the vehicle to be
    // lent.
    await tuer.abgleichAusfuehren();
    const [fahrzeug] = await tuer.freigabeFahrzeuge();
    // Nine days ahead, counted from the clock of the page, because this test sets no date. On 1
    // June at 08:00 UTC it gives 10 June. Cutting after ten characters leaves the date of the ISO
    // text, in UTC.
    const bis = new Date(Date.now() + 9 * 86_400_000).toISOString().slice(0, 10);
    const antwort = await tuer.freigabeEinladen({
      ...{ fahrzeugId: fahrzeug?.id, email, bis, nachweisArt: 'Führerschein', bestaetigt: true },
      ...{ rechte: 'mitnutzen', gastName: 'Kim' },
    });
    // An error thrown in the page rejects the evaluate call, so the test stops here and shows the
    // messages of the fields.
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

/** The parts of the only vehicle, with the latest news from the service. */
function teile(seite: Page): Promise<unknown[]> {
  return seite.evaluate(async () => {
    const tuer = (globalThis as unknown as Pick<AufFahrt, 'DV'>).DV.Ansicht.daten();
    // Sync and reading share one call, so the list includes what this sync has just fetched.
    await tuer.abgleichAusfuehren();
    const [wanda] = await tuer.fahrzeugListe();
    const liste = await tuer.komponentenListe(wanda?.fahrzeug.id ?? '');
    return liste.map(({ aktuell }) => aktuell.werte['bezeichnung']);
  });
}
