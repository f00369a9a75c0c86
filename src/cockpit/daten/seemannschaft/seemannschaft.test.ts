/*
 * Exercises steering course, tacking, manoeuvres, sails and modes of travel together, through the
 * same data layer that the cockpit uses. `segeltoern` gives each test a fresh trip with a clock
 * that is moved by hand, so hours of sailing pass at once and sums can be compared exactly. Most
 * tests tap events in order, move the clock between them, and then read the derived state. Several
 * then hide or correct an event, to prove that the state follows the events and is not kept beside
 * them.
 */
import { describe, expect, test } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { artNamens, vorhanden } from '../../../logbuch/daten/beispiele/logbuch.ts';
import * as Segeln from '../../regeln/segeln/index.ts';
import { SEGELBOOT, segeltoern, vorhersage } from './beispiele/segeltoern.ts';

const HIER = { breite: 54, laenge: 10 };
/**
 * A thousandth of a degree of latitude, about 111 m due north of `HIER`. The way made good between
 * the two therefore has a bearing of 0°.
 */
const NOERDLICH = { breite: 54.001, laenge: 10 };
/**
 * Values are text, as a form delivers them. The first leg steers 0°, which is why tests that start
 * tacking expect a steering course of 0 afterwards.
 */
const PLAN = { richtung: 'auf', wiederholt: 'ja', wert: '15', kurs1: '0', kurs2: '90' };

describe('course', () => {
  test('the start is completed once, and never brings an older course back', async () => {
    const { tuer, id } = await segeltoern();
    await tuer.steuerkursSetzen(id, '45', null, 'xyz');
    // The first course has no start position yet. While one call is completing it with `HIER`, the
    // other sets a new course from `NOERDLICH`; the late completion must neither revive 45° nor
    // replace the new start.
    await Promise.all([tuer.steuerkursStart(id, HIER), tuer.steuerkursSetzen(id, 0, NOERDLICH)]);
    await tuer.steuerkursStart(id, HIER);
    expect(await tuer.steuerkursLesen(id)).toMatchObject({
      grad: 0,
      start: NOERDLICH,
      quelle: 'hand',
    });
  });

  test('a course change tells the drift of the old leg and replaces or voids its course', async () => {
    const { tuer, id } = await segeltoern();
    await tuer.steuerkursSetzen(id, 353, HIER);
    // The speed is in metres per second: 2.78 is 5.4 knots. Steering 353° while moving due north
    // gives the 7° of drift to starboard that the text names.
    const lage = { position: NOERDLICH, kurs: 45, geschwindigkeit: 2.78 };
    const eingabe = { grund: ' Hindernis ', notiz: 'Fischernetze', steuerkurs: '360', ...lage };
    expect(gelungen(await tuer.kurswechsel(id, eingabe)).text).toBe(
      'Kurswechsel: Hindernis. Kurs über Grund jetzt 045° (GPS, 5,4 kn). Fischernetze Bisher Steuerkurs 353° (von Hand), Versatz 7° nach Steuerbord. Neuer Steuerkurs 000° (von Hand).',
    );
    expect(await tuer.steuerkursLesen(id)).toMatchObject({ grad: 0, start: NOERDLICH });
    // Neither position nor steering course is given, so the text names no course over ground, and
    // the course of 0° set just before is voided.
    expect(await tuer.kurswechsel(id, { grund: 'geplant' })).toMatchObject({
      text: 'Kurswechsel: geplant. Kurs über Grund: keiner (Fahrzeug steht, kein frischer GPS-Kurs).',
      position: false,
    });
    expect(await tuer.steuerkursLesen(id)).toBeNull();
  });

  test('a refused course change writes nothing and starts no tacking', async () => {
    const { tuer, id, uhr } = await segeltoern();
    const auto = await laufendeReise(tuer, { fahrzeugArt: 'auto' });
    // One refusal for each check: a reason in the wrong case, a note one character over the limit
    // of 500, a course beyond 360°, and a vehicle on land.
    const absagen = [
      await tuer.kurswechsel(id, { grund: 'Geplant' }),
      await tuer.kurswechsel(id, { grund: 'geplant', notiz: 'x'.repeat(501) }),
      await tuer.kurswechsel(id, { grund: 'geplant', steuerkurs: '361' }),
      await tuer.kurswechsel(auto.id, { grund: 'geplant' }),
    ];
    // A day later the trip takes no more entries. The plan itself is valid, so the refusal comes
    // from the course change inside `kreuzenStarten`, which must then not begin to count.
    uhr.weiter({ stunden: 24 });
    absagen.push(await tuer.kreuzenStarten(id, PLAN));
    // A change that went through by mistake would show as true in this list instead of the name of
    // the refused field.
    expect(absagen.map((absage) => absage.ok || Object.keys(absage.fehler).join())).toEqual([
      'grund',
      'notiz',
      'steuerkurs',
      'allgemein',
      'allgemein',
    ]);
    // Read after all refusals together: no event, no steering course and no tacking may have been
    // left behind.
    const geschrieben = [tuer.ereignisStaende(id), tuer.steuerkursLesen(id), tuer.kreuzenLesen(id)];
    expect(await Promise.all(geschrieben)).toEqual([[], null, null]);
  });
});

test('what is steered by ends with an arrival, and goes on where that was the wrong button', async () => {
  const { tuer, id, uhr } = await segeltoern();
  await tuer.ablaufArten(SEGELBOOT, 'wasser');
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  gelungen(await tuer.kreuzenStarten(id, PLAN, { position: HIER }));
  uhr.weiter({ minuten: 10 });
  const anker = gelungen(await tuer.ereignisSchnell(id, 'Anker werfen'));
  const jetzt = async () => [
    (await tuer.kreuzenJetzt(id))?.aktiv,
    (await tuer.steuerkursJetzt(id))?.grad,
  ];
  // Both functions give null after the arrival, and the optional access turns that into undefined.
  expect(await jetzt()).toEqual([undefined, undefined]);
  const { werte } = vorhanden(await tuer.ereignisLaden(anker.id)).aktuell;
  // Hiding the arrival is enough to bring both back, because the stored tacking and course were
  // never changed by it.
  gelungen(await tuer.ereignisAendern(anker.id, { ...werte, ausgeblendet: 'ja' }));
  expect(await jetzt()).toEqual([true, 0]);
  uhr.weiter({ minuten: 10 });
  gelungen(await tuer.ereignisSchnell(id, 'Anlegen'));
  const auslaufen = { grund: 'geplant', position: NOERDLICH };
  // The course of 0° is still stored, but it ended with the arrival, so the first change after
  // leaving harbour must not tell a drift from it.
  expect(gelungen(await tuer.kurswechsel(id, auslaufen)).text).not.toContain('Bisher Steuerkurs');
});

test('a tack by hand leaves the steering course; a stale window undoes neither it nor the end', async () => {
  const { tuer, id, uhr } = await segeltoern();
  // The note is already at its limit, and the text of the plan is put before it. The start has to
  // shorten the two together, not refuse them.
  gelungen(await tuer.kreuzenStarten(id, PLAN, { notiz: 'x'.repeat(500) }));
  const alt = await tuer.kreuzenLesen(id);
  if (!alt?.aktiv) throw new Error('Tacking has not started.');
  uhr.weiter({ minuten: 1 });
  await tuer.kreuzenGedreht(id);
  // `alt` is the state from before the turn, as another window would still hold it. Its `seitMs`
  // is a minute older than the stored one, so it is not written and the second leg stays.
  await tuer.kreuzenFortschreiben(id, alt);
  expect(await tuer.kreuzenLesen(id)).toMatchObject({ schlag: 2, seitMs: alt.seitMs + 60_000 });
  expect((await tuer.steuerkursLesen(id))?.grad).toBe(0);
  // Without repetition there is one turn and then the end: the tap by hand clears the state, and
  // the stale window cannot start it again.
  await tuer.kreuzenStarten(id, { ...PLAN, wiederholt: 'nein' });
  await tuer.kreuzenGedreht(id);
  await tuer.kreuzenFortschreiben(id, alt);
  expect(await tuer.kreuzenLesen(id)).toBeNull();
});

describe('manoeuvres', () => {
  test('writes that overlap all reach the event, the first ending holds, and none is a correction', async () => {
    const { tuer, id, manoever, werteVon } = await segeltoern(async (url) => vorhersage(url));
    const halse = await manoever('Gennaker halsen');
    // Four writes to one event at the same time. The ending passed first wins, so the line below
    // shows the new course 000° and nothing of the nine seconds from the aborted one.
    await Promise.all([
      tuer.manoeverBedingungen(halse, HIER),
      tuer.manoeverBeenden(halse, { status: 'erkannt', kursNach: 0 }),
      tuer.manoeverBeenden(halse, { status: 'abgebrochen', dauerS: 9 }),
      tuer.ereignisAblaufAusfuehren(halse, { segelIds: ['k-1'] }),
    ]);
    expect(await werteVon(halse)).toMatchObject({
      segelIds: ['k-1'],
      wetterWindKn: 14,
      wetterWindAus: 225,
    });
    // The wind comes from the weather just stored on the gybe: 225°, which the line of the logbook
    // writes as SW.
    expect(await tuer.windZuletzt(id)).toBe(225);
    const [zeile] = (await tuer.logbuchLaden(id))?.abschnitte[0]?.ereignisse ?? [];
    // `geaendert` stays false, since measurements that arrive later are part of the entry and not
    // a correction by the user.
    expect(zeile).toMatchObject({
      geaendert: false,
      text: 'Kurs 045° → 000° · Fahrt 4,9 kn → – · Wetterdienst: Wind (wahr) 14 kn aus SW, Böen 22 kn, Welle 1,2 m, Luftdruck 1013 hPa · Skipper: Anna · Rudergänger: Anna',
    });
  });

  test('one entered for an earlier time gets nothing of now, and none gets weather offline', async () => {
    const { tuer, manoever, werteVon } = await segeltoern();
    // Entered for 11:00, which is earlier than the clock of the test. Course, skipper and running
    // state of the present moment would be wrong for it, so only the mark as a manoeuvre is set.
    const wende = await manoever('Wende', undefined, '11:00');
    expect(await tuer.manoeverBedingungen(wende, HIER)).toEqual({ ok: false, offline: true });
    const werte = await werteVon(wende);
    const gemessen = ['manoever', 'kursVor', 'endeStatus', 'skipperName', 'wetterText'];
    expect(gemessen.filter((key) => werte?.[key] !== undefined)).toEqual(['manoever']);
  });

  test('the built-in kinds come once, complete the bare ones and leave the user his own', async () => {
    const { tuer } = await segeltoern();
    await tuer.ereignisartenVorauswahlUebernehmen();
    // The user's own kind differs from the built-in one just by its small letter. It must come
    // through without the effects of the built-in kind.
    await tuer.ereignisartAnlegen({ bezeichnung: 'wende' });
    // Run at the same time, the second call must see what the first has added: 18 new kinds and
    // then 0, not 18 twice.
    const gesichert = await Promise.all([tuer.segelArtenSichern(), tuer.segelArtenSichern()]);
    expect(gesichert.map(({ neu }) => neu)).toEqual([18, 0]);
    const art = async (name: string) =>
      (await tuer.ereignisartenListe()).find(({ aktuell }) => aktuell.werte.bezeichnung === name);
    expect((await art('Segel setzen'))?.aktuell.werte.fragen).toEqual(['segel', 'wind']);
    expect((await art('wende'))?.aktuell.werte.wirkungen ?? []).toEqual([]);
    // A renamed built-in kind still counts as present. Setting up the quick buttons afterwards
    // must not create 'Halse' anew beside 'Schiften'.
    gelungen(
      await tuer.ereignisartAendern((await art('Halse'))?.objekt.id ?? '', {
        bezeichnung: 'Schiften',
      }),
    );
    await tuer.schnellknoepfeFuerFahrzeugart(SEGELBOOT);
    expect(await art('Halse')).toBeUndefined();
  });
});

test('a sail follows its events, also when one is hidden afterwards', async () => {
  const { tuer, uhr, fahrzeugId, einbauen, manoever, werteVon } = await segeltoern();
  const gross = await einbauen('segel', 'Groß');
  // Each step comes an hour after the one before and also names a sail id that the boat does not
  // have. That id has to be dropped, as the check of `segelIds` below shows.
  const nach = async (name: string, reffstufe?: string) => {
    uhr.weiter({ stunden: 1 });
    const id = await manoever(name, { segelIds: ['fremd', gross], reffstufe });
    return { id, ...(await tuer.segelStand(fahrzeugId))[gross] };
  };
  // Shaking out to the second reef leaves the sail reefed; only 'ganz offen' makes it fully set
  // and clears the reef.
  expect(await nach('Ausreffen', '2. Reff')).toMatchObject({
    zustand: 'gerefft',
    reffstufe: '2. Reff',
  });
  expect(await nach('Ausreffen', 'ganz offen')).toMatchObject({
    zustand: 'gesetzt',
    reffstufe: null,
  });
  const bergen = await nach('Segel bergen');
  // Up since the first step and struck two steps later, so two hours.
  expect(bergen).toMatchObject({ zustand: 'geborgen', stunden: 2 });
  const werte = await werteVon(bergen.id);
  expect(werte).toMatchObject({ segelIds: [gross], segelNamen: 'Groß' });
  // With the striking hidden, the event before it decides again, and that one left the sail fully
  // set.
  gelungen(await tuer.ereignisAendern(bergen.id, { ...werte, ausgeblendet: 'ja' }));
  expect((await tuer.segelStand(fahrzeugId))[gross]?.zustand).toBe('gesetzt');
});

describe('sails that nobody has named', () => {
  /** The sails and the mode of travel, as the cockpit shows them, and the hours of the first sail. */
  async function amWind(...segel: string[]) {
    const toern = await segeltoern();
    const { tuer, id, fahrzeugId, einbauen } = toern;
    const ids: string[] = [];
    for (const name of segel) {
      // A second passes before each sail is fitted, so that no two are fitted at the same moment.
      toern.uhr.weiter({ sekunden: 1 });
      ids.push(await einbauen('segel', name));
    }
    const stand = async () => {
      const liste = await tuer.segelListe(fahrzeugId);
      const lage = await tuer.segelLage(fahrzeugId, ids);
      const hier = (await tuer.fahrtarten(id))?.laufend ?? null;
      // These are the hours of the first sail only, and they grow when it comes down: a sail that
      // is still up adds nothing yet.
      const stunden = (await tuer.segelStand(fahrzeugId))[ids[0] ?? '']?.stunden ?? 0;
      return [Segeln.lageText(liste, lage), hier, stunden];
    };
    return { ...toern, ids, stand };
  }

  test('are all struck at once, also by an entry that is made afterwards', async () => {
    const { tuer, id, uhr, ids, manoever, stand } = await amWind('Groß', 'Fock');
    // The second way gives the time of day explicitly, cut from the local time after the date.
    // Both ways must strike both sails, so two rounds of two hours make 4, and the hour after each
    // striking does not count.
    for (const bergen of [
      () => manoever('Segel bergen'),
      () => tuer.ereignisSchnell(id, 'Segel bergen', { zeit: tuer.jetztLokal().slice(11) }),
    ]) {
      await manoever('Segel setzen', { segelIds: ids });
      uhr.weiter({ stunden: 2 });
      await bergen();
      uhr.weiter({ stunden: 1 });
    }
    expect(await stand()).toEqual(['Groß geborgen, Fock geborgen', null, 4]);
  });

  test('the only one is meant, and stays it when another comes', async () => {
    const { uhr, einbauen, manoever, stand } = await amWind('Groß');
    await manoever('Segel setzen');
    uhr.weiter({ stunden: 2 });
    await einbauen('segel', 'Fock');
    // The sail was set when it was the only one, so it stays the one that is meant after the Fock
    // is fitted. Its two hours show as 0 until it is struck.
    expect(await stand()).toEqual(['Groß gesetzt, Fock geborgen', 'segeln', 0]);
    await manoever('Segel bergen');
    expect(await stand()).toEqual(['Groß geborgen, Fock geborgen', null, 2]);
  });

  test('of several none is meant, though the boat is under sail', async () => {
    const { uhr, ids, manoever, stand } = await amWind('Groß', 'Fock');
    await manoever('Segel setzen');
    // With two sails fitted, an entry without a name cannot be tied to either. The boat sails all
    // the same, which the text tells as one unnamed sail.
    const unbekannt = 'Groß geborgen, Fock geborgen, ein nicht genanntes gesetzt';
    expect(await stand()).toEqual([unbekannt, 'segeln', 0]);
    uhr.weiter({ minuten: 1 });
    // Naming the Groß when striking uses up the unnamed sail. It gets no hours, as nobody has said
    // that it was the one that was up.
    await manoever('Segel bergen', { segelIds: ids.slice(0, 1) });
    expect(await stand()).toEqual(['Groß geborgen, Fock geborgen', null, 0]);
  });

  test('one of them stays up when another is struck that was set by its name', async () => {
    const { uhr, ids, manoever, stand } = await amWind('Groß', 'Fock');
    const [gross, fock] = [ids.slice(0, 1), ids.slice(1)];
    await manoever('Segel setzen');
    await manoever('Segel setzen', { segelIds: gross });
    uhr.weiter({ stunden: 1 });
    // The Groß was set by name, so striking it closes its own hour and leaves the unnamed sail up.
    // Striking the Fock then takes that last one down.
    await manoever('Segel bergen', { segelIds: gross });
    const eines = 'Groß geborgen, Fock geborgen, ein nicht genanntes gesetzt';
    expect(await stand()).toEqual([eines, 'segeln', 1]);
    await manoever('Segel bergen', { segelIds: fock });
    expect(await stand()).toEqual(['Groß geborgen, Fock geborgen', null, 1]);
  });

  test.each([
    ['Reffen', '1. Reff'],
    ['Ausreffen', 'ganz offen'],
    ['Ausreffen', ''],
  ])('one of them has its name with „%s“, and is struck by it', async (name, reffstufe) => {
    const { uhr, ids, manoever, stand } = await amWind('Groß', 'Fock');
    const gross = { segelIds: ids.slice(0, 1) };
    await manoever('Segel setzen');
    uhr.weiter({ stunden: 1 });
    // Reefing by name tells which sail the unnamed one was. Its hours begin here, so the first
    // hour is not counted and the result is 1, not 2. The empty answer has to work in the same
    // way.
    await manoever(name, { ...gross, reffstufe });
    uhr.weiter({ stunden: 1 });
    expect((await stand())[1]).toBe('segeln');
    await manoever('Segel bergen', gross);
    expect(await stand()).toEqual(['Groß geborgen, Fock geborgen', null, 1]);
  });

  test.each([
    ['Segel setzen', 'Reffen', 'Segel bergen'],
    ['Gennaker/Spinnaker setzen', 'Gennaker halsen', 'Gennaker/Spinnaker bergen'],
  ])('after „%s“ by its name, „%s“ without one sets no other', async (setzen, dann, bergen) => {
    const { uhr, ids, manoever, stand } = await amWind('Gennaker', 'Spinnaker');
    const eines = { segelIds: ids.slice(0, 1) };
    // The middle step names no sail and must not raise the second one. The first is set at hour 0
    // and struck at hour 2, which gives the 2 below.
    for (const [name, antworten] of [[setzen, eines], [dann], [bergen, eines]] as const) {
      await manoever(name, antworten);
      uhr.weiter({ stunden: 1 });
    }
    expect(await stand()).toEqual(['Gennaker geborgen, Spinnaker geborgen', null, 2]);
  });

  test('a corrected button leaves no sail that only the wrong one has meant', async () => {
    const { tuer, manoever, werteVon } = await amWind('Groß', 'Fock', 'Gennaker');
    // Only one of the three sails suits this button, so the entry is tied to the Gennaker without
    // a question.
    const verwechselt = await manoever('Gennaker/Spinnaker setzen');
    expect(await werteVon(verwechselt)).toMatchObject({ segelNamen: 'Gennaker' });
    const korrigiert = async (name: string) => {
      const werte = { ...(await werteVon(verwechselt)), artId: await artNamens(tuer, name) };
      gelungen(await tuer.ereignisAendern(verwechselt, werte));
      return (await werteVon(verwechselt))?.['segelNamen'];
    };
    // With the other button all three sails are possible, and a tack concerns none, so the name
    // has to go. It returns once the kind points to the Gennaker alone again.
    expect([await korrigiert('Segel setzen'), await korrigiert('Wende')]).toEqual([null, null]);
    expect(await korrigiert('Gennaker/Spinnaker bergen')).toBe('Gennaker');
  });

  test('a corrected button does to them what the right one does', async () => {
    const { tuer, uhr, manoever, werteVon, stand } = await amWind('Groß');
    const verwechselt = await manoever('Reffen', { reffstufe: '1. Reff' });
    uhr.weiter({ stunden: 2 });
    const korrigiert = async (name: string) => {
      const werte = { ...(await werteVon(verwechselt)), artId: await artNamens(tuer, name) };
      gelungen(await tuer.ereignisAendern(verwechselt, werte));
      return stand();
    };
    // Each correction replays the events with the new kind. Struck without ever being set gives no
    // hours, set gives a sail that is still up, and a tack leaves the sail as it was before, which
    // is down.
    expect(await korrigiert('Segel bergen')).toEqual(['Groß geborgen', null, 0]);
    expect(await korrigiert('Segel setzen')).toEqual(['Groß gesetzt', 'segeln', 0]);
    expect(await korrigiert('Wende')).toEqual(['Groß geborgen', null, 0]);
  });
});

// Both ways of losing a sail are tried: the first row changes the date on the component, null
// stands for hiding it.
test.each([
  ['taken out', { ausgebautAm: '2026-06-15' }],
  ['hidden', null],
])('a sail that is %s while it is up is up no longer', async (_, ausbau) => {
  const { tuer, id, uhr, fahrzeugId, einbauen, manoever } = await segeltoern();
  const gross = await einbauen('segel', 'Groß');
  await manoever('Segel setzen');
  uhr.weiter({ stunden: 2 });
  const { aktuell } = vorhanden(await tuer.komponenteLaden(gross));
  if (ausbau) gelungen(await tuer.komponenteAendern(gross, { ...aktuell.werte, ...ausbau }));
  else gelungen(await tuer.komponenteAusblenden(gross, true));
  uhr.weiter({ stunden: 3 });
  // Five hours have passed since it was set, but the sail counts only up to the moment it was
  // taken away, so trip and sail both show 2.
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null, summen: { segelStunden: 2 } });
  expect(await tuer.segelStand(fahrzeugId)).toMatchObject({
    [gross]: { zustand: 'geborgen', stunden: 2 },
  });
});

test.each([
  ['planned by the hour', { vonZeit: '12:00', bisZeit: '15:00' }, { vonZeit: '17:00' }],
  ['without a planned hour', {}, {}],
])('two trips one after the other, %s, keep their hours apart', async (_, mittags, abends) => {
  const { tuer, uhr, fahrzeugId, personId, einbauen } = await segeltoern();
  const motor = await einbauen('motor', 'Diesel');
  await tuer.segelArtenSichern();
  await tuer.wasserArtenSichern();
  const stunden = async (id: string) => {
    const { summen } = vorhanden(await tuer.fahrtarten(id));
    return [summen.segelStunden, summen.motorStunden];
  };
  const boot = { fahrzeugId, verantwortlichId: personId };
  const reisen: string[] = [];
  for (const [plan, segeln] of [
    [mittags, 2],
    [abends, 3],
  ] as const) {
    const { id: aktivitaetId } = await laufendeReise(tuer, { ...boot, ...plan });
    reisen.push(aktivitaetId);
    // On the second round the first trip already has hours on the same boat. The new trip must
    // still begin at zero.
    expect(await stunden(aktivitaetId)).toEqual([0, 0]);
    gelungen(await tuer.motorStart(motor, { aktivitaetId }));
    gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Ablegen'));
    uhr.weiter({ minuten: 30 });
    gelungen(await tuer.motorStopp(motor, { aktivitaetId }));
    gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Segel setzen'));
    uhr.weiter({ stunden: segeln });
    gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Segel bergen'));
    gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Anlegen'));
    // The gap in harbour belongs to neither trip. If it leaked into one, the sums below would be
    // more than 2 and 3 hours under sail.
    uhr.weiter({ stunden: 2 });
  }
  expect(await Promise.all(reisen.map(stunden))).toEqual([
    [2, 0.5],
    [3, 0.5],
  ]);
});

test('a race within the week tells of the days that both share', async () => {
  const { tuer, id, uhr, fahrzeugId, personId, manoever } = await segeltoern();
  await tuer.wasserArtenSichern();
  const { werte } = (await tuer.aktivitaetLaden(id))?.aktuell ?? {};
  // The longer trip now covers the day of the race and further days, so that the departure
  // tomorrow still falls within it.
  gelungen(await tuer.aktivitaetAendern(id, { ...werte, bisDatum: '2026-06-18' }));
  const regatta = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId });
  gelungen(await tuer.ereignisSchnell(regatta.id, 'Ablegen'));
  // The sail is set in the logbook of the week, while departure, arrival and GPS way belong to the
  // race. Each trip gets the full sum only by reading the other.
  await manoever('Segel setzen');
  const beginnS = Date.parse(uhr.jetzt()) / 1000;
  // A sixtieth of a degree of latitude is one nautical mile. Three points five minutes apart make
  // two miles, the `sm` expected below.
  const punkte = [0, 1, 2].map((i) => [54 + i / 60, 10, beginnS + i * 300, 0] as const);
  await tuer.gpsWegSpeichern(regatta.id, { punkte, verworfen: 0 });
  uhr.weiter({ stunden: 3 });
  gelungen(await tuer.ereignisSchnell(regatta.id, 'Anlegen'));
  uhr.weiter({ stunden: 15 });
  const summen = { segelStunden: 3, segeln: { sm: 2 } };
  // Eighteen hours have passed, and the sail was never struck. The arrival in the other logbook
  // ends the mode after 3 hours for both trips.
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null, summen });
  expect(await tuer.fahrtarten(regatta.id)).toMatchObject({ summen });
  // The new departure is enough for 'segeln' to run again, since the sail is still up according to
  // the events.
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: 'segeln' });
});

test('a race without a planned hour begins where its own cockpit begins to record', async () => {
  const { tuer, id, uhr, fahrzeugId, personId, manoever } = await segeltoern();
  await tuer.wasserArtenSichern();
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  await manoever('Segel setzen');
  const regatta = await laufendeReise(tuer, { fahrzeugId, verantwortlichId: personId });
  uhr.weiter({ stunden: 2 });
  // Two hours under sail belong to the longer trip alone: the race has no event and no GPS point
  // of its own yet, so nothing shows that it has begun.
  expect(await tuer.fahrtarten(regatta.id)).toMatchObject({ summen: { segelStunden: 0 } });
  // A single point at the present moment marks the beginning. The hour that follows is the first
  // that the race counts.
  const punkte = [[54, 10, Date.parse(uhr.jetzt()) / 1000, 0] as const];
  await tuer.gpsWegSpeichern(regatta.id, { punkte, verworfen: 0 });
  uhr.weiter({ stunden: 1 });
  const bisher = { laufend: 'segeln', summen: { segelStunden: 1 } };
  expect(await tuer.fahrtarten(regatta.id)).toMatchObject(bisher);
  gelungen(await tuer.ereignisSchnell(regatta.id, 'Anlegen'));
  uhr.weiter({ stunden: 1 });
  expect(await tuer.fahrtarten(regatta.id)).toMatchObject({ ...bisher, laufend: null });
  // The race keeps its 1 hour, while the longer trip counts all 3 up to the arrival that was
  // entered in the race.
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null, summen: { segelStunden: 3 } });
});

test('who comes home after midnight has sailed until then', async () => {
  const { tuer, id, uhr } = await segeltoern();
  await tuer.segelArtenSichern();
  await tuer.wasserArtenSichern();
  uhr.weiter({ stunden: 10 });
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  gelungen(await tuer.ereignisSchnell(id, 'Segel setzen'));
  // The section of the day of departure is taken before the clock moves on, because the arrival is
  // added to it later with the date of the next day.
  const [tag] = await tuer.abschnittStaende(id);
  uhr.weiter({ stunden: 3 });
  const [datum, zeit] = tuer.jetztLokal().split('T');
  const anlegen = { artId: await artNamens(tuer, 'Anlegen'), datum, zeit };
  gelungen(await tuer.ereignisAnlegen(tag?.objekt.id ?? '', anlegen, { nachtragen: true }));
  uhr.weiter({ stunden: 9 });
  // Nine more hours have passed since the arrival, and none of them counts: 3 hours lie between
  // setting the sail and coming home.
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null, summen: { segelStunden: 3 } });
});

test('the modes of travel come from engine, sails and harbour, and only for a sailing boat', async () => {
  const { tuer, id, uhr, einbauen, manoever } = await segeltoern();
  const motor = await einbauen('motor', 'Diesel');
  await tuer.wasserArtenSichern();
  gelungen(await tuer.ereignisSchnell(id, 'Ablegen'));
  // An hour follows each step: engine alone, engine and sail together, sail alone. The shared hour
  // counts for both, which makes 2 hours each out of 3.
  for (const schritt of [
    () => tuer.motorStart(motor),
    () => manoever('Segel setzen'),
    () => tuer.motorStopp(motor),
  ]) {
    await schritt();
    uhr.weiter({ stunden: 1 });
  }
  const summen = { motorStunden: 2, segelStunden: 2 };
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: 'segeln', summen });
  gelungen(await tuer.ereignisSchnell(id, 'Anlegen'));
  uhr.weiter({ stunden: 1 });
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null, summen });
  // An empty span and an unknown mode are both refused. The last line uses the example trip
  // without a sailing boat, for which there are no modes at all.
  expect((await tuer.fahrtartAendern(id, 5, 5, 'motor')).ok).toBe(false);
  expect((await tuer.fahrtartAendern(id, 5, 6, 'rudern')).ok).toBe(false);
  expect(await tuer.fahrtarten((await laufendeReise(tuer)).id)).toBeNull();
});

test('a mode runs from the tap that begins it, before it makes a section', async () => {
  const { tuer, id, uhr, manoever } = await segeltoern();
  uhr.weiter({ sekunden: 20 });
  await manoever('Segel setzen');
  // No time has passed since the tap, so there is no section to list, yet the running mode is
  // already known.
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: 'segeln', abschnitte: [] });
  uhr.weiter({ stunden: 12 });
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: null });
});

test('damaged tacking and damaged changes of mode from a file are left out', async () => {
  const { tuer, id, uhr, manoever } = await segeltoern();
  const gelesen = async (stand: unknown) => {
    // Written straight into the store, past the checks, as damaged data would arrive. The id has
    // to match the one that `kreuzenLesen` builds.
    await tuer.speicher.speichern('einstellungen', { id: `kreuzen-${id}`, stand });
    return tuer.kreuzenLesen(id);
  };
  expect([await gelesen('x'), await gelesen({ aktiv: true })]).toEqual([null, null]);
  // Damage costs as little as possible: without a usable start time the plan survives but does not
  // run. With a good start time, a bad distance falls back to 0 and the leg to 1.
  expect(await gelesen({ ...PLAN, aktiv: true, seitMs: 'x' })).toMatchObject({ aktiv: false });
  expect(await gelesen({ ...PLAN, aktiv: true, seitMs: 5, sm: 'x' })).toMatchObject({
    sm: 0,
    schlag: 1,
  });

  await manoever('Segel setzen');
  uhr.weiter({ stunden: 1 });
  await tuer.speicher.speichern('einstellungen', {
    id: `fahrtart-${id}`,
    liste: [null, { von: 'x' }],
  });
  expect(await tuer.fahrtarten(id)).toMatchObject({ laufend: 'segeln' });
  // The damaged list must not block later changes either, as `fahrtartAendern` reads the same list
  // before it writes.
  gelungen(await tuer.fahrtartAendern(id, 1, 2, 'motor'));
});
