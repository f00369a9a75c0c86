import type { Dateiinhalt } from './saetze.ts';

/** A file as the pages get it, from the store or from another person. */
export interface Dateiangaben {
  readonly name?: string | null;
  readonly mime?: string | null;
  readonly inhalt?: Dateiinhalt | null;
}

export const NUR_SPEICHERN = 'application/octet-stream';

/** What a browser shows without running any of it. A drawing in SVG can hold a script. */
const HARMLOS = /^(?:image\/(?:jpeg|png|gif|webp|avif|heic)|application\/pdf|text\/plain)$/;

/** The type that a file claims to have: that of its content, else that of its record. */
export function genannterTyp({ inhalt, mime }: Dateiangaben): string {
  return String((inhalt instanceof Blob && inhalt.type) || mime || NUR_SPEICHERN);
}

/** The type under which a file may be shown. Everything that could run is only saved. */
export function sichererTyp(datei: Dateiangaben): string {
  const typ = genannterTyp(datei).split(';')[0]?.trim().toLowerCase() ?? '';
  return HARMLOS.test(typ) ? typ : NUR_SPEICHERN;
}
