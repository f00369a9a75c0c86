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

interface Eigenes extends Omit<Fahrtangaben, 'endeMs'> {
  /** Since when its own cockpit has recorded the way: who goes to the start of a race is under way already. */
  readonly wegAb: number | null;
}

/**
 * A planned hour holds, widened by what happened. Where none is planned, the trip's own logbook tells when it
 * set off on its first day, and when it was over on its last.
 */
export function eigeneZeit(
  { vonDatum, vonZeit, bisDatum, bisZeit }: Zeitraum,
  reisezeit: Reisezeit,
  tage: Spanne,
  eigenes: Eigenes,
): Spanne {
  const plan = {
    von: vonZeit ? Date.parse(reisezeit.von) : tage.von,
    bis: bisZeit ? Date.parse(reisezeit.bis) : tage.bis,
  };
  const fahrten = zeitenInBewegung(eigenes, { von: plan.von, bis: tage.bis });
  const [erste, letzte] = [fahrten[0], fahrten.at(-1)];
  if (!erste || !letzte) return { ...plan, von: vonZeit ? plan.von : tage.bis };
  const amErstenTag = !vonZeit && lokalesDatum(erste.von) === vonDatum;
  const amLetztenTag = !bisZeit && lokalesDatum(letzte.bis) >= bisDatum;
  return {
    von: amErstenTag ? erste.von : Math.min(plan.von, erste.von),
    bis: amLetztenTag ? letzte.bis : Math.max(plan.bis, letzte.bis),
  };
}

/** From a departure to the arrival, and whenever sail or engine moved the boat. */
function zeitenInBewegung(eigenes: Eigenes, { von, bis }: Spanne) {
  const status = eigenes.status.toSorted((a, b) => a.ms - b.ms);
  const zuBeginn = eigenes.wegAb ?? (status[0]?.unterwegs === false ? von : null);
  if (zuBeginn !== null) status.unshift({ ms: zuBeginn, unterwegs: true });
  const unterwegs = status.flatMap((eines, i) =>
    eines.unterwegs ? { von: eines.ms, bis: status[i + 1]?.ms ?? null } : [],
  );
  return fahrtAbschnitte({ ...eigenes, motor: [...eigenes.motor, ...unterwegs], endeMs: bis });
}
