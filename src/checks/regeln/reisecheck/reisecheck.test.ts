/*
 * Exercises the check through its public index, from the entered activity to the request, and from
 * the raw answer to verdict and display order. The request tests vary one shared input through
 * gebaut; the answer tests wrap their requirements with antwort. Only pruefsumme is imported past
 * the index, to pin its exact output. Much of the expected data is literal, so a changed wording,
 * key order or limit shows up here.
 */
import { expect, test } from 'vitest';
import { pruefsumme } from './fingerabdruck.ts';
import * as Reisecheck from './index.ts';

const NACHWEIS = {
  art: 'Reisepass',
  gescannt: true,
  ausgestelltAm: '2024-05-01',
  gueltigBis: '2034-04-30',
  klassen: null,
};

/**
 * Holds edge cases on purpose: seats as text, a part counted 0 and one without a name, a stop with
 * a blank name, a goal without coordinates, an empty end time and a person with no details at all.
 * Changing one of them shifts expectations in several tests.
 */
const EINGABE: Reisecheck.Checkeingabe = {
  vonDatum: '2026-07-01',
  vonZeit: '09:30',
  bisDatum: '2026-07-02',
  bisZeit: '',
  fahrzeug: {
    name: 'Bulli',
    artName: 'Wohnmobil',
    welt: 'land',
    werte: { marke: 'VW', modell: 'T6', laenge: 5.3, kennzeichen: 'FL-AB 12', plaetze: '4' },
    komponenten: [{ name: 'Markise', anzahl: 0 }, { name: ' ' }],
    nachweise: [],
  },
  gebiete: [],
  gebietText: '',
  wegpunkte: [
    { art: 'start', name: 'Flensburg', land: 'Deutschland', breite: 54.78431, laenge: 9.43961 },
    { art: 'zwischenziel', name: ' ', land: 'Dänemark', breite: 55, laenge: 9 },
    { art: 'ziel', name: 'Aarhus', land: 'Dänemark', breite: null, laenge: null },
  ],
  personen: [
    {
      name: 'Anna Berg',
      rolle: 'Fahrerin',
      funktionen: ['Ersthelferin', ' '],
      nachweise: [NACHWEIS],
    },
    { name: '', rolle: '', funktionen: [], nachweise: [] },
  ],
  tiere: [{ name: 'Bello', tierart: 'Hund', hatChip: true, nachweise: [] }],
};

/**
 * The given fields replace whole fields of the input, with no deep merge. A refused request throws
 * its messages, which also narrows the result for the callers.
 */
function gebaut(eingabe: Partial<Reisecheck.Checkeingabe> = {}) {
  const ergebnis = Reisecheck.anfrageBauen({ ...EINGABE, ...eingabe });
  if (!ergebnis.ok) throw new Error(ergebnis.fehler.join(' '));
  return ergebnis;
}

test('the request names nobody, and the names stay beside it', () => {
  const { anfrage, namen } = gebaut();
  // Searches the whole serialised request, so a name is found in whichever field it turns up.
  expect(JSON.stringify(anfrage)).not.toMatch(/Anna|Berg|Bello|Bulli|FL-AB/);
  // The keys are those used in the request; a person without a name gets a numbered one.
  expect(namen).toEqual({
    vehicle: 'Bulli',
    trip: 'Reise',
    P1: 'Anna Berg',
    P2: 'Person 2',
    A1: 'Bello',
  });
  expect(anfrage.vehicle).toMatchObject({
    hasRegistrationIdentifier: true,
    hasVIN: false,
    seats: 4,
    components: [{ name: 'Markise', count: 1 }],
  });
  // Coordinates are rounded to two places, 54.78431 to 54.78 and 9.43961 to 9.44. The stop with
  // the blank name drops out and the numbering closes up, so Aarhus is 2, and the empty end time
  // becomes 23:59.
  expect(anfrage.trip).toMatchObject({
    start: '2026-07-01T09:30:00',
    end: '2026-07-02T23:59:00',
    checkMode: 'planned-usage',
    areas: [],
    routePlan: {
      waypoints: [
        { order: 1, lat: 54.78, lon: 9.44 },
        { order: 2, ortName: 'Aarhus', lat: null },
      ],
      locationContext: { knownCountries: ['Deutschland', 'Dänemark'], sameKnownCountry: '' },
    },
  });
  // There is no line for an area, because the list of areas is empty and vorschau leaves such
  // lines out.
  expect(Reisecheck.vorschau(anfrage)).toEqual([
    'Zeitraum: 2026-07-01 bis 2026-07-02',
    'Orte in der Reihenfolge: Flensburg (Deutschland) → Aarhus (Dänemark)',
    'Fahrzeug: Wohnmobil VW T6, 5,3 m lang',
    'Teile am Fahrzeug: 1 (nur Bezeichnung und Anzahl)',
    'P1 (Fahrerin): Reisepass bis 2034-04-30',
    'P2 (Besatzung): keine Nachweise',
    'A1 (Hund): keine Nachweise, mit Chip',
  ]);
});

test('what is missing is told all at once, and an area can stand for start and goal', () => {
  expect(Reisecheck.anfrageBauen({})).toMatchObject({
    ok: false,
    fehler: [
      'Die Aktivität braucht Beginn und Ende.',
      'Zur Aktivität gehört kein Fahrzeug.',
      'Die Besatzung ist leer. Der Check braucht mindestens eine Person.',
      'Der Check braucht ein Gebiet oder Start und Ziel. Trage beides bei der Aktivität ein.',
    ],
  });
  // Only the start is left, which is refused without an area and accepted with one.
  const wegpunkte = EINGABE.wegpunkte.slice(0, 1);
  expect(Reisecheck.anfrageBauen({ ...EINGABE, wegpunkte }).ok).toBe(false);
  const { trip } = gebaut({ wegpunkte, gebietText: ' Ostsee ' }).anfrage;
  expect(trip).toMatchObject({
    checkMode: 'free',
    areas: [{ key: 'G1', name: 'Ostsee', type: '', path: 'Ostsee' }],
  });
  // The key itself must be absent; vorschau then shows no line of places.
  expect(trip).not.toHaveProperty('routePlan');
});

test('the fingerprint is the same for the same request, and its members keep their order', () => {
  // Worked by hand: 5381 × 33 + 97 = 177670, × 33 + 98 = 5863208, × 33 + 99 = 193485963, which is
  // b885c8b in hex; the 3 is the length.
  expect(pruefsumme('abc')).toBe('b885c8b-3');
  const stand = Reisecheck.fingerabdruck(gebaut().anfrage);
  // The request is built a second time, so equal content has to be enough.
  expect(Reisecheck.fingerabdruck(gebaut().anfrage)).toBe(stand);
  const [anna, ...andere] = EINGABE.personen;
  // One day more on a single passport must already change the fingerprint.
  const nachweise = [{ ...NACHWEIS, gueltigBis: '2034-05-01' }];
  const personen = anna ? [{ ...anna, nachweise }, ...andere] : [];
  expect(Reisecheck.fingerabdruck(gebaut({ personen }).anfrage)).not.toBe(stand);
  const { anfrage } = gebaut({ gebietText: 'Ostsee' });
  // JSON.stringify writes members in the order they were added, so moving one would change the
  // fingerprint of an otherwise equal request, and earlier checks would no longer match.
  expect(Object.keys(anfrage)).toEqual([
    'trip',
    'vehicle',
    'persons',
    'animals',
    'locale',
    'researchPolicy',
  ]);
  expect(Object.keys(anfrage.trip)).toEqual([
    'title',
    'start',
    'end',
    'trafficModes',
    'checkMode',
    'areas',
    'routePlan',
  ]);
});

/**
 * The second argument adds fields beside the requirements, such as researchStatus.
 */
function antwort(requirements: unknown, mehr: object = {}) {
  return Reisecheck.antwortPruefen({ result: { requirements, ...mehr } });
}

test('an unusable answer is refused with what is wrong about it', () => {
  // Sorted by how far each gets: no table at all, a result that is none, no list, an empty list,
  // and a list in which no entry can be read.
  const faelle: [unknown, RegExp][] = [
    [null, /nichts Brauchbares/],
    ['<html>', /nichts Brauchbares/],
    [[], /nichts Brauchbares/],
    [{ result: 'ok' }, /nicht das erwartete Format/],
    [{ result: {} }, /keine Liste/],
    [{ result: { requirements: [] } }, /keine Anforderungen/],
    [{ result: { requirements: [null, 'x', { requirement: ' ' }] } }, /keine Anforderungen/],
  ];
  for (const [roh, meldung] of faelle) {
    expect(Reisecheck.antwortPruefen(roh), JSON.stringify(roh)).toMatchObject({
      ok: false,
      fehler: expect.stringMatching(meldung),
    });
  }
});

test('whatever the service sends, a bounded answer in known words is stored', () => {
  const url = 'https://example.org/a';
  // Near misses as well as wrong types: "wichtig" in lower case is not "Wichtig", and the text
  // "true" is not true. Three unusable sources stand before eight usable ones.
  const wild = {
    requirement: 'x'.repeat(701),
    category: 'wichtig',
    status: 1,
    confidence: null,
    subjectType: {},
    area: { toString: 1 },
    conflict: 'true',
    sources: [
      { url: 'ftp://example.org' },
      { url: 'javascript:alert(1)' },
      { url: 'https://example.org/a b' },
      ...Array.from({ length: 8 }, () => ({ url, official: 1 })),
    ],
  };
  const leere = Array.from({ length: 10 }, () => ({ requirement: '' }));
  // These are 200 entries. The first 150 are the wild one, 10 blanks and 139 plain ones, which
  // leaves 140.
  const gelesen = antwort([
    wild,
    ...leere,
    ...Array.from({ length: 189 }, () => ({ requirement: 'a' })),
  ]);
  if (!gelesen.ok) throw new Error(gelesen.fehler);
  const { anforderungen, recherche } = gelesen.ergebnis;
  expect(anforderungen).toHaveLength(140);
  // No researchStatus was sent, so this is the default and not the effect of a cut.
  expect(recherche).toBe('teilweise');
  expect(anforderungen[0]).toMatchObject({
    id: 'r1',
    kategorie: 'Hinweis',
    status: 'Prüfen',
    vertrauen: 'niedrig',
    subjekt: 'trip',
    subjektArt: 'Reise',
    bereich: '',
    widerspruch: false,
  });
  expect(anforderungen[0]?.anforderung).toBe(`${'x'.repeat(699)}…`);
  // The bad sources are removed before the cut to 6, otherwise only 3 would remain.
  expect(anforderungen[0]?.quellen).toHaveLength(6);
  expect(anforderungen[0]?.quellen[0]).toMatchObject({ titel: url, url, amtlich: false });
  // The second requirement kept stood at index 11, behind the wild one and the ten blanks.
  expect(anforderungen[1]?.id).toBe('r12');
});

test('keys, addresses and the answer as a whole are bounded, and a cut answer is no complete one', () => {
  const lang = 'x'.repeat(1_000_000);
  const sources = [{ url: `https://a.de/${lang}` }, { url: 'https://a.de' }];
  // Three fields are cut to 700 characters each, so one requirement still takes more than 2,100.
  // The overlong address is dropped with its source, the short one stays.
  const eine = { requirement: 'a', id: lang, subjectKey: lang, explanation: lang, sources };
  const groesse = (anzahl: number) => {
    const gelesen = antwort(Array(anzahl).fill(eine), { researchStatus: 'vollständig' });
    if (!gelesen.ok) throw new Error(gelesen.fehler);
    const { recherche, anforderungen } = gelesen.ergebnis;
    // Tells the research state, whether every requirement survived, and whether the whole result
    // stays small.
    return [recherche, anforderungen.length === anzahl, JSON.stringify(gelesen).length < 200_000];
  };
  expect(groesse(2)).toEqual(['vollständig', true, true]);
  // 150 of them would come to more than 315,000 characters, far over the 150,000 allowed, so some
  // are dropped and the research no longer counts as complete.
  expect(groesse(150)).toEqual(['teilweise', false, true]);
});

test('only what is mandatory or important decides the verdict', () => {
  // Each pair is category and status. A refused answer gives false, which matches no verdict.
  const urteil = (researchStatus: string, ...anforderungen: [string, string][]) => {
    const gelesen = antwort(
      anforderungen.map(([category, status]) => ({ requirement: 'a', category, status })),
      { researchStatus },
    );
    return gelesen.ok && Reisecheck.auswerten(gelesen.ergebnis).gesamt;
  };
  expect(urteil('vollständig', ['Pflicht', 'Erfüllt'], ['Empfohlen', 'Fehlt'])).toBe('ok');
  expect(urteil('teilweise', ['Pflicht', 'Erfüllt'])).toBe('pruefen');
  expect(urteil('vollständig', ['Wichtig', 'Prüfen'], ['Hinweis', 'Fehlt'])).toBe('pruefen');
  // Something missing outweighs both the open point and the failed research.
  expect(urteil('fehlerhaft', ['Wichtig', 'Fehlt'], ['Pflicht', 'Prüfen'])).toBe('fehlt');
});

test('the display order goes by category and status, a damaged list is an empty one', () => {
  // b and c tie in category and status, and the stable sort keeps them as they came.
  const gelesen = antwort([
    { id: 'd', requirement: 'a', category: 'Hinweis', status: 'Fehlt' },
    { id: 'b', requirement: 'a', category: 'Pflicht', status: 'Erfüllt' },
    { id: 'c', requirement: 'a', category: 'Pflicht', status: 'Erfüllt' },
    { id: 'a', requirement: 'a', category: 'Pflicht', status: 'Fehlt' },
  ]);
  const ids = gelesen.ok && Reisecheck.sortiert(gelesen.ergebnis).map(({ id }) => id);
  expect(ids).toEqual(['a', 'b', 'c', 'd']);
  // The cast stands for a stored record whose list was damaged.
  const kaputt = { anforderungen: 'x' } as unknown as Reisecheck.Ergebnis;
  expect(Reisecheck.sortiert(kaputt)).toEqual([]);
  // With no research state the result is not known to be complete, so even an empty list is not
  // "ok".
  expect(Reisecheck.auswerten(kaputt).gesamt).toBe('pruefen');
});

test('the address of a research service is stored without the path of a call', () => {
  // The host is put in lower case while the path keeps its case; query, fragment and closing slash
  // go, and the port 8443 stays.
  const faelle: [string, string][] = [
    [' https://Dienst.Example.ORG/Pfad/research/?a=1#b ', 'https://dienst.example.org/Pfad'],
    ['HTTPS://a.de:8443/Health', 'https://a.de:8443'],
    ['https://a.de/konto', 'https://a.de/konto'],
    ['', 'Bitte die Adresse des Recherche-Dienstes eintragen.'],
    ['https://a.de/x y', 'Die Adresse darf keine Leerzeichen enthalten.'],
    ['http://localhost:80', 'Die Adresse muss mit https:// beginnen.'],
    ['https://localhost', 'Das ist keine gültige Adresse.'],
    ['https://anna@a.de', 'Das ist keine gültige Adresse.'],
    ['https://[::1]/a.b', 'Das ist keine gültige Adresse.'],
  ];
  for (const [roh, erwartet] of faelle) {
    const gelesen = Reisecheck.dienstAdresse(roh);
    expect(gelesen.ok ? gelesen.url : gelesen.fehler, roh).toBe(erwartet);
  }
});
