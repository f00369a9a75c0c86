/*
 * Defines which views and periods the cockpit rotation knows, and turns stored documents and form
 * input into valid settings. Both sources share the same checks but differ on bad values: a stored
 * document silently gets defaults, while the form is refused with a message per field. The order
 * of the chosen views is the order of the rotation.
 */
import { absage, type Ergebnis, type Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { pluralisiert } from '../../../kern/regeln/hilfen/zahlen.ts';
import { alsText, type Rohwerte } from '../../../kern/regeln/werte.ts';

/** A view is one of the three pages, or lies above them. */
export const ANSICHTEN = [
  { id: 'info', name: 'Info (erste Seite)', kurz: 'Info', seite: 0 },
  { id: 'knoepfe', name: 'Knöpfe', kurz: 'Knöpfe', seite: 1 },
  { id: 'mehr', name: 'Motoren, Zähler und Tagesabschluss', kurz: 'Mehr', seite: 2 },
  { id: 'karte', name: 'Karte', kurz: 'Karte', seite: null },
  { id: 'ereignisse', name: 'Ereignisse', kurz: 'Ereignisse', seite: null },
] as const;

export type Ansicht = (typeof ANSICHTEN)[number];
export type AnsichtId = Ansicht['id'];

export interface Einstellung {
  readonly an: boolean;
  /** Seconds from one view to the next. */
  readonly takt: number;
  /**
   * Must hold each view once, because `naechste` finds its place by the first match. With info,
   * karte, info, mehr the rotation would never get to mehr.
   */
  readonly ansichten: readonly AnsichtId[];
}

export const TAKT_MIN = 10;
export const TAKT_MAX = 120;
export const TAKT_SCHRITT = 10;
export const TAKT_STANDARD = 30;
export const STANDARD_ANSICHTEN: readonly AnsichtId[] = ['info', 'knoepfe', 'mehr'];

/** The keys of the form's places, one for each view that there is. */
export const PLAETZE = ANSICHTEN.map((_, i) => `platz${i + 1}`);

export function ansichtHolen(id: unknown): Ansicht | null {
  return ANSICHTEN.find((ansicht) => ansicht.id === id) ?? null;
}

export function ansichtBekannt(id: unknown): id is AnsichtId {
  return ansichtHolen(id) !== null;
}

/**
 * Keeps the order of first appearance: karte, radar, karte, info becomes karte, info. Anything but
 * an array counts as empty.
 */
export function ansichtenGueltig(liste: unknown): AnsichtId[] {
  return Array.isArray(liste) ? [...new Set(liste.filter(ansichtBekannt))] : [];
}

/**
 * Both ends are included: (120 - 10) / 10 + 1 gives 12 periods. The span has to be a multiple of
 * the step for the last one to be `TAKT_MAX`.
 */
export function taktListe(): number[] {
  const length = (TAKT_MAX - TAKT_MIN) / TAKT_SCHRITT + 1;
  return Array.from({ length }, (_, i) => TAKT_MIN + i * TAKT_SCHRITT);
}

/**
 * Compares as numbers, so '90' from a form and a stored 90 both match. No period is 0, which lets
 * callers test the result with `!takt`.
 */
export function taktGueltig(wert: unknown): number | null {
  return taktListe().find((takt) => takt === Number(alsText(wert))) ?? null;
}

export function taktText(sekunden: number): string {
  const [minuten, rest] = [Math.floor(sekunden / 60), sekunden % 60];
  if (minuten === 0) return `${rest} Sekunden`;
  if (rest > 0) return `${minuten} Min. ${rest} Sek.`;
  return pluralisiert(minuten, 'Minute', 'Minuten');
}

export function standard(): Einstellung {
  // Copies the list, so that no caller holds the shared constant.
  return { an: false, takt: TAKT_STANDARD, ansichten: [...STANDARD_ANSICHTEN] };
}

/** Whatever a stored document lacks or has wrong gets its default. */
export function lesen(dokument: Rohwerte | null | undefined): Einstellung {
  const ansichten = ansichtenGueltig(dokument?.['ansichten']);
  return {
    an: dokument?.['an'] === true,
    takt: taktGueltig(dokument?.['takt']) ?? TAKT_STANDARD,
    ansichten: ansichten.length > 0 ? ansichten : standard().ansichten,
  };
}

export function ausFormular(werte: Rohwerte): Ergebnis<{ einstellung: Einstellung }> {
  const takt = taktGueltig(werte['takt']);
  const ansichten = ansichtenGueltig(PLAETZE.map((platz) => werte[platz]));
  const fehler: Meldungen = {};
  if (!takt) fehler['takt'] = 'Bitte einen Takt aus der Liste wählen (10 bis 120 Sekunden).';
  if (ansichten.length === 0) fehler['platz1'] = 'Bitte mindestens eine Ansicht wählen.';
  // Comes after both checks, so the user sees both messages at once. It also tells TypeScript that
  // `takt` is a number from here on.
  if (!takt || ansichten.length === 0) return absage(fehler);
  const an = werte['an'] === 'an' || werte['an'] === true;
  return { ok: true, einstellung: { an, takt, ansichten } };
}

export function naechste(
  ansichten: readonly AnsichtId[] | null | undefined,
  aktuell: AnsichtId | null,
): AnsichtId | null {
  if (!ansichten) return null;
  // After the last view the index runs past the end and the first one follows. A view that is not
  // in the list has index -1, and -1 + 1 also leads to the first. An empty list gives null.
  return (aktuell && ansichten[ansichten.indexOf(aktuell) + 1]) ?? ansichten[0] ?? null;
}
