/** Measures of the earth, for all who reckon with positions. */

export const KM_PRO_SM = 1.852;

/** At the equator. */
export const KM_JE_LAENGENGRAD = 111.32;
export const KM_JE_BREITENGRAD = 110.574;

/** The great circle between two positions in degrees, as an angle: times a radius, their distance. */
export function grosskreis(b1: number, l1: number, b2: number, l2: number): number {
  const sinBreite = Math.sin(bogenmass(b2 - b1) / 2);
  const sinLaenge = Math.sin(bogenmass(l2 - l1) / 2);
  const a = sinBreite ** 2 + Math.cos(bogenmass(b1)) * Math.cos(bogenmass(b2)) * sinLaenge ** 2;
  return 2 * Math.asin(Math.min(1, Math.sqrt(a)));
}

/** The direction of a step to the east and to the north, in degrees from north, 0 up to 360. */
export function richtungNach(ost: number, nord: number): number {
  return ((Math.atan2(ost, nord) * 180) / Math.PI + 360) % 360;
}

export function bogenmass(grad: number): number {
  return (grad * Math.PI) / 180;
}
