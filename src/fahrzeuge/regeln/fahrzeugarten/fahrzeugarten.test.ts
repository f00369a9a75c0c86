/*
 * Exercises the tree of vehicle kinds through its public index: reading it, changing it, storing
 * and reloading it, and the fields, suggestions and suitability points that hang on it. The
 * functions share one module-wide set of adaptations, so calls within a test build on each other
 * and their order matters. Each test therefore starts from a reset, and rows of a table do not see
 * each other's changes.
 */
import { beforeEach, expect, test } from 'vitest';
import * as Fahrzeugarten from './index.ts';

// Called without a document, this puts the untouched tree back; without it, kinds such as fa-1
// would carry over into the next test.
beforeEach(() => Fahrzeugarten.konfigurieren());

test('the untouched tree offers the 19 kinds in the order of their table, without groups', () => {
  // The worlds, boot and segelboot are missing because their group mark makes them unavailable to
  // vehicles. The order comes from walking the tree, depth first.
  expect(Fahrzeugarten.alle().map(({ id }) => id)).toEqual([
    'auto',
    'motorrad',
    'transporter',
    'lkw',
    'wohnmobil',
    'wohnwagen',
    'anhaenger',
    'bootstrailer',
    'motorboot',
    'segelboot-monohull',
    'segelboot-katamaran',
    'segelboot-jolle',
    'schlauchboot',
    'jetski',
    'hausboot',
    'beiboot',
    'paddelboot',
    'wasser-sonstiges',
    'flugzeug',
  ]);
});

test('the root can be named but is no kind', () => {
  expect(Fahrzeugarten.art('alle')).toBeNull();
  expect(Fahrzeugarten.knoten('alle')).toMatchObject({ name: 'Alle Fahrzeuge', eltern: null });
  // The root has no parent, so the climb ends after one step. The longer chain below shows that
  // the kind itself comes first and the root last.
  expect(Fahrzeugarten.vorfahren('alle')).toEqual(['alle']);
  expect(Fahrzeugarten.vorfahren('segelboot-jolle')).toEqual([
    'segelboot-jolle',
    'segelboot',
    'boot',
    'wasser',
    'alle',
  ]);
});

test('a kind of another device stands for a land vehicle without fields', () => {
  expect(Fahrzeugarten.art('fa-fremd')).toBeNull();
  expect(Fahrzeugarten.artSicher('fa-fremd')).toMatchObject({
    id: 'fa-fremd',
    name: 'Art unbekannt',
    welt: 'land',
    unbekannt: true,
  });
  expect(Fahrzeugarten.felder('fa-fremd')).toEqual([]);
  expect(Fahrzeugarten.vorfahren('fa-fremd')).toEqual([]);
  // The chain of an unknown kind is empty, and a check over an empty list is true, so such a kind
  // does not count as hidden.
  expect(Fahrzeugarten.sichtbar('fa-fremd')).toBe(true);
});

test('hiding a group hides everything below it, and nothing is lost', () => {
  // The name stays as it was; the third argument alone sets the hidden mark.
  Fahrzeugarten.aendern('segelboot', 'Segelboot', 'ja');
  const ids = (mit: boolean) => Fahrzeugarten.baum(mit).map(({ id }) => id);
  expect(ids(false).filter((id) => id.startsWith('segelboot'))).toEqual([]);
  // The four are segelboot itself and its three built-in kinds, which are still in the tree.
  expect(ids(true).filter((id) => id.startsWith('segelboot'))).toHaveLength(4);
  expect(Fahrzeugarten.sichtbar('segelboot-katamaran')).toBe(false);
  const katamaran = Fahrzeugarten.verwaltung().find(({ id }) => id === 'segelboot-katamaran');
  // The kind has no mark of its own, hence ausgeblendet false; verdeckt tells that a node above it
  // is hidden. The depth is one less than in baum, where alle is 0, wasser 1, boot 2, segelboot 3
  // and this kind 4.
  expect(katamaran).toMatchObject({ ausgeblendet: false, verdeckt: true, tiefe: 3 });
});

// The worlds have no fields of their own, so a kind directly below one borrows from a standard
// kind: boot for wasser, auto for land, flugzeug for luft. segelboot and wohnwagen hand down their
// own lists.
test.each([
  ['segelboot', 'wasser', 'mmsi', 'registriernummer'],
  ['wasser', 'wasser', 'mmsi', 'registriernummer'],
  ['land', 'land', 'aufbau', 'kennzeichen'],
  ['luft', 'luft', 'reisegeschwindigkeit', 'registriernummer'],
  ['wohnwagen', 'land', 'zugfahrzeuge', 'kennzeichen'],
])('a kind below „%s“ gets its world, fields and identifier', (eltern, welt, feld, kennung) => {
  expect(Fahrzeugarten.anlegen('fa-1', ' Mein   Ding ', eltern)).toEqual({ ok: true, id: 'fa-1' });
  // The parent is itself an own kind, so the search for fields has to climb past fa-1 to reach a
  // built-in node.
  expect(Fahrzeugarten.anlegen('fa-2', 'Darunter', 'fa-1').ok).toBe(true);
  for (const id of ['fa-1', 'fa-2']) {
    expect(Fahrzeugarten.art(id)?.welt).toBe(welt);
    expect(Fahrzeugarten.felder(id).map(({ key }) => key)).toContain(feld);
    expect(Fahrzeugarten.kennungFeld(id)).toBe(kennung);
    // World, fields and identifier field are handed down but not the starting values: wohnwagen
    // starts with antrieb ohne, a kind below it does not.
    expect(Fahrzeugarten.vorgabe(id)['antrieb']).toBeUndefined();
  }
  // Own kinds follow the built-in ones among siblings, so the new one is last. Its name has lost
  // the outer spaces, and the inner run has shrunk to one.
  expect(Fahrzeugarten.kinder(eltern).at(-1)?.name).toBe('Mein Ding');
  // Having fa-2 below it does not turn fa-1 into a mere group: a vehicle can still have it.
  expect(Fahrzeugarten.alle().map(({ id }) => id)).toContain('fa-1');
});

test('names are unique among siblings only', () => {
  Fahrzeugarten.anlegen('fa-1', 'Trimaran', 'segelboot');
  // Case and outer spaces do not make a name different.
  expect(Fahrzeugarten.anlegen('fa-2', ' trimaran ', 'segelboot')).toEqual({
    ok: false,
    fehler: { name: 'Unter dieser Gruppe gibt es schon eine Art mit diesem Namen.' },
  });
  // The refused call stored nothing, so its identifier is free, and below another parent the name
  // is too.
  expect(Fahrzeugarten.anlegen('fa-2', 'Trimaran', 'motorboot').ok).toBe(true);
  // Both problems come back in one answer, each under the key of its input. The root is no valid
  // parent.
  expect(Fahrzeugarten.anlegen('fa-3', ' ', 'alle')).toEqual({
    ok: false,
    fehler: {
      name: 'Bitte einen Namen eingeben, zum Beispiel „Trimaran“.',
      eltern: 'Bitte wählen, unter welcher Gruppe die Art stehen soll.',
    },
  });
});

test('the worlds can be neither changed nor deleted', () => {
  // The answer uses the key allgemein, as the refusal concerns the node and not one input.
  expect(Fahrzeugarten.aendern('land', 'Straße', false)).toEqual({
    ok: false,
    fehler: { allgemein: 'Diese Art lässt sich nicht ändern.' },
  });
  expect(Fahrzeugarten.loeschen('wasser', [])).toEqual({
    ok: false,
    fehler: { allgemein: 'Diese Art lässt sich nicht löschen.' },
  });
});

test('a renamed kind keeps its identifier, and saving it again changes nothing', () => {
  const umbenannt = { ok: true, id: 'auto', geaendert: true };
  expect(Fahrzeugarten.aendern('auto', 'Pkw', 'nein')).toEqual(umbenannt);
  // The second call brings the name that is already in place, so the result differs in geaendert
  // alone.
  expect(Fahrzeugarten.aendern('auto', 'Pkw', 'nein')).toEqual({ ...umbenannt, geaendert: false });
  expect(Fahrzeugarten.artSicher('auto').name).toBe('Pkw');
});

test('a used kind stays; an unused one goes with all below it, and only built-in ones return', () => {
  Fahrzeugarten.anlegen('fa-1', 'Trimaran', 'segelboot');
  // The second argument lists the kinds in use. segelboot-jolle lies below segelboot and blocks
  // the deletion; auto lies elsewhere and has no say.
  expect(Fahrzeugarten.loeschen('segelboot', ['auto', 'segelboot-jolle'])).toEqual({
    ok: false,
    fehler: {
      allgemein:
        '„Segelboot“ wird von einem Fahrzeug benutzt (oder eine Untergruppe davon). Benutzte Arten lassen sich nur ausblenden.',
    },
  });
  // With auto alone in use nothing stands in the way. The names start with the node itself, then
  // follow the tree order, own kinds after built-in ones.
  expect(Fahrzeugarten.loeschen('segelboot', ['auto'])).toEqual({
    ok: true,
    namen: [
      'Segelboot',
      'Segelboot Monohull',
      'Segelboot Katamaran',
      'Segelboot Jolle oder Kleinboot',
      'Trimaran',
    ],
  });
  expect(Fahrzeugarten.art('fa-1')).toBeNull();
  // Five nodes were deleted but four return: Trimaran was an own kind and is gone for good.
  expect(Fahrzeugarten.wiederherstellen()).toEqual({ ok: true, anzahl: 4 });
  expect(Fahrzeugarten.art('segelboot-jolle')?.name).toBe('Segelboot Jolle oder Kleinboot');
  expect(Fahrzeugarten.art('fa-1')).toBeNull();
});

test('cleaning up keeps the worlds and the way to every used kind', () => {
  // An identifier that the tree does not know is passed over without an error.
  Fahrzeugarten.bereinigen(['auto', 'fa-unbekannt']);
  expect(Fahrzeugarten.baum(true).map(({ id }) => id)).toEqual([
    'alle',
    'land',
    'auto',
    'wasser',
    'luft',
  ]);
  // boot was removed by the cleaning, yet a kind below wasser still takes its fields: they are
  // looked up in the built-in table, not in the tree that is left.
  Fahrzeugarten.anlegen('fa-1', 'Floß', 'wasser');
  expect(Fahrzeugarten.felder('fa-1').map(({ key }) => key)).toContain('heimathafen');
});

test('the stored document brings the same tree back', () => {
  // The steps put an own kind, a rename, a created point and a deletion into one document.
  Fahrzeugarten.anlegen('fa-1', 'Trimaran', 'segelboot');
  Fahrzeugarten.aendern('fa-1', 'Dreirumpfboot', 'nein');
  Fahrzeugarten.eignungAnlegen('ep-1', 'Hundetauglich', true);
  Fahrzeugarten.loeschen('jetski', []);
  // Going through JSON proves that the document is plain data; a Map left inside would come out as
  // an empty object.
  const gespeichert = JSON.parse(JSON.stringify(Fahrzeugarten.dokument()));
  const vorher = Fahrzeugarten.verwaltung();
  // The reset between saving and loading makes sure that the tree compared below comes from the
  // document and not from leftover state.
  Fahrzeugarten.konfigurieren();
  expect(Fahrzeugarten.dokument()).toEqual({
    id: 'fahrzeugarten',
    eigene: [],
    ueberschreibung: {},
  });
  Fahrzeugarten.konfigurieren(gespeichert);
  expect(Fahrzeugarten.verwaltung()).toEqual(vorher);
  expect(Fahrzeugarten.dokument()).toEqual(gespeichert);
});

test('a damaged document neither hangs nor breaks the tree', () => {
  // fa-a and fa-b are each other's parent, and the parent of fa-c does not exist.
  Fahrzeugarten.konfigurieren({
    eigene: [
      { id: 'fa-a', name: 'A', eltern: 'fa-b' },
      { id: 'fa-b', name: 'B', eltern: 'fa-a' },
      { id: 'fa-c', name: 'C', eltern: 'fa-weg' },
    ],
    eignung: [{ id: '', name: 'ohne Kennung', vorgabe: true }],
  });
  // Kinds already found are skipped, so the walk stops when fa-b leads back to fa-a, and the start
  // is not its own descendant.
  expect(Fahrzeugarten.nachkommen('fa-a')).toEqual(['fa-b']);
  // Going up, the loop alternates between the two kinds until the limit MAX_TIEFE of 20 cuts it
  // off.
  expect(Fahrzeugarten.vorfahren('fa-a')).toHaveLength(20);
  // With no built-in node above it, the kind falls back to the world land.
  expect(Fahrzeugarten.art('fa-c')?.welt).toBe('land');
  // None of the three hangs on the root, so a walk from there meets just the 19 built-in kinds.
  expect(Fahrzeugarten.alle()).toHaveLength(19);
});

test('fields come from the catalogue, with what a kind says differently', () => {
  const feld = (artId: string, key: string) =>
    Fahrzeugarten.felder(artId).find((f) => f.key === key);
  // An aircraft keeps the key breite and changes the label, so values stay under one key across
  // kinds.
  expect(feld('flugzeug', 'breite')).toMatchObject({ label: 'Spannweite', einheit: 'm' });
  expect(feld('auto', 'breite')?.label).toBe('Breite');
  // The options differ by kind as well: the same key has five for wohnmobil and seven for auto,
  // while lkw lacks the field.
  expect(feld('wohnmobil', 'aufbau')?.optionen).toHaveLength(5);
  expect(feld('auto', 'aufbau')?.optionen).toHaveLength(7);
  expect(feld('lkw', 'aufbau')).toBeUndefined();
  // The lengths pin the field lists as a whole, so adding or removing a field for one of these
  // kinds has to be matched here.
  expect(
    ['lkw', 'anhaenger', 'motorboot', 'motorrad', 'flugzeug'].map(
      (id) => Fahrzeugarten.felder(id).length,
    ),
  ).toEqual([27, 24, 30, 23, 19]);
});

test('the fields of a car stand in its groups', () => {
  // Order counts as well as membership, for the groups and for the fields within each.
  expect(
    Fahrzeugarten.gruppen('auto').map(({ titel, felder }) => [titel, felder.map((f) => f.key)]),
  ).toEqual([
    [
      'Fahrzeug',
      ['marke', 'modell', 'typ', 'baujahr', 'erstzulassung', 'kennzeichen', 'fin', 'plaetze'],
    ],
    ['Einordnung und Eignung', ['antrieb', 'zustand', 'auslegung', 'eignung', 'aufbau']],
    ['Maße', ['laenge', 'breite', 'hoehe']],
    ['Gewichte', ['leergewicht', 'gesamtgewicht', 'zuglast', 'stuetzlast']],
    [
      'Kraftstoff und Geschwindigkeit',
      ['kraftstoff', 'hoechstgeschwindigkeit', 'reisegeschwindigkeit'],
    ],
    ['Achsen und Maut', ['achsen', 'mautklasse']],
    ['Versicherung', ['versicherung', 'versicherungsnummer', 'schadenTelefon']],
  ]);
});

test('suitability follows the world, and trailers never pull', () => {
  const punkte = (artId: string) => Fahrzeugarten.eignungListe(artId).map(({ wert }) => wert);
  expect(punkte('auto')[0]).toBe('anhaenger_ziehen');
  expect(punkte('anhaenger')).not.toContain('anhaenger_ziehen');
  expect(punkte('anhaenger')).toContain('transport');
  // No built-in point names the world luft, and the reset left no created points, so the list is
  // empty.
  expect(punkte('flugzeug')).toEqual([]);
  // The answer rests on the field zugfahrzeuge, which a trailer's list has and a car's does not.
  expect(Fahrzeugarten.istAnhaenger('bootstrailer')).toBe(true);
  expect(Fahrzeugarten.istAnhaenger('auto')).toBe(false);
});

// fa-trimaran has no suggestion of its own and takes the one of segelboot. motorboot finds none up
// to the root, and then the key eignung is left out instead of holding an empty list.
test.each([
  ['bootstrailer', { antrieb: 'ohne', eignung: ['transport'] }],
  ['wohnmobil', { eignung: ['uebernachten', 'kochen', 'bad_wc'] }],
  ['fa-trimaran', { eignung: ['segeln'] }],
  ['motorboot', {}],
  ['flugzeug', {}],
])('a new vehicle of the kind „%s“ starts with what the kind suggests', (artId, vorgabe) => {
  // Created for every row, though one row uses it; the others show that it does not affect them.
  Fahrzeugarten.anlegen('fa-trimaran', 'Trimaran', 'segelboot');
  expect(Fahrzeugarten.vorgabe(artId)).toEqual(vorgabe);
});

test('created points are offered in every world; only preset ones count for activities', () => {
  Fahrzeugarten.eignungAnlegen('ep-eigen', 'Mit Sonnensegel', false);
  Fahrzeugarten.eignungAnlegen('ep-liste', 'Hundetauglich', true);
  // The preset point comes first although it was created second: the user's own points go last.
  expect(Fahrzeugarten.eignungListe('flugzeug')).toEqual([
    { wert: 'ep-liste', label: 'Hundetauglich', vorgegeben: true, eigen: false, entwickler: true },
    { wert: 'ep-eigen', label: 'Mit Sonnensegel', vorgegeben: false, eigen: true },
  ]);
  const optionen = Fahrzeugarten.felder('auto').find(({ key }) => key === 'eignung')?.optionen;
  // The form marks an own point in its label; the list above keeps the plain name.
  expect(optionen?.at(-1)).toEqual({ wert: 'ep-eigen', label: 'Mit Sonnensegel (eigener Punkt)' });
  // The four stand for a built-in point, a preset one, an own one and one unknown on this device.
  expect(
    ['segeln', 'ep-liste', 'ep-eigen', 'ep-fremd'].map(Fahrzeugarten.eignungFuerAktivitaeten),
  ).toEqual([true, true, false, false]);
});

// 61 characters is the first length above the limit of 60. SEGELN collides with a built-in label,
// hundetauglich with the point created at the start of the test.
test.each([
  ['', 'Bitte einen Namen eingeben, zum Beispiel „Hundetauglich“.'],
  ['x'.repeat(61), 'Bitte höchstens 60 Zeichen eingeben.'],
  [' SEGELN ', 'Diesen Punkt gibt es schon.'],
  ['hundetauglich', 'Diesen Punkt gibt es schon.'],
])('the point „%s“ is refused', (name, meldung) => {
  Fahrzeugarten.eignungAnlegen('ep-1', 'Hundetauglich', false);
  expect(Fahrzeugarten.eignungAnlegen('ep-2', name, false)).toEqual({
    ok: false,
    fehler: { name: meldung },
  });
});

// The rows 14.99 and 15 show that a limit belongs to the class above it. A length may be text with
// a decimal comma; zero, words and null give no class, and neither do the kinds beiboot and auto.
test.each([
  ['motorboot', 6, 'Klein'],
  ['motorboot', '9,0', 'Mittel'],
  ['motorboot', 14.99, 'Groß'],
  ['motorboot', 15, 'Sehr groß'],
  ['motorboot', '0', undefined],
  ['motorboot', 'lang', undefined],
  ['motorboot', null, undefined],
  ['beiboot', 3, undefined],
  ['auto', 5, undefined],
])(
  'a vehicle of the kind „%s“ with a length of %s has the size class %s',
  (artId, laenge, name) => {
    expect(Fahrzeugarten.groessenklasse(artId, laenge)?.name).toBe(name);
  },
);
