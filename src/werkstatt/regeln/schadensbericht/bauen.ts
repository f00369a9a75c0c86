/*
 * Turns the stored values of a damage report, its vehicle and its documents into plain titled rows
 * of text, ready to be shown without further checks. `bauen` first fills gaps in the input, then
 * gathers the sections, each of which drops its empty rows. Vehicle and event are kept even when
 * no row is left, the other sections only if they have one.
 */
import { JA_NEIN, labelVon } from '../../../kern/regeln/feld.ts';
import * as Hilfen from '../../../kern/regeln/hilfen/index.ts';
import { alsText, aufgezaehlt } from '../../../kern/regeln/werte.ts';
import type { Beleg, Fahrzeugangaben } from './bericht.ts';
import { ARTEN, leer, type Schadenwerte } from './felder.ts';

export interface Abschnitt {
  readonly titel: string;
  readonly zeilen: readonly (readonly [name: string, wert: string])[];
}

/** A report as the page and the PDF both show it. */
export interface Berichtstext {
  readonly titel: string;
  readonly untertitel: string;
  readonly abschnitte: readonly Abschnitt[];
  readonly belege: readonly Beleg[];
  readonly bildIds: readonly string[];
}

interface Quellen {
  readonly werte?: Partial<Schadenwerte> | null;
  readonly fahrzeug?: Partial<Fahrzeugangaben> | null;
  /**
   * Only the identifier is required, because the bytes of a photo are looked up by it later.
   */
  readonly belege?: readonly (Partial<Beleg> & Pick<Beleg, 'id'>)[] | null;
}

/**
 * May be called with nothing at all; the result is then a report with two empty sections and no
 * documents.
 */
export function bauen(roh?: Quellen | null): Berichtstext {
  const werte = leer(roh?.werte);
  const fahrzeug = roh?.fahrzeug ?? {};
  const belege = (roh?.belege ?? []).map(({ id, bezeichnung, art, istBild }) => ({
    id,
    bezeichnung: alsText(bezeichnung) || 'Beleg',
    art: alsText(art),
    istBild: !!istBild,
  }));
  return {
    titel: aufgezaehlt(['Schadensbericht', alsText(fahrzeug.name)], ': '),
    untertitel: aufgezaehlt([labelVon(ARTEN, werte.schadenart), Hilfen.datum(werte.datum)]),
    abschnitte: [
      ...feste(werte, fahrzeug),
      ...freiwillige(werte, fahrzeug).filter(({ zeilen }) => zeilen.length > 0),
    ],
    belege,
    bildIds: belege.filter(({ istBild }) => istBild).map(({ id }) => id),
  };
}

/**
 * The time gets its "Uhr" only if there is one; otherwise the bare word would count as a value and
 * keep its row.
 */
function feste(werte: Schadenwerte, fahrzeug: Partial<Fahrzeugangaben>): Abschnitt[] {
  return [
    abschnitt('Fahrzeug', {
      Fahrzeug: fahrzeug.name,
      Art: fahrzeug.artName,
      Kennzeichen: fahrzeug.kennzeichen,
    }),
    abschnitt('Ereignis', {
      'Art des Schadens': labelVon(ARTEN, werte.schadenart),
      'Was ist beschädigt': werte.schaden,
      Datum: Hilfen.datum(werte.datum),
      Uhrzeit: werte.zeit && `${werte.zeit} Uhr`,
      Ort: werte.ort,
      'Fahrer zum Zeitpunkt': werte.fahrer,
      Hergang: werte.hergang,
    }),
  ];
}

/**
 * The phone number comes from the vehicle, not from the report, so it alone can bring up the
 * insurance section.
 */
function freiwillige(werte: Schadenwerte, fahrzeug: Partial<Fahrzeugangaben>): Abschnitt[] {
  return [
    abschnitt('Meine Versicherung', {
      Versicherung: werte.versicherung,
      'Versicherungs- oder Schadennummer': werte.schadennummer,
      'Telefon für Schadenmeldungen': fahrzeug.schadenTelefon,
    }),
    abschnitt('Unfallgegner', {
      Name: werte.gegnerName,
      Anschrift: werte.gegnerAnschrift,
      Kennzeichen: werte.gegnerKennzeichen,
      Versicherung: werte.gegnerVersicherung,
    }),
    abschnitt('Zeugen, Polizei, Verletzte', {
      Zeugen: werte.zeugen,
      'Polizei-Aktenzeichen': werte.polizei,
      Verletzte: labelVon(JA_NEIN, werte.verletzte),
      'Wer wurde verletzt': werte.verletzteText,
    }),
  ];
}

/**
 * Rows appear in the order in which the keys are written, and a name can occur only once per
 * section. The filter runs after `alsText`, so it judges the text that would be shown.
 */
function abschnitt(titel: string, angaben: Record<string, unknown>): Abschnitt {
  const zeilen = Object.entries(angaben).map(([name, wert]) => [name, alsText(wert)] as const);
  return { titel, zeilen: zeilen.filter(([, wert]) => wert !== '') };
}
