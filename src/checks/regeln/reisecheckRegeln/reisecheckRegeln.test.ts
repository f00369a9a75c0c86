/*
 * Runs the rules that a check leaves behind through their whole life: matching an area text to a
 * name, handing requirements to places and areas, merging them with the rules already there,
 * listing them, and wording them for a later trip. The modules are reached through the index, with
 * two small builders for requirements and path links as their input. The merge and overview tests
 * make their rules with `regelWerte`, so they also depend on the values it fills in. No storage is
 * involved: the expectations are about returned plans, lists and texts.
 */
import { expect, test } from 'vitest';
import type { Werte } from '../../../kern/regeln/werte.ts';
import type { Ebene } from '../../../orte/regeln/gebiete/index.ts';
import type { Anforderung } from '../reisecheck/index.ts';
import * as ReisecheckRegeln from './index.ts';

/**
 * `mehr` is spread last, so it can replace any default, even the text. `satisfies` makes the
 * compiler complain here when a new member of `Anforderung` is required.
 */
function anforderung(bereich: string, text = 'Licht am Tag', mehr: Partial<Anforderung> = {}) {
  return {
    id: 'r1',
    bereich,
    kategorie: 'Wichtig',
    subjekt: 'trip',
    subjektArt: 'Reise',
    verkehr: 'Strasse',
    anforderung: text,
    nachweisArt: '',
    status: 'Fehlt',
    beleg: 'P1',
    erklaerung: '',
    vertrauen: 'hoch',
    widerspruch: false,
    quellen: [],
    ...mehr,
  } as const satisfies Anforderung;
}

/**
 * The id comes from the name, so links of the same name in two chains count as one area when
 * duplicates are dropped by id.
 */
function glied(name: string, ebene: Ebene | null = 'land') {
  return { id: `ge-${name}`, name, ebene };
}

test('an area text of three letters means only itself, a longer one also a longer name', () => {
  // „Rom“ has the three letters that a comparison needs, but the reverse direction, where the name
  // contains the text, needs four. So it misses „Romania“, while „Bayern“ finds „Oberbayern“. „EU“
  // is too short even for itself.
  const faelle: [string, string, boolean][] = [
    ['Kreis Nordfriesland, Dänemark', 'dänemark', true],
    ['Bayern', 'Oberbayern', true],
    ['Rom', 'Rom', true],
    ['Rom', 'Romania', false],
    ['EU', 'EU', false],
    ['', 'Dänemark', false],
  ];
  for (const [bereich, name, ergebnis] of faelle) {
    expect(ReisecheckRegeln.passt(bereich, name), `${bereich} / ${name}`).toBe(ergebnis);
  }
});

test('a requirement goes to the place or the deepest area that it names, or to every country', () => {
  // „Bayern“ fits the region at depth 2 and „Oberbayern“ at depth 3, and the deeper one wins.
  // „Umweltzone München“ goes to the place, because places are tried before areas and links of the
  // level `ort` are no areas. „Maut“ fits nothing and so goes to the first link of each chain; the
  // empty chain adds none.
  const de = glied('Deutschland');
  const ketten = [
    [de, glied('Bayern', 'region'), glied('Oberbayern', 'kreis'), glied('München', 'ort')],
    [],
    [glied('Österreich')],
  ];
  const orte = [{ id: 'or-1', name: 'München', landId: de.id }];
  const { ziele, ohneZiel, grund } = ReisecheckRegeln.zuordnen(
    [anforderung('Bayern'), anforderung('Umweltzone München'), anforderung('Maut')],
    ketten,
    orte,
  );
  // The order is that in which the targets were first hit, since they are collected in a map.
  expect(ziele.map(({ typ, name, anforderungen }) => [typ, name, anforderungen.length])).toEqual([
    ['gebiet', 'Oberbayern', 1],
    ['ort', 'München', 1],
    ['gebiet', 'Deutschland', 1],
    ['gebiet', 'Österreich', 1],
  ]);
  expect([ohneZiel, grund]).toEqual([0, null]);
  expect(ReisecheckRegeln.zuordnen([anforderung('Maut')], [], [])).toEqual({
    ziele: [],
    ohneZiel: 1,
    grund: 'kein-gebiet',
  });
});

test('a later check carries a rule on, and leaves alone what is newer, equal or switched off', () => {
  // Text, `subjektArt` and `verkehr` are the same by default, so these rules share one key and
  // meet in the merge unless a case changes one of the three.
  const werte = (datum: string, mehr: Partial<Anforderung> = {}, check = 'rc-1') =>
    ReisecheckRegeln.regelWerte(anforderung('DK', ' Licht  am Tag', mehr), datum, check);
  const plan = (bisher: Werte, ...neue: Werte[]) =>
    ReisecheckRegeln.fortschreiben([{ id: 'rg-1', nr: 1, werte: bisher }], neue);
  const quelle = { titel: 'A', url: 'https://a.de', herausgeber: '', amtlich: true, stand: '2026' };
  const alt = werte('2026-06-01', { quellen: [quelle] });
  // A record that came by another way may list the members of a source in another order.
  const umgestellt = {
    ...alt,
    quellen: [{ url: 'https://a.de', titel: 'A', amtlich: true, herausgeber: '' }],
  };

  // Only the check id and the order of the source members differ. The id is blanked on both sides
  // and the stored sources are rebuilt before comparing, so nothing is written.
  expect(plan(umgestellt, werte('2026-06-01', { quellen: [quelle] }, 'rc-2')).gleich).toBe(1);
  // The stored rule is one day newer, so it stays although the explanation differs. On the same
  // day, as in the next case, a different explanation does change it.
  expect(plan(alt, werte('2026-05-31', { erklaerung: 'neu' })).gleich).toBe(1);
  expect(plan(alt, werte('2026-06-01', { erklaerung: 'neu' })).aendern).toHaveLength(1);
  // Both new requirements have the same key. The first one counts and the second is skipped, hence
  // the date of July, and `gilt` is taken over from the stored rule.
  const aus = plan({ ...alt, gilt: 'nein' }, werte('2026-07-01'), werte('2026-08-01'));
  expect(aus.aendern).toEqual([
    { id: 'rg-1', werte: expect.objectContaining({ gilt: 'nein', pruefDatum: '2026-07-01' }) },
  ]);
  expect(plan(alt, werte('2026-06-01', { verkehr: 'Wasser' })).anlegen).toHaveLength(1);
  // The key would match, but a rule of another kind is filtered out beforehand, so the requirement
  // is created beside it.
  expect(plan({ ...alt, art: 'befaehigung' }, werte('2026-06-01')).anlegen).toHaveLength(1);
});

test('the overview has only what is switched on, the most binding first, with its date', () => {
  const regel = (text: string, kategorie: Anforderung['kategorie'], datum: string | null) =>
    ReisecheckRegeln.regelWerte(anforderung('', text, { kategorie }), datum, null);
  // Its date is the latest of all, so the expected date would change if a rule that is switched
  // off were counted.
  const aus = { ...regel('Aus', 'Pflicht', '2026-09-01'), gilt: 'nein' };
  const gruppen = [
    {
      name: 'Dänemark',
      ebene: 'land' as const,
      regeln: [
        regel('b', 'Hinweis', '2026-06-02'),
        regel('Äa', 'Hinweis', '2026-06-03'),
        regel('z', 'Pflicht', null),
        aus,
      ],
    },
    { name: 'Maut', ebene: null, regeln: [regel('x', 'Hinweis', null)] },
    { name: 'Leer', ebene: null, regeln: [aus, { art: 'ausruestung' }] },
  ];
  const blick = ReisecheckRegeln.ueberblick(gruppen, (datum) => `am ${datum}`);
  expect(blick).toMatchObject({
    anzahl: 4,
    stand: '2026-06-03',
    standText: 'Stand: am 2026-06-03, die Daten können veraltet sein.',
  });
  expect(blick.gruppen.map(({ name, standText }) => [name, standText])).toEqual([
    ['Dänemark', 'Stand: am 2026-06-03, die Daten können veraltet sein.'],
    ['Maut', 'Stand unbekannt, die Daten können veraltet sein.'],
  ]);
  // „z“ comes first by its category although it has no date. The other two share a category and
  // are ordered by name, with „Äa“ before „b“.
  expect(blick.gruppen[0]?.eintraege.map((werte) => werte['anforderung'])).toEqual([
    'z',
    'Äa',
    'b',
  ]);
});

test.each([
  ['P1 braucht einen gültigen Personalausweis.', 'Person braucht einen gültigen Personalausweis.'],
  ['Die Person P2 braucht ein Visum.', 'Die Person braucht ein Visum.'],
  ['Der Skipper (P1) braucht den SBF See.', 'Der Skipper braucht den SBF See.'],
  [
    'Person 1 braucht einen Ausweis, je Person 1 Weste.',
    'Person braucht einen Ausweis, je Person 1 Weste.',
  ],
  ['P1, P2 und P3 brauchen einen Ausweis.', 'Personen brauchen einen Ausweis.'],
  ['A1 braucht einen Chip, Klasse A1 reicht.', 'Tier braucht einen Chip, Klasse A1 reicht.'],
  ['Auf P7 und auf A22 gilt Tempo 80.', 'Auf P7 und auf A22 gilt Tempo 80.'],
])('„%s“ holds for whoever comes next', (text, ergebnis) => {
  // Only keys of P or A with digits become „Person“ or „Tier“; `vehicle` and `trip` are passed
  // over. P7 and A22 have no entry here, so they stay as they are in the last case.
  const namen = { vehicle: 'Bulli', trip: 'Reise', P1: 'Anna', P2: 'Ben', P3: 'Cleo', A1: 'Bello' };
  // The split needs two letters or digits before the full stop and a capital after it, so „z. B.“
  // does not end a sentence. The middle sentence names P1 and is dropped whole.
  const erklaerung = 'Gilt z. B. an der Grenze. P1 hat einen bis 2027. Er muss 6 Monate gelten.';
  const regel = ReisecheckRegeln.fuerAlle(anforderung('DK', text, { erklaerung }), namen);
  expect(regel.anforderung).toBe(ergebnis);
  expect(regel.erklaerung).toBe('Gilt z. B. an der Grenze. Er muss 6 Monate gelten.');
});
