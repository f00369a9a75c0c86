import type { Objekttyp } from './verlauf.ts';

export type Wertegruppen = readonly (readonly string[])[];

const DATEI = ['dateiName', 'dateiTyp', 'dateiGroesse'];
const POSITION = ['positionBreite', 'positionLaenge'];

/**
 * Values that say something only together, such as an amount and its currency. Where two people change
 * one object, in two windows or on two devices, a group comes whole from the one who changed it last.
 */
export const ZUSAMMEN = {
  aktivitaet: [['status', 'stornoGrund', 'stornoAm']],
  ereignis: [
    ['breite', 'laenge', 'positionQuelle', 'positionGenauigkeit'],
    ['ortName', 'ortNameQuelle'],
    ['menge', 'mengeEingabe'],
    ['literpreis', 'preisEingabe'],
    DATEI,
  ],
  ereignisart: [
    ['fragen', 'wirkungen'],
    ['giltImStatus', 'danachStatus'],
  ],
  frist: [
    ['kalenderWert', 'kalenderEinheit'],
    ['zaehlerId', 'zaehlerWert', 'vorwarnZaehler'],
  ],
  kosten: [
    ['betrag', 'waehrung', 'betragWaehrung', 'grundlage'],
    ['rhythmus', 'datum', 'bis'],
    ['aktivitaetId', 'abschnittId'],
  ],
  kostenstamm: [
    ['fahrzeugwert', 'wertDatum'],
    ['vergleichPreisTag', 'vergleichGrundlage'],
  ],
  nachweis: [DATEI],
  ort: [POSITION],
  // What a rule demands is one statement: parts of two people's versions would make a third rule.
  regel: [['art', 'pflichtAusruestung', 'menge', 'bezug', 'eignung', 'ausruestung', 'artIds']],
  standort: [POSITION],
  vorgang: [
    ['status', 'erledigtAm'],
    ['art', 'ausfuehrung'],
  ],
} as const satisfies { readonly [T in Objekttyp]?: Wertegruppen };
