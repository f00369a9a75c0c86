/*
 * Builds the bilingual text of three handbook chapters about data that is entered once and then
 * picked again: people and animals, places and areas, and the entries of selection lists. The
 * builder calls run when the module is loaded and fill the exported arrays in reading order, with
 * German before English in each pair. Button names stay German in the English text, usually
 * followed by a translation in brackets, because the reader has to find that exact wording on the
 * screen. Typographic quotes and apostrophes also keep the single-quoted strings intact, whereas a
 * straight apostrophe would end one early.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The paragraph about adding the ready-made certificate types stands before the steps that ask for
 * “Art des Nachweises”, since those steps choose from these types. Animals reuse the same button
 * as people, so renaming “Nachweis hinzufügen” in the app touches four strings here, two steps in
 * two languages. The last section closes the circle: a requirement set on the vehicle is compared
 * with the certificates, and a missing one appears under “Prüfung”, the same label the planning
 * chapter uses for an activity. The wording must stay at warning, because the text tells readers
 * that nothing gets blocked.
 */
export const personen = [
  p(
    'Trage einmal ein, wer mitfährt. Danach wählst du Personen und Tiere bei jeder Fahrt nur noch aus, und Drovalin warnt dich, bevor ein Führerschein oder ein Ausweis abläuft.',
    'Enter once who comes along. From then on you just pick people and animals for each journey, and Drovalin warns you before a licence or an identity card expires.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Personen“.',
      'Tippe auf „Person hinzufügen“.',
      'Trage den Namen ein. Hake an, was die Person übernehmen kann, zum Beispiel „Skipper“.',
      'Tippe auf „Speichern“. Du siehst die Seite der Person.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Personen” (people).',
      'Tap “Person hinzufügen” (add person).',
      'Enter the name. Tick the roles the person can take on, for example “Skipper”.',
      'Tap “Speichern” (save). The person’s page opens.',
    ],
  ),
  bild('personen-formular', 'Name und Funktionen genügen', 'A name and roles are enough'),
  kopf('Führerschein, Ausweis, Funkzeugnis', 'Licence, identity card, radio certificate'),
  p(
    'Beim ersten Mal übernimmst du die Arten, die es gibt: Tippe unter „Stammdaten“ auf „Nachweisarten“, dann auf „Vorschläge“. Personen, Tiere und Fahrzeuge haben dort je einen Knopf, der alle übernimmt.',
    'The first time, add the ready-made types: under “Stammdaten” (master data), tap “Nachweisarten” (types of certificate), then “Vorschläge” (suggestions). People, animals and vehicles each have a button there that adds them all.',
  ),
  schritte(
    [
      'Öffne die Person. Tippe auf „Nachweis hinzufügen“.',
      'Wähle bei „Art des Nachweises“, was es ist.',
      'Trage das Ablaufdatum ein. Alles andere ist freiwillig.',
      'Mach ein Foto oder wähle einen Scan. Tippe auf „Speichern“.',
    ],
    [
      'Open the person. Tap “Nachweis hinzufügen” (add certificate).',
      'Under “Art des Nachweises” (type of certificate), choose what it is.',
      'Enter the expiry date. Everything else is optional.',
      'Take a photo or choose a scan. Tap “Speichern” (save).',
    ],
  ),
  bild(
    'personen-nachweis',
    'Der Nachweis zeigt, wie lange er noch gilt',
    'The certificate shows how long it is still valid',
  ),
  p(
    'Noch schneller: Wähle auf der Seite der Person das Dokument und tippe auf „Dokument scannen“. Drovalin liest die Angaben vom Foto (Kapitel 4).',
    'Even quicker: on the person’s page, choose the document and tap “Dokument scannen” (scan document). Drovalin reads the details from the photo (chapter 4).',
  ),
  kopf('Tiere', 'Animals'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Tiere“.',
      'Tippe auf „Tier hinzufügen“. Trage Name und Tierart ein und tippe auf „Speichern“.',
      'Heimtierausweis und Impfungen kommen mit „Nachweis hinzufügen“ dazu.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Tiere” (animals).',
      'Tap “Tier hinzufügen” (add animal). Enter its name and species and tap “Speichern” (save).',
      'Add the pet passport and vaccinations with “Nachweis hinzufügen” (add certificate).',
    ],
  ),
  kopf('Was das Fahrzeug verlangt', 'What the vehicle requires'),
  p(
    'Auf der Seite des Fahrzeugs legst du mit „Anforderung hinzufügen“ fest, welcher Nachweis nötig ist. Fehlt er, steht das bei jeder Aktivität unter „Prüfung“. Drovalin warnt nur, es sperrt nichts.',
    'On the vehicle’s page, use “Anforderung hinzufügen” (add requirement) to say which certificate is needed. If it is missing, every activity says so under “Prüfung” (check). Drovalin only warns you, it never stops you.',
  ),
];

/**
 * Two ways of adding a place differ in what they leave behind. The online search brings position
 * and country with it, while adding without a network leaves the position to the reader, and a
 * place without one is not recognised on arrival. The berth steps run from the place to the spot
 * to the vehicle, because a home spot can only be chosen once it exists; the basic check in the
 * planning chapters relies on this order and points here as chapter 7. Countries and regions grow
 * out of the places, so the section on rules comes after them.
 */
export const orte = [
  p(
    'Lege Häfen, Stellplätze und deinen Heimatort einmal an. Dann erkennt Drovalin sie bei der Ankunft, und du findest wieder, was es dort gab und was es gekostet hat.',
    'Add harbours, pitches and your home base once. Then Drovalin recognises them when you arrive, and you can look up what was there and what it cost.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Orte“.',
      'Tippe auf „Ort suchen und anlegen“.',
      'Trage den Namen ein und tippe auf „Ort suchen“. Dafür brauchst du Netz.',
      'Tippe auf den richtigen Treffer. Der Ort ist angelegt, mit Position und Land.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Orte” (places).',
      'Tap “Ort suchen und anlegen” (find and add a place).',
      'Enter the name and tap “Ort suchen” (find place). You need a network for this.',
      'Tap the right result. The place is added, with its position and country.',
    ],
  ),
  bild('orte-ort', 'Ein Ort mit seinen Besuchen und Kosten', 'A place with its visits and costs'),
  p(
    'Kein Netz? Tippe in der Liste der Orte auf „Ohne Prüfung anlegen“. Trage die Position ein, wenn du sie kennst: Ohne sie erkennt Drovalin den Ort nicht wieder.',
    'No network? In the list of places, tap “Ohne Prüfung anlegen” (add without checking). Enter the position if you know it: without it, Drovalin won’t recognise the place.',
  ),
  p(
    'Nach dem Anlegen auf „Nicht jetzt“ getippt? Trage den Hafen später im Logbuch mit „Besuch eintragen“ ein. Position und Zeit kommen von der Ankunft.',
    'Tapped “Nicht jetzt” (not now) after mooring? Enter the harbour later, in the logbook, with “Besuch eintragen” (enter visit). Position and time come from your arrival.',
  ),
  kopf('Liegeplatz, Stellplatz, Garage', 'Berth, pitch, garage'),
  schritte(
    [
      'Öffne den Ort. Tippe auf „Standort hinzufügen“.',
      'Gib dem Platz einen Namen und tippe auf „Speichern“.',
      'Steht dein Fahrzeug dort zu Hause? Öffne das Fahrzeug und tippe auf „Heimatstandort wählen“. Wähle den Platz und tippe auf „Speichern“.',
    ],
    [
      'Open the place. Tap “Standort hinzufügen” (add spot).',
      'Give the spot a name and tap “Speichern” (save).',
      'Is that where your vehicle lives? Open the vehicle and tap “Heimatstandort wählen” (choose home spot). Choose the spot and tap “Speichern”.',
    ],
  ),
  kopf('Gebiete und ihre Regeln', 'Areas and their rules'),
  p(
    'Länder und Regionen entstehen von selbst aus deinen Orten. An ihnen hängen Regeln: welcher Nachweis dort genügt und was am Fahrzeug sein muss. Drovalin vergleicht sie mit deiner Reise.',
    'Countries and regions appear by themselves as you add places. Each has its rules: which certificate is accepted there, and what the vehicle must carry. Drovalin checks your trip against them.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Gebiete“.',
      'Tippe auf das Land, dann auf „Regel hinzufügen“.',
      'Wähle die Art der Regel, trage sie ein und tippe auf „Speichern“.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Gebiete” (areas).',
      'Tap the country, then “Regel hinzufügen” (add rule).',
      'Choose the type of rule, fill it in and tap “Speichern” (save).',
    ],
  ),
  bild(
    'orte-gebiet',
    'Ein Land mit eigenen Regeln und mit denen aus einem Reisecheck',
    'A country with your own rules and those from a travel check',
  ),
  kopf('Adressen', 'Addresses'),
  p(
    'Werkstätten, Lieferanten und Händler legst du unter „Stammdaten“ mit „Adressen“ und „Adresse anlegen“ an. Du wählst sie bei Arbeiten in der Werkstatt (Kapitel 18).',
    'Add garages, boatyards, suppliers and dealers under “Stammdaten” (master data), with “Adressen” (addresses) and “Adresse anlegen” (add address). You pick them when something needs repairing (chapter 18).',
  ),
];

/**
 * The steps use “Neues Merkmal” only as an example, because the button for adding an entry has a
 * different name in other lists, such as “Neue Art anlegen” for vehicle types. Hiding takes an
 * entry out of the choices but keeps it where it was already used, and the text has to keep that
 * distinction from deleting. In the overview of lists, entries pair up by position: the second
 * German line and the second English line both describe “Kostenarten und Zahlungsmittel”.
 * Inserting or moving a line in one language alone would shift the pairs that follow.
 */
export const listen = [
  p(
    'In vielen Formularen wählst du aus einer Liste. Fehlt dort etwas, ergänzt du es selbst. Was du nie brauchst, blendest du aus.',
    'Many forms let you choose from a list. If something is missing, add it yourself. If you never need something, hide it.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Merkmale und Einheiten“.',
      'Tippe unter der Liste auf den Knopf zum Ergänzen, zum Beispiel auf „Neues Merkmal“.',
      'Trage den Namen ein und tippe auf „Speichern“. Ab jetzt steht er zur Wahl.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Merkmale und Einheiten” (features and units).',
      'At the bottom of the list, tap the button that adds an entry, for example “Neues Merkmal” (new feature).',
      'Enter the name and tap “Speichern” (save). From now on you can choose it.',
    ],
  ),
  bild('listen-merkmale', 'Merkmale ergänzen oder ausblenden', 'Add features or hide them'),
  kopf('Ausblenden statt löschen', 'Hiding instead of deleting'),
  p(
    'Tippe neben dem Eintrag auf „Ausblenden“. Er steht dann nicht mehr zur Wahl, bleibt aber überall, wo du ihn schon benutzt hast. Mit „Wieder einblenden“ holst du ihn zurück.',
    'Tap “Ausblenden” (hide) next to the entry. It is no longer offered, but it stays wherever you have used it. “Wieder einblenden” (show again) brings it back.',
  ),
  kopf('Welche Liste wofür', 'Which list is for what'),
  liste(
    [
      '„Merkmale und Einheiten“: was an Komponenten steht, dazu Stoffe wie Diesel und Gas',
      '„Kostenarten und Zahlungsmittel“: wofür und womit du bezahlst',
      '„Arten von Aktivitäten“: was du vorhast, zum Beispiel ein Törn',
      '„Arten von Ereignissen“: was du ins Logbuch schreibst, und die Knöpfe im Cockpit',
      '„Fahrzeugarten“: der Baum der Fahrzeuge. Eine eigene Art legst du mit „Neue Art anlegen“ an.',
    ],
    [
      '“Merkmale und Einheiten” (features and units): the details of components, and substances such as diesel and gas',
      '“Kostenarten und Zahlungsmittel” (types of cost and means of payment): what you pay for, and how',
      '“Arten von Aktivitäten” (types of activity): what you are planning, for example a cruise',
      '“Arten von Ereignissen” (types of event): what goes into the logbook, and the buttons in the cockpit',
      '“Fahrzeugarten” (types of vehicle): the tree of vehicles. Add a type of your own with “Neue Art anlegen” (add new type).',
    ],
  ),
  bild('listen-kosten', 'Kostenarten, nach Gruppen geordnet', 'Types of cost, sorted into groups'),
  hinweis(
    'Fehlen im Cockpit Knöpfe zum Tanken? Tippe unter „Arten von Ereignissen“ auf „Vorschläge für Fahrzeugarten übernehmen“.',
    'Are the refuelling buttons missing from the cockpit? Under “Arten von Ereignissen” (types of event), tap “Vorschläge für Fahrzeugarten übernehmen” (add suggestions for types of vehicle).',
  ),
];
