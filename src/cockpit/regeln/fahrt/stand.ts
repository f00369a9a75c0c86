import {
  type GpsPunkt,
  gpsPunkt,
  istSpaeter,
  LUECKE_MS,
  NACHT_MS,
  type Ortung,
  rauschenM,
  tempoKmh,
  zuSchnell,
  zuUngenau,
} from '../../../kern/regeln/ortung/gpspunkt.ts';
import { lokalesDatum, MINUTE_MS, STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungMeter } from '../../../logbuch/regeln/logbuch/index.ts';
import {
  type Einzelfahrt,
  type Stelle,
  ueberlappen,
  vereint,
  type Zeitspanne,
} from './einzelfahrt.ts';

export interface Stand {
  readonly tagDatum: string | null;
  /** None until the first movement. */
  readonly startMs: number | null;
  readonly km: number;
  readonly fahrMs: number;
  /** When the vehicle moved last. */
  readonly bewegtMs: number | null;
  readonly stellen: readonly Stelle[];
  /** The drives before this one, the earliest first. */
  readonly vorige: readonly Einzelfahrt[];
  /** Distance is measured from here. */
  readonly letzter: GpsPunkt | null;
  /** By so much the record is ahead of a clock that was set back: its own time only goes forward. */
  readonly vorausMs: number;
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
/** Of a drive so many points are kept at first by which it can be divided. */
const STELLEN = 200;

export function neu(): Stand {
  return {
    tagDatum: null,
    startMs: null,
    km: 0,
    fahrMs: 0,
    bewegtMs: null,
    stellen: [],
    vorige: [],
    letzter: null,
    vorausMs: 0,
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
  if (!zaehlen || !stand.letzter) return messenAb(gemessen, hier);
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
  return { ...stand, stellen: [], abgeschlossen: true, schlussMs: jetztMs };
}

/** What two windows or devices know of one trip. The later drive goes on. */
export function zusammen(erste: Gespeichert, zweite: Gespeichert): Stand {
  const a = { ...neu(), ...(erste ?? zweite) };
  const b = { ...neu(), ...(zweite ?? erste) };
  const fahrten = vereint([a, b].flatMap(fahrtenVon));
  const letzte = fahrten.at(-1);
  return {
    ...(istSpaeter(a.letzter, b.letzter) ? b : a),
    ...(letzte && alsStand(letzte, Math.max(a.schlussMs ?? 0, b.schlussMs ?? 0, letzte.schlussMs))),
    vorige: fahrten.slice(0, -1),
    luecken: Math.max(a.luecken, b.luecken),
    verworfen: Math.max(a.verworfen, b.verworfen),
  };
}

/** Learns which drives stand in the logbook, and nothing else. */
export function mitEintraegen(stand: Stand, eintraege: readonly Zeitspanne[]): Stand {
  const offene = fahrtenVon(stand).filter(({ geschrieben }) => !geschrieben);
  const neue = eintraege.filter((eintrag) => offene.some((fahrt) => ueberlappen(eintrag, fahrt)));
  if (neue.length === 0) return stand;
  const vorige = neue.map(({ startMs, schlussMs }) => ({
    ...{ tagDatum: null, startMs, schlussMs, km: 0, fahrMs: 0, stellen: [], geschrieben: true },
  }));
  return zusammen(stand, { ...stand, startMs: null, vorige });
}

/** The state once the figures of a drive stand in the logbook. */
export function eingetragen(stand: Stand, { startMs }: Einzelfahrt, jetztMs: number): Stand {
  if (stand.startMs === startMs) return abschliessen(stand, jetztMs);
  const vorige = stand.vorige.map((eine) =>
    eine.startMs === startMs ? { ...eine, stellen: [], geschrieben: true } : eine,
  );
  return { ...stand, vorige };
}

/** The drives that are over and stand nowhere yet, the earliest first. */
export function offeneFahrten(stand: Stand, jetztMs: number): Einzelfahrt[] {
  const beendete = standUeberNacht(stand, jetztMs) ? fahrtenVon(stand) : stand.vorige;
  return beendete.filter(({ geschrieben }) => !geschrieben);
}

/** Whoever has stood for hours until another date than that of the beginning has ended his drive. */
export function standUeberNacht(
  { bewegtMs, tagDatum }: Pick<Stand, 'bewegtMs' | 'tagDatum'>,
  jetztMs: number,
): boolean {
  return bewegtMs !== null && jetztMs - bewegtMs >= NACHT_MS && lokalesDatum(jetztMs) !== tagDatum;
}

/**
 * The day of a drive is that of its beginning. But on a passage the closing of an evening interrupts
 * nothing: what has followed it at once, and gone on beyond noon, belongs to the evening after.
 */
export function tagDerFahrt({ vorige }: Stand, fahrt: Einzelfahrt): string | null {
  const { tagDatum, startMs, schlussMs } = fahrt;
  const davor = vorige.findLast((eine) => eine.startMs < startMs);
  const gingWeiter = davor?.geschrieben && startMs - davor.schlussMs <= LUECKE_MS;
  const abends = lokalesDatum(schlussMs - 12 * STUNDE_MS);
  return tagDatum && gingWeiter && abends > tagDatum ? abends : tagDatum;
}

/** All drives that are known, the earliest first. */
export function fahrtenVon(stand: Stand): Einzelfahrt[] {
  const { tagDatum, startMs, bewegtMs, km, fahrMs, stellen, abgeschlossen } = stand;
  if (startMs === null || km === 0) return [...stand.vorige];
  const schlussMs = bewegtMs ?? startMs + fahrMs;
  return [
    ...stand.vorige,
    { tagDatum, startMs, schlussMs, km, fahrMs, stellen, geschrieben: abgeschlossen },
  ];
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
  const dauerMs = hier.zeitMs - (bezug?.zeitMs ?? 0);
  if (!bezug || dauerMs < 0 || dauerMs > LUECKE_MS) return { ...stand, bezug: hier };
  if (dauerMs < BEZUG_MS) return stand;
  const meter = abstandM(bezug, hier);
  return mit(meter < rauschenM(bezug, hier) ? 0 : tempoKmh(meter / 1000, dauerMs));
}

/** Measures from here on, as close to the clock as the record can be. */
function messenAb(stand: Stand, fix: GpsPunkt): Stand {
  const zeitMs = Math.max(fix.zeitMs, stand.letzter?.zeitMs ?? 0);
  return { ...stand, letzter: { ...fix, zeitMs }, vorausMs: zeitMs - fix.zeitMs };
}

function gezaehlt(stand: Stand, letzter: GpsPunkt, fix: GpsPunkt, welt: string): Stand {
  const hier = { ...fix, zeitMs: fix.zeitMs + stand.vorausMs };
  const dauerMs = hier.zeitMs - letzter.zeitMs;
  if (dauerMs < 0) return messenAb(stand, fix);
  if (dauerMs > LUECKE_MS) return { ...messenAb(stand, fix), luecken: stand.luecken + 1 };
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
    stellen: mitStelle(tag, letzter.zeitMs),
    letzter: hier,
  };
}

function begonnen(stand: Stand, { zeitMs }: GpsPunkt): Stand {
  const { aktuell, bezug, vorausMs } = stand;
  const vorige = fahrtenVon(stand);
  return {
    ...neu(),
    aktuell,
    bezug,
    vorausMs,
    vorige,
    startMs: zeitMs,
    tagDatum: lokalesDatum(zeitMs),
  };
}

/** Each stop, and between them minute by minute; the longer the drive the fewer, so that weeks stay small. */
function mitStelle(stand: Stand, zeitMs: number): readonly Stelle[] {
  const { startMs, bewegtMs, stellen, km, fahrMs } = stand;
  const beginnMs = startMs ?? zeitMs;
  const genugMs = Math.max(MINUTE_MS, (zeitMs - beginnMs) / STELLEN);
  const hier: Stelle = [zeitMs, km, fahrMs];
  if (bewegtMs !== null && zeitMs - bewegtMs >= genugMs) {
    return [...stellen, [bewegtMs, km, fahrMs], hier];
  }
  return zeitMs - (stellen.at(-1)?.[0] ?? beginnMs) < genugMs ? stellen : [...stellen, hier];
}

function alsStand(fahrt: Einzelfahrt, geschlossenMs: number): Partial<Stand> {
  const { tagDatum, startMs, km, fahrMs, stellen, schlussMs, geschrieben } = fahrt;
  return {
    ...{ tagDatum, startMs, km, fahrMs, stellen },
    bewegtMs: schlussMs,
    abgeschlossen: geschrieben,
    schlussMs: geschrieben ? geschlossenMs : null,
  };
}

function verworfen(stand: Stand): Stand {
  return { ...stand, verworfen: stand.verworfen + 1 };
}

function abstandM(a: GpsPunkt, b: GpsPunkt): number {
  return entfernungMeter(a.breite, a.laenge, b.breite, b.laenge);
}
