// Anna lends her boat and her motorhome to Kim. Each has an account and a device of his own.
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { AufFahrt } from './aufFahrt.ts';
import { anmelden, gehe, mitAnwendung, mitZweitemGeraet, moduleDa } from './bordmittel.ts';
import { abgleichen as vonHandAbgleichen } from './geraete.ts';
import { FOTO } from './saison/handgriffe.ts';
import { Nutzer } from './saison/nutzer.ts';

/**
 * Both devices of a test run by this date, which makes the days in the expected messages fixed.
 */
const ZEIT = { zeit: '2027-06-01T08:00:00Z' };
const KIM = 'kim@example.org';

// The days at both ends of a period count. The trip lasts until 12.06., so a loan from 12.06.
// clashes by that one day and a loan from 13.06. passes. In the other direction a trip from 20.06.
// is refused, because the loan still covers that day.
test('a boat is lent only when its owner does not need it, and she plans nothing for that time', async () => {
  await mitAnwendung(async ({ seite, netz }) => {
    const anna = await besitzerin(seite, 'motorboot', 'Möwe', null);
    const toern = { fahrzeug: 'Möwe', name: 'Törn Ostsee', von: '2027-06-10', bis: '2027-06-12' };
    expect(await planen(seite, toern)).toEqual({});
    await abgleichen(anna);

    await anna.gehtZu('Funktionen', 'Verleih');
    await einladen(anna, '2027-06-12', '2027-06-20');
    await anna.liest(
      'Eigene Planung: „Törn Ostsee“ vom 10.06.2027 bis 12.06.2027 liegt in diesem Zeitraum. Ändere deine Planung oder den Zeitraum des Verleihs.',
      'So geht der Verleih nicht. Es wurde nichts verschickt.',
    );
    // The refused form keeps its other entries, so a new first day and another press are enough.
    await anna.fuellt({ 'Verleih von': '2027-06-13' });
    await anna.drueckt('Prüfen und Einladung senden');
    await anna.liest('Die Einladung ist angelegt, gültig von 13.06.2027 bis 20.06.2027.');
    await anna.liest(`An ${KIM} („Kim“)`, 'Nutzung 13.06.2027 bis 20.06.2027, wartet auf Annahme');

    // Offline from here, so the refusal must come from what the device itself knows of the loan.
    await netz(false);
    const zuSpaet = { ...toern, name: 'Ausfahrt', von: '2027-06-20', bis: '2027-06-22' };
    expect(await planen(seite, zuSpaet)).toEqual({
      vonDatum: `Das Fahrzeug ist vom 13.06.2027 bis 20.06.2027 an ${KIM} verliehen. Ändere den Zeitraum oder beende den Verleih.`,
    });
  }, ZEIT);
});

// Kim accepts the loan, enters a reading, a cost and a fault, reads the papers offline and gives
// the vehicle back. Then Anna syncs and must find all three entries. The return comes before her
// sync, so what was entered during the loan has to outlast its end.
test('what a borrower enters comes home to the motorhome of its owner, with his name on it', async () => {
  await mitAnwendung(async (anwendung) => {
    const anna = await besitzerin(anwendung.seite, 'wohnmobil', 'Wanda', 12_000);
    await abgleichen(anna);
    await anna.gehtZu('Funktionen', 'Verleih');
    await einladen(anna, '2027-06-01', '2027-06-20');
    // The code is read from the message on Anna's page, ten characters of capitals and the digits
    // 2 to 9. Without a match an empty string goes into Kim's form below.
    const code = /Der Code lautet ([2-9A-Z]{10})/.exec(await meldung(anna))?.[1] ?? '';

    await mitZweitemGeraet(
      anwendung,
      async (seite) => {
        const kim = new Nutzer(seite);
        await anmelden(seite, KIM);
        await gehe(seite, '#/verleih');
        await kim.fuellt({ 'Code aus der E-Mail': code });
        await kim.drueckt('Annehmen');
        await kim.liest('Du hast den Verleih angenommen.');
        await kim.tippt('In meiner Fahrzeugliste', 'Wanda', 'Beim Besitzer eintragen');
        // Numbers are typed the German way: the dot groups thousands, so this is 12345 and lies
        // above the 12000 that Anna began with. In the cost below the comma starts the decimals,
        // and 1234,5 becomes 1.234,50 €.
        await kim.fuellt({ Kilometerstand: '12.345' });
        await kim.drueckt('Kilometerstand speichern');
        await kim.liest('Der Kilometerstand ist eingetragen.', 'Kilometerstand 12.345 km');
        await kim.fuellt({ 'Wofür?': 'Keilriemen', 'Betrag in Euro': '1234,5' });
        await kim.drueckt('Kosten speichern');
        await kim.liest('Die Kosten sind im Fahrzeug eingetragen.', 'Keilriemen: 1234,50 €');
        await kim.liest('Keilriemen, 1.234,50 €');
        await kim.fuellt({ 'Was ist los?': 'Kühlschrank geht nicht' });
        await kim.drueckt('Störung melden');
        await kim.liest(
          'Die Störung ist gemeldet. Der Besitzer sieht sie bei seinem nächsten Abgleich (die Info-Mail konnte nicht gesendet werden).',
        );

        // The order matters: Anna's start has to hand over the paper before Kim's start can fetch
        // it. The 1 in brackets is the vehicle document that besitzerin has stored.
        await neuStarten(anna);
        await anna.gehtZu('Funktionen', 'Verleih');
        await anna.liest('Fahrzeug-Papiere: übertragen (1).');
        await neuStarten(kim);
        await kim.gehtZu('Stammdaten', 'Fahrzeuge', 'Wanda');
        await kim.liest('Fahrzeug-Papiere vom Besitzer übertragen');
        // Cut off before the paper is opened, so number and scan must come from Kim's device.
        await seite.context().setOffline(true);
        await kim.drueckt('Fahrzeugbrief');
        await kim.liest('B-4711');
        // The wait for the new page is set up before the tap, as the page could otherwise open
        // unnoticed. A blob address stands for data held in the browser, which needs no network.
        const scan = seite.context().waitForEvent('page');
        await kim.drueckt('Scan öffnen');
        expect((await scan).url()).toMatch(/^blob:/);

        await seite.context().setOffline(false);
        await kim.gehtZu('Funktionen', 'Verleih');
        await kim.drueckt('Zurückgeben');
        await kim.liest('Du hast das Fahrzeug zurückgegeben.');
        await kim.gehtZu('Stammdaten', 'Fahrzeuge');
        await seite.getByText('Beendete Leihen (1)').click();
        await kim.tippt('Wanda');
        await kim.liest('Geliehen, Leihe beendet am 01.06.2027');
        // The words on buttons and links that write something. After the return the vehicle can
        // still be read, but none of these may be left on its page.
        const schreibt = /eintragen|hinzufügen|melden|ändern/;
        expect(
          await seite.locator('main a, main button').filter({ hasText: schreibt }).all(),
        ).toEqual([]);
      },
      ZEIT,
    );

    await abgleichen(anna);
    await anna.gehtZu('Stammdaten', 'Fahrzeuge', 'Wanda');
    await anna.liest('Kühlschrank geht nicht');
    await anna.tippt('Kilometerstand');
    await anna.liest('12.345 km', 'eingetragen von Kim');
    await anna.gehtZu('Funktionen', 'Kosten', 'Wanda');
    await anna.liest('Keilriemen', 'eingetragen von Kim');
  }, ZEIT);
});

// The second device does not sign in at any point. It opens the link, sees the vehicle and its
// document, and its own vehicle list must stay empty afterwards.
test('whoever has the code of a control reads the papers without an account', async () => {
  await mitAnwendung(async (anwendung) => {
    const anna = await besitzerin(anwendung.seite, 'wohnmobil', 'Wanda', null);
    await anna.gehtZu('Stammdaten', 'Fahrzeuge', 'Wanda');
    await anna.traegtEin('Dokument hinzufügen', { Bezeichnung: 'Zulassung', Datei: FOTO });
    await abgleichen(anna);
    await anna.gehtZu('Funktionen', 'Kontrollpapiere');
    await anna.drueckt('Code erzeugen');
    await anna.liest('Er wird nur jetzt angezeigt.');
    // The link is picked up on this page, since the code is not shown again later.
    const link = await anna.seite.getByLabel('Link für die Kontrolle').inputValue();
    await mitZweitemGeraet(
      anwendung,
      async (seite) => {
        await seite.goto(link);
        const polizei = new Nutzer(seite);
        await polizei.liest('Wanda', 'Es ist noch kein Prüfergebnis festgehalten.', 'Zulassung');
        const datei = seite.context().waitForEvent('page');
        await polizei.drueckt('Öffnen');
        expect((await datei).url()).toMatch(/^blob:/);
        await seite.goto(link.replace(/#.*/, '#/fahrzeuge'));
        await polizei.liest('Hier ist noch kein Fahrzeug.');
      },
      ZEIT,
    );
  }, ZEIT);
});

/** Anna, signed in, with this vehicle. */
async function besitzerin(
  seite: Page,
  art: string,
  name: string,
  kilometer: number | null,
): Promise<Nutzer> {
  await moduleDa(seite);
  // The function runs in the browser and sees nothing of this module, so its values are passed as
  // arguments. They are serialised on the way, which is why the photo travels as base64 text.
  await seite.evaluate(
    async ([art, name, kilometer, foto]) => {
      const { DV } = globalThis as unknown as Pick<AufFahrt, 'DV'>;
      const tuer = DV.Ansicht.daten();
      // Activity types and a person are needed later too: planen takes the first of each for its
      // trip.
      await tuer.aktivitaetsartenAusVorschlaegen();
      await tuer.personAnlegen({ bezeichnung: 'Anna', rollen: ['skipper', 'fahrer'] });
      const fahrzeug = await tuer.fahrzeugAnlegen(art, { bezeichnung: name });
      if (!fahrzeug.ok) return;
      const brief = { bezeichnung: 'Fahrzeugbrief', gehoertZu: 'fahrzeug', hatAblauf: 'nein' };
      const nachweisart = await tuer.nachweisartAnlegen(brief);
      // Decoding base64 gives a string with one character per byte, and the character codes turn
      // it back into the bytes of the picture.
      const datei = new File([Uint8Array.from(atob(foto), (b) => b.charCodeAt(0))], 'brief.png', {
        type: 'image/png',
      });
      const papier = { nummer: 'B-4711', datei };
      if (nachweisart.ok) {
        await tuer.nachweisAnlegen('fahrzeug', fahrzeug.id, nachweisart.id, papier);
      }
      // Null leaves the vehicle without a counter. A reading of 0 would still create one.
      if (kilometer === null) return;
      const zaehler = { bezeichnung: 'Kilometerstand' };
      const angelegt = await tuer.zaehlerAnlegen(fahrzeug.id, null, 'strecke', zaehler);
      if (angelegt.ok) await tuer.zaehlerStandEintragen(angelegt.id, { wert: String(kilometer) });
    },
    [art, name, kilometer, FOTO.buffer.toString('base64')] as const,
  );
  // Signing in comes last, so the data above is entered on a device without an account.
  await anmelden(seite, 'anna@example.org');
  return new Nutzer(seite);
}

/** Each start passes on the papers of the vehicles; this waits until that is done. */
async function neuStarten({ seite }: Nutzer): Promise<void> {
  await seite.reload();
  await moduleDa(seite);
  await seite.evaluate(async () => {
    const { DV } = globalThis as unknown as Pick<AufFahrt, 'DV'>;
    await DV.Ansicht.daten().leihPapiereAbgleichen();
  });
}

/**
 * Goes to the account page first, where the button for the sync is. The run by hand also fails the
 * test if conflicts turn up.
 */
async function abgleichen({ seite }: Nutzer): Promise<void> {
  await gehe(seite, '#/konto');
  await vonHandAbgleichen(seite);
}

/**
 * Fills the form and sends it, without looking at the outcome, since one caller expects a refusal
 * and then corrects the form.
 */
async function einladen(anna: Nutzer, ab: string, bis: string): Promise<void> {
  await anna.fuellt({
    'E-Mail-Adresse': KIM,
    'Verleih von': ab,
    'Bis (höchstens': bis,
    'Name der Person': 'Kim',
    'Ich habe den Nachweis': true,
  });
  await anna.drueckt('Prüfen und Einladung senden');
}

async function meldung({ seite }: Nutzer): Promise<string> {
  // Waits until a message is there, and throws if there is more than one.
  return (await seite.locator('.meldung').textContent()) ?? '';
}

/** What is said against a trip of the vehicle. */
function planen(
  seite: Page,
  plan: { fahrzeug: string; name: string; von: string; bis: string },
): Promise<Record<string, string>> {
  // Plans through the data layer, not through the form. An empty object means the trip was
  // accepted and is now stored; otherwise each message stands under the name of its field, such as
  // vonDatum.
  return seite.evaluate(async ({ fahrzeug, name, von, bis }) => {
    const { DV } = globalThis as unknown as Pick<AufFahrt, 'DV'>;
    const tuer = DV.Ansicht.daten();
    const [art] = await tuer.aktivitaetsartenListe();
    const [person] = await tuer.personenListe();
    const eigene = await tuer.freigabeFahrzeuge();
    const antwort = await tuer.aktivitaetAnlegen({
      ...{ bezeichnung: name, artId: art?.objekt.id, verantwortlichId: person?.objekt.id },
      ...{ fahrzeugId: eigene.find((f) => f.name === fahrzeug)?.id, vonDatum: von, bisDatum: bis },
    });
    return antwort.ok ? {} : antwort.fehler;
  }, plan);
}
