import { entwurf, stehendes } from '../ablauf/entwurf.ts';
import { FORMULAR } from './formularMitKnopf.ts';

/**
 * What a form takes once, when it opens: a time, a position. It holds for as long as what was typed
 * beside it, also when the user comes back to that.
 */
export function beimOeffnen<T>(nehmen: () => T): T {
  const bisher = entwurf('beim-oeffnen', () => wert);
  const halbfertig = bisher !== undefined && stehendes(FORMULAR) !== undefined;
  const wert: T = halbfertig ? bisher : nehmen();
  return wert;
}
