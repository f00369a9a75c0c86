import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import type { Satz } from '../../kern/regeln/saetze.ts';
import type { Dateien, Kopf } from './sicherung/index.ts';

/** The header of a backup file, in the order in which its fields are written. */
export interface Sicherungskopf {
  readonly format: number;
  /** The version of the program that made the backup. */
  readonly app: string;
  readonly dbVersion: number;
  readonly erstelltAm: string;
  readonly mitDateien: boolean;
  readonly tabellen: Sicherungstabellen;
  readonly zaehlung: Readonly<Record<string, number>>;
}

/** The records by the name of their store. */
export type Sicherungstabellen = Readonly<Record<string, readonly Satz[]>>;

/** A backup as read from a file and checked. Only its tables are known to be in order. */
export interface GeleseneSicherung {
  readonly kopf: Kopf & { readonly tabellen: Sicherungstabellen };
  readonly dateien: Dateien;
}

/** When the backup was made; nothing when the file does not tell a time that can be read. */
export function erstelltAmVon({ kopf }: GeleseneSicherung): string | null {
  const angabe = kopf['erstelltAm'];
  return typeof angabe === 'string' && Hilfen.zeitpunkt(angabe) ? angabe : null;
}

export function appVon(kopf: Kopf): string {
  const angabe = kopf['app'];
  return typeof angabe === 'string' && angabe ? angabe : '?';
}
