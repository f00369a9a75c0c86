import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

export const schnellstart = [
  p(
    'Drovalin ist neu für dich? In drei Schritten legst du dich, dein Fahrzeug und die erste Aktivität an. Danach bist du im Cockpit, und das Logbuch läuft. Netz brauchst du dafür nicht.',
    'Is Drovalin new to you? In three steps you add yourself, your vehicle and your first activity. Then you are in the cockpit, and the logbook runs. You need no network for this.',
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
      'Tap “Ich lege eine Person und Fahrzeuge an” (I enter a person and vehicles).',
      'Enter your name at “Dein Name” (your name). Tap “Weiter” (next).',
      'Choose where you travel, for example “Auf dem Wasser” (on the water). Below it, choose the kind and give the vehicle a name. Tap “Weiter”.',
      'At “Was machst du?” (what are you doing?), choose what you have in mind. Tap “Los geht’s” (here we go). The cockpit opens.',
    ],
  ),
  bild('schnellstart', 'Drei Wege, um anzufangen', 'Three ways to begin'),
  kopf('Die drei Wege', 'The three ways'),
  liste(
    [
      '„Ich lege eine Person und Fahrzeuge an“: Du fängst sofort an. Alles bleibt auf deinem Gerät.',
      '„Ich melde mich mit einem Konto an“: für mehrere Geräte und für alles, was online nachfragt (Kapitel 20). Das Konto kannst du auch später anlegen.',
      '„Erst einmal umschauen“: Du kommst ins Hauptmenü und legst noch nichts an.',
    ],
    [
      '“Ich lege eine Person und Fahrzeuge an” (I enter a person and vehicles): you begin at once. Everything stays on your device.',
      '“Ich melde mich mit einem Konto an” (I sign in with an account): for several devices and for everything that asks online (chapter 20). You can also create the account later.',
      '“Erst einmal umschauen” (just look around): you come to the main menu and enter nothing yet.',
    ],
  ),
  bild(
    'schnellstart-fahrzeug',
    'Der zweite Schritt: Art und Name des Fahrzeugs genügen',
    'The second step: the kind and the name of the vehicle are enough',
  ),
  kopf('Wie es weitergeht', 'How to go on'),
  p(
    'Im Cockpit beginnt die Fahrt mit einem Tipp (Kapitel 12). Ins Hauptmenü kommst du von dort mit „Hauptmenü“, von jeder anderen Seite mit einem Tipp auf „Drovalin“ oben links. Den Schnellstart findest du dort jederzeit wieder.',
    'In the cockpit the journey begins with one tap (chapter 12). From there “Hauptmenü” leads to the main menu, from any other page a tap on “Drovalin” at the top left. You find the quick start there again at any time.',
  ),
];

export const einrichten = [
  p(
    'Lege dir Drovalin auf den Startbildschirm. Dann öffnest du es wie eine App, auch ohne Netz, und der Browser räumt deine Daten nicht so leicht weg. Mach das zu Hause, solange du Netz hast.',
    'Put Drovalin on your home screen. Then you open it like an app, even without a network, and the browser is less likely to clear your data away. Do this at home while you have a network.',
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
      'From now on, open Drovalin with the new icon.',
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
      'Tap the share sign: a box with an arrow pointing up.',
      'Tap “Zum Home-Bildschirm” (add to home screen) and confirm.',
      'From now on, open Drovalin with the new icon.',
    ],
  ),
  hinweis(
    'Ein Browser zeichnet nur auf, solange das Cockpit oder die Karte offen und der Bildschirm an ist.',
    'A browser records only while the cockpit or the map is open and the screen is on.',
  ),
  kopf('Die Android-App', 'The Android app'),
  p(
    'Mit der Android-App läuft die Aufzeichnung auch bei ausgeschaltetem Bildschirm weiter, ebenso die Wache. Gibt es eine neue Version, steht das oben auf der Seite: Tippe auf „Herunterladen“. Im Browser kommen neue Versionen von selbst.',
    'With the Android app, recording goes on while the screen is off, and so does the watch. When there is a new version, the top of the page says so: tap “Herunterladen” (download). In the browser new versions come by themselves.',
  ),
  kopf('Dieses Handbuch wiederfinden', 'Finding this manual again'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Einstellungen“, dann auf „Über Drovalin“.',
      'Tippe auf „Handbuch · Manual“. Es ist auch ohne Netz da.',
    ],
    [
      'In the main menu, tap “Einstellungen” (settings), then “Über Drovalin” (about Drovalin).',
      'Tap “Handbuch · Manual”. It is there without a network too.',
    ],
  ),
  bild(
    'einrichten-ueber',
    'Über diese Kachel öffnest du das Handbuch',
    'This tile opens the manual',
  ),
  p(
    'Schneller geht es auf der Seite selbst: Tippe neben der Überschrift auf „? Hilfe“.',
    'It is quicker on the page itself: tap “? Hilfe” (help) beside the heading.',
  ),
];

export const stammdaten = [
  p(
    'Stammdaten trägst du einmal ein und wählst sie danach nur noch aus: Fahrzeuge, Personen, Orte und Listen. Zum Anfangen genügt jeweils der Name.',
    'Master data are entered once, and from then on you only choose them: vehicles, persons, places and lists. To begin with, a name is enough.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“. Du siehst eine Kachel für jede Liste.',
      'Tippe auf eine Kachel, zum Beispiel auf „Personen“.',
      'Tippe unten auf den gelben Knopf, hier „Person hinzufügen“.',
      'Fülle aus, was du weißt. Tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data). You see a tile for every list.',
      'Tap a tile, for example “Personen” (persons).',
      'Tap the yellow button at the bottom, here “Person hinzufügen” (add person).',
      'Fill in what you know. Tap “Speichern” (save).',
    ],
  ),
  bild('stammdaten', 'Jede Liste hat ihre Kachel', 'Every list has its tile'),
  kopf('Was wo steht', 'What is where'),
  liste(
    [
      '„Fahrzeuge“ und „Fahrzeugarten“: womit du unterwegs bist (Kapitel 5)',
      '„Personen“, „Tiere“ und „Nachweisarten“: wer mitkommt und was er vorzeigen kann (Kapitel 6)',
      '„Orte“, „Gebiete“ und „Adressen“: Häfen, Stellplätze, Länder mit ihren Regeln, Werkstätten (Kapitel 7)',
      '„Arten von Aktivitäten“, „Arten von Ereignissen“, „Merkmale und Einheiten“, „Kostenarten und Zahlungsmittel“: woraus du in Formularen wählst (Kapitel 8)',
    ],
    [
      '“Fahrzeuge” and “Fahrzeugarten” (vehicles and their kinds): what you travel with (chapter 5)',
      '“Personen”, “Tiere” and “Nachweisarten” (persons, animals, kinds of proof): who comes along and what they can show (chapter 6)',
      '“Orte”, “Gebiete” and “Adressen” (places, areas, addresses): harbours, pitches, countries with their rules, workshops (chapter 7)',
      '“Arten von Aktivitäten”, “Arten von Ereignissen”, “Merkmale und Einheiten”, “Kostenarten und Zahlungsmittel” (kinds of activities and events, features and units, cost kinds and payment means): what you choose from in forms (chapter 8)',
    ],
  ),
  kopf('Etwas ändern', 'Changing something'),
  p(
    'Tippe den Eintrag an, dann auf „Angaben ändern“. Der frühere Stand bleibt im Verlauf sichtbar.',
    'Tap the entry, then “Angaben ändern” (change details). The earlier state stays visible in the history.',
  ),
];
