/*
 * Pins down how a record is turned into the text that travels between devices and how it is put
 * back together on arrival. Most tests go through the helper `dienst`, which packs a record into
 * its open text, while `geheimTeil` yields the private text that belongs in the block. `vonDienst`
 * then merges both with the copy the receiving device already holds. The sample records `PERSON`,
 * `CHECK` and `WACHE` are shared between tests, so variants are spread copies and the originals
 * stay untouched.
 */
import { expect, test } from 'vitest';
import { TABELLEN } from '../../kern/regeln/tabellen.ts';
import { OBJEKTTYPEN } from '../../kern/regeln/verlauf.ts';
import * as Abgleich from './abgleich.ts';

const RAUM = 'dr-hier';
type Satz = { id: string; [feld: string]: unknown };

test('the canonical text follows the order of names, not of fields', () => {
  // `d` is dropped because its value is undefined, but an undefined list member becomes null so
  // that later members keep their index.
  expect(Abgleich.kanonisch({ b: 1, a: [1, undefined], c: null, d: undefined })).toBe(
    '{"a":[1,null],"b":1,"c":null}',
  );
  // Names sort as strings, so "10" precedes "9" and "B" precedes "b". Negative zero is written as
  // 0, NaN as null, and the lone surrogate as an escape.
  expect(Abgleich.kanonisch({ b: -0, B: NaN, '@geheim': '/ä\n\ud800', 10: 1e21, 9: 1.5e-7 })).toBe(
    '{"10":1e+21,"9":1.5e-7,"@geheim":"/ä\\n\\ud800","B":null,"b":0}',
  );
});

test('a record that would have its whole packet refused stays on the device', () => {
  const tief = JSON.parse(`${'['.repeat(3000)}${']'.repeat(3000)}`);
  // One record is nested 3000 levels deep, the other has an id of 203 characters. Both must be
  // reported as too big instead of throwing.
  for (const satz of [{ id: 'or-1', x: tief }, { id: `or-${'x'.repeat(200)}` }] as Satz[]) {
    expect(Abgleich.geheimTeil('orte', satz)).toBeNull();
    expect(Abgleich.fuerDienst('orte', satz, RAUM)).toMatchObject({ zuGross: true });
  }
});

test('the fingerprint of a text is fixed', () => {
  // A changed constant in the hash would make fingerprints of the same text differ between
  // versions. The part after the colon is the text's length.
  expect(Abgleich.abdruck('abc')).toBe('1dtlchkfkb1:3');
  expect(Abgleich.abdruck('')).toMatch(/:0$/);
});

test('all stores travel but the data rooms, and all histories but where a vehicle stands', () => {
  const tabellen = Abgleich.tabellenListe();
  expect(tabellen.toSorted()).toEqual(TABELLEN.filter((t) => t !== 'datenraeume').toSorted());
  // Emptying the returned list must not affect the next call, so each caller needs a list of its
  // own.
  tabellen.length = 0;
  expect(Abgleich.tabellenListe()).toHaveLength(43);
  const verlauf = (objektTyp: string) => Abgleich.dazu('verlaeufe', { id: 'vl-1', objektTyp });
  expect(OBJEKTTYPEN.filter((typ) => !verlauf(typ))).toEqual(['fahrzeugstandort']);
  // Every plain object inherits `constructor`, so a bare lookup by name would wrongly accept it.
  // The table `toString` below guards the same trap.
  expect(verlauf('constructor')).toBe(false);
});

test.each([
  ['einstellungen', { id: 'kartenwahl-ak-1' }, true],
  ['einstellungen', { id: 'wortpruefung' }, true],
  ['einstellungen', { id: 'geraet' }, false],
  ['einstellungen', { id: 'gpsspur-ak-1' }, false],
  ['einstellungen', { id: '~merk:abgleich' }, false],
  ['datenraeume', { id: 'dr-1' }, false],
  ['toString', { id: 'x' }, false],
  ['personen', { id: 7 }, false],
  ['personen', ['id'], false],
])('%s with %j takes part: %s', (tabelle, satz, ja) => {
  expect(Abgleich.dazu(tabelle, satz)).toBe(ja);
});

/**
 * Covers each fate of a value: shown openly, put in the block, or left out of both for being
 * empty. `papier` is split, with `notiz` under `p` and `nr` under `w`.
 */
const PERSON = {
  id: 'vl-1',
  objektTyp: 'person',
  objektId: 'pe-1',
  werte: {
    bezeichnung: 'Anna',
    funktionen: ['skipper'],
    telefon: '0431 1',
    geburtsname: 'Ahoi',
    papier: { nr: 7, notiz: 'im Safe' },
    email: '',
    spitzname: null,
  },
};

test('a person shows name and functions; all else goes into the block', () => {
  const { nutzlast } = dienst('verlaeufe', PERSON);
  expect(JSON.parse(nutzlast).werte).toEqual({ bezeichnung: 'Anna', funktionen: ['skipper'] });
  expect(Abgleich.geheimTeil('verlaeufe', PERSON)).toEqual({
    aad: 'verlaeufe/vl-1',
    text: '{"p":{"werte":{"papier":{"notiz":"im Safe"},"telefon":"0431 1"}},"w":{"geburtsname":"Ahoi","papier":{"nr":7}}}',
  });
  // Null and the empty string do not count as private content, even in a field such as `notiz`.
  const nurOffen = { ...PERSON, werte: { bezeichnung: 'Anna', spitzname: null, notiz: '' } };
  expect(Abgleich.hatPrivates('verlaeufe', nurOffen)).toBe(false);
});

test('private fields keep their places in a list, and a file in an address stays here', () => {
  // The first member has nothing private, so null holds its place and the address still lands at
  // index 1.
  const satz = { id: 'ak-1', leute: [{ name: 'A' }, { adresse: { ort: 'Kiel', inhalt: 'x' } }] };
  expect(Abgleich.geheimTeil('aktivitaeten', satz)?.text).toBe(
    '{"p":{"leute":[null,{"adresse":{"ort":"Kiel"}}]}}',
  );
});

const CHECK = {
  id: 'tp-1',
  stand: {
    geprueftAm: '2026-07-01T08:00',
    tagesbeginn: '2026-07-01T09:00',
    verantwortlich: { name: 'Anna' },
    befaehigung: { ergebnis: 'erlaubt', personen: [{ name: 'Anna' }] },
    fristen: { betroffen: 1, sperre: false, liste: [{ bezeichnung: 'TÜV' }] },
  },
};
/**
 * The alarm has coordinates of its own, 54.1 and 10.1, so a leak of it can be told apart from
 * `wachepos`, which may travel in the block.
 */
const WACHE = {
  id: 'wache-ak-1',
  wachepos: { breite: 54, laenge: 10 },
  alarm: { zeitMs: 5, abstand: 70, breite: 54.1, laenge: 10.1 },
  spur: [[54, 10]],
};

/**
 * Damaged shapes are included on purpose: text, a list or null where an object belongs.
 * `JSON.parse` makes `__proto__` an ordinary own field, whereas an object literal would set the
 * prototype.
 */
const SAETZE: [string, Satz][] = [
  ['verlaeufe', PERSON],
  ['verlaeufe', { ...PERSON, werte: 'beschädigt' }],
  ['reisechecks', { id: 'rc-1', namen: { P1: 'Anna' }, notiz: 'x' }],
  ['reisechecks', { id: 'rc-1', namen: { P1: { notiz: 'x' } } }],
  ['aktivitaeten', { id: 'ak-1', datenraumId: RAUM, leute: [{ telefon: '1' }, { name: 'B' }] }],
  ['aktivitaeten', JSON.parse('{"id":"ak-1","__proto__":{"notiz":"x","a":1}}')],
  ['dateien', { id: 'dt-1', name: 'a.pdf', inhalt: new Blob(['x']) }],
  ['einstellungen', WACHE],
  ['tagespruefungen', CHECK],
  ['tagespruefungen', { id: 'tp-1', stand: { ...CHECK.stand, fristen: null } }],
  ['tagespruefungen', { id: 'tp-1', stand: [{ name: 'Anna' }], notiz: 'x' }],
];

test.each(SAETZE)('%s %# comes back as the identical text', (tabelle, satz) => {
  const teil = Abgleich.geheimTeil(tabelle, satz);
  const { nutzlast } = dienst(tabelle, satz, teil && 'v1.block');
  // Null stands for a device that has never seen the record, `satz` for one that already holds it.
  for (const eigener of [null, satz]) {
    const verschlossen = Abgleich.vonDienst(tabelle, nutzlast, 'dr-dort', eigener);
    const block = Reflect.get(verschlossen, 'geheim') as string | undefined;
    // A device that cannot open the block must pass it on unchanged. The text must also not depend
    // on the data room, or the same record would look changed after every transfer.
    expect(dienst(tabelle, verschlossen, block, 'dr-dort').nutzlast).toBe(nutzlast);
    const inhalt = teil && Abgleich.blockLesen(teil.text);
    const offen = Abgleich.vonDienst(tabelle, nutzlast, 'dr-dort', eigener, inhalt);
    expect(offen).not.toHaveProperty('geheim');
    expect(Abgleich.geheimTeil(tabelle, offen)).toEqual(teil);
    expect(dienst(tabelle, offen, teil && 'v1.block', 'dr-dort').nutzlast).toBe(nutzlast);
  }
});

test('names of a check, where a watch went off, and files never leave the device', () => {
  for (const [tabelle, satz] of SAETZE) {
    const { nutzlast } = dienst(tabelle, satz);
    const geheim = Abgleich.geheimTeil(tabelle, satz)?.text ?? '';
    if (tabelle === 'tagespruefungen') expect(nutzlast + geheim).not.toContain('Anna');
    expect(nutzlast + geheim).not.toMatch(/54\.1|10\.1|\[54,10\]/);
  }
});

test('what only this device has stays when a version arrives', () => {
  const neu = dienst('einstellungen', { ...WACHE, an: true, notiz: 'neu' }, 'v1.block').nutzlast;
  const eigener: Satz = { ...WACHE, geheim: 'alt' };
  const verschlossen = Abgleich.vonDienst('einstellungen', neu, RAUM, eigener);
  // While the block is closed, the old `wachepos` stays and `notiz` remains unseen. The new block
  // replaces the one held as `geheim`.
  expect(verschlossen).toEqual({ ...WACHE, an: true, geheim: 'v1.block' });
  const inhalt = Abgleich.blockLesen('{"p":{"notiz":"neu"}}');
  const offen = Abgleich.vonDienst('einstellungen', neu, RAUM, WACHE, inhalt);
  const { wachepos: _, ...uebrige } = WACHE;
  // The opened block lists no `wachepos`, so that private value is now removed. `alarm` and `spur`
  // never travel, so their absence from a version says nothing and they stay.
  expect(offen).toEqual({ ...uebrige, an: true, notiz: 'neu' });
});

test('a version from a device without keyword takes no private value away', () => {
  const ohneBlock = dienst('verlaeufe', {
    ...PERSON,
    werte: { bezeichnung: 'Anne', funktionen: [] },
  }).nutzlast;
  // Without a block, the private values missing from the version are kept. Open fields still
  // follow it, even to an empty list of functions.
  expect(Abgleich.vonDienst('verlaeufe', ohneBlock, RAUM, PERSON)).toEqual({
    ...PERSON,
    werte: { ...PERSON.werte, bezeichnung: 'Anne', funktionen: [] },
  });
});

test('a private value follows the member of a list that it belongs to', () => {
  // Members are matched by `id`, not by position: "a" moves from index 0 to 1 and takes its
  // telephone number along.
  const eigener: Satz = { id: 'ak-1', leute: [{ id: 'a', telefon: '1' }, { id: 'b' }] };
  const text = dienst('aktivitaeten', { id: 'ak-1', leute: [{ id: 'b' }, { id: 'a' }] }).nutzlast;
  expect(Abgleich.vonDienst('aktivitaeten', text, RAUM, eigener)).toEqual({
    id: 'ak-1',
    leute: [{ id: 'b' }, { id: 'a', telefon: '1' }],
  });
});

test.each(['', 'null', '[]', '{}', '{"id":7}'])('%j is no record', (text) => {
  expect(() => Abgleich.vonDienst('orte', text, RAUM, null)).toThrow();
});

test('entries with the same number are numbered anew by the time they were made', () => {
  const eintrag = (id: string, nr: number, erstelltAm: string, objektId = 'a') => ({
    id,
    nr,
    erstelltAm,
    objektId,
  });
  const neu = Abgleich.nummernNeu([
    eintrag('1', 1, '08'),
    eintrag('2', 2, '10'),
    eintrag('3', 2, '09'),
    eintrag('4', 1, '08', 'b'),
    eintrag('5', 3, '09', 'b'),
  ]);
  // Numbers count separately for each `objektId`. Entries 2 and 3 share number 2; entry 3 was made
  // earlier and keeps it, so entry 2 moves to 3. The gap in "b" stays, and only entries whose
  // number changed are returned.
  expect(neu.map(({ id, nr }) => [id, nr])).toEqual([['2', 3]]);
});

test('the overview counts by kind, in a fixed order', () => {
  // The histories come first here but last in the result, and vehicles and components add up to
  // one kind with a count of 2.
  const eintraege = ['verlaeufe', 'komponenten', 'fahrzeuge'].map((tabelle) => ({ tabelle }));
  expect(Abgleich.zusammenfassung(eintraege)).toEqual([
    { art: 'fahrzeuge', name: 'Fahrzeuge und Komponenten', anzahl: 2 },
    { art: 'verlaeufe', name: 'Änderungsverläufe', anzahl: 1 },
  ]);
});

function dienst<S extends { id: string }>(
  tabelle: string,
  satz: S,
  block?: string | null,
  raum = RAUM,
) {
  const text = Abgleich.fuerDienst(tabelle, satz, raum, block);
  // Stops with a clear message when a record takes no part, instead of failing later on a missing
  // `nutzlast`.
  if (!text) throw new Error('Der Datensatz nimmt nicht teil.');
  return text;
}
