import { bogenmass } from '../../../../kern/regeln/ortung/erde.ts';
import { ERDRADIUS_KM, entfernungKm } from '../entfernung.ts';
import type { Position } from '../punkt.ts';

/** A position in space, in kilometres from the centre of the earth: no date line and no poles. */
type Ort = readonly [number, number, number];

type Stelle = Position & { nummer: number; ort: Ort };

/** The smallest box around some places, halved until only a few are left in it. */
type Kasten = { von: Ort; bis: Ort; stellen: Stelle[]; haelften: [Kasten, Kasten] | null };

type Treffer = { nummer: number | null; km: number };

const ACHSEN = [0, 1, 2] as const;
const WENIGE = 8;
const RECHENSPIEL_KM = 1e-6;

/**
 * Prepares the search for the nearest of many positions. A search gives the number of the nearest one
 * within the radius, the later of equally near ones, or null. It looks only into boxes that can hold
 * a nearer one: a file may have a hundred thousand points and as many marks.
 */
export function nachbarschaft(
  positionen: readonly Position[],
  umkreisKm: number,
): (ziel: Position) => number | null {
  const alle = kastenUm(positionen.map(stelle));
  return (ziel) => naechste(alle, stelle(ziel, -1), { nummer: null, km: umkreisKm }).nummer;
}

function naechste(kasten: Kasten, ziel: Stelle, bisher: Treffer): Treffer {
  if (abstandKm(kasten, ziel) > bisher.km + RECHENSPIEL_KM) return bisher;
  if (!kasten.haelften) return kasten.stellen.reduce((t, s) => naehere(t, s, ziel), bisher);
  const [eine, andere] = kasten.haelften;
  const eineZuerst = abstandKm(eine, ziel) <= abstandKm(andere, ziel);
  const [nahe, ferne] = eineZuerst ? [eine, andere] : [andere, eine];
  return naechste(ferne, ziel, naechste(nahe, ziel, bisher));
}

function naehere(bisher: Treffer, s: Stelle, ziel: Stelle): Treffer {
  const km = entfernungKm(ziel.breite, ziel.laenge, s.breite, s.laenge);
  const naeher = km < bisher.km || (km === bisher.km && s.nummer > (bisher.nummer ?? -1));
  return naeher ? { nummer: s.nummer, km } : bisher;
}

function kastenUm(stellen: Stelle[]): Kasten {
  const [von, bis] = grenzen(stellen);
  if (stellen.length <= WENIGE) return { von, bis, stellen, haelften: null };
  const achse = ACHSEN.reduce((a, b) => (bis[b] - von[b] > bis[a] - von[a] ? b : a));
  const mitte = (von[achse] + bis[achse]) / 2;
  const eine = stellen.filter(({ ort }) => ort[achse] <= mitte);
  const andere = stellen.filter(({ ort }) => ort[achse] > mitte);
  // A device that rests records one place again and again; only its last point can be the answer.
  if (!andere.length) return { von, bis, stellen: stellen.slice(-1), haelften: null };
  return { von, bis, stellen: [], haelften: [kastenUm(eine), kastenUm(andere)] };
}

function grenzen(stellen: readonly Stelle[]): [Ort, Ort] {
  const von: [number, number, number] = [Infinity, Infinity, Infinity];
  const bis: [number, number, number] = [-Infinity, -Infinity, -Infinity];
  for (const { ort } of stellen) {
    for (const achse of ACHSEN) {
      von[achse] = Math.min(von[achse], ort[achse]);
      bis[achse] = Math.max(bis[achse], ort[achse]);
    }
  }
  return [von, bis];
}

/** The straight distance to the nearest place that the box could hold, never more than the real one. */
function abstandKm({ von, bis }: Kasten, { ort }: Stelle): number {
  const x = Math.max(von[0] - ort[0], 0, ort[0] - bis[0]);
  const y = Math.max(von[1] - ort[1], 0, ort[1] - bis[1]);
  const z = Math.max(von[2] - ort[2], 0, ort[2] - bis[2]);
  return Math.sqrt(x * x + y * y + z * z);
}

function stelle({ breite, laenge }: Position, nummer: number): Stelle {
  const radius = ERDRADIUS_KM * Math.cos(bogenmass(breite));
  const ort: Ort = [
    radius * Math.cos(bogenmass(laenge)),
    radius * Math.sin(bogenmass(laenge)),
    ERDRADIUS_KM * Math.sin(bogenmass(breite)),
  ];
  return { breite, laenge, nummer, ort };
}
