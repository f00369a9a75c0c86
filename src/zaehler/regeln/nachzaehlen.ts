import { nachNr } from '../../kern/regeln/verlauf.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import { abgelesenMs, istAbgelesen } from './schaetzung.ts';
import { type Zaehlerstand, zaehltMit } from './staende.ts';

/** When an engine ran, in milliseconds. */
type Laufzeit = readonly [von: number, bis: number];

/**
 * Devices that had not heard of each other have each gone on from the same reading, and the later value
 * would lose what the other one has counted. So each estimate from the number `ab` on is added to the
 * reading before it. What somebody has read off stands, and so does what the owner of a borrowed vehicle
 * has. `staende` are all of one counter.
 */
export function nachgezaehlt(staende: readonly Zaehlerstand[], ab: number): Zaehlerstand[] {
  const gezaehlte: Laufzeit[] = [];
  let wert = 0;
  return staende
    .filter(zaehltMit)
    .sort(nachNr)
    .map((stand) => {
      const fest = stand.nr < ab || istAbgelesen(stand) || stand.vomBesitzer;
      // The counter showed all that had run by then, also what another device was still counting. One that
      // came with a file may lack its day.
      if (istAbgelesen(stand)) gezaehlte.unshift([0, abgelesenMs(stand) || 0]);
      const plus = stand.nr < ab ? undefined : dazu(stand, gezaehlte);
      wert = fest || plus === undefined ? stand.wert : runden(wert + plus, 2);
      return wert === stand.wert ? stand : { ...stand, wert };
    });
}

/** An engine runs once, though it was switched on both devices. */
function dazu({ plus, stopp }: Zaehlerstand, gezaehlte: Laufzeit[]): number | undefined {
  if (plus === undefined || plus <= 0 || !stopp) return plus;
  const bis = Date.parse(stopp);
  let offen = bis - plus * STUNDE_MS;
  let neu = 0;
  for (const [von, ende] of gezaehlte) {
    neu += Math.max(0, Math.min(von, bis) - offen);
    offen = Math.max(offen, ende);
  }
  neu += Math.max(0, bis - offen);
  gezaehlte.push([bis - plus * STUNDE_MS, bis]);
  gezaehlte.sort(([a], [b]) => a - b);
  return neu / STUNDE_MS;
}
