// The built application in a car that goes north, with a clock and a position service in the test's hand.
import type { BrowserContext, Page } from 'playwright';
import type { Daten } from '../src/daten.ts';

export type AufFahrt = typeof globalThis & {
  DV: { Ansicht: { daten(): Daten } };
  tuer(): Daten;
  beginnMs: number;
  jetztMs: number;
  /** Moves the clock a second on and hands in the fix of that second. */
  fix(): void;
  /** So many fixes, with time for the device to write between them. */
  fahren(sekunden: number): Promise<void>;
  /** The true distance so far. */
  meter(): number;
};

/** Opens the application so many seconds into the drive. */
export async function aufFahrt(
  kontext: BrowserContext,
  adresse: string,
  sekunde = 0,
): Promise<Page> {
  await kontext.addInitScript(einrichten, sekunde);
  const seite = await kontext.newPage();
  await seite.goto(adresse);
  await seite.locator('h1').waitFor();
  await seite.waitForFunction(() => Reflect.get(globalThis, 'DV') !== undefined);
  await seite.evaluate(() => {
    const fahrt = globalThis as AufFahrt;
    Object.assign(fahrt.tuer(), { jetzt: () => new Date(fahrt.jetztMs).toISOString() });
  });
  return seite;
}

/** A trip that is under way, with the quick button „Pause“. Gives its identifier. */
export function reiseBeginnen(seite: Page): Promise<string> {
  return seite.evaluate(async () => {
    const tuer = (globalThis as AufFahrt).tuer();
    const idVon = (ergebnis: { ok: true; id: string } | { ok: false }) => {
      if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis));
      return ergebnis.id;
    };
    await tuer.aktivitaetsartenAusVorschlaegen();
    await tuer.ereignisartenSichern([{ bezeichnung: 'Pause' }]);
    const { angebot } = await tuer.schnellknoepfeFuerFahrzeugart('auto');
    await tuer.schnellknoepfeSetzen('auto', [
      angebot.alle.find(({ name }) => name === 'Pause')?.key,
    ]);
    await tuer.geraetCockpitSeiteSetzen(1);
    const id = idVon(
      await tuer.aktivitaetAnlegen({
        bezeichnung: 'Nordkap',
        artId: (await tuer.aktivitaetsartenListe())[0]?.objekt.id,
        vonDatum: tuer.heute(),
        bisDatum: tuer.heute(),
        fahrzeugId: idVon(await tuer.fahrzeugAnlegen('auto', { bezeichnung: 'Bulli' })),
        verantwortlichId: idVon(await tuer.personAnlegen({ bezeichnung: 'Anna' })),
      }),
    );
    idVon(await tuer.ereignisSchnell(id, 'Abfahrt'));
    return id;
  });
}

function einrichten(sekunde: number): void {
  const fahrt = globalThis as AufFahrt;
  let empfaenger: PositionCallback | undefined;
  navigator.geolocation.watchPosition = (neuer) => {
    empfaenger = neuer;
    return 1;
  };
  fahrt.tuer = () => fahrt.DV.Ansicht.daten();
  fahrt.beginnMs = Date.parse('2026-06-15T08:00');
  fahrt.jetztMs = fahrt.beginnMs + sekunde * 1000;
  // Between 83 and 97 km/h.
  fahrt.meter = () => {
    const sekunden = (fahrt.jetztMs - fahrt.beginnMs) / 1000;
    return 25 * sekunden + 200 * Math.sin(sekunden / 100);
  };
  fahrt.fix = () => {
    const bisher = fahrt.meter();
    fahrt.jetztMs += 1000;
    const ort = { latitude: 50 + fahrt.meter() / 111_195.08, longitude: 8, accuracy: 8 };
    const coords = { ...ort, speed: fahrt.meter() - bisher, heading: (fahrt.jetztMs / 1000) % 5 };
    empfaenger?.({ coords } as GeolocationPosition);
  };
  fahrt.fahren = async (sekunden) => {
    for (let i = 1; i <= sekunden; i++) {
      fahrt.fix();
      if (i % 20 !== 0 && i < sekunden) continue;
      const { held = [] } = await navigator.locks.query();
      const sperren = held.filter(({ name }) => name?.startsWith('drovalin:gps'));
      await Promise.all(sperren.map(({ name = '' }) => navigator.locks.request(name, () => {})));
    }
  };
}
