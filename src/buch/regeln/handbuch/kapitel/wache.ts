/*
 * Builds the bilingual text of two handbook chapters about the watch that raises an alarm when a
 * parked or anchored vehicle moves. The first explains the watch on whichever device stays in the
 * vehicle, the second sets up an old phone permanently for that job. The second repeats shared
 * steps such as signing in, the keyword, allowing messages and starting the watch instead of
 * referring back, so a renamed button usually has to be changed in both. The two chapters also use
 * the same picture key with different captions, which means that replacing this picture affects
 * both.
 */
import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

/**
 * The first step ends the journey if needed, because the watch is meant for a vehicle lying still.
 * After “Ton aus” the watch stays silent until the vehicle has been back in its circle for some
 * minutes. A boat that settles outside that circle does not meet this condition, which is why the
 * text then sends the reader to “Wache hier neu setzen”. For alarms on the phone the order
 * matters: same account and keyword first, then permission for messages on the phone, and the test
 * message last, as it only proves something once the others are done.
 */
export const wache = [
  p(
    'Du liegst vor Anker oder lässt das Fahrzeug stehen? Die Wache schlägt Alarm, wenn es sich wegbewegt. Ein Gerät muss dafür im Fahrzeug bleiben.',
    'At anchor, or leaving the vehicle parked? The watch raises the alarm if it moves away. For this, one device has to stay in the vehicle.',
  ),
  schritte(
    [
      'Tippe im Cockpit unten auf „Mehr“. Bist du noch in Fahrt, tippe zuerst auf „Anker werfen“, „Anlegen“ oder „Ankunft“.',
      'Tippe auf „Wache: aus“.',
      'Wähle, wie weit sich das Fahrzeug bewegen darf.',
      'Soll es hier laut werden, hake „Alarmton und Vibration an diesem Gerät“ an.',
      'Tippe auf „Wache starten“. Du siehst „Die Wache läuft.“',
    ],
    [
      'At the bottom of the cockpit, tap “Mehr” (more). If you are still under way, first tap “Anker werfen” (drop anchor), “Anlegen” (moor) or “Ankunft” (arrival).',
      'Tap “Wache: aus” (watch: off).',
      'Choose how far the vehicle may move.',
      'If you want it to sound here, tick “Alarmton und Vibration an diesem Gerät” (alarm sound and vibration on this device).',
      'Tap “Wache starten” (start watch). You see “Die Wache läuft.” (the watch is running).',
    ],
  ),
  bild(
    'wache',
    'Die Wache zeigt, wie weit sich das Fahrzeug bewegt hat',
    'The watch shows how far the vehicle has moved',
  ),
  hinweis(
    'Im Browser muss der Bildschirm an und Drovalin offen bleiben. Sicherer ist die Android-App. Lass das Gerät am Strom.',
    'In a browser, Drovalin must stay open and the screen on. The Android app is safer. Keep the device plugged in.',
  ),
  kopf('Wenn der Alarm kommt', 'When the alarm goes off'),
  p(
    'Am Gerät im Fahrzeug steht, wie weit und in welche Richtung es sich bewegt hat. Tippe auf „Ton aus“ oder auf „Wache beenden“. Den Alarm gibt es auch ohne Netz. Nach „Ton aus“ bleibt die Wache still, bis das Fahrzeug wieder einige Minuten in seinem Kreis liegt. Liegt es woanders, tippe dort auf „Wache hier neu setzen“.',
    'The device in the vehicle shows how far and in which direction it has moved. Tap “Ton aus” (sound off) or “Wache beenden” (end watch). This alarm works without a network. After “Ton aus” the watch stays silent until the vehicle has been back in its circle for a few minutes. If it lies elsewhere, tap “Wache hier neu setzen” (set the watch anew here) there.',
  ),
  kopf('Alarm auf deinem Handy', 'An alarm on your phone'),
  schritte(
    [
      'Melde beide Geräte mit demselben Konto an und gib auf beiden dasselbe Schlüsselwort ein (Kapitel 20).',
      'Öffne auf dem Handy dieselbe Aktivität. Tippe im Cockpit unter „Mehr“ auf „Wache: aus“, dann auf „Nachrichten auf diesem Gerät erlauben“.',
      'Tippe auf dem Gerät im Fahrzeug auf „Test-Nachricht an meine anderen Geräte“. Kommt sie an, ist alles bereit.',
    ],
    [
      'Sign in on both devices with the same account and enter the same keyword on both (chapter 20).',
      'On your phone, open the same activity. In the cockpit, under “Mehr” (more), tap “Wache: aus” (watch: off), then “Nachrichten auf diesem Gerät erlauben” (allow messages on this device).',
      'On the device in the vehicle, tap “Test-Nachricht an meine anderen Geräte” (test message to my other devices). If it arrives, you are all set.',
    ],
  ),
  hinweis(
    'Nicht jeder Konto-Dienst verschickt Nachrichten. Die Seite der Wache sagt es dir. Lass Drovalin dann auf dem Handy offen: Der Alarm steht dort unten.',
    'Not every account service sends messages. The watch page tells you if yours doesn’t. In that case, leave Drovalin open on your phone: the alarm appears at the bottom.',
  ),
  kopf('Das Fahrzeug wiederfinden', 'Finding the vehicle again'),
  p(
    'Nach einem Alarm sendet das Gerät im Fahrzeug alle 30 Sekunden seine Position. Auf deinem Handy steht dann unten „WACHE-ALARM · Fahrzeug auf der Karte zeigen“. Tippe darauf. Mit „Standort weitergeben“ gibst du die Stelle an die Polizei weiter. Beide Geräte brauchen dafür Netz.',
    'After an alarm, the device in the vehicle sends its position every 30 seconds. At the bottom of the screen, Drovalin on your phone then says “WACHE-ALARM · Fahrzeug auf der Karte zeigen” (watch alarm, show vehicle on the map). Tap it. With “Standort weitergeben” (share position) you can pass the position on to the police. Both devices need a network for this.',
  ),
];

/**
 * Several sentences count entries in the lists. The opening promises three steps when parking,
 * which matches the three entries under “Beim Abstellen”. “Für die letzten drei” means entries two
 * to four of the warnings (silence, charging power, battery), which need the box ticked before the
 * start, while leaving the circle stands first and apart. A fifth warning or a new order would
 * make that sentence wrong. The solar section follows from the third warning: no sun at night
 * means no charging power, hence a nightly message. The 15 minutes appear both in the list and in
 * the quoted label, so they change together.
 */
export const wachgeraet = [
  p(
    'Ein altes Android-Handy bewacht dein Fahrzeug und warnt dich, wenn es sich bewegt. Du richtest es einmal ein. Danach genügen beim Abstellen drei Schritte.',
    'An old Android phone watches your vehicle and warns you if it moves. You set it up once. After that, it takes three steps when you park.',
  ),
  kopf('Was du brauchst', 'What you need'),
  liste(
    [
      'ein Android-Handy, dessen Akku noch gut ist',
      'eine SIM-Karte mit Datenvolumen, ein kleiner Tarif genügt',
      'ein Ladekabel, das auch bei ausgeschalteter Zündung Strom hat',
      'die Android-App von Drovalin: Im Browser ist eine Wache über Nacht nicht zuverlässig',
      'dein eigenes Handy mit Drovalin',
    ],
    [
      'an Android phone with a battery that still holds its charge',
      'a SIM card with mobile data; a small plan will do',
      'a charging cable that stays live when the ignition is off',
      'the Drovalin Android app: in a browser, a watch is not reliable overnight',
      'your own phone with Drovalin',
    ],
  ),
  kopf('Zu Hause vorbereiten', 'Preparing it at home'),
  schritte(
    [
      'Öffne Drovalin auf dem Wachgerät. Tippe im Hauptmenü auf „Einstellungen“, „Deine Daten“ und „Konto“. Melde dich mit demselben Konto an wie auf deinem Handy.',
      'Gib unter „Schlüsselwort“ dasselbe Wort ein wie auf deinem Handy und tippe auf „Schlüsselwort speichern“.',
      'Tippe auf „Jetzt abgleichen“. Danach kennt das Wachgerät dein Fahrzeug.',
      'Erlaube Drovalin in Android den genauen Standort, und zwar immer.',
      'Stelle in Android den Akku für Drovalin auf „Nicht eingeschränkt“.',
    ],
    [
      'Open Drovalin on the watch device. In the main menu, tap “Einstellungen” (settings), “Deine Daten” (your data) and “Konto” (account). Sign in with the same account as on your phone.',
      'Under “Schlüsselwort” (keyword), enter the same keyword as on your phone and tap “Schlüsselwort speichern” (save keyword).',
      'Tap “Jetzt abgleichen” (synchronise now). The watch device then knows your vehicle.',
      'In Android, allow Drovalin to use the precise location at all times.',
      'In Android, set the battery use of Drovalin to “Nicht eingeschränkt” (unrestricted).',
    ],
  ),
  hinweis(
    'Steht auf der Seite der Wache „Achtung: Die Wache ist so nicht zuverlässig!“, schränkt Android den Akku ein. Tippe darunter auf „Zur Akku-Einstellung“.',
    'If the watch page says “Achtung: Die Wache ist so nicht zuverlässig!” (caution: the watch is not reliable like this), Android is restricting the battery. Tap “Zur Akku-Einstellung” (to the battery setting) just below.',
  ),
  kopf('Im Fahrzeug einbauen', 'Installing it in the vehicle'),
  schritte(
    [
      'Schließe das Gerät an. Lege es dorthin, wo es GPS und Mobilfunk hat: nicht unter Metall.',
      'Öffne auf dem Wachgerät das Cockpit. Tippe unten auf „Mehr“, dann auf „Wache: aus“. Gib ihm unter „Name dieses Geräts (steht in Warnungen)“ einen Namen.',
      'Öffne auf deinem Handy dasselbe Cockpit. Tippe unter „Mehr“ auf „Wache: aus“, dann auf „Nachrichten auf diesem Gerät erlauben“.',
    ],
    [
      'Plug the device in. Put it where it gets GPS and mobile reception, so not under metal.',
      'On the watch device, open the cockpit. At the bottom, tap “Mehr” (more), then “Wache: aus” (watch: off). Give the device a name under “Name dieses Geräts (steht in Warnungen)” (name of this device, shown in warnings).',
      'On your phone, open the same cockpit. Under “Mehr” (more), tap “Wache: aus” (watch: off), then “Nachrichten auf diesem Gerät erlauben” (allow messages on this device).',
    ],
  ),
  kopf('Beim Abstellen', 'When you park'),
  schritte(
    [
      'Öffne auf dem Wachgerät das Cockpit. Tippe unten auf „Mehr“. Steht dort „Ankunft“, „Anlegen“ oder „Anker werfen“, tippe darauf.',
      'Tippe auf „Wache: aus“, dann auf „Wache starten“.',
      'Warte, bis „Die Wache läuft.“ da steht. Lege das Gerät versteckt hin, aber mit Sicht zum Himmel.',
    ],
    [
      'On the watch device, open the cockpit. At the bottom, tap “Mehr” (more). If you see “Ankunft” (arrival), “Anlegen” (moor) or “Anker werfen” (drop anchor), tap it.',
      'Tap “Wache: aus” (watch: off), then “Wache starten” (start watch).',
      'Wait until it says “Die Wache läuft.” (the watch is running). Hide the device, but with a clear view of the sky.',
    ],
  ),
  bild('wache', 'So sieht die laufende Wache aus', 'This is what a running watch looks like'),
  kopf('Wovor es warnt', 'What it warns you about'),
  liste(
    [
      'Das Fahrzeug hat den erlaubten Kreis verlassen.',
      'Das Wachgerät hat sich 15 Minuten lang nicht gemeldet.',
      'Der Ladestrom ist weg.',
      'Der Akku ist bei 30 Prozent oder darunter.',
    ],
    [
      'The vehicle has left the circle you allowed.',
      'Nothing has been heard from the watch device for 15 minutes.',
      'The charging power has gone.',
      'The battery is down to 30 percent or less.',
    ],
  ),
  p(
    'Für die letzten drei hakst du vor dem Start „Meine anderen Geräte warnen, wenn dieses Gerät 15 Minuten verstummt, der Ladestrom wegfällt oder der Akku niedrig ist“ an.',
    'For the last three, tick “Meine anderen Geräte warnen, wenn dieses Gerät 15 Minuten verstummt, der Ladestrom wegfällt oder der Akku niedrig ist” (warn my other devices if this device goes silent for 15 minutes, loses its charging power or runs low on battery) before you start the watch.',
  ),
  kopf('Strom von der Sonne', 'Solar power'),
  p(
    'Steht das Fahrzeug lange ohne Landstrom, lädt ein kleines Solarmodul eine Powerbank, und die lädt das Gerät. Nimm eine, die gleichzeitig laden und abgeben kann. Probiere es einige trübe Tage lang zu Hause aus. Nachts bleibt der Ladestrom oft weg: Dann kommt jede Nacht die Warnung.',
    'If the vehicle spends a long time without shore power, a small solar panel can charge a power bank, which then charges the device. Choose a power bank that can charge and supply power at the same time. Try it out at home for a few dull days. The charging power often stops at night: you will then get the warning every night.',
  ),
  kopf('Testen', 'Testing it'),
  schritte(
    [
      'Tippe auf dem Wachgerät auf der Seite der Wache auf „Test-Nachricht an meine anderen Geräte“. Sie kommt auf deinem Handy an.',
      'Starte die Wache mit dem kleinsten Radius. Trage das Gerät 100 Meter weit weg. Nach kurzer Zeit kommt der Alarm auf dein Handy.',
    ],
    [
      'On the watch device, open the watch page and tap “Test-Nachricht an meine anderen Geräte” (test message to my other devices). It arrives on your phone.',
      'Start the watch with the smallest radius. Carry the device 100 metres away. Before long, the alarm reaches your phone.',
    ],
  ),
  kopf('Was es nicht kann', 'What it can’t do'),
  liste(
    [
      'Ohne Mobilfunk erreicht dich kein Alarm. Nur das Gerät selbst wird laut, wenn du es so eingestellt hast.',
      'Verschickt dein Konto-Dienst keine Nachrichten, siehst du den Alarm nur, solange Drovalin auf deinem Handy offen ist. Die Seite der Wache sagt es dir.',
      'In Tiefgaragen und Hallen fehlt das GPS.',
      'Die Wache ersetzt keine Versicherung und keine Ankerwache an Bord.',
    ],
    [
      'Without mobile reception, no alarm reaches you. Only the device itself sounds, if you have set it to.',
      'If your account service sends no messages, you only see the alarm while Drovalin is open on your phone. The watch page tells you if that is the case.',
      'There is no GPS in underground car parks and sheds.',
      'The watch is no substitute for insurance, or for somebody keeping an anchor watch on board.',
    ],
  ),
];
