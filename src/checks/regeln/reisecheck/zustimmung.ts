/** A higher number asks everybody to read the text and agree anew. */
export const ZUSTIMMUNG_VERSION = 2;

/**
 * Starts in lower case and has no full stop because it is set into the middle of both sentences of
 * AUCH_DABEI. It puts into words what fahrzeugBlock sends, so a new field there needs its word
 * here.
 */
const ZUM_FAHRZEUG =
  'beim Fahrzeug Marke, Modell, Typ, Baujahr, Erstzulassung, Maße, Gewichte, Achsen, Kraftstoff, Mautklasse, Höchstgeschwindigkeit, Plätze, Papiere und die Bezeichnungen seiner Teile und ob Kennzeichen, FIN und HIN eingetragen sind';
/**
 * Covers what nachweisZeile sends beyond the kind and the expiry date, which the preview already
 * shows.
 */
const ZU_NACHWEISEN =
  'bei Nachweisen die Klassen, das Ausstellungsdatum und ob ein Foto oder Scan da ist';

/** What goes out beyond the lines of the preview. */
export const AUCH_DABEI = {
  reise: `Mit hinaus gehen auch Rollen und Funktionen der Besatzung, ${ZU_NACHWEISEN}, bei Tieren die Tierart und ob es einen Chip gibt, und ${ZUM_FAHRZEUG}.`,
  fahrzeug: `Mit hinaus gehen auch ${ZUM_FAHRZEUG}, ${ZU_NACHWEISEN}.`,
};

/**
 * The sentences are joined by blanks into one paragraph, with the trip version of AUCH_DABEI among
 * them. A changed wording alone asks nobody again; that takes a higher ZUSTIMMUNG_VERSION.
 */
export const ZUSTIMMUNG_TEXT = [
  'Für den Online-Check schickt die App Angaben zu deiner Reise oder deinem Fahrzeug an den eigenen Dienst des Herstellers, den Konto-Dienst. Er läuft in einem Rechenzentrum in der EU.',
  'Dieser Dienst gibt die Anfrage an einen Recherche-Dienst weiter, der eine KI mit Websuche fragt, was nötig ist.',
  'Es gehen nur Angaben ohne Namen hinaus: der Reisezeitraum, das Gebiet, die Orte (Ortsname, Land und ungefähre Lage), Art und Maße des Fahrzeugs, die Teile am Fahrzeug und die Besatzung als „Person 1“ und „Tier 1“ mit ihren Nachweisen und deren Ablaufdaten.',
  AUCH_DABEI.reise,
  'Namen, Kennzeichen, FIN und HIN, Nummern von Ausweisen und Chips, Adressen, Telefonnummern und E-Mail-Adressen gehen nicht hinaus.',
  'Der Dienst speichert das Ergebnis mit seinem Datum und ohne Bezug zu deinem Konto. Ein gespeicherter Check kann veraltet sein, eine Aktualisierung ist nicht garantiert.',
  'Das Ergebnis ist eine Planungshilfe und keine rechtsgültige Auskunft.',
  'Du kannst die Zustimmung jederzeit widerrufen.',
].join(' ');
