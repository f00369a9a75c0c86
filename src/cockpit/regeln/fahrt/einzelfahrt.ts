/** The drives of a trip, and how what several windows and devices know of them becomes one list. */
import { LUECKE_MS, NACHT_MS } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { lokalesDatum, MINUTE_MS } from '../../../kern/regeln/zeit.ts';

/** One drive, known by its beginning. It belongs to the day on which it began. */
export interface Einzelfahrt {
  readonly tagDatum: string | null;
  readonly startMs: number;
  /** When the vehicle moved last. */
  readonly schlussMs: number;
  readonly km: number;
  readonly fahrMs: number;
  /** The earliest first, without the beginning. By them a drive can still be divided later. */
  readonly stellen: readonly Stelle[];
  /** Its figures stand in the logbook. */
  readonly geschrieben: boolean;
}

/** An instant at which the vehicle moved on, or stopped for a while, and how far it had come by then. */
export type Stelle = readonly [zeitMs: number, km: number, fahrMs: number];

export type Zeitspanne = Pick<Einzelfahrt, 'startMs' | 'schlussMs'>;

/** A vehicle that has arrived may still seem to move as far as this. */
const STILLSTAND_KM = 0.1;

/** Devices notice a beginning seconds apart, so drives that overlap are one. */
export function ueberlappen(a: Zeitspanne, b: Zeitspanne): boolean {
  return a.startMs === b.startMs || (a.startMs < b.schlussMs && b.startMs < a.schlussMs);
}

/**
 * Each distance once, the earliest first. A drive that stands in the logbook has ended for all who
 * record: what they have seen before or after it is a drive of its own.
 */
export function vereint(fahrten: readonly Einzelfahrt[]): Einzelfahrt[] {
  const liste: Einzelfahrt[] = [];
  const warten = fahrten.toSorted((a, b) => Number(b.geschrieben) - Number(a.geschrieben));
  for (let fahrt = warten.shift(); fahrt; fahrt = warten.shift()) {
    const neue = fahrt;
    const stelle = liste.findIndex((eine) => ueberlappen(eine, neue));
    const [eine] = stelle < 0 ? [] : liste.splice(stelle, 1);
    if (!eine) liste.push(neue);
    else if (!eine.geschrieben) warten.unshift(verbunden(eine, neue));
    else if (neue.geschrieben) liste.push(umfassend(eine, neue));
    else {
      const [eingetragen, ...uebrige] = geteilt(neue, eine);
      liste.push(eingetragen);
      warten.unshift(...uebrige);
    }
  }
  return ohneFugen(liste.sort((a, b) => a.startMs - b.startMs));
}

/** Only a closing or a night ends a drive, and not that another window has recorded the next stretch. */
function ohneFugen(fahrten: readonly Einzelfahrt[]): Einzelfahrt[] {
  const ganze: Einzelfahrt[] = [];
  for (const fahrt of fahrten) {
    const davor = ganze.at(-1);
    const offen = davor && !davor.geschrieben && !fahrt.geschrieben;
    const nacht = davor && fahrt.startMs - davor.schlussMs >= NACHT_MS;
    if (offen && !(nacht && fahrt.tagDatum !== davor.tagDatum)) {
      ganze.splice(-1, 1, aneinander(davor, fahrt));
    } else ganze.push(fahrt);
  }
  return ganze;
}

/** Two records of one drive: to the longer one comes what only the other has seen. */
function verbunden(a: Einzelfahrt, b: Einzelfahrt): Einzelfahrt {
  const [lange, kurze] = b.km > a.km ? [b, a] : [a, b];
  const dazu = [
    ...bis(kurze, lange.startMs),
    ...luecken(lange)
      .flatMap(({ startMs, schlussMs }) => ab(kurze, startMs).flatMap((f) => bis(f, schlussMs)))
      .filter(({ km }) => km >= STILLSTAND_KM),
    ...ab(kurze, lange.schlussMs),
  ];
  return dazu.reduce(
    (ganze, teil) =>
      [...bis(ganze, teil.startMs), teil, ...ab(ganze, teil.startMs)].reduce(aneinander),
    lange,
  );
}

/** While it lay still for so long, another window may have recorded in its place. */
function luecken({ stellen }: Einzelfahrt): Zeitspanne[] {
  return stellen.flatMap(([startMs, , fahrMs], i) => {
    const [schlussMs = 0, , danach] = stellen[i + 1] ?? [];
    return danach === fahrMs && schlussMs - startMs >= LUECKE_MS ? [{ startMs, schlussMs }] : [];
  });
}

function aneinander(davor: Einzelfahrt, danach: Einzelfahrt): Einzelfahrt {
  const { km, fahrMs } = davor;
  return {
    ...davor,
    schlussMs: danach.schlussMs,
    km: km + danach.km,
    fahrMs: fahrMs + danach.fahrMs,
    stellen: [
      ...davor.stellen,
      [davor.schlussMs, km, fahrMs],
      [danach.startMs, km, fahrMs],
      ...danach.stellen.map((eine) => weiter(eine, km, fahrMs)),
    ],
  };
}

/** The drive of an entry, and what of the record lies outside of it, but for what is only scatter. */
function geteilt(fahrt: Einzelfahrt, eintrag: Einzelfahrt): [Einzelfahrt, ...Einzelfahrt[]] {
  const davor = bis(fahrt, eintrag.startMs).filter(({ fahrMs }) => fahrMs >= MINUTE_MS);
  const danach = ab(fahrt, eintrag.schlussMs)
    .flatMap(ohneAuslauf)
    .filter(({ km }) => km >= STILLSTAND_KM)
    // An entry from a file may have no length.
    .filter((teil) => !ueberlappen(teil, eintrag));
  const innen = [fahrt]
    .flatMap((eine) => (danach.length > 0 ? bis(eine, eintrag.schlussMs) : eine))
    .flatMap((eine) => (davor.length > 0 ? ab(eine, eintrag.startMs) : eine));
  return [innen.reduce(umfassend, eintrag), ...davor, ...danach];
}

/** Who came to rest just after the closing sets off again only after that rest. */
function ohneAuslauf(fahrt: Einzelfahrt): Einzelfahrt[] {
  const [rast] = luecken(fahrt);
  const auslauf = rast && bis(fahrt, rast.startMs).every(({ km }) => km < STILLSTAND_KM);
  return auslauf ? ab(fahrt, rast.startMs) : [fahrt];
}

function umfassend(eintrag: Einzelfahrt, fahrt: Einzelfahrt): Einzelfahrt {
  return {
    ...eintrag,
    tagDatum: eintrag.tagDatum ?? fahrt.tagDatum,
    startMs: Math.min(eintrag.startMs, fahrt.startMs),
    schlussMs: Math.max(eintrag.schlussMs, fahrt.schlussMs),
    km: Math.max(eintrag.km, fahrt.km),
    fahrMs: Math.max(eintrag.fahrMs, fahrt.fahrMs),
  };
}

/** Its part before an instant, if it has one. */
function bis(fahrt: Einzelfahrt, ms: number): Einzelfahrt[] {
  if (ms <= fahrt.startMs) return [];
  if (ms >= fahrt.schlussMs) return [fahrt];
  const { schlussMs, km, fahrMs } = standUm(fahrt, ms);
  return [{ ...fahrt, schlussMs, km, fahrMs, stellen: fahrt.stellen.filter(([um]) => um < ms) }];
}

/** Its part after an instant, if it has one. It begins when the vehicle moved on. */
function ab(fahrt: Einzelfahrt, ms: number): Einzelfahrt[] {
  if (ms >= fahrt.schlussMs) return [];
  if (ms <= fahrt.startMs) return [fahrt];
  const { startMs, km, fahrMs } = standUm(fahrt, ms);
  return [
    {
      ...fahrt,
      tagDatum: lokalesDatum(startMs),
      startMs,
      km: fahrt.km - km,
      fahrMs: fahrt.fahrMs - fahrMs,
      stellen: fahrt.stellen
        .filter(([um]) => um > startMs)
        .map((eine) => weiter(eine, -km, -fahrMs)),
    },
  ];
}

/** How far a drive had come by an instant, when it had moved last then, and when it moved on. */
function standUm({ stellen, ...fahrt }: Einzelfahrt, ms: number) {
  const [vonMs, vonKm, vonFahrMs] = stellen.findLast(([um]) => um <= ms) ?? [fahrt.startMs, 0, 0];
  const [bisMs, bisKm, bisFahrMs] = stellen.find(([um]) => um > ms) ?? [
    fahrt.schlussMs,
    fahrt.km,
    fahrt.fahrMs,
  ];
  const dauerMs = bisFahrMs - vonFahrMs;
  const stand = ms - vonMs >= dauerMs;
  const gefahrenMs = stand ? dauerMs : ms - vonMs;
  return {
    schlussMs: vonMs + gefahrenMs,
    startMs: stand ? bisMs : ms,
    km: stand ? bisKm : vonKm + ((bisKm - vonKm) * gefahrenMs) / dauerMs,
    fahrMs: vonFahrMs + gefahrenMs,
  };
}

function weiter([um, km, fahrMs]: Stelle, mehrKm: number, mehrMs: number): Stelle {
  return [um, km + mehrKm, fahrMs + mehrMs];
}
