/** The line that a vehicle really travelled. It is saved and synchronised whole, so it is kept thin. */
import {
  gpsPunkt,
  LUECKE_MS,
  NACHT_MS,
  type Ortung,
  tempoKmh,
  zuSchnell,
  zuUngenau,
} from '../../kern/regeln/ortung/gpspunkt.ts';
import { runden } from '../../kern/regeln/zahl.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { entfernungKm } from '../../routen/regeln/routen/entfernung.ts';
import { gueltig, type Position } from '../../routen/regeln/routen/punkt.ts';

/** Each gap begins a new piece; nothing joins two pieces. */
export type WegPunkt = readonly [breite: number, laenge: number, sekunden: number, stueck: number];

export interface Weg {
  readonly punkte: readonly WegPunkt[];
  readonly verworfen: number;
}

type Gespeichert = Partial<Weg> | null | undefined;

export const MAX_WEG = 4000;
export const WEG_LUECKE_MS = LUECKE_MS;
export const WEG_MISCH_MIN_M = 10;

const SCHRITT_MIN_M = 20;
/** Who has come no further than this has lain somewhere in between. */
const LAG_KMH = 2;

export function wegNeu(): Weg {
  return { punkte: [], verworfen: 0 };
}

export function wegPunkt(alt: Gespeichert, fix: Ortung | null | undefined, welt: string): Weg {
  const weg = { punkte: punkteVon(alt), verworfen: alt?.verworfen ?? 0 };
  const punkt = gpsPunkt(fix);
  if (!punkt) return weg;
  const verworfen = { ...weg, verworfen: weg.verworfen + 1 };
  if (zuUngenau(punkt)) return verworfen;

  const imStueck = (stueck: number): WegPunkt => [
    runden(punkt.breite, 5),
    runden(punkt.laenge, 5),
    Math.round(punkt.zeitMs / 1000),
    stueck,
  ];
  const letzter = weg.punkte.at(-1);
  if (!letzter) return { ...weg, punkte: [imStueck(0)] };
  const dauerMs = punkt.zeitMs - letzter[2] * 1000;
  if (dauerMs > WEG_LUECKE_MS) {
    return { ...weg, punkte: [...weg.punkte, imStueck(stueckVon(letzter) + 1)] };
  }

  const neuer = imStueck(stueckVon(letzter));
  const km = abstandKm(letzter, neuer);
  if (km * 1000 < Math.max(SCHRITT_MIN_M, punkt.genauigkeit)) return weg;
  if (zuSchnell(tempoKmh(km, dauerMs), welt)) return verworfen;
  const punkte = [...weg.punkte, neuer];
  return { ...weg, punkte: punkte.length > MAX_WEG ? ausgeduennt(punkte) : punkte };
}

/** Mixes the points of both by time, so that a real curve never gives way to a straight line. */
export function wegZusammen(a: Gespeichert, b: Gespeichert): Weg {
  const alle = [...punkteVon(a), ...punkteVon(b)].filter(istWegPunkt).sort((p, q) => p[2] - q[2]);
  let punkte: WegPunkt[] = [];
  let stueck = 0;
  for (const punkt of alle) {
    const letzter = punkte.at(-1);
    if (letzter && lueckeZwischen(letzter, punkt)) stueck++;
    else if (letzter && istDerselbe(letzter, punkt)) continue;
    punkte.push([punkt[0], punkt[1], punkt[2], stueck]);
  }
  while (punkte.length > MAX_WEG) {
    const weniger = ausgeduennt(punkte);
    if (weniger.length === punkte.length) break;
    punkte = weniger;
  }
  return { punkte, verworfen: Math.max(a?.verworfen ?? 0, b?.verworfen ?? 0) };
}

/** Without what was travelled on these dates; the ends to both sides of it are not joined. */
export function wegOhne(weg: Weg, daten: ReadonlySet<string>): Weg {
  if (daten.size === 0) return weg;
  const punkte = weg.punkte.filter(([, , sekunden]) => !daten.has(lokalesDatum(sekunden * 1000)));
  return wegZusammen({ ...weg, punkte }, null);
}

/** A stored way may have come with a file: what is no point is left out. */
export function wegGelesen(weg: Gespeichert): Weg {
  return { punkte: punkteVon(weg).filter(istWegPunkt), verworfen: weg?.verworfen ?? 0 };
}

/** With a point at each of these instants: whoever divides the way there loses nothing of it. */
export function wegMitStellen(
  punkte: readonly WegPunkt[],
  instanteMs: readonly number[],
): readonly WegPunkt[] {
  const offene = instanteMs.map((ms) => ms / 1000).sort((a, b) => b - a);
  const ganzer: WegPunkt[] = [];
  for (const punkt of punkte) {
    const davor = ganzer.at(-1);
    while ((offene.at(-1) ?? Number.POSITIVE_INFINITY) < punkt[2]) {
      const sekunden = offene.pop() ?? 0;
      if (!davor || sekunden <= davor[2] || lueckeZwischen(davor, punkt)) continue;
      ganzer.push(zwischen(davor, punkt, sekunden));
    }
    ganzer.push(punkt);
  }
  return ganzer;
}

/** Where it went since an instant, and when. */
export function wegSeit(weg: Gespeichert, abMs: number) {
  return punkteVon(weg)
    .map(([breite, laenge, sekunden]) => ({ breite, laenge, zeitMs: sekunden * 1000 }))
    .filter(({ zeitMs }) => zeitMs >= abMs);
}

export function wegStuecke(weg: Gespeichert): [breite: number, laenge: number][][] {
  const stuecke: [number, number][][] = [];
  let stueck: number | null = null;
  for (const punkt of punkteVon(weg)) {
    if (stueckVon(punkt) !== stueck) stuecke.push([]);
    stueck = stueckVon(punkt);
    stuecke.at(-1)?.push([punkt[0], punkt[1]]);
  }
  return stuecke;
}

export function wegLaengeKm(weg: Gespeichert): number {
  const km = punkteVon(weg).reduce((summe, punkt, i, alle) => {
    const davor = alle[i - 1];
    return davor && stueckVon(davor) === stueckVon(punkt) ? summe + abstandKm(davor, punkt) : summe;
  }, 0);
  return runden(km, 2);
}

/**
 * As far as one device alone would have measured it, which takes no smaller steps: a way that several have
 * recorded runs to and fro between their receivers.
 */
export function wegGefahrenKm(weg: Gespeichert): number {
  const punkte: WegPunkt[] = [];
  for (const punkt of punkteVon(weg)) {
    const davor = punkte.at(-1);
    const weiter = !davor || stueckVon(davor) !== stueckVon(punkt);
    if (weiter || abstandKm(davor, punkt) * 1000 >= SCHRITT_MIN_M) punkte.push(punkt);
  }
  return wegLaengeKm({ punkte });
}

/** What a way leaves out since an instant: how far it went on unseen, and how long it lay for hours. */
export function wegLuecken(weg: Gespeichert, abMs: number): { km: number; liegtMs: number } {
  const luecken = { km: 0, liegtMs: 0 };
  const punkte = punkteVon(weg);
  for (const [i, punkt] of punkte.entries()) {
    const davor = punkte[i - 1];
    if (!davor || davor[2] * 1000 < abMs || !lueckeZwischen(davor, punkt)) continue;
    const dauerMs = (punkt[2] - davor[2]) * 1000;
    if (dauerMs >= NACHT_MS && lag(davor, punkt)) luecken.liegtMs += dauerMs;
    else luecken.km += abstandKm(davor, punkt);
  }
  return luecken;
}

/**
 * Whether the vehicle has lain somewhere between two instants of which the way tells nothing more. `hier`
 * is where it is now, for a way that ends before them.
 */
export function wegLag(
  weg: Gespeichert,
  vonMs: number,
  bisMs: number,
  hier: Position | null,
): boolean {
  const punkte = punkteVon(weg);
  const davor = punkte.findLast(([, , sekunden]) => sekunden * 1000 < vonMs + 1000);
  const jetzt = hier && ([hier.breite, hier.laenge, bisMs / 1000, 0] as const);
  const danach = punkte.find(([, , sekunden]) => sekunden * 1000 > bisMs - 1000) ?? jetzt;
  return !!danach && (!davor || lag(davor, danach));
}

/** Drops every second point, but none whose loss would open a gap: a gap counts no distance. */
function ausgeduennt(punkte: readonly WegPunkt[]): WegPunkt[] {
  return punkte.filter((_, i) => {
    const [davor, danach] = [punkte[i - 1], punkte[i + 1]];
    return i % 2 === 0 || !davor || !danach || lueckeZwischen(davor, danach);
  });
}

function lueckeZwischen(a: WegPunkt, b: WegPunkt): boolean {
  return (b[2] - a[2]) * 1000 > WEG_LUECKE_MS;
}

function lag(a: WegPunkt, b: WegPunkt): boolean {
  return tempoKmh(abstandKm(a, b), (b[2] - a[2]) * 1000) < LAG_KMH;
}

function zwischen(a: WegPunkt, b: WegPunkt, sekunden: number): WegPunkt {
  const anteil = (sekunden - a[2]) / (b[2] - a[2]);
  return [a[0] + (b[0] - a[0]) * anteil, a[1] + (b[1] - a[1]) * anteil, sekunden, stueckVon(a)];
}

function istDerselbe(a: WegPunkt, b: WegPunkt): boolean {
  return a[2] === b[2] || abstandKm(a, b) * 1000 < WEG_MISCH_MIN_M;
}

function abstandKm(a: WegPunkt, b: WegPunkt): number {
  return entfernungKm(a[0], a[1], b[0], b[1]);
}

function stueckVon(punkt: WegPunkt): number {
  return punkt[3] ?? 0;
}

function punkteVon(weg: Gespeichert): readonly WegPunkt[] {
  return Array.isArray(weg?.punkte) ? weg.punkte : [];
}

function istWegPunkt(punkt: unknown): boolean {
  return Array.isArray(punkt) && gueltig(punkt[0], punkt[1]) && Number.isFinite(punkt[2]);
}
