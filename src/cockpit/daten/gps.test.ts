/*
 * Runs the data layer's GPS and device methods against a test store and checks what is stored
 * afterwards. The cases cover crossing saves, damaged records, handing the recorded distance to a
 * counter, and the speed entry of a day. Helpers prepare an activity with a track or a drive and
 * return closures that read the result back. Cases that depend on the time set the test clock
 * between steps, so the order of those steps matters.
 */
import { describe, expect, test } from 'vitest';
import { gelungen, idVon, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import { unterwegs } from '../../logbuch/daten/beispiele/logbuch.ts';
import { spurNeu } from '../../routen/regeln/routen/index.ts';
import * as Fahrt from '../regeln/fahrt/index.ts';

test('saves that cross lose nothing of each other', async () => {
  const tuer = neueTuer();
  await Promise.all(
    [1, 2].flatMap((n) => [
      tuer.gpsSpurSpeichern('ak', { ...spurNeu(), km: n, mi: { [n]: n } }),
      tuer.gpsWegSpeichern('ak', { punkte: [[n, 8, n, 0]], verworfen: 0 }),
      tuer.gpsFahrtSpeichern('ak', { ...Fahrt.neu(), startMs: 1, km: 3 - n }),
    ]),
  );
  // The two tracks hold different minutes, so 1 km and 2 km add up. The path likewise keeps both
  // points.
  expect((await tuer.gpsSpurLesen('ak')).km).toBe(3);
  expect((await tuer.gpsWegLesen('ak')).punkte).toHaveLength(2);
  // Both saves describe the drive that started at 1, so their distances are not added: of 2 km and
  // 1 km the larger stays, though it was passed first.
  expect((await tuer.gpsFahrtLesen('ak')).km).toBe(2);
});

test.each([
  [{ km: 'x' }, { km: 'x' }],
  [{ mi: null }, { startMs: 'x', tagDatum: '2026-06-15' }],
  [{ mi: { 1: 'x' } }, { fahrMs: null }],
  [{ letzter: 5 }, { letzter: {} }],
])('the damaged records %j and %j from a file spoil no later figure', async (spur, fahrt) => {
  const tuer = neueTuer();
  // Written straight to the store, because the save methods would merge the record first.
  await tuer.speicher.speichern('einstellungen', { id: 'gpsspur-ak', spur });
  await tuer.speicher.speichern('einstellungen', { id: 'gpsfahrt-ak', fahrt });
  const gelesen = () => Promise.all([tuer.gpsSpurLesen('ak'), tuer.gpsFahrtLesen('ak')]);
  expect(await gelesen()).toEqual([spurNeu(), Fahrt.neu()]);
  // This save merges with the damaged record, which reads as an empty track, so the result is
  // exactly 2 km.
  await tuer.gpsSpurSpeichern('ak', { ...spurNeu(), km: 2, mi: { 1: 2 } });
  await tuer.gpsFahrtSpeichern('ak', { ...Fahrt.neu(), startMs: 1, km: 2 });
  expect(await gelesen()).toMatchObject([{ km: 2 }, { km: 2 }]);
});

test('a swipe or a change of unit does not undo a sign-in of the same moment', async () => {
  const tuer = neueTuer();
  await Promise.all([
    tuer.geraetCockpitSeiteSetzen(2),
    tuer.rcSchreiben({ kontoId: 'anna' }),
    tuer.geraetEinheitSetzen('sm'),
    tuer.geraetKnoepfeSetzen(0),
    tuer.geraetWartezeitSetzen(' 30 '),
  ]);
  // Units are matched by exact case, and a refused value leaves the stored one as it was.
  expect(await tuer.geraetEinheitSetzen('SM')).toMatchObject({ ok: false });
  expect(await tuer.geraetCockpitSeiteSetzen(3)).toMatchObject({ ok: false });
  expect(await tuer.geraetAnzeige()).toEqual({ einheit: 'sm', seite: 2 });
  expect(await tuer.rcGeraet()).toMatchObject({
    kontoId: 'anna',
    knoepfe: 0,
    motorFrageMinuten: 30,
  });
});

describe('taking the distance over', () => {
  // `bis` says how far the counter is prepared: none at all, one without a reading, or one that
  // reads 1000.
  async function mitSpur(km: number, bis: 'nichts' | 'zaehler' | 'stand') {
    const speicher = new VollerSpeicher();
    const { tuer, id, fahrzeugId } = await unterwegs({}, speicher);
    await tuer.gpsSpurSpeichern(id, { ...spurNeu(), km, punkte: 7 });
    const zaehler =
      bis === 'nichts'
        ? ''
        : await idVon(tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', { bezeichnung: 'Tacho' }));
    if (bis === 'stand') await tuer.zaehlerStandEintragen(zaehler, { wert: 1000 });
    return { speicher, tuer, id, stand: () => tuer.neuesterStand(zaehler) };
  }

  // The smallest distance accepted is 0.05 km, which rounds to 0.1; 0.049 is refused even though a
  // reading exists.
  test.each([
    [0.049, 'stand', 'noch keine GPS-Strecke'],
    [0.05, 'nichts', 'keinen Zähler'],
    [0.05, 'zaehler', 'noch keinen Stand'],
  ] as const)('%d km with %s is refused', async (km, bis, grund) => {
    const { tuer, id } = await mitSpur(km, bis);
    expect(await tuer.gpsStreckeUebernehmen(id)).toMatchObject({
      fehler: { allgemein: expect.stringContaining(grund) },
    });
    expect((await tuer.gpsSpurLesen(id)).km).toBe(km);
  });

  // 12.26 km is rounded to 12.3 before it is added, giving 1012.3. The first call empties the
  // track, so the second has nothing left to take over.
  test('adds to the last reading once, also from two windows', async () => {
    const { tuer, id, stand } = await mitSpur(12.26, 'stand');
    const beide = await Promise.all([1, 2].map(() => tuer.gpsStreckeUebernehmen(id)));
    expect(beide.map(({ ok }) => ok)).toEqual([true, false]);
    expect(await stand()).toMatchObject({
      nr: 2,
      wert: 1012.3,
      quelle: 'gps',
      notiz: 'GPS-Strecke 12,3 km (Luftlinie von Punkt zu Punkt, 7 Punkte) in „Sommertörn“',
    });
  });

  test.each([
    ['09:30', 12.3, 1012.3],
    ['10:00', 2.3, 1002.3],
    ['11:00', 0, 1000],
  ])('adds what was driven after the counter was read at %s', async (gelesen, km, wert) => {
    const { tuer, uhr, id, fahrzeugId } = await unterwegs();
    const minute = (zeit: string) => Date.parse(`2026-06-15T${zeit}`) / 60_000;
    // Distance is keyed by the minute it was driven in. A reading at 10:00 already contains the 10
    // km of 09:55, so only the 2.3 km of 10:05 are added.
    const mi = { [minute('09:55')]: 10, [minute('10:05')]: 2.3 };
    await tuer.gpsSpurSpeichern(id, { ...spurNeu(), km: 12.3, punkte: 7, mi });
    const tacho = { bezeichnung: 'Tacho' };
    const zaehler = await idVon(tuer.zaehlerAnlegen(fahrzeugId, null, 'strecke', tacho));
    uhr.stellen(`2026-06-15T${gelesen}`);
    await tuer.zaehlerStandEintragen(zaehler, { wert: 1000 });
    uhr.stellen('2026-06-15T12:00');
    expect(await tuer.gpsStreckeUebernehmen(id)).toMatchObject({ km, stand: wert });
    // With nothing to add, the takeover still succeeds but creates no second reading. The track is
    // used up all the same, so the repeat below is refused.
    expect(await tuer.neuesterStand(zaehler)).toMatchObject({ nr: km ? 2 : 1, wert });
    expect(await tuer.gpsStreckeUebernehmen(id)).toMatchObject({ ok: false });
  });

  test('never stores the reading without emptying the track', async () => {
    const { speicher, tuer, id, stand } = await mitSpur(12, 'stand');
    // With room for a single write, storing the reading and the track separately could leave the
    // distance in both. Both must keep their old values.
    Object.assign(speicher, { voll: true, platzFuer: 1 });
    await expect(tuer.gpsStreckeUebernehmen(id)).rejects.toThrow();
    expect([(await stand())?.wert, (await tuer.gpsSpurLesen(id)).km]).toEqual([1000, 12]);
  });
});

describe('the speed entry of a day', () => {
  // The drive starts at 10:00 on `tagDatum`, while `tagId` is always the day the clock shows at
  // this point. Passing another date therefore separates the drive from the day being closed.
  async function gefahrenAm(tagDatum: string) {
    const reise = await unterwegs();
    const startMs = Date.parse(`${tagDatum}T10:00`);
    await reise.tuer.gpsFahrtSpeichern(reise.id, { ...Fahrt.neu(), tagDatum, startMs, km: 9 });
    const tagId = await reise.heute();
    return {
      ...reise,
      abschliessen: async () => gelungen(await reise.tuer.fahrtTagAbschliessen(tagId)).geschrieben,
      eintraege: async () => (await reise.tage()).flatMap((tag) => tag.ereignisse),
    };
  }

  test('is written once', async () => {
    const { abschliessen, eintraege } = await gefahrenAm('2026-06-15');
    // Closings of one activity run one after the other, so the second finds the drive already
    // marked as written.
    expect(await Promise.all([abschliessen(), abschliessen()])).toEqual([true, false]);
    expect(await eintraege()).toMatchObject([
      { zeit: '12:00', quelle: 'app', nachgetragen: false },
    ]);
  });

  test('ends a day that is closed next morning', async () => {
    const { abschliessen, eintraege, uhr } = await gefahrenAm('2026-06-15');
    // The day is now in the past, so the entry goes in as a late one at 23:59 rather than at the
    // current time.
    uhr.stellen('2026-06-16T08:00');
    await abschliessen();
    expect(await eintraege()).toMatchObject([
      { zeitpunkt: '2026-06-15T23:59', nachgetragen: true, zeitHerkunft: 'app' },
    ]);
  });

  test('is not made from the figures of another day', async () => {
    const { abschliessen } = await gefahrenAm('2026-06-14');
    // Closing still succeeds; it just finds no open drive dated the 15th.
    expect(await abschliessen()).toBe(false);
  });
});
