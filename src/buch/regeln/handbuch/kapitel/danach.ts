import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

export const kasse = [
  p(
    'In der Reisekasse steht, was ihr unterwegs ausgebt und wie viel Bargeld noch da ist, auch in fremder Währung. Was das Fahrzeug kostet, zählt Drovalin davon getrennt.',
    'The travel kitty shows what you spend on the way and how much cash is left, in foreign currencies too. What the vehicle costs is counted separately.',
  ),
  kopf('Eine Ausgabe eintragen', 'Entering an expense'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Kassenbuch“.',
      'Tippe auf deine Aktivität. Die Reisekasse öffnet sich.',
      'Tippe auf „Ausgabe eintragen“.',
      'Trage ein, wofür, wie viel und womit du bezahlt hast. Tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Kassenbuch” (cash book).',
      'Tap your activity. The travel kitty opens.',
      'Tap “Ausgabe eintragen” (enter expense).',
      'Enter what for, how much and how you paid. Tap “Speichern” (save).',
    ],
  ),
  bild(
    'kasse-buch',
    'Bargeld, Ausgaben und was die Reise kostet',
    'Cash, expenses and what the trip costs',
  ),
  kopf('Bargeld mitnehmen und zählen', 'Taking cash along and counting it'),
  schritte(
    [
      'Tippe in der Reisekasse auf „Kasse anlegen“. Wähle die Währung und trage ein, was du dabeihast.',
      'Bei fremder Währung trägst du unter „Dafür bezahlt (Euro)“ ein, was sie gekostet hat. Daraus rechnet Drovalin den Kurs. Tippe auf „Speichern“.',
      'Holst du später Geld, tippe auf „Einzahlung“.',
      'Zähle ab und zu nach: Tippe auf „Kassensturz“ und trage ein, was wirklich da ist.',
    ],
    [
      'In the travel kitty, tap “Kasse anlegen” (create cash box). Choose the currency and enter what you have with you.',
      'For a foreign currency, enter what it cost at “Dafür bezahlt (Euro)” (paid for it, in euros). Drovalin works out the rate from that. Tap “Speichern” (save).',
      'When you get more money later, tap “Einzahlung” (deposit).',
      'Count it now and then: tap “Kassensturz” (cash count) and enter what is really there.',
    ],
  ),
  kopf('Was das Fahrzeug kostet', 'What the vehicle costs'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Kosten“. Tippe auf das Fahrzeug.',
      'Du siehst das Jahr mit Fixkosten, variablen Kosten und Instandhaltung.',
      'Tippe auf „Kosten eintragen“, um etwas zu ergänzen, zum Beispiel die Versicherung.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Kosten” (costs). Tap the vehicle.',
      'You see the year with its fixed costs, variable costs and maintenance.',
      'Tap “Kosten eintragen” (enter costs) to add something, for example the insurance.',
    ],
  ),
  p(
    'Tanken und Liegeplätze aus dem Logbuch stehen schon dort. Trage sie nicht noch einmal ein.',
    'Refuelling and berths from the logbook are there already. Don’t enter them again.',
  ),
];

export const stoerung = [
  p(
    'Etwas geht nicht? Melde es gleich, dann geht es nicht unter. Ist das Fahrzeug nicht mehr einsatzfähig, warnt Drovalin bei jeder Fahrt, für die es eingeplant ist.',
    'Does something not work? Report it at once, then it is not forgotten. If the vehicle can no longer be used, Drovalin warns at every journey it is planned for.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Werkstatt“. Tippe auf das Fahrzeug.',
      'Tippe auf „Störung melden“.',
      'Schreibe, worum es geht. Wähle, wie weit das Fahrzeug eingeschränkt ist. Tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Werkstatt” (workshop). Tap the vehicle.',
      'Tap “Störung melden” (report fault).',
      'Write what it is about. Choose how far the vehicle is restricted. Tap “Speichern” (save).',
    ],
  ),
  p(
    'Unterwegs geht es vom Cockpit aus: Tippe unter „Knöpfe“ auf „Sonstige Ereignisse“ und wähle „Störung“.',
    'Under way it works from the cockpit: below “Knöpfe” (buttons), tap “Sonstige Ereignisse” (other events) and choose “Störung” (fault).',
  ),
  bild('stoerung-werkstatt', 'Eine Störung mit Hilfe zur Behebung', 'A fault with help to mend it'),
  kopf('Hilfe finden und reparieren', 'Finding help and repairing'),
  schritte(
    [
      'Tippe die Störung an. Unter „Hilfe zur Behebung“ stehen frühere Fälle, deine Anleitungen, Werkstätten und die Pannenhilfe.',
      'Weißt du, wer es macht, tippe auf „Arbeit daraus machen“.',
      'Ist es repariert, tippe auf „Erledigt eintragen“. Mit „Betrag eintragen“ kommt die Rechnung dazu.',
    ],
    [
      'Tap the fault. Below “Hilfe zur Behebung” (help to mend it) you find earlier cases, your manuals, workshops and breakdown services.',
      'When you know who will do it, tap “Arbeit daraus machen” (make it a job).',
      'When it is repaired, tap “Erledigt eintragen” (enter as done). “Betrag eintragen” (enter amount) adds the bill.',
    ],
  ),
  kopf('Ein Schaden für die Versicherung', 'Damage to report to your insurer'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Schadensbericht“. Tippe auf das Fahrzeug.',
      'Tippe auf „Neuer Bericht“. Trage Art, Schaden, Datum und Hergang ein und ob jemand verletzt ist. Mach gleich Fotos. Tippe auf „Speichern“.',
      'Tippe auf „PDF erzeugen“. Die Datei schickst du deiner Versicherung.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Schadensbericht” (damage report). Tap the vehicle.',
      'Tap “Neuer Bericht” (new report). Enter the kind, the damage, the date, what happened and whether anybody is hurt. Take photos at once. Tap “Speichern” (save).',
      'Tap “PDF erzeugen” (create PDF). You send the file to your insurer.',
    ],
  ),
  hinweis(
    'Der Bericht ersetzt nicht den Europäischen Unfallbericht, den beide Seiten unterschreiben.',
    'The report does not replace the European accident statement that both sides sign.',
  ),
];

export const rizirevov = [
  p(
    'Aus einer Reise wird ein Buch: Tag für Tag, mit Karten, Fotos und Zahlen. Du liest es in Drovalin, druckst es oder speicherst es als PDF.',
    'A trip becomes a book: day by day, with maps, photos and figures. You read it in Drovalin, print it or save it as a PDF.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Rizirevov“.',
      'Tippe auf die Reise. Wähle unter „Fertige Zusammenstellungen“, was es werden soll, zum Beispiel „Reisetagebuch“. Das Buch steht schon darunter.',
      'Passt dir etwas nicht, hake es unter „Was soll ins Buch?“ an oder ab. Das Buch ändert sich sofort.',
      'Tippe auf „PDF erzeugen“. Steht da, dass es gespeichert ist, liegt die Datei bei deinen Downloads.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Rizirevov” (travel book).',
      'Tap the trip. Below “Fertige Zusammenstellungen” (ready-made selections), choose what it is to be, for example “Reisetagebuch” (travel diary). The book is already there below.',
      'If you don’t like something, tick or untick it below “Was soll ins Buch?” (what goes into the book?). The book changes at once.',
      'Tap “PDF erzeugen” (create PDF). When it says that it is saved, the file is among your downloads.',
    ],
  ),
  bild(
    'rizirevov',
    'Unter den Knöpfen steht das Buch, wie es gedruckt wird',
    'Below the buttons you see the book as it will be printed',
  ),
  p(
    'An deinen Daten ändert sich dabei nichts, und nichts geht ins Netz. Nur für neue Kartenbilder braucht Drovalin Netz.',
    'Your data do not change, and nothing is sent. Drovalin needs a network only for new pictures of maps.',
  ),
  kopf('Damit es ein schönes Buch wird', 'To make it a beautiful book'),
  liste(
    [
      'Mach die Fotos unterwegs im Cockpit mit „Foto“. Dann stehen sie am richtigen Tag.',
      'Schreibe abends beim „Tagesabschluss“ zwei Sätze zum Tag.',
      'Kosten stehen nur im Buch, wenn du „Mit Kosten“ anhakst.',
    ],
    [
      'Take the photos on the way in the cockpit with “Foto” (photo). Then each is with its day.',
      'In the evening, write two sentences about the day at “Tagesabschluss” (closing the day).',
      'Costs are in the book only if you tick “Mit Kosten” (with costs).',
    ],
  ),
];
