/** Tiles kept for use without a network, and the record of which activity needs which. */

import { GERAET_VOLL, NICHT_GEKLAPPT } from '../../kern/regeln/ergebnis.ts';
import type { Dokument } from '../../kern/regeln/saetze.ts';
import { alsListe } from '../../kern/regeln/werte.ts';
import type { Position } from '../../routen/regeln/routen/punkt.ts';
import type { Karteninhalt } from './kartendaten.ts';

/** The cache of this device that holds the map tiles kept for use without a network. */
export const CACHE_NAME = 'drovalin-karte';

export const KARTE_DOK = 'karte-';

/** It travels in backups and the tiles don't: it may name tiles that this device has never had. */
export interface Offlinekarte extends Dokument {
  readonly aktivitaetId: string;
  readonly stufe?: string;
  readonly anzahl: number;
  /** Only what was newly fetched for this activity. */
  readonly bytes: number;
  readonly geladenAm: string;
  readonly keys: readonly string[];
}

export interface Kartenpunkte {
  readonly quelle: 'route' | 'orte' | null;
  readonly punkte: readonly Position[];
}

export interface Abruf {
  /** Stays true when only single tiles failed. */
  ok: boolean;
  neu: number;
  schon: number;
  fehler: number;
  bytes: number;
  abgebrochen: boolean;
  grund?: string | undefined;
  /** The keys of the tiles that are in the cache now. */
  urls: string[];
  /** Those of them that this fetch has brought. */
  frische: string[];
}

export function keysVon(dok: Dokument | null): string[] {
  return alsListe(dok?.['keys']).filter((key) => typeof key === 'string');
}

/** What the strip of an offline map runs along. */
export function kartenpunkte({ route, planOrte }: Karteninhalt): Kartenpunkte {
  if (route && route.punkte.length >= 2) return { quelle: 'route', punkte: route.punkte };
  return { quelle: planOrte.length > 0 ? 'orte' : null, punkte: planOrte };
}

export function leererAbruf(): Abruf {
  return {
    ok: true,
    neu: 0,
    schon: 0,
    fehler: 0,
    bytes: 0,
    abgebrochen: false,
    urls: [],
    frische: [],
  };
}

export function abrufeZusammen(erster: Abruf, zweiter: Abruf): Abruf {
  return {
    ok: erster.ok && zweiter.ok,
    neu: erster.neu + zweiter.neu,
    schon: erster.schon + zweiter.schon,
    fehler: erster.fehler + zweiter.fehler,
    bytes: erster.bytes + zweiter.bytes,
    abgebrochen: zweiter.abgebrochen,
    grund: erster.grund ?? zweiter.grund,
    urls: [...erster.urls, ...zweiter.urls],
    frische: [...erster.frische, ...zweiter.frische],
  };
}

/** What is left of a fetch for which the device had no room, once its new tiles are deleted. */
export function ohneFrische({ schon, urls, frische }: Abruf): Abruf {
  const alte = urls.filter((key) => !frische.includes(key));
  return { ...leererAbruf(), ok: false, schon, urls: alte, grund: GERAET_VOLL };
}

export function istVollstaendig({ ok, fehler, abgebrochen }: Abruf): boolean {
  return ok && fehler === 0 && !abgebrochen;
}

export function abrufText(abruf: Abruf): string {
  const { neu, schon, abgebrochen, grund, urls } = abruf;
  if (abgebrochen) return `Abgebrochen. ${urls.length} Kacheln sind im Gerät.`;
  if (istVollstaendig(abruf)) {
    return `Fertig: ${urls.length} Kacheln im Gerät (${neu} neu geholt, ${schon} waren schon da).`;
  }
  return `${grund ?? NICHT_GEKLAPPT} ${urls.length} Kacheln sind im Gerät.`;
}
