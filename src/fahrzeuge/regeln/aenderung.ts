import { type Absage, absage, hatMeldung } from '../../kern/regeln/ergebnis.ts';
import { aenderungenUeberlegen } from '../../kern/regeln/ueberlegen.ts';
import { nachNr } from '../../kern/regeln/verlauf.ts';
import { alsText, type Rohwerte, type Werte } from '../../kern/regeln/werte.ts';
import {
  type Fahrzeug,
  type Fahrzeugeintrag,
  type Fahrzeugstand,
  hauptfahrzeugVon,
  ZUORDNUNG_FELD,
} from './fahrzeug.ts';
import { listenMeldungen, zusaetzlicheGlieder } from './fahrzeuglisten.ts';
import {
  type Kennungstreffer,
  kennungenVon,
  neueKennungen,
  trefferIn,
  trefferText,
} from './kennungen.ts';
import { zuordnungMeldung } from './zuordnung.ts';

/** A wish to write values, compared with the vehicle as it is; a new vehicle has nothing before. */
export interface Vorhaben {
  readonly eigeneId: string | null;
  readonly artId: string;
  readonly werte: Werte;
  readonly vorher: Werte;
  /** The user knows that the identifier exists already. */
  readonly trotzdem: boolean;
}

export type Einwand = Absage<{ readonly doppelt?: readonly Kennungstreffer[] }>;

/** Whether the wish names other vehicles or could describe one that exists. */
export function betrifftAndere(vorhaben: Vorhaben): boolean {
  const { artId, werte, vorher } = vorhaben;
  return (
    kennungenVon(fraglicheKennungen(vorhaben)).length > 0 ||
    neuesHauptfahrzeug(vorhaben) !== null ||
    zusaetzlicheGlieder(artId, werte, vorher).size > 0
  );
}

/** What the other vehicles have against the wish. Only what it changes is looked at. */
export function einwandAnderer(
  vorhaben: Vorhaben,
  staende: readonly Fahrzeugstand[],
): Einwand | null {
  const { eigeneId, artId, werte, vorher } = vorhaben;
  const kennungen = fraglicheKennungen(vorhaben);
  const doppelt = trefferIn(staende, kennungen, eigeneId);
  if (doppelt.length > 0) {
    return { ...absage({ allgemein: trefferText(kennungen, doppelt) }), doppelt };
  }
  const hauptId = neuesHauptfahrzeug(vorhaben);
  const hauptMeldung = hauptId && zuordnungMeldung(eigeneId, hauptId, staende);
  if (hauptMeldung) return absage({ [ZUORDNUNG_FELD.key]: hauptMeldung });
  const neue = zusaetzlicheGlieder(artId, werte, vorher);
  const meldungen = listenMeldungen(neue, eigeneId, staende);
  return hatMeldung(meldungen) ? absage(meldungen) : null;
}

export const ANDERE_ART =
  'Die Fahrzeugart wurde inzwischen geändert. Es wurde nichts gespeichert. Bitte öffne „Angaben ändern“ noch einmal.';

/** Whether a form that was filled from this entry shows the fields of a former kind. */
export function artSeitherGeaendert(
  gezeigt: Fahrzeugeintrag,
  eintraege: readonly Fahrzeugeintrag[],
  heutigeArt: string,
): boolean {
  const wechsel = eintraege
    .filter(({ nr, artVorher }) => nr > gezeigt.nr && artVorher)
    .sort(nachNr);
  return (wechsel[0]?.artVorher ?? heutigeArt) !== heutigeArt;
}

/** The main vehicle that the input wishes, when it names one differently than before. */
export function gewuenschteZuordnung(roh: Rohwerte, vorher: Werte): Werte {
  const { key } = ZUORDNUNG_FELD;
  if (!(key in roh)) return {};
  const wunsch = alsText(roh[key]) || null;
  return wunsch === hauptfahrzeugVon(vorher) ? {} : { [key]: wunsch };
}

/**
 * The values after a change. What the form did not have stays, such as values of fields that only
 * an earlier kind had. When somebody else changed the vehicle since the form was filled, only what
 * the user changed is laid over that state.
 */
export function geaenderteWerte(
  aktuell: Fahrzeugeintrag,
  gezeigt: Fahrzeugeintrag,
  eingabe: Werte,
): Werte {
  const gewollt = { ...gezeigt.werte, ...eingabe };
  return gezeigt.id === aktuell.id
    ? gewollt
    : aenderungenUeberlegen(aktuell.werte, gezeigt.werte, gewollt);
}

/** The vehicle after a change of kind, and the entry that made it. */
export function mitNeuerArt(
  fahrzeug: Fahrzeug,
  eintrag: Fahrzeugeintrag,
  artId: string,
): { readonly fahrzeug: Fahrzeug; readonly eintrag: Fahrzeugeintrag } {
  const wechsel = {
    von: fahrzeug.art,
    nach: artId,
    am: eintrag.erstelltAm,
    eintragNr: eintrag.nr,
  };
  return {
    fahrzeug: { ...fahrzeug, art: artId, artWechsel: [...(fahrzeug.artWechsel ?? []), wechsel] },
    eintrag: { ...eintrag, art: artId, artVorher: fahrzeug.art },
  };
}

function fraglicheKennungen({ werte, vorher, trotzdem }: Vorhaben): Werte {
  return trotzdem ? {} : neueKennungen(werte, vorher);
}

function neuesHauptfahrzeug({ werte, vorher }: Vorhaben): string | null {
  const hauptId = hauptfahrzeugVon(werte);
  return hauptId === hauptfahrzeugVon(vorher) ? null : hauptId;
}
