import {
  type GpsPunkt,
  gpsPunkt,
  istSpaeter,
  LUECKE_MS,
  type Ortung,
  rauschenM,
  tempoKmh,
  zuSchnell,
  zuUngenau,
} from '../../../kern/regeln/ortung/gpspunkt.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';

/** A day that nobody has closed: its figures are kept until they stand in the logbook. */
export type Fahrttag = Pick<Stand, 'tagDatum' | 'startMs' | 'schlussMs' | 'km' | 'fahrMs'> & {
  readonly geschrieben: boolean;
};

export interface Stand {
  readonly tagDatum: string | null;
  /** None until the first movement. */
  readonly startMs: number | null;
  readonly km: number;
  readonly fahrMs: number;
  /** When the vehicle moved last. */
  readonly bewegtMs: number | null;
  /** The days before, the earliest first. */
  readonly vorige: readonly Fahrttag[];
  /** Distance is measured from here. */
  readonly letzter: GpsPunkt | null;
  /** The current speed is measured from here, where the receiver tells none. */
  readonly bezug: GpsPunkt | null;
  readonly aktuell: { readonly kmh: number; readonly zeitMs: number } | null;
  readonly schlussMs: number | null;
  readonly abgeschlossen: boolean;
  readonly luecken: number;
  readonly verworfen: number;
}

/** The figures at one moment; those that cannot be given yet are null. */
export interface Werte extends Pick<Stand, 'km' | 'fahrMs' | 'abgeschlossen' | 'tagDatum'> {
  readonly aktuellKmh: number | null;
  readonly fahrendKmh: number | null;
  readonly tagKmh: number | null;
  readonly gesamtMs: number;
  readonly gestartet: boolean;
}

type Gespeichert = Partial<Stand> | null | undefined;

/** A speed from two points needs this span between them. */
export const BEZUG_MS = 10_000;
/** A current speed holds this long. */
export const FRISCH_MS = 20_000;
/** A shorter time gives no average. */
export const MIN_MS = 60_000;
/** Anything slower is the scatter of a receiver that stands. */
export const MIN_FAHR_KMH = 2;
/** Whoever has stood so long until another date has stood overnight. */
const NACHT_MS = 4 * 3_600_000;

export function neu(): Stand {
  return {
    tagDatum: null,
    startMs: null,
    km: 0,
    fahrMs: 0,
    bewegtMs: null,
    vorige: [],
    letzter: null,
    bezug: null,
    aktuell: null,
    schlussMs: null,
    abgeschlossen: false,
    luecken: 0,
    verworfen: 0,
  };
}

/** While `zaehlen` is false the vehicle is not under way: only position and current speed follow. */
export function punkt(alt: Gespeichert, fix: Ortung, welt: string, zaehlen = true): Stand {
  const stand = { ...neu(), ...alt };
  const hier = gpsPunkt(fix);
  if (!hier) return stand;
  if (zuUngenau(hier)) return verworfen(stand);
  const gemessen = mitTempo(stand, hier, fix.geschwindigkeit);
  if (!zaehlen || !stand.letzter) return { ...gemessen, letzter: hier };
  return gezaehlt(gemessen, stand.letzter, hier, welt);
}

export function werte(fahrt: Gespeichert, jetztMs: number): Werte {
  const { km, fahrMs, startMs, schlussMs, aktuell, abgeschlossen, tagDatum } = {
    ...neu(),
    ...fahrt,
  };
  const endeMs = abgeschlossen ? (schlussMs ?? jetztMs) : jetztMs;
  const gesamtMs = startMs === null ? 0 : Math.max(0, endeMs - startMs);
  const schnitt = (dauerMs: number) => (dauerMs < MIN_MS ? null : tempoKmh(km, dauerMs));
  return {
    aktuellKmh: aktuell && jetztMs - aktuell.zeitMs <= FRISCH_MS ? aktuell.kmh : null,
    fahrendKmh: schnitt(fahrMs),
    tagKmh: schnitt(gesamtMs),
    km,
    fahrMs,
    gesamtMs,
    gestartet: startMs !== null,
    abgeschlossen,
    tagDatum,
  };
}

export function abschliessen(fahrt: Gespeichert, jetztMs: number): Stand {
  const stand = { ...neu(), ...fahrt };
  if (stand.startMs === null || stand.abgeschlossen) return stand;
  return { ...stand, abgeschlossen: true, schlussMs: jetztMs };
}

/** Two versions of one run went the same way: the larger value counts, never the sum. */
export function zusammen(erste: Gespeichert, zweite: Gespeichert): Stand {
  const a = { ...neu(), ...(erste ?? zweite) };
  const b = { ...neu(), ...(zweite ?? erste) };
  const vorige = tageZusammen(a.vorige, b.vorige);
  if (a.tagDatum !== b.tagDatum) {
    const [frueher, spaeter] = (b.startMs ?? -1) > (a.startMs ?? -1) ? [a, b] : [b, a];
    return { ...spaeter, vorige: tageZusammen(vorige, offenerTag(frueher)) };
  }
  if (folgtAuf(a, b)) return { ...b, vorige };
  if (folgtAuf(b, a)) return { ...a, vorige };
  return {
    ...(istSpaeter(a.letzter, b.letzter) ? b : a),
    vorige,
    bewegtMs: vonBeiden(Math.max, a.bewegtMs, b.bewegtMs),
    startMs: vonBeiden(Math.min, a.startMs, b.startMs),
    schlussMs: vonBeiden(Math.max, a.schlussMs, b.schlussMs),
    km: Math.max(a.km, b.km),
    fahrMs: Math.max(a.fahrMs, b.fahrMs),
    luecken: Math.max(a.luecken, b.luecken),
    verworfen: Math.max(a.verworfen, b.verworfen),
    abgeschlossen: a.abgeschlossen || b.abgeschlossen,
  };
}

function mitTempo(stand: Stand, hier: GpsPunkt, meterJeSekunde: Ortung['geschwindigkeit']): Stand {
  const mit = (kmh: number): Stand => ({
    ...stand,
    bezug: hier,
    aktuell: { kmh: kmh < 1 ? 0 : kmh, zeitMs: hier.zeitMs },
  });
  const gemessen = meterJeSekunde ?? -1;
  if (Number.isFinite(gemessen) && gemessen >= 0) return mit(gemessen * 3.6);
  const { bezug } = stand;
  if (!bezug || hier.zeitMs - bezug.zeitMs > LUECKE_MS) return { ...stand, bezug: hier };
  const dauerMs = hier.zeitMs - bezug.zeitMs;
  if (dauerMs < BEZUG_MS) return stand;
  const meter = abstandM(bezug, hier);
  return mit(meter < rauschenM(bezug, hier) ? 0 : tempoKmh(meter / 1000, dauerMs));
}

function gezaehlt(stand: Stand, letzter: GpsPunkt, hier: GpsPunkt, welt: string): Stand {
  const dauerMs = hier.zeitMs - letzter.zeitMs;
  if (dauerMs > LUECKE_MS) return { ...stand, letzter: hier, luecken: stand.luecken + 1 };
  const meter = abstandM(letzter, hier);
  // The last point stays, so that small steps add up until they pass the noise.
  if (meter < rauschenM(letzter, hier)) return stand;
  const kmh = tempoKmh(meter / 1000, dauerMs);
  if (zuSchnell(kmh, welt)) return verworfen(stand);
  if (kmh < MIN_FAHR_KMH) return { ...stand, letzter: hier };
  const neuerTag = stand.startMs === null || standUeberNacht(stand, letzter.zeitMs);
  const tag = stand.abgeschlossen || neuerTag ? begonnen(stand, letzter) : stand;
  return {
    ...tag,
    km: tag.km + meter / 1000,
    fahrMs: tag.fahrMs + dauerMs,
    bewegtMs: hier.zeitMs,
    letzter: hier,
  };
}

function begonnen(stand: Stand, { zeitMs }: GpsPunkt): Stand {
  const { aktuell, bezug } = stand;
  const vorige = tageZusammen(stand.vorige, offenerTag(stand));
  return { ...neu(), aktuell, bezug, vorige, startMs: zeitMs, tagDatum: lokalesDatum(zeitMs) };
}

/** A passage over midnight goes on as one day. */
export function standUeberNacht({ bewegtMs }: Stand, jetztMs: number): boolean {
  if (bewegtMs === null || jetztMs - bewegtMs < NACHT_MS) return false;
  return lokalesDatum(bewegtMs) !== lokalesDatum(jetztMs);
}

/** Whether a day is over whose figures stand nowhere yet. */
export function hatOffeneTage(stand: Stand, jetztMs: number): boolean {
  const { vorige, abgeschlossen } = stand;
  const letzter = !abgeschlossen && standUeberNacht(stand, jetztMs);
  return letzter || vorige.some(({ geschrieben }) => !geschrieben);
}

function offenerTag({ abgeschlossen, bewegtMs, ...stand }: Stand): Fahrttag[] {
  const { tagDatum, startMs, km, fahrMs } = stand;
  if (abgeschlossen || startMs === null || km === 0) return [];
  return [{ tagDatum, startMs, schlussMs: bewegtMs, km, fahrMs, geschrieben: false }];
}

/** Two devices went the same way, and what one of them has written is written. */
function tageZusammen(a: readonly Fahrttag[], b: readonly Fahrttag[]): Fahrttag[] {
  const tage = new Map(a.map((tag) => [tag.tagDatum, tag]));
  for (const tag of b) {
    const hier = tage.get(tag.tagDatum);
    const geschrieben = tag.geschrieben || Boolean(hier?.geschrieben);
    tage.set(tag.tagDatum, { ...(hier && hier.km > tag.km ? hier : tag), geschrieben });
  }
  return [...tage.values()].sort((x, y) => (x.startMs ?? 0) - (y.startMs ?? 0));
}

/** Driving on after the day closing is a run of its own, though it has the same date. */
function folgtAuf({ abgeschlossen, letzter }: Stand, { startMs }: Stand): boolean {
  return abgeschlossen && !!letzter && startMs !== null && startMs >= letzter.zeitMs;
}

function verworfen(stand: Stand): Stand {
  return { ...stand, verworfen: stand.verworfen + 1 };
}

function vonBeiden(wahl: typeof Math.min, a: number | null, b: number | null): number | null {
  return a === null || b === null ? (a ?? b) : wahl(a, b);
}

function abstandM(a: GpsPunkt, b: GpsPunkt): number {
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge);
}
