/*
 * Feeds damaged, oversized and foreign files to the CSV and Excel readers and checks that they end
 * in a table or in an `AustauschFehler`, and do not hang. Small archives are built in memory, and
 * `alsGepackt` rewrites their directory so that it can make false claims. The last tests take real
 * example files, damage them at random many times over and accept either outcome. The code relies
 * on `fetch` and the compression streams of the platform.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { type Wuerfel, wuerfel } from '../../../kern/regeln/beispiele/wuerfel.ts';
import {
  AustauschFehler,
  type Datei,
  dateiLesen,
  xlsxLesen,
  zipOeffnen,
  zipSchreiben,
} from './index.ts';

const MB = 1024 * 1024;
const KEIN_ZIP = { code: 'zip', message: 'Das ist keine gültige Excel-Datei.' };
const ZU_GROSS = { code: 'zu_gross', message: 'Die Excel-Datei ist zu groß zum Öffnen.' };

const utf8 = new TextEncoder();

/** A workbook of one empty sheet; a part that follows under the same name takes the place of the first. */
const LEERE_MAPPE = [
  xmlTeil('xl/workbook.xml', '<sheet r:id="r"/>'),
  xmlTeil('xl/_rels/workbook.xml.rels', '<Relationship Id="r" Target="blatt.xml"/>'),
];

// One test removes `DecompressionStream`; unless it is put back, later tests could not unpack
// anything.
afterEach(() => vi.unstubAllGlobals());

// What an archive contains decides its message: with `xl/workbook.xml` it counts as a workbook, if
// an empty one, while with only `word/document.xml` it is another format. An archive of 5001 parts
// gets the same answer as a broken one.
test.each([
  ['nothing', new Uint8Array(), 'leer', 'Die Datei ist leer.'],
  ['blank lines', utf8.encode(' \n;;\n'), 'leer', 'In der Datei steht nichts.'],
  [
    'an empty workbook',
    zipSchreiben([xmlTeil('xl/workbook.xml', '')]),
    'leer',
    'In der Excel-Datei steht nichts.',
  ],
  [
    'an old workbook',
    Uint8Array.of(0xd0, 0xcf, 0x11, 0xe0, 0xa1),
    'xls',
    'Das ist das alte Excel-Format (.xls). Bitte in Excel mit „Speichern unter“ als „Excel-Arbeitsmappe (.xlsx)“ oder als CSV speichern.',
  ],
  [
    'another archive',
    zipSchreiben([xmlTeil('word/document.xml', '')]),
    'format',
    'Das ist keine Excel-Datei (.xlsx). Bitte in Excel mit „Speichern unter“ als „Excel-Arbeitsmappe (.xlsx)“ oder als CSV speichern.',
  ],
  ['half an archive', utf8.encode('PK\u0003\u0004'), KEIN_ZIP.code, KEIN_ZIP.message],
  [
    'an archive of too many parts',
    zipSchreiben(Array.from({ length: 5001 }, (_, i) => xmlTeil(String(i), ''))),
    KEIN_ZIP.code,
    KEIN_ZIP.message,
  ],
])('%s is refused with a message for the user', async (_, bytes, code, message) => {
  await expect(dateiLesen(bytes)).rejects.toMatchObject({ code, message });
});

test('a part that claims to be small and unfolds beyond the limit is stopped', async () => {
  // Zeros pack extremely well, so a small archive unfolds to 61 MB.
  const inhalt = await gepackt(new Uint8Array(61 * MB));
  const ehrlich = zipOeffnen(alsGepackt(inhalt, { groesse: 61 * MB }));
  await expect(ehrlich('teil')).rejects.toMatchObject(ZU_GROSS);
  // The directory now claims 1024 bytes, so a check of the stated size alone would let the part
  // through; the reader has to count while it unpacks.
  const gelogen = zipOeffnen(alsGepackt(inhalt, { groesse: 1024 }));
  await expect(gelogen('teil')).rejects.toMatchObject(ZU_GROSS);
});

test('the limit holds for all parts together, in whatever way they are packed', async () => {
  const inhalt = await gepackt(new Uint8Array(25 * MB));
  // The same part read three times counts three times: 25 and 50 MB pass, 75 MB do not.
  const einer = zipOeffnen(alsGepackt(inhalt, { groesse: 25 * MB }));
  await einer('teil');
  await einer('teil');
  await expect(einer('teil')).rejects.toMatchObject(ZU_GROSS);
  const bytes = new Uint8Array(25 * MB);
  // `zipSchreiben` stores its parts unpacked, so this covers the path without inflating. Two parts
  // are read at once to show that parallel reads share one count.
  const lose = zipOeffnen(zipSchreiben(['a', 'b', 'c'].map((name) => ({ name, bytes }))));
  await Promise.all([lose('a'), lose('b')]);
  await expect(lose('c')).rejects.toMatchObject(ZU_GROSS);
});

test('damaged or unknown compression is refused with the same message as a damaged archive', async () => {
  const inhalt = await gepackt(utf8.encode('Möwe '.repeat(1000)));
  const halb = zipOeffnen(alsGepackt(inhalt.slice(0, inhalt.length / 2)));
  await expect(halb('teil')).rejects.toMatchObject(KEIN_ZIP);
  // `fill` overwrites `inhalt` itself, so the archive with the unknown method below carries these
  // bytes as well; `slice` above had made a copy.
  const unsinn = zipOeffnen(alsGepackt(inhalt.fill(0xff)));
  await expect(unsinn('teil')).rejects.toMatchObject(KEIN_ZIP);
  const fremd = zipOeffnen(alsGepackt(inhalt, { methode: 12 }));
  await expect(fremd('teil')).rejects.toMatchObject(KEIN_ZIP);
});

test('a browser that cannot inflate says so', async () => {
  const teil = zipOeffnen(alsGepackt(await gepackt(utf8.encode('x'))));
  // Removed only after the archive is open, so the reader must look for `DecompressionStream` when
  // it reads a part.
  vi.stubGlobal('DecompressionStream', undefined);
  await expect(teil('teil')).rejects.toMatchObject({
    code: 'browser',
    message:
      'Dieser Browser kann Excel-Dateien nicht öffnen. Bitte die Tabelle in Excel als CSV speichern und die CSV-Datei nehmen.',
  });
});

// Each row repeats something that is opened and never closed. A reader that searched to the end of
// the text again for each of them would need quadratic time and run into the time limit of the
// test.
test.each([
  ['rows', 'xl/blatt.xml', '', '<row>', ''],
  ['start tags', 'xl/blatt.xml', '', '<row ', ''],
  ['values of attributes', 'xl/blatt.xml', '', '<row a="', ''],
  ['end tags', 'xl/blatt.xml', '<row><c>', '</c', '</row>'],
  ['names of attributes', 'xl/blatt.xml', '<row ', 'a', '>'],
  [
    'sections of a date format',
    'xl/styles.xml',
    '<numFmt numFmtId="0" formatCode="',
    '[',
    '"/><cellXfs><xf/></cellXfs>',
  ],
])('%s that never end do not stop the reader', async (_, name, anfang, endlos, ende) => {
  // Fills about 20 MB whatever the length of the piece; `repeat` drops a fraction, so '</c' comes
  // 6,990,506 times.
  const xml = anfang + endlos.repeat((20 * MB) / endlos.length) + ende;
  const teile = [...LEERE_MAPPE, xmlTeil(name, xml)];
  expect(await xlsxLesen(zipSchreiben(teile))).toEqual([{ name: 'Blatt 1', zeilen: [] }]);
});

test('a part is read once, however many sheets name it', async () => {
  // The second `xl/workbook.xml` replaces the one of `LEERE_MAPPE`. Its 100,000 sheets all lead to
  // one part of 10,000 rows; parsing that part for each sheet would mean a billion rows.
  const teile = [
    ...LEERE_MAPPE,
    xmlTeil('xl/workbook.xml', '<sheet r:id="r"/>'.repeat(100_000)),
    xmlTeil('xl/blatt.xml', '<row><c><v>1</v></c></row>'.repeat(10_000)),
  ];
  expect(await xlsxLesen(zipSchreiben(teile))).toHaveLength(100_000);
});

const ANZAHL = 2000;

test('a damaged CSV file gives a table or a message', async () => {
  const dateien = await Promise.all(
    ['windows-1252-semikolon.csv', 'utf-16-tabulator.csv'].map(beispiel),
  );
  const w = wuerfel(1);
  for (let i = 0; i < ANZAHL; i++) {
    // Every round starts from the intact file, because `beschaedigt` works on a copy; damage does
    // not add up.
    for (const datei of dateien) await tabelleOderMeldung(beschaedigt(datei, w));
  }
});

test('a damaged archive gives a table or a message', async () => {
  const datei = await beispiel('arbeitsmappe.xlsx');
  const w = wuerfel(2);
  for (let i = 0; i < ANZAHL; i++) await tabelleOderMeldung(beschaedigt(datei, w));
});

// Damage to a whole archive often ends at unpacking. Here the parts are unpacked first, damaged
// and packed anew, so that the damage reaches the code that reads the XML.
test('a workbook of damaged parts gives a table or a message', async () => {
  const teil = zipOeffnen(await beispiel('arbeitsmappe.xlsx'));
  const namen = ['workbook.xml', '_rels/workbook.xml.rels', 'sharedStrings.xml', 'styles.xml'];
  const w = wuerfel(3);
  const teile = await Promise.all(
    [...namen, 'worksheets/sheet1.xml'].map(async (name) => {
      // A part that the example lacks becomes an empty one, so the list of parts stays the same.
      return { name: `xl/${name}`, bytes: (await teil(`xl/${name}`)) ?? new Uint8Array() };
    }),
  );
  for (let i = 0; i < ANZAHL; i++) {
    const kaputt = teile.map(({ name, bytes }) => ({ name, bytes: beschaedigt(bytes, w) }));
    await tabelleOderMeldung(zipSchreiben(kaputt));
  }
});

async function tabelleOderMeldung(bytes: Uint8Array): Promise<void> {
  try {
    const { blaetter } = await dateiLesen(bytes);
    const zellen = blaetter.flatMap(({ zeilen }) => zeilen.flat());
    // Rules out NaN, infinite numbers and holes. If this check fails, its own error lands in the
    // catch below and fails there too, as it is no `AustauschFehler`.
    expect(zellen.every((zelle) => typeof zelle === 'string' || Number.isFinite(zelle))).toBe(true);
  } catch (fehler) {
    expect(fehler).toBeInstanceOf(AustauschFehler);
  }
}

/** Some bytes changed, and now and then a stretch cut out or repeated. */
function beschaedigt(bytes: Uint8Array, { zahl }: Wuerfel): Uint8Array {
  // A plain array can change its length, which a `Uint8Array` cannot, and the caller's bytes stay
  // untouched.
  const kaputt = Array.from(bytes);
  // Counts down to 0 inclusive, so a draw of 0 still changes one byte and a draw of 3 changes
  // four.
  for (let i = zahl(4); i >= 0; i--) kaputt[zahl(kaputt.length)] = zahl(256);
  const ab = zahl(kaputt.length);
  // Copied before anything is cut: if both of the following draws hit, the stretch moves to
  // another place.
  const stueck = kaputt.slice(ab, ab + zahl(100));
  if (zahl(3) === 0) kaputt.splice(ab, stueck.length);
  if (zahl(3) === 0) kaputt.splice(zahl(kaputt.length), 0, ...stueck);
  return Uint8Array.from(kaputt);
}

async function beispiel(name: string): Promise<Uint8Array> {
  const antwort = await fetch(new URL(`./beispiele/${name}`, import.meta.url));
  return new Uint8Array(await antwort.arrayBuffer());
}

function xmlTeil(name: string, xml: string): Datei {
  return { name, bytes: utf8.encode(xml) };
}

async function gepackt(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  // ZIP keeps deflated data without the zlib header, hence the raw form.
  const strom = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate-raw'));
  return new Uint8Array(await new Response(strom).arrayBuffer());
}

/** An archive whose directory says of its only part "teil" how it is packed and how large it gets. */
function alsGepackt(bytes: Uint8Array, { methode = 8, groesse = 1024 } = {}): Uint8Array {
  const archiv = zipSchreiben([{ name: 'teil', bytes }]);
  // The directory follows the only entry: a fixed header of 30 bytes, the name, the data. For 100
  // bytes of data it starts at 30 + 4 + 100 = 134.
  const verzeichnis = 30 + 'teil'.length + bytes.length;
  const sicht = new DataView(archiv.buffer);
  // In a directory entry the method stands at offset 10 and the unpacked size at offset 24, both
  // little-endian. The header before the data keeps what `zipSchreiben` wrote, so the two can
  // disagree.
  sicht.setUint16(verzeichnis + 10, methode, true);
  sicht.setUint32(verzeichnis + 24, groesse, true);
  return archiv;
}
