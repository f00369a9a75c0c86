/*
 * Pins down how compositions of questions and effects are normalised, checked, worded and
 * extended, and which navigation link a destination yields on a device. The cases run against the
 * real module-level registers, so an entry registered in one test is still there for the tests
 * after it.
 */
import { expect, test } from 'vitest';
import * as Aktionen from '../aktionen.ts';
import * as Baukasten from './index.ts';

// Repeated and unknown identifiers vanish and register order wins, so foto, text, text, xyz
// becomes text, foto. An empty list of its own is enough to switch off the action navi.
test.each([
  [{ fragen: ['foto', 'text', 'text', 'xyz'] }, ['text', 'foto'], []],
  [{ aktion: 'navi' }, ['ziel'], ['navi']],
  [{ aktion: 'navi', fragen: [] }, [], []],
  [{ aktion: 'keine' }, [], []],
  [null, [], []],
])('the composition of %j', (werte, fragen, wirkungen) => {
  expect(Baukasten.zusammenstellung(werte)).toEqual({ fragen, wirkungen });
});

// A template whose lists were out of register order would come back reordered and fail here, as
// would one that draws a message.
test('every template is sound and in normal form', () => {
  for (const { fragen, wirkungen } of Baukasten.vorlagen()) {
    const geprueft = Baukasten.pruefeZusammenstellung({ fragen, wirkungen });
    expect(geprueft).toEqual({ gesetzt: true, fragen, wirkungen, fehler: {} });
  }
});

test.each([
  [[], ['fuellstand'], ['Frage „Tank“', 'Frage „Menge“', 'Frage „Voll getankt?“']],
  [['tank', 'menge', 'voll'], ['reichweite'], ['„Füllstand setzen“', '„Verbrauch rechnen“']],
  [[], ['kostenTreibstoff'], ['eine dieser Fragen: „Betrag“ oder „Literpreis“.']],
  [['literpreis'], ['kostenTreibstoff'], []],
  [
    ['verbraucher'],
    ['verbraucherEin', 'verbraucherAus'],
    ['ausschalten“ und „Verbraucher einschalten“'],
  ],
  [['ziel', 'zielOrt'], [], ['passen nicht zusammen']],
  [
    ['betrag', 'ort'],
    ['kosten', 'besuch'],
    ['hat eine eigene Seite', 'stellt seine eigenen Fragen'],
  ],
  [['ausstattung'], [], ['gehören zur Wirkung']],
])('what is wrong with the questions %j and the effects %j', (fragen, wirkungen, teile) => {
  // Compares the whole array, so the number and order of messages count, while each expected part
  // need only occur somewhere in its message.
  expect(Baukasten.fehlendeFragen({ fragen, wirkungen })).toEqual(
    teile.map((teil) => expect.stringContaining(teil)),
  );
});

test('a composition in words', () => {
  expect(Baukasten.ablaufText(Baukasten.vorlage('stoerung'))).toBe(
    'Festhalten: Ort und Zeit → Fragen: Text, Foto, Einschränkung, Reparieren bis → Wirkungen: Vorgang in der Werkstatt anlegen, Frist für die Reparatur setzen',
  );
});

test('a registered effect counts like the others, and nobody replaces or changes an entry', () => {
  expect(Baukasten.wirkungRegistrieren({ id: 'hupe', name: 'Hupen', braucht: ['text'] })).toBe(
    true,
  );
  expect(Baukasten.wirkungRegistrieren({ id: 'hupe', name: 'Anders' })).toBe(false);
  expect(Baukasten.frageRegistrieren({ id: 'namenlos' })).toBe(false);
  // Overwrites index 0 of a copy; the check below still asks for text, which proves the register
  // kept its own list.
  Object.assign(Baukasten.wirkung('hupe')?.braucht ?? [], ['foto']);
  expect(Baukasten.pruefeZusammenstellung({ wirkungen: ['hupe'] }).fehler).toEqual({
    wirkungen: '„Hupen“ braucht die Frage „Text“. Bitte ankreuzen.',
  });
});

// An iPad wins even when the device text also says Android. Half a surrogate pair must become the
// replacement character, because encodeURIComponent throws on it.
test.each([
  [' Hafen Kiel ', 'Android iPad', 'https://maps.apple.com/?daddr=Hafen%20Kiel'],
  ['A&q=B', 'android', 'geo:0,0?q=A%26q%3DB'],
  ['\ud83d', null, 'https://www.google.com/maps/dir/?api=1&destination=%EF%BF%BD'],
  ['  ', 'iPhone', null],
])('the link to %j on %s', (ziel, geraet, link) => {
  expect(Aktionen.naviLink(ziel, geraet)).toBe(link);
});
