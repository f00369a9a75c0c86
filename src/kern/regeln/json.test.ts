/*
 * Checks that `fremdesJson` drops keys named `toString` or `valueOf` at any depth, even when
 * escaped, and leaves texts alone.
 */
import { expect, test } from 'vitest';
import { fremdesJson } from './json.ts';

test.each([
  '{"name":{"toString":1,"valueOf":null}}',
  '{"name":{"\\u0074oString":1}}',
  '[{"valueOf":{"toString":7}}]',
])('whatever stands in %s can still be shown as a text', (text) => {
  const [erstes] = Object.values(fremdesJson(text) as object);
  expect(String(erstes)).toBe('[object Object]');
});

test('texts stay as they are, whatever they speak of', () => {
  const satz = { notiz: 'toString \u0007', liste: [1, null, { a: 'valueOf' }] };
  expect(fremdesJson(JSON.stringify(satz))).toEqual(satz);
});
