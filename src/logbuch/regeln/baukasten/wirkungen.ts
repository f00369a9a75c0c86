/**
 * Describes what the application can do after the questions are answered, and under which
 * conditions an effect may be chosen. The array below is the live register: wirkungRegistrieren
 * appends to it, and its order decides the order of effects in a composition and of the messages
 * about them. The conditions are plain data that wasFehlt evaluates against the chosen questions
 * and effects; nothing here carries an effect out. An effect has the same basic fields as a
 * question, so the register helpers serve both. Identifiers in the conditions are unchecked
 * strings and have to match entries of the two registers.
 */
export interface Wirkung {
  /**
   * Besides being the lookup key, it decides which side of a conflicting pair reports, because
   * wasFehlt compares identifiers as strings. An identifier may also exist among the questions:
   * 'vorgang' is both a question and an effect, and the two registers are searched separately.
   */
  readonly id: string;
  /**
   * Messages quote it in German quotation marks, both for the effect that complains and for one
   * that it needs or excludes.
   */
  readonly name: string;
  /**
   * Plays no part in the checks. A rule told to the user here, such as an amount being needed with
   * the price per litre, takes hold only where code enforces it.
   */
  readonly hilfe: string;
  /**
   * No built-in effect sets it; a registered one has it when the input names a type.
   */
  readonly typ?: string;
  /** The questions without which it does nothing. */
  readonly braucht?: readonly string[];
  /** Questions of which one is enough. */
  readonly brauchtEine?: readonly string[];
  /**
   * Other effects that must be ticked as well. They are reported, not added, and the check does
   * not follow chains. That is why reichweite names both fuellstand and verbrauch: chosen alone
   * with its questions answered, it yields two messages at once. Had it named verbrauch alone, the
   * user would hear of fuellstand only after ticking verbrauch.
   */
  readonly brauchtWirkung?: readonly string[];
  /**
   * Effects that cannot be chosen together with this one. Both sides have to name each other,
   * because the entry with the smaller identifier is the one that reports. A new member of the
   * kurs group must therefore be added to the lists of the other five too. With kursHand, kursKurs
   * and kursStopp ticked, kursHand reports two conflicts, kursKurs one and kursStopp none, so each
   * pair appears once.
   */
  readonly nichtMit?: readonly string[];
}

/** What the application can do by itself once the questions are answered. */
export const WIRKUNGEN: Wirkung[] = [
  {
    id: 'kosten',
    name: 'Kostenposten anlegen',
    braucht: ['betrag'],
    hilfe:
      'Aus dem Betrag legt die App einen Posten bei den variablen Kosten an, am Fahrzeug und an der Reise, mit dem Namen der Art und dem Datum des Eintrags.',
  },
  {
    id: 'navi',
    name: 'Navigations-App öffnen',
    braucht: ['ziel'],
    hilfe: 'Die App übergibt nur das Ziel. Das Gerät entscheidet, welche Navigations-App öffnet.',
  },
  {
    id: 'kostenTreibstoff',
    name: 'Kostenposten Treibstoff und Energie',
    braucht: [],
    brauchtEine: ['betrag', 'literpreis'],
    hilfe:
      'Legt einen Posten bei den variablen Kosten an, Kostenart „Treibstoff und Energie“, am Fahrzeug und an der Reise. Betrag oder Literpreis (mit der Menge) genügt.',
  },
  {
    id: 'fuellstand',
    name: 'Füllstand setzen',
    braucht: ['tank', 'menge', 'voll'],
    hilfe:
      'Voll getankt: der Tank ist voll (Tankinhalt nötig). Nicht voll: letzter Stand plus Menge, mit Hinweis, dass der Stand nur gerechnet ist. Den Stand gibst du einmal beim Tank an.',
  },
  {
    id: 'verbrauch',
    name: 'Verbrauch rechnen',
    braucht: ['tank', 'menge', 'voll'],
    brauchtWirkung: ['fuellstand'],
    hilfe:
      'Rechnet beim Volltanken die verbrauchten Liter seit dem letzten genauen Stand, je Verbraucher aus Füllstand oder Betriebsstunden (so, wie beim Verbraucher eingestellt). Bei mehreren Verbrauchern am Tank gibt es nur die Summe.',
  },
  {
    id: 'reichweite',
    name: 'Reichweite rechnen',
    braucht: ['tank', 'menge', 'voll'],
    brauchtWirkung: ['fuellstand', 'verbrauch'],
    hilfe: 'Füllstand geteilt durch den Verbrauch, in Betriebsstunden oder Tagen.',
  },
  {
    id: 'vorgang',
    name: 'Vorgang in der Werkstatt anlegen',
    braucht: ['text'],
    hilfe:
      'Legt eine Störung in der Werkstatt an, mit dem Text als Beschreibung und der Einschränkung. Das Fahrzeug zeigt dann, wie weit es eingeschränkt ist. Pro Eintrag nur einmal.',
  },
  {
    id: 'vorgangFrist',
    name: 'Frist für die Reparatur setzen',
    braucht: ['frist'],
    brauchtWirkung: ['vorgang'],
    hilfe:
      'Das Datum „Reparieren bis“ kommt zum Vorgang. Ist es vorbei und der Vorgang noch offen, weist die App darauf hin.',
  },
  {
    id: 'besuch',
    name: 'Besuch anlegen',
    braucht: ['ort'],
    hilfe:
      'Hält den Aufenthalt fest: Besuch im Ortsverlauf, Plan gegen Ist, Ausstattung am Ort und die Kosten als Posten an Reise und Ort (mit Reisekasse). Dazu rechnet die App die Dauer von der Ankunft bis zur nächsten Abfahrt, sobald es sie gibt. Eigene Seite nach dem Antippen, dieselbe wie bei der Frage nach einer Ankunft. Die Motorstopp-Frage bei Wasserfahrzeugen kommt weiter bei den Ereignissen Ankunft, Anlegen und Anker werfen.',
  },
  {
    id: 'verbraucherEin',
    name: 'Verbraucher einschalten',
    braucht: ['verbraucher'],
    nichtMit: ['verbraucherAus'],
    hilfe:
      'Der gewählte Verbraucher läuft ab jetzt (oder ab der Zeit des Eintrags). Die App merkt sich den Start und zählt die Betriebsstunden, sobald er ausgeschaltet wird. Läuft er schon, sagt die App es.',
  },
  {
    id: 'verbraucherAus',
    name: 'Verbraucher ausschalten',
    braucht: ['verbraucher'],
    nichtMit: ['verbraucherEin'],
    hilfe:
      'Der gewählte Verbraucher ist aus. Die App rechnet die Dauer des Laufs und zählt sie zu den Betriebsstunden. Läuft er nicht, sagt die App es.',
  },
  {
    id: 'kursKurs',
    name: 'Kurs und Fahrt vorher/nachher, Ende: Kurs ruhig',
    braucht: [],
    nichtMit: ['kursStopp', 'kursTreiben', 'kursSofort', 'kursHand'],
    hilfe:
      'Die App merkt sich Kurs und Fahrt beim Antippen und erkennt das Ende selbst: erst deutliche Kursänderung, dann ruhiger Kurs. Dazu Drehwinkel und Dauer.',
  },
  {
    id: 'kursStopp',
    name: 'Kurs und Fahrt vorher/nachher, Ende: Fahrt fast null',
    braucht: [],
    nichtMit: ['kursKurs', 'kursTreiben', 'kursSofort', 'kursHand'],
    hilfe: 'Das Ende ist erreicht, wenn das Fahrzeug fast steht.',
  },
  {
    id: 'kursTreiben',
    name: 'Kurs und Fahrt vorher/nachher, Ende: Fahrt gering',
    braucht: [],
    nichtMit: ['kursKurs', 'kursStopp', 'kursSofort', 'kursHand'],
    hilfe: 'Das Ende ist erreicht, wenn das Fahrzeug nur noch treibt.',
  },
  {
    id: 'kursSofort',
    name: 'Kurs und Fahrt festhalten (sofort fertig)',
    braucht: [],
    nichtMit: ['kursKurs', 'kursStopp', 'kursTreiben', 'kursHand'],
    hilfe: 'Kurs und Fahrt im Moment des Antippens, ohne Messung danach.',
  },
  {
    id: 'kursHand',
    name: 'Kurs und Fahrt vorher/nachher, Ende: von Hand',
    braucht: [],
    nichtMit: ['kursKurs', 'kursStopp', 'kursTreiben', 'kursSofort'],
    hilfe: 'Das Manöver läuft, bis du im Cockpit „Fertig“ antippst.',
  },
  {
    id: 'segelGesetzt',
    name: 'Segelzustand: gesetzt',
    braucht: ['segel'],
    nichtMit: ['segelGeborgen', 'segelGerefft'],
    hilfe:
      'Die gewählten Segel gelten ab jetzt als gesetzt. Daraus entstehen die Stunden je Segel.',
  },
  {
    id: 'segelGeborgen',
    name: 'Segelzustand: geborgen',
    braucht: ['segel'],
    nichtMit: ['segelGesetzt', 'segelGerefft'],
    hilfe: 'Die gewählten Segel gelten als geborgen, die Stunden enden.',
  },
  {
    id: 'segelGerefft',
    name: 'Segelzustand: gerefft',
    braucht: ['segel'],
    nichtMit: ['segelGesetzt', 'segelGeborgen'],
    hilfe: 'Die gewählten Segel gelten als gerefft, die Stunden laufen weiter.',
  },
  {
    id: 'bedingungen',
    name: 'Wetter, Wind und Welle festschreiben',
    braucht: [],
    hilfe:
      'Holt vom Wetterdienst Wind, Böen, Welle und Luftdruck an der Position. Ohne Netz bleibt es leer.',
  },
  {
    id: 'mob',
    name: 'Person über Bord',
    braucht: [],
    hilfe: 'Merkt die Position und zeigt Richtung und Abstand zurück. Ersetzt keinen Notruf.',
  },
  {
    id: 'zwischenfall',
    name: 'Als Zwischenfall kennzeichnen',
    braucht: [],
    hilfe: 'Der Eintrag steht im Logbuch als Zwischenfall.',
  },
];
