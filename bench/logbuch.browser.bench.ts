/*
 * Builds two boats, one with today's trip alone and one with seven years of trips behind it, and
 * times what the status costs. `boot` returns a door on the boat's own database, a `tipp` that
 * logs a note and then asks for the status, and `fenster`, which opens a further door on the same
 * database.
 */
import { expect, test } from 'vitest';
import { laufendeReise } from '../src/anwendung/beispiele/reise.ts';
import { gelungen } from '../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../src/anwendung/beispiele/uhr.ts';
import { Daten } from '../src/daten.ts';
import { datenbankName, geoeffnet } from '../src/kern/daten/beispiele/umgebung.ts';
import { neuerVerlaufEintrag } from '../src/kern/regeln/verlauf.ts';
import { fuelle } from './fuellung.ts';
import { messe, messeVergleich, zeileMelden } from './messen.ts';

const POSITION = { breite: 55, laenge: 10, genauigkeit: 8 };

test('the status of a boat on its first trip and after 420', async (kontext) => {
  const [neu, alt] = [await boot(0), await boot(7)];
  // Timed by hand and before any other status of this boat, because `messe` would first run it
  // once untimed.
  const beginn = performance.now();
  await alt.tuer.fahrzeugStatus(alt.fahrzeugId);
  const ms = performance.now() - beginn;
  const was = 'status without any digest, 42,000 events';
  zeileMelden(kontext, { was, ms, laeufe: 1, bemerkung: 'once, after a restore' });
  await messeVergleich(kontext, 'a tap and the status after it, 420 trips', 41, neu.tipp, alt.tipp);
  // Each round makes a new `Daten` on the existing database, so opening and `starten` belong to
  // the time.
  await messe(kontext, 'start, logbook and status, 420 trips', 7, async () => {
    const tuer = await alt.fenster();
    const [status] = await Promise.all([
      tuer.fahrzeugStatus(alt.fahrzeugId),
      tuer.logbuchLaden(alt.id),
    ]);
    expect(status).toMatchObject({ stand: { unbekannt: false } });
  });
}, 900_000);

/** A boat that has made every trip of so many years, and is on one more today. */
async function boot(jahre: number) {
  const [name, uhr] = [datenbankName(), new Uhr('2026-07-02T08:00')];
  const fenster = async () => {
    const tuer = new Daten(await geoeffnet(name), { jetzt: uhr.jetzt });
    await tuer.starten();
    return tuer;
  };
  const tuer = await fenster();
  const [fahrzeugId = ''] = (await fuelle(tuer.speicher, { jahre })).fahrzeugIds;
  const reisen = await tuer.staende('aktivitaeten', 'aktivitaet');
  // Gives the filled trips to this boat by a further history entry: a trip at number 1 gets number
  // 2, with its values kept except for `fahrzeugId`.
  await tuer.speicher.mehrereSpeichern(
    reisen.map(({ aktuell: { id, objektId, nr, werte } }) => ({
      tabelle: 'verlaeufe',
      objekt: neuerVerlaufEintrag(
        'aktivitaet',
        objektId,
        nr + 1,
        { ...werte, fahrzeugId },
        id,
        uhr.jetzt(),
      ),
    })),
  );
  const { id } = await laufendeReise(tuer, { fahrzeugId });
  const tipp = async () => {
    // Moves the clock shared by this boat's doors, so that no two taps fall on the same minute.
    uhr.weiter({ minuten: 1 });
    gelungen(await tuer.ereignisSchnell(id, 'Notiz', { position: POSITION }));
    await tuer.fahrzeugStatus(fahrzeugId);
  };
  return { tuer, fenster, id, fahrzeugId, tipp };
}
