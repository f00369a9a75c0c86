/*
 * Runs the status rules through their public index, from computing a status out of events to
 * checking whether a further event is possible. Most cases pass an empty map of kinds, so the
 * default rules found by event name apply. The rest cover rules of a kind's own, how these are
 * prepared for storing, and how statuses are named.
 */
import { expect, test } from 'vitest';
import * as Status from './index.ts';

/**
 * Every computed status is taken at this minute; events after it are left out.
 */
const JETZT = '2026-06-15T12:00';
const OHNE_ARTEN = new Map();

/**
 * `mehr` is spread last, so a case can add fields or replace the time.
 */
function ereignis(artName: string, zeit: string, mehr: Partial<Status.Statusereignis> = {}) {
  return { artName, zeitpunkt: `2026-06-15T${zeit}`, ...mehr };
}

/** Rules as the logbook hands them over: by name, for one world. */
function regeln(welt: string, ...namen: string[]): Status.BenannteRegel[] {
  // A name without a rule in this world gives `null`, which `pruefen` skips when it looks for a
  // way.
  return namen.map((name) => ({ name, regel: Status.regelFuer({ bezeichnung: name }, welt) }));
}

test('a vehicle without events stands where a journey can begin', () => {
  expect(Status.rechnen([], OHNE_ARTEN, 'land', JETZT)).toEqual({
    welt: 'land',
    status: null,
    name: 'Stillstand',
    seit: null,
    durch: null,
    unbekannt: true,
    wirksam: 'stillstand',
  });
  // The start differs by world: a boat begins moored, not at a standstill.
  expect(Status.rechnen([], OHNE_ARTEN, 'wasser', JETZT).wirksam).toBe('festgemacht');
  // This world has no statuses, so even an event with a well-known name leaves everything empty.
  expect(Status.rechnen([ereignis('Abfahrt', '08:00')], OHNE_ARTEN, 'luft', JETZT)).toMatchObject({
    wirksam: null,
    name: '',
    unbekannt: true,
  });
});

// Times are cut to the minute before sorting: 09:00:59 and 09:00:01 tie, and `erstelltAm` decides.
// If that ties too, the stable sort keeps the order of the list.
test.each<[string, Status.Statusereignis[], string]>([
  [
    'the latest by time, however late it was entered',
    [ereignis('Ankunft', '10:00'), ereignis('Abfahrt', '08:00', { erstelltAm: '2026-07-01' })],
    'stillstand',
  ],
  [
    'in one minute the one entered later',
    [
      ereignis('Ankunft', '09:00:59', { erstelltAm: '2' }),
      ereignis('Abfahrt', '09:00:01', { erstelltAm: '3' }),
    ],
    'in-fahrt',
  ],
  [
    'entered at the same instant, the later in the list',
    [ereignis('Abfahrt', '09:00'), ereignis('Ankunft', '09:00')],
    'stillstand',
  ],
  [
    'the current minute counts, the next does not',
    [ereignis('Abfahrt', '12:00'), ereignis('Ankunft', '12:01')],
    'in-fahrt',
  ],
  [
    'hidden events, events without time and events of boats do nothing',
    [
      ereignis('Abfahrt', '09:00'),
      ereignis('Ankunft', '10:00', { ausgeblendet: true }),
      { artName: 'Ankunft' },
      ereignis('Anlegen', '11:00'),
    ],
    'in-fahrt',
  ],
])('the status of a car comes from its events: %s', (_fall, ereignisse, wirksam) => {
  // "Anlegen" at 11:00 has no effect here, because its default rule names "festgemacht", which is
  // not a status on land.
  expect(Status.rechnen(ereignisse, OHNE_ARTEN, 'land', JETZT).wirksam).toBe(wirksam);
});

test('a rule of the kind itself goes before the default of its name', () => {
  const arten = new Map([
    ['ablegen', { bezeichnung: 'Ablegen', danachStatus: 'keine' }],
    ['boje', { bezeichnung: 'Boje', giltImStatus: 'in-fahrt', danachStatus: 'vor-anker' }],
  ]);
  // "Ablegen" is the later event, but its own "keine" means it has no rule. The search goes back
  // to " BOJE ", which matches the key "boje" although `durch` keeps the name as entered.
  const stand = Status.rechnen(
    [ereignis(' BOJE ', '08:00'), ereignis('Ablegen', '09:00')],
    arten,
    'wasser',
    JETZT,
  );
  expect(stand).toMatchObject({ status: 'vor-anker', name: 'Vor Anker', durch: ' BOJE ' });
  // On land the same rule is void, since it leads to "vor-anker".
  expect(Status.regelFuer(arten.get('boje'), 'land')).toBeNull();
  // Without `giltImStatus` the kind's own rule is incomplete, and the default for "Ablegen" must
  // not step in.
  expect(
    Status.regelFuer({ bezeichnung: 'Ablegen', danachStatus: 'in-fahrt' }, 'wasser'),
  ).toBeNull();
});

// Each row holds the world, the event that happened, the one wanted, the events on offer and the
// expected hint. In the third, the boat is moored and needs "vor-anker": "Ablegen" leads to
// "in-fahrt", then "Anker werfen" to the goal.
test.each<[string, string, string, string[], string]>([
  ['land', 'Abfahrt', 'Abfahrt', ['Abfahrt', 'Ankunft'], 'erst Ankunft'],
  [
    'land',
    'Abfahrt',
    'Abfahrt',
    ['Abfahrt', 'Anhalten', 'Ankunft', 'Ankunft'],
    'erst Anhalten oder Ankunft',
  ],
  [
    'wasser',
    'Anlegen',
    'Anker lichten',
    ['Ablegen', 'Anker lichten', 'Anker werfen', 'Anlegen'],
    'erst Ablegen, dann Anker werfen',
  ],
  ['wasser', 'Anker werfen', 'Anlegen', ['Anker lichten', 'Anlegen'], 'erst Anker lichten'],
  ['wasser', 'Anker werfen', 'Anlegen', ['Anlegen'], 'jetzt nicht möglich'],
])('on %s after „%s“, „%s“ asks for what has to come first (%j)', (welt, war, soll, da, grund) => {
  // A single event sets the status even where its own rule would not have allowed it from the
  // start, as with "Anker werfen" on a moored boat.
  const stand = Status.rechnen([ereignis(war, '08:00')], OHNE_ARTEN, welt, JETZT);
  expect(
    Status.pruefen(Status.regelFuer({ bezeichnung: soll }, welt), stand, regeln(welt, ...da)),
  ).toEqual({ erlaubt: false, statusName: stand.name, grund });
});

test('kinds without a rule, possible events and aircraft are never blocked', () => {
  const boot = Status.rechnen([], OHNE_ARTEN, 'wasser', JETZT);
  const flugzeug = Status.rechnen([], OHNE_ARTEN, 'luft', JETZT);
  const lichten = Status.regelFuer({ bezeichnung: 'Anker lichten' }, 'wasser');
  expect(Status.pruefen(null, boot, []).erlaubt).toBe(true);
  expect(
    Status.pruefen(Status.regelFuer({ bezeichnung: 'Ablegen' }, 'wasser'), boot, []).erlaubt,
  ).toBe(true);
  // The rule asks for "vor-anker", but with no status in effect it blocks nothing.
  expect(Status.pruefen(lichten, flugzeug, []).erlaubt).toBe(true);
});

const OHNE_ZIEL = 'Bitte wählen, in welchen Status das Ereignis das Fahrzeug bringt.';
const OHNE_START = 'Bitte wählen, in welchem Status das Ereignis möglich ist.';

// Lists may come as an array or as text with commas; unknown and repeated statuses drop out.
// "keine" clears the list, while a list without a target is refused.
test.each([
  [
    ['stillstand', ' stillstand ', 'schwebend'],
    'in-fahrt',
    { gilt: 'stillstand', danach: 'in-fahrt' },
  ],
  ['in-fahrt,vor-anker', 'festgemacht', { gilt: 'in-fahrt,vor-anker', danach: 'festgemacht' }],
  ['in-fahrt', 'keine', { gilt: '', danach: 'keine' }],
  ['', '', { gilt: '', danach: '' }],
  ['in-fahrt', '', { fehler: { danachStatus: OHNE_ZIEL } }],
  [
    [],
    'fliegt',
    { fehler: { danachStatus: 'Diesen Status gibt es nicht.', giltImStatus: OHNE_START } },
  ],
])('a rule possible in %j and leading to „%s“ is read as %j', (gilt, danach, erwartet) => {
  const ergebnis = Status.regelNormal({ giltImStatus: gilt, danachStatus: danach });
  // Success and failure are brought into one shape, so that a row can expect either.
  expect(
    ergebnis.ok
      ? { gilt: ergebnis.werte.giltImStatus, danach: ergebnis.werte.danachStatus }
      : { fehler: ergebnis.fehler },
  ).toEqual(erwartet);
});

test('a status is named without its world', () => {
  // With no world given, the name comes from the list of all statuses and loses its bracketed
  // world.
  expect(Status.statusName('', 'vor-anker')).toBe('Vor Anker');
  expect(Status.statusName('land', 'festgemacht')).toBe('Festgemacht');
  expect(Status.statusName('land', 'schwebend')).toBe('');
});
