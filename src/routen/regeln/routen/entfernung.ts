export const ERDRADIUS_KM = 6371.0088;

/** Great-circle distance between two positions in degrees. */
export function entfernungKm(b1: number, l1: number, b2: number, l2: number): number {
  const sinBreite = Math.sin(bogenmass(b2 - b1) / 2);
  const sinLaenge = Math.sin(bogenmass(l2 - l1) / 2);
  const a = sinBreite ** 2 + Math.cos(bogenmass(b1)) * Math.cos(bogenmass(b2)) * sinLaenge ** 2;
  return 2 * ERDRADIUS_KM * Math.asin(Math.min(1, Math.sqrt(a)));
}

export function bogenmass(grad: number): number {
  return (grad * Math.PI) / 180;
}
