/*
 * Runs the deadline methods through the whole data object and checks when a deadline falls due as
 * readings, completions and counters change. All tests but the one built on `bootMitMotor` start
 * from `auto`, which supplies a car, an odometer and a clock that is moved by hand. Many move the
 * clock between two writes, since the order of entries in time bears on which counter and which
 * start apply. The expected numbers follow one pattern: the reading at the last completion plus
 * the interval gives `faelligBei`, and that minus the present reading gives `rest`.
 */
import { expect, test } from 'vitest';
import {
  angelegt,
  gelungen,
  idVon,
  neueTuer,
  VollerSpeicher,
} from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import { TEXT_ERST_NUTZUNG, TEXT_VOM_BESITZER } from '../../freigaben/regeln/leihe.ts';
import { bootMitMotor } from '../../zaehler/daten/beispiele/boot.ts';
import { type Durchfuehrung, istErledigung } from '../regeln/frist/frist.ts';
import { laufendesTeil, zaehlerangebot } from '../regeln/frist/zaehler.ts';

/** A car on 15.06.2026 whose counter stands at 120.000 km. */
async function auto() {
  const uhr = new Uhr();
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher, { jetzt: uhr.jetzt });
  const fz = await angelegt(tuer, 'auto', 'Kombi');
  // Without `wert` the counter is created but has no reading, a state that several tests depend
  // on.
  const zaehler = async (bezeichnung: string, wert?: number, fahrzeugId = fz) => {
    const id = await idVon(tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung }));
    if (wert !== undefined) await idVon(tuer.zaehlerStandEintragen(id, { wert }));
    return id;
  };
  const zaehlerId = await zaehler('Tacho', 120_000);
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerId, zaehlerWert: 15_000 };
  // By default this creates an oil change every 15,000 km on the odometer, and `mehr` overrides
  // single fields.
  const frist = (mehr = {}) => idVon(tuer.fristAnlegen(fz, null, { ...oel, ...mehr }));
  const status = async (id: string) => (await tuer.fristLaden(id))?.status;
  return { uhr, speicher, tuer, fz, zaehler, zaehlerId, oel, frist, status };
}

test('a new deadline counts from today and the present reading, unless it is told otherwise', async () => {
  const { frist, status } = await auto();
  expect((await status(await frist()))?.letzte).toMatchObject({
    datum: '2026-06-15',
    zaehlerstand: 120_000,
    art: 'ausgangswert',
  });
  // Empty strings take the counter and its limit away. The reading of 5 then has nothing to refer
  // to, so null is expected in the stored start.
  const ohneZaehler = {
    zaehlerId: '',
    zaehlerWert: '',
    kalenderWert: 1,
    zuletztAm: '2026-01-01',
    zuletztStand: 5,
  };
  expect((await status(await frist(ohneZaehler)))?.letzte).toMatchObject({
    datum: '2026-01-01',
    zaehlerstand: null,
  });
});

test('a start that cannot be computed from is refused, and nothing is written', async () => {
  const { tuer, fz, oel, zaehler } = await auto();
  const fremder = await zaehler('Log', 1, await angelegt(tuer, 'motorboot', 'Möwe'));
  // Each case spoils one thing: a date of tomorrow, a past date without its reading, a counter
  // that has no reading to start from, a start 1 km above the present 120,000, and a counter of
  // another vehicle.
  for (const [roh, key, text] of [
    [{ zuletztAm: '2026-06-16' }, 'zuletztAm', 'Zukunft'],
    [{ zuletztAm: '2026-06-01' }, 'zuletztStand', 'Bitte den Zählerstand angeben'],
    [{ zaehlerId: await zaehler('Leer') }, 'zuletztStand', 'Bitte den Zählerstand angeben'],
    [{ zuletztStand: 120_001 }, 'zuletztStand', '(120.000 km)'],
    [{ zaehlerId: fremder }, 'zaehlerId', 'gehört nicht zu diesem Fahrzeug'],
  ] as const) {
    expect(await tuer.fristAnlegen(fz, null, { ...oel, ...roh })).toEqual({
      ok: false,
      fehler: { [key]: expect.stringContaining(text) },
    });
  }
  expect(await tuer.speicher.alle('fristen')).toEqual([]);
});

test('the latest date counts, not the latest entry, and no reading may fall below its one', async () => {
  const { tuer, frist, status } = await auto();
  const id = await frist({ zuletztAm: '2026-06-01', zuletztStand: 119_000 });
  const erledigt = (datum: string, zaehlerstand?: number) =>
    tuer.durchfuehrungAnlegen(id, { datum, zaehlerstand });
  // For a day other than today the present reading is no answer, so the reading must be given.
  expect(await erledigt('2026-06-14')).toMatchObject({
    fehler: { zaehlerstand: expect.stringContaining('Bitte') },
  });
  // The date lies before the start, but 118,000 is below the 119,000 of the start and is refused
  // all the same.
  expect(await erledigt('2026-05-01', 118_000)).toMatchObject({
    fehler: { zaehlerstand: expect.stringContaining('(119.000 km)') },
  });
  // 119,500 is accepted, yet the start of 1 June is later than 1 May. The deadline therefore still
  // counts from 119,000 and is due at 134,000.
  await idVon(erledigt('2026-05-01', 119_500));
  expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 134_000 });
  // An empty date means today, and the reading is then taken from the counter: 120,000 + 15,000 =
  // 135,000.
  await idVon(erledigt(''));
  expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 135_000 });
  // None of the completions was above the present reading, so the counter keeps its single entry.
  expect(await tuer.speicher.alle('zaehlerstaende')).toHaveLength(1);
});

test('a higher reading goes into the counter: with its completion or not at all, and in its turn', async () => {
  const { tuer, speicher, frist, zaehlerId } = await auto();
  const id = await frist();
  // The full storage makes the write fail. The numbering and the count of completions below show
  // that neither half of it was kept.
  speicher.voll = true;
  await expect(tuer.durchfuehrungAnlegen(id, { zaehlerstand: 120_100 })).rejects.toThrow();
  speicher.voll = false;
  const zweite = await frist({ bezeichnung: 'Filter' });
  // Both calls start without waiting for each other. Their readings must still get the numbers 2
  // and 3, not the same one.
  await Promise.all([
    tuer.durchfuehrungAnlegen(id, { zaehlerstand: 120_100 }),
    tuer.durchfuehrungAnlegen(zweite, { zaehlerstand: 120_200 }),
  ]);
  expect(
    (await tuer.zaehlerLaden(zaehlerId))?.staende.map(({ nr, wert, notiz }) => [nr, wert, notiz]),
  ).toEqual([
    [3, 120_200, 'Bei Erledigung: Filter'],
    [2, 120_100, 'Bei Erledigung: Öl'],
    [1, 120_000, null],
  ]);
  // The starting value and the one completion that succeeded.
  expect((await tuer.fristLaden(id))?.durchfuehrungen).toHaveLength(2);
});

// The columns are the reading typed for yesterday and the counter's reading expected afterwards.
// 110 + 5 = 115 and 103 + 5 = 108, but 99 + 5 = 104 would pull the counter back, so it stays at
// 105.
test.each([
  [110, 115],
  [103, 108],
  [99, 105],
])(
  'a reading of %d h with the completion of yesterday: five hours have run since',
  async (wert, stand) => {
    const { tuer, uhr, fahrzeugId, motor, zaehlerId } = await bootMitMotor();
    const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerId, zaehlerWert: 50 };
    const ausgang = { zuletztAm: '2026-06-01', zuletztStand: 90 };
    const id = await idVon(tuer.fristAnlegen(fahrzeugId, motor, { ...oel, ...ausgang }));
    uhr.stellen('2026-06-17T10:00');
    await idVon(tuer.motorStart(motor));
    uhr.weiter({ stunden: 5 });
    await idVon(tuer.motorStopp(motor));
    // The completion is dated the day before the engine ran, so the five hours come on top of the
    // typed reading.
    await idVon(tuer.durchfuehrungAnlegen(id, { zaehlerstand: wert, datum: '2026-06-16' }));
    expect((await tuer.zaehlerLaden(zaehlerId))?.stand?.wert).toBe(stand);
  },
);

test('a deadline moved to another counter does not count from the reading of the old one', async () => {
  const { uhr, tuer, fz, oel, frist, status, zaehler } = await auto();
  const id = await frist();
  const neuer = await zaehler('Neuer Tacho', 500);
  // The minutes on either side set the move apart in time from the completions before and after
  // it.
  const umziehen = async (zaehlerId: string) => {
    uhr.weiter({ minuten: 1 });
    await idVon(tuer.fristAendern(id, { ...oel, zaehlerId }));
    uhr.weiter({ minuten: 1 });
  };
  await idVon(tuer.durchfuehrungAnlegen(id, {}));
  await umziehen(neuer);
  // The completion was read as 120,000 on the old odometer. Against a counter at 500 that number
  // means nothing, so the state is unknown rather than far from due.
  const fehlt = { status: 'unbekannt', grund: 'Der Zählerstand bei der letzten Erledigung fehlt.' };
  expect((await status(id))?.zaehler).toEqual(fehlt);
  expect((await tuer.fristenListe(fz))[0]?.status).toMatchObject({
    zaehler: fehlt,
    letzte: { zaehlerstand: null },
  });
  expect((await tuer.fristenUebersicht())[fz]?.unbekannt).toBe(1);
  expect((await tuer.fristLaden(id))?.verlauf[0]?.aenderungen).toMatchObject([
    { alt: 'Tacho (Fahrzeug)', neu: 'Neuer Tacho (Fahrzeug)' },
  ]);

  // Back on its first counter the deadline can use the 120,000 again. The reading was set aside,
  // not deleted.
  await umziehen(oel.zaehlerId);
  expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 135_000 });
  await umziehen(neuer);
  // A form opened before the move still names the old counter, and its reading must not be booked
  // on the new one.
  const altesFormular = { zaehlerstand: 120_000, zaehlerId: oel.zaehlerId };
  expect(await tuer.durchfuehrungAnlegen(id, altesFormular)).toMatchObject({ ok: false });
  // A completion read on the new counter ends the unknown state: 500 + 15,000 = 15,500.
  await idVon(tuer.durchfuehrungAnlegen(id, { zaehlerstand: 500 }));
  expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 15_500 });
});

test('the deadline of a part that is gone rests, with those of the parts below it', async () => {
  const { tuer, fz, oel } = await auto();
  const komponente = (oben: string | null, art: string | null) =>
    idVon(tuer.komponenteAnlegen(fz, oben, art, { bezeichnung: 'Teil' }));
  const motor = await komponente(null, 'motor');
  const impeller = await komponente(motor, null);
  // Due at 15,001 km with the car at 120,000, so both deadlines are overdue from the beginning.
  const faellig = { ...oel, zuletztAm: '2025-01-01', zuletztStand: 1, wirkung: 'sperre' };
  for (const id of [motor, impeller]) await idVon(tuer.fristAnlegen(fz, id, faellig));
  // The first element is the overview's count, the rest are state and resting flag of each listed
  // deadline. A resting one keeps its overdue state but is no longer counted.
  const lage = async () => [
    (await tuer.fristenUebersicht())[fz]?.ueberfaellig,
    ...(await tuer.fristenListe(fz)).map(({ ruht, status }) => `${status.status} ${ruht}`),
  ];
  const alle = (ruht: boolean) => Array(2).fill(`ueberfaellig ${ruht}`);
  expect(await lage()).toEqual([2, ...alle(false)]);
  // Hiding the engine is enough to let the impeller's deadline rest too, because that part hangs
  // below it.
  await tuer.komponenteAusblenden(motor, true);
  expect(await lage()).toEqual([0, ...alle(true)]);
  await tuer.komponenteAusblenden(motor, false);
  const ausbau = (ausgebautAm: string) =>
    idVon(tuer.komponenteAendern(motor, { bezeichnung: 'Motor', ausgebautAm }));
  // A removal dated tomorrow changes nothing yet, while one dated today takes effect at once.
  await ausbau('2026-06-16');
  expect(await lage()).toEqual([2, ...alle(false)]);
  await ausbau('2026-06-15');
  expect(await lage()).toEqual([0, ...alle(true)]);
});

test('the worst come first, and the overview counts them for each vehicle that is kept', async () => {
  const { tuer, fz, frist } = await auto();
  const verkauft = await angelegt(tuer, 'auto', 'Alter');
  // A vehicle that was given away must not appear as a key in the overview.
  await tuer.fahrzeugAbgeben(verkauft, { grund: 'verkauft', datum: '2026-06-01' });
  await frist({ bezeichnung: 'A 10' });
  await frist({ bezeichnung: 'A 2' });
  // 105,100 + 15,000 = 120,100 leaves 100 km, exactly the warning distance, so the limit itself
  // already counts as soon.
  await frist({ bezeichnung: 'Bald', zuletztStand: 105_100, vorwarnZaehler: 100 });
  // Due at 115,000, which the car passed 5,000 km ago.
  await frist({ bezeichnung: 'Vorbei', zuletztStand: 100_000 });
  const ohne = await frist({ bezeichnung: 'Ohne' });
  // Without its starting completion the deadline has nothing to count from and becomes unknown.
  const [erste] = await tuer.speicher.wo('durchfuehrungen', 'fristId', ohne);
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'durchfuehrungen', id: erste?.id ?? '' }]);
  // Overdue comes first, then soon, then unknown, then those in order. Among equals the name
  // decides, with numbers compared by value, so 2 stands before 10.
  expect((await tuer.fristenListe(fz)).map(({ aktuell }) => aktuell.werte.bezeichnung)).toEqual([
    'Vorbei',
    'Bald',
    'Ohne',
    'A 2',
    'A 10',
  ]);
  // The two deadlines that are in order are not counted under any key.
  expect(await tuer.fristenUebersicht()).toEqual({
    [fz]: { ueberfaellig: 1, bald: 1, unbekannt: 1 },
  });
});

test('a borrower may complete a deadline of the owner while the lending runs, but never change it', async () => {
  const { uhr, tuer, speicher, oel, frist, status } = await auto();
  const id = await frist();
  const geladen = await tuer.fristLaden(id);
  if (!geladen) throw new Error('not loaded');
  // The rows are written straight into storage to imitate a lent vehicle: the deadline is marked
  // as the owner's, and the lending starts tomorrow.
  await speicher.speichern('fristen', { ...geladen.frist, vomBesitzer: 'fg-1' });
  const geliehen = { rechte: 'mitnutzen', ab: '2026-06-16' } as never;
  await speicher.speichern('fahrzeuge', { ...geladen.fahrzeug, geliehen });
  // The lending has not begun on the 15th, so even a completion is refused. A day later the same
  // call succeeds.
  expect(await tuer.durchfuehrungAnlegen(id, {})).toEqual({
    ok: false,
    fehler: { allgemein: TEXT_ERST_NUTZUNG },
  });
  uhr.weiter({ stunden: 24 });
  await idVon(tuer.durchfuehrungAnlegen(id, {}));
  expect((await status(id))?.letzte?.leihEigen).toBe(true);
  // The running lending permits completions but not changes, and this is where `fristAendern`
  // stops before loading the deadline.
  expect(await tuer.fristAendern(id, oel)).toEqual({
    ok: false,
    fehler: { allgemein: TEXT_VOM_BESITZER },
  });
});

test('two windows that each take away one limit leave the deadline one', async () => {
  const { tuer, oel, frist } = await auto();
  const id = await frist({ kalenderWert: 12 });
  // Both windows start from this entry, which has a distance limit and a calendar limit.
  const gezeigt = (await tuer.fristLaden(id))?.aktuell;
  // The first window sends no calendar value and so takes that limit away.
  await idVon(tuer.fristAendern(id, oel, gezeigt));
  const nurZeit = { ...oel, kalenderWert: 12, zaehlerId: '', zaehlerWert: '' };
  // Measured against `gezeigt`, the second window removes only the distance limit. Merged with the
  // first change nothing would be left, so the check of the merged values refuses it.
  expect((await tuer.fristAendern(id, nurZeit, gezeigt)).ok).toBe(false);
});

test('a deadline goes on with the hour meter that has taken the place of its own', async () => {
  const { uhr, tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const uhrwerk = async (wert: number) => {
    const id = await idVon(tuer.zaehlerAnlegen(fz, motor, 'stunden', { bezeichnung: 'Stunden' }));
    await idVon(tuer.zaehlerStandEintragen(id, { wert }));
    return id;
  };
  const alt = await uhrwerk(1200);
  const impeller = {
    bezeichnung: 'Impeller',
    kategorie: 'wartung',
    zaehlerId: alt,
    zaehlerWert: 100,
  };
  const id = await idVon(tuer.fristAnlegen(fz, motor, impeller));
  // Also compares the list with the single deadline, since both must arrive at the same state.
  const stand = async () => {
    const { zaehler, status } = (await tuer.fristLaden(id)) ?? {};
    const [gelistet] = await tuer.fristenListe(fz);
    expect(gelistet?.status).toEqual(status);
    return [zaehler?.zaehler.id, status?.zaehler];
  };
  // The deadline began at 1,200 with 100 hours to run, so 50 are used up on the old meter.
  await idVon(tuer.zaehlerStandEintragen(alt, { wert: 1250 }));
  uhr.weiter({ stunden: 24 });
  // The remaining 50 hours carry over to the new meter, which starts at 0. It is due there at 50,
  // and 20 remain at a reading of 30.
  const neu = await uhrwerk(0);
  await idVon(tuer.zaehlerStandEintragen(neu, { wert: 30 }));
  expect(await stand()).toEqual([neu, { status: 'ok', faelligBei: 50, rest: 20 }]);
  // One hour past the limit of 50.
  await idVon(tuer.zaehlerStandEintragen(neu, { wert: 51 }));
  expect((await tuer.fristenUebersicht())[fz]).toMatchObject({ ueberfaellig: 1 });
  uhr.weiter({ minuten: 1 });
  // From here the deadline counts on the new meter alone: 51 + 100 = 151.
  await idVon(tuer.durchfuehrungAnlegen(id, { zaehlerstand: 51 }));
  expect(await stand()).toEqual([neu, { status: 'ok', faelligBei: 151, rest: 100 }]);
  // An engine has one hour meter, whatever is typed into the old one afterwards.
  uhr.weiter({ stunden: 48 });
  await idVon(tuer.zaehlerStandEintragen(alt, { wert: 1260 }));
  expect((await stand())[0]).toBe(neu);
});

// The last column lists the counters still on offer, the first of them being the one the deadline
// uses. The replacing name differs in case and has a trailing space, which must not make it a
// different counter.
test.each([
  ['stands beside the first', 'Steuerbord', ['Backbord', 'Steuerbord']],
  ['of the same name replaces it', 'backbord ', ['backbord']],
])('a second hour counter of a boat that %s', async (_, name, genutzte) => {
  const { uhr, tuer } = await auto();
  const boot = await angelegt(tuer, 'motorboot', 'Möwe');
  const zaehlwerk = async (bezeichnung: string, wert: number) => {
    const id = await idVon(tuer.zaehlerAnlegen(boot, null, 'stunden', { bezeichnung }));
    await idVon(tuer.zaehlerStandEintragen(id, { wert }));
    return id;
  };
  const zaehlerId = await zaehlwerk('Backbord', 720);
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerId, zaehlerWert: 100 };
  const id = await idVon(tuer.fristAnlegen(boot, null, oel));
  // Begun at 720 and due at 820, so 8 hours remain at 812.
  await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: 812 }));
  uhr.weiter({ stunden: 24 });
  await zaehlwerk(name, 5);
  const geladen = await tuer.fristLaden(id);
  expect(geladen?.zaehler?.bezeichnung).toBe(genutzte[0]);
  // The same 8 hours are expected either way, because a replacement takes over what was left and
  // the second engine's counter leaves it untouched.
  expect(geladen?.status.zaehler).toMatchObject({ rest: 8 });
  expect((await tuer.fristenListe(boot))[0]?.status).toEqual(geladen?.status);
  const angebot = zaehlerangebot(await tuer.zaehlerListe(boot), {
    laeuft: null,
    ausserDienst: new Set(),
  });
  expect(angebot.map(({ bezeichnung }) => bezeichnung)).toEqual(genutzte);
});

test('a deadline on a new engine counts what that engine runs, from its first hour', async () => {
  const { uhr, tuer, fz, zaehlerId } = await auto();
  const einbauen = (mehr = {}) =>
    idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor', ...mehr }));
  // This engine was removed the day before. Its hour counter must neither be offered for the new
  // engine nor feed its deadline.
  const alter = await einbauen({ ausgebautAm: '2026-06-14' });
  await idVon(tuer.zaehlerAnlegen(fz, alter, 'stunden', { bezeichnung: 'Betriebsstunden' }));
  const neuer = await einbauen();
  const teile = await tuer.komponentenListe(fz);
  const angebot = zaehlerangebot(await tuer.zaehlerListe(fz), {
    laeuft: laufendesTeil(teile, neuer),
    ausserDienst: new Set([alter]),
  });
  // The new engine has no hour counter yet, so the placeholder is offered in its place, ahead of
  // the odometer.
  expect(angebot.map(({ zaehler, label }) => [zaehler.id, label])).toEqual([
    ['eigener', 'Betriebsstunden (Motor)'],
    [zaehlerId, 'Tacho (Fahrzeug)'],
  ]);
  const frist = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerWert: 50, zaehlerId: 'eigener' };
  // Choosing `eigener` makes `fristAnlegen` create the counter at 0, so the first two hours
  // already count and 48 of 50 remain.
  const id = await idVon(tuer.fristAnlegen(fz, neuer, frist));
  await idVon(tuer.motorStart(neuer));
  uhr.weiter({ stunden: 2 });
  await idVon(tuer.motorStopp(neuer));
  const geladen = await tuer.fristLaden(id);
  expect(geladen?.zaehler).toMatchObject({ komponenteId: neuer, stand: { wert: 2 } });
  expect(geladen?.status.zaehler).toMatchObject({ rest: 48 });
  const namen = (await tuer.zaehlerListe(fz)).map(({ besitzer }) => besitzer);
  // Both engines have the same name, and the removal date tells their counters apart.
  expect(namen).toEqual(['Motor, ausgebaut am 14.06.2026', 'Motor', 'Fahrzeug']);
});

test('a counter that sets a mistyped reading right leaves the deadlines where they were', async () => {
  const { uhr, tuer, frist, status, zaehler, zaehlerId } = await auto();
  const [oel, filter] = [await frist(), await frist({ bezeichnung: 'Filter' })];
  uhr.weiter({ stunden: 24 });
  // Ten times the true 120,600. The counter accepts it as a higher reading and goes on from there.
  await idVon(tuer.durchfuehrungAnlegen(filter, { zaehlerstand: 1_206_000 }));
  await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: 1_206_050 }));
  uhr.weiter({ stunden: 24 });
  await zaehler('Tacho, richtig', 120_600);
  // The oil change began before the mistake and keeps its 135,000. At 120,600 that leaves 14,400.
  expect((await status(oel))?.zaehler).toMatchObject({ faelligBei: 135_000, rest: 14_400 });
  // The filter was completed at the wrong reading. It now counts from the first right one: 120,600
  // + 15,000 = 135,600.
  expect((await status(filter))?.zaehler).toMatchObject({ faelligBei: 135_600, rest: 15_000 });
});

test('a deadline stays with its odometer when the user says that a second one counts beside it', async () => {
  const { uhr, tuer, fz, zaehlerId, frist } = await auto();
  const id = await frist();
  uhr.weiter({ stunden: 24 });
  // `loestAb: 'nein'` states that the new counter replaces nothing, so its low reading must not
  // draw the deadline away from the odometer.
  const daneben = { bezeichnung: 'Anhänger', loestAb: 'nein' };
  const zweiter = await idVon(tuer.zaehlerAnlegen(fz, null, 'strecke', daneben));
  await idVon(tuer.zaehlerStandEintragen(zweiter, { wert: 5 }));
  expect((await tuer.fristLaden(id))?.status.zaehler).toMatchObject({ faelligBei: 135_000 });
  const angebot = zaehlerangebot(await tuer.zaehlerListe(fz), {
    laeuft: null,
    ausserDienst: new Set(),
  });
  // Both sides are sorted because the order of the offer does not matter here.
  expect(angebot.map(({ zaehler }) => zaehler.id).sort()).toEqual([zaehlerId, zweiter].sort());
});

// After the title come the place of the counters, the answer about replacement, whether the first
// is read again, and whether the deadline moves over. A further reading of the first shows that
// both are in use, but a stated exchange outweighs it.
test.each([
  ['one that is read beside it', 'Fahrzeug', {}, true, false],
  ['one that is read in its place', 'Fahrzeug', {}, false, true],
  ['one that counts a part of the vehicle', 'Motor', {}, false, false],
  ['one that was to replace it', 'Fahrzeug', { loestAb: 'getauscht' }, true, true],
])(
  'of a later distance counter a deadline follows %s only where that is known: on %s %j',
  async (_, wo, antwort, weitergelesen, folgt) => {
    const { uhr, tuer, fz, zaehlerId, oel } = await auto();
    const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
    const teil = wo === 'Motor' ? motor : null;
    const neuerZaehler = async (bezeichnung: string, wert: number) => {
      const id = await idVon(tuer.zaehlerAnlegen(fz, teil, 'strecke', { bezeichnung, ...antwort }));
      await idVon(tuer.zaehlerStandEintragen(id, { wert }));
      return id;
    };
    // In the engine case the first counter must sit on the engine as well, so the car's odometer
    // cannot serve.
    const erster = teil ? await neuerZaehler('Laufleistung', 120_000) : zaehlerId;
    const id = await idVon(tuer.fristAnlegen(fz, teil, { ...oel, zaehlerId: erster }));
    uhr.weiter({ stunden: 24 });
    const zweiter = await neuerZaehler('Anhänger', 5);
    uhr.weiter({ stunden: 1 });
    // This reading falls after the second counter began, which is what shows that the first is
    // still in service.
    if (weitergelesen) await idVon(tuer.zaehlerStandEintragen(erster, { wert: 121_000 }));
    uhr.weiter({ stunden: 24 });
    await idVon(tuer.zaehlerStandEintragen(zweiter, { wert: 900 }));
    const geladen = await tuer.fristLaden(id);
    expect(geladen?.zaehler?.zaehler.id).toBe(folgt ? zweiter : erster);
    expect(geladen?.status.zaehler?.status).toBe('ok');
    expect((await tuer.fristenListe(fz))[0]?.status).toEqual(geladen?.status);
  },
);

test.each([
  ['names its counter', (id: string) => id],
  ['was entered by a version that named none', () => undefined],
])(
  'work that was read off a second counter still counts for its own deadline where it %s',
  async (_, von) => {
    const { uhr, tuer, speicher, frist, status, zaehler, zaehlerId } = await auto();
    const id = await frist();
    uhr.weiter({ stunden: 24 });
    // With no further odometer reading, this later counter looks like a replacement, and the
    // completion below is filed under it.
    const anhaenger = await zaehler('Anhänger', 1400);
    uhr.weiter({ stunden: 24 });
    const erledigt = await idVon(tuer.durchfuehrungAnlegen(id, { zaehlerstand: 1410 }));
    const satz = await speicher.holen('durchfuehrungen', erledigt);
    expect(satz?.zaehlerId).toBe(anhaenger);
    // Rewrites the stored completion with or without its counter id, so that both forms of the row
    // are tried.
    await speicher.speichern('durchfuehrungen', {
      ...satz,
      zaehlerId: von(anhaenger),
    } as Durchfuehrung);
    uhr.weiter({ stunden: 24 });
    // The odometer is read again, so the second counter evidently ran beside it and the deadline
    // returns to the odometer.
    await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: 121_000 }));
    // The completion read as 1,410 stands for 120,000 on the odometer, its last reading at that
    // time. The deadline is due at 135,000, with 14,000 left at 121,000.
    expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 135_000, rest: 14_000 });
  },
);

test.each([
  ['days before', 48],
  ['just before', 1],
])(
  'work that was done %s an hour meter was exchanged can be entered afterwards',
  async (_, stunden) => {
    const { uhr, tuer, fz } = await auto();
    const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
    const uhrwerk = async (bezeichnung: string, wert: number) => {
      const id = await idVon(tuer.zaehlerAnlegen(fz, motor, 'stunden', { bezeichnung }));
      await idVon(tuer.zaehlerStandEintragen(id, { wert }));
      return id;
    };
    const zaehlerId = await uhrwerk('Alt', 810);
    const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerWert: 50, zaehlerId };
    const id = await idVon(tuer.fristAnlegen(fz, motor, oel));
    const erledigtAm = tuer.heute();
    // The old meter ran on from 810 to 818 before it was exchanged.
    await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: 818 }));
    uhr.weiter({ stunden });
    const neu = await uhrwerk('Neu', 0);
    await idVon(tuer.zaehlerStandEintragen(neu, { wert: 6 }));
    uhr.weiter({ minuten: 1 });
    // Entered after the exchange, but 816 was read on the old meter. It is above the new meter's 6
    // and must not be taken for a reading of that one.
    await idVon(tuer.durchfuehrungAnlegen(id, { datum: erledigtAm, zaehlerstand: 816 }));
    const { zaehler, status } = (await tuer.fristLaden(id)) ?? {};
    expect(zaehler?.stand?.wert).toBe(6);
    // The old meter ran 2 hours after the work (818 - 816), so 48 of the 50 are left for the new
    // one. At a reading of 6 there remain 42.
    expect(status?.zaehler).toMatchObject({ faelligBei: 48, rest: 42 });
  },
);

test('an hour meter that ran from nought until its first reading can be exchanged as well', async () => {
  const { uhr, tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerWert: 50, zaehlerId: 'eigener' };
  const id = await idVon(tuer.fristAnlegen(fz, motor, oel));
  const stand = async () => (await tuer.fristLaden(id))?.status.zaehler;
  await idVon(tuer.motorStart(motor));
  uhr.weiter({ stunden: 2 });
  await idVon(tuer.motorStopp(motor));
  // The counter was created along with the deadline, whose id is all that came back, so it has to
  // be looked up by its kind.
  const alt = (await tuer.zaehlerListe(fz)).find(({ art }) => art === 'stunden')?.zaehler.id ?? '';
  // The application had counted 2 hours from nought. This first real reading replaces that count,
  // and the completion after it counts from 2,300.
  await idVon(tuer.zaehlerStandEintragen(alt, { wert: 2300 }));
  await idVon(tuer.durchfuehrungAnlegen(id, {}));
  await idVon(tuer.zaehlerStandEintragen(alt, { wert: 2330 }));
  uhr.weiter({ stunden: 24 });
  const neu = await idVon(tuer.zaehlerAnlegen(fz, motor, 'stunden', { bezeichnung: 'Neu' }));
  await idVon(tuer.zaehlerStandEintragen(neu, { wert: 5 }));
  // 30 of 50 hours were used on the old meter, from 2,300 to 2,330. The 20 left must survive the
  // exchange, whatever the new meter shows first.
  expect(await stand()).toMatchObject({ rest: 20 });
});

test('the first reading of an hour meter that ran from nought makes no deadline overdue', async () => {
  const { uhr, tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const nach = { kategorie: 'wartung', zaehlerWert: 50, zaehlerId: 'eigener' };
  const anlegen = (bezeichnung: string) =>
    idVon(tuer.fristAnlegen(fz, motor, { ...nach, bezeichnung }));
  // Both deadlines share the engine's one counter. The first creates it at 0, and the second finds
  // that reading and starts from it.
  const [oel, filter] = [await anlegen('Öl'), await anlegen('Filter')];
  await idVon(tuer.motorStart(motor));
  uhr.weiter({ stunden: 2 });
  await idVon(tuer.motorStopp(motor));
  // The reading on the meter comes with the completion of one, or by hand.
  await idVon(tuer.durchfuehrungAnlegen(filter, { zaehlerstand: 1234 }));
  const reste = async () =>
    Object.fromEntries(
      (await tuer.fristenListe(fz)).map(({ frist, status }) => [frist.id, status.zaehler]),
    );
  // The count of 2 becomes 1,234, so the start at 0 moves up by 1,232. The oil change is due at
  // 1,232 + 50 = 1,282 with its 2 used hours kept, the filter at 1,234 + 50 = 1,284.
  expect(await reste()).toMatchObject({
    [oel]: { faelligBei: 1282, rest: 48 },
    [filter]: { faelligBei: 1284, rest: 50 },
  });
  const id = (await tuer.zaehlerListe(fz)).find(({ art }) => art === 'stunden')?.zaehler.id ?? '';
  uhr.weiter({ stunden: 24 });
  // The meter has been read before, so this rise counts as real hours: 1,282 - 1,300 = -18 and
  // 1,284 - 1,300 = -16.
  await idVon(tuer.zaehlerStandEintragen(id, { wert: 1300 }));
  expect(await reste()).toMatchObject({ [oel]: { rest: -18 }, [filter]: { rest: -16 } });
});

test('a distance counter that only GPS has fed begins for its deadlines with the first reading', async () => {
  const { uhr, tuer, speicher, zaehler, frist, status } = await auto();
  const zaehlerId = await zaehler('Neu');
  // The row goes straight into storage as a distance measured by GPS, the state of a counter that
  // nobody has read yet.
  const gps = { zaehlerId, nr: 1, wert: 77, datum: '2026-06-15', notiz: null, quelle: 'gps' };
  await speicher.speichern('zaehlerstaende', { id: 'zs-1', ...gps, erstelltAm: uhr.jetzt() });
  const id = await frist({ zaehlerId });
  uhr.weiter({ stunden: 24 });
  await idVon(tuer.zaehlerStandEintragen(zaehlerId, { wert: 98_000 }));
  // The start moves from the 77 km of GPS to the first reading by hand, 98,000. Otherwise the
  // deadline would be overdue by more than 80,000 km at once.
  expect((await status(id))?.zaehler).toMatchObject({ faelligBei: 113_000, rest: 15_000 });
});

// The columns are hours switched on, days of waiting after that, first reading, and what is then
// left of 100 hours. In the first three cases the whole reading counts, for example 100 - 104 =
// -4. In the last one just the 5 counted hours do, leaving 95, although 1,200 hours would fit into
// 150 days.
test.each([
  ['hours that nobody switched count for the deadlines', 90, 0, 104, -4],
  ['what can have run since the counter began counts for them too', 24, 4, 105, -5],
  ['what can have run in a summer counts for them as well', 2, 90, 150, -50],
  ['what an old engine ran before does not, also after a winter', 5, 150, 1200, 95],
])('with the first reading %s', async (_, gezaehlt, tage, wert, rest) => {
  const { uhr, tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerWert: 100, zaehlerId: 'eigener' };
  const id = await idVon(tuer.fristAnlegen(fz, motor, oel));
  await idVon(tuer.motorStart(motor));
  uhr.weiter({ stunden: gezaehlt });
  await idVon(tuer.motorStopp(motor));
  uhr.weiter({ stunden: tage * 24 });
  const meter =
    (await tuer.zaehlerListe(fz)).find(({ art }) => art === 'stunden')?.zaehler.id ?? '';
  await idVon(tuer.zaehlerStandEintragen(meter, { wert }));
  expect((await tuer.fristLaden(id))?.status.zaehler).toMatchObject({ rest });
});

test('a meter that shows less than the application had counted is right, for its deadlines too', async () => {
  const { uhr, tuer, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const { id: meter } = gelungen(await tuer.motorZaehler(fz, motor));
  const ablesen = (wert: number) => tuer.zaehlerStandEintragen(meter, { wert });
  // A reading by hand, which later serves as the lower bound, unlike the hours that the
  // application adds itself.
  await idVon(ablesen(100));
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerId: meter, zaehlerWert: 50 };
  const id = await idVon(tuer.fristAnlegen(fz, motor, oel));
  await idVon(tuer.motorStart(motor));
  // Nobody thought of stopping it.
  uhr.weiter({ stunden: 14 });
  await idVon(tuer.motorStopp(motor));
  // Without a typed reading the completion takes the counted state, 100 + 14 = 114.
  await idVon(tuer.durchfuehrungAnlegen(id, {}));
  uhr.weiter({ minuten: 1 });
  // 99 is below what was once read on the meter itself, so it is refused.
  expect(await ablesen(99)).toMatchObject({
    fehler: { wert: expect.stringContaining('(100 h vom 15.06.2026)') },
  });
  // 102 is below the counted 114 but above the last true reading, so it corrects the count.
  await idVon(ablesen(102));
  // The completion at 114 comes down to 102 with it: 102 + 50 = 152, and the full 50 hours remain.
  expect((await tuer.fristLaden(id))?.status.zaehler).toMatchObject({ faelligBei: 152, rest: 50 });
});

test('an older starting value that moves along does not become a completion', async () => {
  const { uhr, tuer, speicher, fz } = await auto();
  const motor = await idVon(tuer.komponenteAnlegen(fz, null, 'motor', { bezeichnung: 'Motor' }));
  const oel = { bezeichnung: 'Öl', kategorie: 'wartung', zaehlerWert: 100, zaehlerId: 'eigener' };
  const id = await idVon(tuer.fristAnlegen(fz, motor, oel));
  // Stores the starting value again without `datumAngegeben`, since rows lacking that field must
  // be handled as well.
  for (const { datumAngegeben: _, ...alte } of await speicher.alle('durchfuehrungen')) {
    await speicher.speichern('durchfuehrungen', alte);
  }
  uhr.weiter({ stunden: 24 });
  const meter =
    (await tuer.zaehlerListe(fz)).find(({ art }) => art === 'stunden')?.zaehler.id ?? '';
  // The first reading leads to a second entry that carries the start along to the meter.
  await idVon(tuer.zaehlerStandEintragen(meter, { wert: 1200 }));
  const { durchfuehrungen = [] } = (await tuer.fristLaden(id)) ?? {};
  // Two entries exist, and neither may pass for work that was done.
  expect(durchfuehrungen.map(istErledigung)).toEqual([false, false]);
});
