// An open list is a shipped template, the user's own entries and the marks of the hidden ones.

import { klon } from '../../kern/regeln/klon.ts';
import { gleichText } from '../../kern/regeln/sortierung.ts';
import { alsListe, istTafel, nurText } from '../../kern/regeln/werte.ts';
import { nurTexte } from './texte.ts';

/** The key of a shipped entry is its name, that of an own entry an identifier. */
export type Benannt = { readonly wert: string; readonly label: string };

export type Listendokument<Eigener> = {
  readonly id: string;
  readonly eigene: readonly (Eigener & { readonly erstelltAm?: string })[];
  readonly ausgeblendet: readonly string[];
};

/** The document as the store gives it: perhaps none, perhaps without its lists. */
export type Gespeichert<Dokument> = Partial<Dokument> | null | undefined;

export type Listeneintrag<E = Benannt> = E & {
  readonly eigen: boolean;
  readonly ausgeblendet: boolean;
};

/** A working copy of the stored document, or a new one, with both its lists present. */
export function listenDok<D extends Listendokument<unknown>>(dok: Gespeichert<D>, id: string): D {
  const { eigene, ausgeblendet } = dok ?? {};
  return klon({
    ...dok,
    id,
    eigene: alsListe(eigene).filter(istTafel),
    ausgeblendet: nurTexte(ausgeblendet),
  } as unknown as D);
}

/** The template in its order, then those own entries that have a name, in the order of creation. */
export function offeneListe<Eigener, E extends Benannt>(
  vorlage: readonly E[],
  dok: Gespeichert<Listendokument<Eigener>>,
  eintragAus: (eigener: Eigener) => E,
): Listeneintrag<E>[] {
  const { eigene, ausgeblendet } = listenDok(dok, '');
  const markiert = (eintrag: E, eigen: boolean) => ({
    ...eintrag,
    eigen,
    ausgeblendet: ausgeblendet.includes(eintrag.wert),
  });
  return [
    ...vorlage.map((eintrag) => markiert(eintrag, false)),
    ...eigene.map((eigener) => markiert(eintragAus(eigener), true)),
  ].filter(({ label }) => nurText(label));
}

export function benannt(name: string): Benannt {
  return { wert: name, label: name };
}

export function sichtbareNamen(liste: readonly Listeneintrag[]): string[] {
  return liste.filter(({ ausgeblendet }) => !ausgeblendet).map(({ label }) => label);
}

export function nachName<E extends Benannt>(liste: readonly E[], name: unknown): E | null {
  return liste.find(({ label }) => gleichText(label, name)) ?? null;
}

/**
 * The list behind the names that a component carries. Components travel between devices and own
 * entries do not, so what a component carries is valid for it wherever it is.
 */
export function mitGetragenen(liste: readonly Benannt[], namen: readonly unknown[]): Benannt[] {
  return [...nurTexte(namen).map(benannt), ...liste];
}

export function mitEigenem<D extends Listendokument<unknown>>(
  dok: D,
  eigener: D['eigene'][number],
): D {
  return { ...dok, eigene: [...dok.eigene, eigener] };
}

export function mitAusblendung<D extends Listendokument<unknown>>(
  dok: D,
  wert: string,
  ausblenden: boolean,
): D {
  const andere = dok.ausgeblendet.filter((bisher) => bisher !== wert);
  return { ...dok, ausgeblendet: ausblenden ? [...andere, wert] : andere };
}
