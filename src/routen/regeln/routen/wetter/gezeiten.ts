import { alsListe } from '../../../../kern/regeln/werte.ts';
import { runden } from '../../../../kern/regeln/zahl.ts';
import { zahl } from '../zahl.ts';
import { stundenVon } from './stunden.ts';

export interface Gezeit {
  readonly art: 'hoch' | 'niedrig';
  readonly sek: number;
  readonly hoehe: number;
}

export interface Tide {
  readonly hoch: Gezeit | null;
  readonly niedrig: Gezeit | null;
}

/** A sea that moves less has no tide worth the name. */
const MINDESTHUB_M = 0.2;

/** High and low water from the hourly level, each refined by a parabola through three hours. */
export function gezeiten(antwort: unknown): Gezeit[] {
  const stunden = stundenVon(antwort);
  const zeiten = alsListe(stunden?.time).map(zahl);
  const staende = alsListe(stunden?.['sea_level_height_msl']).map(zahl);
  const bekannte = staende.filter((stand) => stand !== null);
  if (runden(Math.max(...bekannte) - Math.min(...bekannte), 6) < MINDESTHUB_M) return [];
  return staende.flatMap((b, i) => {
    const [a, c, zeit, naechste] = [staende[i - 1], staende[i + 1], zeiten[i], zeiten[i + 1]];
    if (a == null || b === null || c == null || zeit == null || naechste == null) return [];
    const hoch = b > a && b >= c;
    if (!hoch && !(b < a && b <= c)) return [];
    // At a turning point the divisor is never 0, and the vertex lies within half an hour.
    const versatz = (a - c) / (a - 2 * b + c) / 2;
    return {
      art: hoch ? 'hoch' : 'niedrig',
      sek: Math.round(zeit + versatz * (naechste - zeit)),
      hoehe: runden(b - ((a - c) * versatz) / 4, 2),
    };
  });
}

export function naechsteGezeiten(liste: readonly Gezeit[], sek: number): Tide {
  const naechste = (art: Gezeit['art']) => liste.find((g) => g.art === art && g.sek >= sek) ?? null;
  return { hoch: naechste('hoch'), niedrig: naechste('niedrig') };
}
