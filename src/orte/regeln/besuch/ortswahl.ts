/*
 * Decides which place a new visit belongs to and what values that place has afterwards.
 * `ortWaehlen` looks up the chosen identifier and updates the values of that place; without an
 * identifier, `neuerOrt` builds and checks a new one. Nothing is stored here. Values come back
 * even beside messages, so a caller has to look at `fehler` first.
 */
import type { Meldungen } from '../../../kern/regeln/ergebnis.ts';
import { nurText, type Rohwerte, type Werte } from '../../../kern/regeln/werte.ts';
import { gleicherName } from '../namen.ts';
import { pruefeOrt } from '../pruefung.ts';
import { type Ortstand, positionVon, type Standortstand, standVon } from '../saetze.ts';
import { gehoertZu, STANDORT_FREMD } from './werte.ts';

export interface Ortswahl {
  /** None for a place that the visit creates. */
  readonly ort: Ortstand | null;
  /** The place as it is after the visit: what was found there is its equipment from now on. */
  readonly werte: Werte;
  readonly standortId: string | null;
  readonly fehler: Meldungen;
}

interface Umgebung {
  readonly orte: readonly Ortstand[];
  readonly standorte: readonly Standortstand[];
  readonly ereignis: { readonly breite: number | null; readonly laenge: number | null } | null;
}

/** The place of a new visit: a chosen one goes before a new name. `angaben` are its checked values. */
export function ortWaehlen(
  roh: Rohwerte,
  angaben: Werte,
  umgebung: Umgebung,
  jahr: number,
): Ortswahl {
  const ortId = nurText(roh['ortId']);
  const standortId = nurText(roh['standortId']) || null;
  const ort = standVon(umgebung.orte, ortId);
  // Only what the form sent is taken over. An empty list clears the equipment, while a missing key
  // leaves it as it was.
  const ausstattung = {
    ...(Array.isArray(roh['ausstattung']) && { ausstattung: angaben['ausstattung'] ?? [] }),
    ...(roh['ausstattungSonst'] !== undefined && {
      ausstattungSonst: angaben['ausstattungSonst'] ?? null,
    }),
  };
  const ankunft = {
    positionBreite: umgebung.ereignis?.breite ?? null,
    positionLaenge: umgebung.ereignis?.laenge ?? null,
  };
  if (ort) {
    const bisher = ort.aktuell.werte;
    // Later entries win. The position of the event fills in only where the place has none, so a
    // recorded position stays.
    const werte = {
      ...bisher,
      ...ausstattung,
      ...(!positionVon(bisher) && positionVon(ankunft) && ankunft),
      ...(roh['ortEinblenden'] === 'ja' && { ausgeblendet: 'nein' }),
    };
    const fremd = standortId && !gehoertZu(umgebung.standorte, standortId, ortId);
    return { ort, werte, standortId, fehler: fremd ? { standortId: STANDORT_FREMD } : {} };
  }
  // An unknown identifier is refused even if a new name was entered as well, so it never leads to
  // a new place.
  const { werte, fehler } = ortId
    ? { werte: {}, fehler: { ortId: 'Diesen Ort gibt es nicht.' } }
    : neuerOrt(roh, { ...ankunft, ...ausstattung }, umgebung.orte, jahr);
  const ohneOrt = standortId && {
    standortId: 'Ein Standort gehört zu einem schon vorhandenen Ort.',
  };
  return { ort, werte, standortId, fehler: { ...fehler, ...ohneOrt } };
}

function neuerOrt(
  roh: Rohwerte,
  vorgaben: Werte,
  orte: readonly Ortstand[],
  jahr: number,
): { werte: Werte; fehler: Meldungen } {
  const bezeichnung = nurText(roh['neuerOrtName']);
  if (!bezeichnung) {
    return {
      werte: {},
      fehler: { ortId: 'Bitte einen Ort wählen oder einen neuen Namen eingeben.' },
    };
  }
  const { positionBreite, positionLaenge } = roh;
  // A typed position replaces both coordinates. With only a latitude typed, the longitude becomes
  // undefined instead of coming from the event, which would mix two positions.
  const getippt = positionBreite !== undefined || positionLaenge !== undefined;
  const eingabe = { ...vorgaben, ...(getippt && { positionBreite, positionLaenge }) };
  const pruefung = pruefeOrt({ ...eingabe, bezeichnung, ortart: roh['neuerOrtArt'] }, jahr);
  // The check reports the kind under `ortart`, but the visit form calls that field `neuerOrtArt`,
  // so the message moves there.
  const { ortart, ...fehler } = pruefung.fehler;
  if (ortart) fehler['neuerOrtArt'] = ortart;
  if (gleicherName(orte, bezeichnung)) {
    fehler['neuerOrtName'] = 'Diesen Ort gibt es schon. Wähle ihn oben aus der Liste.';
  }
  return { werte: pruefung.werte, fehler };
}
