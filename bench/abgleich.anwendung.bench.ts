// The synchronisation with a service in the same process, on a new device and with ten years of data.
import { afterAll, beforeAll, expect, test } from 'vitest';
import { dienstOeffnen } from '../dienst/dienst.ts';
import type { AufFahrt } from '../durchlaeufe/aufFahrt.ts';
import { dienen } from '../werkzeug/server.mjs';
import { type Geraet, geraet, neuesGeraet } from './geraet.ts';
import { GRENZEN, median, messeVergleich, zeileMelden } from './messen.ts';

/**
 * The page's own global object as the functions below see it. The application brings DV, while the
 * two lists are put there by anmelden. Both lists hold milliseconds on the page's performance
 * clock, so a task and a run can be compared directly.
 */
type Fenster = Pick<AufFahrt, 'DV'> & {
  /** The tasks that held the page up, and the runs that are measured, by when they began and ended. */
  lange: (readonly [von: number, bis: number])[];
  laeufe: (readonly [von: number, bis: number])[];
};

const dienst = dienstOeffnen();
const server = await dienen('dist', { dienst });
/**
 * Index 0 is the new device and index 1 the one with ten years. The tests share both and build on
 * each other's order: the first one signs them in, and the later ones need that.
 */
let geraete: [neu: Geraet<string>, zehnJahre: Geraet<string>];

beforeAll(async () => {
  const viel = await geraet(server.adresse, 10);
  // The filling shrinks to the one id that the taps need, the activity of the last trip.
  const fuellung = viel.fuellung.letzterToern.aktivitaet;
  geraete = [await neuesGeraet(server.adresse), { ...viel, fuellung }];
}, 900_000);

afterAll(async () => {
  await Promise.all(geraete.map((g) => g.beenden()));
  await server.beenden();
});

test('the first run, and taps in the cockpit meanwhile', { timeout: 1_800_000 }, async (t) => {
  for (const [i, g] of geraete.entries()) {
    const { starten, seite } = g;
    await starten();
    // The sign-in reads DV at once and would fail on a page that is still loading.
    await seite.waitForFunction(() => Reflect.get(globalThis, 'DV') !== undefined);
    await seite.evaluate(anmelden, `geraet-${i}@example.org`);
    // Nine taps without a run beside them give the figure to compare with: the condition is asked
    // after each tap and turns false at nine.
    const vorher = await tippenSolange(g, (n) => n < 9);
    let laeuft = true;
    // Not awaited here, so that the taps can go on beside it. The flag falls in finally, so a run
    // that fails ends the tapping as well, and its error comes out at the later await.
    const lauf = seite.evaluate(ersterLauf).finally(() => {
      laeuft = false;
    });
    // A tap that has begun when the run ends is still finished and counted.
    const waehrend = await tippenSolange(g, () => laeuft);
    const { ms, gesendet } = await lauf;
    // Works only after ersterLauf has ended, since that is what records the span of the run.
    const laengste = await seite.evaluate(laengsteAufgabe);
    const bemerkung = `${gesendet} records, longest task ${Math.round(laengste)} ms`;
    zeileMelden(t, { was: 'first run', ms, laeufe: 1, bemerkung });
    zeileMelden(t, {
      was: 'a tap in the cockpit during that run',
      ms: median(waehrend),
      laeufe: waehrend.length,
      grenze: { ms: GRENZEN.tipp.ms },
      bemerkung: `before it ${Math.round(median(vorher))} ms`,
    });
    expect(waehrend.length).toBeGreaterThan(0);
  }
});

test('the run after one tap', { timeout: 600_000 }, async (t) => {
  const grenze = { ms: 1000, gleichbleibend: true };
  for (const { oeffnen, seite } of geraete) {
    await oeffnen('#/');
    // The files and tracks follow, so that none of them is left for the runs that are measured.
    await seite.evaluate(dateienMitnehmen);
  }
  // Each measured call makes a tap of its own first, so that every run has something to send.
  await messeVergleich(t, { was: 'run after one tap', laeufe: 9, grenze }, geraete, (g) =>
    g.seite.evaluate(laufNachTipp, g.fuellung),
  );
  for (const { seite } of geraete) {
    const ms = await seite.evaluate(laengsteAufgabe);
    zeileMelden(t, { was: 'its longest task', ms, laeufe: 10, grenze: { ms: 50 } });
  }
});

test('the account page', async (t) => {
  const zeile = { was: '#/konto, signed in', laeufe: 7, grenze: GRENZEN.alleJahre };
  await messeVergleich(t, zeile, geraete, (g) => g.oeffnen('#/konto'));
});

async function tippenSolange(
  { seite, fuellung, oeffnen, tippen }: Geraet<string>,
  weiter: (bisher: number) => boolean,
): Promise<number[]> {
  // The loop asks its condition last, so there is at least one time and the median has something
  // to work on, even if the run is over at once.
  const zeiten: number[] = [];
  do {
    await oeffnen(`#/aktivitaet/${fuellung}`);
    // A second of rest lets the freshly opened page settle before the tap.
    await seite.waitForTimeout(1000);
    zeiten.push((await tippen('.tastenfeld button', 'Wende')).meldung);
  } while (weiter(zeiten.length));
  return zeiten;
}

// What follows runs in the page.

async function anmelden(email: string): Promise<void> {
  const fenster = globalThis as unknown as Fenster;
  const tuer = fenster.DV.Ansicht.daten();
  // The lists have to exist before the observer is started, because its callback pushes into them.
  Object.assign(fenster, { lange: [], laeufe: [] });
  // Browsers report a task as long only from 50 ms on, so shorter ones never reach the list.
  new PerformanceObserver((liste) => {
    for (const { startTime, duration } of liste.getEntries()) {
      fenster.lange.push([startTime, startTime + duration]);
    }
  }).observe({ entryTypes: ['longtask'] });
  // The code comes back in the answer itself, so no mail has to be read. The steps build on each
  // other: ask for the code, hand it in, then set the secret word.
  const code = await tuer.kontoCodeAnfordern({ email });
  if (!code.ok) throw new Error(JSON.stringify(code));
  await tuer.kontoCodePruefen({ email, code: code.entwicklungsCode });
  await tuer.geheimWortSetzen('Sturmvogel 7');
}

async function ersterLauf() {
  const fenster = globalThis as unknown as Fenster;
  const beginn = performance.now();
  const lauf = await fenster.DV.Ansicht.daten().abgleichAusfuehren();
  if (!lauf.ok) throw new Error(JSON.stringify(lauf));
  // Replaces the list instead of adding to it, so that only this run counts for the longest task.
  fenster.laeufe = [[beginn, performance.now()]];
  return { ms: performance.now() - beginn, gesendet: lauf.gesendet };
}

async function dateienMitnehmen(): Promise<void> {
  const fenster = globalThis as unknown as Fenster;
  await fenster.DV.Ansicht.daten().dateienAbgleichen();
  // Forgets the first run. Its long tasks stay in the other list but no longer fall into any run,
  // so they do not count for the runs after one tap.
  fenster.laeufe = [];
}

async function laufNachTipp(aktivitaetId: string): Promise<number> {
  const { DV, laeufe } = globalThis as unknown as Fenster;
  const tuer = DV.Ansicht.daten();
  await tuer.ereignisSchnell(aktivitaetId, 'Wende');
  // The clock starts once the tap is stored, so only the synchronisation is timed.
  const beginn = performance.now();
  const lauf = await tuer.abgleichAusfuehren();
  // A run that sent nothing would look fast without having done the work, so it counts as a
  // failure.
  if (!lauf.ok || lauf.gesendet === 0) throw new Error(JSON.stringify(lauf));
  laeufe.push([beginn, performance.now()]);
  return performance.now() - beginn;
}

/** Of those that began while a run went on. */
function laengsteAufgabe(): number {
  const { lange, laeufe } = globalThis as unknown as Fenster;
  // The beginning decides. With a run from 1000 to 1400, a task from 990 to 1100 is left out, and
  // one from 1390 to 1460 counts with its full 70 ms.
  const dabei = lange.filter(([beginn]) =>
    laeufe.some(([von, bis]) => beginn >= von && beginn < bis),
  );
  // The leading 0 is the answer when no task is left; without it the maximum of nothing would be
  // minus infinity.
  return Math.max(0, ...dabei.map(([von, bis]) => bis - von));
}
