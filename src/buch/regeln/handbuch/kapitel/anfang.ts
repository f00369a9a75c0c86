/*
 * Holds the bilingual texts of three chapters for people who are starting out: the first launch,
 * putting Drovalin on a device, and entering master data. A chapter is a plain array of blocks,
 * and its order is the reading order. In the helper calls the German text comes first and the
 * English second; bild() takes a picture id before them. The English text keeps the German button
 * labels in quotes, mostly with a translation in brackets, so a renamed button has to change in
 * both strings. Apostrophes are typographic, because a straight one would end the single-quoted
 * string.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The intro promises three steps, yet the numbered list has five items: two taps lead in, and
 * items three to five are the steps for person, vehicle and activity. The caption of
 * 'schnellstart-fahrzeug' counts the same way, so its “second step” is item four of the list. Keep
 * the three counts in line when a form page is added or dropped. The chapter numbers 20 and 12 are
 * typed by hand into both languages; if a chapter moves in KAPITEL, nothing here follows by
 * itself. The three ways repeat the labels of the start page, and the first is the one the steps
 * above walk through.
 */
export const schnellstart = [
  p(
    'Drovalin ist neu für dich? In drei Schritten legst du dich, dein Fahrzeug und die erste Aktivität an. Danach bist du im Cockpit, und das Logbuch läuft. Netz brauchst du dafür nicht.',
    'Is Drovalin new to you? In three steps you add yourself, your vehicle and your first activity. Then you are in the cockpit and the logbook is running. You don’t need a network for this.',
  ),
  schritte(
    [
      'Tippe auf der Startseite auf „Programm starten“. Du siehst „Willkommen an Bord“.',
      'Tippe auf „Ich lege eine Person und Fahrzeuge an“.',
      'Trage bei „Dein Name“ deinen Namen ein. Tippe auf „Weiter“.',
      'Wähle, wo du unterwegs bist, zum Beispiel „Auf dem Wasser“. Wähle darunter die Art und gib dem Fahrzeug einen Namen. Tippe auf „Weiter“.',
      'Wähle bei „Was machst du?“, was du vorhast. Tippe auf „Los geht’s“. Das Cockpit öffnet sich.',
    ],
    [
      'On the start page, tap “Programm starten” (start the program). You see “Willkommen an Bord” (welcome on board).',
      'Tap “Ich lege eine Person und Fahrzeuge an” (I add a person and vehicles).',
      'Enter your name under “Dein Name” (your name). Tap “Weiter” (next).',
      'Choose where you travel, for example “Auf dem Wasser” (on the water). Then choose the type and give the vehicle a name. Tap “Weiter”.',
      'Under “Was machst du?” (what are you doing?), choose what you are planning. Tap “Los geht’s” (here we go). The cockpit opens.',
    ],
  ),
  bild('schnellstart', 'Drei Wege, um anzufangen', 'Three ways to start'),
  kopf('Die drei Wege', 'The three ways'),
  liste(
    [
      '„Ich lege eine Person und Fahrzeuge an“: Du fängst sofort an. Alles bleibt auf deinem Gerät.',
      '„Ich melde mich mit einem Konto an“: für mehrere Geräte und für alles, was online nachfragt (Kapitel 20). Das Konto kannst du auch später anlegen.',
      '„Erst einmal umschauen“: Du kommst ins Hauptmenü und legst noch nichts an.',
    ],
    [
      '“Ich lege eine Person und Fahrzeuge an” (I add a person and vehicles): you start straight away. Everything stays on your device.',
      '“Ich melde mich mit einem Konto an” (I sign in with an account): for several devices and for everything that is checked online (chapter 20). You can also create the account later.',
      '“Erst einmal umschauen” (just look around): you go to the main menu without entering anything yet.',
    ],
  ),
  bild(
    'schnellstart-fahrzeug',
    'Der zweite Schritt: Art und Name des Fahrzeugs genügen',
    'The second step: all it takes is the type and name of the vehicle',
  ),
  kopf('Wie es weitergeht', 'What comes next'),
  p(
    'Im Cockpit beginnt die Fahrt mit einem Tipp (Kapitel 12). Ins Hauptmenü kommst du von dort mit „Hauptmenü“, von jeder anderen Seite mit einem Tipp auf „Drovalin“ oben links. Den Schnellstart findest du dort jederzeit wieder.',
    'In the cockpit, one tap starts the journey (chapter 12). “Hauptmenü” takes you from there to the main menu; on any other page, tap “Drovalin” at the top left. You will always find the quick start there.',
  ),
];

/**
 * Android and iPhone get separate step lists of the same shape: open the browser, find the menu,
 * add the icon, use the icon from then on. Only the middle differs, so a change to the first or
 * last step belongs in both lists. The hinweis on recording stands just before the section on the
 * Android app, whose text answers it: there recording goes on with the screen off. The same limit
 * is stated again in unterwegs, so the two must stay in agreement. The label „Handbuch · Manual“
 * already holds both languages and therefore has no translation in brackets.
 */
export const einrichten = [
  p(
    'Lege dir Drovalin auf den Startbildschirm. Dann öffnest du es wie eine App, auch ohne Netz, und der Browser räumt deine Daten nicht so leicht weg. Mach das zu Hause, solange du Netz hast.',
    'Put Drovalin on your home screen. Then it opens like an app, even without a network, and the browser is less likely to clear your data. Do this at home while you have a network.',
  ),
  kopf('Android, im Browser', 'Android, in the browser'),
  schritte(
    [
      'Öffne Drovalin in Chrome.',
      'Tippe oben rechts auf die drei Punkte.',
      'Tippe auf „Zum Startbildschirm hinzufügen“ und bestätige.',
      'Öffne Drovalin ab jetzt über das neue Symbol.',
    ],
    [
      'Open Drovalin in Chrome.',
      'Tap the three dots at the top right.',
      'Tap “Zum Startbildschirm hinzufügen” (add to home screen) and confirm.',
      'From now on, use the new icon to open Drovalin.',
    ],
  ),
  kopf('iPhone und iPad', 'iPhone and iPad'),
  schritte(
    [
      'Öffne Drovalin in Safari.',
      'Tippe auf das Zeichen zum Teilen: ein Kasten mit einem Pfeil nach oben.',
      'Tippe auf „Zum Home-Bildschirm“ und bestätige.',
      'Öffne Drovalin ab jetzt über das neue Symbol.',
    ],
    [
      'Open Drovalin in Safari.',
      'Tap the share symbol: a box with an arrow pointing up.',
      'Tap “Zum Home-Bildschirm” (add to home screen) and confirm.',
      'From now on, use the new icon to open Drovalin.',
    ],
  ),
  hinweis(
    'Ein Browser zeichnet nur auf, solange das Cockpit oder die Karte offen und der Bildschirm an ist.',
    'A browser only records while the cockpit or the map is open and the screen is on.',
  ),
  kopf('Die Android-App', 'The Android app'),
  p(
    'Mit der Android-App läuft die Aufzeichnung auch bei ausgeschaltetem Bildschirm weiter, ebenso die Wache. Gibt es eine neue Version, steht das oben auf der Seite: Tippe auf „Herunterladen“. Im Browser kommen neue Versionen von selbst.',
    'The Android app goes on recording while the screen is off, and it keeps watch too. When there is a new version, the top of the page says so: tap “Herunterladen” (download). In a browser, new versions arrive by themselves.',
  ),
  kopf('Dieses Handbuch wiederfinden', 'Finding this manual again'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Einstellungen“, dann auf „Über Drovalin“.',
      'Tippe auf „Handbuch · Manual“. Es ist auch ohne Netz da.',
    ],
    [
      'In the main menu, tap “Einstellungen” (settings), then “Über Drovalin” (about Drovalin).',
      'Tap “Handbuch · Manual”. It works without a network too.',
    ],
  ),
  bild(
    'einrichten-ueber',
    'Über diese Kachel öffnest du das Handbuch',
    'This tile opens the manual',
  ),
  p(
    'Schneller geht es auf der Seite selbst: Tippe neben der Überschrift auf „? Hilfe“.',
    'There is a quicker way on the page you are on: tap “? Hilfe” (help) by the heading.',
  ),
];

/**
 * The steps follow one running example, „Personen“, from its tile to the button „Person
 * hinzufügen“; the word “here” marks the label that differs from list to list. The intro names the
 * least a user must enter: a name, and for vehicles, animals and addresses also a type. The list
 * under „Was wo steht“ groups the tiles by the chapter that explains them, 5 to 8, so its items
 * move with those chapters. In its English half the German labels come first and one bracket
 * translates the group in the same order; a label added in the middle needs its translation at the
 * same place.
 */
export const stammdaten = [
  p(
    'Stammdaten trägst du einmal ein und wählst sie danach nur noch aus: Fahrzeuge, Personen, Orte und Listen. Zum Anfangen genügt der Name, bei Fahrzeugen, Tieren und Adressen dazu die Art.',
    'You enter master data once, and from then on you just pick from them: vehicles, people, places and lists. To start with, a name is enough; vehicles, animals and addresses need a type as well.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“. Du siehst eine Kachel für jede Liste.',
      'Tippe auf eine Kachel, zum Beispiel auf „Personen“.',
      'Tippe unten auf den orangen Knopf, hier „Person hinzufügen“.',
      'Fülle aus, was du weißt. Tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data). There is a tile for every list.',
      'Tap a tile, for example “Personen” (people).',
      'Tap the orange button at the bottom, here “Person hinzufügen” (add person).',
      'Fill in what you know. Tap “Speichern” (save).',
    ],
  ),
  bild('stammdaten', 'Jede Liste hat ihre Kachel', 'Every list has its own tile'),
  kopf('Was wo steht', 'What is where'),
  liste(
    [
      '„Fahrzeuge“ und „Fahrzeugarten“: womit du unterwegs bist (Kapitel 5)',
      '„Personen“, „Tiere“ und „Nachweisarten“: wer mitkommt und was er vorzeigen kann (Kapitel 6)',
      '„Orte“, „Gebiete“ und „Adressen“: Häfen, Stellplätze, Länder mit ihren Regeln, Werkstätten (Kapitel 7)',
      '„Arten von Aktivitäten“, „Arten von Ereignissen“, „Merkmale und Einheiten“, „Kostenarten und Zahlungsmittel“: woraus du in Formularen wählst (Kapitel 8)',
    ],
    [
      '“Fahrzeuge” and “Fahrzeugarten” (vehicles and their types): what you travel with (chapter 5)',
      '“Personen”, “Tiere” and “Nachweisarten” (people, animals, types of certificate): who comes along and which papers they have (chapter 6)',
      '“Orte”, “Gebiete” and “Adressen” (places, areas, addresses): harbours, pitches, countries with their rules, workshops (chapter 7)',
      '“Arten von Aktivitäten”, “Arten von Ereignissen”, “Merkmale und Einheiten”, “Kostenarten und Zahlungsmittel” (types of activity and event, features and units, types of cost and means of payment): what the forms offer you (chapter 8)',
    ],
  ),
  kopf('Etwas ändern', 'Changing something'),
  p(
    'Tippe den Eintrag an, dann auf „Angaben ändern“. Der frühere Stand bleibt im Verlauf sichtbar.',
    'Tap the entry, then “Angaben ändern” (change details). The history still shows what it said before.',
  ),
];
