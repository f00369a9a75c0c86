/*
 * Holds the labels in German and English and hands out the set for one language. The German object
 * is the model: its type is demanded of the English one, so a label that is added or renamed on
 * one side alone does not compile. Callers get the shared object itself and not a copy.
 */
import { type JeSprache, sprache } from './sprache.ts';

/**
 * Some labels end in a space or an underscore because a value is joined to them: `dateiName` with
 * version "2.0.151" becomes "Drovalin_Handbuch_2.0.151.pdf".
 */
const de = {
  titel: 'Handbuch',
  untertitel: 'So benutzt du Drovalin',
  einleitung: 'Such dir aus, was du tun willst. Jedes Kapitel führt dich Schritt für Schritt.',
  inhalt: 'Inhalt',
  sprache: 'Sprache',
  kapitel: 'Kapitel',
  kein: 'Dieses Kapitel gibt es nicht.',
  vorher: 'Vorheriges Kapitel',
  naechstes: 'Nächstes Kapitel',
  zumInhalt: 'Zum Inhalt',
  zurueck: 'Zurück',
  pdfKnopf: 'Handbuch als PDF speichern',
  pdfKapitel: 'Diese Anleitung als PDF zum Drucken',
  pdfHilfe: 'Das PDF erzeugt Drovalin selbst, auch ohne Internet. Du kannst es ausdrucken.',
  pdfLaeuft: 'Das PDF wird erzeugt …',
  pdfFertig: 'Das PDF ist gespeichert: ',
  pdfFehler: 'Das PDF konnte nicht erzeugt werden.',
  bildFehlt: '(Bild nicht verfügbar)',
  stand: 'Stand: Version ',
  fuss: 'Drovalin · Handbuch',
  dateiName: 'Drovalin_Handbuch_',
  hilfeKopf: '? Hilfe',
  hilfeGanze: 'Ganze Anleitung',
  hilfeFaq: 'Häufige Fragen',
  menueText: 'Bedienungsanleitung nach Aufgaben, auch als PDF zum Drucken',
};

/**
 * The values have the type `string` and not the German wording, as the object is not declared `as
 * const`; otherwise no translation would fit.
 */
export type Beschriftung = Readonly<typeof de>;

/** The labels of the manual's own pages, of its PDF and of the help box. */
export const UI: JeSprache<Beschriftung> = {
  de,
  en: {
    titel: 'Manual',
    untertitel: 'How to use Drovalin',
    einleitung: 'Pick what you want to do. Each chapter leads you step by step.',
    inhalt: 'Contents',
    sprache: 'Language',
    kapitel: 'Chapter',
    kein: 'This chapter does not exist.',
    vorher: 'Previous chapter',
    naechstes: 'Next chapter',
    zumInhalt: 'To the contents',
    zurueck: 'Back',
    pdfKnopf: 'Save manual as PDF',
    pdfKapitel: 'This guide as a PDF to print',
    pdfHilfe: 'Drovalin creates the PDF itself, even without internet. You can print it.',
    pdfLaeuft: 'Creating the PDF …',
    pdfFertig: 'The PDF is saved: ',
    pdfFehler: 'The PDF could not be created.',
    bildFehlt: '(Picture not available)',
    stand: 'Version ',
    fuss: 'Drovalin · Manual',
    dateiName: 'Drovalin_Manual_',
    hilfeKopf: '? Help',
    hilfeGanze: 'Full instructions',
    hilfeFaq: 'Frequently asked questions',
    menueText: 'Instructions by task, also as a PDF to print',
  },
};

/**
 * Takes a value of whatever type; one that is no known language gives the German labels.
 */
export function ui(s?: unknown): Beschriftung {
  return UI[sprache(s)];
}
