/** Only laws have an address that lasts; the other sources are named by their title alone. */
export type Quelle = { titel: string; url: string | null };

/**
 * The paths below bring their own leading slash, so none may stand at the end here.
 */
const GESETZE = 'https://www.gesetze-im-internet.de';

/**
 * The suggestions refer to these entries by key, and SRC and LRC share one. With "satisfies" the
 * compiler checks the shape of each entry yet still knows the exact keys, so a mistyped key in a
 * suggestion fails to compile; a plain Record type would let it pass. werteAusVorschlag copies
 * title and address into the values of a kind, so a correction here does not by itself alter
 * values that were stored before.
 */
export const QUELLEN = {
  fev: {
    titel: 'Fahrerlaubnis-Verordnung (FeV), Anlage 8',
    url: `${GESETZE}/fev_2010/anlage_8.html`,
  },
  fzv6: {
    titel: 'Fahrzeug-Zulassungsverordnung (FZV 2023), Anlage 6',
    url: `${GESETZE}/fzv_2023/anlage_6.html`,
  },
  fzv8: {
    titel: 'Fahrzeug-Zulassungsverordnung (FZV 2023), Anlage 8',
    url: `${GESETZE}/fzv_2023/anlage_8.html`,
  },
  pauswg: {
    titel: 'Personalausweisgesetz (PAuswG), § 6 Gültigkeitsdauer',
    url: `${GESETZE}/pauswg/__6.html`,
  },
  pass: {
    titel: 'Reisepass, Gültigkeitsdauer (Passgesetz), Informationen der Stadt Heidelberg',
    url: null,
  },
  heimtier: {
    titel: 'Verordnung (EU) Nr. 576/2013, Artikel 21 (Inhalt des Heimtierausweises)',
    url: 'https://eur-lex.europa.eu/eli/reg/2013/576/oj',
  },
  tollwut: {
    titel: 'Tollwutimpfung im Heimtierausweis, Fragen und Antworten der Länder (LAV)',
    url: null,
  },
  spfv: { titel: 'Sportbootführerscheinverordnung (SpFV)', url: `${GESETZE}/spfv/` },
  src: { titel: 'Funkzeugnisse SRC und LRC, Leistungsverzeichnis des Bundes', url: null },
  ubi: { titel: 'UKW-Sprechfunkzeugnis UBI, Leistungsverzeichnis des Bundes', url: null },
  ibs: { titel: 'Kennzeichnung von Sportbooten, Polizei NRW (2023)', url: null },
  hu: {
    titel: 'Zulassungsbescheinigung, Wissenschaftliche Dienste des Bundestages (WD 7 166/19)',
    url: null,
  },
} satisfies Record<string, Quelle>;
