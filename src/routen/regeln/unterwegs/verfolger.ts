import { WEG_LUECKE_MS, type WegPunkt, wegPunkt } from '../../../karte/regeln/weg.ts';
import type { Ortung } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { NAHE_KM } from '../etappen/strecke.ts';
import { entfernungKm } from '../routen/entfernung.ts';
import { lotAufRoute, loteAufRoute, type Routenlage } from '../routen/lot.ts';
import type { Position, Routenpunkt } from '../routen/punkt.ts';

/** What a day is to travel of the route, between two of its kilometres. */
export interface Tagesstueck {
  readonly datum: string;
  readonly vonKm: number;
  readonly bisKm: number;
}

/** A leg on which the vehicle may be, and how many kilometres of its way speak against it. */
interface Vermutung extends Routenlage {
  readonly dagegen: number;
}

/** What may have happened since the legs were weighed last. */
interface Bewegung {
  readonly gefahrenKm: number;
  /** So far it may have come ahead unseen, and what speaks against that. */
  readonly ungesehenKm: number;
  readonly sprung: number;
}

/** Whoever has gone so far against a leg is on another one. */
const GEGENAN_KM = 2;
/** So far beside a leg, a kilometre speaks as much against it as one in the wrong direction. */
const NEBENHER_KM = 4;
/** A long way has thousands of points, and the legs need not be weighed at each. */
const SCHRITT_KM = 0.5;
/** With less between them, two legs are equally likely. */
const UNKLAR_KM = 0.4;

/** Where nothing was recorded, these speak against a leg: it is still at the same place, it is another day's. */
const STAND_WOHL_KM = 0.5;
const NICHT_HEUTE_KM = 0.75;
/** Unseen it may have been faster than before, and no way is straight. */
const UNGESEHEN = 1.5;

/**
 * Follows a vehicle along a route. Where the way out and the way home lie side by side, a position alone
 * does not tell on which of them it is: that follows from the way so far, and from where it leads. What
 * was not recorded, the day tells.
 */
export class Verfolger {
  private readonly punkte: readonly Routenpunkt[];
  private readonly welt: string;
  private readonly heute: Tagesstueck | null;
  private readonly heuteAb: number;
  private vermutungen: readonly Vermutung[] = [];
  private letzter: WegPunkt | undefined;
  /** Since the legs were weighed last. */
  private gefahrenKm = 0;
  private gewogenSek = 0;
  private schnellsteKmh = 0;

  constructor(
    punkte: readonly Routenpunkt[],
    welt: string,
    weg: readonly WegPunkt[],
    heute: Tagesstueck | null = null,
  ) {
    this.punkte = punkte;
    this.welt = welt;
    this.heute = heute;
    this.heuteAb = tagesanfang(heute?.datum);
    for (const punkt of weg) this.schritt(punkt);
  }

  folgen(fix: Ortung): void {
    const bisher = { punkte: this.letzter ? [this.letzter] : [], verworfen: 0 };
    const punkt = wegPunkt(bisher, fix, this.welt).punkte.at(-1);
    if (punkt && punkt !== this.letzter) this.schritt(punkt);
  }

  /** Nothing while the vehicle may as well be on another leg. */
  stelle(ort: Position, zeitMs: number): Routenlage | null {
    const sekunden = zeitMs / 1000;
    const abseitsKm = lotAufRoute(this.punkte, ort)?.abstandKm ?? 0;
    const istAbseits = abseitsKm > NAHE_KM;
    const naheKm = istAbseits ? abseitsKm + GEGENAN_KM : NAHE_KM;
    const hier = this.gewogen(ort, sekunden, this.bewegung(ort, sekunden), naheKm);
    const [beste, ...andere] = hier.sort((a, b) => a.dagegen - b.dagegen);
    if (!beste || istAbseits) return beste ?? null;
    const unklar = andere.some(
      ({ km, dagegen }) =>
        dagegen - beste.dagegen < UNKLAR_KM && Math.abs(km - beste.km) > GEGENAN_KM,
    );
    return unklar ? null : beste;
  }

  private schritt(punkt: WegPunkt): void {
    const [breite, laenge, sekunden] = punkt;
    const ort = { breite, laenge };
    const luecke = this.luecke(sekunden);
    const bewegung = this.bewegung(ort, sekunden);
    this.letzter = punkt;
    this.gefahrenKm = bewegung.gefahrenKm;
    if (this.vermutungen.length > 0 && !luecke && this.gefahrenKm < SCHRITT_KM) return;
    const neue = this.gewogen(ort, sekunden, bewegung);
    if (neue.length === 0) return;
    if (this.vermutungen.length > 0 && !luecke) {
      const kmh = (this.gefahrenKm / (sekunden - this.gewogenSek)) * 3600;
      this.schnellsteKmh = Math.max(this.schnellsteKmh, kmh);
    }
    this.vermutungen = neue;
    this.gefahrenKm = 0;
    this.gewogenSek = sekunden;
  }

  private bewegung(ort: Position, sekunden: number): Bewegung {
    const km = this.letzter
      ? entfernungKm(this.letzter[0], this.letzter[1], ort.breite, ort.laenge)
      : 0;
    const gefahrenKm = this.gefahrenKm + km;
    if (!this.letzter || !this.luecke(sekunden)) return { gefahrenKm, ungesehenKm: 0, sprung: 0 };
    const stunden = (sekunden - this.letzter[2]) / 3600;
    const weitesteKm = this.schnellsteKmh > 0 ? stunden * this.schnellsteKmh : Infinity;
    return {
      gefahrenKm,
      ungesehenKm: UNGESEHEN * Math.max(km, weitesteKm),
      sprung: STAND_WOHL_KM * Math.max(0, 1 - km / GEGENAN_KM),
    };
  }

  private luecke(sekunden: number): boolean {
    return !!this.letzter && (sekunden - this.letzter[2]) * 1000 > WEG_LUECKE_MS;
  }

  private gewogen(
    ort: Position,
    sekunden: number,
    bewegung: Bewegung,
    naheKm = NAHE_KM,
  ): Vermutung[] {
    const { gefahrenKm, ungesehenKm, sprung } = bewegung;
    const nebenher = Math.min(GEGENAN_KM, gefahrenKm) / NEBENHER_KM;
    const gegenan = ({ km }: Routenlage) =>
      this.vermutungen.map((vorher) => {
        const voran = km - vorher.km;
        const umweg = voran < 0 ? -voran : Math.max(0, voran - gefahrenKm);
        const hoechstens = voran > 0 && voran <= ungesehenKm ? sprung : GEGENAN_KM;
        return vorher.dagegen + Math.min(hoechstens, umweg);
      });
    const heute = sekunden >= this.heuteAb ? this.heute : null;
    const nichtHeute = ({ km }: Routenlage) =>
      heute ? Math.min(NICHT_HEUTE_KM, Math.max(0, heute.vonKm - km, km - heute.bisKm)) : 0;
    return loteAufRoute(this.punkte, ort)
      .filter(({ abstandKm }) => abstandKm <= naheKm)
      .map((lot) => {
        if (this.vermutungen.length === 0) {
          // A trip begins at the start of its route, and a day where the one before has ended.
          const vonTagesbeginn = Math.abs(lot.km - (heute?.vonKm ?? 0));
          const vonStart = Math.min(GEGENAN_KM, lot.km, vonTagesbeginn);
          return { ...lot, dagegen: vonStart + nichtHeute(lot) + lot.abstandKm };
        }
        const unbekannt = ungesehenKm > 0 ? nichtHeute(lot) : 0;
        return {
          ...lot,
          dagegen: Math.min(...gegenan(lot)) + unbekannt + lot.abstandKm * nebenher,
        };
      });
  }
}

/** Along the route of one day: what was driven on the days before is no part of it. */
export function tagVerfolger(
  punkte: readonly Routenpunkt[],
  welt: string,
  weg: readonly WegPunkt[],
  datum: string | undefined,
): Verfolger {
  const ab = tagesanfang(datum);
  return new Verfolger(
    punkte,
    welt,
    weg.filter(([, , sekunden]) => sekunden >= ab),
  );
}

function tagesanfang(datum: string | undefined): number {
  return Date.parse(`${datum}T00:00`) / 1000;
}
