/*
 * Checks the basic check from the request to the summary, through the functions that its index
 * exports. The helpers follow the same path as the data: `anforderung` makes one requirement as
 * the service would give it, `gelesen` reads such requirements into points, and `verglichen`
 * compares the first point with what is entered on a vehicle. Most expectations name the exact
 * German text or link, so a change of wording in the code has to be made here as well.
 */
import { expect, test } from 'vitest';
import * as Orte from '../../../orte/regeln/orte/index.ts';
import type { Anforderung } from '../reisecheck/index.ts';
import * as Grundcheck from './index.ts';

/**
 * The defaults describe equipment of the vehicle that counts, so a test passes in `mehr` just the
 * members that make its case different.
 */
function anforderung(text: string, mehr: Partial<Anforderung> = {}): Anforderung {
  return {
    id: 'r1',
    bereich: '',
    kategorie: 'Pflicht',
    subjekt: 'vehicle',
    subjektArt: 'Fahrzeug',
    verkehr: '',
    anforderung: text,
    nachweisArt: 'Ausrüstung',
    status: 'Prüfen',
    beleg: '',
    erklaerung: '',
    vertrauen: 'hoch',
    widerspruch: false,
    quellen: [],
    ...mehr,
  };
}

/**
 * The research time stands in where a source names no date; its first ten characters, 2026-06-01,
 * then become the `stand` of the point.
 */
function gelesen(...anforderungen: Anforderung[]) {
  return Grundcheck.punkteLesen({ anforderungen }, { recherchiertAm: '2026-06-01T10:00:00Z' });
}

test('the request names the country and no vehicle, and has a day to be asked on', () => {
  // `hin` holds a number that must stay on the device. The test looks for it in the whole request
  // as text, so it would be found at any depth.
  const fahrzeug = { artName: 'Motorboot', welt: 'wasser', werte: { plaetze: 4, hin: 'DE-1' } };
  const gebaut = Grundcheck.anfrageBauen({ heute: '2026-06-15', land: 'Deutschland', fahrzeug });
  if (!gebaut.ok) throw new Error(gebaut.fehler.join(' '));
  // Joining the keys checks their order as well as their presence, since the fingerprint depends
  // on the order.
  expect(Object.keys(gebaut.anfrage).join()).toBe(
    'trip,vehicle,persons,animals,locale,basicCheck,researchPolicy',
  );
  expect(gebaut.anfrage.trip.trafficModes).toEqual(['Wasser']);
  expect(JSON.stringify(gebaut.anfrage)).not.toContain('DE-1');
  expect(Grundcheck.vorschau(gebaut.anfrage)).toEqual([
    'Heimatland: Deutschland',
    'Fahrzeug: Motorboot',
    'Plätze: 4',
    'Keine Besatzung, keine Namen, keine Nummern.',
  ]);
  expect(Grundcheck.anfrageBauen({}).fehler).toHaveLength(3);
});

test('a line is read in its one form or not at all', () => {
  // An object lists just the members that matter for the case, and null means that the whole line
  // is refused. „01“ is read as 1, and bars after the third part belong to the explanation. The
  // 400 nines consist of digits alone but become Infinity as a number, which is no safe integer.
  const faelle: [string, object | null][] = [
    ['Warndreieck | 01 | je Fahrzeug', { name: 'Warndreieck', menge: 1, erklaerung: '' }],
    [
      'Warnweste|1|Je Person|pro Sitzplatz|EN 471',
      { bezug: 'person', erklaerung: 'pro Sitzplatz | EN 471' },
    ],
    ['Warnweste | 0 | je Person', null],
    ['Warnweste | 2 Stück | je Fahrzeug', null],
    ['Warnweste | -1 | je Fahrzeug', null],
    [`Warnweste | ${'9'.repeat(400)} | je Fahrzeug`, null],
    ['Warnweste | 1 | pro Person', null],
    [' | 1 | je Person', null],
    ['Warnweste, 1 Stück', null],
  ];
  for (const [text, zeile] of faelle) {
    const ergebnis = Grundcheck.zeileLesen(text);
    if (zeile) expect(ergebnis, text).toMatchObject(zeile);
    else expect(ergebnis, text).toBeNull();
  }
});

test('only what concerns the vehicle counts, each point once, and the rest is not guessed', () => {
  // The second „warnweste“ differs from the first in its case and quantity alone, so it is a
  // duplicate and the first one stays with its quantity of 1.
  const { punkte, nichtLesbar } = gelesen(
    anforderung('Warnweste | 1 | je Person', { quellen: [{ stand: '2025' }] as never }),
    anforderung('warnweste | 2 | je Person'),
    anforderung('Warnweste | 1 | je Fahrzeug', { nachweisArt: 'Papiere' }),
    anforderung('Licht | 1 | je Fahrzeug', { subjekt: 'P1', subjektArt: 'Person' }),
    anforderung('Anker | 1 | je Fahrzeug', { subjekt: 'boot' }),
    anforderung('Signal | 1 | je Fahrzeug', { status: 'Nicht relevant' }),
    anforderung('Buch | 1 | je Fahrzeug', { nachweisArt: 'Dokument' }),
    anforderung('Eine Weste'),
  );
  // „Warnweste“ stands here twice because a paper and a piece of equipment of the same name are
  // two points. The anchor has another subject key but still counts through its subject type.
  expect(punkte.map(({ art, name, menge, stand }) => [art, name, menge, stand])).toEqual([
    ['ausruestung', 'Warnweste', 1, '2025'],
    ['papier', 'Warnweste', 1, '2026-06-01'],
    ['ausruestung', 'Anker', 1, '2026-06-01'],
  ]);
  // „Buch“ has a good line, but its proof kind is neither paper nor equipment. The light of a
  // person and the signal that is not relevant appear in neither list, since they are dropped
  // before any reading.
  expect(nichtLesbar.map(({ text }) => text)).toEqual(['Buch | 1 | je Fahrzeug', 'Eine Weste']);
  // The names are all different, so it is the limit and not the removal of duplicates that
  // shortens the 55 to `MAX_PUNKTE`.
  const viele = Array.from({ length: 55 }, (_, i) => anforderung(`Teil ${i} | 1 | je Fahrzeug`));
  expect(gelesen(...viele).punkte).toHaveLength(Grundcheck.MAX_PUNKTE);
  expect(Grundcheck.punkteLesen(null, null)).toEqual({ punkte: [], nichtLesbar: [] });
});

test('a paper fits the kind that has all of its words', () => {
  // The comparison goes one way: the kind may have more words than the paper, but not fewer. Words
  // in brackets do not count, which is why „Fahrzeugschein“ is not found and „(Schein)“ has no
  // word left to fit with. „4“ has no entry in `ZAHLWORT` and so differs from „IV“.
  const faelle: [string, string, boolean][] = [
    ['Zulassungsbescheinigung Teil 1', 'Zulassungsbescheinigung Teil I (Fahrzeugschein)', true],
    ['Zulassungsbescheinigung Teil 1', 'Zulassungsbescheinigung Teil II', false],
    ['Fahrzeugschein', 'Zulassungsbescheinigung Teil I (Fahrzeugschein)', false],
    ['Teil 4', 'Teil IV', false],
    ['(Schein)', 'Schein', false],
  ];
  for (const [papier, art, ergebnis] of faelle) {
    expect(Grundcheck.papierPasst(papier, art), `${papier} / ${art}`).toBe(ergebnis);
  }
});

/** One line compared with what is entered on a vehicle with 5 seats. */
function verglichen(text: string, bestand: object, mehr: Partial<Anforderung> = {}) {
  // `bestand` is spread last, so a test can replace any of the defaults, the 5 seats among them.
  const [zeile] = Grundcheck.vergleichen({
    punkte: gelesen(anforderung(text, mehr)).punkte,
    komponenten: [],
    nachweise: [],
    plaetze: 5,
    fahrzeugId: 'fz/1',
    zuordnungen: [],
    ...bestand,
  });
  return zeile;
}

test('equipment is counted by name, and per person means per seat', () => {
  const weste = 'Warnweste (EN 471) | 1 | je Person';
  const zwei = { name: 'Warnweste', anzahl: 2 };
  const neu = '#/fahrzeug/fz%2F1/komponente/neu?name=Warnweste&anzahl=';
  // One per person and 5 seats make 5. With none entered, the link asks for all 5; with two
  // entries of 2 each it asks for the 1 that is left.
  expect(verglichen(weste, {})).toMatchObject({
    status: 'fehlt',
    text: '„Warnweste (EN 471)“ ist am Fahrzeug nicht eingetragen. Soll: 5 (1 je Person, 5 Plätze).',
    link: { href: `${neu}5`, text: 'Als Komponente eintragen' },
  });
  expect(verglichen(weste, { komponenten: [zwei, zwei] })).toMatchObject({
    status: 'zu_wenig',
    text: '„Warnweste (EN 471)“: eingetragen sind 4, Soll ist 5 (1 je Person, 5 Plätze).',
    link: { href: `${neu}1`, text: 'Menge ergänzen' },
  });
  // „1,5“ with a comma is no number, so the seats count as unknown. What is entered is still
  // counted, but there is no target to hold it against.
  expect(verglichen(weste, { komponenten: [zwei], plaetze: '1,5' })).toMatchObject({
    status: 'unklar',
    soll: null,
    ist: 2,
    link: { href: '#/fahrzeug/fz%2F1/aendern' },
  });
  // The entry has no quantity and counts as one.
  const halter = [{ name: 'Feuerlöscher-Halterung' }];
  expect(verglichen('Feuerlöscher | 1 | je Fahrzeug', { komponenten: halter })).toMatchObject({
    status: 'vorhanden',
    text: '„Feuerlöscher“: 1 von 1 eingetragen.',
    link: null,
  });
});

test('a paper is there with a scan, unclear without one, and missing once it has expired', () => {
  const schein = 'Zulassungsbescheinigung Teil 1 | 1 | je Fahrzeug';
  // Each argument stands for one proof and says whether it has a scan.
  const papier = (...scans: boolean[]) => {
    const nachweise = scans.map((gescannt) => ({
      artName: 'Zulassungsbescheinigung Teil I',
      gescannt,
    }));
    const zeile = verglichen(schein, { nachweise }, { nachweisArt: 'Papier' });
    return [zeile?.status, zeile?.ist];
  };
  expect(papier()).toEqual(['fehlt', 0]);
  expect(papier(false)).toEqual(['unklar', 1]);
  // One proof with a scan is enough, even beside one without.
  expect(papier(false, true)).toEqual(['vorhanden', 2]);

  const abgelaufenes = {
    artName: 'Zulassungsbescheinigung Teil I',
    gescannt: true,
    abgelaufen: true,
  };
  const mit = (...nachweise: object[]) =>
    verglichen(schein, { nachweise: [abgelaufenes, ...nachweise] }, { nachweisArt: 'Papier' });
  expect(mit()).toMatchObject({
    status: 'fehlt',
    text: '„Zulassungsbescheinigung Teil 1“ ist am Fahrzeug eingetragen, aber abgelaufen.',
    link: { text: 'Nachweis eintragen' },
  });
  // A valid proof next to an expired one makes the paper present.
  expect(mit({ ...abgelaufenes, abgelaufen: false })?.status).toBe('vorhanden');
});

test('another name counts only once the user has confirmed it, also with an addition in the point', () => {
  const hilfe = 'Persönliche Schwimmhilfe (nach Norm) | 1 | je Fahrzeug';
  const komponenten = [{ name: 'Rettungsweste' }];
  expect(verglichen(hilfe, { komponenten })?.status).toBe('fehlt');
  // The name is confirmed in small letters and without the addition in brackets, yet it must be
  // found for the full name of the point.
  const { eintraege: zuordnungen } = Orte.zuordnungSetzen(null, {
    land: 'Deutschland',
    artId: 'motorboot',
    art: 'ausruestung',
    punkt: 'persönliche schwimmhilfe',
    ziel: 'Rettungsweste',
  });
  expect(verglichen(hilfe, { komponenten, zuordnungen })).toMatchObject({
    status: 'vorhanden',
    zugeordnet: ['Rettungsweste'],
    text: '„Persönliche Schwimmhilfe (nach Norm)“: 1 von 1 eingetragen. Gleichgesetzt mit „Rettungsweste“ (von dir bestätigt).',
  });
});

test('the most urgent lines come first and are counted', () => {
  const { punkte } = gelesen(
    anforderung('Anker | 1 | je Fahrzeug'),
    anforderung('Weste | 1 | je Person'),
    anforderung('Boje | 1 | je Fahrzeug'),
    anforderung('Leine | 2 | je Fahrzeug'),
  );
  // Each line gets another status: no „Boje“ is entered, 1 of 2 „Leine“ is there, „Weste“ cannot
  // be counted without seats, and „Anker“ is complete. The expected order is therefore not the
  // order of the input.
  const zeilen = Grundcheck.vergleichen({
    punkte,
    komponenten: [{ name: 'Anker' }, { name: 'Leine' }],
    nachweise: [],
    plaetze: null,
    fahrzeugId: 'fz-1',
    zuordnungen: [],
  });
  expect(zeilen.map(({ punkt }) => punkt.name)).toEqual(['Boje', 'Leine', 'Weste', 'Anker']);
  const zaehl = Grundcheck.zusammenfassung(zeilen);
  expect(Grundcheck.zaehlText(zaehl)).toBe('1 vorhanden · 1 zu wenig · 1 fehlt · 1 unklar');
  expect(Grundcheck.zaehlText(Grundcheck.zusammenfassung([]))).toBe('Keine Punkte');
});
