/** The distance by GPS since it was last taken over into the vehicle's counter. */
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
import { runden } from '../../../kern/regeln/zahl.ts';
import { MINUTE_MS } from '../../../kern/regeln/zeit.ts';
import { entfernungKm } from './entfernung.ts';

/** Kilometres by the minute since 1970. They let two versions merge without counting twice. */
export type Minuten = Readonly<Record<string, number>>;

export interface Spur {
  readonly km: number;
  readonly letzter: GpsPunkt | null;
  readonly punkte: number;
  readonly verworfen: number;
  readonly luecken: number;
  readonly mi: Minuten;
  /** The instant of the last take-over, before which nothing counts; 0 without one. */
  readonly ab: number;
}

/** Tracks of older versions lack some fields. */
type Gespeichert = Partial<Spur> | null | undefined;

/** A shorter track is none. */
export const SPUR_MIN_KM = 0.05;

export function spurNeu(): Spur {
  return { km: 0, letzter: null, punkte: 0, verworfen: 0, luecken: 0, mi: {}, ab: 0 };
}

/** While `zaehlen` is false the vehicle is not under way, and the track only follows its position. */
export function spurPunkt(alt: Gespeichert, fix: Ortung, welt: string, zaehlen = true): Spur {
  const spur = { ...spurNeu(), ...alt };
  const punkt = gpsPunkt(fix);
  if (!punkt) return spur;
  const verworfen = { ...spur, verworfen: spur.verworfen + 1 };
  if (zuUngenau(punkt)) return verworfen;

  const { letzter } = spur;
  const gefolgt = { ...spur, letzter: punkt };
  if (!zaehlen) return gefolgt;
  if (!letzter) return { ...gefolgt, punkte: 1 };
  if (punkt.zeitMs < spur.ab) return gefolgt;
  const dauerMs = punkt.zeitMs - letzter.zeitMs;
  if (dauerMs > LUECKE_MS) return { ...gefolgt, luecken: spur.luecken + 1 };

  const km = entfernungKm(letzter.breite, letzter.laenge, punkt.breite, punkt.laenge);
  if (km * 1000 < rauschenM(letzter, punkt)) return spur;
  if (zuSchnell(tempoKmh(km, dauerMs), welt)) return verworfen;
  const mi = minuteZu(spur.mi, punkt.zeitMs, km, Math.max(letzter.zeitMs, spur.ab));
  return { ...gefolgt, km: spur.km + km, punkte: spur.punkte + 1, mi };
}

/** Two versions went the same way, so each minute counts once, with its larger value. */
export function spurZusammen(erste: Gespeichert, zweite: Gespeichert): Spur {
  const a = { ...spurNeu(), ...erste };
  const b = { ...spurNeu(), ...zweite };
  const ab = Math.max(a.ab, b.ab);
  const mi: Record<string, number> = {};
  for (const version of [a.mi, b.mi]) {
    for (const minute in version) {
      if (Number(minute) * MINUTE_MS < ab) continue;
      mi[minute] = Math.max(mi[minute] ?? 0, version[minute] ?? 0);
    }
  }
  const ohneMinuten = [a, b].map((spur) => (spur.ab < ab ? 0 : spur.km - miSumme(spur.mi)));
  return {
    km: runden(miSumme(mi) + Math.max(0, ...ohneMinuten), 3),
    letzter: istSpaeter(a.letzter, b.letzter) ? b.letzter : a.letzter,
    punkte: Math.max(a.punkte, b.punkte),
    verworfen: Math.max(a.verworfen, b.verworfen),
    luecken: Math.max(a.luecken, b.luecken),
    mi,
    ab,
  };
}

/** The track after a take-over. It counts again from the next full minute, which no version holds yet. */
export function spurGeleert({ letzter }: Spur, jetztMs: number): Spur {
  return { ...spurNeu(), letzter, ab: (minuteVon(jetztMs) + 1) * MINUTE_MS };
}

/** How much of the track was driven since the minute of an instant. */
export function spurKmAb({ km, mi }: Pick<Spur, 'km' | 'mi'>, abMs: number): number {
  const davor = Object.entries(mi).filter(([minute]) => Number(minute) < minuteVon(abMs));
  return Math.max(0, km - miSumme(Object.fromEntries(davor)));
}

/** The minute in which it was last driven; what comes after is too short to be a track. */
export function zuletztGefahrenMs(mi: Minuten): number | null {
  let seither = 0;
  const letzte = Object.entries(mi)
    .sort(([a], [b]) => Number(b) - Number(a))
    .find(([, km]) => {
      seither += km;
      return seither >= SPUR_MIN_KM;
    });
  return letzte ? Number(letzte[0]) * MINUTE_MS : null;
}

/**
 * Ten minutes together tell when it was driven, and not how fast. They have the name of the last one driven:
 * whoever has read the counter in the midst of them would otherwise lose those that came after.
 */
export function zehnMinuten(mi: Minuten): Minuten {
  const zehner = new Map<number, [letzte: number, km: number]>();
  for (const [name, km] of Object.entries(mi)) {
    const minute = Number(name);
    const zehn = Math.floor(minute / 10);
    const [letzte = 0, bisher = 0] = zehner.get(zehn) ?? [];
    zehner.set(zehn, [Math.max(letzte, minute), runden(bisher + km, 4)]);
  }
  return Object.fromEntries(zehner.values());
}

/**
 * What was driven since `vonMs` belongs to all the minutes that it took: a device that was dark for some
 * would otherwise hold in one minute what another has counted in each of them.
 */
export function minuteZu(
  bisher: Minuten | null | undefined,
  zeitMs: number,
  km: number,
  vonMs = zeitMs,
): Minuten {
  const mi: Record<string, number> = { ...bisher };
  const dauerMs = zeitMs - vonMs;
  let umMs = Math.min(vonMs, zeitMs);
  let gebucht = 0;
  do {
    const minute = minuteVon(umMs);
    umMs = Math.min((minute + 1) * MINUTE_MS, zeitMs);
    // So that all the minutes together have neither more nor less than the whole.
    const bisHier = runden(umMs < zeitMs ? (km * (umMs - vonMs)) / dauerMs : km, 4);
    mi[minute] = runden((mi[minute] ?? 0) + bisHier - gebucht, 4);
    gebucht = bisHier;
  } while (umMs < zeitMs);
  return mi;
}

export function miSumme(mi: Minuten | null | undefined): number {
  return Object.values(mi ?? {}).reduce((summe, km) => summe + km, 0);
}

export function minuteVon(zeitMs: number): number {
  return Math.floor(zeitMs / MINUTE_MS);
}
