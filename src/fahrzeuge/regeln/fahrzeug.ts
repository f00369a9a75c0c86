import type { Geliehen } from '../../freigaben/regeln/leihe.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import type { Eintrag, Objekt } from '../../kern/regeln/verlauf.ts';
import type { Werte } from '../../kern/regeln/werte.ts';

/** Identity and kind of a vehicle. Its values live in numbered entries of their own store. */
export interface Fahrzeug extends Objekt {
  /** May name a kind that this device does not have. */
  readonly art: string;
  readonly artWechsel?: readonly Artwechsel[];
  /** There while the vehicle is given away: it stays readable but cannot be chosen or changed. */
  readonly abgabe?: Abgabe;
  readonly abgabeVerlauf?: readonly FruehereAbgabe[];
  /** There on a borrowed vehicle. */
  readonly geliehen?: Geliehen;
  readonly uebernommen?: Uebernahme;
}

export interface Artwechsel {
  readonly von: string;
  readonly nach: string;
  readonly am: string;
  readonly eintragNr: number;
}

export interface Abgabe {
  readonly datum: string;
  readonly grund: string;
  readonly notiz: string | null;
  readonly erfasstAm: string;
}

export interface FruehereAbgabe extends Abgabe {
  readonly zurueckAm: string;
}

/** Where a vehicle came from that was taken over with the file of its former owner. */
export interface Uebernahme {
  readonly am: string;
  readonly uebergabeId: string;
  readonly abgabeDatum: string;
  readonly grund: string;
  readonly app?: string | null;
}

/**
 * All values of a vehicle at one time, also those of fields that only an earlier kind had: they are
 * not shown, and come back with that kind.
 */
export interface Fahrzeugeintrag extends Eintrag {
  readonly fahrzeugId: string;
  /** Older and imported entries may lack it. */
  readonly art?: string;
  /** On an entry that changed the kind. */
  readonly artVorher?: string;
}

export interface Fahrzeugstand {
  readonly fahrzeug: Fahrzeug;
  readonly aktuell: Fahrzeugeintrag;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Saetze {
    fahrzeuge: Fahrzeug;
    eintraege: Fahrzeugeintrag;
  }
}

/** The vehicle that another one travels with. Every kind has it beside its own fields. */
export const ZUORDNUNG_FELD: Feld = { key: 'hauptfahrzeugId', label: 'Gehört zu', typ: 'text' };

/** The name of a vehicle that is not in the data room. */
export const ANDERES_FAHRZEUG = 'ein anderes Fahrzeug';

export function nameVon({ aktuell }: { readonly aktuell: Pick<Eintrag, 'werte'> }): string {
  return String(aktuell.werte['bezeichnung'] ?? '');
}

export function hauptfahrzeugVon(werte: Werte): string | null {
  const id = werte[ZUORDNUNG_FELD.key];
  return typeof id === 'string' && id !== '' ? id : null;
}
