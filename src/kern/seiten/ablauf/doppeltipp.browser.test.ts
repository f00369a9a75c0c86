/*
 * A click from script is not trusted, so it gets through even after a swallowed second touch.
 */
import { expect, test, vi } from 'vitest';
import { h } from '../h.ts';
import { doppeltippAbfangen, tippSchreibt } from './doppeltipp.ts';

test('a download that starts while the finger is down for the second time is not lost', () => {
  doppeltippAbfangen();
  const geklickt = vi.fn();
  const ziel = document.body.appendChild(h('a', { onclick: geklickt }));
  const tipps = [new PointerEvent('pointerdown'), new PointerEvent('pointerdown')];
  // Both touches lie at 0, 0 and the first wrote, so the second sets `verschluckt`.
  for (const tipp of tipps) {
    dispatchEvent(tipp);
    tippSchreibt();
  }
  ziel.click();
  expect(geklickt).toHaveBeenCalledOnce();
});
