/*
 * Runs raw form input through `pruefeWerte` and compares the values and messages that come back. A
 * table of cases covers the field types one value at a time, with the name check switched off.
 * Separate tests cover what the table can't show: the build year, the limit on vehicles and the
 * name itself. The messages are compared word for word, so a changed text in the rules has to be
 * changed here too.
 */
import { expect, test } from 'vitest';
import type { Feld, Feldtyp } from './feld.ts';
import { pruefeWerte } from './pruefung.ts';

/**
 * Handed in as the current year, so the results do not depend on the day the tests run.
 */
const JAHR = 2026;
const ZAHL = 'Bitte eine Zahl eingeben, zum Beispiel 2,5.';
/**
 * Expected for 'sieben' and for '7,5' alike: a whole number field has one message for no number
 * and for a fraction.
 */
const GANZ = 'Bitte eine ganze Zahl eingeben.';
const NEGATIV = 'Die Zahl darf nicht negativ sein.';
const DATUM = 'Bitte ein gültiges Datum eingeben.';
const JAHR_GANZ = 'Bitte das Jahr mit allen vier Ziffern eingeben, zum Beispiel 2026.';
const ZEIT = 'Bitte eine Uhrzeit eingeben, zum Beispiel 14:30.';
const WAHL = 'Bitte eine Möglichkeit aus der Liste wählen.';
const MERKMAL = 'Bitte bei jedem Merkmal Name und Wert eingeben.';
/**
 * Mixes plain options with one that has a label. The value 'b' is accepted, while the label 'Be'
 * is refused.
 */
const ABC = { optionen: ['a', { wert: 'b', label: 'Be' }, 'c'] };

/**
 * A case without `meldung` expects success. Where only `mehr` is needed, `undefined` holds the
 * place of the message.
 */
type Fall = [typ: Feldtyp, eingabe: unknown, wert: unknown, meldung?: string, mehr?: Partial<Feld>];

/**
 * Some inputs appear twice on purpose: '12.345' is 12.345 in a plain field but 12345 with
 * `tausender`, while '0.125' stays a fraction even there.
 */
const FAELLE: Fall[] = [
  ['zahl', '2,5', 2.5],
  ['zahl', ' 2 , 5 ', 2.5],
  ['zahl', 2.5, 2.5],
  ['zahl', ' ', null],
  ['zahl', undefined, null],
  ['zahl', '1.234,5', null, ZAHL],
  ['zahl', '1,234.5', null, ZAHL],
  ['zahl', '12.345', 12.345],
  ['zahl', '12.345', 12_345, undefined, { tausender: true }],
  ['zahl', ' 1.234.567,5 ', 1_234_567.5, undefined, { tausender: true }],
  ['zahl', '0.125', 0.125, undefined, { tausender: true }],
  ['zahl', '1234.567', 1234.567, undefined, { tausender: true }],
  ['zahl', 12.345, 12.345, undefined, { tausender: true }],
  ['zahl', '+3', null, ZAHL],
  ['zahl', '.5', null, ZAHL],
  ['zahl', '5.', null, ZAHL],
  ['zahl', '-3', null, NEGATIV, { min: -10 }],
  ['zahl', '4', null, 'Der Wert muss mindestens 5 sein.', { min: 5 }],
  ['zahl', '1001', null, 'Der Wert darf höchstens 1000 sein.', { max: 1000 }],
  ['ganzzahl', '7.0', 7],
  ['ganzzahl', '7,5', null, GANZ],
  ['ganzzahl', 'sieben', null, GANZ],
  ['datum', '2024-02-29', '2024-02-29'],
  ['datum', '2025-02-29', null, DATUM],
  ['datum', '1900-02-29', null, DATUM],
  ['datum', '2025-4-01', null, DATUM],
  ['datum', '2025-04-31', null, DATUM],
  ['datum', '0026-04-30', null, JAHR_GANZ],
  ['datum', '2025-00-10', null, DATUM],
  ['zeit', ' 23:59 ', '23:59'],
  ['zeit', '24:00', null, ZEIT],
  ['zeit', '9:30', null, ZEIT],
  ['text', '  ', null],
  ['text', ' Kiel ', 'Kiel', undefined, { maxLaenge: 4 }],
  ['text', 'Kiel!', 'Kiel!', 'Bitte höchstens 4 Zeichen eingeben.', { maxLaenge: 4 }],
  ['auswahl', 'b', 'b', undefined, ABC],
  ['auswahl', '', null, undefined, ABC],
  ['auswahl', 'Be', 'Be', WAHL, ABC],
  ['mehrfach', ['c', 'x', 'a', 'c'], ['a', 'c'], undefined, ABC],
  ['mehrfach', 'a', [], undefined, ABC],
  ['reihenfolge', ['c', 'x', 'a', 'c'], ['c', 'a'], undefined, ABC],
  ['fahrzeuge', [' fz-1 ', '', null, 'fz-2', 'fz-1'], ['fz-1', 'fz-2']],
  ['liste', [{ einheit: ' ' }, null], []],
  [
    'liste',
    [{ name: ' Kabel ', wert: 25, einheit: 'm', bezug: '' }],
    [{ name: 'Kabel', wert: '25', einheit: 'm' }],
  ],
  ['liste', [{ einheit: 'm' }], [{ name: '', wert: '', einheit: 'm' }], MERKMAL],
  [
    'liste',
    [{ name: 'a' }, { name: 'b', wert: '1', bezug: 'x'.repeat(41) }, { name: 'c', wert: '1' }],
    [
      { name: 'a', wert: '' },
      { name: 'b', wert: '1', bezug: 'x'.repeat(41) },
      { name: 'c', wert: '1' },
    ],
    'Die Bezugsgröße darf höchstens 40 Zeichen haben.',
  ],
];

// `mehr` is spread last, so a case can add limits or options to the field. Without the name check,
// `x` is the only key in the result.
test.each(FAELLE)('„%s“ reads %j as %j', (typ, eingabe, wert, meldung, mehr) => {
  const feld: Feld = { key: 'x', label: 'X', typ, ...mehr };
  const ergebnis = pruefeWerte([feld], { x: eingabe }, JAHR, { ohneBezeichnung: true });
  // `ok` follows from the message alone, not from the value: the refused 'Be' comes back as a
  // value together with its message.
  expect(ergebnis).toEqual({
    ok: !meldung,
    werte: { x: wert },
    fehler: meldung ? { x: meldung } : {},
  });
});

// The key has to be 'baujahr', since the rule hangs on the key and not on the type.
test('a build year may be that of next year', () => {
  const feld: Feld = { key: 'baujahr', label: 'Baujahr', typ: 'ganzzahl', min: 1800 };
  // The name 'A' is filled in so that its own check adds no message to the result.
  const fehler = (baujahr: string) =>
    pruefeWerte([feld], { bezeichnung: 'A', baujahr }, JAHR).fehler;
  expect(fehler('2027')).toEqual({});
  const meldung = { baujahr: 'Bitte ein Baujahr zwischen 1800 und 2027 eingeben.' };
  expect(fehler('2028')).toEqual(meldung);
  expect(fehler('1799')).toEqual(meldung);
});

test('a list of vehicles ends at 100', () => {
  const feld: Feld = { key: 'x', label: 'X', typ: 'fahrzeuge' };
  // Six inputs give five identifiers, so 150 inputs hold 125 different ones, fz-0 to fz-124.
  // Cutting before removing duplicates would leave only 83, and the test would fail.
  const eingabe = Array.from({ length: 150 }, (_, i) => `fz-${Math.floor(i / 1.2)}`);
  const { werte } = pruefeWerte([feld], { x: eingabe }, JAHR);
  expect(werte['x']).toEqual(Array.from({ length: 100 }, (_, i) => `fz-${i}`));
});

test('a name is asked for, in the words of the operation if it has any', () => {
  // A single blank counts as no name, because the text is trimmed before it is compared.
  const fehler = (optionen = {}) => pruefeWerte([], { bezeichnung: ' ' }, JAHR, optionen).fehler;
  expect(fehler()).toEqual({
    bezeichnung: 'Bitte eine Bezeichnung eingeben, zum Beispiel „Fahrzeug A“.',
  });
  expect(fehler({ bezeichnungFehler: 'Name?' })).toEqual({ bezeichnung: 'Name?' });
  // Missing input is treated like an empty form and does not throw.
  expect(pruefeWerte([], null, JAHR, { ohneBezeichnung: true }).werte).toEqual({});
});
