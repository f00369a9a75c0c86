/*
 * Tests the switching of engines and other consumers together with what hangs on a run: the
 * counter, the line in the logbook and later corrections of the stop. Most tests begin with
 * `bootMitMotor`, whose clock stands at 10:00 on 15 June 2026 and whose engine has a counter at
 * 100 hours. Time passes only when a test moves that clock, so the lengths and readings expected
 * here can be worked out by hand.
 */
import { describe, expect, test, vi } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import { vorhanden } from '../../logbuch/daten/beispiele/logbuch.ts';
import { bootMitMotor } from './beispiele/boot.ts';

/**
 * Without a zone the text is read as local time, so these times match the local ones in notes and
 * messages.
 */
const um = (zeit: string) => new Date(`2026-06-15T${zeit}`).toISOString();
const absage = (allgemein: unknown) => ({ ok: false, fehler: { allgemein } });

test('a stop adds the hours since the counter was read last, and so does its correction', async () => {
  const { tuer, uhr, motor, zaehlerId } = await bootMitMotor();
  // The wished start of 08:00 is ignored because `motorStart` prepares the run without the
  // options. The note below therefore says 10:00.
  await tuer.motorStart(motor, { zeitpunktWennMoeglich: um('08:00') });
  expect(await tuer.motorStart(motor)).toEqual(absage('Dieser Motor läuft schon.'));
  uhr.stellen(um('11:00'));
  // The reading at 11:00 already contains the first hour of the run. The stop at 11:25 thus
  // reports 85 minutes, or 1.42 hours, but adds only the 25 minutes since then: 200.004 + 0.417
  // gives 200.42.
  await tuer.zaehlerStandEintragen(zaehlerId, { wert: '200,004' });
  uhr.stellen(um('11:25'));
  const stopp = gelungen(await tuer.motorStopp(motor));
  expect(stopp).toMatchObject({ stunden: 1.42, stand: 200.42, ohneStartstand: false });
  expect(await tuer.neuesterStand(zaehlerId)).toMatchObject({
    quelle: 'schalter',
    notiz: 'Motorlauf 15.06.2026, 10:00 bis 15.06.2026, 11:25 (1 h 25 min)',
  });
  expect(await tuer.motorStopp(motor)).toEqual(absage('Dieser Motor läuft nicht.'));
  // A stop at 10:45 lies before the reading by hand, so nothing is added and 200.004 is rounded to
  // 200. A stop at 11:15 adds a quarter of an hour and gives 200.25.
  for (const [zeit, stunden, stand] of [
    ['10:45', 0.75, 200],
    ['11:15', 1.25, 200.25],
  ] as const) {
    const korrigiert = await tuer.motorLaufKorrigieren(stopp.id, { datum: '2026-06-15', zeit });
    expect(korrigiert).toMatchObject({ stunden, stand });
  }
});

// `zeitpunkt` is binding: a time before the start, after the present or without a valid form is
// refused. `zeitpunktWennMoeglich` is only a wish: 09:59 lies before the start, so the stop falls
// back to 11:00 and the run lasts the full hour.
test.each([
  [
    { zeitpunkt: um('10:30'), ereignisId: 'ev-1' },
    { ok: true, stunden: 0.5, vomZiel: true },
  ],
  [
    { zeitpunkt: um('09:59') },
    { fehler: { zeit: expect.stringContaining('(Start: 15.06.2026, 10:00)') } },
  ],
  [{ zeitpunkt: um('11:01') }, { fehler: { zeit: 'Die Zeit liegt in der Zukunft.' } }],
  [{ zeitpunkt: 'gleich' }, { fehler: { zeit: 'Die Stoppzeit ist keine gültige Zeit.' } }],
  [{ zeitpunktWennMoeglich: um('10:30') }, { stunden: 0.5, vomEreignis: true }],
  [{ zeitpunktWennMoeglich: um('09:59') }, { stunden: 1, vomEreignis: false }],
])('a run from 10:00, stopped at 11:00 with %j', async (optionen, ergebnis) => {
  const { tuer, uhr, motor } = await bootMitMotor();
  await tuer.motorStart(motor);
  uhr.weiter({ stunden: 1 });
  expect(await tuer.motorStopp(motor, optionen)).toMatchObject(ergebnis);
});

// The first run is taken back to 09:00 and ends at 10:00. An hour later a start at 09:59 would
// overlap it by a minute, so the present, 11:00, is used instead. This goes through
// `verbraucherStart`, as `motorStart` does not pass the wish on.
test('an earlier start is taken unless it reaches into the last run', async () => {
  const { tuer, uhr, motor } = await bootMitMotor();
  const starten = (zeit: string) =>
    tuer.verbraucherStart(motor, { zeitpunktWennMoeglich: um(zeit) });
  expect(await starten('09:00')).toMatchObject({ start: um('09:00'), vomEreignis: true });
  await tuer.verbraucherStopp(motor);
  uhr.weiter({ stunden: 1 });
  expect(await starten('09:59')).toMatchObject({ start: um('11:00'), vomEreignis: false });
});

test('a run that began while the clock was ahead ends without a length, and bars no other', async () => {
  const { tuer, uhr, motor, zaehlerId } = await bootMitMotor();
  // The start is stamped a year ahead, then the clock is put right. The stop therefore lies before
  // the start, and the run counts 0 hours instead of a negative number, leaving the counter at
  // 100.
  uhr.stellen('2027-06-15T08:00:00.000Z');
  await tuer.motorStart(motor);
  uhr.stellen(um('11:00'));
  const stopp = await tuer.motorStopp(motor, { zeitpunkt: um('10:30') });
  expect(stopp).toMatchObject({ ok: true, stunden: 0, stand: 100, startInZukunft: true });
  expect((await tuer.neuesterStand(zaehlerId))?.notiz).toContain('Der Start lag in der Zukunft');
  uhr.weiter({ minuten: 1 });
  await tuer.motorStart(motor);
  uhr.weiter({ stunden: 2 });
  const { id } = gelungen(await tuer.motorStopp(motor));
  // The second run goes from 11:01 to 13:01, so a stop at 12:01 leaves one hour. The start in 2027
  // must not make the first run pass for the latest, or this correction would be refused.
  expect(await tuer.motorLaufKorrigieren(id, { datum: '2026-06-15', zeit: '12:01' })).toMatchObject(
    { stunden: 1 },
  );
});

test('after an exchange the new counter takes the runs, but not the one that is under way', async () => {
  const { tuer, uhr, fahrzeugId, motor } = await bootMitMotor();
  await tuer.motorStart(motor);
  uhr.weiter({ stunden: 1 });
  // Before the old one in the order of names.
  await tuer.zaehlerAnlegen(fahrzeugId, motor, 'stunden', { bezeichnung: 'Austausch' });
  // The open run stays with the counter it began on, even though the new one sorts first: the old
  // one goes from 100 to 101. The next run goes to the new counter, which begins at 0 and shows 2
  // after two hours.
  const [schalter] = await tuer.motorenListe(fahrzeugId);
  expect(schalter?.zaehler?.stand).toMatchObject({ wert: 100 });
  expect(await tuer.motorStopp(motor)).toMatchObject({ stand: 101 });
  expect((await tuer.motorenListe(fahrzeugId))[0]?.laeufe[0]?.korrigierbar).toBe(true);
  await tuer.motorStart(motor);
  uhr.weiter({ stunden: 2 });
  expect(await tuer.motorStopp(motor)).toMatchObject({ stand: 2 });
});

test('switches and answers at the same moment lose no run and make no second counter', async () => {
  const { tuer, fahrzeugId, motor, einbauen } = await bootMitMotor();
  const [zweiter, dritter] = [
    await einbauen('motor', 'Motor 2'),
    await einbauen('motor', 'Motor 3'),
  ];
  const { id } = gelungen(await tuer.motorStart(motor));
  // The double start of `zweiter` must leave one run, and the declined question must not overwrite
  // runs that are being added at the same moment. All of these change the same document of runs.
  await Promise.all([
    tuer.motorStart(zweiter),
    tuer.motorStart(zweiter),
    tuer.motorStoppFrageVerneinen(id, 'ev-1', 'jetzt'),
    tuer.motorStart(dritter),
  ]);
  expect((await tuer.laufDokument()).laeufe).toMatchObject([
    { komponenteId: motor, frage: { stufe: 'jetzt' } },
    { komponenteId: zweiter },
    { komponenteId: dritter },
  ]);
  // One counter for each engine: the second start of `zweiter` must not have made another.
  expect(await tuer.zaehlerListe(fahrzeugId)).toHaveLength(3);
});

test('whatever becomes of a running component, it keeps its switch until it is stopped', async () => {
  const { tuer, fahrzeugId, motor, einbauen } = await bootMitMotor();
  const heizung = await einbauen('heizung', 'Heizung', { verbraucher: 'ja' });
  const klima = await einbauen('klima', 'Klima', { verbraucher: 'ja' });
  // All three run before they are changed: the heating stops being a consumer, the air
  // conditioning is removed and the engine is moved below the heating. None of them could be
  // switched off any more if the list showed only what may be started.
  for (const id of [motor, heizung, klima]) gelungen(await tuer.verbraucherStart(id));
  gelungen(await tuer.komponenteAendern(heizung, { bezeichnung: 'Heizung', verbraucher: 'nein' }));
  gelungen(
    await tuer.komponenteAendern(klima, { bezeichnung: 'Klima', ausgebautAm: '2026-06-15' }),
  );
  gelungen(await tuer.komponenteVerschieben(motor, { parentId: heizung }));
  const namen = async () => (await tuer.verbraucherSchalter(fahrzeugId)).map(({ name }) => name);
  // The moved engine now stands among the consumers, a list that leaves out entries with
  // `istMotor`.
  expect(await namen()).toEqual(['Heizung', 'Klima', 'Motor Backbord']);
  for (const id of [motor, heizung, klima]) gelungen(await tuer.verbraucherStopp(id));
  // With the runs ended, the reason to keep the three switches is gone.
  expect(await namen()).toEqual([]);
  expect(await tuer.verbraucherStart(klima)).toEqual(absage('Dieser Verbraucher ist ausgebaut.'));
});

test('a stop that cannot be written leaves the run open and the counter as it was', async () => {
  const speicher = new VollerSpeicher();
  const { tuer, fahrzeugId, motor } = await bootMitMotor(speicher);
  await tuer.motorStart(motor);
  // The run and the counter are handed to the store in one call, so a failure must leave both as
  // they were. The newest reading is still the one by hand, and the stop can be tried again.
  speicher.voll = true;
  await expect(tuer.motorStopp(motor)).rejects.toThrow();
  speicher.voll = false;
  expect(await tuer.motorenListe(fahrzeugId)).toMatchObject([
    { laeuft: true, zaehler: { stand: { quelle: 'hand' } } },
  ]);
});

test('a run whose counter is gone counts from 0 on a new one', async () => {
  const { tuer, uhr, motor, zaehlerId } = await bootMitMotor();
  await tuer.motorStart(motor);
  // The counter is deleted directly in the store while the run is open. Twenty seconds are 0.0056
  // hours, which round up to 0.01 on the new counter.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'zaehler', id: zaehlerId }]);
  uhr.weiter({ sekunden: 20 });
  expect(await tuer.motorStopp(motor)).toMatchObject({ stand: 0.01, ohneStartstand: true });
});

test('a switch in a trip writes its line, and stays thrown when the line fails', async () => {
  const { tuer, fahrzeugId, motor } = await bootMitMotor();
  const { id: aktivitaetId } = await laufendeReise(tuer, { fahrzeugId });
  const start = gelungen(
    await tuer.motorStart(motor, { aktivitaetId, position: { breite: 54, laenge: 10 } }),
  );
  expect(await tuer.ereignisLaden(start.ereignisId ?? '')).toMatchObject({
    art: { name: 'Ein und Aus' },
    aktuell: { werte: { text: 'Motor Backbord gestartet', breite: 54 } },
  });
  // An `ereignisId` says that an event caused the stop, so no line of its own is written.
  expect(
    gelungen(await tuer.motorStopp(motor, { aktivitaetId, ereignisId: 'ev-1' })).ereignisId,
  ).toBeUndefined();
  // The run is saved before its line. The failed line therefore costs only the `ereignisId` in the
  // result, while the engine stays on.
  vi.spyOn(tuer, 'ereignisSchnell').mockRejectedValue(new Error('voll'));
  expect(gelungen(await tuer.motorStart(motor, { aktivitaetId })).ereignisId).toBeUndefined();
  expect(await tuer.motorenListe(fahrzeugId)).toMatchObject([{ laeuft: true }]);
});

test('a declined proposal is never replaced by a lesser answer for the same event', async () => {
  const { tuer, motor } = await bootMitMotor();
  const { id } = gelungen(await tuer.motorStart(motor));
  const geaendert = [];
  // Repeating an answer changes nothing, `vorschlag` replaces `jetzt`, and a later `jetzt` for the
  // same event is ignored. Event `b` is a different one, so `jetzt` counts again.
  for (const antwort of ['a jetzt', 'a jetzt', 'a vorschlag', 'a jetzt', 'b jetzt']) {
    const [ereignisId = '', stufe = ''] = antwort.split(' ');
    geaendert.push(gelungen(await tuer.motorStoppFrageVerneinen(id, ereignisId, stufe)).geaendert);
  }
  expect(geaendert).toEqual([true, false, true, false, true]);
});

describe('correcting a stop', () => {
  // Makes one finished run between the two times and adds `auf`, which moves its stop to another
  // time, by default on the same day.
  async function gelaufen(start: string, stopp: string) {
    const boot = await bootMitMotor();
    boot.uhr.stellen(um(start));
    await boot.tuer.motorStart(boot.motor);
    boot.uhr.stellen(um(stopp));
    const { id } = gelungen(await boot.tuer.motorStopp(boot.motor));
    const auf = (zeit: string, datum = '2026-06-15') =>
      boot.tuer.motorLaufKorrigieren(id, { datum, zeit });
    return { ...boot, auf };
  }

  test('builds on the reading before the run, however often', async () => {
    const { tuer, zaehlerId, auf } = await gelaufen('13:00', '15:00');
    // Each correction starts again from 100, the reading before the run: 1.5 hours give 101.5,
    // then 1.75 give 101.75. Building on the previous result would count the run twice.
    expect(await auf('14:30')).toMatchObject({ stunden: 1.5, stand: 101.5 });
    expect(await auf('14:45')).toMatchObject({ stunden: 1.75, stand: 101.75 });
    // Corrections add readings and keep the replaced ones, newest first. Each entry in
    // `korrekturen` holds the reading it replaced.
    expect((await tuer.zaehlerLaden(zaehlerId))?.staende.map(({ wert }) => wert)).toEqual([
      101.75, 101.5, 102, 100,
    ]);
    expect((await tuer.laufDokument()).laeufe[0]?.korrekturen).toMatchObject([
      { standAlt: 102 },
      { standAlt: 101.5 },
    ]);
  });

  test('moves its line in the logbook, and no other', async () => {
    const { tuer, uhr, fahrzeugId, motor } = await bootMitMotor();
    const { id: aktivitaetId } = await laufendeReise(tuer, { fahrzeugId });
    uhr.stellen(um('13:00'));
    gelungen(await tuer.motorStart(motor, { aktivitaetId }));
    uhr.stellen(um('15:00'));
    const { id } = gelungen(await tuer.motorStopp(motor, { aktivitaetId }));
    uhr.stellen(um('16:00'));
    // Only the line of the stop moves to 14:30; the line of the start keeps 13:00.
    gelungen(await tuer.motorLaufKorrigieren(id, { datum: '2026-06-15', zeit: '14:30' }));
    const zeilen = (await tuer.logbuchLaden(aktivitaetId))?.abschnitte[0]?.ereignisse;
    expect(zeilen).toMatchObject([
      { text: 'Motor Backbord gestartet', zeit: '13:00' },
      { text: 'Motor Backbord gestoppt', zeit: '14:30', geaendert: true },
    ]);
  });

  test('follows its line in the logbook, by the clock that shows, while it can be corrected', async () => {
    const { tuer, uhr, fahrzeugId, motor } = await bootMitMotor();
    const { id: aktivitaetId } = await laufendeReise(tuer, { fahrzeugId });
    const start = gelungen(await tuer.motorStart(motor, { aktivitaetId }));
    uhr.weiter({ stunden: 2 });
    const stopp = gelungen(await tuer.motorStopp(motor, { aktivitaetId }));
    // Saves the line with its current values and a new time only, as an edit in the logbook would.
    const verschieben = async ({ ereignisId = '' }, zeit: string) => {
      const { werte } = vorhanden(await tuer.ereignisLaden(ereignisId)).aktuell;
      return gelungen(await tuer.ereignisAendern(ereignisId, { ...werte, zeit }));
    };
    const lauf = async () => (await tuer.laufDokument()).laeufe[0];
    uhr.weiter({ stunden: 1 });
    // The other direction: moving the line of the stop moves the run. From 10:00 to 11:30 makes
    // 1.5 hours, so the counter goes back from 102 to 101.5.
    expect(await verschieben(stopp, '11:30')).toMatchObject({
      laufzeit: 'Neuer Zählerstand: 101,5 h.',
    });
    expect(await lauf()).toMatchObject({ stopp: um('11:30'), stunden: 1.5, standNachher: 101.5 });
    // Moving the line of the start does not touch the run, which still begins at 10:00 below.
    expect(await verschieben(start, '09:30')).toMatchObject({
      laufzeit: expect.stringContaining('Die Laufzeit bleibt'),
    });
    // Once a newer run exists, the line can still be moved, but the older run keeps its stop at
    // 11:30.
    gelungen(await tuer.motorStart(motor));
    expect(await verschieben(stopp, '11:45')).toMatchObject({
      laufzeit: expect.stringContaining('Nur der letzte Lauf'),
    });
    expect(await lauf()).toMatchObject({ start: um('10:00'), stopp: um('11:30') });
  });

  test('takes the reading of a doubled hour that belongs to the run', async () => {
    const { tuer, uhr, motor } = await bootMitMotor();
    // 02:30 comes twice that night: at 00:30 and at 01:30 in universal time.
    uhr.stellen('2026-10-25T00:45:00.000Z');
    await tuer.motorStart(motor);
    uhr.stellen('2026-10-25T01:50:00.000Z');
    const { id } = gelungen(await tuer.motorStopp(motor));
    const auf = (zeit: string) => tuer.motorLaufKorrigieren(id, { datum: '2026-10-25', zeit });
    // The run lasts from 00:45 to 01:50 in universal time. The first 02:30 lies before the start,
    // so the second is taken, 45 minutes into the run.
    expect(await auf('02:30')).toMatchObject({ stunden: 0.75 });
    expect(await auf('02:15')).toMatchObject({ stunden: 0.5 });
    // Here both readings, 00:50 and 01:50 in universal time, lie within the run. The later one is
    // taken: 65 minutes, or 1.08 hours.
    expect(await auf('02:50')).toMatchObject({ stunden: 1.08 });
  });

  test('changes nothing for the minute in which a short run began and ended', async () => {
    const { auf } = await gelaufen('14:30:10', '14:30:50');
    // Taken literally, 14:30:00 lies ten seconds before the start. It must count as the unchanged
    // minute, not as a time outside the run.
    expect(await auf('14:30')).toMatchObject({ ok: true, geaendert: false });
  });

  test('is refused outside the run, after the next run and after a reading by hand', async () => {
    const { tuer, motor, zaehlerId, auf } = await gelaufen('13:00', '15:00');
    // One minute before the start, one minute after the stop, and a day that the calendar does not
    // have.
    for (const versuch of [auf('12:59'), auf('15:01'), auf('14:00', '2026-02-30')]) {
      expect(await versuch).toEqual({ ok: false, fehler: { zeit: expect.any(String) } });
    }
    await tuer.zaehlerStandEintragen(zaehlerId, { wert: 102 });
    expect(await auf('14:00')).toEqual(absage(expect.stringContaining('Seit diesem Lauf')));
    // The reading by hand is still there, yet the message now names the newer run, so that reason
    // comes first.
    await tuer.motorStart(motor);
    expect(await auf('14:00')).toEqual(
      absage(expect.stringContaining('Nur der letzte Lauf dieses Motors')),
    );
  });
});
