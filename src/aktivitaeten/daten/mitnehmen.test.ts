/*
 * Follows a trip that was entered for the wrong vehicle: its costs, case and refuelling stay
 * behind when the vehicle is changed, and move only on request. `rest` counts the costs, cases and
 * refuellings left behind, in that order, and is asked again after the steps that change them.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen } from '../../anwendung/beispiele/tuer.ts';
import { toern } from '../../logbuch/daten/baukasten/beispiele/toern.ts';
import { eingebaut, tankMit } from '../../zaehler/daten/beispiele/boot.ts';

test('what a trip has entered for the wrong vehicle goes to the right one, when the user says so', async () => {
  const {
    tuer,
    uhr,
    fahrzeugId: falsches,
    aktivitaetId,
    tankId,
    tanken,
    fuellstand,
  } = await toern();
  const richtiges = await angelegt(tuer, 'motorboot', 'Möwe');
  const andererTank = await eingebaut(tuer, richtiges, 'tank', {
    bezeichnung: 'Haupttank',
    ...tankMit('Diesel', 100, 20),
  });
  await tanken({ menge: '40' });
  uhr.weiter({ minuten: 5 });
  const stoerung = { text: 'Kühler leckt', auswirkung: 'nicht' };
  gelungen(await tuer.ereignisSchnell(aktivitaetId, 'Störung', stoerung));
  const maut = { gruppe: 'variabel', bezeichnung: 'Schleuse', betrag: 10 };
  gelungen(await tuer.kostenAnlegen(falsches, { ...maut, aktivitaetId }));
  // It has no aktivitaetId, so this cost must stay with the old vehicle to the end.
  gelungen(await tuer.kostenAnlegen(falsches, { ...maut, bezeichnung: 'Ohne Reise' }));
  const rest = async () => {
    const { posten, vorgaenge, getankt } =
      (await tuer.aktivitaetZurueckgelassen(aktivitaetId)) ?? {};
    return [posten, vorgaenge, getankt].map((liste) => liste?.length);
  };
  // The trip still has the old vehicle, so nothing counts as left behind.
  expect(await rest()).toEqual([0, 0, 0]);

  const werte = (await tuer.aktivitaetLaden(aktivitaetId))?.aktuell.werte;
  gelungen(await tuer.aktivitaetAendern(aktivitaetId, { ...werte, fahrzeugId: richtiges }));
  expect(await rest()).toEqual([2, 1, 1]);

  gelungen(await tuer.aktivitaetMitnehmen(aktivitaetId));
  // The refuelling remains, because no tank of the new vehicle has been chosen yet.
  expect(await rest()).toEqual([0, 0, 1]);
  const namen = async (id: string) =>
    (await tuer.kostenListe(id)).map(({ aktuell }) => aktuell.werte['bezeichnung']);
  expect(await namen(falsches)).toEqual(['Ohne Reise']);
  expect(await namen(richtiges)).toHaveLength(2);
  expect([
    (await tuer.vorgaengeListe(falsches)).length,
    (await tuer.vorgaengeListe(richtiges)).length,
  ]).toEqual([0, 1]);

  const [getankt] = (await tuer.aktivitaetZurueckgelassen(aktivitaetId))?.getankt ?? [];
  // Without a refuelling the test stops here with a failure.
  const { objekt } = getankt ?? expect.unreachable();
  gelungen(await tuer.tankvorgangAendern(objekt.id, { tankId: andererTank }));
  // The 40 leave the old tank, which is back at 30, and reach the new one: 20 + 40 = 60.
  expect([await fuellstand(tankId), await fuellstand(andererTank)]).toEqual([30, 60]);
  expect(await rest()).toEqual([0, 0, 0]);
});

test('a trip whose tank was deleted later has left nothing with another vehicle', async () => {
  const { tuer, aktivitaetId, tankId, tanken } = await toern();
  await tanken({ menge: '40' });
  gelungen(await tuer.komponenteLoeschen(tankId));
  // The deleted tank is no longer found, so it cannot be told to belong to another vehicle.
  expect((await tuer.aktivitaetZurueckgelassen(aktivitaetId))?.getankt).toEqual([]);
});
