/*
 * Checks the finished book that `bauen` makes from a raw trip and a set of switches. Most tests
 * share one trip, whose single day holds one entry for each case that the switches tell apart, and
 * then vary the options. Others build a small trip of their own for visits, origins, midnight or
 * costs. The expected texts are German, with a comma for decimals and a point for thousands.
 */
import { expect, test } from 'vitest';
import { roheintrag, rohereignis, rohreise, rohtag } from './beispiele/reise.ts';
import * as Rizirevov from './rizirevov/index.ts';

/**
 * Both sets are derived from `SCHALTER`, so a new switch is covered at once. Options that are left
 * out fall back to defaults, hence a test that wants nothing else must spread `NICHTS`.
 */
const ALLES = Object.fromEntries(Rizirevov.SCHALTER.map(({ key }) => [key, true]));
const NICHTS = Object.fromEntries(Rizirevov.SCHALTER.map(({ key }) => [key, false]));
/**
 * The driven distance and time are expected from this text: its 5 km and 5 min come back in the
 * figures and in the row of the day.
 */
const TEMPO = 'Geschwindigkeit (Tagesabschluss): Strecke 5 km, Fahrzeit 5 min';

/**
 * The entries differ in what decides about them: a bare departure, a photo, a text, a hidden one
 * with both, and three that appear only with `alleEintraege`.
 */
const tag = rohtag(1, {
  von: 'Daheim',
  nach: 'Wiese',
  beginn: '08:00',
  strecke: 1300.2,
  notiz: 'Sonne',
  abschlussZiel: 'Waldrand',
  abschlussNotiz: 'Ruhig',
  ereignisse: [
    roheintrag('abfahrt', { art: 'Abfahrt' }),
    roheintrag('bild', { hatFoto: true, zeit: '10:00' }),
    roheintrag('text', { text: ' Ein Reh ', ort: 'Lichtung', zeit: '' }),
    roheintrag('verborgen', { text: 'Geheim', hatFoto: true, ausgeblendet: true }),
    roheintrag('schalter', { art: 'Ein und Aus' }),
    roheintrag('wechsel', { kind: 'wechsel', art: 'Wechsel des Verantwortlichen', text: 'Ida' }),
    roheintrag('tempo', { art: 'Geschwindigkeit', text: TEMPO }),
  ],
});
/**
 * Only one day is given, but the dates still span three. That is why the figures below expect 3
 * days of travel and 1 day in the logbook.
 */
const reise = rohreise({
  tage: [tag],
  rohEreignisse: [rohereignis({ id: 'tempo', text: TEMPO })],
  streckeSumme: 1300.2,
});

/**
 * The given options come last, so they can also switch off what is switched on here.
 */
const eintraege = (opt: object) =>
  Rizirevov.bauen(reise, { ...NICHTS, tage: true, eintraege: true, ...opt }).tage[0]?.ereignisse ??
  [];
const ids = (opt: object) => eintraege(opt).map(({ id }) => id);

test('the switches choose the entries of a day, and nothing brings back a hidden one', () => {
  expect(ids({})).toEqual(['abfahrt', 'bild', 'text']);
  // The departure has neither text nor photo and drops out; `bild` stays because of its photo
  // alone.
  expect(ids({ nurMitInhalt: true })).toEqual(['bild', 'text']);
  expect(ids({ alleEintraege: true })).toEqual([
    'abfahrt',
    'bild',
    'text',
    'schalter',
    'wechsel',
    'tempo',
  ]);
  // Whether an entry has a text does not depend on whether texts are shown.
  expect(eintraege({ nurMitInhalt: true, notizen: false })[1]).toMatchObject({ text: '' });
  // The whole book is searched as text, so the hidden entry would be found wherever it turned up.
  expect(JSON.stringify(Rizirevov.bauen(reise, ALLES))).not.toContain('Geheim');
});

test('what somebody has noted about a visit for himself stands only in the book without omission', () => {
  // The number is a marker that occurs nowhere else in this trip, so finding it in a book proves
  // that the note was printed.
  const kai = { ort: 'Kai', datum: '2026-07-01', zeit: '', notiz: 'Tor 4711', ortId: null };
  const verraten = Rizirevov.VORLAGEN.filter(({ optionen }) =>
    JSON.stringify(Rizirevov.bauen(rohreise({ besuche: [kai] }), optionen)).includes('4711'),
  );
  expect(verraten.map(({ id }) => id)).toEqual(['logbuch']);
});

test('the figures count the whole trip, the photos follow the switches', () => {
  const ohneTage = Rizirevov.bauen(reise, { tage: false });
  // The hidden entry counts neither as an event nor as a photo, though it has one. The three
  // events are the departure, the photo and the text.
  expect(Object.fromEntries(ohneTage.zahlen)).toEqual({
    Reisetage: '3',
    'Tage im Logbuch': '1',
    Ereignisse: '3',
    Fotos: '1',
    'Geplante Strecke': '1.300,2 km',
    'Gefahrene Strecke': '5 km',
    'Gefahrene Zeit': '5 min',
    Störungen: 'keine',
    'Nächte mit Platz': '1',
  });
  // Without days there are no photos to load, while the figure above still counts one.
  expect([ohneTage.tage, ohneTage.bildIds]).toEqual([[], []]);
  expect(Rizirevov.bauen(reise, {}).bildIds).toEqual(['bild']);
  expect(Rizirevov.bauen(reise, { bilder: false }).bildIds).toEqual([]);
});

test('a day has its rows, its texts, or only its true destination', () => {
  const zeilen = (opt: object) => Rizirevov.bauen(reise, opt).tage[0]?.zeilen;
  // The row for the time shows only the start, because the day has no end.
  expect(zeilen({})).toEqual([
    ['Strecke', 'Daheim → Wiese'],
    ['Geplante Entfernung', '1.300,2 km'],
    ['Gefahren', '5 km in 5 min'],
    ['Zeit', '08:00'],
    ['Tatsächliches Ziel', 'Waldrand'],
  ]);
  // The true destination goes with the texts of the day, not with its head, so it takes both
  // switches to remove it.
  expect(zeilen({ tagKopf: false })).toEqual([['Tatsächliches Ziel', 'Waldrand']]);
  const ohne = Rizirevov.bauen(reise, { tagKopf: false, tagestexte: false }).tage[0];
  expect(ohne).toMatchObject({ zeilen: [], notiz: '', abschluss: '', kopf: 'Tag 1, 01.07.2026' });
});

test('for a judge each entry says where it comes from, in local time', () => {
  // A position without coordinates is printed as `keine Position` in the history of changes.
  const positionen = { alt: { breite: null, laenge: null, quelle: null } };
  const eintrag = roheintrag('spaet', {
    nachgetragen: true,
    nachgetragenAm: '2026-07-04T22:30:00.000Z',
    geaendert: true,
    breite: 54.5,
    laenge: -10,
    positionQuelle: 'gps',
    positionAenderungen: [
      {
        am: '2026-07-05T10:00:00.000Z',
        wer: 'Ida',
        werPersonId: null,
        warum: 'Vertippt',
        alt: positionen.alt,
        neu: { breite: 54.5, laenge: -10, quelle: 'hand' },
      },
    ],
  });
  const opt = { ...NICHTS, tage: true, eintraege: true, datumJeEintrag: true };
  const erster = (mehr: object) =>
    Rizirevov.bauen(rohreise({ tage: [rohtag(1, { ereignisse: [eintrag] })] }), {
      ...opt,
      ...mehr,
    }).tage[0]?.ereignisse[0];
  expect(erster({})).toMatchObject({ wann: '01.07.2026, 09:00 Uhr', zusatz: '' });
  // The sign turns into a letter: -10 becomes 10,00000° W. A `zeitHerkunft` of null is stated as
  // not recorded instead of being left out.
  expect(erster({ position: true, herkunft: true })?.zusatz.split(' · ')).toEqual([
    'Position 54,50000° N, 10,00000° W',
    'Quelle: Nutzer',
    'Datum und Uhrzeit: nicht festgehalten',
    'Position: automatisch (GPS)',
    'nachgetragen am 05.07.2026, 00:30 Uhr',
    'nachträglich geändert (der frühere Stand steht in Drovalin im Verlauf)',
    'Position geändert am 05.07.2026, 12:00 Uhr von Ida: keine Position → 54,50000° N, 10,00000° W. Grund: Vertippt.',
  ]);
});

test('an entry names its date where that is not the date of its day, as behind midnight', () => {
  const ereignisse = [
    roheintrag('abends', { zeit: '23:00' }),
    roheintrag('nachts', { datum: '2026-07-02', zeit: '01:30' }),
  ];
  // The entry of 2 July is put into the day of 1 July on purpose; only it is expected with its
  // full date.
  const reise = rohreise({ tage: [rohtag(1, { ereignisse })] });
  const [tag] = Rizirevov.bauen(reise, { ...NICHTS, tage: true, eintraege: true }).tage;
  expect(tag?.ereignisse.map(({ wann }) => wann)).toEqual(['23:00', '02.07.2026, 01:30 Uhr']);
});

test('facts, costs and times have their own forms', () => {
  // Holds the awkward values on purpose: an empty stopover, a person without a role, and costs of
  // zero, null and below zero.
  const boot = rohreise({
    welt: 'wasser',
    fahrzeug: { name: 'Möwe', artName: 'Segelboot' },
    start: 'Kiel',
    zwischenziele: ['', 'Laboe'],
    ziel: 'Maasholm',
    besatzung: [
      { name: 'Ida', rolle: 'Skipper' },
      { name: 'Ole', rolle: '' },
    ],
    kosten: { gesamt: 1234.5, fahrzeug: 0, reisekasse: -3, proPerson: null, proTag: 411.5 },
    ruderzeiten: [{ name: 'Ida', minuten: 125, abschnitte: 1 }],
    motorzeiten: [{ name: 'Volvo', minuten: 45, laeufe: 2 }],
  });
  // The date of printing is handed in as local time without a zone, so 09:05 stays 09:05.
  const buch = Rizirevov.bauen(boot, ALLES, { datum: '2026-07-05T09:05' });
  expect(buch).toMatchObject({
    untertitel: '01.07.2026 bis 03.07.2026',
    druckDatum: 'Ausgedruckt am 05.07.2026, 09:05 Uhr',
    ruder: { zeilen: [['Ida', '2 h 05 min, 1 Abschnitt']] },
    motoren: { zeilen: [['Volvo', '45 min, 2 Läufe']] },
  });
  // Zero and null give no row, but the negative balance of the cash box must stay visible.
  expect(buch.kosten?.zeilen).toEqual([
    ['Gesamt', '1234,50 €'],
    ['Reisekasse', '-3,00 €'],
    ['Je Tag', '411,50 €'],
  ]);
  // The title page names them also where they are no section.
  expect(Rizirevov.titelZeilen(Rizirevov.bauen(boot, NICHTS))).toEqual([
    ['Fahrzeug', 'Möwe (Segelboot)'],
    ['Route', 'Kiel → Laboe → Maasholm'],
    ['Besatzung', 'Ida (Skipper), Ole'],
  ]);
  // The rowing times are still in the data and their switch is on; the land alone removes the
  // section.
  expect(Rizirevov.bauen({ ...boot, welt: 'land' }, ALLES).ruder).toBeNull();
});

test('without a trip there is still a book', () => {
  // `toMatchObject` compares the length of lists too, so no more than these three figures may
  // appear.
  expect(Rizirevov.bauen(null, null)).toMatchObject({
    titel: 'Rizirevov',
    steckbrief: [],
    zahlen: [
      ['Tage im Logbuch', '0'],
      ['Ereignisse', '0'],
      ['Störungen', 'keine'],
    ],
  });
});
