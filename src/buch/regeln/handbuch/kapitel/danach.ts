/*
 * Holds the bilingual texts of three chapters on what a trip leaves behind: its money, faults and
 * damage, and the book made from it. The instructions mostly start from „Funktionen“ in the main
 * menu and name the tile to tap next, so a change to that menu touches all three chapters. They
 * refer to buttons and screens but cite no chapter numbers, which means that a new order in
 * KAPITEL leaves these texts correct. Steps that must be done in sequence are in schritte(), and
 * points that stand side by side are in liste(); German and English items match one to one by
 * position.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * Two accounts are kept apart here: the travel kitty for the trip, and the yearly costs of the
 * vehicle. The rate for foreign cash comes from what was paid for it; 50 euros for 200 units would
 * make 0.25 euro a unit. That is why a wrong exchange reaches further than its own entry: the text
 * has the user hide it, enter it again, and only then take over new amounts for the expenses
 * worked out with the old rate. Fuel and mooring fees arrive from the logbook, and the warning not
 * to enter them again prevents counting them twice. The tanken chapter makes the matching promise
 * that the price is listed with the costs.
 */
export const kasse = [
  p(
    'In der Reisekasse steht, was ihr unterwegs ausgebt und wie viel Bargeld noch da ist, auch in fremder Währung. Was das Fahrzeug kostet, zählt Drovalin davon getrennt.',
    'The travel kitty shows what you spend on the trip and how much cash is left, in foreign currencies too. Drovalin keeps what the vehicle costs separate.',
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
      'Enter what it was for, how much it was and how you paid. Tap “Speichern” (save).',
    ],
  ),
  bild(
    'kasse-buch',
    'Bargeld, Ausgaben und was die Reise kostet',
    'Cash, expenses and what the trip costs',
  ),
  kopf('Bargeld mitnehmen und zählen', 'Taking cash with you and counting it'),
  schritte(
    [
      'Tippe in der Reisekasse auf „Kasse anlegen“. Wähle die Währung und trage ein, was du dabeihast.',
      'Bei fremder Währung trägst du unter „Dafür bezahlt (Euro)“ ein, was sie gekostet hat. Daraus rechnet Drovalin den Kurs. Tippe auf „Speichern“.',
      'Holst du später Geld, tippe auf „Einzahlung“.',
      'Zähle ab und zu nach: Tippe auf „Kassensturz“ und trage ein, was wirklich da ist.',
    ],
    [
      'In the travel kitty, tap “Kasse anlegen” (start a cash box). Choose the currency and enter what you have with you.',
      'For a foreign currency, enter what you paid for it under “Dafür bezahlt (Euro)” (price in euros). Drovalin works out the exchange rate from that. Tap “Speichern” (save).',
      'When you draw more money later, tap “Einzahlung” (deposit).',
      'Count it now and then: tap “Kassensturz” (cash count) and enter what is really there.',
    ],
  ),
  kopf('Vertippt?', 'Made a typing mistake?'),
  liste(
    [
      'Beim Umtausch: Blende die Buchung mit „Ausblenden“ aus und trage sie neu ein. Drovalin zeigt dann, welche Ausgaben mit dem falschen Kurs gerechnet sind. Tippe auf „Neue Beträge übernehmen“.',
      'Beim Hafen: Blende den Besuch aus. Waren auch die Kosten ein Irrtum, tippe auf „Kosten auch ausblenden“.',
    ],
    [
      'In an exchange: hide the entry with “Ausblenden” (hide) and enter it again. Drovalin then shows which expenses were worked out with the wrong rate. Tap “Neue Beträge übernehmen” (use new amounts).',
      'In the harbour: hide the visit. If its costs were a mistake too, tap “Kosten auch ausblenden” (hide costs too).',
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
      'Tap “Kosten eintragen” (enter costs) to add something, such as the insurance.',
    ],
  ),
  p(
    'Tanken und Liegeplätze aus dem Logbuch stehen schon dort. Trage sie nicht noch einmal ein.',
    'Fuel and mooring fees from the logbook are already there. Don’t enter them again.',
  ),
  p(
    'Kostet etwas mehr als bisher, zum Beispiel der Liegeplatz? Tippe den Posten an, dann auf „Korrigieren“. Drovalin fragt, ob sich auch die früheren Jahre ändern.',
    'Has something become more expensive, such as your berth? Tap the entry, then “Korrigieren” (correct). Drovalin asks whether the years before change too.',
  ),
];

/**
 * The chapter follows a fault through its life: report it, look for help, turn it into a job, mark
 * it as done, add the bill. Each stage names a button that the text expects after the one before,
 * so the items cannot be swapped. There are two ways in, over the workshop from the main menu and
 * over „Sonstige Ereignisse“ in the cockpit, and both end in a reported fault. Removing the broken
 * part is a third way to close it, but only after Drovalin has asked. The damage report is a
 * separate path, and the hinweis at the end limits what its PDF stands for: both parties still
 * sign the European statement.
 */
export const stoerung = [
  p(
    'Etwas geht nicht? Melde es gleich, dann geht es nicht unter. Ist das Fahrzeug nicht mehr einsatzfähig, warnt Drovalin bei jeder Fahrt, für die es eingeplant ist.',
    'Is something not working? Report it straight away so that it isn’t forgotten. If the vehicle can no longer be used, Drovalin warns you about every journey it is planned for.',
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
      'Describe the problem. Choose how much it limits the vehicle. Tap “Speichern” (save).',
    ],
  ),
  p(
    'Unterwegs geht es vom Cockpit aus: Tippe unter „Knöpfe“ auf „Sonstige Ereignisse“ und wähle „Störung“.',
    'Under way, do it from the cockpit: under “Knöpfe” (buttons), tap “Sonstige Ereignisse” (other events) and choose “Störung” (fault).',
  ),
  bild('stoerung-werkstatt', 'Eine Störung mit Hilfe zur Behebung', 'A fault, with help to fix it'),
  kopf('Hilfe finden und reparieren', 'Finding help and getting it fixed'),
  schritte(
    [
      'Tippe die Störung an. Unter „Hilfe zur Behebung“ stehen frühere Fälle, deine Anleitungen, Werkstätten und die Pannenhilfe.',
      'Weißt du, wer es macht, tippe auf „Arbeit daraus machen“.',
      'Ist es repariert, tippe auf „Erledigt eintragen“. Mit „Betrag eintragen“ kommt die Rechnung dazu.',
    ],
    [
      'Tap the fault. Under “Hilfe zur Behebung” (help to fix it) you find earlier cases, your manuals, garages and breakdown services.',
      'Once you know who will fix it, tap “Arbeit daraus machen” (turn it into a job).',
      'Once it is fixed, tap “Erledigt eintragen” (mark as done). “Betrag eintragen” (enter amount) adds the bill.',
    ],
  ),
  p(
    'Ist das kaputte Teil nicht mehr im Fahrzeug? Trage bei ihm „Ausgebaut am“ ein. Drovalin fragt dann, ob die Störung damit erledigt ist.',
    'Is the broken part no longer in the vehicle? Enter “Ausgebaut am” (removed on) for it. Drovalin then asks whether that settles the fault.',
  ),
  kopf('Ein Schaden für die Versicherung', 'Damage for your insurer'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Schadensbericht“. Tippe auf das Fahrzeug.',
      'Tippe auf „Neuer Bericht“. Trage Art, Schaden, Datum und Hergang ein und ob jemand verletzt ist. Mach gleich Fotos. Tippe auf „Speichern“.',
      'Tippe auf „PDF erzeugen“. Die Datei schickst du deiner Versicherung.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Schadensbericht” (damage report). Tap the vehicle.',
      'Tap “Neuer Bericht” (new report). Enter the type, the damage, the date, what happened and whether anybody was hurt. Take photos while you are at it. Tap “Speichern” (save).',
      'Tap “PDF erzeugen” (create PDF). Send the file to your insurer.',
    ],
  ),
  hinweis(
    'Der Bericht ersetzt nicht den Europäischen Unfallbericht, den beide Seiten unterschreiben.',
    'The report does not replace the European accident statement, which both parties sign.',
  ),
];

/**
 * The steps run from trip to selection to PDF. The book appears below as soon as a selection is
 * chosen, so the ticks in the third item refine something the user can already see, and the PDF
 * comes last. Two promises depend on how the program behaves and must be checked when it changes:
 * making a book alters no data, and a network is needed only for new map pictures. The closing
 * list reaches back into the trip itself, because photos taken in the cockpit and the words
 * written at „Tagesabschluss“ supply the book's days. Costs stay out unless „Mit Kosten“ is
 * ticked, which matters when a book is shown to others.
 */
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
      'Tap the trip. Under “Fertige Zusammenstellungen” (ready-made selections), choose what you want, for example “Reisetagebuch” (travel diary). The book is already there, further down.',
      'If something is not to your liking, tick or untick it under “Was soll ins Buch?” (what goes into the book?). The book changes immediately.',
      'Tap “PDF erzeugen” (create PDF). Once it says that the PDF is saved, you will find the file in your downloads.',
    ],
  ),
  bild(
    'rizirevov',
    'Unter den Knöpfen steht das Buch, wie es gedruckt wird',
    'Below the buttons you see the book as it will be printed',
  ),
  p(
    'An deinen Daten ändert sich dabei nichts, und nichts geht ins Netz. Nur für neue Kartenbilder braucht Drovalin Netz.',
    'None of this changes your data, and nothing is sent. Drovalin only needs a network to draw new maps.',
  ),
  kopf('Damit es ein schönes Buch wird', 'What makes it a good book'),
  liste(
    [
      'Mach die Fotos unterwegs im Cockpit mit „Foto“. Dann stehen sie am richtigen Tag.',
      'Schreibe abends beim „Tagesabschluss“ zwei Sätze zum Tag.',
      'Kosten stehen nur im Buch, wenn du „Mit Kosten“ anhakst.',
    ],
    [
      'Take your photos in the cockpit with “Foto” (photo). Then each one ends up with the right day.',
      'In the evening, write a sentence or two about the day under “Tagesabschluss” (end of day).',
      'The book only shows costs if you tick “Mit Kosten” (with costs).',
    ],
  ),
];
