/** The names that the user gave to positions, proposed again when a later position is near. */

import { grosskreis } from '../../../kern/regeln/ortung/erde.ts';
import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { alsListe, istTafel } from '../../../kern/regeln/werte.ts';
import { zehntel } from '../../../kern/regeln/zahl.ts';

export const POSITION_RADIUS_M = 500;
export const POSITION_MAX_NAMEN = 500;

const ERDRADIUS_M = 6_371_000;

export interface GelernterOrt {
  readonly name: string;
  /** Where the name was first learned. */
  readonly breite: number;
  readonly laenge: number;
  readonly n?: number;
  readonly zuletzt?: string;
}

export type Positionsnamen = {
  readonly id: 'positionsnamen';
  readonly punkte: readonly GelernterOrt[];
};

/** Every tap with a position asks for these, so a point that a file has damaged is left out. */
export function gelernteOrte(dokument: Positionsnamen | null | undefined): GelernterOrt[] {
  // Number.isFinite converts nothing, so coordinates stored as text are left out as well.
  return alsListe(dokument?.punkte).filter(
    (punkt): punkt is GelernterOrt =>
      istTafel(punkt) &&
      typeof punkt['name'] === 'string' &&
      [punkt['breite'], punkt['laenge']].every(Number.isFinite),
  );
}

export function entfernungMeter(b1: number, l1: number, b2: number, l2: number): number {
  // The great circle comes as an angle in radians; times the radius it gives metres.
  return ERDRADIUS_M * grosskreis(b1, l1, b2, l2);
}

export function entfernungText(meter: number): string {
  if (meter < 1000) return `${Math.round(meter)} m`;
  // Rounds to whole hundreds of metres first: 1250 m gives 13 and so 1,3 km.
  return `${zehntel(Math.round(meter / 100) / 10)} km`;
}

/** The nearest learned name; of two equally near ones, the one learned later. */
export function ortSuchen(
  punkte: readonly GelernterOrt[],
  breite: number,
  laenge: number,
  radius = POSITION_RADIUS_M,
): { name: string; abstand: number } | null {
  // Distances that differ by no more than a billionth of a metre count as equal, because computed
  // values for the same spot may differ in their last digits. Only then does the later date
  // decide.
  const [bester] = punkte
    .map((punkt) => ({ punkt, meter: entfernungMeter(breite, laenge, punkt.breite, punkt.laenge) }))
    .filter(({ meter }) => meter <= radius)
    .sort((a, b) =>
      Math.abs(a.meter - b.meter) > 1e-9 ? a.meter - b.meter : juengerZuerst(a.punkt, b.punkt),
    );
  return bester ? { name: bester.punkt.name, abstand: Math.round(bester.meter) } : null;
}

export function ortLernen(
  dokument: Positionsnamen | null | undefined,
  name: string,
  breite: number,
  laenge: number,
  jetzt: string,
): Positionsnamen {
  const bisher = gelernteOrte(dokument);
  // The same name further away than the radius is another place and gets its own point.
  const bekannt = bisher.find(
    (punkt) =>
      punkt.name.toLowerCase() === name.trim().toLowerCase() &&
      entfernungMeter(breite, laenge, punkt.breite, punkt.laenge) <= POSITION_RADIUS_M,
  );
  // A known point keeps its spelling and its first position, so that repeated use cannot make it
  // wander. Without a stored count it has been used once, so this use makes two.
  const punkte = bekannt
    ? bisher.map((p) => (p === bekannt ? { ...p, n: (p.n ?? 1) + 1, zuletzt: jetzt } : p))
    : [...bisher, { name: name.trim(), breite, laenge, n: 1, zuletzt: jetzt }];
  // Sorting in place is allowed here, since punkte is a new list in either case and the given
  // document stays as it was. The latest come first, so the cut takes the oldest.
  if (punkte.length > POSITION_MAX_NAMEN) punkte.sort(juengerZuerst);
  return { id: 'positionsnamen', punkte: punkte.slice(0, POSITION_MAX_NAMEN) };
}

function juengerZuerst(a: GelernterOrt, b: GelernterOrt): number {
  // The dates are compared as texts, so they must be written in a form that sorts by time.
  return vergleicheTexte(b.zuletzt ?? '', a.zuletzt ?? '');
}
