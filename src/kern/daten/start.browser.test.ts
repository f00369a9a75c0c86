/*
 * Runs the start of a device, and the clearing or replacing of its data, against a real store in
 * the browser. Several doors over one device play the windows that share it. Most cases set up a
 * state, let `starten` or `allesLoeschen` go over it, and then look at what the doors, the store
 * and the secrets still hold.
 */
import { expect, test, vi } from 'vitest';
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { tuerImAnderenFenster, tuerUeber } from './beispiele/umgebung.ts';
import { abgleichsLauf } from './fenster.ts';

test('two windows that start on an empty device share one data room', async () => {
  const hier = await tuerUeber();
  const dort = { tuer: await tuerImAnderenFenster(hier) };
  // Started together on purpose. The queue `datenraum` lets one look and write before the other
  // looks, so the second finds the room and returns it. Without the queue both could find the
  // table empty and make an identifier each.
  const [raum, derselbe] = await Promise.all([hier.tuer.starten(), dort.tuer.starten()]);
  expect(raum).toMatchObject({ id: expect.stringMatching(/^dr-/), name: 'Mein Datenraum' });
  expect(derselbe).toEqual(raum);
  expect(await hier.tuer.speicher.alle('datenraeume')).toEqual([raum]);
  expect(dort.tuer.datenraumId).toBe(raum.id);
});

test('a window that missed a restore writes nothing, even when the room is the same', async () => {
  const hier = await tuerUeber();
  await hier.tuer.starten();
  const dort = await tuerImAnderenFenster(hier);
  await dort.starten();
  // Not awaited, so the other window writes while the replacement is under way. The tables go back
  // just as they were, so the identifier of the room stays the same and cannot tell `dort` that
  // anything happened.
  const ersetzt = hier.tuer.speicher.ersetzenAlles(await hier.tuer.speicher.alleTabellen());
  const anlegen = dort.fahrzeugAnlegen('auto', { bezeichnung: 'Golf' });
  await expect(anlegen).rejects.toThrow('gelöscht oder ersetzt');
  await ersetzt;
  expect(await hier.tuer.speicher.anzahl('fahrzeuge')).toBe(0);
});

test('a record that was made for a room that is gone is refused', async () => {
  const { tuer } = await tuerUeber();
  // The identifier is kept from before the clearing. `allesLoeschen` starts the door again with a
  // new room, so the record below names one that no longer exists.
  const { id: datenraumId } = await tuer.starten();
  await tuer.allesLoeschen();
  const anlegen = tuer.mitVerlaufAnlegen('orte', 'ort', 'or', {}, { datenraumId });
  await expect(anlegen).rejects.toThrow('gelöscht oder ersetzt');
});

test('starting reads the own vehicle kinds and drops the obsolete document', async () => {
  const { tuer } = await tuerUeber();
  const eigene = { id: 'fa-1', name: 'Amphibie', eltern: 'wasser' };
  await tuer.einstellungSchreiben({ id: 'fahrzeugarten', eigene: [eigene] });
  await tuer.speicher.speichern('einstellungen', { id: 'leihreisen' });
  // The start waits for the kinds and for the deletion alike, so both can be checked as soon as it
  // returns.
  await tuer.starten();
  expect(Fahrzeugarten.art('fa-1')?.name).toBe('Amphibie');
  expect(await tuer.speicher.holen('einstellungen', 'leihreisen')).toBeNull();
});

test('clearing leaves a new room, the built-in kinds and no secret', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  await tuer.einstellungSchreiben({
    id: 'fahrzeugarten',
    eigene: [{ id: 'fa-1', name: 'Amphibie', eltern: 'wasser' }],
  });
  const alt = await tuer.starten();
  const kennung = await tuer.geraetKennung();
  await tuer.rcSchreiben({ kontoToken: 'geheim', kontoEmail: 'a@example.org', knoepfe: 3 });
  await tuer.mitVerlaufAnlegen('orte', 'ort', 'or', { bezeichnung: 'Kiel' });

  // Clearing runs the start again by itself. That is why the new room is there without another
  // call, and why the kinds in memory, read anew from an empty store, no longer know `fa-1`.
  await tuer.allesLoeschen();
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet' });
  expect(await geheimfach.alles()).toEqual({});
  expect(await tuer.speicher.alle('orte')).toEqual([]);
  expect(tuer.datenraumId).not.toBe(alt.id);
  expect(Fahrzeugarten.art('fa-1')).toBeNull();
  expect(await tuer.geraetKennung()).not.toBe(kennung);
});

test('a device that stays full is emptied, and gets its room with the first record that fits', async () => {
  const hier = await tuerUeber();
  await hier.tuer.starten();
  // Set on the prototype, so every `put` of every window fails until `mockRestore`, the way a
  // browser refuses when its storage is full.
  const volle = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Voll.', 'QuotaExceededError');
  });
  await hier.tuer.allesLoeschen();
  // No room could be stored, so each of these two windows finds none at its start and makes one of
  // its own.
  const [{ tuer }, andere] = [await tuerUeber(hier), await tuerUeber(hier)];
  await tuer.starten();
  await andere.tuer.starten();
  const anlegen = (fenster = tuer) => fenster.fahrzeugAnlegen('auto', { bezeichnung: 'Golf' });
  await expect(anlegen()).rejects.toThrow();
  volle.mockRestore();
  expect(await anlegen()).toMatchObject({ ok: true });
  // The first window has stored its own room by now. This one still works with another, so its
  // record is refused, and a later window finds one vehicle, not two.
  await expect(anlegen(andere.tuer)).rejects.toThrow('lade Drovalin neu');
  const spaeter = await tuerUeber(hier);
  await spaeter.tuer.starten();
  expect(await spaeter.tuer.fahrzeugListe()).toHaveLength(1);
});

test('nothing that is under way while everything is cleared brings the sign-in back', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  await tuer.starten();
  await tuer.rcSchreiben({ kontoToken: 'geheim', abgleich: { seit: 1 } });
  const lauf = abgleichsLauf(async (halt) => {
    while (!halt.aborted) await tuer.rcGeraet();
    // The loop ends only once the run is told to halt. Throwing here keeps the write below from
    // putting a document back after the clearing.
    halt.throwIfAborted();
    await tuer.rcSchreiben({ abgleich: { seit: 2 } });
  });
  const einstellung = tuer.rcSchreiben({ knoepfe: 3 });
  // The run is bound to reject, so `allSettled` is needed to wait for all three before looking at
  // what is left.
  await Promise.allSettled([lauf, einstellung, tuer.allesLoeschen()]);
  await expect(lauf).rejects.toThrow('angehalten');
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet' });
  expect(await geheimfach.alles()).toEqual({});
});

test('secrets whose device document is gone are purged at the start, and never revived', async () => {
  const { tuer, geheimfach } = await tuerUeber();
  // A secret without a device document. Neither reading the device nor writing a new document for
  // it, as below, may bring the token back.
  await geheimfach.ersetzen({ kontoToken: 'verwaist' });
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet' });
  await tuer.rcSchreiben({ knoepfe: 3 });
  expect(await tuer.rcGeraet()).toEqual({ id: 'geraet', knoepfe: 3 });

  // Clears the store beneath the door, which starts nothing again. The orphaned secret is put in
  // afterwards, so only the start that follows can remove it.
  await tuer.speicher.allesLoeschen();
  await geheimfach.ersetzen({ kontoToken: 'verwaist' });
  await tuer.starten();
  expect(await geheimfach.alles()).toEqual({});
});
