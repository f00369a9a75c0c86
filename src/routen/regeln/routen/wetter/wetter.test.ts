/*
 * Checks the weather functions through the public index of the routes, along with the speed
 * suggestion and the navigation link. Small builders make the input: hourly answers that start at
 * second 0, and straight routes whose points all have names. The point tests compare nothing but
 * the distances in km, which makes the spacing and the thinning easy to follow by hand.
 */
import { expect, test } from 'vitest';
import * as Routen from '../index.ts';

/**
 * Makes one hour for each value of the first series, so that series must be the longest if all
 * values are to have a time.
 */
const stunden = (reihen: Record<string, unknown[]>) => ({
  hourly: { time: Object.values(reihen)[0]?.map((_, i) => i * 3600), ...reihen },
});
/**
 * Runs along the equator, where one degree is about 111 km, so positions and km fit together.
 */
const linie = (km: number, ...benannte: number[]) =>
  [0, ...benannte, km].map((k) => ({ breite: 0, laenge: k / 111, km: k, name: `bei ${k}` }));
const alle = (abstand: number) => ({ art: 'strecke', abstand, einheit: 'km' }) as const;
/**
 * The speed of 10 km/h has no effect on the spacing here, because the rules from alle go by
 * distance.
 */
const stellen = (punkte: Routen.Routenpunkt[], regel: Routen.Wetterregel) =>
  Routen.messpunkte(punkte, 10, 'kmh', regel).map(({ km }) => km);

test('the requests keep the order of their keys', () => {
  // The pattern is anchored at the end and fixes the order of the keys, on which the replacing of
  // parts of the address depends.
  expect(Routen.wetterUrl(54.1, -10, 'kn')).toMatch(
    /\/v1\/forecast\?latitude=54.1&longitude=-10&hourly=[\w,]+&wind_speed_unit=kn&timezone=GMT&timeformat=unixtime&forecast_days=16$/,
  );
  expect(Routen.marineUrl(1, 2)).toMatch(
    /\/v1\/marine\?latitude=1&longitude=2&hourly=[\w,]+&timezone=GMT&timeformat=unixtime&forecast_days=8$/,
  );
});

test('a moment reads the nearest hour, the later of two, and none beyond 90 minutes', () => {
  const antwort = stunden({ wind_gusts_10m: ['12,5', 20], weather_code: [4, null] });
  // 1800 lies exactly between both hours and takes the later one. 9000 is 5400 seconds after the
  // last hour and still counts, 9060 does not.
  const boeen = [0, 1800, 9000, 9060].map((sek) => Routen.wetterZurZeit(antwort, sek)?.boeen);
  expect(boeen).toEqual([13, 20, 20, undefined]);
  // Code 4 has no text in the table, and the wind series is missing altogether; both end as null
  // without spoiling the rest.
  expect(Routen.wetterZurZeit(antwort, 0)).toMatchObject({ code: 4, himmel: null, wind: null });
});

test.each([
  null,
  'x',
  [],
  { hourly: 3 },
  { hourly: { time: 'x' } },
  { hourly: { time: [null, {}] } },
])('the answer %j gives no values', (antwort) => {
  // The last case does have a list of times, but none is readable, so every distance is infinite
  // and no hour is chosen.
  const gelesen = [
    Routen.wetterZurZeit(antwort, 0),
    Routen.meerZurZeit(antwort, 0),
    Routen.gezeiten(antwort),
  ];
  expect(gelesen).toEqual([null, null, []]);
});

test('tides are refined between the hours, and a still sea has none', () => {
  const meer = stunden({ sea_level_height_msl: [1, 1.5, 1.5, 1] });
  // Two equal hours make one high water, found at the first of them. The shift is (1 - 1.5) / (1 -
  // 3 + 1.5) / 2 = 0.5 hours, so 3600 + 1800 = 5400, and the height is 1.5 + 0.0625, rounded to
  // 1.56.
  expect(Routen.gezeiten(meer)).toEqual([{ art: 'hoch', sek: 5400, hoehe: 1.56 }]);
  expect([0, 3600, 7200].map((sek) => Routen.meerZurZeit(meer, sek)?.trend)).toEqual([
    null,
    'steigend',
    'fallend',
  ]);
  expect(Routen.gezeiten(stunden({ sea_level_height_msl: [0, 0.19, 0] }))).toEqual([]);
  // In floating point 0.3 - 0.1 falls just short of 0.2; the rounding before the comparison keeps
  // this tide.
  expect(Routen.gezeiten(stunden({ sea_level_height_msl: [0.3, 0.1, 0.3] }))).toHaveLength(1);
});

test('compass points', () => {
  expect([22.5, 337.5, -10, -90, 'x'].map(Routen.himmelsrichtung)).toEqual([
    'NO',
    'N',
    'N',
    'W',
    null,
  ]);
});

test('weather points count from each named point, unless it is too near', () => {
  // The name at 3 is nearer to the start than 0.4 × 10 = 4 km and is dropped. 40 is left out
  // because it lies within 4 km of 41, from where the count starts anew.
  expect(stellen(linie(100, 3, 41), alle(10))).toEqual([
    0, 10, 20, 30, 41, 51, 61, 71, 81, 91, 100,
  ]);
  expect(stellen(linie(0), alle(10))).toEqual([0, 0]);
});

test('too many points are thinned from the middle, the named ones last', () => {
  const lang = stellen(linie(3000, 1500), alle(0.1));
  expect(lang).toHaveLength(24);
  // Of 24 places, start, goal and the named point take 3. The other 21 split into 11 from the
  // front, up to 1.1, and 10 from the back, from 2999 on.
  expect(lang.slice(10, 15)).toEqual([1, 1.1, 1500, 2999, 2999.1]);
  // Two billion steps would fit here, so this also shows that the middle is skipped and not listed
  // first.
  expect(stellen(linie(1e9), alle(0.5)).slice(11, 13)).toEqual([5.5, 1e9 - 5.5]);
  const benannte = Array.from({ length: 25 }, (_, i) => 20 * (i + 1));
  // 25 named points compete for 22 places: 11 remain at each end, and 240, 260 and 280 go.
  expect(stellen(linie(520, ...benannte), alle(10)).slice(10, 14)).toEqual([200, 220, 300, 320]);
});

// A value of the route itself wins unless it is 0, and measured speeds count only under way. 20
// km/h become 10.8 and 11 km/h become 6 after division by 1.852.
test.each([
  [{ geschwindigkeit: '7,5' }, 'wasser', null, 7.5, 'eigen'],
  [{ geschwindigkeit: '0' }, 'wasser', null, 10.8, 'fahrzeug'],
  [{}, 'wasser', { unterwegs: true, tagKmh: 11 }, 6, 'tag'],
  [{}, 'wasser', { unterwegs: true, tagKmh: 0.2 }, null, null],
  [{}, 'land', { unterwegs: true, tagKmh: 130, fahrendKmh: 90.4 }, 90, 'fahrend'],
  [{ einheit: 'kmh' }, 'wasser', { unterwegs: false, tagKmh: 11 }, 20, 'fahrzeug'],
])('the speed of a route %j (%s, measured %j)', (werte, welt, live, wert, herkunft) => {
  const fahrzeug = { reisegeschwindigkeit: 20, hoechstgeschwindigkeit: 100 };
  expect(Routen.tempoVorschlag(werte, fahrzeug, welt, live)).toMatchObject({ wert, herkunft });
});

test('a name that is cut inside an emoji still makes a navigation link', () => {
  // The emoji takes two UTF-16 units, the 60th and the 61st. A cut after 60 would leave half of
  // it, on which encodeURIComponent throws.
  const anfang = 'a'.repeat(59);
  expect(Routen.navigationsLink(47.5, 12.1, `${anfang}🚢`)).toBe(
    `geo:47.5,12.1?q=47.5,12.1(${anfang})`,
  );
});
