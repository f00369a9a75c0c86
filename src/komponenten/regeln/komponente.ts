import { type Fahrzeug, type Fahrzeugeintrag, nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { datum } from '../../kern/regeln/hilfen/index.ts';
import { neueId } from '../../kern/regeln/kennung.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import type { Eintrag, Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import { alsText, type Werte } from '../../kern/regeln/werte.ts';

/** Whoever writes components or their entries holds this queue, or two would take one number. */
export const KOMPONENTENSCHLANGE = 'komponenten';

/** Where a component sits: directly at the vehicle with a kind, or under another one without. */
export interface Platz {
  readonly parentId: string | null;
  readonly art: string | null;
}

/** Identity and place of a component. Its values live in numbered entries of their own store. */
export interface Komponente extends Satz, Platz {
  readonly fahrzeugId: string;
  readonly erstelltAm: string;
  readonly ausgeblendet?: true;
  /** A borrower added it, and it goes back to the owner with the vehicle. */
  readonly bleibt?: true;
  /** The share through which it was copied from the owner of a borrowed vehicle. */
  readonly vomBesitzer?: string;
}

export interface Komponenteneintrag extends Eintrag {
  readonly komponenteId: string;
  /** A borrower's change of the owner's component: it goes back to the owner. */
  readonly leihAenderung?: true;
  readonly sichtbarkeit?: 'ausgeblendet' | 'eingeblendet';
  readonly verschoben?: Verschiebung;
}

/** A move. Its two texts keep the names as they were at the time. */
export interface Verschiebung {
  readonly von: string;
  readonly nach: string;
  readonly vonParentId: string | null;
  readonly nachParentId: string | null;
  readonly vonArt: string | null;
  readonly nachArt: string | null;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    komponenten: Komponente;
    komponenteneintraege: Komponenteneintrag;
  }
}

export interface Komponentenstand {
  readonly komponente: Komponente;
  readonly aktuell: Komponenteneintrag;
}

/** A member of a vehicle's list of components. */
export interface KomponenteMitEintraegen extends Komponentenstand {
  /** Oldest entry first. */
  readonly eintraege: readonly Komponenteneintrag[];
}

export interface KomponenteGeladen extends Komponentenstand {
  /** Newest entry first. */
  readonly verlauf: readonly Verlaufsschritt<Komponenteneintrag>[];
  /** From the main component down to the parent. */
  readonly weg: readonly Komponentenstand[];
  readonly kinder: readonly (Komponentenstand & { readonly anzahlKinder: number })[];
  readonly fahrzeug: Fahrzeug;
  readonly fahrzeugAktuell: Fahrzeugeintrag;
  /** The shell: 3 for a main component, one more for each level below. */
  readonly tiefe: number;
  /** All components of the vehicle. Loading reads them anyway, so nobody has to a second time. */
  readonly alle: readonly KomponenteMitEintraegen[];
}

/** Builds the entry that follows the given one, or the first of a new component. */
export function neuerKomponenteneintrag(
  komponenteId: string,
  bisher: Komponenteneintrag | null,
  werte: Werte,
  jetzt: string,
): Komponenteneintrag {
  return {
    id: neueId('ke'),
    komponenteId,
    nr: (bisher?.nr ?? 0) + 1,
    werte,
    quelle: 'hand',
    korrekturZu: bisher?.id ?? null,
    erstelltAm: jetzt,
  };
}

/** The user's change of the values. On a component of the owner it is marked to go back to him. */
export function folgeeintrag(
  { komponente, aktuell }: Komponentenstand,
  werte: Werte,
  jetzt: string,
): Komponenteneintrag {
  const eintrag = neuerKomponenteneintrag(komponente.id, aktuell, werte, jetzt);
  return komponente.vomBesitzer ? { ...eintrag, leihAenderung: true } : eintrag;
}

/** On a borrowed vehicle: whether a new part there can stay. Under the borrower's own it is his. */
export function gehoertZumFahrzeug(oben: Komponente | null | undefined): boolean {
  return !oben || Boolean(oben.vomBesitzer || oben.bleibt);
}

export function findeKomponente<K extends Komponentenstand>(
  liste: readonly K[],
  id: string | null | undefined,
): K | null {
  return liste.find(({ komponente }) => komponente.id === id) ?? null;
}

export function komponentenName(
  liste: readonly Komponentenstand[],
  id: string | null | undefined,
): string {
  const stand = findeKomponente(liste, id);
  return stand ? listenname(stand) : 'Komponente';
}

/** A part that was taken out stands in lists beside its successor, often with the same name. */
export function listenname(stand: Pick<Komponentenstand, 'aktuell'>): string {
  const am = alsText(stand.aktuell.werte['ausgebautAm']);
  return am ? `${nameVon(stand)}, ausgebaut am ${datum(am)}` : nameVon(stand);
}

/** A component whose removal is still to come is in the vehicle until that day. */
export function ausgebautBis(
  { aktuell }: Pick<Komponentenstand, 'aktuell'>,
  heute: string,
): boolean {
  const am = alsText(aktuell.werte['ausgebautAm']);
  return am !== '' && am <= heute;
}

/** Any date of removal counts, also one that is still to come. */
export function istAusgebaut({ aktuell }: Komponentenstand): boolean {
  return Boolean(aktuell.werte['ausgebautAm']);
}
