import { type Ergebnis, NICHT_GEKLAPPT } from '../regeln/ergebnis.ts';
import { zeige } from './ablauf/zyklus.ts';
import { kurzMeldung } from './kurzMeldung.ts';
import { melden } from './zustand.ts';

/** Tells how an operation ended, on the page built anew. */
export async function tuMeldung<E extends Ergebnis>(
  vorgang: Promise<E>,
  text: (ergebnis: Extract<E, { ok: true }>) => string,
): Promise<void> {
  const adresse = location.hash;
  const ergebnis: Ergebnis = await vorgang;
  const satz = ergebnis.ok
    ? text(ergebnis as Extract<E, { ok: true }>)
    : ergebnis.fehler['allgemein'] || NICHT_GEKLAPPT;
  // Whoever left the page meanwhile may be typing on the next one.
  if (location.hash !== adresse) return kurzMeldung(satz);
  melden(satz, { gelungen: ergebnis.ok });
  await zeige();
}
