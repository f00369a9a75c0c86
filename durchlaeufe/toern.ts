// A boat's trip in the built application, with as much on its map as a test asks for.

import type { Page } from 'playwright';
import type { Daten } from '../src/daten.ts';
import { moduleDa } from './bordmittel.ts';

/**
 * The function in toernAnlegen runs in the page and can't see this constant, so it repeats 54.33
 * and 10.16. Change both together.
 */
export const KIEL = { latitude: 54.33, longitude: 10.16, accuracy: 12 };

/** From Kiel so many degrees to the north-east, in curves. Gives the identifier of the activity. */
export async function toernAnlegen(
  seite: Page,
  umfang: { grad: number; route: number; weg: number; ereignisse: number },
): Promise<string> {
  await moduleDa(seite);
  return seite.evaluate(async ({ grad, route, weg, ereignisse }) => {
    const { DV } = globalThis as typeof globalThis & { DV: { Ansicht: { daten(): Daten } } };
    const tuer = DV.Ansicht.daten();
    // A refused step throws with the whole answer as its text, so a test fails during the set-up
    // with the reason, not later for want of a record.
    const idVon = (ergebnis: { ok: true; id: string } | { ok: false }) => {
      if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis));
      return ergebnis.id;
    };
    // With grad 0.1, two points and 9 for the curves, the points are 54.33, 10.16 and 54.38, about
    // 10.198. The share i / anzahl stays below 1, so the line stops one step short of the full
    // distance. For 0 the list is empty.
    const linie = (anzahl: number, kurven: number) =>
      Array.from({ length: anzahl }, (_, i) => ({
        breite: 54.33 + (grad * i) / anzahl,
        laenge: 10.16 + grad * (i / anzahl + Math.sin((i / anzahl) * kurven) / 8),
      }));
    // Must come before the activity, which takes the first kind in the list as its own.
    await tuer.aktivitaetsartenAusVorschlaegen();
    const id = idVon(
      await tuer.aktivitaetAnlegen({
        bezeichnung: 'Sommertörn',
        artId: (await tuer.aktivitaetsartenListe())[0]?.objekt.id,
        vonDatum: tuer.heute(),
        bisDatum: tuer.heute(),
        fahrzeugId: idVon(await tuer.fahrzeugAnlegen('motorboot', { bezeichnung: 'Seestern' })),
        verantwortlichId: idVon(await tuer.personAnlegen({ bezeichnung: 'Anna' })),
      }),
    );
    const gpx = linie(route, 9).map((p) => `<rtept lat="${p.breite}" lon="${p.laenge}"/>`);
    await tuer.routeImportieren(id, `<gpx><rte>${gpx.join('')}</rte></gpx>`, 'ostsee.gpx');
    // Curved with 8 where the route has 9, so the track and the route don't lie on top of one
    // another.
    const punkte = linie(weg, 8).map((p, i) => [p.breite, p.laenge, i * 30, 0] as const);
    await tuer.gpsWegSpeichern(id, { punkte, verworfen: 0 });
    const arten = ['Notiz', 'Wetter', 'Baden', 'Tanken'];
    await tuer.ereignisartenSichern(arten.map((bezeichnung) => ({ bezeichnung })));
    // One after the other, each awaited. The kinds take turns, so the fifth entry is a 'Notiz'
    // again; the 4 has to match the length of arten.
    for (const [i, position] of linie(ereignisse, 8).entries()) {
      const text = `Eintrag ${i + 1}`;
      idVon(await tuer.ereignisSchnell(id, arten[i % 4] ?? '', { position, text, ortName: '' }));
    }
    return id;
  }, umfang);
}
