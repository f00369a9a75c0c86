/*
 * Matches the headings of a table with the targets they can fill, and returns one key per heading
 * in the same order. Headings, keys and labels are compared in a normalised form, so case, umlaut
 * spelling and punctuation make no difference. Two passes run over the headings, first for the
 * fields and then for the kind, and both share one set of the keys already given away.
 */
import { alsText } from '../../../kern/regeln/werte.ts';
import { norm, normMitKlammer } from './namensform.ts';
import { ART_ZIEL, type Spaltenziel } from './spaltenziel.ts';

/** What is longer is a text, and no heading. */
const MAX_TITEL = 500;

/** What people call the column of the kind. */
export const ART_SPALTE: readonly string[] = [
  'art',
  'fahrzeugart',
  'kategorie',
  'fahrzeugkategorie',
  'gattung',
];

/** Further headings of each field, besides its key and its label. */
const SYNONYME: ReadonlyMap<string, readonly string[]> = new Map(
  Object.entries({
    bezeichnung: 'name fahrzeug bez titel fahrzeugname objekt',
    marke: 'hersteller fabrikat marke',
    modell: 'model fahrzeugmodell baureihe modellbezeichnung',
    typ: 'type variante fahrzeugtyp',
    baujahr: 'bj jahrgang baujahr',
    erstzulassung: 'ez erstzul zulassung erstzulassungsdatum datumerstzulassung zulassungsdatum',
    kennzeichen:
      'amtlkennzeichen amtlichteskennzeichen amtlicheskennzeichen kfzkennzeichen nummernschild kz polkennzeichen kennz',
    registriernummer:
      'registrierungsnummer bootsnummer registrierung segelnummer registriernr regnr',
    fin: 'fahrgestellnummer fahrzeugidentnummer fahrzeugidentifizierungsnummer vin chassisnummer fgnr',
    hin: 'rumpfnummer hullidentificationnumber hullid bootsidentnummer hullidentnummer',
    laenge: 'luea laengeueberall laengem laengeinm',
    breite: 'breitem breiteinm beam',
    hoehe: 'hoeheinm hoehem',
    tiefgang: 'draft tiefgangm',
    durchfahrtshoehe: 'durchfahrtshoehem durchfahrtshoeheinm brueckenhoehe',
    leergewicht: 'leermasse eigengewicht leergewichtinkg leergewichtkg',
    gesamtgewicht:
      'zulgesamtgewicht zulaessigesgesamtgewicht zgg gesamtmasse zulaessigegesamtmasse maxgewicht zulgesamtmasse gesamtgewichtinkg',
    kraftstoff: 'treibstoff antrieb kraftstoffart sprit',
    hoechstgeschwindigkeit: 'vmax topspeed hoechstgeschw hoechstgeschwindigkeitkmh',
    reisegeschwindigkeit: 'reisetempo marschfahrt reisegeschw',
    achsen: 'achszahl anzahlachsen anzahlderachsen',
    mautklasse: 'mautkategorie',
    versicherung: 'versicherer versicherungsgesellschaft kfzversicherung',
    versicherungsnummer:
      'vertragsnummer versicherungsscheinnummer policennummer versicherungsscheinnr',
    schadenTelefon: 'schadentelefon schadenhotline schadenmeldung',
  }).map(([key, woerter]) => [key, woerter.split(' ')]),
);

/**
 * Proposes a target for each column from its heading, or the empty text. From left to right each
 * heading takes the first free target that fits; the kind gets only what no field fits.
 */
export function spaltenRaten(kopf: readonly unknown[], ziele: readonly Spaltenziel[]): string[] {
  // Shared by both passes, so that no target goes to two columns.
  const vergeben = new Set<string>();
  const zuordnung = kopf.map((titel) => nehmen(titel, (ziel) => ziel.key !== ART_ZIEL));
  // Runs after the first pass is complete, and only for headings that are still empty: of
  // "Fahrzeugart" and "Gattung" the first becomes the kind, the second stays without a target.
  return zuordnung.map((ziel, i) => ziel || nehmen(kopf[i], ({ key }) => key === ART_ZIEL));

  function nehmen(titel: unknown, kommtInFrage: (ziel: Spaltenziel) => boolean): string {
    // A heading such as "–" or "(m)" normalises to nothing and must stop here, since passt
    // compares for equality and would accept a label that is just as empty.
    if (alsText(titel).length > MAX_TITEL || norm(titel) === '') return '';
    // The order of the targets decides when several fit. A first "Antrieb" takes kraftstoff
    // through its synonym; a second one finds that taken and goes on to the field antrieb.
    const ziel = ziele.find((z) => kommtInFrage(z) && !vergeben.has(z.key) && passt(titel, z));
    if (ziel) vergeben.add(ziel.key);
    return ziel?.key ?? '';
  }
}

function passt(titel: unknown, { key, label }: Spaltenziel): boolean {
  // "Länge (m)" gives laenge and laengem, and either form may hit.
  const [name, mitKlammer] = [norm(titel), normMitKlammer(titel)];
  // The kind is recognised by its own list alone; its label plays no part.
  if (key === ART_ZIEL) return ART_SPALTE.includes(name);
  const synonyme = SYNONYME.get(key) ?? [];
  // The label counts with and without its parentheses, so a label "Länge (m)" fits the headings
  // "Länge" and "Länge m" alike.
  return (
    name === norm(key) ||
    name === norm(label) ||
    mitKlammer === normMitKlammer(label) ||
    synonyme.includes(name) ||
    synonyme.includes(mitKlammer)
  );
}
