/*
 * Covers deleting, hiding and moving components, and what happens when a deletion meets a write
 * that is still under way. Most checks look at both the answer and the data afterwards, since a
 * refusal must leave the tree and the history alone. For the overlapping cases,
 * waehrendDesSchreibens pauses one write and starts the deletion in the gap.
 */
import { expect, test, vi } from 'vitest';
import { angelegt, gelungen, idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import { TEXT_VOM_BESITZER } from '../../freigaben/regeln/leihe.ts';
import type { Ergebnis } from '../../kern/regeln/ergebnis.ts';
import { neuesBord } from './beispiele/bord.ts';

test('what nothing uses is deleted with everything below it, and nothing else', async () => {
  const { tuer, haupt, teil } = await neuesBord();
  const mast = await haupt('mast', 'Mast');
  // Builds three levels, the lowest of them hidden, so that the deletion has to reach past direct
  // children and past the hidden mark.
  await tuer.komponenteAusblenden(await teil(await teil(mast, 'Saling'), 'Nock'), true);
  const anderes = await haupt('segel', 'Fock');
  // The first number includes the mast itself, and the second counts only what lay below it.
  expect(await tuer.komponenteLoeschen(mast)).toEqual({ ok: true, anzahl: 3, anzahlUnter: 2 });
  expect(await tuer.speicher.alleTabellen()).toMatchObject({
    komponenten: [{ id: anderes }],
    komponenteneintraege: [{ komponenteId: anderes }],
  });
});

test('every kind of use keeps a component from being deleted, also on a hidden part', async () => {
  const { tuer, fz, haupt, teil, laden } = await neuesBord();
  const tank = await haupt('tank', 'Tank');
  // The pump lies under the tank and also draws from it. The message below still counts one
  // consumer, the stove, because the pump would go together with the tank.
  const pumpe = await teil(tank, 'Pumpe', { verbraucher: 'ja', quellen: [tank] });
  const ofen = await haupt('heizung', 'Ofen', { verbraucher: 'ja', quellen: [tank] });
  // No counter is created by hand in this test. The start accounts for both the counter and the
  // run in the message.
  gelungen(await tuer.verbraucherStart(pumpe));
  const bezug = { fahrzeugId: fz, komponenteId: tank };
  await tuer.mitVerlaufAnlegen('fristen', 'frist', 'fr', {}, bezug);
  await tuer.mitVerlaufAnlegen('fristen', 'frist', 'fr', {}, bezug);
  await tuer.mitVerlaufAnlegen('vorgaenge', 'vorgang', 'vg', {}, bezug);
  await tuer.mitVerlaufAnlegen('dokumente', 'dokument', 'do', {}, bezug);
  const posten = await tuer.mitVerlaufAnlegen('kosten', 'kosten', 'ko', bezug, { fahrzeugId: fz });
  const bisher = await tuer.mitVerlaufLaden('kosten', posten.id);
  const umgebucht = { bezeichnung: 'Umgebucht', komponenteId: ofen };
  // Moves the cost post to the stove. The earlier entry still names the tank, so the post counts
  // as a use of both: in the message for the tank and in the reasons for the stove at the end.
  if (bisher) await tuer.mitVerlaufAendern('kosten', posten.id, bisher, umgebucht, []);
  // The leading space and the lower case are deliberate; the name must still be recognised as that
  // of the pump.
  await tuer.einstellungSchreiben({ id: 'zuordnungen', eintraege: [{ namen: [' pumpe'] }] });
  for (const id of [pumpe, ofen]) await tuer.komponenteAusblenden(id, true);
  expect(await tuer.komponenteLoeschen(tank)).toMatchObject({
    benutzt: true,
    fehler: {
      allgemein:
        'Diese Komponente wird benutzt (1 Zähler, 2 Fristen, 1 Werkstatt-Vorgang, 1 Dokument, 1 Kostenposten, 1 Lauf, bei der Pflichtausrüstung gleichgesetzt, 1 Verbraucher, der hier bezieht, zum Teil an einem Teil darunter). Benutzte Komponenten lassen sich nur ausblenden.',
    },
  });
  expect((await laden(tank)).kinder).toHaveLength(1);
  expect(await tuer.komponenteVerwendung(ofen)).toMatchObject({
    gruende: ['1 Kostenposten'],
    inUnterteilen: false,
  });
});

test('hiding twice at once writes one entry, and showing takes the mark away', async () => {
  const { tuer, haupt, laden } = await neuesBord();
  const id = await haupt('klima', 'Klima');
  // The second call finds the component hidden already and adds no entry. The history below,
  // newest first, therefore holds one ausgeblendet between the first entry and the showing.
  await Promise.all([true, true].map((ja) => tuer.komponenteAusblenden(id, ja)));
  await tuer.komponenteAusblenden(id, false);
  const { komponente, verlauf } = await laden(id);
  // The key is removed and not set to false, so a component shown again looks like one that was
  // never hidden.
  expect(komponente).not.toHaveProperty('ausgeblendet');
  expect(verlauf.map(({ art }) => art)).toEqual(['eingeblendet', 'ausgeblendet', 'korrektur']);
});

test('a move is refused where it would break the tree, the supply or the switches', async () => {
  const { tuer, haupt, teil, laden } = await neuesBord();
  const tank = await haupt('tank', 'Tank');
  const motor = await haupt('motor', 'Motor', { verbraucher: 'ja', quellen: [tank] });
  const pumpe = await teil(motor, 'Pumpe', { kurzname: 'MO' });
  const auto = await angelegt(tuer, 'auto', 'Auto');
  const fremd = await idVon(tuer.komponenteAnlegen(auto, null, 'klima', { bezeichnung: 'Klima' }));
  // A row holds the component, its target, the key of the error and a piece of the text. The pump
  // with an empty target would become a main component and so needs a kind; as an engine it would
  // clash with Motor, whose short name is MO.
  const faelle = [
    [motor, { parentId: pumpe }, 'parentId', 'nicht unter sich selbst'],
    [motor, { parentId: fremd }, 'parentId', 'anderes Fahrzeug'],
    [pumpe, {}, 'art', 'Bitte die Art'],
    [tank, { art: 'sonstiges' }, 'allgemein', 'versorgt 1 Verbraucher (Motor).'],
    [motor, { art: 'tank' }, 'art', 'Ein Tank ist kein Verbraucher.'],
    [pumpe, { art: 'motor' }, 'kurzname', 'Kurznamen MO.'],
  ] as const;
  // The cases share one set of components, which works because a refused move changes nothing for
  // the next.
  for (const [id, ziel, key, text] of faelle) {
    const fehler = { [key]: expect.stringContaining(text) };
    expect(await tuer.komponenteVerschieben(id, ziel)).toEqual({ ok: false, fehler });
  }
  // The engine itself, the pump below it and the component of the other vehicle are no targets,
  // which leaves the tank.
  expect(await tuer.komponenteZiele(motor)).toEqual([{ id: tank, name: 'Tank', weg: 'Tank' }]);
  // The pump already lies there, and a kind given along with a parent is ignored, so nothing is
  // left to change.
  const bleibt = await tuer.komponenteVerschieben(pumpe, { parentId: motor, art: 'tank' });
  expect(bleibt).toMatchObject({ geaendert: false });
  await tuer.komponenteVerschieben(await haupt('klima', 'Lüfter'), { parentId: pumpe });
  const [luefter] = (await laden(pumpe)).kinder;
  expect(luefter?.komponente.art).toBeNull();
  // The fan lost its kind by becoming a part. The text in the entry preserves it along with the
  // former place.
  expect(luefter?.aktuell.verschoben).toMatchObject({
    von: 'direkt am Fahrzeug (Art: Klima)',
    nach: 'unter Motor › Pumpe',
  });
});

test('a component of the owner is never deleted, hidden or moved', async () => {
  const { tuer, haupt, laden, leihen } = await neuesBord();
  const id = await haupt('sonstiges', 'Wassertank');
  await leihen({ rechte: 'mitnutzen' });
  const antworten = await Promise.all([
    tuer.komponenteLoeschen(id),
    tuer.komponenteAusblenden(id, true),
    tuer.komponenteVerschieben(id, { art: 'tank' }),
    tuer.wassertankKennzeichnen(id, 'Grauwasser'),
  ]);
  expect(antworten).toEqual(Array(4).fill({ ok: false, fehler: { allgemein: TEXT_VOM_BESITZER } }));
  expect((await laden(id)).verlauf).toHaveLength(1);
});

test('a tree that a file has closed into a ring still loads', async () => {
  const { tuer, fz, haupt, teil, laden } = await neuesBord();
  const oben = await haupt('mast', 'Mast');
  const unten = await teil(oben, 'Saling');
  // Written straight to the storage, because komponenteVerschieben refuses to put a component
  // below itself. The upper one also gets the earlier creation time.
  await tuer.speicher.speichern('komponenten', {
    ...(await laden(oben)).komponente,
    parentId: unten,
    erstelltAm: '2025-01-01T12:00:00.000Z',
  });
  // The ring is cut above the older component: it has no way, and the lower one has a way of one
  // step.
  expect((await laden(oben)).weg).toEqual([]);
  expect((await laden(unten)).weg).toHaveLength(1);
  // Both ids appear once, so the walk downwards ends too and does not go round the ring.
  expect((await tuer.komponenteVerwendung(oben))?.ids).toEqual([oben, unten]);
  expect((await tuer.versorgungKette(fz)).leer).toBe(true);
});

const LINK = {
  bezeichnung: 'Anleitung',
  art: 'bedienung',
  quelle: 'link',
  link: 'https://a.example',
};
const POSTEN = { gruppe: 'variabel', kostenart: 'varsonst', betrag: '5', datum: '2026-06-15' };

// A row names a kind of use and creates the first one on the given component. The arguments are
// passed in, because the component does not exist until the test runs.
test.each<[string, (tuer: Daten, fz: string, id: string) => Promise<Ergebnis>]>([
  ['counter', (t, fz, id) => t.zaehlerAnlegen(fz, id, 'stunden', { bezeichnung: 'Stunden' })],
  [
    'deadline',
    (t, fz, id) =>
      t.fristAnlegen(fz, id, { bezeichnung: 'Öl', kategorie: 'wartung', kalenderWert: 1 }),
  ],
  [
    'case',
    (t, fz, id) =>
      t.vorgangAnlegen(fz, id, 'stoerung', {
        bezeichnung: 'Leck',
        datum: '2026-06-15',
        auswirkung: 'keine',
      }),
  ],
  ['document', (t, fz, id) => t.dokumentAnlegen(fz, id, LINK)],
  [
    'cost post',
    (t, fz, id) => t.kostenAnlegen(fz, { ...POSTEN, bezeichnung: 'Öl', komponenteId: id }),
  ],
])('a component is not deleted while its first %s is being written', async (_, anlegen) => {
  const { tuer, fz, haupt } = await neuesBord();
  const id = await haupt('motor', 'Motor');
  // Has to stand before the creation, as it prepares the pause for the next write. The promise
  // stays open until that write begins.
  const geloescht = waehrendDesSchreibens(tuer, () => tuer.komponenteLoeschen(id));
  gelungen(await anlegen(tuer, fz, id));
  // At the moment the deletion started, the use was not stored yet. It has to wait for the write
  // and then find the use.
  expect(await geloescht).toMatchObject({ benutzt: true });
});

test('a cost post that is deleted while its receipt is being written takes the receipt along', async () => {
  const { tuer, fz } = await neuesBord();
  const { id } = gelungen(await tuer.kostenAnlegen(fz, { ...POSTEN, bezeichnung: 'Öl' }));
  const geloescht = waehrendDesSchreibens(tuer, () => tuer.kostenLoeschen(id));
  // The last argument ties the receipt to the cost post that is being deleted meanwhile.
  gelungen(await tuer.dokumentAnlegen(fz, null, LINK, null, id));
  expect(await geloescht).toEqual({ ok: true, belege: 1 });
});

/** Holds the next write back until another operation has got as far as it can. */
function waehrendDesSchreibens<T>({ speicher }: Daten, dazwischen: () => Promise<T>): Promise<T> {
  return new Promise((antwort) => {
    // Replaces one call only. The call to mehrereSpeichern further down therefore reaches the real
    // method and does not pause again.
    vi.spyOn(speicher, 'mehrereSpeichern').mockImplementationOnce(async (eintraege) => {
      // Starts the other operation without waiting for it. If it queues behind this write,
      // awaiting it here would block both for good.
      antwort(dazwischen());
      // A timer fires after the pending promise steps are done, which gives the other operation
      // room to run until it has to wait.
      await new Promise((weiter) => setTimeout(weiter));
      await speicher.mehrereSpeichern(eintraege);
    });
  });
}
