/** Where a person in the water may have drifted to: an estimate, and nothing more. */
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { STUNDE_MS } from '../../../kern/regeln/zeit.ts';
import { ganzeGrad, KN, type Ort, SM_M } from './geometrie.ts';
import {
  type Drift,
  MOB_ANNAHME_KN,
  MOB_KREIS_MIN_M,
  MOB_STANDARD,
  summe,
  ziel,
} from './treiben.ts';

type Angabe = number | null | undefined;

export interface Suchangaben extends Ort {
  /** Since when the person drifts from here, and for which moment to estimate. */
  readonly seitMs: number;
  readonly jetztMs: number;
  readonly windKn?: Angabe;
  /** Where the wind comes from, and where the current sets to. */
  readonly windAus?: Angabe;
  readonly stromGrad?: Angabe;
  readonly stromKn?: Angabe;
  readonly driftProzent?: Angabe;
  readonly driftWinkel?: Angabe;
}

export type Suchende = Ort & { readonly grad: number; readonly meter: number };

export interface Suchfaecher {
  readonly art: 'faecher';
  readonly punkt: Ort;
  readonly links: Suchende;
  readonly mitte: Suchende;
  readonly rechts: Suchende;
  /** Of the line in the middle, in whole degrees and metres. */
  readonly richtung: number;
  readonly meter: number;
}

export interface Suchkreis {
  readonly art: 'kreis';
  readonly mittel: Ort;
  readonly radius: number;
  /** No wind is known, so its drift is a guess. */
  readonly angenommen: boolean;
}

export type Suchbereich = Suchfaecher | Suchkreis;

/** A wind strength in knots; what is no other unit counts as Beaufort. */
export function windKn(staerke: unknown, einheit: string): number | null {
  if (!istZahl(staerke) || staerke < 0) return null;
  if (einheit === 'kn') return staerke;
  if (einheit === 'kmh') return staerke / 1.852;
  return KN * (einheit === 'ms' ? staerke : 0.836 * staerke ** 1.5);
}

/** Downwind with a share of the wind, fanned out to both sides; a circle where no direction is known. */
export function suchbereich(o: Suchangaben): Suchbereich {
  const { breite, laenge, windAus } = o;
  const stunden = Math.max(0, o.jetztMs - o.seitMs) / STUNDE_MS;
  const anteil = (istZahl(o.driftProzent) ? o.driftProzent : MOB_STANDARD.driftProzent) / 100;
  const winkel = istZahl(o.driftWinkel) ? o.driftWinkel : MOB_STANDARD.driftWinkel;
  const strom = stromVon(o);
  const windDrift = istZahl(o.windKn) ? o.windKn * anteil : null;
  const endeNach = ({ kn, grad }: Drift): Suchende => {
    const meter = kn * stunden * SM_M;
    return { ...ziel(breite, laenge, grad, meter), grad, meter };
  };

  if (windDrift && windDrift > 0 && istZahl(windAus)) {
    const ende = (versatz: number) =>
      endeNach(summe({ kn: windDrift, grad: (windAus + 540 + versatz) % 360 }, strom));
    const mitte = ende(0);
    return {
      art: 'faecher',
      punkt: { breite, laenge },
      links: ende(-winkel),
      mitte,
      rechts: ende(winkel),
      richtung: ganzeGrad(mitte.grad),
      meter: runden(mitte.meter, 0),
    };
  }
  const { breite: mitteBreite, laenge: mitteLaenge } = endeNach(strom);
  const radius = (windDrift ?? MOB_ANNAHME_KN) * stunden * SM_M;
  return {
    art: 'kreis',
    mittel: { breite: mitteBreite, laenge: mitteLaenge },
    radius: Math.max(MOB_KREIS_MIN_M, Math.round(radius)),
    angenommen: windDrift === null,
  };
}

function stromVon({ stromGrad, stromKn }: Suchangaben): Drift {
  const bekannt = istZahl(stromGrad) && istZahl(stromKn) && stromKn > 0;
  return bekannt ? { kn: stromKn, grad: stromGrad } : { kn: 0, grad: 0 };
}
