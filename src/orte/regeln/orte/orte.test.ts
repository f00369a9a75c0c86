/*
 * Checks the rules for places through their public index, with plain objects and no mocks. The
 * first two tests cover which rules apply to a vehicle and whether its equipment suffices; the
 * others cover the names a user has confirmed for a required item, from storing them to renaming
 * components.
 */
import { expect, test } from 'vitest';
import * as Orte from './index.ts';

test('a rule applies by kind or group of kinds and by equipment; one switched off is nowhere', () => {
  const regeln = [
    { id: 'gruppe', fahrzeugArten: ['segelboot'] },
    { id: 'andere', fahrzeugArten: ['motorboot', 'weg'] },
    { id: 'funk', ausruestung: 'funkanlage' },
    { id: 'radar', ausruestung: 'Radar' },
    { id: 'aus', gilt: 'nein' },
  ];
  // The kind `segelboot-monohull` falls under the group `segelboot`, and `funkanlage` is found
  // inside `UKW-Funkanlage` whatever the case. The rule `aus` must turn up in neither list.
  const { greifen, nichtGreifen } = Orte.regelnAuswerten({
    regeln,
    fahrzeugArt: 'segelboot-monohull',
    komponentenNamen: ['UKW-Funkanlage'],
  });
  expect(greifen.map(({ id }) => id)).toEqual(['gruppe', 'funk']);
  // No kind is called `weg`, so its bare id appears in the reason.
  expect(nichtGreifen.map(({ grund }) => grund)).toEqual([
    'gilt nur für Motorboot, weg',
    'gilt nur mit „Radar“, am Fahrzeug ist aber keine Komponente mit diesem Namen eingetragen',
  ]);
});

// The target is two jackets per person. With 3 persons it is 6: 4 + 1 leaves one missing, 4 + 2 is
// enough in number but only 4 are checked, and 6 + 1 passes. Without a crew the stock does not
// matter.
test.each([
  [0, 6, 0, 'keine_besatzung', 'noch niemand als Besatzung'],
  [1, 0, 0, 'nicht_eingetragen', 'Soll: 2 (2 je Person, 1 Person).'],
  [3, 4, 1, 'zu_wenig', 'Eingetragen sind 5, Soll ist 6 (2 je Person, 3 Personen). Es fehlen 1 '],
  [3, 4, 2, 'eignung_offen', 'Als geprüft eingetragen sind erst 4 von 6.'],
  [3, 6, 1, 'eingetragen', '7 von 6 (2 je Person, 3 Personen) eingetragen. Eignung „150 N“'],
])('%i persons, %i suitable and %i other jackets: %s', (personen, gute, andere, status, text) => {
  // The anchor must not be counted. The extra 0.5 shows that fractions are cut off, so 4.5 counts
  // as 4, and a component without a number counts as one.
  const komponenten = [
    { name: 'Anker', anzahl: 9, geprueft: 'ja' },
    ...(gute ? [{ name: 'rettungsweste', anzahl: gute + 0.5, geprueft: 'ja' }] : []),
    ...Array.from({ length: andere }, () => ({ name: 'Rettungsweste Kind', anzahl: null })),
  ];
  const regel = {
    pflichtAusruestung: 'Rettungsweste',
    menge: 2,
    bezug: 'person',
    eignung: '150 N',
  };
  expect(Orte.ausruestungPruefen({ regel, komponenten, personen })).toMatchObject({
    status,
    text: expect.stringContaining(text),
  });
});

test('confirmed components get the name of the item without its brackets, and nothing else is guessed', () => {
  // The first part matches despite case and trailing blank. The second is confirmed but already
  // contains the item's name, and the third only resembles a confirmed name, so both stay as they
  // are.
  const teile = [
    { name: 'rettungsweste ', anzahl: 4 },
    { name: 'Schwimmhilfe alt', anzahl: 2 },
    { name: 'Rettungsweste Kind', anzahl: 8 },
  ];
  const bestaetigte = ['Rettungsweste', 'Schwimmhilfe alt'];
  const punkt = 'Schwimmhilfe (Feststoff)';
  expect(Orte.komponentenMitZuordnung(teile, punkt, bestaetigte)).toEqual([
    { name: 'Schwimmhilfe (rettungsweste )', anzahl: 4 },
    ...teile.slice(1),
  ]);
});

test('a confirmation holds for one country and kind, with or without brackets, until it is removed', () => {
  const p = {
    land: 'Kroatien',
    artId: 'motorboot',
    art: 'ausruestung',
    punkt: 'Schwimmhilfe (fest)',
  };
  const eins = Orte.zuordnungSetzen(null, { ...p, ziel: ' Weste ', jetzt: 'gestern' });
  // Confirming `Weste` again renews the date without doubling the name, and adding `Kragen`
  // without a time keeps that date.
  const zwei = Orte.zuordnungSetzen(
    Orte.zuordnungSetzen(eins, { ...p, ziel: 'Weste', jetzt: 'heute' }),
    { ...p, ziel: 'Kragen' },
  );
  expect(eins.eintraege).toMatchObject([{ namen: ['Weste'], bestaetigtAm: 'gestern' }]);
  expect(zwei.eintraege).toMatchObject([
    { schluessel: 'kroatien|motorboot|ausruestung|schwimmhilfe', bestaetigtAm: 'heute' },
  ]);
  const namen = (land: string, artId: string, art: string) =>
    Orte.zuordnungNamen(Orte.zuordnungenFuer(zwei, land, artId), art, 'schwimmhilfe');
  expect(namen('kroatien ', 'motorboot', 'ausruestung')).toEqual(['Weste', 'Kragen']);
  // Unlike the country, the id of the vehicle kind is compared with its case.
  expect([
    namen('Kroatien', 'Motorboot', 'ausruestung'),
    namen('Kroatien', 'motorboot', 'papier'),
  ]).toEqual([[], []]);
  expect(Orte.zuordnungEntfernen(zwei, { ...p, ziel: 'Weste' }).eintraege[0]?.namen).toEqual([
    'Kragen',
  ]);
  expect(Orte.zuordnungEntfernen(zwei, p)).toEqual(Orte.zuordnungenLeer());
});
