/** Where a vehicle has gone that a watch has lost: its track, its package, and what others are told. */

import { datum } from '../../../kern/regeln/hilfen/index.ts';
import { KARTENSUCHE } from '../../../kern/regeln/programm/bau.ts';
import { istTafel, nurText } from '../../../kern/regeln/werte.ts';
import { istZahl, runden } from '../../../kern/regeln/zahl.ts';
import { lokalesDatum } from '../../../kern/regeln/zeit.ts';
import { uhr } from '../mob/texte.ts';
import { meter } from '../wache/abstand.ts';
import type { Bewacht, Ort, Spurpunkt, Wachart, Wachfix, Wachstand } from '../wache/dokument.ts';
import { spurLesen } from '../wache/lesen.ts';

export const ABSTAND_MS = 30_000;
export const MAX_PUNKTE = 600;
export const STUMM_MS = 2 * 60_000;
const SCHRITT_M = 10;

/**
 * `paket` puts it together, and `lesen` gets it back from JSON text.
 */
export interface Paket {
  readonly aktId: string;
  readonly art: Wachart;
  readonly radius: number;
  readonly mitte: Ort;
  readonly spur: readonly Spurpunkt[];
  readonly pos: Wachfix;
}

/** A block opens only as that of the device that made it. */
export function aad(geraet: string): string {
  return `wache/${geraet}`;
}

/** Standing adds nothing. A long track keeps its start and its newest half whole. */
export function punktDazu(spur: readonly Spurpunkt[], fix: Partial<Wachfix>): Spurpunkt[] {
  const { breite, laenge } = fix;
  if (!istZahl(breite) || !istZahl(laenge)) return [...spur];
  // Five decimals are steps of about one metre in latitude, well below the 10 m that make a new
  // point.
  const neu: Spurpunkt = [runden(breite, 5), runden(laenge, 5), fix.zeitMs ?? Date.now()];
  const letzter = spur.at(-1);
  // Measured from the last point kept and not from the last fix, so a slow drift still adds one
  // once it has come 10 m.
  if (letzter && meter(letzter[0], letzter[1], neu[0], neu[1]) < SCHRITT_M) return [...spur];
  const lang = [...spur, neu];
  if (lang.length <= MAX_PUNKTE) return lang;
  const haelfte = Math.floor(lang.length / 2);
  // Index 0 is even, so the start survives every thinning. 601 points shrink to 150 + 301 = 451,
  // and the older part grows sparser each time the limit is passed again.
  return lang.filter((_, i) => i % 2 === 0 || i >= haelfte);
}

export function paket(
  w: Bewacht<Pick<Wachstand, 'art' | 'radius' | 'wachepos'>>,
  aktId: string,
  spur: readonly Spurpunkt[],
  { breite, laenge, genauigkeit, zeitMs }: Wachfix,
): Paket {
  // Doubt and time are left out when they are no numbers, so the reader finds either a number or
  // no field.
  const pos = {
    breite: runden(breite, 5),
    laenge: runden(laenge, 5),
    ...(istZahl(genauigkeit) && { genauigkeit }),
    ...(istZahl(zeitMs) && { zeitMs }),
  };
  return { aktId, art: w.art, radius: w.radius, mitte: w.wachepos, spur, pos };
}

/**
 * Gives null for text that is no JSON, or that lacks a track or a position with two numbers; a
 * caller need not catch anything.
 */
export function lesen(text: string): Paket | null {
  try {
    const inhalt: unknown = JSON.parse(text);
    if (!istTafel(inhalt) || !istTafel(inhalt['pos']) || !Array.isArray(inhalt['spur']))
      return null;
    const { aktId, art, pos } = inhalt;
    const { breite, laenge, genauigkeit, zeitMs } = pos as Record<string, unknown>;
    if (!istZahl(breite) || !istZahl(laenge)) return null;
    // The checked fields follow the spread and so replace what the text held. An unknown kind
    // becomes `standort`, and unusable points drop out of the track.
    return {
      ...(inhalt as unknown as Paket),
      aktId: nurText(aktId),
      art: art === 'anker' ? art : 'standort',
      spur: spurLesen(inhalt['spur']),
      pos: {
        breite,
        laenge,
        ...(istZahl(genauigkeit) && { genauigkeit }),
        ...(istZahl(zeitMs) && { zeitMs }),
      },
    };
  } catch {
    return null;
  }
}

export function koordinaten({ breite, laenge }: Ort): string {
  return `${breite.toFixed(5)}, ${laenge.toFixed(5)}`;
}

export function kartenLink({ breite, laenge }: Ort): string {
  // Fixed decimals keep the zeros at the end: 54.5 becomes 54.50000. The same pair sets both the
  // marker and the centre of the map.
  const [b, l] = [breite.toFixed(5), laenge.toFixed(5)];
  return `${KARTENSUCHE.replace(/\/+$/, '')}/?mlat=${b}&mlon=${l}#map=17/${b}/${l}`;
}

export function alterText(ms: number): string {
  // A time that lies ahead of the clock gives a negative age, which counts as 0.
  const sekunden = Math.round(Math.max(0, ms) / 1000);
  if (sekunden < 90) return `${sekunden} Sekunden`;
  const minuten = Math.round(sekunden / 60);
  // Each unit holds up to 89 and is rounded from the one before: 5400 seconds are 90 minutes,
  // hence 2 hours.
  return minuten < 90 ? `${minuten} Minuten` : `${Math.round(minuten / 60)} Stunden`;
}

/** For the police. */
export function meldungText(pos: Wachfix): string {
  const ms = pos.zeitMs ?? Date.now();
  const wann = `${datum(lokalesDatum(ms))}, ${uhr(ms)}`;
  return `Standort meines Fahrzeugs am ${wann}:\n${koordinaten(pos)}\n${kartenLink(pos)}`;
}
