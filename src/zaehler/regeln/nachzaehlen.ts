/**
 * What a counter shows once several devices have counted for it: what was read off last, and the time for
 * which the engine has run since, or the way driven. A run is known by its identifier, and over at its first
 * stop or where a correction says so. Time that several runs cover counts once.
 */

import { nachNr } from '../../kern/regeln/verlauf.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../kern/regeln/zeit.ts';
import { abgelesenMs, istAbgelesen, istGezaehlt } from './schaetzung.ts';
import { type Zaehlerstand, zaehltMit } from './staende.ts';

/** When an engine ran. */
interface Laufzeit {
  readonly vonMs: number;
  readonly bisMs: number;
  readonly korrigiert?: boolean;
  /** An older version of the application tells only for how long, and when it wrote that. */
  readonly stunden?: number;
}

/**
 * `staende` are all of one counter. From the number `ab` on devices may have counted without hearing of
 * each other; what is before it stands, and so does what the owner of a borrowed vehicle has. A reading
 * that comes last, and late, is followed by a further one with what had run since it was taken.
 */
export function nachgezaehlt(staende: readonly Zaehlerstand[], ab: number): Zaehlerstand[] {
  const alle: Zaehlerstand[] = [];
  const laeufe = new Map<string, Laufzeit>();
  let gilt: Zaehlerstand | undefined;
  let gelesenMs = 0;
  let ebenGelesen = false;
  const gelaufen = () => stundenSeit(gelesenMs, [...laeufe.values()]);
  for (const stand of staende.filter(zaehltMit).sort(nachNr)) {
    const bisher = gilt?.wert ?? 0;
    if (istAbgelesen(stand)) {
      alle.push(stand);
      const ms = abgelesenMs(stand) || 0;
      // One that comes late may have been taken before the last.
      if (ms < gelesenMs && stand.wert < bisher) continue;
      gelesenMs = Math.max(gelesenMs, ms);
      ebenGelesen = true;
      gilt = stand;
      continue;
    }
    const { laufId, wieder, plus = stand.wert - bisher } = stand;
    const fest = stand.nr < ab || stand.vomBesitzer || stand.plus === undefined;
    const vorher = fest || ebenGelesen ? 0 : gelaufen();
    const merken = (id: string, von: Zaehlerstand) =>
      laeufe.set(id, laufzeit(laeufe.get(id), von, plus));
    // Who has taken two runs for one has corrected the later.
    if (laufId) merken(laufId, wieder ? { ...stand, quelle: 'schalter' } : stand);
    if (wieder) merken(wieder.id, { ...stand, start: wieder.start });
    // The counter of a heater has thousands of runs, and only the last readings are counted anew.
    const neu = () => {
      if (laufId || istSeither(stand)) return gelaufen() - vorher;
      return istGefahrenBis(stand, gelesenMs) ? 0 : plus;
    };
    const wert = fest ? stand.wert : runden(bisher + neu(), 2);
    ebenGelesen = false;
    gilt = wert === stand.wert ? stand : { ...stand, wert };
    alle.push(gilt);
  }
  const letzter = alle.at(-1);
  const offen = letzter && letzter.nr >= ab && istAbgelesen(letzter) && !letzter.vomBesitzer;
  const wert = runden((gilt?.wert ?? 0) + (ebenGelesen ? gelaufen() : 0), 2);
  if (!offen || !gilt || wert <= letzter.wert) return alle;
  const { datum, quelle = 'hand' } = alle.findLast(istGezaehlt) ?? gilt;
  const plus = runden(wert - letzter.wert, 2);
  const herkunft = istGezaehlt({ quelle })
    ? { datum, quelle: 'schalter', plus }
    : { datum, quelle, gelesenUm: new Date(gelesenMs).toISOString() };
  return [...alle, danach(letzter, wert, herkunft)];
}

/**
 * Whether a reading has all that ran since the one before, in place of one run. Of what a borrower's
 * device has sent only that says so: an older one names no run at all.
 */
export function istSeither(stand: Zaehlerstand): boolean {
  return stand.seither || (istGezaehlt(stand) && !stand.laufId && !stand.gast);
}

/**
 * Whether the counter showed these kilometres already when it was read. Of a way that went on after that
 * only the borrower knows how much was new to it: here it counts as a whole, until the next reading.
 */
function istGefahrenBis({ zuletztGefahren }: Zaehlerstand, gelesenMs: number): boolean {
  return zuletztGefahren !== undefined && Date.parse(zuletztGefahren) <= gelesenMs;
}

/** What is known of a run once a further reading has told of it. */
function laufzeit(
  bisher: Laufzeit | undefined,
  { start, stopp, erstelltAm, quelle }: Zaehlerstand,
  plus: number,
): Laufzeit {
  const korrigiert = quelle === 'korrektur';
  const bisMs = Date.parse(stopp ?? erstelltAm);
  if (!bisher) {
    if (start) return { vonMs: Date.parse(start), bisMs, korrigiert };
    if (!stopp || korrigiert) return { vonMs: bisMs, bisMs, stunden: plus };
    return { vonMs: bisMs - plus * STUNDE_MS, bisMs };
  }
  if (korrigiert) {
    const { stunden } = bisher;
    return stunden === undefined
      ? { ...bisher, bisMs, korrigiert }
      : { ...bisher, stunden: stunden + plus };
  }
  return bisher.korrigiert || bisher.bisMs <= bisMs ? bisher : { ...bisher, bisMs };
}

function stundenSeit(seitMs: number, laeufe: readonly Laufzeit[]): number {
  let offenMs = seitMs;
  let ms = 0;
  for (const { vonMs, bisMs, stunden } of laeufe.toSorted((a, b) => a.vonMs - b.vonMs)) {
    if (stunden !== undefined) {
      ms += bisMs > seitMs ? stunden * STUNDE_MS : 0;
    } else {
      ms += Math.max(0, bisMs - Math.max(vonMs, offenMs));
      offenMs = Math.max(offenMs, bisMs);
    }
  }
  return ms / STUNDE_MS;
}

/** All devices write the same. */
function danach(
  { id, zaehlerId, nr, erstelltAm }: Zaehlerstand,
  wert: number,
  herkunft: Pick<Zaehlerstand, 'datum'> & Partial<Zaehlerstand>,
): Zaehlerstand {
  const neu = { id: `${id}-seither`, zaehlerId, nr: nr + 1, wert, notiz: null, erstelltAm };
  return { ...neu, ...herkunft };
}
