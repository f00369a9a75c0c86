import { vergleicheTexte } from '../../../kern/regeln/sortierung.ts';
import type { Verlaufsschritt } from '../../../kern/regeln/verlauf.ts';
import type { Glied } from '../../../zaehler/regeln/folge.ts';
import type { Zaehlereintrag } from '../../../zaehler/regeln/zaehler.ts';
import type { Bezug } from '../bezug.ts';
import type { Durchfuehrung, Frist, Fristeintrag, Fristwerte } from './frist.ts';
import { type Berechnung, berechne } from './rechnen.ts';

export interface Friststatus extends Berechnung {
  /** The completion that the deadline counts from; missing when there is none. */
  readonly letzte?: Durchfuehrung;
  readonly grund?: string;
}

export interface Friststand {
  readonly frist: Frist;
  readonly aktuell: Fristeintrag;
  /** The counter that the deadline follows. */
  readonly zaehler: Zaehlereintrag | null;
  readonly status: Friststatus;
}

/** Among the deadlines of a vehicle, those of a part that it no longer has rest. */
export interface Listenfrist extends Friststand {
  readonly ruht: boolean;
}

export interface FristGeladen extends Friststand, Bezug {
  readonly verlauf: readonly Verlaufsschritt<Fristeintrag>[];
  /** The latest date first. */
  readonly durchfuehrungen: readonly Durchfuehrung[];
  readonly letzte: Durchfuehrung | null;
  /** The counters that it has followed, where one has taken the place of another. */
  readonly folge: readonly Glied[];
  readonly zaehlerListe: readonly Zaehlereintrag[];
}

export interface Fristenzahlen {
  readonly ueberfaellig: number;
  readonly bald: number;
  readonly unbekannt: number;
}

export function statusZu(
  werte: Fristwerte,
  letzte: Durchfuehrung | null,
  stand: { readonly wert: number } | null,
  heute: string,
): Friststatus {
  if (letzte) return { ...berechne({ werte, letzte, stand, heute }), letzte };
  const grund = 'Es gibt noch keine Erledigung als Ausgangswert.';
  return { status: 'unbekannt', kalender: null, zaehler: null, grund };
}

/** A deadline that rests is shown at its part as it is; it counts nowhere and presses nobody. */
export function zaehlende<F extends { readonly ruht: boolean }>(fristen: readonly F[]): F[] {
  return fristen.filter(({ ruht }) => !ruht);
}

export function fristenZaehlen(status: readonly Berechnung[]): Fristenzahlen {
  const anzahl = (wert: Berechnung['status']) => status.filter((s) => s.status === wert).length;
  return {
    ueberfaellig: anzahl('ueberfaellig'),
    bald: anzahl('bald'),
    unbekannt: anzahl('unbekannt'),
  };
}

/**
 * The completion that a deadline counts from, given its entries in their order. A reading that was
 * taken from another counter says nothing about the present one, and so counts as missing.
 */
export function ausgangspunkt(
  durchfuehrungen: readonly Durchfuehrung[],
  eintraege: readonly Fristeintrag[],
): Durchfuehrung | null {
  const letzte = letzteDurchfuehrung(durchfuehrungen.filter((d) => !d.nichtAngenommen));
  if (!letzte) return null;
  const damals = zaehlerDamals(letzte, eintraege);
  const jetzt = eintraege.at(-1)?.werte.zaehlerId;
  return damals && jetzt && damals !== jetzt ? { ...letzte, zaehlerstand: null } : letzte;
}

/** The counter that the deadline followed when the completion was written. */
export function zaehlerDamals(
  { art, erstelltAm }: Durchfuehrung,
  eintraege: readonly Fristeintrag[],
): string | null {
  const galt = art !== 'ausgangswert' && eintraege.findLast((e) => e.erstelltAm <= erstelltAm);
  return (galt || eintraege[0])?.werte.zaehlerId ?? null;
}

/** The latest by its date: one that is entered afterwards for an earlier day changes nothing. */
export function letzteDurchfuehrung(liste: readonly Durchfuehrung[]): Durchfuehrung | null {
  return neuesteZuerst(liste)[0] ?? null;
}

export function neuesteZuerst(liste: readonly Durchfuehrung[]): Durchfuehrung[] {
  return liste
    .toSorted(
      (a, b) =>
        vergleicheTexte(a.datum ?? '', b.datum ?? '') ||
        vergleicheTexte(a.erstelltAm, b.erstelltAm),
    )
    .reverse();
}
