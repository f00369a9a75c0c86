/*
 * Checks that synchronisation runs and a clearing of the data keep out of each other's way, across
 * two windows. The second window loads its own copy of the module, so the two share no variables
 * and meet through the queue and the broadcast channel. The shared list `ablauf` records the order
 * of events.
 */
import { expect, test } from 'vitest';
import { anderesFenster } from './beispiele/umgebung.ts';
import { abgleichsLauf, beiErsetztemDatenbestand, datenbestandErsetzen } from './fenster.ts';

type Fenster = typeof import('./fenster.ts');

/** A run that works until it is told to stop, as one that waits for the service does. */
function langerLauf(abgleichsLauf: Fenster['abgleichsLauf'], ablauf: string[]) {
  let begonnen = () => {};
  const beginn = new Promise<void>((weiter) => {
    begonnen = weiter;
  });
  const ende = abgleichsLauf(async (halt) => {
    // The listener below is attached in the same synchronous stretch, so whoever awaits `beginn`
    // goes on when the run can already hear a stop.
    begonnen();
    await new Promise((weiter) => halt.addEventListener('abort', weiter));
    ablauf.push('run stopped');
    halt.throwIfAborted();
    ablauf.push('run saved its state');
  });
  return { beginn, ende: ende.catch((fehler: Error) => fehler.message) };
}

test('clearing stops the runs of all windows first and lets the other windows reload', async () => {
  const anderes = (await anderesFenster().laden('kern/daten/fenster.ts')) as Fenster;
  const ablauf: string[] = [];
  const neuGeladen = new Promise<void>((weiter) => anderes.beiErsetztemDatenbestand(weiter));
  beiErsetztemDatenbestand(() => ablauf.push('this window reloads'));
  const dort = langerLauf(anderes.abgleichsLauf, ablauf);
  await dort.beginn;
  const hier = langerLauf(abgleichsLauf, ablauf);

  await datenbestandErsetzen(async (neuLaden) => {
    ablauf.push('cleared');
    neuLaden();
  });
  await neuGeladen;
  // One 'run stopped' for two runs: the one here still waited for its turn and was aborted before
  // its function was called. This window's own reload is absent because a channel does not deliver
  // to the object that posted.
  expect(ablauf).toEqual(['run stopped', 'cleared']);
  expect(await dort.ende).toBe('Der Abgleich wurde angehalten.');
  expect(await hier.ende).toBe('Der Abgleich wurde angehalten.');
});

test('after a clearing that failed runs are let in again', async () => {
  const gescheitert = datenbestandErsetzen(async () => {
    throw new Error('Der Dienst antwortet nicht.');
  });
  await expect(gescheitert).rejects.toThrow('Der Dienst antwortet nicht.');
  expect(await abgleichsLauf(async (halt) => halt.aborted)).toBe(false);
});

test('a window that is closed during its run holds up nobody', async () => {
  const fenster = anderesFenster();
  const anderes = (await fenster.laden('kern/daten/fenster.ts')) as Fenster;
  const begonnen = new Promise<void>((weiter) => {
    anderes.abgleichsLauf(() => {
      weiter();
      return new Promise(() => {});
    });
  });
  // This run's promise stays pending, so the clearing gets its turn only if the closed window
  // gives up its place.
  await begonnen;
  fenster.schliessen();
  expect(await datenbestandErsetzen(async () => 'cleared')).toBe('cleared');
});
