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

/** What the logbook of a trip knows, whatever its plan says. */
export interface Fahrtstand {
  /** It was set off on one of its days, before the planned hour. */
  readonly begonnen?: boolean;
  /** Its vehicle has departed, and no arrival has followed. */
  readonly unterwegs?: boolean;
}

/**
 * The first and the last minute both belong to the activity. Whoever has set off early is on the way,
 * and whoever has not arrived still is.
 */
export function status(
  werte: Zeitraum & { readonly status?: string },
  jetzt: string,
  { begonnen = false, unterwegs = false }: Fahrtstand = {},
): Aktivitaetsstatus {
  if (werte.status === 'storniert') return 'storniert';
  if (jetzt < von(werte)) return begonnen && stehtBevor(werte, jetzt) ? 'laeuft' : 'geplant';
  return unterwegs || jetzt <= bis(werte) ? 'laeuft' : 'vorbei';
}

/** It begins today or tomorrow: elsewhere that day may have come. */
export function stehtBevor(werte: Zeitraum, jetzt: string): boolean {
  return jetzt < von(werte) && (tageZwischen(jetzt.slice(0, 10), werte.vonDatum) ?? 2) < 2;
}

/** A trip as it was loaded, alone or in the list of all. */
interface Reise {
  readonly aktuell: { readonly werte: Zeitraum & { readonly status?: string } };
  readonly unterwegs: boolean;
}

/**
 * Whether a trip is on: on its days, as long as nobody has arrived, and in the night after the last
 * day also for those who have noted no departure.
 */
export function dauertAn(reise: Reise, heute: string): boolean {
  const { status, vonDatum, bisDatum } = reise.aktuell.werte;
  if (status === 'storniert' || heute < vonDatum) return false;
  return heute <= bisDatum || reise.unterwegs || tageZwischen(bisDatum, heute) === 1;
}

/** It is on beyond its last day: nothing comes into its logbook by itself until the end is moved. */
export function istUeberzogen(reise: Reise, heute: string): boolean {
  return heute > reise.aktuell.werte.bisDatum && dauertAn(reise, heute);
}

/** The plan with one more day in it; a moved end has no set hour. */
export function mitTag<Z extends Zeitraum>(werte: Z, tag: string): Z {
  if (tag < werte.vonDatum) return { ...werte, vonDatum: tag, vonZeit: null };
  return tag > werte.bisDatum ? { ...werte, bisDatum: tag, bisZeit: null } : werte;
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
