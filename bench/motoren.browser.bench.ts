/*
 * Measures an engine with 10,000 ended runs: throwing its switch, and listing switches and
 * counters. `laeufeFuellen` writes the runs straight into the store instead of starting and
 * stopping each one. Writing the whole document of runs is timed first, as a yardstick for the
 * switch.
 */
import { expect, test } from 'vitest';
import { angelegt, gelungen } from '../src/anwendung/beispiele/tuer.ts';
import type { Daten } from '../src/daten.ts';
import { tuerUeber } from '../src/kern/daten/beispiele/umgebung.ts';
import { neueId } from '../src/kern/regeln/kennung.ts';
import { eingebaut } from '../src/zaehler/daten/beispiele/boot.ts';
import { WORT_MOTOR } from '../src/zaehler/regeln/lauf.ts';
import { type Abschluss, beenden } from '../src/zaehler/regeln/laufzeiten.ts';
import { MS_STUNDE } from '../src/zaehler/regeln/motoren/index.ts';
import { messe } from './messen.ts';

const LAEUFE = 10_000;

test('an engine with ten years of runs', async (kontext) => {
  const { tuer } = await tuerUeber();
  await tuer.starten();
  const fahrzeugId = await angelegt(tuer, 'motorboot', 'Seestern');
  const motor = await eingebaut(tuer, fahrzeugId, 'motor', { bezeichnung: 'Motor' });
  await laeufeFuellen(tuer, motor);
  const dokument = await tuer.laufDokument();
  // Goes to another `id`, so the document that the later measurements use stays untouched.
  await messe(kontext, 'for comparison: writing their document', 21, () =>
    tuer.einstellungSchreiben({ ...dokument, id: 'kopie' }),
  );
  // Start and stop take turns. With the warm-up there are 22 calls, so the engine stands still
  // again when the lists are measured.
  let laeuft = false;
  await messe(kontext, 'throw a switch, 10,000 runs', 21, async () => {
    gelungen(await (laeuft ? tuer.motorStopp(motor) : tuer.motorStart(motor)));
    laeuft = !laeuft;
  });
  await messe(kontext, 'list the switches, 10,000 runs', 21, async () =>
    expect((await tuer.schalterListen(fahrzeugId)).motoren).toHaveLength(1),
  );
  await messe(kontext, 'list the counters, 10,000 readings', 21, () =>
    tuer.zaehlerListe(fahrzeugId),
  );
});

async function laeufeFuellen(tuer: Daten, motor: string): Promise<void> {
  // One real start supplies the pattern whose fields the invented runs copy.
  gelungen(await tuer.motorStart(motor));
  const enden: Abschluss[] = [];
  for (const muster of (await tuer.laufDokument()).laeufe) {
    // Oldest first, since each end builds on the reading before it. The first run starts 80,000
    // hours ago, about nine years; the last starts 8 hours ago and stops 7 hours ago.
    for (let i = LAEUFE; i > 0; i--) {
      const vor = (stunden: number) => new Date(Date.now() - stunden * MS_STUNDE).toISOString();
      const lauf = { ...muster, id: neueId('ml'), start: vor(i * 8) };
      const zeit = { stopp: vor(i * 8 - 1), stunden: 1, vomZiel: false, vomEreignis: false };
      enden.push(beenden(lauf, zeit, enden.at(-1)?.stand ?? null, WORT_MOTOR, zeit.stopp));
    }
  }
  // The list written here holds the ended runs, not the open one from `motorStart`.
  await tuer.speicher.mehrereSpeichern([
    ...enden.map(({ stand }) => ({ tabelle: 'zaehlerstaende', objekt: stand }) as const),
    {
      tabelle: 'einstellungen',
      objekt: { id: 'motorlaeufe', laeufe: enden.map(({ lauf }) => lauf) },
    },
  ]);
}
