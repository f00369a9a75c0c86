/** What the counters showed at a moment. Where nobody had read them, nothing is taken in its place. */

import { MINUTE_MS, STUNDE_MS } from '../../kern/regeln/zeit.ts';
import { type Lauf, laeufeVon } from './lauf.ts';
import * as Motoren from './motoren/index.ts';
import { abgelesenMs, istAbgelesen } from './schaetzung.ts';
import type { Laufbestand } from './schalterliste.ts';
import type { Zaehlerstand } from './staende.ts';

export interface Ablesezeit {
  readonly ms: number;
  /** The date on the clock of the place. */
  readonly tag: string;
  /** The next moment of its kind, to which a reading just before it belongs. */
  readonly naechstesMs?: number;
}

/** Who fills up has read the counter shortly before, or reads it later on that day. */
const KURZ_VORHER_MS = STUNDE_MS;

/** `staende` are all of the counter in their order. */
export function standUm(
  staende: readonly Zaehlerstand[],
  { ms, tag, naechstesMs = Number.POSITIVE_INFINITY }: Ablesezeit,
): number | null {
  const eben = staende.findLast((stand) => {
    const vorher = ms - abgelesenMs(stand);
    // The time of an entry has no seconds.
    return vorher > -MINUTE_MS && vorher <= KURZ_VORHER_MS;
  });
  const danach = staende.find((stand) => {
    const um = abgelesenMs(stand);
    const frei = um < naechstesMs - KURZ_VORHER_MS;
    return istAbgelesen(stand) && stand.datum === tag && um > ms && frei;
  });
  return (eben ?? danach)?.wert ?? null;
}

/** The runs and the hour meters of a vehicle as they were then. */
export function bestandUm(
  bestand: Laufbestand,
  staende: ReadonlyMap<string, readonly Zaehlerstand[]>,
  um: Ablesezeit,
): Laufbestand {
  const zaehler = bestand.zaehler.map((eintrag) => {
    const laeufe = laeufeVon(bestand.laeufe, eintrag.komponenteId ?? '');
    const wert = stundenUm(staende.get(eintrag.zaehler.id) ?? [], laeufe, um);
    const stand = wert === null ? null : { wert, datum: um.tag, quelle: 'schalter' };
    return { ...eintrag, stand };
  });
  return { ...bestand, laeufe: bestand.laeufe.flatMap((lauf) => bisDahin(lauf, um.ms)), zaehler };
}

/** What the last stop has written holds until the next start; who never switches has to read the meter. */
function stundenUm(
  staende: readonly Zaehlerstand[],
  laeufe: readonly Lauf[],
  um: Ablesezeit,
): number | null {
  const stopps = new Map(laeufe.map(({ id, stopp }) => [id, Date.parse(stopp ?? '')]));
  const seit = (stand: Zaehlerstand) => stopps.get(stand.laufId ?? '') ?? abgelesenMs(stand);
  const i = staende.findLastIndex((stand) => seit(stand) <= um.ms);
  const [davor, letzter] = [staende[i - 1], staende[i]];
  const geschaltet = [davor, letzter].some((stand) => stand && !istAbgelesen(stand));
  if (!letzter || !geschaltet) return standUm(staende, um);
  const lauf = laeufe.find((einer) => laeuftUm(einer, um.ms));
  const gelaufen = lauf ? um.ms - Math.max(Date.parse(lauf.start), seit(letzter)) : 0;
  return Motoren.runde(letzter.wert + gelaufen / STUNDE_MS);
}

/** A run that was under way, as if it had been stopped at that moment. */
function bisDahin(lauf: Lauf, ms: number): Lauf[] {
  if (!laeuftUm(lauf, ms)) return Date.parse(lauf.start) < ms ? [lauf] : [];
  const stopp = new Date(ms).toISOString();
  return [{ ...lauf, stopp, stunden: Motoren.laufStunden(lauf.start, stopp) }];
}

function laeuftUm({ start, stopp }: Lauf, ms: number): boolean {
  return Date.parse(start) < ms && !(Date.parse(stopp ?? '') <= ms);
}
