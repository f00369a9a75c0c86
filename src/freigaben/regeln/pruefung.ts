import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Werte } from '../../kern/regeln/werte.ts';

/** All fields are tested in one pass, so that the user sees every message at once. */
export interface Pruefergebnis {
  readonly ok: boolean;
  /** What goes to the account service. */
  readonly werte: Werte;
  readonly fehler: Meldungen;
}

/** Of the rules of a field the first that fails gives the message. */
type Regel = readonly [verletzt: boolean, meldung: string];

export class Pruefung {
  readonly werte: Werte = {};
  private readonly fehler: Meldungen = {};

  /** Keeps the value when no rule fails; an empty one stays out. */
  feld(name: string, wert: Werte[string], ...regeln: readonly Regel[]): boolean {
    const meldung = regeln.find(([verletzt]) => verletzt)?.[1];
    if (meldung !== undefined) this.fehler[name] = meldung;
    else if (wert !== null && wert !== '') this.werte[name] = wert;
    return meldung === undefined;
  }

  ergebnis(): Pruefergebnis {
    return { ok: !hatMeldung(this.fehler), werte: this.werte, fehler: this.fehler };
  }
}
