/** Fewer waypoints in a long bend: a minimum distance, but a sharp turn always stays. */

import { KM_PRO_SM } from '../../../../kern/regeln/ortung/erde.ts';
import { abstandKm, kursNach } from '../entfernung.ts';
import type { Position } from '../punkt.ts';
import { positiv } from '../zahl.ts';

export interface WpRegel {
  readonly abstandSm: number;
  readonly knickGrad: number;
}

export const WP_KNICK_STANDARD = 30;

export function wpRegelLesen(
  eingabe: { abstandSm?: unknown; knickGrad?: unknown } | null | undefined,
): WpRegel | null {
  const abstandSm = positiv(eingabe?.abstandSm);
  if (!abstandSm) return null;
  return { abstandSm, knickGrad: positiv(eingabe?.knickGrad) ?? WP_KNICK_STANDARD };
}

export function wpAusduennen<P extends Position>(
  punkte: readonly P[],
  { abstandSm, knickGrad }: WpRegel,
  istBenannt: (punkt: P) => boolean,
): P[] {
  const feste = new Set(
    punkte.filter((punkt, i) => {
      const [vorher, nachher] = [punkte[i - 1], punkte[i + 1]];
      if (!vorher || !nachher || istBenannt(punkt)) return true;
      return wpWinkel(kursNach(vorher, punkt), kursNach(punkt, nachher)) >= knickGrad;
    }),
  );
  const mitAbstand = (folge: readonly P[]) => {
    const bleibende: P[] = [];
    for (const punkt of folge) {
      const weitGenug = abstandKm(bleibende.at(-1) ?? punkt, punkt) >= abstandSm * KM_PRO_SM;
      if (weitGenug || feste.has(punkt)) bleibende.push(punkt);
    }
    return bleibende;
  };
  // The pass backwards drops what has come to lie just before a fixed point.
  return mitAbstand(mitAbstand(punkte).reverse()).reverse();
}

/** The angle between two courses, 0 to 180. */
function wpWinkel(a: number, b: number): number {
  const winkel = Math.abs(a - b) % 360;
  return winkel > 180 ? 360 - winkel : winkel;
}
