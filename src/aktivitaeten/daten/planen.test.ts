/*
 * Takes a planned activity through creating, changing, cancelling, extending and listing, and also
 * starts one without a plan. Each test gets a fresh `tuer` with one trip from 1 to 3 July 2026;
 * the helpers read both variables when they are called, so a test may replace them. Unless a test
 * sets its own clock, today is 15 June 2026, which is why that trip counts as planned.
 */
import { beforeEach, expect, test } from 'vitest';
import { anBord, laufendeReise, type Reise } from '../../anwendung/beispiele/reise.ts';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import type { AktivitaetGeladen } from '../regeln/geladen.ts';

let tuer: Daten;
let reise: Reise;

beforeEach(async () => {
  tuer = neueTuer();
  reise = await laufendeReise(tuer, { vonDatum: '2026-07-01', bisDatum: '2026-07-03' });
});

const laden = async (id = reise.id) => (await tuer.aktivitaetLaden(id)) as AktivitaetGeladen;
const werte = async () => (await laden()).aktuell.werte;
/**
 * A change takes the whole form, so the stored values go in and `roh` names only what differs.
 */
const aendern = async (roh: Rohwerte) =>
  tuer.aktivitaetAendern(reise.id, { ...(await werte()), ...roh });
/**
 * More trips of the same boat and skipper, unless `roh` says otherwise; the tests of overlaps and
 * lendings need the shared vehicle.
 */
const weitere = (roh: Rohwerte) =>
  laufendeReise(tuer, { fahrzeugId: reise.fahrzeugId, verantwortlichId: reise.personId, ...roh });

// No time was given, so responsibility starts at 00:00 of the first day. No change at the helm is
// recorded, so Anna has it with `ab` null.
test('a new activity has its first crew and responsibility, written as one', async () => {
  expect(await laden()).toMatchObject({
    status: 'geplant',
    fahrzeug: { name: 'Seestern', welt: 'wasser' },
    besatzung: [{ person: { name: 'Anna' }, rolleText: 'Skipper' }],
    verantwortung: [{ name: 'Anna', ab: '2026-07-01T00:00' }],
    verantwortlichJetzt: { name: 'Anna' },
    rudergaengerJetzt: { name: 'Anna', ab: null },
  });
  const vorher = tuer.speicher.aenderungen;
  // Vehicle and person exist already, so what is left to write is the activity with its crew and
  // responsibility, and it counts as one change.
  await weitere({});
  expect(tuer.speicher.aenderungen).toBe(vorher + 1);
});

test('an empty device is told what it lacks', async () => {
  expect(await neueTuer().aktivitaetAnlegen({})).toEqual({
    ok: false,
    fehler: {
      bezeichnung:
        'Bitte einen Namen für die Aktivität eingeben, zum Beispiel „Sommertörn Kroatien“.',
      artId: 'Es gibt noch keine Art. Übernimm zuerst die Vorschläge oder lege eine Art an.',
      fahrzeugId: 'Es gibt noch kein Fahrzeug. Lege zuerst ein Fahrzeug an.',
      vonDatum: 'Bitte das Datum angeben, an dem es losgeht.',
      bisDatum: 'Bitte das Datum angeben, an dem es endet.',
      verantwortlichId: 'Es gibt noch keine Person. Lege zuerst die Besatzung an.',
    },
  });
});

// Each row is laid over the trip of 1 to 3 July: 30 June comes before its start, and 31 February
// has the right form but does not exist. The times clash because that row cuts the trip to one
// day, with 10:00 against 09:59.
test.each([
  [{ bisDatum: '2026-06-30' }, { bisDatum: 'Das Ende liegt vor dem Beginn.' }],
  [{ vonDatum: '2026-02-31' }, { vonDatum: 'Bitte ein gültiges Datum eingeben.' }],
  [
    { bisDatum: '2026-07-01', vonZeit: '10:00', bisZeit: '09:59' },
    { bisZeit: 'Die Uhrzeit des Endes liegt vor der des Beginns.' },
  ],
  [{ geplanteStrecke: '-1' }, { geplanteStrecke: 'Die Zahl darf nicht negativ sein.' }],
  [{ fahrzeugId: 'fz-weg' }, { fahrzeugId: 'Bitte eine Möglichkeit aus der Liste wählen.' }],
])('%o is refused', async (roh, fehler) => {
  expect(await aendern(roh)).toEqual({ ok: false, fehler });
});

test('a planned distance is read as the page of the trip shows it', async () => {
  // The dot separates thousands as in German, so this is 1200 and not 1.2.
  await aendern({ geplanteStrecke: '1.200' });
  expect((await laden()).aktuell.werte.geplanteStrecke).toBe(1200);
});

test('stops keep their order, one for each day, and the history names them', async () => {
  const [a, b, c, d] = await Promise.all(
    ['A', 'B', 'C', 'D'].map((bezeichnung) =>
      idVon(tuer.ortAnlegen({ bezeichnung, ortart: 'hafen' })),
    ),
  );
  // 1 to 3 July are three days, so four stops are one too many.
  expect(await aendern({ zwischenzielIds: [a, b, c, d] })).toMatchObject({
    fehler: { zwischenzielIds: expect.stringMatching(/höchstens 3 Zwischenziele .* \(3 Tage\)/) },
  });
  // Five entries pass the limit of three, because the unknown place and the second C drop out
  // before the count: C, A, B remain.
  await aendern({ bezeichnung: 'Neu', startOrtId: c, zwischenzielIds: [c, 'or-weg', a, c, b] });
  const { verlauf, ortGebiete } = await laden();
  expect(ortGebiete.ohneGebiet).toEqual(['C', 'A', 'B']);
  expect(verlauf[0]?.aenderungen).toMatchObject([
    { label: 'Name', neu: 'Neu' },
    { label: 'Start', alt: null, neu: 'C' },
    { label: 'Zwischenziele', alt: null, neu: 'C, A, B' },
  ]);
});

test('an override of the lock holds for its plan only, and unknown values are carried over', async () => {
  // No form knows `fremd`, and each change must carry it over.
  await tuer.aktivitaetNeuerStand(reise.id, (bisher) => ({
    werte: { ...bisher, fremd: 'bleibt', sperreUebergangenAm: 'damals' },
  }));
  expect(await aendern({})).toMatchObject({ geaendert: false });
  await aendern({ notiz: 'Proviant' });
  expect(await werte()).toMatchObject({ fremd: 'bleibt', sperreUebergangenAm: 'damals' });
  // The end is part of the plan, so the override falls; the note before was not.
  await aendern({ bisZeit: '18:00' });
  expect(await werte()).toMatchObject({ fremd: 'bleibt', sperreUebergangenAm: null });
});

test('a stale form keeps what was changed meanwhile, if both go together', async () => {
  const gezeigt = (await tuer.aktivitaetLaden(reise.id))?.aktuell;
  await aendern({ notiz: 'Proviant', vonDatum: '2026-07-03' });
  const speichern = (roh: Rohwerte) =>
    tuer.aktivitaetAendern(reise.id, { ...gezeigt?.werte, ...roh }, gezeigt);
  // The form still has 1 July as start, but the stored start is now 3 July, and an end on 2 July
  // would lie before it. The merged values are checked, not those of the form alone.
  expect(await speichern({ bisDatum: '2026-07-02' })).toMatchObject({ ok: false });
  await speichern({ bezeichnung: 'Neu' });
  expect(await werte()).toMatchObject({ bezeichnung: 'Neu', notiz: 'Proviant', status: 'geplant' });
});

test('a cancelled activity is cancelled once, and changed only after it is restored', async () => {
  expect(await tuer.aktivitaetWiederherstellen(reise.id)).toMatchObject({ ok: false });
  // Both are started before either has finished; the first in line wins and its reason is kept.
  const beide = ['Wetter', 'Motor'].map((grund) => tuer.aktivitaetStornieren(reise.id, grund));
  expect(await Promise.all(beide)).toMatchObject([
    { ok: true },
    { fehler: { allgemein: 'Diese Aktivität ist schon storniert.' } },
  ]);
  expect(await werte()).toMatchObject({ stornoGrund: 'Wetter', stornoAm: tuer.jetzt() });
  expect(await aendern({ notiz: 'x' })).toMatchObject({ ok: false });
  await tuer.aktivitaetWiederherstellen(reise.id);
  expect(await werte()).toMatchObject({ status: 'geplant', stornoGrund: null, stornoAm: null });
});

// On the 3rd the end is already today, so nothing changes and 18:00 stays. On the 4th and 5th the
// end moves to today and its time is emptied.
test.each([
  ['2026-07-03', '2026-07-03', '18:00'],
  ['2026-07-04', '2026-07-04', null],
  ['2026-07-05', '2026-07-05', null],
])('on %s a trip until 3 July that goes on ends on %s', async (heute, bisDatum, bisZeit) => {
  const uhr = new Uhr();
  tuer = neueTuer(undefined, { jetzt: uhr.jetzt });
  reise = await laufendeReise(tuer, { bisDatum: '2026-07-03', bisZeit: '18:00' });
  const verleih = { fahrzeugId: reise.fahrzeugId, email: 'ben@example.org' };
  // The vehicle is lent on just the days after the planned end, and the trip that goes on must
  // still be extended.
  await tuer.rcSchreiben({
    verleihBelegung: [{ ...verleih, ab: '2026-07-04', bis: '2026-07-05' }],
  });
  uhr.stellen(`${heute}T00:10`);
  expect(await tuer.aktivitaetBisHeute(reise.id)).toMatchObject({
    ok: true,
    geaendert: bisZeit === null,
  });
  expect(await werte()).toMatchObject({ bisDatum, bisZeit });
});

test('a lending refuses new days of its vehicle, and nothing else', async () => {
  const verleih = { fahrzeugId: reise.fahrzeugId, email: 'ben@example.org' };
  await tuer.rcSchreiben({
    verleihBelegung: [
      { ...verleih, ab: '2026-06-01', bis: '2026-06-14' },
      { ...verleih, ab: '2026-07-03', bis: '2026-07-05' },
    ],
  });
  const vonDatum =
    'Das Fahrzeug ist vom 03.07.2026 bis 05.07.2026 an ben@example.org verliehen. Ändere den Zeitraum oder beende den Verleih.';
  // The trip already meets the lending on 3 July. Moving its start asks for the days anew and is
  // refused, while the change of vonZeit further down leaves the days alone and passes.
  expect(await aendern({ vonDatum: '2026-07-02' })).toEqual({ ok: false, fehler: { vonDatum } });
  await expect(weitere({ vonDatum: '2026-07-05', bisDatum: '2026-07-06' })).rejects.toThrow(
    vonDatum,
  );
  expect(await aendern({ vonZeit: '09:00' })).toMatchObject({ ok: true });
  // The lending until 14 June is over on 15 June, and a trip from the 10th is accepted.
  await weitere({ vonDatum: '2026-06-10' });
  await tuer.aktivitaetStornieren(reise.id);
  expect(await tuer.aktivitaetWiederherstellen(reise.id)).toMatchObject({ ok: true });
});

test('the list goes by status, the past newest first, and marks overlaps on one vehicle', async () => {
  const neu = (bezeichnung: string, vonDatum: string, bisDatum = vonDatum, mehr = {}) =>
    weitere({ bezeichnung, vonDatum, bisDatum, ...mehr });
  await tuer.aktivitaetStornieren((await neu('Abgesagt', '2026-07-02')).id);
  await neu('April', '2026-04-01');
  await neu('Mai', '2026-05-01');
  const lang = await neu('Lang', '2026-06-01', '2026-07-04');
  await neu('Danach', '2026-07-04');
  await neu('Kombi', '2026-07-02', '2026-07-02', {
    fahrzeugId: await angelegt(tuer, 'auto', 'Kombi'),
  });
  const liste = await tuer.aktivitaetenListe();
  // Lang, 1 June to 4 July, meets Sommertörn and, on its last day, Danach: 2. Sommertörn ends on
  // the 3rd and meets Lang only, as Abgesagt is cancelled and Kombi has another vehicle. Planned
  // trips go by their start: 1, 2 and 4 July.
  expect(
    liste.map((z) => `${z.aktuell.werte.bezeichnung} ${z.status} ${z.konflikte.length}`),
  ).toEqual([
    'Lang laeuft 2',
    'Sommertörn geplant 1',
    'Kombi geplant 0',
    'Danach geplant 1',
    'Mai vorbei 0',
    'April vorbei 0',
    'Abgesagt storniert 0',
  ]);
  expect((await tuer.aktivitaetPruefung(reise.id))?.belegung.konflikte).toEqual([
    { id: lang.id, name: 'Lang', vonDatum: '2026-06-01', bisDatum: '2026-07-04' },
  ]);
});

test('a start without a plan begins now and takes each person along once', async () => {
  const { personId: ben } = await anBord(tuer, reise.id, 'Ben');
  const { personId: cleo } = await anBord(tuer, reise.id, 'Cleo');
  // Each person keeps the highest role given: Anna stays Skipper, Cleo is Stellvertreter and not
  // crew as well, and Ben comes once. The empty id is passed over.
  const id = await idVon(
    tuer.logbuchSofortStarten({
      fahrzeugId: reise.fahrzeugId,
      verantwortlichId: reise.personId,
      stellvertreterIds: [cleo, reise.personId, ''],
      crewIds: [ben, cleo, ben],
    }),
  );
  const { aktuell, status, besatzung } = await laden(id);
  expect(status).toBe('laeuft');
  expect(aktuell.werte).toMatchObject({
    bezeichnung: 'Ausfahrt Seestern 15.06.2026',
    vonZeit: '12:00',
    bisDatum: '2026-06-15',
  });
  expect(besatzung.map((m) => `${m.person.name} ${m.rolleText}`)).toEqual([
    'Anna Skipper',
    'Cleo Stellvertreter',
    'Ben Crew',
  ]);
});

test('a start without a plan needs known persons and a visible kind that fits', async () => {
  // Relies on the list having Ausfahrt first and Rallye second.
  const [ausfahrt, rallye] = (await tuer.aktivitaetsartenListe()).map(({ objekt }) => objekt.id);
  await tuer.aktivitaetsartAendern(ausfahrt ?? '', { bezeichnung: 'Ausfahrt', ausgeblendet: 'ja' });
  const fehler = async (roh: Rohwerte) => {
    const start = { fahrzeugId: reise.fahrzeugId, verantwortlichId: reise.personId, ...roh };
    const ergebnis = await tuer.logbuchSofortStarten(start);
    // An accepted start gives false, which fails each comparison below.
    return !ergebnis.ok && ergebnis.fehler;
  };
  // Without artId the start needs Ausfahrt, so the refusal belongs to no field; a kind that was
  // chosen is refused at artId.
  expect(await fehler({})).toEqual({
    allgemein: expect.stringContaining('ausgeblendet oder fehlt'),
  });
  expect(await fehler({ artId: ausfahrt })).toEqual({
    artId: expect.stringContaining('ausgeblendet'),
  });
  expect(await fehler({ artId: rallye })).toEqual({ artId: expect.stringContaining('gilt nicht') });
  // Only the persons are reported, though Ausfahrt is still hidden.
  expect(await fehler({ verantwortlichId: '', crewIds: ['pe-weg'] })).toEqual({
    verantwortlichId: 'Bitte wählen, wer Skipper ist.',
    crewIds: 'Eine gewählte Person gibt es nicht (mehr).',
  });
  // The one activity is from beforeEach; none of the refused starts has left another behind.
  expect(await tuer.speicher.anzahl('aktivitaeten')).toBe(1);
});
