/*
 * Builds printed sample documents for land vehicles and boats, and pairs the markup of a page with
 * werte, the facts on that page in normalised form. Dates turn from 03.06.2020 into 2020-06-03,
 * decimal commas into points, and an array in werte holds several spellings or readings of one
 * fact. Pages are laid out either as a joined list of positioned pieces or as one HTML sheet
 * passed to bogen, while two registration certificates leave the layout to a template function.
 * Some vehicles return in several documents, so their plate, chassis number and first registration
 * have to agree across constants. Everything is built once, while the module loads.
 */
import { an, type Papier } from '../../papier.ts';
import {
  A4,
  A5,
  bogen,
  dienstsiegel,
  type Feld,
  felder,
  handschrift,
  kasten,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { fahrzeugbrief } from '../../vordrucke/fahrzeugbrief.ts';
import { teilEins } from '../../vordrucke/zulassung.ts';

/**
 * The entries sit in one text block, parted by pipes and line breaks, with the code in front of
 * the first colon. Values may hold slashes, brackets and asterisks, and a code may too, as in
 * P.2/P.4 with 70/8750, but no value here holds a pipe or a colon, and a new one should keep to
 * that. There is no werte block in this call, so an entry changed here has no second copy beside
 * it. The document number repeats the issue date: OL, then 240328 for 2024-03-28, then 00417.
 * Change both together.
 */
const MOTORRAD = teilEins({
  name: 'registration certificate I of a motorcycle, printed too low',
  schrift: 'Nimbus Mono PS',
  versatz: [1.4, 1.1],
  halter: ['OSTERKAMP', 'MERLE', 'FRIEDHOFSTR. 21 B', '26121 OLDENBURG'],
  behoerde: 'Stadt Oldenburg',
  am: '2024-03-28',
  nummer: 'OL24032800417',
  felder: `
    A: OL-MO 92 | B: 11.05.2017 | 2.1: 4966 | 2.2: AFK000077 | J: L3e-A3 | 4: 0100 | 3: 7
    E: VTMRK08A9HA004417 | D.1: KESTREL | D.2: RK08 | Variante: A / 01 | D.3: ROADRUNNER 800
    2: KESTREL MOTO (I) | 5: KRAFTRAD | V.9: EURO 4 | 14: EURO 4 | P.3: BENZIN
    10: 0001 | 14.1: 0480 | P.1: 798 | L: 2 | 9: 1 | P.2/P.4: 70/8750 | T: 215 | 18: 2125
    19: 845 | 20: 1210 | G: 203 | Q: 0,34 | F.1: 410 | F.2: 410 | 7.1: 150 | 7.2: 265
    8.1: 150 | 8.2: 265 | U.1: 93 | U.2: 4375 | U.3: 77 | S.1: 2 | 15.1: 120/70ZR17 58W
    15.2: 180/55ZR17 73W | R: SCHWARZ | 11: 9 | K: e3*168/2013*00417*01 | 6: 02.12.2016
    17: K | 16: NH417088
  `,
});

/**
 * The same facts stand here twice and must be edited in pairs: technik has them as printed, in
 * capitals and with German dates, werte has them normalised. B with 03.06.2020 becomes
 * erstzulassung 2020-06-03, and D.2 yields two readings of typ, the leading FD and the full text.
 * Keys such as '4' or '1' look like integers, so JavaScript enumerates 1 to 6 in ascending order
 * ahead of A and B, whatever order they are written in. The inspection report and the insurer's
 * letter below describe this same camper van under the same plate.
 */
const BRIEF = fahrzeugbrief({
  name: 'registration certificate II of a camper van',
  schrift: 'Nimbus Mono PS',
  nummer: 'KX 417 260',
  halter: ['NOLTE', 'GISELA', 'RUHRSTRASSE 90', '59821 ARNSBERG'],
  am: '2023-05-16',
  behoerde: 'Hochsauerlandkreis',
  versatz: [0.8, -0.5],
  technik: {
    A: 'HSK-GN 417',
    B: '03.06.2020',
    '2.1': '4988',
    '2.2': 'AHF000219',
    J: 'M1',
    '4': 'SA',
    'D.1': 'TRAVIS',
    'D.2': 'FD / PAMX / L3H2-K',
    'D.3': 'ROAMER 600',
    '2': 'TRAVIS INDUSTRIE (F)',
    E: 'VTQFDAMFXL0417755',
    '3': '1',
    '5': 'SO.KFZ WOHNMOBIL',
    R: 'GRAU',
    'P.1': '2287',
    'P.2': '103',
    'P.3': 'DIESEL',
    K: 'e2*2007/46*0417*11',
    '6': '14.01.2020',
    '1': '2',
  },
  werte: {
    kennzeichen: 'HSK-GN 417',
    erstzulassung: '2020-06-03',
    marke: 'Travis',
    typ: ['FD', 'FD / PAMX / L3H2-K'],
    modell: 'Roamer 600',
    fin: 'VTQFDAMFXL0417755',
    hubraum: '2287',
    leistung: '103',
    kraftstoff: 'Diesel',
    nummer: 'KX 417 260',
    aussteller: 'Hochsauerlandkreis',
    ausgestelltAm: '2023-05-16',
  },
});

/**
 * The rows given to felder are x, y, caption and entry. They keep a pitch of 10 until the tyre
 * field, whose two lines push the next row from 110 to 116. The kasten of width 0 draws just its
 * left border, a rule from y 18 down to 140 that parts the columns starting at 8 and 56 from those
 * starting at 108. Two total weights are printed, and werte takes F.2 with 2230, not F.1 with
 * 2250. The payload fits that choice: 2230 minus 1619 gives 611. The background comes first in the
 * list because join keeps the order of the markup.
 */
const OESTERREICH: Papier = {
  name: 'Austrian registration certificate on paper',
  artId: 'DE_FZV_ZB_I',
  schrift: 'DejaVu Sans Mono',
  seiten: [
    {
      breite: 210,
      hoehe: 148,
      inhalt: [
        schutzgrund(15, 'rgb(200 160 60/.2)', '#f7eec2,#f9f4dc'),
        an(
          8,
          5,
          7,
          'REPUBLIK ÖSTERREICH          EUROPÄISCHE GEMEINSCHAFT          A',
          "font-family:'Nimbus Sans'",
        ),
        an(
          8,
          9.5,
          12,
          'ZULASSUNGSBESCHEINIGUNG TEIL I',
          "font-family:'Nimbus Sans';font-weight:bold",
        ),
        an(96, 11, 7, '(Zulassungsschein)', "font-family:'Nimbus Sans'"),
        kasten(103, 18, 0, 122, 'border-left:.15mm solid #997'),
        felder(
          [
            [8, 20, 'A  Behördliches Kennzeichen', 'B-417 KLF'],
            [56, 20, 'A2  Zulassungsstelle', '8041 BREGENZ'],
            [8, 30, 'B  Datum der erstmaligen Zulassung', '09.09.2018'],
            [56, 30, 'I  Datum der Zulassung', '22.11.2021'],
            [8, 40, 'C.1.1  Familienname oder Firmenbezeichnung', 'FEURSTEIN'],
            [8, 50, 'C.1.2  Vorname(n), akad. Grad', 'KATHARINA MARIA, MAG.'],
            [8, 60, 'C.1.3  Anschrift', 'GALLUSSTRASSE 41/7, 6900 BREGENZ'],
            [8, 70, 'C.4  Der Zulassungsbesitzer ist', 'A) EIGENTÜMER DES FAHRZEUGES'],
            [8, 80, 'A5  Art des Fahrzeuges', 'PERSONENKRAFTWAGEN'],
            [56, 80, 'J  Klasse', 'M1'],
            [8, 90, 'D.1  Marke', 'VIRELLA'],
            [56, 90, 'D.3  Handelsbezeichnung', 'COMBA 4X4'],
            [8, 100, 'D.2  Type / Variante / Version', '5N / ACCUNA / FD7'],
            [8, 110, 'E  Fahrgestellnummer', 'WVRZZZ5NZJW417093'],
            [8, 120, 'K  Genehmigungsnummer', 'E1*2007/46*0487*22'],
            [8, 130, 'A1  Nationaler Code', '199417'],
            [56, 130, 'A17  Belegnummer', 'VLV-2111-0417-22'],
            [108, 20, 'F.1  Höchste zul. Gesamtmasse', '2250'],
            [158, 20, 'F.2  Höchstes zul. Gesamtgewicht', '2230'],
            [108, 30, 'G  Eigengewicht / Masse in fahrbereitem Zustand', '1619'],
            [158, 30, 'A7  Höchste zul. Nutzlast', '611'],
            [108, 40, 'P.1  Hubraum cm³', '1968'],
            [142, 40, 'P.2  Leistung kW', '110'],
            [172, 40, 'P.3  Kraftstoff', 'DIESEL'],
            [108, 50, 'A10  Motortype', 'DFGA'],
            [158, 50, 'P.4  Nenndrehzahl', '3500'],
            [108, 60, 'S.1  Sitzplätze', '5'],
            [142, 60, 'S.2  Stehplätze', '-'],
            [172, 60, 'T  Höchstgeschw.', '200'],
            [108, 70, 'O.1  Anhängelast gebremst', '2500'],
            [158, 70, 'O.2  ungebremst', '750'],
            [108, 80, 'R  Farbe', 'GRÜN'],
            [142, 80, 'V.9  Schadstoffklasse', 'EURO 6'],
            [172, 80, 'V.7  CO2 g/km', '146'],
            [108, 90, 'U.1  Standgeräusch dB(A) / U.2 bei min-1', '73 / 2625'],
            [
              108,
              100,
              'A14  Reifen, Räder',
              '215/65R17 99V  7JX17 ET40\n235/55R18 100V 7JX18 ET43',
            ],
            [108, 116, 'A18  Auflagen, Bedingungen', 'ANHÄNGEVORRICHTUNG E13*55R-010417'],
          ],
          {
            klein: 5,
            gross: 8.5,
            abstand: 2.5,
            vordruck: "font-family:'Nimbus Sans'",
            versatz: [1, 0],
          },
        ),
        stempel(160, 126, -7, 'Alpsicher Versicherung\nZulassungsstelle 8041'),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: ['B-417 KLF', 'B-417KLF', 'B 417 KLF'],
    erstzulassung: '2018-09-09',
    marke: 'Virella',
    typ: ['5N', '5N / ACCUNA / FD7'],
    modell: 'Comba 4x4',
    fin: 'WVRZZZ5NZJW417093',
    gesamtgewicht: '2230',
    leergewicht: '1619',
    plaetze: '5',
    hoechstgeschwindigkeit: '200',
    hubraum: '1968',
    leistung: '110',
    kraftstoff: 'Diesel',
    nummer: ['VLV-2111-0417-22'],
    aussteller: ['Zulassungsstelle 8041', '8041 Bregenz', 'Zulassungsstelle 8041 Bregenz'],
    ausgestelltAm: '2021-11-22',
  },
};

/**
 * Captions carry numbers and several languages, and the rows follow their place on the page more
 * than their numbers, so 55 stands before 42. The weights depend on one another: 2400 minus 1890
 * is the payload 510, and 2400 plus the trailer load 2000 is the 4400 of field 35. Change one and
 * the others must follow. Make and type share one field, which is why marke, typ and modell accept
 * overlapping readings. From 5 / 2 seats werte keeps the total of 5. The inspection date
 * 12.09.2023 is printed as well but is neither the first registration nor the issue date.
 */
const SCHWEIZ: Papier = {
  name: 'Swiss vehicle licence',
  artId: null,
  schrift: 'Nimbus Mono PS',
  seiten: [
    {
      breite: 210,
      hoehe: 105,
      inhalt: [
        schutzgrund(62, 'rgb(120 120 130/.18)', '#dcdcd8,#ecebe6'),
        an(6, 4, 10, 'Fahrzeugausweis', "font-family:'Nimbus Sans';font-weight:bold"),
        an(
          38,
          4.6,
          6,
          'Permis de circulation\nLicenza di circolazione',
          "font-family:'Nimbus Sans'",
        ),
        an(80, 4, 14, 'CH', "font-family:'Nimbus Sans';font-weight:bold"),
        felder(
          [
            [
              6,
              13,
              '01-06  Name, Vornamen, Wohnort / Nom, prénoms, domicile',
              'Amstutz Reto\nBachweg 14\n3753 Oberwilen',
            ],
            [6, 34, '09  Versicherer / Assureur', 'Helvara Versicherungen'],
            [6, 43, '13  Kantonale Vermerke', 'Halterwechsel verboten (Code 178)'],
            [6, 62, 'A  Ausstellungsdatum / Délivré le', '17.04.2024'],
            [46, 62, 'Strassenverkehrsamt', 'Kanton Bern'],
            [108, 5, '15  Schild / Plaque / Targa', 'BE 417 208'],
            [160, 5, '16  Schildfarbe', 'weiss'],
            [108, 14, '18  Stammnummer / No matricule', '417.260.883'],
            [160, 14, '36  1. Inverkehrsetzung', '04.10.2019'],
            [108, 23, '19  Art des Fahrzeugs / Genre', 'Personenwagen'],
            [160, 23, '25  Karosserie', 'Kombi'],
            [108, 32, '21  Marke und Typ / Marque et type', 'Lynden V6 Cross D4'],
            [160, 32, '26  Farbe', 'blau'],
            [108, 41, '23  Fahrgestell-Nr. / Châssis no', 'YLD1ZAL2DL1041772'],
            [160, 41, '24  Typengenehmigung', '1LA4 17'],
            [108, 50, '27  Plätze total/vorne', '5 / 2'],
            [134, 50, '30  Leergewicht', '1890'],
            [160, 50, '33  Gesamtgewicht', '2400'],
            [186, 50, '31  Nutzlast', '510'],
            [108, 59, '35  Gewicht des Zuges', '4400'],
            [134, 59, '37  Hubraum cm³', '1969'],
            [160, 59, '76  Leistung kW', '140'],
            [186, 59, '72  Emission', 'B6d'],
            [108, 68, '38  Prüfung / Expertise', '12.09.2023  BE'],
            [134, 77, '55  Dachlast', '100'],
            [108, 77, '42  Anhängelast', '2000'],
          ],
          {
            klein: 4.6,
            gross: 9,
            abstand: 2.2,
            vordruck: "font-family:'Nimbus Sans';color:#444",
            versatz: [0.5, 0.2],
          },
        ),
        dienstsiegel(80, 70, 18, 'SVSA\nBern'),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: ['BE 417 208', 'BE 417208', 'BE-417208'],
    nummer: '417.260.883',
    erstzulassung: '2019-10-04',
    marke: ['Lynden', 'Lynden V6 Cross D4'],
    typ: ['V6 Cross D4', 'Lynden V6 Cross D4', 'Personenwagen'],
    modell: ['V6 Cross D4', 'Lynden V6 Cross D4', 'V6 Cross'],
    fin: 'YLD1ZAL2DL1041772',
    gesamtgewicht: '2400',
    leergewicht: '1890',
    plaetze: '5',
    hubraum: '1969',
    leistung: '140',
    ausgestelltAm: '2024-04-17',
    aussteller: ['Strassenverkehrsamt Kanton Bern', 'Kanton Bern', 'Strassenverkehrsamt'],
  },
};

/**
 * In the grid cells white-space is pre-line, so the \n after a caption becomes a visible break.
 * Continuation lines inside paragraphs start at column zero, since indentation would become part
 * of the string. The next inspection is printed as a month, 04 / 2028, hence three readings of
 * gueltigBis: last day, first day and bare month. The report states its own fee, so werte fills
 * the invoice keys too, with lieferant equal to aussteller and rechnungsnummer equal to nummer.
 * Brake deviations are relative to the stronger side: 412 against 398 is 14 / 412, about 3
 * percent.
 */
const PRUEFBERICHT: Papier = {
  name: 'inspection report with a grid and brake values',
  artId: 'DE_HAUPTUNTERSUCHUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8pt} .s .gitter{left:15mm;top:52mm;width:180mm} .s .gitter td{border:.15mm solid #777;padding:1mm 1.5mm;width:25%;white-space:pre-line}
      .s .bremse{left:15mm;top:150mm} .s .bremse td{border:.15mm solid #777;padding:.8mm 3mm;text-align:right} .s i{font-style:normal;font-size:5.5pt;color:#555}`,
      `<p class="ab" style="left:15mm;top:12mm;font-size:16pt;color:#00508c"><b>KFS</b> Prüfgesellschaft</p>
      <p class="ab" style="left:15mm;top:20mm">KFS Sachverständige mbH · Technische Prüfstelle Arnsberg · Zum Eichholz 5</p>
      <p class="ab" style="right:15mm;top:12mm;text-align:right">Bericht-Nr.
<b style="font-size:11pt">2604-17-088213</b></p>
      <p class="ab" style="left:15mm;top:32mm;font-size:13pt;font-weight:bold">Untersuchungsbericht</p>
      <p class="ab" style="left:15mm;top:39mm">über die Hauptuntersuchung gem. § 29 StVZO i. V. m. Nr. 1 Anl. VIII, einschl. Teiluntersuchung Abgas</p>
      <table class="ab gitter">
        <tr><td><i>Amtl. Kennzeichen</i>\n<b>HSK-GN 417</b></td><td><i>Fz-Ident-Nr.</i>\nVTQFDAMFXL0417755</td><td><i>Datum / Uhrzeit</i>\n16.04.2026 / 10:52</td><td><i>Prüfort</i>\nArnsberg</td></tr>
        <tr><td><i>Fahrzeugart</i>\nSo.Kfz Wohnmobil</td><td><i>Hersteller</i>\n4988 TRAVIS</td><td><i>Typ</i>\nAHF FD</td><td><i>Erstzulassung</i>\n03.06.2020</td></tr>
        <tr><td><i>Laufleistung</i>\n71.440 km</td><td><i>letzte HU</i>\n04/2024</td><td><i>zul. Gesamtmasse</i>\n3500 kg</td><td><i>Auftraggeber</i>\nReisemobil-Technik Sauerland</td></tr>
      </table>
      <p class="ab" style="left:15mm;top:90mm;font-size:10pt">Festgestellte Mängel:
<b>keine</b></p>
      <p class="ab" style="left:15mm;top:104mm;font-size:10pt">Hinweise:
Reifen Achse 1 bald verbraucht (2,6 mm)</p>
      <p class="ab" style="left:15mm;top:120mm;font-size:11pt">Ergebnis:  <b>ohne festgestellte Mängel</b>          Nächste HU:  <b>04 / 2028</b></p>
      <p class="ab" style="left:15mm;top:143mm">Bremsprüfung (daN)</p>
      <table class="ab bremse"><tr><td></td><td>links</td><td>rechts</td><td>Abw. %</td></tr><tr><td>Achse 1</td><td>412</td><td>398</td><td>3</td></tr><tr><td>Achse 2</td><td>287</td><td>291</td><td>1</td></tr><tr><td>Feststell.</td><td>204</td><td>196</td><td>4</td></tr></table>
      <p class="ab" style="left:110mm;top:152mm">Abgas: Trübung 0,04 m⁻¹ (Soll 0,50)
OBD: keine Einträge
SW-Version 7.41.7</p>
      <p class="ab" style="left:15mm;top:192mm">Entgelt HU mit AU: 154,70 € (brutto), Barzahlung über Werkstatt</p>
      <p class="ab" style="left:15mm;top:212mm">Dipl.-Ing. (FH) M. Rüther, Prüfingenieur</p>
      ${dienstsiegel(90, 204, 26, 'KFS 0417')}
      <p class="ab" style="left:15mm;bottom:12mm;font-size:6pt">Der Bericht ist bis zur nächsten Hauptuntersuchung aufzubewahren. Er ist zuständigen Personen auszuhändigen (§ 29 Abs. 10 StVZO).</p>`,
    ),
  ],
  werte: {
    aussteller: ['KFS Prüfgesellschaft', 'KFS Sachverständige mbH', 'KFS'],
    ausgestelltAm: '2026-04-16',
    gueltigBis: ['2028-04-30', '2028-04-01', '2028-04'],
    kennzeichen: 'HSK-GN 417',
    fin: 'VTQFDAMFXL0417755',
    erstzulassung: '2020-06-03',
    marke: 'Travis',
    typ: ['FD', 'AHF FD'],
    gesamtgewicht: '3500',
    nummer: '2604-17-088213',
    lieferant: ['KFS Prüfgesellschaft', 'KFS Sachverständige mbH', 'KFS'],
    rechnungsnummer: '2604-17-088213',
    datum: '2026-04-16',
    betrag: '154.70',
  },
};

/**
 * One style rule sets left to 9mm for the class ab, so the paragraphs state just their top. The
 * vehicle is the one from the Austrian registration certificate above: plate, chassis number and
 * first registration have to stay equal in both, and the plate has the same three spellings. The
 * punched month 09 / 2027 gives three readings of gueltigBis, and the tolerance of minus 1 to plus
 * 4 months is not added to it. Of the four result boxes one is ticked. No price is printed, so
 * werte has lieferant and datum but no betrag. The signature takes its size from its paragraph.
 */
const PICKERL: Papier = {
  name: 'Austrian inspection report',
  artId: null,
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A5,
      `.s{font-size:8.5pt} .s .ab{left:9mm} .s .gitter{top:44mm;width:130mm} .s .gitter td{border-bottom:.15mm solid #999;padding:1mm}`,
      `<p class="ab" style="top:8mm">KFZ-Technik Rhomberg e.U.
Quellenstraße 88, 6900 Bregenz
Ermächtigte Stelle Nr. V-0417</p>
      <p class="ab" style="top:25mm;font-size:12pt;font-weight:bold">Gutachten gemäß § 57a Abs. 4 KFG 1967</p>
      <p class="ab" style="top:33mm">Gutachten-Nr. 26-00417    Tag der Begutachtung: 21.09.2026</p>
      <table class="ab gitter">
        <tr><td>Kennzeichen</td><td><b>B-417 KLF</b></td><td>Plakette Nr.</td><td>TK 884 170</td></tr>
        <tr><td>Marke, Type</td><td>VIRELLA 5N</td><td>Erstzulassung</td><td>09.09.2018</td></tr>
        <tr><td>Fahrgestell-Nr.</td><td>WVRZZZ5NZJW417093</td><td>km-Stand</td><td>96.120</td></tr>
      </table>
      <p class="ab" style="top:78mm">☒ ohne Mängel     ☐ mit leichten Mängeln     ☐ mit schweren Mängeln     ☐ Gefahr im Verzug

Das Fahrzeug entspricht den Erfordernissen der Verkehrs- und Betriebssicherheit.
Lochung der Plakette: <b>09 / 2027</b>          Toleranz: - 1 / + 4 Monate</p>
      <p class="ab" style="top:112mm">Abgastest:  CO –    Trübung 0,11 m-1    Bremsen Achse 1: 3,1 / 3,0 kN</p>
      <p class="ab" style="top:140mm">Bregenz, 21.09.2026</p>
      <p class="ab" style="top:146mm;font-size:16pt">${handschrift('Rhomberg')}</p>
      <p class="ab" style="top:156mm;font-size:6.5pt">geeignete Person</p>`,
    ),
  ],
  werte: {
    aussteller: ['KFZ-Technik Rhomberg e.U.', 'KFZ-Technik Rhomberg'],
    ausgestelltAm: '2026-09-21',
    gueltigBis: ['2027-09-30', '2027-09-01', '2027-09'],
    kennzeichen: ['B-417 KLF', 'B-417KLF', 'B 417 KLF'],
    fin: 'WVRZZZ5NZJW417093',
    erstzulassung: '2018-09-09',
    marke: 'Virella',
    typ: '5N',
    nummer: '26-00417',
    lieferant: ['KFZ-Technik Rhomberg e.U.', 'KFZ-Technik Rhomberg'],
    datum: '2026-09-21',
  },
};

/**
 * The premium is the sum of the rows above it: 188,40 plus 402,75 plus 14,90 makes 606,05, which
 * werte holds as 606.05. A changed row needs a new total in both places. Several dates compete on
 * the page, and the letter's own, 28 November 2025, fills both ausgestelltAm and datum, not the
 * start of the premium, the debit day or the last day for notice. The bold tag splits the company
 * name in the letterhead, so a spelling with a space is listed too. The rule for re must stay
 * behind the one for ab: both are equally specific, and the later left wins.
 */
const VERSICHERUNG: Papier = {
  name: 'letter of a vehicle insurer with the next premium',
  artId: null,
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      '.s{font-size:10pt} .s .ab{left:24mm} .s .re{left:132mm;font-size:8.5pt;text-align:left} .s .liste{top:132mm;width:162mm} .s .liste td{padding:1mm 0} .s .liste td:last-child{text-align:right}',
      `<p class="ab" style="top:14mm;font-size:18pt;color:#a3142e"><b>Sauerland</b>Direkt</p>
      <p class="ab" style="top:22mm;font-size:8pt">Versicherung Aktiengesellschaft</p>
      <p class="ab" style="top:52mm">Frau
Gisela Nolte
Ruhrstraße 90
59821 Arnsberg</p>
      <p class="ab re" style="top:52mm">Ihre Versicherungsnummer
<b>K 417.260.883-1</b>

Ihre Ansprechpartnerin
Frau Hüttemann, Tel. 02931 000-417

28. November 2025</p>
      <p class="ab" style="top:98mm;font-weight:bold">Ihre Kfz-Versicherung: Beitrag ab 1. Januar 2026</p>
      <p class="ab" style="top:108mm">Sehr geehrte Frau Nolte,
vielen Dank, dass Sie uns Ihr Wohnmobil HSK-GN 417 anvertrauen.
So setzt sich Ihr neuer Beitrag zusammen:</p>
      <table class="ab liste">
        <tr><td>Haftpflicht, SF 22</td><td>188,40 €</td></tr>
        <tr><td>Vollkasko mit 500 € Selbstbeteiligung, SF 20</td><td>402,75 €</td></tr>
        <tr><td>Schutzbrief</td><td>14,90 €</td></tr>
        <tr><td><b>Jahresbeitrag inkl. 19 % Versicherungsteuer</b></td><td><b>606,05 €</b></td></tr>
      </table>
      <p class="ab" style="top:168mm">Wir buchen den Beitrag am 2. Januar 2026 von Ihrem Konto ab. Sie können den Vertrag
bis zum 30. November 2025 kündigen.

Mit freundlichen Grüßen
Ihre SauerlandDirekt</p>`,
    ),
  ],
  werte: {
    kennzeichen: 'HSK-GN 417',
    nummer: 'K 417.260.883-1',
    aussteller: [
      'SauerlandDirekt',
      'SauerlandDirekt Versicherung Aktiengesellschaft',
      'Sauerland Direkt',
    ],
    ausgestelltAm: '2025-11-28',
    lieferant: [
      'SauerlandDirekt',
      'SauerlandDirekt Versicherung Aktiengesellschaft',
      'Sauerland Direkt',
    ],
    datum: '2025-11-28',
    betrag: '606.05',
  },
};

/**
 * A row is x, y, caption and entry. The left half of the folded sheet uses x 6 and 42, the right
 * half 80 and 112, and the fold lies at 74, half of the 148 page width. Numbering runs down the
 * left half from 1 to 8 and then goes on at the top right with 9. Rows are 9 apart, from 24 to 69.
 * An entry at x 6 has 36 of width before it meets a neighbour at 42, one at x 80 has 32 before
 * 112, so long entries such as owner and address stand alone in their row.
 */
const BOOTSFELDER: readonly Feld[] = [
  [6, 24, '1  Name des Bootes / Name of craft', 'MISTRAL'],
  [6, 33, '2  Heimathafen / Home port', 'Lindau (Bodensee)'],
  [6, 42, '3  Art des Bootes / Type of craft', 'Segelyacht mit Hilfsmotor'],
  [6, 51, '4  Hersteller / Make', 'Adriane Yachten'],
  [42, 51, '5  Modell / Model', 'A 41'],
  [6, 60, '6  Baujahr / Year built', '2007'],
  [42, 60, '7  Baunummer / HIN', 'SI-ADR41088G707'],
  [6, 69, '8  Baumaterial / Hull material', 'GFK'],
  [80, 24, '9  Länge / Length', '12,35 m'],
  [112, 24, '10  Breite / Beam', '3,99 m'],
  [80, 33, '11  Tiefgang / Draught', '1,95 m'],
  [112, 33, '12  Verdrängung', '8,6 t'],
  [80, 42, '13  Motor / Engine', 'Nordmar 4JH'],
  [112, 42, '14  Motor-Nr.', 'E 41702'],
  [80, 51, '15  Leistung / Power', '39,6 kW'],
  [112, 51, '16  Segelfläche', '84 m²'],
  [80, 60, '17  Eigner / Owner', 'Lauterbach, Dietrich'],
  [80, 69, '18  Anschrift / Address', 'Isarweg 4, 85748 Garching'],
];

/**
 * The first piece of markup paints the whole sheet, with a narrow dark band at 50 percent as the
 * fold, and stands before the text so that it lies beneath. Below the fields, whose last row
 * starts at 69, the right half continues at 80 with the dates and the left half at 84 with the
 * notice, so one more row at the same pitch would land at 78, close to the dates. Entries lose
 * their unit and comma in werte: 12,35 m becomes 12.35. Certificate and hull numbers are listed in
 * several spellings because spaces and hyphens are easily read differently.
 */
const BOOTSSCHEIN: Papier = {
  name: 'international certificate, folded, numbers before the captions',
  artId: 'DE_IBS',
  schrift: 'DejaVu Sans',
  seiten: [
    {
      breite: 148,
      hoehe: 105,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(90deg,#e6eef6 0 49.6%,#aebccb 50%,#e9f0f7 50.4%)"></div>',
        an(6, 5, 11, 'Internationaler Bootsschein', 'font-weight:bold;color:#123c7c'),
        an(6, 10.5, 6, 'International Certificate for Pleasure Craft'),
        an(6, 15, 8, 'Nr. B 041 772-S', 'font-weight:bold'),
        an(80, 5, 7, 'Allgemeiner Yachtverband Süd e. V.\nReferat Bootsscheine, München'),
        felder(BOOTSFELDER, {
          klein: 4.8,
          gross: 8,
          abstand: 2.5,
          vordruck: 'color:#456',
          eintrag: "font-family:'Nimbus Mono PS';font-weight:bold",
        }),
        an(80, 80, 7, 'Ausgestellt am 19.05.2025\nGültig bis 18.05.2027'),
        dienstsiegel(122, 78, 20, 'AYS'),
        an(
          6,
          84,
          5.5,
          'Dieser Schein ist kein Nachweis der Befähigung\ndes Führers und kein Eigentumsnachweis.',
        ),
      ].join(''),
    },
  ],
  werte: {
    bootsname: 'Mistral',
    heimathafen: ['Lindau (Bodensee)', 'Lindau'],
    marke: 'Adriane Yachten',
    baujahr: '2007',
    typ: ['Segelyacht mit Hilfsmotor', 'A 41', 'Segelyacht'],
    modell: 'A 41',
    hin: ['SI-ADR41088G707', 'SIADR41088G707'],
    baumaterial: 'GFK',
    laenge: '12.35',
    breite: '3.99',
    tiefgang: '1.95',
    verdraengung: '8.6',
    motorFabrikat: 'Nordmar 4JH',
    motorNummer: 'E 41702',
    leistung: '39.6',
    nummer: ['B 041 772-S', 'B041772-S', 'B 041 772 S'],
    aussteller: ['Allgemeiner Yachtverband Süd e. V.', 'Allgemeiner Yachtverband Süd'],
    ausgestelltAm: '2025-05-19',
    gueltigBis: '2027-05-18',
  },
};

/**
 * Several rows put two facts in one cell, and werte takes them apart: Ahrenkiel / 1994 gives marke
 * and baujahr, 5,20 m / 2,05 m gives laenge 5.20 and breite 2.05 with the final zero kept, and
 * Suwako, 29,4 kW gives motorFabrikat and leistung. Plate and certificate number both contain 417,
 * as HB-M 417 and 417/2022, and belong to different keys. The last-child rule sets the entries in
 * a typewriter face of 10pt beside captions that inherit 8.5pt. The sheet size is passed as an
 * object, 105 by 148, where other documents pass a named format.
 */
const KLEINFAHRZEUG: Papier = {
  name: 'small craft registration, typed beside the captions',
  artId: 'DE_WSA_KLEINFAHRZEUG',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      { breite: 105, hoehe: 148 },
      `.s{font-size:8.5pt;background:#eef1e2} .s .ab{left:8mm} .s .liste{top:52mm;width:90mm} .s .liste td{padding:.9mm 0;border-bottom:.1mm dotted #555}
      .s .liste td:last-child{font:10pt 'Nimbus Mono PS';width:48mm}`,
      `<p class="ab" style="top:8mm">Wasserstraßen- und Schifffahrtsamt
Weser-Jade-Nordsee
Dienstort Bremen</p>
      <p class="ab" style="top:25mm;font-size:12pt;font-weight:bold;white-space:pre-line">Ausweis
über die Zuteilung eines amtlichen
Kennzeichens für Kleinfahrzeuge</p>
      <table class="ab liste">
        <tr><td>Amtliches Kennzeichen</td><td><b>HB-M 417</b></td></tr>
        <tr><td>Ausweis Nr.</td><td>417/2022</td></tr>
        <tr><td>Eigentümer</td><td>Merle Osterkamp</td></tr>
        <tr><td>Wohnort</td><td>26121 Oldenburg</td></tr>
        <tr><td>Fahrzeugart</td><td>offenes Motorboot</td></tr>
        <tr><td>Name des Fahrzeugs</td><td>Spökenkieker</td></tr>
        <tr><td>Fabrikat / Baujahr</td><td>Ahrenkiel / 1994</td></tr>
        <tr><td>Bau- oder Schalennummer</td><td>AK 520-88</td></tr>
        <tr><td>Länge / Breite</td><td>5,20 m / 2,05 m</td></tr>
        <tr><td>Motor, Nutzleistung</td><td>Suwako, 29,4 kW</td></tr>
        <tr><td>Motornummer</td><td>04002-710417</td></tr>
      </table>
      <p class="ab" style="top:125mm">Bremen, den 09.05.2022</p>
      <p class="ab" style="top:131mm;font-size:6.5pt">Im Auftrag</p>
      ${dienstsiegel(72, 119, 20, 'WSA')}`,
    ),
  ],
  werte: {
    kennzeichen: 'HB-M 417',
    nummer: '417/2022',
    ausgestelltAm: '2022-05-09',
    aussteller: [
      'Wasserstraßen- und Schifffahrtsamt Weser-Jade-Nordsee',
      'Wasserstraßen- und Schifffahrtsamt Weser-Jade-Nordsee Dienstort Bremen',
    ],
    bootsname: 'Spökenkieker',
    typ: 'offenes Motorboot',
    marke: 'Ahrenkiel',
    baujahr: '1994',
    hin: 'AK 520-88',
    laenge: '5.20',
    breite: '2.05',
    motorFabrikat: 'Suwako',
    leistung: '29.4',
    motorNummer: '04002-710417',
  },
};

/**
 * Captions are plain text, while the filled-in values pass through hand. The crew rows come from
 * nested map calls, and both joins use an empty string, because an array placed directly in a
 * template would put commas between the cells. Four people are listed, but werte describes the
 * skipper in the first row. His birth cell holds date and place together and is split there.
 * Two-digit years resolve to different centuries: 2. 12. 68 becomes 1968-12-02, and 12. 8. 26
 * becomes 2026-08-12. Boat name and registration repeat those of the international certificate,
 * where the latter is the nummer.
 */
const CREWLISTE: Papier = {
  name: 'crew list filled in by hand',
  artId: null,
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      { breite: 297, hoehe: 210 },
      `.s{font-size:10pt} .s .ab{left:15mm} .s .liste{top:52mm;width:267mm} .s .liste td{border:.2mm solid #333;padding:1.5mm 2mm;height:9mm} .s .hand{font-size:14pt}`,
      `<p class="ab" style="top:12mm;font-size:17pt;font-weight:bold">CREWLISTE / CREW LIST / POPIS POSADE</p>
      <p class="ab" style="top:24mm">Schiffsname / Vessel: ${hand('Mistral')}        Flagge / Flag: ${hand('D')}        Kennzeichen / Reg. No.: ${hand('B 041 772-S')}</p>
      <p class="ab" style="top:35mm">Hafen / Port: ${hand('Vrsina')}        Datum / Date: ${hand('12. 8. 26')}        Nächster Hafen / Next port: ${hand('Komiža')}</p>
      <table class="ab liste">
        <tr><td>Nr.</td><td>Name / Surname</td><td>Vorname / Given name</td><td>Geb.-Datum, -Ort / Date, place of birth</td><td>Pass / Passport No.</td><td>Funktion</td></tr>
        ${[
          ['1', 'Lauterbach', 'Dietrich', '2. 12. 68 Überlingen', 'C4TX81L0R', 'Skipper'],
          ['2', 'Lauterbach', 'Renate', '17. 5. 71 Lindau', 'C4TX90M2K', 'Crew'],
          ['3', 'Amstutz', 'Reto', '30. 1. 66 Thun', 'X0417728', 'Crew'],
          ['4', 'Amstutz', 'Vreni', '8. 8. 69 Bern', 'X0417729', 'Crew'],
        ]
          .map((zeile) => `<tr>${zeile.map((wert) => `<td>${hand(wert)}</td>`).join('')}</tr>`)
          .join('')}
      </table>
      <p class="ab" style="top:150mm">Unterschrift des Schiffsführers / Signature of skipper: ${hand('D. Lauterbach')}</p>`,
    ),
  ],
  werte: {
    bootsname: 'Mistral',
    kennzeichen: 'B 041 772-S',
    nachname: 'Lauterbach',
    vorname: 'Dietrich',
    geburtsdatum: '1968-12-02',
    geburtsort: 'Überlingen',
    ausgestelltAm: '2026-08-12',
    datum: '2026-08-12',
  },
};

/**
 * Wraps the result of handschrift in a span so that the sheet's own rule for the class hand can
 * set the size. That rule, 14pt, stands in the style of the crew list, and in another sheet the
 * class would have no effect without a rule of its own. CREWLISTE calls this while the module
 * loads, above the place where it is declared. That works because function declarations are
 * hoisted. As a const arrow function it would throw a ReferenceError at import, unless moved above
 * CREWLISTE.
 */
function hand(text: string): string {
  return `<span class="hand">${handschrift(text)}</span>`;
}

/**
 * The one export, so a document reaches other modules just by being listed here, and a new
 * constant has to be added by hand. BOOTSFELDER is absent because it is a part of BOOTSSCHEIN, not
 * a document. The order is that of the declarations: papers for road vehicles first, then the two
 * boat registrations and the crew list. The elements are finished objects, not factories, so
 * whoever imports the list shares them, and a change made to one would show everywhere.
 */
export const fahrzeugpapiere = [
  MOTORRAD,
  BRIEF,
  OESTERREICH,
  SCHWEIZ,
  PRUEFBERICHT,
  PICKERL,
  VERSICHERUNG,
  BOOTSSCHEIN,
  KLEINFAHRZEUG,
  CREWLISTE,
];
