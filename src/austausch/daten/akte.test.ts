/*
 * Checks the technical record of a vehicle through the same data methods that the application
 * calls. Each test sets a clock, creates a vehicle with deadlines, counters or papers, gives it
 * away and then compares what `akteDaten` returns. The day of the give-away is the point of
 * reference: what was entered for a later day must not count as done, and validity is judged by
 * that day and not by today. `idVon` and `gelungen` unwrap the results of the steps in between.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { eingebaut } from '../../zaehler/daten/beispiele/boot.ts';

const ABGABE = { datum: '2026-05-10', grund: 'verkauft' };
/**
 * Without a date the key `zuletztAm` is absent altogether, since spreading `undefined` adds
 * nothing.
 */
const pruefung = (bezeichnung: string, zuletztAm?: string) => ({
  bezeichnung,
  kategorie: 'pruefung',
  kalenderWert: 24,
  ...(zuletztAm && { zuletztAm }),
});

test('the record tells what was done, read and reported up to the give-away', async () => {
  const uhr = new Uhr('2024-01-01T12:00');
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const id = await angelegt(tuer, 'wohnmobil', 'Seebär (2019)');
  const alterMotor = await eingebaut(tuer, id, 'motor', { bezeichnung: 'Alter Motor' });
  await eingebaut(tuer, id, 'heizung', { bezeichnung: 'Heizung', hersteller: 'Truma' });
  const km = await idVon(tuer.zaehlerAnlegen(id, null, 'strecke', { bezeichnung: 'km' }));
  const hu = await idVon(tuer.fristAnlegen(id, null, pruefung('HU/AU', '2022-05-09')));
  await idVon(tuer.fristAnlegen(id, alterMotor, pruefung('Ölwechsel', '2023-06-01')));
  // The deadline counts from today, but nobody has inspected anything.
  await idVon(tuer.fristAnlegen(id, null, pruefung('TÜV Anhängerkupplung')));
  const stoerung = (bezeichnung: string) =>
    idVon(tuer.vorgangAnlegen(id, null, 'stoerung', { bezeichnung, auswirkung: 'keine' }));
  await stoerung('Alt und offen');
  gelungen(
    await tuer.vorgangErledigen(await stoerung('Alt und erledigt'), { erledigtAm: '2024-01-01' }),
  );
  gelungen(await tuer.zaehlerStandEintragen(km, { wert: '100.5' }));
  // The clock moves to the day of the give-away, so the reading of 123456.5 is dated 2026-05-10
  // and is the last one that the record may show.
  uhr.stellen('2026-05-10T12:00');
  gelungen(await tuer.durchfuehrungAnlegen(hu, { datum: '2024-05-09' }));
  gelungen(await tuer.zaehlerStandEintragen(km, { wert: '123456.5' }));
  gelungen(
    await tuer.komponenteAendern(alterMotor, {
      bezeichnung: 'Alter Motor',
      ausgebautAm: '2026-01-01',
    }),
  );
  // Asked too early, the record passes on the refusal of `abgegebenes` unchanged.
  expect(await tuer.akteDaten(id)).toMatchObject({
    fehler: { allgemein: 'Das Fahrzeug ist noch nicht abgegeben. Gib es zuerst ab.' },
  });
  // These two entries are made after the day of the give-away, although the give-away itself is
  // typed in last. Neither the reading of 200000 nor this inspection may get into the counters or
  // the work done.
  uhr.stellen('2026-06-01T12:00');
  gelungen(await tuer.durchfuehrungAnlegen(hu, { datum: '2026-06-01' }));
  gelungen(await tuer.zaehlerStandEintragen(km, { wert: '200000' }));
  gelungen(await tuer.fahrzeugAbgeben(id, ABGABE));

  // The last inspection up to the give-away was on 2024-05-09, so the period starts a day later,
  // on 2024-05-10. That leaves `erledigt` empty: the inspections known lie before the period or
  // after the give-away. The fault closed on 2024-01-01 is left out for its age, while the open
  // one stays however old it is.
  const akte = gelungen(await tuer.akteDaten(id));
  expect(akte).toMatchObject({
    zeitraum: { art: 'hu-alt', von: '2024-05-10', huDatum: '2024-05-09' },
    huFrist: 'HU/AU',
    huUeberfaellig: true,
    staende: [{ name: 'km', besitzer: 'Fahrzeug', wert: 123456.5, datum: '2026-05-10' }],
    erledigt: [],
    vorgaenge: [{ bezeichnung: 'Alt und offen', status: 'offen' }],
  });
  // The list of deadlines still names 2026-06-01 as the last time, unlike `erledigt`. The oil
  // change is gone together with the engine, which was removed before the give-away.
  expect(akte.fristen.map(({ name, letzte }) => [name, letzte])).toEqual([
    ['TÜV Anhängerkupplung', null],
    ['HU/AU', '2026-06-01'],
  ]);
  expect(akte.komponenten.map(nameVon)).toEqual(['Heizung']);

  const pdf = gelungen(await tuer.akteErzeugen(id));
  // The date in the name is that of the give-away, not the 2026-06-01 of the clock.
  expect(pdf).toMatchObject({
    name: 'Technik-Akte_Seebaer-2019_2026-05-10.pdf',
    seiten: 1,
    groesse: pdf.bytes.length,
  });
});

// With "vertippt" the 904,560 was a typing error: the old counter falls back to 90,100 and the
// work done loses its reading. With "getauscht" the number was real and stays in both places.
test.each([
  ['vertippt', 90_100, null],
  ['getauscht', 904_560, 904_560],
])('of an odometer that was replaced as "%s" the record has %i km', async (loestAb, wert, bei) => {
  const uhr = new Uhr('2026-05-01T12:00');
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const id = await angelegt(tuer, 'auto', 'Polo');
  const tacho = (mehr = {}) =>
    idVon(tuer.zaehlerAnlegen(id, null, 'strecke', { bezeichnung: 'Tacho', ...mehr }));
  const zaehlerId = await tacho();
  gelungen(await tuer.zaehlerStandEintragen(zaehlerId, { wert: 90_100 }));
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerId, zaehlerWert: 15_000 };
  const frist = await idVon(tuer.fristAnlegen(id, null, oel));
  uhr.weiter({ stunden: 24 });
  gelungen(await tuer.durchfuehrungAnlegen(frist, { zaehlerstand: 904_560 }));
  uhr.weiter({ stunden: 24 });
  gelungen(await tuer.zaehlerStandEintragen(await tacho({ loestAb }), { wert: 90_480 }));
  uhr.weiter({ minuten: 5 });
  // The deadline was created with the old counter, yet this reading must arrive at the new one,
  // which therefore ends at 90,490 and not at 90,480.
  gelungen(await tuer.durchfuehrungAnlegen(frist, { zaehlerstand: 90_490 }));
  gelungen(await tuer.fahrzeugAbgeben(id, { ...ABGABE, datum: tuer.heute() }));
  const { staende, erledigt } = gelungen(await tuer.akteDaten(id));
  // `sort()` compares numbers as text, which does no harm here because both sides are sorted
  // alike.
  expect(staende.map((stand) => stand.wert).sort()).toEqual([wert, 90_490].sort());
  expect(erledigt.map(({ zaehlerstand }) => zaehlerstand)).toEqual([bei, 90_490]);
});

const papier = (bezeichnung: string) => ({
  bezeichnung,
  gehoertZu: 'fahrzeug',
  hatAblauf: 'ja',
});

// The give-away is on 2026-05-10. A paper valid until that very day still counts as valid, and one
// that ran out on 2026-05-31 does too, though the clock already shows July. The `TÜV-Gutachten` is
// ignored, so the overdue deadline decides alone.
test.each([
  ['had expired at the give-away', 'Hauptuntersuchung', '2024-05-14', '2026-04-30', 'hu', true],
  ['has expired since was valid', 'HU-Bericht', '2024-05-14', '2026-05-31', 'hu', false],
  [
    'holds for three years was valid',
    'Hauptuntersuchung',
    '2023-06-01',
    '2026-05-10',
    'hu-alt',
    false,
  ],
  ['is for a part counts for nothing', 'TÜV-Gutachten', '2025-05-14', '2030-04-30', 'hu-alt', true],
])(
  'beside an overdue deadline, a paper that %s',
  async (_, art, ausgestelltAm, gueltigBis, zeitraum, huUeberfaellig) => {
    const tuer = neueTuer(undefined, { jetzt: new Uhr('2026-07-01T12:00').jetzt });
    const id = await angelegt(tuer, 'auto', 'Kombi');
    await idVon(tuer.fristAnlegen(id, null, pruefung('HU', '2022-05-09')));
    const artId = await idVon(tuer.nachweisartAnlegen(papier(art)));
    await idVon(tuer.nachweisAnlegen('fahrzeug', id, artId, { ausgestelltAm, gueltigBis }));
    gelungen(await tuer.fahrzeugAbgeben(id, ABGABE));
    expect(await tuer.akteDaten(id)).toMatchObject({ zeitraum: { art: zeitraum }, huUeberfaellig });
  },
);

test('an inspection that was typed counts, even one of the same day', async () => {
  const uhr = new Uhr('2026-05-09T12:00');
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  const id = await angelegt(tuer, 'auto', 'Kombi');
  await idVon(tuer.fristAnlegen(id, null, pruefung('HU', '2026-05-09')));
  gelungen(await tuer.fahrzeugAbgeben(id, { ...ABGABE, datum: '2026-05-09' }));
  expect(await tuer.akteDaten(id)).toMatchObject({
    zeitraum: { art: 'hu', von: '2026-05-09' },
    erledigt: [{ name: 'HU', datum: '2026-05-09' }],
  });
  // Older starting values don't say whether their date was typed.
  const [erste] = await tuer.speicher.alle('durchfuehrungen');
  if (!erste) throw new Error('no starting value');
  // Without `datumAngegeben`, a starting value dated on the day of its creation no longer proves
  // an inspection, so the period falls back to `angelegt`.
  const { datumAngegeben: _, ...alte } = erste;
  await tuer.speicher.speichern('durchfuehrungen', alte);
  expect(await tuer.akteDaten(id)).toMatchObject({ zeitraum: { art: 'angelegt' }, erledigt: [] });
});
