/*
 * Checks the tank computations through the public index of the folder, and the averages of the
 * consumption module that build on them. Most cases start from one standard refuelling, made by
 * tanken or, with an engine, by mitMotor, and change a single circumstance. Their expected numbers
 * therefore go back to the same 10 litres in 2 days, 4 hours and 250 km. Hints are compared with
 * the shared constants, while lines for display are written out in full, so a change of wording or
 * rounding shows up here.
 */
import { expect, test } from 'vitest';
import * as Verbrauch from '../verbrauch/index.ts';
import { HINWEIS as H } from './hinweise.ts';
import * as Tanken from './index.ts';

const MOTOR: Tanken.Tankverbraucher = { id: 'm', name: 'Motor', aus: 'stunden', motor: true };
const HEIZUNG: Tanken.Tankverbraucher = { id: 'h', name: 'Heizung', aus: 'stunden', motor: false };

function stand(fuellstand: number, mehr: Partial<Tanken.Tankstand> = {}): Tanken.Tankstand {
  return { fuellstand, art: 'angegeben', zeit: '2026-06-01T10:00', ...mehr };
}

/** 60 litres fill a tank of 80 that held 30 two days before. */
function tanken(mehr: Partial<Tanken.Tankung> = {}) {
  // Filling 60 into 80 means that 20 were left of 30, so 10 litres went in 2 days.
  const tankung = { kapazitaet: 80, alt: stand(30), menge: 60, voll: true, verbraucher: [] };
  return Tanken.berechnen({ ...tankung, zeit: '2026-06-03T10:00', ...mehr });
}

/** The same with an engine that has run 4 hours and 250 km meanwhile. */
function mitMotor(mehr: Partial<Tanken.Tankung> = {}) {
  const alt = stand(30, { stunden: { m: 100, h: 5 }, strecke: 1000 });
  return tanken({ alt, verbraucher: [{ ...MOTOR, stunden: 104 }], strecke: 1250, ...mehr });
}

// Each row holds the changes to the standard refuelling, the level expected after it, with null
// for none set, and the hints in their order.
test.each<[string, Partial<Tanken.Tankung>, number | null, string[]]>([
  ['before the last level', { zeit: '2026-05-31T10:00' }, null, [H.zuFrueh]],
  ['without a capacity', { kapazitaet: null }, null, [H.vollOhneInhalt]],
  ['more than fits', { menge: 90 }, 80, [H.mengeZuGross(80)]],
  ['for the first time', { alt: null }, 80, [H.ersterStand]],
  ['after a computed level', { alt: stand(30, { art: 'gerechnet' }) }, 80, [H.standWarGerechnet]],
  ['less than was missing', { menge: 45 }, 80, [H.mengePasstNicht(30)]],
  ['in the same minute', { zeit: '2026-06-01T10:00' }, 80, [H.keineZeit]],
  ['at an unreadable time', { zeit: 'gestern' }, 80, [H.keineZeit]],
  ['partly, without a level', { voll: false, alt: null }, null, [H.keinStand]],
  ['partly', { voll: false, menge: 20 }, 50, [H.nurGerechnet]],
  ['partly, over the brim', { voll: false }, 80, [H.begrenzt(80), H.nurGerechnet]],
])('refuelling %s gives no consumption and says why', (_, mehr, fuellstand, hinweise) => {
  expect(tanken(mehr)).toMatchObject({
    setzen: fuellstand !== null,
    fuellstand,
    verbrauch: null,
    hinweise: fuellstand === null ? hinweise : [...hinweise, H.keineReichweite],
  });
});

test('exactly the missing amount is no consumption, also in tenths of a litre', () => {
  // In binary fractions 80 − 64.1 is slightly more than 15.9, so unrounded the result would be
  // negative and be refused. `toBe` also tells 0 from a negative zero.
  const { verbrauch } = tanken({ alt: stand(15.9), menge: 64.1 });
  expect(verbrauch?.liter).toBe(0);
});

test.each([
  ['exactly, where two readings are compared', undefined, 66.98],
  ['as they are kept, where pages measure', () => ({ km: [], stunden: {} }), 67.11],
])('litres are divided by the days %s', (_, messen, lProTag) => {
  // 3 hours 35 minutes are 0.1493 days, or 0.149 as kept: 10 litres divided by them give 66.98 and
  // 67.11.
  expect(tanken({ zeit: '2026-06-01T13:35', messen }).verbrauch?.lProTag).toBe(lProTag);
});

// The last level dates from 1 June with 5 hours on this meter: 8 means that it ran, null leaves it
// open, 5 means that it stood still. The last column tells whether two consumers are left.
test.each([
  ['before the last level', '2026-05-31', 8, false],
  ['since then', '2026-06-02', 8, true],
  ['since then, and nobody knows its hours', '2026-06-02', null, true],
  ['since then, and has not run any more', '2026-06-02', 5, false],
])('an engine that was taken out %s', (_, ausgebautAm, stunden, summe) => {
  const alter = { ...MOTOR, id: 'h', ausgebautAm, stunden };
  const { verbrauch } = mitMotor({ verbraucher: [alter, { ...MOTOR, stunden: 104 }] });
  // The array also checks the count: with the old engine dropped, the other gets its own 10 / 4 =
  // 2.5 litres per hour.
  expect(verbrauch).toMatchObject({ summe, einzeln: summe ? [{}, {}] : [{ lProStunde: 2.5 }] });
});

test('an hour meter that was first read in between gives no range of a thousand hours', () => {
  // From 100 to 2345.6 would be 2245.6 hours, but 2 days admit at most (2 + 1) × 24 = 72, so no
  // hours are taken.
  const ergebnis = mitMotor({ verbraucher: [{ ...MOTOR, stunden: 2345.6 }], strecke: null });
  expect(ergebnis.hinweise).toContain(H.keineStunden('Motor'));
  expect(ergebnis.reichweite?.map(({ einheit }) => einheit)).toEqual(['Tage']);
});

test('one engine gets consumption and range in every unit, the chosen one first', () => {
  const ergebnis = mitMotor();
  expect(ergebnis).toMatchObject({ stunden: { m: 104 }, strecke: 1250, hinweise: [] });
  // The range uses the figures as kept, not as shown: 80 / 0.074 gives 1081 nautical miles, while
  // the displayed 0.07 would give 1143.
  expect([
    ...Tanken.zeilen(ergebnis, 'Tank'),
    ...Tanken.verbrauchZeilen(ergebnis.verbrauch, 'sm'),
    ...Tanken.reichweiteZeilen(ergebnis.reichweite),
  ]).toEqual([
    'Füllstand Tank: 80 l (voll getankt).',
    'Verbrauch seit dem letzten Stand: 10 l in 2 Tagen (5 l je Tag).',
    'Entfernung: 0,07 l je sm (135 sm).',
    'Motor: 2,5 l je Betriebsstunde (4 Betriebsstunden).',
    'Entfernung: 0,04 l je km (250 km).',
    'Reichweite Motor: etwa 32 Betriebsstunden.',
    'Reichweite Entfernung: etwa 2000 km.',
    'Reichweite Entfernung: etwa 1081 sm.',
    'Reichweite Motor: etwa 16 Tage.',
  ]);
});

test('what the counters do not tell is left out and named', () => {
  // A reading equal to the last one is no distance, so the short text asked for in km falls back
  // to hours.
  const stehend = mitMotor({ strecke: 1000 });
  expect(stehend.hinweise).toEqual([H.keineStrecke]);
  expect(Tanken.verbrauchKurz(stehend.verbrauch, 'km')).toBe('Verbrauch: 2,5 l je Betriebsstunde');
  expect(mitMotor({ verbraucher: [HEIZUNG] }).hinweise).toEqual([H.keineStunden('Heizung')]);
});

test('two consumers at one tank give only their sum', () => {
  const verbraucher = [{ ...MOTOR, stunden: 104 }, HEIZUNG];
  const { verbrauch, reichweite, hinweise } = mitMotor({ verbraucher });
  expect(hinweise).toEqual([H.nurSumme]);
  // The hours of the engine are known, but not how much of the 10 litres it took, so no litres per
  // hour appear.
  expect(Tanken.verbrauchZeilen(verbrauch)[1]).toBe('Motor: 4 Betriebsstunden in dieser Zeit.');
  expect(Tanken.verbrauchKurz(verbrauch, 'tag')).toBe(
    'Verbrauch: 5 l je Tag (Summe aller Verbraucher)',
  );
  expect(reichweite?.at(-1)).toEqual({
    name: 'alle Verbraucher zusammen',
    wert: 16,
    einheit: 'Tage',
  });
});

test('a chain computes each operation from the state that the one before has left', () => {
  // Kind, quantity, completeness, then the level and the litres expected. 95 taken from 80 ends at
  // 0 as a computed level, so the filling after it gives no consumption. The 0 from a complete
  // emptying and the fresh bottle are exact again, and 20 refilled afterwards count as 20 used.
  const schritte = [
    ['auf', 0, true, 40, null],
    ['auf', 50, true, 80, 10],
    ['leer', null, false, 80, null],
    ['leer', 95, false, 0, null],
    ['auf', 80, true, 80, null],
    ['leer', null, 'ja', 0, null],
    ['flasche', null, false, 80, null],
    ['auf', 20, true, 80, 20],
    ['leer', 30, false, 50, null],
  ] as const;
  const vorgaenge = schritte.map(([art, menge, voll], i) => {
    return { id: `e${i}`, zeit: `2026-06-1${i}T10:00`, art, menge, voll };
  });
  const kette = Tanken.kette({ kapazitaet: 80, basis: stand(40), vorgaenge, verbraucher: [] });
  expect(
    Object.values(kette.ergebnisse).map((e) => [e.fuellstandNach, e.verbrauch?.liter ?? null]),
  ).toEqual(schritte.map((schritt) => schritt.slice(3)));
  expect(kette.ergebnisse['e0']).toMatchObject({ zaehlt: false, hinweise: [H.nullLiter] });
  // The 20 litres of one day are carried on through the last emptying: 50 / 20 = 2.5 days.
  expect(kette.stand).toMatchObject({ art: 'gerechnet', reichweite: [{ wert: 2.5 }] });
});

test('a state comes back from the values as it went in, and none leaves nothing behind', () => {
  const { verbrauch, reichweite } = mitMotor();
  const voll = stand(80, { stunden: { m: 104 }, strecke: 1250, verbrauch, reichweite });
  const werte = Tanken.mitTankstand({ stoff: 'Diesel' }, voll);
  expect(Tanken.tankstand(werte)).toEqual(voll);
  expect(Tanken.mitTankstand(werte, null)).toEqual({ stoff: 'Diesel' });
});

test.each([
  ['80', 'Liter', 80],
  ['80,5', '', 80.5],
  ['80', 'kg', null],
  ['0', 'l', null],
])('a „Tankinhalt“ of %s %s is a capacity of %s', (wert, einheit, liter) => {
  // The name has a leading space and a small initial here and has to be found in spite of both.
  expect(Tanken.kapazitaet({ merkmale: [{ name: ' tankinhalt', wert, einheit }] })).toBe(liter);
});

test('kilograms become litres only through a density', () => {
  expect(Tanken.mengeLiter('10,2', 'kg', 0.51)).toEqual({
    ok: true,
    liter: 20,
    kg: 10.2,
    einheit: 'kg',
  });
  // 5.5 is above 5, the highest density accepted, and counts as none.
  expect(Tanken.mengeLiter('10,2', 'kg', 5.5).ok).toBe(false);
  expect(Tanken.mengeLiter('-1', 'l', null).ok).toBe(false);
  expect(Tanken.preisJeLiter('1,20', 'kg', 0.51)).toBe(0.612);
  expect(Tanken.mengeText(1045, 0.51)).toBe('1045 l (532,95 kg)');
});

test('an average has hours and distance only where every refuelling has them', () => {
  const erste = mitMotor().verbrauch;
  // The second filling takes 80, so the tank was empty and all 30 litres were used: 10 + 30 make
  // 40 in 4 days. The null between the two is skipped.
  const zeilen = (zweite: Partial<Tanken.Tankung>) =>
    Verbrauch.durchschnittZeilen(
      Verbrauch.durchschnitt([erste, null, mitMotor({ menge: 80, ...zweite }).verbrauch]),
      'km',
    );
  expect(zeilen({})).toEqual([
    'Verbrauch in dieser Aktivität: 40 l in 4 Tagen (10 l je Tag, Durchschnitt aus 2 Tankungen).',
    'Entfernung: 0,08 l je km (500 km).',
    'Motor: 5 l je Betriebsstunde (8 Betriebsstunden).',
    'Entfernung: 0,15 l je sm (270 sm).',
  ]);
  expect(zeilen({ strecke: null }).slice(1)).toEqual([expect.stringMatching(/^Motor/)]);
  expect(zeilen({ verbraucher: [MOTOR] }).join()).not.toContain('Motor');
  expect(zeilen({ verbraucher: [{ ...MOTOR, stunden: 104 }, HEIZUNG] }).join()).not.toContain(
    'Motor',
  );
  expect(Verbrauch.durchschnitt([null])).toBeNull();
});

test('a consumption names its substance where another was filled up, too', () => {
  const { verbrauch } = mitMotor();
  const stoffe = (...liste: Parameters<typeof Verbrauch.jeStoff>[0]) =>
    Verbrauch.jeStoff([{ stoff: '', verbrauch: null }, ...liste]).map(({ stoff }) => stoff);
  expect(stoffe({ stoff: 'AdBlue', verbrauch })).toEqual([null]);
  // The second substance counts although it has no consumption: because of it the first one is
  // named.
  expect(stoffe({ stoff: 'AdBlue', verbrauch }, { stoff: 'Diesel', verbrauch: null })).toEqual([
    'AdBlue',
  ]);
});

test('what comes from one tank belongs together, whether its substance was named or not', () => {
  const { verbrauch } = mitMotor();
  const tankung = (tankId: string, stoff: string) => {
    return { tankId, tankName: `Tank ${tankId}`, stoff, verbrauch };
  };
  const gruppen = (...liste: ReturnType<typeof tankung>[]) =>
    Verbrauch.jeStoff(liste).map(({ stoff, anzahl }) => [stoff, anzahl]);
  expect(gruppen(tankung('1', ''), tankung('1', 'Diesel'), tankung('1', ''))).toEqual([[null, 3]]);
  // One named filling lends its substance to the whole tank; the other tank has none and goes by
  // its own name.
  expect(gruppen(tankung('1', ''), tankung('1', 'Diesel'), tankung('2', ''))).toEqual([
    ['Diesel', 2],
    ['Tank 2', 1],
  ]);
});

test('what the tanks of one engine have in common counts once, on each counter by itself', () => {
  const bis = (zaehler: string, h: number, km: number, tage: number) => {
    const { verbrauch } = mitMotor();
    // The spans overlap: hours 100 to 104 and 102 to 106 make 6, km 1000 to 1250 and 1100 to 1350
    // make 350, days 8 to 10 and 8.5 to 10.5 make 2.5. On different counters the hours add up to
    // 8.
    const spanne = (ende: number, laenge: number) => [{ zaehler, von: ende - laenge, bis: ende }];
    const gemessen = { tage: spanne(tage, 2), km: spanne(km, 250), stunden: { m: spanne(h, 4) } };
    return verbrauch && { ...verbrauch, gemessen };
  };
  const zeilen = (zweiter: string) =>
    Verbrauch.durchschnittZeilen(
      Verbrauch.durchschnitt([bis('einer', 104, 1250, 10), bis(zweiter, 106, 1350, 10.5)]),
    ).map((zeile) => zeile.replace(/, Durchschnitt.*/, ''));
  expect(zeilen('einer')).toEqual([
    'Verbrauch in dieser Aktivität: 20 l in 2,5 Tagen (8 l je Tag',
    'Motor: 3,33 l je Betriebsstunde (6 Betriebsstunden).',
    'Entfernung: 0,06 l je km (350 km).',
    'Entfernung: 0,11 l je sm (189 sm).',
  ]);
  expect(zeilen('anderer')[1]).toBe('Motor: 2,5 l je Betriebsstunde (8 Betriebsstunden).');
});

test.each([
  [{}, null],
  [{ liter: 20, tage: 2 }, null],
  [{ liter: 'viel', tage: 2, lProTag: 10 }, 'Verbrauch: 10 l je Tag'],
])('a stored consumption %j tells only what it has numbers for', (verbrauch, kurz) => {
  // The stored range lacks its value, and litres and days without `lProTag` are not divided after
  // the fact.
  const tank = Tanken.tankwerte({ verbrauch, reichweite: [{ name: 'Motor', einheit: 'km' }] });
  expect(Tanken.verbrauchZeilen(tank.verbrauch)).toEqual([]);
  expect(Tanken.verbrauchKurz(tank.verbrauch)).toBe(kurz);
  expect(Tanken.reichweiteZeilen(tank.reichweite)).toEqual([]);
});
