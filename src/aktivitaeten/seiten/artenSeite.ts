// What the lists of the kinds of activities and of events have in common.
import { aktionsknopf } from '../../kern/seiten/aktionsknopf.ts';
import { absatz, eintraege, hilfe, knopfreihe, leer } from '../../kern/seiten/bloecke.ts';
import { stammdatenSeite } from '../../kern/seiten/menueSeite.ts';
import { tuMeldung } from '../../kern/seiten/tuMeldung.ts';
import { verweis } from '../../kern/seiten/verweis.ts';

export interface Artenliste {
  readonly titel: string;
  readonly einleitung: string;
  readonly zeilen: readonly HTMLElement[];
  readonly neu: string;
  /**
   * `anzahl` decides whether the offer appears: 3 gives a button ending in "(3)", 0 gives none.
   * The promise must resolve with the number taken over, which `artenSeite` puts into its message.
   */
  readonly vorschlaege: {
    readonly anzahl: number;
    uebernehmen(): Promise<{ ok: true; anzahl: number }>;
  };
  /**
   * Here the caller reports the outcome itself, hence the promise without a value. `beispiel` is
   * shown under the button and vanishes with it when `anzahl` is 0.
   */
  readonly fuerFahrzeugarten: {
    readonly anzahl: number;
    readonly beispiel: string;
    uebernehmen(): Promise<void>;
  };
}

export function artenSeite(liste: Artenliste): void {
  const { vorschlaege, fuerFahrzeugarten: weitere } = liste;
  stammdatenSeite(
    liste.titel,
    [
      absatz(liste.einleitung),
      eintraege(liste.zeilen) ?? leer('Noch keine Art.'),
      vorschlaege.anzahl > 0 &&
        angebot(`Vorschläge übernehmen (${vorschlaege.anzahl})`, () =>
          tuMeldung(vorschlaege.uebernehmen(), ({ anzahl }) => `${anzahl} Arten übernommen.`),
        ),
      weitere.anzahl > 0 && [
        angebot(`Vorschläge für Fahrzeugarten übernehmen (${weitere.anzahl})`, weitere.uebernehmen),
        hilfe(weitere.beispiel),
      ],
    ],
    verweis('Eigene Art anlegen', liste.neu, 'knopf'),
  );
}

/**
 * `uebernehmen` runs on the press of the button, not while the page is built, so callers must pass
 * a function and not a promise already started.
 */
function angebot(text: string, uebernehmen: () => Promise<void>): HTMLElement | null {
  return knopfreihe(aktionsknopf(text, 'knopf leise', uebernehmen));
}
