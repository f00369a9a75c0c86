import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import { tageZwischen, weltMinute } from '../../../kern/regeln/zeit.ts';
import type { Zeitraum } from '../aktivitaet.ts';

export type Aktivitaetsstatus = 'laeuft' | 'geplant' | 'vorbei' | 'storniert';

/** A local date-time; without a time the first minute of the day, as an end its last. */
export function zeitpunkt(
  datum: string | null | undefined,
  zeit: string | null | undefined,
  alsEnde = false,
): string | null {
  return datum ? `${datum}T${zeit || (alsEnde ? '23:59' : '00:00')}` : null;
}

export function von(werte: Zeitraum): string {
  return zeitpunkt(werte.vonDatum, werte.vonZeit) ?? '';
}

export function bis(werte: Zeitraum): string {
  return zeitpunkt(werte.bisDatum, werte.bisZeit, true) ?? '';
}

/**
 * The first and the last minute both belong to the activity. Whoever has set off early is on the way,
 * whatever the plan says; `begonnen` tells whether its logbook has an entry.
 */
export function status(
  werte: Zeitraum & { readonly status?: string },
  jetzt: string,
  begonnen = false,
): Aktivitaetsstatus {
  if (werte.status === 'storniert') return 'storniert';
  if (jetzt < von(werte)) return begonnen && stehtBevor(werte, jetzt) ? 'laeuft' : 'geplant';
  return jetzt <= bis(werte) ? 'laeuft' : 'vorbei';
}

/** It begins today or tomorrow: elsewhere that day may have come. */
export function stehtBevor(werte: Zeitraum, jetzt: string): boolean {
  return jetzt < von(werte) && (tageZwischen(jetzt.slice(0, 10), werte.vonDatum) ?? 2) < 2;
}

/** Whoever is still out in the night after the last day is on the same trip. */
export function endeteGestern(
  { status, bisDatum }: Zeitraum & { readonly status?: string },
  heute: string,
): boolean {
  return status !== 'storniert' && tageZwischen(bisDatum, heute) === 1;
}

/** Periods that only touch do not overlap. */
export function ueberschneiden(a: Zeitraum, b: Zeitraum): boolean {
  return von(a) < bis(b) && von(b) < bis(a);
}

/** Something that holds from a moment on. */
export interface Beginn {
  /** By the clock of its place. */
  readonly ab: string;
  /** What puts it in order, where that clock may have been set back since. */
  readonly geschehen?: string;
  readonly erstelltAm?: string;
}

/** The entry in force at a time, local or an instant; before the first begins, the one that it begins with. */
export function verantwortlicher<E extends Beginn>(
  eintraege: readonly E[],
  zeit: string,
): E | null {
  const sortiert = nachZeit(eintraege);
  const erster = sortiert[0] && beginn(sortiert[0]);
  const bis = Math.max(weltMinute(zeit), erster ?? 0);
  return sortiert.findLast((eintrag) => beginn(eintrag) <= bis) ?? null;
}

/** Of two with the same moment the later entry holds: it corrects the other. */
export function nachZeit<E extends Beginn>(eintraege: readonly E[]): E[] {
  return eintraege.toSorted((a, b) =>
    beginn(a) === beginn(b)
      ? vergleicheTexte(a.erstelltAm ?? '', b.erstelltAm ?? '')
      : beginn(a) - beginn(b),
  );
}

export function beginn({ ab, geschehen }: Beginn): number {
  return weltMinute(geschehen ?? ab);
}
