import { setImmediate as naechsteRunde } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { inRunden } from './runden.ts';

test('others have their turn between the steps of what takes long', async () => {
  const rechnen = (ms: number) => {
    for (const ende = performance.now() + ms; performance.now() < ende; );
  };
  const folge = function* (name: string) {
    for (let i = 0; i < 5; i++) {
      rechnen(15);
      yield i === 3 ? null : `${name}${i}`;
    }
  };
  const gelesen: string[] = [];
  const lesen = async (name: string) => {
    for await (const stapel of inRunden(folge(name))) gelesen.push(...stapel);
  };
  let fertig = false;
  const lange = Promise.all([lesen('a'), lesen('b')]).then(() => {
    fertig = true;
  });
  let dazwischen = 0;
  for (; !fertig; dazwischen++) await naechsteRunde();
  await lange;
  expect(gelesen).toEqual(['a0', 'b0', 'a1', 'b1', 'a2', 'b2', 'a4', 'b4']);
  expect(dazwischen).toBeGreaterThan(8);
});
