/*
 * Plays through the cash boxes of a trip: opening, deposits, spending, counting and the correction
 * of a mistaken exchange. Each test starts with a new store, one running trip and a clock that
 * moves only when told to. The small helpers read these shared variables when they are called, so
 * they work on the trip of the current test. Most expected balances follow from one opening of
 * 1000 crowns and posts of 200.
 */
import { beforeEach, expect, test } from 'vitest';
import { laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';

let tuer: Daten;
let reise: Reise;
let uhr: Uhr;

beforeEach(async () => {
  uhr = new Uhr('2026-07-10T20:00');
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  reise = await laufendeReise(tuer);
});

/**
 * 1000 crowns for 100 euros is ten to one, so the 200 crowns of the pizza below come to 20 euros.
 */
const ANFANG = { art: 'anfang', waehrung: 'NOK', betrag: '1.000', euro: '100' };
const PIZZA = { bezeichnung: 'Pizza', waehrung: 'NOK', betragWaehrung: '200', bezahltMit: 'bar' };

const buchen = (roh: Rohwerte = {}) => tuer.kasseBuchen(reise.id, { ...ANFANG, ...roh });
const ausgeben = (roh: Rohwerte = {}) => tuer.reiseAusgabeAnlegen(reise.id, { ...PIZZA, ...roh });
const stand = async () => (await tuer.kasseInfo(reise.id, 'NOK')).rechnung.stand;

test('bookings at once make one box with one opening balance', async () => {
  // The three calls start together but are worked off in turn. The second opening finds the first
  // and is refused; the deposit adds its 1000, which makes 2000 in one box.
  const antworten = await Promise.all([buchen(), buchen(), buchen({ art: 'einzahlung' })]);
  expect(antworten.map(({ ok }) => ok)).toEqual([true, false, true]);
  expect(await tuer.kassenListe(reise.id)).toMatchObject([{ rechnung: { stand: 2000 } }]);
});

test('a count that is sent twice books its difference once', async () => {
  await buchen();
  const zaehlen = () => tuer.kassensturz(reise.id, { waehrung: 'NOK', ist: '0' });
  // The first count finds 1000 missing and books it. The second already sees a balance of 0 and
  // has nothing left to book.
  expect(await Promise.all([zaehlen(), zaehlen()])).toMatchObject([
    { differenz: -1000, geaendert: true, stand: 0 },
    { differenz: 0, geaendert: false, stand: 0 },
  ]);
  expect(await stand()).toBe(0);
});

test('a hidden opening balance makes room for a new one', async () => {
  // Hidden, the first opening neither blocks the second nor adds to the balance, which is 900 and
  // not 1900.
  await tuer.kasseBuchungAusblenden(gelungen(await buchen()).id, true);
  gelungen(await buchen({ betrag: '900' }));
  expect(await stand()).toBe(900);
});

test('the euro box comes first and keeps no euros paid', async () => {
  // An empty currency becomes EUR and small letters become capitals. The order of booking does not
  // matter for the order of the list.
  for (const waehrung of ['NOK', '', 'chf']) await buchen({ waehrung });
  const kassen = await tuer.kassenListe(reise.id);
  expect(
    kassen.map(({ waehrung, buchungen }) => [waehrung, buchungen[0]?.aktuell.werte['euro']]),
  ).toEqual([
    ['EUR', null],
    ['CHF', 100],
    ['NOK', 100],
  ]);
});

test('what leaves a box is every visible post of its trip paid in its cash', async () => {
  await buchen();
  await ausgeben();
  await tuer.kostenAnlegen(reise.fahrzeugId, {
    ...PIZZA,
    gruppe: 'variabel',
    aktivitaetId: reise.id,
  });
  // The next three posts must leave the box alone: one paid by card, one in euros and one that is
  // hidden afterwards.
  gelungen(await ausgeben({ neuesZahlungsmittel: 'Karte' }));
  gelungen(await ausgeben({ waehrung: '', betrag: '7' }));
  await tuer.kostenAusblenden(gelungen(await ausgeben()).id, true);
  const andere = await laufendeReise(tuer, {
    fahrzeugId: reise.fahrzeugId,
    verantwortlichId: reise.personId,
  });
  await tuer.kasseBuchen(andere.id, ANFANG);
  gelungen(await tuer.reiseAusgabeAnlegen(andere.id, PIZZA));
  // 1000 − 200 − 200 = 600: the kitty post and the one of the group „variabel“ both leave the box.
  // The pizza of the other trip is paid from that trip's own box.
  expect(await stand()).toBe(600);
});

test('without a box there is no foreign cash, no rate and no count', async () => {
  const antworten = [
    await ausgeben(),
    await ausgeben({ bezahltMit: '' }),
    await tuer.kassensturz(reise.id, { ist: '5' }),
  ];
  // Foreign cash is refused at the payment means. Without a payment means the amount is missing,
  // as there is no rate to reckon it with. The count names no currency and fails for lack of a
  // box.
  expect(antworten.map((a) => !a.ok && Object.keys(a.fehler))).toEqual([
    ['bezahltMit'],
    ['betrag'],
    ['waehrung'],
  ]);
});

test('a post is converted again only when its foreign amount changes', async () => {
  await buchen();
  const { id } = gelungen(await ausgeben());
  // The box has now taken 2000 crowns for 300 euros, so 100 crowns are worth 15 euros instead of
  // 10.
  await buchen({ art: 'einzahlung', euro: '200' });
  const aendern = async (roh: Rohwerte) => {
    await tuer.kostenAendern(id, { ...PIZZA, ...roh });
    const werte = (await tuer.kostenLaden(id))?.aktuell.werte;
    return [werte?.['betrag'], werte?.['grundlage']];
  };
  // A new name keeps the 20 euros, although 200 crowns would now give 30. Half the crowns are
  // converted anew to 15, and an amount typed in goes before any conversion.
  expect(await aendern({ bezeichnung: 'Pasta' })).toEqual([20, 'gerechnet']);
  expect(await aendern({ betragWaehrung: '100' })).toEqual([15, 'gerechnet']);
  expect(await aendern({ betrag: '21,40' })).toEqual([21.4, 'eingegeben']);
});

test('a cancelled trip takes no booking and no count', async () => {
  await buchen();
  await tuer.aktivitaetStornieren(reise.id);
  const absage = {
    fehler: { allgemein: 'Diese Aktivität ist storniert. Stelle sie zuerst wieder her.' },
  };
  // Both ways of booking give the same refusal, even though the box exists.
  expect(await buchen({ art: 'einzahlung' })).toMatchObject(absage);
  expect(await tuer.kassensturz(reise.id, { waehrung: 'NOK', ist: '1' })).toMatchObject(absage);
});

test('a count of an earlier day is compared with the balance of that day', async () => {
  await buchen({ datum: '2026-07-01' });
  await ausgeben({ datum: '2026-07-08' });
  await ausgeben({ datum: '2026-07-09' });
  const zaehlen = (datum: string, ist: string) =>
    tuer.kassensturz(reise.id, { waehrung: 'NOK', ist, datum }, { amTag: true });
  // On 8 July the box held 1000 − 200 = 800, so the count agrees and nothing is booked. The
  // balance in the answer is still today's 600.
  expect(await zaehlen('2026-07-08', '800')).toMatchObject({ geaendert: false, stand: 600 });
  // Ten crowns were missing on that day, and they are missing today as well: 600 − 10 = 590.
  expect(await zaehlen('2026-07-08', '790')).toMatchObject({ differenz: -10, stand: 590 });
  // The later count knows better what is in the box today.
  expect(await zaehlen('2026-07-07', '1000')).toMatchObject({
    fehler: { datum: expect.stringContaining('Am 08.07.2026 hat ein Kassensturz') },
  });
  expect(await stand()).toBe(590);
});

test.each([
  [1000, 1000],
  [900, 1900],
])(
  'beside an opening by an earlier version with %i crowns the box holds %i',
  async (betrag, erwartet) => {
    const { id, kasseId } = gelungen(await buchen());
    const buchung = await tuer.speicher.holen('kassenbuchungen', id);
    const [eintrag] = await tuer.speicher.wo('verlaeufe', 'objektId', id);
    if (!buchung || !eintrag) throw new Error('Keine Buchung.');
    // The same opening once more, under an id that is made from the id of the box.
    const frueher = { ...buchung, id: `kb-${kasseId}` };
    await tuer.speicher.speichern('kassenbuchungen', frueher);
    const werte = { ...eintrag.werte, betrag };
    await tuer.speicher.speichern('verlaeufe', {
      ...eintrag,
      id: 'vl-1',
      objektId: frueher.id,
      werte,
    });
    // Two openings of this kind with the same amount are one and count once, 1000. With different
    // amounts both count: 900 + 1000 = 1900.
    expect(await stand()).toBe(erwartet);
  },
);

test('an opening balance was there also on the days before its date', async () => {
  await buchen();
  await ausgeben({ datum: '2026-07-08' });
  const sturz = { waehrung: 'NOK', ist: '800', datum: '2026-07-08' };
  // The opening bears a later date than the count. Were it left out on 8 July, the box would stand
  // at −200 and the count would book 1000 crowns too many.
  const gezaehlt = await tuer.kassensturz(reise.id, sturz, { amTag: true });
  expect(gezaehlt).toMatchObject({ geaendert: false, stand: 800 });
});

test('what a mistaken exchange has reckoned is found, and put right by its own rate alone', async () => {
  // A thousand crowns for a thousand euros: at this rate 200 crowns are reckoned as 200 euros, ten
  // times too much.
  const falsch = gelungen(await buchen({ betrag: '1.000', euro: '1.000' }));
  uhr.weiter({ minuten: 1 });
  const fisch = gelungen(await ausgeben({ bezeichnung: 'Fisch' }));
  const karte = gelungen(await ausgeben({ neuesZahlungsmittel: 'Karte' }));
  // This post brings its own euro amount. No rate has touched it, so it must never turn up among
  // the consequences.
  gelungen(await ausgeben({ bezeichnung: 'Laut Abrechnung', betrag: '21' }));
  const folgen = async () =>
    (await tuer.umtauschfolgen(reise.id)).flatMap(({ posten }) =>
      posten.map(({ posten: { objekt }, neu }) => [objekt.id, neu]),
    );
  // As long as the exchange is visible, the amounts agree with it and nothing is reported.
  expect(await folgen()).toEqual([]);
  uhr.weiter({ minuten: 1 });
  await tuer.kasseBuchungAusblenden(falsch.id, true);
  // A new name is no new amount.
  uhr.weiter({ minuten: 1 });
  await tuer.kostenAendern(fisch.id, { ...PIZZA, bezeichnung: 'Dorsch' });
  // With the only exchange hidden there is no rate, so the two posts are found but have null as
  // their new amount. For the same reason the first attempt to reckon anew changes nothing.
  const ohneKurs = [fisch.id, karte.id].map((id) => [id, null]);
  expect((await folgen()).sort()).toEqual(ohneKurs.sort());
  expect(await tuer.umtauschNeuRechnen(reise.id, 'NOK')).toMatchObject({ anzahl: 0 });

  await buchen();
  gelungen(await ausgeben({ bezeichnung: 'Danach' }));
  // The right exchange is in place, and the fish and the card payment go from 200 to 20 euros. The
  // post made after it was right from the start and is not counted.
  expect(await tuer.umtauschNeuRechnen(reise.id, 'NOK')).toMatchObject({ anzahl: 2 });
  expect(await folgen()).toEqual([]);
  const betraege = (await tuer.kostenListe(null)).map(({ aktuell: { werte } }) => [
    werte['bezeichnung'],
    werte['betrag'],
  ]);
  expect(betraege.sort()).toEqual([
    ['Danach', 20],
    ['Dorsch', 20],
    ['Laut Abrechnung', 21],
    ['Pizza', 20],
  ]);
});
