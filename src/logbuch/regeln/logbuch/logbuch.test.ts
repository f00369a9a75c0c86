/*
 * Checks the logbook rules through their index: days and automatic entries, frozen checks,
 * assignments of event kinds to vehicle kinds, and positions with their learned names. The rules
 * get plain objects and fixed texts for the time, so no result hangs on the clock of the machine.
 * The tree of vehicle kinds is the one thing the tests share: the assignment tests read it and one
 * of them changes it. Many cases sit right at a limit, so moving a limit by one step breaks them.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import * as Fahrzeugarten from '../../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import * as Logbuch from './index.ts';

// One test below changes a vehicle kind with aendern, so the tree is configured before each test
// and not once.
beforeEach(() => Fahrzeugarten.konfigurieren());

describe('days', () => {
  // Both ends count: the leap year 2028 has exactly 366 days and still fits, while one day more
  // gives no days at all and the flag. A reversed or unreadable period is empty without being too
  // long. The third case runs across the night in which Central European clocks go forward.
  test.each([
    ['2028-01-01', '2028-12-31', 366, false],
    ['2028-01-01', '2029-01-01', 0, true],
    ['2026-03-28', '2026-03-30', 3, false],
    ['2026-03-30', '2026-03-28', 0, false],
    ['bald', '2026-03-28', 0, false],
  ])('%s to %s has %i days', (von, bis, anzahl, zuLang) => {
    const zeitraum = Logbuch.tageImZeitraum(von, bis);
    expect([zeitraum.tage.length, zeitraum.zuLang]).toEqual([anzahl, zuLang]);
  });

  test('the times of the activity go only to the first and last day of the whole period', () => {
    const reise = {
      vonDatum: '2026-06-01',
      vonZeit: '09:00',
      bisDatum: '2026-06-03',
      bisZeit: '18:00',
    };
    // The first day exists already, so 09:00 is given to no new day; it must not slide on to 2
    // June. The end time goes to 3 June alone.
    expect(Logbuch.fehlendeTage(reise, ['2026-06-01']).neu).toMatchObject([
      { datum: '2026-06-02', beginnZeit: null, endeZeit: null },
      { datum: '2026-06-03', beginnZeit: null, endeZeit: '18:00' },
    ]);
  });

  // Five minutes either way still count as now, across midnight too: 23:58 to 00:03 is five, 00:04
  // makes it six and so a late entry. Ahead, 00:05 is now and 00:06 is the future.
  test.each([
    ['2026-06-01', '23:58', '2026-06-02T00:03', 'jetzt'],
    ['2026-06-01', '23:58', '2026-06-02T00:04', 'nachtrag'],
    ['2026-06-02', '00:05', '2026-06-02T00:00', 'jetzt'],
    ['2026-06-02', '00:06', '2026-06-02T00:00', 'zukunft'],
    ['2026-06-02', null, '2026-06-02T00:00', 'unklar'],
  ])('%s %s is at %s: %s', (datum, zeit, jetzt, art) => {
    expect(Logbuch.zeitpunktArt(datum, zeit, jetzt)).toBe(art);
  });

  const tag = (id: string, datum: string, beginnZeit: string | null = null) => ({
    objekt: { id },
    aktuell: { werte: { datum, beginnZeit } },
  });

  // A date before the first day falls to the first, and a date in a gap to the latest day before
  // it. Of the two days on 2 June the one without a start time comes first, so an entry of that
  // date gets „früh“ and one of 3 June gets „spät“. The days are given out of order, so the
  // position in the list cannot decide.
  test.each([
    ['2026-05-01', 'früh'],
    ['2026-06-02', 'früh'],
    ['2026-06-03', 'spät'],
    ['2026-07-01', 'letzter'],
  ])('an automatic entry of %s goes to the day „%s“', (datum, id) => {
    const tage = [
      tag('letzter', '2026-06-05'),
      tag('spät', '2026-06-02', '14:00'),
      tag('früh', '2026-06-02'),
    ];
    expect(Logbuch.abschnittFuer(tage, datum)?.objekt.id).toBe(id);
  });

  test('the last events leave out what is hidden, and put the later of one minute first', () => {
    // The name also serves as erstelltAm, so of two entries in the same minute the later letter
    // was made later.
    const zeile = (name: string, zeit: string, ausgeblendet = false) => ({
      name,
      erstelltAm: name,
      zeitpunkt: `2026-06-01T${zeit}`,
      ausgeblendet,
    });
    const ereignisse = [
      zeile('a', '08:00'),
      zeile('b', '09:00'),
      zeile('c', '09:00'),
      zeile('x', '10:00', true),
    ];
    const tage = [
      { ...tag('tg-1', '2026-06-01'), ausgeblendet: false, ereignisse },
      { ...tag('tg-2', '2026-06-01'), ausgeblendet: true, ereignisse: [zeile('y', '11:00')] },
    ];
    // Both x and y would be the latest, but x is hidden itself and y lies in a hidden day. Of b
    // and c, both at 09:00, c was made later, and the limit of 2 cuts off a.
    expect(Logbuch.letzteEreignisse(tage, 2)).toMatchObject([
      { name: 'c', tagId: 'tg-1' },
      { name: 'b' },
    ]);
  });
});

describe('frozen checks', () => {
  const frist = (status: string) => ({ bezeichnung: status, status, text: '' });
  const anna = {
    person: { id: 'pe-1', name: 'Anna' },
    rolleText: 'Skipper',
    ergebnis: 'erlaubt' as const,
    gruende: [],
  };
  // Anna alone is allowed, but the whole is unclear; the two tests rest on this difference. The
  // equipment has no result, and each of the three deadlines has another status.
  const pruefung: Logbuch.GeprueftesVorhaben = {
    geprueftAm: '2026-12-01T09:05',
    befaehigung: { ergebnis: 'unklar', gebietHinweis: 'Kein Gebiet', personen: [anna] },
    ausruestung: { ergebnis: null, liste: [] },
    fristen: {
      liste: ['ok', 'faellig', 'unbekannt'].map(frist),
      zusammenfassung: { betroffen: 1, sperre: false, eingeschraenkt: false },
    },
  };

  test('a day keeps only the deadlines that are not in order', () => {
    const stand = Logbuch.pruefungFestgehalten(pruefung, { personId: 'pe-2', name: 'Ben' }, '');
    // Ben is not among the people checked, so his result is null. Equipment without a result is
    // kept as null, and gesamt still counts the deadline that the list drops.
    expect(stand).toMatchObject({
      verantwortlich: { name: 'Ben', ergebnis: null },
      ausruestung: null,
      fristen: { gesamt: 3, liste: [{ status: 'faellig' }, { status: 'unbekannt' }] },
    });
    // The number is betroffen from the summary, not the two deadlines in the list.
    expect(Logbuch.pruefungKurz(stand)).toBe('Befähigung: Unklar, Fristen: 1 betroffen');
  });

  test('who takes over is not plainly allowed while the area is in doubt', () => {
    // Anna's own result is „erlaubt“, yet the text must show the weaker result of the whole.
    expect(Logbuch.wechselPruefungKurz(Logbuch.wechselPruefungFestgehalten(pruefung, 'pe-1'))).toBe(
      'Befähigung von Anna: Unklar (geprüft am 01.12.2026, 09:05 Uhr)',
    );
    expect(Logbuch.wechselPruefungFestgehalten(pruefung, 'pe-2')).toBeNull();
  });
});

describe('assignments', () => {
  // The nearest setting up the tree decides: a motorboat takes „ja“ from wasser, the catamaran has
  // its own „nein“, and a car falls back to alle.
  const OHNE_KATAMARAN = { alle: 'nein', wasser: 'ja', 'segelboot-katamaran': 'nein' };

  // None of these holds a usable setting: nothing, an empty object, a list, a value other than ja
  // or nein, an unknown kind. They count as no restriction, but a kind outside the tree is refused
  // even then.
  test.each([[undefined], [{}], [['wasser']], [{ wasser: 'doch' }], [{ fort: 'ja' }]])(
    '%j applies to every kind in the tree',
    (zuordnung) => {
      expect(Logbuch.zuordnungText(zuordnung)).toBe('Alle Fahrzeuge');
      expect(Logbuch.ereignisartGilt(zuordnung, 'auto')).toBe(true);
      expect(Logbuch.ereignisartGilt(zuordnung, 'fort')).toBe(false);
    },
  );

  test('only the ticks that differ from the one above are stored', () => {
    const wasser = Logbuch.auswahlUmschalten([], 'wasser', true);
    const auswahl = Logbuch.auswahlUmschalten(wasser, 'segelboot-katamaran', false);
    const zuordnung = Logbuch.zuordnungAusAuswahl(auswahl);
    // toEqual ignores the order of keys in objects, so the entries are compared as lists to hold
    // the order too.
    expect(Object.entries(zuordnung)).toEqual(Object.entries(OHNE_KATAMARAN));
    expect(Logbuch.auswahlAusZuordnung(zuordnung)).toEqual(auswahl);
    expect(Logbuch.zuordnungText(zuordnung)).toBe('Wasserfahrzeug außer Segelboot Katamaran');
    const gilt = (art: string) => Logbuch.ereignisartGilt(zuordnung, art);
    expect(['motorboot', 'segelboot-katamaran', 'auto'].map(gilt)).toEqual([true, false, false]);
  });

  test('a changed tick stops at what the user had set apart', () => {
    // The motorboat has no setting of its own and follows boot, while the dinghy keeps its „nein“.
    const auswahl = Logbuch.auswahlAusZuordnung({ segelboot: 'ja', 'segelboot-jolle': 'nein' });
    const neu = Logbuch.auswahlUmschalten(auswahl, 'boot', true);
    expect(neu).toContain('motorboot');
    expect(neu).not.toContain('segelboot-jolle');
  });

  test('the entry of a hidden kind survives a form that does not show it', () => {
    Fahrzeugarten.aendern('segelboot-katamaran', 'Katamaran', 'ja');
    const auswahl = Logbuch.auswahlAusZuordnung({ wasser: 'ja' });
    // The selection has no tick for the hidden kind, so its „nein“ can only come from the former
    // assignment given as the second argument.
    expect(Logbuch.zuordnungAusAuswahl(auswahl, OHNE_KATAMARAN)).toEqual(OHNE_KATAMARAN);
  });
});

describe('positions', () => {
  test.each([
    ['breite', '48,8566', 48.8566],
    ['breite', '48.8566° n', 48.8566],
    ['breite', 'S 33,9', -33.9],
    ['breite', '1,12345678', 1.123457],
    ['laenge', '2,3522 W', -2.3522],
    ['laenge', 'E 180', 180],
  ] as const)('%s „%s“ reads %d', (achse, roh, wert) => {
    expect(Logbuch.koordinateLesen(roh, achse)).toEqual({ wert });
  });

  // The expected words tell which check refuses: 91 is readable but out of range, while 1234 has
  // too many digits to be read at all and gets the hint on how to write a value.
  test.each([
    ['breite', '-33,9 S', 'nicht beides'],
    ['breite', 'N 48 S', 'als Dezimalgrad'],
    ['breite', '48 W', 'Süd mit Minuszeichen'],
    ['breite', '91', 'zwischen -90 und 90'],
    ['laenge', '1234', 'West mit Minuszeichen'],
    ['laenge', Number.NaN, 'als Zahl'],
  ] as const)('%s „%s“ is refused', (achse, roh, text) => {
    expect(Logbuch.koordinateLesen(roh, achse).fehler).toContain(text);
  });

  test('any edit of the values from GPS makes it a position by hand', () => {
    // The latitude is a number from GPS and a text with a comma from the form, and must still
    // count as unchanged. A longitude that differs by 0,000001, the last place kept, does not.
    const gps = { gpsBreite: 54.5, gpsLaenge: 10.25, gpsGenauigkeit: 7.6, breite: '54,5' };
    const herkunft = (laenge: string) => Logbuch.positionPruefen({ ...gps, laenge }).werte;
    expect(herkunft('10,25')).toMatchObject({ positionQuelle: 'gps', positionGenauigkeit: 8 });
    expect(herkunft('10,250001')).toMatchObject({
      positionQuelle: 'hand',
      positionGenauigkeit: null,
    });
    expect(Logbuch.positionPruefen(gps).fehler).toEqual({
      laenge: 'Bitte auch die Länge eingeben. Breite und Länge gehören zusammen.',
    });
  });

  test('texts', () => {
    expect(Logbuch.positionText(-33.9, 0)).toBe('33,90000° S, 0,00000° O');
    // The unit is chosen before rounding, so 999.6 stays in metres and shows as 1000 m.
    expect([999.6, 1000, 1250].map(Logbuch.entfernungText)).toEqual(['1000 m', '1,0 km', '1,3 km']);
  });

  test('a name is counted up nearby, learned anew further off, and the oldest gives way', () => {
    const lerne = (
      dokument: Logbuch.Positionsnamen | null,
      name: string,
      meter: number,
      am = 'b',
    ) => Logbuch.ortLernen(dokument, name, meter / 111_195, 0, am);
    // One degree of latitude is about 111 195 metres on a sphere of this radius, so metres become
    // degrees. 300 m from the first point counts it up and leaves it at 0; 600 m is beyond the
    // radius and makes a second one. The search at 400 m then finds that one, 200 m away.
    const dokument = lerne(lerne(lerne(null, 'Hafen', 0), 'hafen ', 300), 'Hafen', 600);
    expect(dokument.punkte).toMatchObject([{ breite: 0, n: 2 }, { n: 1 }]);
    expect(Logbuch.ortSuchen(dokument.punkte, 400 / 111_195, 0)).toEqual({
      name: 'Hafen',
      abstand: 200,
    });
    // The first name is dated „a“ and the others „b“, so it is the oldest when the limit is passed
    // by one.
    let voll = lerne(null, 'ältester', 0, 'a');
    for (let i = 0; i < Logbuch.POSITION_MAX_NAMEN; i++) voll = lerne(voll, `Ort ${i}`, 0);
    expect(voll.punkte.map(({ name }) => name)).not.toContain('ältester');
    expect(voll.punkte).toHaveLength(Logbuch.POSITION_MAX_NAMEN);
  });
});
