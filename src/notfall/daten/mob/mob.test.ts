/*
 * Checks the life of a case on one device, from the press through sightings, notes and photos to
 * its end and the comparison of cases. Most tests take a prepared trip, press the alarm and then
 * read the stored values back, so they judge the record and not only the answer of a call. The
 * clock of the trip is moved by hand, which makes durations and changes of day exact. Several
 * tests let writing fail, cancel the trip or restore a backup, since a case must be recorded even
 * then.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { gelungen, idVon } from '../../../anwendung/beispiele/tuer.ts';
import {
  segeltoern,
  vorhersage,
} from '../../../cockpit/daten/seemannschaft/beispiele/segeltoern.ts';
import type { GpsFix } from '../../../kern/regeln/ortung/position.ts';
import type { Rohwerte } from '../../../kern/regeln/werte.ts';
import * as Mob from '../../regeln/mob/index.ts';

/**
 * 54.20575 degrees is 54° 12.345' and 54.21 is 54° 12.600'; the report text further down relies on
 * both.
 */
const HIER = { breite: 54.20575, laenge: 8.5, genauigkeit: 5 };
const DORT = { breite: 54.21, laenge: 8.5, genauigkeit: 5 };

async function gedrueckt(zeit?: string) {
  const toern = await segeltoern(async (url) => vorhersage(url));
  // The clock is set before the press, so the case begins at the given time.
  if (zeit) toern.uhr.stellen(zeit);
  const druck = { position: HIER, kurs: 45.4, geschwindigkeit: 2.5 };
  const fall = await idVon(toern.tuer.personUeberBord(toern.id, druck));
  // Gives the lines that belong to the case. The entry of the case itself has no mobZu with its
  // own id and is not among them.
  const zeilen = async () =>
    (await toern.tuer.ereignisStaende(toern.id))
      .filter(({ aktuell: { werte } }) => werte['mobZu'] === fall)
      .map(({ aktuell: { werte } }) => werte);
  return {
    ...toern,
    fall,
    zeilen,
    // Reads anew at each call, so a test can compare the values before and after a step.
    werte: async (): Promise<Rohwerte> => (await toern.werteVon(fall)) ?? {},
  };
}

describe('the press', () => {
  test('stores the whole case in one entry', async () => {
    const { tuer, id, fall, werte, uhr } = await gedrueckt();
    const ms = Date.parse(uhr.jetzt());
    const ganz = {
      mob: true,
      endeStatus: 'laeuft',
      startMs: ms,
      mobStart: { ms, breite: HIER.breite, laenge: HIER.laenge },
      mobGeraet: await tuer.geraetKennung(),
    };
    // The course 45.4 is stored as 45, the speed 2.5 stays as it is.
    expect(await werte()).toMatchObject({
      ...ganz,
      kursVor: 45,
      geschwVor: 2.5,
      skipperName: 'Anna',
    });
    // A single entry in the history means that the case was complete with its first write and not
    // filled in afterwards.
    expect(await tuer.speicher.wo('verlaeufe', 'objektId', fall)).toHaveLength(1);
    // A device that gives out in the next moment goes on recording when it is back.
    expect(await tuer.mobLaeuft()).toEqual({ ereignisId: fall, aktivitaetId: id });
  });

  test('no status of the vehicle refuses it, nor the lines of the case', async () => {
    const { tuer, id } = await segeltoern();
    // Event types with these rules are valid only under way. The plain entry below is refused by
    // them, which shows that the rule does bite, while the press and the sighting get through.
    const regel = { zuordnung: { alle: 'ja' }, giltImStatus: 'in-fahrt', danachStatus: 'in-fahrt' };
    for (const bezeichnung of ['PERSON über Bord', Mob.ART_GESICHTET]) {
      gelungen(await tuer.ereignisartAnlegen({ bezeichnung, ...regel }));
    }
    expect(await tuer.ereignisSchnell(id, 'Person über Bord')).toMatchObject({ ok: false });
    const fall = await idVon(tuer.personUeberBord(id, { position: HIER }));
    gelungen(await tuer.mobGesichtet(fall, DORT));
    // The type that was already there is used, in spite of its different capitals, and no second
    // one is made.
    expect((await tuer.mobLaden(fall))?.x.art?.name).toBe('PERSON über Bord');
    expect(await tuer.ereignisStaende(id)).toHaveLength(2);
  });

  test('on a full device the files make room that the network brings again', async () => {
    const { tuer, id } = await segeltoern();
    // Writing fails until the cache of the maps is deleted, which is when the stub gives the real
    // method back.
    const voll = vi
      .spyOn(tuer.speicher, 'mehrereSpeichern')
      .mockRejectedValue(new DOMException('', 'QuotaExceededError'));
    const weg: string[] = [];
    vi.stubGlobal('caches', {
      async delete(name: string) {
        weg.push(name);
        if (name === 'drovalin-karte') voll.mockRestore();
      },
    });
    // Takes the stub away even when an expectation fails, so it cannot reach the tests that
    // follow.
    onTestFinished(() => void vi.unstubAllGlobals());
    gelungen(await tuer.personUeberBord(id, { position: HIER }));
    // The order matters: after the first failure the recognition files go, after the second the
    // maps, and the third try succeeds.
    expect(weg).toEqual(['drovalin-erkennung', 'drovalin-karte']);
    // Of the three tries only the last has left an entry.
    expect(await tuer.ereignisStaende(id)).toHaveLength(1);
  });

  test('on one that stays full the search goes on in memory, and nothing else does', async () => {
    const { tuer, id, uhr, werteVon } = await segeltoern();
    // In the night after the last day, which has to move first.
    uhr.stellen('2026-06-16T00:20');
    vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValue(
      new DOMException('', 'QuotaExceededError'),
    );
    const fall = await idVon(tuer.personUeberBord(id, { position: HIER }));
    expect(await tuer.mobLaeuft()).toEqual({ ereignisId: fall, aktivitaetId: id });
    // Sighting, way and end have to work from memory as well, not the press alone.
    gelungen(await tuer.mobGesichtet(fall, DORT));
    await tuer.mobWegSpeichern(fall, [[54.2, 8.5, Date.parse(uhr.jetzt())]]);
    expect(await tuer.mobWegLesen(fall)).toHaveLength(1);
    gelungen(await tuer.mobBeenden(fall));
    const sichtung = expect.objectContaining({ breite: DORT.breite });
    expect(await werteVon(fall)).toMatchObject({
      endeStatus: 'erkannt',
      mobSichtungen: [sichtung],
    });
    // An ordinary note is still refused: doing without storage is kept for the case.
    expect(await tuer.ereignisSchnell(id, 'Notiz')).toMatchObject({ ok: false });
  });

  test('without a position there is none in the record', async () => {
    const { tuer, id, werteVon } = await segeltoern();
    // A latitude alone is no place. The position is dropped as a whole, and mobStart keeps only
    // its time.
    const fall = await idVon(tuer.personUeberBord(id, { position: { breite: 54 } }));
    const werte = await werteVon(fall);
    expect([werte?.breite, werte?.['mobStart']]).toEqual([undefined, { ms: werte?.['startMs'] }]);
  });

  test.each([
    ['in the night after the last day', '2026-06-16T00:20', false],
    ['days after it', '2026-06-18T02:10', false],
    ['on a trip that others have cancelled', '2026-06-15T13:00', true],
    ['where it is the day before', '2026-06-14T23:50', false],
  ])('no plan refuses it: %s', async (_, zeit, storniert) => {
    // Each row presses at a moment that does not fit the plan, or on a trip that is cancelled
    // first.
    const { tuer, id, uhr } = await segeltoern();
    uhr.stellen(zeit);
    if (storniert) gelungen(await tuer.aktivitaetStornieren(id));
    const fall = await idVon(tuer.personUeberBord(id, { position: HIER }));
    expect(await tuer.mobLaeuft()).toEqual({ ereignisId: fall, aktivitaetId: id });
    // The trip counts as running afterwards, the cancelled one included.
    expect((await tuer.aktivitaetLaden(id))?.status).toBe('laeuft');
  });

  test('its lines and photos belong to its day, and only the press prolongs a trip', async () => {
    const { tuer, id, uhr, fall } = await gedrueckt();
    // Remembers the day of the case, to compare it with the day of the lines added after midnight.
    const tag = (await tuer.ereigniskernLaden(fall))?.ereignis.abschnittId;
    uhr.stellen('2026-06-16T00:20');
    gelungen(await tuer.mobGesichtet(fall, DORT));
    gelungen(await tuer.mobBeenden(fall));
    uhr.stellen('2026-06-16T10:00');
    const foto = new File(['x'], 'boje.jpg', { type: 'image/jpeg' });
    gelungen(await tuer.mobFotoDazu(fall, foto));
    expect(await tuer.mobFotos(fall)).toHaveLength(1);
    const zeilen = await tuer.ereignisStaende(id);
    // Four entries: the case, the sighting, the end and the photo. They share the day of the case
    // although three of them were made on the next date.
    expect(zeilen.map(({ objekt }) => objekt.abschnittId)).toEqual(Array(4).fill(tag));
    // The photo line keeps its real date and time even so; only the day it stands under is that of
    // the case.
    expect(zeilen.at(-1)?.aktuell.werte).toMatchObject({ datum: '2026-06-16', zeit: '10:00' });
    // The late lines have not moved the end of the trip, as a press at that hour would have.
    expect((await tuer.aktivitaetLaden(id))?.aktuell.werte.bisDatum).toBe('2026-06-15');
  });
});

test.each([
  ['missing', null],
  ['rough', { ...HIER, genauigkeit: 2500 }],
  ['exact', HIER],
])(
  'where the place of the press was %s, the first exact one counts for all but the report',
  async (_, position) => {
    const { tuer, id, uhr, werteVon } = await segeltoern();
    // The clock has been set an hour ahead by hand.
    Object.assign(tuer, { dienstVersatz: -3_600_000 });
    const fall = await idVon(tuer.personUeberBord(id, { position }));
    const gedrueckt = Mob.start((await werteVon(fall)) ?? {});
    uhr.weiter({ sekunden: 2 });
    const zeitMs = Date.parse(uhr.jetzt());
    // Compares the object itself: only the row with HIER has an exact place from the start, the
    // missing and the rough one can still be improved.
    const gefehlt = position !== HIER;
    expect(await tuer.mobOrtNachtragen(fall, fix(DORT, zeitMs))).toBe(gefehlt);
    // A second fix is turned down in all three rows, because by then an exact place is known.
    expect(await tuer.mobOrtNachtragen(fall, fix({ ...DORT, breite: 55 }, zeitMs))).toBe(false);
    const werte = (await werteVon(fall)) ?? {};
    // The start as pressed is not rewritten; the better place is kept beside it.
    expect(Mob.start(werte)).toEqual(gedrueckt);
    const ms = gedrueckt.ms ?? 0;
    // In two seconds a boat that lies still now has gone six metres at most.
    const ort = gefehlt ? { ...DORT, genauigkeit: 11, ms } : { ...HIER, ms };
    expect(Mob.personStelle(werte)).toEqual(ort);
    // What is sent out carries the time of the service, so the hour is taken off; the record on
    // the device keeps its own time.
    expect(await tuer.mobSignalDaten(fall)).toMatchObject({ ...ort, ms: ms - 3_600_000 });
  },
);

test('a boat that has stopped by its first fix may have gone far since the press', async () => {
  const { tuer, id, uhr, werteVon } = await segeltoern();
  const grob = { position: { ...HIER, genauigkeit: 2500 } };
  const fall = await idVon(tuer.personUeberBord(id, grob));
  uhr.weiter({ minuten: 20 });
  // After twenty minutes a fix says too little about the place of the press and is refused, even
  // though only a rough one is known.
  expect(await tuer.mobOrtNachtragen(fall, fix(DORT, Date.parse(uhr.jetzt())))).toBe(false);
  const anderer = await idVon(tuer.personUeberBord(id));
  uhr.weiter({ minuten: 3 });
  expect(await tuer.mobOrtNachtragen(anderer, fix(DORT, Date.parse(uhr.jetzt())))).toBe(true);
  const werte = (await werteVon(anderer)) ?? {};
  // After three minutes the fix is taken, but with 2345 metres: 5 of its own and 2340 for the way
  // possible in 180 seconds. The speed of 0 in the fix does not make it smaller.
  expect(Mob.personStelle(werte)).toMatchObject({ genauigkeit: 2345 });
});

/**
 * Makes a fix of a boat that lies still, so allowances for movement cannot come from its speed.
 */
function fix(ort: typeof HIER, zeitMs: number): GpsFix {
  return { ...ort, zeitMs, geschwindigkeit: 0, kurs: null };
}

test('a case goes on and ends although its trip has been cancelled', async () => {
  const { tuer, id, fall } = await gedrueckt();
  gelungen(await tuer.aktivitaetStornieren(id));
  // Each of these writes has to pass although the trip is cancelled; the ordinary change at the
  // end of the test must not.
  gelungen(await tuer.mobGesichtet(fall, DORT));
  gelungen(await tuer.mobBeenden(fall, { uebung: true }));
  gelungen(await tuer.mobAkteSpeichern(fall, { wer: 'Ben' }));
  expect(await tuer.mobLaeuft()).toBeNull();
  expect(await tuer.ereignisAendern(fall, { text: 'x' })).toMatchObject({ ok: false });
});

test('what happens at once all reaches the case', async () => {
  const { tuer, fall, werte, zeilen } = await gedrueckt();
  // Started together without waiting, so each write must build on the result of the one before.
  // Had two begun from the same old values, one tick or sighting would be missing below.
  await Promise.all([
    tuer.mobHaken(fall, 'funk'),
    tuer.manoeverBedingungen(fall, HIER),
    tuer.mobGesichtet(fall, HIER),
    tuer.mobAkteSpeichern(fall, { notruf: 'ja' }),
    tuer.mobGesichtet(fall, DORT),
    tuer.mobHaken(fall, 'ausguck'),
  ]);
  // With true as third argument the call adds no sighting: there are still two, and the later one
  // now carries a place for the person.
  gelungen(await tuer.mobGesichtet(fall, { breite: 54.3, laenge: 8.6 }, true));
  const { mobSichtungen, ...uebrige } = await werte();
  expect(uebrige).toMatchObject({
    mobCheck: { funk: expect.any(Number), ausguck: expect.any(Number) },
    mobFunk: { notruf: 'ja' },
    wetterWindKn: 14,
  });
  expect(mobSichtungen).toMatchObject([HIER, DORT].map(({ breite }) => ({ breite })));
  expect(Mob.sichtungen({ mobSichtungen }).map(({ person }) => person?.breite)).toEqual([
    undefined,
    54.3,
  ]);
  // Sorted, because the lines are written side by side and their order is not what is tested. The
  // place of the person has made no third line.
  expect((await zeilen()).map(({ text }) => text?.slice(0, 11)).sort()).toEqual([
    'Sichtung 1 ',
    'Sichtung 2 ',
  ]);
});

test('the first tap on an item counts', async () => {
  const { tuer, fall, uhr, werte } = await gedrueckt();
  await tuer.mobHaken(fall, 'funk');
  const vorher = (await werte())['mobCheck'];
  uhr.weiter({ minuten: 1 });
  // The second tap is answered with ok and yet keeps the time of the first, so a repeated tap
  // cannot make a step look later than it was.
  expect(await tuer.mobHaken(fall, 'funk')).toMatchObject({ ok: true });
  expect((await werte())['mobCheck']).toEqual(vorher);
});

test('a case ends once, with the moment of the tap', async () => {
  const { tuer, fall, uhr, werte, zeilen } = await gedrueckt();
  uhr.weiter({ minuten: 1, sekunden: 40 });
  // The tap comes 100.5 seconds after the press, but the call arrives a minute later. The moment
  // handed over counts, not the clock at the call.
  const ms = Date.parse(uhr.jetzt()) + 500;
  uhr.weiter({ minuten: 1 });
  gelungen(await tuer.mobBeenden(fall, { position: DORT, ms }));
  // The second end is refused without a message, and neither its time nor its mark as an exercise
  // gets into the record.
  expect(await tuer.mobBeenden(fall, { ms: 0, uebung: true })).toEqual({ ok: false, fehler: {} });
  expect(await werte()).toMatchObject({
    endeStatus: 'erkannt',
    dauerS: 101,
    mobBergung: { ms, breite: DORT.breite },
  });
  expect((await werte())['uebung']).toBeUndefined();
  expect((await zeilen()).map(({ text }) => text)).toEqual([
    "Person wieder an Bord um 12:01:40 Uhr, Position 54° 12,600' N  008° 30,000' O. Beginn 12:00:00 Uhr, 54° 12,345' N  008° 30,000' O. Dauer 1 min 41 s. Skipper: Anna, Rudergänger: Anna",
  ]);
});

test.each<[Rohwerte, Rohwerte]>([
  [
    { windStaerke: '4', windRichtung: 'W', stromRichtung: '360', stromKn: '1,5' },
    { mobWindKn: 13, mobWindAus: 270, mobStromGrad: 0, mobStromKn: 1.5 },
  ],
  [{}, { mobWindKn: null, mobWindAus: null, mobStromGrad: null, mobStromKn: null }],
  [
    { windStaerke: 'x', stromRichtung: '361', stromKn: '16' },
    {
      windStaerke: 'Bitte die Windstärke als Zahl eingeben.',
      stromRichtung: 'Richtung bitte 0 bis 360.',
      stromKn: 'Stärke bitte 0 bis 15 Knoten.',
    },
  ],
  [{ windStaerke: '13' }, { windStaerke: expect.stringMatching(/^Beaufort geht von 0 bis 12/) }],
])('wind and current typed as %j', async (eingabe, erwartet) => {
  const { tuer, fall, werte } = await gedrueckt();
  gelungen(await tuer.mobAngaben(fall, { windStaerke: '2', windRichtung: 'N', stromKn: '1' }));
  const ergebnis = await tuer.mobAngaben(fall, eingabe);
  // One column serves both outcomes: the stored values if the input was taken, the messages by
  // field if it was refused.
  expect(ergebnis.ok ? await werte() : ergebnis.fehler).toMatchObject(erwartet);
});

describe('the way of the boat', () => {
  test('of two windows is one, and earlier documents count', async () => {
    const { tuer, fall, id } = await gedrueckt();
    const weitere = await idVon(tuer.personUeberBord(id));
    // Puts a point into a single document under the id of the case; reading must join it with what
    // is saved below.
    await tuer.einstellungSchreiben({ id: `mobweg-${fall}`, punkte: [[1, 1, 1000]] });
    await Promise.all([
      tuer.mobWegSpeichern(fall, [
        [2, 2, 3000],
        [3, 3, 5000],
      ]),
      tuer.mobWegSpeichern(fall, [[4, 4, 4000]]),
      tuer.mobWegSpeichern(weitere, [[5, 5, 5000]]),
    ]);
    // The point at 4000 was saved by another call and still lies between 3000 and 5000: the way is
    // ordered by time, not by arrival.
    expect((await tuer.mobWegLesen(fall)).map(([, , ms]) => ms)).toEqual([1000, 3000, 4000, 5000]);
    expect(await tuer.mobWegLesen(weitere)).toEqual([[5, 5, 5000]]);
    // For a case that does not exist nothing is stored, and the answer is null.
    expect(await tuer.mobWegSpeichern('fehlt', [[1, 1, 1]])).toBeNull();
  });

  test('goes on after a restart while the case runs, and never on another device', async () => {
    const { tuer, fall, id } = await gedrueckt();
    const stand = { ereignisId: fall, aktivitaetId: id };
    await tuer.mobLaeuftMerken(stand);
    expect(await tuer.mobLaeuft()).toEqual(stand);
    const { bytes } = await tuer.sicherungErzeugen();
    const gelesen = await tuer.sicherungLesen(bytes);
    const { tuer: andere } = await segeltoern();
    await andere.sicherungEinspielen(gelesen);
    // The backup brings the case to the other device, but not the mark that it is being recorded
    // there.
    expect((await andere.mobFall(fall))?.werte['mob']).toBe(true);
    expect(await andere.mobLaeuft()).toBeNull();
    await tuer.sicherungEinspielen(gelesen);
    // Restoring the backup on the device that records must not make it forget its running case.
    expect(await tuer.mobLaeuft()).toEqual(stand);
    await tuer.mobBeenden(fall);
    expect(await tuer.mobLaeuft()).toBeNull();
  });
});

test('the file of a case: photos, later additions, and all cases of the boat', async () => {
  const { tuer, fall, uhr, manoever, fahrzeugId } = await gedrueckt();
  gelungen(await tuer.mobFotoDazu(fall, new File(['x'], 'a.jpg', { type: 'image/jpeg' })));
  // A file of zero bytes is refused, and the list of photos below shows no trace of it.
  expect(await tuer.mobFotoDazu(fall, new File([], 'b.jpg'))).toMatchObject({ ok: false });
  uhr.weiter({ sekunden: 30 });
  await tuer.mobGesichtet(fall, DORT);
  uhr.weiter({ sekunden: 60 });
  await tuer.mobBeenden(fall);
  // The case has ended, so this note counts as a later addition. Saving the same again changes
  // nothing, which is why only one addition is found.
  expect(await tuer.mobAkteSpeichern(fall, { weste: 'ja' })).toEqual({ ok: true, geaendert: true });
  expect(await tuer.mobAkteSpeichern(fall, { weste: 'ja' })).toEqual({
    ok: true,
    geaendert: false,
  });
  const geladen = await tuer.mobLaden(fall);
  expect(geladen?.fotos.map(({ name }) => name)).toEqual(['a.jpg']);
  expect(geladen?.crew).toEqual(['Anna']);
  expect(Mob.nachtraege(geladen?.werte ?? {})).toHaveLength(1);

  const uebung = await manoever('Boje über Bord (Übung)');
  expect(await tuer.mobVergleich(fahrzeugId)).toEqual([
    { id: uebung, ms: expect.any(Number), uebung: true, sichtungS: null, bergungS: null },
    { id: fall, ms: expect.any(Number), uebung: false, sichtungS: 30, bergungS: 90 },
  ]);
});
