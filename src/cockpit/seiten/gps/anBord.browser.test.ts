/*
 * Runs the recording in a real cockpit page with simulated fixes and a clock that the tests move
 * on. Most cases start with a departure tapped on another device, then let this device move and
 * compare the number of recorded points with the line that says whether it is aboard. The counts
 * are exact on purpose: they show both that nothing from ashore gets in and that positions from
 * before the decision are added later.
 */
import { expect, test, vi } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import { finde, neueSeiten, oeffnen } from '../../../anwendung/beispiele/seiten.ts';
import { gelungen } from '../../../anwendung/beispiele/tuer.ts';
import type { WegPunkt } from '../../../karte/regeln/weg.ts';
import { autoSeiteErneuern } from '../../../kern/seiten/ablauf/zyklus.ts';
import { imCockpit, warten } from '../beispiele/cockpit.ts';
import { gpsFahrt, gpsWeg } from './aufzeichnung.ts';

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
    // Undefined, not 0, while no way is live for this trip.
    punkte: () => gpsWeg.von(t.id)?.punkte.length,
    /** So many fixes of this device, each half a minute later and 556 m further north. */
    async hierFahren(von: number, schritte: number) {
      for (let i = 0; i < schritte; i++) {
        t.gps.fix({ breite: von + i * 0.005, laenge: 8 });
        // The wait comes after the fix, so a following call goes on half a minute later without a
        // pause of its own.
        await warten(30);
      }
    },
  };
}

// The device starts at 50.2, about 22 km north of the departure, so even 30 steps at driving speed
// do not make it aboard.
test('whoever looks from ashore records nothing, also from a bus, until he says that he is aboard', async () => {
  const t = await andereFahren();
  await t.hierFahren(50.2, 30);
  expect([t.punkte(), t.zeile()]).toEqual([0, 'Aufzeichnung hier nicht Ich bin an Bord']);
  // This hook writes the live records to the store, where a last position from ashore would show.
  await t.tuer.gpsVorAbgleich?.();
  expect((await t.tuer.gpsFahrtLesen(t.id)).letzter).toBeNull();

  finde('.an-bord button').click();
  expect(t.zeile()).toContain('Aufzeichnung läuft');
  await t.hierFahren(50.35, 4);
  // The tap adds the 30 fixes from before it, and 4 new ones follow: 34. After an hour on fresh
  // pages the decision still holds, and 4 more make 38.
  expect(t.punkte()).toBe(34);
  neueSeiten(t.tuer);
  await oeffnen('#/auswahl');
  await warten(3600);
  await oeffnen(t.adresse);
  await t.hierFahren(50.8, 4);
  expect(t.punkte()).toBe(38);
});

test('where a device is that looks at a vehicle that lies is nothing that others measure on from', async () => {
  const t = await imCockpit('auto');
  for (let i = 0; i < 3; i++) {
    t.gps.fix({ breite: 50.2, laenge: 8 });
    t.gps.fix({ breite: 50.2, laenge: 8, genauigkeit: 80 });
    await warten(30);
  }
  await t.tuer.gpsVorAbgleich?.();
  // As when the figures of the evening before are added.
  await gpsFahrt.ganzSichern();
  // The drive and the track each keep a last position of their own, so both are read back.
  const gespeichert = [await t.tuer.gpsFahrtLesen(t.id), await t.tuer.gpsSpurLesen(t.id)];
  expect(gespeichert.map(({ letzter }) => letzter)).toEqual([null, null]);
});

test('who says at once that he is aboard has recorded all since the departure', async () => {
  const t = await andereFahren();
  await t.hierFahren(50, 4);
  finde('.an-bord button').click();
  // 50.02 is the next step after 50.015, the last of the four fixes before the tap: 4 added and 1
  // new make 5.
  await t.hierFahren(50.02, 1);
  expect(t.punkte()).toBe(5);
});

test('the drive to the quay in another vehicle is no part of the way', async () => {
  const t = await imCockpit('auto');
  // The drive ends at 49.995, one step short of the place where the boat sets off, so distance
  // alone would not keep it out. The kept positions are dropped when the trip changes, and those
  // before the departure do not count: 1 of 11 fixes remains.
  for (let i = 0; i < 10; i++) {
    t.gps.fix({ breite: 49.95 + i * 0.005, laenge: 8 });
    await warten(30);
  }
  const boot = await laufendeReise(t.tuer, { verantwortlichId: t.personId });
  await t.tuer.ereignisartenSichern([{ bezeichnung: 'Ablegen' }]);
  const wo = { position: ABFAHRT, dazuWerte: { geraetId: 'ge-anderes' } };
  gelungen(await t.tuer.ereignisSchnell(boot.id, 'Ablegen', wo));
  await oeffnen(`#/aktivitaet/${boot.id}`);
  t.gps.fix(ABFAHRT);
  await warten(30);
  finde('.an-bord button').click();
  expect(gpsWeg.von(boot.id)?.punkte.length).toBe(1);
});

test('a second device that sets off with the vehicle has recorded all, and goes on when the first one is empty', async () => {
  const t = await andereFahren();
  await t.hierFahren(50, 10);
  expect([t.punkte(), t.zeile()]).toEqual([0, 'Aufzeichnung noch nicht Ich bin an Bord']);
  t.gps.fix({ breite: 50.05, laenge: 8 });
  // 0.005 degrees of latitude are 556 m, and in 30 seconds that is 66.7 km/h. The speed shows
  // although the ten fixes before have not settled whether the device is aboard.
  expect(finde('.kennzahl.tempo').textContent).toContain('66,7');
  await warten(30);
  await t.hierFahren(50.055, 1);
  // 10 fixes from before the decision, the one at 50.05 and this one. None is lost by the late
  // decision.
  expect(t.punkte()).toBe(12);
  await warten(3600);
  await t.hierFahren(50.5, 10);
  expect(t.punkte()).toBe(22);
});

test('the bus home from the quay is no part of the way that the boat records', async () => {
  const t = await andereFahren();
  const beginn = Date.now() / 1000;
  const punkte: WegPunkt[] = [];
  for (let minute = 0; minute < 20; minute++) {
    // Both start at the same place, but the device goes north with two fixes a minute while the
    // boat goes east. In the last round they are at 50.195 north and 8.057 east.
    await t.hierFahren(50 + minute * 0.01, 2);
    punkte.push([50, 8 + minute * 0.003, beginn + minute * 60, 0]);
    await t.tuer.gpsWegSpeichern(t.id, { punkte, verworfen: 0 });
    // Lets this window read the way that was just stored, as when it arrives from another device.
    // The 20 points at the end are the boat's; none of the 40 fixes is among them.
    await t.tuer.gpsNeuHorcher?.(t.id);
  }
  expect([t.punkte(), t.zeile()]).toEqual([20, 'Aufzeichnung hier nicht Ich bin an Bord']);
});

test('whoever was taken for aboard and is not says so, and records nothing from then on', async () => {
  const t = await andereFahren();
  await t.hierFahren(50, 12);
  expect(t.zeile()).toBe('Aufzeichnung läuft Bin nicht an Bord');
  finde('.an-bord button').click();
  await t.hierFahren(50.06, 3);
  neueSeiten(t.tuer);
  await oeffnen('#/auswahl');
  await oeffnen(t.adresse);
  // Twelve steps were enough at first to be taken for aboard. After the user's no, the same
  // movement must not overrule him, not even on fresh pages.
  await t.hierFahren(50.075, 12);
  expect([t.punkte(), t.zeile()]).toEqual([12, 'Aufzeichnung hier nicht Ich bin an Bord']);
});

test('what the user says holds, also against a page that has read before what was known', async () => {
  const t = await andereFahren();
  await t.hierFahren(50, 12);
  const lesen = async () => {
    const reise = await t.tuer.aktivitaetLaden(t.id);
    return reise && t.tuer.abfahrtJetzt(reise);
  };
  // The decision is stored without anybody waiting for it, so the test asks until it has arrived.
  // Only then does `bekannt` hold the outdated yes that the reopened page is given.
  await expect.poll(async () => (await lesen())?.anBord).toBe(true);
  const bekannt = await lesen();
  finde('.an-bord button').click();
  vi.spyOn(t.tuer, 'abfahrtJetzt').mockResolvedValueOnce(bekannt);
  await oeffnen(t.adresse);
  expect(t.zeile()).toBe('Aufzeichnung hier nicht Ich bin an Bord');
});

test('a device that stays where the vehicle has set off records nothing until somebody takes it along', async () => {
  const t = await andereFahren();
  // Each call sends a single fix at the same place, so 15 minutes pass without movement.
  for (let i = 0; i < 30; i++) await t.hierFahren(50, 1);
  expect([t.punkte(), t.zeile()]).toEqual([0, expect.stringContaining('noch nicht')]);
  await t.hierFahren(50, 12);
  expect(t.zeile()).toContain('läuft');
});

// The same start at 50.2 as in the first test, but the departure has no position. With nothing to
// contradict the movement, all 12 fixes are recorded.
test('where nothing is known of the vehicle, a device that moves tells where it is', async () => {
  const t = await andereFahren(null);
  await t.hierFahren(50.2, 12);
  expect(t.punkte()).toBe(12);
});

test('whoever looks from home whether an aircraft has landed adds nothing to its flight, also the next day', async () => {
  const anderer = { position: ABFAHRT, dazuWerte: { geraetId: 'ge-anderes' } };
  // The trip lasts until the next day, so that its cockpit can be opened on both.
  const t = await imCockpit('flugzeug', {
    reise: { bisDatum: '2026-06-16' },
    vorher: (tuer, { id }) => tuer.ereignisSchnell(id, 'Abfahrt', anderer),
  });
  const zuhause = async () => {
    for (let minute = 0; minute < 12; minute++) {
      t.gps.fix({ breite: 50.2, laenge: 8 });
      await warten(60);
    }
  };
  await zuhause();
  gelungen(await t.tuer.ereignisSchnell(t.id, 'Ankunft', anderer));
  // Draws the page again after the arrival, so that the following fixes meet the new state.
  await autoSeiteErneuern();
  await zuhause();
  await oeffnen('#/auswahl');
  vi.setSystemTime(Date.parse('2026-06-16T09:00'));
  await oeffnen(t.adresse);
  await zuhause();
  expect([gpsWeg.von(t.id)?.punkte, finde('.an-bord').textContent]).toEqual([
    [],
    'Aufzeichnung noch nicht Ich bin an Bord',
  ]);
});
