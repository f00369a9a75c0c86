/** The weather along a way: every point is read at the moment of arriving there. */

import { MINUTE_MS } from '../../../../kern/regeln/zeit.ts';
import { gezeiten, naechsteGezeiten, type Tide } from './gezeiten.ts';
import type { Messpunkt } from './messpunkte.ts';
import { type Meer, meerZurZeit, type Wetter, wetterZurZeit } from './vorhersage.ts';

/** What the two services answered for one point. */
export interface Punktantwort {
  readonly wetter: unknown;
  readonly meer: unknown;
}

export interface Wetterzeile extends Omit<Messpunkt, 'minuten'> {
  readonly etaMs: number;
  readonly wetter: Wetter | null;
  readonly meer: Meer | null;
  readonly tide: Tide | null;
}

/** The highest value of a way and the number of the first point that has it; none where all have it. */
export type Hoechstwert = { readonly wert: number; readonly nr: number | null } | null;

export interface Schwerste {
  readonly boeen: Hoechstwert;
  readonly welle: Hoechstwert;
  /** The chance of rain in percent. */
  readonly regen: Hoechstwert;
}

export function auswerten(
  messpunkteListe: readonly Messpunkt[],
  abfahrtMs: number,
  versatzMin: number | null | undefined,
  antworten: readonly (Punktantwort | null | undefined)[],
  mitMeer: boolean,
): { zeilen: Wetterzeile[]; schwerste: Schwerste } {
  const zeilen = messpunkteListe.map(({ minuten, ...punkt }, i) => {
    const etaMs = abfahrtMs + (minuten + (versatzMin ?? 0)) * MINUTE_MS;
    const sek = Math.round(etaMs / 1000);
    const meer = mitMeer ? antworten[i]?.meer : null;
    const tiden = gezeiten(meer);
    return {
      ...punkt,
      etaMs,
      wetter: wetterZurZeit(antworten[i]?.wetter, sek),
      meer: meerZurZeit(meer, sek),
      tide: tiden.length ? naechsteGezeiten(tiden, sek) : null,
    };
  });
  return { zeilen, schwerste: schwerste(zeilen) };
}

export function schwerste(zeilen: readonly Wetterzeile[]): Schwerste {
  const hoechster = (wertVon: (zeile: Wetterzeile) => number | null | undefined): Hoechstwert => {
    const werte = zeilen.flatMap((zeile) => wertVon(zeile) ?? []);
    if (werte.length === 0) return null;
    const wert = Math.max(...werte);
    const ueberall = werte.length > 1 && werte.every((einer) => einer === wert);
    const erste = zeilen.find((zeile) => wertVon(zeile) === wert);
    return { wert, nr: ueberall ? null : (erste?.nr ?? null) };
  };
  return {
    boeen: hoechster(({ wetter }) => wetter?.boeen),
    welle: hoechster(({ meer }) => meer?.welle),
    regen: hoechster(({ wetter }) => wetter?.regenWahrscheinlichkeit),
  };
}
