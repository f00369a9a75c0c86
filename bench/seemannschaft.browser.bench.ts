import { expect, test } from 'vitest';
import { laufendeReise } from '../src/anwendung/beispiele/reise.ts';
import { gelungen, idVon } from '../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../src/anwendung/beispiele/uhr.ts';
import * as Seemann from '../src/cockpit/regeln/seemann/index.ts';
import * as Segeln from '../src/cockpit/regeln/segeln/index.ts';
import { seemannschaftLaden } from '../src/cockpit/seiten/seemannschaft/laden.ts';
import { Daten } from '../src/daten.ts';
import { datenbankName, geoeffnet } from '../src/kern/daten/beispiele/umgebung.ts';
import { neuerVerlaufEintrag } from '../src/kern/regeln/verlauf.ts';
import { datenSetzen } from '../src/kern/seiten/zustand.ts';
import { fuelle } from './fuellung.ts';
import { messe } from './messen.ts';

test('three sails with ten years of manoeuvres', async (kontext) => {
  const uhr = new Uhr('2026-07-02T08:00');
  const tuer = new Daten(await geoeffnet(datenbankName()), { jetzt: uhr.jetzt });
  await tuer.starten();
  datenSetzen(tuer);
  const [fahrzeugId = ''] = (await fuelle(tuer.speicher, { jahre: 10 })).fahrzeugIds;
  const anzahl = await mitSegelmanoevern(tuer, fahrzeugId);
  const { id } = await laufendeReise(tuer, { fahrzeugId });
  await tuer.segelArtenSichern();
  gelungen(await tuer.ereignisSchnell(id, 'Segel setzen'));
  uhr.weiter({ stunden: 1 });
  const a = await tuer.aktivitaetLaden(id);
  const laden = async () => {
    const see = a && (await seemannschaftLaden(a));
    expect([Object.keys(see?.segel?.stand ?? {}).length, see?.fahrt?.laufend]).toEqual([
      3,
      'segeln',
    ]);
  };
  await messe(
    kontext,
    'sails and mode of travel for the cockpit',
    21,
    laden,
    `${anzahl} sail events`,
  );
}, 900_000);

test('the detectors with 400 calm points', async (kontext) => {
  const plan = gelungen(Seemann.kreuzPlan({ richtung: 'auf', wert: 5 })).plan;
  const [z, merker] = [Seemann.kreuzStart(plan, 0), Seemann.kreuzMerker()];
  // Never calm for long enough, so that every fix walks the whole series and none ends it.
  const regel = { ...Segeln.STANDARD, ruhigSek: 500 };
  const lauf = Segeln.laufNeu('kurs', 0, 0, 3);
  let zeitMs = 0;
  await messe(kontext, '1,000 fixes through both detectors', 9, () => {
    for (let i = 0; i < 1000; i++) {
      zeitMs += 1000;
      const fix = { breite: 54, laenge: 10, zeitMs, kurs: 90, geschwindigkeit: 3 };
      Seemann.kreuzPunkt(z, merker, fix);
      Segeln.laufPunkt(lauf, fix, regel);
    }
  });
});

/** Every third event of the boat sets, reefs or strikes one of three sails. */
async function mitSegelmanoevern(tuer: Daten, fahrzeugId: string): Promise<number> {
  const segel: string[] = [];
  for (const bezeichnung of ['Groß', 'Genua', 'Gennaker']) {
    segel.push(await idVon(tuer.komponenteAnlegen(fahrzeugId, null, 'segel', { bezeichnung })));
  }
  const reisen = (await tuer.staende('aktivitaeten', 'aktivitaet'))
    .filter(({ aktuell }) => aktuell.werte['fahrzeugId'] === fahrzeugId)
    .map(({ objekt }) => objekt.id);
  const ereignisse = (await tuer.ereignisStaende(reisen)).filter((_, i) => i % 3 === 0);
  await tuer.speicher.mehrereSpeichern(
    ereignisse.map(({ aktuell: { id, objektId, nr, werte } }, i) => {
      const segelWirkung = ['gesetzt', 'gerefft', 'geborgen'][Math.floor(i / 3) % 3] ?? '';
      const neu = { ...werte, manoever: true, segelWirkung, segelIds: [segel[i % 3] ?? ''] };
      const objekt = neuerVerlaufEintrag('ereignis', objektId, nr + 1, neu, id, tuer.jetzt());
      return { tabelle: 'verlaeufe', objekt };
    }),
  );
  return ereignisse.length;
}
