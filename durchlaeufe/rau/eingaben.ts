// What a rough user types: mostly something that fits the field, now and then something hostile.
import type { Uhr } from '../../src/anwendung/beispiele/uhr.ts';
import type { Wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { lokaleDatumZeit } from '../../src/kern/regeln/zeit.ts';

/**
 * The leading `">` ends an attribute and its tag, so the image would come to life in an attribute
 * as well as in plain text if it were inserted unescaped. Its failed loading then calls
 * `markupLief`, which the window counts as a defect.
 */
export const MARKUP = '"><img src=x onerror=markupLief()>';

const FEINDLICH = [
  ...[MARKUP, MARKUP, 'javascript:markupLief()', 'constructor', '__proto__', 'toString'],
  ...[
    '⛵👨‍👩‍👧',
    `x${'🚐'.repeat(70)}`,
    '\ud83d',
    'W'.repeat(40),
    'W'.repeat(10_000),
    ' ',
    'a\nb',
    '%',
    '$& ([',
  ],
  ...['0', '-1', '1e309', '99999999999999999999', '0,0000001', '1.234,5', '2026-02-30', '24:00'],
];
const WOERTER = [
  'Kiel',
  'Möwe',
  'Diesel',
  'Anna',
  'Ölwechsel',
  'Gas',
  MARKUP,
  'constructor',
  '⛵',
  'W'.repeat(30),
];
const ZAHLEN = ['1', '2', '3', '12', '12,5', '54', '80', '180', '2020'];
const FERNE_TAGE = ['0001-01-01', '1970-01-01', '2028-02-29', '9999-12-31'];

/** Noon before the nights in which the clocks are changed, or the year. */
export const VORTAGE = ['2026-03-28T12:00', '2026-10-24T12:00', '2026-12-31T12:00'];

export type Eingabeart = 'text' | 'zahl' | 'datum' | 'zeit';

export function eingabe({ zahl, eines }: Wuerfel, uhr: Uhr, art: Eingabeart): string {
  // About one input in eight does not fit. For a date, a second draw decides between a far but
  // valid day and a hostile text.
  if (zahl(8) === 0) return eines(art === 'datum' && zahl(2) ? FERNE_TAGE : FEINDLICH);
  // Counts from the test's clock, not the real one, and gives local time. A draw of -2 days is
  // -2880 minutes; the date is then cut from the first ten characters.
  const inMinuten = (minuten: number) =>
    lokaleDatumZeit(new Date(Date.parse(uhr.jetzt()) + minuten * 60_000).toISOString());
  if (art === 'datum') return inMinuten(eines([-40, -2, -1, 0, 0, 0, 1, 3]) * 1440).slice(0, 10);
  // 02:30 is skipped or doubled in a night in which the clocks are changed.
  if (art === 'zeit') return eines([inMinuten(-zahl(90)).slice(11, 16), '00:00', '02:30', '23:59']);
  if (art === 'zahl') return eines(ZAHLEN);
  return zahl(3) ? `${eines(WOERTER)} ${zahl(100)}` : eines(WOERTER);
}

/**
 * The markup in the names is escaped so that the XML stays well formed; a parser hands it on with
 * real angle brackets.
 */
export const GPX = `<gpx><rte><name>&lt;img src=x onerror=markupLief()&gt;</name>
<rtept lat="54.3" lon="10.1"><name>&lt;img src=x onerror=markupLief()&gt;</name></rtept>
<rtept lat="54.35" lon="10.2"/><rtept lat="54.4" lon="10.15"><name>constructor</name></rtept>
</rte></gpx>`;

/**
 * `atob` returns one character for each byte, so its code is the byte.
 */
export const BILD = Uint8Array.from(
  atob(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  ),
  (zeichen) => zeichen.charCodeAt(0),
);

/** Somewhere near the route of `GPX`. */
export function position({ zahl }: Wuerfel) {
  // A draw of 42 adds 0.042 degrees.
  return { breite: 54.3 + zahl(100) / 1000, laenge: 10.1 + zahl(100) / 1000, genauigkeit: 8 };
}

/** What the services for places, weather and research would say. */
export function dienstantwort(url: string, uhr: Uhr): unknown {
  if (url.includes('/check/senden')) return { antwort: recherche(uhr) };
  if (url.includes('nominatim')) {
    const address = {
      country: 'Dänemark',
      country_code: 'dk',
      state: MARKUP,
      county: 'constructor',
    };
    return [{ name: MARKUP, lat: '54.35', lon: '10.2', osm_type: 'node', osm_id: 1, address }];
  }
  const stunde = Math.floor(Date.parse(uhr.jetzt()) / 3_600_000);
  // Hourly times in seconds, from 24 hours before the current hour to 95 after it.
  const time = Array.from({ length: 120 }, (_, i) => (stunde - 24 + i) * 3600);
  // The series are named after what the request asks for, so the last branch needs a complete
  // address.
  const groessen = new URL(url).searchParams.get('hourly')?.split(',') ?? [];
  // Every seventh value is a gap, beginning with the first: index 31 gives 1, index 35 gives null.
  const reihen = groessen.map((name) => [name, time.map((_, i) => (i % 7 ? i % 30 : null))]);
  return { hourly: { time, ...Object.fromEntries(reihen) } };
}

/** Alarms as no device of ours would send them. */
const SELTSAME_LAGEN = [
  null,
  { kennung: MARKUP, geraet: 'ge-2', daten: {} },
  { kennung: 'er-seltsam', geraet: 7, daten: { name: 'Möwe' } },
  {
    ...{ kennung: 'er-seltsam', geraet: 'ge-2', abgesetztAm: 'gestern', beendet: 'nein' },
    ...{ alarmAm: 'constructor', am: {}, daten: { name: { toString: 1 }, ms: '1', breite: 1e300 } },
  },
];

/** One answer that fits whatever an account with nobody else in it asks. */
export function kontoantwort(url: string, uhr: Uhr): unknown {
  if (url.includes('/check/senden')) return dienstantwort(url, uhr);
  const listen = { gegeben: [], erhalten: [], kontrollen: [], lagen: SELTSAME_LAGEN, geraete: [] };
  return { ok: true, id: 'fg-1', code: MARKUP, bis: MARKUP, neu: true, push: 1, ...listen };
}

function recherche(uhr: Uhr): unknown {
  const requirement = `${MARKUP} | 1 | je Person`;
  const sources = [{ url: 'https://example.org/"><b>', title: MARKUP, updated: 'constructor' }];
  // The later two requirements contain the current hour, so a check repeated an hour later gets a
  // different answer.
  const requirements = ['Dänemark', 'constructor', ''].map((area, i) => ({
    area,
    requirement: i ? `P1 $& ${uhr.jetzt().slice(0, 13)}` : requirement,
    subjectKey: i ? 'toString' : 'vehicle',
    proofKey: 'Ausrüstung',
    sources,
  }));
  return { result: { summary: MARKUP, requirements } };
}

/** One seed, or the range that `RAU` names. */
export function saaten(): number[] {
  // Without `RAU` only seed 1 runs, `7` runs seed 7 alone, and `5-8` runs four seeds.
  const [von = 1, bis = von] = (process.env['RAU'] ?? '1').split('-').map(Number);
  return Array.from({ length: bis - von + 1 }, (_, i) => von + i);
}
