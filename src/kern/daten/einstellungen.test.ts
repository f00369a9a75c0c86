/*
 * Checks, on a store in memory, how the data door reads device settings, marks new positions and
 * matches components with vehicles. Records are partly written straight to the store, to create
 * states that the door's own checks then have to judge.
 */
import { expect, test } from 'vitest';
import { Daten } from '../../daten.ts';
import { MemorySpeicher } from './speicher/index.ts';

// A row holds what is stored, then the two views of it. Zero is a real value and not a missing
// one, and numbers may come as text, so '2' gives 2. Values that are not accepted, such as 16 or
// 2.5 buttons, fall back to the default 8 and count as not set.
test.each([
  [null, { einheit: 'km', seite: null }, { knoepfe: 8, knoepfeGesetzt: false }],
  [
    { anzeigeEinheit: 'sm', cockpitSeite: 0, knoepfe: 0 },
    { einheit: 'sm', seite: 0 },
    { knoepfe: 0, knoepfeGesetzt: true },
  ],
  [
    { anzeigeEinheit: 'mi', cockpitSeite: 3, knoepfe: 16 },
    { einheit: 'km', seite: null },
    { knoepfe: 8, knoepfeGesetzt: false },
  ],
  [
    { anzeigeEinheit: null, cockpitSeite: '2', knoepfe: 2.5 },
    { einheit: 'km', seite: 2 },
    { knoepfe: 8, knoepfeGesetzt: false },
  ],
  [{ knoepfe: '15' }, { einheit: 'km', seite: null }, { knoepfe: 15, knoepfeGesetzt: true }],
])('a device that stores %j shows %j and %j', async (gespeichert, anzeige, einstellungen) => {
  const tuer = new Daten(new MemorySpeicher());
  // The first row writes nothing and so shows a device without a document.
  if (gespeichert) await tuer.rcSchreiben(gespeichert);
  expect(await tuer.geraetAnzeige()).toEqual(anzeige);
  expect(await tuer.geraetEinstellungen()).toEqual(einstellungen);
});

test('new positions are marked for the next synchronisation run', async () => {
  const tuer = new Daten(new MemorySpeicher());
  await tuer.einstellungSchreiben({ id: 'wache-ak-1' });
  // Only the id decides: `wache-ak-1` leaves the mark unset, `gpsspur-ak-1` sets it.
  expect(tuer.gpsGeaendert).toBeUndefined();
  await tuer.einstellungSchreiben({ id: 'gpsspur-ak-1' });
  expect(tuer.gpsGeaendert).toBe(true);
});

test('a component must belong to the vehicle that it is named with', async () => {
  const tuer = new Daten(new MemorySpeicher());
  await tuer.speicher.speichern('komponenten', {
    id: 'ko-1',
    fahrzeugId: 'fz-2',
    parentId: null,
    art: 'motor',
    erstelltAm: '',
  });
  const meldung = { allgemein: 'Dieses Fahrzeug wurde nicht gefunden.' };
  // The vehicle is checked first. As `fz-1` does not exist yet, the message is about the vehicle,
  // although the component is stored.
  expect(await tuer.pruefeObjekt('fz-1', 'ko-1')).toEqual(meldung);
  const fahrzeug = { datenraumId: 'dr-1', art: 'auto', erstelltAm: '' };
  await tuer.speicher.speichern('fahrzeuge', { id: 'fz-1', ...fahrzeug });
  await tuer.speicher.speichern('fahrzeuge', { id: 'fz-2', ...fahrzeug });
  const fremd = { allgemein: 'Diese Komponente wurde nicht gefunden.' };
  // Both vehicles exist now, but the component belongs to `fz-2`.
  expect(await tuer.pruefeObjekt('fz-1', 'ko-1')).toEqual(fremd);
  expect(await tuer.pruefeObjekt('fz-2', 'ko-1')).toBeNull();
  // Without a component the vehicle alone is enough.
  expect(await tuer.pruefeObjekt('fz-1')).toBeNull();
});
