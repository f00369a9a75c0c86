import type { Fahrzeugeintrag } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { hatWerte, neuester } from '../../../kern/regeln/verlauf.ts';
import { alsListe, alsTafel, nurText, type Werte } from '../../../kern/regeln/werte.ts';
import type { GeleseneSicherung, Sicherungskopf } from '../sicherungskopf.ts';

/** The vehicle as the header names it. */
export interface Uebergabefahrzeug {
  readonly bezeichnung: string;
  readonly art: string;
  readonly artName: string;
  /** The kind itself, then each node above it up to the root. */
  readonly artPfad: readonly string[];
  readonly abgabeDatum: string;
  readonly grund: string;
  /** The same for every file of one give-away. */
  readonly uebergabeId: string;
}

/** The header of a hand-over file, in the order in which its fields are written. */
export interface Uebergabekopf extends Sicherungskopf {
  readonly uebergabe: true;
  readonly fahrzeug: Uebergabefahrzeug;
}

/** A hand-over file as read and checked. Only its tables are known to be in order. */
export type GeleseneUebergabe = GeleseneSicherung;

/** What the header says of the vehicle, whatever a file from elsewhere may hold there. */
export function fahrzeugVon({ kopf }: GeleseneUebergabe): Uebergabefahrzeug {
  const angaben = alsTafel(kopf['fahrzeug']);
  const text = (feld: keyof Uebergabefahrzeug) => nurText(angaben[feld]);
  return {
    bezeichnung: text('bezeichnung'),
    art: text('art'),
    artName: text('artName') || text('art'),
    artPfad: alsListe(angaben['artPfad']).map(nurText),
    abgabeDatum: text('abgabeDatum'),
    grund: text('grund'),
    uebergabeId: text('uebergabeId'),
  };
}

/** The newest values of the file's vehicle. */
export function uebergabeWerte({ tabellen }: GeleseneUebergabe['kopf']): Werte {
  const id = tabellen['fahrzeuge']?.[0]?.id;
  const eintraege = ((tabellen['eintraege'] ?? []) as readonly Fahrzeugeintrag[]).filter(hatWerte);
  return neuester(eintraege.filter(({ fahrzeugId }) => fahrzeugId === id))?.werte ?? {};
}
