/*
 * Nine papers about cars and boats are described as data, each with the sheets to draw and, in all
 * but the first, a handwritten `werte` with the facts they show. They come about in three ways:
 * `teilEins` gets a compact field text, `bogen` gets a style sheet with markup, and the others
 * join positioned fragments from helpers such as `an`, `kasten` and `felder`. In those lists the
 * background comes first so that later pieces lie on top of it. Some papers share a vehicle, so
 * its data must agree between them. The array at the end hands them all out.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { altzeilen } from '../../vordrucke/altschein.ts';
import {
  A4,
  A5,
  bogen,
  dienstsiegel,
  type Feld,
  felder,
  handschrift,
  KARTE,
  kasten,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { teilEins } from '../../vordrucke/zulassung.ts';

/**
 * Unlike its neighbours this record has no `werte` and no `seiten`; it hands everything to
 * `teilEins` as field codes and values. In the `felder` text a bar parts the entries and a colon
 * parts code from value, and no value here contains either sign. One entry may cover two codes, as
 * in P.2/P.4 with 70/5000. The 70 is the rated power, while the remark under 22 names a peak of
 * 150 kW. The vehicle number returns in `RUECKRUF`, so the two must be changed together.
 */
const ELEKTROAUTO = teilEins({
  name: 'registration certificate I of an electric car, printed too high',
  schrift: 'DejaVu Sans Mono',
  versatz: [-0.6, -1],
  halter: ['ACHTERBERG', 'LEONIE', 'ROSENHEIMER STR. 19', '83098 BRANNENBURG'],
  behoerde: 'Landkreis Rosenheim',
  am: '2025-02-06',
  nummer: 'RO18K00233190',
  naechsteHu: '02/2028',
  felder: `
    A: RO-LA 303E | B: 06.02.2025 | 2.1: 4951 | 2.2: AEV000013 | J: M1 | 4: AF00 | 3: 9
    E: WZLEZZE31SP006214 | D.1: ZELVA | D.2: E3 | Variante: EBJX1 / LR19 | D.3: VOLTINO LONG RANGE
    2: ZELVA AUTOMOBILE (D) | 5: FZ.Z.PERS.BEF.B. 8 SPL. | 14: EMISSIONSFREI
    P.3: ELEKTRO | 10: 0004 | 14.1: 0090 | L: 2 | 9: 1 | P.2/P.4: 70/5000 | T: 160
    18: 4261 | 19: 1809 | 20: 1568 | G: 1815 | V.7: 0 | F.1: 2260 | F.2: 2260 | 7.1: 1060
    7.2: 1230 | 8.1: 1060 | 8.2: 1230 | U.3: 67 | S.1: 5
    15.1: 215/55R18 95T | 15.2: 215/55R18 95T | R: GELB | 11: 2 | K: e1*2018/858*00331*04
    6: 18.07.2024 | 17: K | 16: RB118306
    22: ZU P.2 HOECHSTLEISTUNG 150 KW
  `,
});

/**
 * Each tuple gives x, y, the printed caption and the entry. The back is a grid with columns 14
 * apart, from 4 to 60, and rows 6 apart, from 3 to 39; a long value such as the chassis number
 * simply leaves the next columns free. On the front the fields start at x 30, clear of the chip
 * that `OESTERREICH` draws between 9 and 21, and only the bottom row goes back to the left edge.
 * `Record` with the two literal keys makes the compiler insist on both sides.
 */
const KARTENFELDER: Record<'vorn' | 'hinten', readonly Feld[]> = {
  vorn: [
    [30, 11, 'A  Kennzeichen', 'S 903 ZT'],
    [58, 11, 'I  Zulassungsdatum', '12.04.2019'],
    [30, 17, 'C1.1  Familienname', 'OBERHAUSER'],
    [30, 23, 'C1.2  Vorname(n)', 'JOHANNES LEOPOLD'],
    [30, 29, 'C1.3  Anschrift', 'GAISBERGSTRASSE 12, 5020 SALZBURG'],
    [30, 35, 'B  Erstmalige Zulassung', '12.04.2019'],
    [58, 35, 'C4  Zulassungsbesitzer', 'A EIGENTÜMER'],
    [4, 42, 'A2  Zulassungsstelle', '5012 SALZBURG'],
    [44, 42, 'A17  Dokumentennummer', 'ZK 2039 1188 04'],
  ],
  hinten: [
    [4, 3, 'D1  Marke', 'KESTREL'],
    [32, 3, 'D2  Type', 'CX / B2 / 5MA'],
    [60, 3, 'D3  Bezeichnung', 'CORVINA 1.5'],
    [4, 9, 'E  Fahrgestellnummer', 'ZKSCXB2A5K0090356'],
    [60, 9, 'J  Klasse', 'M1'],
    [4, 15, 'F1', '1890'],
    [18, 15, 'F2', '1880'],
    [32, 15, 'G', '1325'],
    [46, 15, 'S1', '5'],
    [60, 15, 'T', '203'],
    [4, 21, 'P1', '1498'],
    [18, 21, 'P2', '96'],
    [32, 21, 'P3  Kraftstoff', 'BENZIN'],
    [60, 21, 'R  Farbe', 'SILBER'],
    [4, 27, 'K  Genehmigung', 'E3*2007/46*0558*03'],
    [46, 27, 'O1 / O2', '1400 / 650'],
    [4, 33, 'V7', '129'],
    [18, 33, 'V9', 'EURO 6'],
    [32, 33, 'U1 / U2', '76 / 4125'],
    [60, 33, 'A5', 'PKW'],
    [4, 39, 'A14', '205/55R17 95V XL'],
  ],
};

/**
 * Both sides take their size from `KARTE` and the same options for `felder`, so a change of type
 * size has to be made twice to keep them alike. On the front the blue box precedes the white
 * letter, which would otherwise be covered. The back shows two maximum masses, F1 with 1890 and F2
 * with 1880, and `gesamtgewicht` is the second. `typ` may be the first part of the D2 entry or the
 * whole of it, and `kennzeichen` allows for the space or hyphen after the district letter.
 */
const OESTERREICH: Papier = {
  name: 'Austrian registration certificate as a card, both sides',
  artId: 'DE_FZV_ZB_I',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(20, 'rgb(90 150 110/.2)', '#e0ecdc,#f3f0dc'),
        an(14, 2.5, 7.5, 'ZULASSUNGSBESCHEINIGUNG TEIL I', 'font-weight:bold;color:#274'),
        an(14, 6, 4.5, 'REPUBLIK ÖSTERREICH    EUROPÄISCHE UNION', 'color:#274'),
        kasten(3, 2.5, 9, 6, 'background:#2b4c9b'),
        an(5.6, 3.6, 8, 'A', 'color:#fff'),
        kasten(9, 18, 12, 11, 'background:#c9a54a;border-radius:1.5mm;border:.2mm solid #8a6d20'),
        felder(KARTENFELDER.vorn, { klein: 4, gross: 6.8, abstand: 1.9, vordruck: 'color:#274' }),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(20, 'rgb(90 150 110/.2)', '#e0ecdc,#f3f0dc'),
        felder(KARTENFELDER.hinten, { klein: 4, gross: 6.8, abstand: 1.9, vordruck: 'color:#274' }),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: ['S 903 ZT', 'S-903 ZT', 'S-903ZT'],
    erstzulassung: '2019-04-12',
    marke: 'Kestrel',
    typ: ['CX', 'CX / B2 / 5MA'],
    modell: 'Corvina 1.5',
    fin: 'ZKSCXB2A5K0090356',
    gesamtgewicht: '1880',
    leergewicht: '1325',
    plaetze: '5',
    hoechstgeschwindigkeit: '203',
    hubraum: '1498',
    leistung: '96',
    kraftstoff: 'Benzin',
    nummer: 'ZK 2039 1188 04',
    aussteller: ['5012 Salzburg', 'Zulassungsstelle 5012 Salzburg'],
    ausgestelltAm: '2019-04-12',
  },
};

/**
 * The back is a plain list in which the row index sets the height: captions lie at 3.4 + i × 3.6
 * and values 0.4 higher, in larger type. The thirteenth row, i = 12, thus has its caption at 46.6
 * and its value at 46.2, and a further row would come 3.6 lower. In `werte` the units are dropped,
 * so '1360 kg' becomes '1360'. The first registration (B) and the registration to the present
 * holder (I) are years apart; `erstzulassung` takes the former and `ausgestelltAm` the latter. The
 * fuel may be given in Dutch or in German.
 */
const HOLLAND: Papier = {
  name: 'Dutch registration card, both sides',
  artId: 'DE_FZV_ZB_I',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(65, 'rgb(200 150 60/.2)', '#f6ecc6,#e9eef4'),
        an(4, 3, 8.5, 'KENTEKENBEWIJS', 'font-weight:bold'),
        an(40, 3, 4.6, 'KONINKRIJK DER NEDERLANDEN\nRegistration certificate  Part I'),
        kasten(6, 13, 12, 11, 'background:#c9a54a;border-radius:1.5mm'),
        felder(
          [
            [26, 11, '(A) Kenteken', 'KX-338-R'],
            [56, 11, '(I) Datum tenaamstelling', '27-10-2022'],
            [26, 18, '(D.1) Merk', 'ZELVA'],
            [56, 18, '(D.3) Handelsbenaming', 'PICCOLO'],
            [26, 25, '(D.2) Type / Variant / Uitvoering', 'PB / AXK / FM5'],
            [26, 32, '(E) Voertuigidentificatienummer', 'WZLPBAXKXJN201774'],
            [4, 39, '(B) Datum eerste toelating', '15-02-2018'],
            [44, 39, 'Documentnummer', '4 118 306 552'],
            [4, 46, 'Afgegeven door', 'RDW'],
          ],
          { klein: 4, gross: 7.5, abstand: 1.9 },
        ),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(65, 'rgb(200 150 60/.2)', '#f6ecc6,#e9eef4'),
        ...(
          [
            ['(J) Voertuigcategorie', 'M1'],
            ['(F.1) Techn. max. massa', '1360 kg'],
            ['(F.2) Toegestane max. massa', '1360 kg'],
            ['(G) Massa rijklaar', '975 kg'],
            ['(P.1) Cilinderinhoud', '999 cm³'],
            ['(P.2) Nettomaximumvermogen', '51 kW'],
            ['(P.3) Brandstof', 'Benzine'],
            ['(S.1) Zitplaatsen', '4'],
            ['(T) Maximumsnelheid', '160 km/h'],
            ['(R) Kleur', 'Rood'],
            ['(V.7) CO2', '98 g/km'],
            ['(V.9) Milieuklasse', 'EURO 6'],
            ['(K) Typegoedkeuring', 'e11*2007/46*0613*15'],
          ] as const
        ).flatMap(([titel, wert], i) => [
          an(5, 3.4 + i * 3.6, 5.5, titel),
          an(44, 3 + i * 3.6, 6.8, wert),
        ]),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: 'KX-338-R',
    erstzulassung: '2018-02-15',
    marke: 'Zelva',
    typ: ['PB', 'PB / AXK / FM5'],
    modell: 'Piccolo',
    fin: 'WZLPBAXKXJN201774',
    gesamtgewicht: '1360',
    leergewicht: '975',
    plaetze: '4',
    hoechstgeschwindigkeit: '160',
    hubraum: '999',
    leistung: '51',
    kraftstoff: ['Benzine', 'Benzin'],
    nummer: ['4 118 306 552', '4118306552'],
    aussteller: 'RDW',
    ausgestelltAm: '2022-10-27',
  },
};

/**
 * Marks what was typed into the form in `ALTSCHEIN`, as against the preprinted captions, which
 * keep the font of the record. It goes both to `an` and, as `eintrag`, to `altzeilen`, so the two
 * halves of the sheet look as if filled in by one printer. The font name is in single quotes,
 * since a double quote would end a style attribute written with double quotes.
 */
const NADELDRUCK = "font-family:'Nimbus Mono PS';font-weight:bold;color:#2b2b46";

const ALTSCHEIN: Papier = {
  name: 'vehicle licence from before 2005',
  artId: 'DE_FZV_ZB_I',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 148,
      hoehe: 106,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(90deg,#d9e0cf 0 46.7%,#a3ab98 47%,#d6ddcb 47.3%)"></div>',
        an(6, 5, 15, 'Fahrzeugschein', 'font-weight:bold'),
        an(6, 14, 6, 'Amtliches Kennzeichen'),
        an(12, 17, 15, 'UE-W 44H', NADELDRUCK),
        an(6, 27, 6, 'Name, Vorname, ggf. Geburtsname'),
        an(8, 30, 9, 'Witte, Susanne', NADELDRUCK),
        an(6, 37, 6, 'Wohnort, Straße, Haus-Nr.'),
        an(8, 40, 9, '29553 Bienenbüttel\nAm Osterberg 5', NADELDRUCK),
        an(6, 52, 6, 'Dieser Fahrzeugschein ist beim Betrieb'),
        an(6, 55, 6, 'des Fahrzeugs mitzuführen.'),
        an(6, 62, 9, 'Uelzen, 11.05.2004', NADELDRUCK),
        an(6, 68, 7, 'Landkreis Uelzen\nStraßenverkehrsamt'),
        dienstsiegel(42, 60, 20, 'Landkreis\nUelzen'),
        an(6, 84, 6, 'Nächste Hauptuntersuchung:   Stempel'),
        ...['08 2022', '08 2024', '08 2026'].map((wert, i) =>
          stempel(8 + i * 18, 90, i * 5 - 6, wert, 'font-size:9pt'),
        ),
        altzeilen(
          [72, 4, 72],
          6.5,
          {
            1: 'PKW OFFEN',
            2: 'ISAR-MOTORENWERK',
            3: 'TYP 14 CABRIOLET L',
            4: '1422057731',
            5: 'OTTO',
            6: '137',
            7: 'K37/4000',
            8: '1570',
            12: '4',
            13: '4140    1634    1330',
            14: '870',
            15: '1210',
            16: '500      -      710',
            18: '2',
            19: '1',
            20: '5.60-15          5.60-15',
            28: '650',
            29: '400',
            30: '82N',
            31: '78N',
            32: '14.08.1972',
          },
          { eintrag: NADELDRUCK },
        ),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: 'UE-W 44H',
    erstzulassung: '1972-08-14',
    marke: 'Isar-Motorenwerk',
    typ: 'Typ 14 Cabriolet L',
    modell: 'Typ 14 Cabriolet L',
    fin: '1422057731',
    gesamtgewicht: '1210',
    leergewicht: '870',
    plaetze: '4',
    hoechstgeschwindigkeit: '137',
    laenge: '4140',
    breite: '1634',
    hoehe: '1330',
    achsen: '2',
    hubraum: '1570',
    leistung: '37',
    kraftstoff: ['Otto', 'Benzin'],
    aussteller: ['Landkreis Uelzen', 'Landkreis Uelzen Straßenverkehrsamt'],
    ausgestelltAm: '2004-05-11',
  },
};

/** What stands on the line, and what is printed below it. */
const LINIEN: readonly (readonly [
  x: number,
  y: number,
  breite: number,
  wert: string,
  titel: string,
])[] = [
  [10, 40, 60, 'Tante Käthe', 'Name des Bootes / Name of the craft'],
  [78, 40, 58, 'Haren (Ems)', 'Heimathafen / Port of registry'],
  [10, 52, 60, 'Motorkreuzer', 'Art / Type'],
  [78, 52, 58, 'GRON-0583-M', 'Kennzeichen / Registration'],
  [10, 64, 60, 'De Vlieter, Terzool', 'Werft / Builder'],
  [78, 64, 26, '1989', 'Baujahr / Year'],
  [110, 64, 26, 'Stahl', 'Material'],
  [10, 76, 60, 'NL-VLT1040E989', 'Baunummer / Hull number'],
  [78, 76, 16, '10,40', 'Länge m'],
  [98, 76, 16, '3,45', 'Breite m'],
  [118, 76, 18, '1,05', 'Tiefgang m'],
  [10, 88, 60, 'Brandis 4.236, 1 Stück', 'Motor, Fabrikat und Anzahl / Engines'],
  [78, 88, 26, '61 kW', 'Leistung / Power'],
  [110, 88, 26, 'LD 70993', 'Motor-Nr.'],
  [10, 100, 126, 'Heinrich Schürkamp, Marktstraße 44, 48599 Gronau', 'Eigner / Owner'],
];

/**
 * Each entry of `LINIEN` becomes three pieces: the value 5 above the line, the line itself as a
 * box of height 0 with just a top border, and the caption 0.5 below. For the first entry that
 * means (11, 35), (10, 40) and (10, 40.5). A caption thus belongs to the value above it, and
 * whoever pairs it with the text below gets the wrong field. The engine line holds make and
 * quantity together, which `werte` splits into `motorFabrikat` and `motorAnzahl`. The hull number
 * is accepted with or without its hyphen.
 */
const BOOTSSCHEIN: Papier = {
  name: 'international certificate, captions below the values',
  artId: 'DE_IBS',
  schrift: 'DejaVu Serif',
  seiten: [
    {
      ...A5,
      inhalt: [
        '<div style="position:absolute;inset:0;background:#fdfbef"></div>',
        an(10, 8, 8, 'Motorboot-Ring Emsland e. V. im Deutschen Bootsbund'),
        an(10, 15, 15, 'Internationaler Bootsschein', 'font-weight:bold'),
        an(
          10,
          22,
          8,
          'International Certificate for Pleasure Craft\nCertificat international pour bateau de plaisance',
        ),
        an(110, 15, 8, 'Nr.') + an(116, 13.6, 12, '20583 M', "font-family:'Nimbus Mono PS'"),
        ...LINIEN.flatMap(([x, y, breite, wert, titel]) => [
          an(x + 1, y - 5, 10.5, wert, "font-family:'Nimbus Mono PS'"),
          kasten(x, y, breite, 0, 'border-top:.2mm solid #333'),
          an(x, y + 0.5, 5.5, titel),
        ]),
        an(10, 116, 9, 'Lingen, den 08.03.2024', "font-family:'Nimbus Mono PS'"),
        an(78, 116, 9, 'Gültig bis 07.03.2026', "font-family:'Nimbus Mono PS'"),
        stempel(14, 124, -5, 'Motorboot-Ring Emsland e. V.\nBootsscheinstelle'),
        an(74, 124, 18, handschrift('H. Korte')),
        an(
          10,
          146,
          7,
          'Änderungen sind der ausstellenden Stelle mitzuteilen. Dieser Schein ersetzt keinen Eigentumsnachweis\nund keine Zulassung nach den Vorschriften anderer Staaten.',
        ),
      ].join(''),
    },
  ],
  werte: {
    bootsname: 'Tante Käthe',
    heimathafen: ['Haren (Ems)', 'Haren'],
    kennzeichen: 'GRON-0583-M',
    typ: 'Motorkreuzer',
    marke: ['De Vlieter, Terzool', 'De Vlieter'],
    baujahr: '1989',
    baumaterial: 'Stahl',
    hin: ['NL-VLT1040E989', 'NLVLT1040E989'],
    laenge: '10.40',
    breite: '3.45',
    tiefgang: '1.05',
    motorAnzahl: '1',
    motorFabrikat: 'Brandis 4.236',
    motorNummer: 'LD 70993',
    leistung: '61',
    nummer: ['20583 M', '20583-M'],
    aussteller: ['Motorboot-Ring Emsland e. V.', 'Motorboot-Ring Emsland'],
    ausgestelltAm: '2024-03-08',
    gueltigBis: '2026-03-07',
  },
};

/**
 * The rule for `.ab` gives paragraphs and table one left edge, so they need only a `top`. Several
 * rows hold more than one fact: row 2 yields `typ` and `baumaterial`, row 4 `baujahr` and `marke`.
 * Row 5 lists length, breadth and depth of hold; the last is not a draught, so `werte` has no
 * `tiefgang`. `ausgestelltAm` comes from the line above the signature and not from row 9, which
 * tells when the ship was entered in the register.
 */
const SCHIFFSREGISTER: Papier = {
  name: 'certificate of the ship register, in running text',
  artId: 'DE_SCHIFFSREGISTER',
  schrift: 'C059',
  seiten: [
    bogen(
      A4,
      '.s{font-size:11pt;background:#f8f6ea} .s .ab{left:28mm} .s .liste{top:108mm;width:158mm} .s .liste td{padding:1.2mm 0} .s .liste td:first-child{width:8mm} .s .liste td:last-child{font-weight:bold}',
      `<p class="ab" style="top:18mm;font-size:12pt">Amtsgericht Stralsund
– Seeschiffsregister –</p>
      ${dienstsiegel(96, 16, 22, 'AG')}
      <p class="ab" style="top:48mm;font-size:22pt">Schiffszertifikat</p>
      <p class="ab" style="top:66mm;line-height:1.6">Es wird bezeugt, dass das Schiff

          <b style="font-size:15pt">WILDE HILDE</b>

im Seeschiffsregister des Amtsgerichts Stralsund unter der Nummer <b>SSR 1306</b>
eingetragen ist.</p>
      ${tabelle(
        [
          ['1.', 'Unterscheidungssignal', 'DFPK'],
          ['2.', 'Gattung und Hauptbaustoff', 'Segelschiff mit Hilfsmotor, Holz'],
          ['3.', 'Heimathafen', 'Stralsund'],
          ['4.', 'Jahr und Ort der Erbauung, Werft', '1931, Barth, Schiffbau Niejahr'],
          ['5.', 'Länge / Breite / Raumtiefe', '17,32 m / 4,61 m / 2,10 m'],
          ['6.', 'Raumgehalt (BRZ)', '31'],
          ['7.', 'Maschinenleistung', '92 kW'],
          ['8.', 'Eigentümer', 'Tina Rohloff, Krakow am See'],
          ['9.', 'Eingetragen am', '12.09.2008'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:196mm">Das Schiff hat das Recht, die Bundesflagge zu führen.</p>
      <p class="ab" style="top:212mm">Stralsund, den 2. November 2021</p>
      <p class="ab" style="top:222mm;font-size:17pt">${handschrift('Peplow')}</p>
      <p class="ab" style="top:232mm;font-size:9pt">Peplow, Justizamtsinspektorin
als Urkundsbeamtin der Geschäftsstelle</p>`,
    ),
  ],
  werte: {
    bootsname: 'Wilde Hilde',
    heimathafen: 'Stralsund',
    nummer: ['SSR 1306', '1306'],
    typ: ['Segelschiff mit Hilfsmotor', 'Segelschiff'],
    baumaterial: 'Holz',
    baujahr: '1931',
    marke: ['Schiffbau Niejahr', 'Niejahr'],
    laenge: '17.32',
    breite: '4.61',
    leistung: '92',
    aussteller: ['Amtsgericht Stralsund', 'Amtsgericht Stralsund – Seeschiffsregister'],
    ausgestelltAm: '2021-11-02',
  },
};

/**
 * The columns are made of spaces and line up because the font is monospaced; indenting these lines
 * in the source would shift them on the page. The two headings use the `font` shorthand, which
 * resets what it leaves out, so the second is not bold although the sheet is. As the report also
 * states the fee, 85,71 + 16,29 = 102,00, `werte` covers the invoice fields too, with the report
 * number in both roles. The next inspection is printed as month and year, so `gueltigBis` allows
 * the last day, the first day or the month alone. Plate and chassis number match `ALTSCHEIN`.
 */
const PRUEFBERICHT: Papier = {
  name: 'inspection report with defects, printed by needle',
  artId: 'DE_HAUPTUNTERSUCHUNG',
  schrift: 'Nimbus Mono PS',
  seiten: [
    bogen(
      A4,
      '.s{font-size:9.5pt;font-weight:bold} .s .ab{left:18mm}',
      `<p class="ab" style="top:14mm;font:bold 15pt 'Nimbus Sans';color:#b30000">FSV Nord</p>
      <p class="ab" style="top:21mm;font:9pt 'Nimbus Sans'">Fahrzeug-Sachverständigen-Vereinigung Nord GmbH, amtlich anerkannte Überwachungsorganisation</p>
      <p class="ab" style="top:36mm;line-height:1.45">UNTERSUCHUNGSBERICHT    HAUPTUNTERSUCHUNG (§29 STVZO)     BLATT 1/1

KENNZEICHEN  : UE-W 44H              BERICHTSNR. : 04-2608-7731
FAHRZEUGIDENT: 1422057731            ERSTZUL.    : 14.08.72
HERSTELLER   : ISAR-MOTORENWERK      SCHL.NR.    : 0905 000
FAHRZEUGART  : PKW OLDTIMER          KM-STAND    : 88214
PRUEFSTELLE  : UELZEN                DATUM/ZEIT  : 20.08.26 09:15
LETZTE HU    : 08.24                 PRUEFER     : 3306 HN

------------------------------------------------------------------

MAENGEL:
  GM  4.2.1   KENNZEICHENBELEUCHTUNG TEILWEISE OHNE FUNKTION
  GM  5.2.3   REIFEN ACHSE 2 POROES (BEGINNEND)

ERGEBNIS   :  GERINGE MAENGEL
PLAKETTE   :  ZUGETEILT
NAECHSTE HU:  08.28

DIE GERINGEN MAENGEL SIND UNVERZUEGLICH, SPAETESTENS INNERHALB
EINES MONATS BEHEBEN ZU LASSEN.

------------------------------------------------------------------

HU OLDTIMER OHNE AU          NETTO    85,71
                             MWST     16,29
                             GESAMT  102,00 EUR   BEZAHLT BAR</p>
      ${stempel(124, 186, -10, 'FSV Nord\nPrüfingenieur 3306')}
      <p class="ab" style="top:200mm;font-size:18pt;font-weight:normal">${handschrift('Hinz')}</p>`,
    ),
  ],
  werte: {
    aussteller: [
      'FSV Nord',
      'Fahrzeug-Sachverständigen-Vereinigung Nord GmbH',
      'Fahrzeug-Sachverständigen-Vereinigung Nord',
    ],
    ausgestelltAm: '2026-08-20',
    gueltigBis: ['2028-08-31', '2028-08-01', '2028-08'],
    kennzeichen: 'UE-W 44H',
    fin: '1422057731',
    erstzulassung: '1972-08-14',
    marke: 'Isar-Motorenwerk',
    nummer: '04-2608-7731',
    lieferant: [
      'FSV Nord',
      'Fahrzeug-Sachverständigen-Vereinigung Nord GmbH',
      'Fahrzeug-Sachverständigen-Vereinigung Nord',
    ],
    rechnungsnummer: '04-2608-7731',
    datum: '2026-08-20',
    betrag: '102.00',
  },
};

/**
 * The numbered boxes come from one list: a frame, a small caption and a typed value each. Boxes
 * below y 90 are 24 high and the others 13, which lets the rows meet without a gap, as 19 + 13 =
 * 32 and 96 + 24 = 120. The signature box has an empty value, and the signature is placed over it
 * afterwards at (120, 125). `artId` is null here, as in `RUECKRUF`, while the other records
 * written out in full name a kind. The holder's name is one line on the card but two fields in
 * `werte`.
 */
const GRUENE_KARTE: Papier = {
  name: 'international motor insurance card',
  artId: null,
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 210,
      hoehe: 148,
      inhalt: [
        '<div style="position:absolute;inset:0;background:#d5ead2"></div>',
        an(8, 5, 8, '1  INTERNATIONALE VERSICHERUNGSKARTE FÜR KRAFTVERKEHR', 'font-weight:bold'),
        an(
          8,
          9,
          7,
          'INTERNATIONAL MOTOR INSURANCE CARD / CARTE INTERNATIONALE D’ASSURANCE AUTOMOBILE',
        ),
        an(8, 13, 6, '2  Ausgestellt mit Ermächtigung des Deutschen Büros Grüne Karte e. V.'),
        ...(
          [
            [
              8,
              19,
              96,
              '3  GÜLTIG / VALID   vom / from            bis / to',
              '01.01.2026        31.12.2026',
            ],
            [104, 19, 98, '4  Länder-, Versicherer-Code und Nummer', 'D / 5904 / 31-220583-77'],
            [8, 32, 96, '5  Amtl. Kennzeichen / Registration No.', 'BL-TG 120'],
            [104, 32, 30, '6  Kategorie', 'A'],
            [134, 32, 68, '7  Fabrikat / Make of vehicle', 'LYNDEN'],
            [
              8,
              96,
              96,
              '9  Name und Anschrift des Versicherungsnehmers',
              'Thilo Gänsslen\nPanoramaweg 3, 72459 Albstadt',
            ],
            [
              104,
              96,
              98,
              '10  Ausgestellt von / Issued by',
              'Zollernalb Versicherungsverein a. G.\nFriedrichstraße 60, 72336 Balingen',
            ],
            [104, 120, 98, '11  Unterschrift des Versicherers / Signature of insurer', ''],
          ] as const
        ).flatMap(([x, y, breite, titel, wert]) => [
          kasten(x, y, breite, y > 90 ? 24 : 13),
          an(x + 1, y + 0.8, 5.5, titel),
          an(x + 3, y + 4.6, 10, wert, "font-family:'Nimbus Mono PS'"),
        ]),
        an(8, 47, 5.5, '8  RÄUMLICHE GELTUNG / TERRITORIAL VALIDITY'),
        ...'A B BG CY CZ D DK E EST F FIN GB GR H HR I IRL IS L LT LV M N NL P PL RO S SK SLO CH AL AND BIH BY IL IR MA MD MK MNE RUS SRB TN TR UA'
          .split(' ')
          .flatMap((land, i) => {
            // Lays the country codes out in rows of sixteen: the remainder gives the column and
            // the quotient the row. BY has index 34, so it lands in column 2 of row 2, at x 32.2
            // and y 77. The 46 codes fill three rows that end at y 90, just above the boxes that
            // start at 96. There is room for 48; one more would open a fourth row and run into
            // them.
            const [x, y] = [8 + (i % 16) * 12.1, 51 + Math.floor(i / 16) * 13];
            // The test compares whole codes, so IR is struck out while IRL is left as it is. A
            // code that is struck out keeps its cell, which shows that the country is listed but
            // not covered; the others get an empty style.
            const gestrichen = ['BY', 'IR', 'RUS'].includes(land)
              ? 'text-decoration:line-through'
              : '';
            // Two pieces per country are returned, and `flatMap` puts them singly into the
            // surrounding list. With `map` the pairs would stay nested, and the final `join('')`
            // would leave a comma between frame and text.
            return [kasten(x, y, 12.1, 13), an(x + 2, y + 3.5, 12, land, gestrichen)];
          }),
        an(120, 125, 18, 'Dr. Haug', "font-family:'Z003'"),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: 'BL-TG 120',
    marke: 'Lynden',
    nummer: ['D / 5904 / 31-220583-77', '31-220583-77'],
    nachname: 'Gänsslen',
    vorname: 'Thilo',
    aussteller: ['Zollernalb Versicherungsverein a. G.', 'Zollernalb Versicherungsverein'],
    gueltigBis: '2026-12-31',
  },
};

/**
 * A letter rather than a certificate, so its facts are scattered through running text and `werte`
 * is short. The head of the letter gives a month and a year but no day, and accordingly there is
 * no `ausgestelltAm`. Two codes could pass for its number, the one of the recall campaign and the
 * reference of the authority, and `nummer` admits either. `aussteller` and `lieferant` hold the
 * same three spellings and should be kept in step. The chassis number is that of `ELEKTROAUTO`, as
 * are the holder and the address.
 */
const RUECKRUF: Papier = {
  name: 'letter of a maker who calls a car back',
  artId: null,
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      '.s{font-size:9.5pt} .s .ab{left:25mm}',
      `<p class="ab" style="top:16mm;font-size:17pt;letter-spacing:3mm">ZELVA</p>
      <p class="ab" style="top:46mm;font-size:6.5pt">Zelva Automobile Deutschland GmbH · Kundenbetreuung · 85099 Ingolstadt</p>
      <p class="ab" style="top:52mm">Frau
Leonie Achterberg
Rosenheimer Straße 19
83098 Brannenburg</p>
      <p class="ab" style="top:86mm">Ingolstadt, im September 2026</p>
      <p class="ab" style="top:98mm;font-weight:bold">Wichtige Sicherheitsinformation – Rückrufaktion 93R7
Ihr Fahrzeug WZLEZZE31SP006214</p>
      <p class="ab" style="top:114mm">Sehr geehrte Frau Achterberg,

bei Fahrzeugen aus dem Bauzeitraum 11.2024 bis 03.2025 kann sich eine Steckverbindung der
Hochvoltbatterie lösen. Auch Ihr Fahrzeug ist betroffen.

Bitte vereinbaren Sie umgehend einen Termin bei einem Zelva-Partner. Die Arbeit dauert etwa
zwei Stunden und ist für Sie kostenlos. Ihre Anschrift haben wir vom Kraftfahrt-Bundesamt
erhalten (Referenz-Nr. 15118R).

Fragen beantworten wir gern unter 0800 000 93 07.

Mit freundlichen Grüßen


i. V. Marlene Oppelt                                      i. A. Jens Kurz</p>`,
    ),
  ],
  werte: {
    fin: 'WZLEZZE31SP006214',
    marke: 'Zelva',
    nummer: ['93R7', '15118R'],
    aussteller: ['Zelva Automobile Deutschland GmbH', 'Zelva Automobile Deutschland', 'Zelva'],
    lieferant: ['Zelva Automobile Deutschland GmbH', 'Zelva Automobile Deutschland', 'Zelva'],
  },
};

/**
 * A paper counts only once it is listed here, since the constants themselves are not exported.
 * They also have to be declared above this point: the array reads them while the module loads, and
 * a `const` read before its declaration throws. The same holds for `KARTENFELDER`, `NADELDRUCK`
 * and `LINIEN` with regard to the papers built from them.
 */
export const fahrzeugpapiere = [
  ELEKTROAUTO,
  OESTERREICH,
  HOLLAND,
  ALTSCHEIN,
  BOOTSSCHEIN,
  SCHIFFSREGISTER,
  PRUEFBERICHT,
  GRUENE_KARTE,
  RUECKRUF,
];
