/*
 * Eight made-up invoices are set up as data, each a drawable sheet paired with the values that can
 * be read off it. In `seiten` a record holds finished markup, mostly built by `bogen` from a style
 * sheet and positioned paragraphs, with `tabelle` turning arrays of rows into tables. Its `werte`
 * repeats the key facts in plain form: ISO dates, amounts with a decimal point and no thousands
 * sign, and a list where several spellings of a name fit. Nothing computes one half from the
 * other, so a figure changed on the page must be changed in `werte` by hand. The records leave the
 * module through the array at the end.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { A4, bogen, handschrift, kasten, stempel } from '../../vordrucke/bausteine.ts';

/**
 * Both pages of `HAENDLER` use this style sheet, so a change here moves things on either page. The
 * order of the rules matters: `.folgeseite` and `.summen` are as specific as `.liste` and `.block`
 * and win for `top` because they stand later. A table with the classes `liste folgeseite`
 * therefore keeps its width and font but starts at 52mm instead of 112mm, and `block summen` drops
 * from 46mm to 92mm. The selector `nth-child(n+4)` right-aligns quantity, unit price and total,
 * which are columns four to six.
 */
const HANDELSBRIEF = `
  .s .logo{left:20mm;top:12mm;font-size:20pt;font-weight:bold;color:#7a1f1f}
  .s .block{right:16mm;top:46mm;width:72mm;font-size:8.5pt} .s .block td:last-child{text-align:right}
  .s .liste{left:20mm;top:112mm;width:174mm;font-size:8.5pt} .s .liste tr:first-child td{border-bottom:.3mm solid #333;border-top:.3mm solid #333}
  .s .liste td:nth-child(n+4){text-align:right}
  .s .folgeseite{top:52mm} .s .summen{top:92mm}
  .s .fuss{left:20mm;bottom:9mm;font-size:6.5pt;color:#555}`;

/**
 * Builds what the two pages have in common: logo, slogan, footer and page number. The logo and the
 * footer carry no position of their own and take it from `.logo` and `.fuss`, so the result fits
 * only a sheet that is given `HANDELSBRIEF`. The parameter fills in just the current page; the
 * total of 2 is fixed text and has to follow by hand if `HAENDLER` gains a page. The footer breaks
 * inside the template literal, and that line starts at the margin because leading spaces would
 * become part of the text.
 */
const haendlerkopf = (seite: number) => `
  <p class="ab logo">Autohaus Terbrüggen</p>
  <p class="ab" style="left:20mm;top:22mm;font-size:7.5pt">Ihr Partner für Neuwagen, Gebrauchtwagen und Service seit 1961</p>
  <p class="ab fuss">Autohaus Terbrüggen GmbH    Geschäftsführer: Jan Terbrüggen, Ute Averbeck    Amtsgericht Coesfeld HRB 99714
Volksbank Baumberge  IBAN DE07 9999 0000 0417 7700 00    USt-IdNr. DE999417333    Steuernummer 312/0000/0417</p>
  <p class="ab" style="right:16mm;top:38mm;font-size:8.5pt">Seite ${seite} von 2</p>`;

/**
 * The sums run across the page break and have to stay consistent. Items 1 to 7 add up to 604,47,
 * which is printed as the carry-over at the foot of page one and again at the top of page two.
 * Adding 219,00 and 4,50 gives 827,97 net; 19 % of that is 157,31, so the total is 985,28. Labour
 * (392,70) and parts (435,27) split the same net sum. `betrag` is the gross total, found on page
 * two alone, and `datum` is the invoice date, not the order or service date printed above it.
 */
const HAENDLER: Papier = {
  name: 'dealer invoice of two pages, the sum on the second',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      HANDELSBRIEF,
      `${haendlerkopf(1)}
      <p class="ab" style="left:20mm;top:48mm;font-size:6pt">Autohaus Terbrüggen GmbH, Daruper Straße 114, 48653 Coesfeld</p>
      <p class="ab" style="left:20mm;top:54mm;font-size:10pt">Herrn
Prof. Dr. Ansgar Wesselkamp
Letter Berg 3
48653 Coesfeld</p>
      ${tabelle(
        [
          ['Kundennummer', '118204'],
          ['Auftragsnummer', '60077312'],
          ['Auftragsdatum', '23.02.2026'],
          ['Leistungsdatum', '24.02.2026'],
          ['Rechnungsnummer', 'WR226-01894'],
          ['Rechnungsdatum', '25.02.2026'],
          ['Serviceberater', 'Herr Tillmann'],
          ['Amtliches Kennzeichen', 'COE-AW 1960'],
          ['Fahrgestellnummer', 'WNKZZZ5LZM0331876'],
          ['Erstzulassung', '17.09.2021'],
          ['Kilometerstand', '58.377'],
        ],
        'ab block',
      )}
      <p class="ab" style="left:20mm;top:100mm;font-size:13pt;font-weight:bold">Rechnung</p>
      ${tabelle(
        [
          ['Pos.', 'Nummer', 'Bezeichnung', 'Menge', 'Einzelpreis', 'Gesamt €'],
          ['1', '01 20 00', 'Inspektion nach Herstellervorgabe', '18 AW', '11,90', '214,20'],
          ['2', '47 02 11', 'Bremsflüssigkeit erneuern', '6 AW', '11,90', '71,40'],
          ['3', '87 14 05', 'Klimaanlage warten', '9 AW', '11,90', '107,10'],
          ['4', 'G 052 530', 'Motoröl 5W-30', '6,1 l', '21,40', '130,54'],
          ['5', '5L0 115 466', 'Ölfilter', '1', '18,65', '18,65'],
          ['6', '5L0 819 653', 'Innenraumfilter', '1', '39,90', '39,90'],
          ['7', 'R1234YF', 'Kältemittel', '0,12 kg', '189,00', '22,68'],
          ['', '', 'Übertrag', '', '', '604,47'],
        ],
        'ab liste',
      )}`,
    ),
    bogen(
      A4,
      HANDELSBRIEF,
      `${haendlerkopf(2)}
      <p class="ab" style="left:20mm;top:40mm;font-size:8.5pt">Rechnung WR226-01894 vom 25.02.2026</p>
      ${tabelle(
        [
          ['Pos.', 'Nummer', 'Bezeichnung', 'Menge', 'Einzelpreis', 'Gesamt €'],
          ['', '', 'Übertrag', '', '', '604,47'],
          ['8', '5L0 915 105', 'Batterie AGM 80 Ah', '1', '219,00', '219,00'],
          ['9', 'ENTS', 'Entsorgung Altteile', '1', '4,50', '4,50'],
          ['10', 'WAS', 'Fahrzeugwäsche', '1', '0,00', '0,00'],
        ],
        'ab liste folgeseite',
      )}
      ${tabelle(
        [
          ['Arbeitslohn', '392,70'],
          ['Teile und Sonstiges', '435,27'],
          ['Nettosumme', '827,97'],
          ['19,00 % MwSt. auf 827,97', '157,31'],
          ['<b>Rechnungsendbetrag EUR</b>', '<b>985,28</b>'],
        ],
        'ab block summen',
      )}
      <p class="ab" style="left:20mm;top:140mm;font-size:9pt">Zahlbar bei Abholung. Es gelten unsere Reparaturbedingungen.
Nächste Hauptuntersuchung: 09/2026. Nächster Service bei 88.000 km oder im Februar 2028.</p>`,
    ),
  ],
  werte: {
    lieferant: ['Autohaus Terbrüggen GmbH', 'Autohaus Terbrüggen'],
    rechnungsnummer: 'WR226-01894',
    datum: '2026-02-25',
    betrag: '985.28',
  },
};

/**
 * Several totals compete here, and `betrag` takes the invoice sum, not the remainder still to be
 * paid. The chain is 2.108,00 + 412,60 + 190,00 = 2.710,60; less 3 % (81,32) leaves 2.629,28; plus
 * 19 % (499,56) makes 3.128,84. Taking off the instalment of 1.500,00 gives 1.628,84, which stays
 * out of `werte`. The number of the instalment invoice has the same shape as that of the final
 * one, so the two are easily mixed up. The ampersand is escaped in the markup but plain in
 * `lieferant`, since those strings are values and not HTML.
 */
const WERFT: Papier = {
  name: 'final invoice of a boatyard, less an instalment',
  artId: 'DE_RECHNUNG',
  schrift: 'URW Bookman',
  seiten: [
    bogen(
      A4,
      '.s .liste{left:25mm;top:128mm;width:165mm;font-size:10pt} .s .liste td{padding-bottom:2.2mm} .s .liste td:last-child{text-align:right;white-space:nowrap}',
      `<p class="ab" style="left:0;right:0;top:15mm;text-align:center;font-size:17pt;letter-spacing:1mm">HINRICHSEN &amp; SOHN</p>
      <p class="ab" style="left:0;right:0;top:24mm;text-align:center;font-size:8.5pt">Yachtwerft · Holzbootsbau · Winterlager
Am Südhafen 40 · 24376 Kappeln · Telefon 04642 / 000 417</p>
      <p class="ab" style="left:25mm;top:52mm;font-size:10.5pt">Eheleute
Ingrid und Malte Brodersen
Lange Reihe 66

20099 Hamburg</p>
      <p class="ab" style="right:20mm;top:88mm;font-size:10.5pt">Kappeln, den 14.04.26</p>
      <p class="ab" style="left:25mm;top:98mm;font-size:12pt"><b>Schlussrechnung 118/26</b></p>
      <p class="ab" style="left:25mm;top:106mm;font-size:10pt">Motorsegler „Albatros“, unser Angebot vom 20.10.25, Ihr Auftrag vom 03.11.25
Ausführung vom 12.01. bis 10.04.26</p>
      ${tabelle(
        [
          ['Teakdeck ausgebessert und neu verfugt, 31 Std. zu 68,00 €', '2.108,00 €'],
          ['Fugenmasse, Teakholz, Kleinmaterial', '412,60 €'],
          ['Kranen aus und ein', '190,00 €'],
          ['', '<u>2.710,60 €</u>'],
          ['abzüglich 3 % Treuerabatt', '81,32 €'],
          ['', '2.629,28 €'],
          ['zuzüglich 19 % Mehrwertsteuer', '499,56 €'],
          ['<b>Rechnungssumme</b>', '<b>3.128,84 €</b>'],
          ['abzüglich Abschlagsrechnung 97/26 vom 02.03.26', '1.500,00 €'],
          ['Restbetrag, zahlbar bis 28.04.26', '1.628,84 €'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:25mm;top:226mm;font-size:10pt">Wir danken für Ihren Auftrag und wünschen eine schöne Saison.</p>
      <p class="ab" style="left:0;right:0;bottom:10mm;text-align:center;font-size:7pt">Hinrichsen &amp; Sohn KG · Amtsgericht Flensburg HRA 99204 · Steuernummer 15 000 41771 · IBAN DE66 9999 0000 0020 4118 00</p>`,
    ),
  ],
  werte: {
    lieferant: ['Hinrichsen & Sohn KG', 'Hinrichsen & Sohn', 'Hinrichsen & Sohn Yachtwerft'],
    rechnungsnummer: '118/26',
    datum: '2026-04-14',
    betrag: '3128.84',
  },
};

/**
 * Prices include the tax here, so it is taken out of the total and not added: 96,75 × 19 / 119 =
 * 15,45. The total itself is 64,90 + 2 × 12,95 + 5,95. Because the card payment cancels it, the
 * page ends on an open amount of 0,00, yet `betrag` stays at 96.75, the value of the invoice.
 * Order, customer and return slip numbers stand beside the invoice number, and the order date
 * beside the invoice date. The empty `kopf` bar comes before the shop name in the markup so that
 * the white lettering is painted on top of it.
 */
const VERSAND: Papier = {
  name: 'mail-order chandler, paid already',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8pt} .s .kopf{left:0;right:0;top:0;height:22mm;background:#0f4c5c;color:#fff}
      .s .daten{left:15mm;top:76mm;width:180mm;background:#eef2f3} .s .daten td{padding:1.5mm 3mm;width:36mm}
      .s .liste{left:15mm;top:104mm;width:180mm} .s .liste td{border-bottom:.1mm solid #bbb;padding:2mm 1.5mm} .s .liste td:nth-child(n+3){text-align:right}
      .s .summe{right:15mm;top:158mm} .s .summe td{padding:1mm 1.5mm} .s .summe td:last-child{text-align:right;padding-left:12mm}`,
      `<div class="ab kopf"></div><p class="ab" style="left:15mm;top:7mm;font-size:17pt;color:#fff">bordkiste<b>.shop</b></p>
      <p class="ab" style="left:15mm;top:34mm;font-size:6pt">Bordkiste Versand GmbH · Hohe Rade 12 · 28217 Bremen</p>
      <p class="ab" style="left:15mm;top:40mm;font-size:9pt"><small>Rechnungsadresse</small>
Merle Osterkamp
Friedhofstr. 21 b
26121 Oldenburg</p>
      <p class="ab" style="left:110mm;top:40mm;font-size:9pt"><small>Lieferadresse</small>
Packstation 417
26121 Oldenburg</p>
      ${tabelle(
        [
          ['Rechnungsnr.', 'Bestellnr.', 'Bestellt am', 'Rechnungsdatum', 'Kundennr.'],
          ['R-10077421', '#588120', '09.05.2026', '12.05.2026', '300417'],
        ],
        'ab daten',
      )}
      ${tabelle(
        [
          ['Art.-Nr.', 'Artikel', 'Menge', 'MwSt.', 'Einzelpreis', 'Summe'],
          ['7741-02', 'Ankerlicht LED, 12 V', '1', '19 %', '64,90 €', '64,90 €'],
          ['1180-10', 'Festmacher 10 mm, 8 m', '2', '19 %', '12,95 €', '25,90 €'],
          ['VERS-DE', 'Versand mit Paketdienst', '1', '19 %', '5,95 €', '5,95 €'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['Gesamtsumme inkl. MwSt.', '<b>96,75 €</b>'],
          ['enthaltene MwSt. 19 %', '15,45 €'],
          ['Zahlung per Kreditkarte am 09.05.2026', '- 96,75 €'],
          ['Offener Betrag', '0,00 €'],
        ],
        'ab summe',
      )}
      <p class="ab" style="left:15mm;top:205mm">Das Lieferdatum entspricht dem Rechnungsdatum. Bitte überweisen Sie nichts.
Rücksendungen innerhalb von 30 Tagen. Nutzen Sie dafür den Schein Nr. RS-884120.</p>
      <p class="ab" style="left:15mm;bottom:10mm;font-size:6pt">Bordkiste Versand GmbH, Sitz Bremen, HRB 99881 HB · USt-IdNr. DE999204118 · WEEE-Reg.-Nr. DE 99900417</p>`,
    ),
  ],
  werte: {
    lieferant: ['Bordkiste Versand GmbH', 'Bordkiste Versand', 'bordkiste.shop', 'Bordkiste'],
    rechnungsnummer: 'R-10077421',
    datum: '2026-05-12',
    betrag: '96.75',
  },
};

/**
 * The fee follows from the boat's size: 7,10 × 2,50 m is 17,75 m², times 48,00 gives 852,00. With
 * 87,20 for electricity the net is 939,20, the tax 178,45 and the total 1.117,65. Rows without a
 * berth still have five cells, the unused ones empty, because `nth-child(n+3)` aligns by position
 * and a shorter row would slip to the left. `rechnungsnummer` is the number under the subject
 * line, not the payment reference in the block on the right. The long form in `lieferant` joins
 * the two heading lines but leaves out the office named between them.
 */
const GEMEINDE: Papier = {
  name: 'berth fee of a municipal harbour',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:10.5pt} .s .block{left:128mm;top:44mm;font-size:9pt} .s .block td{padding:0 3mm 0 0}
      .s .liste{left:25mm;top:134mm;width:162mm} .s .liste td{border:.15mm solid #333;padding:1.2mm 2mm} .s .liste td:nth-child(n+3){text-align:right}`,
      `<p class="ab" style="left:25mm;top:14mm;font-size:15pt;font-weight:bold">Gemeinde Strandhusen</p>
      <p class="ab" style="left:25mm;top:21mm">Der Bürgermeister – Eigenbetrieb Sportboothafen</p>
      <p class="ab" style="left:25mm;top:46mm;font-size:7pt">Gemeinde Strandhusen, Postfach 11 04, 23769 Strandhusen</p>
      <p class="ab" style="left:25mm;top:52mm">Herrn
Gerrit Paulsen
Moislinger Allee 181
23558 Lübeck</p>
      ${tabelle(
        [
          ['Auskunft erteilt:', 'Frau Lohse'],
          ['Zimmer:', '14'],
          ['Durchwahl:', '04371 / 000-28'],
          ['Kassenzeichen:', '5.0417.000388.2'],
          ['Datum:', '02.01.2026'],
        ],
        'ab block',
      )}
      <p class="ab" style="left:25mm;top:98mm;font-weight:bold">Liegeplatzentgelt für die Saison 2026
Rechnung Nr. 2026/0388</p>
      <p class="ab" style="left:25mm;top:112mm">Sehr geehrter Herr Paulsen,
für die Zeit vom 01.04.2026 bis 31.10.2026 wird folgendes Entgelt festgesetzt:</p>
      ${tabelle(
        [
          ['Liegeplatz', 'Boot', 'Fläche', 'Satz', 'Entgelt'],
          ['B 27', 'Jolle „Krabbe“, 7,10 x 2,50 m', '17,75 m²', '48,00 €', '852,00 €'],
          ['', 'Strompauschale', '', '', '87,20 €'],
          ['', 'zusammen', '', '', '939,20 €'],
          ['', 'Umsatzsteuer 19 v. H.', '', '', '178,45 €'],
          ['', '<b>zu zahlen</b>', '', '', '<b>1.117,65 €</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:25mm;top:188mm">Der Betrag ist am 15.03.2026 fällig. Geben Sie bei der Überweisung das Kassenzeichen an.
Ihr Nutzungsvertrag vom 17.02.2019 verlängert sich um ein Jahr.

Im Auftrag
Lohse</p>
      <p class="ab" style="left:25mm;bottom:10mm;font-size:7.5pt">Sprechzeiten: Mo – Fr 8.00 – 12.00 Uhr, Do 14.00 – 18.00 Uhr     Sparkasse Wagrien IBAN DE31 9999 0000 0000 0388 02</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Gemeinde Strandhusen',
      'Gemeinde Strandhusen Eigenbetrieb Sportboothafen',
      'Eigenbetrieb Sportboothafen',
    ],
    rechnungsnummer: '2026/0388',
    datum: '2026-01-02',
    betrag: '1117.65',
  },
};

/**
 * The minus sign belongs to the value: -75,00 net and -14,25 tax give -89,25, and `betrag` keeps
 * the sign as '-89.25'. Number and date of the original invoice are printed directly below those
 * of the credit note, in the same style, so `rechnungsnummer` and `datum` must be taken from the
 * upper line. `artId` is the same as for the ordinary invoices, which leaves the sign and the
 * heading to tell this document apart. The second spelling in `lieferant` joins the bold trade
 * name with the owner's line below it.
 */
const GUTSCHRIFT: Papier = {
  name: 'credit note that names the old invoice',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      '.s{font-size:9.5pt} .s .liste{left:22mm;top:134mm;width:166mm} .s .liste td:last-child{text-align:right} .s .liste tr:first-child{font-weight:bold}',
      `<p class="ab" style="right:22mm;top:16mm;text-align:right;font-size:8pt"><b style="font-size:15pt">Reisemobil-Technik Sauerland</b>
Inh. Bernd Schulte-Hobein
Zum Hohlen Stein 5, 59872 Meschede
www.rmt-sauerland.example</p>
      <p class="ab" style="left:22mm;top:56mm">Frau
Gisela Nolte
Ruhrstraße 90
59821 Arnsberg</p>
      <p class="ab" style="left:22mm;top:96mm;font-size:14pt">Gutschrift</p>
      <p class="ab" style="left:22mm;top:105mm">Gutschrift Nr. GS-2026-0071 vom 22.04.2026
zu unserer Rechnung Nr. RE-2026-1422 vom 08.04.2026, Kunde 20417</p>
      <p class="ab" style="left:22mm;top:120mm">Wie besprochen schreiben wir Ihnen die zurückgegebene Ware gut:</p>
      ${tabelle(
        [
          ['Anzahl', 'Artikel', 'Einzelpreis', 'Betrag'],
          ['-1', 'Rangierhilfe, Fernbedienung', '75,00 €', '-75,00 €'],
          ['', '', 'Netto', '-75,00 €'],
          ['', '', 'MwSt. 19 %', '-14,25 €'],
          ['', '', '<b>Gutschriftsbetrag</b>', '<b>-89,25 €</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:22mm;top:180mm">Der Betrag wird in den nächsten Tagen auf Ihr Konto überwiesen.</p>
      <p class="ab" style="left:22mm;bottom:12mm;font-size:7pt">Steuernummer 303/0000/4171   Bankverbindung: IBAN DE88 9999 0000 0030 3417 00</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Reisemobil-Technik Sauerland',
      'Reisemobil-Technik Sauerland Inh. Bernd Schulte-Hobein',
    ],
    rechnungsnummer: 'GS-2026-0071',
    datum: '2026-04-22',
    betrag: '-89.25',
  },
};

/**
 * Two tax rates meet on this page. The berth, 2 × 75,00 = 150,00, bears 25 %, while the tourist
 * tax, 4 × 1,33 = 5,32, bears none. The tax is therefore 37,50, reckoned on 150,00 and not on
 * 155,32, and the total is 192,82. The printed invoice date ends in a full stop and is followed by
 * a time; `datum` keeps the day alone. The slashes are part of `rechnungsnummer`, which would be
 * incomplete if cut at the first one. The supplier is printed in capitals on the page but stands
 * in mixed case in `werte`.
 */
const KROATIEN: Papier = {
  name: 'Croatian marina, in euros',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Serif',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .liste{left:18mm;top:104mm;width:174mm} .s .liste td{padding:1.2mm 1mm} .s .liste td:nth-child(n+2){text-align:right} .s .liste tr:first-child td{background:#ddd}
      .s .zahl{left:112mm;top:140mm;width:80mm} .s .zahl td:last-child{text-align:right}`,
      `<p class="ab" style="left:18mm;top:14mm"><b style="font-size:13pt">MARINA VRSINA d.o.o.</b>
Obala sv. Nikole 7, 22244 Vrsina, Hrvatska
OIB: 99900041718   VHF CH 17</p>
      <p class="ab" style="left:118mm;top:44mm">Kupac / Customer / Kunde:
DIETRICH LAUTERBACH
Isarweg 4
D-85748 GARCHING</p>
      <p class="ab" style="left:18mm;top:74mm;font-size:12pt"><b>RAČUN / INVOICE br. 1187/M2/3</b></p>
      <p class="ab" style="left:18mm;top:82mm">Datum i vrijeme / Date and time: 14.08.2026. 09:41      Dospijeće / Due: 14.08.2026.
Plovilo / Vessel: S/Y MISTRAL   LOA 12,35 m   Gat / Pier: D 18
Dolazak / Arrival: 12.08.2026.   Odlazak / Departure: 14.08.2026.</p>
      ${tabelle(
        [
          ['Opis / Description', 'Kol. / Qty', 'Cijena / Price', 'PDV %', 'Iznos / Amount'],
          ['Dnevni vez / Daily berth 12-13 m', '2', '75,00', '25', '150,00'],
          ['Boravišna pristojba / Tourist tax', '4', '1,33', '0', '5,32'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['Osnovica / Tax base 25 %', '150,00'],
          ['Neoporezivo / Not taxed', '5,32'],
          ['PDV / VAT 25 %', '37,50'],
          ['<b>UKUPNO / TOTAL EUR</b>', '<b>192,82</b>'],
        ],
        'ab zahl',
      )}
      <p class="ab" style="left:18mm;top:172mm">Način plaćanja / Payment: kartica / card
Operater: ANA-2
ZKI: 4f7a0417c1b99d20e6b3aa1187fe0c52
JIR: 0417ab11-88c4-4d0e-9a17-5f2bc0981187</p>`,
    ),
  ],
  werte: {
    lieferant: ['Marina Vrsina d.o.o.', 'Marina Vrsina'],
    rechnungsnummer: '1187/M2/3',
    datum: '2026-08-14',
    betrag: '192.82',
  },
};

/**
 * This is the one invoice in the array that is not in euros, and `werte` has no field for a
 * currency: '494.40' looks just like an amount in euros. It is also the one record that sets
 * `nieSicher`, and the field it names is `betrag`. The figures are 196.00 + 216.00 = 412.00, plus
 * 20 % (82.40) = 494.40, already printed with a decimal point. The month is written out in English
 * and becomes a number in `datum`. The dates of the work and of payment are on the page too and
 * must not be taken for it.
 */
const ENGLAND: Papier = {
  name: 'British marine engineer, in pounds',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      A4,
      `.s{font-size:11pt} .s .daten{right:20mm;top:62mm} .s .daten td{border:.2mm solid #000;padding:1mm 3mm}
      .s .liste{left:20mm;top:112mm;width:170mm} .s .liste td{border:.2mm solid #000;padding:1.5mm 2mm} .s .liste td:last-child{text-align:right;width:28mm}`,
      `<p class="ab" style="left:20mm;top:14mm;font-size:21pt">Penhallow Marine Ltd</p>
      <p class="ab" style="left:20mm;top:24mm">The Old Slipway, Trevean Creek, Cornwall TR99 4XX</p>
      <p class="ab" style="right:20mm;top:42mm;font-size:24pt;letter-spacing:1mm">INVOICE</p>
      <p class="ab" style="left:20mm;top:62mm">Mr H. Lindqvist-Braun
Yacht "Nordlicht"
Visitors' Pontoon 4</p>
      ${tabelle(
        [
          ['Invoice No.', 'PM 4471'],
          ['Date / tax point', '3 June 2026'],
          ['Account', 'LIND01'],
          ['Terms', '14 days: 17 June 2026'],
        ],
        'ab daten',
      )}
      ${tabelle(
        [
          ['Description', 'Amount'],
          ['Attend on board 1 June 2026, diagnose and replace raw water pump', '£196.00'],
          ['Raw water pump, exchange unit', '£216.00'],
          ['Subtotal', '£412.00'],
          ['VAT @ 20%', '£82.40'],
          ['<b>TOTAL DUE</b>', '<b>£494.40</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:20mm;top:180mm">Payment by bank transfer, please quote the invoice number. Cheques no longer accepted.</p>
      <p class="ab" style="left:20mm;bottom:12mm;font-size:8pt">Registered in England No. 99904417. VAT Reg. No. GB 999 0417 71</p>`,
    ),
  ],
  werte: {
    lieferant: ['Penhallow Marine Ltd', 'Penhallow Marine'],
    rechnungsnummer: 'PM 4471',
    datum: '2026-06-03',
    betrag: '494.40',
  },
  nieSicher: ['betrag'],
};

/** From a pad that every stationer sells, filled in with a ballpoint. */
const QUITTUNGSBLOCK: Papier = {
  name: 'receipt from a pad, written by hand',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 148,
      hoehe: 105,
      inhalt: [
        '<div style="position:absolute;inset:0;background:#f4f6ea"></div>',
        kasten(4, 4, 46, 24),
        kasten(4, 32, 140, 12),
        kasten(4, 62, 140, 36),
        an(56, 5, 20, 'Quittung', 'font-weight:bold;color:#2c5d3a'),
        an(112, 7, 8, 'Nr.') + an(119, 4.6, 15, handschrift('17')),
        an(6, 5, 6, 'Netto         €') + an(28, 5, 12, handschrift('150,–')),
        an(6, 13, 6, '+       % MwSt. / €') + an(28, 13, 12, handschrift('–')),
        an(6, 21, 6, 'Gesamt     €', 'font-weight:bold') + an(28, 20.4, 13, handschrift('150,–')),
        an(6, 33, 6, 'Gesamtbetrag € in Worten') + an(10, 36, 15, handschrift('einhundertfünfzig')),
        an(100, 33, 6, 'Cent wie oben'),
        an(4, 47, 6, 'von') + an(14, 44.6, 14, handschrift('Frau M. Osterkamp')),
        an(4, 55, 6, 'für') + an(14, 52.6, 14, handschrift('Außenborder Wartung, Impeller')),
        an(6, 63, 6, 'Ort') + an(14, 63.6, 14, handschrift('Varel')),
        an(52, 63, 6, 'Datum') + an(62, 63.6, 14, handschrift('6. 5. 26')),
        an(6, 74, 6, 'Buchungsvermerke'),
        an(76, 74, 6, 'Stempel / Unterschrift des Empfängers'),
        stempel(
          78,
          79,
          -4,
          '<b style="font-size:11pt">Bootsservice Ole Harms</b>\nAm Hafen 31 · 26316 Varel\nTel. 04451 / 000 17',
        ),
        an(104, 86, 20, handschrift('Harms')),
      ].join(''),
    },
  ],
  werte: {
    lieferant: 'Bootsservice Ole Harms',
    rechnungsnummer: '17',
    datum: '2026-05-06',
    betrag: '150.00',
  },
};

/**
 * The constants above are private to the module, so a new record has no effect until it is listed
 * here. The array keeps the order of declaration. Its last entry differs from the rest in build:
 * it gives its own sheet size of 148 by 105 and a list of fragments instead of calling `bogen`.
 * Those are joined with an empty string, because turning the array into text directly would put
 * commas between them. Its handwritten amount ends in a dash for the cents, which `betrag` spells
 * out as '150.00'.
 */
export const rechnungen = [
  HAENDLER,
  WERFT,
  VERSAND,
  GEMEINDE,
  GUTSCHRIFT,
  KROATIEN,
  ENGLAND,
  QUITTUNGSBLOCK,
];
