import { vergleicheTexte } from '../../kern/regeln/sortierung.ts';
import { alsText } from '../../kern/regeln/werte.ts';
import { type Auswertung, auswerten } from './reisecheck/index.ts';
import type { Reisecheck } from './saetze.ts';

/** What lists show of a check, whose answer is far too large to be read for them. */
export interface Checkauszug
  extends Auswertung,
    Pick<Reisecheck, 'id' | 'aktivitaetId' | 'fahrzeugId' | 'erstelltAm' | 'stand'> {
  readonly art: Reisecheck['art'] | null;
  readonly abschnittId: string | null;
  readonly land: string;
  readonly recherche: string;
}

export interface Checkzeile extends Checkauszug {
  /** The request would be another one now; null while none can be built. */
  readonly veraltet: boolean | null;
}

export function checkauszug(check: Reisecheck): Checkauszug {
  const { id, aktivitaetId, fahrzeugId, stand, ergebnis } = check;
  return {
    id,
    aktivitaetId,
    fahrzeugId,
    stand,
    erstelltAm: alsText(check.erstelltAm),
    art: check.art ?? null,
    abschnittId: check.abschnittId ?? null,
    land: alsText(check.land),
    recherche: alsText(ergebnis?.recherche),
    ...auswerten(ergebnis ?? {}),
  };
}

export function rcZeile(auszug: Checkauszug, jetzt: string | null): Checkzeile {
  return { ...auszug, veraltet: jetzt === null ? null : auszug.stand !== jetzt };
}

/** The checks of a whole activity, or those of one of its days. */
export function istCheckVon(aktivitaetId: string, abschnittId: string | null) {
  return (auszug: Checkauszug) =>
    auszug.aktivitaetId === aktivitaetId && auszug.abschnittId === abschnittId;
}

export function neuesterZuerst(
  a: { readonly erstelltAm: string },
  b: { readonly erstelltAm: string },
): number {
  return vergleicheTexte(b.erstelltAm, a.erstelltAm);
}
