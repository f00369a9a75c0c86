import { hierNeuLaden } from '../daten/fenster.ts';
import { melden, meldungAbholen } from './zustand.ts';

const ABLAGE = 'drovalin-meldung';

/** Loads this window anew; its next page shows the message that waits. Tells whether it does. */
export function neuBeginnen(): boolean {
  const meldung = meldungAbholen();
  ablegen(meldung);
  if (hierNeuLaden()) return true;
  ablegen('');
  melden(meldung);
  return false;
}

/** What the window has left for itself before it was loaded anew. */
export function meldungAufnehmen(): void {
  try {
    const meldung = sessionStorage.getItem(ABLAGE);
    if (meldung) melden(meldung);
    sessionStorage.removeItem(ABLAGE);
  } catch {
    // Some browsers allow a page no storage of that kind.
  }
}

function ablegen(meldung: string): void {
  try {
    sessionStorage.setItem(ABLAGE, meldung);
  } catch {
    // As above.
  }
}
