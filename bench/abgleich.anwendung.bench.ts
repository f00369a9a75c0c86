// The synchronisation with a service in the same process, on a new device and with ten years of data.
import { afterAll, beforeAll, expect, test } from 'vitest';
import { dienstOeffnen } from '../dienst/dienst.ts';
import type { AufFahrt } from '../durchlaeufe/aufFahrt.ts';
import { dienen } from '../werkzeug/server.mjs';
import { type Geraet, geraet, neuesGeraet } from './geraet.ts';
import { GRENZEN, messeVergleich, zeileMelden } from './messen.ts';

type Fenster = Pick<AufFahrt, 'DV'> & { laengste: number };

const dienst = dienstOeffnen();
const server = await dienen('dist', { dienst });
let geraete: [neu: Geraet<string>, zehnJahre: Geraet<string>];

beforeAll(async () => {
  const viel = await geraet(server.adresse, 10);
  const fuellung = viel.fuellung.letzterToern.aktivitaet;
  geraete = [await neuesGeraet(server.adresse), { ...viel, fuellung }];
}, 900_000);

afterAll(async () => {
  await Promise.all(geraete.map((g) => g.beenden()));
  await server.beenden();
});

test('the first run', { timeout: 1_800_000 }, async (t) => {
  const zeiten: number[] = [];
  for (const [i, { starten, seite }] of geraete.entries()) {
    await starten();
    await seite.waitForFunction(() => Reflect.get(globalThis, 'DV') !== undefined);
    const lauf = await seite.evaluate(ersterLauf, `geraet-${i}@example.org`);
    zeiten.push(lauf.ms);
    const bemerkung = `${lauf.gesendet} records, longest task ${Math.round(lauf.laengste)} ms`;
    zeileMelden(t, { was: 'first run', ms: lauf.ms, laeufe: 1, bemerkung });
  }
  expect(zeiten).toHaveLength(2);
});

test('the run after one tap', { timeout: 600_000 }, async (t) => {
  const grenze = { ms: 1000, gleichbleibend: true };
  await messeVergleich(t, { was: 'run after one tap', laeufe: 9, grenze }, geraete, (g) =>
    g.seite.evaluate(laufNachTipp, g.fuellung),
  );
  for (const { seite } of geraete) {
    const laengste = await seite.evaluate(() => (globalThis as unknown as Fenster).laengste);
    zeileMelden(t, { was: 'its longest task', ms: laengste, laeufe: 10, grenze: { ms: 50 } });
  }
});

test('the account page', async (t) => {
  const zeile = { was: '#/konto, signed in', laeufe: 7, grenze: GRENZEN.alleJahre };
  await messeVergleich(t, zeile, geraete, (g) => g.oeffnen('#/konto'));
});

/** Runs in the page. */
async function ersterLauf(email: string) {
  const fenster = globalThis as unknown as Fenster;
  const tuer = fenster.DV.Ansicht.daten();
  fenster.laengste = 0;
  new PerformanceObserver((liste) => {
    for (const { duration } of liste.getEntries()) {
      fenster.laengste = Math.max(fenster.laengste, duration);
    }
  }).observe({ entryTypes: ['longtask'] });
  const code = await tuer.kontoCodeAnfordern({ email });
  if (!code.ok) throw new Error(JSON.stringify(code));
  await tuer.kontoCodePruefen({ email, code: code.entwicklungsCode });
  await tuer.geheimWortSetzen('Sturmvogel 7');
  const beginn = performance.now();
  const lauf = await tuer.abgleichAusfuehren();
  if (!lauf.ok) throw new Error(JSON.stringify(lauf));
  const ms = performance.now() - beginn;
  const { laengste } = fenster;
  // The files and tracks follow, so that none of them is left for the runs that are measured.
  await tuer.dateienAbgleichen();
  fenster.laengste = 0;
  return { ms, gesendet: lauf.gesendet, laengste };
}

async function laufNachTipp(aktivitaetId: string): Promise<number> {
  const tuer = (globalThis as unknown as Fenster).DV.Ansicht.daten();
  await tuer.ereignisSchnell(aktivitaetId, 'Wende');
  const beginn = performance.now();
  const lauf = await tuer.abgleichAusfuehren();
  if (!lauf.ok || lauf.gesendet === 0) throw new Error(JSON.stringify(lauf));
  return performance.now() - beginn;
}
