/** Every word of the guided first start, by the place where it stands. */
export const TEXTE = {
  menue: {
    titel: 'Schnellstart',
    text: 'Person, Fahrzeug und erste Aktivität in drei Schritten. Danach bist du im Cockpit.',
  },
  frage: {
    titel: 'Willkommen an Bord',
    intro:
      'In wenigen Minuten bist du unterwegs: eine Person, ein Fahrzeug, deine erste Aktivität. Die Vorarbeit übernimmt Drovalin für dich.',
    frage: 'Wie möchtest du starten?',
    ohnekonto: {
      titel: 'Ich lege eine Person und Fahrzeuge an',
      text: 'Du legst sofort los, ohne Anmeldung. Alles bleibt auf deinem Gerät.',
    },
    konto: {
      titel: 'Ich melde mich mit einem Konto an',
      text: 'Damit hast du auch den Online-Check, die Routenplanung, das Online-Lesen gescannter Dokumente und deine Daten auf mehreren Geräten.',
    },
    ueberspringen: 'Erst einmal umschauen',
    hinweis: 'Den Schnellstart findest du jederzeit im Hauptmenü.',
  },
  konto: {
    titel: 'Weiter mit dem Schnellstart',
    angemeldet:
      'Du bist angemeldet. Hast du schon Daten in deinem Konto, hole sie weiter unten mit dem Abgleich. Sonst geht es jetzt mit deiner Person und deinem Fahrzeug weiter.',
    abgemeldet:
      'Melde dich unten an. Hast du noch kein Konto, entsteht es bei der ersten Anmeldung. Danach geht der Schnellstart hier weiter.',
    weiter: 'Weiter: Person und Fahrzeug anlegen',
  },
  person: {
    titel: 'Wer fährt?',
    intro:
      'Wie heißt du? Du bist bei deiner ersten Aktivität verantwortlich (Skipper oder Fahrer). Weitere Personen fügst du später hinzu.',
    name: { label: 'Dein Name', hilfe: 'Zum Beispiel dein Vorname.' },
    vorhanden: {
      label: 'Vorhandene Person',
      leerText: '– neue Person anlegen –',
      hilfe: 'Du hast schon eine Person angelegt. Nimm sie oder lege eine neue an.',
    },
    knopf: 'Weiter',
  },
  fahrzeug: {
    titel: 'Womit bist du unterwegs?',
    intro:
      'Name und Art genügen. Maße, Kennzeichen und Papiere trägst du später ein, zum Beispiel direkt am Fahrzeug.',
    welt: 'Wo bist du unterwegs?',
    art: 'Art des Fahrzeugs',
    name: { label: 'Name des Fahrzeugs', hilfe: 'Zum Beispiel „Seestern“ oder „Wohnmobil Mia“.' },
    vorhanden: {
      label: 'Vorhandenes Fahrzeug',
      leerText: '– neues Fahrzeug anlegen –',
      hilfe: 'Du hast schon ein Fahrzeug angelegt. Nimm es oder lege ein neues an.',
    },
    knopf: 'Weiter',
    hinweis: 'Weitere Fahrzeuge legst du später unter Stammdaten › Fahrzeuge an.',
  },
  aktivitaet: {
    titel: 'Deine erste Aktivität',
    intro:
      'Was hast du vor? Die Arten von Aktivitäten hat Drovalin schon für dich angelegt. Mit „Los geht’s“ startet das Logbuch und das Cockpit öffnet sich.',
    art: 'Was machst du?',
    ende: {
      label: 'Voraussichtlich bis (Datum)',
      hilfe:
        'Vorgabe ist heute. Dauert es länger, trage das Datum ein. Du kannst es später ändern.',
    },
    knopf: 'Los geht’s',
    meldung: 'Das Logbuch läuft. Du bist im Cockpit.',
  },
  zurueck: 'Zurück',
  beenden: 'Schnellstart beenden',
  welten: [
    { wert: 'land', label: 'An Land' },
    { wert: 'wasser', label: 'Auf dem Wasser' },
    { wert: 'luft', label: 'In der Luft' },
  ],
} as const;
