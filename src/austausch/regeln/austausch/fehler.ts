export type Fehlercode = 'leer' | 'xls' | 'zip' | 'zu_gross' | 'format' | 'browser';

/** A file that can't be used. The message is meant for the user and is shown as it is. */
export class AustauschFehler extends Error {
  readonly code: Fehlercode;

  constructor(code: Fehlercode, meldung: string, ursache?: unknown) {
    super(meldung, { cause: ursache });
    this.name = 'AustauschFehler';
    this.code = code;
  }
}

export function zipFehler(ursache?: unknown): AustauschFehler {
  return new AustauschFehler('zip', 'Das ist keine gültige Excel-Datei.', ursache);
}

export function teilZuGross(): AustauschFehler {
  return new AustauschFehler('zu_gross', 'Die Excel-Datei ist zu groß zum Öffnen.');
}
