import type { Wegpunkt } from '../punkt.ts';
import { nachbarschaft } from './nachbarschaft.ts';

const UMKREIS_KM = 0.5;

/** Gives the names of nearby marks to the points of a way that have none; the first mark wins. */
export function nachMarkenBenennen(
  weg: readonly Wegpunkt[],
  marken: readonly Wegpunkt[],
): Wegpunkt[] {
  const benannte = marken.filter((marke) => marke.name);
  const punkte = [...weg];
  if (!benannte.length) return punkte;
  const naechster = nachbarschaft(weg, UMKREIS_KM);
  for (const marke of benannte) {
    const nummer = naechster(marke);
    const punkt = nummer === null ? undefined : punkte[nummer];
    if (nummer !== null && punkt && !punkt.name) punkte[nummer] = { ...punkt, name: marke.name };
  }
  return punkte;
}
