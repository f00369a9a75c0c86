/*
 * Packs an alarm into the text of a QR code and reads it back, then feeds the reader damaged
 * texts. A broken frame or identifier refuses the whole code, while a bad value inside costs only
 * that value.
 */
import { expect, test } from 'vitest';
import type { Notruf } from '../notruf.ts';
import * as QrNotruf from './index.ts';

/**
 * The umlaut and the filled accuracy are there on purpose: one needs escaping, the other is the
 * last value in the list.
 */
const notruf: Notruf = {
  kennung: 'er-1234',
  geraet: 'ge-5678',
  daten: {
    art: 'segelboot',
    name: 'Möwe',
    rufzeichen: 'DA1234',
    mmsi: '211000000',
    atis: '',
    ms: 1_782_907_200_000,
    breite: 54.20575,
    laenge: 8.5,
    genauigkeit: 2500,
    personen: 3,
    uebung: true,
  },
};

test('an alarm reads back as it was, from plain ASCII', () => {
  const text = QrNotruf.packen(notruf);
  expect(text).toMatch(/^DVNOT1:\["er-1234","ge-5678","M\\u00f6we"[ -~]+$/);
  expect(QrNotruf.lesen(text)).toEqual(notruf);
});

/**
 * Unpacks a good code, lets the case alter its list and puts the prefix back, so that only the
 * alteration can be the cause.
 */
const gepackt = (aendern: (werte: unknown[]) => unknown) => {
  const werte = JSON.parse(QrNotruf.packen(notruf).slice(QrNotruf.VORSATZ.length)) as unknown[];
  return QrNotruf.VORSATZ + JSON.stringify(aendern(werte));
};

test.each([
  ['ten values', gepackt((werte) => werte.slice(0, 10))],
  ['an identifier with a slash', gepackt(([, ...rest]) => ['er/12', ...rest])],
  ['a prefix in small letters', QrNotruf.packen(notruf).toLowerCase()],
  ['something before the prefix', ` ${QrNotruf.packen(notruf)}`],
  ['half of it', QrNotruf.packen(notruf).slice(0, 60)],
  ['a record in place of the list', gepackt(() => ({ length: 12 }))],
  ['nothing', undefined],
])('a code with %s is refused', (_, text) => {
  expect(QrNotruf.lesen(text)).toBeNull();
});

test('a value out of its range is missing, and the rest holds', () => {
  // Eleven values are the fewest accepted, so kind and accuracy are missing. 1000 persons exceed
  // 999, and `true` is not the 1 that marks an exercise.
  const text = gepackt(([kennung, geraet]) => [
    ...[kennung, geraet, 'x'.repeat(100), 7, '', '', -1, 91, 8.5, 1000, true],
  ]);
  expect(QrNotruf.lesen(text)?.daten).toEqual({
    ...{ art: '', name: 'x'.repeat(80), rufzeichen: '', mmsi: '', atis: '', ms: null },
    ...{ breite: null, laenge: 8.5, genauigkeit: null, personen: null, uebung: false },
  });
});
