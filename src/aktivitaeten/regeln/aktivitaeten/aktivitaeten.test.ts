/*
 * Pins the rules for activities: status by time, overlap, who is responsible, proofs of
 * qualification, deadlines and the wording of the role. Dates and the current time are passed in,
 * so the results do not depend on the clock. Many cases compare whole German sentences, so a
 * changed wording fails here just as a changed rule does.
 */
import { expect, test } from 'vitest';
import type { Beleg } from './befaehigung.ts';
import type { Fristangaben } from './fristen.ts';
import * as Aktivitaeten from './index.ts';

const JULI = { vonDatum: '2026-07-01', bisDatum: '2026-07-03' };

// The rows sit one minute apart on both sides of each edge: the first day counts from 00:00 and
// the last through 23:59.
test.each([
  ['2026-06-30T23:59', 'geplant'],
  ['2026-07-01T00:00', 'laeuft'],
  ['2026-07-03T23:59', 'laeuft'],
  ['2026-07-04T00:00', 'vorbei'],
])('at %s an activity without times is %s, unless it is cancelled', (jetzt, status) => {
  expect(Aktivitaeten.status(JULI, jetzt)).toBe(status);
  expect(Aktivitaeten.status({ ...JULI, status: 'storniert' }, jetzt)).toBe('storniert');
});

test('periods that only touch do not overlap, but a shared day without times does', () => {
  const danach = { vonDatum: '2026-07-03', bisDatum: '2026-07-05' };
  // Without times both periods fill 3 July. With an end and a start at 12:00 they merely touch, so
  // the end itself is not part of a period.
  expect(Aktivitaeten.ueberschneiden(JULI, danach)).toBe(true);
  expect(
    Aktivitaeten.ueberschneiden({ ...JULI, bisZeit: '12:00' }, { ...danach, vonZeit: '12:00' }),
  ).toBe(false);
});

test('the one responsible is the last to take over, and before the start the first', () => {
  const heute = (stunde: string) => `2026-07-01T${stunde}:00`;
  // The list is deliberately out of order and has two entries at 12. At 06 nobody has taken over
  // yet, so the earliest by time is expected, not the first in the list; at 12 the later of the
  // two equal entries wins.
  const [spaet, frueh, auchSpaet] = ['12', '08', '12'].map((stunde) => ({ ab: heute(stunde) }));
  const liste = [spaet, frueh, auchSpaet].flatMap((einer) => einer ?? []);
  const um = (stunde: string) => Aktivitaeten.verantwortlicher(liste, heute(stunde));
  expect(um('06')).toBe(frueh);
  expect(um('11')).toBe(frueh);
  expect(um('12')).toBe(auchSpaet);
});

const beleg = (gueltigBis: string | null, scan: boolean, hatAblauf = true): Beleg => ({
  artId: 'sbf',
  artName: 'SBF',
  hatAblauf,
  werte: { gueltigBis, dateiName: scan ? 'scan.jpg' : null },
});

// The period ends on 2026-07-10, and a proof valid until that very day is enough. A date on a kind
// that does not expire is ignored. When no proof lasts, the text names the one that lasts longest,
// here 2026-07-09. An expired proof with a scan and a lasting one without do not add up to a
// permission, so the last row stays unclear.
test.each<[Beleg[], string, string]>([
  [[{ ...beleg(null, true, false), artId: 'pass' }], 'unklar', 'Kein passender Nachweis erfasst.'],
  [[beleg('2026-07-10', true)], 'erlaubt', 'SBF mit Scan, gültig bis 2026-07-10.'],
  [[beleg('2020-01-01', true, false)], 'erlaubt', 'SBF mit Scan.'],
  [
    [beleg('2026-07-09', false), beleg('2025-01-01', true)],
    'nicht_erlaubt',
    'Der Nachweis gilt nur bis 2026-07-09, das Ende des Zeitraums ist 2026-07-10.',
  ],
  [
    [beleg(null, false, false)],
    'unklar',
    'SBF ist erfasst, aber es hängt kein Scan oder Foto daran.',
  ],
  [[beleg(null, true)], 'unklar', 'Beim Nachweis fehlt das Ablaufdatum.'],
  [
    [beleg('2025-01-01', true), beleg('2030-01-01', false)],
    'unklar',
    'Der Nachweis lässt sich nicht sicher beurteilen.',
  ],
])('proofs %#', (nachweise, ergebnis, text) => {
  // The listed kinds are alternatives: an sbf alone meets the requirement, while the pass in the
  // first row matches neither.
  const anforderungen = [{ bezeichnung: 'Schein', artIds: ['sks', 'sbf'] }];
  expect(
    Aktivitaeten.pruefeBefaehigung({ anforderungen, nachweise, endDatum: '2026-07-10' }),
  ).toEqual({
    ergebnis,
    gruende: [{ ergebnis, text: `Schein: ${text}` }],
  });
});

// The worst single result decides, and nothing to judge is unclear rather than allowed.
test.each([
  [[], 'unklar'],
  [['erlaubt', 'erlaubt'], 'erlaubt'],
  [['erlaubt', 'unklar'], 'unklar'],
  [['erlaubt', 'unklar', 'nicht_erlaubt'], 'nicht_erlaubt'],
] as const)('%o together are %s', (einzel, gesamt) => {
  expect(Aktivitaeten.gesamtErgebnis(einzel)).toBe(gesamt);
});

const PLAN = { heute: '2026-06-15', endDatum: '2026-07-10' };

const jaehrlich = (datum: string): Fristangaben => ({
  bezeichnung: datum,
  werte: { kalenderWert: 1, kalenderEinheit: 'jahre', wirkung: 'sperre' },
  letzte: { datum },
});

/**
 * The limit is the reading at the last service plus the interval, 500 + 500 = 1000 by default;
 * wert is the current reading. Passing null for zaehlerstand keeps null, since defaults replace
 * undefined alone.
 */
const nachStand = (
  wert: number,
  zaehlerstand: number | null = 500,
  abstand = 500,
): Fristangaben => ({
  bezeichnung: 'Öl',
  werte: { zaehlerId: 'za-1', zaehlerWert: abstand, wirkung: 'sperre' },
  letzte: { datum: '2025-07-01', zaehlerstand },
  zaehler: { stand: { wert }, art: 'strecke', einheit: 'km' },
});

// Today is 2026-06-15: due yesterday is overdue, due today is not yet. A year after 29 February
// falls on 28 February. Reaching the limit of 1000 is still fine, 1001 is not. In floating point
// 0.1 + 0.2 comes out slightly above 0.3, and that must not count as exceeded.
test.each<[Fristangaben, number | null, string, string]>([
  [jaehrlich('2025-06-14'), null, 'ueberfaellig', 'Zeit: schon seit 2026-06-14 überfällig'],
  [jaehrlich('2025-06-15'), null, 'faellig', 'Zeit: fällig am 2026-06-15, also im Zeitraum'],
  [jaehrlich('2025-07-10'), null, 'faellig', 'Zeit: fällig am 2026-07-10, also im Zeitraum'],
  [jaehrlich('2028-02-29'), null, 'ok', 'Zeit: fällig am 2029-02-28'],
  [
    nachStand(1000),
    null,
    'ok',
    'Zähler: Grenze 1.000 km, erwartet 1.000 km (ohne geplante Strecke gerechnet)',
  ],
  [
    nachStand(1000),
    1,
    'faellig',
    'Zähler: wird im Zeitraum überschritten, Grenze 1.000 km, erwartet 1.001 km',
  ],
  [nachStand(1002.5), null, 'ueberfaellig', 'Zähler: schon um 2,5 km überschritten'],
  [nachStand(0.1, 0, 0.3), 0.2, 'ok', 'Zähler: Grenze 0,3 km, erwartet 0,3 km'],
  [nachStand(1000, null), null, 'unbekannt', 'Zähler: Stand oder Ausgangsstand fehlt'],
])('deadline %#', (frist, geplanteStrecke, status, text) => {
  const liste = Aktivitaeten.fristenImZeitraum({ ...PLAN, geplanteStrecke, fristen: [frist] });
  expect(liste).toMatchObject([{ status, text }]);
  // Both faellig and ueberfaellig end in "faellig", so either one blocks, while ok and unbekannt
  // do not.
  expect(Aktivitaeten.fristenZusammenfassung(liste).sperre).toBe(status.endsWith('faellig'));
});

test('a deadline that ends before the trip is not said to end on it', () => {
  const fristen = [jaehrlich('2025-06-20')];
  // The deadline falls on 2026-06-20. A trip starting the day after has it before the period, one
  // starting that day has it within; PLAN alone gives no start.
  const zeile = (vonDatum: string) =>
    Aktivitaeten.fristenImZeitraum({ ...PLAN, vonDatum, fristen })[0];
  const text = 'Zeit: fällig am 2026-06-20, also vor dem Zeitraum';
  expect(zeile('2026-06-21')).toMatchObject({ status: 'faellig', text });
  expect(zeile('2026-06-20')?.text).toContain('im Zeitraum');
});

test('a deadline with both parts takes the worse state, and the worst deadline comes first', () => {
  const oel = nachStand(1001);
  // The calendar part has no unit, and 24 from 2025-07-01 gives 2027-07-01, so months are assumed.
  // That part is fine, but the counter is 1 over its limit of 1000 and decides the state. This
  // deadline is passed in second and must come out first.
  const beides = { ...oel, werte: { ...oel.werte, kalenderWert: 24 } };
  const fristen = [jaehrlich('2026-01-01'), beides];
  expect(Aktivitaeten.fristenImZeitraum({ ...PLAN, fristen })[0]).toMatchObject({
    status: 'ueberfaellig',
    text: 'Zeit: fällig am 2027-07-01; Zähler: schon um 1 km überschritten',
  });
});

test('the pilot of an aircraft bends in a sentence, where skipper and driver stay', () => {
  const nach = Aktivitaeten.verantwortlichenNameNach;
  expect([nach('der', 'wasser'), nach('von', 'land')]).toEqual(['der Skipper', 'von Fahrer']);
  // The ending follows the word before it: -e after "der", -en after "dem", and -em after "von",
  // where no article carries the case.
  expect([nach('der', 'luft'), nach('dem', 'luft'), nach('von', 'luft')]).toEqual([
    'der Verantwortliche',
    'dem Verantwortlichen',
    'von Verantwortlichem',
  ]);
});
