import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import type { Objekt, VerlaufEintrag } from '../../kern/regeln/verlauf.ts';
import type { Dateiangaben } from './datei.ts';
import { artIndex } from './dokumente.ts';

/** A file or a link kept with a vehicle, and there perhaps with a component, a case or a cost post. */
export interface Fahrzeugdokument extends Objekt {
  readonly fahrzeugId: string;
  readonly komponenteId?: string | null;
  readonly vorgangId?: string | null;
  readonly kostenId?: string | null;
  /** On a copy that a borrower got from the owner: the lending, and the files held at the service. */
  readonly vomBesitzer?: string;
  readonly leihDateien?: readonly Dateiangaben[];
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    dokumente: Fahrzeugdokument;
  }
}

export interface Dokumentstand {
  readonly dokument: Fahrzeugdokument;
  readonly aktuell: VerlaufEintrag;
  readonly komponenteId: string | null;
  /** The name of the component. */
  readonly besitzer: string | null;
  readonly vorgangId: string | null;
  readonly vorgangName: string | null;
  readonly kostenId: string | null;
}

/** `namen` holds those of the components and cases by identifier. */
export function dokumentstand(
  dokument: Fahrzeugdokument,
  aktuell: VerlaufEintrag,
  namen: ReadonlyMap<string, string>,
): Dokumentstand {
  const { komponenteId = null, vorgangId = null, kostenId = null } = dokument;
  return {
    dokument,
    aktuell,
    komponenteId,
    besitzer: komponenteId && (namen.get(komponenteId) ?? 'Komponente'),
    vorgangId,
    vorgangName: vorgangId && (namen.get(vorgangId) ?? 'Vorgang'),
    kostenId,
  };
}

/** The vehicle's documents, then those of each component; within these by kind and by name. */
export function nachAblage(a: Dokumentstand, b: Dokumentstand): number {
  return (
    Number(Boolean(a.komponenteId)) - Number(Boolean(b.komponenteId)) ||
    vergleicheNamen(a.besitzer, b.besitzer) ||
    artIndex(a.aktuell.werte['art']) - artIndex(b.aktuell.werte['art']) ||
    vergleicheNamen(nameVon(a), nameVon(b))
  );
}

/** What is filed at a component or, for null, at the vehicle itself, and at no case or cost post. */
export function eigeneDokumente(
  liste: readonly Dokumentstand[],
  komponenteId: string | null,
): Dokumentstand[] {
  return liste.filter((x) => x.komponenteId === komponenteId && !x.vorgangId && !x.kostenId);
}
