/*
 * Builds the bilingual text of three handbook chapters about preparing a trip: planning it,
 * checking papers and equipment, and fetching the weather. The builder calls run once, when the
 * module is loaded, and their results sit in exported arrays in reading order. Texts are passed in
 * pairs, German first and English second. For steps and lists the pair is two arrays whose entries
 * match by position, and for a picture a key comes before the two captions. The chapters lean on
 * each other in prose: the later two send the reader to chapter 9 for the activity and its route.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The sections follow the order in which the app needs the data: the days in section 3 are
 * prepared from the period entered in section 1, and their start and destination come from the
 * activity's places. The heading numbers are typed by hand in both languages, so a new section
 * between 2 and 3 means changing four strings, “3. Der Tag”, “3. The day” and both headings
 * numbered 4. The opening paragraph spells out the same order. The arrival text splits by vehicle:
 * a boat uses its cruising speed, a road vehicle uses “Tag planen” and so needs an account.
 */
export const planen = [
  p(
    'Plane zu Hause, denn für Routen und Wetter brauchst du Netz: erst die Aktivität, dann die Route, dann den einzelnen Tag. Danach weißt du, was noch fehlt und wann du ankommst. Dich und dein Fahrzeug legst du vorher an (Kapitel 1).',
    'Plan at home, because routes and weather need a network: first the activity, then the route, then each day. After that you know what is still missing and when you will arrive. Add yourself and your vehicle beforehand (chapter 1).',
  ),
  kopf('1. Die Aktivität', '1. The activity'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Aktivitäten“.',
      'Tippe auf „Aktivität planen“. Steht da „Es gibt noch keine Art von Aktivität.“, tippe dort auf „Vorschläge übernehmen“.',
      'Trage einen Namen ein. Wähle Fahrzeug, Art, Zeitraum und wer verantwortlich ist. Start und Ziel wählst du aus deinen Orten (Kapitel 7).',
      'Tippe auf „Speichern“. Geht es heute schon los, öffnet sich das Cockpit: Tippe dort oben auf „Logbuch“.',
      'Unter „Prüfung“ siehst du, ob Nachweise, Fristen und Ausrüstung passen.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Aktivitäten” (activities).',
      'Tap “Aktivität planen” (plan activity). If it says “Es gibt noch keine Art von Aktivität.” (there are no types of activity yet), tap “Vorschläge übernehmen” (add suggestions) there.',
      'Enter a name. Choose the vehicle, the type, the dates and who is in charge. Pick start and destination from your places (chapter 7).',
      'Tap “Speichern” (save). If you set off today, the cockpit opens: tap “Logbuch” (logbook) at the top of it.',
      'Under “Prüfung” (check) you see whether certificates, deadlines and equipment are in order.',
    ],
  ),
  bild(
    'planen-aktivitaet',
    'Die Prüfung nennt, was noch fehlt',
    'The check lists what is still missing',
  ),
  p(
    'Wer noch mitfährt, kommt auf derselben Seite mit „Person hinzufügen“ dazu.',
    'Add whoever else is coming along on the same page, with “Person hinzufügen” (add person).',
  ),
  kopf('2. Die Route', '2. The route'),
  schritte(
    [
      'Wische auf der Seite der Aktivität nach unten und tippe auf „Route einlesen“.',
      'Tippe auf „Datei auswählen“ und nimm eine Datei aus deiner Navigations-App (GPX, KML oder GeoJSON).',
      'Trage „Reisegeschwindigkeit“ und Abfahrt ein. Tippe auf „Angaben speichern“.',
      'Unter „Fahrplan“ siehst du, wann du wo bist.',
    ],
    [
      'On the activity’s page, scroll down and tap “Route einlesen” (import route).',
      'Tap “Datei auswählen” (choose file) and pick a file from your navigation app (GPX, KML or GeoJSON).',
      'Enter “Reisegeschwindigkeit” (cruising speed) and your departure. Tap “Angaben speichern” (save details).',
      'Under “Fahrplan” (timetable) you see where you will be, and when.',
    ],
  ),
  bild('planen-route', 'Der Fahrplan einer Route', 'The timetable of a route'),
  p(
    'Für Landfahrzeuge rechnet Drovalin die Route auch selbst, mit Höhe und Gewicht deines Fahrzeugs: Tippe auf derselben Seite auf „Route planen“. Das braucht ein Konto (Kapitel 20). Für Boote plant Drovalin keine Route.',
    'For road vehicles Drovalin can also work out the route itself, allowing for the height and weight of your vehicle: on the same page, tap “Route planen” (plan route). This needs an account (chapter 20). Drovalin does not plan routes for boats.',
  ),
  kopf('3. Der Tag', '3. The day'),
  schritte(
    [
      'Tippe auf der Seite der Aktivität im Logbuch auf „Tage aus dem Zeitraum vorbereiten“.',
      'Wähle den Tag und tippe auf „Tag ändern“.',
      'Wähle Startort und Zielort aus den Orten der Aktivität. Trage den Beginn ein, sonst gibt es kein Wetter. Tippe auf „Speichern“. Du siehst die Seite des Tages.',
    ],
    [
      'On the activity’s page, in the logbook, tap “Tage aus dem Zeitraum vorbereiten” (prepare the days of the trip).',
      'Choose the day and tap “Tag ändern” (edit day).',
      'Pick start and destination from the activity’s places. Enter when you set off, or there will be no weather. Tap “Speichern” (save). The day’s page opens.',
    ],
  ),
  bild('planen-tag', 'Ein Tag mit seinem Start und Ziel', 'A day with its start and destination'),
  kopf('4. Die Ankunft', '4. The arrival'),
  p(
    'Die Seite des Tages zeigt „Voraussichtliche Ankunft“. Unterwegs steht sie im Cockpit unter „ETA“. Bei einem Boot trage dafür beim Fahrzeug die „Reisegeschwindigkeit“ ein. Bei einem Landfahrzeug tippe auf der Seite des Tages auf „Tag planen“, das braucht ein Konto (Kapitel 20). Pausen, Schleusen, Wind und Strömung kennt Drovalin nicht.',
    'The day’s page shows “Voraussichtliche Ankunft” (estimated arrival). Under way you find it in the cockpit under “ETA”. For a boat, enter its “Reisegeschwindigkeit” (cruising speed) on the vehicle’s page. For a road vehicle, tap “Tag planen” (plan day) on the day’s page; this needs an account (chapter 20). Drovalin does not allow for breaks, locks, wind or current.',
  ),
];

/**
 * The second step tells the reader to read on below when the button cannot be tapped, so the
 * section about the first time has to stay after these steps. There, signing in comes before
 * consent, with the travel check opened again in between. The basic check has its own
 * precondition: the vehicle needs a home spot, and that spot must already exist at a place, hence
 * the pointer to chapter 7. The same chapter is named again for switching off a rule. Chapter
 * numbers are ordinary text inside the strings, so moving a chapter means correcting them in both
 * languages.
 */
export const checks = [
  p(
    'Vor einer Reise ins Ausland willst du wissen, welche Papiere und welche Ausrüstung dort Pflicht sind. Der Reisecheck fragt online nach und vergleicht es mit dem, was du eingetragen hast.',
    'Before a trip abroad you want to know which papers and equipment are compulsory there. The travel check looks this up online and compares it with what you have entered.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Reisecheck“.',
      'Tippe auf deine Aktivität (Kapitel 9), dann auf „Jetzt online prüfen“. Lässt er sich nicht antippen, fehlt noch etwas: Lies unten weiter.',
      'Lass die Seite ein bis zwei Minuten offen. Oben im Ergebnis steht, ob etwas fehlt.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Reisecheck” (travel check).',
      'Tap your activity (chapter 9), then “Jetzt online prüfen” (check online now). If the button is greyed out, something is still missing: read on below.',
      'Leave the page open for a minute or two. The top of the result tells you whether anything is missing.',
    ],
  ),
  bild(
    'checks-reise',
    'Pflicht steht oben, Hinweise stehen unten',
    'Requirements come first, tips come last',
  ),
  kopf('Beim ersten Mal', 'The first time'),
  schritte(
    [
      'Steht beim Reisecheck „Zum Konto“, tippe darauf und melde dich an (Kapitel 20).',
      'Öffne den Reisecheck noch einmal. Tippe auf „Zustimmung ansehen“, dann auf „Ich stimme zu“ und auf „Zurück“.',
    ],
    [
      'If the travel check shows “Zum Konto” (to the account), tap it and sign in (chapter 20).',
      'Open the travel check again. Tap “Zustimmung ansehen” (view consent), then “Ich stimme zu” (I agree) and “Zurück” (back).',
    ],
  ),
  p(
    'Namen und Nummern verlassen dein Gerät nicht. Unter „Was geht an den Dienst?“ siehst du jede Angabe, die hinausgeht.',
    'Names and document numbers never leave your device. Under “Was geht an den Dienst?” (what is sent to the service?) you see every detail that does.',
  ),
  hinweis(
    'Das Ergebnis ist eine Planungshilfe und kann veraltet sein. Frage bei wichtigen Punkten die zuständige Stelle.',
    'The result is a planning aid and may be out of date. If a point matters, ask the authority in charge.',
  ),
  kopf('Was dein Fahrzeug immer dabeihaben muss', 'What your vehicle must always carry'),
  schritte(
    [
      'Öffne dein Fahrzeug. Steht dort noch kein Heimatstandort, tippe auf „Heimatstandort wählen“. Den Platz dafür legst du vorher beim Ort an (Kapitel 7).',
      'Tippe auf „Grundcheck öffnen“, dann auf „Grundcheck starten“.',
      'Hast du etwas an Bord, das als fehlend da steht? Tippe darunter auf „Als Komponente eintragen“, dann auf „Speichern“.',
    ],
    [
      'Open your vehicle. If it has no home spot yet, tap “Heimatstandort wählen” (choose home spot). You need to have added the spot to its place first (chapter 7).',
      'Tap “Grundcheck öffnen” (open basic check), then “Grundcheck starten” (start basic check).',
      'Is something listed as missing although you have it on board? Just below it, tap “Als Komponente eintragen” (add as component), then “Speichern” (save).',
    ],
  ),
  bild(
    'checks-grund',
    'Der Grundcheck vergleicht Stück für Stück',
    'The basic check goes through the list item by item',
  ),
  p(
    'Was ein Check gefunden hat, merkt sich Drovalin als Regeln an den Ländern. Sie gelten auch ohne Netz. Stimmt eine nicht, schaltest du sie am Gebiet mit „Abschalten“ ab (Kapitel 7).',
    'Drovalin keeps what a check has found as rules for each country. They apply without a network too. If one is wrong, open the area and turn it off with “Abschalten” (switch off) (chapter 7).',
  ),
];

/**
 * Weather is given for the hour the traveller reaches a point, which is why a route, a speed and a
 * departure must exist first. Leaving at 08:00 at 10 km/h, a point 30 km along is reached at
 * 11:00, so the forecast for 11:00 counts there. The limits in the list differ by kind: a day 10
 * days ahead has wind and rain but no waves, and one 20 days ahead has none of them. The numbers
 * 16, 8 and the five departure times are written out in each language, so a change in the app has
 * to be carried into both texts.
 */
export const wetter = [
  p(
    'Hole vor dem Ablegen das Wetter für deine ganze Strecke: Du siehst Wind, Regen, Wellen und Wasserstand an jedem Punkt, und zwar für die Uhrzeit, zu der du dort bist. Zum Holen brauchst du Netz. Danach ist alles auch ohne Netz da.',
    'Before you cast off, get the weather for your whole route: you see wind, rain, waves and water level at each point, for the time you will be there. You need a network to fetch it. After that, it is all there without one.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Aktivitäten“, dann auf deine Aktivität.',
      'Bist du im Cockpit gelandet, tippe oben auf „Logbuch“.',
      'Wische nach unten und tippe auf „Route und Wetter öffnen“. Hast du noch keine Route, lies zuerst eine ein (Kapitel 9).',
      'Tippe auf „Wetter und Tide abrufen“. An Land heißt der Knopf „Wetter abrufen“.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Aktivitäten” (activities), then your activity.',
      'If you end up in the cockpit, tap “Logbuch” (logbook) at the top.',
      'Scroll down and tap “Route und Wetter öffnen” (open route and weather). If there is no route yet, import one first (chapter 9).',
      'Tap “Wetter und Tide abrufen” (get weather and tides). On land the button says “Wetter abrufen” (get weather).',
    ],
  ),
  bild(
    'wetter-tag',
    'Wind, Wellen und Tide an den Punkten der Route',
    'Wind, waves and tides at the points of the route',
  ),
  kopf('Lohnt es sich, früher zu starten?', 'Is it worth leaving earlier?'),
  p(
    'Unter „Abfahrt früher oder später“ stehen fünf Abfahrtszeiten mit ihren stärksten Böen. Tippe auf „Unten anzeigen“, um eine davon genau zu sehen.',
    'Under “Abfahrt früher oder später” (leave earlier or later) there are five departure times, each with its strongest gust. Tap “Unten anzeigen” (show below) to see one of them in detail.',
  ),
  kopf('Wenn kein Wetter kommt', 'If there is no weather'),
  liste(
    [
      'Es fehlen Geschwindigkeit oder Abfahrt: Trage sie auf derselben Seite ein und tippe auf „Angaben speichern“.',
      'Der Tag ist zu weit weg: Wind und Regen gibt es für 16 Tage, Wellen für 8.',
      'Das Gerät hat kein Netz: Der zuletzt geholte Stand bleibt sichtbar.',
    ],
    [
      'Speed or departure is missing: enter it on the same page and tap “Angaben speichern” (save details).',
      'The day is too far ahead: wind and rain are forecast for 16 days, waves for 8.',
      'The device has no network: you still see the last forecast you fetched.',
    ],
  ),
  hinweis(
    'Wasserstand und Tide sind Modellwerte. Für Ein- und Ausfahrten gelten die amtlichen Gezeitentafeln.',
    'Water level and tides come from a model. To enter or leave a harbour, go by the official tide tables.',
  ),
];
