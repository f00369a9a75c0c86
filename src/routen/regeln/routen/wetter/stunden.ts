/** The hourly series of a service's answer, read without trusting any of it. */
import { alsListe, istTafel } from '../../../../kern/regeln/werte.ts';
import { runden } from '../../../../kern/regeln/zahl.ts';
import { zahl } from '../zahl.ts';

/** Every series runs beside `time`, which holds seconds since 1970. */
export type Stunden = Readonly<Record<string, unknown>> & { readonly time: readonly unknown[] };

/** Reads one series at one hour, or so many hours later. */
export type Ablesung = (reihe: string, stellen: number, spaeter?: number) => number | null;

const HOECHSTER_ABSTAND_S = 5400;

export function stundenVon(antwort: unknown): Stunden | null {
  const hourly = istTafel(antwort) ? antwort['hourly'] : null;
  if (!istTafel(hourly)) return null;
  const { time } = hourly;
  return Array.isArray(time) ? { ...hourly, time } : null;
}

/** The hours that several answers for one place tell; of one that two of them know the later answer counts. */
export function stundenVereint(antworten: readonly unknown[]): { hourly: Stunden } | null {
  const alle = antworten.flatMap((antwort) => stundenVon(antwort) ?? []);
  if (alle.length === 0) return null;
  const jeStunde = new Map(
    alle.flatMap((stunden) => stunden.time.map((zeit, i) => [zahl(zeit), { stunden, i }] as const)),
  );
  const zeilen = [...jeStunde].sort(([a], [b]) => (a ?? 0) - (b ?? 0));
  const reihen = new Set(alle.flatMap(Object.keys));
  const reihe = (name: string) =>
    zeilen.map(([, { stunden, i }]) => alsListe(stunden[name])[i] ?? null);
  const hourly = Object.fromEntries([...reihen].map((name) => [name, reihe(name)]));
  return { hourly: { ...hourly, time: reihe('time') } };
}

/** Reads at the hour nearest to a moment, the later of two; nothing when none is near enough. */
export function zurStunde(antwort: unknown, sek: number): Ablesung | null {
  const stunden = stundenVon(antwort);
  if (!stunden) return null;
  const abstaende = stunden.time.map((zeit) => Math.abs((zahl(zeit) ?? Infinity) - sek));
  const kleinster = abstaende.reduce((a, b) => Math.min(a, b), Infinity);
  if (!(kleinster <= HOECHSTER_ABSTAND_S)) return null;
  const stunde = abstaende.lastIndexOf(kleinster);
  return (reihe, stellen, spaeter = 0) => {
    const wert = zahl(alsListe(stunden[reihe])[stunde + spaeter]);
    return wert === null ? null : runden(wert, stellen);
  };
}
