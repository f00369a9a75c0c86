import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { vergleicheNamen } from '../../kern/regeln/sortierung.ts';
import type { Objekt, VerlaufEintrag, Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import type { Bezug } from '../../werkstatt/regeln/bezug.ts';
import type { Vorgang } from '../../werkstatt/regeln/vorgang/vorgang.ts';
import type { Dateikopf } from './datei.ts';
import { artIndex, artLabel } from './dokumente.ts';

/** Where a document is filed, for good: at a vehicle, and there perhaps at one of these. */
export interface Ablageort {
  readonly fahrzeugId: string;
  readonly komponenteId?: string | null;
  readonly vorgangId?: string | null;
  readonly kostenId?: string | null;
}

/** A file or a link. What is said about it lives in its history, its file in a store of its own. */
export interface Fahrzeugdokument extends Objekt, Ablageort {
  /** On a copy that a borrower got from the owner: the lending, and the files held at the service. */
  readonly vomBesitzer?: string;
  readonly leihDateien?: readonly Dateikopf[];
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

export interface DokumentGeladen extends Bezug {
  readonly dokument: Fahrzeugdokument;
  readonly aktuell: VerlaufEintrag;
  readonly verlauf: readonly Verlaufsschritt<VerlaufEintrag>[];
  readonly datei: Dateikopf | null;
  readonly vorgang: Vorgang | null;
  readonly vorgangAktuell: VerlaufEintrag | null;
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

/** Whether name, kind, owner, case or note hold the text; without a component the vehicle owns it. */
export function passtZurSuche(x: Dokumentstand, fahrzeugName: string, suche: string): boolean {
  const { art, notiz } = x.aktuell.werte;
  const angaben = [nameVon(x), artLabel(art), x.besitzer ?? fahrzeugName, x.vorgangName, notiz];
  return angaben.filter(Boolean).join(' ').toLowerCase().includes(suche.trim().toLowerCase());
}
