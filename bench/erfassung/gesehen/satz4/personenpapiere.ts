/*
 * Supplies personal papers as drawn pages, paired with the values that can be read from them. Some
 * entries come from template functions in vordrucke that take a record of fields; others are laid
 * out here by hand, as joined HTML snippets with coordinates or as a block of markup given to
 * bogen. In the hand-made ones the printed text and werte are separate literals, so a changed date
 * or number has to be changed in both. Printed dates keep the paper's own notation, while werte
 * uses year-month-day. Everything is built once, when the module loads, and the array at the end
 * fixes the order.
 */
import { an, type Papier } from '../../papier.ts';
import { ausweis, reisepass } from '../../vordrucke/ausweis.ts';
import {
  bogen,
  dienstsiegel,
  felder,
  handschrift,
  KARTE,
  kasten,
  lichtbild,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { bootsfuehrerschein } from '../../vordrucke/bootsfuehrerschein.ts';
import { landeskarte } from '../../vordrucke/landeskarte.ts';
import { kartenzone, zone } from '../../vordrucke/zone.ts';

/**
 * Carries no trailing semicolon, because it is used both alone as a complete style and as the
 * start of a longer one, as in `${ROT};font-weight:bold`. It also goes to felder as vordruck, so
 * changing it recolours the headings and the field captions of AUSWEIS_AUT together.
 */
const ROT = 'color:#a3202c';

/**
 * Both sides are needed to find everything in werte: birthplace, issue date and authority are
 * printed on the second side, the expiry date in clear text on the first. Name, birth date,
 * expiry, number and sex are also passed to kartenzone, so a change to one of them touches three
 * places. The birth date, for example, stands as 25 02 1975 on the front and as 1975-02-25 in the
 * zone and in werte. In inhalt the background comes first and the blue box before its white AT,
 * since later positioned markup paints over earlier.
 */
const AUSWEIS_AUT: Papier = {
  name: 'Austrian identity card, both sides',
  artId: 'DE_PAUSWG_PERSONALAUSWEIS',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(40, 'rgb(200 80 80/.13)', '#f4e8e4,#eef0ea'),
        an(14, 2.5, 6.5, 'REPUBLIK ÖSTERREICH', `${ROT};font-weight:bold`),
        an(14, 5.2, 4.2, 'REPUBLIC OF AUSTRIA', ROT),
        an(50, 2.5, 6.5, 'PERSONALAUSWEIS', `${ROT};font-weight:bold`),
        an(50, 5.2, 4.2, 'IDENTITY CARD', ROT),
        kasten(3, 2.5, 9, 6, 'background:#2b4c9b'),
        an(4.6, 3.8, 7, 'AT', 'color:#fff'),
        lichtbild(4, 13, 24, 31),
        felder(
          [
            [32, 11, 'Familienname / Surname', 'Oberhauser'],
            [32, 17, 'Vorname(n) / Given name(s)', 'Johannes Leopold'],
            [32, 23, 'Geschlecht / Sex', 'M'],
            [52, 23, 'Staatsangehörigkeit / Nationality', 'AUT'],
            [32, 29, 'Geburtsdatum / Date of birth', '25 02 1975'],
            [32, 35, 'Gültig bis / Date of expiry', '11 09 2033'],
            [58, 35, 'Dokumentennr. / Document No.', 'PA2039188'],
            [32, 42, 'Unterschrift / Signature', ''],
          ],
          { klein: 4, gross: 7.5, abstand: 1.9, vordruck: ROT },
        ),
        an(50, 43, 13, 'J. Oberhauser', "font-family:'Z003'"),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(40, 'rgb(200 80 80/.13)', '#f4e8e4,#eef0ea'),
        felder(
          [
            [5, 4, 'Geburtsort / Place of birth', 'Zell am See'],
            [5, 11, 'Körpergröße / Height', '183 cm'],
            [5, 18, 'Ausstellungsdatum / Date of issue', '12 09 2023'],
            [45, 4, 'Ausstellende Behörde / Authority', 'Magistrat Salzburg'],
          ],
          { klein: 4, gross: 7.5, abstand: 1.9, vordruck: ROT },
        ),
        zone(
          5,
          36,
          kartenzone({
            staat: 'AUT',
            nachname: 'Oberhauser',
            vornamen: 'Johannes Leopold',
            geburtsdatum: '1975-02-25',
            gueltigBis: '2033-09-11',
            nummer: 'PA2039188',
            geschlecht: 'M',
          }),
        ),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Oberhauser',
    vorname: 'Johannes Leopold',
    geburtsdatum: '1975-02-25',
    geburtsort: 'Zell am See',
    nummer: 'PA2039188',
    gueltigBis: '2033-09-11',
    ausgestelltAm: '2023-09-12',
    aussteller: 'Magistrat Salzburg',
  },
};

/**
 * Sets the entries filled into ROSA apart from its preprinted text. The class table there has
 * seven rows 12.5 apart, and a second pass adds date and stamp by row index: 1, 4, 5 and 6 are 1a,
 * 3, 4 and 5, the classes listed in werte. Index 1 puts its date at 12 + 12.5 = 24.5 and gives
 * stempel 1 * 4 - 14 = -10; index 6 gives 87 and 10. Inserting a class shifts these indices. Index
 * 1 alone has the 1993 date, which matches field 6 and ausgestelltAm; the other rows show the
 * earlier 1991 one.
 */
const SCHREIBMASCHINE = "font-family:'Nimbus Mono PS';font-weight:bold";

/** The pink one, opened: classes with stamps on the left, photo and person on the right. */
const ROSA: Papier = {
  name: 'pink driving licence, opened',
  artId: 'DE_FEV_FUEHRERSCHEIN_EU',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 148,
      hoehe: 106,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(90deg,#efc3c6 0 49.6%,#c98f95 50%,#edbfc1 50.4%)"></div>',
        an(5, 4, 7, 'Klasse        Fahrerlaubnis erteilt am        Dienstsiegel'),
        ...['1', '1a', '1b', '2', '3', '4', '5'].flatMap((klasse, i) => [
          kasten(4, 8 + i * 12.5, 66, 12.5, 'border:.12mm solid #a55'),
          an(7, 11 + i * 12.5, 12, klasse, 'font-weight:bold'),
        ]),
        ...[1, 4, 5, 6].flatMap((i) => [
          an(22, 12 + i * 12.5, 10, i === 1 ? '22.06.1993' : '03.09.1991', SCHREIBMASCHINE),
          stempel(51, 10 + i * 12.5, i * 4 - 14, 'Landkreis\nLüneburg', 'font-size:6pt'),
        ]),
        lichtbild(79, 6, 32, 41),
        stempel(96, 36, -18, 'Landkreis\nLüneburg\n14'),
        an(114, 6, 7, '8. Unterschrift\ndes Inhabers'),
        an(113, 22, 14, handschrift('S. Witte')),
        ...(
          [
            ['1.', 'Witte'],
            ['2.', 'Susanne'],
            ['3.', '07.08.1973  Uelzen'],
            ['4.', 'Bienenbüttel, Am Osterberg 5'],
            ['5.', 'Landkreis Lüneburg'],
            ['6.', 'Lüneburg, 22.06.1993'],
            ['7.', 'N 2218/93'],
          ] as const
        ).flatMap(([nummer, wert], i) => [
          an(78, 51 + i * 7, 7, nummer),
          an(84, 50.4 + i * 7, 10, wert, SCHREIBMASCHINE),
        ]),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Witte',
    vorname: 'Susanne',
    geburtsdatum: '1973-08-07',
    geburtsort: 'Uelzen',
    ausgestelltAm: '1993-06-22',
    nummer: 'N 2218/93',
    aussteller: 'Landkreis Lüneburg',
    klassen: ['1a, 3, 4, 5', '1a/3/4/5', '1a 3 4 5'],
  },
};

/**
 * Where the paper allows more than one reading, werte holds a list: the number with and without
 * its SKS prefix, and two short wordings for the printed phrase about engine and sail. The date of
 * the ordinance in the last line is a second date on the page and is not part of werte;
 * ausgestelltAm comes from the line with the place. The rule for .m stretches a paragraph from
 * edge to edge and centres it, so paragraphs without that class set their own left. Continuation
 * lines start at column 0 to keep source indentation out of the text.
 */
const SKS: Papier = {
  name: 'certificate for coastal skippers',
  artId: null,
  schrift: 'P052',
  seiten: [
    bogen(
      { breite: 105, hoehe: 74 },
      '.s{font-size:7.5pt;background:#dfe9f3} .s .m{left:0;right:0;text-align:center}',
      `<p class="ab m" style="top:4mm;font-size:6.5pt">Bundesrepublik Deutschland</p>
      <p class="ab m" style="top:8mm;font-size:13pt">Sportküstenschifferschein</p>
      <p class="ab m" style="top:15mm">für Yachten mit Antriebsmaschine und unter Segel in Küstengewässern</p>
      ${lichtbild(6, 23, 26, 34)}
      <p class="ab" style="left:38mm;top:23mm;font-size:9.5pt;line-height:1.6">Susanne Witte
geboren am 7. August 1973
in Uelzen</p>
      <p class="ab" style="left:38mm;top:40mm">hat die Befähigung zum Führen von Yachten nachgewiesen.</p>
      <p class="ab" style="left:38mm;top:46mm">Schein-Nr.  SKS 33806
Hamburg, den 14. Oktober 2011</p>
      <p class="ab" style="left:38mm;top:55mm;font-size:6.5pt">Zentrale Verwaltungsstelle für Sportseeschifferscheine</p>
      ${dienstsiegel(82, 50, 18, 'ZVSt')}
      <p class="ab" style="left:6mm;top:66mm;font-size:6pt">Anerkannt nach der Sportseeschifferscheinverordnung vom 17.12.1992</p>`,
    ),
  ],
  werte: {
    nachname: 'Witte',
    vorname: 'Susanne',
    geburtsdatum: '1973-08-07',
    geburtsort: 'Uelzen',
    nummer: ['SKS 33806', '33806'],
    ausgestelltAm: '2011-10-14',
    aussteller: 'Zentrale Verwaltungsstelle für Sportseeschifferscheine',
    klassen: ['Motor und Segel', 'Antriebsmaschine und Segel'],
  },
};

/**
 * Rows carry bare numbers whose meaning is printed in the legend at the bottom, so renumbering a
 * row means editing that legend too. Row i puts its number at 15.4 + i * 3.9 and its larger value
 * 0.6 higher; the last one, i = 6, lands at 38.8 and 38.2, above the legend at 44.5. flatMap is
 * needed because a nested pair would be turned into text with a comma between its parts by join.
 * Row 3 holds birth date and place together, which werte splits. Row 4b states no end date, so
 * werte has no gueltigBis.
 */
const SRC: Papier = {
  name: 'short range certificate as a plastic card',
  artId: 'DE_SRC',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(110, 'rgb(60 130 170/.2)', '#d3e6ee,#f2efe0'),
        an(4, 3, 6, 'Bundesrepublik Deutschland / Federal Republic of Germany'),
        an(4, 6.5, 7.5, 'Beschränkt Gültiges Funkbetriebszeugnis', 'font-weight:bold'),
        an(4, 10, 6, 'Short Range Certificate  SRC'),
        lichtbild(63, 7, 19, 25),
        ...(
          [
            ['1', 'Rohloff'],
            ['2', 'Tina'],
            ['3', '16.03.1984 Teterow'],
            ['4a', '25.04.2016'],
            ['4b', 'unbefristet'],
            ['5', 'SRC-0117 306'],
            ['6', 'Prüfungsausschuss Rostock'],
          ] as const
        ).flatMap(([nummer, wert], i) => [
          an(4, 15.4 + i * 3.9, 5, nummer),
          an(10, 14.8 + i * 3.9, 8, wert),
        ]),
        an(62, 37, 14, 'T. Rohloff', "font-family:'Z003'"),
        an(
          4,
          44.5,
          3.8,
          '1 Name/Surname  2 Vorname/First name  3 Geburtsdatum, -ort/Date, place of birth\n4a Ausstellung/Issued  4b Gültig bis/Valid until  5 Nummer/No.  6 Aussteller/Issued by\nErteilt gemäß Artikel 47 der VO Funk. Issued under Article 47 of the Radio Regulations.',
        ),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Rohloff',
    vorname: 'Tina',
    geburtsdatum: '1984-03-16',
    geburtsort: 'Teterow',
    nummer: 'SRC-0117 306',
    ausgestelltAm: '2016-04-25',
    aussteller: 'Prüfungsausschuss Rostock',
  },
};

/**
 * Two dates in 2007 compete here: the exam on 13.10. inside the sentence and the issue on 19.10.
 * beside the place. ausgestelltAm takes the second. The birth name after geb. is likewise printed
 * but left out of nachname. The style rule gives .ab paragraphs a common left of 12mm, which is
 * why they set just their top.
 */
const UBI: Papier = {
  name: 'inland radio certificate, in running text',
  artId: 'DE_UBI',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      { breite: 148, hoehe: 105 },
      '.s{font-size:10.5pt;background:linear-gradient(#f1f4e4,#e7eed8)} .s .ab{left:12mm}',
      `<p class="ab" style="top:8mm;font-size:15pt"><b>UKW-Sprechfunkzeugnis</b></p>
      <p class="ab" style="top:16mm">für den Binnenschifffahrtsfunk (UBI)        Nr. 44-2007-1026</p>
      <p class="ab" style="top:28mm;line-height:1.7">Frau ${typ('Leonie Achterberg, geb. Stadler,')}
geboren am ${typ('29.09.1981')} in ${typ('Wasserburg am Inn')}
hat am ${typ('13.10.2007')} die Prüfung nach der Binnenschifffahrts-
Sprechfunkverordnung bestanden und darf eine Schiffsfunkstelle bedienen.</p>
      <p class="ab" style="top:66mm">Regensburg, den ${typ('19.10.2007')}</p>
      <p class="ab" style="top:73mm;font-size:9pt">Wasser- und Schifffahrtsdirektion Süd
Im Auftrag</p>
      <p class="ab" style="top:84mm;font-size:17pt">${handschrift('Zirngibl')}</p>
      ${dienstsiegel(100, 66, 26, 'WSD Süd')}`,
    ),
  ],
  werte: {
    nachname: 'Achterberg',
    vorname: 'Leonie',
    geburtsdatum: '1981-09-29',
    geburtsort: 'Wasserburg am Inn',
    nummer: '44-2007-1026',
    ausgestelltAm: '2007-10-19',
    aussteller: 'Wasser- und Schifffahrtsdirektion Süd',
  },
};

/**
 * Has to stay a function declaration: UBI calls it while the module loads, above this point, and
 * hoisting makes that work. As a const arrow function here it would throw a ReferenceError on
 * import.
 */
function typ(text: string): string {
  // The font name needs single quotes because the style attribute is in double ones. The text is
  // inserted as it stands, so a < or & in it would be read as markup. The style repeats
  // SCHREIBMASCHINE, so a change of typeface belongs in both.
  return `<span style="font-family:'Nimbus Mono PS';font-weight:bold">${text}</span>`;
}

/**
 * The hand-made constants must be initialised before this array, as it reads them on load. It has
 * no type annotation of its own; the entries are checked against Papier where SATZ4 spreads them.
 * In the landeskarte entry the class rows with dates, AM, A, B and BE, are the ones summed up in
 * field 9, and werte repeats them in three notations. Its printed two-digit years are written out
 * there, so 14/07/76 becomes 1976-07-14, and the birthplace is accepted with or without the
 * province.
 */
export const personenpapiere = [
  ausweis({
    name: 'front of an older identity card with a doctor',
    schrift: 'DejaVu Sans',
    muster: 2010,
    nur: 'vorn',
    titel: 'Dr.',
    nachname: 'Backhaus',
    vornamen: 'Thilo Henning',
    geburtsdatum: '1967-06-01',
    geburtsort: 'Brake (Unterweser)',
    ausgestelltAm: '2019-02-18',
    gueltigBis: '2029-02-17',
    nummer: 'LFZ07K3V6',
    geschlecht: 'M',
    behoerde: 'Stadt Elsfleth',
  }),
  AUSWEIS_AUT,
  reisepass({
    name: 'passport of a woman with three given names',
    schrift: 'DejaVu Sans Condensed',
    nachname: 'Gänsslen',
    geburtsname: 'Weißenrieder',
    vornamen: 'Maria Theresia Josefine',
    geburtsdatum: '1990-11-07',
    geburtsort: 'Bad Saulgau',
    ausgestelltAm: '2024-08-29',
    gueltigBis: '2034-08-28',
    nummer: 'C9HJ30VTP',
    geschlecht: 'F',
    behoerde: 'Stadt Albstadt',
  }),
  landeskarte({
    name: 'Italian driving licence, both sides',
    schrift: 'Nimbus Sans',
    land: 'I',
    felder: [
      ['1', 'PICHLER'],
      ['2', 'ANDREAS'],
      ['3', '14/07/76  BRESSANONE (BZ)'],
      ['4a', '09/07/2021'],
      ['4c', 'MIT-UCO'],
      ['4b', '14/07/2031'],
      ['5', 'U12F40388Y'],
      ['9', 'AM A B BE'],
    ],
    klassen: [
      ['AM', '20/09/94', '14/07/31'],
      ['A1'],
      ['A2'],
      ['A', '03/05/95', '14/07/31'],
      ['B1'],
      ['B', '20/09/94', '14/07/31'],
      ['C1'],
      ['C'],
      ['BE', '11/03/04', '14/07/31'],
      ['12.', '', '', '01.06'],
    ],
    legende:
      '1. Cognome\n2. Nome\n3. Data e luogo di\n   nascita\n4a. Data di rilascio\n4b. Data di scadenza\n4c. Rilasciata da\n5. Numero della\n   patente',
    werte: {
      nachname: 'Pichler',
      vorname: 'Andreas',
      geburtsdatum: '1976-07-14',
      geburtsort: ['Bressanone (BZ)', 'Bressanone'],
      ausgestelltAm: '2021-07-09',
      gueltigBis: '2031-07-14',
      aussteller: 'MIT-UCO',
      nummer: 'U12F40388Y',
      klassen: ['AM A B BE', 'AM, A, B, BE', 'AM/A/B/BE'],
    },
  }),
  ROSA,
  bootsfuehrerschein({
    name: 'boat licence for sea and inland waterways',
    schrift: 'DejaVu Sans',
    nachname: 'Schürkamp',
    vornamen: 'Heinrich',
    geburtsdatum: '1959-01-22',
    geburtsort: 'Ochtrup',
    ausgestelltAm: '2022-07-05',
    nummer: 'DMV-1220583-9',
    binnen: 'Motor',
    see: 'Motor',
    aussteller: 'DMYV Duisburg',
  }),
  SKS,
  SRC,
  UBI,
];
