import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import type { Objekt } from '../../kern/regeln/verlauf.ts';

export type Zaehlerart = (typeof ZAEHLERARTEN)[number];

/** `standard` is the name that a new counter of the kind is offered. */
export const ZAEHLERARTEN = [
  { wert: 'strecke', label: 'Strecke (km)', einheit: 'km', standard: 'Kilometerstand' },
  { wert: 'stunden', label: 'Betriebsstunden (h)', einheit: 'h', standard: 'Betriebsstunden' },
] as const;

/** Keeps its kind and its owner for good; only its name, which lives in its history, changes. */
export interface Zaehler extends Objekt {
  readonly fahrzeugId: string;
  readonly komponenteId: string | null;
  readonly art: Zaehlerart['wert'];
  /** The sharing through which the counter came from the owner of a borrowed vehicle. */
  readonly vomBesitzer?: string;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    zaehler: Zaehler;
  }
}

/** What lists show of the newest reading. */
export interface Kurzstand {
  readonly wert: number;
  readonly datum: string;
  readonly quelle: string;
}

export interface Zaehlereintrag {
  readonly zaehler: Zaehler;
  readonly bezeichnung: string;
  readonly einheit: string;
  readonly art: Zaehler['art'];
  readonly stand: Kurzstand | null;
  readonly standId: string | null;
  readonly komponenteId: string | null;
  /** "Fahrzeug", or the name of the component. */
  readonly besitzer: string;
  readonly label: string;
}

export interface Streckenzaehler {
  readonly id: string;
  readonly bezeichnung: string;
  readonly einheit: string;
  readonly stand: Kurzstand | null;
}

export function zaehlerArt(wert: unknown): Zaehlerart | null {
  return ZAEHLERARTEN.find((art) => art.wert === wert) ?? null;
}

export function artVon({ art }: Zaehler): Zaehlerart {
  return zaehlerArt(art) ?? ZAEHLERARTEN[0];
}

/** Of several distance counters on the vehicle itself, the one that was read last is in use. */
export function streckenzaehlerIn(liste: readonly Zaehlereintrag[]): Streckenzaehler | null {
  const [erster] = liste
    .filter(({ art, komponenteId }) => art === 'strecke' && !komponenteId)
    .sort(
      (a, b) =>
        vergleicheTexte(b.stand?.datum ?? '', a.stand?.datum ?? '') ||
        (b.stand?.wert ?? 0) - (a.stand?.wert ?? 0),
    );
  if (!erster) return null;
  const { zaehler, bezeichnung, einheit, stand } = erster;
  return { id: zaehler.id, bezeichnung, einheit, stand };
}

/** The counter that the next run of a component feeds: after an exchange, the new one. */
export function stundenzaehlerIn(
  liste: readonly Zaehlereintrag[],
  komponenteId: string,
): Zaehlereintrag | null {
  const eigene = liste.filter((z) => z.komponenteId === komponenteId && z.art === 'stunden');
  const nachAlter = eigene.sort((a, b) =>
    vergleicheTexte(a.zaehler.erstelltAm, b.zaehler.erstelltAm),
  );
  return nachAlter.at(-1) ?? null;
}
