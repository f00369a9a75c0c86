import { expect, test } from 'vitest';
import { Daten } from './daten.ts';

/** Also finds one that nobody has added: it would pass the type check and fail when it is called. */
test('the door has the operations of all sections before the late ones have come', async () => {
  const operationen = () => Object.keys(Object.getPrototypeOf(Daten.prototype)).sort();
  const vorher = operationen();
  const dateien = import.meta.glob([
    './*/daten/**/*.ts',
    '!**/*.test.ts',
    '!**/beispiele/**',
    '!**/motor/**',
  ]);
  for (const laden of Object.values(dateien)) await laden();
  expect(operationen()).toEqual(vorher);
});
