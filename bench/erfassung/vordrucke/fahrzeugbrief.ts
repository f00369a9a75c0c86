// The registration certificate II as the office prints it: the keeper above, the vehicle below.
import { an, deutsch, type Papier } from '../papier.ts';
import { A4, type Feld, felder, kasten, schutzgrund, stempel } from './bausteine.ts';

/**
 * Here werte is passed through untouched, not derived from technik or halter, so the caller has to
 * keep it in step with what is printed.
 */
export type Fahrzeugbrief = Pick<Papier, 'name' | 'schrift' | 'werte'> & {
  readonly nummer: string;
  /**
   * Told apart by position alone: all four are strings, so a swapped street and town would still
   * compile.
   */
  readonly halter: readonly [name: string, vorname: string, strasse: string, ort: string];
  readonly am: string;
  readonly behoerde: string;
  /** By printed code. */
  readonly technik: Readonly<Record<string, string>>;
  /**
   * Handed on to felder, which places the keeper's and the vehicle's values alike; when it is
   * absent the key is left out altogether.
   */
  readonly versatz?: readonly [rechts: number, unten: number];
};

/**
 * For what belongs to the blank form: headings, notes and, through vordruck, the captions of the
 * fields.
 */
const GEDRUCKT = "font-family:'Nimbus Sans';color:#6b5420";
/** Code, caption, and the place of its upper left corner. */
const FELDER: readonly (readonly [code: string, titel: string, x: number, y: number])[] = [
  ['B', 'Datum der Erstzulassung des Fahrzeugs', 14, 150],
  ['2.1', 'Code zu (2)', 82, 150],
  ['2.2', 'Code zu D.2 mit Prüfziffer', 108, 150],
  ['J', 'Fahrzeugklasse', 150, 150],
  ['4', 'Art des Aufbaus', 174, 150],
  ['D.1', 'Marke', 14, 161],
  ['D.2', 'Typ / Variante / Version', 14, 172],
  ['D.3', 'Handelsbezeichnung(en)', 108, 161],
  ['2', 'Hersteller-Kurzbezeichnung', 108, 172],
  ['E', 'Fahrzeug-Identifizierungsnummer', 14, 183],
  ['3', 'Prüfziffer', 96, 183],
  ['5', 'Bezeichnung der Fahrzeugklasse und des Aufbaus', 108, 183],
  ['R', 'Farbe des Fahrzeugs', 14, 194],
  ['P.1', 'Hubraum in cm³', 60, 194],
  ['P.2', 'Nennleistung in kW', 92, 194],
  ['P.3', 'Kraftstoffart oder Energiequelle', 130, 194],
  ['K', 'Nummer der EG-Typgenehmigung oder ABE', 14, 205],
  ['6', 'Datum zu K', 108, 205],
  ['1', 'Anzahl der Vorhalter', 150, 205],
];

export function fahrzeugbrief(b: Fahrzeugbrief): Papier {
  const [name, vorname, strasse, ort] = b.halter;
  // The number plate is looked up in technik under „A“ although it stands in the keeper's box.
  // Missing, it prints as blank, unlike the cells below, which show a dash.
  const halter: readonly Feld[] = [
    [14, 52, 'A   Amtliches Kennzeichen', b.technik['A'] ?? ''],
    [14, 64, 'C.3.1 / C.6.1   Name oder Firmenname', name],
    [14, 76, 'C.3.2 / C.6.2   Vorname(n)', vorname],
    [14, 88, 'C.3.3 / C.6.3   Anschrift', `${strasse}\n${ort}`],
    [14, 106, 'I   Datum', deutsch(b.am)],
    [56, 106, 'Zulassungsbehörde', b.behoerde],
  ];
  // Goes through FELDER and not through technik, so the form keeps its full set of cells, and a
  // code that has no place in FELDER is not printed here.
  const technik = FELDER.map(([code, titel, x, y]): Feld => {
    // Codes that begin with a digit are shown in brackets: „2.1“ becomes „(2.1)“, „D.1“ stays. The
    // lookup below still uses the bare code.
    const gezeigt = /^\d/.test(code) ? `(${code})` : code;
    // The dash replaces a missing entry; an empty string is kept and leaves the cell blank.
    return [x, y, `${gezeigt}   ${titel}`, b.technik[code] ?? '–'];
  });
  // Painted in this order, the ground first. The second box repeats two captions without values,
  // as room for a further keeper.
  const inhalt = [
    schutzgrund(35, 'rgb(180 150 70/.18)', '#f6efda,#f1e6c8 50%,#f7f1e0'),
    an(
      14,
      12,
      8,
      'Europäische Gemeinschaft          D          Bundesrepublik Deutschland',
      GEDRUCKT,
    ),
    an(14, 19, 17, 'Zulassungsbescheinigung Teil II', `${GEDRUCKT};font-weight:bold`),
    an(14, 27, 10, '(Fahrzeugbrief)', GEDRUCKT),
    an(146, 13, 6, 'Nummer der Zulassungsbescheinigung Teil II', GEDRUCKT),
    an(150, 17, 15, b.nummer, 'color:#a33;font-weight:bold'),
    an(
      14,
      36,
      6.5,
      'Diese Bescheinigung ist kein Nachweis des Eigentums. Sie ist bei jeder Änderung der Halterdaten vorzulegen\nund nicht im Fahrzeug aufzubewahren.',
      GEDRUCKT,
    ),
    kasten(12, 49, 100, 72),
    kasten(114, 49, 84, 72),
    an(116, 51, 5.5, 'C.3.1 / C.6.1   Name oder Firmenname', GEDRUCKT),
    an(116, 63, 5.5, 'C.3.2 / C.6.2   Vorname(n)', GEDRUCKT),
    kasten(12, 148, 186, 68),
    felder([...halter, ...technik], {
      klein: 5.5,
      gross: 10,
      vordruck: GEDRUCKT,
      ...(b.versatz && { versatz: b.versatz }),
    }),
    stempel(72, 112, -8, `(${b.behoerde})`),
    an(14, 224, 6, '(22)   Bemerkungen und Ausnahmen', GEDRUCKT),
  ];
  return {
    name: b.name,
    artId: 'DE_FZV_ZB_II',
    schrift: b.schrift,
    seiten: [{ ...A4, inhalt: inhalt.join('') }],
    werte: b.werte,
  };
}
