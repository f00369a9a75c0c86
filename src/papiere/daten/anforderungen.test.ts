/*
 * Checks how requirements of a vehicle are created, changed and listed, using a fresh data door
 * for each test. `vorbereitet` supplies a boat, two kinds of proof for persons and one for
 * animals, which serves as the wrong kind.
 */
import { expect, test } from 'vitest';
import { angelegt, idVon, neueTuer } from '../../anwendung/beispiele/tuer.ts';

async function vorbereitet() {
  const tuer = neueTuer();
  const art = (bezeichnung: string, gehoertZu = 'person') =>
    idVon(tuer.nachweisartAnlegen({ bezeichnung, gehoertZu }));
  return {
    tuer,
    boot: await angelegt(tuer, 'motorboot', 'Möwe'),
    src: await art('SRC'),
    lrc: await art('LRC'),
    impfung: await art('Impfung', 'tier'),
  };
}

test('a requirement needs its vehicle, a name and a kind for persons', async () => {
  const { tuer, boot, impfung } = await vorbereitet();
  expect(await tuer.anforderungAnlegen('fz-weg', {})).toEqual({
    ok: false,
    fehler: { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' },
  });
  const ergebnis = await tuer.anforderungAnlegen(boot, { artIds: [impfung] });
  // An unexpected success yields an empty list and so fails the comparison. The name is missing,
  // and 'Impfung' belongs to animals, so both fields are reported.
  expect(Object.keys(ergebnis.ok ? {} : ergebnis.fehler)).toEqual(['bezeichnung', 'artIds']);
});

test('kinds are kept in the order of their names, and one switched off is no longer asked', async () => {
  const { tuer, boot, src, lrc } = await vorbereitet();
  const funk = { bezeichnung: 'Funk', artIds: [src, lrc] };
  const id = await idVon(tuer.anforderungAnlegen(boot, funk));
  await tuer.anforderungAnlegen(await angelegt(tuer, 'auto', 'Kombi'), funk);
  // Entered as SRC, LRC but listed by name. The same requirement of the car must not appear in the
  // boat's list.
  expect(await tuer.anforderungenListe(boot, true)).toMatchObject([{ artNamen: ['LRC', 'SRC'] }]);
  // The input still has the kinds in their first order, which must not count as a change.
  expect(await tuer.anforderungAendern(id, funk)).toMatchObject({ geaendert: false });

  await tuer.anforderungAendern(id, { ...funk, artIds: [src], gilt: 'nein' });
  expect((await tuer.anforderungLaden(id))?.verlauf[0]?.aenderungen).toMatchObject([
    { key: 'artIds', feld: { typ: 'text' }, alt: 'LRC, SRC', neu: 'SRC' },
    { key: 'gilt', neu: 'nein' },
  ]);
  // Deletes the kind directly in the store, so the requirement keeps an id without a name.
  await tuer.speicher.mehrereLoeschen([{ tabelle: 'nachweisarten', id: src }]);
  expect(await tuer.anforderungenListe(boot)).toMatchObject([{ artNamen: ['unbekannte Art'] }]);
  expect(await tuer.anforderungenListe(boot, true)).toEqual([]);
});
