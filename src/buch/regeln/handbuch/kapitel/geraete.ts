/*
 * Builds three manual chapters that lean on one another: accounts and backups, lending or giving
 * away a vehicle, and common questions. The second relies on the first for signing in and
 * synchronising, and the third gives short answers that mostly send the reader on to a fuller
 * chapter. These links are bare numbers inside the sentences, written once in German and once in
 * English. They match the key order in TEXTE, where geraete is twentieth and verleih twenty-first,
 * so a chapter inserted earlier shifts them without any error from the compiler. Apostrophes in
 * the English are typographic, since a straight one would end the single-quoted string.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The account steps set the keyword before the first „Jetzt abgleichen“, so the word that encrypts
 * private details is in place before anything is synchronised. The paragraph for the second device
 * only says to do the same again, so it depends on standing after that list. In the backup steps
 * „Sicherung erstellen“ appears twice on purpose: one tap leads to the keyword, the next creates
 * the file. Restoring begins „auf derselben Seite“, meaning the backup page, so that section can't
 * move away from the one before it. Its third step has to keep the warning that everything on the
 * device is replaced.
 */
export const geraete = [
  p(
    'Mit einem Konto steht alles, was du auf einem Gerät einträgst, auch auf deinen anderen. Geht eines verloren, ist nichts weg. Ohne Konto schützt dich eine Sicherung.',
    'With an account, everything you enter on one device appears on your others too. If you lose one, you lose no data. Without an account, a backup protects you.',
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
      'Enter your e-mail address and tap “Code schicken” (send code). You don’t need a password.',
      'Enter the code from the e-mail and tap “Bestätigen” (confirm).',
      'Think of a keyword and write it down. Enter it under “Schlüsselwort” (keyword) and tap “Schlüsselwort speichern” (save keyword).',
      'Tap “Jetzt abgleichen” (synchronise now) once. After that it is automatic.',
    ],
  ),
  bild('geraete-konto', 'Das Konto mit dem Abgleich', 'The account, with synchronisation'),
  p(
    'Auf dem zweiten Gerät machst du dasselbe, mit derselben E-Mail-Adresse und demselben Schlüsselwort.',
    'Do the same on your second device, with the same e-mail address and the same keyword.',
  ),
  hinweis(
    'Das Schlüsselwort verschlüsselt, was privat ist. Niemand kann es dir wiedergeben. Bewahre es dort auf, wo du es auch ohne dein Handy findest.',
    'The keyword encrypts everything private. Nobody can recover it for you. Keep it somewhere you can get at without your phone.',
  ),
  kopf('Zwei Personen, ein Gerät', 'Two people, one device'),
  p(
    'Meldet sich jemand auf deinem Gerät mit einem anderen Konto an, mischt sich nichts. Unter „Konto“ steht, wessen Daten hier liegen. „Abmelden und alles so lassen“ ändert nichts daran. Hat die andere Person etwas eingetragen, fragt das Konto dich danach, ob auch das in deines soll. „Alles zusammenlegen“ ist nur dafür da, und wenn beide Konten dir gehören: Trennen lässt es sich danach nicht mehr.',
    'If somebody signs in on your device with another account, nothing gets mixed up. “Konto” (account) says whose data is on the device. “Abmelden und alles so lassen” (sign out and leave everything as it is) changes nothing. If the other person has entered something, the account page asks you afterwards whether that should go into yours too. Choose “Alles zusammenlegen” (merge everything) only for that, or if both accounts are yours: you can’t separate them afterwards.',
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
      'Tap “Sicherung erstellen” (create backup). Enter a keyword twice. Without one, anybody can read the file.',
      'Tap “Sicherung erstellen”, then “Auf dem Gerät speichern” (save on the device).',
      'Copy the file to somewhere other than this device.',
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
      'You see what is in it. Tick the box to confirm that everything on this device will be replaced.',
      'Tap “Jetzt wiederherstellen” (restore now).',
    ],
  ),
];

/**
 * Keeps two cases apart: a loan that ends by itself on its last day, and a handover for good. Each
 * has its own limits on what the other side sees, so check them separately when a rule changes: a
 * borrower sees no trips or logbook and only spare-part costs, a new owner's file has no trips or
 * costs, and an inspection link leaves out receipts and papers filed with a fault or damage
 * report. In the sending step, a warning can be passed with „Trotzdem verleihen“, while a refusal
 * only shows its reason. Importing the handover file is explained in chapter 4, erfassen.
 */
export const verleih = [
  kopf('Ein Fahrzeug verleihen', 'Lending a vehicle'),
  p(
    'Jemand fährt eine Zeit lang mit deinem Fahrzeug? Mit einer Einladung hat die Person Angaben und Papiere auf ihrem Gerät, und du erfährst von Störungen und Reparaturen. Ihr braucht beide ein Konto, und dein Fahrzeug muss abgeglichen sein (Kapitel 20).',
    'Is somebody borrowing your vehicle for a while? An invitation puts its details and papers on their device, and you hear about faults and repairs. Both of you need an account, and your vehicle must be synchronised (chapter 20).',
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
      'Under “Fahrzeug verleihen” (lend vehicle), tick the vehicle. Enter the person’s e-mail address, the dates and their name.',
      'Ask to see their licence. Tick “Ich habe den Nachweis der Person gesehen.” (I have seen it).',
      'Tap “Prüfen und Einladung senden” (check and send invitation). If it says “Bitte vorher ansehen” (please look at this first), read the warning and tap “Trotzdem verleihen” (lend anyway). The person gets a code by e-mail. If you can’t lend the vehicle like this, the page says why, for example because you have a trip of your own planned then.',
    ],
  ),
  bild(
    'verleih-seite',
    'Eine Einladung gilt für eine Person und einen Zeitraum',
    'An invitation is for one person and certain dates',
  ),
  p(
    'Deine Reisen und dein Logbuch sieht die Person nicht, von deinen Kosten nur die für Ersatzteile. Was sie sonst nicht sehen soll, zum Beispiel den Kaufvertrag, hakst du vor dem Senden an.',
    'The person can see neither your trips nor your logbook, and the only costs they see are those for spare parts. Before you send the invitation, tick anything else they should not see, such as the sales contract.',
  ),
  kopf('Ein geliehenes Fahrzeug annehmen', 'Accepting a borrowed vehicle'),
  schritte(
    [
      'Melde dich mit der E-Mail-Adresse an, an die der Code ging (Kapitel 20).',
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Verleih“.',
      'Trage den Code ein und tippe auf „Annehmen“. Ab dem vereinbarten Tag steht das Fahrzeug in deiner Liste.',
    ],
    [
      'Sign in with the e-mail address the code was sent to (chapter 20).',
      'In the main menu, tap “Funktionen” (functions), then “Verleih” (lending).',
      'Enter the code and tap “Annehmen” (accept). The vehicle appears in your list from the agreed day.',
    ],
  ),
  kopf('Früher zurück', 'Ending it early'),
  p(
    'Die Freigabe endet von selbst am letzten Tag. Früher beendest du sie unter „Von mir verliehen“: Nimm den Haken beim Fahrzeug weg und tippe auf „Fahrzeuge ohne Haken zurücknehmen“, dann auf „Ja, zurücknehmen“.',
    'The loan ends by itself on the last day. To end it early, untick the vehicle under “Von mir verliehen” (lent by me) and tap “Fahrzeuge ohne Haken zurücknehmen” (take back unticked vehicles), then “Ja, zurücknehmen” (yes, take back).',
  ),
  kopf('Ein Fahrzeug für immer übergeben', 'Handing a vehicle over for good'),
  p(
    'Du hast das Fahrzeug verkauft oder verschenkt? Gib es ab. Der neue Besitzer bekommt die technische Geschichte als Datei. Bei dir bleibt alles lesbar.',
    'Have you sold the vehicle or given it away? Hand it over here too. The new owner gets its technical history as a file. You can still read everything.',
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
      'Tap the vehicle. Choose the date and the reason and tap “Fahrzeug abgeben”.',
      'Tap “Übergabedatei erstellen” (create handover file) and save the file. Send it to the new owner.',
      'For the sales contract, tap “PDF erstellen” (create PDF).',
    ],
  ),
  p(
    'Deine Reisen und Kosten sind nicht in der Datei. Ein Irrtum? Tippe auf derselben Seite auf „Wieder aktiv setzen“. Du findest das Fahrzeug in deiner Fahrzeugliste unter „Abgegebene Fahrzeuge“. Wie der neue Besitzer die Datei einliest, steht in Kapitel 4.',
    'Your trips and costs are not in the file. Was it a mistake? On the same page, tap “Wieder aktiv setzen” (make active again). The vehicle is in your list of vehicles, under “Abgegebene Fahrzeuge” (vehicles handed over). To see how the new owner imports the file, turn to chapter 4.',
  ),
  kopf('Papiere bei einer Kontrolle zeigen', 'Showing your papers when you are stopped'),
  liste(
    [
      'Tippe unter „Funktionen“ auf „Kontrollpapiere“, wähle das Fahrzeug und tippe auf „Code erzeugen“.',
      'Wer den Link öffnet, sieht Fahrzeug, Dokumente und Prüfergebnis, ohne eigenes Konto. Du selbst brauchst eines (Kapitel 20).',
      'Belege und alles, was du bei einer Störung oder einem Schadensbericht abgelegt hast, sieht er nicht.',
    ],
    [
      'Under “Funktionen” (functions), tap “Kontrollpapiere” (papers for inspection), choose the vehicle and tap “Code erzeugen” (create code).',
      'Whoever opens the link sees the vehicle, its documents and the result of the last check. They don’t need an account, but you do (chapter 20).',
      'They don’t see receipts, or anything you have filed with a fault or a damage report.',
    ],
  ),
];

/**
 * Pairs each question, a kopf, with one answer in a p, so a new entry needs both. In the keyword
 * answer the order matters: synchronising first brings down what lies only at the service, and
 * deleting before that would lose it. Then the new word goes onto each device, and the next
 * synchronising starts where everything can still be read, so that the readable copy is the one
 * sent up. The chapter numbers follow TEXTE: hiding an entry points to chapter 8 because listen is
 * the eighth key, and fetching the map points to 13 because karte is the thirteenth.
 */
export const faq = [
  p(
    'Hier stehen kurze Antworten auf das, was am häufigsten gefragt wird.',
    'Short answers to the questions people ask most.',
  ),
  kopf('Ich habe mein Schlüsselwort vergessen. Was nun?', 'I have forgotten my keyword. What now?'),
  p(
    'Fang mit einem neuen an: Tippe zuerst auf jedem Gerät auf „Jetzt abgleichen“, damit nichts nur beim Dienst liegt. Tippe dann im Konto auf „Abgeglichene Daten beim Dienst löschen“. Gib auf jedem Gerät dasselbe neue Wort ein und tippe noch einmal auf „Jetzt abgleichen“, zuerst dort, wo noch alles zu lesen ist. Das kostet die Sicherungen beim Dienst und die privaten Angaben, Scans und Wege, die kein Gerät mehr lesen kann. Alles Übrige bleibt (Kapitel 20).',
    'Start again with a new one: first tap “Jetzt abgleichen” (synchronise now) on each device, so that nothing is at the service alone. Then, in your account, tap “Abgeglichene Daten beim Dienst löschen” (delete synchronised data at the service). Enter the same new keyword on each device and tap “Jetzt abgleichen” once more, starting with a device that can still read everything. This costs you the backups at the service and any private details, scans and tracks that none of your devices can read any more. Everything else stays (chapter 20).',
  ),
  kopf('Warum kommt das Update nicht an?', 'Why am I not getting the update?'),
  p(
    'Drovalin holt es im Hintergrund, sobald es Netz hat. Steht oben „Eine neue Version von Drovalin ist bereit.“, tippe auf „Jetzt neu laden“. Sonst schließe alle Fenster von Drovalin und öffne es mit Netz noch einmal. Deine Daten bleiben dabei.',
    'Drovalin downloads it in the background as soon as it has a network. If the page says “Eine neue Version von Drovalin ist bereit.” (a new version is ready), tap “Jetzt neu laden” (reload now). Otherwise, close all Drovalin windows and open it again while you have a network. Your data is safe.',
  ),
  kopf('Was geht ohne Netz?', 'What works without a network?'),
  p(
    'Fast alles: Cockpit, Logbuch, Person über Bord, Notfunk, Wache am Gerät, Kosten und dieses Handbuch. Netz brauchen Wetter, Ortssuche, neue Kartenbilder, Reisecheck, Konto und Nachrichten an andere Geräte. Die Karte holst du vorher (Kapitel 13).',
    'Almost everything: cockpit, logbook, person overboard, emergency radio, the watch on the device itself, costs and this manual. You need a network for weather, finding places, new maps, the travel check, your account and messages to other devices. Download the map beforehand (chapter 13).',
  ),
  kopf(
    'Warum zeichnet der Browser nichts auf, wenn der Bildschirm aus ist?',
    'Why does the browser stop recording when the screen is off?',
  ),
  p(
    'Ein Browser bekommt dann keine Position mehr. Lass das Cockpit offen und das Gerät am Strom, oder nimm die Android-App (Kapitel 2).',
    'Because a browser then no longer gets a position. Leave the cockpit open and the device plugged in, or use the Android app (chapter 2).',
  ),
  kopf(
    'Ein Fahrzeug steht doppelt da. Wie werde ich eines los?',
    'I have added a vehicle twice. How do I get rid of one?',
  ),
  p(
    'Öffne das überzählige und tippe auf „Fahrzeug abgeben“. Wähle „Anderer Grund“. Es steht dann nicht mehr zur Wahl (Kapitel 21).',
    'Open the one you don’t need and tap “Fahrzeug abgeben” (hand over vehicle). Choose “Anderer Grund” (other reason). It is then no longer offered (chapter 21).',
  ),
  kopf('Warum kann ich etwas nicht löschen?', 'Why can’t I delete something?'),
  p(
    'Weil es schon benutzt wird, zum Beispiel in einer alten Reise. Blende es mit „Ausblenden“ aus. Dann steht es nicht mehr zur Wahl, und die alte Reise bleibt richtig (Kapitel 8).',
    'Because it is already in use, for example in an old trip. Hide it with “Ausblenden” (hide). It is then no longer offered, and the old trip stays correct (chapter 8).',
  ),
  kopf('Warum fehlt das Wetter vergangener Tage?', 'Why is there no weather for past days?'),
  p(
    'Drovalin holt Vorhersagen, und die gibt es nur für kommende Tage. Weißt du noch, wie es war? Öffne den Tag, tippe auf „Angaben ändern“ und schreibe es unter „Wetter von Hand (freiwillig)“.',
    'Drovalin fetches forecasts, and those only look ahead. Do you remember what it was like? Open the day, tap “Angaben ändern” (change details) and write it down under “Wetter von Hand (freiwillig)” (weather by hand, optional).',
  ),
];
