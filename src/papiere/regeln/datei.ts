import { istDateiinhalt } from '../../kern/regeln/klon.ts';
import type { Datei } from '../../kern/regeln/saetze.ts';
import type { Werte } from '../../kern/regeln/werte.ts';

/** What is known of a stored file without its content. */
export type Dateikopf = Pick<Datei, 'id' | 'name' | 'mime' | 'groesse'>;

export function istGefuellteDatei(wert: unknown): wert is Blob {
  return wert instanceof Blob && wert.size > 0;
}

/** How much of a file's content is on this device: none of one that another device still holds. */
export function bytesHier(inhalt: unknown): number {
  if (!istDateiinhalt(inhalt)) return 0;
  return inhalt instanceof Blob ? inhalt.size : inhalt.byteLength;
}

/** The record of a chosen file, but for its identifier and its owner. */
export function dateisatz(datei: Blob, erstelltAm: string): Omit<Datei, 'id'> {
  return {
    name: (datei instanceof File && datei.name) || 'Datei',
    mime: datei.type,
    groesse: datei.size,
    inhalt: datei.slice(0, datei.size, datei.type),
    erstelltAm,
  };
}

/** What the history says about the file, so that no list has to read a file record. */
export function dateiwerte(datei: Omit<Datei, 'id'> | null): Werte {
  return {
    dateiName: datei?.name ?? null,
    dateiTyp: datei?.mime ?? null,
    dateiGroesse: datei?.groesse ?? null,
  };
}

export function ohneInhalt(datei: Datei | null): Dateikopf | null {
  return datei && { id: datei.id, name: datei.name, mime: datei.mime, groesse: datei.groesse };
}
