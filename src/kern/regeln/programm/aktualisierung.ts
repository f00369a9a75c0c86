import { istTafel } from '../werte.ts';
import { LINK_ANFANG } from './bau.ts';

/** The newest version of the Android app and the address of its package file. */
export interface Angebot {
  readonly version: string;
  readonly apk: string;
}

/** The three numbers of a version, or none when the text is not of that form. */
export function teile(v: unknown): readonly [number, number, number] | null {
  const gelesen = /^(\d+)\.(\d+)\.(\d+)$/.exec(String(v ?? '').trim());
  return gelesen && [Number(gelesen[1]), Number(gelesen[2]), Number(gelesen[3])];
}

/** −1 when `a` is older than `b`, 1 when it is newer, 0 when equal or when either is unreadable. */
export function vergleichen(a: unknown, b: unknown): -1 | 0 | 1 {
  const [links, rechts] = [teile(a), teile(b)];
  if (!links || !rechts) return 0;
  for (const stelle of [0, 1, 2] as const) {
    if (links[stelle] !== rechts[stelle]) return links[stelle] < rechts[stelle] ? -1 : 1;
  }
  return 0;
}

/**
 * Reads the answer to the question for the newest version. An unreadable version, or a package that
 * lies elsewhere than on the maker's site, makes it worthless.
 */
export function lesen(antwort: unknown, linkAnfang = LINK_ANFANG): Angebot | null {
  if (!istTafel(antwort)) return null;
  if (antwort.status !== undefined && antwort.status !== null && antwort.status !== 200)
    return null;
  const inhalt = typeof antwort.daten === 'string' ? ausJson(antwort.daten) : antwort.daten;
  if (!istTafel(inhalt) || !teile(inhalt.version) || typeof inhalt.apk !== 'string') return null;
  const apk = inhalt.apk.trim();
  if (!istLinkAnfang(linkAnfang) || !apk.startsWith(linkAnfang) || /\s/.test(apk)) return null;
  return { version: String(inhalt.version).trim(), apk };
}

/** Anything less would let a package from anywhere through. */
export function istLinkAnfang(adresse: string): boolean {
  return /^https:\/\/[^/\s]+\/(\S*\/)?$/.test(adresse);
}

function ausJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
