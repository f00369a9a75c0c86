/*
 * Tests the kinds of events and the quick buttons that are filled with them. Each test opens its
 * own `neueTuer()`, so a kind has to be created or secured before it can be looked up by name.
 * Changes are made with and without the entry a form started from, because the two ways treat
 * untouched fields differently.
 */
import { expect, test } from 'vitest';
import { gelungen, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { artNamens } from './beispiele/logbuch.ts';

const werteVon = async (tuer: Daten, id: string) =>
  (await tuer.ereignisartLaden(id))?.aktuell.werte;
const namen = (liste: readonly { name: string }[]) => liste.map(({ name }) => name);

test('calls at once create each name once', async () => {
  const tuer = neueTuer();
  // The calls overlap on purpose: each could find a name free before another has stored it.
  await Promise.all([
    tuer.ereignisartAnlegen({ bezeichnung: ' anlegen ' }),
    tuer.wasserArtenSichern(),
    tuer.ereignisartenVorauswahlUebernehmen(),
    tuer.ereignisartenVorauswahlUebernehmen(),
  ]);
  // 13 is the count of different names over the four calls; the repeated one adds none.
  expect(await tuer.ereignisartenListe()).toHaveLength(13);
  expect(await tuer.ereignisartAnlegen({ bezeichnung: 'TANKEN' })).toMatchObject({
    fehler: { bezeichnung: 'Diese Art gibt es schon.' },
  });
  const versorgung = await werteVon(tuer, await artNamens(tuer, 'Ver- und Entsorgung'));
  expect(versorgung?.fragen).toContain('vorgang');
});

// Each row is laid over a valid kind, so the refusal comes from the row alone. A rule on the
// status needs a status that follows, `navi` needs its question, and a blank name counts as none.
test.each([
  [{ giltImStatus: ['in-fahrt'] }, 'danachStatus'],
  [{ wirkungen: ['navi'] }, 'wirkungen'],
  [{ bezeichnung: ' ' }, 'bezeichnung'],
])('a kind with %j is refused at %s', async (roh, key) => {
  // `toEqual` also makes sure that no second field is refused.
  expect(await neueTuer().ereignisartAnlegen({ bezeichnung: 'Wende', ...roh })).toEqual({
    ok: false,
    fehler: { [key]: expect.any(String) },
  });
});

test('a change keeps what it does not name, and an action that its lists only repeat', async () => {
  const tuer = neueTuer();
  // This kind has an `aktion` but no lists of questions and effects.
  const roh = {
    bezeichnung: 'Los',
    aktion: 'navi',
    zuordnung: { land: 'ja' },
    checkliste: 'x'.repeat(700),
  };
  const { id } = gelungen(await tuer.ereignisartAnlegen({ ...roh, ausgeblendet: 'ja' }));
  const aendern = (mehr: object) => tuer.ereignisartAendern(id, { bezeichnung: 'Los', ...mehr });
  // `ziel` and `navi` are what the action `navi` already stands for, so spelling them out is no
  // change.
  expect(await aendern({ fragen: ['ziel'], wirkungen: ['navi'] })).toMatchObject({
    geaendert: false,
  });
  // Empty lists are a statement of their own, unlike missing ones: they clear `aktion`.
  // `zuordnung` is not named and keeps `land`.
  await aendern({ fragen: [], wirkungen: [], checkliste: '' });
  expect(await werteVon(tuer, id)).toEqual({
    ...roh,
    aktion: '',
    ausgeblendet: 'nein',
    zuordnung: { alle: 'nein', land: 'ja' },
    giltImStatus: '',
    danachStatus: '',
    fragen: [],
    wirkungen: [],
    checkliste: '',
  });
});

test('a suggested kind that a form only spells out is unchanged, also the first time', async () => {
  const tuer = neueTuer();
  await tuer.ereignisartenAusVorschlaegen();
  const id = await artNamens(tuer, 'Notiz');
  const gezeigt = (await tuer.ereignisartLaden(id))?.aktuell;
  // The form sends null, an empty list and an empty text for fields that a suggested kind has
  // never stored. None of them may count as a change.
  const formular = { bezeichnung: 'Notiz', zuordnung: null, giltImStatus: [], danachStatus: '' };
  const speichern = (mehr = {}) => tuer.ereignisartAendern(id, { ...formular, ...mehr }, gezeigt);
  expect(await speichern()).toMatchObject({ geaendert: false });
  expect(await speichern({ danachStatus: 'faehrt' })).toMatchObject({ ok: false });
  expect(await speichern({ zuordnung: { land: 'ja' } })).toMatchObject({ geaendert: true });
});

test('empty lists alone switch an older action off', async () => {
  const tuer = neueTuer();
  const { id } = gelungen(await tuer.ereignisartAnlegen({ bezeichnung: 'Los', aktion: 'navi' }));
  const leer = { bezeichnung: 'Los', fragen: [], wirkungen: [] };
  // `aktion` itself is not named here; the lists alone have to clear it.
  expect(await tuer.ereignisartAendern(id, leer)).toMatchObject({ geaendert: true });
  expect((await tuer.schnellknoepfeFuerFahrzeugart('auto')).angebot.ereignisse).toContainEqual(
    expect.objectContaining({ name: 'Los', ablauf: false }),
  );
});

test('a boat is offered no departure, unless an entry has it already', async () => {
  const tuer = neueTuer();
  await tuer.ereignisartenAusVorschlaegen();
  const abfahrt = await artNamens(tuer, 'Abfahrt');
  const ids = async (behalte: string[]) =>
    (await tuer.ereignisartenFuerFahrzeugart('motorboot', behalte)).map(({ objekt }) => objekt.id);
  // Without an id to keep, only the vehicle kind decides. An entry that already has the kind
  // passes its id, so its form can still show it.
  expect(await ids([])).not.toContain(abfahrt);
  expect(await ids([abfahrt])).toContain(abfahrt);
});

test.each([
  ['auto', ['Notiz', 'Foto', 'Verantwortlicher Wechsel']],
  ['motorboot', ['Notiz', 'Foto', 'Verantwortlicher Wechsel', 'Kurswechsel']],
  ['flugzeug', ['Abfahrt', 'Ankunft', 'Notiz', 'Foto', 'Verantwortlicher Wechsel']],
])('the standard buttons of %s', async (artId, erste) => {
  const tuer = neueTuer();
  await tuer.ereignisartenVorauswahlUebernehmen();
  // Nobody has set buttons here, which `standard` reports. The end of the row is the same for the
  // three vehicles, only its beginning differs.
  const { knoepfe, standard } = await tuer.schnellknoepfeFuerFahrzeugart(artId);
  expect(namen(knoepfe)).toEqual([...erste, 'Wetter', 'Karte', 'Ver- und Entsorgung']);
  expect(standard).toBe(true);
});

test('buttons are inherited down the tree, and cut to the count of the device', async () => {
  const tuer = neueTuer();
  await tuer.wasserArtenSichern();
  const ablegen = `e:${await artNamens(tuer, 'Ablegen')}`;
  // The keys count places from 1: the photo in third place repeats the first, and the fourth names
  // a kind that does not exist. The empty second place is allowed.
  expect(
    await tuer.schnellknoepfeSetzen('wasser', ['f:foto', '', 'f:foto', 'e:fort']),
  ).toMatchObject({
    fehler: { s3: '„Foto“ liegt schon auf Knopf 1.', s4: expect.stringContaining('nicht (mehr)') },
  });
  // Three settings are written at once, and none may overwrite another.
  await Promise.all([
    tuer.schnellknoepfeSetzen('wasser', [ablegen, '', 'f:foto', 'f:notiz']),
    tuer.schnellknoepfeSetzen('motorboot', []),
    tuer.geraetKnoepfeSetzen(1),
  ]);
  // An empty assignment is still the boat's own, so resetting it is a change. After that the one
  // of `wasser` applies.
  expect(await tuer.schnellknoepfeZuruecksetzen('motorboot')).toMatchObject({ geaendert: true });
  const belegung = await tuer.schnellknoepfeFuerFahrzeugart('motorboot');
  expect(belegung).toMatchObject({
    von: 'wasser',
    eigene: false,
    versteckt: 1,
    knoepfe: [{ name: 'Foto' }],
  });
  // A button that finds no room on the device has to stay within reach among the other functions.
  expect(namen(belegung.sonstige.funktionen)).toContain('Notiz');
});

test('a form that stood open keeps the rule and the vehicles set meanwhile, and no effect loses its question', async () => {
  const tuer = neueTuer();
  await tuer.ereignisartenSichern([{ bezeichnung: 'Maut', fragen: ['betrag'], wirkungen: [] }]);
  const id = await artNamens(tuer, 'Maut');
  const gezeigt = (await tuer.ereignisartLaden(id))?.aktuell;
  const formular = { ...gezeigt?.werte, zuordnung: { alle: 'ja' }, danachStatus: '' };
  const dort = { zuordnung: { alle: 'nein', land: 'ja' }, danachStatus: 'keine' };
  // The first save passes no shown entry, so its fields apply as sent and the stored question
  // becomes `text`.
  gelungen(await tuer.ereignisartAendern(id, { ...formular, ...dort, fragen: ['text'] }));
  gelungen(await tuer.ereignisartAendern(id, { ...formular, wirkungen: ['kosten'] }, gezeigt));
  // The open form changed only the effect, so the rule and the vehicles of the first save stay.
  // The question does not stay `text`: `kosten` needs `betrag`, which comes back with it.
  expect(await werteVon(tuer, id)).toMatchObject({
    ...dort,
    fragen: ['betrag'],
    wirkungen: ['kosten'],
  });
});
