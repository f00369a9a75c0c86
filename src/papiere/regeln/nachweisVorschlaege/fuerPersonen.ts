/*
 * Holds the suggested papers for persons, as data that index.ts turns into full suggestions
 * through vorschlag. Entries state just what differs from the defaults there, so a paper without
 * hatAblauf counts as one that does not run out. The licences for driving and boating and the
 * Bodensee patent keep the common field klassen and give it a label that fits; the others drop it.
 * Rows and labels that several papers share stand in constants at the top.
 */
import { QUELLEN } from './quellen.ts';
import type { Angaben } from './vorschlag.ts';

/**
 * Four entries use these rows, where they become z1 to z3 as text without a field number. A change
 * here reaches all four, and a new row may only join at the end. Without "as const" the rows would
 * be inferred as arrays of any length, which do not fit the tuples that Angaben asks for.
 */
const INHABER = [['Name'], ['Vorname'], ['Geburtsdatum und Geburtsort']] as const;

/**
 * Identity card and passport spread this into gemeinsam and add their own label for the number.
 * Both carry an expiry date, so the label for gueltigBis belongs here too.
 */
const AUSWEIS = {
  aussteller: { label: 'Behörde' },
  ausgestelltAm: { label: 'Ausstellungsdatum' },
  gueltigBis: { label: 'Gültig bis' },
};

/**
 * Keys count within one entry and mean nothing across entries: "Name" is z1 on the driving licence
 * but z2 on the Sportbootführerschein, where the kind of engine comes first. "Gültig bis je
 * Klasse" is text, since one row has to take the dates of several classes. The last two entries
 * name no source and no status, so they come out as offen without a check date. The id must begin
 * with the country, here the default DE.
 */
export const FUER_PERSONEN: readonly Angaben[] = [
  {
    id: 'DE_FEV_FUEHRERSCHEIN_EU',
    name: 'Führerschein (EU-Kartenführerschein)',
    hatAblauf: true,
    pruefstatus: 'geprueft',
    quelle: QUELLEN.fev,
    gemeinsam: {
      nummer: { label: 'Führerscheinnummer', papier: '5' },
      aussteller: { label: 'Ausstellungsbehörde', papier: '4c' },
      ausgestelltAm: { label: 'Ausstellungsdatum', papier: '4a' },
      gueltigBis: { label: 'Ablaufdatum des Dokuments', papier: '4b' },
      klassen: { label: 'Fahrerlaubnisklassen', papier: '9' },
    },
    zeilen: [
      ['Name', '1'],
      ['Vorname', '2'],
      ['Geburtsdatum und Geburtsort', '3'],
      ['Erteilungsdatum je Klasse', '10'],
      ['Gültig bis je Klasse', '11'],
      ['Beschränkungen und Zusatzangaben', '12'],
    ],
    hinweis:
      'Die Feldnummern folgen dem Muster in Anlage 8 der Verordnung. Das Ablaufdatum (4b) gilt für die Karte, die Fahrerlaubnis endet damit nicht.',
  },
  {
    id: 'DE_PAUSWG_PERSONALAUSWEIS',
    name: 'Personalausweis',
    hatAblauf: true,
    pruefstatus: 'teilweise',
    quelle: QUELLEN.pauswg,
    gemeinsam: { nummer: { label: 'Ausweisnummer' }, ...AUSWEIS },
    ohne: ['klassen'],
    zeilen: INHABER,
    hinweis:
      'Der Ausweis gilt zehn Jahre, bei Ausstellung vor dem 24. Geburtstag sechs Jahre. Die Felder des Musters sind noch nicht geprüft.',
  },
  {
    id: 'DE_PASSG_REISEPASS',
    name: 'Reisepass',
    hatAblauf: true,
    pruefstatus: 'teilweise',
    quelle: QUELLEN.pass,
    gemeinsam: { nummer: { label: 'Passnummer' }, ...AUSWEIS },
    ohne: ['klassen'],
    hinweis:
      'Der Pass gilt zehn Jahre, bei Ausstellung vor dem 24. Geburtstag sechs Jahre. Die Felder des Musters sind noch nicht geprüft.',
  },
  {
    id: 'DE_SPFV_SBF',
    name: 'Sportbootführerschein',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.spfv,
    gemeinsam: {
      nummer: { label: 'Nummer' },
      aussteller: { label: 'Ausgestellt durch' },
      klassen: { label: 'Geltungsbereich (Binnen, See)' },
    },
    zeilen: [
      ['Antriebsart (Motor, Segel)'],
      ['Name', '1'],
      ['Vorname', '2'],
      ['Geburtsdatum und Geburtsort', '3'],
      ['Datum der Ausfertigung', '4', 'datum'],
    ],
    hinweis:
      'Er gilt je nach Eintrag auf Binnenschifffahrtsstraßen, auf Seeschifffahrtsstraßen oder auf beiden. Dass er unbefristet gilt, ist so berichtet, aber nicht amtlich bestätigt. Das Muster ist noch nicht geprüft.',
  },
  {
    id: 'DE_SRC',
    name: 'Funkzeugnis SRC (beschränkt gültiges Funkbetriebszeugnis)',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.src,
    ohne: ['klassen'],
    hinweis:
      'Berechtigt zum UKW-Seefunk auf Sportbooten. Ausgestellt wird es vom Deutschen Motoryachtverband oder vom Deutschen Segler-Verband. Die Felder sind noch nicht geprüft.',
  },
  {
    id: 'DE_LRC',
    name: 'Funkzeugnis LRC (allgemeines Funkbetriebszeugnis)',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.src,
    ohne: ['klassen'],
    hinweis:
      'Berechtigt auf Sportbooten zum Seefunk über UKW, Grenzwelle, Kurzwelle und Satellit. Die Felder sind noch nicht geprüft.',
  },
  {
    id: 'DE_UBI',
    name: 'Funkzeugnis UBI (UKW-Sprechfunkzeugnis Binnenschifffahrtsfunk)',
    pruefstatus: 'teilweise',
    quelle: QUELLEN.ubi,
    ohne: ['klassen'],
    zeilen: INHABER,
    hinweis:
      'Nötig, um auf Binnenschifffahrtsstraßen eine Schiffsfunkstelle zu bedienen. Es gilt unbefristet. Die Felder sind noch nicht geprüft.',
  },
  {
    id: 'DE_BODENSEE_SCHIFFERPATENT',
    name: 'Bodensee-Schifferpatent',
    hatAblauf: true,
    gemeinsam: {
      nummer: { label: 'Patent-Nummer' },
      aussteller: { label: 'Ausgestellt durch' },
      klassen: { label: 'Kategorie (zum Beispiel A = Motorboot)' },
    },
    zeilen: INHABER,
    hinweis:
      'Die Felder folgen einem fotografierten Muster. An einer amtlichen Quelle sind sie nicht geprüft.',
  },
  {
    id: 'DE_SPRENGG_FACHKUNDE',
    name: 'Fachkundenachweis Sprengstoffrecht (Signalmittel)',
    gemeinsam: { nummer: { label: 'Nummer' }, aussteller: { label: 'Ausgestellt durch' } },
    ohne: ['klassen'],
    zeilen: INHABER,
    hinweis:
      'Berechtigt zum Erwerb von pyrotechnischen Seenotsignalmitteln wie Signalraketen und zum Umgang mit ihnen. Noch nicht geprüft.',
  },
];
