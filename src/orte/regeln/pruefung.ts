/*
 * Checks the raw input of the forms for places, sites, areas and the user's own rules, and returns
 * the values to store together with messages by field. Places, sites and areas share
 * `pruefeBenannt` for name and fields; the first two then pass through `pruefeKoordinaten`, which
 * settles position and final `ok`. Rules have a path of their own, split by their kind. Nothing is
 * thrown for wrong input: the messages decide.
 */
import * as Fahrzeugarten from '../../fahrzeuge/regeln/fahrzeugarten/index.ts';
import { ausblendwert } from '../../kern/regeln/ausblenden.ts';
import { hatMeldung, type Meldungen } from '../../kern/regeln/ergebnis.ts';
import type { Feld } from '../../kern/regeln/feld.ts';
import { type Pruefung, pruefeWerte } from '../../kern/regeln/pruefung.ts';
import {
  alsListe,
  alsText,
  einzeilig,
  type Rohwerte,
  type Werte,
} from '../../kern/regeln/werte.ts';
import { positionPruefen } from '../../logbuch/regeln/logbuch/position.ts';
import { gebietFelder, ortFelder, standortFelder } from './orte/felder.ts';
import { bezugsgroesse, regelArt } from './orte/regel.ts';

export const ORT_FEHLT = { allgemein: 'Dieser Ort wurde nicht gefunden.' };

export const REVIER_OHNE_LAND =
  'Das Revier gehört zu einem Land. Prüfe den Ort zuerst über die Ortssuche, dann kann das Revier eingetragen werden.';

export const ORT_REGEL_OHNE_LAND =
  'Eine eigene Regel gibt es erst, wenn der Ort geprüft ist, denn sie hängt unter dem Land des Ortes. Prüfe den Ort zuerst über die Ortssuche („Ort prüfen“).';

export interface Ortpruefung extends Pruefung {
  /** None when the form did not show the field; empty when the river area is to go. */
  readonly revierName: string | null;
}

export function pruefeOrt(roh: Rohwerte, jahr: number): Ortpruefung {
  // The river area is kept as a link, so its typed name must not end up among the values and is
  // returned beside them.
  const felder = ortFelder().filter(({ key }) => key !== 'revierName');
  const ohneNamen = 'Bitte einen Namen für den Ort eingeben, zum Beispiel „Hafen Biograd“.';
  const { werte, fehler } = pruefeBenannt(felder, roh, jahr, ohneNamen);
  // The number is optional, so an empty one passes. This has to come before `pruefeKoordinaten`,
  // which works out `ok` from all messages gathered so far.
  if (werte['telefon'] && !/^[\d +\-/()]{5,}$/.test(String(werte['telefon']))) {
    fehler['telefon'] = 'Bitte nur Ziffern, Leerzeichen und + - / ( ) eingeben.';
  }
  return {
    ...pruefeKoordinaten(roh, werte, fehler),
    revierName: typeof roh['revierName'] === 'string' ? einzeilig(roh['revierName']) : null,
  };
}

export function pruefeStandort(roh: Rohwerte, jahr: number): Pruefung {
  const ohneNamen = 'Bitte einen Namen für den Standort eingeben, zum Beispiel „Liegeplatz 12“.';
  const { werte, fehler } = pruefeBenannt(standortFelder(), roh, jahr, ohneNamen);
  return pruefeKoordinaten(roh, werte, fehler);
}

export function pruefeGebiet(roh: Rohwerte, jahr: number): Pruefung {
  const ohneNamen = 'Bitte einen Namen für das Gebiet eingeben, zum Beispiel „Kroatien, Adria“.';
  return pruefeBenannt(gebietFelder(), roh, jahr, ohneNamen);
}

/** The values of the other kind of rule are emptied. */
export function pruefeRegel(roh: Rohwerte, personenArten: readonly string[]): Pruefung {
  const art = regelArt(roh);
  const eigene =
    art === 'ausruestung' ? pruefeAusruestung(roh) : pruefeBefaehigung(roh, personenArten);
  const bezeichnung = alsText(roh['bezeichnung']);
  const fehler = {
    ...(!bezeichnung && {
      bezeichnung: 'Bitte eine Bezeichnung eingeben, zum Beispiel „Funkzeugnis auf See“.',
    }),
    ...eigene.fehler,
  };
  const waehlbare = Fahrzeugarten.alle(true).map(({ id }) => id);
  // The order of the spreads matters: the nulls and the empty list stand for both kinds of rule,
  // then the values of the chosen kind replace their own. A rule turned from equipment into a
  // qualification thus loses its amount and reference.
  const werte = {
    bezeichnung,
    art,
    pflichtAusruestung: null,
    menge: null,
    bezug: null,
    eignung: null,
    fahrzeugArten: gewaehlte(waehlbare, roh['fahrzeugArten']),
    ausruestung: null,
    artIds: [],
    ...eigene.werte,
    gilt: roh['gilt'] === 'nein' ? 'nein' : 'ja',
    herkunft: 'eigen',
  };
  return { ok: !hatMeldung(fehler), werte, fehler };
}

function pruefeBenannt(
  felder: readonly Feld[],
  roh: Rohwerte,
  jahr: number,
  bezeichnungFehler: string,
): Pruefung {
  // This `ok` is final for areas only; places and sites work it out again once their position is
  // checked.
  const { ok, werte, fehler } = pruefeWerte(felder, roh, jahr, { bezeichnungFehler });
  const ausgeblendet = ausblendwert(roh);
  return { ok, werte: { ...werte, ausgeblendet, herkunft: 'eigen' }, fehler };
}

/**
 * The position is read from the raw input, and its results replace what the general check made of
 * the same two fields. Its messages are moved from `breite` and `laenge` to the keys of the form,
 * since a site uses the short names for the size of its pitch.
 */
function pruefeKoordinaten(roh: Rohwerte, werte: Werte, bisher: Meldungen): Pruefung {
  const position = positionPruefen({
    breite: roh['positionBreite'],
    laenge: roh['positionLaenge'],
  });
  const { breite, laenge } = position.fehler;
  const fehler = {
    ...bisher,
    ...(breite && { positionBreite: breite }),
    ...(laenge && { positionLaenge: laenge }),
  };
  return {
    ok: !hatMeldung(fehler),
    werte: {
      ...werte,
      positionBreite: position.werte.breite,
      positionLaenge: position.werte.laenge,
    },
    fehler,
  };
}

type Teilpruefung = { readonly werte: Werte; readonly fehler: Meldungen };

function pruefeAusruestung(roh: Rohwerte): Teilpruefung {
  const fehler: Meldungen = {};
  const pflichtAusruestung = alsText(roh['pflichtAusruestung']);
  if (!pflichtAusruestung) {
    fehler['pflichtAusruestung'] =
      'Bitte eintragen, was am Fahrzeug sein muss, zum Beispiel „Rettungsweste“.';
  }
  // An empty amount means 1 and is no error.
  const text = alsText(roh['menge']) || '1';
  // The pattern refuses `2.5`, `-1` and `1e3`, the lower bound refuses `0`, and the check for a
  // safe integer refuses digits too long to be held exactly.
  const gueltig = /^\d+$/.test(text) && Number.isSafeInteger(Number(text)) && Number(text) >= 1;
  if (!gueltig) fehler['menge'] = 'Bitte eine ganze Zahl ab 1 eingeben, zum Beispiel 6.';
  // After a wrong amount the value falls back to 1, but the message still keeps the result from
  // being `ok`.
  const werte = {
    pflichtAusruestung,
    menge: gueltig ? Number(text) : 1,
    bezug: bezugsgroesse(roh),
    eignung: alsText(roh['eignung']) || null,
  };
  return { werte, fehler };
}

/**
 * At least one known kind of proof is required; ids that are not in `personenArten` do not count
 * towards it.
 */
function pruefeBefaehigung(roh: Rohwerte, personenArten: readonly string[]): Teilpruefung {
  const artIds = gewaehlte(personenArten, roh['artIds']);
  return {
    werte: { ausruestung: alsText(roh['ausruestung']) || null, artIds },
    fehler:
      artIds.length > 0
        ? {}
        : { artIds: 'Bitte mindestens eine Art von Nachweis wählen, die genügt.' },
  };
}

function gewaehlte(erlaubte: readonly string[], eingabe: unknown): string[] {
  // Filtering the allowed ids instead of the input drops unknown ones and duplicates, and gives
  // the same order however the user ticked them.
  return erlaubte.filter((id) => alsListe(eingabe).includes(id));
}
