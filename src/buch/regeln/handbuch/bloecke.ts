// What a chapter is made of. A builder takes both languages side by side, so that neither is forgotten.
import type { JeSprache } from './sprache.ts';

/** The key pictures of the chapters, in the order in which they appear. */
export const BILDER = [
  'schnellstart',
  'schnellstart-fahrzeug',
  'einrichten-ueber',
  'stammdaten',
  'erfassen-wege',
  'erfassen-import',
  'erfassen-uebergabe',
  'fahrzeug-art',
  'fahrzeug-maske',
  'fahrzeug-huelle',
  'fahrzeug-komponente',
  'personen-formular',
  'personen-nachweis',
  'orte-ort',
  'orte-gebiet',
  'listen-merkmale',
  'listen-kosten',
  'planen-aktivitaet',
  'planen-route',
  'planen-tag',
  'checks-reise',
  'checks-grund',
  'wetter-tag',
  'cockpit',
  'karte',
  'tanken-eingabe',
  'wache',
  'kasse-buch',
  'stoerung-werkstatt',
  'rizirevov',
  'geraete-konto',
  'verleih-seite',
] as const;

export type BildId = (typeof BILDER)[number];

type Text<Typ> = JeSprache & { readonly typ: Typ };
type Punkte<Typ> = JeSprache<readonly string[]> & { readonly typ: Typ };
export type Block =
  | Text<'p'>
  | Text<'kopf'>
  | Text<'hinweis'>
  | Punkte<'liste'>
  | Punkte<'schritte'>
  | (Text<'bild'> & { readonly id: BildId });

export const p = (de: string, en: string): Block => ({ typ: 'p', de, en });
export const kopf = (de: string, en: string): Block => ({ typ: 'kopf', de, en });
export const hinweis = (de: string, en: string): Block => ({ typ: 'hinweis', de, en });
export const liste = (de: string[], en: string[]): Block => ({ typ: 'liste', de, en });
export const schritte = (de: string[], en: string[]): Block => ({ typ: 'schritte', de, en });
export const bild = (id: BildId, de: string, en: string): Block => ({ typ: 'bild', id, de, en });
