import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

export const geraete = [
  p(
    'Mit einem Konto steht alles, was du auf einem Gerät einträgst, auch auf deinen anderen. Geht eines verloren, ist nichts weg. Ohne Konto schützt dich eine Sicherung.',
    'With an account, everything that you enter on one device is on your others too. If one is lost, nothing is gone. Without an account, a backup protects you.',
  ),
  kopf('Ein Konto nutzen', 'Using an account'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Einstellungen“, dann auf „Deine Daten“ und auf „Konto“.',
      'Trage deine E-Mail-Adresse ein und tippe auf „Code schicken“. Ein Passwort brauchst du nicht.',
      'Trage den Code aus der E-Mail ein und tippe auf „Bestätigen“.',
      'Denk dir ein Schlüsselwort aus und schreib es auf. Trage es unter „Schlüsselwort“ ein und tippe auf „Schlüsselwort speichern“.',
      'Tippe einmal auf „Jetzt abgleichen“. Danach geht es von selbst.',
    ],
    [
      'In the main menu, tap “Einstellungen” (settings), then “Deine Daten” (your data) and “Konto” (account).',
      'Enter your e-mail address and tap “Code schicken” (send code). You need no password.',
      'Enter the code from the e-mail and tap “Bestätigen” (confirm).',
      'Think of a keyword and write it down. Enter it at “Schlüsselwort” (keyword) and tap “Schlüsselwort speichern” (save keyword).',
      'Tap “Jetzt abgleichen” (synchronise now) once. After that it happens by itself.',
    ],
  ),
  bild('geraete-konto', 'Das Konto mit dem Abgleich', 'The account with its synchronisation'),
  p(
    'Auf dem zweiten Gerät machst du dasselbe, mit derselben E-Mail-Adresse und demselben Schlüsselwort.',
    'On the second device you do the same, with the same e-mail address and the same keyword.',
  ),
  hinweis(
    'Das Schlüsselwort verschlüsselt, was privat ist. Niemand kann es dir wiedergeben. Bewahre es dort auf, wo du es auch ohne dein Handy findest.',
    'The keyword encrypts what is private. Nobody can give it back to you. Keep it where you can find it without your phone.',
  ),
  kopf('Eine Sicherung machen', 'Making a backup'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Einstellungen“, dann auf „Deine Daten“ und auf „Sicherung“.',
      'Tippe auf „Sicherung erstellen“. Gib zweimal dasselbe Schlüsselwort ein. Ohne Schlüsselwort kann jeder die Datei lesen.',
      'Tippe auf „Sicherung erstellen“, dann auf „Auf dem Gerät speichern“.',
      'Kopiere die Datei an einen Ort außerhalb dieses Geräts.',
    ],
    [
      'In the main menu, tap “Einstellungen” (settings), then “Deine Daten” (your data) and “Sicherung” (backup).',
      'Tap “Sicherung erstellen” (create backup). Enter the same keyword twice. Without a keyword anybody can read the file.',
      'Tap “Sicherung erstellen”, then “Auf dem Gerät speichern” (save on the device).',
      'Copy the file to a place outside this device.',
    ],
  ),
  kopf('Alles zurückholen', 'Getting everything back'),
  schritte(
    [
      'Tippe auf derselben Seite auf „Wiederherstellen“ und wähle die Datei.',
      'Hat sie ein Schlüsselwort, gib es ein und tippe auf „Öffnen“.',
      'Du siehst, was darin ist. Hake an, dass du es weißt: Alles auf diesem Gerät wird ersetzt.',
      'Tippe auf „Jetzt wiederherstellen“.',
    ],
    [
      'On the same page, tap “Wiederherstellen” (restore) and choose the file.',
      'If it has a keyword, enter it and tap “Öffnen” (open).',
      'You see what is in it. Tick that you know: everything on this device is replaced.',
      'Tap “Jetzt wiederherstellen” (restore now).',
    ],
  ),
];

export const verleih = [
  kopf('Ein Fahrzeug verleihen', 'Lending a vehicle'),
  p(
    'Jemand fährt eine Zeit lang mit deinem Fahrzeug? Mit einer Einladung hat die Person Angaben und Papiere auf ihrem Gerät, und du erfährst von Störungen und Reparaturen. Ihr braucht beide ein Konto, und dein Fahrzeug muss abgeglichen sein (Kapitel 20).',
    'Does somebody use your vehicle for a while? With an invitation, that person has its details and papers on their device, and you learn of faults and repairs. Both of you need an account, and your vehicle must be synchronised (chapter 20).',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Verleih“.',
      'Hake unter „Fahrzeug verleihen“ das Fahrzeug an. Trage die E-Mail-Adresse der Person, den Zeitraum und ihren Namen ein.',
      'Schau dir den Führerschein der Person an. Hake „Ich habe den Nachweis der Person gesehen.“ an.',
      'Tippe auf „Prüfen und Einladung senden“. Steht da „Bitte vorher ansehen“, lies die Warnung und tippe auf „Trotzdem verleihen“. Die Person bekommt einen Code per E-Mail. Geht der Verleih so nicht, steht dort der Grund, zum Beispiel eine eigene Reise in dieser Zeit.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Verleih” (lending).',
      'Below “Fahrzeug verleihen” (lend vehicle), tick the vehicle. Enter the e-mail address of the person, the period and their name.',
      'Have a look at the person’s licence. Tick “Ich habe den Nachweis der Person gesehen.” (I have seen the proof).',
      'Tap “Prüfen und Einladung senden” (check and send invitation). If it says “Bitte vorher ansehen” (please look at this first), read the warning and tap “Trotzdem verleihen” (lend anyway). The person gets a code by e-mail. If the lending is not possible like this, the page says why, for example because of a trip of your own at that time.',
    ],
  ),
  bild(
    'verleih-seite',
    'Eine Einladung gilt für eine Person und einen Zeitraum',
    'An invitation is for one person and one period',
  ),
  p(
    'Deine Reisen und dein Logbuch sieht die Person nicht, von deinen Kosten nur die für Ersatzteile. Was sie sonst nicht sehen soll, zum Beispiel den Kaufvertrag, hakst du vor dem Senden an.',
    'The person sees neither your trips nor your logbook, and of your costs only those for spare parts. Before sending, tick whatever else they are not to see, for example the purchase contract.',
  ),
  kopf('Ein geliehenes Fahrzeug annehmen', 'Accepting a borrowed vehicle'),
  schritte(
    [
      'Melde dich mit der E-Mail-Adresse an, an die der Code ging (Kapitel 20).',
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Verleih“.',
      'Trage den Code ein und tippe auf „Annehmen“. Ab dem vereinbarten Tag steht das Fahrzeug in deiner Liste.',
    ],
    [
      'Sign in with the e-mail address to which the code was sent (chapter 20).',
      'In the main menu, tap “Funktionen” (functions), then “Verleih” (lending).',
      'Enter the code and tap “Annehmen” (accept). From the agreed day on, the vehicle is in your list.',
    ],
  ),
  kopf('Früher zurück', 'Ending it early'),
  p(
    'Die Freigabe endet von selbst am letzten Tag. Früher beendest du sie unter „Von mir verliehen“: Nimm den Haken beim Fahrzeug weg und tippe auf „Fahrzeuge ohne Haken zurücknehmen“, dann auf „Ja, zurücknehmen“.',
    'The lending ends by itself on the last day. To end it earlier, untick the vehicle below “Von mir verliehen” (lent by me) and tap “Fahrzeuge ohne Haken zurücknehmen” (take back vehicles without a tick), then “Ja, zurücknehmen” (yes, take back).',
  ),
  kopf('Ein Fahrzeug für immer übergeben', 'Handing a vehicle over for good'),
  p(
    'Du hast das Fahrzeug verkauft oder verschenkt? Gib es ab. Der neue Besitzer bekommt die technische Geschichte als Datei. Bei dir bleibt alles lesbar.',
    'Have you sold the vehicle or given it away? Hand it over. The new owner gets its technical history as a file. With you, everything stays readable.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Fahrzeug abgeben“.',
      'Tippe auf das Fahrzeug. Wähle Datum und Grund und tippe auf „Fahrzeug abgeben“.',
      'Tippe auf „Übergabedatei erstellen“ und speichere die Datei. Schick sie dem neuen Besitzer.',
      'Für den Kaufvertrag: Tippe auf „PDF erstellen“.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Fahrzeug abgeben” (hand over vehicle).',
      'Tap the vehicle. Choose date and reason and tap “Fahrzeug abgeben”.',
      'Tap “Übergabedatei erstellen” (create hand-over file) and save the file. Send it to the new owner.',
      'For the purchase contract: tap “PDF erstellen” (create PDF).',
    ],
  ),
  p(
    'Deine Reisen und Kosten sind nicht in der Datei. Ein Irrtum? Tippe auf derselben Seite auf „Wieder aktiv setzen“. Du findest das Fahrzeug in deiner Fahrzeugliste unter „Abgegebene Fahrzeuge“. Wie der neue Besitzer die Datei einliest, steht in Kapitel 4.',
    'Your trips and costs are not in the file. A mistake? On the same page, tap “Wieder aktiv setzen” (make active again). You find the vehicle in the list of your vehicles, below “Abgegebene Fahrzeuge” (vehicles handed over). See chapter 4 for how the new owner reads the file.',
  ),
  kopf('Papiere bei einer Kontrolle zeigen', 'Showing papers at a check'),
  liste(
    [
      'Tippe unter „Funktionen“ auf „Kontrollpapiere“, wähle das Fahrzeug und tippe auf „Code erzeugen“.',
      'Wer den Link öffnet, sieht Fahrzeug, Dokumente und Prüfergebnis, ohne eigenes Konto. Du selbst brauchst eines (Kapitel 20).',
    ],
    [
      'Below “Funktionen” (functions), tap “Kontrollpapiere” (papers for checks), choose the vehicle and tap “Code erzeugen” (create code).',
      'Whoever opens the link sees the vehicle, its documents and the result of the last check, without an account. You yourself need one (chapter 20).',
    ],
  ),
];

export const faq = [
  p(
    'Hier stehen kurze Antworten auf das, was am häufigsten gefragt wird.',
    'Here are short answers to what is asked most often.',
  ),
  kopf('Ich habe mein Schlüsselwort vergessen. Was nun?', 'I have forgotten my keyword. What now?'),
  p(
    'Ist es noch auf einem Gerät gespeichert, arbeite dort weiter und mach unter „Einstellungen › Deine Daten › Sicherung“ sofort eine Sicherung mit einem neuen Wort. Ist es nirgends gespeichert, kann niemand die verschlüsselten Angaben öffnen. Alles Übrige bleibt lesbar (Kapitel 20).',
    'If it is still saved on a device, go on working there and make a backup with a new word at once, below “Einstellungen › Deine Daten › Sicherung” (settings, your data, backup). If it is saved nowhere, nobody can open the encrypted details. Everything else stays readable (chapter 20).',
  ),
  kopf('Warum kommt das Update nicht an?', 'Why does the update not arrive?'),
  p(
    'Drovalin holt es im Hintergrund, sobald es Netz hat. Steht oben „Eine neue Version von Drovalin ist bereit.“, tippe auf „Jetzt neu laden“. Sonst schließe alle Fenster von Drovalin und öffne es mit Netz noch einmal. Deine Daten bleiben dabei.',
    'Drovalin gets it in the background as soon as it has a network. If the top says “Eine neue Version von Drovalin ist bereit.” (a new version is ready), tap “Jetzt neu laden” (reload now). Otherwise close all windows of Drovalin and open it again with a network. Your data stay.',
  ),
  kopf('Was geht ohne Netz?', 'What works without a network?'),
  p(
    'Fast alles: Cockpit, Logbuch, Person über Bord, Notfunk, Wache am Gerät, Kosten und dieses Handbuch. Netz brauchen Wetter, Ortssuche, neue Kartenbilder, Reisecheck, Konto und Nachrichten an andere Geräte. Die Karte holst du vorher (Kapitel 13).',
    'Nearly everything: cockpit, logbook, person overboard, emergency radio, the watch on the device, costs and this manual. Weather, place search, new pictures of maps, travel check, account and messages to other devices need a network. You get the map beforehand (chapter 13).',
  ),
  kopf(
    'Warum zeichnet der Browser nichts auf, wenn der Bildschirm aus ist?',
    'Why does the browser record nothing while the screen is off?',
  ),
  p(
    'Ein Browser bekommt dann keine Position mehr. Lass das Cockpit offen und das Gerät am Strom, oder nimm die Android-App (Kapitel 2).',
    'A browser then gets no position any more. Leave the cockpit open and the device on power, or use the Android app (chapter 2).',
  ),
  kopf(
    'Ein Fahrzeug steht doppelt da. Wie werde ich eines los?',
    'A vehicle is there twice. How do I get rid of one?',
  ),
  p(
    'Öffne das überzählige und tippe auf „Fahrzeug abgeben“. Wähle „Anderer Grund“. Es steht dann nicht mehr zur Wahl (Kapitel 21).',
    'Open the spare one and tap “Fahrzeug abgeben” (hand over vehicle). Choose “Anderer Grund” (other reason). You can then no longer choose it (chapter 21).',
  ),
  kopf('Warum kann ich etwas nicht löschen?', 'Why can I not delete something?'),
  p(
    'Weil es schon benutzt wird, zum Beispiel in einer alten Reise. Blende es mit „Ausblenden“ aus. Dann steht es nicht mehr zur Wahl, und die alte Reise bleibt richtig (Kapitel 8).',
    'Because it is in use already, for example in an old trip. Hide it with “Ausblenden” (hide). Then you can no longer choose it, and the old trip stays right (chapter 8).',
  ),
  kopf('Warum fehlt das Wetter vergangener Tage?', 'Why is the weather of past days missing?'),
  p(
    'Drovalin holt Vorhersagen, und die gibt es nur für kommende Tage. Weißt du noch, wie es war? Öffne den Tag, tippe auf „Angaben ändern“ und schreibe es unter „Wetter von Hand (freiwillig)“.',
    'Drovalin gets forecasts, and they exist only for days to come. Do you remember what it was like? Open the day, tap “Angaben ändern” (change details) and write it at “Wetter von Hand (freiwillig)” (weather by hand, optional).',
  ),
];
