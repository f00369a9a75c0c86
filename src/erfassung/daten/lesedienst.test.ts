/*
 * Checks when a photo may go to the reading service and how its answers are passed on. A door is
 * signed in against a fake account service that records the path of each request, consent is given
 * or withdrawn, and the result of sending is compared. Sending needs a consent first, so the tests
 * of answers and failures give it before they send.
 */
import { expect, test } from 'vitest';
import { neueTuer } from '../../anwendung/beispiele/tuer.ts';
import { amDienst } from '../beispiele/dienst.ts';

test('a photo goes out only while the last word about the service is a yes to its wording', async () => {
  const { tuer, rufe } = await amDienst(() => ({ woerter: [] }));
  // Signed in but not yet agreed: the reason is the missing consent, not the sign-in.
  expect(await tuer.lesedienstStatus()).toMatchObject({ modus: 'geraet', grund: 'zustimmung' });
  await tuer.lesedienstZustimmen();
  expect(await tuer.lesedienstStatus()).toMatchObject({
    modus: 'lesedienst',
    zugestimmtAm: tuer.jetzt(),
  });
  // The fake service adds a field `gesendet` to its answer. The strict comparison shows that only
  // the words are handed on.
  expect(await tuer.lesedienstSenden('abc')).toEqual({ ok: true, antwort: { woerter: [] } });
  await tuer.lesedienstWiderrufen();
  // Emptied in place, because the fake service keeps pushing to this same array. What it holds
  // afterwards was asked after the withdrawal.
  rufe.length = 0;
  expect(await tuer.lesedienstSenden('abc')).toMatchObject({ ok: false, art: 'zustimmung' });
  expect(rufe).toEqual([]);

  // Twenty consents to an older wording fill the list. The last word is a yes, yet it does not
  // count, because its version is 0.
  const alte = { aktion: 'zugestimmt', am: tuer.jetzt(), version: 0 } as const;
  await tuer.rcSchreiben({ lesedienstZustimmungen: Array(20).fill(alte) });
  expect(await tuer.lesedienstZustimmung()).toEqual({ gilt: false, am: null });
  await tuer.lesedienstZustimmen();
  const { lesedienstZustimmungen } = await tuer.rcGeraet();
  // 20 old entries and 1 new one would make 21; the length stays at 20, and the new one, with
  // version 1, stands at the end.
  expect(lesedienstZustimmungen).toHaveLength(20);
  expect(lesedienstZustimmungen?.at(-1)?.version).toBe(1);
});

// A number makes the fake service throw with that status. The empty object is a successful reply
// without words, so it is told by its text and has no status to compare.
test.each([
  [() => 401, { art: 'anmeldung', status: 401 }],
  [() => 503, { art: 'dienst', status: 503 }],
  [() => ({}), { art: 'dienst', fehler: 'Die Antwort des Lesedienstes war nicht lesbar.' }],
])('failure %# of the service is told as what it is', async (lesen, absage) => {
  const { tuer } = await amDienst(lesen);
  await tuer.lesedienstZustimmen();
  expect(await tuer.lesedienstSenden('abc')).toMatchObject({ ok: false, ...absage });
});

test('words that are none do not reach the rules', async () => {
  // Null and 'x' are dropped as words, the number 7 becomes the text '7', and 'a' falls out of the
  // coordinates, which leaves [1, 2].
  const { tuer } = await amDienst(() => ({ woerter: [null, 'x', { t: 7, v: ['a', 1, 2] }] }));
  await tuer.lesedienstZustimmen();
  expect(await tuer.lesedienstSenden('abc')).toMatchObject({
    antwort: { woerter: [{ t: '7', v: [1, 2] }] },
  });
});

test('without a sign-in the service is not asked', async () => {
  // This door has no consent either, yet the reason given is the sign-in, so that comes first.
  expect(await neueTuer().lesedienstStatus()).toEqual({ modus: 'geraet', grund: 'anmeldung' });
});
