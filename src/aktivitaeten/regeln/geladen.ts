import type { Welt } from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import type { Objekt, Verlaufsschritt } from '../../kern/regeln/verlauf.ts';
import type { Reiseketten } from '../../orte/regeln/gebiete/ketten.ts';
import type { AktivitaetEintrag, Benannt } from './aktivitaet.ts';
import type { Aktivitaetsstatus } from './aktivitaeten/zeitraum.ts';
import type { Mitglied } from './besatzung.ts';
import type { AmRuder, Ruderstart, Verantwortungswechsel, Wechsel } from './wechsel.ts';

/** One activity with all that belongs to it: how every subsystem reads it. */
export interface AktivitaetGeladen {
  readonly aktivitaet: Objekt;
  readonly aktuell: AktivitaetEintrag;
  /** Newest first, with names in place of identifiers. */
  readonly verlauf: readonly Verlaufsschritt[];
  readonly status: Aktivitaetsstatus;
  /** Its plan is over, but its vehicle has departed on it, and no arrival has followed. */
  readonly unterwegs: boolean;
  readonly art: Benannt | null;
  /** A vehicle that this device lacks has no kind and counts as one on land. */
  readonly fahrzeug: Benannt & { readonly artId: string | null; readonly welt: Welt };
  readonly gebiet: Benannt | null;
  /** The areas that the planned places lie in. */
  readonly ortGebiete: Reiseketten;
  readonly startOrt: Benannt | null;
  readonly zielOrt: Benannt | null;
  readonly zwischenziele: readonly Benannt[];
  readonly tiere: readonly Benannt[];
  /** By role, then by name. */
  readonly besatzung: readonly Mitglied[];
  readonly entfernte: readonly Mitglied[];
  /** In the order of time, the start included. */
  readonly verantwortung: readonly Verantwortungswechsel[];
  readonly verantwortlichJetzt: Verantwortungswechsel | null;
  /** Only a vehicle on the water has a helm. */
  readonly rudergaenger: readonly Wechsel[];
  readonly rudergaengerStart: Ruderstart | null;
  readonly rudergaengerJetzt: AmRuder | null;
}

/** An activity as the list of all gives it. */
export interface Aktivitaetsstand {
  readonly objekt: Objekt;
  readonly aktuell: AktivitaetEintrag;
  readonly artName: string;
  readonly fahrzeugName: string;
  readonly status: Aktivitaetsstatus;
  /** As of one that is loaded whole. */
  readonly unterwegs: boolean;
  /** The other activities that need the same vehicle at the same time. */
  readonly konflikte: readonly string[];
}
