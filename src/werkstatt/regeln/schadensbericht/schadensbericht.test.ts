/*
 * Follows a damage report through check, text and PDF, and also covers what it shares with a fault
 * in the workshop. Most cases start from `WERTE`, the least that passes the check, and change a
 * single thing. The PDF tests read real sample pictures from disk and search the finished bytes
 * for text.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { bauen, dateiName, pdf, pruefen, stoerungAus, vorschlag } from './index.ts';

const HEUTE = '2026-11-14';
const WERTE = { schadenart: 'kasko', datum: HEUTE, hergang: 'Pfosten gestreift' };

// Each case lists all messages expected, so `{}` means accepted. The overlong `verletzteText`
// passes because "nein" clears that field.
test.each([
  [{ datum: '2026-11-15' }, { datum: 'Das Datum liegt in der Zukunft.' }],
  [{ datum: '' }, { datum: 'Bitte das Datum des Ereignisses eintragen.' }],
  [{ datum: '2026-02-30' }, { datum: 'Das Datum ist nicht lesbar.' }],
  [{ datum: 'x'.repeat(201) }, { datum: 'Das Datum ist nicht lesbar.' }],
  [{ zeit: '24:00' }, { zeit: 'Die Uhrzeit ist nicht lesbar.' }],
  [{ hergang: 'x'.repeat(2001) }, { hergang: 'Bitte höchstens 2000 Zeichen.' }],
  [{ polizei: 'x'.repeat(201) }, { polizei: 'Bitte höchstens 200 Zeichen.' }],
  [{ verletzte: 'leicht' }, { verletzte: 'Bitte „Nein“ oder „Ja“ wählen.' }],
  [{ verletzte: 'nein', verletzteText: 'x'.repeat(2001) }, {}],
  [
    { schadenart: 'ufo', hergang: ' ' },
    {
      schadenart: 'Bitte die Art des Schadens wählen.',
      hergang: 'Bitte kurz beschreiben, was passiert ist.',
    },
  ],
])('the check of a report, case %#', (roh, fehler) => {
  expect(pruefen({ ...WERTE, ...roh }, HEUTE).fehler).toEqual(fehler);
});

test('a report keeps its own fields only, with plain line ends', () => {
  const { werte } = pruefen(
    { ...WERTE, zeugen: ' A\r\nB\rC ', verletzteText: 'Arm', fotos: [1] },
    HEUTE,
  );
  // One key for each entry of `FELDER`; `fotos` is gone. A new field changes this number.
  expect(Object.keys(werte)).toHaveLength(17);
  expect(werte).toMatchObject({ zeugen: 'A\nB\nC', verletzteText: '', ort: '' });
});

// Without a place name the coordinates stand in, and a place name wins over them. Without an entry
// only the day of the fault's report is known.
test('a logged fault gives time and place, any other only its day', () => {
  const ereignis = { datum: HEUTE, zeit: '08:15', breite: 53.5, laenge: 10.25 };
  expect(vorschlag(ereignis)).toMatchObject({ zeit: '08:15', ort: 'Position 53,50000 / 10,25000' });
  expect(vorschlag({ ...ereignis, ortName: 'Kiel' }).ort).toBe('Kiel');
  expect(vorschlag(null, { gemeldetAm: '2026-11-10' })).toMatchObject({
    datum: '2026-11-10',
    ort: '',
  });
});

// On one line the text has 249 characters. Its first 199 hold exactly 40 words, yet the last is
// dropped, since the cut cannot tell a whole word from a broken one; 39 remain.
test('the fault of a report is short and restricts nothing', () => {
  expect(stoerungAus({ ...WERTE, hergang: 'Wort\n\n'.repeat(50) })).toEqual({
    bezeichnung: 'Schaden: Kasko, 14.11.2026',
    beschreibung: `${'Wort '.repeat(39).trim()}…`,
    auswirkung: 'keine',
    gemeldetAm: HEUTE,
  });
});

// The event has three rows from `WERTE`: kind, date and course. The insurance section stands on
// the phone number alone.
test('sections without a value are left out', () => {
  const { abschnitte } = bauen({
    werte: WERTE,
    fahrzeug: { name: 'Kombi', schadenTelefon: '0800' },
  });
  expect(abschnitte.map(({ titel, zeilen }) => [titel, zeilen.length])).toEqual([
    ['Fahrzeug', 1],
    ['Ereignis', 3],
    ['Meine Versicherung', 1],
  ]);
});

test.each([
  ['Mein Auto (rot)', 'Schadensbericht_Mein_Auto_rot.pdf'],
  ['../Möwe-2', 'Schadensbericht_Möwe-2.pdf'],
  ['???', 'Schadensbericht_Fahrzeug.pdf'],
])('the file of „%s“ is %s', (name, datei) => {
  expect(dateiName(bauen({ fahrzeug: { name } }))).toBe(datei);
});

const beispiel = (name: string) =>
  readFileSync(new URL(`../../../austausch/regeln/pdf/beispiele/${name}`, import.meta.url));
/**
 * Latin-1 maps each byte to one character, so the binary parts do no harm to the search.
 */
const text = ({ bytes }: { bytes: Uint8Array }) => Buffer.from(bytes).toString('latin1');

test('thirty photos are placed; a PNG and a missing one get a note, the rest a count', () => {
  // Of 37 photos `do-0` has no bytes and `do-1` gets the PNG, which makes two notes. Of the 35
  // JPEGs left, 30 are placed and 5 counted. The invoice is no picture and enters no count.
  const ids = Array.from({ length: 37 }, (_, i) => `do-${i}`);
  const bilder = Object.fromEntries(
    ids.slice(1).map((id, i) => [id, beispiel(i ? 'farbe.jpg' : 'bild.png')]),
  );
  const belege = [{ id: 'rechnung' }, ...ids.map((id) => ({ id, istBild: true }))];
  const ergebnis = pdf(bauen({ werte: WERTE, belege }), bilder);
  expect(ergebnis).toMatchObject({ bilder: 30, ohneBild: 2, zuViele: 5 });
  expect(text(ergebnis)).toContain('5 weitere');
});

// 23:30 UTC on the 14th is 00:30 on the 15th in Central European winter time, so the expected day
// depends on the time zone.
test('a PDF made just after midnight bears the local date', () => {
  const ergebnis = pdf(bauen({ werte: WERTE }), null, { datum: '2026-11-14T23:30:00.000Z' });
  expect(text(ergebnis)).toContain('Erstellt mit Drovalin am 15.11.2026.');
});
