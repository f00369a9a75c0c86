/*
 * Fills a year of upkeep for the camper and then the boat, all dated with the day the clock shows.
 * Deadlines come first, then faults, each created, closed and billed in turn, because the bill
 * needs the identifier of its fault. A glass damage and a check of the boat without a trip
 * complete it.
 */
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { gecheckt } from './checks.ts';
import { NUMMER } from './muster.ts';
import type { Stamm } from './stamm.ts';

const VORGAENGE_JE_FAHRZEUG = 10;

/** What a year brings beside its trips: deadlines met, faults mended and paid, one damage. */
export async function werkstattjahr(tuer: Daten, { boot, wohnmobil }: Stamm) {
  const datum = tuer.heute();
  let vorgang = '';
  for (const { id, motor, fristen } of [wohnmobil, boot]) {
    for (const frist of fristen) gelungen(await tuer.durchfuehrungAnlegen(frist, { datum }));
    for (let i = 1; i <= VORGAENGE_JE_FAHRZEUG; i++) {
      const bezeichnung = `Pumpe ${i} ${NUMMER}`;
      // Odd numbers concern the engine, even ones the vehicle as a whole: five of each.
      const komponenteId = i % 2 ? motor : null;
      // Overwritten in each round, so the one returned is the boat's tenth.
      vorgang = await idVon(
        tuer.vorgangAnlegen(id, komponenteId, 'stoerung', { bezeichnung, auswirkung: 'keine' }),
      );
      gelungen(await tuer.vorgangErledigen(vorgang, { datum }));
      const rechnung = { gruppe: 'instandhaltung', bezeichnung, betrag: 180, datum };
      gelungen(await tuer.kostenAnlegen(id, { ...rechnung, komponenteId, vorgangId: vorgang }));
    }
  }
  const schaden = { schadenart: 'glas', datum, hergang: 'Steinschlag' };
  const bericht = gelungen(await tuer.schadensberichtAnlegen(wohnmobil.id, null, schaden));
  if (bericht.vorgangId) gelungen(await tuer.vorgangErledigen(bericht.vorgangId, { datum }));
  const grund = {
    aktivitaetId: null,
    fahrzeugId: boot.id,
    art: 'grund',
    land: 'Deutschland',
  } as const;
  return { vorgang, schadensbericht: bericht.id, grundcheck: await gecheckt(tuer, grund) };
}
