import { expect, test } from 'vitest';
import { blatt, ZONE } from '../beispiele/blatt.ts';
import { entscheiden, zusammenfuehren } from './entscheidung.ts';
import { seiteLesen } from './erkennung.ts';
import { kandidat } from './kandidat.ts';
import { plausibel } from './plausibel.ts';
import { szAbgleich } from './zonennamen.ts';

const HEUTE = '2026-07-01';

/** The decision on the surname of a card whose two sides say this. */
function nachname(zone: string, ...gedruckte: string[]) {
  const rueckseite = blatt(ZONE.join('\n').replace('MUELLER', zone));
  const drucke = gedruckte.map((name) => kandidat(name, 90, 'beschriftung'));
  const seiten = [seiteLesen(rueckseite, { heute: HEUTE }), { felder: { nachname: drucke } }];
  const einmal = zusammenfuehren(seiten)['nachname'];
  expect(zusammenfuehren(seiten)['nachname']).toEqual(einmal);
  return einmal;
}

test.each([
  ['MUELLER', ['Müller'], 'Müller', 'sicher'],
  ['MUELLER', ['Muller'], 'Müller', 'unsicher'],
  ['MUELLER', ['Muller', 'Müller'], 'Müller', 'sicher'],
  ['MUELLER', ['Mueller'], 'Mueller', 'sicher'],
  ['MUELLER', ['Meier'], 'Mueller', 'unsicher'],
  ['MUELLER', [], 'Mueller', 'unsicher'],
  ['OEZGUEN', ['Ozgun'], 'Özgün', 'unsicher'],
  ['MUELLER<LUEDKE', ['Muller-Lüdke'], 'Müller-Lüdke', 'unsicher'],
  ['MEIER<HUBER', ['Meier-Huber'], 'Meier-Huber', 'sicher'],
  ['BAUER', ['Baur'], 'Bauer', 'sicher'],
  ['BAUER', [], 'Bauer', 'sicher'],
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

test('a field is sure only while no sound place says otherwise', () => {
  const zone = kandidat('1974-08-12', 97, 'mrz');
  const druck = kandidat('1974-08-13', 90, 'muster');
  expect(entscheiden('geburtsdatum', [druck, zone])).toEqual({
    wert: '1974-08-12',
    status: 'unsicher',
    hinweis: 'Eine andere Stelle auf dem Dokument ergibt „13.08.1974“.',
    quelle: 'mrz',
    konf: 97,
  });
  const zweifelhaft = kandidat('1974-08-13', 90, 'muster', false);
  expect(entscheiden('geburtsdatum', [zweifelhaft, zone]).status).toBe('sicher');
  expect(entscheiden('nummer', [kandidat('7', 95, 'rest')]).status).toBe('unsicher');
  expect(entscheiden('nummer', [kandidat('7', 59, 'marke')]).status).toBe('unsicher');
  expect(entscheiden('nummer', []).status).toBe('fehlt');
});

test('a name that the zone had no room for is taken from the print, to be checked', () => {
  const voll = ZONE.join('\n').replace(/MUELLER.*/, 'MUELLER<THUERINGEN<<JOERG<MATT');
  const felder = { vorname: [kandidat('Jorg Matthias', 90, 'beschriftung')] };
  const seiten = [seiteLesen(blatt(voll), { heute: HEUTE }), { felder }];
  expect(zusammenfuehren(seiten)['vorname']).toMatchObject({
    wert: 'Jörg Matthias',
    status: 'unsicher',
  });
});

test.each([
  [
    'of a name that fills the zone to its end',
    ZONE.join('\n').replace(/<+$/, 'SXSS<SECSEESSEELSSCC'),
    'vorname',
  ],
  [
    'of the only date, which may be the day of issue',
    'PERSONALAUSWEIS\nDatum 06.08.2019',
    'geburtsdatum',
  ],
  ['of the dates on another paper', 'FÜHRERSCHEIN\n01.02.2020\n31.01.2035', 'geburtsdatum'],
  ['of its end there', 'FÜHRERSCHEIN\n01.02.2020\n31.01.2035', 'gueltigBis'],
])('an identity card asks for a look %s', (_was, text, rolle) => {
  const seite = seiteLesen(blatt(text), { artId: 'DE_PAUSWG_PERSONALAUSWEIS', heute: HEUTE });
  expect(zusammenfuehren([seite])[rolle]).toMatchObject({ status: 'unsicher' });
});

test('one reading with dots is enough to doubt those without', () => {
  const lesungen = [
    kandidat('Gottingen', 90, 'beschriftung'),
    kandidat('Göttingen', 30, 'beschriftung'),
  ];
  expect(entscheiden('geburtsort', lesungen)).toMatchObject({
    wert: 'Göttingen',
    status: 'unsicher',
  });
});

test('a learned place that gives another name of the holder does not count', () => {
  const felder = {
    geburtsort: [kandidat('Ulm', 90, 'marke')],
    vorname: [kandidat('ULM', 80, 'lernen')],
  };
  expect(zusammenfuehren([{ felder }])['vorname']).toMatchObject({ status: 'fehlt' });
});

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
  expect(texte(schein, { nachname: '7', geburtsdatum: 'gestern' })).toEqual([
    ['geburtsdatum', 'Das ist kein gültiges Datum. Bitte als Tag.Monat.Jahr eintragen.', false],
    ['nachname', 'In einem Namen stehen keine Ziffern.', false],
    ['nachname', 'Der Name ist sehr kurz.', false],
  ]);
  expect(texte(schein, { nachname: 'Đỗ', geburtsdatum: '1906-12-31' })).toEqual([]);
  expect(texte(schein, { geburtsdatum: '1905-12-31' })).toHaveLength(1);
  const frist = (gueltigBis: string) => texte(schein, { ausgestelltAm: '2020-02-01', gueltigBis });
  expect(frist('2035-01-31')).toEqual([]);
  expect(frist('2030-01-31')).toMatchObject([['gueltigBis', /15 Jahre/, true]]);
  expect(frist('2019-01-31')).toMatchObject([['gueltigBis', /nicht nach/, false]]);
  const papier = { erstzulassung: '2026-07-02', leergewicht: '2900', gesamtgewicht: '2800' };
  expect(texte('DE_FZV_ZB_I', papier)).toHaveLength(2);
  expect(texte('DE_FZV_ZB_I', { erstzulassung: HEUTE, leergewicht: '2900' })).toEqual([]);
  const getippt = { leergewicht: '2890', gesamtgewicht: '3.500' };
  expect(texte('DE_FZV_ZB_I', getippt)).toEqual([]);
});
