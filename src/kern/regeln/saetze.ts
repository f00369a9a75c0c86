import type { Tabelle } from './tabellen.ts';

/** What every stored record has. */
export interface Satz {
  readonly id: string;
}

/** A record of a store whose subsystem has not described it yet. */
export type OffenerSatz = Satz & { readonly [feld: string]: unknown };

export interface Datenraum extends Satz {
  readonly name: string;
  readonly erstelltAm: string;
}

/** A settings document: its `id` names it, the other fields are its owner's. */
export type Dokument = OffenerSatz;

/** The content of a file as stored: a `Blob`, in older databases and files from elsewhere raw bytes. */
export type Dateiinhalt = Blob | ArrayBuffer | Uint8Array<ArrayBuffer>;

export interface Datei extends Satz {
  readonly name: string;
  readonly mime: string;
  readonly groesse: number;
  readonly inhalt?: Dateiinhalt | null;
  readonly erstelltAm: string;
}

/**
 * The record type of each store. A subsystem describes its own in its rules:
 * `declare module '…/kern/regeln/saetze.ts' { interface Saetze { fahrzeuge: Fahrzeug } }`
 */
export interface Saetze {
  datenraeume: Datenraum;
  einstellungen: Dokument;
  dateien: Datei & { readonly dokumentId: string };
  nachweisdateien: Datei & { readonly nachweisId: string };
  ereignisdateien: Datei & { readonly ereignisId: string };
}

export type SatzVon<T extends Tabelle> = T extends keyof Saetze ? Saetze[T] : OffenerSatz;

/** The type of each settings document by its `id`, described by its owner like the records. */
// biome-ignore lint/suspicious/noEmptyInterface: the owners of the documents fill it
export interface Dokumente {}

export type DokumentVon<K extends string> = K extends keyof Dokumente ? Dokumente[K] : Dokument;
