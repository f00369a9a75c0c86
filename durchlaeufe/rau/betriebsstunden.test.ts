// One engine, two devices of its owner and two of a borrower, most of them out of the network. Whoever is
// at the switch starts and stops it there; one who still sees it running stops it once more, or finds out
// late that he forgot it; and now and then somebody reads the meter. The walk has the true meter: in the end
// all devices show it.
import { expect, test } from 'vitest';
import { gelungen, idVon } from '../../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../../src/daten.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../../src/freigaben/beispiele/leihe.ts';
import { wuerfel } from '../../src/kern/regeln/beispiele/wuerfel.ts';
import { runden } from '../../src/kern/regeln/zahl.ts';
import { addTage, lokaleDatumZeit } from '../../src/kern/regeln/zeit.ts';
import { offenerLauf } from '../../src/zaehler/regeln/lauf.ts';
import { saaten } from './eingaben.ts';

const SCHRITTE = 60;
const ERZWUNGEN = { erzwingen: true };
/** Hours with one decimal have no rounding that could add up. */
const MINUTEN = 6;

test.each(saaten())('all devices show what the meter shows (seed %i)', async (saat) => {
  const { zahl, eines } = wuerfel(saat);
  const netz = await Leihnetz.knuepfen();
  const { uhr } = netz;
  const [anna, annas, kim, kims] = [
    ...[await netz.geraet(ANNA), await netz.geraet(ANNA)],
    ...[await netz.geraet(KIM), await netz.geraet(KIM)],
  ] as [Daten, Daten, Daten, Daten];
  const { boot } = await verleihen(anna, kim);
  const motor = await idVon(anna.komponenteAnlegen(boot, null, 'motor', { bezeichnung: 'Motor' }));
  const { id: zaehler } = gelungen(await anna.motorZaehler(boot, motor));
  gelungen(await anna.zaehlerStandEintragen(zaehler, { wert: 100 }));
  // With every second seed the borrower has the boat, too.
  const alle = saat % 2 ? [anna, annas] : [anna, annas, kim, kims];
  const runde = async () => {
    uhr.weiter({ stunden: 25 });
    for (const tuer of alle) {
      gelungen(await tuer.abgleichAusfuehren());
      await tuer.leihSynchronisieren(ERZWUNGEN);
    }
  };
  for (let i = 0; i < 2; i++) await runde();

  let gelaufen = 0;
  let laufId: string | null = null;
  /** The engine is off by now, and nobody has tapped it: since when. */
  let vergessen: string | null = null;
  const abends = new Map<string, number>();
  const meter = () => runden(100 + gelaufen, 2);
  const weiter = (schritte: number) => {
    for (let i = 0; i < schritte; i++) {
      const heute = anna.heute();
      uhr.weiter({ minuten: MINUTEN });
      if (laufId && !vergessen) gelaufen += MINUTEN / 60;
      abends.set(heute, meter());
    }
  };
  const offener = async (tuer: Daten) => offenerLauf((await tuer.laufDokument()).laeufe, motor);
  const schalten = async (tuer: Daten) => {
    const lauf = await offener(tuer);
    if (!lauf) {
      if (!laufId) laufId = await idVon(tuer.motorStart(motor));
      return;
    }
    // Of another run only those that are over can be stopped once more.
    const { id } = gelungen(await tuer.motorStopp(motor));
    if (id !== laufId && lauf.wieder?.id !== laufId) return;
    laufId = null;
    if (!vergessen) return;
    const [datum, zeit] = lokaleDatumZeit(vergessen).split('T');
    vergessen = null;
    // Where another run has begun since, the application asks for the reading instead.
    if (!(await tuer.motorLaufKorrigieren(id, { datum, zeit })).ok) await ablesen(tuer, meter());
  };
  const ablesen = async (tuer: Daten, wert: number) =>
    gelungen(await tuer.zaehlerStandEintragen(zaehler, { wert }));
  const nachsehen = async (tuer: Daten) => {
    const gestern = addTage(tuer.heute(), -1);
    const wert = abends.get(gestern);
    // He may have entered a later one there already.
    if (wert && zahl(3) === 0) await tuer.zaehlerStandEintragen(zaehler, { wert, datum: gestern });
    else await ablesen(tuer, meter());
  };

  for (let i = 0; i < SCHRITTE; i++) {
    const tuer = eines(alle);
    const was = zahl(12);
    if (was < 6) await schalten(tuer);
    else if (was < 7 && laufId) vergessen ??= uhr.jetzt();
    else if (was < 9) await nachsehen(tuer);
    else if (was < 10) await tuer.leihSynchronisieren(ERZWUNGEN);
    else gelungen(await tuer.abgleichAusfuehren());
    weiter(1 + zahl(eines([10, 10, 60])));
  }
  for (const tuer of alle) {
    const lauf = await offener(tuer);
    if (laufId && [lauf?.id, lauf?.wieder?.id].includes(laufId)) await schalten(tuer);
  }
  for (let i = 0; i < 4; i++) await runde();
  for (const tuer of alle) {
    expect((await tuer.neuesterStand(zaehler))?.wert).toBe(meter());
    expect(await offener(tuer)).toBeNull();
  }
  await netz.beenden();
});
