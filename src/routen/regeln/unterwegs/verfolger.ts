import { type WegPunkt, wegPunkt } from '../../../karte/regeln/weg.ts';
import type { Ortung } from '../../../kern/regeln/ortung/gpspunkt.ts';
import { NAHE_KM } from '../etappen/strecke.ts';
import { entfernungKm } from '../routen/entfernung.ts';
import { lotAufRoute, loteAufRoute, type Routenlage } from '../routen/lot.ts';
import type { Position, Routenpunkt } from '../routen/punkt.ts';

/** A leg on which the vehicle may be, and how many kilometres of its way speak against it. */
interface Vermutung extends Routenlage {
  readonly dagegen: number;
}

/** Whoever has gone so far against a leg is on another one. */
const GEGENAN_KM = 2;
/** So far beside a leg, a kilometre speaks as much against it as one in the wrong direction. */
const NEBENHER_KM = 4;
/** A long way has thousands of points, and the legs need not be weighed at each. */
const SCHRITT_KM = 0.5;

/**
 * Follows a vehicle along a route. Where the way out and the way home lie side by side, a position alone
 * does not tell on which of them it is: that follows from the way so far, and from where it leads.
 */
export class Verfolger {
  private readonly punkte: readonly Routenpunkt[];
  private readonly welt: string;
  private vermutungen: readonly Vermutung[] = [];
  private letzter: WegPunkt | undefined;
  /** Since the legs were weighed last, and what it may have been where nothing was recorded. */
  private gefahrenKm = 0;
  private hoechstensKm = 0;

  constructor(punkte: readonly Routenpunkt[], welt: string, weg: readonly WegPunkt[]) {
    this.punkte = punkte;
    this.welt = welt;
    for (const punkt of weg) this.schritt(punkt);
  }

  folgen(fix: Ortung): void {
    const bisher = { punkte: this.letzter ? [this.letzter] : [], verworfen: 0 };
    const punkt = wegPunkt(bisher, fix, this.welt).punkte.at(-1);
    if (punkt && punkt !== this.letzter) this.schritt(punkt);
  }

  stelle(ort: Position): Routenlage | null {
    const km = this.abstandKm(ort);
    const hier = this.gewogen(ort, this.gefahrenKm + km, this.hoechstensKm + km);
    const [beste] = hier.sort((a, b) => a.dagegen - b.dagegen);
    return beste ?? lotAufRoute(this.punkte, ort);
  }

  private schritt(punkt: WegPunkt): void {
    const [breite, laenge, , stueck] = punkt;
    const km = this.abstandKm({ breite, laenge });
    const ungesehen = km > GEGENAN_KM && this.letzter?.[3] !== stueck;
    this.letzter = punkt;
    this.gefahrenKm += km;
    this.hoechstensKm += ungesehen ? Infinity : km;
    if (this.vermutungen.length > 0 && this.gefahrenKm < SCHRITT_KM) return;
    const neue = this.gewogen({ breite, laenge }, this.gefahrenKm, this.hoechstensKm);
    if (neue.length === 0) return;
    this.vermutungen = neue;
    this.gefahrenKm = 0;
    this.hoechstensKm = 0;
  }

  private gewogen(ort: Position, gefahrenKm: number, hoechstensKm: number): Vermutung[] {
    const nebenher = Math.min(GEGENAN_KM, gefahrenKm) / NEBENHER_KM;
    const gegenan = ({ km }: Routenlage) =>
      this.vermutungen.map((vorher) => {
        const voran = km - vorher.km;
        const umweg = voran < 0 ? -voran : Math.max(0, voran - hoechstensKm);
        return vorher.dagegen + Math.min(GEGENAN_KM, umweg);
      });
    return loteAufRoute(this.punkte, ort)
      .filter(({ abstandKm }) => abstandKm <= NAHE_KM)
      .map((lot) => {
        const dagegen =
          this.vermutungen.length > 0
            ? Math.min(...gegenan(lot)) + lot.abstandKm * nebenher
            : // A trip begins at the start of its route.
              Math.min(GEGENAN_KM, lot.km) + lot.abstandKm;
        return { ...lot, dagegen };
      });
  }

  private abstandKm({ breite, laenge }: Position): number {
    if (!this.letzter) return 0;
    return entfernungKm(this.letzter[0], this.letzter[1], breite, laenge);
  }
}

/** Along the route of one day: what was driven on the days before is no part of it. */
export function tagVerfolger(
  punkte: readonly Routenpunkt[],
  welt: string,
  weg: readonly WegPunkt[],
  datum: string | undefined,
): Verfolger {
  const ab = Date.parse(`${datum}T00:00`) / 1000;
  return new Verfolger(
    punkte,
    welt,
    weg.filter(([, , sekunden]) => sekunden >= ab),
  );
}
