/*
 * Feeds small sample pages through recognition and reading and compares what comes out for each
 * role: papers of persons, licences, certificates of vehicles and boats, and invoices. A page is
 * built as text or as placed words, then read either under a kind that the test fixes or under the
 * one that recognition finds. In the shown results a „ ?“ behind a value marks a doubt, so a lost
 * or an added doubt fails a test just as a wrong value does. The later invoice tests go one step
 * further and merge two readings of the same page before they compare. The tests share no changing
 * state and can run in any order.
 */
import { expect, test } from 'vitest';
import { blatt, satz, ZONE } from '../../beispiele/blatt.ts';
import { artVon } from '../artentabelle.ts';
import { zusammenfuehren } from '../entscheidung.ts';
import { artErkennen, seiteLesen } from '../erkennung.ts';
import type { Seite } from '../seite.ts';

/**
 * A fixed day keeps the results the same whenever the tests run. It decides the century of short
 * years, such as 12.08.74 as 1974 and 31.01.35 as 2035.
 */
const HEUTE = '2026-07-01';

/** The first candidate of every field, as it would be shown. */
function gelesen(seite: Seite, artId?: string): Record<string, string> {
  // Without an artId the kind has to come from the text itself, so these tests also depend on
  // recognition.
  const { felder } = seiteLesen(seite, { heute: HEUTE, artId });
  // Further candidates of a role are dropped here. A test that cares about them, or about konf and
  // hints, has to look at felder itself.
  return Object.fromEntries(
    Object.entries(felder).map(([rolle, [erster]]) => {
      // The mark comes from ok alone. A candidate that only carries a hint is shown without it. An
      // empty list would come out as „undefined ?“ and so fail the comparison.
      return [rolle, `${erster?.wert}${erster?.ok ? '' : ' ?'}`];
    }),
  );
}

test('the front of an identity card is read by its captions', () => {
  const seite = blatt(`
BUNDESREPUBLIK DEUTSCHLAND
PERSONALAUSWEIS  IDENTITY CARD
[a] Name/Surname/Nom
MÜLLER-LÜDENSCHEID
Vornamen/Given names/Prénoms
ERIKA MARIA
Geburtstag/Date of birth     Staatsangehörigkeit
12.08.1974                   DEUTSCH
Geburtsort/Place of birth
BAD WURZACH
Gültig bis/Date of expiry
30.04.2031`);
  expect(artErkennen(seite)[0]?.artId).toBe('DE_PAUSWG_PERSONALAUSWEIS');
  // The comparison is exact, so DEUTSCH, which stands in the same row as the day of birth, must
  // not turn up under any role. Names in capitals come back in mixed case, also behind the hyphen.
  expect(gelesen(seite)).toEqual({
    nachname: 'Müller-Lüdenscheid',
    vorname: 'Erika Maria',
    geburtsort: 'Bad Wurzach',
    geburtsdatum: '1974-08-12',
    gueltigBis: '2031-04-30',
  });
});

test('where no caption can be read, the order on the card tells, and asks to be checked', () => {
  // The date between the two names must not shift the order: MUSTER is still the surname and ERIKA
  // the given name. The XXXX stands for print that gives no value.
  const seite = blatt('PERSONALAUSWEIS\nMUSTER\n12.08.1974 XXXX\nERIKA\nBERLIN');
  const { felder } = seiteLesen(seite, { heute: HEUTE });
  // The source 'rest' and a konf of 60 show that the surname was taken from what was left over,
  // not from a caption.
  expect(felder).toMatchObject({
    nachname: [{ wert: 'Muster', konf: 60, quelle: 'rest' }],
    vorname: [{ wert: 'Erika' }],
    geburtsort: [{ wert: 'Berlin' }],
    geburtsdatum: [{ wert: '1974-08-12' }],
  });
  // The only date on the page went to the birth, and no end may be made up from it.
  expect(felder['gueltigBis']).toBeUndefined();
});

test('the back of an identity card needs nothing but its zone', () => {
  expect(gelesen(blatt(ZONE.join('\n')))).toEqual({
    nachname: 'Mueller',
    vorname: 'Erika Maria',
    geburtsdatum: '1974-08-12',
    gueltigBis: '2031-04-30',
    nummer: 'XA12B34C5',
  });
  // The birth in the zone is 740812 with the check digit 2, since 7·7 + 4·3 + 0·1 + 8·7 + 1·3 +
  // 2·1 = 122 ends in 2. With a 5 the sum no longer agrees. The number loses its last character to
  // a filler.
  const falsch = ZONE.join('\n').replace('7408122', '7408125').replace('XA12B34C5', 'XA12B34C<');
  // A date that fails its check is still offered, but as doubtful.
  expect(gelesen(blatt(falsch))).toMatchObject({ geburtsdatum: '1974-08-12 ?' });
  // The number that came out too short is left out altogether, not shown with a doubt.
  expect(gelesen(blatt(falsch))).not.toHaveProperty('nummer');
});

test('a driving licence is read by its numbers', () => {
  // Row 3 holds two values, a date with a short year and the place. In the last but two the code
  // reads 4 instead of 4b, and its date must still become the end of validity.
  const seite = blatt(`
FÜHRERSCHEIN  BUNDESREPUBLIK DEUTSCHLAND
1. MUSTER
2. ERIKA
3. 12.08.74 BERLIN
4a. 01.02.2020     4c. Landratsamt
4. 31.01.2035      Musterkreis
5. B072RRE2I55
9. AM/B/L`);
  // Only the first line of the office is expected. Musterkreis, which stands below it behind
  // another date, is not joined to it.
  expect(gelesen(seite)).toEqual({
    nachname: 'Muster',
    vorname: 'Erika',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Berlin',
    ausgestelltAm: '2020-02-01',
    gueltigBis: '2035-01-31',
    aussteller: 'Landratsamt',
    nummer: 'B072RRE2I55',
    klassen: 'AM/B/L',
  });
});

// The border lies between eight and nine characters: B072RRE2 is doubtful, B072RRE2I is not. In
// the second row the strokes must survive in the value.
test.each([
  ['B072RRE2I', true],
  ['DMV-1220583-9', true],
  ['B072RRE2', false],
])(
  'a licence number keeps its strokes, and one of too few characters has lost some: %s',
  (nummer, ok) => {
    // No day is passed here, as the number does not depend on one. The kind has to be found from
    // the word in the first line.
    const { felder } = seiteLesen(blatt(`Führerschein\n1. MUSTER\n5. ${nummer}\n9. AM/B/L`));
    expect(felder['nummer']).toMatchObject([{ wert: nummer, ok }]);
  },
);

test('without numbers the order of three dates tells what they are, that of two only the first', () => {
  // The dates stand in the order birth, issue, end, the last one with a short year that must fall
  // into 2035.
  const drei = gelesen(blatt('Führerschein\n12.08.1974\n01.02.2020\n31.01.35'));
  expect(drei).toEqual({
    geburtsdatum: '1974-08-12',
    ausgestelltAm: '2020-02-01',
    gueltigBis: '2035-01-31',
  });
  // The second of two dates could be the issue or the end, so it gets no role, not even a doubtful
  // one.
  const zwei = gelesen(blatt('Führerschein\n12.08.1974\n01.02.2020'));
  expect(zwei).toEqual({ geburtsdatum: '1974-08-12' });
});

test('the back of a driving licence gives the classes', () => {
  // Nothing on these rows names the kind, so the test has to pass it. The first row has a start,
  // an end and a key number, the second only a start, and the details must leave out what is
  // missing.
  const seite = blatt('B   01.02.1990  31.01.2035  79.03\nBE  07.08.1999');
  expect(gelesen(seite, 'DE_FEV_FUEHRERSCHEIN_EU')).toMatchObject({
    klassen: 'B/BE',
    klassenDetails: 'B: ab 01.02.1990 bis 31.01.2035, Schlüsselzahl 79.03; BE: ab 07.08.1999',
  });
});

test('a boat licence is told from a driving licence, and survives a lost number', () => {
  // The surname has lost its 1. and has a stray word behind it. In the last row the number is torn
  // apart and its zero is read as the letter O.
  const seite = blatt(`
SPORTBOOTFÜHRERSCHEIN
MUSTER Unterschrift
2. ERIKA
3. 12.08.1974 BERLIN
4. 05.06.2015
5. M0I2
10. ICWM 05.06.2015
13. DMYV
S. M O12345678`);
  // The driving licence stays in the list, because its name is part of the longer word. Only the
  // order decides, so both places are compared.
  expect(artErkennen(seite).map(({ artId }) => artId)).toEqual([
    'DE_SPFV_SBF',
    'DE_FEV_FUEHRERSCHEIN_EU',
  ]);
  // Code 4 means the day of issue here, while on the driving licence above it gave the end. The
  // number is taken from the row S, with M O12345678 mended to M012345678, and not from row 5.
  expect(gelesen(seite)).toEqual({
    nachname: 'Muster',
    vorname: 'Erika',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Berlin',
    ausgestelltAm: '2015-06-05',
    klassen: 'ICWM 05.06.2015',
    aussteller: 'DMYV',
    nummer: 'M012345678',
  });
});

test('on a radio certificate the values stand above their captions', () => {
  // A reader that looks below or to the right of a caption would give each name to the wrong
  // field: below Name stands ERIKA, which is the given name.
  const seite = blatt(`
UKW-SPRECHFUNKZEUGNIS für den Binnenschifffahrtsfunk (UBI)
Nr. 123456 – B
MUSTER
Name
ERIKA
Vornamen
12.08.1974
Geburtsdatum
BERLIN
Geburtsort
Koblenz, 05.06.2015
Ort und Datum der Ausstellung`);
  // The long dash with its blanks becomes a plain hyphen, and the place before the day of issue is
  // not kept under any role.
  expect(gelesen(seite)).toEqual({
    nummer: '123456-B',
    nachname: 'Muster',
    vorname: 'Erika',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Berlin',
    ausgestelltAm: '2015-06-05',
  });
});

test('the certificate for signals keeps both names in one line', () => {
  // Two numbers stand on the page. The first belongs to another paper, as its own line says, so
  // 4711 must win. The caption below the name tells that the given name comes first.
  const seite = blatt(`
Fachkundenachweis nach dem Sprengstoffrecht
Nr. 99999 des Befähigungsnachweises
Nr. 4711
Erika Muster
Vor- und Zuname
12.08.1974
Geburtsdatum
Deutschland/Berlin
Geburtsland und -ort
Hamburg, 05.06.2015
DMYY-Zentrale`);
  // Of Deutschland/Berlin only the part behind the stroke is the place. The misread last letter of
  // DMYY is put right in the name of the office.
  expect(gelesen(seite)).toEqual({
    nummer: '4711',
    vorname: 'Erika',
    nachname: 'Muster',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Berlin',
    ausgestelltAm: '2015-06-05',
    aussteller: 'DMYV-Zentrale',
  });
});

// A comma alone does not settle the order: behind Inhaber it leaves both names doubtful, while the
// caption Name, Vorname makes them sure. Titles such as Dr. med. and the name at birth belong to
// neither field. A lone word behind Frau is offered as a doubtful surname, with no given name.
test.each([
  ['Frau Leonie Achterberg, geb. Stadler,', 'Achterberg', 'Leonie'],
  ['Herr Dr. med. Jens Rohloff, Krakow am See', 'Rohloff', 'Jens'],
  ['Frau Leonie, geb. Stadler', 'Leonie ?', undefined],
  ['Frau Maria Theresia Rohloff', 'Rohloff ?', 'Maria Theresia ?'],
  ['Inhaber: Rohloff, Jens', 'Rohloff ?', 'Jens ?'],
  ['Name, Vorname: von der Heide, Anna', 'von der Heide', 'Anna'],
  ['Name und Vorname: Rohloff Jens', 'Rohloff ?', 'Jens ?'],
  ['Name: Leonie Achterberg', 'Achterberg ?', 'Leonie ?'],
  ['Name: DR. BACKHAUS     Vornamen: THILO, HENNING', 'Backhaus', 'Thilo Henning'],
])(
  'names that stand in one run are told apart by a witness only: %s',
  (text, nachname, vorname) => {
    // In the row without a given name the expected value is undefined, which toEqual treats like a
    // missing key. The kind is fixed because one line of names does not tell it.
    expect(gelesen(blatt(text), 'DE_UBI')).toEqual({ nachname, vorname });
  },
);

test('the patent for Lake Constance has its values to the right, and its end beside the place', () => {
  // Place and day in the last two lines look like those of an issue on other papers. Here the day
  // must become gueltigBis, and no ausgestelltAm may appear beside it.
  const seite = blatt(`
Bodensee-Schifferpatent
Patent Nr. 1234567
Name      Muster
Vorname   Erika
Geburtstag   12.08.1974
Geburtsort   Berlin
A = Motorboot
Landratsamt Bodenseekreis
Friedrichshafen, den
05.06.2031`);
  expect(gelesen(seite)).toEqual({
    nummer: '1234567',
    nachname: 'Muster',
    vorname: 'Erika',
    geburtsdatum: '1974-08-12',
    geburtsort: 'Berlin',
    klassen: 'A = Motorboot',
    aussteller: 'Landratsamt Bodenseekreis',
    gueltigBis: '2031-06-05',
  });
});

test('a registration certificate is read by its codes', () => {
  // Several codes are damaged as in a real reading: Dı stands for D.1, F2 for F.2, P1 for P.1.
  // They still have to be found between values that share their row.
  const seite = blatt(`
Zulassungsbescheinigung Teil I
A MU-ST 123      B 05.06.2015
Dı NORDKRAFT D.2 N7
D.3 Wanderer
E WNKZZZ1OZFI123456
F2 3500 G 2890 S.1 4 T 140
18 5990 19 2050 20 2850 L 2
P1 2287 P2/P.4 110/3600 P.3 Diesel`);
  expect(gelesen(seite)).toEqual({
    kennzeichen: 'MU-ST 123',
    erstzulassung: '2015-06-05',
    marke: 'NORDKRAFT',
    typ: 'N7',
    modell: 'Wanderer',
    fin: 'WNKZZZ10ZF1123456',
    gesamtgewicht: '3500',
    leergewicht: '2890',
    plaetze: '4',
    hoechstgeschwindigkeit: '140',
    laenge: '5990',
    breite: '2050',
    hoehe: '2850',
    achsen: '2',
    hubraum: '2287',
    leistung: '110',
    kraftstoff: 'Diesel',
  });
});

test('where the codes are as large as the values, a value may end with the number of one', () => {
  // The 19 in M-SB 19 is the same as the code of the width two rows below, and 22 ends the model
  // just before a new row begins with code 18. Cutting at each number that may be a code would
  // shorten both values.
  const seite = blatt(`
Zulassungsbescheinigung Teil I
A M-SB 19 B 05.06.2015
D.1 NORDKRAFT D.3 WANDERER 22
18 5990 19 2050 20 2850
P.2 81 P.3 Diesel S.1 17`);
  expect(gelesen(seite)).toEqual({
    kennzeichen: 'M-SB 19',
    erstzulassung: '2015-06-05',
    marke: 'NORDKRAFT',
    modell: 'WANDERER 22',
    laenge: '5990',
    breite: '2050',
    hoehe: '2850',
    leistung: '81',
    kraftstoff: 'Diesel',
    plaetze: '17',
  });
});

test('whether a tiny code is that of the type or of the model only the other one tells', () => {
  // Gives each candidate for the model with whether it carries a hint, which gelesen would not
  // show.
  const unsicher = (text: string) => {
    const { felder } = seiteLesen(blatt(text), { heute: HEUTE, artId: 'DE_FZV_ZB_I' });
    return felder['modell']?.map(({ wert, hinweis }) => [wert, hinweis !== '']);
  };
  // With D.2 read on its own row, the code D.3 cannot be a misread one, so the model needs no
  // hint.
  expect(unsicher('D.1 NORDKRAFT\nD.2 N7/B2/5MA\nD.3 WANDERER')).toEqual([['WANDERER', false]]);
  // Here D.2 is missing and a name without a code follows, so N7 may be the type. It is kept as
  // the model, with a hint.
  expect(unsicher('D.1 NORDKRAFT\nD.3 N7\nWANDERER')).toEqual([['N7', true]]);
});

test('what may be the width or the noise of a vehicle is not surely its length or power', () => {
  // 2100 would suit a width as well as a length. The pair 76/4125 has the shape of power and
  // speed, but stands below the codes of the noise.
  const { felder } = seiteLesen(blatt('18 2100\nU1/U2\n76/4125'), { artId: 'DE_FZV_ZB_I' });
  // The length stays with a low konf of 55, and the exact comparison proves that 76 did not become
  // the power.
  expect(felder).toEqual({ laenge: [expect.objectContaining({ wert: '2100', konf: 55 })] });
});

test('the two parts of a registration certificate are told apart, and a paper that names them is none', () => {
  // Gives the kinds in the order of artErkennen, the best one first.
  const arten = (text: string) => artErkennen(blatt(text)).map(({ artId }) => artId);
  expect(arten('Zulassungsbescheinigung Teil II\n(Fahrzeugbrief)')[0]).toBe('DE_FZV_ZB_II');
  expect(arten('Zulassungsbescheinigung Teil I\n(Fahrzeugschein)')[0]).toBe('DE_FZV_ZB_I');
  // Both parts are named here inside a sentence, and the captions speak of a vehicle, yet none of
  // this makes the page a certificate.
  const kaufvertrag = `
Kaufvertrag über ein gebrauchtes Fahrzeug
Datum der Erstzulassung     05.06.2015
Fahrzeug-Ident.-Nr.         WNKZZZ10ZF1123456
Übergeben wurden die Zulassungsbescheinigung Teil I und die
Zulassungsbescheinigung Teil II sowie zwei Schlüssel.`;
  // The whole list is compared, so not even a weak match may be left.
  expect(arten(kaufvertrag)).toEqual([]);
});

test('part II is signed by its office, and captions behind the codes are no values', () => {
  // Behind each code stands the printed caption, and the values follow in the next row under their
  // columns. Marke and Handelsbezeichnung must not be read as values.
  const seite = blatt(`
Zulassungsbescheinigung Teil II
AK 204 718
D.1 Marke     D.3 Handelsbezeichnung
NORDKRAFT     WANDERER 590
Stadt Kiel, 05.06.2015`);
  // The date behind Stadt Kiel has no field in the result. In particular it must not pass as the
  // first registration.
  expect(gelesen(seite)).toEqual({
    marke: 'NORDKRAFT',
    modell: 'WANDERER 590',
    nummer: 'AK 204 718',
    aussteller: 'Stadt Kiel',
  });
});

test('a vehicle number of the wrong length is shown as doubtful, or found by its shape', () => {
  const fin = (text: string) =>
    seiteLesen(blatt(text), { heute: HEUTE, artId: 'DE_FZV_ZB_I' }).felder['fin'];
  // The sample is one character short, with 16 instead of 17. It is kept with the count in its
  // hint, so that somebody can complete it.
  expect(fin('E WNKZZZ10ZF112345')).toMatchObject([
    { ok: false, hinweis: 'Die FIN hat 17 Zeichen, hier sind es 16.' },
  ]);
  // The same number with all 17 characters is found without the code E in front of it.
  const ohneCode = fin('WNKZZZ10ZF1123456');
  expect(ohneCode).toMatchObject([{ ok: true, wert: 'WNKZZZ10ZF1123456' }]);
});

test('a boat certificate has two captions in a row and one power for all engines', () => {
  // The numbers of the engines run on into a row that has no caption. Jahr belongs to the boat,
  // and the later Baujahr to the engine.
  const seite = blatt(`
Internationaler Bootsschein
12345-M
Bootsname: SEESTERN Heimathafen: KIEL
Hersteller: NORDKRAFT AG Jahr: 2004
Länge ü.a.: 8,50 Breite: 2,95
Anzahl/Fabrikat: 2 NORDKRAFT Baujahr: 2005
Motor-Nr.: 1234567, 1234568
1234569
kW: 220 Innenborder
ADAC
gültig bis 01.03.28`);
  // Decimal commas become points and closing zeros go, so 8,50 is '8.5'. There are three engine
  // numbers though the count says two: both are given as read, and neither is fitted to the other.
  expect(gelesen(seite)).toEqual({
    bootsname: 'Seestern',
    heimathafen: 'Kiel',
    marke: 'Nordkraft AG',
    baujahr: '2004',
    laenge: '8.5',
    breite: '2.95',
    motorAnzahl: '2',
    motorFabrikat: 'Nordkraft',
    motorBaujahr: '2005',
    motorNummer: '1234567, 1234568, 1234569',
    leistung: '220',
    einbauart: 'Innenborder',
    nummer: '12345-M',
    aussteller: 'ADAC',
    gueltigBis: '2028-03-01',
  });
});

// The first row has the engine to the left of the year, the second above it. In the third an
// engine number was read earlier but stands further right, and directly above the year is the
// maker of the boat, so the year goes to the boat.
test.each([
  ['Anzahl/Fabrikat: 2 NORDKRAFT Baujahr: 2005', 'motorBaujahr'],
  ['Anzahl/Fabrikat: 2 NORDKRAFT\nBaujahr: 2005', 'motorBaujahr'],
  ['Hersteller: HALLUND     Motor-Nr.: 12345\nBaujahr: 2005', 'baujahr'],
])('the year behind an engine is that of the engine: %s', (text, rolle) => {
  expect(gelesen(blatt(`Internationaler Bootsschein\n${text}`))).toHaveProperty(rolle, '2005');
});

test('the page of a passport is one, and its name at birth is not the surname', () => {
  // GEB. VOIGT stands directly below the surname, where a second line of the name could also
  // stand.
  const seite = blatt(`
REISEPASS  PASSPORT / PASSEPORT
1 Name/Surname/Nom
PETERSEN-VOIGT
GEB. VOIGT
2 Vornamen/Given names/Prénoms
HANNA
6 Geburtsort/Place of birth
FLENSBURG
P<D<<PETERSEN<VOIGT<<HANNA<<<<<<<<<<<<<<<<<<
C01X00T478D<<7408122F3104301<<<<<<<<<<<<<<<4`);
  expect(artErkennen(seite)[0]?.artId).toBe('DE_PASSG_REISEPASS');
  // Two surnames are expected because print and zone differ: the zone has the same filler for a
  // hyphen and a blank. The print comes first. The number is the first nine characters of the
  // lower line, confirmed by the 8 behind them.
  expect(seiteLesen(seite, { heute: HEUTE }).felder).toMatchObject({
    nachname: [{ wert: 'Petersen-Voigt' }, { wert: 'Petersen Voigt' }],
    geburtsort: [{ wert: 'Flensburg' }],
    nummer: [{ wert: 'C01X00T47', geprueft: true }],
  });
});

test('the small codes of a registration certificate stand above their values', () => {
  // Codes have 14 as their third figure, values 22, and each value lies 30 below and 20 to the
  // right of its code. The codes 9 and 10 look like values themselves, so they must not be taken
  // for the ones beside them.
  const seite = satz([
    [100, 100, 14, 'B'],
    [500, 100, 14, 'L'],
    [600, 100, 14, '9'],
    [700, 100, 14, 'T'],
    [120, 130, 22, '05.06.2015'],
    [520, 130, 22, '2'],
    [620, 130, 22, '1'],
    [720, 130, 22, '145'],
    [100, 200, 14, 'P.3'],
    [300, 200, 14, '10'],
    [120, 230, 22, 'BENZIN'],
    [320, 230, 22, '0001'],
  ]);
  expect(gelesen(seite, 'DE_FZV_ZB_I')).toMatchObject({
    erstzulassung: '2015-06-05',
    achsen: '2',
    hoechstgeschwindigkeit: '145',
    kraftstoff: 'BENZIN',
  });
});

// Each row has a title, a page and the full result. The sums on the pages agree, as in 1.900,00 +
// 361,00 = 2.261,00, so a wrong choice shows itself as another amount of the same page. The pairs
// near the end belong together: Fr. beside an amount means francs and before a date a weekday, and
// Gutschrift with a number makes the whole paper a credit while with an amount it is just one row.
test.each([
  [
    'the total, not the sum before it nor a later date',
    `
WERFT BERGER
Rechnungsnummer: 2026-17.
Rechnungsdatum 05.06.2026
Zwischensumme       1.900,00
MwSt 19 %           361,00
Gesamtbetrag        2.261,00 EUR
Zahlbar bis 10.07.2026`,
    { lieferant: 'Werft Berger', rechnungsnummer: '2026-17', datum: '2026-06-05', betrag: '2261' },
  ],
  [
    'what stands below its caption, not the number of the customer',
    `
Autohaus Berg
Kunden-Nr.      Auftragsdatum      Rechnungs-Nr.      Rechnungsdatum
204417          02.03.2026         7301942            06.03.2026`,
    { lieferant: 'Autohaus Berg', rechnungsnummer: '7301942', datum: '2026-03-06' },
  ],
  [
    'the sum of a receipt, not what was paid with',
    `
Scheiben-Fuchs
Quittung 4402-18
Summe          79,06
Betrag gegeben          100,00
Rückgeld          20,94`,
    { lieferant: 'Scheiben-Fuchs', rechnungsnummer: '4402-18', betrag: '79.06' },
  ],
  [
    'the total, not a row of its taxes, and no money that was given back',
    `
Marina Shop
Summe     EUR       40,60
Satz   Netto   MwSt   Brutto
19%    25,13   4,77    29,90
7%     10,00   0,70    10,70
Gesamtbetrag   -40,60`,
    { lieferant: 'Marina Shop', betrag: '40.6' },
  ],
  [
    'what the captions of a neighbour say',
    `
Marinservice Lindqvist AB
FAKTURA
Fakturanummer       20418
Fakturadatum        2026-05-14
Förfallodatum       2026-06-13
Att betala     SEK     1 562,50`,
    {
      lieferant: 'Marinservice Lindqvist AB',
      rechnungsnummer: '20418',
      datum: '2026-05-14',
      betrag: '1562.5 ?',
    },
  ],
  [
    'francs only with a doubt',
    `
Garage Zurbriggen AG
Rechnung 2026 0447
Total CHF          1'274.00`,
    { lieferant: 'Garage Zurbriggen AG', rechnungsnummer: '2026 0447', betrag: '1274 ?' },
  ],
  [
    'crowns only with a doubt, also where no currency stands',
    `
Netto Skagen
Bon 3316
14-05-2026 12:22
TOTAL        34,00
Moms 25%        6,80`,
    {
      lieferant: 'Netto Skagen',
      rechnungsnummer: '3316',
      datum: '2026-05-14',
      betrag: '34 ?',
    },
  ],
  [
    'a sign beside the amount, but no opening hours',
    `
Garage Zurbriggen
Mo-Fr 8.00-18.00
Total Fr.          1274.00`,
    { lieferant: 'Garage Zurbriggen', betrag: '1274 ?' },
  ],
  [
    'money that comes back only with a doubt',
    `
Segel Schmidt
Gutschrift Nr. 4417
Gesamtbetrag          250,00 EUR`,
    { lieferant: 'Segel Schmidt', rechnungsnummer: '4417', betrag: '250 ?' },
  ],
  [
    'a discount as none of it',
    `
Segel Schmidt
Gutschrift          10,00
Gesamtbetrag          250,00 EUR`,
    { lieferant: 'Segel Schmidt', betrag: '250' },
  ],
  [
    'opening hours as no francs',
    `
Garage Berg
Mo-Fr 8.00-18.00
Gesamtbetrag          1.274,00`,
    { lieferant: 'Garage Berg', betrag: '1274' },
  ],
  [
    'a Friday as no francs, and the terms of a cancellation as none',
    `
Marina Berg
Fr. 15.05.26
Stornobedingungen siehe Aushang
Gesamtbetrag          1.274,00`,
    { lieferant: 'Marina Berg', datum: '2026-05-15', betrag: '1274' },
  ],
])('of an invoice counts %s', (_, text, werte) => {
  // The comparison is exact, so a page whose amount or date cannot be told must yield no such
  // role. Amounts are plain numbers without closing zeros: 40,60 becomes '40.6'.
  expect(gelesen(blatt(text), 'DE_RECHNUNG')).toEqual(werte);
});

test('a fuel receipt is one without the word', () => {
  // Neither Rechnung nor Quittung stands on it. Fuel, litres and the words of payment have to be
  // enough.
  const bon = blatt('Freie Tankstelle\nDIESEL   58,02 Liter\nZu zahlen   91,61 EUR\ngirocard');
  expect(artErkennen(bon)[0]?.artId).toBe('DE_RECHNUNG');
});

// A comma behind Name or a particle such as von shows where the surname begins. Two or three plain
// words do not, so both names get a doubt there.
test.each([
  ['Name: Lorenz, Petra Sabine', { nachname: 'Lorenz', vorname: 'Petra Sabine' }],
  ['Name: Petra Lorenz', { nachname: 'Lorenz ?', vorname: 'Petra ?' }],
  ['Inhaber: Petra von Lorenz', { nachname: 'von Lorenz', vorname: 'Petra' }],
  ['Inhaber: Petra Sabine Lorenz', { nachname: 'Lorenz ?', vorname: 'Petra Sabine ?' }],
])('names in one line are sure only where they can be told apart: %s', (text, namen) => {
  expect(gelesen(blatt(text), 'DE_UBI')).toEqual(namen);
});

test('what stands on every paper of a person makes no identity card', () => {
  // The state and the bilingual captions also stand on identity cards. Together they must stay too
  // weak for that kind, and for any other.
  const seite = blatt(`
BUNDESREPUBLIK DEUTSCHLAND
Short Range Certificate
Vornamen / Given names          Petra
Geburtsort / Place of birth     Wolfenbüttel`);
  expect(artErkennen(seite)).toEqual([]);
});

/** What a paper that was read twice shows; „?“ asks for a look. */
function gezeigt(text: string, artId: string): Record<string, string> {
  // Both readings come from the same text and so agree. A doubt in the result therefore never
  // comes from a difference between them.
  const lesung = () => seiteLesen(blatt(text), { heute: HEUTE, artId });
  // The fields of the kind go into the merging. An unknown artId would give an empty list instead
  // of an error.
  const felder = zusammenfuehren([lesung(), lesung()], artVon(artId)?.angaben ?? [], HEUTE);
  return Object.fromEntries(
    Object.entries(felder).map(([rolle, { wert, status }]) => {
      // Any status other than 'sicher' gets the mark, which is stricter than gelesen with its look
      // at ok.
      return [rolle, wert + (status === 'sicher' ? '' : ' ?')];
    }),
  );
}

// The amounts are built so that sums can settle the choice: 400,00 - 40,00 = 360,00 is the total
// after the discount, while 2.380,00 - 1.000,00 = 1.380,00 is only the rest after a part payment.
// Where a year costs 364,00 and the items add up to 120,40 + 61,60 = 182,00, the half is what is
// due. If only dates or a remark hint at parts, the yearly sum stays, with a doubt.
test.each([
  [
    'the day of a letter, not of the work on it',
    `
Datum          Leistung           Betrag
02.03.2026     Bremsen vorne      120,00
04.03.2026     Bremsen hinten      80,00
Netto          200,00
MwSt           38,00
Summe          238,00
Dorf, den 12.03.2026`,
    { datum: '2026-03-12 ?', betrag: '238' },
  ],
  [
    'what is left after a discount',
    `
Beschreibung   Menge     Summe
Streichen      1         300,00
Material       1         100,00
Summe          400,00
Rabatt         -40,00
Gesamt         360,00`,
    { betrag: '360' },
  ],
  [
    'the whole, though a part was paid before',
    `
MwSt                  380,00
Netto               2.000,00
Gesamt              2.380,00
Anzahlung           1.000,00
Noch zu zahlen      1.380,00`,
    { betrag: '2380' },
  ],
  [
    'what is left to pay with a doubt, also where the next column speaks of a discount',
    `
Gesamtsumme netto     1.312,61
Summe Umsatzsteuer      249,40
Gesamtsumme brutto    1.562,01     Umsatzsteuer     S, 19 %
Gezahlter Betrag        300,00     Skonto           keins
Fälliger Betrag       1.262,01`,
    { betrag: '1262.01 ?' },
  ],
  [
    'the half of a yearly premium, and no sum of the items with their own subtotal',
    `
Zahlungsweise         halbjährlich
Haftpflicht           120,40
Teilkasko              61,60
Beitrag               182,00
Jahresbeitrag         364,00`,
    { betrag: '182' },
  ],
  [
    'what a year costs with a doubt, where only the dates tell how long the bill is for',
    `
Zeitraum              01.07.2026 bis 31.12.2026
Haftpflicht           240,80
Teilkasko             123,20
Jahresbeitrag         364,00
Abbuchung             182,00`,
    { betrag: '364 ?' },
  ],
  [
    'what a year costs, paid once a year',
    `
Zahlungsweise         jährlich
Jahresbeitrag         364,00`,
    { betrag: '364' },
  ],
  [
    'what a year costs with a doubt, where it may also be paid in parts',
    `
Zahlungsweise         jährlich
Jahresbeitrag         364,00
Auf Wunsch buchen wir monatlich oder im Quartal ab.`,
    { betrag: '364 ?' },
  ],
  [
    'the half that has its own name',
    `
Jahresbeitrag         364,00
Halbjahresbeitrag     182,00`,
    { betrag: '182 ?' },
  ],
  [
    'a name whose letters may be foreign only with a doubt',
    `
Skjaergärd Motor AS
Faktura 20418          MVA 25 %
Skjaergärd Motor AS`,
    { lieferant: 'Skjaergärd Motor AS ?' },
  ],
])('an invoice shows %s', (_, text, werte) => {
  // Only the named roles are compared, so a page may yield others without failing.
  expect(gezeigt(text, 'DE_RECHNUNG')).toMatchObject(werte);
});

test('a name that goes on in the next line, and the day of an examination, are not taken as they are', () => {
  // The surname fills two lines before the next caption, so both are joined and get a doubt. The
  // day of the examination has a caption of its own and must lose against the day behind the
  // place.
  const zeugnis = `
Name
MÜLLER-HOHENSTEIN
VON DER LEYDEN
Vornamen
ANNA
Datum der Prüfung    13.05.2006
Kiel, 20.05.2006`;
  expect(gezeigt(zeugnis, 'DE_UBI')).toMatchObject({
    nachname: 'Müller-Hohenstein Von Der Leyden ?',
    vorname: 'Anna',
    ausgestelltAm: '2006-05-20',
  });
});
