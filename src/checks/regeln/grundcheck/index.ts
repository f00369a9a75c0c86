/** What a vehicle must always carry at home, compared with what is entered on it. */
export { AUFGABE, anfrageBauen, type Grundanfrage, ohneTag, vorschau } from './anfrage.ts';
export {
  ARTEN,
  ARTEN_TEXT,
  type Hinweis,
  MAX_PUNKTE,
  type Punkt,
  type Punktart,
  punkteLesen,
  zeileLesen,
} from './punkte.ts';
export {
  type Papier,
  papierPasst,
  STATUS,
  STATUS_TEXT,
  suchbegriff,
  type Vergleichszeile,
  vergleichen,
  ZAHLWORT,
} from './vergleich.ts';
export { type Zaehlung, zaehlText, zusammenfassung } from './zaehlung.ts';
