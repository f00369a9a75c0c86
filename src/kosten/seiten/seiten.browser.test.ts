/*
 * Walks through the cost pages in a real browser: it opens addresses, follows links by their text,
 * fills in forms and compares what the page then shows. Before each test a new door to the data, a
 * trip and the addresses of its costs and kitty are set up. Preparations that are not under test
 * go directly through `tuer`, which also plays the other window that writes while a form is open.
 * Within a test the steps build on each other, so their order and amounts belong to the expected
 * sums.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import {
  absenden,
  ausfuellen,
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../anwendung/beispiele/seiten.ts';
import { gelungen, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { nacheinander } from '../../kern/daten/nacheinander.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { KOSTENSCHLANGE } from '../regeln/posten.ts';

/**
 * Set anew before each test, so no test sees the posts of another.
 */
let tuer: Daten;
let reise: Reise;
let kosten: string;
let kasse: string;

// The clock starts on 10 April 2026, five days after the trip has ended. Forms without a date, the
// current year and the sums „bis heute“ depend on it.
beforeEach(async () => {
  tuer = neueSeiten(neueTuer(undefined, { jetzt: new Uhr('2026-04-10T12:00').jetzt }));
  reise = await laufendeReise(tuer, { vonDatum: '2026-04-01', bisDatum: '2026-04-05' });
  kosten = `#/fahrzeug/${reise.fahrzeugId}/kosten`;
  kasse = `#/aktivitaet/${reise.id}/reisekasse`;
});

describe('the kitty', () => {
  // Deposits of 1,000 SEK for 90 € and 500 SEK for 42 € make 1,500 SEK for 132 €, so 1 € is 11.36
  // SEK and the 250 SEK spent are 22.00 €.
  test('is kept in a foreign currency to the cent', async () => {
    await oeffnen(kasse);
    await folgen('Kasse anlegen (Anfangsbestand)');
    expect(await speichern({ waehrung: 'SEK', betrag: '1.000', euro: '90' })).toBe('Eingetragen.');
    await folgen('Einzahlung');
    await speichern({ betrag: '500', euro: '42' });
    await folgen('Ausgabe eintragen');
    // Opened from the kitty, the form already knows group and trip and must not ask for them.
    expect(wurzel.querySelector('[name=gruppe], [name=aktivitaetId]')).toBeNull();
    await speichern({
      bezeichnung: 'Fika',
      bezahltMit: 'bar',
      waehrung: 'SEK',
      betragWaehrung: '250',
    });
    const fika = 'Fika 250,00 SEK = 22,00 € am 10.04.2026 (gerechnet) bezahlt mit: Bar 22,00 €';
    // 1,500 SEK paid in less 250 spent leave 1,250.
    expect(texte('.geldzeile, .kassenstand')).toEqual(['1.250,00 SEK', fika]);
    expect(zeilen()).toMatchObject({
      'Ausgaben (bar)': '250,00 SEK = 22,00 €',
      'Kurs (Durchschnitt)': '1 € = 11,36 SEK',
    });

    // What was typed stays what was paid, whatever currency is chosen further down.
    await folgen('Ausgabe eintragen');
    // With a currency chosen, the 55 moves into the field for the foreign amount, and the euros
    // become empty instead of claiming 55 €.
    ausfuellen({ betrag: '55' });
    ausfuellen({ waehrung: 'SEK' });
    expect([finde('[name=betragWaehrung]').value, finde('[name=betrag]').value]).toEqual([
      '55',
      '',
    ]);
    // Without the currency the number moves back, so choosing one by mistake loses nothing.
    ausfuellen({ waehrung: '' });
    expect(finde('[name=betrag]').value).toBe('55');
    ausfuellen({ waehrung: 'SEK' });
    // Now both amounts are filled. Dropping the currency keeps the 22 that were entered as euros
    // and does not put the 250 in their place.
    ausfuellen({ betragWaehrung: '250', betrag: '22' });
    ausfuellen({ waehrung: '' });
    expect(finde('[name=betrag]').value).toBe('22');
    // Leaves without saving, so these attempts are not in the sums below.
    await oeffnen(kasse);

    await folgen('Kassensturz');
    // 1,250 less the counted 1,235.50 gives the 14.50 that are missing.
    expect(await speichern({ ist: '1235,50' })).toBe(
      'Gespeichert. Die Differenz von -14,50 SEK steht als eigener Eintrag in der Kasse.',
    );
    // Deposits are now 2,000 SEK for 192 €, which makes 10.42. The difference from the count does
    // not enter the rate.
    await folgen('Einzahlung');
    await speichern({ betrag: '500', euro: '60' });
    expect(zeilen()['Kurs (Durchschnitt)']).toBe('1 € = 10,42 SEK');
    // The earlier expense keeps its 22.00 €; at the new rate it would be 24.00 €.
    expect(texte('.geldzeile')).toEqual([fika]);

    await folgen(fika);
    await folgen('Korrigieren');
    // The calculated euros are not offered as if they had been entered, and saving without a touch
    // must not turn them into a change.
    expect(finde('[name=betrag]').value).toBe('');
    expect(await speichern({})).toBe('Es gab keine Änderung.');

    await oeffnen('#/kassenbuch');
    // 1,235.50 counted plus 500 paid in.
    expect(texte('main > ul b')).toEqual(['Kasse SEK: Stand 1.735,50 SEK']);
  });

  test('is named where an amount in crowns needs it, until it knows their rate', async () => {
    // Gives undefined when there is no hint, so the same helper checks both cases.
    const link = () => wurzel.querySelector<HTMLAnchorElement>('fieldset .hilfe a')?.hash;
    const neu = `${kosten}/neu?gruppe=reisekasse&aktivitaet=${reise.id}`;
    await oeffnen(neu);
    expect(link()).toBeUndefined();
    ausfuellen({ waehrung: 'SEK' });
    // The hint leads to the form that opens a kitty in just this currency.
    expect(link()).toBe(`#/aktivitaet/${reise.id}/kasse/neu?waehrung=SEK`);
    // The euros of a bill that was paid by card are enough.
    ausfuellen({ betrag: '22', bezahltMit: '' });
    expect(link()).toBeUndefined();
    // Paid in cash, the amount needs the kitty again, even though the euros are still filled in.
    ausfuellen({ bezahltMit: 'bar' });
    expect(link()).toBeDefined();
    await tuer.kasseBuchen(reise.id, { art: 'anfang', waehrung: 'SEK', betrag: 1000, euro: 90 });
    // The trailing `&` makes the address differ from the one that is already open, but adds no
    // parameter.
    await oeffnen(`${neu}&`);
    ausfuellen({ waehrung: 'SEK', bezahltMit: 'bar' });
    expect(link()).toBeUndefined();
  });

  test('books a double tap once, and a hidden booking no longer counts', async () => {
    await oeffnen(`#/aktivitaet/${reise.id}/kasse/neu?art=einzahlung`);
    ausfuellen({ betrag: '50' });
    // The first tap is not awaited, so the second one comes while the first may still be saving.
    knopf('Speichern').click();
    await speichern({});
    expect(texte('.schaltliste li')).toEqual(['Einzahlung 10.04.2026: 50,00 € Ausblenden']);
    knopf('Ausblenden').click();
    await expect.poll(() => texte('.kassenstand')).toEqual(['0,00 €']);
    expect(texte('.schaltliste li')).toEqual([
      'Einzahlung 10.04.2026: 50,00 € – ausgeblendet Wieder einblenden',
    ]);
  });

  test('can leave out the fixed costs, which the page of the trip keeps', async () => {
    // 730 € a year are 2 € a day, so the five days of the trip carry 10 €. With 15 € from the
    // kitty and 75 € for diesel that makes 100 €, or 20 € a day.
    await posten({ gruppe: 'fix', rhythmus: 'jaehrlich', datum: '2020-01-01', betrag: 730 });
    await posten({ gruppe: 'reisekasse', aktivitaetId: reise.id, betrag: 15 });
    await posten({ bezeichnung: 'Diesel', aktivitaetId: reise.id, betrag: 75 });
    await oeffnen(kasse);
    expect(zeilen()).toMatchObject({
      Gesamt: '100,00 € (gerechnet)',
      'Pro Tag (5 Tage)': '20,00 €',
    });
    await folgen('Fixkosten-Anteil ausschalten');
    // The share stays visible when it is switched off, only the total falls to 90 €.
    expect(zeilen()).toMatchObject({
      'Fixkosten-Anteil (5 Tage)': '10,00 € (gerechnet), nicht eingerechnet',
      Gesamt: '90,00 € (gerechnet)',
    });
    await folgen('Zur Aktivität');
    // The switch belongs to the page of the kitty; the trip still shows the 100 €.
    expect(texte('p')).toContain('Bisher 100,00 € mit Fixkosten-Anteil, davon Reisekasse 15,00 €.');
    expect(texte('[aria-label="Kosten: 75,00 €"] strong')).toEqual(['Diesel']);
  });
});

describe('the cost form', () => {
  test('saves fixed costs that began as something else, and the year adds up', async () => {
    await oeffnen(`#/fahrzeug/${reise.fahrzeugId}`);
    await folgen('Kosten eintragen');
    // The name is asked for only once a group is chosen.
    expect(wurzel.querySelector('[name=bezeichnung]')).toBeNull();
    // Fills in fields that fixed costs do not have and then changes the group. What was left in
    // them must neither block saving nor show up in the post.
    ausfuellen({ gruppe: 'variabel', waehrung: 'NOK', aktivitaetId: reise.id, bezahltMit: 'bar' });
    ausfuellen({ ortText: 'Oslo', neuesZahlungsmittel: 'Karte', gruppe: 'fix' });
    const versicherung = { bezeichnung: 'Versicherung', betrag: '600', datum: '2025-07-15' };
    expect(await speichern(versicherung)).toBe('Eingetragen.');
    // Leads to the year of the post, not to the current one, so that the new entry is in sight.
    expect(location.hash).toBe(`${kosten}?jahr=2025`);
    // Months count in full: July to December are six twelfths of 600 €, so 2025 carries 300 €.
    expect(texte('.geldzeile')).toEqual([
      'Versicherung 600,00 € jedes Jahr, ab 15.07.2025 300,00 €',
    ]);

    await folgen('Fixkosten eintragen');
    await speichern({
      bezeichnung: 'Garage',
      betrag: '30',
      rhythmus: 'monatlich',
      datum: '2026-03-01',
    });
    await folgen('Kostenstammdaten');
    await speichern({
      fahrzeugwert: '20.000',
      wertDatum: '2026-01-05',
      wertverlustProzent: '6',
      vergleichPreisTag: '100',
    });
    // For 2026 that is 600 € insurance, ten months of garage at 30 € and 6 % of 20,000 €, together
    // 2,100 €. Up to April it is 200 + 60 + 400 = 660 €, or 132 € for each of the five days used.
    // Renting for five days at 100 € would cost 500 €, hence the 160 €.
    expect(zeilen()).toMatchObject({
      'Im Jahr 2026': '2.100,00 € (gerechnet)',
      'Davon bis heute': '660,00 €',
      'Pro Monat': '175,00 € (Jahressumme geteilt durch 12, gerechnet)',
      'Pro Nutzungstag': '132,00 € bei 5 genutzten Tagen (gerechnet)',
      Unterschied: 'Das eigene Fahrzeug war bis heute um 160,00 € teurer.',
    });
    await folgen('Zurück');
    expect(finde('.eintrag').textContent).toContain('2.100,00 € im Jahr, 175,00 € pro Monat');
  });

  test('asks before a fee that has risen rises in the years that are over', async () => {
    const fix = { gruppe: 'fix', rhythmus: 'jaehrlich', bezeichnung: 'Liegeplatz' };
    const id = await posten({ ...fix, datum: '2023-03-01', betrag: 1200 });
    await oeffnen(`#/kosten/${id}/aendern`);
    ausfuellen({ notiz: 'Steg B' });
    // A note changes no sum of past years, so the question must not appear yet.
    expect(wurzel.querySelector('[name=auchFrueher]')).toBeNull();
    ausfuellen({ betrag: '1.500' });
    knopf('Speichern').click();
    // The first attempt to save is held back until the question is answered.
    await expect.poll(() => texte('.fehler')).toHaveLength(1);
    expect(wurzel.textContent).toContain('Soll sich auch 2023 bis 2025 ändern?');
    ausfuellen({ auchFrueher: 'nein' });
    // The old post ends with the month before the new one begins, although the new one starts on
    // the 15th, so March is not counted twice.
    expect(await speichern({ neuAb: '2026-03-15' })).toBe(
      'Gespeichert. Der bisherige Posten endet am 28.02.2026, dieser gilt ab 15.03.2026.',
    );
    // The note typed along with the new amount belongs to the new post only; the old one keeps its
    // values and gains an end.
    expect(
      (await tuer.kostenListe(reise.fahrzeugId)).map(({ aktuell: { werte } }) =>
        ['datum', 'bis', 'betrag', 'notiz'].map((key) => werte[key]),
      ),
    ).toEqual([
      ['2026-03-15', null, 1500, 'Steg B'],
      ['2023-03-01', '2026-02-28', 1200, null],
    ]);
  });

  test('begins with the day it was opened from, and drops it for another trip', async () => {
    const tag = gelungen(await tuer.abschnittAnlegen(reise.id, { datum: '2026-04-02' }));
    const andere = await laufendeReise(tuer, {
      fahrzeugId: reise.fahrzeugId,
      verantwortlichId: reise.personId,
      vonDatum: '2026-03-01',
      bisDatum: '2026-03-02',
    });
    // The day belongs to the other trip, so the address contradicts itself. The form has to leave
    // the day out and still save.
    await oeffnen(`${kosten}/neu?aktivitaet=${andere.id}&tag=${tag.id}`);
    expect(await speichern({ bezeichnung: 'Maut', betrag: '5' })).toBe('Eingetragen.');

    await oeffnen(`${kosten}/neu?aktivitaet=${reise.id}&tag=${tag.id}`);
    expect(finde('[name=datum]').value).toBe('2026-04-02');
    expect(texte('[name=abschnittId] :checked')).toEqual(['Do 02.04.2026']);
    // Here the day fits at first and stops fitting when the trip is changed in the form.
    expect(await speichern({ bezeichnung: 'Diesel', betrag: '5', aktivitaetId: andere.id })).toBe(
      'Eingetragen.',
    );
  });

  test('hangs an amount on the case it was opened from', async () => {
    const roh = { bezeichnung: 'Ölwechsel', ausfuehrung: 'selbst' };
    const { id } = gelungen(await tuer.vorgangAnlegen(reise.fahrzeugId, null, 'arbeit', roh));
    await oeffnen(`#/vorgang/${id}`);
    await folgen('Betrag eintragen');
    await speichern({ bezeichnung: 'Öl', betrag: '42,5' });
    expect(texte('h2')).toContain('Kosten: 42,50 €');
    // An unknown case ends in a message instead of a form whose amount would hang on nothing.
    await oeffnen(`${kosten}/neu?vorgang=weg`);
    expect(texte('h1')).toEqual(['Vorgang nicht gefunden']);
  });
});

describe('a form that stood open', () => {
  test('keeps the euros from the bill, and the hiding, that another window entered', async () => {
    await tuer.kasseBuchen(reise.id, { art: 'anfang', waehrung: 'SEK', betrag: 1000, euro: 90 });
    const fika = {
      bezeichnung: 'Fika',
      aktivitaetId: reise.id,
      waehrung: 'SEK',
      betragWaehrung: 250,
    };
    // Without euros the post is calculated at the rate of the kitty, and the form opens in that
    // state.
    const id = await posten({ ...fika, betrag: '' });
    await oeffnen(`#/kosten/${id}/aendern`);
    // The other window enters 23 € from the bill and hides the post while the form still shows the
    // old state.
    gelungen(await tuer.kostenAendern(id, { ...fika, betrag: 23, ausgeblendet: 'ja' }));
    await speichern({ notiz: 'Zimtschnecken' });
    // Only the note was changed in the form, so only the note may be written over the newer state.
    expect((await tuer.kostenLaden(id))?.aktuell.werte).toMatchObject({
      betrag: 23,
      grundlage: 'eingegeben',
      ausgeblendet: 'ja',
      notiz: 'Zimtschnecken',
    });
  });

  test('keeps master data that were first entered meanwhile', async () => {
    // Gives `/kostenstamm` at the end, the address of the master data form, opened while nothing
    // is stored yet.
    await oeffnen(`${kosten}stamm`);
    await tuer.kostenstammSetzen(reise.fahrzeugId, { fahrzeugwert: 9000 });
    await speichern({ vergleichPreisTag: '80' });
    expect((await tuer.kostenstammLaden(reise.fahrzeugId))?.aktuell.werte).toMatchObject({
      fahrzeugwert: 9000,
      vergleichPreisTag: 80,
    });
  });
});

test('whoever leaves a post while it is being deleted stays where he went', async () => {
  const id = await posten({});
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await oeffnen(`#/kosten/${id}`);
  // Holds the queue of the costs until the other page is open, so the deletion is still waiting
  // when the user leaves. The promise has to be returned, or the queue would be free too early.
  await nacheinander(KOSTENSCHLANGE, () => {
    knopf('Löschen').click();
    return oeffnen('#/kassenbuch');
  });
  await expect.poll(() => document.body.textContent).toContain('Der Posten ist gelöscht.');
  expect(location.hash).toBe('#/kassenbuch');
});

test('a post is deleted only after a yes', async () => {
  const id = await posten({ bezeichnung: 'Diesel' });
  // The first question is answered with no, later ones with yes.
  const frage = vi.spyOn(window, 'confirm').mockReturnValueOnce(false).mockReturnValue(true);
  await oeffnen(`#/kosten/${id}`);
  knopf('Löschen').click();
  expect(frage.mock.calls[0]?.[0]).toContain('\n\nDiesel: 10,00 € am 10.04.2026\n\n');
  knopf('Ausblenden').click();
  // That the post can still be hidden shows that the no has kept it.
  await expect.poll(() => texte('.chip')).toEqual(['ausgeblendet, rechnet nicht mit']);
  knopf('Löschen').click();
  await expect.poll(() => location.hash).toBe(kosten);
  expect(await tuer.kostenListe(reise.fahrzeugId)).toEqual([]);
});

test('the many posts of other years wait in a fold, and an old value is asked about', async () => {
  for (let i = 0; i < 12; i++) await posten({ datum: '2025-05-03' });
  await tuer.kostenstammSetzen(reise.fahrzeugId, { fahrzeugwert: 9000, wertDatum: '2025-01-01' });
  await oeffnen(`${kosten}?jahr=1899`);
  // A year without sense falls back to the current one. Of the twelve posts ten are shown, and the
  // fold holds the other two.
  expect(texte('.geldzeile .chip')).toEqual(Array(10).fill('kein Anteil in 2026'));
  finde('summary').click();
  await expect.poll(() => texte('.geldzeile').length).toBe(12);
  knopf('Ja, er stimmt noch').click();
  // Looks for message and hint together: the question about the value must be gone once it is
  // answered.
  await expect
    .poll(() => texte('.meldung, .hinweis'))
    .toEqual(['Der Wert gilt mit dem heutigen Stand.']);
});

test('nobody is asked about the value of a vehicle that was given away', async () => {
  await tuer.kostenstammSetzen(reise.fahrzeugId, { fahrzeugwert: 9000, wertDatum: '2025-01-01' });
  gelungen(
    await tuer.fahrzeugAbgeben(reise.fahrzeugId, { datum: '2026-04-06', grund: 'verkauft' }),
  );
  // Same outdated value as in the test before; only the handover makes the question disappear.
  await oeffnen(kosten);
  expect(wurzel.textContent).toContain('Wert 9.000,00 € (Stand 01.01.2025)');
  expect(wurzel.textContent).not.toContain('Stimmt der Wert');
});

test('own kinds and payment means are made and hidden on the page of the lists', async () => {
  await oeffnen('#/kosten/listen');
  await folgen('Neue Art in „Reisekasse“');
  await speichern({ bezeichnung: 'Eis' });
  await folgen('Neues Zahlungsmittel');
  await speichern({ bezeichnung: 'Girokarte' });
  // „Bar“ has no button behind it, because only own payment means can be hidden.
  expect(texte('[aria-label=Zahlungsmittel] li')).toEqual(['Bar ', 'Girokarte Ausblenden']);
  finde('[aria-label=Reisekasse] li:last-child button').click();
  await expect
    .poll(() => texte('.ausgeblendet'))
    .toEqual(['Eis (eigene) – ausgeblendet Wieder einblenden']);
  await oeffnen('#/stammdaten');
  // The hidden „Eis“ is missing from the 25 kinds, while „Bar“ and „Girokarte“ both count.
  expect(finde('a[href="#/kosten/listen"]').textContent).toContain(
    '25 Kostenarten, 2 Zahlungsmittel',
  );
});

/**
 * Creates a post without the form; what is passed in `roh` overrides the defaults, even with an
 * empty amount.
 */
async function posten(roh: Rohwerte): Promise<string> {
  const werte = { gruppe: 'variabel', bezeichnung: 'Posten', betrag: 10, ...roh };
  return gelungen(await tuer.kostenAnlegen(reise.fahrzeugId, werte)).id;
}

/**
 * Compares the whole text of the link and takes the first match. A missing link throws at once,
 * which is easier to read than a later comparison that fails.
 */
async function folgen(text: string): Promise<void> {
  const link = [...wurzel.querySelectorAll('a')].find((a) => a.textContent === text);
  if (!link) throw new Error(`no link „${text}“`);
  await oeffnen(link.hash);
}

/** Sends the form and gives the message of the page it leads to. */
async function speichern(werte: Record<string, string>): Promise<string | undefined> {
  await absenden(werte);
  // Undefined when the page shows no message.
  return texte('.meldung')[0];
}

/**
 * Pairs labels and amounts by position, so each `dt` needs exactly one `dd`.
 */
function zeilen(): Record<string, string | undefined> {
  const betraege = texte('.rechnung dd');
  return Object.fromEntries(texte('.rechnung dt').map((label, i) => [label, betraege[i]]));
}
