import { bild, hinweis, kopf, liste, p, schritte } from '../bloecke.ts';

export const wache = [
  p(
    'Du liegst vor Anker oder lässt das Fahrzeug stehen? Die Wache schlägt Alarm, wenn es sich wegbewegt. Ein Gerät muss dafür im Fahrzeug bleiben.',
    'Are you at anchor, or do you leave the vehicle parked? The watch raises the alarm when it moves away. One device must stay in the vehicle for this.',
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
      'If it is to be loud here, tick “Alarmton und Vibration an diesem Gerät” (alarm sound and vibration on this device).',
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
    'In a browser, the screen must stay on and Drovalin open. The Android app is safer. Leave the device on power.',
  ),
  kopf('Wenn der Alarm kommt', 'When the alarm comes'),
  p(
    'Am Gerät im Fahrzeug steht, wie weit und in welche Richtung es sich bewegt hat. Tippe auf „Ton aus“ oder auf „Wache beenden“. Den Alarm gibt es auch ohne Netz. Eine Wache weckt dich nur einmal: Soll sie das Fahrzeug weiter bewachen, beende sie und starte sie neu.',
    'The device in the vehicle shows how far and in which direction it has moved. Tap “Ton aus” (sound off) or “Wache beenden” (end watch). This alarm needs no network. A watch wakes you only once: if it is to go on guarding the vehicle, end it and start it again.',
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
      'On your phone, open the same activity. In the cockpit below “Mehr” (more), tap “Wache: aus” (watch: off), then “Nachrichten auf diesem Gerät erlauben” (allow messages on this device).',
      'On the device in the vehicle, tap “Test-Nachricht an meine anderen Geräte” (test message to my other devices). If it arrives, everything is ready.',
    ],
  ),
  hinweis(
    'Nicht jeder Konto-Dienst verschickt Nachrichten. Die Seite der Wache sagt es dir. Lass Drovalin dann auf dem Handy offen: Der Alarm steht dort unten.',
    'Not every account service sends messages. The page of the watch tells you. In that case, leave Drovalin open on your phone: the alarm appears at the bottom there.',
  ),
  kopf('Das Fahrzeug wiederfinden', 'Finding the vehicle again'),
  p(
    'Nach einem Alarm sendet das Gerät im Fahrzeug alle 30 Sekunden seine Position. Auf deinem Handy steht dann unten „WACHE-ALARM · Fahrzeug auf der Karte zeigen“. Tippe darauf. Mit „Standort weitergeben“ gibst du die Stelle an die Polizei weiter. Beide Geräte brauchen dafür Netz.',
    'After an alarm, the device in the vehicle sends its position every 30 seconds. The bottom of your screen then says “WACHE-ALARM · Fahrzeug auf der Karte zeigen” (watch alarm, show vehicle on the map). Tap it. With “Standort weitergeben” (pass on position) you send the spot to the police. Both devices need a network for this.',
  ),
];

export const wachgeraet = [
  p(
    'Ein altes Android-Handy bewacht dein Fahrzeug und warnt dich, wenn es sich bewegt. Richte es einmal zu Hause ein, das steht weiter unten.',
    'An old Android phone watches your vehicle and warns you when it moves. Set it up once at home, as described further down.',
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
      'Wait until it says “Die Wache läuft.” (the watch is running). Hide the device, but in view of the sky.',
    ],
  ),
  bild('wache', 'So sieht die laufende Wache aus', 'This is what the running watch looks like'),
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
      'an Android phone whose battery is still good',
      'a SIM card with mobile data, a small plan is enough',
      'a charging cable that has power while the ignition is off',
      'the Android app of Drovalin: in a browser, a watch overnight is not reliable',
      'your own phone with Drovalin',
    ],
  ),
  kopf('Zu Hause vorbereiten', 'Preparing at home'),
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
      'At “Schlüsselwort” (keyword), enter the same word as on your phone and tap “Schlüsselwort speichern” (save keyword).',
      'Tap “Jetzt abgleichen” (synchronise now). After that, the watch device knows your vehicle.',
      'In Android, allow Drovalin the precise location, at all times.',
      'In Android, set the battery for Drovalin to “Nicht eingeschränkt” (unrestricted).',
    ],
  ),
  hinweis(
    'Steht auf der Seite der Wache „Achtung: Die Wache ist so nicht zuverlässig!“, schränkt Android den Akku ein. Tippe darunter auf „Zur Akku-Einstellung“.',
    'If the page of the watch says “Achtung: Die Wache ist so nicht zuverlässig!” (caution: the watch is not reliable like this), Android restricts the battery. Below it, tap “Zur Akku-Einstellung” (to the battery setting).',
  ),
  kopf('Im Fahrzeug einbauen und testen', 'Installing and testing it in the vehicle'),
  schritte(
    [
      'Schließe das Gerät an. Lege es dorthin, wo es GPS und Mobilfunk hat: nicht unter Metall.',
      'Öffne auf deinem Handy dasselbe Cockpit. Tippe unter „Mehr“ auf „Wache: aus“, dann auf „Nachrichten auf diesem Gerät erlauben“.',
      'Gib dem Wachgerät unter „Name dieses Geräts (steht in Warnungen)“ einen Namen.',
      'Tippe auf dem Wachgerät auf „Test-Nachricht an meine anderen Geräte“.',
      'Starte die Wache mit dem kleinsten Radius. Trage das Gerät 100 Meter weit weg. Nach kurzer Zeit kommt der Alarm auf dein Handy.',
    ],
    [
      'Connect the device. Put it where it has GPS and mobile reception: not below metal.',
      'On your phone, open the same cockpit. Below “Mehr” (more), tap “Wache: aus” (watch: off), then “Nachrichten auf diesem Gerät erlauben” (allow messages on this device).',
      'Give the watch device a name at “Name dieses Geräts (steht in Warnungen)” (name of this device, shown in warnings).',
      'On the watch device, tap “Test-Nachricht an meine anderen Geräte” (test message to my other devices).',
      'Start the watch with the smallest radius. Carry the device 100 metres away. After a short time the alarm reaches your phone.',
    ],
  ),
  kopf('Wovor es warnt', 'What it warns of'),
  liste(
    [
      'Das Fahrzeug hat den erlaubten Kreis verlassen.',
      'Das Wachgerät hat sich 15 Minuten lang nicht gemeldet.',
      'Der Ladestrom ist weg.',
      'Der Akku ist bei 30 Prozent oder darunter.',
    ],
    [
      'The vehicle has left the circle that you allowed.',
      'The watch device has been silent for 15 minutes.',
      'The charging power is gone.',
      'The battery is at 30 percent or below.',
    ],
  ),
  p(
    'Für die letzten drei hakst du vor dem Start „Meine anderen Geräte warnen, wenn dieses Gerät 15 Minuten verstummt, der Ladestrom wegfällt oder der Akku niedrig ist“ an.',
    'For the last three, tick “Meine anderen Geräte warnen, wenn dieses Gerät 15 Minuten verstummt, der Ladestrom wegfällt oder der Akku niedrig ist” (warn my other devices when this device is silent for 15 minutes, loses its charging power or has a low battery) before you start.',
  ),
  kopf('Strom von der Sonne', 'Power from the sun'),
  p(
    'Steht das Fahrzeug lange ohne Landstrom, lädt ein kleines Solarmodul eine Powerbank, und die lädt das Gerät. Nimm eine, die gleichzeitig laden und abgeben kann. Probiere es einige trübe Tage lang zu Hause aus. Nachts bleibt der Ladestrom oft weg: Dann kommt jede Nacht die Warnung.',
    'If the vehicle stands for a long time without shore power, a small solar panel charges a power bank, and that charges the device. Take one that can charge and supply at the same time. Try it at home for some dull days. At night the charging power often stops: then the warning comes every night.',
  ),
  kopf('Was es nicht kann', 'What it cannot do'),
  liste(
    [
      'Ohne Mobilfunk erreicht dich kein Alarm. Nur das Gerät selbst wird laut, wenn du es so eingestellt hast.',
      'Verschickt dein Konto-Dienst keine Nachrichten, siehst du den Alarm nur, solange Drovalin auf deinem Handy offen ist. Die Seite der Wache sagt es dir.',
      'In Tiefgaragen und Hallen fehlt das GPS.',
      'Die Wache ersetzt keine Versicherung und keine Ankerwache an Bord.',
    ],
    [
      'Without mobile reception no alarm reaches you. Only the device itself gets loud, if you have set it so.',
      'If your account service sends no messages, you see the alarm only while Drovalin is open on your phone. The page of the watch tells you.',
      'In underground car parks and halls there is no GPS.',
      'The watch replaces neither an insurance nor somebody who keeps watch on board.',
    ],
  ),
];
