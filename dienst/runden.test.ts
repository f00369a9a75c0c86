/*
 * Tests the sharing of the one thread and of the places for requests: turns go round by who asks,
 * long work is cut into rounds, and waiting work of one doesn't hold up another.
 */
import { setImmediate as naechsteRunde } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { anDerReihe, inRunden, mitPlatz } from './runden.ts';

test('others have their turn between the steps of what takes long', async () => {
  // Blocks the thread on purpose, as real computing would; a timer would let others in by itself.
  const rechnen = (ms: number) => {
    for (const ende = performance.now() + ms; performance.now() < ende; );
  };
  const folge = function* (name: string) {
    for (let i = 0; i < 5; i++) {
      // Longer than RUNDE_MS, so each round gets through a single step.
      rechnen(15);
      yield i === 3 ? null : `${name}${i}`;
    }
  };
  const gelesen: string[] = [];
  const lesen = async (name: string) => {
    for await (const stapel of inRunden(name, folge(name))) gelesen.push(...stapel);
  };
  let fertig = false;
  const lange = Promise.all([lesen('a'), lesen('b')]).then(() => {
    fertig = true;
  });
  let dazwischen = 0;
  // Counts how often the event loop comes round while both are read.
  for (; !fertig; dazwischen++) await naechsteRunde();
  await lange;
  // Index 3 is missing because its step gave null. The strict change between a and b shows the
  // turns.
  expect(gelesen).toEqual(['a0', 'b0', 'a1', 'b1', 'a2', 'b2', 'a4', 'b4']);
  // Each reader needs six rounds, five for its steps and one to learn of the end, which makes
  // twelve turns together.
  expect(dazwischen).toBeGreaterThan(8);
});

test('who asks for much waits for himself, and nobody waits for him', async () => {
  const fertig: string[] = [];
  const drei = async (wer: string) => {
    for (let i = 0; i < 3; i++) await anDerReihe(wer);
    fertig.push(wer);
  };
  // All 50 stand in line before 'wenig' asks, but in one line of their own. The first of them
  // needs that line's 101st turn to finish, 'wenig' only three.
  await Promise.all([...Array.from({ length: 50 }, () => drei('viel')), drei('wenig')]);
  expect(fertig.indexOf('wenig')).toBe(0);
});

test('of one only some files take up memory at a time, and nothing else waits for them', async () => {
  const frei: (() => void)[] = [];
  const bleiben = () => new Promise<void>((weg) => frei.push(weg));
  const alle = Array.from({ length: 20 }, () => mitPlatz('viel', 'datei', bleiben));
  // Would hang here if it had to wait for 'viel', since none of his files has been let go yet.
  await mitPlatz('wenig', 'datei', async () => {});
  await mitPlatz('viel', 'sonst', async () => {});
  const zuerst = frei.length;
  expect(zuerst).toBeLessThan(10);
  for (let i = 0; i < 20; i++) {
    frei[i]?.();
    await alle[i];
    // Each one that ends hands its place to the next, so one more has begun each time until all 20
    // have.
    expect(frei.length).toBe(Math.min(20, zuerst + i + 1));
  }
});

test('of a long answer not much is made before it is fetched', async () => {
  const folge = Array.from({ length: 100 }, () => 'x'.repeat(10_000));
  for await (const stapel of inRunden('a', folge)) {
    // Far below the million characters of the whole: a round stops at about 100,000, or earlier
    // when its time is up.
    expect(stapel.join('').length).toBeLessThan(200_000);
  }
});
