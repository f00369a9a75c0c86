/*
 * Holds the bilingual texts of three chapters for use under way: the cockpit with its emergencies,
 * the map, and refuelling. They share one starting point, the bar at the bottom of the cockpit
 * with „Mehr“ and „Knöpfe“, so a button that moves between the two has to be followed through
 * several chapters. Limits that a user must not overlook are set in hinweis() blocks, for example
 * that Drovalin sends no distress call itself and that the map shows no depths. Chapters 5 and 9
 * are cited by number in both languages and have to be renumbered by hand if the order of the
 * manual changes.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The hinweis on a person in the water stands ahead of the ordinary steps, so it is found without
 * reading on; the full procedure has its own heading further down. Departure comes before the
 * buttons for events because recording of distance and track starts with it. The day's end has a
 * time limit: on Tuesday at 10:00 the button still opens Monday, but not from noon on, nor once
 * the journey has gone on. In the overboard steps the spot is marked by the first tap, and the
 * distress call comes later. Drovalin counts down to the next tack but gives no place for it, as
 * the text says.
 */
export const unterwegs = [
  p(
    'Unterwegs genügt ein Tipp, und der Eintrag steht mit Uhrzeit und Position im Logbuch. Das geht ohne Netz.',
    'Under way, one tap is all it takes: the entry is in the logbook, with time and position. No network needed.',
  ),
  hinweis(
    'Jemand ist im Wasser? Tippe im Cockpit oben auf „Person über Bord“.',
    'Somebody in the water? Tap “Person über Bord” (person overboard) at the top of the cockpit.',
  ),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Aktivitäten“.',
      'Tippe auf die Aktivität, die läuft. Das Cockpit öffnet sich. Siehst du das Logbuch, tippe auf „Cockpit öffnen (Vollbild)“.',
      'Läuft keine? Tippe auf „Logbuch jetzt starten“. Wähle Fahrzeug, Aktivität und wer verantwortlich ist. Tippe auf „Speichern“.',
      'Tippe unten auf „Mehr“, dann auf „Ablegen“ oder „Abfahrt“. Ab jetzt zeichnet Drovalin Strecke und Weg auf. Beim Flugzeug stehen „Abfahrt“ und „Ankunft“ unter „Knöpfe“.',
      'Schlägt das Wetter um, siehst du etwas, wechselt jemand ans Steuer? Tippe unten auf „Knöpfe“ und dort auf den passenden Knopf.',
      'Am Ziel tippst du unter „Mehr“ auf „Anlegen“, „Anker werfen“ oder „Ankunft“.',
      'Am Abend tippst du unter „Mehr“ auf „Tagesabschluss“. Schreibe ein paar Worte zum Tag und tippe auf „Speichern“. Vergessen? Bis zum nächsten Mittag öffnet der Knopf den Tag davor, solange du noch nicht wieder aufgebrochen bist.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Aktivitäten” (activities).',
      'Tap the activity that is under way. The cockpit opens. If you see the logbook instead, tap “Cockpit öffnen (Vollbild)” (open cockpit).',
      'Nothing under way yet? Tap “Logbuch jetzt starten” (start logbook now). Choose the vehicle, the activity and who is in charge. Tap “Speichern” (save).',
      'At the bottom, tap “Mehr” (more), then “Ablegen” (cast off) or “Abfahrt” (departure). From now on Drovalin records your distance and track. For an aircraft, “Abfahrt” and “Ankunft” (arrival) are under “Knöpfe” (buttons).',
      'Is the weather changing, have you spotted something, is somebody else taking the helm? At the bottom, tap “Knöpfe” (buttons), then the matching button.',
      'At your destination, go to “Mehr” and tap “Anlegen” (moor), “Anker werfen” (drop anchor) or “Ankunft” (arrival).',
      'In the evening, go to “Mehr” and tap “Tagesabschluss” (end of day). Write a few words about the day and tap “Speichern” (save). Forgotten? Until noon of the next day the button opens the day before, as long as you have not set off again.',
    ],
  ),
  bild('cockpit', 'Das Cockpit in Fahrt', 'The cockpit under way'),
  hinweis(
    'Im Browser wird nur aufgezeichnet, solange das Cockpit oder die Karte offen und der Bildschirm an ist. Schließe das Gerät an Strom an.',
    'A browser only records while the cockpit or the map is open and the screen is on. Keep the device plugged in.',
  ),
  hinweis(
    'Wer von Land aus zusieht, zeichnet nichts auf. Ob ein zweites Gerät an Bord ist, zeigt sich nach ein paar Minuten Fahrt. Stimmt es nicht, tippe neben „Aufzeichnung“ auf „Ich bin an Bord“ oder „Bin nicht an Bord“.',
    'Whoever watches from ashore records nothing. Whether a second device is on board shows after a few minutes under way. If it is wrong, tap “Ich bin an Bord” (I am on board) or “Bin nicht an Bord” (I am not on board) next to “Aufzeichnung” (recording).',
  ),
  kopf('Etwas vergessen oder falsch getippt?', 'Forgot something, or tapped the wrong button?'),
  schritte(
    [
      'Tippe im Cockpit oben auf „Logbuch“.',
      'Vergessen? Tippe beim Tag auf „Nachtragen“ und gib die echte Uhrzeit ein. Nach Tank und Menge fragt danach „Fragen beantworten“.',
      'Falsch? Tippe den Eintrag an, dann auf „Angaben ändern“. Der frühere Stand bleibt im Verlauf.',
    ],
    [
      'Tap “Logbuch” (logbook) at the top of the cockpit.',
      'Forgot something? Next to the day, tap “Nachtragen” (add later) and enter the actual time. “Fragen beantworten” (answer questions) then asks for tank and quantity.',
      'Wrong button? Tap the entry, then “Angaben ändern” (change details). The history still shows what it said before.',
    ],
  ),
  kopf('Etwas an der Reise stimmt nicht?', 'Something about the trip is wrong?'),
  p(
    'Tippe im Logbuch oben auf „Angaben ändern“. Bleibt durch die Änderung etwas zurück, nennt Drovalin es und fragt, ob es mitkommt:',
    'In the logbook, tap “Angaben ändern” (change details) at the top. If your change leaves something behind, Drovalin names it and asks whether it comes along:',
  ),
  liste(
    [
      'Falsches Fahrzeug: Kosten und Störungen buchst du mit einem Tipp um. Beim Tanken wählst du den richtigen Tank.',
      'Andere Tage: Wer nur einen Teil der Reise dabei ist, verschiebt sich auf Wunsch mit.',
    ],
    [
      'Wrong vehicle: one tap moves costs and faults. For a refuelling, choose the right tank.',
      'Other days: those who join for part of the trip move with it, if you want.',
    ],
  ),
  p(
    'Geht jemand früher von Bord? Tippe dort den Namen an und trage „Dabei bis (Datum)“ ein. „Nicht mehr dabei“ nimmt die Person aus der ganzen Reise.',
    'Is somebody leaving early? Tap their name there and enter “Dabei bis (Datum)” (on board until). “Nicht mehr dabei” (not taking part) takes them out of the whole trip.',
  ),
  p(
    'Übernimmt jemand aus der Crew? Tippe beim Wechsel auf den Namen mit „als Stellvertreter“, dann auf „Speichern“. Danach geht es mit dem Wechsel weiter.',
    'Is somebody from the crew taking over? When you change who is in charge, tap the name with “als Stellvertreter” (as deputy), then “Speichern” (save). You then go on with the change.',
  ),
  kopf('Person über Bord', 'Person overboard'),
  schritte(
    [
      'Tippe im Cockpit oben auf „Person über Bord“. Die Stelle ist gemerkt. Du siehst Entfernung und Kurs zur Person und beide auf der Karte.',
      'Siehst du die Person, tippe auf „Person gesichtet“. Liegt sie woanders, ziehe das rote P auf der Karte dorthin.',
      'Tippe auf „Notruf“. Dort steht, was du am Funkgerät sagst. Mit „Schließen“ kommst du zurück.',
      'Ist die Person wieder an Bord, tippe auf „Person geborgen“ und bestätige.',
    ],
    [
      'Tap “Person über Bord” (person overboard) at the top of the cockpit. Drovalin marks the spot. You see distance and course to the person, and both of you on the map.',
      'When you see the person, tap “Person gesichtet” (person sighted). If they are somewhere else, drag the red P on the map to where they are.',
      'Tap “Notruf” (distress call). It tells you what to say on the radio. “Schließen” (close) takes you back.',
      'When the person is back on board, tap “Person geborgen” (person recovered) and confirm.',
    ],
  ),
  p(
    'Ein zweites Gerät hilft auch ohne Netz: Tippe auf „QR-Code“. Auf dem anderen Gerät tippst du im Hauptmenü auf „Notruf-Code scannen“ und hältst es davor. Dort liest jemand den Funkspruch vor, während du suchst. Fehlt der Knopf, setze auf dem anderen Gerät unter „Einstellungen › Notrufe“ den Haken. War Drovalin zwischendurch zu, öffne es wieder: Du bist gleich zurück in der Suche.',
    'A second device can help, even without a network: tap “QR-Code”. On the other device, tap “Notruf-Code scannen” (scan distress code) in the main menu and point it at the code. Somebody can then read out the radio message there while you search. If the button is missing, tick it on the other device under “Einstellungen › Notrufe” (settings, distress calls). If Drovalin gets closed, open it again: you are straight back in the search.',
  ),
  kopf('Funknotruf', 'Distress call by radio'),
  schritte(
    [
      'Tippe oben auf „Notfunk“. Der Knopf steht auf fast jeder Seite.',
      'Tippe auf „Mayday“, dann darauf, was passiert ist.',
      'Lies den Text Zeile für Zeile ins Funkgerät. Position und Uhrzeit stehen schon da.',
    ],
    [
      'Tap “Notfunk” (emergency radio) at the top. The button is on almost every page.',
      'Tap “Mayday”, then what has happened.',
      'Read the text line by line into the radio. Position and time are already filled in.',
    ],
  ),
  p(
    'Fehlt der Knopf? Lege zuerst dein Boot an (Kapitel 5). Fehlt er dann noch, setze unter „Einstellungen › Notrufe“ den Haken bei „Notfunk“.',
    'Is the button missing? First add your boat (chapter 5). If it is still missing, tick “Notfunk” under “Einstellungen › Notrufe” (settings, distress calls).',
  ),
  hinweis(
    'Drovalin setzt selbst keinen Notruf ab. Du sprichst oder rufst an. Trage Rufzeichen und MMSI zu Hause beim Boot ein (Kapitel 5).',
    'Drovalin does not send a distress call for you. You make it, by radio or phone. Enter your boat’s call sign and MMSI while you are still at home (chapter 5).',
  ),
  kopf('Segel und Manöver', 'Sails and manoeuvres'),
  p(
    'Tippe unter „Knöpfe“ auf „Sonstige Ereignisse“ und wähle zum Beispiel „Segel setzen“, „Reffen“ oder „Wende“. Bei einem Manöver misst Drovalin Kurs und Fahrt davor und danach.',
    'Under “Knöpfe” (buttons), tap “Sonstige Ereignisse” (other events) and choose, for example, “Segel setzen” (set sails), “Reffen” (reef) or “Wende” (tack). When you tack or gybe, Drovalin measures course and speed before and after.',
  ),
  kopf('Kreuzen und Steuerkurs', 'Beating and steering a course'),
  liste(
    [
      'Steuerkurs: Tippe im Cockpit unter „Info“ neben „Steuerkurs“ auf „Eingeben“. Danach siehst du, wie weit du versetzt wirst.',
      'Kreuzen: Tippe oben auf „Logbuch“, dann auf „Kreuzen planen“. Trage ein, wann du wenden willst, und tippe auf „Kreuzen starten“. Drovalin zählt die Zeit oder die Strecke bis zur nächsten Wende. Wendepunkte berechnet es nicht.',
      'Beides endet, wenn du anlegst oder ankerst.',
    ],
    [
      'Steering a course: in the cockpit, under “Info”, tap “Eingeben” (enter) next to “Steuerkurs” (course to steer). You then see how far you are being set off it.',
      'Beating: tap “Logbuch” (logbook) at the top, then “Kreuzen planen” (plan beating). Enter how often you want to tack, and tap “Kreuzen starten” (start beating). Drovalin counts down the time or the distance to the next tack. It does not work out where to tack.',
      'Both end when you moor or drop anchor.',
    ],
  ),
];

/**
 * The chapter is split by place because the order matters: the map must be downloaded at home,
 * while there is a network, to be there under way. The download in turn needs a route, since it
 * covers only a strip along it; without one the steps send the reader to chapter 9 first. Outside
 * the strip just the background is absent, and the text says that position, route and track remain
 * correct. The second item under way explains a state that can look like an error: moving the map
 * by hand stops it following, and „Folgen“ starts that again. The last hinweis belongs after the
 * sea marks, which could suggest a nautical chart.
 */
export const karte = [
  p(
    'Die Karte zeigt, wo du bist, deine Route und den Weg, den du gefahren bist. Hole sie vor der Reise aufs Gerät, dann ist sie auch ohne Netz da.',
    'The map shows where you are, your route and your track. Download it before the trip, and it works without a network too.',
  ),
  kopf('Zu Hause: die Karte aufs Gerät holen', 'At home: downloading the map'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Funktionen“, dann auf „Aktivitäten“, dann auf deine Aktivität.',
      'Bist du im Cockpit gelandet, tippe oben auf „Logbuch“.',
      'Wische nach unten und tippe auf „Route und Wetter öffnen“, dann auf „Offline-Karte holen“. Hast du noch keine Route, lies zuerst eine ein (Kapitel 9).',
      'Wähle, wie genau die Karte sein soll, und tippe auf „Karte jetzt holen“. Warte, bis „Fertig“ da steht.',
    ],
    [
      'In the main menu, tap “Funktionen” (functions), then “Aktivitäten” (activities), then your activity.',
      'If you end up in the cockpit, tap “Logbuch” (logbook) at the top.',
      'Scroll down and tap “Route und Wetter öffnen” (open route and weather), then “Offline-Karte holen” (get offline map). If there is no route yet, import one first (chapter 9).',
      'Choose how detailed the map should be, and tap “Karte jetzt holen” (get map now). Wait until it says “Fertig” (done).',
    ],
  ),
  p(
    'Geholt wird ein Streifen entlang deiner Route. Weicht ihr weit ab, fehlt dort das Kartenbild. Deine Position, die Route und der Weg stimmen trotzdem.',
    'What you download is a strip along your route. If you stray far from it, there is no map in the background. Your position, the route and your track are still correct.',
  ),
  kopf('Unterwegs: die Karte öffnen', 'Under way: opening the map'),
  schritte(
    [
      'Tippe im Cockpit unten auf „Knöpfe“, dann auf „Karte“.',
      'Die Karte folgt dir. Verschiebst du sie, hört sie damit auf. Tippe oben auf „Folgen“, und sie folgt wieder.',
      'Tippe auf „Alles zeigen“, um die ganze Route zu sehen.',
    ],
    [
      'At the bottom of the cockpit, tap “Knöpfe” (buttons), then “Karte” (map).',
      'The map follows you until you move it. Tap “Folgen” (follow) at the top to make it follow you again.',
      'Tap “Alles zeigen” (show all) to see the whole route.',
    ],
  ),
  bild('karte', 'Route, gefahrener Weg und Ereignisse', 'Route, track and events'),
  kopf('Seezeichen und Ereignisse', 'Sea marks and events'),
  p(
    'Tippe auf „Ereignisse“. Dort hakst du an, was auf der Karte stehen soll, auch „Seezeichen (Tonnen, Leuchtfeuer, Häfen)“.',
    'Tap “Ereignisse” (events). Tick what you want to see on the map, including “Seezeichen (Tonnen, Leuchtfeuer, Häfen)” (sea marks: buoys, lights, harbours).',
  ),
  hinweis(
    'Das ist keine amtliche Seekarte. Sie zeigt keine Wassertiefen.',
    'This is not an official nautical chart. It does not show depths.',
  ),
];

/**
 * The entry relies on three facts about the tank: that it exists, how full it is, and how much it
 * holds. Without a tank the choice is not offered at all; without its capacity „Ja, voll“ gives no
 * figure to calculate with. With 60 litres entered as „Tankinhalt“, a full tank means 60. The
 * paragraph therefore gives these in that order, and notes that a tank can be added in the middle
 * of refuelling without losing the input. Corrections differ by kind: quantity 0 takes a
 * refuelling out of the count, while a gas bottle has its own button to undo the swap. Both lead
 * to a new calculation of what came after.
 */
export const tanken = [
  p(
    'Trage das Tanken gleich an der Zapfsäule ein. Dann stimmen Füllstand und Verbrauch, und der Betrag steht bei den Kosten.',
    'Enter it while you are still at the pump. Then tank level and consumption are right, and the price is listed with your costs.',
  ),
  schritte(
    [
      'Tippe im Cockpit unten auf „Knöpfe“, dann auf „Ver- und Entsorgung“. Zeit und Ort sind schon gespeichert.',
      'Wähle bei „Was?“, was du tust: tanken, Gasflasche tauschen, Wasser auffüllen oder einen Tank leeren.',
      'Trage Menge und Betrag ein. Tippe bei „Voll getankt?“ auf „Ja, voll“ oder „Nein, nicht voll“.',
      'Tippe auf „Speichern“. Du siehst, was jetzt im Tank ist.',
    ],
    [
      'At the bottom of the cockpit, tap “Knöpfe” (buttons), then “Ver- und Entsorgung” (filling and emptying). Time and place are already saved.',
      'Under “Was?” (what?), choose what you are doing: refuelling, changing a gas bottle, taking on water or emptying a tank.',
      'Enter the quantity and the price. Under “Voll getankt?” (filled up?), tap “Ja, voll” (yes, full) or “Nein, nicht voll” (no, not full).',
      'Tap “Speichern” (save). You see how much is in the tank now.',
    ],
  ),
  bild('tanken-eingabe', 'Menge und Betrag genügen', 'Quantity and price are enough'),
  kopf('Der Knopf fehlt?', 'Is the button missing?'),
  schritte(
    [
      'Tippe im Hauptmenü auf „Stammdaten“, dann auf „Arten von Ereignissen“.',
      'Tippe unten auf „Vorschläge für Fahrzeugarten übernehmen“. Danach steht der Knopf im Cockpit.',
    ],
    [
      'In the main menu, tap “Stammdaten” (master data), then “Arten von Ereignissen” (types of event).',
      'At the bottom, tap “Vorschläge für Fahrzeugarten übernehmen” (add suggestions for types of vehicle). The button then appears in the cockpit.',
    ],
  ),
  p(
    'Zur Wahl steht nur, wofür dein Fahrzeug einen Tank hat. Lege ihn mit „Tank hinzufügen“ an, beim Fahrzeug (Kapitel 5) oder gleich beim Tanken: Danach geht es dort weiter, mit allem, was du schon eingegeben hast. Trage dort ein, wie voll er ist. Tippe unten auf „Merkmal hinzufügen“, wähle „Tankinhalt“ und trage ein, wie viel hineinpasst. Sonst kann Drovalin mit „Ja, voll“ nicht rechnen.',
    'You are only offered what your vehicle has a tank for. Add the tank with “Tank hinzufügen” (add tank), on the vehicle’s page (chapter 5) or while refuelling: you then go on there, with all that you had entered. Enter how full it is. Further down, tap “Merkmal hinzufügen” (add feature), choose “Tankinhalt” (tank capacity) and enter how much it holds. Without that, Drovalin doesn’t know how much “Ja, voll” is.',
  ),
  kopf('Vertippt?', 'Made a typing mistake?'),
  p(
    'Öffne den Eintrag im Logbuch und tippe auf „Tankvorgang ändern“. Mit der Menge 0 zählt er nicht mehr. Bei einer Gasflasche tippst du auf „Der Tausch stimmt nicht: zurücknehmen“. Drovalin rechnet alles danach neu.',
    'Open the entry in the logbook and tap “Tankvorgang ändern” (change refuelling). Set the quantity to 0 and it no longer counts. For a gas bottle, tap “Der Tausch stimmt nicht: zurücknehmen” (take the swap back). Drovalin recalculates everything after it.',
  ),
];
