/*
 * Tests how events are entered, corrected, completed with answers and shown in the logbook. Each
 * test starts from its own `unterwegs()`, whose `tipp` moves the clock on by a second and whose
 * `korrigieren` sends the stored kind, date, time and text along as a form does. Refusals come
 * back as values under `fehler` or `gesperrt`, so the tests compare results instead of catching
 * errors. Tests of overlapping or failing writes look at the storage afterwards.
 */
import { expect, test, vi } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { artNamens, unterwegs, vorhanden } from './beispiele/logbuch.ts';

const KIEL = { breite: 54.32, laenge: 10.14, genauigkeit: 8 };
/**
 * The error with which a browser reports full storage; tests let single writes fail with it.
 */
const VOLL = new DOMException('', 'QuotaExceededError');

test('the status refuses a current entry, and never a back-entry', async () => {
  const { tipp, uhr, geladen } = await unterwegs();
  // The car has not left yet, so an arrival is locked. A tap without a time gets `gesperrt` and a
  // short reason, one with a time gets the long message below.
  expect(await tipp('Ankunft')).toMatchObject({ gesperrt: true, grund: 'erst Abfahrt' });
  expect(await tipp('abfahrt')).toMatchObject({ ok: true, zeit: '12:00' });
  // It is now 12:10. A time five minutes back, 12:05, still counts as current and is held to the
  // status; 12:04 is six minutes back and becomes a back-entry, which the status does not stop.
  uhr.weiter({ minuten: 10 });
  expect(await tipp('Abfahrt', { zeit: '12:05' })).toMatchObject({
    fehler: {
      allgemein:
        '„Abfahrt“ geht jetzt nicht, das Fahrzeug hat den Status „In Fahrt“ (erst Ankunft). Hast du etwas vergessen? Dann trage es mit der echten Uhrzeit nach.',
    },
  });
  expect(await tipp('Abfahrt', { zeit: '13:00' })).toMatchObject({
    fehler: { zeit: expect.stringContaining('kommt erst noch') },
  });
  const { id } = gelungen(await tipp('Abfahrt', { zeit: '12:04', position: KIEL }));
  const { werte } = (await geladen(id)).aktuell;
  expect(werte).toMatchObject({
    nachgetragen: 'ja',
    nachgetragenAm: uhr.jetzt(),
    zeitHerkunft: 'hand',
  });
  // The position belongs to the moment of the tap and not to 12:04, so a back-entry does not take
  // it.
  expect(werte).not.toHaveProperty('breite');
});

test('a time typed after midnight is of last night, and never of the evening to come', async () => {
  const { tuer, tipp, uhr, fahrzeugId, tage } = await unterwegs();
  await tipp('Abfahrt');
  uhr.stellen('2026-06-16T00:30');
  // At 00:30, 23:55 would be almost a day ahead, so it is read as the evening before.
  expect(await tipp('Ankunft', { zeit: '23:55' })).toMatchObject({ ok: true, datum: '2026-06-15' });
  // Both events stand under the 15th, and the new date has opened no day of its own.
  expect(
    (await tage()).map(({ aktuell, ereignisse }) => [aktuell.werte.datum, ereignisse]),
  ).toEqual([
    [
      '2026-06-15',
      [expect.anything(), expect.objectContaining({ zeit: '23:55', nachgetragen: true })],
    ],
  ]);
  expect(await tuer.fahrzeugStatus(fahrzeugId)).toMatchObject({ stand: { durch: 'Ankunft' } });
  // Half a day back is no longer last night: 12:30 is refused instead of being put on the day
  // before.
  expect(await tipp('Notiz', { zeit: '12:30' })).toMatchObject({
    fehler: { zeit: expect.any(String) },
  });
  // This is the first night of the trip. The evening before is the 13th, which lies outside it.
  uhr.stellen('2026-06-14T00:30');
  expect(await tipp('Notiz', { zeit: '23:55' })).toMatchObject({
    fehler: { zeit: expect.any(String) },
  });
});

test('of two departures at once only one is entered', async () => {
  const { tipp } = await unterwegs();
  // Both taps start before either is stored. The check of the status and the write must therefore
  // be one step, or both would pass.
  const antworten = await Promise.all([tipp('Abfahrt'), tipp('Abfahrt')]);
  expect(antworten.filter(({ ok }) => ok)).toHaveLength(1);
});

test('entries of one minute stand in the order in which they were made', async () => {
  const { tipp, tage } = await unterwegs();
  const texte = [...'abcdefghij'];
  // Ten taps take ten seconds, so the events share the time 12:00 and only the order of entry can
  // tell them apart.
  for (const text of texte) await tipp('Notiz', { text });
  expect((await tage())[0]?.ereignisse.map(({ text }) => text)).toEqual(texte);
});

test('a hidden kind is refused by name and taken by identifier', async () => {
  const { tuer, tipp } = await unterwegs();
  const artId = await artNamens(tuer, 'Notiz');
  await tuer.ereignisartAendern(artId, { bezeichnung: 'Notiz', ausgeblendet: 'ja' });
  // A hidden kind and an unknown one get different messages, so the user learns that the first
  // still exists.
  expect(await tipp('Notiz')).toMatchObject({
    fehler: { allgemein: expect.stringContaining('ist ausgeblendet') },
  });
  expect(await tipp('Wende')).toMatchObject({
    fehler: { allgemein: 'Die Art „Wende“ gibt es nicht.' },
  });
  // With an identifier the name does not matter and may be empty.
  expect(await tipp('', { artId })).toMatchObject({ ok: true });
});

test('a fault, its case and its photo are stored together or not at all', async () => {
  const { tuer, tipp, heute, geladen, fahrzeugId } = await unterwegs();
  // The file has no name, so the stored one falls back to „Foto“. Its single character gives the
  // size 1.
  const eingabe = { text: 'Licht flackert', auswirkung: 'bedingt', datei: new File(['x'], '') };
  // The day and the identifier of the device are asked for beforehand, so that the write rejected
  // below is that of the fault.
  await Promise.all([heute(), tuer.geraetKennung()]);
  // Both problems are reported at once, and nothing has been stored by then.
  expect(
    await tipp('Störung', { auswirkung: 'sehr', datei: new File([], 'leer.jpg') }),
  ).toMatchObject({
    fehler: { auswirkung: expect.any(String), datei: 'Diese Datei ist leer.' },
  });
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValueOnce(VOLL);
  expect(await tipp('Störung', eingabe)).toMatchObject({
    fehler: { datei: 'Auf diesem Gerät ist nicht genug Speicherplatz frei.' },
  });
  const { id, vorgangId } = gelungen(await tipp('Störung', eingabe));
  // Exactly one case: neither the refused tap nor the one with the failed write has left anything
  // behind.
  expect(await tuer.speicher.alle('vorgaenge')).toMatchObject([
    { id: vorgangId, ereignisId: id, fahrzeugId },
  ]);
  expect(await geladen(id)).toMatchObject({
    ereignis: { vorgangId },
    datei: { name: 'Foto', groesse: 1 },
  });
  expect(
    (await tuer.mitVerlaufLaden('vorgaenge', vorhanden(vorgangId)))?.aktuell.werte,
  ).toMatchObject({
    bezeichnung: 'Licht flackert',
    auswirkung: 'bedingt',
    status: 'offen',
  });
});

test('a typed name is learned and proposed nearby; a proposal is not learned', async () => {
  const { tuer, tipp } = await unterwegs();
  // 0.001 degrees of latitude are about 111 metres, near enough for a proposal.
  const nebenan = { ...KIEL, breite: 54.321 };
  await tipp('Notiz', { position: KIEL, ortName: 'Hörn' });
  expect(await tipp('Notiz', { position: nebenan })).toMatchObject({
    ortName: 'Hörn',
    ortNameQuelle: 'vorschlag',
  });
  // An empty name is a decision for none; only a missing one asks for a proposal.
  expect(await tipp('Notiz', { position: nebenan, ortName: '' })).toMatchObject({ ortName: null });
  // `n` is still 1 after three taps, because neither the proposal nor the empty name was counted.
  expect(await tuer.positionsnamenListe()).toMatchObject([{ name: 'Hörn', n: 1 }]);
  gelungen(
    await tuer.ortAnlegen({
      bezeichnung: 'Kiel',
      positionBreite: KIEL.breite,
      positionLaenge: KIEL.laenge,
    }),
  );
  // A place the user has created goes before a learned name nearby.
  expect(await tipp('Notiz', { position: nebenan })).toMatchObject({ ortName: 'Kiel' });
});

test('a full device that only keeps a name from being learned does not refuse the entry', async () => {
  const { tuer, tipp, tage } = await unterwegs();
  await tipp('Abfahrt');
  // Only `speichern` fails, by which the name is learned. The entry itself goes another way and
  // still gets through.
  const lernen = vi.spyOn(tuer.speicher, 'speichern').mockRejectedValue(VOLL);
  expect(await tipp('Notiz', { position: KIEL, ortName: 'Hörn' })).toMatchObject({ ok: true });
  // Makes sure that learning was really tried and its failure swallowed.
  expect(lernen).toHaveBeenCalled();
  expect((await tage())[0]?.anzahlEreignisse).toBe(2);
});

test('a position changes only with a reason, and stays when the input does not name it', async () => {
  const { tipp, korrigieren, geladen } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz', { position: KIEL, quelle: 'app' }));
  // The input names no position, so it stays; the time now counts as set by hand, while `quelle`
  // is kept.
  await korrigieren(id, { zeit: '11:00' });
  expect((await geladen(id)).aktuell.werte).toMatchObject({
    breite: 54.32,
    positionQuelle: 'gps',
    zeitHerkunft: 'hand',
    quelle: 'app',
  });
  // Typed with a comma, the numbers equal the stored ones. That is no change and needs no reason.
  expect(await korrigieren(id, { breite: '54,32', laenge: '10,14' })).toMatchObject({
    geaendert: false,
  });
  // Empty fields would remove the position, which is a change and needs a reason.
  expect(await korrigieren(id, { breite: '', laenge: '' })).toMatchObject({
    fehler: { positionWarum: expect.any(String) },
  });
  await korrigieren(id, { breite: '', laenge: '', positionWarum: 'Empfang gestört' });
  // The entry itself records who changed the position and why, with the values before and after.
  expect((await geladen(id)).aktuell.positionAenderung).toMatchObject({
    wer: 'Anna',
    warum: 'Empfang gestört',
    alt: { breite: 54.32, quelle: 'gps' },
    neu: { breite: null, quelle: null },
  });
});

// Each row gives the values an event already has, a correction they forbid, and part of the
// message.
test.each([
  [{ tankGebucht: true }, { ausgeblendet: 'ja' }, 'Ein Tankvorgang wird nicht ausgeblendet'],
  [{ mob: true, startMs: 1 }, { ausgeblendet: 'ja' }, 'Person über Bord'],
  [{ mobZu: 'ev-1', uebung: 'uebung' }, { zeit: '11:00' }, 'Person über Bord'],
  [{ mobZu: 'ev-1' }, { breite: 1, laenge: 1, positionWarum: 'so' }, 'Person über Bord'],
  [{ nachgetragen: 'ja' }, { zeit: '12:01' }, 'Ein Nachtrag liegt in der Vergangenheit'],
])('an event with %j refuses %j, and takes a text', async (werte, roh, meldung) => {
  const { tipp, korrigieren, antworten } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz', { position: KIEL }));
  // Adds the values directly as answers, because a form could not set them.
  await antworten(id, werte);
  // The message may stand under different fields, so the whole answer is searched as text.
  expect(JSON.stringify(await korrigieren(id, roh))).toContain(meldung);
  // The lock covers what the row tries to change and not the whole event.
  expect(await korrigieren(id, { text: 'dazu' })).toMatchObject({ geaendert: true });
});

test('no event becomes a fault afterwards, since it would have no case', async () => {
  const { tuer, tipp, korrigieren } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz'));
  // A case is created together with its fault at the tap, and a correction creates none.
  expect(await korrigieren(id, { artId: await artNamens(tuer, 'Störung') })).toMatchObject({
    fehler: { artId: expect.stringContaining('Ändere hier nicht die Art.') },
  });
});

test('writes to one event that overlap all survive, and only the correction counts as one', async () => {
  const { tuer, tipp, antworten, geladen, tage } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz'));
  const gezeigt = (await geladen(id)).aktuell;
  // Each answer spreads the current values it is given. The second must receive the result of the
  // first, or one of the two would be lost.
  await Promise.all([antworten(id, { kursVor: 90 }), antworten(id, { text: 'Antwort' })]);
  // Answers add entries to the history but do not mark the event as changed.
  expect((await tage())[0]?.ereignisse).toMatchObject([{ geaendert: false }]);
  // The form still has the values from before the answers. Only the time differs from `gezeigt`,
  // so the answers are not overwritten.
  await tuer.ereignisAendern(id, { ...gezeigt.werte, zeit: '11:30' }, gezeigt);
  // Number 4 is the tap, two answers and one correction.
  expect((await geladen(id)).aktuell).toMatchObject({
    nr: 4,
    werte: { kursVor: 90, text: 'Antwort', zeit: '11:30' },
  });
  expect((await tage())[0]?.ereignisse).toMatchObject([{ geaendert: true }]);
});

test('the history of an event has words in place of identifiers and codes', async () => {
  const { tuer, tipp, antworten, korrigieren, geladen } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz'));
  const zielOrtId = gelungen(await tuer.ortAnlegen({ bezeichnung: 'Kiel' })).id;
  await korrigieren(id, { artId: await artNamens(tuer, 'Abfahrt'), zeit: '11:00' });
  await antworten(id, { zielOrtId, kostenId: 'ko-1' });
  const aenderungen = (await geladen(id)).verlauf.flatMap((schritt) => schritt.aenderungen);
  // The newest step comes first. The place is shown by its name, the cost entry only as created,
  // and the changed time brings its origin along.
  expect(aenderungen.map(({ neu }) => neu)).toEqual([
    'Kiel',
    'angelegt',
    'Abfahrt',
    '11:00',
    'von Hand',
  ]);
});

test('an event stays when its kind no longer applies, and a change of kind counts it first', async () => {
  const { tuer, tipp, tage, fahrzeugId } = await unterwegs({ fahrzeugArt: 'motorboot' });
  await tuer.wasserArtenSichern();
  await tipp('Ablegen');
  await tipp('Notiz');
  // Only „Ablegen“ is counted; „Notiz“ also applies to a car.
  expect(await tuer.artWechselVorschau(fahrzeugId, 'auto')).toMatchObject({ ereignisse: 1 });
  gelungen(await tuer.fahrzeugAendern(fahrzeugId, { bezeichnung: 'Kombi' }, 'auto'));
  expect((await tage())[0]?.ereignisse).toMatchObject([{ fremdeArt: true }, { fremdeArt: false }]);
});

test('a form that stood open leaves no half of a position', async () => {
  const { tuer, tipp, geladen, korrigieren } = await unterwegs();
  const { id } = gelungen(await tipp('Notiz', { position: KIEL }));
  const { aktuell } = await geladen(id);
  // The stored event now has no position, while the form below was opened when it had one.
  gelungen(await korrigieren(id, { breite: '', laenge: '', positionWarum: 'falsch' }));
  const formular = { ...aktuell.werte, breite: '54,4', positionWarum: 'genauer' };
  gelungen(await tuer.ereignisAendern(id, formular, aktuell));
  // Only the latitude differs from what the form showed. Laid over the stored values alone it
  // would have no longitude, so 10.14 has to come along with it.
  expect((await geladen(id)).aktuell.werte).toMatchObject({ breite: 54.4, laenge: 10.14 });
});

test.each([['kaputt'], [[null, 7, { breite: 54.32, laenge: 10.14 }]]])(
  'learned names that a file left as %j keep no tap from being entered',
  async (punkte) => {
    const { tuer, tipp } = await unterwegs();
    // Written straight into the storage, past the code that learns names: once no list at all,
    // once a list with null, a number and a point without a name.
    await tuer.speicher.speichern('einstellungen', { id: 'positionsnamen', punkte });
    expect(await tipp('Notiz', { position: KIEL })).toMatchObject({ ok: true, ortName: null });
    // Learning has to work again on top of the damaged record, so that the next tap gets its
    // proposal.
    gelungen(await tipp('Notiz', { position: KIEL, ortName: 'Kiel' }));
    expect(await tipp('Notiz', { position: KIEL })).toMatchObject({ ortName: 'Kiel' });
  },
);
