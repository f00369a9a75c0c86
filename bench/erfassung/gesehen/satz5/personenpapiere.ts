/*
 * Builds made-up personal papers as printable pages and sets beside them the values that stand on
 * them. A page is either an object with its size in millimetres and joined HTML fragments, or the
 * result of `bogen`, which takes size, style rules and markup. `werte` repeats the printed facts
 * in a uniform shape, with dates as year-month-day and arrays where several spellings fit. Nothing
 * ties print and `werte` together, so a changed fact must be changed in both; the passport holds
 * its birth date three times, as '16 07 1982', in the call to `passzone` and in `werte`. The
 * constants are evaluated on load, before the exported list that collects them.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { ausweis } from '../../vordrucke/ausweis.ts';
import {
  bogen,
  dienstsiegel,
  felder,
  handschrift,
  kasten,
  lichtbild,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { landeskarte } from '../../vordrucke/landeskarte.ts';
import { passzone, zone } from '../../vordrucke/zone.ts';

/** It names the place where the family has its roots, and no place of birth. */
const PASS_CH: Papier = {
  name: 'Swiss passport',
  artId: 'DE_PASSG_REISEPASS',
  schrift: 'DejaVu Sans',
  seiten: [
    {
      breite: 125,
      hoehe: 88,
      inhalt: [
        schutzgrund(75, 'rgb(200 60 60/.16)', '#f7e2e0,#f3efe6 60%,#f0dcdc'),
        an(
          5,
          3.5,
          6,
          'Schweizer Pass • Passeport suisse • Passaporto svizzero • Passaport svizzer • Swiss passport',
        ),
        lichtbild(5, 16, 33, 43),
        felder(
          [
            [42, 9, 'Typ • Type', 'P'],
            [58, 9, 'Code', 'CHE'],
            [86, 9, 'Pass-Nr. • Passeport No • Passport No', 'X4K93T07'],
            [42, 16.5, 'Name • Nom • Cognome • Num • Surname', 'Zumbrunn'],
            [42, 24, 'Vorname(n) • Prénom(s) • Nome(i) • Prenum(s) • Given name(s)', 'Barbara Lea'],
            [42, 31.5, 'Staatsangehörigkeit • Nationalité • Nationality', 'Schweiz • Suisse'],
            [42, 39, 'Geburtsdatum • Date of birth', '16 07 1982'],
            [86, 39, 'Grösse • Taille • Height', '169'],
            [42, 46.5, 'Heimatort • Lieu d’origine • Place of origin', 'Meiringen BE'],
            [86, 46.5, 'Geschlecht • Sexe • Sex', 'F'],
            [42, 54, 'Ausstellungsdatum • Date of issue', '21 11 2022'],
            [86, 54, 'Ablaufdatum • Date of expiry', '20 11 2032'],
            [42, 61.5, 'Behörde • Autorité • Authority', 'Bern BE'],
          ],
          { klein: 4, gross: 7.8, abstand: 1.9 },
        ),
        zone(
          6,
          73,
          passzone({
            staat: 'CHE',
            nachname: 'Zumbrunn',
            vornamen: 'Barbara Lea',
            geburtsdatum: '1982-07-16',
            gueltigBis: '2032-11-20',
            nummer: 'X4K93T07',
            geschlecht: 'F',
          }),
        ),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Zumbrunn',
    vorname: 'Barbara Lea',
    geburtsdatum: '1982-07-16',
    nummer: 'X4K93T07',
    ausgestelltAm: '2022-11-21',
    gueltigBis: '2032-11-20',
    aussteller: 'Bern BE',
  },
};

/**
 * Style for what was filled in by pen on the grey licence, passed as the last argument of `an`,
 * while the printed captions go without it and so stay distinct from the ink. The font name stands
 * in single quotes because the whole string is itself in double quotes. It has to be declared
 * above `GRAU`, whose page is put together as soon as the module loads; a `const` read before its
 * own line throws.
 */
const FEDER = "font-family:'Z003';color:#2a2d4a";

/**
 * The background gradient darkens around 50 %, which puts a fold at 105 mm of the 210 mm width:
 * photo, stamp and holder's signature lie left of it, the text starts right of it at 112 mm. The
 * stamp begins at 34/48 mm, inside the photo that reaches to 48/60 mm, so the two overlap on
 * purpose. Where caption and ink share a line on the right, the larger ink starts 2.4 to 2.6 mm
 * higher, as with 33 and 30.6. The paper shows no expiry date, so `werte` has none, and the class
 * counts as '3', 'drei' or both.
 */
const GRAU: Papier = {
  name: 'grey driving licence, photo beside the ink',
  artId: 'DE_FEV_FUEHRERSCHEIN_EU',
  schrift: 'C059',
  seiten: [
    {
      breite: 210,
      hoehe: 105,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(90deg,#b9b9ae 0 49.7%,#86867c 50%,#b4b4a8 50.3%)"></div>',
        lichtbild(10, 10, 38, 50),
        stempel(34, 48, -24, 'Kreis\nMinden-Lübbecke\n3', 'font-size:9pt'),
        kasten(10, 76, 80, 0, 'border-top:.2mm solid #333'),
        an(12, 67, 19, handschrift('Birte Meinecke')),
        an(10, 77, 7, 'Eigenhändige Unterschrift des Inhabers'),
        an(54, 12, 7, 'Beschränkungen:') + an(56, 17, 14, 'keine', FEDER),
        an(112, 7, 16, 'Führerschein', 'font-weight:bold'),
        an(112, 19, 9, 'Herr – Frau – Fräulein'),
        an(114, 23.4, 16, 'Birte Meinecke', FEDER),
        an(112, 33, 9, 'geboren am') + an(134, 30.6, 15, '5. Nov. 1964', FEDER),
        an(168, 33, 9, 'in') + an(173, 30.6, 15, 'Bünde', FEDER),
        an(112, 41, 9, 'wohnhaft') + an(130, 38.6, 15, 'Minden, Hahler Weg 8', FEDER),
        an(
          112,
          49,
          8.5,
          'erhält die Erlaubnis, auf öffentlichen Straßen ein Kraftfahrzeug\nmit Antrieb durch Verbrennungsmaschine',
        ),
        an(112, 60, 9, 'der Klasse') +
          an(134, 57.4, 16, 'drei (3)', FEDER) +
          an(162, 60, 9, 'zu führen.'),
        an(112, 70, 9, 'Minden, den') + an(134, 67.6, 15, '2. Dez. 1982', FEDER),
        an(112, 78, 9, 'Der Oberkreisdirektor des Kreises Minden-Lübbecke'),
        an(112, 88, 9, 'Liste Nr.') + an(128, 85.4, 15, '4406/82', FEDER),
        dienstsiegel(172, 78, 23, 'Kreis Minden-\nLübbecke'),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Meinecke',
    vorname: 'Birte',
    geburtsdatum: '1964-11-05',
    geburtsort: 'Bünde',
    ausgestelltAm: '1982-12-02',
    nummer: '4406/82',
    aussteller: [
      'Kreis Minden-Lübbecke',
      'Der Oberkreisdirektor des Kreises Minden-Lübbecke',
      'Oberkreisdirektor des Kreises Minden-Lübbecke',
    ],
    klassen: ['3', 'drei', 'drei (3)'],
  },
};

/**
 * Style rules put each `.ab` element 9 mm from the left, and an inline `left` such as 44mm
 * overrides that. The four name and birth rows come from a list whose pairs hold the value first
 * and the caption second, since the value is printed above its caption. Row i puts them at 49 + 9i
 * and 53.6 + 9i mm: the birth date, i = 2, lands at 67 and 71.6. A fifth row would end close above
 * the sentence at 92 mm. Wrapped text starts at the margin of the source because leading spaces
 * would become part of the string. The number is accepted with or without its 'B'.
 */
const BINNEN: Papier = {
  name: 'older boat licence for inland waterways, on paper',
  artId: 'DE_SPFV_SBF',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      { breite: 105, hoehe: 148 },
      '.s{font-size:8.5pt;background:#d9ead6} .s .ab{left:9mm}',
      `<p class="ab" style="top:8mm">Bundesrepublik Deutschland</p>
      <p class="ab" style="top:14mm;font-size:14pt;font-weight:bold;line-height:1.2">Sportbootführerschein
– Binnen –</p>
      <p class="ab" style="top:30mm">☒ mit Antriebsmaschine   ☒ unter Segel</p>
      ${lichtbild(9, 38, 30, 38)}
      <p class="ab" style="left:44mm;top:38mm;font-size:7pt">Führerschein-Nr.</p>
      <p class="ab" style="left:44mm;top:41mm;font-size:11pt;font-family:'Nimbus Mono PS'">B 118/2204</p>
      ${[
        ['Zierow', 'Name'],
        ['Anke Dorothea', 'Vorname'],
        ['30.03.1977', 'geboren am'],
        ['Waren (Müritz)', 'Geburtsort'],
      ]
        .map(
          ([wert, titel], i) =>
            `<p class="ab" style="left:45mm;top:${49 + i * 9}mm;font-size:10pt;font-family:'Nimbus Mono PS'">${wert}</p><p class="ab" style="left:44mm;top:${53.6 + i * 9}mm;width:52mm;border-top:.15mm solid #333;font-size:5.5pt">${titel}</p>`,
        )
        .join('')}
      <p class="ab" style="top:92mm">Der Inhaber besitzt die Befähigung zum Führen von
Sportbooten auf den Binnenschifffahrtsstraßen.</p>
      <p class="ab" style="top:106mm;font-family:'Nimbus Mono PS'">Waren, 24.06.2003</p>
      <p class="ab" style="top:113mm;font-size:7pt">Prüfungsausschuss Mecklenburgische Seenplatte</p>
      <p class="ab" style="top:118mm;font-size:16pt">${handschrift('Wendt')}</p>
      ${dienstsiegel(70, 104, 24, 'PA 118')}
      <p class="ab" style="top:134mm;font-size:6pt">Auflage: Sehhilfe. Gültig in Verbindung mit einem amtlichen Lichtbildausweis.</p>`,
    ),
  ],
  werte: {
    nachname: 'Zierow',
    vorname: 'Anke Dorothea',
    geburtsdatum: '1977-03-30',
    geburtsort: 'Waren (Müritz)',
    nummer: ['B 118/2204', '118/2204'],
    ausgestelltAm: '2003-06-24',
    aussteller: 'Prüfungsausschuss Mecklenburgische Seenplatte',
    klassen: ['Binnen', 'Binnenschifffahrtsstraßen', 'Binnen (Motor und Segel)'],
  },
};

/**
 * `artId` is null here, while the other papers written out in this module name an id. First name
 * and surname share one table cell, with the surname in capitals, and so do birth date and
 * birthplace; `werte` splits them and uses normal case. Dates run day first and end in a full
 * stop, so '11.10.1986.' becomes 1986-10-11. Exam and issue are four days apart, and
 * `ausgestelltAm` takes the issue date, 2019-05-06. The table gets its place from the class
 * `liste`: it starts at 46 mm, clear of the photo, which ends at 40 mm.
 */
const KUESTENPATENT: Papier = {
  name: 'Croatian coastal skipper certificate',
  artId: null,
  schrift: 'DejaVu Serif',
  seiten: [
    bogen(
      { breite: 148, hoehe: 105 },
      '.s{font-size:8pt;background:linear-gradient(100deg,#dbe6f3,#f4f1e6)} .s .liste{left:46mm;top:36mm} .s .liste td{padding:.6mm 3mm .6mm 0} .s .liste td:first-child{font-size:6.5pt}',
      `<p class="ab" style="left:0;right:0;top:6mm;text-align:center">REPUBLIKA HRVATSKA / REPUBLIC OF CROATIA
Lučka kapetanija / Harbour Master’s Office – Zadar</p>
      <p class="ab" style="left:0;right:0;top:17mm;text-align:center;font-size:12pt"><b>UVJERENJE O OSPOSOBLJENOSTI</b></p>
      <p class="ab" style="left:0;right:0;top:24mm;text-align:center">CERTIFICATE OF COMPETENCY
za voditelja brodice kategorije B / boat skipper category B</p>
      ${lichtbild(10, 36, 30, 38)}
      ${tabelle(
        [
          ['Broj / No.', '<b>UP-I-342/19-B/2066</b>'],
          ['Ime i prezime / Name and surname', '<b>Murat YILMAZ-HARTWIG</b>'],
          ['Datum i mjesto rođenja / Date and place of birth', '11.10.1986., Berlin'],
          ['Državljanstvo / Nationality', 'njemačko / German'],
          ['Datum ispita / Date of exam', '02.05.2019.'],
          ['Datum izdavanja / Date of issue', '06.05.2019.'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:10mm;top:82mm">Vrijedi za brodice i jahte do 30 GT / Valid for boats and yachts up to 30 GT, VHF radio included</p>
      ${dienstsiegel(62, 84, 18, 'LK Zadar')}
      <p class="ab" style="left:104mm;top:90mm;font-size:14pt">${handschrift('I. Perić')}</p>`,
    ),
  ],
  werte: {
    nachname: 'Yilmaz-Hartwig',
    vorname: 'Murat',
    geburtsdatum: '1986-10-11',
    geburtsort: 'Berlin',
    nummer: 'UP-I-342/19-B/2066',
    ausgestelltAm: '2019-05-06',
    aussteller: ['Lučka kapetanija Zadar', 'Lučka kapetanija', 'Harbour Master’s Office Zadar'],
    klassen: ['B', 'Kategorie B'],
  },
};

/**
 * Each row of the inner list holds two values and the one caption that covers both. `flatMap`
 * turns it into four fragments, and the spread puts them among the others before the join: values
 * at 32 + 11i mm, a rule at 37.4 + 11i, the caption below it at 37.9 + 11i. For the certificate
 * number, i = 2, that gives 54, 59.4 and 59.9, and its right-hand value is simply empty. `as
 * const` keeps the rows as tuples of three. The exam on 17.02.2001 is printed before the issue
 * date 26.02.2001, which is the one in `werte`. Issuer and holder both sign.
 */
const SRC: Papier = {
  name: 'short range certificate, captions after the values',
  artId: 'DE_SRC',
  schrift: 'URW Bookman',
  seiten: [
    {
      breite: 148,
      hoehe: 105,
      inhalt: [
        schutzgrund(5, 'rgb(150 110 60/.2)', '#f0e3c6,#f7f1e0'),
        an(10, 7, 8, 'Regulierungsbehörde für Funk · Außenstelle Hamburg'),
        an(10, 14, 13, 'Beschränkt Gültiges Funkbetriebszeugnis', 'font-weight:bold'),
        an(10, 20.5, 9, 'für Funker (SRC) – Short Range Certificate'),
        ...(
          [
            ['Ostendorp', 'Friedhelm', 'Familienname / Surname, Vorname / First name'],
            ['18.09.1961', 'Petershagen', 'Geburtsdatum, Geburtsort / Date and place of birth'],
            ['HH 7140/01', '', 'Nummer des Zeugnisses / Certificate number'],
          ] as const
        ).flatMap(([links, rechts, titel], i) => [
          an(12, 32 + i * 11, 12, links, "font-family:'Nimbus Mono PS'"),
          an(62, 32 + i * 11, 12, rechts, "font-family:'Nimbus Mono PS'"),
          kasten(10, 37.4 + i * 11, 94, 0, 'border-top:.15mm solid #654'),
          an(10, 37.9 + i * 11, 5.5, titel),
        ]),
        lichtbild(112, 30, 27, 34),
        an(
          10,
          67,
          7,
          'Dieses Zeugnis berechtigt zur Ausübung des Seefunkdienstes bei Ultrakurzwellen-Sprech-Seefunkstellen\nauf Sportfahrzeugen. Prüfung abgelegt am 17.02.2001.',
        ),
        an(10, 78, 10, 'Hamburg, 26.02.2001', "font-family:'Nimbus Mono PS'"),
        an(10, 85, 16, handschrift('Jessen')),
        dienstsiegel(74, 76, 22, 'RegFunk'),
        an(104, 90, 15, handschrift('F. Ostendorp')),
        an(104, 97, 5.5, 'Unterschrift / Signature of holder'),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Ostendorp',
    vorname: 'Friedhelm',
    geburtsdatum: '1961-09-18',
    geburtsort: 'Petershagen',
    nummer: 'HH 7140/01',
    ausgestelltAm: '2001-02-26',
    aussteller: [
      'Regulierungsbehörde für Funk',
      'Regulierungsbehörde für Funk Außenstelle Hamburg',
      'Regulierungsbehörde für Funk · Außenstelle Hamburg',
    ],
  },
};

/**
 * The table alternates rows of captions and rows of values, so a value belongs to the caption
 * directly above it: '14.03.2020' in the third column is the date of issue. Reading along a row
 * would pair the wrong cells. The exam date in the last line is a week earlier and does not appear
 * in `werte`. The table also has the class `ab`, which gives it the 6 mm left edge; its 93 mm
 * width leaves the same margin on the right of the 105 mm card. The issuer is printed in the
 * genitive, so `werte` also lists the association in its basic form.
 */
const FACHKUNDE: Papier = {
  name: 'proof of knowledge about signals, as a small card',
  artId: 'DE_SPRENGG_FACHKUNDE',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      { breite: 105, hoehe: 74 },
      '.s{font-size:7.5pt;background:#fde9d4} .s .ab{left:6mm} .s .liste{top:26mm;width:93mm} .s .liste td{border:.12mm solid #a86;padding:.8mm 1.5mm;width:33%}',
      `<p class="ab" style="top:5mm;font-size:11pt;font-weight:bold">Nachweis der Fachkunde</p>
      <p class="ab" style="top:11mm">nach Sprengstoffrecht für pyrotechnische Seenotsignale (FKN)
und Sachkunde nach § 7 WaffG für Signalwaffen Kal. 4 (SKN)</p>
      <p class="ab" style="top:20mm">Prüfungskommission des Motoryachtverbands Brandenburg</p>
      ${tabelle(
        [
          ['Name', 'Vorname', 'Registriernummer'],
          ['<b>Hartwig</b>', '<b>Selma</b>', '<b>BB 0311-7 F/S</b>'],
          ['geboren am', 'in', 'ausgestellt am'],
          ['<b>23.01.1989</b>', '<b>Eisenhüttenstadt</b>', '<b>14.03.2020</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:56mm;font-size:14pt">${handschrift('Kulicke')}</p>
      <p class="ab" style="top:64mm;font-size:6pt">Vorsitz der Prüfungskommission. Prüfung am 07.03.2020 in Potsdam.</p>`,
    ),
  ],
  werte: {
    nachname: 'Hartwig',
    vorname: 'Selma',
    geburtsdatum: '1989-01-23',
    geburtsort: 'Eisenhüttenstadt',
    nummer: 'BB 0311-7 F/S',
    ausgestelltAm: '2020-03-14',
    aussteller: [
      'Prüfungskommission des Motoryachtverbands Brandenburg',
      'Motoryachtverband Brandenburg',
    ],
  },
};

/**
 * Papers with a common layout are built in place, the others are the constants from above; one
 * that is not listed here does not reach the combined set. `ausweis` takes plain facts with dates
 * as year-month-day, whereas `landeskarte` takes the printed text of each numbered field and needs
 * `werte` spelled out next to it. The Danish fields keep their given order, with 4c before 4b. In
 * the French class table a row with just a name is a class not held; the others add start and end
 * dates, and B a further code. The start 18.06.06 is older than the licence itself, issued
 * 2020-11-03.
 */
export const personenpapiere = [
  ausweis({
    name: 'older identity card with a long given name, both sides',
    schrift: 'Nimbus Sans',
    muster: 2010,
    nachname: 'Moosreiner',
    vornamen: 'Valentin Korbinian Sebastian',
    geburtsdatum: '1971-08-15',
    geburtsort: 'Bogen',
    ausgestelltAm: '2018-12-04',
    gueltigBis: '2028-12-03',
    nummer: 'L9RWX2C40',
    geschlecht: 'M',
    behoerde: 'Stadt Straubing',
    anschrift: ['94315 STRAUBING', 'REGENSBURGER STRASSE 2'],
  }),
  PASS_CH,
  landeskarte({
    name: 'front of a Danish driving licence',
    schrift: 'DejaVu Sans Condensed',
    land: 'DK',
    felder: [
      ['1', 'Thorup Hartwig'],
      ['2', 'Jesper'],
      ['3', '04.12.1990  Danmark'],
      ['4a', '17.01.2019'],
      ['4c', 'Syd- og Sønderj. Politi'],
      ['4b', '17.01.2034'],
      ['5', '22066118'],
      ['9', 'AM, B'],
    ],
    werte: {
      nachname: 'Thorup Hartwig',
      vorname: 'Jesper',
      geburtsdatum: '1990-12-04',
      geburtsort: ['Danmark', 'Dänemark'],
      ausgestelltAm: '2019-01-17',
      gueltigBis: '2034-01-17',
      aussteller: 'Syd- og Sønderj. Politi',
      nummer: '22066118',
      klassen: ['AM, B', 'AM/B', 'AM B'],
    },
  }),
  landeskarte({
    name: 'French driving licence, both sides',
    schrift: 'Nimbus Sans',
    land: 'F',
    felder: [
      ['1', 'LE GALL'],
      ['2', 'Camille, Anne'],
      ['3', '09.05.1988  QUIMPER'],
      ['4a', '03.11.2020'],
      ['4b', '03.11.2035'],
      ['4c', 'Préfecture 29'],
      ['5', '20AX33018'],
      ['9', 'AM/B1/B'],
    ],
    klassen: [
      ['AM', '18.06.06', '03.11.35'],
      ['A1'],
      ['A2'],
      ['A'],
      ['B1', '18.06.06', '03.11.35'],
      ['B', '18.06.06', '03.11.35', '01'],
      ['C1'],
      ['C'],
      ['D'],
      ['BE'],
    ],
    legende:
      '1. Nom\n2. Prénoms\n3. Date et lieu de\n   naissance\n4a. Délivré le\n4b. Valable jusqu’au\n4c. Délivré par\n5. Numéro du permis',
    werte: {
      nachname: 'Le Gall',
      vorname: ['Camille, Anne', 'Camille Anne'],
      geburtsdatum: '1988-05-09',
      geburtsort: 'Quimper',
      ausgestelltAm: '2020-11-03',
      gueltigBis: '2035-11-03',
      aussteller: 'Préfecture 29',
      nummer: '20AX33018',
      klassen: ['AM/B1/B', 'AM, B1, B'],
    },
  }),
  GRAU,
  BINNEN,
  KUESTENPATENT,
  SRC,
  FACHKUNDE,
];
