import type { Satz } from '../../../kern/regeln/saetze.ts';
import { alsListe } from '../../../kern/regeln/werte.ts';

/** A kind of the user's own; its fields come from the node above it. */
export interface EigeneArt extends Satz {
  readonly name: string;
  readonly eltern: string;
}

/** What the user changed on a kind, built-in or own. A property is there once it was set. */
export interface Ueberschreibung {
  readonly name?: string;
  readonly ausgeblendet?: boolean;
  readonly geloescht?: boolean;
}

/** A suitability point created on this device. With `vorgabe` it counts like a built-in one. */
export interface Eignungspunkt extends Satz {
  readonly name: string;
  readonly vorgabe: boolean;
}

/** Everything the user made of the tree of vehicle kinds. */
export interface Anpassungen {
  readonly eigene: readonly EigeneArt[];
  readonly ueberschreibung: ReadonlyMap<string, Ueberschreibung>;
  readonly eignung: readonly Eignungspunkt[];
}

export interface FahrzeugartenDokument extends Satz {
  readonly id: 'fahrzeugarten';
  readonly eigene: readonly EigeneArt[];
  readonly ueberschreibung: { readonly [artId: string]: Ueberschreibung };
  readonly eignung?: readonly Eignungspunkt[];
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    fahrzeugarten: FahrzeugartenDokument;
  }
}

export const KEINE_ANPASSUNGEN: Anpassungen = {
  eigene: [],
  ueberschreibung: new Map(),
  eignung: [],
};

/** The document may come from an older version or from a backup, so a part may be missing. */
export function ausDokument(
  dokument: Partial<FahrzeugartenDokument> | null | undefined,
): Anpassungen {
  return {
    eigene: benannte<EigeneArt>(dokument?.eigene),
    ueberschreibung: new Map(Object.entries(dokument?.ueberschreibung ?? {})),
    eignung: benannte<Eignungspunkt>(dokument?.eignung).map((punkt) => ({
      ...punkt,
      vorgabe: punkt.vorgabe === true,
    })),
  };
}

export function alsDokument(anpassungen: Anpassungen): FahrzeugartenDokument {
  const { eigene, ueberschreibung, eignung } = anpassungen;
  return {
    id: 'fahrzeugarten',
    eigene,
    ueberschreibung: Object.fromEntries(ueberschreibung),
    ...(eignung.length > 0 && { eignung }),
  };
}

function benannte<T extends Satz & { readonly name: string }>(liste: unknown): T[] {
  return (alsListe(liste) as readonly (T | null)[]).filter(
    (eintrag): eintrag is T => !!eintrag?.id && !!eintrag.name,
  );
}
