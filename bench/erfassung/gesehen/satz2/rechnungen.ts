/*
 * Six invented invoices, each laid out differently, together with the values that a correct
 * reading gives. Four are plain descriptions that the shared form turns into papers; the other two
 * are placed piece by piece on the sheet, because their layout is the point. The values are in one
 * notation whatever the paper prints: dates in ISO order, amounts with a decimal point and no
 * currency. Nothing derives them from the printed text, so whoever changes a date, number or sum
 * on a paper has to change the value too.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { type Rechnung, rechnung } from '../../vordrucke/rechnung.ts';

/**
 * Each letter sets its captions and values in another arrangement and prints more than one
 * candidate for a value. The date wanted is that of the invoice, not of the service or the
 * payment. The amount is the full total: at the dealer 875.30 + 166.31 = 1041.61, although
 * insurance takes 891.61 and only 150.00 is left to pay. Where a value is a list, each spelling in
 * it counts, such as a number with or without spaces round the slash. The invoice in crowns names
 * its amount under nieSicher, as the value itself carries no currency.
 */
const BRIEFE: readonly Rechnung[] = [
  {
    name: 'harbour crane, captions in one row',
    schrift: 'URW Gothic',
    kopf: {
      name: 'Hafenbetrieb Maasholm-Ost',
      zeilen: ['Kran · Winterlager · Slip', 'Hafenweg 30, 24404 Maasholm'],
    },
    kunde: ['Herrn Sönke Ketelsen', 'Norderstraße 17', '24939 Flensburg'],
    titel: 'Rechnung',
    anordnung: 'reihe',
    angaben: [
      ['Kunde', '5512'],
      ['Liegeplatz', 'C 14'],
      ['Nummer', '26-0388'],
      ['Datum', '20.04.2026'],
      ['Leistung am', '16.04.2026'],
    ],
    posten: [
      ['Leistung', 'Einheit', 'EUR'],
      ['Kranen bis 6 t', '1', '180,00'],
      ['Winterlager Halle 01.10.2025 – 15.04.2026', '31 m²', '1.085,00'],
      ['Mast stellen', '1', '95,00'],
    ],
    summen: [
      ['Summe netto', '1.360,00'],
      ['USt. 19 %', '258,40'],
      ['Rechnungsendbetrag', '1.618,40'],
    ],
    schluss: 'Wir buchen den Betrag am 04.05.2026 von Ihrem Konto ab.',
    fuss: ['Gemeinde Maasholm-Ost, Eigenbetrieb Hafen', 'USt-IdNr. DE999777123'],
    werte: {
      lieferant: 'Hafenbetrieb Maasholm-Ost',
      rechnungsnummer: '26-0388',
      datum: '2026-04-20',
      betrag: '1618.40',
    },
  },
  {
    name: 'dealer chain, values in boxes, excess to pay',
    schrift: 'Nimbus Sans',
    kopf: {
      name: 'AUTOCENTER WESERLAND',
      zeilen: ['Niederlassung Hameln', 'Am Stadtforst 7, 31789 Hameln'],
      stil: 'text-align:center',
    },
    kunde: ['Pflegedienst Sonnenhang GmbH', 'Frau Ahlers', 'Deisterallee 44', '31785 Hameln'],
    titel: 'Werkstattrechnung 4-260-77183',
    anordnung: 'kaesten',
    angaben: [
      ['Kunden-Nr.', '9002271'],
      ['Auftrag', '611840 / 27.05.2026'],
      ['Rechnungsdatum', '29.05.2026'],
      ['Kennzeichen', 'HM-PS 909'],
      ['Erstzulassung', '14.02.2022'],
      ['km-Stand', '63.118'],
    ],
    posten: [
      ['Pos', 'Bezeichnung', 'Zeit', 'EUR'],
      ['01', 'Stoßfänger hinten ersetzt', '22 ZE', '264,00'],
      ['02', 'Stoßfänger, lackiert', '1', '611,30'],
    ],
    summen: [
      ['Zwischensumme', '875,30'],
      ['MwSt 19,00 %', '166,31'],
      ['Gesamtsumme', '1.041,61'],
      ['Davon zahlt Ihre Versicherung', '891,61'],
      ['Ihre Selbstbeteiligung', '150,00'],
    ],
    fuss: ['Autocenter Weserland GmbH', 'HRB 99551 Hannover', 'Steuer-Nr. 22/200/99887'],
    werte: {
      lieferant: ['Autocenter Weserland', 'Autocenter Weserland GmbH'],
      rechnungsnummer: '4-260-77183',
      datum: '2026-05-29',
      betrag: '1041.61',
    },
  },
  {
    name: 'Swedish outboard service, in crowns',
    schrift: 'C059',
    kopf: { name: 'Skärsunds Marinservice AB', zeilen: ['Bryggvägen 3', 'SE-452 99 Skärsund'] },
    kunde: ['Wiebke Detlefsen', 'Kanalstraße 5', 'D-24768 Rendsburg'],
    titel: 'FAKTURA',
    anordnung: 'neben',
    angaben: [
      ['Fakturanummer', '10447'],
      ['Fakturadatum', '2026-07-21'],
      ['Kundnummer', '2210'],
      ['Förfallodatum', '2026-08-20'],
    ],
    posten: [
      ['Benämning', 'Antal', 'Belopp SEK'],
      ['Service utombordare', '1', '2 480,00'],
      ['Olja och filter', '1', '520,00'],
    ],
    summen: [
      ['Netto', '3 000,00'],
      ['Moms 25 %', '750,00'],
      ['ATT BETALA SEK', '3 750,00'],
    ],
    fuss: ['Org.nr 559999-1234', 'Bankgiro 999-1234'],
    werte: {
      lieferant: ['Skärsunds Marinservice AB', 'Skärsunds Marinservice'],
      rechnungsnummer: '10447',
      datum: '2026-07-21',
      betrag: '3750.00',
    },
    nieSicher: ['betrag'],
  },
  {
    name: 'upholsterer, date in running text',
    schrift: 'P052',
    kopf: {
      name: 'Polsterei Anneliese Kruse',
      zeilen: ['Bootspolster und Verdecke', 'Mühlenweg 1 a, 26939 Ovelgönne'],
      stil: 'font-style:italic',
    },
    kunde: ['Herrn', 'Heiko Rathjen', 'Bahnhofstr. 77', '26954 Nordenham'],
    titel: 'Rechnung 7 / 2026',
    anordnung: 'text',
    angaben: [['Ovelgönne, den', '9. April 2026']],
    anrede:
      'Sehr geehrter Herr Rathjen,\nfür die am 2. April gelieferten Polster erlaube ich mir zu berechnen:',
    posten: [
      ['Arbeit', 'Stück', 'Betrag'],
      ['Kojenpolster neu bezogen', '4', '620,00 €'],
      ['Sprayhood genäht', '1', '980,00 €'],
    ],
    summen: [
      ['Netto', '1.600,00 €'],
      ['Mehrwertsteuer 19 %', '304,00 €'],
      ['Gesamt', '1.904,00 €'],
    ],
    schluss: 'Zahlbar bis 23. April 2026. Mit freundlichen Grüßen',
    fuss: ['Steuernummer 68/000/31415'],
    werte: {
      lieferant: 'Polsterei Anneliese Kruse',
      rechnungsnummer: ['7 / 2026', '7/2026'],
      datum: '2026-04-09',
      betrag: '1904.00',
    },
  },
];

/** Data in a coloured column at the side, the sum large at the top. */
const SEITENSPALTE: Papier = {
  name: 'rigger, data in a column at the side',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    {
      breite: 210,
      hoehe: 297,
      inhalt: [
        '<div style="position:absolute;left:0;top:0;bottom:0;width:58mm;background:#dfe8ee"></div>',
        an(8, 14, 15, 'takelwerk\nostsee', 'font-weight:bold;color:#1b4965'),
        an(8, 34, 7.5, 'Rigg · Draht · Tauwerk\nSilohafen 12\n23743 Grömitz'),
        an(8, 62, 7, 'RECHNUNG NR.') + an(8, 66, 11, 'TW-20260219'),
        an(8, 76, 7, 'RECHNUNGSDATUM') + an(8, 80, 11, '26.06.2026'),
        an(8, 90, 7, 'FÄLLIG AM') + an(8, 94, 11, '10.07.2026'),
        an(8, 104, 7, 'AUFTRAG VOM') + an(8, 108, 11, '08.05.2026'),
        an(8, 118, 7, 'KUNDENNUMMER') + an(8, 122, 11, 'K-00417'),
        an(68, 16, 9, 'Jens-Uwe Rautenberg\nStrandallee 90\n27476 Cuxhaven'),
        an(68, 48, 8, 'Gesamtbetrag') + an(68, 52, 22, '1.011,50 €', 'font-weight:bold'),
        `<div style="position:absolute;left:68mm;top:74mm;width:128mm;font-size:9pt">${tabelle([
          ['Wanten 6 mm, Satz', '640,00 €'],
          ['Walzterminals, 8 Stück', '210,00 €'],
          ['Netto', '850,00 €'],
          ['Umsatzsteuer 19 %', '161,50 €'],
        ]).replace('<table', '<table style="width:100%;font-size:9pt;line-height:2"')}</div>`,
        an(68, 270, 6.5, 'Takelwerk Ostsee Petersen & Voß GbR · St.-Nr. 25/000/44556'),
      ].join(''),
    },
  ],
  werte: {
    lieferant: ['Takelwerk Ostsee', 'Takelwerk Ostsee Petersen & Voß GbR'],
    rechnungsnummer: 'TW-20260219',
    datum: '2026-06-26',
    betrag: '1011.50',
  },
};

/** A printed block of forms, filled in by a typewriter. */
const VORDRUCK: Papier = {
  name: 'village garage, a printed form filled in',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Roman',
  seiten: [
    {
      breite: 148,
      hoehe: 210,
      inhalt: [
        an(12, 12, 15, 'Landmaschinen Bockelmann', 'font-weight:bold'),
        an(12, 20, 9, 'Kfz-Werkstatt · 29393 Groß Oesingen · Tel. 05838 000 5'),
        an(12, 34, 20, 'Rechnung', 'letter-spacing:1mm'),
        an(84, 36, 9, 'Nr. ............................'),
        an(92, 34.6, 11, '1147', "font-family:'Nimbus Mono PS'"),
        an(84, 44, 9, 'Datum ......................'),
        an(98, 42.6, 11, '13.3.2026', "font-family:'Nimbus Mono PS'"),
        an(12, 52, 9, 'für ......................................................'),
        an(20, 50.6, 11, 'Fam. Lühmann, Steinhorst', "font-family:'Nimbus Mono PS'"),
        an(
          12,
          68,
          11,
          'Auspuff geschweißt\nAnhängerkupplung montiert',
          "font-family:'Nimbus Mono PS';line-height:2",
        ),
        an(108, 68, 11, ' 85,--\n310,50', "font-family:'Nimbus Mono PS';line-height:2"),
        an(64, 150, 9, 'Nettobetrag') +
          an(108, 148.6, 11, '395,50', "font-family:'Nimbus Mono PS'"),
        an(64, 159, 9, '+ 19 % MwSt.') +
          an(108, 157.6, 11, ' 75,15', "font-family:'Nimbus Mono PS'"),
        an(64, 168, 10, 'Endbetrag €', 'font-weight:bold') +
          an(108, 166.6, 11, '470,65', "font-family:'Nimbus Mono PS';font-weight:bold"),
        an(12, 186, 9, 'Betrag dankend erhalten am ...................'),
      ].join(''),
    },
  ],
  werte: {
    lieferant: 'Landmaschinen Bockelmann',
    rechnungsnummer: '1147',
    datum: '2026-03-13',
    betrag: '470.65',
  },
};

/**
 * Only the letters go through the shared form; the last two are papers already and name their kind
 * themselves. Their sums have to work out as well. The rigger has 640.00 + 210.00 = 850.00, with
 * 161.50 tax 1011.50, printed large at the top and not below the items. The garage has 85.00 +
 * 310.50 = 395.50; 19 % of that is 75.145, rounded to 75.15, which gives 470.65. There the day is
 * typed as 13.3.2026 without a leading zero, and the value is still 2026-03-13.
 */
export const rechnungen = [...BRIEFE.map(rechnung), SEITENSPALTE, VORDRUCK];
