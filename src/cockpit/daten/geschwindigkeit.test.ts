/*
 * Tests how recorded drives become figures in the logbook: which day a drive belongs to, and that
 * no distance is lost or counted twice. The tests set a clock by hand, record drives of one fixed
 * shape, close days or have them made up later, and then read the figures back out of the logbook
 * texts. Some do so with two devices that share a clock but keep their own data until they are
 * synchronised. Since every drive is 10 km in one hour, expected values are multiples of 5.4
 * nautical miles.
 */
import { afterEach, describe, expect, onTestFinished, test } from 'vitest';
import { laufendeReise } from '../../anwendung/beispiele/reise.ts';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import * as Rizirevov from '../../buch/regeln/rizirevov/index.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { Testnetz } from '../../konto/daten/beispiele/dienst.ts';
import { unterwegs, vorhanden } from '../../logbuch/daten/beispiele/logbuch.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';
import { gpsFahrtId } from '../regeln/gpsdokumente.ts';

type Reise = Awaited<ReturnType<typeof unterwegs>>;
/**
 * The least that recording a drive needs, so the tests with two devices can put it together from
 * one device, the shared clock and the trip.
 */
type Unterwegs = Pick<Reise, 'tuer' | 'uhr' | 'id'>;

const REISE = { fahrzeugArt: 'motorboot', vonDatum: '2026-06-15', bisDatum: '2026-06-19' };

/** Ten kilometres north within the hour, as a cockpit records them that has opened now, or long ago. */
async function fahren(
  { tuer, uhr, id }: Unterwegs,
  beginn?: string,
  bisher?: Fahrt.Stand,
): Promise<Fahrt.Stand> {
  if (beginn) uhr.stellen(beginn);
  // With `bisher` the caller plays a window that goes on from its own record; without it the
  // stored one is read anew.
  let fahrt = bisher ?? (await tuer.gpsFahrtLesen(id));
  // 61 points make 60 steps of a minute. One degree of latitude is taken as 111.195 km, so the
  // last point lies 10 km north of the first, which is 5.4 nautical miles.
  for (let i = 0; i <= 60; i++) {
    const zeitMs = Date.parse(tuer.jetzt());
    const fix = { breite: 54 + (i * 10) / 60 / 111.195, laenge: 10, genauigkeit: 5, zeitMs };
    fahrt = Fahrt.punkt(fahrt, fix, 'wasser');
    // No minute is added after the last point, so the clock stands exactly one hour after the
    // start. A following call without `beginn` goes on from that moment, but again from latitude
    // 54.
    if (i < 60) uhr.weiter({ minuten: 1 });
  }
  await tuer.gpsFahrtSpeichern(id, fahrt);
  return fahrt;
}

/** Two devices on one trip. `beide` lays all together that they have, `logbuecher` leaves out the recorded ways. */
async function zuZweit() {
  const [netz, uhr] = [await Testnetz.knuepfen(), new Uhr()];
  onTestFinished(() => netz.beenden());
  const [handy, tablet] = [await netz.geraet({ uhr }), await netz.geraet({ uhr })];
  // The trip is created on one device; the other knows it only after the first synchronisation.
  const { id } = await laufendeReise(handy, { fahrzeugArt: 'motorboot', bisDatum: '2026-06-19' });
  const logbuecher = async () => {
    // The first device has a second turn, because only then can it fetch what the other one has
    // handed over in between.
    for (const tuer of [handy, tablet, handy]) gelungen(await tuer.abgleichAusfuehren());
  };
  const beide = async () => {
    for (const tuer of [handy, tablet, handy]) {
      gelungen(await tuer.abgleichAusfuehren());
      gelungen(await tuer.dateienAbgleichen());
    }
  };
  return { handy, tablet, uhr, id, logbuecher, beide };
}

/**
 * Closes the day that the program itself picks for this moment. The result is true if figures were
 * written and false if there was nothing new to write.
 */
async function abschliessen({ tuer, id }: Pick<Reise, 'tuer' | 'id'>) {
  const { abschnittId } = gelungen(await tuer.fahrtTagHeute(id));
  return gelungen(await tuer.fahrtTagAbschliessen(abschnittId)).geschrieben;
}

/**
 * One row for each day: its date, then the figures found in its entries. The match ends before the
 * next full stop, and a day without figures is a row with the date alone.
 */
const abschluesse = async (reise: Reise) =>
  (await reise.tage()).map(({ aktuell, ereignisse }) => [
    aktuell.werte.datum,
    ...ereignisse.flatMap(
      ({ text }) => /Strecke [\d,]+ sm.*Gesamtzeit [^.]*/.exec(text ?? '') ?? [],
    ),
  ]);

const zeilen = async (tuer: Reise['tuer'], id: string) =>
  vorhanden(await tuer.logbuchLaden(id)).abschnitte.flatMap(({ ereignisse }) => ereignisse);

/** The distances that the logbook of a device shows. */
const strecken = async (tuer: Reise['tuer'], id: string) =>
  (await zeilen(tuer, id))
    .filter(({ ausgeblendet }) => !ausgeblendet)
    .flatMap(({ text }) => /Strecke ([\d,]+ sm)/.exec(text ?? '')?.[1] ?? []);

test('an evening on which nobody closes the day leaves each day its own figures', async () => {
  const reise = await unterwegs(REISE);
  for (const tag of ['15', '16', '17']) await fahren(reise, `2026-06-${tag}T08:00Z`);
  reise.uhr.stellen('2026-06-18T12:00Z');
  // The second round must find nothing left to do; otherwise a day would show its figures twice
  // below.
  for (let i = 0; i < 2; i++) await reise.tuer.fahrtTageNachtragen(reise.id);
  const werte = 'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 1 h 00 min';
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', werte],
    ['2026-06-16', werte],
    ['2026-06-17', werte],
  ]);
});

test('a drive that an earlier version has left open ends with its evening', async () => {
  const reise = await unterwegs(REISE);
  const fahrt = await fahren(reise, '2026-06-15T08:00Z');
  const dokument = { id: gpsFahrtId(reise.id), aktivitaetId: reise.id, geaendertAm: '' };
  // Somebody has looked at the cockpit in the morning, before the update.
  const morgens = {
    breite: 54,
    laenge: 10,
    genauigkeit: 5,
    zeitMs: Date.parse('2026-06-16T07:30Z'),
  };
  // Brings the record into its older form: a morning point back at the start is added, and the
  // field `bewegtMs` is taken out. The drive of the 16th is then recorded on top of it, and both
  // days must still come to 5.4.
  const { bewegtMs: _, ...alte } = Fahrt.punkt(fahrt, morgens, 'wasser', false);
  await reise.tuer.einstellungSchreiben({ ...dokument, fahrt: alte });
  await fahren(reise, '2026-06-16T08:00Z');
  reise.uhr.stellen('2026-06-17T12:00Z');
  await reise.tuer.fahrtTageNachtragen(reise.id);
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', expect.stringContaining('Strecke 5,4 sm')],
    ['2026-06-16', expect.stringContaining('Strecke 5,4 sm')],
  ]);
});

test('a passage over midnight is closed with the day on which it began', async () => {
  const reise = await unterwegs(REISE);
  reise.uhr.stellen('2026-06-15T21:30Z');
  const { abschnittId } = gelungen(await reise.tuer.heutigerTag(reise.id));
  // The drive runs from 21:30Z to 22:30Z, which at +02:00 is from 23:30 to half past midnight. The
  // day was fetched before it began, and the same day must come back after it.
  await fahren(reise, '2026-06-15T21:30Z');
  expect(await reise.tuer.fahrtTagHeute(reise.id)).toMatchObject({ abschnittId });
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toEqual({
    ok: true,
    geschrieben: false,
  });
  reise.uhr.stellen('2026-06-16T18:00Z');
  const heute = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
  expect(heute.abschnittId).not.toBe(abschnittId);
});

test('on a passage of days each evening closes its own day, with the way since the last one', async () => {
  const reise = await unterwegs(REISE);
  reise.uhr.stellen('2026-06-15T20:00+02:00');
  await fahren(reise);
  expect(await abschliessen(reise)).toBe(true);
  // The first hour ended at 21:00 on the 15th, at +02:00. These 23 hours lead to 20:00 on the
  // 16th, and the next 20 to 16:00 on the 17th. Each closing must count from the one before it,
  // not from the departure.
  for (let stunde = 0; stunde < 23; stunde++) await fahren(reise);
  expect(await abschliessen(reise)).toBe(true);
  for (let stunde = 0; stunde < 20; stunde++) await fahren(reise);
  // On the third evening nobody closes the day.
  reise.uhr.stellen('2026-06-18T12:00Z');
  expect(await reise.tuer.fahrtTageNachtragen(reise.id)).toBe(true);
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', expect.stringContaining('Fahrzeit 1 h 00 min')],
    ['2026-06-16', expect.stringContaining('Fahrzeit 23 h 00 min')],
    ['2026-06-17', expect.stringContaining('Fahrzeit 20 h 00 min')],
  ]);
});

test('an arrival after midnight and a night of sleep: each day has its own drive', async () => {
  const reise = await unterwegs(REISE);
  await fahren(reise, '2026-06-15T22:25+02:00');
  // Together with the first hour this is a drive from 22:25 to 01:25, three times 5.4 and so 16.2
  // nautical miles, all of it on the 15th. The drive at ten belongs to the 16th, whose total time
  // runs on to the closing at 19:00, hence nine hours.
  for (let stunde = 0; stunde < 2; stunde++) await fahren(reise);
  await fahren(reise, '2026-06-16T10:00+02:00');
  reise.uhr.stellen('2026-06-16T19:00+02:00');
  const { abschnittId } = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
  // Today is closed first and the day before is made up afterwards, so the later closing must not
  // swallow the night drive.
  expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  expect(await reise.tuer.fahrtTageNachtragen(reise.id)).toBe(true);
  expect(await abschluesse(reise)).toEqual([
    ['2026-06-15', 'Strecke 16,2 sm, Fahrzeit 3 h 00 min, Gesamtzeit 3 h 00 min'],
    ['2026-06-16', 'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 9 h 00 min'],
  ]);
});

test('the way back over the same road counts, though its length stands in the logbook already', async () => {
  const reise = await unterwegs(REISE);
  // Time of closing on the left, start of the drive before it on the right.
  const abends = {
    '2026-06-15T11:00Z': '2026-06-15T08:00Z',
    '2026-06-15T17:00Z': '2026-06-15T16:00Z',
  };
  for (const [jetzt, beginn] of Object.entries(abends)) {
    await fahren(reise, beginn);
    reise.uhr.stellen(jetzt);
    const { abschnittId } = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
    expect(await reise.tuer.fahrtTagAbschliessen(abschnittId)).toMatchObject({ geschrieben: true });
  }
  const weg = expect.stringContaining('Strecke 5,4 sm');
  expect(await abschluesse(reise)).toEqual([['2026-06-15', weg, weg]]);
});

test('the way home counts in a window that has not heard of the closing at the beach', async () => {
  const reise = await unterwegs(REISE);
  const fahrt = await fahren(reise, '2026-06-15T08:00Z');
  // It has seen the boat drift on for a moment longer.
  const zeitMs = Date.parse(reise.tuer.jetzt()) + 3000;
  const fix = { breite: 54 + 10.02 / 111.195, laenge: 10, genauigkeit: 5, zeitMs };
  // This record lives on in the window alone and is not saved before the closing. It reaches 20 m
  // and three seconds further than the stored one, so the two do not match exactly.
  const hin = Fahrt.punkt(fahrt, fix, 'wasser');
  reise.uhr.stellen('2026-06-15T11:00Z');
  expect(await abschliessen(reise)).toBe(true);
  const heim = await fahren(reise, '2026-06-15T16:00Z', hin);
  // It saves its record of the whole day again and again.
  for (let i = 0; i < 2; i++) await reise.tuer.gpsFahrtSpeichern(reise.id, heim);
  // The window's record holds both ways, yet what is stored must be the way home alone, about 10
  // km and not 20. The part that was closed at 11:00 has to be taken off at each saving.
  expect((await reise.tuer.gpsFahrtLesen(reise.id)).km).toBeCloseTo(10, 1);
  // The second closing finds nothing new, so it writes nothing.
  expect([await abschliessen(reise), await abschliessen(reise)]).toEqual([true, false]);
  expect(await abschluesse(reise)).toEqual([
    [
      '2026-06-15',
      'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 3 h 00 min',
      'Strecke 5,4 sm, Fahrzeit 1 h 00 min, Gesamtzeit 1 h 00 min',
    ],
  ]);
});

test('two devices that recorded one drive apart count it once', async () => {
  const { handy, tablet, uhr, id, beide } = await zuZweit();
  await beide();
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T12:00:00Z');
  // Starts nine seconds after the other device, so the clock is set back here and the two records
  // overlap almost wholly without being equal.
  await fahren({ tuer: tablet, uhr, id }, '2026-06-15T12:00:09Z');
  uhr.stellen('2026-06-16T12:00Z');
  // Both make up the day before they hear of each other, so two entries for one drive exist when
  // they meet. Logbook and total must still show 5.4 and not 10.8.
  for (const tuer of [handy, tablet]) expect(await tuer.fahrtTageNachtragen(id)).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    const reise = await tuer.rizirevovLaden(id);
    expect(Rizirevov.zahlenAus(reise).gesamt).toContainEqual(['Gefahrene Strecke', '5,4 sm']);
    expect(await strecken(tuer, id)).toEqual(['5,4 sm']);
  }
  // Nothing is deleted: whoever hides the one finds the other.
  const { id: gezeigte } = vorhanden((await zeilen(handy, id))[0]);
  // Starts from the current values and replaces some, so the other fields of the entry stay as
  // they are.
  const aendern = async (eine: string, neue: (text: unknown) => Rohwerte) => {
    const { werte } = vorhanden(await handy.ereignisLaden(eine)).aktuell;
    gelungen(await handy.ereignisAendern(eine, { ...werte, ...neue(werte.text) }));
  };
  await aendern(gezeigte, () => ({ ausgeblendet: 'ja' }));
  expect(await strecken(handy, id)).toEqual(['5,4 sm']);
  await aendern(gezeigte, () => ({ ausgeblendet: 'nein' }));
  const andere = (await handy.ereignisStaende(id)).find(({ objekt }) => objekt.id !== gezeigte);
  // An entry that somebody has added words to must be among the lines, although its twin is
  // visible again.
  await aendern(vorhanden(andere).objekt.id, (text) => ({ text: `${text} Delfine!` }));
  expect((await zeilen(handy, id)).map(({ text }) => text)).toContainEqual(
    expect.stringContaining('Delfine!'),
  );
});

test('a device that learns from the logbook alone that the day was closed adds only the way home', async () => {
  // Takes the synchronisation without the recorded ways, so the tablet can learn of the closing
  // only from the entry in the logbook.
  const { handy, tablet, uhr, id, logbuecher: beide } = await zuZweit();
  await beide();
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T08:00:00Z');
  await fahren({ tuer: tablet, uhr, id }, '2026-06-15T08:00:09Z');
  expect(await abschliessen({ tuer: handy, id })).toBe(true);
  await fahren({ tuer: tablet, uhr, id }, '2026-06-15T16:00Z');
  await beide();
  // The tablet's own record still holds both drives, and it was never told which part is closed.
  // It must write 5.4 for the way home, so that the sum is 10.8 and not 16.2.
  expect(await abschliessen({ tuer: tablet, id })).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    const reise = await tuer.rizirevovLaden(id);
    expect(Rizirevov.zahlenAus(reise).gesamt).toContainEqual(['Gefahrene Strecke', '10,8 sm']);
    expect(await strecken(tuer, id)).toEqual(['5,4 sm', '5,4 sm']);
  }
});

test('two devices that close one drive at different times, before they meet, lose none of it', async () => {
  const { handy, tablet, uhr, id, beide } = await zuZweit();
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T08:00Z');
  await beide();
  expect(await abschliessen({ tuer: handy, id })).toBe(true);
  await fahren({ tuer: tablet, uhr, id }, '2026-06-15T16:00Z');
  // The tablet has the first drive from the synchronisation but not its closing, so it writes 10.8
  // for both. Once they meet, this entry covers the 5.4 of the other device, which may not be
  // added to it.
  expect(await abschliessen({ tuer: tablet, id })).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    const reise = await tuer.rizirevovLaden(id);
    expect(Rizirevov.zahlenAus(reise).gesamt).toContainEqual(['Gefahrene Strecke', '10,8 sm']);
    expect(await strecken(tuer, id)).toEqual(['10,8 sm']);
  }
});

test('two devices of one trip write the figures of a day once', async () => {
  const { handy, tablet, uhr, id, beide } = await zuZweit();
  gelungen(await handy.heutigerTag(id));
  await fahren({ tuer: handy, uhr, id }, '2026-06-15T12:00Z');
  await beide();
  uhr.stellen('2026-06-16T12:00Z');
  for (const tuer of [handy, tablet]) expect(await tuer.fahrtTageNachtragen(id)).toBe(true);
  await beide();
  for (const tuer of [handy, tablet]) {
    // Both devices wrote from the same record, so the entries must fall together into one, and
    // without a conflict to settle.
    expect(await tuer.ereignisStaende(id)).toHaveLength(1);
    expect(await tuer.abgleichKonflikte()).toEqual([]);
  }
});

describe('the day that a closing means', () => {
  const GESTERN = '2026-06-15';
  const HEUTE = '2026-06-16';

  // The drive ends at 20:00 on the 15th. Without a closing or a new departure the evening still
  // counts at eight the next morning, but no longer at eight the next evening.
  test.each([
    ['2026-06-15T23:50', GESTERN],
    ['2026-06-16T00:15', GESTERN],
    ['2026-06-16T08:00', GESTERN],
    ['2026-06-16T20:00', HEUTE],
  ])('after an arrival in the evening: at %s it is %s', async (jetzt, datum) => {
    expect(await tagUm(jetzt)).toBe(datum);
    // Also on an evening on which the cockpit was open and has written the figures.
    expect(await tagUm(jetzt, ({ tuer, id }) => tuer.fahrtTageNachtragen(id))).toBe(datum);
  });

  test.each([
    ['it has its closing', ({ tuer }: Reise, id: string) => schliessen(tuer, id)],
    ['somebody has set off', ({ tipp }: Reise) => tipp('Abfahrt')],
  ])('at eight in the morning it is today, once %s', async (_, vorher) => {
    // The day is fetched first because the closing needs its id; the case with the departure
    // ignores it.
    expect(await tagUm('2026-06-16T08:00', async (r) => vorher(r, await tagVom(r, GESTERN)))).toBe(
      HEUTE,
    );
  });

  test('a closing at the beach is not that of the way home', async () => {
    // Runs with the clock back at noon, so the closing is older than the drive from 19:00 to
    // 20:00. Then it moves on to a quarter past midnight, where the 15th must still be open for
    // the way home.
    const mittags = async (reise: Reise) => {
      await schliessen(reise.tuer, await tagVom(reise, GESTERN));
      reise.uhr.stellen('2026-06-16T00:15');
    };
    expect(await tagUm('2026-06-15T12:00', mittags)).toBe(GESTERN);
  });

  // Each call sets up a trip of its own, so cases do not touch one another. `vorher` runs after
  // the clock is set and may move it again before the day is asked for.
  async function tagUm(jetzt: string, vorher?: (reise: Reise) => Promise<unknown>) {
    const reise = await unterwegs({ ...REISE, fahrzeugArt: 'auto' });
    await fahren(reise, '2026-06-15T19:00');
    reise.uhr.stellen(jetzt);
    await vorher?.(reise);
    const { abschnittId } = gelungen(await reise.tuer.fahrtTagHeute(reise.id));
    return (await reise.tuer.abschnittLaden(abschnittId))?.abschnitt.aktuell.werte.datum;
  }

  const tagVom = async ({ tuer, id }: Reise, datum: string) =>
    gelungen(await tuer.tagVom(id, datum, null)).abschnittId;
  const schliessen = (tuer: Reise['tuer'], tagId: string) =>
    tuer.tagesabschlussSpeichern(tagId, { abschlussNotiz: 'Schön war es.' });
});

test.each([
  ['before', 'visible', '2026-06-15T07:00'],
  ['after', 'hidden', '2026-06-15T18:00'],
])('the distance of a day hidden %s the drive is in a %s one', async (_, wo, ausgeblendetAm) => {
  const reise = await unterwegs(REISE);
  const tagId = await reise.heute();
  const ausblenden = async () => {
    reise.uhr.stellen(ausgeblendetAm);
    const werte = { datum: '2026-06-15', ausgeblendet: 'ja' };
    gelungen(await reise.tuer.abschnittAendern(tagId, werte));
  };
  // A day that is already hidden gets no new distance, which goes to a visible day instead. If it
  // is hidden only after the drive, the distance stays with it.
  if (wo === 'visible') await ausblenden();
  await fahren(reise, '2026-06-15T10:00');
  if (wo === 'hidden') await ausblenden();
  reise.uhr.stellen('2026-06-16T12:00');
  await reise.tuer.fahrtTageNachtragen(reise.id);
  const mitStrecke = (await reise.tage()).filter(({ anzahlEreignisse }) => anzahlEreignisse > 0);
  expect(mitStrecke.map((tag) => (tag.ausgeblendet ? 'hidden' : 'visible'))).toEqual([wo]);
});

describe('with a clock that is set on the way', () => {
  const gewohnt = process.env['TZ'];
  const zone = (name: string | undefined) => {
    process.env['TZ'] = name;
  };
  afterEach(() => zone(gewohnt));

  // In summer Athens is at +03:00 and Rome at +02:00. In the first case 21:05Z is 00:05 on the
  // 16th in Athens, though only 23:05 on the 15th in Rome. In the second the start is at 22:00 on
  // the 15th in Rome and the end after midnight in Athens. The day in which the drive began must
  // win.
  test.each([
    ['Europe/Athens', '2026-06-15T21:05Z', 'Europe/Rome', '2026-06-15T22:10Z', '2026-06-16'],
    ['Europe/Rome', '2026-06-15T20:00Z', 'Europe/Athens', '2026-06-15T21:05Z', '2026-06-15'],
  ])('from %s at %s to %s at %s', async (dort, beginn, hier, ende, tag) => {
    zone(dort);
    const reise = await unterwegs(REISE);
    reise.uhr.stellen(beginn);
    // The note is entered before the zone changes, so the trip already has a day by the clock of
    // the place of departure.
    gelungen(await reise.tipp('Notiz'));
    await fahren(reise);
    zone(hier);
    reise.uhr.stellen(ende);
    expect(await abschliessen(reise)).toBe(true);
    expect(await abschluesse(reise)).toContainEqual([tag, expect.stringContaining('5,4 sm')]);
  });

  test('set back by hand under way, it counts no distance twice, and the way home too', async () => {
    const reise = await unterwegs(REISE);
    // The second drive starts at 07:30, before the first one has begun by the clock, so the times
    // of the points run backwards once. Both must count, 20 km in all.
    for (const beginn of ['08:00', '07:30']) await fahren(reise, `2026-06-15T${beginn}Z`);
    expect((await reise.tuer.gpsFahrtLesen(reise.id)).km).toBeCloseTo(20, 1);
    expect(await abschliessen(reise)).toBe(true);
    // Goes on at 08:30, a time that the first drive has covered already. It must still count as
    // new way after the closing.
    await fahren(reise);
    expect(await abschliessen(reise)).toBe(true);
    expect((await abschluesse(reise))[0]).toEqual([
      '2026-06-15',
      expect.stringContaining('Strecke 10,8 sm, Fahrzeit 2 h 00 min'),
      expect.stringContaining('Strecke 5,4 sm, Fahrzeit 1 h 00 min'),
    ]);
  });
});
