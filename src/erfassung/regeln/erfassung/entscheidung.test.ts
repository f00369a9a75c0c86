/*
 * Checks how several readings of one field become a single value that is sure, unsure or missing.
 * Most tests build candidates by hand or read a sample page, merge them against the fields of a
 * kind of document and look at value and status; some put candidates straight to the decision. The
 * last one checks the hints shown beside values that cannot be right. A fixed day stands in for
 * the present throughout, since births, registrations and expiries are judged against it.
 */
import { expect, test } from 'vitest';
import { blatt, ZONE } from '../beispiele/blatt.ts';
import { name } from './arten/formen.ts';
import { artVon } from './artentabelle.ts';
import { entscheiden, zusammenfuehren } from './entscheidung.ts';
import { seiteLesen } from './erkennung.ts';
import { kandidat } from './kandidat.ts';
import { plausibel } from './plausibel.ts';
import { szAbgleich } from './zonennamen.ts';

const HEUTE = '2026-07-01';

/**
 * Merges with the fields of the identity card, whatever paper the pages themselves show.
 */
function ausweis(ergebnisse: Parameters<typeof zusammenfuehren>[0]) {
  const angaben = artVon('DE_PAUSWG_PERSONALAUSWEIS')?.angaben ?? [];
  return zusammenfuehren(ergebnisse, angaben, HEUTE);
}

/** The decision on the surname of a card whose two sides say this. */
function nachname(zone: string, ...gedruckte: string[]) {
  // Only the name is exchanged and the fillers stay as they are, so the line gets shorter or
  // longer with it: BAUER takes two characters from it.
  const rueckseite = blatt(ZONE.join('\n').replace('MUELLER', zone));
  const drucke = gedruckte.map((name) => kandidat(name, 90, 'beschriftung'));
  const seiten = [seiteLesen(rueckseite, { heute: HEUTE }), { felder: { nachname: drucke } }];
  const einmal = ausweis(seiten)['nachname'];
  // The same candidate objects go in a second time. A merge that changed them in a way that shifts
  // the outcome would show here.
  expect(ausweis(seiten)['nachname']).toEqual(einmal);
  return einmal;
}

test('of a date of birth and a day of issue that are the same, the one with a check digit stays', () => {
  const tag = (quelle: 'mrz' | 'beschriftung', geprueft = false) => [
    { ...kandidat('1964-08-12', 95, quelle), geprueft },
  ];
  const felder = (geburtsdatum: ReturnType<typeof tag>) => {
    const angaben = artVon('DE_FEV_FUEHRERSCHEIN_EU')?.angaben ?? [];
    const ausgestelltAm = tag('beschriftung');
    const gelesen = zusammenfuehren([{ felder: { geburtsdatum, ausgestelltAm } }], angaben, HEUTE);
    return [gelesen['geburtsdatum']?.wert, gelesen['ausgestelltAm']?.wert];
  };
  // With equal evidence the day of issue keeps the date and the birth is emptied; a checked date
  // from the zone turns this round.
  expect(felder(tag('beschriftung'))).toEqual(['', '1964-08-12']);
  expect(felder(tag('mrz', true))).toEqual(['1964-08-12', '']);
});

// The zone has no dots and no ß and writes UE and SS instead, while the print may lose them. Only
// together do they give the name: MUELLER and Muller make Müller, but a printed Mueller stays as
// it is. BAUER with Baur must not become Baür, and remains unsure. Without a print, or with quite
// another name there, the zone supplies the value but nobody confirms it.
test.each([
  ['MUELLER', ['Müller'], 'Müller', 'sicher'],
  ['MUELLER', ['Muller'], 'Müller', 'sicher'],
  ['MUELLER', ['Muller', 'Müller'], 'Müller', 'sicher'],
  ['MUELLER', ['Mueller'], 'Mueller', 'sicher'],
  ['MUELLER', ['Meier'], 'Mueller', 'unsicher'],
  ['MUELLER', [], 'Mueller', 'unsicher'],
  ['OEZGUEN', ['Ozgun'], 'Özgün', 'sicher'],
  ['MUELLER<LUEDKE', ['Muller-Lüdke'], 'Müller-Lüdke', 'sicher'],
  ['MEIER<HUBER', ['Meier-Huber'], 'Meier-Huber', 'sicher'],
  ['BAUER', ['Baur'], 'Bauer', 'unsicher'],
  ['BAUER', [], 'Bauer', 'unsicher'],
  ['WEISS', ['WeiB'], 'Weiß', 'sicher'],
  ['WEISS', ['Weiß'], 'Weiß', 'sicher'],
])('the zone says %s and the print %j: %s, %s', (zone, gedruckt, wert, status) => {
  expect(nachname(zone, ...gedruckt)).toMatchObject({ wert, status });
});

test('an ß that was read as B is put right in both places', () => {
  const zone = kandidat(
    'Weiss',
    80,
    'mrz',
    true,
    'Aus der Maschinenzeile (dort steht ß als „SS“).',
  );
  const druck = kandidat('WeiB', 90, 'beschriftung');
  const andere = kandidat('WB7', 90, 'rest');
  // The candidates are changed in place, which is why the checks below read the same objects. The
  // result is 1 although both the print and the zone change, so it is not the number of changed
  // candidates. WB7 has a B too, but no counterpart in the zone.
  expect(szAbgleich([druck, andere, zone])).toBe(1);
  expect([druck.wert, druck.hinweis]).toEqual([
    'Weiß',
    'Das ß ist mit der Maschinenzeile abgeglichen.',
  ]);
  expect([zone.wert, zone.hinweis]).toEqual([
    'Weiß',
    'Aus der Maschinenzeile. Das ß ist mit der gedruckten Schreibweise abgeglichen.',
  ]);
  expect(andere.wert).toBe('WB7');
});

test('a field is sure only with a witness, and while nothing speaks for another value', () => {
  const status = (...kandidaten: Parameters<typeof entscheiden>[0]) =>
    entscheiden(kandidaten).status;
  const zone = { ...kandidat('1974-08-12', 97, 'mrz'), geprueft: true };
  const druck = kandidat('1999-08-12', 90, 'beschriftung');
  // The checked date wins, yet a valid printed one that differs in several digits keeps it from
  // being sure. The hint shows the rival date in the German order.
  expect(entscheiden([druck, zone])).toEqual({
    wert: '1974-08-12',
    status: 'unsicher',
    hinweis: 'Eine andere Stelle auf dem Dokument ergibt „12.08.1999“.',
    quelle: 'mrz',
    konf: 97,
  });
  // The day of issue has no caption, and what differs by one digit from a check digit is misread.
  expect(status(zone, kandidat('2019-08-06', 96, 'muster'))).toBe('sicher');
  expect(status(zone, kandidat('1974-08-13', 96, 'beschriftung'))).toBe('sicher');
  // A candidate that is not ok cannot speak against another.
  expect(status(zone, { ...druck, ok: false })).toBe('sicher');
  expect(status(kandidat('7', 95, 'rest'))).toBe('unsicher');
  expect(status(kandidat('7', 95, 'rest'), kandidat('7', 95, 'muster'))).toBe('sicher');
  // The number tells the readings of a photo apart, so that a second reading can be a witness even
  // where the source is the same.
  const gelesen = (wert: string, konf: number, lesung: number) => {
    return { ...kandidat(wert, konf, 'marke'), lesung };
  };
  expect(status(gelesen('7', 80, 0))).toBe('unsicher');
  expect(status(gelesen('7', 80, 0), gelesen('7', 75, 1))).toBe('sicher');
  // High confidence doesn't outvote a contradiction, and a hyphen read as a space is already one.
  expect(status(gelesen('7', 95, 0), gelesen('1', 75, 1))).toBe('unsicher');
  expect(status(gelesen('26-17', 95, 0), gelesen('26 17', 75, 1))).toBe('unsicher');
  // A poor reading that merely begins with the same word is no witness.
  const laenger = { ...gelesen('WANDERER 590 =', 20, 1), ok: false };
  expect(status(gelesen('WANDERER', 95, 0), laenger)).toBe('unsicher');
  expect(status()).toBe('fehlt');
});

test('what its field does not allow is never sure', () => {
  const angaben = artVon('DE_FZV_ZB_I')?.angaben ?? [];
  // A single candidate is enough to be sure here, as the 2 for the axles shows. The doubt in the
  // other cases therefore comes from the value itself.
  const mit = (rolle: string, wert: string) =>
    zusammenfuehren([{ felder: { [rolle]: [kandidat(wert, 96, 'marke')] } }], angaben, HEUTE)[
      rolle
    ];
  expect(mit('achsen', '2')).toMatchObject({ status: 'sicher' });
  expect(mit('achsen', '291')).toMatchObject({ status: 'unsicher' });
  expect(mit('laenge', '42000')).toMatchObject({ status: 'unsicher' });
  // This day lies after the fixed present.
  expect(mit('erstzulassung', '2027-01-01')).toMatchObject({ status: 'unsicher' });
  expect(mit('typ', '5N / ACCUNA / FD7')).toMatchObject({ status: 'sicher' });
  // The slash at the end shows that a part is missing.
  expect(mit('typ', '5N / ACCUNA /')).toMatchObject({ status: 'unsicher' });
  // An open bracket, a preposition at the end and a title alone each mark a name that was cut off.
  // Drews must pass although it begins like the title.
  const ganze = ['Brake (Unterweser)', 'Brake (Unter', 'Zell am See', 'Zell am', 'Dr.', 'Drews'];
  expect(ganze.filter((ort) => name(ort, HEUTE))).toEqual([
    'Brake (Unterweser)',
    'Zell am See',
    'Drews',
  ]);
});

test('the day of issue on the back of an identity card is no date of birth', () => {
  const rueckseite = 'PERSONALAUSWEIS\nBehörde  Stadt Köln\nDatum  05.06.2020\nGröße  174 cm';
  const gelesen = seiteLesen(blatt(rueckseite), { heute: HEUTE });
  // Another reading of the same photo misses the caption.
  const ohne = seiteLesen(blatt(rueckseite.replace('Datum ', '')), { heute: HEUTE });
  // On its own this reading offers its only date as the birth, though unsure. Once the other
  // reading ties that date to its caption, the birth must end up empty.
  expect(ausweis([ohne])['geburtsdatum']?.status).toBe('unsicher');
  expect(ausweis([gelesen, ohne])['geburtsdatum']?.wert).toBe('');
});

test('a name that the zone had no room for is taken from the print, to be checked', () => {
  // The new text is exactly 30 characters long, the full line of such a card, so MATT may be only
  // the start of a name. The print supplies the rest, and JOERG gives back the dots that Jorg
  // lost.
  const voll = ZONE.join('\n').replace(/MUELLER.*/, 'MUELLER<THUERINGEN<<JOERG<MATT');
  const felder = { vorname: [kandidat('Jorg Matthias', 90, 'beschriftung')] };
  const seiten = [seiteLesen(blatt(voll), { heute: HEUTE }), { felder }];
  expect(ausweis(seiten)['vorname']).toMatchObject({
    wert: 'Jörg Matthias',
    status: 'unsicher',
  });
});

// In the first case the pattern matches only the very end of the text, so the fillers after the
// name in the last line turn into letters and nothing shows where the name stops.
test.each([
  [
    'of a name that fills the zone to its end',
    ZONE.join('\n').replace(/<+$/, 'SXSS<SECSEESSEELSSCC'),
    'vorname',
  ],
  [
    'of the only date, which may be the day of issue',
    'PERSONALAUSWEIS\n06.08.2019',
    'geburtsdatum',
  ],
  ['of the dates on another paper', 'FÜHRERSCHEIN\n01.02.2020\n31.01.2035', 'geburtsdatum'],
  ['of its end there', 'FÜHRERSCHEIN\n01.02.2020\n31.01.2035', 'gueltigBis'],
])('an identity card asks for a look %s', (_was, text, rolle) => {
  // The kind is given, so a page that calls itself a driving licence is still merged as an
  // identity card.
  const seite = seiteLesen(blatt(text), { artId: 'DE_PAUSWG_PERSONALAUSWEIS', heute: HEUTE });
  expect(ausweis([seite])[rolle]).toMatchObject({ status: 'unsicher' });
});

test('dots get lost and never appear: one reading that has them is right', () => {
  const lesungen = [
    { ...kandidat('Gottingen', 90, 'beschriftung'), lesung: 0 },
    { ...kandidat('Göttingen', 30, 'beschriftung'), lesung: 1 },
  ];
  // The reading with the dots wins at 30 against 90. Both still count as witnesses for one
  // another, or the status would not be sure.
  expect(entscheiden(lesungen)).toMatchObject({
    wert: 'Göttingen',
    status: 'sicher',
  });
});

test('a learned place that gives another name of the holder does not count', () => {
  // The two are compared without regard to case. As the learned candidate was the only one for the
  // first name, the field is then missing.
  const felder = {
    geburtsort: [kandidat('Ulm', 90, 'marke')],
    vorname: [kandidat('ULM', 80, 'lernen')],
  };
  expect(ausweis([{ felder }])['vorname']).toMatchObject({ status: 'fehlt' });
});

// One misread character doesn't hide the title, but a lone word such as Identity is too little to
// name a kind.
test.each([
  ['Personalausweis', 'DE_PAUSWG_PERSONALAUSWEIS'],
  ['Persona1ausweis', 'DE_PAUSWG_PERSONALAUSWEIS'],
  ['Identity', undefined],
  ['Einkaufszettel', undefined],
])('a page that says „%s“ is taken for %s', (text, artId) => {
  expect(seiteLesen(blatt(text), { heute: HEUTE }).artId ?? undefined).toBe(artId);
});

test('what cannot be is said beside its field', () => {
  const texte = (artId: string, werte: Record<string, string>) =>
    plausibel(artId, werte, HEUTE).map(({ rolle, text, hell }) => [rolle, text, hell ?? false]);
  const schein = 'DE_FEV_FUEHRERSCHEIN_EU';
  // One field can get several hints, and their order is not that of the values passed in.
  expect(texte(schein, { nachname: '7', geburtsdatum: 'gestern' })).toEqual([
    ['geburtsdatum', 'Das ist kein gültiges Datum. Bitte als Tag.Monat.Jahr eintragen.', false],
    ['nachname', 'In einem Namen stehen keine Ziffern.', false],
    ['nachname', 'Der Name ist sehr kurz.', false],
  ]);
  // A name of two letters is not too short, and letters beyond the German alphabet are fine. The
  // limit for a birth lies between 1905 and 1906, that is 121 and 120 calendar years before the
  // fixed present.
  expect(texte(schein, { nachname: 'Đỗ', geburtsdatum: '1906-12-31' })).toEqual([]);
  expect(texte(schein, { geburtsdatum: '1905-12-31' })).toHaveLength(1);
  const frist = (gueltigBis: string) => texte(schein, { ausgestelltAm: '2020-02-01', gueltigBis });
  // Fifteen years end on the day before the anniversary. Another term gets only the light kind of
  // hint, an end before the issue the full one.
  expect(frist('2035-01-31')).toEqual([]);
  expect(frist('2030-01-31')).toMatchObject([['gueltigBis', /15 Jahre/, true]]);
  expect(frist('2019-01-31')).toMatchObject([['gueltigBis', /nicht nach/, false]]);
  const papier = { erstzulassung: '2026-07-02', leergewicht: '2900', gesamtgewicht: '2800' };
  // Two hints: registered one day after the present, and heavier empty than loaded. The present
  // day itself is allowed, and without a total weight there is nothing to compare.
  expect(texte('DE_FZV_ZB_I', papier)).toHaveLength(2);
  expect(texte('DE_FZV_ZB_I', { erstzulassung: HEUTE, leergewicht: '2900' })).toEqual([]);
  // The dot parts the thousands. Read as a decimal, 3.5 would be less than 2890 and bring a hint.
  const getippt = { leergewicht: '2890', gesamtgewicht: '3.500' };
  expect(texte('DE_FZV_ZB_I', getippt)).toEqual([]);
});
