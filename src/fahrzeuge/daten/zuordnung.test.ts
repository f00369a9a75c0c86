/*
 * Checks how vehicles belong to one another: reading the tree, refusing loops, and coping with
 * links that have become invalid. A link is stored in the lower vehicle as `hauptfahrzeugId`, so
 * the tree below a vehicle has to be worked out from the others. Most cases start from the chain
 * that `kette` builds and change links through `fahrzeugAendern`; invalid states are written
 * straight to the store.
 */
import { expect, test } from 'vitest';
import { angelegt, neueTuer } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';

/** Yacht, with a tender on it and a motor raft on the tender. */
async function kette(tuer: Daten) {
  // Built from the top down, since each vehicle needs the id of the one it belongs to.
  const yacht = await angelegt(tuer, 'motorboot', 'Yacht');
  const dinghy = await angelegt(tuer, 'beiboot', 'Dinghy', { hauptfahrzeugId: yacht });
  const floss = await angelegt(tuer, 'jetski', 'Floß', { hauptfahrzeugId: dinghy });
  return { yacht, dinghy, floss };
}

test('the links of a vehicle show the way up and everything below', async () => {
  const tuer = neueTuer();
  const { yacht, dinghy, floss } = await kette(tuer);
  const oben = await tuer.fahrzeugZuordnung(yacht);
  expect(oben?.direkt.map(({ name }) => name)).toEqual(['Dinghy']);
  // The depth counts from the vehicle asked about: the tender is at 1, the raft at 2 by way of the
  // tender.
  expect(oben?.alle).toMatchObject([
    { id: dinghy, tiefe: 1, ueber: 'Yacht' },
    { id: floss, tiefe: 2, ueber: 'Dinghy', ueberId: dinghy, artName: 'Jetski' },
  ]);
  const unten = await tuer.fahrzeugZuordnung(floss);
  expect(unten?.hauptfahrzeug?.id).toBe(dinghy);
  // The way up starts with the nearest vehicle and ends at the top.
  expect(unten?.kette.map(({ name }) => name)).toEqual(['Dinghy', 'Yacht']);
  expect(await tuer.fahrzeugZuordnung('fz-weg')).toBeNull();
});

test('no link closes a loop', async () => {
  const tuer = neueTuer();
  const { yacht, dinghy, floss } = await kette(tuer);
  expect(await tuer.zuordnungPruefen(yacht, yacht)).toBe(
    'Ein Fahrzeug kann nicht zu sich selbst gehören.',
  );
  expect(await tuer.zuordnungPruefen(yacht, dinghy)).toBe(
    '„Dinghy“ gehört schon zu diesem Fahrzeug. So entstünde ein Kreis.',
  );
  // The raft hangs two levels below, so the message names the tender in between; a direct link, as
  // above, needs no such hint.
  expect(
    await tuer.fahrzeugAendern(yacht, { bezeichnung: 'Yacht', hauptfahrzeugId: floss }),
  ).toEqual({
    ok: false,
    fehler: {
      hauptfahrzeugId:
        '„Floß“ gehört schon über „Dinghy“ zu diesem Fahrzeug. So entstünde ein Kreis.',
    },
  });
  // Skipping a level is allowed, because the yacht does not lie below the raft.
  expect(await tuer.zuordnungPruefen(floss, yacht)).toBeNull();
  // Both other vehicles lie below the yacht, so either choice would close a loop.
  expect(await tuer.zuordnungAuswahl(yacht)).toEqual([]);
  expect((await tuer.zuordnungAuswahl()).map(({ label }) => label)).toEqual([
    'Dinghy (Beiboot oder Dinghy)',
    'Floß (Jetski)',
    'Yacht (Motorboot)',
  ]);
});

test('a stored main vehicle that cannot be chosen any more stays chosen and can be released', async () => {
  const tuer = neueTuer();
  const { yacht, dinghy } = await kette(tuer);
  const fahrzeug = await tuer.speicher.holen('fahrzeuge', yacht);
  const abgabe = { datum: '2026-06-01', grund: 'leihende', notiz: null, erfasstAm: '' };
  if (fahrzeug) await tuer.speicher.speichern('fahrzeuge', { ...fahrzeug, abgabe });

  // The yacht stays on offer for the vehicle that already belongs to it, with a note. The raft is
  // left out because it lies below the tender.
  expect(await tuer.zuordnungAuswahl(dinghy)).toEqual([
    { wert: yacht, label: 'Yacht (Motorboot) (abgegeben)' },
  ]);
  expect((await tuer.fahrzeugZuordnung(dinghy))?.hauptfahrzeug).toBeNull();
  const wahl = (hauptfahrzeugId: string) =>
    tuer.fahrzeugAendern(dinghy, { bezeichnung: 'Dinghy', hauptfahrzeugId });
  // Naming the stored main vehicle again is no new wish, so it is not checked against the
  // give-away. Otherwise the tender could not be saved at all while the link exists.
  expect(await wahl(yacht)).toMatchObject({ ok: true, geaendert: false });
  expect(await wahl('')).toMatchObject({ ok: true, geaendert: true });
  // After the release the same yacht is a new wish, and now it is refused.
  expect(await wahl(yacht)).toEqual({
    ok: false,
    fehler: {
      hauptfahrzeugId: 'Dieses Fahrzeug ist abgegeben und steht nicht zur Auswahl.',
    },
  });
});

test('a loop that reached the store by another way ends', async () => {
  const tuer = neueTuer();
  const { yacht, floss } = await kette(tuer);
  const [eintrag] = await tuer.speicher.wo('eintraege', 'fahrzeugId', yacht);
  // Closes the loop past the checks: the yacht now belongs to the raft, which belongs to the
  // tender, which belongs to the yacht.
  if (eintrag) {
    const werte = { ...eintrag.werte, hauptfahrzeugId: floss };
    await tuer.speicher.speichern('eintraege', { ...eintrag, werte });
  }
  const zuordnung = await tuer.fahrzeugZuordnung(yacht);
  // Both directions name each other vehicle once and stop before they come back to the yacht.
  expect(zuordnung?.alle.map(({ name }) => name)).toEqual(['Dinghy', 'Floß']);
  expect(zuordnung?.kette.map(({ name }) => name)).toEqual(['Floß', 'Dinghy']);
  const neu = await angelegt(tuer, 'auto', 'Auto');
  // The car is not part of the loop, so meeting it again cannot end the way up from the raft. The
  // search has to notice the loop by itself and finds nothing against the link.
  expect(await tuer.zuordnungPruefen(neu, floss)).toBeNull();
});
