/*
 * Checks the order that `nacheinander` keeps within one name, across a failure too, and that a
 * task may take a second name.
 */
import { expect, test } from 'vitest';
import { nacheinander } from './nacheinander.ts';

test('tasks of one name run one after another, also after one that failed', async () => {
  const ablauf: string[] = [];
  const aufgabe = (name: string) => async () => {
    ablauf.push(`${name} begins`);
    // Without this pause a task would begin and end in one go, and an overlap could not show in
    // `ablauf`.
    await new Promise((weiter) => setTimeout(weiter, 5));
    ablauf.push(`${name} ends`);
    if (name === 'b') throw new Error('b failed');
    return name;
  };
  const ergebnisse = await Promise.allSettled([
    nacheinander('x', aufgabe('a')),
    nacheinander('x', aufgabe('b')),
    nacheinander('x', aufgabe('c')),
  ]);
  expect(ergebnisse).toMatchObject([
    { value: 'a' },
    { reason: { message: 'b failed' } },
    { value: 'c' },
  ]);
  expect(ablauf).toEqual(['a begins', 'a ends', 'b begins', 'b ends', 'c begins', 'c ends']);
});

test('a task may wait for one of another name', async () => {
  // In one shared queue the inner task would wait for the outer one, and neither would end.
  const innen = () => nacheinander('innen', async () => 'fertig');
  expect(await nacheinander('aussen', innen)).toBe('fertig');
});
