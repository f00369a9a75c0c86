import { expect, test } from 'vitest';
import { finde, neueSeiten, oeffnen } from '../../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import { imCockpit, warten } from '../beispiele/cockpit.ts';
import { gpsWeg } from './aufzeichnung.ts';

const ABFAHRT = { breite: 50, laenge: 8 };

/** Somebody else has tapped the departure, on his own device. */
async function andereFahren(position: typeof ABFAHRT | null = ABFAHRT) {
  const t = await imCockpit('auto', {
    async vorher(tuer, { id }) {
      const dazuWerte = { geraetId: 'ge-anderes' };
      gelungen(await tuer.ereignisSchnell(id, 'Abfahrt', { position, dazuWerte }));
    },
  });
  return {
    ...t,
    zeile: () => finde('.an-bord').textContent,
    punkte: () => gpsWeg.von(t.id)?.punkte.length,
    /** So many fixes of this device, each half a minute later and 556 m further north. */
    async hierFahren(von: number, schritte: number) {
      for (let i = 0; i < schritte; i++) {
        t.gps.fix({ breite: von + i * 0.005, laenge: 8 });
        await warten(30);
      }
    },
  };
}

test('whoever looks from ashore records nothing, also from a bus, until he says that he is aboard', async () => {
  const t = await andereFahren();
  await t.hierFahren(50.2, 30);
  expect([t.punkte(), t.zeile()]).toEqual([0, 'Aufzeichnung hier nicht Ich bin an Bord']);
  await t.tuer.gpsVorAbgleich?.();
  expect((await t.tuer.gpsFahrtLesen(t.id)).letzter).toBeNull();

  finde('.an-bord button').click();
  expect(t.zeile()).toContain('Aufzeichnung läuft');
  await t.hierFahren(50.4, 4);
  expect(t.punkte()).toBe(4);
  neueSeiten(t.tuer);
  await oeffnen('#/auswahl');
  await warten(3600);
  await oeffnen(t.adresse);
  await t.hierFahren(50.8, 4);
  expect(t.punkte()).toBe(8);
});

test('a second device that sets off with the vehicle goes on when the first one is empty', async () => {
  const t = await andereFahren();
  await t.hierFahren(50, 10);
  await warten(3600);
  await t.hierFahren(50.5, 10);
  expect(t.punkte()).toBe(19);
  expect(t.zeile()).toContain('Aufzeichnung läuft');
});

test('a device that stays where the vehicle has set off records nothing, whoever takes it along later', async () => {
  const t = await andereFahren();
  for (let i = 0; i < 30; i++) await t.hierFahren(50, 1);
  await t.hierFahren(50, 5);
  expect([t.punkte(), t.zeile()]).toEqual([0, expect.stringContaining('hier nicht')]);
});

test('where nothing is known of the vehicle, a device that moves tells where it is', async () => {
  const t = await andereFahren(null);
  await t.hierFahren(50.2, 5);
  expect(t.punkte()).toBe(4);
});
