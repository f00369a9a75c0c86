/*
 * Checks what still works when the browser refuses to write. The trip is created while there is
 * room, then volllaufen takes the room away, and the function that it gives back restores it at
 * the end. In between an ordinary entry is refused, while a search runs from start to end, even
 * across a reload. gespeicherteEreignisse looks into the database to tell what is shown from what
 * is saved.
 */
import { expect, test } from 'vitest';
import { type Anwendung, gehe, mitAnwendung, tippen } from './bordmittel.ts';
import type { Fenster } from './rau/fenster.ts';
import { toernAnlegen } from './toern.ts';
import { volllaufen } from './vollesGeraet.ts';

const KEIN_PLATZ = /^Auf diesem Gerät ist nicht genug Speicherplatz frei\./;

test('a full device refuses entries, searches for a person over board all the same, and saves that as soon as it can', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite, kontext } = anwendung;
    await kontext.grantPermissions(['geolocation']);
    await kontext.setGeolocation({ latitude: 54.5, longitude: 10, accuracy: 5 });
    // Has to come before volllaufen, as it writes a lot itself. With no entries in it, the counts
    // below start from 0.
    const reise = await toernAnlegen(seite, { grad: 0.1, route: 2, weg: 2, ereignisse: 0 });
    const frei = await volllaufen(anwendung);

    // Never opened before, so it lacks most of the kinds that it offers.
    await gehe(seite, `#/aktivitaet/${reise}`);
    await tippen(seite.getByRole('button', { name: 'Seite 3 von 3' }));
    await tippen(seite.getByRole('button', { name: 'Ablegen' }));
    await seite.getByText(KEIN_PLATZ).waitFor();

    await tippen(seite.getByRole('button', { name: 'Person über Bord' }));
    await seite.getByText('Das Gerät ist voll, die Suche noch nicht gespeichert.').waitFor();
    // 0.005 degrees of latitude further north, at about 111.2 km to the degree, are the 556 m
    // expected next.
    await kontext.setGeolocation({ latitude: 54.505, longitude: 10, accuracy: 5 });
    await seite.getByText('556 m').waitFor();
    // The distance has to be there again after the reload, so the place of the accident must have
    // outlived the page although the device is full.
    await seite.reload();
    await seite.getByText('556 m').waitFor();
    await tippen(seite.getByRole('button', { name: 'Person gesichtet' }));
    await seite.getByText('Neue Stelle gesetzt').waitFor();
    await tippen(seite.getByRole('button', { name: 'Person geborgen' }));
    await tippen(seite.getByRole('button', { name: 'Ja, Person ist an Bord' }));
    await seite.getByText('Beendet.').waitFor();
    expect(await gespeicherteEreignisse(anwendung)).toBe(0);

    await frei();
    // Nobody taps anything here, so the test asks until the saving has happened by itself. Exactly
    // 1 also shows that the refused 'Ablegen' didn't come in later.
    await expect.poll(() => gespeicherteEreignisse(anwendung)).toBe(1);
    await seite.reload();
    await seite.getByText('Person über Bord – beendet').waitFor();
  });
});

function gespeicherteEreignisse({ seite }: Anwendung): Promise<number> {
  return seite.evaluate(async () => {
    const speicher = await new (globalThis as Fenster).DV.Speicher.IdbSpeicher().oeffnen();
    // Counts what is on the device.
    const anzahl = await speicher.anzahl('ereignisse');
    speicher.db?.close();
    return anzahl;
  });
}
