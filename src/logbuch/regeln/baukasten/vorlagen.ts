/** Only presets the ticks in the form of a kind; nothing binds the kind to it afterwards. */
export interface Vorlage {
  readonly id: string;
  readonly name: string;
  readonly fragen: string[];
  readonly wirkungen: string[];
}

/**
 * Keep both lists of an entry in register order and free of conflicts: the form brings a choice
 * into that order, and a test compares each template with its checked form. The read-only type
 * covers the outer array alone, so the inner lists could still be changed through this constant.
 */
export const VORLAGEN: readonly Vorlage[] = [
  {
    id: 'heizungAn',
    name: 'Verbraucher einschalten (zum Beispiel Heizung an)',
    fragen: ['verbraucher'],
    wirkungen: ['verbraucherEin'],
  },
  {
    id: 'heizungAus',
    name: 'Verbraucher ausschalten (zum Beispiel Heizung aus)',
    fragen: ['verbraucher'],
    wirkungen: ['verbraucherAus'],
  },
  {
    id: 'aufenthalt',
    name: 'Aufenthalt (zum Beispiel Ankunft, Anlegen, Anker werfen)',
    fragen: ['ort', 'ausstattung', 'besuchKosten'],
    wirkungen: ['besuch'],
  },
  {
    id: 'stoerung',
    name: 'Störung',
    fragen: ['text', 'foto', 'einschraenkung', 'frist'],
    wirkungen: ['vorgang', 'vorgangFrist'],
  },
  {
    id: 'ablegen',
    name: 'Ablegen (Text und Foto freiwillig, Ziel aus der Ortsliste)',
    fragen: ['text', 'foto', 'zielOrt'],
    wirkungen: [],
  },
  {
    id: 'tanken',
    name: 'Tanken',
    fragen: ['tank', 'stoff', 'menge', 'betrag', 'literpreis', 'voll'],
    wirkungen: ['kostenTreibstoff', 'fuellstand', 'verbrauch', 'reichweite'],
  },
  {
    id: 'versorgung',
    name: 'Ver- und Entsorgung (tanken, Gasflasche, Wasser auffüllen, entleeren)',
    fragen: ['vorgang', 'tank', 'stoff', 'menge', 'betrag', 'literpreis', 'voll'],
    wirkungen: ['kostenTreibstoff', 'fuellstand', 'verbrauch', 'reichweite'],
  },
];

/**
 * Clones entry by entry, so a caller may add or remove ticks in the lists without changing the
 * template for the next one.
 */
export function vorlagen(): Vorlage[] {
  return VORLAGEN.map((eintrag) => structuredClone(eintrag));
}

/**
 * Compares strictly, without the conversion to a string that the registers do. An unknown
 * identifier gives null.
 */
export function vorlage(id: unknown): Vorlage | null {
  return vorlagen().find((eintrag) => eintrag.id === id) ?? null;
}
