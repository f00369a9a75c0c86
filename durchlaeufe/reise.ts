/*
 * Fills the app through the data layer of the page itself instead of its forms, and then moves to
 * the new trip by changing the hash.
 */
import type { Page } from 'playwright';
import type { Fenster } from './rau/fenster.ts';

/** The motorboat „Möwe“ with a trip of today; opens its page. */
export function reiseAnlegen(seite: Page): Promise<void> {
  return seite.evaluate(async () => {
    const tuer = (globalThis as Fenster).DV.Ansicht.daten();
    // Has to stand inside the callback, which runs in the browser and sees nothing of this module.
    // The type shows only ok, so the id is read by name.
    const id = async (ergebnis: Promise<{ ok: boolean }>) =>
      String(Reflect.get(await ergebnis, 'id'));
    const boot = { bezeichnung: 'Möwe', rufzeichen: 'DA5678', mmsi: '211123456' };
    const fahrzeugId = await id(tuer.fahrzeugAnlegen('motorboot', boot));
    const personId = await id(tuer.personAnlegen({ bezeichnung: 'Anna' }));
    await tuer.aktivitaetsartenAusVorschlaegen();
    const [art] = await tuer.aktivitaetsartenListe();
    const zeitraum = { vonDatum: tuer.heute(), bisDatum: tuer.heute() };
    const reise = { bezeichnung: 'Törn', artId: art?.objekt.id, fahrzeugId, personId, ...zeitraum };
    const angelegt = await id(tuer.aktivitaetAnlegen({ ...reise, verantwortlichId: personId }));
    location.hash = `#/aktivitaet/${angelegt}`;
  });
}
