import { istDateiinhalt } from '../../kern/regeln/klon.ts';
import type { Datei, Dateiinhalt, Satz } from '../../kern/regeln/saetze.ts';
import type { Dateien } from './sicherung/index.ts';

/** Stands in the header for the content of a file: its place among the files behind the header. */
type Dateiverweis = { readonly $datei: number };

/** The contents of files, taken out of their records in the order in which these refer to them. */
export class Dateisammlung {
  readonly inhalte: Dateiinhalt[] = [];
  /** How many records of files have no content on this device. */
  ohneInhalt = 0;

  readonly mitVerweis = (satz: Satz & { readonly inhalt?: unknown }): Satz => {
    const { inhalt } = satz;
    if (istDateiinhalt(inhalt)) {
      const verweis: Dateiverweis = { $datei: this.inhalte.push(inhalt) - 1 };
      return { ...satz, inhalt: verweis } as Satz;
    }
    this.ohneInhalt++;
    return { ...satz, inhalt: null } as Satz;
  };
}

/** The place that a record of a file refers to; nothing for one without content. */
export function verweisVon(satz: Satz): unknown {
  const { inhalt } = satz as { readonly inhalt?: Partial<Dateiverweis> | null };
  return inhalt?.$datei;
}

/** The record of a file as it is stored, with its content in the place of the reference. */
export function mitInhalt(satz: Satz, dateien: Dateien): Satz {
  const stelle = verweisVon(satz);
  const { mime } = satz as Partial<Datei>;
  const inhalt = typeof stelle === 'number' ? dateien.datei(stelle, mime || '') : null;
  return { ...satz, inhalt } as Satz;
}
