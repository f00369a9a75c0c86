import { runden } from '../../../../kern/regeln/zahl.ts';
import { fahrminuten } from '../fahrplan.ts';
import type { Position, Routenpunkt } from '../punkt.ts';
import { punktBeiKm } from '../strecke.ts';
import { geschwindigkeitKmh } from '../tempo.ts';
import { regelSchrittKm, type Wetterregel } from './wetterregel.ts';

/** A point of a way for which the weather is fetched. */
export interface Messpunkt extends Position {
  readonly nr: number;
  readonly name: string | null;
  readonly km: number;
  /** Of travel from the departure. */
  readonly minuten: number;
}

export const MAX_MESSPUNKTE = 12;
export const MAX_MESSPUNKTE_REGEL = 24;

/** The share of one spacing that every point keeps from the next named one. */
const MINDESTANTEIL = 0.4;

/** Start, goal, the named points and evenly spaced ones between them, thinned from the middle. */
export function messpunkte(
  punkte: readonly Routenpunkt[],
  geschwindigkeit: unknown,
  einheit: unknown,
  regel?: Wetterregel | null,
): Messpunkt[] {
  const kmh = geschwindigkeitKmh(geschwindigkeit, einheit);
  const [erster, ...innere] = punkte;
  const ziel = innere.pop();
  if (!kmh || !erster || !ziel) return [];
  const start = { ...erster, km: 0, name: erster.name || 'Start' };
  const schritt = regel ? regelSchrittKm(regel, kmh) : Math.max(2 * kmh, ziel.km / 11);
  const platz = (regel ? MAX_MESSPUNKTE_REGEL : MAX_MESSPUNKTE) - 2;
  const benannte = benannteMitAbstand(innere, schritt);
  const luecken = lueckenKm([...benannte, ziel], schritt, platz);
  const gefuellte = vonDenEnden(luecken, platz - benannte.length).map(
    (km): Routenpunkt => ({ ...(punktBeiKm(punkte, km) ?? ziel), km }),
  );
  const dazwischen = [...vonDenEnden(benannte, platz), ...gefuellte].sort((a, b) => a.km - b.km);
  return [start, ...dazwischen, { ...ziel, name: ziel.name || 'Ziel' }].map((punkt, i) => ({
    nr: i + 1,
    name: punkt.name ?? null,
    breite: runden(punkt.breite, 5),
    laenge: runden(punkt.laenge, 5),
    km: runden(punkt.km, 2),
    minuten: fahrminuten(punkt.km, kmh),
  }));
}

function benannteMitAbstand(punkte: readonly Routenpunkt[], schritt: number): Routenpunkt[] {
  const benannte: Routenpunkt[] = [];
  for (const punkt of punkte) {
    const abstand = punkt.km - (benannte.at(-1)?.km ?? 0);
    if (punkt.name && abstand >= MINDESTANTEIL * schritt) benannte.push(punkt);
  }
  return benannte;
}

/** The distances that fill the gap before each point; of a long gap only its ends can remain. */
function lueckenKm(punkte: readonly Routenpunkt[], schritt: number, platz: number): number[] {
  const stellen: number[] = [];
  punkte.forEach(({ km }, i) => {
    const von = punkte[i - 1]?.km ?? 0;
    const bis = km - MINDESTANTEIL * schritt;
    const mitte = Math.max(0, Math.floor((bis - von) / schritt) - 2 * platz);
    for (let n = 1; von + n * schritt < bis; n += n === platz ? 1 + mitte : 1) {
      stellen.push(von + n * schritt);
    }
  });
  return stellen;
}

/** What remains when the middle member is taken out again and again. */
function vonDenEnden<T>(liste: readonly T[], anzahl: number): readonly T[] {
  if (anzahl <= 0) return [];
  if (liste.length <= anzahl) return liste;
  return liste.toSpliced(Math.ceil(anzahl / 2), liste.length - anzahl);
}
