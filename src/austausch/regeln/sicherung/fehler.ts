export type Dateifehlercode =
  | 'format'
  | 'schluessel_noetig'
  | 'schluessel'
  | 'beschaedigt'
  | 'uebergabe'
  | 'keine-uebergabe'
  | 'neuer';

/** Says why a chosen file is refused: pages branch on the code and show the message as it is. */
export class Dateifehler extends Error {
  override readonly name = 'Dateifehler';
  readonly code: Dateifehlercode;

  constructor(code: Dateifehlercode, meldung: string) {
    super(meldung);
    this.code = code;
  }
}

export function beschaedigt(meldung = 'Die Datei ist beschädigt.'): Dateifehler {
  return new Dateifehler('beschaedigt', meldung);
}
