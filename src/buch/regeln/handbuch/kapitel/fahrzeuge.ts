/*
 * Builds two chapters of the user manual, one on getting vehicles and people into the app and one
 * on filling in a vehicle's record. The block helpers from bloecke.ts run once when the module
 * loads, and the order of the calls is the reading order. Each text goes in twice, German first
 * and English second, so position alone tells the languages apart; for bild, a picture key comes
 * before that pair. The finished arrays go into TEXTE in index.ts by shorthand, which makes each
 * export name the chapter key: renaming one here means changing KapitelId and the import there as
 * well.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * Starts with the photo because the text calls it the quickest way. „Vorher wird nichts
 * gespeichert“ refers back to the save tap that ends the first step list, so it has to stay right
 * behind that list. The heading „Die anderen vier Wege“ counts the list below it: a fifth entry
 * means changing the number in both languages. Two of those four ways are explained further down,
 * the others point to chapters 5, 6 and 1. Those numbers are plain text that follows the key order
 * in TEXTE: fahrzeug is the fifth key, hence „Kapitel 5“. Moving a key means correcting them by
 * hand.
 */
export const erfassen = [
  p(
    'Am schnellsten kommen Personen und Fahrzeuge mit einem Foto vom Ausweis oder vom Fahrzeugschein nach Drovalin. Du prüfst nur noch, was gelesen wurde.',
    'The quickest way to get people and vehicles into Drovalin is a photo of the identity card or the registration document. All you do is check what was read.',
  ),
  schritte(
    [
      'Lege das Dokument flach auf einen dunklen Untergrund, ohne Spiegelung.',
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Dokument erfassen“.',
      'Tippe auf „Mit der Kamera aufnehmen“. Halte das Dokument in den Rahmen.',
      'Steht da „Passt. Jetzt aufnehmen.“, tippe auf „Aufnehmen“.',
      'Nach einigen Sekunden siehst du „Das habe ich gelesen“. Prüfe jede Angabe. Ändere, was nicht stimmt.',
      'Wähle, zu welcher Person oder zu welchem Fahrzeug das Dokument gehört. Tippe auf „Angaben sind richtig, speichern“.',
    ],
    [
      'Lay the document flat on a dark surface, without reflections.',
      'In the main menu, tap “Funktionen” (functions), then “Dokument erfassen” (capture a document).',
      'Tap “Mit der Kamera aufnehmen” (take a photo). Line the document up with the frame.',
      'When it says “Passt. Jetzt aufnehmen.” (looks good, take it now), tap “Aufnehmen” (take photo).',
      'After a few seconds you see “Das habe ich gelesen” (this is what I read). Check every detail and correct what is wrong.',
      'Choose which person or vehicle the document belongs to. Tap “Angaben sind richtig, speichern” (details are correct, save).',
    ],
  ),
  p(
    'Vorher wird nichts gespeichert. Das erste Lesen braucht Netz, danach geht es ohne. Das Bild bleibt auf deinem Gerät, solange du dem Lesedienst nicht zustimmst.',
    'Nothing is saved before that. The first reading needs a network, later ones don’t. The picture stays on your device unless you agree to use the reading service.',
  ),
  kopf('Die anderen vier Wege', 'The other four ways'),
  liste(
    [
      'Von Hand: Für Fahrzeuge steht es in Kapitel 5, für Personen in Kapitel 6.',
      'Mit dem Schnellstart: eine Person, ein Fahrzeug und gleich die erste Fahrt (Kapitel 1).',
      'Aus einer Tabelle: viele Fahrzeuge auf einmal.',
      'Mit einer Übergabedatei: ein Fahrzeug, das vorher jemand anderem gehört hat.',
    ],
    [
      'By hand: see chapter 5 for vehicles, chapter 6 for people.',
      'With the quick start: one person, one vehicle and your first journey, all in one go (chapter 1).',
      'From a spreadsheet: many vehicles at once.',
      'With a handover file: a vehicle that used to belong to somebody else.',
    ],
  ),
  bild(
    'erfassen-wege',
    'Tabelle und Übergabedatei liest du unter der Liste deiner Fahrzeuge ein',
    'Import spreadsheets and handover files at the bottom of your list of vehicles',
  ),
  kopf('Fahrzeuge aus einer Tabelle', 'Vehicles from a spreadsheet'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Fahrzeuge“.',
      'Tippe unter der Liste auf „Import (Excel oder CSV)“. Auf der nächsten Seite wählst du deine Datei.',
      'Prüfe, welche Spalte wohin gehört. Tippe auf „Weiter zur Vorschau“.',
      'Stimmt die Vorschau, tippe auf den orangen Knopf. Er nennt die Zahl der neuen Fahrzeuge.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Fahrzeuge” (vehicles).',
      'At the bottom of the list, tap “Import (Excel oder CSV)”. On the next page, choose your file.',
      'Check which column goes where. Tap “Weiter zur Vorschau” (on to the preview).',
      'If the preview is right, tap the orange button. It says how many vehicles will be added.',
    ],
  ),
  bild(
    'erfassen-import',
    'Drovalin ordnet die Spalten nach ihren Überschriften zu',
    'Drovalin matches the columns by their headings',
  ),
  kopf('Ein Fahrzeug vom früheren Besitzer', 'A vehicle from its previous owner'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Fahrzeuge“.',
      'Tippe unter der Liste auf „Übergabedatei einlesen“. Auf der nächsten Seite wählst du die Datei, die du bekommen hast.',
      'Fragt Drovalin nach dem Schlüsselwort, gib das Wort des früheren Besitzers ein. Tippe auf „Öffnen“.',
      'Du siehst, was in der Datei steht. Tippe auf „Fahrzeug übernehmen“.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Fahrzeuge” (vehicles).',
      'At the bottom of the list, tap “Übergabedatei einlesen” (import handover file). On the next page, choose the file you were given.',
      'If Drovalin asks for a keyword, enter the one the previous owner gave you. Tap “Öffnen” (open).',
      'You see what is in the file. Tap “Fahrzeug übernehmen” (take over vehicle).',
    ],
  ),
  bild(
    'erfassen-uebergabe',
    'Erst siehst du, was in der Datei steht',
    'You see what is in the file first',
  ),
  kopf('Wenn es das Fahrzeug schon gibt', 'If the vehicle is already there'),
  p(
    'Dann steht da „Dieses Fahrzeug gibt es vielleicht schon.“ Tippe auf den Knopf mit seinem Namen, um es zu öffnen. Nur mit „Trotzdem neu anlegen“ oder „Trotzdem übernehmen“ entsteht ein zweites. Vorhandene Fahrzeuge überschreibt Drovalin nie.',
    'Then it says “Dieses Fahrzeug gibt es vielleicht schon.” (this vehicle may already exist). Tap the button with its name to open it. Only “Trotzdem neu anlegen” (add anyway) or “Trotzdem übernehmen” (take over anyway) adds a second one. Drovalin never overwrites an existing vehicle.',
  ),
];

/**
 * Follows the order its first paragraph promises: type and name, then shell, parts and deadlines.
 * The tank comes before the main component because the third step there asks which tank the engine
 * draws from, and a reader without one would have nothing to choose. The deadline steps cover
 * months; for kilometres or engine hours the counter has to exist first, which is why the hint
 * follows them directly. In the English steps the German label stays in quotes with its meaning in
 * brackets, so a renamed button has to be changed in both arrays, while the bracketed words can be
 * reworded freely.
 */
export const fahrzeug = [
  p(
    'Mit Art und Name ist dein Fahrzeug angelegt, und du kannst losfahren. Trägst du später auch Hülle, Teile und Fristen ein, siehst du rechtzeitig, wann zum Beispiel der Ölwechsel fällig ist.',
    'A type and a name are all your vehicle needs, and you can set off. If you add its shell, parts and deadlines later, you will see in good time when, say, an oil change is due.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Fahrzeuge“.',
      'Tippe auf „Fahrzeug anlegen“.',
      'Tippe auf die Art, zum Beispiel auf „Wohnmobil“. Darunter erscheinen die passenden Felder.',
      'Wische nach unten, an den Komponenten vorbei. Trage bei „Bezeichnung“ den Namen ein. Alles andere ist freiwillig.',
      'Tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Fahrzeuge” (vehicles).',
      'Tap “Fahrzeug anlegen” (add vehicle).',
      'Tap the type, for example “Wohnmobil” (motorhome). The matching fields appear below.',
      'Scroll down, past the components. Enter the name under “Bezeichnung” (name). Everything else is optional.',
      'Tap “Speichern” (save).',
    ],
  ),
  bild('fahrzeug-art', 'Zuerst die Art', 'The type comes first'),
  p(
    'Hakst du Komponenten an, zum Beispiel den Motor, fragt Drovalin nach dem Speichern jede einzeln ab. Was du gerade nicht weißt, überspringst du mit „Überspringen“.',
    'If you tick components, for example the engine, Drovalin asks about each of them once you have saved. Whatever you don’t know yet, pass over with “Überspringen” (skip).',
  ),
  bild('fahrzeug-maske', 'Die Felder richten sich nach der Art', 'The fields depend on the type'),
  kopf('Die Hülle: Kennzeichen, Maße, Gewichte', 'The shell: registration number, size, weight'),
  schritte(
    [
      'Tippe unter „Stammdaten“ auf „Fahrzeuge“, dann auf dein Fahrzeug. Du siehst seine Seite.',
      'Tippe unten auf „Angaben ändern“.',
      'Trage ein, was du weißt, und tippe auf „Speichern“.',
    ],
    [
      'Under “Stammdaten” (master data), tap “Fahrzeuge” (vehicles), then your vehicle. Its page opens.',
      'Tap “Angaben ändern” (change details) at the bottom.',
      'Fill in what you know and tap “Speichern” (save).',
    ],
  ),
  bild(
    'fahrzeug-huelle',
    'Die äußere Hülle zeigt, was noch fehlt',
    'The outer shell shows what is still missing',
  ),
  p(
    'Höhe und Gewicht braucht die Planung von Straßenrouten. Rufzeichen und MMSI stehen dann im Sprechzettel für den Funknotruf.',
    'Height and weight are needed to plan road routes. Call sign and MMSI go straight into the script for a distress call.',
  ),
  kopf('Die Teile: Motor, Tank, Heizung', 'The parts: engine, tank, heating'),
  schritte(
    [
      'Wische auf der Seite des Fahrzeugs nach unten und tippe auf „Tank hinzufügen“. Wähle, was drin ist, und tippe auf „Speichern“.',
      'Tippe auf „Hauptkomponente hinzufügen“ und wähle die Art, zum Beispiel „Motor“.',
      'Steht da „Ist es ein Verbraucher?“, tippe auf „Ja“. Wähle, was er verbraucht und aus welchem Tank. Tippe auf „Speichern“.',
    ],
    [
      'On the vehicle’s page, scroll down and tap “Tank hinzufügen” (add tank). Choose what is in it and tap “Speichern” (save).',
      'Tap “Hauptkomponente hinzufügen” (add main component) and choose its type, for example “Motor” (engine).',
      'When it says “Ist es ein Verbraucher?” (does it consume anything?), tap “Ja” (yes). Choose what it uses, and from which tank. Tap “Speichern” (save).',
    ],
  ),
  bild(
    'fahrzeug-komponente',
    'Auch eine Komponente hat Teile, Fristen und Dokumente',
    'Components have parts, deadlines and documents too',
  ),
  kopf('Fristen: Ölwechsel, HU, Feuerlöscher', 'Deadlines: oil change, inspection, extinguisher'),
  schritte(
    [
      'Öffne das Fahrzeug oder die Komponente. Tippe auf „Frist hinzufügen“.',
      'Trage ein, was zu tun ist. Trage bei „Nach wie viel Zeit“ die Monate ein.',
      'Trage bei „Zuletzt erledigt am“ das Datum ein und tippe auf „Speichern“.',
    ],
    [
      'Open the vehicle or the component. Tap “Frist hinzufügen” (add deadline).',
      'Enter what needs doing. Enter the number of months under “Nach wie viel Zeit” (after how long).',
      'Enter the date under “Zuletzt erledigt am” (last done on) and tap “Speichern” (save).',
    ],
  ),
  hinweis(
    'Soll die Frist nach Kilometern oder Betriebsstunden gelten? Dann lege vorher mit „Zähler hinzufügen“ den Zähler an.',
    'Does the deadline depend on kilometres or engine hours? Then add the counter first, with “Zähler hinzufügen” (add counter).',
  ),
  p(
    'Ist die Arbeit getan, tippe die Frist an und auf „Erledigt eintragen“. Sie läuft dann neu. Taucht später eine ältere Rechnung auf, gib dort ihr Datum ein und tippe auf „Frühere Arbeit nachtragen“. Anleitungen und Belege legst du mit „Dokument hinzufügen“ ab.',
    'When the work is done, tap the deadline, then “Erledigt eintragen” (mark as done). The time then starts again. If an older bill turns up later, enter its date there and tap “Frühere Arbeit nachtragen” (add earlier work). Keep manuals and receipts there too, with “Dokument hinzufügen” (add document).',
  ),
];
