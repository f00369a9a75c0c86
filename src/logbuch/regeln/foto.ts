/** The one file that an event can have. */
import { neueId } from '../../kern/regeln/kennung.ts';
import type { SatzVon } from '../../kern/regeln/saetze.ts';
import { dateisatz, istGefuellteDatei } from '../../papiere/regeln/datei.ts';

export function istFoto(datei: unknown): datei is File {
  return istGefuellteDatei(datei);
}

/** What the entries of an event say about its file. */
export function fotoWerte(foto: File | null) {
  return {
    dateiName: foto && (foto.name || 'Foto'),
    dateiTyp: foto?.type ?? null,
    dateiGroesse: foto?.size ?? null,
  };
}

export function fotoSatz(
  ereignisId: string,
  foto: File,
  jetzt: string,
): SatzVon<'ereignisdateien'> {
  return { id: neueId('ed'), ereignisId, ...dateisatz(foto, jetzt), name: foto.name || 'Foto' };
}
