/**
 * Describes a question that an event button can ask and holds the built-in ones in a module-level
 * array. That array is itself the register: frageRegistrieren appends to it, lookups hand out
 * clones of its entries, and fragenNormal sorts a chosen list by position in it. Moving an entry
 * therefore changes the order in which kinds ask and in which ablaufText names the questions; a
 * registered question comes last. Effects, templates and BESUCHSFRAGEN point to entries by plain
 * identifier strings that the compiler does not check against this list.
 */
export interface Frage {
  /**
   * Has to be unique, since a lookup takes the first match. fragenNormal drops an identifier the
   * register does not know, without a message. If 'frist' were renamed here alone, a kind listing
   * 'frist' would lose the question, and the effect vorgangFrist would keep demanding a question
   * that nobody can tick.
   */
  readonly id: string;
  /**
   * Shown to the user as the label of the option, in the summary and inside the messages about
   * missing questions, so tests that compare such texts depend on it. Registration refuses an
   * entry without one.
   */
  readonly name: string;
  /**
   * A registered question may leave this out; grundangaben then stores an empty string, so a
   * reader of the field gets a string either way.
   */
  readonly hilfe: string;
  /** "auswahl", "zahl", "janein" or "datum"; a question without one is a free input. */
  readonly typ?: string;
}

/** What a button can ask after the tap. A kind asks its questions in this order. */
export const FRAGEN: Frage[] = [
  {
    id: 'text',
    name: 'Text',
    hilfe: 'Ein Textfeld. Der Text kommt zum Eintrag.',
  },
  {
    id: 'foto',
    name: 'Foto',
    hilfe: 'Foto aufnehmen oder ein vorhandenes Bild wählen. Das Foto kommt zum Eintrag.',
  },
  {
    id: 'vorgang',
    name: 'Was?',
    typ: 'auswahl',
    hilfe:
      'Auswahl aus einer Liste: zum Beispiel tanken, Gasflasche tauschen, Frischwasser auffüllen, Grauwasser entleeren. Angeboten wird nur, was das Fahrzeug als Komponenten hat. Die Liste ist eine Vorlage und lässt sich erweitern.',
  },
  {
    id: 'tank',
    name: 'Tank',
    typ: 'auswahl',
    hilfe: 'Auswahl aus einer Liste: die Tanks des Fahrzeugs. Der gewählte Tank kommt zum Eintrag.',
  },
  {
    id: 'stoff',
    name: 'Kraftstoffart',
    typ: 'auswahl',
    hilfe:
      'Auswahl aus der Stoffliste, mit dem Stoff des gewählten Tanks vorbelegt. Wählst du etwas anderes, gibt es nur einen Hinweis, keine Sperre.',
  },
  {
    id: 'menge',
    name: 'Menge',
    typ: 'zahl',
    hilfe:
      'Eine Zahl: die Menge in Litern, bei Stoffen mit Dichte (zum Beispiel Gas) wahlweise in kg. Beim Entleeren freiwillig. Sie kommt zum Eintrag.',
  },
  {
    id: 'betrag',
    name: 'Betrag',
    hilfe: 'Ein Betrag in Euro. Er kommt zum Eintrag.',
  },
  {
    id: 'literpreis',
    name: 'Literpreis',
    typ: 'zahl',
    hilfe:
      'Eine Zahl: der Preis je Liter in Euro. Mit der Menge rechnet die App den Betrag, wenn du keinen Betrag einträgst.',
  },
  {
    id: 'voll',
    name: 'Voll getankt?',
    typ: 'janein',
    hilfe: 'Ja oder Nein. Bei Ja ist der Tank danach voll.',
  },
  {
    id: 'ziel',
    name: 'Ziel',
    hilfe:
      'Ein Ziel (Ort, Adresse oder Koordinaten), mit dem Ziel des Tages vorbelegt, wenn es eines gibt.',
  },
  {
    id: 'zielOrt',
    name: 'Ziel (Ort aus der Liste)',
    typ: 'auswahl',
    hilfe:
      'Auswahl aus der Ortsliste (nur Orte mit Position, kein freier Text). Fehlt der Ort, legst du ihn direkt im Feld neu an (Name und Position). Mit dem Ziel rechnet die App die ETA. Die Frage „Ziel“ (Text für die Navigation) bleibt davon getrennt.',
  },
  {
    id: 'einschraenkung',
    name: 'Einschränkung',
    typ: 'auswahl',
    hilfe:
      'Auswahl: Fahrzeug bleibt nutzbar, nur bedingt einsatzfähig oder nicht einsatzfähig. Ohne Angabe gilt „bleibt nutzbar“.',
  },
  {
    id: 'frist',
    name: 'Reparieren bis',
    typ: 'datum',
    hilfe: 'Ein Datum, bis wann die Störung behoben sein soll. Freiwillig.',
  },
  {
    id: 'verbraucher',
    name: 'Verbraucher',
    typ: 'auswahl',
    hilfe:
      'Auswahl aus einer Liste: die Verbraucher des Fahrzeugs (zum Beispiel Heizung, Kühlschrank, Motor). Der gewählte Verbraucher kommt zum Eintrag.',
  },
  {
    id: 'ort',
    name: 'Ort',
    typ: 'auswahl',
    hilfe:
      'Auswahl: der Ort ist schon da und wird bestätigt (die App schlägt ihn an der Position vor), oder du legst einen neuen an.',
  },
  {
    id: 'ausstattung',
    name: 'Ausstattung',
    hilfe:
      'Was es am Ort gibt (Strom, Wasser, Entsorgung …). Es gilt auch für den Ort selbst, damit du es beim nächsten Mal siehst. Freiwillig.',
  },
  {
    id: 'besuchKosten',
    name: 'Kosten (Liegeplatz, Strom, Wasser, Gebühr)',
    hilfe: 'Eine oder mehrere Zeilen mit Art und Betrag. Jede wird ein Kostenposten. Freiwillig.',
  },
  {
    id: 'segel',
    name: 'Welches Segel?',
    typ: 'auswahl',
    hilfe: 'Auswahl der Segel des Fahrzeugs, auch mehrere (Komponenten der Art „Segel“).',
  },
  {
    id: 'reffstufe',
    name: 'Reffstufe',
    typ: 'auswahl',
    hilfe: 'Aus den Merkmalen „Reffstufen“ und „Reffart“ des Segels, sonst 1. bis 3. Reff.',
  },
  {
    id: 'wind',
    name: 'Wind',
    typ: 'zahl',
    hilfe:
      'Stärke, Richtung und scheinbarer oder wahrer Wind, von Hand. Die Einheit stellst du unter Einstellungen ein.',
  },
  {
    id: 'uebung',
    name: 'Übung oder Ernstfall',
    typ: 'auswahl',
    hilfe: 'Auswahl: Übung oder Ernstfall.',
  },
  {
    id: 'antrieb',
    name: 'Antrieb Segel oder Motor',
    typ: 'auswahl',
    hilfe: 'Zum Beispiel beim Anlegen, Ablegen und an der Boje.',
  },
  {
    id: 'logge',
    name: 'Logge und Sicht',
    hilfe: 'Stand der Logge und Sicht, von Hand.',
  },
  {
    id: 'checkliste',
    name: 'Checkliste',
    typ: 'auswahl',
    hilfe:
      'Punkte zum Abhaken. Die Punkte trägst du bei der Art unter „Checkliste“ ein. Abhaken ist freiwillig.',
  },
];
