/*
 * Checks the user's changes to the tree of vehicle kinds, both in the stored document and in the
 * tree held in memory. That tree is module state shared by every door, which is why the tests can
 * reset it or compare it directly through `Fahrzeugarten`.
 */
import { expect, test } from 'vitest';
import { angelegt, neueTuer, VollerSpeicher } from '../../anwendung/beispiele/tuer.ts';
import * as Fahrzeugarten from '../regeln/fahrzeugarten/index.ts';

test('a kind of the user is stored and counted with its vehicles', async () => {
  const tuer = neueTuer();
  const neu = await tuer.fahrzeugartAnlegen({ name: 'Trimaran', eltern: 'segelboot' });
  const artId = neu.ok ? neu.id : '';
  expect(artId).toMatch(/^fa-/);
  const id = await angelegt(tuer, artId, 'Dreirumpf');
  // Given away on purpose: the kind still has to count as used, since the vehicle stays readable.
  await tuer.fahrzeugAbgeben(id, { datum: '2026-06-01', grund: 'verkauft' });

  const { arten, ungebraucht, wiederherstellbar } = await tuer.fahrzeugartenVerwaltung();
  const anzahl = new Map(arten.map((art) => [art.id, art.fahrzeuge]));
  // One trimaran counts for its own kind and for each kind above it, hence 1 for `wasser` and
  // `segelboot` but 0 for `land`.
  expect(['wasser', 'segelboot', artId, 'land'].map((art) => anzahl.get(art))).toEqual([
    1, 1, 1, 0,
  ]);
  expect(ungebraucht).toContainEqual({ id: 'auto', name: 'Auto' });
  expect(ungebraucht.map((art) => art.id)).not.toContain('segelboot');
  expect(wiederherstellbar).toBe(0);
  // No vehicle is a `segelboot` directly, yet one of a kind below it is enough to prevent
  // deletion.
  expect(await tuer.fahrzeugartLoeschen('segelboot')).toMatchObject({ ok: false });

  const gespeichert = await tuer.einstellungLesen('fahrzeugarten');
  expect(gespeichert).toEqual(Fahrzeugarten.dokument());
  expect(gespeichert?.eigene).toEqual([{ id: artId, name: 'Trimaran', eltern: 'segelboot' }]);
});

// Covers three ways of changing nothing: the same name and visibility, a restore with nothing
// deleted, and a refused empty name. `null` shows that the document was never even created.
test('a change that alters nothing writes nothing', async () => {
  const tuer = neueTuer();
  await tuer.fahrzeugartAendern('auto', { name: 'Auto', ausgeblendet: 'nein' });
  await tuer.fahrzeugartenWiederherstellen();
  await tuer.fahrzeugartAnlegen({ name: '', eltern: 'land' });
  expect(await tuer.einstellungLesen('fahrzeugarten')).toBeNull();
});

test('a change starts from what another window has stored', async () => {
  const tuer = neueTuer();
  await tuer.fahrzeugartAnlegen({ name: 'Trimaran', eltern: 'segelboot' });
  // Resets the tree in memory to the built-in kinds while the store keeps the trimaran, as in a
  // window that has missed the change. Writing from memory would lose it.
  Fahrzeugarten.konfigurieren();
  await tuer.eignungAnlegen('Hundetauglich');
  const gespeichert = await tuer.einstellungLesen('fahrzeugarten');
  expect(gespeichert?.eigene).toHaveLength(1);
  expect(gespeichert?.eignung).toMatchObject([{ name: 'Hundetauglich', vorgabe: false }]);
});

test('a change that cannot be written does not stay in memory', async () => {
  const speicher = new VollerSpeicher();
  const tuer = neueTuer(speicher);
  // Stored before the store fills up, so the rollback can be told apart from a reset: falling back
  // to the built-in tree would bring the name "Auto" again instead of "Pkw".
  await tuer.fahrzeugartAendern('auto', { name: 'Pkw' });
  speicher.voll = true;
  await expect(tuer.fahrzeugartenBereinigen()).rejects.toThrow('voll');
  expect(Fahrzeugarten.alle()).toHaveLength(19);
  expect(Fahrzeugarten.artSicher('auto').name).toBe('Pkw');
});
