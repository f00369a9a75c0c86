import { WEG_LUECKE_MS, type WegPunkt } from '../../../karte/regeln/weg.ts';
import { tempoKmh } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { NAHE_KM } from '../etappen/strecke.ts';
import { abstandKm } from '../routen/entfernung.ts';
import { loteAufRoute, type Routenlage } from '../routen/lot.ts';
import type { Position, Routenpunkt } from '../routen/punkt.ts';
import { HAFEN_KM } from './passagen.ts';

/** What a day is to travel of the route, between two of its kilometres. */
export interface Tagesstueck {
  readonly vonKm: number;
  readonly bisKm: number;
}

/** Where on its route a vehicle is, and whether it is known to have come the way that the route leads. */
export interface Fahrtlage extends Routenlage {
  readonly folgtRoute: boolean;
}

/** How a vehicle came to a spot of its way from the one before. */
interface Schritt {
  readonly ort: Position;
  readonly km: number;
  readonly dauerMs: number;
  readonly ungesehenMs: number;
  /** From the spot to where it is now. */
  readonly seitherKm: number;
}

/** A place on a leg that passes a spot, and how much further away it is than what counts as equally near. */
interface Nachbar extends Routenlage {
  readonly abseitsKm: number;
}

/** A place where the vehicle may have been, and how many kilometres speak against that. */
interface Vermutung extends Routenlage {
  readonly dagegenKm: number;
  /** Where on the route it was about a kilometre earlier. */
  readonly zuletztKm: number;
}

/** Over less than this, fixes tell no direction. */
const SCHRITT_KM = 0.05;
/** About a kilometre tells where a vehicle is heading, and neither how it tacks nor how it swings at anchor. */
const RICHTUNG_KM = 1;
/** With less between them, two legs are equally likely. */
const GLEICH_KM = 0.05;
/** What is possible but not likely decides only where nothing else does. */
const KAUM_KM = 2 * GLEICH_KM;
/** The longer ago, the less it says: a route may be travelled again. */
const FRUEHER = 0.9;
/** Legs that meet at a corner are one way. */
const BEISAMMEN_KM = 2;

/**
 * Where a vehicle is on its route. The way out and the way home may lie side by side: it is on the leg for
 * which it had to go back, jump ahead or lie beside the route the least. Where another one is equally
 * likely, it is on today's, and where that leaves two, nobody knows.
 */
export function stelleUnterwegs(
  punkte: readonly Routenpunkt[],
  weg: readonly WegPunkt[],
  ort: Position,
  zeitMs: number,
  heute: Tagesstueck = { vonKm: 0, bisKm: Number.POSITIVE_INFINITY },
): Fahrtlage | null {
  const [anfang, ...schritte] = rueckblick(weg, ort, zeitMs);
  const kmh = Math.max(...schritte.map(({ km, dauerMs }) => tempoKmh(km, dauerMs)));
  const vermutungen = schritte.reduce(
    (vorher, schritt) =>
      nachbarn(punkte, schritt.ort).map((dort) => gekommen(vorher, dort, schritt, kmh)),
    nachbarn(punkte, anfang.ort).map((dort) => begonnen(dort, heute)),
  );
  const wenigstensKm = Math.min(...vermutungen.map(({ dagegenKm }) => dagegenKm));
  const gleiche = vermutungen.filter(({ dagegenKm }) => dagegenKm <= wenigstensKm + GLEICH_KM);
  const heutige = gleiche.filter(
    ({ km }) => km >= heute.vonKm - HAFEN_KM && km <= heute.bisKm + HAFEN_KM,
  );
  const [beste, ...andere] = (heutige.length > 0 ? heutige : gleiche).toSorted(
    (a, b) => a.dagegenKm - b.dagegenKm,
  );
  const unklar = andere.some(({ km }) => Math.abs(km - (beste?.km ?? 0)) > BEISAMMEN_KM);
  if (!beste || (unklar && beste.abstandKm <= NAHE_KM)) return null;
  return { ...beste, folgtRoute: beste.zuletztKm <= beste.km };
}

/** Along the route of one day, what was driven on the days before is no part of it. */
export function wegAmTag(weg: readonly WegPunkt[], datum: string | undefined): readonly WegPunkt[] {
  const ab = Date.parse(`${datum}T00:00`) / 1000;
  return weg.filter(([, , sekunden]) => sekunden >= ab);
}

/** The way until now in few steps: each is as long as all that follow it. */
function rueckblick(
  weg: readonly WegPunkt[],
  ort: Position,
  zeitMs: number,
): [Schritt, ...Schritt[]] {
  const nach = (spaeter: Position, seitherKm: number) => {
    return { ort: spaeter, seitherKm, km: 0, dauerMs: 0, ungesehenMs: 0 };
  };
  const schritte: Schritt[] = [];
  let [schritt, danach] = [nach(ort, 0), { ...ort, zeitMs }];
  for (const [breite, laenge, sekunden] of weg.toReversed()) {
    const hier = { breite, laenge, zeitMs: sekunden * 1000 };
    const dauerMs = danach.zeitMs - hier.zeitMs;
    schritt.km += abstandKm(hier, danach);
    schritt.dauerMs += dauerMs;
    if (dauerMs > WEG_LUECKE_MS) schritt.ungesehenMs += dauerMs;
    danach = hier;
    if (schritt.km < Math.max(SCHRITT_KM, schritt.seitherKm)) continue;
    schritte.push(schritt);
    schritt = nach(hier, schritt.seitherKm + schritt.km);
  }
  return [schritt, ...schritte.reverse()];
}

function nachbarn(punkte: readonly Routenpunkt[], ort: Position): readonly Nachbar[] {
  const lote = loteAufRoute(punkte, ort);
  const gleichNahKm = 2 * Math.min(...lote.map((lot) => lot.abstandKm));
  return lote
    .map((lot) => ({ ...lot, abseitsKm: Math.max(0, lot.abstandKm - gleichNahKm) }))
    .filter(({ abseitsKm }) => abseitsKm <= BEISAMMEN_KM);
}

/** What is known of a way mostly begins where the day does. */
function begonnen(dort: Nachbar, { vonKm }: Tagesstueck): Vermutung {
  const dagegenKm = Math.abs(dort.km - vonKm) <= BEISAMMEN_KM ? 0 : KAUM_KM;
  return { ...dort, dagegenKm, zuletztKm: dort.km };
}

/** From wherever it came most easily. */
function gekommen(
  vorher: readonly Vermutung[],
  dort: Nachbar,
  schritt: Schritt,
  kmh: number,
): Vermutung {
  let [dagegenKm, zuletztKm] = [Number.POSITIVE_INFINITY, dort.km];
  for (const von of vorher) {
    const km = FRUEHER * von.dagegenKm + umwegKm(von, dort, schritt, kmh);
    if (km < dagegenKm) [dagegenKm, zuletztKm] = [km, von.zuletztKm];
  }
  return {
    ...dort,
    dagegenKm: dagegenKm + Math.min(GLEICH_KM, dort.abseitsKm),
    zuletztKm: schritt.seitherKm < RICHTUNG_KM ? zuletztKm : dort.km,
  };
}

/** How far it had to go back or to jump ahead. Unseen, it may have gone on for as long as there was time. */
function umwegKm(
  von: Routenlage,
  nach: Routenlage,
  { km, ungesehenMs }: Schritt,
  kmh: number,
): number {
  const voranKm = nach.km - von.km;
  if (voranKm < 0) return Math.min(RICHTUNG_KM, -voranKm);
  // Who is found where he was has most likely stayed there.
  const ungesehenKm = km < RICHTUNG_KM ? 0 : (kmh * ungesehenMs) / 3_600_000;
  // Who cuts a corner comes further along the route than he goes.
  const weitKm = km + ungesehenKm + von.abstandKm + nach.abstandKm;
  return Math.min(ungesehenMs > 0 ? KAUM_KM : RICHTUNG_KM, Math.max(0, voranKm - weitKm));
}
