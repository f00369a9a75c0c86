/**
 * The part that a trip has of days on which its boat makes others as well. A race within a sailing week lies
 * in the week; of two trips one after the other each has its own hours.
 */
import type { Zeitraum } from '../../../aktivitaeten/regeln/aktivitaet.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import type { Reisezeit } from '../../../logbuch/regeln/reisezeit.ts';
import { type Fahrtangaben, fahrtAbschnitte } from './fahrtarten.ts';

/** Milliseconds since 1970. */
export interface Spanne {
  readonly von: number;
  readonly bis: number;
}

/**
 * A planned hour holds, widened by what happened. Where none is planned, the trip's own logbook tells when it
 * set off on its first day, and when it was over on its last.
 */
export function eigeneZeit(
  { vonDatum, vonZeit, bisDatum, bisZeit }: Zeitraum,
  reisezeit: Reisezeit,
  tage: Spanne,
  eigenes: Omit<Fahrtangaben, 'endeMs'>,
): Spanne {
  const fahrten = fahrtenAus(eigenes, tage);
  const [von = tage.von, bis = tage.bis] = [fahrten[0]?.von, fahrten.at(-1)?.bis];
  const amErstenTag = lokalesDatum(von) === vonDatum;
  const amLetztenTag = lokalesDatum(bis) >= bisDatum;
  return {
    von: vonZeit ? Math.min(Date.parse(reisezeit.von), von) : amErstenTag ? von : tage.von,
    bis: bisZeit ? Math.max(Date.parse(reisezeit.bis), bis) : amLetztenTag ? bis : tage.bis,
  };
}

/** From a departure to the arrival, and whenever sail or engine moved the boat. */
function fahrtenAus(eigenes: Omit<Fahrtangaben, 'endeMs'>, { von, bis }: Spanne) {
  const status = eigenes.status.toSorted((a, b) => a.ms - b.ms);
  const zuBeginn = status[0]?.unterwegs === false ? [{ ms: von, unterwegs: true }] : [];
  const unterwegs = [...zuBeginn, ...status].flatMap(({ ms, unterwegs }, i, alle) =>
    unterwegs ? { von: ms, bis: alle[i + 1]?.ms ?? null } : [],
  );
  return fahrtAbschnitte({ ...eigenes, motor: [...eigenes.motor, ...unterwegs], endeMs: bis });
}
