/*
 * Builds sample papers that belong to people: identity card, passport, driving licences and
 * certificates for boating, radio and distress signals. Three of them are made by template
 * functions from plain details inside the exported list, the others are Papier objects with their
 * page markup written out. In those objects werte repeats the printed facts in normalised form,
 * with ISO dates and, where a fact can be read in several ways, an array of readings. Page and
 * werte are separate literals, so an edit has to touch both. Handwriting in ink shares one style
 * constant, which must exist before the objects that use it are evaluated.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { ausweis } from '../../vordrucke/ausweis.ts';
import {
  bogen,
  dienstsiegel,
  felder,
  kasten,
  lichtbild,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { karte } from '../../vordrucke/fuehrerschein.ts';
import { landeskarte } from '../../vordrucke/landeskarte.ts';
import { passzone, zone } from '../../vordrucke/zone.ts';

/**
 * The holder's details stand here three times: as printed fields, as input for passzone and in
 * werte. A change to one has to reach the others, or the page contradicts itself. The forms differ
 * on purpose: 19.10.1987 in the field is 1987-10-19 for the zone and in werte, and the number is
 * printed as U 4170 883 but goes into the zone as U4170883, so werte lists both. The photo spans x
 * from 6 to 40, which is why the fields beside it start at 45. The zone at y 73 lies below the
 * last field row at 59.
 */
const REISEPASS_AUT: Papier = {
  name: 'Austrian passport',
  artId: 'DE_PASSG_REISEPASS',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 125,
      hoehe: 88,
      inhalt: [
        schutzgrund(50, 'rgb(190 80 80/.14)', '#f3e3da,#efe9d8 50%,#e7e0e8'),
        lichtbild(6, 17, 34, 44),
        an(6, 4, 8, 'REPUBLIK ÖSTERREICH', 'font-weight:bold;color:#8a1c1c'),
        an(6, 8, 5, "REPUBLIC OF AUSTRIA / RÉPUBLIQUE D'AUTRICHE", 'color:#8a1c1c'),
        an(6, 11.5, 7, 'REISEPASS  PASSPORT  PASSEPORT', 'color:#8a1c1c'),
        felder(
          [
            [58, 10, 'Typ/Type', 'P'],
            [72, 10, 'Code', 'AUT'],
            [90, 10, 'Passnummer/Passport No.', 'U 4170 883'],
            [45, 17, '1 Familienname/Surname/Nom', 'FEURSTEIN'],
            [45, 24, '2 Vorname(n)/Given names/Prénoms', 'KATHARINA MARIA'],
            [45, 31, '3 Staatsangehörigkeit/Nationality', 'ÖSTERREICH'],
            [45, 38, '4 Geburtsdatum/Date of birth', '19.10.1987'],
            [88, 38, '5 Geschlecht/Sex', 'F'],
            [45, 45, '6 Geburtsort/Place of birth', 'DORNBIRN'],
            [45, 52, '7 Ausstellungsdatum/Date of issue', '06.03.2023'],
            [88, 52, '8 Gültig bis/Date of expiry', '05.03.2033'],
            [45, 59, '9 Ausstellende Behörde/Authority', 'BH BREGENZ'],
          ],
          { klein: 4.4, gross: 8, abstand: 2.1, vordruck: 'color:#8a1c1c' },
        ),
        zone(
          6,
          73,
          passzone({
            staat: 'AUT',
            nachname: 'Feurstein',
            vornamen: 'Katharina Maria',
            geburtsdatum: '1987-10-19',
            gueltigBis: '2033-03-05',
            nummer: 'U4170883',
            geschlecht: 'F',
          }),
        ),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Feurstein',
    vorname: 'Katharina Maria',
    geburtsdatum: '1987-10-19',
    geburtsort: 'Dornbirn',
    nummer: ['U4170883', 'U 4170 883'],
    ausgestelltAm: '2023-03-06',
    gueltigBis: '2033-03-05',
    aussteller: 'BH Bregenz',
  },
};

/**
 * A fragment of CSS for writing in ink, passed to an as its style and also placed in a style
 * attribute in FACHKUNDE. It contains single quotes round the font name, so such an attribute has
 * to use double quotes. It ends without a semicolon, so whatever is appended must begin with one.
 * Size is not part of it. In the GDR licence ink is set at 14 beside captions at 8 and starts 2.4
 * higher, 21.6 against 24 in the first row, so that both seem to share a line. As a const it must
 * stay above the objects that read it while the module loads.
 */
const TINTE = "font-family:'Z003';color:#26305e";

/** The small grey booklet, filled in with ink by the people's police. */
const FUEHRERSCHEIN_DDR: Papier = {
  name: 'driving licence of the GDR',
  artId: 'DE_FEV_FUEHRERSCHEIN_EU',
  schrift: 'Nimbus Roman',
  seiten: [
    {
      breite: 150,
      hoehe: 104,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(90deg,#cfd0c4 0 49.7%,#8f9186 50%,#cbccbf 50.3%)"></div>',
        an(7, 5, 8, 'DEUTSCHE DEMOKRATISCHE REPUBLIK'),
        an(7, 10, 15, 'Führerschein', 'font-weight:bold'),
        an(46, 12, 8, 'Nr.') + an(51, 10.6, 11, 'L 417088', 'color:#a33;letter-spacing:.3mm'),
        ...(
          [
            ['Name', 'Kretzschmar'],
            ['Vorname', 'Wolfgang'],
            ['geb. am', '23. 7. 1962'],
            ['in', 'Döbeln'],
            ['wohnhaft', 'Leisnig, Markt 9'],
          ] as const
        ).flatMap(([titel, wert], i) => [
          an(7, 24 + i * 9, 8, titel),
          an(22, 21.6 + i * 9, 14, wert, TINTE),
          kasten(21, 27.4 + i * 9, 48, 0, 'border-top:.15mm dotted #333'),
        ]),
        an(7, 72, 8, 'Döbeln, den') + an(26, 69.6, 14, '11. 9. 1980', TINTE),
        an(7, 92, 7, 'Volkspolizei-Kreisamt Döbeln'),
        dienstsiegel(44, 74, 21, 'VPKA\nDöbeln'),
        an(82, 5, 9, 'Erlaubnis zum Führen von Kraftfahrzeugen'),
        an(82, 12, 7, 'Klasse') + an(100, 12, 7, 'erteilt am') + an(124, 12, 7, 'Stempel'),
        ...['A', 'B', 'C', 'D', 'E', 'M', 'T'].flatMap((klasse, i) => [
          kasten(81, 16 + i * 11, 64, 11),
          an(84, 18 + i * 11, 13, klasse, 'font-weight:bold'),
        ]),
        an(99, 18, 13, '11. 9. 80', TINTE) + stempel(122, 18, -6, 'VPKA\nDöbeln'),
        an(99, 29, 13, '11. 9. 80', TINTE) + stempel(123, 29, 3, 'VPKA\nDöbeln'),
        an(99, 40, 13, '4. 2. 84', TINTE) + stempel(121, 40, -2, 'VPKA\nDöbeln'),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Kretzschmar',
    vorname: 'Wolfgang',
    geburtsdatum: '1962-07-23',
    geburtsort: 'Döbeln',
    ausgestelltAm: '1980-09-11',
    nummer: 'L 417088',
    aussteller: ['Volkspolizei-Kreisamt Döbeln', 'VPKA Döbeln'],
    klassen: ['A, B, C', 'A/B/C', 'A B C'],
  },
};

/**
 * The empty caption in the table marks a second line of Kategorie, so the licence covers A and D.
 * In werte these become klassen in four ways of joining the letters, without the descriptive text.
 * The table starts at 19mm and the place and date line is fixed at 52mm, which leaves 33mm for
 * eight rows, about 4mm each. A further row or a wrapped entry could run into that line. The page
 * head names a commission and a state, but aussteller is the district office printed under the
 * date. The year 2014 occurs in both the number and the issue date, so keep them in step.
 */
const BODENSEE: Papier = {
  name: 'boating licence for Lake Constance, engine and sail',
  artId: 'DE_BODENSEE_SCHIFFERPATENT',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      { breite: 105, hoehe: 74 },
      `.s{font-size:7.5pt;background:linear-gradient(110deg,#cfe3ee,#e9f1ee)}
       .s .liste{left:40mm;top:19mm} .s .liste td{padding:.25mm 2mm .25mm 0} .s .liste td:first-child{font-size:5.5pt;color:#245}`,
      `<p class="ab" style="left:5mm;top:4mm;font-size:7pt">Internationale Schiffahrtskommission für den Bodensee
Land Baden-Württemberg</p>
      <p class="ab" style="left:40mm;top:11.5mm;font-size:11pt;font-weight:bold;color:#123c5c">Bodensee-Schifferpatent</p>
      ${lichtbild(5, 14, 30, 38)}
      ${tabelle(
        [
          ['Patent-Nr.', 'FN 2014/1187'],
          ['Name', 'Lauterbach'],
          ['Vornamen', 'Dietrich Emanuel'],
          ['geboren am / in', '02.12.1968 in Überlingen'],
          ['Anschrift', 'Isarweg 4, 85748 Garching'],
          ['Kategorie', 'A  Motorboot über 4,4 kW'],
          ['', 'D  Segelboot über 12 m² Segelfläche'],
          ['Auflagen', 'Brille'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:40mm;top:52mm">Friedrichshafen, 27.06.2014
Landratsamt Bodenseekreis</p>
      ${dienstsiegel(82, 50, 17, 'LRA')}
      <p class="ab" style="left:5mm;top:67mm;font-size:5.5pt">Das Patent ist beim Führen des Fahrzeugs mitzuführen. Erweiterungen siehe Rückseite.</p>`,
    ),
  ],
  werte: {
    nachname: 'Lauterbach',
    vorname: 'Dietrich Emanuel',
    geburtsdatum: '1968-12-02',
    geburtsort: 'Überlingen',
    nummer: 'FN 2014/1187',
    ausgestelltAm: '2014-06-27',
    aussteller: 'Landratsamt Bodenseekreis',
    klassen: ['A, D', 'A/D', 'A D', 'A und D'],
  },
};

/**
 * Two fields hold two facts each, parted by a comma: surname and given name, and date and place of
 * birth. So 14.01.1960, Telgte becomes geburtsdatum 1960-01-14 and geburtsort Telgte. The issue
 * date is printed with the month as a word, 21. März 2009, and becomes 2009-03-21. The number
 * stays a string, as its prefix and the leading zero in L 04417 belong to it. The issuer is listed
 * in full and in a short form ending after the town. Two ink signatures are printed, the
 * official's on the left and the holder's on the right.
 */
const LRC: Papier = {
  name: 'long range radio certificate, two languages',
  artId: 'DE_LRC',
  schrift: 'C059',
  seiten: [
    {
      breite: 148,
      hoehe: 105,
      inhalt: [
        schutzgrund(70, 'rgb(90 90 160/.16)', '#dfe3f1,#eeeae0'),
        an(8, 6, 9, 'BUNDESREPUBLIK DEUTSCHLAND'),
        an(8, 10, 6, 'FEDERAL REPUBLIC OF GERMANY'),
        an(8, 16, 13, 'Allgemeines Funkbetriebszeugnis', 'font-weight:bold'),
        an(8, 22, 9, 'Long Range Certificate (LRC)'),
        lichtbild(112, 8, 28, 36),
        felder(
          [
            [8, 32, 'Zeugnisnummer / Certificate number', 'L 04417'],
            [8, 41, 'Name, Vorname(n) / Surname, given name(s)', 'Wesselkamp, Ansgar'],
            [8, 50, 'Geburtsdatum und -ort / Date and place of birth', '14.01.1960, Telgte'],
          ],
          { klein: 6, gross: 11, abstand: 2.6, eintrag: "font-family:'Nimbus Mono PS'" },
        ),
        an(
          8,
          61,
          7,
          'Der Inhaber ist berechtigt, den Funkdienst bei allen Sprech-Seefunkstellen auszuüben, die am GMDSS teilnehmen.\nThe holder is entitled to operate all radiotelephone ship stations taking part in the GMDSS.',
        ),
        an(8, 74, 9, 'Kiel, den 21. März 2009'),
        an(8, 79, 7, 'Prüfungsausschuss Kiel des Deutschen Seglerbundes'),
        an(8, 88, 15, 'i. A. Thomsen', TINTE),
        dienstsiegel(84, 76, 22, 'Kiel'),
        an(8, 97, 6, 'Unterschrift des Inhabers / Signature of holder'),
        an(112, 90, 15, 'Wesselkamp', TINTE),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Wesselkamp',
    vorname: 'Ansgar',
    geburtsdatum: '1960-01-14',
    geburtsort: 'Telgte',
    nummer: 'L 04417',
    ausgestelltAm: '2009-03-21',
    aussteller: ['Prüfungsausschuss Kiel des Deutschen Seglerbundes', 'Prüfungsausschuss Kiel'],
  },
};

/**
 * The page has two dates close together: the examination on 16.11.2024 and the issue on
 * 18.11.2024. The later one goes into ausgestelltAm, the earlier one into no key. Of the two boxes
 * the first is ticked, and werte has no klassen although category P2 is named in the text.
 * Association and examination board stand on separate lines, so aussteller accepts either one or
 * both together. The style rule for p sets left to 9mm, so paragraphs give just their top, and the
 * signature span takes its 16pt from the paragraph around it.
 */
const FACHKUNDE: Papier = {
  name: 'proof of knowledge about distress signals',
  artId: 'DE_SPRENGG_FACHKUNDE',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      { breite: 105, hoehe: 148 },
      '.s{font-size:8.5pt;background:#fdf7ec} .s p{left:9mm}',
      `<p class="ab" style="top:8mm">Seglerbund Küste e. V.
Prüfungsausschuss Bremen</p>
      <p class="ab" style="top:22mm;font-size:14pt;font-weight:bold">Fachkundenachweis</p>
      <p class="ab" style="top:30mm">nach § 1 Abs. 3 der Ersten Verordnung
zum Sprengstoffgesetz</p>
      <p class="ab" style="top:44mm;font-size:10.5pt">Frau <b>Merle Osterkamp</b>
geb. 08.05.1992 in Varel</p>
      <p class="ab" style="top:60mm">hat am 16.11.2024 in einer Prüfung nachgewiesen,
dass sie mit pyrotechnischen Seenotsignalmitteln
der Kategorie P2 sachgerecht umgehen kann:</p>
      <p class="ab" style="top:76mm">☒  Handfackeln, Rauchsignale, Fallschirmraketen
☐  Signalpistole Kaliber 4 (§ 7 WaffG)</p>
      <p class="ab" style="top:92mm">Nachweis Nr. FKN-HB-24/0417</p>
      <p class="ab" style="top:104mm">Bremen, 18.11.2024</p>
      <p class="ab" style="top:110mm;font-size:16pt">${`<span style="${TINTE}">B. Kück</span>`}</p>
      <p class="ab" style="top:119mm;font-size:6.5pt">Vorsitzender des Prüfungsausschusses</p>
      ${dienstsiegel(68, 100, 24, 'Bremen')}
      <p class="ab" style="top:136mm;font-size:6pt">Nur gültig in Verbindung mit einem amtlichen Lichtbildausweis.</p>`,
    ),
  ],
  werte: {
    nachname: 'Osterkamp',
    vorname: 'Merle',
    geburtsdatum: '1992-05-08',
    geburtsort: 'Varel',
    nummer: 'FKN-HB-24/0417',
    ausgestelltAm: '2024-11-18',
    aussteller: [
      'Prüfungsausschuss Bremen',
      'Seglerbund Küste e. V.',
      'Seglerbund Küste e. V. Prüfungsausschuss Bremen',
    ],
  },
};

/**
 * The order of the list is the order in which the documents are handed out. In the karte call a
 * class row is a tuple read by position, so T carries an empty third item to keep 181 in the
 * fourth. The landeskarte call is given its werte explicitly, unlike the other two template calls,
 * and there the classes stand in three places: AM, B and BE are the rows with a date, field 9
 * reads AM/B/BE, and werte.klassen has two spellings of that. Rows with a lone code are classes
 * not held. Its holder is the one of REISEPASS_AUT, so name and birth data must agree.
 */
export const personenpapiere = [
  ausweis({
    name: 'identity card of a woman with a double name',
    schrift: 'DejaVu Sans Condensed',
    nachname: 'Averbeck-Lohmann',
    geburtsname: 'Averbeck',
    vornamen: 'Ute Elisabeth',
    geburtsdatum: '1969-02-27',
    geburtsort: 'Ahaus',
    ausgestelltAm: '2025-06-11',
    gueltigBis: '2035-06-10',
    nummer: 'L8VT4N6C2',
    geschlecht: 'F',
    behoerde: 'Stadt Coesfeld',
    anschrift: ['48653 COESFELD', 'BORKENER STRASSE 205'],
  }),
  REISEPASS_AUT,
  karte({
    name: 'driving licence with many classes, both sides',
    schrift: 'DejaVu Sans Condensed',
    nachname: 'Brodersen',
    vornamen: 'Malte',
    geburtsdatum: '1980-04-30',
    geburtsort: 'Hamburg',
    ausgestelltAm: '2023-10-17',
    gueltigBis: '2038-10-16',
    behoerde: 'LBV Hamburg',
    nummer: 'C41K0R8P7T1',
    klassen: [
      ['AM', '1998-05-04'],
      ['A1', '1998-05-04'],
      ['A2', '2001-03-22'],
      ['A', '2003-03-22'],
      ['B', '1998-05-04'],
      ['BE', '2011-08-09'],
      ['L', '1998-05-04'],
      ['T', '1998-05-04', '', '181'],
    ],
  }),
  landeskarte({
    name: 'Austrian driving licence, both sides',
    schrift: 'Nimbus Sans',
    land: 'A',
    felder: [
      ['1', 'Feurstein'],
      ['2', 'Katharina Maria'],
      ['3', '19.10.1987  Dornbirn'],
      ['4a', '22.07.2016'],
      ['4c', 'BH Bregenz'],
      ['4b', '21.07.2031'],
      ['5', '16204177'],
      ['9', 'AM/B/BE'],
    ],
    klassen: [
      ['AM', '14.11.05'],
      ['A1'],
      ['A2'],
      ['A'],
      ['B1'],
      ['B', '14.11.05'],
      ['C1'],
      ['C'],
      ['D1'],
      ['D'],
      ['BE', '22.07.16'],
    ],
    legende:
      '1. Nachname\n2. Vorname\n3. Geburtsdatum, -ort\n4a. Ausstellungsdatum\n4b. Gültig bis\n4c. Behörde\n5. Führerscheinnr.\n10. Gültig ab\n11. Gültig bis\n12. Codes',
    werte: {
      nachname: 'Feurstein',
      vorname: 'Katharina Maria',
      geburtsdatum: '1987-10-19',
      geburtsort: 'Dornbirn',
      ausgestelltAm: '2016-07-22',
      gueltigBis: '2031-07-21',
      aussteller: 'BH Bregenz',
      nummer: '16204177',
      klassen: ['AM/B/BE', 'AM, B, BE'],
    },
  }),
  FUEHRERSCHEIN_DDR,
  BODENSEE,
  LRC,
  FACHKUNDE,
];
