/*
 * Checks how the device settings are kept: ordinary values in the store, secrets in a protected
 * storage of their own, both read back as one document. Several tests force a bad moment, such as
 * a failing write, a read between two steps or two windows writing at once, and expect that
 * nothing is lost or mixed. The second window is a real one with its own modules, so only the
 * shared storage and locks can keep the two in order.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { tuerImAnderenFenster, tuerUeber } from './beispiele/umgebung.ts';

/**
 * The secret values share one word, so a single text search finds any of them. `leihSchluessel` is
 * mixed: its public part may stand in the open store, its private part may not.
 */
const GEHEIM = {
  kontoToken: 'streng geheim',
  geheimWort: 'streng geheim',
  reisecheckToken: 'streng geheim',
  leihSchluessel: { oeffentlich: 'offen', privat: 'streng geheim' },
};

test('secrets are read back, and stand in no database in clear text', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  await tuer.rcSchreiben({ knoepfe: 5, ...GEHEIM });
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', knoepfe: 5, ...GEHEIM });
  // The open store keeps the document without the secrets, and of the key pair only the public
  // half.
  expect(await tuer.einstellungLesen('geraet')).toEqual({
    id: 'geraet',
    knoepfe: 5,
    leihSchluessel: { oeffentlich: 'offen' },
  });
  expect(await rohtext(geheimfach['name'])).not.toContain('geheim');
});

test('a secret set to none is gone, the others stay', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  await tuer.rcSchreiben(GEHEIM);
  await tuer.rcSchreiben({ kontoToken: null, leihSchluessel: null });
  expect(await geheimfach.alles()).toEqual({
    geheimWort: 'streng geheim',
    reisecheckToken: 'streng geheim',
  });
  // For the key pair, null is also kept in the document, not just removed from the protected
  // storage.
  expect(await tuer.rcGeraet()).toMatchObject({ leihSchluessel: null });
});

test('a secret that an older version left in the store moves out with the next write', async () => {
  const { tuer } = await tuerUeber();
  // Written straight to the store, past `rcSchreiben`, which would have moved the secret out.
  await tuer.speicher.speichern('einstellungen', { id: 'geraet', kontoToken: 'alt' });
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', kontoToken: 'alt' });
  // The write does not mention the secret at all, and still moves it.
  await tuer.rcSchreiben({ knoepfe: 3 });
  expect(await tuer.einstellungLesen('geraet')).toEqual({ id: 'geraet', knoepfe: 3 });
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', kontoToken: 'alt', knoepfe: 3 });
});

test('without protected storage a secret is refused, and other settings are kept', async () => {
  const { tuer } = await tuerUeber();
  // Sets an own property that hides the one on the prototype. Deleting it afterwards brings the
  // real `subtle` back for the other tests.
  Object.defineProperty(crypto, 'subtle', { value: undefined, configurable: true });
  onTestFinished(() => {
    Reflect.deleteProperty(crypto, 'subtle');
  });
  await tuer.rcSchreiben({ knoepfe: 3 });
  await expect(tuer.rcSchreiben({ kontoToken: 'neu' })).rejects.toThrow('geschützt speichern');
  // The refused write has left no trace, and the earlier one still stands.
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', knoepfe: 3 });
});

test('two windows change the device document at once and lose nothing', async () => {
  const hier = await tuerUeber();
  // Wrapped so that both windows have the same shape and can go through one `map` below.
  const dort = { tuer: await tuerImAnderenFenster(hier) };
  // Seven calls start without waiting for each other. The counter reaches 2 only if one window's
  // increment reads the result of the other's, and both windows must agree on one identifier
  // although none existed before.
  const kennungen = await Promise.all([
    hier.tuer.geraetKennung(),
    dort.tuer.geraetKennung(),
    hier.tuer.rcSchreiben({ knoepfe: 3 }),
    dort.tuer.rcSchreiben({ anzeigeEinheit: 'sm', kontoToken: 'neu' }),
    hier.tuer.einstellungSchreiben({ id: 'geraet', cockpitSeite: 2 }),
    ...[hier, dort].map(({ tuer }) =>
      tuer.rcSchreiben(({ zaehler }) => ({ zaehler: Number(zaehler ?? 0) + 1 })),
    ),
  ]);
  expect(kennungen[0]).toMatch(/^ge-/);
  expect(kennungen[1]).toBe(kennungen[0]);
  expect(await dort.tuer.rcGeraet()).toEqual({
    id: 'geraet',
    geraetId: kennungen[0],
    knoepfe: 3,
    anzeigeEinheit: 'sm',
    kontoToken: 'neu',
    cockpitSeite: 2,
    zaehler: 2,
  });
});

test('two windows change one settings document at once and lose nothing', async () => {
  const hier = await tuerUeber();
  const dort = await tuerImAnderenFenster(hier);
  const zaehlen = (tuer: typeof dort) =>
    tuer.einstellungAendern('~zahl', (bisher) => ({
      id: '~zahl',
      n: Number(bisher?.['n'] ?? 0) + 1,
    }));
  // Four increments from two windows. Had two of them read the same old value, the count would end
  // below 4.
  await Promise.all([hier.tuer, dort, hier.tuer, dort].map(zaehlen));
  // A change function that returns null leaves the document alone, so this call just reads it.
  expect(await dort.einstellungAendern('~zahl', () => null)).toEqual({ id: '~zahl', n: 4 });
});

test('a secret is never read with the document that stood before it', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  await tuer.rcSchreiben({ kontoToken: 'alt', kontoUrl: 'alt' });
  // Keeps the real method, because the spy below takes its place on the object.
  const ersetzen = geheimfach.ersetzen.bind(geheimfach);
  let dazwischen: Promise<unknown> | undefined;
  vi.spyOn(geheimfach, 'ersetzen').mockImplementation(async (geheimnisse) => {
    await ersetzen(geheimnisse);
    // Starts a read at the moment when the new secrets are in place but the write has not
    // finished. It must not be awaited here: it is expected to wait for the write, and the write
    // is waiting for this function.
    dazwischen = tuer.rcGeraet();
    // As long as the read takes when nothing holds it back.
    await navigator.locks.query();
    await geheimfach.alles();
  });
  await tuer.rcSchreiben({ kontoToken: 'neu', kontoUrl: 'neu' });
  // A read that had slipped in between would pair the new token with the old address.
  expect(await dazwischen).toMatchObject({ kontoToken: 'neu', kontoUrl: 'neu' });
});

test('when the document cannot be written, the secrets stay as they were', async () => {
  const { tuer } = await tuerUeber();
  await tuer.rcSchreiben(GEHEIM);
  // Fails only the next write to the store, so the check afterwards runs against the real one.
  vi.spyOn(tuer.speicher, 'speichern').mockRejectedValueOnce(new Error('voll'));
  await expect(tuer.rcSchreiben({ leihSchluessel: { privat: 'neu' } })).rejects.toThrow('voll');
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', ...GEHEIM });
});

/** Everything that a database holds, as text. */
async function rohtext(name: string): Promise<string> {
  // Opens without a version number and so takes the database as it is.
  const db = await new Promise<IDBDatabase>((fertig) => {
    const anfrage = indexedDB.open(name);
    anfrage.onsuccess = () => fertig(anfrage.result);
  });
  const tabellen = [...db.objectStoreNames];
  const saetze = await Promise.all(
    tabellen.map(
      (tabelle) =>
        new Promise<Record<string, unknown>[]>((fertig) => {
          const anfrage = db.transaction(tabelle).objectStore(tabelle).getAll();
          anfrage.onsuccess = () => fertig(anfrage.result);
        }),
    ),
  );
  // An open connection would hold back the deletion of the database after the test.
  db.close();
  // An empty or mistyped database contains no secret either, so the search would pass without
  // proving anything.
  expect(saetze.flat()).not.toHaveLength(0);
  const bytes = saetze.flatMap((liste) => liste.flatMap((satz) => Object.values(satz)));
  // Buffers are decoded, because `String` would make „[object ArrayBuffer]“ of them and hide
  // whatever they contain.
  return bytes
    .map((wert) => (wert instanceof ArrayBuffer ? new TextDecoder().decode(wert) : String(wert)))
    .join();
}
