import { abschnitt } from '../../kern/daten/daten.ts';
import { type Dienstabsage, dienstFehlerAus, dienstRuf } from './dienstfrage.ts';
import type { Dienstantwort, Fehlschlag } from './senden.ts';

/** Calls at the account service as the other subsystems make them. */
const rufenDaten = abschnitt({
  /** Answered only when the service itself has answered: a page in its place has done nothing. */
  dienstRufen(methode: 'GET' | 'POST', pfad: string, body?: unknown): Promise<Dienstantwort> {
    return dienstRuf(this, methode, pfad, body);
  },

  /** What a page tells about a call that failed. A refused sign-in ends with it. */
  dienstAbsage(gescheitert: Fehlschlag): Promise<Dienstabsage> {
    return dienstFehlerAus(this, Object.assign(new Error(gescheitert.fehler), gescheitert));
  },
});

type RufenDaten = typeof rufenDaten;
declare module '../../kern/daten/daten.ts' {
  interface Daten extends RufenDaten {}
}
