/*
 * Holds drawn invoices and receipts as data: the look of a page in HTML and CSS beside the values
 * readable on it. Under werte stand supplier, invoice number, date and amount in a normal form, so
 * 23. April 2026 becomes 2026-04-23. Pages come either from bogen, which takes a sheet size,
 * styles and markup, or from an object that spreads a sheet size and joins positioned pieces into
 * inhalt. Page text and werte are typed separately, so a new amount or date has to be entered in
 * both. The array at the end is the sole export.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { A4, A5, A6, bogen, handschrift, kasten, stempel } from '../../vordrucke/bausteine.ts';

/**
 * Style for the four entries typed into the transfer form of UEBERWEISUNG: payee, account, amount
 * and purpose. It goes in as the last argument of an, so these entries stand out from the
 * captions, which take their small size and colour from the .traeger p rule. The font name is in
 * single quotes so that the text can also sit inside a double-quoted style attribute; double
 * quotes would end such an attribute early.
 */
const TYPENRAD = "font-family:'Nimbus Mono PS'";

/**
 * The amount is 1’480.00 + 952.00 + 205.50 = 2’637.50, plus 8.1 % tax of 213.64, plus 0.01 to
 * reach a multiple of five Rappen, which gives 2’851.15. Both halves of the payment part print it
 * again with a blank as thousands mark, so a new total needs three edits here besides betrag in
 * werte. The 46 mm pattern is a CSS gradient without data, and the cross must follow it in the
 * markup to be painted on top. Its left edge of 86 mm centres it, since 67 + 23 = 86 + 4.
 */
const QR_RECHNUNG: Papier = {
  name: 'Swiss boatyard, with the payment part below',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .liste{left:20mm;top:96mm;width:172mm} .s .liste td{border-bottom:.1mm solid #ccc} .s .liste td:nth-child(n+2){text-align:right}
      .s .zettel{left:0;right:0;top:192mm;border-top:.2mm dashed #333} .s h3{font-size:11pt;margin:0} .s b{font-size:6pt} .s .teil{font-size:8pt;top:197mm}`,
      `<p class="ab" style="right:18mm;top:12mm;text-align:right"><span style="font-size:15pt">Bootswerft Altnau AG</span>
Hafenstrasse 9, CH-8595 Altnau
Telefon +41 71 000 31 90</p>
      <p class="ab" style="left:118mm;top:42mm">Herr und Frau
Annegret und Uwe Reisacher
Mainaustraße 130
D-78464 Konstanz</p>
      <p class="ab" style="left:20mm;top:72mm">Altnau, 23. April 2026        Unser Zeichen: HB / Auftrag 5518</p>
      <p class="ab" style="left:20mm;top:82mm;font-size:13pt">Rechnung 26.0931 – Segelyacht «Föhn», TG 6402</p>
      ${tabelle(
        [
          ['Leistung', 'Menge', 'Ansatz', 'CHF'],
          ['Winterlager Halle 2, Oktober 2025 bis April 2026', '1', '1’480.00', '1’480.00'],
          ['Unterwasseranstrich', '8.5 h', '112.00', '952.00'],
          ['Antifouling, Dose 750 ml', '3', '68.50', '205.50'],
          ['Total exkl. MWST', '', '', '2’637.50'],
          ['MWST 8.1 %', '', '', '213.64'],
          ['Rundung', '', '', '0.01'],
          ['Rechnungsbetrag', '', '', '2’851.15'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:20mm;top:158mm">Zahlbar innert 30 Tagen netto. Reklamationen bitte innert 8 Tagen.</p>
      <div class="ab zettel"></div><div class="ab" style="left:62mm;top:192mm;bottom:0;border-left:.2mm dashed #333"></div>
      <p class="ab teil" style="left:5mm"><span style="font-size:11pt;font-weight:bold">Empfangsschein</span>

<b>Konto / Zahlbar an</b>
CH00 0000 0000 5518 0931 7
Bootswerft Altnau AG
8595 Altnau

<b>Zahlbar durch</b>
Uwe Reisacher
78464 Konstanz

<b>Währung</b>      <b>Betrag</b>
CHF         2 851.15</p>
      <p class="ab teil" style="left:67mm;font-size:11pt;font-weight:bold">Zahlteil</p>
      <div class="ab" style="left:67mm;top:209mm;width:46mm;height:46mm;background:repeating-conic-gradient(#111 0 25%,#fff 0 50%) 0 0/3.1mm 2.3mm"></div>
      <div class="ab" style="left:86mm;top:228mm;width:8mm;height:8mm;background:#111;color:#fff;font-size:17pt;line-height:8mm;text-align:center">+</div>
      <p class="ab" style="left:67mm;top:260mm;font-size:10pt"><b>Währung</b>     <b>Betrag</b>
CHF        2 851.15</p>
      <p class="ab" style="left:118mm;top:197mm;font-size:10pt"><b>Konto / Zahlbar an</b>
CH00 0000 0000 5518 0931 7
Bootswerft Altnau AG
8595 Altnau

<b>Referenz</b>
00 00000 00026 09310 00055 18004

<b>Zahlbar durch</b>
Uwe Reisacher
78464 Konstanz</p>`,
    ),
  ],
  werte: {
    lieferant: ['Bootswerft Altnau AG', 'Bootswerft Altnau'],
    rechnungsnummer: '26.0931',
    datum: '2026-04-23',
    betrag: '2851.15',
  },
  nieSicher: ['betrag'],
};

/**
 * Rounding happens per row: 3,5 × 72,57 is 253,995 and prints as 254,00, the net sum is 643,20,
 * and 19 % of it is 122,21, giving 765,41. The discounted 750,10 in the text is an alternative
 * payment, and betrag keeps the full 765.41. The four an calls use positions on the sheet, not
 * inside the .traeger box: its caption IBAN lies at 196 + 28 = 224 mm and the entry at 227 mm.
 * Moving the box therefore means moving these calls too. Without join('') commas would appear
 * between the pieces.
 */
const UEBERWEISUNG: Papier = {
  name: 'engine dealer, with a transfer form filled in below',
  artId: 'DE_RECHNUNG',
  schrift: 'URW Gothic',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .daten{left:22mm;top:84mm;border-top:.4mm solid #d35400;border-bottom:.4mm solid #d35400;width:166mm} .s .daten td{padding:1mm 2mm 1mm 0}
      .s .liste{left:22mm;top:106mm;width:166mm} .s .liste td:nth-child(n+3){text-align:right}
      .s .traeger{left:22mm;top:196mm;width:150mm;height:88mm;background:#f6d9c8;border:.2mm solid #c0704a} .s .traeger p{font-size:6pt;color:#a04a20}`,
      `<p class="ab" style="left:22mm;top:14mm;font-size:22pt;color:#d35400">jakobs</p>
      <p class="ab" style="left:22mm;top:25mm">Motoren · Stromerzeuger · Ersatzteile</p>
      <p class="ab" style="left:22mm;top:46mm">Segelschule Krakower See
Tina Rohloff
Seepromenade 12
18292 Krakow am See</p>
      <p class="ab" style="left:126mm;top:46mm">Motoren-Jakobs GmbH
Gewerbeallee 55
18273 Güstrow
info@motoren-jakobs.example</p>
      ${tabelle(
        [
          ['<b>RECHNUNG</b>', 'Beleg 20261183', 'Kunde 7740', 'Auftrag 4402 vom 11.06.26'],
          ['Datum 19.06.26', 'Lieferung 18.06.26', 'Vertreter 03', 'Ihr Zeichen TR/26'],
        ],
        'ab daten',
      )}
      ${tabelle(
        [
          ['Menge', 'Bezeichnung', 'Preis', 'Rabatt', 'Wert EUR'],
          ['1 St', 'Vergaser Außenborder F8', '412,00', '10 %', '370,80'],
          ['2 St', 'Zündkerze DPR6', '9,20', '', '18,40'],
          ['3,5 Std', 'Werkstattlohn', '72,57', '', '254,00'],
          ['', '', '', 'Netto', '643,20'],
          ['', '', '', 'MwSt 19 %', '122,21'],
          ['', '', '', 'Brutto', '765,41'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:22mm;top:156mm">Bei Zahlung bis 29.06.26 ziehen Sie 2 % Skonto ab (750,10 EUR), sonst zahlbar rein netto bis 19.07.26.
Die Ware bleibt bis zur vollständigen Bezahlung unser Eigentum.</p>
      <div class="ab traeger">
        <p class="ab" style="left:4mm;top:2mm;font-size:9pt">SEPA-Überweisung</p>
        <p class="ab" style="left:4mm;top:12mm">Angaben zum Zahlungsempfänger: Name, Vorname/Firma</p>
        <p class="ab" style="left:4mm;top:28mm">IBAN</p>
        <p class="ab" style="left:84mm;top:41mm">Betrag: Euro, Cent</p>
        <p class="ab" style="left:4mm;top:53mm">Kunden-Referenznummer - Verwendungszweck</p>
        <p class="ab" style="left:4mm;top:72mm">Datum                                        Unterschrift(en)</p>
      </div>
      ${[
        an(28, 211, 12, 'MOTOREN-JAKOBS GMBH', TYPENRAD),
        an(28, 227, 12, 'DE20 9999 0000 0077 4020 26', TYPENRAD),
        an(112, 240, 12, '765,41', TYPENRAD),
        an(28, 252, 12, 'RG 20261183 KD 7740', TYPENRAD),
      ].join('')}`,
    ),
  ],
  werte: {
    lieferant: ['Motoren-Jakobs GmbH', 'Motoren-Jakobs', 'Jakobs'],
    rechnungsnummer: '20261183',
    datum: '2026-06-19',
    betrag: '765.41',
  },
};

/**
 * The rows add up as 6,5 × 72,50 = 471,25, plus 189,95 and 12,00, which is 673,20; 21 % of that
 * rounds to 141,37 and the total is 814,57. Three dates compete on the page: datum follows
 * Factuurdatum, while the due date is 14 days later and the work order date three days earlier.
 * They are written day first with hyphens, so 30-07-2026 turns into 2026-07-30. Rows need five
 * cells to keep the totals in the fifth column.
 */
const HOLLAND: Papier = {
  name: 'Dutch yacht service, in euros',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .liste{left:18mm;top:118mm;width:174mm} .s .liste td{padding:1.4mm 1mm} .s .liste tr:nth-child(odd){background:#f0efe6} .s .liste td:nth-child(n+3){text-align:right}
      .s .daten{left:18mm;top:82mm} .s .daten td:first-child{font-weight:bold;padding-right:6mm}`,
      `<p class="ab" style="left:0;right:0;top:12mm;text-align:center;font-size:8pt">Jachtservice Terzool BV – It Súd 20 – 8493 XX Terzool – KvK 99904471 – BTW NL999044710B01 – IBAN NL00 BANK 0999 0447 10</p>
      <p class="ab" style="left:18mm;top:26mm;font-size:26pt;color:#23507a">Factuur</p>
      <p class="ab" style="left:18mm;top:48mm">Familie Schürkamp
Marktstraße 44
48599 GRONAU
Duitsland</p>
      ${tabelle(
        [
          ['Factuurdatum', '30-07-2026'],
          ['Factuurnummer', 'VF26-00716'],
          ['Debiteurnummer', '10355'],
          ['Vervaldatum', '13-08-2026'],
          ['Betreft', 'Motorkruiser “Tante Käthe”, werkorder 2607-12 van 27-07-2026'],
        ],
        'ab daten',
      )}
      ${tabelle(
        [
          ['Aantal', 'Omschrijving', 'Prijs', 'BTW', 'Totaal'],
          ['6,5', 'Arbeidsloon monteur', '€ 72,50', '21%', '€ 471,25'],
          ['1', 'Schroefasafdichting', '€ 189,95', '21%', '€ 189,95'],
          ['1', 'Milieutoeslag', '€ 12,00', '21%', '€ 12,00'],
          ['', '', '', 'Subtotaal', '€ 673,20'],
          ['', '', '', '21% BTW', '€ 141,37'],
          ['', '', '', '<b>Te betalen</b>', '<b>€ 814,57</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:18mm;top:184mm">Wij verzoeken u vriendelijk het bedrag binnen 14 dagen over te maken onder vermelding van het factuurnummer.</p>`,
    ),
  ],
  werte: {
    lieferant: ['Jachtservice Terzool BV', 'Jachtservice Terzool'],
    rechnungsnummer: 'VF26-00716',
    datum: '2026-07-30',
    betrag: '814.57',
  },
};

/**
 * The charging rows are gross amounts: 31,204 kWh × 0,59 = 18,41, and with 26,47, 22,04 and the
 * basic fee of 5,99 they make 72,91. Net and tax are taken out of that sum afterwards, 72,91 /
 * 1,19 = 61,27 and 11,64 for the tax, so adding up the whole column would count the bill more than
 * once. datum is the date beside vom, 03.06.2026; the billing period, the debit day, the three
 * charging days and the tariff change are other dates.
 */
const LADESTROM: Papier = {
  name: 'monthly invoice for charging, many dates',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8.5pt;color:#223} .s .gruen{left:0;top:0;width:6mm;bottom:0;background:#19a974} .s .liste{left:20mm;top:132mm;width:172mm} .s .liste td{padding:1.3mm 1mm;border-bottom:.1mm solid #cdd}
      .s .liste td:last-child{text-align:right} .s .konto{left:130mm;top:40mm} .s .konto td{padding:0 4mm 0 0}
      .s .summe{left:20mm;top:86mm;width:172mm;background:#e8f7f0;padding:4mm;box-sizing:border-box}`,
      `<div class="ab gruen"></div>
      <p class="ab" style="left:20mm;top:14mm;font-size:18pt;color:#19a974">stromfuchs</p>
      <p class="ab" style="left:20mm;top:40mm">Stromfuchs Mobility GmbH, Am Umspannwerk 2, 90441 Nürnberg

Leonie Achterberg
Rosenheimer Straße 19
83098 Brannenburg</p>
      ${tabelle(
        [
          ['Vertragskonto', '4 000 771 302'],
          ['Ladekarte', 'DE-SFX-C00771302'],
          ['Rechnung', 'SF-2606-338190'],
          ['vom', '03.06.2026'],
          ['Zeitraum', '01.05. – 31.05.2026'],
        ],
        'ab konto',
      )}
      <div class="ab summe"><p style="font-size:11pt">Ihre Rechnung für Mai 2026

Wir buchen <b>72,91 €</b> am 10.06.2026 von Ihrem Konto DE•• •••• •••• •••• 4413 ab.</p></div>
      <p class="ab" style="left:20mm;top:122mm;font-weight:bold">Ihre Ladevorgänge</p>
      ${tabelle(
        [
          ['Beginn', 'Ort', 'Energie', 'Preis je kWh', 'Betrag brutto'],
          ['04.05.2026 18:12', 'Rosenheim, Bahnhof', '31,204 kWh', '0,59 €', '18,41 €'],
          ['11.05.2026 07:55', 'Irschenberg, Rastanlage', '44,870 kWh', '0,59 €', '26,47 €'],
          ['23.05.2026 13:40', 'Kufstein Nord (Partner)', '27,900 kWh', '0,79 €', '22,04 €'],
          ['', 'Grundgebühr Mai', '', '', '5,99 €'],
          ['', 'Summe netto', '', '', '61,27 €'],
          ['', '19 % Umsatzsteuer', '', '', '11,64 €'],
          ['', 'Summe brutto', '', '', '72,91 €'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:20mm;bottom:12mm;font-size:6.5pt">Preisänderung: Ab 01.07.2026 gilt der Tarif Fuchs L. Amtsgericht Nürnberg HRB 99733 · USt-IdNr. DE999338190</p>`,
    ),
  ],
  werte: {
    lieferant: ['Stromfuchs Mobility GmbH', 'Stromfuchs Mobility', 'Stromfuchs'],
    rechnungsnummer: 'SF-2606-338190',
    datum: '2026-06-03',
    betrag: '72.91',
  },
};

/**
 * Style of the entries on the carbon copy below: the values in the boxes, the amounts and the
 * signature, while captions stay in the page font. Amounts pass through padStart(7), so 60,00 gets
 * two leading blanks and 145,00 one; in this fixed-width font the commas line up as long as the
 * blanks survive. Row i of the amounts starts at 78 + i * 9 mm, so the seventh ends at 141 mm, and
 * an eighth would run into the tick boxes at 146 mm. The tinted sheet comes first in inhalt
 * because later pieces are painted over it.
 */
const DURCHSCHLAG = "font-family:'Nimbus Mono PS';color:#3b4d9a;opacity:.85";

/** The customer's carbon copy, written at the roadside and billed two days later. */
const ABSCHLEPPER: Papier = {
  name: 'towing service, form with boxes and a carbon copy',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      ...A5,
      inhalt: [
        '<div style="position:absolute;inset:0;background:#fbeef0"></div>',
        an(10, 8, 15, 'ABSCHLEPPDIENST KRÖGER', 'font-weight:bold'),
        an(10, 15, 8, 'Tag und Nacht · Bergen · Pannenhilfe · 25524 Itzehoe · Tel. 04821 000 24'),
        an(10, 24, 11, 'Einsatzbericht und Rechnung'),
        an(108, 22, 14, '006118', 'color:#c0392b'),
        ...(
          [
            [10, 32, 84, 'Auftraggeber', 'Jörg Bannasch, Heiligenstedten'],
            [94, 32, 44, 'Rechnungsdatum', '16.02.26'],
            [10, 43, 42, 'Einsatz am', '14.02.26'],
            [52, 43, 42, 'Uhrzeit von – bis', '22:40 – 0:25'],
            [94, 43, 44, 'Kennzeichen', 'IZ-JB 808'],
            [10, 54, 42, 'Fabrikat / Typ', 'Travis Kasten'],
            [52, 54, 42, 'von', 'B 206 km 14'],
            [94, 54, 44, 'nach', 'Werkstatt Ohm'],
          ] as const
        ).map(
          ([x, y, breite, titel, wert]) =>
            kasten(x, y, breite, 11) +
            an(x + 1, y + 0.7, 5.5, titel) +
            an(x + 2, y + 4, 10, wert, DURCHSCHLAG),
        ),
        an(10, 69, 8, '☐ Starthilfe   ☐ Reifenwechsel   ☒ Bergung   ☒ Abschleppen   ☐ Standgeld'),
        ...(
          [
            ['Anfahrtpauschale', '60,00'],
            ['Bergung, 1 Stunde', '145,00'],
            ['Schleppstrecke 38 km x 2,90', '110,20'],
            ['Nachtzuschlag 50 %', '72,50'],
            ['Summe', '387,70'],
            ['+ 19 % MwSt.', '73,66'],
            ['Zu zahlen', '461,36'],
          ] as const
        ).map(
          ([titel, wert], i) =>
            kasten(10, 78 + i * 9, 128, 9) +
            an(12, 80 + i * 9, 9, titel) +
            an(112, 79.5 + i * 9, 11, wert.padStart(7), DURCHSCHLAG),
        ),
        an(10, 146, 8, '☐ bar erhalten    ☐ EC    ☒ Rechnung, zahlbar sofort    ☐ Schutzbrief Nr.'),
        an(10, 166, 22, handschrift('J. Bannasch', "font-family:'Z003'"), DURCHSCHLAG),
        an(10, 176, 6, 'Unterschrift Kunde'),
        an(10, 196, 6, 'Steuernummer 18/000/06118     Durchschlag für den Kunden'),
      ].join(''),
    },
  ],
  werte: {
    lieferant: 'Abschleppdienst Kröger',
    rechnungsnummer: '006118',
    datum: '2026-02-16',
    betrag: '461.36',
  },
};

/**
 * betrag is the full price of 18.450,00, not the 17.950,00 left after the deposit of 500,00. The
 * page states no tax share, because the margin scheme named in the text does not let it be shown.
 * datum comes from the line with the invoice number; contract, handover and first registration
 * have dates of their own. The rule for .ab sets the left edge once, so paragraphs give just a top
 * or bottom. In the vehicle table odd columns are captions, so inserting a single cell would style
 * the values after it as captions.
 */
const FAHRZEUGKAUF: Papier = {
  name: 'invoice for a second-hand car, without tax',
  artId: 'DE_RECHNUNG',
  schrift: 'C059',
  seiten: [
    bogen(
      A4,
      `.s{font-size:10.5pt} .s .ab{left:24mm} .s .fahrzeug{top:122mm;width:164mm} .s .fahrzeug td{padding:1.1mm 0} .s .fahrzeug td:nth-child(odd){color:#555;font-size:8.5pt;width:34mm}`,
      `<p class="ab" style="top:14mm;font-size:16pt;font-style:italic">Automobile Wiedenhöfer</p>
      <p class="ab" style="top:22mm;font-size:9pt">Inh. Armin Wiedenhöfer e. K. | An der Bundesstraße 27 | 72336 Balingen | An- und Verkauf seit 1988</p>
      <p class="ab" style="top:48mm">Herrn
Thilo Gänsslen
Panoramaweg 3
72459 Albstadt</p>
      <p class="ab" style="top:90mm;font-size:14pt">Rechnung</p>
      <p class="ab" style="top:99mm">Nr. 26-055, Balingen, den 06.03.2026</p>
      <p class="ab" style="top:110mm">Gemäß Kaufvertrag vom 28.02.2026 verkaufen wir Ihnen folgendes Gebrauchtfahrzeug:</p>
      <table class="ab fahrzeug">
        <tr><td>Fabrikat, Modell</td><td>Lynden V6 Cross D4</td><td>Fahrgestellnummer</td><td>YLD1ZAL2DH1120556</td></tr>
        <tr><td>Erstzulassung</td><td>19.07.2017</td><td>Brief-Nummer</td><td>GU 300 812</td></tr>
        <tr><td>Kilometerstand</td><td>112.400</td><td>Nächste HU</td><td>07/2027</td></tr>
        <tr><td>Farbe</td><td>anthrazit</td><td>Vorbesitzer</td><td>2</td></tr>
      </table>
      <p class="ab" style="top:160mm;font-size:12pt">Kaufpreis                                                  <b>18.450,00 €</b></p>
      <p class="ab" style="top:168mm">Anzahlung am 28.02.2026 erhalten                 500,00 €
Bei Übergabe am 07.03.2026 zu zahlen         17.950,00 €</p>
      <p class="ab" style="top:186mm">Gebrauchtgegenstände/Sonderregelung: Differenzbesteuerung nach § 25a UStG.
Ein Ausweis der Umsatzsteuer ist nicht möglich.

Das Fahrzeug bleibt bis zur Zahlung des vollen Preises unser Eigentum.</p>
      <p class="ab" style="bottom:12mm;font-size:7.5pt">USt-IdNr. DE999055812    Registergericht Stuttgart HRA 99055    IBAN DE81 9999 0000 0055 0812 26</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Automobile Wiedenhöfer',
      'Automobile Wiedenhöfer e. K.',
      'Armin Wiedenhöfer e. K.',
    ],
    rechnungsnummer: '26-055',
    datum: '2026-03-06',
    betrag: '18450.00',
  },
};

/** Only the letterhead is printed. */
const HANDGESCHRIEBEN: Papier = {
  name: 'boatbuilder who writes his invoices by hand',
  artId: 'DE_RECHNUNG',
  schrift: 'P052',
  seiten: [
    {
      ...A5,
      inhalt: [
        an(14, 10, 17, 'Lüder Sievers', 'letter-spacing:.4mm'),
        an(
          14,
          18,
          9,
          'Bootsbaumeister     Kajedeich 2     27804 Berne     Steuer-Nr. 57/000/11904',
        ),
        kasten(14, 24, 120, 0, 'border-top:.3mm solid #444'),
        an(14, 32, 17, handschrift('Rechnung Nr. 9')),
        an(96, 32, 16, handschrift('18. 5. 2026')),
        an(14, 46, 15, handschrift('für Herrn Dr. Thilo Backhaus, Elsfleth')),
        an(14, 62, 15, handschrift('Pinne neu laminiert')),
        an(108, 62, 15, handschrift('280,–')),
        an(14, 72, 15, handschrift('3x lackiert, Lack')),
        an(108, 72, 15, handschrift('95,50')),
        kasten(104, 81, 26, 0, 'border-top:.4mm solid #1f2f7a'),
        an(78, 83, 16, handschrift('zusammen')),
        an(106, 83, 16, handschrift('375,50 €')),
        an(14, 104, 13, handschrift('Ohne MwSt. nach § 19 UStG. Arbeiten im April.')),
        an(14, 122, 15, handschrift('Betrag dankend erhalten')),
        an(14, 134, 20, handschrift('L. Sievers')),
      ].join(''),
    },
  ],
  werte: {
    lieferant: ['Lüder Sievers', 'Lüder Sievers Bootsbaumeister', 'Bootsbaumeister Lüder Sievers'],
    rechnungsnummer: '9',
    datum: '2026-05-18',
    betrag: '375.50',
  },
};

/**
 * Tax is contained in the prices: 9,50 + 12,00 + 2,40 = 23,90, of which 23,90 − 23,90 / 1,19 =
 * 3,82 is tax. The tax row stands below the total, so the amount is in the last row but one. The
 * heading calls the slip a Quittung, but the foot says it counts as an invoice, and artId follows
 * that. datum is the day next to the receipt number, between the two ends of the parking period.
 * On the A6 sheet, 105 mm wide, the 8 mm left edge and 89 mm table leave 8 mm at the right.
 */
const LANDEGEBUEHR: Papier = {
  name: 'landing fee of an airfield, small form',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A6,
      `.s{font-size:8.5pt} .s .ab{left:8mm} .s .liste{top:44mm;width:89mm} .s .liste td{border:.15mm solid #333;padding:1.2mm} .s .liste td:last-child{text-align:right;width:20mm}`,
      `<p class="ab" style="top:7mm;font-size:12pt;font-weight:bold">Flugplatz Hasenfeld EDZQ</p>
      <p class="ab" style="top:13mm">Flugplatz Hasenfeld Betriebs-GmbH, 99947 Hasenfeld</p>
      <p class="ab" style="top:22mm;font-size:11pt">Quittung über Landeentgelt</p>
      <p class="ab" style="top:29mm">Beleg 2026-1187        30.05.2026    14:22 LT
Kennz. D-EQRW    Muster FK22    MTOM 1111 kg
Pilot: Achterberg         von EDMQ   nach EDDX</p>
      ${tabelle(
        [
          ['Landung, erhöhter Schallschutz', '9,50'],
          ['Abstellen 29.05. – 31.05., 2 Nächte', '12,00'],
          ['Lärmzuschlag Mittagsruhe', '2,40'],
          ['<b>Gesamt EUR inkl. 19 % USt</b>', '<b>23,90</b>'],
          ['darin USt', '3,82'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:92mm">☒ bar    ☐ Karte    ☐ Rechnung an Halter</p>
      ${stempel(46, 100, -9, 'BEZAHLT', 'font-size:20pt;border:.6mm solid #3a4a94;padding:0 2mm')}
      <p class="ab" style="top:128mm;font-size:6.5pt">St.-Nr. 157/000/11870 · Dieser Beleg gilt als Rechnung nach § 33 UStDV.</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Flugplatz Hasenfeld',
      'Flugplatz Hasenfeld Betriebs-GmbH',
      'Flugplatz Hasenfeld EDZQ',
      'Flugplatz Hasenfeld Betriebs',
    ],
    rechnungsnummer: '2026-1187',
    datum: '2026-05-30',
    betrag: '23.90',
  },
};

/**
 * The constants above are not exported themselves, so a new paper has to be added here to be
 * reachable from outside. The entries share the same four keys in werte and the artId DE_RECHNUNG,
 * also for the Swiss and the Dutch page. lieferant may be one text or a list of spellings, such as
 * a name with and without its legal form. Amounts are written with a point and two decimals: the
 * handwritten 280,– and 95,50 add up to 375,50 and are recorded as 375.50. QR_RECHNUNG alone
 * carries nieSicher, whose entry repeats a key of werte.
 */
export const rechnungen = [
  QR_RECHNUNG,
  UEBERWEISUNG,
  HOLLAND,
  LADESTROM,
  ABSCHLEPPER,
  FAHRZEUGKAUF,
  HANDGESCHRIEBEN,
  LANDEGEBUEHR,
];
