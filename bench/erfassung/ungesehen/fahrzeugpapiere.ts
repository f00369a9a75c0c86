/*
 * Builds seven drawn papers about vehicles and boats, each together with the answers its capture
 * is judged by. Three come from the form builders `teilEins` and `fahrzeugbrief`, which are fed
 * with codes and values; the other four are laid out here as HTML, two from single texts and boxes
 * placed in millimetres and two as a `bogen` with its own styles. Print and `werte` are mostly
 * written separately, the one as the paper shows it and the other as the application stores it, so
 * a change to one needs the matching change to the other. Everything is constant and built once
 * when the module loads.
 */
import { an, type Papier, tabelle } from '../papier.ts';
import {
  A4,
  bogen,
  dienstsiegel,
  type Feld,
  felder,
  handschrift,
  kasten,
  schutzgrund,
  stempel,
} from '../vordrucke/bausteine.ts';
import { fahrzeugbrief } from '../vordrucke/fahrzeugbrief.ts';
import { teilEins } from '../vordrucke/zulassung.ts';

/**
 * Kept apart from `HYBRID` because one of the values that the builder returns has to be replaced
 * there. `felder` is plain text, `code: value` with ` | ` between the cells, and a value may carry
 * markup, as P.3 does to print its long fuel name smaller. Some cells agree on purpose or not, and
 * a mix-up between them can't show in the result: B and `am` are the same day, 09.02.2023, and F.1
 * and F.2 are both 2130. P.2/P.4 holds two numbers in one cell, 133 and 6000.
 */
const HYBRID_SCHEIN = teilEins({
  name: 'registration certificate I of a hybrid car, printed to the left',
  schrift: 'Nimbus Mono PS',
  versatz: [-0.7, 0.3],
  halter: ['ALBERS-FREESE', 'GESINE', 'DEICHSTRASSE 12', '26721 EMDEN'],
  behoerde: 'Stadt Emden',
  am: '2023-02-09',
  nummer: 'EMD230209417R',
  naechsteHu: '02/2028',
  felder: `
    A: EMD-GA 87E | B: 09.02.2023 | 2.1: 7107 | 2.2: AQF000312 | J: M1 | 4: AC | 3: 1
    E: VFKXH5GYPP4107712 | D.1: KESTREL | D.2: XH5 | Variante: GYP / A7H5 | D.3: MERLIN TOURER PHEV
    2: KESTREL (F) | 5: FZ.Z.PERS.BEF.B. 8 SPL. | V.9: EURO 6 AP | 14: EURO 6 | P.3: <small style="font-size:6pt">HYBR.BENZIN/E</small>
    10: 0025 | 14.1: 36AP | P.1: 1598 | L: 2 | 9: 1 | P.2/P.4: 133/6000 | T: 225 | 18: 4655
    19: 1859 | 20: 1487 | G: 1679 | 13: 61 | V.7: 24 | F.1: 2130 | F.2: 2130 | 7.1: 1120
    7.2: 1075 | 8.1: 1120 | 8.2: 1075 | U.1: 71 | U.2: 3000 | U.3: 67 | O.1: 1400 | O.2: 750
    S.1: 5 | 15.1: 225/45R17 91V | 15.2: 225/45R17 91V | R: GRAU | 11: 7
    K: e2*2018/858*00031*04 | 6: 14.11.2022 | 17: K | 16: UE118307 | 22: REICHWEITE ELEKTR. 62 KM
  `,
});
/**
 * Same drawing as `HYBRID_SCHEIN`, only the answers for the fuel are wider. The printed short form
 * counts, and so do the written-out names that mean the same. The inner spread is needed because
 * `werte` is replaced as a whole: without it the fuel would be the only value left to compare. It
 * also has to stand before `kraftstoff`, since the later entry wins and the builder's own value
 * would otherwise come back.
 */
const HYBRID: Papier = {
  ...HYBRID_SCHEIN,
  werte: {
    ...HYBRID_SCHEIN.werte,
    kraftstoff: [
      'HYBR.BENZIN/E',
      'Hybrid Benzin/Elektro',
      'Hybrid (Benzin/Elektro)',
      'Benzin/Elektro',
      'Hybrid',
      'Plug-in-Hybrid',
    ],
  },
};

/** Built before numbers had 17 characters, and with half of the cells empty. */
const OLDTIMER = teilEins({
  name: 'registration certificate I of a veteran car',
  schrift: 'DejaVu Sans Mono',
  versatz: [0.6, -0.5],
  halter: ['PETROWSKI', 'JÖRG MICHAEL', 'FALKENSTR. 60', '23564 LÜBECK'],
  behoerde: 'Hansestadt Lübeck',
  am: '2016-04-21',
  nummer: 'HL1604210093',
  naechsteHu: '04/2028',
  felder: `
    A: HL-JP 69H | B: 17.06.1969 | 2.1: 0911 | 2.2: 00000000 | J: M1 | 4: 0200 | 3: -
    E: 1192210447 | D.1: ALBTAL | D.2: 119 | D.3: 1500 L
    2: ALBTAL-WERKE | 5: PKW GESCHLOSSEN | 14: OLDTIMER | P.3: BENZIN
    10: 0001 | 14.1: 0098 | P.1: 1493 | L: 2 | 9: 1 | P.2/P.4: 48/4800 | T: 145 | 18: 4225
    19: 1605 | 20: 1475 | G: 920 | F.1: 1330 | F.2: 1330 | 7.1: 600 | 7.2: 740 | 8.1: 600 | 8.2: 740
    U.1: 82 | U.2: - | S.1: 4 | 15.1: 155SR15 | 15.2: 155SR15 | R: BEIGE | 11: 1
    17: E | 16: HL907714 | 21: OLDTIMER GEM. §23 STVZO | 22: ZU 15.1 UND 15.2 AUCH 165SR15
  `,
});

/**
 * Here the answers are written out by hand beside the cells, so each fact stands twice: B is
 * printed as 22.03.2019 and expected as 2019-03-22, and `am` and `behoerde` return as
 * `ausgestelltAm` and `aussteller`. For `typ` both the first part, RC2, and the whole cell count
 * as right. The keys of `technik` don't keep their written order: JavaScript lists whole numbers
 * such as '1' to '6' first, ascending, and then the rest, '2.1' included. So the order of these
 * lines can't decide where a cell is printed. The keeper is printed but has no entry in `werte`.
 */
const TEIL_ZWEI = fahrzeugbrief({
  name: 'registration certificate II of a motorcycle, second keeper',
  schrift: 'Nimbus Mono PS',
  nummer: 'SD 440 718',
  halter: ['NÖLDEKE', 'CARSTEN', 'LANGE REIHE 4', '31675 BÜCKEBURG'],
  am: '2024-04-11',
  behoerde: 'Landkreis Schaumburg',
  versatz: [1.6, -0.3],
  technik: {
    A: 'SHG-CN 7',
    B: '22.03.2019',
    '2.1': '7152',
    '2.2': 'AAR000057',
    J: 'L3e',
    '4': '-',
    'D.1': 'TORNADA',
    'D.2': 'RC2 / A / 01',
    'D.3': 'STRADA 900 GT',
    '2': 'TORNADA MOTO (I)',
    E: 'ZTDRC2A00KM004417',
    '3': '2',
    '5': 'KRAFTRAD',
    R: 'ROT',
    'P.1': '898',
    'P.2': '77',
    'P.3': 'BENZIN',
    K: 'e3*168/2013*00417*01',
    '6': '12.12.2018',
    '1': '1',
  },
  werte: {
    kennzeichen: 'SHG-CN 7',
    erstzulassung: '2019-03-22',
    marke: 'Tornada',
    typ: ['RC2', 'RC2 / A / 01'],
    modell: 'Strada 900 GT',
    fin: 'ZTDRC2A00KM004417',
    hubraum: '898',
    leistung: '77',
    kraftstoff: 'Benzin',
    nummer: 'SD 440 718',
    aussteller: 'Landkreis Schaumburg',
    ausgestelltAm: '2024-04-11',
  },
});

/**
 * A row's place follows from its index alone: code and caption at 20.4 + 6.4 × i mm from the top,
 * so the first stands at 20.4 and the sixteenth at 116.4. Both columns have sixteen rows; a
 * seventeenth would run into the line about conditions at 125 mm. Inserting a row moves all below
 * it. Two dates stand close together here: B is the first registration, expected as
 * `erstzulassung`, while I, 03.10.2023, is expected as `ausgestelltAm`. `typ` is right as 25M or
 * as the whole cell.
 */
const OESTERREICH_LINKS: readonly (readonly [code: string, titel: string, wert: string])[] = [
  ['A', 'Kennzeichen', 'GU-518 RK'],
  ['B', 'Erstmalige Zulassung', '27.05.2021'],
  ['I', 'Zugelassen am', '03.10.2023'],
  ['C1.1', 'Name', 'Krenn'],
  ['C1.2', 'Vorname', 'Roswitha'],
  ['C1.3', 'Anschrift', '8111 Gratwein, Au 9'],
  ['C4a', 'Eigentümer', 'ja'],
  ['A2', 'Verwendungsbestimmung', '01 keine besondere'],
  ['J', 'Fahrzeugklasse', 'M1 SA Wohnmobil'],
  ['D.1', 'Marke', 'Eichhorn'],
  ['D.2', 'Type', '25M / HZ1 / C600'],
  ['D.3', 'Handelsbezeichnung', 'Habicht 600'],
  ['E', 'FIN', 'WEH25MHZ1M2417705'],
  ['K', 'Genehmigung', 'e1*2007/46*2066*05'],
  ['R', 'Farbe', 'weiß'],
  ['H', 'Gültig bis', 'unbefristet'],
];
/**
 * The second column, drawn by the same loop with n = 1, which moves everything 102 mm to the
 * right: codes at 110, captions at 122, values at 158. Its values carry their units in print, but
 * `werte` has the bare number, so '2184 cm³' is expected as 2184 and '103 kW' as 103. Some cells
 * hold a pair, such as '1850 / 2000 kg', and have no expected value, like the tyres and the CO2
 * figure. F.1 and F.2 are both 3500, so either one gives the right `gesamtgewicht`.
 */
const OESTERREICH_RECHTS: typeof OESTERREICH_LINKS = [
  ['F.1', 'Techn. zul. Gesamtmasse', '3500 kg'],
  ['F.2', 'Höchstzul. Gesamtmasse', '3500 kg'],
  ['G', 'Masse fahrbereit', '2795 kg'],
  ['L', 'Achsen', '2'],
  ['N.1/N.2', 'Achslasten', '1850 / 2000 kg'],
  ['O.1/O.2', 'Anhängelast gebr./ungebr.', '2500 / 750 kg'],
  ['P.1', 'Hubraum', '2184 cm³'],
  ['P.2', 'Leistung', '103 kW'],
  ['P.3', 'Kraftstoff', 'Diesel'],
  ['P.5', 'Motortype', '46348412'],
  ['S.1', 'Sitzplätze', '4'],
  ['T', 'Höchstgeschwindigkeit', '155 km/h'],
  ['U.1/U.2', 'Standgeräusch', '76 dB(A) / 2625'],
  ['V.7', 'CO2', '221 g/km'],
  ['V.9', 'Abgasklasse', 'Euro 6d'],
  ['A14', 'Reifen', '225/75R16CP 118R'],
];

/** Every line has its code, its caption and its value side by side, on yellow paper. */
const OESTERREICH: Papier = {
  name: 'Austrian registration certificate, values beside their captions',
  artId: 'DE_FZV_ZB_I',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 210,
      hoehe: 148,
      inhalt: [
        schutzgrund(95, 'rgb(190 150 30/.2)', '#f8e99a,#faf0bd 50%,#f6e590'),
        kasten(8, 6, 12, 9, 'background:#2b4c9b'),
        an(11.6, 7.4, 15, 'A', 'color:#fff;font-weight:bold'),
        an(24, 5.5, 13, 'Zulassungsbescheinigung Teil I', 'font-weight:bold'),
        an(24, 11.5, 7, 'Republik Österreich – Europäische Union        Zulassungsschein'),
        an(136, 6, 7, 'Bescheinigungs-Nr.  ') + an(162, 5, 10, 'GRW 23-771.804', 'color:#a33'),
        an(136, 11, 7, 'Zulassungsstelle 6117 Steirische Wechselseitige'),
        ...[OESTERREICH_LINKS, OESTERREICH_RECHTS].flatMap((spalte, n) =>
          spalte.flatMap(([code, titel, wert], i) => [
            kasten(8 + n * 102, 24.6 + i * 6.4, 94, 0, 'border-top:.1mm solid #b59b3a'),
            an(8 + n * 102, 20.4 + i * 6.4, 7, code, 'font-weight:bold'),
            an(20 + n * 102, 20.4 + i * 6.4, 7, titel),
            an(56 + n * 102, 20 + i * 6.4, 9, wert, "font-family:'Nimbus Mono PS'"),
          ]),
        ),
        an(
          8,
          125,
          7,
          'A18  Auflagen: Die Plakette gemäß § 57a KFG 1967 ist am Fahrzeug anzubringen.',
        ),
        an(8, 131, 7, 'Wechselkennzeichen: nein      Für die Zulassungsstelle:'),
        an(74, 128, 14, handschrift('Puntigam')),
        stempel(140, 126, -4, 'Zulassungsstelle 6117\n8101 Gratkorn'),
      ].join(''),
    },
  ],
  werte: {
    kennzeichen: ['GU-518 RK', 'GU-518RK', 'GU 518 RK'],
    erstzulassung: '2021-05-27',
    marke: 'Eichhorn',
    typ: ['25M', '25M / HZ1 / C600'],
    modell: 'Habicht 600',
    fin: 'WEH25MHZ1M2417705',
    gesamtgewicht: '3500',
    leergewicht: '2795',
    achsen: '2',
    plaetze: '4',
    hoechstgeschwindigkeit: '155',
    hubraum: '2184',
    leistung: '103',
    kraftstoff: 'Diesel',
    nummer: 'GRW 23-771.804',
    aussteller: [
      'Zulassungsstelle 6117',
      'Zulassungsstelle 6117 Steirische Wechselseitige',
      'Steirische Wechselseitige',
      'Zulassungsstelle 6117 8101 Gratkorn',
    ],
    ausgestelltAm: '2023-10-03',
  },
};

/**
 * Each entry is x, y, caption and value, with the place in millimetres. The places fit the grid
 * that `BOOTSSCHEIN` draws: its rows begin at 33, 45, 57 and so on, and the fields stand 1 mm
 * below at 34, 46, 58; columns at 10, 78 and 144 lie just right of the dividers at 77 and 143. The
 * row at 70 has a fourth field at 42, behind a short divider of its own at 41. Move a field and
 * its line together. The owner's row needs the full width, which is why the long dividers end at
 * 93.
 */
const SCHEINFELDER: readonly Feld[] = [
  [10, 34, 'Name des Bootes · Name of craft · Nom du bateau', 'WINDSBRAUT'],
  [78, 34, 'Heimathafen · Home port · Port d’attache', 'LÜBECK'],
  [144, 34, 'Rufzeichen · Call sign · Indicatif', 'DB 4417'],
  [10, 46, 'Bootsart · Type of craft · Genre', 'SEGELYACHT'],
  [78, 46, 'Hersteller und Modell · Make and model · Constructeur', 'FALKBOOT 28'],
  [144, 46, 'Baujahr · Year built · Année', '1984'],
  [10, 58, 'Bau-Nr. · Hull No. · N° de coque', 'FB 28-0318'],
  [78, 58, 'Werkstoff · Material · Matériau', 'GFK'],
  [144, 58, 'Segelzeichen · Sail No. · Voile', 'G 318'],
  [10, 70, 'Länge · Length · Longueur', '8,40 m'],
  [42, 70, 'Breite · Beam · Largeur', '2,80 m'],
  [78, 70, 'Tiefgang · Draught · Tirant d’eau', '1,35 m'],
  [144, 70, 'Verdrängung · Displacement', '2,9 t'],
  [10, 82, 'Motor · Engine · Moteur', 'NORDMAR 1GM'],
  [78, 82, 'Motor-Nr. · Engine No. · N° du moteur', 'E 06417'],
  [144, 82, 'Leistung · Power · Puissance', '6,6 kW'],
  [10, 94, 'Eigner · Owner · Propriétaire', 'BRANDT, OLAF HINRICH, KAHLHORSTSTR. 19, 23562 LÜBECK'],
];

/**
 * Four different numbers compete on this paper: that of the certificate, expected as `nummer`,
 * that of the hull as `hin`, that of the engine as `motorNummer`, and the sail number, which has
 * no expected value. Maker and model share one cell, so `marke` and `modell` both accept the whole
 * of it as well as their own part. Measures lose unit and comma: '8,40 m' is expected as 8.40. In
 * `inhalt` the coloured ground comes first, because positioned elements without a z-index are
 * painted in document order and it would otherwise cover the texts.
 */
const BOOTSSCHEIN: Papier = {
  name: 'international certificate, a grid in three languages',
  artId: 'DE_IBS',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    {
      breite: 210,
      hoehe: 148,
      inhalt: [
        '<div style="position:absolute;inset:0;background:linear-gradient(#d6e6f3 0 28mm,#f7f9fa 28mm)"></div>',
        an(10, 6, 16, 'Internationaler Bootsschein', 'font-weight:bold;color:#0b3d66'),
        an(
          10,
          14,
          8,
          'International Certificate for Pleasure Craft · Certificat international pour bateaux de plaisance\nResolution Nr. 13 (rev.) der UN/ECE',
        ),
        an(144, 6, 7, 'Schein-Nr. · Certificate No.') + an(144, 9, 14, 'S 31 806/24'),
        ...[33, 45, 57, 69, 81, 93].map((y) => kasten(8, y, 194, 12)),
        ...[77, 143].map((x) => kasten(x, 33, 0, 60, 'border-left:.15mm solid #555')),
        kasten(41, 69, 0, 12, 'border-left:.15mm solid #555'),
        felder(SCHEINFELDER, {
          klein: 5.5,
          gross: 10,
          abstand: 3,
          eintrag: "font-family:'DejaVu Sans Mono'",
          versatz: [1, 0.6],
        }),
        an(10, 109, 8, 'Ausgestellt am · Issued on') + an(50, 108, 10, '06.05.2024'),
        an(86, 109, 8, 'Gültig bis · Valid until') + an(122, 108, 10, '05.05.2026'),
        an(10, 118, 8, 'Seglerverband Ostsee e. V.\nGründgensstraße 18, 22309 Hamburg'),
        an(86, 118, 17, handschrift('Carstensen')),
        stempel(140, 112, 9, 'Seglerverband\nOstsee e. V.\n– Bootsscheine –'),
        an(
          10,
          136,
          6,
          'Dieser Schein bescheinigt nicht das Recht zum Führen der Bundesflagge und ist kein Eigentumsnachweis. Verlängerung spätestens vier Wochen vor Ablauf beantragen.',
        ),
      ].join(''),
    },
  ],
  werte: {
    bootsname: 'Windsbraut',
    heimathafen: 'Lübeck',
    typ: 'Segelyacht',
    marke: ['Falkboot', 'Falkboot 28'],
    modell: ['Falkboot 28', '28'],
    baujahr: '1984',
    hin: 'FB 28-0318',
    baumaterial: 'GFK',
    laenge: '8.40',
    breite: '2.80',
    tiefgang: '1.35',
    verdraengung: '2.9',
    motorFabrikat: ['Nordmar 1GM', 'Nordmar'],
    motorNummer: 'E 06417',
    leistung: '6.6',
    nummer: 'S 31 806/24',
    ausgestelltAm: '2024-05-06',
    gueltigBis: '2026-05-05',
    aussteller: ['Seglerverband Ostsee e. V.', 'Seglerverband Ostsee'],
  },
};

/** Typed column by column into the sheet of the register, as the owner gets it copied. */
const SCHIFFSBRIEF: Papier = {
  name: 'letter of the inland ship register, by columns',
  artId: 'DE_SCHIFFSREGISTER',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      A4,
      `.s{font-size:10pt;background:#f3f6ee} .s .ab{left:20mm} .s .blatt{top:74mm;width:172mm} .s .blatt td{border:.2mm solid #333;padding:1.3mm 2mm}
      .s .blatt td:first-child{width:9mm;text-align:center} .s .blatt td:nth-child(2){width:76mm} .s .blatt td:last-child{font-family:'Nimbus Mono PS';font-weight:bold}`,
      `<p class="ab" style="top:14mm;font-size:12pt">Amtsgericht Duisburg-Ruhrort
Schiffsregistergericht</p>
      <p class="ab" style="left:126mm;top:14mm">Binnenschiffsregister
Blatt  <b style="font-size:13pt">BSR 20418</b></p>
      <p class="ab" style="left:0;right:0;text-align:center;top:38mm;font-size:22pt;letter-spacing:1mm">Schiffsbrief</p>
      <p class="ab" style="top:54mm;line-height:1.4">Im Binnenschiffsregister des unterzeichneten Gerichts ist das nachstehend bezeichnete
Schiff eingetragen. Dieser Brief ist bei jeder Eintragung vorzulegen.</p>
      ${tabelle(
        [
          ['Sp.', 'Bezeichnung', 'Eintragung'],
          ['1', 'Name des Schiffes', 'Nieuwe Zorg'],
          ['2', 'Einheitliche europäische Schiffsnummer', '04817730'],
          ['3', 'Gattung, Hauptbaustoff', 'Wohnschiff (Tjalk), Stahl'],
          ['4', 'Erbaut (Jahr, Ort, Erbauer)', '1911, Sappemeer, Werf Boltjes'],
          ['5', 'Heimatort', 'Mülheim an der Ruhr'],
          ['6', 'Größte Länge', '21,85 m'],
          ['7', 'Größte Breite', '4,12 m'],
          ['8', 'Größter Tiefgang', '1,30 m'],
          ['9', 'Wasserverdrängung', '74,6 m³'],
          ['10', 'Antriebsmaschine', 'Diesel, 85 kW'],
          ['11', 'Eigentümer', 'Hofstra, Jelle Willem'],
          ['12', 'Erwerbsgrund', 'Einigung vom 14.02.2019'],
          ['13', 'Tag der ersten Eintragung', '30.08.1988'],
          ['14', 'Schiffshypotheken', '- keine -'],
        ],
        'ab blatt',
      )}
      <p class="ab" style="top:204mm">Duisburg, den 11. März 2019</p>
      <p class="ab" style="top:212mm;font-size:19pt">${handschrift('Kowalczyk')}</p>
      <p class="ab" style="top:223mm;font-size:9pt">Kowalczyk, Rechtspfleger</p>
      ${dienstsiegel(130, 202, 30, 'Amtsgericht\nDuisburg-\nRuhrort')}
      <p class="ab" style="bottom:14mm;font-size:8pt">Änderungen der eingetragenen Tatsachen sind dem Registergericht unverzüglich anzumelden (§ 17 SchRegO).</p>`,
    ),
  ],
  werte: {
    bootsname: 'Nieuwe Zorg',
    heimathafen: ['Mülheim an der Ruhr', 'Mülheim'],
    nummer: ['BSR 20418', '20418'],
    kennzeichen: '04817730',
    typ: ['Wohnschiff (Tjalk)', 'Wohnschiff', 'Tjalk'],
    baumaterial: 'Stahl',
    baujahr: '1911',
    marke: ['Werf Boltjes', 'Boltjes'],
    laenge: '21.85',
    breite: '4.12',
    tiefgang: '1.30',
    verdraengung: '74.6',
    leistung: '85',
    aussteller: [
      'Amtsgericht Duisburg-Ruhrort',
      'Amtsgericht Duisburg-Ruhrort Schiffsregistergericht',
    ],
    ausgestelltAm: '2019-03-11',
  },
};

/**
 * With `artId` null the right outcome is that no kind is recognised; any other result appears in
 * the report under 'Taken for another kind'. `werte` is filled all the same, with what the letter
 * says for roles that a wrongly chosen kind could ask for. Therefore some facts stand there twice:
 * 5504.118837.4 as `nummer` and `rechnungsnummer`, 19.05.2026 as `ausgestelltAm` and `datum`. The
 * letter also prints the day of the offence and a date of birth, and only the latter has a role of
 * its own.
 */
const VERWARNUNG: Papier = {
  name: 'warning with a fine for parking',
  artId: null,
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:10pt} .s .ab{left:22mm} .s .info{left:122mm;top:34mm;font-size:8.5pt} .s .info td{padding:0 3mm .5mm 0}
      .s .zahlen{top:196mm;width:166mm;border:.3mm solid #000} .s .zahlen td{padding:1.2mm 2mm}`,
      `<p class="ab" style="top:12mm;font-size:14pt"><b>STADT BÜCKEBURG</b>
<span style="font-size:10pt">Der Bürgermeister · Fachbereich Ordnung und Verkehr</span></p>
      <p class="ab" style="top:44mm;font-size:7pt">Stadt Bückeburg, Marktplatz 2, 31675 Bückeburg</p>
      <p class="ab" style="top:50mm">Herrn
Carsten Nöldeke
Lange Reihe 4
31675 Bückeburg</p>
      ${tabelle(
        [
          ['Aktenzeichen', '<b>5504.118837.4</b>'],
          ['(bitte stets angeben)', ''],
          ['Auskunft erteilt', 'Frau Reese'],
          ['Telefon', '05722 000 418'],
          ['Datum', '<b>19.05.2026</b>'],
        ],
        'ab info',
      )}
      <p class="ab" style="top:88mm;font-size:12pt"><b>Schriftliche Verwarnung mit Verwarnungsgeld / Anhörung</b></p>
      <p class="ab" style="top:98mm;line-height:1.45">Sehr geehrter Herr Nöldeke,

Ihnen wird vorgeworfen, am 07.05.2026 von 14:12 Uhr bis 14:49 Uhr in Bückeburg,
Lange Straße, Höhe Hausnr. 31, als Führer des PKW, Travis, Kennzeichen

                    <b style="font-size:12pt">SHG-CN 44</b>

folgende Ordnungswidrigkeit nach § 24 StVG begangen zu haben:
Sie parkten im Bereich eines Parkscheinautomaten ohne gültigen Parkschein,
länger als 30 Minuten. § 13 Abs. 1, § 49 StVO; 63.2 BKat

Zeugin: Hilfspolizeibeamtin Nr. 17        Beweismittel: Foto</p>
      <p class="ab" style="top:172mm;line-height:1.45">Wegen dieser Ordnungswidrigkeit werden Sie unter Erhebung eines Verwarnungsgeldes
von <b>25,00 EUR</b> verwarnt (§§ 56, 57 OWiG). Die Verwarnung wird nur wirksam, wenn Sie
innerhalb einer Woche ab Zugang dieses Schreibens zahlen.</p>
      ${tabelle(
        [
          ['Empfänger', 'Stadtkasse Bückeburg'],
          ['IBAN', 'DE31 9999 0000 0055 0411 88'],
          ['Verwendungszweck', '5504.118837.4'],
          ['Betrag', '25,00 EUR'],
        ],
        'ab zahlen',
      )}
      <p class="ab" style="top:232mm">Dieses Schreiben wurde maschinell erstellt und ist ohne Unterschrift gültig.</p>
      <p class="ab" style="top:246mm;font-size:8pt">Angaben zur Person: Nöldeke, Carsten, geb. 01.12.1976 in Stadthagen. Sind die Angaben falsch, berichtigen
Sie diese bitte auf der Rückseite. Dort können Sie sich auch zum Vorwurf äußern.</p>`,
    ),
  ],
  werte: {
    kennzeichen: 'SHG-CN 44',
    marke: 'Travis',
    typ: 'PKW',
    nachname: 'Nöldeke',
    vorname: 'Carsten',
    geburtsdatum: '1976-12-01',
    geburtsort: 'Stadthagen',
    nummer: '5504.118837.4',
    aussteller: ['Stadt Bückeburg', 'Stadt Bückeburg Der Bürgermeister'],
    ausgestelltAm: '2026-05-19',
    lieferant: ['Stadt Bückeburg', 'Stadtkasse Bückeburg'],
    rechnungsnummer: '5504.118837.4',
    datum: '2026-05-19',
    betrag: '25.00',
  },
};

/**
 * `HYBRID_SCHEIN` is left out, as it is only the base of `HYBRID`. Mind the order when this list
 * goes to `papiereErfassen`: there the index of a paper is both the seed of its photos and the
 * start for choosing the way of photographing. With five ways the last paper, at index 6, would
 * begin with way 1. A paper added at the end leaves the others as they were, while one inserted
 * further up changes the photos of all that follow, and their figures no longer compare with an
 * earlier run.
 */
export const fahrzeugpapiere = [
  HYBRID,
  OLDTIMER,
  TEIL_ZWEI,
  OESTERREICH,
  BOOTSSCHEIN,
  SCHIFFSBRIEF,
  VERWARNUNG,
];
