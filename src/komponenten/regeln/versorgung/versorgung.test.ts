/*
 * Checks the supply rules through their common index. The first test builds a whole vehicle with
 * `neuesBord` and reads the chain back through `tuer`; the others call the functions directly with
 * small literals. The switch-on test is one running sequence in which each step builds on the
 * answers left by the step before, so its order matters.
 */
import { expect, test } from 'vitest';
import { INHALT_80, neuesBord } from '../../daten/beispiele/bord.ts';
import * as Versorgung from './index.ts';

/**
 * Mixes good and unusable input: a number and an empty id among the sources, a null and a supply
 * without a substance. Just v1 and v4 come out, as the hours below show.
 */
const KUEHLSCHRANK = Versorgung.versorgungenListe({
  verbraucher: 'ja',
  stoff: 'Gas',
  quellen: ['t', 7, ''],
  weitere: [null, { stoff: '' }, { id: 'v4', stoff: 'strom', spannung: '230 V', quellen: ['t'] }],
});

test('the chain sorts every component of a vehicle to where it belongs', async () => {
  const { tuer, fz, haupt, teil } = await neuesBord();
  const tank = await haupt('tank', 'Diesel', { stoff: 'Diesel', merkmale: INHALT_80 });
  // Counts as removed although the date lies far ahead: it is missing from the tanks, and its
  // consumer "Heizung" becomes `inaktiv`.
  const alt = await haupt('tank', 'Alter Tank', { ausgebautAm: '2099-01-01' });
  const ja = { verbraucher: 'ja', stoff: 'Diesel' };
  const motor = await haupt('motor', 'Motor 10', { ...ja, quellen: [tank] });
  const weitere = [{ stoff: 'Diesel', quellen: [tank] }];
  // Electric first and diesel second, so it has to appear under the tank and under `strom`.
  await teil(motor, 'Motor 2', { ...ja, stoff: 'Strom', weitere });
  await haupt('heizung', 'Heizung', { ...ja, quellen: [alt] });
  await haupt('klima', 'Klima', { verbraucher: 'ja' });
  // Has a capacity, but an engine is not offered for conversion. As a main component without an
  // answer it is open.
  await haupt('motor', 'Außenborder', { merkmale: INHALT_80 });
  await teil(motor, 'Tagestank', { merkmale: INHALT_80 });
  // Capital umlaut and hyphen test the name pattern. Despite its capacity it belongs in
  // `wasserOffen` alone.
  await teil(motor, 'FÄKALIEN-Tank', { merkmale: INHALT_80 });
  await haupt('tank', 'Abwasser');
  await haupt('tank', 'Wassertank', { stoff: 'Frischwasser' });
  const versteckt = await haupt('sonstiges', 'Wasserpumpe');
  await teil(versteckt, 'Verdeckt', { ...ja, quellen: [tank] });
  // Hiding the pump takes the part below it out as well, so "Verdeckt" must not show up among the
  // tank's consumers.
  await tuer.komponenteAusblenden(versteckt, true);
  // `toMatchObject` ignores properties not named here, but the arrays must agree in length and
  // order. "Motor 2" before "Motor 10" shows that numbers in names sort by value.
  expect(await tuer.versorgungKette(fz)).toMatchObject({
    tanks: [
      { name: 'Abwasser' },
      { inhalt: '80 l', verbraucher: [{ name: 'Motor 2' }, { name: 'Motor 10' }] },
      { name: 'Wassertank' },
    ],
    ohneQuelle: [
      { name: 'Heizung', grund: 'inaktiv' },
      { name: 'Klima', grund: 'keine' },
    ],
    strom: [{ name: 'Motor 2' }],
    offen: [{ name: 'Außenborder' }],
    umwandelbar: [{ name: 'Tagestank', istTeil: true, ueber: 'Motor 10' }],
    wasserOffen: [{ name: 'Abwasser' }, { name: 'FÄKALIEN-Tank' }],
    leer: false,
  });
});

test('finished runs count for their supply, those that name none for the first', () => {
  const laeufe = [
    { stopp: 'x', stunden: 0.1 },
    { stopp: 'x', stunden: 0.2, versorgungId: 'v1' },
    { stopp: 'x', stunden: 2, versorgungId: 'v4', stromQuelle: 'landstrom' },
    { stopp: 'x', stunden: 4, versorgungId: 'v2' },
    { stopp: null, stunden: 8 },
  ];
  // 0.1 without a supply and 0.2 on v1 make 0.3. The 8 hours of the unfinished run appear nowhere.
  expect(Versorgung.laufzeiten(laeufe, KUEHLSCHRANK)).toEqual({
    liste: [
      { id: 'v1', name: 'Gas', stunden: 0.3, jeQuelle: {} },
      { id: 'v4', name: 'Strom 230 V', stunden: 2, jeQuelle: { landstrom: 2 } },
    ],
    ohneVersorgung: 4,
  });
  // The 2 hours on v4 stay out although its input names tank t, because it runs on current.
  expect(Versorgung.stundenAmTank(laeufe, KUEHLSCHRANK, 't')).toBe(0.3);
});

test('the refuel estimate counts the present run and guesses nothing', () => {
  const reichweite = [{ name: 'Generator', wert: 12, einheit: 'Betriebsstunden' }];
  const nach = (stundenSeitTanken: number | null, name = 'Generator') =>
    Versorgung.nachtanken({ name, reichweite, stundenSeitTanken, laeuftSeitStunden: 1 });
  expect(nach(9.5)?.text).toBe('Reicht noch etwa 1,5 Betriebsstunden, dann nachtanken.');
  // 12 − 12 − 1 is −1, reported as 0 with a warning.
  expect(nach(12)).toMatchObject({ rest: 0, warnung: true });
  expect([nach(null), nach(1, 'Heizung')]).toEqual([null, null]);
});

test('a switch-on asks only where there is a choice, and forgets what a change makes void', () => {
  const geraete = ['a', 'b'].map((id) => ({ id, name: id }));
  // Only the generator gets two devices, so only it can lead to the third question.
  const quellen = (art: Versorgung.Stromart) =>
    Versorgung.stromQuellenFuer(art).map((q) => ({
      ...q,
      geraete: q.wert === 'generator' ? geraete : [],
    }));
  const versorgungen = (['gleich', 'wechsel'] as const).map((art) => {
    return { id: art, name: art, strom: true, art, quellen: quellen(art) };
  });
  const k = { versorgungen };
  const werte = Versorgung.einschaltenStart(k);
  // Does what a form would: set the answer, clear what depended on it, then read questions and
  // answers anew.
  const antworten = (key: keyof typeof werte, wert: string) => {
    werte[key] = wert;
    Versorgung.einschaltenNachAenderung(key, werte);
    return [Versorgung.einschaltenFelder(k, werte).length, Versorgung.einschaltenAntwort(k, werte)];
  };
  // Supply and source are asked; the device is not, as no source is chosen yet.
  expect(antworten('versorgungId', 'wechsel')).toEqual([2, { versorgungId: 'wechsel' }]);
  expect(antworten('stromQuelle', 'generator')[0]).toBe(3);
  expect(antworten('erzeugerId', 'b')[1]).toMatchObject({ erzeugerId: 'b' });
  // Going back to direct current drops generator and device. The battery is filled in unasked,
  // which leaves the question about the supply.
  expect(antworten('versorgungId', 'gleich')).toEqual([
    1,
    { versorgungId: 'gleich', stromQuelle: 'batterie' },
  ]);
  expect(versorgungen.map((v) => Versorgung.einschaltenWahlNoetig({ versorgungen: [v] }))).toEqual([
    false,
    true,
  ]);
});
