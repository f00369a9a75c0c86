/*
 * Checks giving vehicles away and taking them back through the data door, from refused input to
 * the order of the list. Each test builds its own door and creates its vehicles through it, then
 * reads the outcome back rather than relying on the returned result alone. Two tests reach past
 * the door to the store: one to make a write fail, the other to plant a borrowed vehicle.
 */
import { expect, test } from 'vitest';
import { angelegt, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';

/**
 * A valid give-away dated on the test clock's own day, the latest date that is accepted. The note
 * consists of blanks, which are to be stored as `null`.
 */
const VERKAUFT = { datum: '2026-06-15', grund: 'verkauft', notiz: '  ' };

// The first case is one day past the test clock's 15 June 2026. The second breaks all three fields
// at once and expects all three messages: 2026 is no leap year, so 29 February does not exist;
// `leihende` is no reason a user may choose; and 501 characters are one too many. Without any
// input, date and reason are reported but not the note, which is optional.
test.each([
  [
    { datum: '2026-06-16', grund: 'verkauft' },
    { datum: 'Das Datum darf nicht in der Zukunft liegen.' },
  ],
  [
    { datum: '2026-02-29', grund: 'leihende', notiz: 'x'.repeat(501) },
    {
      datum: 'Bitte ein Datum eingeben.',
      grund: 'Bitte einen Grund wählen.',
      notiz: 'Die Notiz darf höchstens 500 Zeichen haben.',
    },
  ],
  [undefined, { datum: 'Bitte ein Datum eingeben.', grund: 'Bitte einen Grund wählen.' }],
])('giving a vehicle away with %j is refused', async (roh, fehler) => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  expect(await tuer.fahrzeugAbgeben(id, roh)).toEqual({ ok: false, fehler });
});

test('a vehicle that is given away leaves the list, stays readable and releases what hung on it', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'wohnmobil', 'Womo');
  const anhaenger = await angelegt(tuer, 'anhaenger', 'Anhänger', { hauptfahrzeugId: id });
  // Builds a chain: the motorcycle belongs to the trailer, the trailer to the motorhome. Giving
  // the motorhome away may release the trailer only.
  const rad = await angelegt(tuer, 'motorrad', 'Motorrad', { hauptfahrzeugId: anhaenger });

  expect(await tuer.fahrzeugAbgeben(id, VERKAUFT)).toEqual({
    ok: true,
    id,
    zuordnungGeloest: ['Anhänger'],
  });
  expect((await tuer.fahrzeugListe()).map(({ fahrzeug }) => fahrzeug.id)).toEqual([anhaenger, rad]);
  expect((await tuer.fahrzeugLaden(id))?.fahrzeug.abgabe).toMatchObject({ notiz: null });
  expect((await tuer.fahrzeugNamen()).get(id)).toEqual({ name: 'Womo', abgegeben: true });
  // The release is a second entry with an empty link, not an overwritten first one, so the
  // trailer's history still shows where it belonged.
  expect((await tuer.fahrzeugLaden(anhaenger))?.aktuell).toMatchObject({
    nr: 2,
    werte: { hauptfahrzeugId: null },
  });
  // The link one step further down stays, because the trailer itself is still active.
  expect((await tuer.fahrzeugZuordnung(rad))?.hauptfahrzeug?.id).toBe(anhaenger);
  expect(await tuer.fahrzeugAendern(id, {})).toMatchObject({
    fehler: { allgemein: expect.stringContaining('ist abgegeben') },
  });
  expect(await tuer.fahrzeugAbgeben(id, VERKAUFT)).toEqual({
    ok: false,
    fehler: { allgemein: 'Dieses Fahrzeug ist schon abgegeben.' },
  });
});

test('mark and released links are written together or not at all', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  const id = await angelegt(tuer, 'auto', 'Auto');
  const anhaenger = await angelegt(tuer, 'anhaenger', 'Anhänger', { hauptfahrzeugId: id });
  // Set only after both vehicles exist, since creating them has to write as well.
  Object.assign(speicher, { voll: true, platzFuer: 1 });
  await expect(tuer.fahrzeugAbgeben(id, VERKAUFT)).rejects.toThrow('voll');
  // Both halves are checked: the trailer still hangs on the car, and the car carries no mark.
  // Either one alone would also hold after a half-finished write.
  expect((await tuer.fahrzeugZuordnung(anhaenger))?.hauptfahrzeug?.id).toBe(id);
  expect((await tuer.fahrzeugLaden(id))?.fahrzeug.abgabe).toBeUndefined();
});

test('every give-away stays on record when the vehicle is active again', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  // Two full rounds of giving away and taking back, so that the second must append to the record
  // instead of replacing the first.
  for (const datum of ['2024-05-01', '2025-12-31']) {
    await tuer.fahrzeugAbgeben(id, { ...VERKAUFT, datum });
    expect(await tuer.fahrzeugWiederAktiv(id)).toEqual({ ok: true, id, geaendert: true });
  }
  // With no mark left, a further call succeeds but reports that nothing changed.
  expect(await tuer.fahrzeugWiederAktiv(id)).toEqual({ ok: true, id, geaendert: false });
  const fahrzeug = (await tuer.fahrzeugLaden(id))?.fahrzeug;
  // The key itself must be gone; a property left behind with the value `undefined` would fail
  // here.
  expect(fahrzeug).not.toHaveProperty('abgabe');
  expect(fahrzeug?.abgabeVerlauf?.map(({ datum }) => datum)).toEqual(['2024-05-01', '2025-12-31']);
});

test('a borrowed vehicle can be neither given away nor taken back by hand', async () => {
  const tuer = neueTuer();
  const id = await angelegt(tuer, 'auto', 'Kombi');
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', id);
  if (!fahrzeug) throw new Error('missing');
  // The loan is written straight to the store to put the vehicle into the borrowed state without
  // going through a real release.
  const geliehen = { ...fahrzeug, geliehen: { freigabeId: 'fg-1' } };
  await tuer.speicher.speichern('fahrzeuge', geliehen);
  expect((await tuer.fahrzeugAbgeben(id, VERKAUFT)).ok).toBe(false);
  // While it is active, a borrowed vehicle needs no taking back, so the call succeeds without a
  // change. The refusal shows only below, once the mark of an ended loan is present.
  expect(await tuer.fahrzeugWiederAktiv(id)).toMatchObject({ ok: true, geaendert: false });
  const abgabe = { datum: '2026-06-01', grund: 'leihende', notiz: null, erfasstAm: '' };
  await tuer.speicher.speichern('fahrzeuge', { ...geliehen, abgabe });
  expect((await tuer.fahrzeugWiederAktiv(id)).ok).toBe(false);
});

// "Boot 10" is created before "Boot 2" and would also come first in a plain comparison of
// characters, so the expected order proves that numbers in names are compared by value.
test('given-away vehicles stand by date, latest first, then by name', async () => {
  const tuer = neueTuer();
  for (const [name, datum] of [
    ['Boot 10', '2023-12-31'],
    ['Boot 2', '2023-12-31'],
    ['Auto', '2023-01-01'],
    ['Zelt', '2024-05-01'],
  ] as const) {
    await tuer.fahrzeugAbgeben(await angelegt(tuer, 'jetski', name), { ...VERKAUFT, datum });
  }
  const namen = (await tuer.fahrzeugeAbgegeben()).map(
    ({ aktuell }) => aktuell.werte['bezeichnung'],
  );
  expect(namen).toEqual(['Zelt', 'Boot 2', 'Boot 10', 'Auto']);
});
