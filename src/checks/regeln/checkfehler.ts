/** Why a check could not be made; the pages show the text word for word. */
export interface Checkfehler {
  readonly ok: false;
  readonly fehler: { readonly allgemein: string };
  readonly art: Fehlerart;
}

export type Fehlerart =
  | 'allgemein'
  | 'netz'
  | 'anmeldung'
  | 'nichtgespeichert'
  | 'einrichtung'
  | 'zustimmung'
  | 'daten'
  | 'leihe'
  | 'dienst';

export function rcFehler(text: string, art: Fehlerart = 'allgemein'): Checkfehler {
  return { ok: false, fehler: { allgemein: text }, art };
}

export const KEIN_WEG =
  'Online-Checks laufen über dein Konto beim Konto-Dienst. Melde dich zuerst an.';
