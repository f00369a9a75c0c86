/*
 * Takes tables through the import and the export of a freshly built app instance. Import tests
 * read or write out rows, assign columns to fields, look at the preview and then create the
 * vehicles. Export tests read the produced file back with the same reader, so both directions are
 * checked against each other. Each test makes its own instances, and the one on failure hands in a
 * store that can run full.
 */
import { expect, test } from 'vitest';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  VollerSpeicher,
} from '../../anwendung/beispiele/tuer.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { dateiLesen, type Lesezelle, spaltenRaten } from '../regeln/austausch/index.ts';

/** As an old spreadsheet program saves it, in its own code page. */
const ALTE_TABELLE = `Marke;Modell;Kennz.;Länge;zGG;EZ;Sprit
Hansa;1100;M-AB 12;4,85;3.080 kg;3.11.98;Dies
Hansa;1100;;;;;Super
Kombi;;m ab 12;;;;
;;HH-X 1;;;;
`;

/**
 * One byte per character works because each of them has a code below 256. The „ä“ of „Länge“
 * becomes a single byte, which is not valid UTF-8 before an „n“, so the reader has to recognise
 * the old code page.
 */
const alt = Uint8Array.from(ALTE_TABELLE, (zeichen) => zeichen.charCodeAt(0));

/**
 * The first row is the heading, from which the target field of each column is guessed. Without a
 * kind the key `artId` is left out altogether, so the kind has to come from a column of the table.
 */
async function gelesen(bytes: Uint8Array, artId: string | null = null) {
  const { blaetter } = await dateiLesen(bytes);
  const [kopf = [], ...zeilen] = blaetter[0]?.zeilen ?? [];
  const zuordnung = spaltenRaten(kopf, neueTuer().importZielfelder(artId));
  return { zeilen, zuordnung, ...(artId && { artId }) };
}

/**
 * The kind stands in the first column of each row here, so no `artId` is given for the whole
 * table.
 */
const mitArt = (...zeilen: Lesezelle[][]) => ({
  zeilen,
  zuordnung: ['__art', 'bezeichnung', 'tiefgang'],
});

test('a table of another program becomes vehicles, once', async () => {
  const tuer = neueTuer();
  const angaben = await gelesen(alt, 'auto');
  // Row 2 has no plate and repeats the name „Hansa 1100“ of row 1. Row 3 has another name, but „m
  // ab 12“ is the plate M-AB 12 in another spelling. Row 4 has a plate only and nothing to call
  // the vehicle by.
  expect(await tuer.importVorschau(angaben)).toMatchObject({
    zaehlung: { neu: 1, vorhanden: 0, doppelt: 2, fehler: 1 },
    zeilen: [
      { nr: 1, status: 'neu', bezeichnung: 'Hansa 1100', artName: 'Auto', kennung: 'M-AB 12' },
      { nr: 2, status: 'doppelt' },
      { nr: 3, status: 'doppelt' },
      {
        nr: 4,
        status: 'fehler',
        fehlerListe: ['Die Zeile hat keine Bezeichnung, Marke oder Modell.'],
      },
    ],
  });

  // The second tap, or another window, must find what the first one created.
  const [erster, zweiter] = await Promise.all([
    tuer.importFahrzeuge(angaben),
    tuer.importFahrzeuge(angaben),
  ]);
  // Both calls start together, but they run one after the other. The first creates row 1, and the
  // preview of the second then finds no new row left.
  expect(erster).toMatchObject({ ok: true, anzahl: 1, doppelt: 2, fehler: 1 });
  expect(zweiter).toEqual({ ok: false, fehler: 'Es gibt nichts zu übernehmen.' });
  const [fahrzeug, ...weitere] = await tuer.fahrzeugListe();
  expect(weitere).toEqual([]);
  // The cells are read the German way: „3.080 kg“ has a thousands dot and gives 3080, „4,85“ gives
  // 4.85, „3.11.98“ is day, month and short year, and „Dies“ is completed to Diesel.
  expect(fahrzeug).toMatchObject({
    fahrzeug: { art: 'auto' },
    aktuell: {
      nr: 1,
      quelle: 'import',
      werte: {
        bezeichnung: 'Hansa 1100',
        laenge: 4.85,
        gesamtgewicht: 3080,
        erstzulassung: '1998-11-03',
        kraftstoff: 'Diesel',
      },
    },
  });
});

test('vehicles that were given out come back as they are, and so as none', async () => {
  const tuer = neueTuer();
  // The name starts like a formula. It has to survive the way through the file as plain text,
  // which the last line of this test compares character by character.
  await angelegt(tuer, 'auto', '=HYPERLINK("x")', { aufbau: 'Kombi', eignung: ['traeger'] });
  await angelegt(tuer, 'segelboot-monohull', 'Möwe', { tiefgang: '1,8', hin: 'DE-1' });
  const datei = await tuer.exportDatei(['fahrzeuge'], 'xlsx');
  if (!datei.ok) throw new Error(datei.fehler);
  expect(datei).toMatchObject({
    name: 'Drovalin-Fahrzeuge-2026-06-15.xlsx',
    groesse: datei.bytes.length,
    tabellen: [{ name: 'Fahrzeuge', anzahl: 2 }],
  });
  // No kind is passed, so the exported table itself must say which row is a car and which a
  // sailing boat.
  const angaben = await gelesen(datei.bytes);
  expect(await tuer.importVorschau(angaben)).toMatchObject({
    zaehlung: { neu: 0, vorhanden: 2, fehler: 0 },
  });
  // Elsewhere they are new, and the same.
  const anderswo = neueTuer();
  expect(await anderswo.importFahrzeuge(angaben)).toMatchObject({ anzahl: 2 });
  const namen = (await anderswo.fahrzeugListe()).map(nameVon);
  expect(namen).toEqual(['=HYPERLINK("x")', 'Möwe']);
});

test('a unit in the heading holds for the numbers below it, and one that says nothing is refused', async () => {
  // Row A takes the units of the heading: 485 cm become 4.85 m and 3.125 t become 3125 kg. In row
  // B the unit in the cell beats the one in the heading. „3 Ballen“ names an unknown unit, so it
  // is reported and not read as 3 t, while the length of that row is kept.
  const vorschau = await neueTuer().importVorschau({
    artId: 'auto',
    titel: ['Name', 'Länge (cm)', 'Gewicht in t'],
    zuordnung: ['bezeichnung', 'laenge', 'gesamtgewicht'],
    zeilen: [
      ['A', 485, 3.125],
      ['B', '4,85 m', '3125 kg'],
      ['C', '485', '3 Ballen'],
    ],
  });
  const werte = { laenge: 4.85, gesamtgewicht: 3125 };
  const meldung =
    'Zulässiges Gesamtgewicht: Die Einheit „Ballen“ passt hier nicht oder ist unbekannt. (gelesen: „3 Ballen“)';
  expect(vorschau).toMatchObject({
    zeilen: [{ werte }, { werte }, { werte: { laenge: 4.85 }, fehlerListe: [meldung] }],
  });
});

test.each<[string, string | null]>([
  ['Womo', 'wohnmobil'],
  ['Boot', 'motorboot'],
  ['Segelboot', 'segelboot-monohull'],
  ['Anhänger', 'anhaenger'],
  ['Traktor', null],
  ['constructor', null],
])('a column that says „%s“ means %s', async (wort, artId) => {
  // The cell for the draught stays empty, so that a kind without this field adds nothing to the
  // list of errors. „constructor“ is a name that plain objects inherit, and it must not count as a
  // known kind.
  const vorschau = await neueTuer().importVorschau(mitArt([wort, 'A', '']));
  const fehlerListe = artId ? [] : [`Die Fahrzeugart „${wort}“ kennt die App nicht.`];
  expect(vorschau).toMatchObject({ zeilen: [{ artId, fehlerListe }] });
});

test('rows are compared by their identifiers, and only without any by their name', async () => {
  const tuer = neueTuer();
  await angelegt(tuer, 'auto', 'Kombi', { kennzeichen: 'M-AB 1' });
  const verkauft = await angelegt(tuer, 'auto', 'Alter', { kennzeichen: 'M-AB 9' });
  // The preview compares with the list of present vehicles only, so a sold one does not stop its
  // plate from coming in as new.
  gelungen(await tuer.fahrzeugAbgeben(verkauft, { datum: '2026-01-01', grund: 'verkauft' }));
  const zeilen = [
    ['Anders', 'm ab 1'],
    ['Kombi', 'M-AB 2'],
    ['', ''],
    ['KOMBI', ''],
    ['Alter', 'M-AB 9'],
    ['alter', ''],
  ];
  const zuordnung = ['bezeichnung', 'kennzeichen'];
  const vorschau = await tuer.importVorschau({ zeilen, zuordnung, artId: 'auto' });
  // Row 1 matches by plate despite its other name, and row 2 is new by its plate despite the known
  // name. Row 3 is empty and left out, but the numbers still count it. Row 4 has no plate and
  // matches by name, whatever the case. Row 5 is the sold vehicle and therefore new, and row 6
  // repeats the name of row 5.
  expect(vorschau.ok && vorschau.zeilen.map(({ nr, status }) => [nr, status])).toEqual([
    [1, 'vorhanden'],
    [2, 'neu'],
    [4, 'vorhanden'],
    [5, 'neu'],
    [6, 'doppelt'],
  ]);
});

test('a weight of three decimals stays one', async () => {
  // The value arrives as a number, not as text. Read as text, its dot before three digits could
  // pass for a thousands dot, as in „3.080 kg“ above.
  const zuordnung = ['bezeichnung', 'leergewicht'];
  const angaben = { zeilen: [['A', 750.125]], zuordnung, artId: 'auto' };
  const vorschau = await neueTuer().importVorschau(angaben);
  expect(vorschau).toMatchObject({ zeilen: [{ werte: { leergewicht: 750.125 } }] });
});

test('what a kind has no field for is told, and so is what a check refuses', async () => {
  // A car has no draught, so 1.2 is dropped, the column is named once for the table, and the row
  // still counts as new. For the motor boat the field exists, so the unreadable value is an error.
  const vorschau = await neueTuer().importVorschau(
    mitArt(['Auto', 'A', 1.2], ['Motorboot', 'B', 'drei Meter'], ['', 'C', '']),
  );
  expect(vorschau).toMatchObject({
    nichtVerwendet: ['Tiefgang (m)'],
    zeilen: [
      { status: 'neu' },
      {
        fehlerListe: [
          'Tiefgang: Bitte eine Zahl eingeben, zum Beispiel 2,5. (gelesen: „drei Meter“)',
        ],
      },
      { fehlerListe: ['In dieser Zeile steht keine Fahrzeugart.'] },
    ],
  });
});

// 1001 rows are one more than allowed. „segelboot“ is no kind that can be given as an id, though
// the word in a column is understood. A blank and null both count as empty cells.
test.each([
  [Array(1001).fill([]), ['bezeichnung'], 'auto', 'Die Tabelle hat mehr als 1000 Zeilen.'],
  [[], ['bezeichnung'], 'auto', 'Unter der Kopfzeile stehen keine Zeilen.'],
  [[['A']], ['bezeichnung'], 'segelboot', 'Bitte die Fahrzeugart wählen.'],
  [[['A']], ['bezeichnung'], '', 'eine Spalte mit der Fahrzeugart zuordnen.'],
  [[['A']], ['fin'], 'auto', 'Bitte mindestens eine Spalte der Bezeichnung zuordnen.'],
  [[[' '], [null]], ['marke'], 'auto', 'In den zugeordneten Spalten steht nichts.'],
])(
  'a table that cannot be taken over is refused as a whole',
  async (zeilen, zuordnung, artId, fehler) => {
    const angaben = { zeilen, zuordnung, artId };
    const absage = { ok: false, fehler: expect.stringContaining(fehler) };
    // Both calls give the same refusal, because the import starts with the preview and hands its
    // refusal on unchanged.
    expect(await neueTuer().importVorschau(angaben)).toEqual(absage);
    expect(await neueTuer().importFahrzeuge(angaben)).toEqual(absage);
  },
);

test('an import that fails creates nothing', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  speicher.voll = true;
  speicher.platzFuer = 2;
  // Two rows make four records, a vehicle and its first entry each. All go to the store in one
  // call, and after the failure no vehicle may show up.
  const zeilen = [['A'], ['B']];
  const angaben = { zeilen, zuordnung: ['bezeichnung'], artId: 'auto' };
  await expect(tuer.importFahrzeuge(angaben)).rejects.toThrow('Der Speicher ist voll.');
  expect(await tuer.fahrzeugListe()).toEqual([]);
});

test('costs go out with the names of what they refer to, also those of a sold vehicle', async () => {
  const tuer = neueTuer();
  const auto = await angelegt(tuer, 'auto', 'Kombi');
  const ortId = await idVon(
    tuer.ortAnlegen({ bezeichnung: 'Kiel', ortart: 'hafen', ausstattung: ['strom', 'wc'] }),
  );
  const posten = { gruppe: 'variabel', bezeichnung: 'Diesel', betrag: '80,5', ortId };
  await idVon(tuer.kostenAnlegen(auto, { ...posten, datum: '2026-02-01', notiz: '-Quittung' }));
  gelungen(await tuer.fahrzeugAbgeben(auto, { datum: '2026-03-01', grund: 'verkauft' }));
  // The sheets come in the order asked for here, not in that of the selection list. With more than
  // one table the file name says „Daten“.
  const datei = await tuer.exportDatei(['orte', 'kosten', 'fahrzeuge'], 'xlsx');
  if (!datei.ok) throw new Error(datei.fehler);
  expect(datei.name).toBe('Drovalin-Daten-2026-06-15.xlsx');
  const { blaetter } = await dateiLesen(datei.bytes);
  expect(blaetter.map(({ name }) => name)).toEqual(['Orte', 'Kosten', 'Fahrzeuge']);
  // Turns a sheet into one object per row, keyed by heading. Empty cells are left out, so the
  // comparisons below name just the filled columns.
  const alsTafel = (blatt = 0) => {
    const [kopf = [], ...zeilen] = blaetter[blatt]?.zeilen ?? [];
    return zeilen.map((zeile) =>
      Object.fromEntries(kopf.flatMap((titel, i) => (zeile[i] ? [[titel, zeile[i]]] : []))),
    );
  };
  expect(alsTafel(0)).toEqual([
    { Name: 'Kiel', 'Art des Ortes': 'Hafen oder Marina', Ausstattung: 'Strom, WC' },
  ]);
  expect(alsTafel(1)).toEqual([
    {
      Fahrzeug: 'Kombi',
      Datum: '2026-02-01',
      Bezeichnung: 'Diesel',
      Gruppe: 'Variable Kosten',
      'Betrag (€)': 80.5,
      'Wie oft': 'Einmalig',
      Grundlage: 'Tatsächlicher Betrag (eingegeben)',
      Ort: 'Kiel',
      Notiz: "'-Quittung",
    },
  ]);
  // The sold vehicle is missing from its own table, while its costs above still carry its name.
  // The sheet exists all the same, with no rows below the heading.
  expect(alsTafel(2)).toEqual([]);
});

// The choice of tables is checked first, then the format, then whether CSV can hold the choice.
test.each([
  [[], 'xlsx', 'Bitte wählen, was ausgegeben werden soll.'],
  [['constructor'], 'xlsx', 'Bitte wählen, was ausgegeben werden soll.'],
  [['orte'], 'pdf', 'Bitte das Format wählen.'],
  [['orte', 'kosten'], 'csv', 'Eine CSV-Datei enthält nur eine Tabelle.'],
])('%j as %s is refused', async (was, format, fehler) => {
  const antwort = await neueTuer().exportDatei(was, format);
  expect(antwort).toEqual({ ok: false, fehler: expect.stringContaining(fehler) });
});
