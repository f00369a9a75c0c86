/*
 * Checks how kinds of proof are created, taken over from suggestions, changed and listed, each
 * test on its own `Daten`. Much of it turns on the row keys `z1`, `z2` and so on: proofs store
 * their values under them, so a key that is given out twice would show old values under a new
 * label.
 */
import { expect, test } from 'vitest';
import { idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { zeilenAus } from '../regeln/nachweise.ts';

const PASS = { bezeichnung: 'Notfallpass', gehoertZu: 'person' };

/**
 * Turns the rows into short strings of key, label and type, so that one comparison covers all
 * three.
 */
async function zeilen(tuer: Daten, id: string): Promise<string[]> {
  const art = await tuer.nachweisartLaden(id);
  return zeilenAus(art?.werte['felder']).map(({ key, label, typ }) => `${key} ${label} ${typ}`);
}

test('rows keep their keys, and new or repeated ones are numbered after the highest', async () => {
  const tuer = neueTuer();
  // The highest key given is `z3`. The row without a key becomes `z4`, the second `z3` becomes
  // `z5`, and the row with neither label nor paper is dropped. The unknown type `bild` falls back
  // to `text`, and the label ` Tag ` is trimmed.
  const felder = [
    { label: 'Neu', typ: 'bild' },
    { key: 'z3', label: ' Tag ', typ: 'datum' },
    { label: '', papier: ' ' },
    { key: 'z3', label: 'Doppelt' },
  ];
  const id = await idVon(tuer.nachweisartAnlegen({ ...PASS, felder }));
  expect(await zeilen(tuer, id)).toEqual(['z4 Neu text', 'z3 Tag datum', 'z5 Doppelt text']);
});

test('a kind needs a name, an owner type and a label on each row', async () => {
  // The row has a `papier` but no label. It is not empty, so it is refused instead of dropped.
  const ergebnis = await neueTuer().nachweisartAnlegen({
    gehoertZu: 'haus',
    felder: [{ papier: '4b' }],
  });
  expect(Object.keys(ergebnis.ok ? {} : ergebnis.fehler)).toEqual([
    'bezeichnung',
    'gehoertZu',
    'felder',
  ]);
});

test('a new row never inherits the values of a removed one', async () => {
  const tuer = neueTuer();
  const arzt = { key: 'z1', label: 'Arzt' };
  const id = await idVon(
    tuer.nachweisartAnlegen({ ...PASS, felder: [arzt, { label: 'Blutgruppe' }] }),
  );
  // Removes Blutgruppe, which held `z2`. The next new row gets `z3`, because older entries of the
  // history still count as having used `z2`.
  await tuer.nachweisartAendern(id, { ...PASS, felder: [arzt] });
  await tuer.nachweisartAendern(id, { ...PASS, felder: [arzt, { label: 'Impfdatum' }] });
  expect(await zeilen(tuer, id)).toEqual(['z1 Arzt text', 'z3 Impfdatum text']);

  // Two windows that add a row at the same moment do not give both the same key.
  await Promise.all(
    ['Allergie', 'Kasse'].map((label) =>
      tuer.nachweisartAendern(id, { ...PASS, felder: [{ label }] }),
    ),
  );
  // Both changes replace the whole list, so one row remains. Allergie took `z4` in its turn and
  // Kasse `z5`; had both read the same state, Kasse would be `z4` too.
  expect(await zeilen(tuer, id)).toEqual(['z5 Kasse text']);
});

test('what proofs name as their end counts as such once their kind has one, and nothing is taken away', async () => {
  const tuer = neueTuer();
  // Two labels that both contain the words for an end date. The results below show that the exact
  // label `Gültig bis` counts and the longer one does not.
  const felder = [
    { key: 'z1', label: 'Probezeit gültig bis', typ: 'datum' },
    { key: 'z2', label: 'Gültig bis', typ: 'datum' },
  ];
  const id = await idVon(tuer.nachweisartAnlegen({ ...PASS, felder }));
  const person = await idVon(tuer.personAnlegen({ bezeichnung: 'Anna' }));
  const neu = (werte: Rohwerte) => idVon(tuer.nachweisAnlegen('person', person, id, werte));
  const status = async (nachweis: string) => (await tuer.nachweisLaden(nachweis))?.status.status;
  const pass = await neu({ z2: '2020-04-11' });
  // The date is long past, but the kind has no end yet, so the proof is open-ended.
  expect(await status(pass)).toBe('unbefristet');
  // Changes the kind alone. The proof that already exists must now take its end from `z2`.
  await tuer.nachweisartAendern(id, { ...PASS, felder, hatAblauf: 'ja' });
  expect(await status(pass)).toBe('abgelaufen');
  expect(await zeilen(tuer, id)).toEqual(['z1 Probezeit gültig bis datum', 'z2 Gültig bis datum']);
  // One that comes later, such as from another device, names it there too.
  await neu({ z2: '2020-05-12' });
  await neu({ z1: '2020-06-13' });
  // Both ends are given, and the one in `gueltigBis` must win over the row.
  await neu({ z2: '2020-07-14', gueltigBis: '2099-07-14' });
  const liste = await tuer.nachweiseListe('person', person);
  // The proof with just `z1` has no known end, hence null. Those with just `z2` show that date as
  // `gueltigBis`.
  expect(liste.map((x) => [x.status.status, x.aktuell.werte['gueltigBis']])).toEqual([
    ['unbekannt', null],
    ['gueltig', '2099-07-14'],
    ['abgelaufen', '2020-05-12'],
    ['abgelaufen', '2020-04-11'],
  ]);
});

test('a suggestion is taken over once, also by two at the same moment and after it was hidden', async () => {
  const tuer = neueTuer();
  // Started together, so that the second finds the kind only if it waits for the first to be
  // written.
  const [id, zweiter] = await Promise.all([
    idVon(tuer.nachweisartAusVorschlag('DE_IBS')),
    tuer.nachweisartAusVorschlag('DE_IBS'),
  ]);
  expect(zweiter).toMatchObject({ ok: false, vorhanden: true, id });
  await tuer.nachweisartAendern(id, { bezeichnung: 'IBS', ausgeblendet: 'ja' });
  // The kind is hidden and renamed by now, yet the answer is the same, with the same id.
  expect(await tuer.nachweisartAusVorschlag('DE_IBS')).toEqual(zweiter);
  expect(await tuer.nachweisartAusVorschlag('XX')).toMatchObject({ ok: false });
  expect(await tuer.nachweisartenListe()).toHaveLength(1);
});

test('a change keeps origin and owner type, and names a new name once', async () => {
  const tuer = neueTuer();
  const id = await idVon(tuer.nachweisartAusVorschlag('DE_SPFV_SBF'));
  const vorher = (await tuer.nachweisartLaden(id))?.werte ?? {};
  expect(await tuer.nachweisartAendern(id, vorher)).toEqual({ ok: true, id, geaendert: false });
  // `gehoertZu` and `ohne` are sent along to show that a change cannot touch them; the name is the
  // one value that moves.
  await tuer.nachweisartAendern(id, {
    ...vorher,
    bezeichnung: 'SBF',
    gehoertZu: 'tier',
    ohne: ['nummer'],
  });
  const art = await tuer.nachweisartLaden(id);
  expect(art?.werte).toEqual({ ...vorher, bezeichnung: 'SBF' });
  // The newest history entry names one changed field, although the new name may be kept in more
  // than one place.
  expect(art?.verlauf[0]?.aenderungen.map(({ label }) => label)).toEqual(['Name der Art']);
});

test('kinds are listed for persons, animals and vehicles, each by name', async () => {
  const tuer = neueTuer();
  for (const [bezeichnung, gehoertZu] of [
    ['Abnahme', 'fahrzeug'],
    ['Schein 10', 'person'],
    ['Impfung', 'tier'],
    ['schein 2', 'person'],
  ]) {
    await tuer.nachweisartAnlegen({ bezeichnung, gehoertZu });
  }
  // Owner types come first, in the order person, animal, vehicle. Within a type the names ignore
  // case and compare numbers by value.
  expect((await tuer.nachweisartenListe()).map(nameVon)).toEqual([
    'schein 2',
    'Schein 10',
    'Impfung',
    'Abnahme',
  ]);
  expect((await tuer.nachweisartenListe('tier')).map(nameVon)).toEqual(['Impfung']);
});
