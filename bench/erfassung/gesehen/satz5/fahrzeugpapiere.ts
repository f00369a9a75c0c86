/*
 * Holds drawn papers for vehicles and boats as data, pairing page markup with the values readable
 * on it. Two papers are made by passing field values to teilEins and fahrzeugbrief; the others lay
 * out their own pages, through bogen or as positioned pieces joined into inhalt. Texts end up as
 * HTML, which is why the French page writes its angle brackets as entities. Some papers describe
 * the same vehicle: ALTBRIEF and PRUEFBERICHT share plate, vehicle number and first registration,
 * WOHNWAGEN and EVB the plate, so an edit to one belongs in the other too.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { altzeilen } from '../../vordrucke/altschein.ts';
import {
  A4,
  bogen,
  dienstsiegel,
  handschrift,
  KARTE,
  kasten,
  schutzgrund,
  stempel,
} from '../../vordrucke/bausteine.ts';
import { fahrzeugbrief } from '../../vordrucke/fahrzeugbrief.ts';
import { teilEins } from '../../vordrucke/zulassung.ts';

/**
 * felder is compact text made of pairs of code and value, parted by a bar or by the line end, so a
 * value should contain neither. The call passes no werte, unlike the one for TEIL_ZWEI. Notations
 * differ by place: am is written year first, field B day first, and naechsteHu as month and year.
 * B, 09.04.2013, is the first registration, while am is the day of this certificate, eight years
 * later. With one axle (L is 1), the axle loads 7.1 and 8.1 equal the total masses F.1 and F.2,
 * 1350, so these four belong together.
 */
const WOHNWAGEN = teilEins({
  name: 'registration certificate I of a caravan, printed askew',
  schrift: 'Nimbus Mono PS',
  versatz: [2.2, 0.4],
  halter: ['OSTENDORP', 'FRIEDHELM', 'HAHLER WEG 8', '32427 MINDEN'],
  behoerde: 'Kreis Minden-Lübbecke',
  am: '2021-06-30',
  nummer: 'MI0630210558',
  naechsteHu: '06/2027',
  felder: `
    A: MI-FO 558 | B: 09.04.2013 | 2.1: 4929 | 2.2: ACW000187 | J: O1 | 4: 0800 | 3: 5
    E: WEHZZZ46ZDD118820 | D.1: EICHHORN | D.2: 460 | Variante: L / TK2 | D.3: HEIDELERCHE 460 LT
    2: EICHHORN CARAVAN (D) | 5: ANHAENGER WOHNWAGEN | L: 1 | T: 100 | 18: 6640 | 19: 2200
    20: 2580 | G: 1085 | 13: 100 | F.1: 1350 | F.2: 1350 | 7.1: 1350 | 8.1: 1350
    15.1: 185/65R14 93N | R: WEISS | 11: 0 | K: e1*2007/46*0718*01 | 6: 11.10.2012 | 17: K
    16: EB204411 | 22: TEMPO 100 GEM. 9.AUSN-VO STVO
  `,
});

/**
 * halter keeps four lines in the order name, first name, street and town; a firm has no first
 * name, so the second line is a dash and must stay, or the address would move up. Keys of technik
 * such as '4' or '1' look like whole numbers, and JavaScript lists those first in ascending order
 * whatever the written order, so nothing may depend on the order of this object. werte repeats by
 * hand what technik says in another notation: B, 19.09.2022, becomes 2022-09-19, and P.1 and P.2
 * become hubraum and leistung.
 */
const TEIL_ZWEI = fahrzeugbrief({
  name: 'registration certificate II of a firm',
  schrift: 'DejaVu Sans Mono',
  nummer: 'NB 906 614',
  halter: ['HAUSBOOTE RÖBEL ANKE ZIEROW E.K.', '-', 'MÜRITZPROMENADE 20', '17207 RÖBEL/MÜRITZ'],
  am: '2022-09-19',
  behoerde: 'Mecklenburgische Seenplatte',
  versatz: [-0.4, 0.9],
  technik: {
    A: 'MÜR-HB 20',
    B: '19.09.2022',
    '2.1': '4988',
    '2.2': 'BKD000064',
    J: 'N1',
    '4': 'BE',
    'D.1': 'TRAVIS',
    'D.2': 'PK / PKD4 / DC-L',
    'D.3': 'PLATEAU PICK-UP',
    '2': 'TRAVIS INDUSTRIE (F)',
    E: 'VTQPKDDCLN2066142',
    '3': '8',
    '5': 'LKW OFFENER KASTEN',
    R: 'BRAUN',
    'P.1': '1996',
    'P.2': '125',
    'P.3': 'DIESEL',
    K: 'e2*2018/858*00206*02',
    '6': '30.05.2022',
    '1': '0',
  },
  werte: {
    kennzeichen: 'MÜR-HB 20',
    erstzulassung: '2022-09-19',
    marke: 'Travis',
    typ: ['PK', 'PK / PKD4 / DC-L'],
    modell: 'Plateau Pick-up',
    fin: 'VTQPKDDCLN2066142',
    hubraum: '1996',
    leistung: '125',
    kraftstoff: 'Diesel',
    nummer: 'NB 906 614',
    aussteller: ['Mecklenburgische Seenplatte', 'Landkreis Mecklenburgische Seenplatte'],
    ausgestelltAm: '2022-09-19',
  },
});

/**
 * Style for the entries filled in on ALTBRIEF; captions stay in the page's own font. It reaches
 * the page in two ways, as the last argument of an for the upper box and as eintrag in the options
 * of altzeilen for the numbered lines, so a change here alters both alike. FLAGGE spells out a
 * similar style inline, without the colour, and does not follow this constant.
 */
const NADELDRUCK = "font-family:'Nimbus Mono PS';font-weight:bold;color:#2b2b46";

const ALTBRIEF: Papier = {
  name: 'vehicle title from before 2005',
  artId: 'DE_FZV_ZB_II',
  schrift: 'C059',
  seiten: [
    {
      ...A4,
      inhalt: [
        schutzgrund(48, 'rgb(110 130 150/.2)', '#dfe6ea,#eef0ea'),
        an(16, 12, 24, 'Fahrzeugbrief', 'font-weight:bold;letter-spacing:.6mm'),
        an(144, 11, 7, 'Nr. des Briefes'),
        an(142, 15, 17, 'GT 331874', 'color:#a33;font-weight:bold'),
        an(
          16,
          25,
          8,
          'Der Brief dient zur Sicherung des Eigentums am Fahrzeug. Er ist sorgfältig, nicht im Fahrzeug, aufzubewahren.',
        ),
        kasten(16, 32, 178, 62),
        an(18, 33, 7, 'Amtliches Kennzeichen') + an(22, 37, 15, 'SR-VM 115', NADELDRUCK),
        an(100, 33, 7, 'Zugeteilt am') + an(104, 37, 12, '03.07.2001', NADELDRUCK),
        an(18, 46, 7, 'Name, Vorname'),
        an(22, 50, 11, 'Moosreiner, Valentin', NADELDRUCK),
        an(18, 58, 7, 'Anschrift'),
        an(22, 62, 11, '94315 Straubing, Regensburger Str. 2', NADELDRUCK),
        an(100, 72, 10, 'Stadt Straubing\nZulassungsstelle'),
        dienstsiegel(150, 66, 25, 'Stadt\nStraubing'),
        kasten(16, 98, 178, 38),
        an(18, 99, 7, 'Amtliches Kennzeichen'),
        an(18, 110, 7, 'Name, Vorname'),
        an(18, 122, 7, 'Anschrift'),
        an(16, 142, 11, 'Beschreibung des Fahrzeugs', 'font-weight:bold'),
        altzeilen(
          [16, 149, 178],
          8.2,
          {
            1: 'PKW KOMBILIMOUSINE',
            2: 'LYNDEN (S)',
            3: 'W 740',
            4: 'YLD745883R0331874',
            5: 'OTTO/GKAT',
            6: '195',
            7: 'K121/5400',
            8: '2316',
            12: '5',
            13: '4785        1750        1460',
            14: '1425',
            15: '1970',
            16: '960          -          1050',
            18: '2',
            19: '1',
            20: '195/65R15 91V       195/65R15 91V',
            28: '1600',
            29: '700',
            30: '79N',
            31: '74N',
            32: '26.05.1994',
          },
          { klein: 6, gross: 10, eintrag: NADELDRUCK },
        ),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: 'SR-VM 115',
    erstzulassung: '1994-05-26',
    marke: ['Lynden', 'Lynden (S)'],
    typ: 'W 740',
    modell: 'W 740',
    fin: 'YLD745883R0331874',
    gesamtgewicht: '1970',
    leergewicht: '1425',
    plaetze: '5',
    hoechstgeschwindigkeit: '195',
    laenge: '4785',
    breite: '1750',
    hoehe: '1460',
    achsen: '2',
    hubraum: '2316',
    leistung: '121',
    kraftstoff: ['Otto/GKAT', 'Otto', 'Benzin'],
    nummer: 'GT 331874',
    aussteller: ['Stadt Straubing', 'Stadt Straubing Zulassungsstelle'],
    ausgestelltAm: '2001-07-03',
  },
};

/** Codes and values alone; what they mean is printed on the back. */
const FRANKREICH: Papier = {
  name: 'French registration certificate, codes without captions',
  artId: 'DE_FZV_ZB_I',
  schrift: 'Nimbus Mono PS',
  seiten: [
    {
      breite: 210,
      hoehe: 130,
      inhalt: [
        schutzgrund(30, 'rgb(90 130 180/.18)', '#e3ebf3,#f3efe4'),
        an(
          10,
          5,
          8,
          'RÉPUBLIQUE FRANÇAISE        COMMUNAUTÉ EUROPÉENNE',
          "font-family:'Nimbus Sans'",
        ),
        an(
          10,
          10,
          13,
          'CERTIFICAT D’IMMATRICULATION',
          "font-family:'Nimbus Sans';font-weight:bold",
        ),
        ...(
          [
            [10, 20, 'A', 'GX-220-KE'],
            [70, 20, 'B', '14/09/2021'],
            [10, 27, 'C.1', 'LE GALL CAMILLE'],
            [10, 33, 'C.4a', 'EST LE PROPRIETAIRE DU VEHICULE'],
            [10, 39, 'C.3', '6 VENELLE DU PORT\n      29999 PLOUZEC'],
            [10, 52, 'D.1', 'TRAVIS'],
            [10, 58, 'D.2', 'K1PB2AXC'],
            [70, 58, 'D.2.1', 'M10TRVVP0118820'],
            [10, 64, 'D.3', 'PETREL'],
            [10, 70, 'E', 'VTQK1PB2AM0220661'],
            [10, 76, 'F.1', '1620'],
            [45, 76, 'F.2', '1620'],
            [80, 76, 'F.3', '2820'],
            [10, 82, 'G', '1165'],
            [45, 82, 'G.1', '1090'],
            [80, 82, 'J', 'M1'],
            [10, 88, 'J.1', 'VP'],
            [45, 88, 'J.2', 'AB'],
            [80, 88, 'J.3', 'CI'],
            [118, 20, 'K', 'e2*2007/46*0639*28'],
            [118, 26, 'P.1', '1199'],
            [155, 26, 'P.2', '74'],
            [118, 32, 'P.3', 'ES'],
            [155, 32, 'P.6', '5'],
            [118, 38, 'Q', ''],
            [155, 38, 'S.1', '5'],
            [118, 44, 'S.2', ''],
            [155, 44, 'U.1', '75'],
            [118, 50, 'U.2', '4125'],
            [155, 50, 'V.7', '121'],
            [118, 56, 'V.9', 'EURO6'],
            [118, 62, 'X.1', 'VISITE AVANT LE 14/09/2027'],
            [118, 72, 'Y.1', '275.00'],
            [155, 72, 'Y.3', '0.00'],
            [118, 78, 'Y.4', '11.00'],
            [155, 78, 'Y.5', '2.76'],
            [118, 84, 'Y.6', '288.76'],
            [118, 92, 'I', '02/03/2024'],
          ] as const
        ).flatMap(([x, y, code, wert]) => [
          an(x, y + 0.8, 6.5, code, "font-family:'Nimbus Sans'"),
          an(x + 9, y, 9, wert),
        ]),
        an(
          10,
          98,
          8,
          'Numéro de formule 2024BD90661        Certificat délivré le 02/03/2024',
          "font-family:'Nimbus Sans'",
        ),
        an(
          10,
          110,
          12,
          'CRFRAGX220KE2VTQK1PB2AM0220661&lt;&lt;2109144M1\nTRAVIS&lt;&lt;&lt;&lt;&lt;&lt;PETREL&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;2024BD906614&lt;&lt;&lt;&lt;',
          "font-family:'OCR B'",
        ),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: 'GX-220-KE',
    erstzulassung: '2021-09-14',
    marke: 'Travis',
    typ: 'K1PB2AXC',
    modell: 'Petrel',
    fin: 'VTQK1PB2AM0220661',
    gesamtgewicht: '1620',
    leergewicht: '1165',
    plaetze: '5',
    hubraum: '1199',
    leistung: '74',
    kraftstoff: ['ES', 'Benzin'],
    nummer: '2024BD90661',
    ausgestelltAm: '2024-03-02',
  },
};

/**
 * No row gives a year of build; baujahr 2022 agrees with the last two digits of the hull number,
 * which stand for the model year in this international format. ausgestelltAm is the signing date
 * 14-03-2022, while 11.02.2020 belongs to the certificate whose number is recorded as nummer. The
 * cell 3,30 m / 1,54 m splits into laenge and breite. hin is listed with and without the hyphen,
 * and leistung as 11.0 and 11, since both forms mean the same value. The two tables share the
 * class liste for their look; hersteller and boot add just the top edge.
 */
const CE_ERKLAERUNG: Papier = {
  name: 'declaration of conformity of an inflatable boat',
  artId: 'EU_CE_WATERCRAFT',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .ab{left:18mm} .s .hersteller{top:32mm} .s .boot{top:86mm} .s .liste{width:174mm} .s .liste td{border:.15mm solid #555;padding:1mm 2mm} .s .liste td:first-child{width:74mm;background:#eee}`,
      `<p class="ab" style="top:14mm;font-size:14pt;font-weight:bold">EU-Konformitätserklärung für Sportboote</p>
      <p class="ab" style="top:22mm">gemäß Richtlinie 2013/53/EU / EU Declaration of Conformity of recreational craft        CE</p>
      ${tabelle(
        [
          ['Name des Herstellers', 'Nordlys Gummibåde ApS'],
          ['Anschrift', 'Industrivej 33, 5599 Hesselby, Dänemark'],
          ['Bevollmächtigter', 'Campingbedarf Thöle, Meppen'],
          ['Notifizierte Stelle, Nr.', 'Maritim Prüfinstitut, 0999'],
          ['Bescheinigung Nr., Datum', 'MPI-B-20455, 11.02.2020'],
          ['Angewandtes Modul', '☐ A   ☒ A1   ☐ B+C   ☐ G   ☐ H'],
        ],
        'ab liste hersteller',
      )}
      <p class="ab" style="top:80mm;font-weight:bold">BESCHREIBUNG DES BOOTES</p>
      ${tabelle(
        [
          ['Nummer des Bootskörpers (WIN)', 'DK-NLY04418C222'],
          ['Marke', 'Nordlys'],
          ['Typ oder Nummer', 'Ternen 330'],
          ['Bootstyp', 'Schlauchboot, fester Boden'],
          ['Werkstoff', 'PVC'],
          ['Rumpflänge L / Rumpfbreite B', '3,30 m / 1,54 m'],
          ['Entwurfskategorie', 'C'],
          ['Höchstzulässige Motorleistung', '11,0 kW'],
          ['Höchstzahl der Personen', '5'],
        ],
        'ab liste boot',
      )}
      <p class="ab" style="top:152mm;line-height:1.5">Diese Konformitätserklärung wird unter alleiniger Verantwortung des Herstellers ausgestellt.
Ich erkläre im Namen des Herstellers, dass das oben bezeichnete Boot alle Anforderungen erfüllt.</p>
      <p class="ab" style="top:172mm">Name und Funktion:  Mette Kjærgaard, Direktør
Ort und Datum:  Hesselby, 14-03-2022</p>
      <p class="ab" style="top:184mm;font-size:18pt">${handschrift('M. Kjærgaard')}</p>`,
    ),
  ],
  werte: {
    marke: 'Nordlys',
    typ: ['Ternen 330', 'Schlauchboot, fester Boden', 'Schlauchboot'],
    modell: 'Ternen 330',
    hin: ['DK-NLY04418C222', 'DKNLY04418C222'],
    baujahr: '2022',
    baumaterial: 'PVC',
    laenge: '3.30',
    breite: '1.54',
    leistung: ['11.0', '11'],
    plaetze: '5',
    nummer: 'MPI-B-20455',
    aussteller: ['Nordlys Gummibåde ApS', 'Nordlys Gummibåde', 'Maritim Prüfinstitut'],
    ausgestelltAm: '2022-03-14',
  },
};

/**
 * Caption i sits at 78 + i * 14 mm and its value 4.6 mm lower, so the seventh value is at 166.6
 * mm; an eighth would be at 180.6 mm and collide with the sentence at 182 mm. The flag is three
 * boxes of 27 by 5.4 mm whose top edges, 18, 23.4 and 28.8 mm, lie exactly one height apart, so
 * the stripes meet. One row carries hull number and year together, which werte splits into hin and
 * baujahr. gueltigBis is one day short of eight years after ausgestelltAm.
 */
const FLAGGE: Papier = {
  name: 'flag certificate',
  artId: null,
  schrift: 'Nimbus Roman',
  seiten: [
    {
      ...A4,
      inhalt: [
        schutzgrund(90, 'rgb(60 90 140/.12)', '#eaf0f5,#f6f5ee'),
        kasten(10, 10, 190, 277, 'border:1mm double #345'),
        an(20, 18, 12, 'Bundesrepublik Deutschland\nFederal Republic of Germany'),
        kasten(160, 18, 27, 5.4, 'background:#111'),
        kasten(160, 23.4, 27, 5.4, 'background:#c8102e'),
        kasten(160, 28.8, 27, 5.4, 'background:#f3c300'),
        an(20, 46, 26, 'Flaggenzertifikat'),
        an(20, 57, 12, 'Certificate of Nationality        Nr. F 22918'),
        ...(
          [
            ['Name des Schiffes / Name of ship', 'SEETEUFEL'],
            ['Heimathafen / Port of registry', 'Bremerhaven'],
            ['Funkrufzeichen / Call sign', 'DK 4418'],
            ['Art / Type', 'Segelyacht'],
            ['Bau-Nr., Baujahr / Hull No., year', 'FR-ABP09331J203, 2003'],
            ['Länge über alles / Length overall', '9,87 m'],
            ['Eigentümer / Owner', 'Friedhelm Ostendorp, Minden'],
          ] as const
        ).flatMap(([titel, wert], i) => [
          an(20, 78 + i * 14, 9, titel),
          an(24, 82.6 + i * 14, 13, wert, "font-family:'Nimbus Mono PS';font-weight:bold"),
        ]),
        an(
          20,
          182,
          11,
          'Das Schiff ist nach dem Flaggenrechtsgesetz berechtigt, die Bundesflagge zu führen.\nThe ship is entitled to fly the federal flag.',
        ),
        an(20, 200, 12, 'Gültig bis / Valid until:  22.04.2031'),
        an(20, 214, 12, 'Hamburg, den 23.04.2023\nBundesamt für Seeschifffahrt und Hydrographie'),
        an(20, 230, 18, handschrift('i. A. Lorenzen')),
        dienstsiegel(140, 208, 32, 'BSH'),
      ].join(''),
    },
  ],
  werte: {
    bootsname: 'Seeteufel',
    heimathafen: 'Bremerhaven',
    typ: 'Segelyacht',
    hin: ['FR-ABP09331J203', 'FRABP09331J203'],
    baujahr: '2003',
    laenge: '9.87',
    nummer: ['F 22918', '22918'],
    aussteller: 'Bundesamt für Seeschifffahrt und Hydrographie',
    ausgestelltAm: '2023-04-23',
    gueltigBis: '2031-04-22',
  },
};

/**
 * The rule for .rand has to come after the one for .ab: both are equally specific and set left, so
 * the later one wins and moves the side column to 140 mm. Cells are split up for werte: 4,95 m x
 * 2,00 m gives laenge and breite, and the engine cell gives einbauart, motorFabrikat, motorNummer
 * and leistung. ausgestelltAm is the date under Datum, 13.05.2025, not that of the application,
 * the payment or the birth. The plate is also the tail of the office's reference, so nummer lists
 * the full reference and the plate alone.
 */
const KLEINFAHRZEUG: Papier = {
  name: 'letter that assigns the number of a small craft',
  artId: 'DE_WSA_KLEINFAHRZEUG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .ab{left:24mm} .s .rand{left:140mm;font-size:7.5pt;top:44mm} .s .liste{top:128mm;width:120mm} .s .liste td{padding:.8mm 0}`,
      `<p class="ab" style="top:14mm;font-size:11pt;font-weight:bold">Wasserstraßen- und Schifffahrtsamt
Spree-Havel</p>
      <p class="ab" style="top:48mm">Frau
Selma Hartwig
Karl-Marx-Allee 91
10243 Berlin</p>
      <p class="ab rand">Mehringdamm 129, 10965 Berlin

Ihr Antrag vom
27.04.2025

Mein Zeichen
3.2-332.3/B-KX 906

Datum
<b>13.05.2025</b></p>
      <p class="ab" style="top:96mm;font-weight:bold">Zuteilung eines Kennzeichens für ein Kleinfahrzeug
Ausweis nach § 3 der Kleinfahrzeugkennzeichnungsverordnung</p>
      <p class="ab" style="top:110mm">Sehr geehrte Frau Hartwig,
Ihrem Fahrzeug wird hiermit das Kennzeichen  <b style="font-size:13pt">B-KX 906</b>  zugeteilt.</p>
      ${tabelle(
        [
          ['Art des Fahrzeugs', 'Konsolenboot'],
          ['Hersteller, Baujahr', 'Havelwerft Ketzin, 2018'],
          ['Rumpfnummer', 'DE-HVK00906A818'],
          ['Länge x Breite', '4,95 m x 2,00 m'],
          ['Antrieb', 'Außenbordmotor Suwako, Nr. 06003-221188, 44,1 kW'],
          ['Eigentümerin', 'Selma Hartwig, geb. 23.01.1989'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:168mm">Führen Sie diesen Ausweis an Bord mit. Das Kennzeichen ist beidseitig am Bug in mindestens
10 cm hohen Zeichen anzubringen. Die Gebühr von 18,00 € haben Sie am 05.05.2025 bezahlt.

Mit freundlichen Grüßen
Im Auftrag

Noack</p>
      ${dienstsiegel(120, 188, 26, 'WSA')}`,
    ),
  ],
  werte: {
    kennzeichen: 'B-KX 906',
    nummer: ['3.2-332.3/B-KX 906', 'B-KX 906'],
    typ: 'Konsolenboot',
    marke: ['Havelwerft Ketzin', 'Havelwerft'],
    baujahr: '2018',
    hin: ['DE-HVK00906A818', 'DEHVK00906A818'],
    laenge: '4.95',
    breite: '2.00',
    motorFabrikat: 'Suwako',
    motorNummer: '06003-221188',
    leistung: '44.1',
    einbauart: ['Außenbord', 'Außenbordmotor', 'Außenborder'],
    aussteller: 'Wasserstraßen- und Schifffahrtsamt Spree-Havel',
    ausgestelltAm: '2025-05-13',
  },
};

/**
 * The front shows bare numbers 1 to 15 beside the values, and the back explains them, so
 * renumbering one side means renumbering the other. werte follows that key: 2 is gueltigBis,
 * 2027-04-30, and 15 is ausgestelltAm, 2022-05-02. Entry 12 is split into the count, motorAnzahl
 * 2, and the make in motorFabrikat. Entry 13, 2 x 22 kW, can be read as the power of one engine or
 * of both, so leistung lists 22, 44 and 2 x 22. The order in seiten puts the front first.
 */
const BOOTSSCHEIN: Papier = {
  name: 'international certificate as a plastic card, both sides',
  artId: 'DE_IBS',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      ...KARTE,
      inhalt: [
        schutzgrund(140, 'rgb(200 150 0/.14)', '#fdf3c4,#e7eef5'),
        an(4, 3, 8.5, 'Internationaler Bootsschein', 'font-weight:bold'),
        an(4, 6.8, 5, 'International Certificate for Pleasure Craft'),
        an(58, 3, 5, 'Automobil- und Boots-Club\nSektion Wassersport'),
        ...(
          [
            [4, 11, '1', 'AB-30558-M'],
            [44, 11, '2', '30.04.2027'],
            [4, 16, '3', 'Fischreiher'],
            [44, 16, '4', 'Röbel/Müritz'],
            [4, 21, '5', 'Hausboot'],
            [44, 21, '6', 'Prahmbau Plau'],
            [4, 26, '7', '2016'],
            [44, 26, '8', 'DE-PPL11200B616'],
            [4, 31, '9', '11,20 m'],
            [24, 31, '10', '4,05 m'],
            [44, 31, '11', '0,65 m'],
            [4, 36, '12', '2 x Brandis 3.110'],
            [44, 36, '13', '2 x 22 kW'],
            [4, 41, '14', 'Zierow, Anke'],
            [4, 46, '15', '02.05.2022'],
          ] as const
        ).flatMap(([x, y, nummer, wert]) => [an(x, y + 0.8, 4.5, nummer), an(x + 4, y, 7.5, wert)]),
      ].join(''),
    },
    {
      ...KARTE,
      inhalt: [
        schutzgrund(140, 'rgb(200 150 0/.14)', '#fdf3c4,#e7eef5'),
        an(
          4,
          4,
          5,
          '1   Nummer / Number\n2   Gültig bis / Valid until\n3   Bootsname / Name of craft\n4   Heimathafen / Home port\n5   Bootstyp / Type of craft\n6   Hersteller / Manufacturer\n7   Baujahr / Year built\n8   Rumpfnummer / Hull number',
        ),
        an(
          44,
          4,
          5,
          '9    Länge / Length\n10  Breite / Beam\n11  Tiefgang / Draught\n12  Motor / Engine\n13  Leistung / Power\n14  Halter / Owner\n15  Ausgestellt am / Issued',
        ),
        an(
          4,
          30,
          4.8,
          'Dieser Bootsschein ist kein Nachweis über das Eigentum und keine Zulassung.\nVerlust bitte melden: Automobil- und Boots-Club, 80686 München.\nThis card is no proof of ownership.',
        ),
      ].join(''),
    },
  ],
  werte: {
    nummer: ['AB-30558-M', 'AB-30558 M'],
    gueltigBis: '2027-04-30',
    bootsname: 'Fischreiher',
    heimathafen: ['Röbel/Müritz', 'Röbel'],
    typ: 'Hausboot',
    marke: 'Prahmbau Plau',
    baujahr: '2016',
    hin: ['DE-PPL11200B616', 'DEPPL11200B616'],
    laenge: '11.20',
    breite: '4.05',
    tiefgang: '0.65',
    motorAnzahl: '2',
    motorFabrikat: 'Brandis 3.110',
    leistung: ['22', '44', '2 x 22'],
    aussteller: ['Automobil- und Boots-Club', 'Automobil- und Boots-Club Sektion Wassersport'],
    ausgestelltAm: '2022-05-02',
  },
};

/**
 * This report is also a bill, so werte holds two sets of keys for the same facts: nummer and
 * rechnungsnummer are the protocol number, ausgestelltAm and datum the day of inspection,
 * aussteller and lieferant the testing body. Change them in pairs. betrag is 148,75, which is
 * 125,00 plus 19 % or 23,75; the 24,90 is the price of a later visit, due by 14.10.2026. The .re
 * rule must follow .ab to win, and its left:auto lifts the 16 mm left edge so that the block hangs
 * at the right margin.
 */
const PRUEFBERICHT: Papier = {
  name: 'inspection report without a sticker, to be shown again',
  artId: 'DE_HAUPTUNTERSUCHUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .ab{left:16mm} .s .re{left:auto;right:16mm} .s .kopf{top:40mm;width:178mm;background:#eef3e2} .s .kopf td{padding:1.2mm 2mm} .s .kopf td:nth-child(odd){color:#555;font-size:7.5pt}
      .s .maengel{top:104mm;width:178mm} .s .maengel td{border-bottom:.15mm solid #888;padding:1.2mm 0}`,
      `<p class="ab" style="top:12mm;font-size:20pt;color:#4b7f1b;font-weight:bold">ÜPA</p>
      <p class="ab" style="top:21mm">Überwachungs- und Prüfanstalt Ostbayern e. V.</p>
      <p class="ab re" style="top:14mm;text-align:right;font-size:11pt">Nachweis über die Hauptuntersuchung
<span style="font-size:8pt">Protokoll UPA-331-26/14709</span></p>
      ${tabelle(
        [
          ['Kennzeichen', '<b>SR-VM 115</b>', 'Prüftag', '14.09.2026, 16:40 Uhr'],
          ['FIN', 'YLD745883R0331874', 'Prüfstelle', 'Straubing, Äußere Passauer Str. 60'],
          ['Erstzulassung', '26.05.1994', 'Fahrzeug', 'Lynden W 740 (9101 / 552)'],
          ['Wegstrecke', '287.300 km', 'HU fällig seit', '08/2026'],
        ],
        'ab kopf',
      )}
      <p class="ab" style="top:82mm;font-size:13pt;font-weight:bold;color:#a11">Erhebliche Mängel – keine Plakette</p>
      <p class="ab" style="top:90mm">Bitte lassen Sie die Mängel beheben und stellen Sie das Fahrzeug bis spätestens <b>14.10.2026</b> wieder vor.</p>
      ${tabelle(
        [
          ['EM', '1.1.14', 'Bremsscheiben Achse 1: Verschleißgrenze erreicht'],
          ['EM', '6.1.1', 'Längsträger hinten rechts: durchgerostet'],
          ['GM', '4.1.1', 'Scheinwerfer links: Einstellung zu tief'],
        ],
        'ab maengel',
      )}
      <p class="ab" style="top:134mm">Für diese Untersuchung berechnen wir 148,75 € inkl. 23,75 € USt. (bezahlt mit Karte).
Die Nachuntersuchung kostet 24,90 €.</p>
      <p class="ab" style="top:156mm">Der Prüfingenieur</p>
      <p class="ab" style="top:161mm;font-size:17pt">${handschrift('Schwarzfischer')}</p>
      ${stempel(92, 156, 8, 'ÜPA Ostbayern\n331-09')}`,
    ),
  ],
  werte: {
    aussteller: [
      'ÜPA',
      'Überwachungs- und Prüfanstalt Ostbayern e. V.',
      'Überwachungs- und Prüfanstalt Ostbayern',
      'ÜPA Überwachungs- und Prüfanstalt Ostbayern e. V.',
    ],
    ausgestelltAm: '2026-09-14',
    kennzeichen: 'SR-VM 115',
    fin: 'YLD745883R0331874',
    erstzulassung: '1994-05-26',
    marke: 'Lynden',
    typ: 'W 740',
    nummer: 'UPA-331-26/14709',
    lieferant: [
      'ÜPA',
      'Überwachungs- und Prüfanstalt Ostbayern e. V.',
      'Überwachungs- und Prüfanstalt Ostbayern',
    ],
    rechnungsnummer: 'UPA-331-26/14709',
    datum: '2026-09-14',
    betrag: '148.75',
  },
};

/**
 * bogen gets a size of its own here, 210 by 105 mm, instead of one of the shared constants. nummer
 * lists two numbers because the sheet shows both the confirmation code and the number of the
 * contract to follow. The 2 mm gaps in the code come from letter-spacing, so the text itself has
 * no blanks. ausgestelltAm and datum are the same day, 02.06.2026, and gueltigBis is the
 * 30.11.2026 from the paragraph below the code. There is a lieferant but no betrag or
 * rechnungsnummer, as the sheet names no sum.
 */
const EVB: Papier = {
  name: 'electronic insurance confirmation, on a small sheet',
  artId: null,
  schrift: 'URW Gothic',
  seiten: [
    bogen(
      { breite: 210, hoehe: 105 },
      '.s{font-size:9.5pt;background:#f4f1fa} .s .ab{left:16mm}',
      `<p class="ab" style="top:10mm;font-size:16pt;color:#5b2a86">Wesertal Versicherungen</p>
      <p class="ab" style="top:19mm">Agentur Heike Bredemeier, Königswall 40, 32423 Minden</p>
      <p class="ab" style="top:31mm;font-size:12pt"><b>Ihre elektronische Versicherungsbestätigung (eVB)</b></p>
      <p class="ab" style="top:42mm;font-size:24pt;letter-spacing:2mm">K7MX2A9</p>
      <p class="ab" style="top:58mm">für die Zulassung des Fahrzeugs MI-FO 558 auf Friedhelm Ostendorp, Haftpflicht ab dem Tag der Zulassung.
Einmalig verwendbar, gültig bis 30.11.2026. Saison- und Ausfuhrkennzeichen sind ausgeschlossen.</p>
      <p class="ab" style="top:76mm">Minden, 02.06.2026        Vertrag folgt unter Nr. 88-204.906-K</p>`,
    ),
  ],
  werte: {
    kennzeichen: 'MI-FO 558',
    nummer: ['K7MX2A9', '88-204.906-K'],
    nachname: 'Ostendorp',
    vorname: 'Friedhelm',
    aussteller: ['Wesertal Versicherungen', 'Wesertal Versicherungen Agentur Heike Bredemeier'],
    ausgestelltAm: '2026-06-02',
    gueltigBis: '2026-11-30',
    lieferant: 'Wesertal Versicherungen',
    datum: '2026-06-02',
  },
};

/**
 * The constants are built when the module is loaded, including the calls to teilEins and
 * fahrzeugbrief, and are reachable from outside through this array, so a new paper needs an entry
 * here. The keys of werte differ by paper: CE_ERKLAERUNG has hin where FRANKREICH has fin. Dates
 * are stored year first whatever the page writes: 02/03/2024 on the French certificate is day
 * first and becomes 2024-03-02. The French nummer stops at 2024BD90661, although the last line of
 * that page shows one more digit after it. Its charges add up too: 275.00 + 11.00 + 2.76 = 288.76.
 */
export const fahrzeugpapiere = [
  WOHNWAGEN,
  TEIL_ZWEI,
  ALTBRIEF,
  FRANKREICH,
  CE_ERKLAERUNG,
  FLAGGE,
  KLEINFAHRZEUG,
  BOOTSSCHEIN,
  PRUEFBERICHT,
  EVB,
];
