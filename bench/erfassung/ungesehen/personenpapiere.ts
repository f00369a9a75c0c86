/*
 * Builds sample identity papers, licences and certificates, each with the values to be read from
 * it. Papers with a layout of their own are drawn here from shared building blocks, set by
 * coordinates and joined in list order into inhalt; the others go as plain data to ausweis, karte,
 * landeskarte and bootsfuehrerschein. For the Swiss card and the passport a constant with the
 * holder's data feeds kartenzone or passzone, whose result zone puts near the foot of the page.
 * That constant, the drawn fields and werte are separate literals, so a change to one holder has
 * to be made in all three.
 */
import { an, type Papier } from '../papier.ts';
import { ausweis } from '../vordrucke/ausweis.ts';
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
} from '../vordrucke/bausteine.ts';
import { bootsfuehrerschein } from '../vordrucke/bootsfuehrerschein.ts';
import { karte } from '../vordrucke/fuehrerschein.ts';
import { landeskarte } from '../vordrucke/landeskarte.ts';
import { kartenzone, passzone, zone } from '../vordrucke/zone.ts';

/**
 * Input of kartenzone for the back of the Swiss card; the front prints the same data again as
 * literals, with spaces between day, month and year, while this constant and werte use
 * year-month-day. The expiry lies ten years less one day after the issue, so moving one date means
 * moving the other. The place of origin is printed on the back but left out of werte, since
 * entering it as geburtsort would claim something the card does not say. The as const keeps staat
 * and geschlecht as literal types instead of widening them to string.
 */
const SCHWEIZER = {
  staat: 'CHE',
  nachname: 'Aeschlimann',
  vornamen: 'Beat Andreas',
  geburtsdatum: '1974-04-23',
  gueltigBis: '2031-08-16',
  nummer: 'E2714K08',
  geschlecht: 'M',
} as const;

/** It names the place where the family has its roots, and no place of birth. */
const AUSWEIS_CH: Papier = {
  name: 'Swiss identity card, both sides',
  artId: 'DE_PAUSWG_PERSONALAUSWEIS',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(115, 'rgb(190 50 60/.14)', '#f6dfdf,#eaf0ee 60%,#f3e6df'),
        kasten(3, 3, 7, 7, 'background:#d52b1e'),
        an(4.7, 3.2, 13, '+', 'color:#fff;font-weight:bold'),
        an(
          12,
          2.6,
          4.4,
          'SCHWEIZERISCHE EIDGENOSSENSCHAFT\nCONFÉDÉRATION SUISSE  CONFEDERAZIONE SVIZZERA\nCONFEDERAZIUN SVIZRA  SWISS CONFEDERATION',
        ),
        an(56, 2.6, 4.4, 'IDENTITÄTSKARTE\nCARTE D’IDENTITÉ  CARTA D’IDENTITÀ\nIDENTITY CARD'),
        lichtbild(55, 13, 26, 33),
        felder(
          [
            [5, 13, 'Name • Nom • Cognome • Num • Surname', 'Aeschlimann'],
            [5, 20, 'Vorname(n) • Prénom(s) • Nome(i) • Given name(s)', 'Beat Andreas'],
            [5, 27, 'Geburtsdatum • Date de naissance • Date of birth', '23 04 1974'],
            [40, 27, 'Geschlecht • Sexe', 'M'],
            [5, 34, 'Nationalität • Nationality', 'CHE'],
            [28, 34, 'Ausweis-Nr. • Card No.', 'E2714K08'],
          ],
          { klein: 4, gross: 8, abstand: 1.9 },
        ),
        an(8, 43, 14, handschrift('B. Aeschlimann')),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(115, 'rgb(190 50 60/.14)', '#f3e6df,#eaf0ee 60%,#f6dfdf'),
        felder(
          [
            [
              5,
              4,
              'Heimatort • Lieu d’origine • Attinenza • Place of origin',
              'Langnau im Emmental BE',
            ],
            [5, 11, 'Behörde • Autorité • Autorità • Authority', 'Thun BE'],
            [5, 18, 'Grösse • Taille • Height', '178 cm'],
            [5, 25, 'Ausgestellt am • Date of issue', '17 08 2021'],
            [45, 25, 'Gültig bis • Date of expiry', '16 08 2031'],
          ],
          { klein: 4, gross: 8, abstand: 1.9 },
        ),
        zone(5, 36, kartenzone(SCHWEIZER)),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Aeschlimann',
    vorname: 'Beat Andreas',
    geburtsdatum: '1974-04-23',
    nummer: 'E2714K08',
    ausgestelltAm: '2021-08-17',
    gueltigBis: '2031-08-16',
    aussteller: 'Thun BE',
  },
};

/**
 * Input of passzone for the foot of the passport page. The name stands here in mixed case with its
 * umlaut and hyphen, as in werte, although the page prints it in capitals; turning it into the
 * form of the zone is therefore left to passzone. Unlike the Swiss constant it has no staat. The
 * document number is written three times, here, in the drawn fields and in werte, and has to stay
 * the same in each. The place of birth is printed with an addition in brackets, so werte lists it
 * both with and without that addition.
 */
const REISENDE = {
  nachname: 'Tjarks-Özdemir',
  vornamen: 'Levke',
  geburtsdatum: '1998-02-28',
  gueltigBis: '2034-05-13',
  nummer: 'CG4X07LTR',
  geschlecht: 'F',
} as const;

/** The page of the newer booklet, with its own order of the fields and a second, pale portrait. */
const PASS: Papier = {
  name: 'passport with a pale second portrait',
  artId: 'DE_PASSG_REISEPASS',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    {
      breite: 125,
      hoehe: 88,
      inhalt: [
        schutzgrund(155, 'rgb(120 90 150/.16)', '#e9e3ef,#f3efe0 50%,#dfeae6'),
        an(40, 3, 5, 'BUNDESREPUBLIK DEUTSCHLAND', 'font-weight:bold'),
        an(75, 3, 5, 'FEDERAL REPUBLIC OF GERMANY'),
        an(40, 5.4, 5, 'RÉPUBLIQUE FÉDÉRALE D’ALLEMAGNE'),
        an(5, 3, 10, 'REISEPASS', 'font-weight:bold'),
        an(5, 7.4, 5.5, 'PASSPORT  PASSEPORT'),
        lichtbild(5, 15, 35, 45),
        kasten(
          104,
          40,
          15,
          20,
          'opacity:.3;background:radial-gradient(circle at 50% 38%,#5d564f 23%,#d9d9d4 25% 60%,#8a8d90 62%)',
        ),
        felder(
          [
            [44, 10, 'Typ / Type / Type', 'P'],
            [58, 10, 'Kode / Code / Code', 'D'],
            [84, 10, 'Pass-Nr. / Passport No. / Passeport N°', 'CG4X07LTR'],
            [44, 17, '1. Name / Surname / Nom', 'TJARKS-ÖZDEMIR'],
            [44, 24, '2. Vornamen / Given names / Prénoms', 'LEVKE'],
            [44, 31, '3. Geburtstag / Date of birth / Date de naissance', '28.02.1998'],
            [84, 31, '4. Geschlecht / Sex / Sexe', 'F'],
            [44, 38, '5. Staatsangehörigkeit / Nationality / Nationalité', 'DEUTSCH'],
            [44, 45, '6. Geburtsort / Place of birth / Lieu de naissance', 'LEER (OSTFRIESLAND)'],
            [44, 52, '7. Ausstellungsdatum / Date of issue', '14.05.2024'],
            [78, 52, '8. Gültig bis / Date of expiry', '13.05.2034'],
            [44, 59, '9. Behörde / Authority / Autorité', 'STADT EMDEN'],
          ],
          { klein: 4, gross: 8, abstand: 1.8, eintrag: "font-family:'DejaVu Sans'" },
        ),
        an(84, 64, 13, handschrift('L. Tjarks-Özdemir')),
        zone(6, 74, passzone(REISENDE)),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Tjarks-Özdemir',
    vorname: 'Levke',
    geburtsdatum: '1998-02-28',
    geburtsort: ['Leer (Ostfriesland)', 'Leer'],
    nummer: 'CG4X07LTR',
    ausgestelltAm: '2024-05-14',
    gueltigBis: '2034-05-13',
    aussteller: 'Stadt Emden',
  },
};

/**
 * Carries no zone, so there is no separate constant for the holder: the drawn fields on the front
 * and werte are the two places to keep in step. No expiry is printed, and werte accordingly has no
 * gueltigBis. The back adds nothing to werte, yet it does show a date, that of the arrangement
 * quoted in the law text, which must not be mistaken for the date of issue on the front. The
 * issuer is listed as printed, without the town, and with the town but no comma. Both sides share
 * one background, with the two colours in reverse order on the back.
 */
const UBI: Papier = {
  name: 'inland radio certificate as a card, law on the back',
  artId: 'DE_UBI',
  schrift: 'DejaVu Sans',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(10, 'rgb(40 120 90/.16)', '#dcefe4,#f4f3e6'),
        an(4, 2.5, 5, 'Bundesrepublik Deutschland'),
        an(4, 5, 8, 'UKW-Sprechfunkzeugnis', 'font-weight:bold;color:#145a41'),
        an(4, 8.8, 5, 'für den Binnenschifffahrtsfunk (UBI)'),
        an(
          4,
          11.2,
          3.8,
          'Radiotelephone Operator’s Certificate for the Radiotelephone Service on Inland Waterways',
          'color:#145a41',
        ),
        lichtbild(61, 15, 20, 26),
        felder(
          [
            [4, 15, 'Name / Surname', 'Brandt'],
            [4, 21.4, 'Vorname / First name', 'Olaf Hinrich'],
            [4, 27.8, 'geb. am / Date of birth', '06.10.1963'],
            [30, 27.8, 'in / Place of birth', 'Ratzeburg'],
            [4, 34.2, 'Zeugnis-Nr. / Certificate No.', '0071-884-U'],
            [4, 40.6, 'Ausstellungsdatum / Date of issue', '12.04.2021'],
          ],
          { klein: 4, gross: 7.4, abstand: 1.8, vordruck: 'color:#145a41' },
        ),
        an(4, 47.4, 4.6, 'Fachstelle der WSV für Verkehrstechniken, Koblenz'),
        an(60, 43, 10, handschrift('O. Brandt')),
        an(60, 48.6, 3.8, 'Unterschrift / Signature'),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(10, 'rgb(40 120 90/.16)', '#f4f3e6,#dcefe4'),
        an(
          4,
          5,
          5,
          'Der Inhaber dieses Zeugnisses ist berechtigt, eine Schiffsfunkstelle nach der\nRegionalen Vereinbarung über den Binnenschifffahrtsfunk vom 18. April 2012\nzu bedienen oder ihre Bedienung zu beaufsichtigen.\n\nThe holder of this certificate is authorized to operate a ship station under the\nRegional Arrangement on the Radiocommunication Service for Inland Waterways.\n\nLe titulaire du présent certificat est autorisé à desservir une station de bateau.',
        ),
        an(4, 36, 5, 'Im Auftrag'),
        an(4, 38.4, 12, handschrift('Weirich')),
        dienstsiegel(62, 32, 17, 'WSV'),
      ].join(''),
    },
  ],
  werte: {
    nachname: 'Brandt',
    vorname: 'Olaf Hinrich',
    geburtsdatum: '1963-10-06',
    geburtsort: 'Ratzeburg',
    nummer: '0071-884-U',
    ausgestelltAm: '2021-04-12',
    aussteller: [
      'Fachstelle der WSV für Verkehrstechniken, Koblenz',
      'Fachstelle der WSV für Verkehrstechniken',
      'Fachstelle der WSV für Verkehrstechniken Koblenz',
    ],
  },
};

/**
 * Style for the entries filled in by hand, passed to handschrift as its second argument. The
 * signatures on the same sheet call handschrift without it, so a change here alters the entries
 * and leaves the signatures alone. The font name is in single quotes within a double-quoted
 * string, as CSS needs it.
 */
const KULI = "font-family:'Z003';color:#20377f";
/** What was written on each dotted line, and what is printed before it. */
const ZEILEN = [
  [14, 50, 'Herr/Frau', 'Heike Brandt', 104],
  [14, 60, 'geboren am', '17. 3. 1966', 44],
  [80, 60, 'in', 'Mölln', 48],
  [14, 70, 'wohnhaft', 'Kahlhorststr. 19, Lübeck', 104],
] as const;

/**
 * The rule .s .ab{left:14mm} gives the long paragraph its left edge, as that one sets only top;
 * the centred headings override it with an inline left:0. The lines of that paragraph start at the
 * margin of the source because indentation inside a template literal would become part of the
 * text. Number and date of issue are handwritten, and werte turns the date round to year-month-day
 * and lists the number with and without spaces around the slash. The home address is on the sheet
 * but not in werte. The issuer has four forms, since association and examination board both stand
 * in the heading.
 */
const FACHKUNDE: Papier = {
  name: 'proof of knowledge about signals, filled in by hand',
  artId: 'DE_SPRENGG_FACHKUNDE',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      { breite: 148, hoehe: 210 },
      '.s{background:#fcfaf2} .s .ab{left:14mm}',
      [
        kasten(7, 7, 134, 196, 'border:.6mm double #7a5b1e'),
        '<p class="ab" style="left:0;right:0;text-align:center;top:14mm;font-size:10pt">Verband der Motorbootfahrer Holstein e. V.\nPrüfungsausschuss Lübeck</p>',
        '<p class="ab" style="left:0;right:0;text-align:center;top:28mm;font-size:17pt"><b>Fachkundenachweis</b></p>',
        '<p class="ab" style="left:0;right:0;text-align:center;top:37mm;font-size:10pt">für Seenotsignalmittel (FKN)</p>',
        ...ZEILEN.flatMap(([x, y, titel, wert, breite]) => {
          // Estimates where the printed label ends, at 1.75 mm a character plus a gap of 2 mm, as
          // no text is measured here. For 'geboren am' with its 10 characters at x = 14 that gives
          // 14 + 17.5 + 2 = 33.5. A longer label pushes both the entry and the dotted line to the
          // right; another type size than the 10 used for the label would need another factor.
          const links = x + titel.length * 1.75 + 2;
          // The width of the dotted line is shortened by the same estimate that moved its start,
          // so it ends at x + 2 + breite whatever the label's length. For 'geboren am' it runs
          // from 33.5 over 44 - 17.5 = 26.5 to 60, clear of the 'in' that starts at 80 on the same
          // height. The entry sits 2 mm inside the line and is raised by 2.4, because its larger
          // script starts higher than the label to end up just above the dots at y + 4. flatMap
          // then puts the three strings of each row straight into the list that is joined.
          return [
            an(x, y, 10, titel),
            an(links + 2, y - 2.4, 15, handschrift(wert, KULI)),
            kasten(links, y + 4, breite - titel.length * 1.75, 0, 'border-top:.25mm dotted #444'),
          ];
        }),
        `<p class="ab" style="top:84mm;font-size:10pt;line-height:1.5">hat in der Prüfung nach § 1 Abs. 3 der Ersten Verordnung zum
Sprengstoffgesetz die Fachkunde für den Erwerb, das Aufbewahren,
das Verwenden und das Vernichten pyrotechnischer Munition und
Gegenstände für die Seenotrettung der Kategorien P2 und T2
nachgewiesen.</p>`,
        an(14, 122, 10, 'Nachweis-Nr.') + an(38, 119.8, 15, handschrift('HL 118 / 2017', KULI)),
        an(14, 136, 10, 'Lübeck, den') + an(36, 133.8, 15, handschrift('4. 11. 2017', KULI)),
        an(14, 160, 18, handschrift('M. Steffen')),
        kasten(14, 168, 50, 0, 'border-top:.2mm solid #333'),
        an(14, 169, 7.5, 'Vorsitzender des Prüfungsausschusses'),
        an(84, 160, 18, handschrift('Schlüter')),
        kasten(84, 168, 46, 0, 'border-top:.2mm solid #333'),
        an(84, 169, 7.5, 'Beisitzer'),
        stempel(82, 132, -11, 'VMH e. V.\nPrüfungsausschuss\nLübeck', 'font-size:10pt'),
        an(
          14,
          188,
          7,
          'Gilt nur zusammen mit einem amtlichen Lichtbildausweis. Signalpistolen: siehe Sachkunde nach WaffG.',
        ),
      ].join(''),
    ),
  ],
  werte: {
    nachname: 'Brandt',
    vorname: 'Heike',
    geburtsdatum: '1966-03-17',
    geburtsort: 'Mölln',
    nummer: ['HL 118 / 2017', 'HL 118/2017'],
    ausgestelltAm: '2017-11-04',
    aussteller: [
      'Verband der Motorbootfahrer Holstein e. V.',
      'Verband der Motorbootfahrer Holstein',
      'Prüfungsausschuss Lübeck',
      'Verband der Motorbootfahrer Holstein e. V. Prüfungsausschuss Lübeck',
    ],
  },
};

/**
 * Mixes papers drawn above with the results of the form functions. ausweis, karte and
 * bootsfuehrerschein get no werte, only the holder's data, whereas landeskarte takes the numbered
 * fields and werte side by side, and these have to be kept in step by hand. Its field 3 holds
 * birth date and place in one string, which werte splits in two, and klassen lists the same
 * classes with spaces, commas and slashes. In the rows for karte the codes come fourth, so a class
 * with codes still needs its third entry; several codes share one string, parted by commas, as in
 * '79.03,79.04'.
 */
export const personenpapiere = [
  ausweis({
    name: 'identity card of a man who took a name, both sides',
    schrift: 'DejaVu Sans Condensed',
    muster: 2021,
    nachname: 'Nöldeke',
    geburtsname: 'Schmidt',
    vornamen: 'Carsten',
    geburtsdatum: '1976-12-01',
    geburtsort: 'Stadthagen',
    ausgestelltAm: '2023-07-19',
    gueltigBis: '2033-07-18',
    nummer: 'L5HF2CK7W',
    geschlecht: 'M',
    behoerde: 'Stadt Bückeburg',
    anschrift: ['31675 BÜCKEBURG', 'LANGE REIHE 4'],
  }),
  AUSWEIS_CH,
  PASS,
  karte({
    name: 'driving licence changed for an old one, with code 79, both sides',
    schrift: 'DejaVu Sans',
    nachname: 'Uhlig',
    vornamen: 'Maik',
    geburtsdatum: '1969-05-11',
    geburtsort: 'Freital',
    ausgestelltAm: '2024-10-30',
    gueltigBis: '2039-10-29',
    behoerde: 'LRA Pirna',
    nummer: 'N2107RT4K83',
    klassen: [
      ['AM', '1987-06-15'],
      ['A1', '1987-06-15', '', '79.05'],
      ['A', '1987-06-15', '', '79.03,79.04'],
      ['B', '1987-06-15'],
      ['C1', '1987-06-15', '', '171'],
      ['BE', '1987-06-15', '', '79.06'],
      ['C1E', '1987-06-15'],
      ['L', '1987-06-15', '', '174,175'],
    ],
  }),
  landeskarte({
    name: 'front of a Dutch driving licence',
    schrift: 'Nimbus Sans',
    land: 'NL',
    felder: [
      ['1', 'Hofstra'],
      ['2', 'Jelle Willem'],
      ['3', '19.06.1981 Sneek'],
      ['4a', '08.02.2022'],
      ['4b', '08.02.2032'],
      ['4c', 'Gemeente Súdwest-Fryslân'],
      ['5', '5180427713'],
      ['9', 'AM B BE'],
    ],
    werte: {
      nachname: 'Hofstra',
      vorname: 'Jelle Willem',
      geburtsdatum: '1981-06-19',
      geburtsort: 'Sneek',
      ausgestelltAm: '2022-02-08',
      gueltigBis: '2032-02-08',
      aussteller: ['Gemeente Súdwest-Fryslân', 'Súdwest-Fryslân'],
      nummer: '5180427713',
      klassen: ['AM B BE', 'AM, B, BE', 'AM/B/BE'],
    },
  }),
  bootsfuehrerschein({
    name: 'boat licence of a woman with a double name',
    schrift: 'DejaVu Sans Condensed',
    nachname: 'Albers-Freese',
    vornamen: 'Gesine',
    geburtsdatum: '1987-09-03',
    geburtsort: 'Aurich',
    ausgestelltAm: '2023-05-22',
    nummer: 'DSV-1307 744-0',
    binnen: 'Motor und Segel',
    see: 'Motor',
    aussteller: 'Prüfungsausschuss Emden',
  }),
  UBI,
  FACHKUNDE,
];
