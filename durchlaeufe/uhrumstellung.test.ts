/*
 * Lets a trip run across the end of summer time and checks that engine time follows real time, not
 * the clock on the wall. The boat casts off at 00:50 UTC, 02:50 in summer time, and moors at 01:10
 * UTC, when clocks show 02:10.
 */
import { test } from 'vitest';
import { mitAnwendung, moduleDa } from './bordmittel.ts';
import type { Fenster } from './rau/fenster.ts';
import { reiseAnlegen } from './reise.ts';
import { Nutzer } from './saison/nutzer.ts';
import { LABOE, spaeter, weltEinrichten } from './saison/welt.ts';

test('a boat that moors after the clocks went back has its engine stopped at that time', async () => {
  await mitAnwendung(async (anwendung) => {
    const { seite } = anwendung;
    await weltEinrichten(anwendung, '2026-10-25T00:50:00Z');
    await moduleDa(seite);
    await reiseAnlegen(seite);
    await seite.evaluate(async () => {
      const tuer = (globalThis as Fenster).DV.Ansicht.daten();
      const [boot] = await tuer.fahrzeugListe();
      await tuer.komponenteAnlegen(boot?.fahrzeug.id ?? '', null, 'motor', {
        bezeichnung: 'Volvo',
      });
    });
    await spaeter(seite, '2026-10-25T00:50:00Z', LABOE);
    const n = new Nutzer(seite);
    await n.gehtZu('Funktionen', 'Aktivitäten', 'Törn');
    await n.tippt('VOL', 'Ablegen');
    await spaeter(seite, '2026-10-25T01:10:30Z');
    await n.tippt('Anlegen');
    await n.liest('Anlegen um 02:10 Uhr, es läuft: VOL');
    // Half an hour after mooring. Stopped at the time of this tap, the engine would have run 50
    // minutes; the offered 02:10 gives 20.
    await spaeter(seite, '2026-10-25T01:40:30Z');
    await n.gehtZu('Funktionen', 'Aktivitäten', 'Törn');
    await n.tippt('Stopp um 02:10 übernehmen');
    await n.liest('Volvo gestoppt um 02:10 Uhr (Anlegen). Lief 20 min');
  });
});
