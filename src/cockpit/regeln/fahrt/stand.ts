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

/** One drive, known by its beginning. It belongs to the day on which it began. */
export interface Einzelfahrt extends Pick<Stand, 'tagDatum' | 'km' | 'fahrMs'> {
  readonly startMs: number;
  /** When the vehicle moved last. */
  readonly schlussMs: number;
  /** Its figures stand in the logbook. */
  readonly geschrieben: boolean;
}

export interface Stand {
  readonly tagDatum: string | null;
  /** None until the first movement. */
  readonly startMs: number | null;
  readonly km: number;
  readonly fahrMs: number;
  /** When the vehicle moved last. */
  readonly bewegtMs: number | null;
  /** The drives before this one, the earliest first. */
  readonly vorige: readonly Einzelfahrt[];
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
export type Zeitspanne = Pick<Einzelfahrt, 'startMs' | 'schlussMs'>;

/** A speed from two points needs this span between them. */
export const BEZUG_MS = 10_000;
/** A current speed holds this long. */
export const FRISCH_MS = 20_000;
/** A shorter time gives no average. */
export const MIN_MS = 60_000;
/** Anything slower is the scatter of a receiver that stands. */
export const MIN_FAHR_KMH = 2;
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

/** Of two versions of one drive the larger value counts, never the sum. Of two drives the later goes on. */
export function zusammen(erste: Gespeichert, zweite: Gespeichert): Stand {
  const a = { ...neu(), ...(erste ?? zweite) };
  const b = { ...neu(), ...(zweite ?? erste) };
  const [frueher, spaeter] = (b.startMs ?? -1) > (a.startMs ?? -1) ? [a, b] : [b, a];
  const vorige = fahrtenVereint([...a.vorige, ...b.vorige]);
  if (!istEineFahrt(a, b)) {
    return { ...spaeter, vorige: fahrtenVereint([...vorige, ...alsEinzelfahrt(frueher)]) };
  }
  return {
    ...(istSpaeter(a.letzter, b.letzter) ? b : a),
    vorige,
    tagDatum: frueher.startMs === null ? spaeter.tagDatum : frueher.tagDatum,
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

/** The state once the figures of a drive stand in the logbook. */
export function eingetragen(stand: Stand, { startMs }: Einzelfahrt, jetztMs: number): Stand {
  if (stand.startMs === startMs) return abschliessen(stand, jetztMs);
  const vorige = stand.vorige.map((eine) =>
    eine.startMs === startMs ? { ...eine, geschrieben: true } : eine,
  );
  return { ...stand, vorige };
}

/** The drives that are over and stand nowhere yet, the earliest first. */
export function offeneFahrten(stand: Stand, jetztMs: number): Einzelfahrt[] {
  const jetzige = standUeberNacht(stand, jetztMs) ? alsEinzelfahrt(stand) : [];
  return [...stand.vorige, ...jetzige].filter(({ geschrieben }) => !geschrieben);
}

/** Devices notice a beginning seconds apart, so drives that overlap are one. */
export function ueberlappen(a: Zeitspanne, b: Zeitspanne): boolean {
  return a.startMs === b.startMs || (a.startMs < b.schlussMs && b.startMs < a.schlussMs);
}

/** Whoever has stood for hours until another date than that of the beginning has ended his drive. */
export function standUeberNacht({ bewegtMs, tagDatum }: Stand, jetztMs: number): boolean {
  return bewegtMs !== null && jetztMs - bewegtMs >= NACHT_MS && lokalesDatum(jetztMs) !== tagDatum;
}

export function alsEinzelfahrt(stand: Stand): Einzelfahrt[] {
  const { tagDatum, startMs, km, fahrMs, abgeschlossen } = stand;
  if (startMs === null || km === 0) return [];
  return [{ tagDatum, startMs, schlussMs: endeMs(stand), km, fahrMs, geschrieben: abgeschlossen }];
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
  const vorige = fahrtenVereint([...stand.vorige, ...alsEinzelfahrt(stand)]);
  return { ...neu(), aktuell, bezug, vorige, startMs: zeitMs, tagDatum: lokalesDatum(zeitMs) };
}

function istEineFahrt(a: Stand, b: Stand): boolean {
  if (a.startMs === null || b.startMs === null) return a.startMs === b.startMs;
  const spanne = (startMs: number, stand: Stand) => ({ startMs, schlussMs: endeMs(stand) });
  return ueberlappen(spanne(a.startMs, a), spanne(b.startMs, b));
}

function endeMs({ bewegtMs, startMs, fahrMs }: Stand): number {
  return bewegtMs ?? (startMs ?? 0) + fahrMs;
}

function fahrtenVereint(fahrten: readonly Einzelfahrt[]): Einzelfahrt[] {
  const vereint: Einzelfahrt[] = [];
  for (const fahrt of fahrten.toSorted((a, b) => a.startMs - b.startMs)) {
    const vorige = vereint.at(-1);
    if (!vorige || !ueberlappen(vorige, fahrt)) vereint.push(fahrt);
    else
      vereint.splice(-1, 1, {
        ...vorige,
        schlussMs: Math.max(vorige.schlussMs, fahrt.schlussMs),
        km: Math.max(vorige.km, fahrt.km),
        fahrMs: Math.max(vorige.fahrMs, fahrt.fahrMs),
        geschrieben: vorige.geschrieben || fahrt.geschrieben,
      });
  }
  return vereint;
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
