// What a start costs beside an empty page, each time in a new process and from the offline worker.
import { afterAll, beforeAll, test } from 'vitest';
import { dienen } from '../werkzeug/server.mjs';
import { type Startgeraet, startgeraet } from './kaltstart.ts';
import { median, zeileMelden } from './messen.ts';

const LAEUFE = 9;

const server = await dienen('dist');
let geraet: Startgeraet;

beforeAll(async () => {
  geraet = await startgeraet(server.adresse);
});
afterAll(async () => {
  await geraet.beenden();
  await server.beenden();
});

test.for([
  ['at full speed', 1],
  ['slowed four times', 4],
] as const)('a start %s', async ([tempo, bremse], t) => {
  // The keys are also the names passed to the device, so they must match what it accepts.
  const zeiten = { 'leere Seite': [] as number[], 'erste Seite': [] as number[] };
  for (let i = 0; i < LAEUFE; i++) {
    // The two pages take turns within each round, so a machine that slows down in between burdens
    // both alike.
    for (const was of ['leere Seite', 'erste Seite'] as const) {
      zeiten[was].push(await geraet.starten(was, bremse));
    }
  }
  const [leer, erste] = [median(zeiten['leere Seite']), median(zeiten['erste Seite'])];
  // With medians of 100 ms for the empty page and 250 ms for the first, this reads "2.5 × an empty
  // page (100 ms)".
  const bemerkung = `${(erste / leer).toFixed(1)} × an empty page (${Math.round(leer)} ms)`;
  zeileMelden(t, {
    was: `new process to the first page, ${tempo}`,
    ms: erste,
    laeufe: LAEUFE,
    bemerkung,
  });
});
