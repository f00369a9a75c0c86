/*
 * Holds the container format fixed from the outside, through `bauen` and `auspacken`: the bytes of
 * an open container, the way there and back with and without a keyword, and the code and message
 * of each refusal. The files to be refused are mostly put together as text by `offen` and
 * `kopfText`, so that header and content can contradict each other. `ablehnung` then reduces the
 * error to a pair that is compared with the constants below.
 */
import { createHash } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import * as Sicherung from './index.ts';

const KENNUNG = 'DROVALIN-SICHERUNG\n';
const OFFEN = `${KENNUNG}\0`;
const VERSCHLOSSEN = `${KENNUNG}\x01`;

const BESCHAEDIGT = ['beschaedigt', 'Die Datei ist beschädigt.'];
const UNVOLLSTAENDIG = [
  'beschaedigt',
  'Die Datei ist beschädigt: Die Dateien darin sind unvollständig.',
];
const PRUEFSUMME = [
  'beschaedigt',
  'Die Datei ist beschädigt: Die Prüfsumme der Dateien stimmt nicht.',
];
const FORMAT = ['format', 'Das ist keine Drovalin-Sicherung.'];
const OHNE_WORT = [
  'schluessel_noetig',
  'Diese Sicherung ist verschlüsselt. Bitte das Schlüsselwort eingeben.',
];
const FALSCHES_WORT = [
  'schluessel',
  'Das Schlüsselwort stimmt nicht, oder die Datei ist beschädigt.',
];

/**
 * The SHA-256 of the three bytes of `abc`.
 */
const ABC = 'ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad';

test('an open container is the same to the byte in every version', async () => {
  const datei = await Sicherung.bauen({ art: 'x' }, [bytes('abc')]);
  // 19 bytes of signature, 1 of flag, 4 of header length, 110 of header and 3 of content.
  expect(datei.size).toBe(137);
  expect(await Sicherung.sha256(datei)).toBe(
    '62c61053731c908b57a378d0198eca68389f09a503eb52960d2ba1e75635aff6',
  );

  const kopf = { dateiPruefsumme: 'alt', art: 'x' };
  await Sicherung.bauen(kopf, [bytes('abc')]);
  // `bauen` writes into the header it is given: a stale checksum is replaced in its old place, and
  // the missing lengths go to the end.
  expect(JSON.stringify(kopf)).toBe(`{"dateiPruefsumme":"${ABC}","art":"x","dateien":[3]}`);
});

test.each(['', 'Ankerplatz7'])('files and header come back, with keyword "%s"', async (wort) => {
  const kopf = { name: 'Bötchen „Möwe“' };
  const inhalte = [new Blob(['Mast']), new Blob([]), bytes('Kiel'), bytes('Bug').buffer];
  const datei = await Sicherung.bauen(kopf, inhalte, wort);
  const anfang = new Uint8Array(await datei.slice(0, 20).arrayBuffer());
  expect(Sicherung.istVerschluesselt(anfang)).toBe(wort !== '');

  const gelesen = await Sicherung.auspacken(datei, wort);
  expect(gelesen.kopf).toEqual(kopf);
  expect(gelesen.dateien).toMatchObject({ anzahl: 4, bytes: 11 });
  // The lengths 4, 0, 4 and 3 give the bounds 0, 4, 4, 8, 11. The empty file is thus an empty
  // slice and not a missing one, while place 4 has no end and gives undefined.
  expect(await Promise.all([0, 1, 2, 3].map((i) => gelesen.dateien.datei(i)?.text()))).toEqual([
    'Mast',
    '',
    'Kiel',
    'Bug',
  ]);
  expect(gelesen.dateien.datei(0, 'image/jpeg')?.type).toBe('image/jpeg');
  expect(gelesen.dateien.datei(4)).toBeUndefined();
});

test('content is read without a stream, which can hang for ever in Chromium', async () => {
  const strom = vi.spyOn(Blob.prototype, 'stream').mockReturnValue(new ReadableStream());
  // `Möwe` takes 5 bytes in UTF-8, so these 5,000,000 bytes are read in three pieces and the joins
  // between them are tested too.
  const summe = await Sicherung.sha256(bytes('Möwe'.repeat(1_000_000)));
  strom.mockRestore();
  expect(summe).toBe(createHash('sha256').update('Möwe'.repeat(1_000_000)).digest('hex'));
});

// The lengths 4 and -1, like 1.5 and 1.5, add up to the true 3 bytes, so only the check of each
// single length can refuse them. Behind the flag an encrypted file needs at least 44 bytes: with
// 43 it counts as damaged, with 44 the keyword is blamed.
test.each([
  ['the signature alone', KENNUNG, '', FORMAT],
  ['another program’s file', 'x'.repeat(200), '', FORMAT],
  ['an unknown flag', `${KENNUNG}\x02${'x'.repeat(99)}`, '', FORMAT],
  ['an encrypted file without keyword', VERSCHLOSSEN, '', OHNE_WORT],
  ['an encrypted file too short for its tag', VERSCHLOSSEN + 'x'.repeat(43), 'Wort', BESCHAEDIGT],
  ['the shortest encrypted file', VERSCHLOSSEN + 'x'.repeat(44), 'Wort', FALSCHES_WORT],
  ['nothing behind the flag', OFFEN, '', BESCHAEDIGT],
  ['a header of no length', `${OFFEN}\0\0\0\0{}`, '', BESCHAEDIGT],
  ['a header longer than the file', `${OFFEN}\x7f\x7f\x7f\x7f{}`, '', BESCHAEDIGT],
  ['a header that is no JSON', offen('{"a":'), '', BESCHAEDIGT],
  ['a list as header', offen('[]'), '', BESCHAEDIGT],
  ['null as header', offen('null'), '', BESCHAEDIGT],
  ['files that the header does not name', offen('{}', 'abc'), '', UNVOLLSTAENDIG],
  ['a negative length', offen('{"dateien":[4,-1]}', 'abc'), '', UNVOLLSTAENDIG],
  ['a broken length', offen('{"dateien":[1.5,1.5]}', 'abc'), '', UNVOLLSTAENDIG],
  ['a length as text', offen('{"dateien":["3"]}', 'abc'), '', UNVOLLSTAENDIG],
  ['files without checksum', offen('{"dateien":[3]}', 'abc'), '', PRUEFSUMME],
  ['a checksum in capitals', offen(kopfText(ABC.toUpperCase()), 'abc'), '', PRUEFSUMME],
  ['a changed file', offen(kopfText(ABC), 'abd'), '', PRUEFSUMME],
  ['a byte too many', offen(kopfText(ABC), 'abcd'), '', UNVOLLSTAENDIG],
])('%s is refused', async (_, datei, wort, erwartet) => {
  expect(await ablehnung(bytes(datei), wort)).toEqual(erwartet);
});

function bytes(text: string): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(text);
}

/** An open container with this header and content, whatever they say about each other. */
function offen(kopf: string, inhalt = ''): string {
  // The length is a big-endian number of four bytes, of which only the last is set here. The
  // header must therefore be ASCII and shorter than 128 characters, because a higher code would
  // become two bytes in UTF-8. The one from `kopfText` with a full checksum has 100.
  return `${OFFEN}\0\0\0${String.fromCharCode(kopf.length)}${kopf}${inhalt}`;
}

function kopfText(dateiPruefsumme: string): string {
  return JSON.stringify({ dateien: [3], dateiPruefsumme });
}

async function ablehnung(datei: Uint8Array<ArrayBuffer>, wort: string): Promise<string[]> {
  const fehler = await Sicherung.auspacken(datei, wort).catch((grund: unknown) => grund);
  // If the file opens after all, `fehler` is the unpacked content, and throwing it fails the test.
  if (!(fehler instanceof Sicherung.Dateifehler)) throw fehler;
  return [fehler.code, fehler.message];
}
