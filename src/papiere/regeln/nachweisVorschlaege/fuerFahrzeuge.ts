/*
 * Holds the suggested papers for vehicles as plain data. index.ts sends the entries through
 * vorschlag, which fills in what they leave out: country DE, no expiry, no source, status offen
 * and no check date. The hints under gemeinsam rename common fields of a proof, ohne takes common
 * fields away, and zeilen adds rows of the paper's own. Driving classes belong to a person, so all
 * entries here drop klassen.
 */
import { QUELLEN } from './quellen.ts';
import type { Angaben } from './vorschlag.ts';

/**
 * Spread into the entries that have neither a source nor a status, so vorschlag marks them as
 * offen and leaves their check date null. The spread comes last there: an ohne or hinweis written
 * before it in such an entry would be overwritten.
 */
const UNGEPRUEFT = {
  ohne: ['klassen'],
  hinweis: 'Die Quelle und die Felder dieses Papiers sind noch nicht geprüft.',
};

/**
 * A row reads label, field number on the paper, type; a missing type means text. Its position
 * becomes its key, so in the first entry the plate is z1 and the remarks, field 22, are z23. A row
 * put in between would shift all later keys, and stored values would then show under the wrong
 * label. "P.2/P.4" stays text because it takes two figures in one row.
 */
export const FUER_FAHRZEUGE: readonly Angaben[] = [
  {
    id: 'DE_FZV_ZB_I',
    name: 'Zulassungsbescheinigung Teil I (Fahrzeugschein)',
    pruefstatus: 'geprueft',
    quelle: QUELLEN.fzv6,
    gemeinsam: {
      nummer: { label: 'Druckstücknummer' },
      aussteller: { label: 'Zulassungsbehörde' },
      ausgestelltAm: { label: 'Datum der Zulassung', papier: 'I' },
    },
    ohne: ['klassen'],
    zeilen: [
      ['Amtliches Kennzeichen', 'A'],
      ['Datum der Erstzulassung', 'B', 'datum'],
      ['Marke', 'D.1'],
      ['Typ, Variante, Version', 'D.2'],
      ['Handelsbezeichnung', 'D.3'],
      ['Fahrzeug-Identifizierungsnummer (FIN)', 'E'],
      ['Technisch zulässige Gesamtmasse (kg)', 'F.1', 'zahl'],
      ['Im Zulassungsstaat zulässige Gesamtmasse (kg)', 'F.2', 'zahl'],
      ['Leermasse (kg)', 'G', 'zahl'],
      ['Fahrzeugklasse', 'J'],
      ['Nummer der EG-Typgenehmigung', 'K'],
      ['Anzahl der Achsen', 'L', 'zahl'],
      ['Anhängelast gebremst (kg)', 'O.1', 'zahl'],
      ['Anhängelast ungebremst (kg)', 'O.2', 'zahl'],
      ['Hubraum (cm³)', 'P.1', 'zahl'],
      ['Nennleistung (kW) und Nenndrehzahl', 'P.2/P.4'],
      ['Kraftstoffart oder Energiequelle', 'P.3'],
      ['Sitzplätze', 'S.1', 'zahl'],
      ['Höchstgeschwindigkeit (km/h)', 'T', 'zahl'],
      ['Länge (mm)', '18', 'zahl'],
      ['Breite (mm)', '19', 'zahl'],
      ['Höhe (mm)', '20', 'zahl'],
      ['Bemerkungen und Ausnahmen', '22'],
    ],
    hinweis:
      'Das Muster steht in Anlage 6 der Verordnung. Die Felder A bis 22 sind daran geprüft. Länge, Breite und Höhe stehen in Millimetern.',
  },
  {
    id: 'DE_FZV_ZB_II',
    name: 'Zulassungsbescheinigung Teil II (Fahrzeugbrief)',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.fzv8,
    ohne: ['klassen'],
    zeilen: [
      ['Amtliches Kennzeichen', 'A'],
      ['Marke', 'D.1'],
      ['Typ, Variante, Version', 'D.2'],
      ['Handelsbezeichnung', 'D.3'],
      ['Fahrzeug-Identifizierungsnummer (FIN)', 'E'],
    ],
    hinweis:
      'Das Muster steht in Anlage 8 der Verordnung. Kennzeichen und Identifizierungsnummer sind bestätigt, die übrigen Felder noch nicht.',
  },
  {
    id: 'DE_HAUPTUNTERSUCHUNG',
    name: 'Hauptuntersuchung (HU)',
    hatAblauf: true,
    pruefstatus: 'teilweise',
    quelle: QUELLEN.hu,
    gemeinsam: {
      aussteller: { label: 'Prüforganisation' },
      ausgestelltAm: { label: 'Datum der Untersuchung' },
      gueltigBis: { label: 'Nächste HU fällig' },
    },
    ohne: ['nummer', 'klassen'],
    hinweis:
      'Der nächste Termin steht in der Zulassungsbescheinigung Teil I. Plakette und Untersuchungsbericht sind noch nicht geprüft.',
  },
  {
    id: 'DE_IBS',
    name: 'Internationaler Bootsschein',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.ibs,
    gemeinsam: {
      nummer: { label: 'Bootsscheinnummer (mit Kennbuchstabe M, S oder A)' },
      aussteller: { label: 'Ausgebende Organisation (DMYV, DSV, ADAC)' },
    },
    ohne: ['klassen'],
    hinweis:
      'In Deutschland gilt er unbefristet, solange sich nichts ändert. Im Ausland kann ein jüngerer Schein verlangt werden. Nummer und Kennbuchstabe ergeben das Kennzeichen des Boots. Das Muster ist noch nicht geprüft.',
  },
  { id: 'EU_CE_WATERCRAFT', name: 'CE-Konformitätserklärung Sportboot', land: 'EU', ...UNGEPRUEFT },
  {
    id: 'DE_WSA_KLEINFAHRZEUG',
    name: 'Kennzeichnung oder Ausweis Kleinfahrzeug (WSA)',
    ...UNGEPRUEFT,
  },
  { id: 'DE_SCHIFFSREGISTER', name: 'Schiffsregister-Unterlage', ...UNGEPRUEFT },
];
