/*
 * Checks the days of a trip's logbook: how they are prepared, changed, refused, frozen in a check
 * and read back when their records are damaged. Each test builds its own trip with `unterwegs`,
 * planned from 14 to 16 June 2026 unless it says otherwise, with the clock at noon on the 15th.
 * Most refusals are checked by their message, and some also by the absence of any write.
 */
import { expect, test } from 'vitest';
import { anBord } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { unterwegs, vorhanden } from './beispiele/logbuch.ts';

// Taps and preparations start together without waiting for each other, and each of them may find
// that its day does not exist yet.
test('calls at once create each day once, and no entry is lost in a second one', async () => {
  const { tuer, id, tipp, tage } = await unterwegs({ vonZeit: '09:00' });
  await Promise.all([
    tipp('Notiz'),
    tipp('Notiz'),
    tuer.tagesabschnitteVorbereiten(id),
    tuer.tagesabschnitteVorbereiten(id),
  ]);
  // The first day begins at the planned 09:00, the later ones at midnight. Both notes land on the
  // 15th, the day of the clock.
  expect((await tage()).map((tag) => [tag.tagesbeginn, tag.anzahlEreignisse])).toEqual([
    ['2026-06-14T09:00', 0],
    ['2026-06-15T00:00', 2],
    ['2026-06-16T00:00', 0],
  ]);
});

test('a hidden day is not prepared again, but a tap gets a visible one beside it', async () => {
  const { tuer, id, heute } = await unterwegs();
  await tuer.abschnittAendern(await heute(), { datum: '2026-06-15', ausgeblendet: 'ja' });
  // Two, not three: the hidden day still occupies the 15th, so only the 14th and the 16th are
  // created.
  expect(await tuer.tagesabschnitteVorbereiten(id)).toEqual({ ok: true, anzahl: 2 });
  expect(await tuer.heutigerTag(id)).toMatchObject({ neu: true });
});

// From 14 June 2026 to 15 June 2027 there are 367 days with both ends counted, one more than the
// limit.
test('a period of more than a year is not prepared, and still takes entries', async () => {
  const { tuer, id, tipp } = await unterwegs({ bisDatum: '2027-06-15' });
  expect(await tuer.tagesabschnitteVorbereiten(id)).toMatchObject({
    fehler: { allgemein: 'Der Zeitraum ist länger als 366 Tage. Lege die Tage von Hand an.' },
  });
  gelungen(await tipp('Notiz'));
  // `zuLang` takes the place of a count: the many days without a record are not reported as
  // lacking.
  expect(await tuer.logbuchLaden(id)).toMatchObject({ zuLang: true, fehlend: 0 });
});

// The last minute before the plan and the first one after it, so both edges are tested as closely
// as the clock's notation allows.
test.each([
  ['2026-06-13T23:59', 'Die Aktivität beginnt erst am 14.06.2026.'],
  ['2026-06-17T00:00', 'Die Aktivität war bis 16.06.2026.'],
])('at %s the cockpit writes nothing', async (zeit, text) => {
  const { uhr, tipp, tage } = await unterwegs();
  uhr.stellen(zeit);
  expect(await tipp('Notiz')).toMatchObject({
    fehler: { allgemein: expect.stringContaining(text) },
  });
  // The refusal has to come before a day is created, or an empty one would be left behind.
  expect(await tage()).toEqual([]);
});

test('a cancelled activity refuses every write', async () => {
  const { tuer, id, tipp, korrigieren, antworten } = await unterwegs();
  // The event and its day have to be made before the cancellation, as the calls below need their
  // ids.
  const { id: ereignisId, abschnittId } = gelungen(await tipp('Notiz'));
  await tuer.aktivitaetStornieren(id);
  // Taken after the cancellation, which is itself a write. The same count at the end shows that
  // the refused calls stored nothing, not even a prepared day.
  const geschrieben = tuer.speicher.aenderungen;
  const datum = '2026-06-15';
  for (const antwort of await Promise.all([
    tipp('Notiz'),
    tuer.tagesabschnitteVorbereiten(id),
    tuer.abschnittAnlegen(id, { datum }),
    tuer.abschnittAendern(abschnittId, { datum, notiz: 'neu' }),
    tuer.tagesabschlussSpeichern(abschnittId, { abschlussNotiz: 'neu' }),
    tuer.tagesPruefungFesthalten(abschnittId),
    tuer.ereignisAnlegen(abschnittId, {}),
    korrigieren(ereignisId, { text: 'neu' }),
    antworten(ereignisId, { text: 'neu' }),
  ])) {
    expect(antwort).toMatchObject({ fehler: { allgemein: expect.stringContaining('storniert') } });
  }
  expect(tuer.speicher.aenderungen).toBe(geschrieben);
});

// Several rows sit right at a limit: 08:59 is one minute before the beginning, 201 characters are
// one too many, and 30 February is well formed but no date.
test.each([
  [{ datum: '' }, 'datum', 'Bitte das Datum des Tages angeben.'],
  [{ datum: '2026-02-30' }, 'datum', 'Bitte ein gültiges Datum eingeben.'],
  [
    { beginnZeit: '09:00', endeZeit: '08:59' },
    'endeZeit',
    'Die Uhrzeit des Endes liegt vor der des Beginns.',
  ],
  [{ wetterHand: 'x'.repeat(201) }, 'wetterHand', 'Bitte höchstens 200 Zeichen eingeben.'],
  [{ zielOrtId: 'or-fort' }, 'zielOrtId', 'Den Zielort gibt es nicht.'],
])('a day with %j is refused', async (roh, key, meldung) => {
  const { tuer, id } = await unterwegs();
  // `roh` comes last and can replace the date. The exact comparison also shows that 20 June,
  // outside the plan, raises no message of its own.
  expect(await tuer.abschnittAnlegen(id, { datum: '2026-06-20', ...roh })).toEqual({
    ok: false,
    fehler: { [key]: meldung },
  });
});

test('an absent place stays, an empty one is cleared, and the history names it', async () => {
  const { tuer, heute, tage } = await unterwegs();
  const [tagId, datum] = [await heute(), '2026-06-15'];
  const kiel = gelungen(await tuer.ortAnlegen({ bezeichnung: 'Kiel' })).id;
  await tuer.abschnittAendern(tagId, { datum, startOrtId: kiel, wetterHand: 'Sonne' });
  await tuer.tagesabschlussSpeichern(tagId, { zielTatsaechlich: 'Laboe' });
  // Only the date is given, and it is the same. The fields left out count as untouched, so nothing
  // changes.
  expect(await tuer.abschnittAendern(tagId, { datum })).toMatchObject({ geaendert: false });
  await tuer.abschnittAendern(tagId, { datum, startOrtId: '' });
  const letzte = async () => vorhanden((await tage())[0]);
  const { aktuell, verlauf } = await letzte();
  // Clearing the starting place has left alone both the weather and the destination that the day's
  // closing wrote.
  expect(aktuell.werte).toMatchObject({ wetterHand: 'Sonne', zielTatsaechlich: 'Laboe' });
  expect(verlauf[0]?.aenderungen).toMatchObject([{ key: 'startOrtId', alt: 'Kiel', neu: null }]);
  // Removes the place directly from the store. The history looks its name up on reading, so the
  // old value can then only be given as unknown.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'orte', id: kiel }]);
  expect((await letzte()).verlauf[0]?.aenderungen).toMatchObject([{ alt: 'unbekannt' }]);
});

test('each frozen check is kept, and the newest counts', async () => {
  const { tuer, uhr, heute } = await unterwegs();
  const tagId = await heute();
  await tuer.tagesPruefungFesthalten(tagId);
  uhr.weiter({ stunden: 1 });
  const { id } = gelungen(await tuer.tagesPruefungFesthalten(tagId));
  // The later check comes first in the list and is the one shown as `pruefung`. The empty object
  // stands for the earlier one, since the length of the list is compared too.
  expect((await tuer.abschnittLaden(tagId))?.abschnitt).toMatchObject({
    pruefung: { id, stand: { geprueftAm: '2026-06-15T13:00', verantwortlich: { name: 'Anna' } } },
    pruefungen: [{ id }, {}],
  });
});

test('a change of the responsible person is a line of its day, and stays between its neighbours', async () => {
  const { tuer, id, personId, tage } = await unterwegs();
  const ben = await anBord(tuer, id, 'Ben', { rolle: 'stellvertreter' });
  const wechseln = async (zu: string, abZeit: string) =>
    gelungen(await tuer.verantwortungWechseln(id, zu, { abDatum: '2026-06-15', abZeit }));
  await wechseln(ben.personId, '08:00');
  await wechseln(personId, '10:00');
  await tuer.tagesabschnitteVorbereiten(id);
  // Index 1 is 15 June, as the prepared days start with the 14th. Its first line is the change at
  // 08:00 to Ben, which the rest of the test moves about.
  const [zeile] = vorhanden((await tage())[1]).ereignisse;
  expect(zeile).toMatchObject({
    art: 'wechsel',
    text: 'Ben ist ab jetzt verantwortlich (vorher Anna).',
  });
  const aendern = (abDatum: string, abZeit: string, mehr = {}) =>
    tuer.wechselAendern(vorhanden(zeile).id, { abDatum, abZeit, ...mehr });
  // The same minute as the next change is already too late; the change has to lie strictly before
  // it.
  expect(await aendern('2026-06-15', '10:00')).toMatchObject({
    fehler: {
      abDatum: 'Der Wechsel muss vor dem nächsten Wechsel liegen (15.06.2026, 10:00 Uhr).',
    },
  });
  expect(await aendern('2026-06-14', '00:00')).toMatchObject({ ok: false });
  expect(await aendern('2026-06-15', '08:00')).toMatchObject({ geaendert: false });
  // Moves the change to the evening before, so its line leaves the 15th and appears on the 14th.
  gelungen(await aendern('2026-06-14', '20:00', { ausgeblendet: 'ja' }));
  const [gestern, heute] = await tage();
  expect(gestern?.ereignisse).toMatchObject([
    { zeit: '20:00', ausgeblendet: true, geaendert: true },
  ]);
  // Hiding the line does not undo the change: Ben is responsible on the 15th.
  expect(heute?.verantwortlicher?.name).toBe('Ben');
});

// Each row breaks another part of the record. `constructor` is a name that every plain object
// inherits, so a careless lookup in a table of results would find it.
test.each([
  { geprueftAm: null },
  { befaehigung: { ergebnis: 'constructor', personen: [] } },
  { befaehigung: { ergebnis: 'unklar', personen: [{ ergebnis: 'unklar' }] } },
  { ausruestung: 7 },
  { fristen: { liste: [null] } },
])('a frozen check that a file damaged with %j is passed over', async (schaden) => {
  const { tuer, heute, tage } = await unterwegs();
  const { id } = gelungen(await tuer.tagesPruefungFesthalten(await heute()));
  const satz = vorhanden(await tuer.speicher.holen('tagespruefungen', id));
  const stand = Object.assign({ ...satz.stand }, schaden);
  // The damaged copy gets an id of its own and sits beside the intact check. The list must then
  // hold the intact one alone, rather than fail as a whole.
  await tuer.speicher.speichern('tagespruefungen', { ...satz, id: 'tp-kaputt', stand });
  expect(await tage()).toMatchObject([{ pruefungen: [{ id }] }]);
});

test('a day and a change of the one responsible whose records a file has damaged are read', async () => {
  const { tuer, heute, id } = await unterwegs();
  const tagId = await heute();
  const tag = vorhanden(await tuer.speicher.holen('tagesabschnitte', tagId));
  // A number takes the place of the trip's id. `Object.assign` lets the wrong type past the type
  // checker.
  await tuer.speicher.speichern('tagesabschnitte', Object.assign({ ...tag }, { aktivitaetId: 5 }));
  expect(await tuer.etappeLaden(tagId)).toBeNull();
  const [erste] = await tuer.speicher.wo('verantwortung', 'aktivitaetId', id);
  const wechsel = { ...vorhanden(erste), id: 've-kaputt' };
  await tuer.speicher.speichern('verantwortung', Object.assign(wechsel, { ab: {} }));
  const geladen = await Promise.all([wechsel.id, erste?.id ?? ''].map((w) => tuer.wechselLaden(w)));
  // Of the damaged change and the intact one, exactly one comes back, and neither call throws.
  expect(geladen.filter(Boolean)).toHaveLength(1);
});
