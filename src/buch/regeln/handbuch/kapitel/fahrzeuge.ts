import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

export const erfassen = [
  p(
    'Am schnellsten kommen Personen und Fahrzeuge mit einem Foto vom Ausweis oder vom Fahrzeugschein nach Drovalin. Du prüfst nur noch, was gelesen wurde.',
    'The quickest way to get persons and vehicles into Drovalin is a photo of the identity card or the registration paper. You only check what was read.',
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
      'Put the document flat on a dark surface, without reflections.',
      'In the main menu, tap “Funktionen” (functions), then “Dokument erfassen” (capture a document).',
      'Tap “Mit der Kamera aufnehmen” (take with the camera). Hold the document in the frame.',
      'When it says “Passt. Jetzt aufnehmen.” (fits, take it now), tap “Aufnehmen” (take).',
      'After a few seconds you see “Das habe ich gelesen” (this is what I read). Check every detail. Change what is wrong.',
      'Choose which person or vehicle the document belongs to. Tap “Angaben sind richtig, speichern” (details are right, save).',
    ],
  ),
  p(
    'Vorher wird nichts gespeichert. Das erste Lesen braucht Netz, danach geht es ohne. Das Bild bleibt auf deinem Gerät, solange du dem Lesedienst nicht zustimmst.',
    'Nothing is saved before that. The first reading needs a network, later ones do not. The picture stays on your device as long as you do not agree to the reading service.',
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
      'By hand: chapter 5 tells it for vehicles, chapter 6 for persons.',
      'With the quick start: one person, one vehicle and the first journey at once (chapter 1).',
      'From a spreadsheet: many vehicles at a time.',
      'With a hand-over file: a vehicle that belonged to somebody else before.',
    ],
  ),
  bild(
    'erfassen-wege',
    'Tabelle und Übergabedatei liest du unter der Liste deiner Fahrzeuge ein',
    'Spreadsheets and hand-over files are read below the list of your vehicles',
  ),
  kopf('Fahrzeuge aus einer Tabelle', 'Vehicles from a spreadsheet'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Fahrzeuge“.',
      'Tippe unter der Liste auf „Import (Excel oder CSV)“. Auf der nächsten Seite wählst du deine Datei.',
      'Prüfe, welche Spalte wohin gehört. Tippe auf „Weiter zur Vorschau“.',
      'Stimmt die Vorschau, tippe auf den gelben Knopf. Er nennt die Zahl der neuen Fahrzeuge.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Fahrzeuge” (vehicles).',
      'Below the list, tap “Import (Excel oder CSV)”. On the next page, choose your file.',
      'Check which column goes where. Tap “Weiter zur Vorschau” (on to the preview).',
      'If the preview is right, tap the yellow button. It names the number of new vehicles.',
    ],
  ),
  bild(
    'erfassen-import',
    'Drovalin ordnet die Spalten nach ihren Überschriften zu',
    'Drovalin assigns the columns by their headings',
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
      'Below the list, tap “Übergabedatei einlesen” (read hand-over file). On the next page, choose the file that you were given.',
      'If Drovalin asks for the keyword, enter the word of the previous owner. Tap “Öffnen” (open).',
      'You see what the file holds. Tap “Fahrzeug übernehmen” (take vehicle over).',
    ],
  ),
  bild(
    'erfassen-uebergabe',
    'Erst siehst du, was in der Datei steht',
    'First you see what the file holds',
  ),
  kopf('Wenn es das Fahrzeug schon gibt', 'When the vehicle exists already'),
  p(
    'Dann steht da „Dieses Fahrzeug gibt es vielleicht schon.“ Tippe auf den Knopf mit seinem Namen, um es zu öffnen. Nur mit „Trotzdem neu anlegen“ oder „Trotzdem übernehmen“ entsteht ein zweites. Vorhandene Fahrzeuge überschreibt Drovalin nie.',
    'Then it says “Dieses Fahrzeug gibt es vielleicht schon.” (this vehicle may exist already). Tap the button with its name to open it. Only “Trotzdem neu anlegen” (create anyway) or “Trotzdem übernehmen” (take over anyway) makes a second one. Drovalin never overwrites an existing vehicle.',
  ),
];

export const fahrzeug = [
  p(
    'Mit Art und Name ist dein Fahrzeug angelegt, und du kannst losfahren. Trägst du später auch Hülle, Teile und Fristen ein, siehst du rechtzeitig, wann zum Beispiel der Ölwechsel fällig ist.',
    'With its kind and name your vehicle is there, and you can set off. If you later enter its shell, parts and deadlines too, you see in time when, for example, the oil change is due.',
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
      'Tap “Fahrzeug anlegen” (create vehicle).',
      'Tap the kind, for example “Wohnmobil” (motorhome). The fields that fit appear below.',
      'Scroll down, past the components. Enter the name at “Bezeichnung” (name). Everything else is optional.',
      'Tap “Speichern” (save).',
    ],
  ),
  bild('fahrzeug-art', 'Zuerst die Art', 'First the kind'),
  p(
    'Hakst du Komponenten an, zum Beispiel den Motor, fragt Drovalin nach dem Speichern jede einzeln ab. Was du gerade nicht weißt, überspringst du mit „Überspringen“.',
    'If you tick components, for example the engine, Drovalin asks for each of them after saving. What you don’t know right now, you skip with “Überspringen” (skip).',
  ),
  bild('fahrzeug-maske', 'Die Felder richten sich nach der Art', 'The fields depend on the kind'),
  kopf('Die Hülle: Kennzeichen, Maße, Gewichte', 'The shell: registration, size, weight'),
  schritte(
    [
      'Tippe unter „Stammdaten“ auf „Fahrzeuge“, dann auf dein Fahrzeug. Du siehst seine Seite.',
      'Tippe unten auf „Angaben ändern“.',
      'Trage ein, was du weißt, und tippe auf „Speichern“.',
    ],
    [
      'Below “Stammdaten” (master data), tap “Fahrzeuge” (vehicles), then your vehicle. You see its page.',
      'Tap “Angaben ändern” (change details) at the bottom.',
      'Enter what you know and tap “Speichern” (save).',
    ],
  ),
  bild(
    'fahrzeug-huelle',
    'Die äußere Hülle zeigt, was noch fehlt',
    'The outer shell shows what is still missing',
  ),
  p(
    'Höhe und Gewicht braucht die Planung von Straßenrouten. Rufzeichen und MMSI stehen dann im Sprechzettel für den Funknotruf.',
    'Height and weight are needed to plan road routes. Call sign and MMSI then stand in the script for the distress call.',
  ),
  kopf('Die Teile: Motor, Tank, Heizung', 'The parts: engine, tank, heating'),
  schritte(
    [
      'Wische auf der Seite des Fahrzeugs nach unten und tippe auf „Tank hinzufügen“. Wähle, was drin ist, und tippe auf „Speichern“.',
      'Tippe auf „Hauptkomponente hinzufügen“ und wähle die Art, zum Beispiel „Motor“.',
      'Steht da „Ist es ein Verbraucher?“, tippe auf „Ja“. Wähle, was er verbraucht und aus welchem Tank. Tippe auf „Speichern“.',
    ],
    [
      'On the page of the vehicle, scroll down and tap “Tank hinzufügen” (add tank). Choose what is in it and tap “Speichern” (save).',
      'Tap “Hauptkomponente hinzufügen” (add main component) and choose its kind, for example “Motor” (engine).',
      'When it says “Ist es ein Verbraucher?” (is it a consumer?), tap “Ja” (yes). Choose what it consumes and from which tank. Tap “Speichern” (save).',
    ],
  ),
  bild(
    'fahrzeug-komponente',
    'Auch eine Komponente hat Teile, Fristen und Dokumente',
    'A component has parts, deadlines and documents too',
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
      'Enter what is to be done. Enter the months at “Nach wie viel Zeit” (after how much time).',
      'Enter the date at “Zuletzt erledigt am” (last done on) and tap “Speichern” (save).',
    ],
  ),
  hinweis(
    'Soll die Frist nach Kilometern oder Betriebsstunden gelten? Dann lege vorher mit „Zähler hinzufügen“ den Zähler an.',
    'Should the deadline count kilometres or operating hours? Then first create the counter with “Zähler hinzufügen” (add counter).',
  ),
  p(
    'Ist die Arbeit getan, tippe die Frist an und auf „Erledigt eintragen“. Sie läuft dann neu. Anleitungen und Belege legst du mit „Dokument hinzufügen“ ab.',
    'When the work is done, tap the deadline and “Erledigt eintragen” (enter as done). It then starts anew. You keep manuals and receipts with “Dokument hinzufügen” (add document).',
  ),
];
