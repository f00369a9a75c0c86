/** Where a position lies on a planned route, and how that compares with the timetable. */
import { STUNDE_MS } from '../../kern/regeln/gpspunkt.ts';
import { uhrzeit } from '../../kern/regeln/zeit.ts';
import { bogenmass } from '../../routen/regeln/routen/entfernung.ts';
import { gueltig, type Routenpunkt } from '../../routen/regeln/routen/punkt.ts';
import { runden } from '../../routen/regeln/routen/zahl.ts';

export interface Routenlage {
  /** Along the route, to its nearest point. */
  readonly km: number;
  readonly abstandKm: number;
  /** Of the point that ends the nearest segment. */
  readonly index: number;
}

export interface Verspaetungsfrage {
  readonly position?: Routenlage | null;
  readonly kmh?: number | null;
  readonly abfahrtMs?: number | null;
  readonly jetztMs?: number | null;
  readonly maxAbstandKm?: number | null;
}

const KM_JE_BREITENGRAD = 110.574;
const KM_JE_LAENGENGRAD = 111.32;
const MAX_ABSTAND_KM = 3;
/** More than twelve hours off the plan is another trip. */
const MAX_VERSPAETUNG_MIN = 720;
const IM_PLAN_MIN = 5;

/** Measures on a flat plane around the position, which is its origin. */
export function aufRoute(
  punkte: readonly Routenpunkt[] | null | undefined,
  breite: number,
  laenge: number,
): Routenlage | null {
  if (!punkte || !gueltig(breite, laenge)) return null;
  const kmJeGrad = KM_JE_LAENGENGRAD * Math.cos(bogenmass(breite));
  const eben = punkte.map((punkt) => ({
    x: (punkt.laenge - laenge) * kmJeGrad,
    y: (punkt.breite - breite) * KM_JE_BREITENGRAD,
    km: punkt.km,
  }));
  let lage: Routenlage | null = null;
  for (const [index, b] of eben.entries()) {
    const a = eben[index - 1];
    if (!a) continue;
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    const anteil = Math.min(1, Math.max(0, -(a.x * dx + a.y * dy) / (dx ** 2 + dy ** 2) || 0));
    const abstandKm = Math.hypot(a.x + anteil * dx, a.y + anteil * dy);
    if (lage && abstandKm >= lage.abstandKm) continue;
    lage = { km: a.km + anteil * (b.km - a.km), abstandKm, index };
  }
  return lage && { ...lage, km: runden(lage.km, 2), abstandKm: runden(lage.abstandKm, 2) };
}

/** Whole minutes later than planned; negative when earlier. */
export function verspaetungMin(frage: Verspaetungsfrage | null | undefined): number | null {
  const { position, kmh, abfahrtMs, jetztMs, maxAbstandKm } = frage ?? {};
  if (!position || !kmh || kmh < 0) return null;
  if (typeof abfahrtMs !== 'number' || typeof jetztMs !== 'number') return null;
  if (jetztMs < abfahrtMs || position.abstandKm > (maxAbstandKm ?? MAX_ABSTAND_KM)) return null;
  const geplantMs = abfahrtMs + (position.km / kmh) * STUNDE_MS;
  const minuten = Math.round((jetztMs - geplantMs) / 60_000);
  return Math.abs(minuten) <= MAX_VERSPAETUNG_MIN ? minuten : null;
}

export function verspaetungText(minuten: number | null | undefined): string {
  if (typeof minuten !== 'number') return '';
  const betrag = Math.abs(minuten);
  if (betrag < IM_PLAN_MIN) return 'im Plan';
  const [h, min] = [Math.floor(betrag / 60), betrag % 60];
  const dauer = [h > 0 && `${h} h`, min > 0 && `${min} min`].filter(Boolean).join(' ');
  return `${dauer} ${minuten > 0 ? 'später' : 'früher'} als geplant`;
}

export function etaText(ms: number): string {
  return uhrzeit(ms);
}
