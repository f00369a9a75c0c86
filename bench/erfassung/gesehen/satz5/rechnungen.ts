/*
 * Builds made-up invoices as printable pages and records for each one the supplier, number, date
 * and amount. The page markup comes from `bogen` or from a list of placed fragments, with
 * `tabelle` laying out the rows. The recorded amount is the gross total as a string with a decimal
 * point and two places, even where a discount, deposit or earlier payment leaves another sum to
 * pay. No total is calculated here: a changed price must be carried by hand through tax, totals
 * and `werte`. The two papers not priced in euros also list the amount under `nieSicher`.
 */
import { an, type Papier, tabelle } from '../../papier.ts';
import { A4, bogen, handschrift, kasten, stempel } from '../../vordrucke/bausteine.ts';

/**
 * The rows add up to 755.50 (189.00 + 214.50 + 352.00); 20 % tax is 151.10, which makes 906.60.
 * The 3 % discount of 27.20 leads to 879.40, printed at the end of the band, but `betrag` stays at
 * the gross 906.60. The two delivery notes are rows of the same table, with empty cells so that
 * the five columns hold and the right alignment from the third column on still fits. Both payment
 * dates count from 24.04.2026: 8 days give 02.05., 30 days give 24.05.
 */
const SAMMELRECHNUNG: Papier = {
  name: 'Austrian boat dealer, two deliveries, sums in a band',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .daten{left:20mm;top:80mm} .s .daten td{padding:0 10mm .4mm 0}
      .s .liste{left:20mm;top:112mm;width:172mm} .s .liste tr:first-child td{border-bottom:.3mm solid #000} .s .liste td:nth-child(n+3){text-align:right}
      .s .band{left:20mm;top:222mm;width:172mm;border:.3mm solid #000} .s .band td{border:.15mm solid #000;padding:1mm 2mm;text-align:center}`,
      `<p class="ab" style="left:20mm;top:14mm;font-size:19pt;color:#1f618d;font-weight:bold">BOOTSHAUS ROITHER</p>
      <p class="ab" style="left:20mm;top:23mm">Ing. Roither GmbH · Seeuferstraße 71 · A-4865 Nußdorf-Buchberg
Tel. +43 7666 000 71 · UID ATU99907331 · FN 99073 k, LG Wels</p>
      <p class="ab" style="left:20mm;top:46mm;font-size:10pt">Herrn
Dkfm. Leopold Haslinger
Wiener Straße 155/2/9
4020 LINZ</p>
      ${tabelle(
        [
          [
            '<b style="font-size:12pt">Ausgangsrechnung</b>',
            '<b style="font-size:12pt">AR-2600733</b>',
          ],
          ['Kunde / Ihre UID', '21066 / –'],
          ['Belegdatum', '24.04.2026'],
          ['Leistungszeitraum', '14.04.2026 – 21.04.2026'],
          ['Bestellung per E-Mail vom', '09.04.2026'],
        ],
        'ab daten',
      )}
      ${tabelle(
        [
          ['Artikel', 'Text', 'Menge', 'E-Preis', 'Netto EUR'],
          ['', '<i>Lieferschein 2604-118 vom 14.04.2026</i>', '', '', ''],
          ['B-AGM100', 'Bordbatterie 100 Ah', '1,00 Stk', '189,00', '189,00'],
          ['LB-30', 'Ladebooster 30 A', '1,00 Stk', '214,50', '214,50'],
          ['', '<i>Lieferschein 2604-131 vom 21.04.2026</i>', '', '', ''],
          ['AZ', 'Arbeitszeit Einbau und Prüfung', '4,00 Std', '88,00', '352,00'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          [
            'Nettobetrag',
            'USt. %',
            'USt. EUR',
            'Gesamtbetrag EUR',
            'Skontobetrag',
            'Zahlbetrag bei Skonto',
          ],
          ['755,50', '20', '151,10', '<b>906,60</b>', '27,20', '879,40'],
        ],
        'ab band',
      )}
      <p class="ab" style="left:20mm;top:240mm">Zahlungskondition: 8 Tage 3 % Skonto (02.05.2026), 30 Tage netto (24.05.2026)
Raiffeisenkasse Attergau IBAN AT00 9999 0000 0007 3310</p>`,
    ),
  ],
  werte: {
    lieferant: ['Bootshaus Roither', 'Ing. Roither GmbH', 'Ing. Roither', 'Roither GmbH'],
    rechnungsnummer: 'AR-2600733',
    datum: '2026-04-24',
    betrag: '906.60',
  },
};

/**
 * 567.00 net plus 113.40 tax is 680.40, the recorded amount; after the 200.00 already paid, 480.40
 * is left, and that sum is the bold one. The month is a word, so '19 août 2026' becomes
 * 2026-08-19, while the dates of the work and the quote stand in another line. The last item row
 * holds just line breaks: it stretches the table so that the column rules run on below the items.
 * The supplier's name breaks over two lines and is accepted with a curved or a straight
 * apostrophe.
 */
const FRANKREICH: Papier = {
  name: 'French shipyard, in euros, month as a word',
  artId: 'DE_RECHNUNG',
  schrift: 'P052',
  seiten: [
    bogen(
      A4,
      `.s{font-size:10.5pt} .s .liste{left:20mm;top:112mm;width:170mm;border:.2mm solid #000} .s .liste td{border-left:.2mm solid #000;padding:1.5mm 2mm} .s .liste tr:first-child td{border-bottom:.2mm solid #000;text-align:center} .s .liste td:nth-child(n+2){text-align:right}
      .s .summe{right:20mm;top:186mm} .s .summe td{border:.2mm solid #000;padding:1.2mm 3mm} .s .summe td:last-child{text-align:right;width:26mm}`,
      `<p class="ab" style="left:20mm;top:16mm;width:70mm;text-align:center"><b style="font-size:14pt">Chantier Naval
de l’Aber Plouzec</b>
S.A.R.L. au capital de 8 000 €
Quai du Moulin
29999 PLOUZEC
Tél. 02 98 00 00 33</p>
      <p class="ab" style="left:112mm;top:52mm">Monsieur Friedhelm OSTENDORP
Voilier « Seeteufel »
Hahler Weg 8
32427 MINDEN
ALLEMAGNE</p>
      <p class="ab" style="left:20mm;top:88mm"><b>FACTURE</b>   N° F-2026-0331</p>
      <p class="ab" style="left:112mm;top:88mm">Plouzec, le 19 août 2026</p>
      <p class="ab" style="left:20mm;top:99mm;font-size:9pt">Travaux effectués du 10 au 14 août 2026 suivant devis n° 118 du 3 août 2026</p>
      ${tabelle(
        [
          ['Désignation', 'Qté', 'P.U. HT', 'Montant HT'],
          ['Grutage, sortie et mise à l’eau', '1', '168,00', '168,00'],
          ['Carénage haute pression', '1', '240,00', '240,00'],
          ['Antifouling matrice dure 2,5 l', '2', '79,50', '159,00'],
          ['<br/><br/><br/>', '', '', ''],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['Total HT', '567,00 €'],
          ['TVA 20 %', '113,40 €'],
          ['Total TTC', '680,40 €'],
          ['Acompte versé', '200,00 €'],
          ['<b>Net à payer</b>', '<b>480,40 €</b>'],
        ],
        'ab summe',
      )}
      <p class="ab" style="left:20mm;bottom:14mm;font-size:8pt">SIRET 999 033 110 00018 – APE 3315Z – TVA FR99999033110. En cas de retard, indemnité forfaitaire de 40 €.</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Chantier Naval de l’Aber Plouzec',
      "Chantier Naval de l'Aber Plouzec",
      'Chantier Naval de l’Aber Plouzec S.A.R.L.',
    ],
    rechnungsnummer: 'F-2026-0331',
    datum: '2026-08-19',
    betrag: '680.40',
  },
};

/**
 * Captions and values at the top right are two separate paragraphs, at 122 and 152 mm, matched by
 * nothing but their line order; a line added to one needs its partner in the other. The first pair
 * gives the invoice number 30118, with customer and order numbers further down. 3 960,00 plus 25 %
 * tax makes 4 950,00, which returns on the payment slip without the space. The empty `giro` block
 * is the slip's coloured ground and comes before its text, so that the text is painted over it.
 * The angle brackets are escaped because the string is HTML.
 */
const NORWEGEN: Papier = {
  name: 'Norwegian engine service, in crowns, sums at the foot',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9pt} .s .liste{left:16mm;top:92mm;width:178mm} .s .liste td{padding:1mm} .s .liste td:nth-child(n+2){text-align:right} .s .liste tr:first-child{background:#243b55;color:#fff}
      .s .summe{right:16mm;top:140mm;width:70mm} .s .summe td:last-child{text-align:right}
      .s .giro{left:0;right:0;bottom:0;height:64mm;background:#fff6c9;border-top:.2mm solid #c9a400}`,
      `<p class="ab" style="left:16mm;top:12mm;font-size:15pt;font-weight:bold">Skjærgård Motor AS</p>
      <p class="ab" style="left:16mm;top:20mm">Brygga 5, 4999 Lyngholmen   Org.nr 999 301 187 MVA   Foretaksregisteret</p>
      <p class="ab" style="left:16mm;top:38mm;font-size:10pt">Birte Ostendorp
Hahler Weg 8
32427 Minden
TYSKLAND</p>
      <p class="ab" style="left:122mm;top:34mm;font-size:17pt">FAKTURA</p>
      <p class="ab" style="left:122mm;top:44mm">Fakturanr.:
Fakturadato:
Forfallsdato:
Kundenr.:
Ordrenr.:</p>
      <p class="ab" style="left:152mm;top:44mm">30118
08.07.2026
22.07.2026
11940
88302</p>
      ${tabelle(
        [
          ['Beskrivelse', 'Antall', 'Pris', 'Mva', 'Beløp'],
          ['Feilsøking innenbordsmotor', '2,0', '1 150,00', '25 %', '2 300,00'],
          ['Termostat m/pakning', '1', '845,00', '25 %', '845,00'],
          ['Kjølevæske 5 l', '1', '815,00', '25 %', '815,00'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['Netto', '3 960,00'],
          ['Merverdiavgift', '990,00'],
          ['<b>Å betale NOK</b>', '<b>4 950,00</b>'],
        ],
        'ab summe',
      )}
      <div class="ab giro"></div>
      <p class="ab" style="left:16mm;bottom:44mm;font-size:8pt">KVITTERING
Innbetalt til konto            Beløp                    Betalerens kontonummer
9990.03.01187                4950,00</p>
      <p class="ab" style="left:16mm;bottom:12mm;font-family:'OCR B';font-size:11pt">H   0030118007        4950  00  &lt; 3 &gt;   99900301187</p>
      <p class="ab" style="left:120mm;bottom:44mm;font-size:8pt">Betalingsfrist
22.07.2026</p>`,
    ),
  ],
  werte: {
    lieferant: ['Skjærgård Motor AS', 'Skjærgård Motor'],
    rechnungsnummer: '30118',
    datum: '2026-07-08',
    betrag: '4950.00',
  },
  nieSicher: ['betrag'],
};

/**
 * Each heading has its tables 9 mm below it, for instance 60 and 69 mm, in columns starting at 14
 * and 106 mm. At 88 mm wide, the left one ends at 102 and leaves a gap. The buyer stands on the
 * left, so the supplier has to come from the right-hand block. Net 1,312.61 plus 19 % tax, 249.40,
 * gives 1,562.01; the 300.00 already paid lowers the amount due to 1,262.01, but not `betrag`. The
 * earlier invoice has a number and a date of its own, much like the ones that count.
 */
const E_RECHNUNG: Papier = {
  name: 'electronic invoice as a viewer prints it',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8pt} .s h3{position:absolute;margin:0;font-size:10pt;background:#e3e7ec;left:14mm;width:182mm;padding:1mm 2mm;box-sizing:border-box}
      .s table{width:88mm} .s td{padding:.7mm 1mm} .s td:first-child{color:#567;width:44mm}`,
      `<p class="ab" style="left:14mm;top:9mm;font-size:7pt;color:#777">Visualisierung der E-Rechnung. Maßgeblich ist der XML-Datensatz.</p>
      <h3 style="top:16mm">Informationen zum Käufer / Verkäufer</h3>
      ${angaben('left:14mm;top:25mm', [
        ['Name:', 'Sächsische Wanderfreunde e. V.'],
        ['Straße:', 'Annaberger Straße 240'],
        ['PLZ, Ort:', '09125 Chemnitz'],
        ['Kennung:', '30094'],
        ['Käuferreferenz:', 'VORSTAND-2'],
      ])}
      ${angaben('left:106mm;top:25mm', [
        ['Firmenname:', 'Caravan-Vogel Erzgebirge GmbH'],
        ['Straße:', 'Gewerbering 11'],
        ['PLZ, Ort:', '09456 Annaberg-Buchholz'],
        ['USt-ID:', 'DE999009824'],
        ['E-Mail:', 'buero@caravan-vogel.example'],
      ])}
      <h3 style="top:60mm">Rechnungsdaten</h3>
      ${angaben('left:14mm;top:69mm', [
        ['Rechnungsnummer:', '2026/RE/00982'],
        ['Rechnungsdatum:', '2026-05-27'],
        ['Rechnungsart:', '380 (Handelsrechnung)'],
        ['Währung:', 'EUR'],
        ['Abrechnungszeitraum von:', '2026-05-18'],
        ['Abrechnungszeitraum bis:', '2026-05-22'],
      ])}
      ${angaben('left:106mm;top:69mm', [
        ['Auftragsnummer:', 'AU-20417'],
        ['Bestellnummer:', '–'],
        ['Vorausgegangene Rechnung:', '2026/AN/00311'],
        ['Datum der vorausg. Rechnung:', '2026-05-04'],
      ])}
      <h3 style="top:106mm">Gesamtbeträge der Rechnung</h3>
      ${angaben('left:14mm;top:115mm', [
        ['Summe aller Positionen netto:', '1.312,61'],
        ['Summe Nachlässe netto:', '0,00'],
        ['Gesamtsumme netto:', '1.312,61'],
        ['Summe Umsatzsteuer:', '249,40'],
        ['Gesamtsumme brutto:', '1.562,01'],
        ['Gezahlter Betrag:', '300,00'],
        ['Fälliger Betrag:', '1.262,01'],
      ])}
      ${angaben('left:106mm;top:115mm', [
        ['Umsatzsteuerkategorie:', 'S, 19 %'],
        ['Skonto:', 'keins'],
        ['Fälligkeitsdatum:', '2026-06-10'],
        ['IBAN:', 'DE12 9999 0000 0098 2009 82'],
      ])}
      <h3 style="top:158mm">Position 1</h3>
      ${angaben('left:14mm;top:167mm', [
        ['Bezeichnung:', 'Vorzelt-Reparatur, Keder erneuert'],
        ['Menge, Einheit:', '1, C62'],
        ['Gesamtpreis (netto):', '712,61'],
      ])}
      <h3 style="top:190mm">Position 2</h3>
      ${angaben('left:14mm;top:199mm', [
        ['Bezeichnung:', 'Dachluke 40 x 40 mit Einbau'],
        ['Menge, Einheit:', '2, C62'],
        ['Gesamtpreis (netto):', '600,00'],
      ])}`,
    ),
  ],
  werte: {
    lieferant: ['Caravan-Vogel Erzgebirge GmbH', 'Caravan-Vogel Erzgebirge'],
    rechnungsnummer: '2026/RE/00982',
    datum: '2026-05-27',
    betrag: '1562.01',
  },
};

/**
 * Places one block of label and value rows on the page of the electronic invoice. It stands below
 * `E_RECHNUNG`, which calls it while the module is loading. That works because function
 * declarations are hoisted; as a `const` with an arrow function it would not be ready yet and
 * loading would fail.
 */
function angaben(ort: string, zeilen: readonly (readonly string[])[]): string {
  // The wrapper carries the position, since `tabelle` gets no class here; the look of the cells
  // comes from the page's own rules for `table` and `td`. `ort` goes unchanged into an attribute
  // in double quotes, so it must be plain CSS without such quotes, like 'left:106mm;top:69mm'. An
  // empty list of rows would still leave a placed block.
  return `<div class="ab" style="${ort}">${tabelle(zeilen)}</div>`;
}

/**
 * 14.5 hours at 94.00 make 1,363.00; with oil, filter and inspection the net sum is 1,668.60,
 * printed in a row without a caption. Tax of 317.03 brings it to 1,985.63, labelled merely 'Euro'.
 * The invoice date is at the foot with the place, 27.03.2026, after the dates of acceptance,
 * release and next inspection have gone by further up. Work order, serial number and registration
 * also stand near the invoice number. Elements set only their height, because the shared rule for
 * `.ab` fixes the left edge at 22 mm.
 */
const FLUGZEUGWERFT: Papier = {
  name: 'aircraft maintenance, date at the foot',
  artId: 'DE_RECHNUNG',
  schrift: 'URW Bookman',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .ab{left:22mm} .s .liste{top:104mm;width:168mm} .s .liste td{padding:1.2mm 0} .s .liste td:last-child{text-align:right}`,
      `<p class="ab" style="top:14mm;font-size:15pt">Flugzeugservice Heidelfing</p>
      <p class="ab" style="top:22mm;font-size:8pt">Luftfahrttechnischer Betrieb DE.CAO.0999 · Halle 3, Flugplatz · 94353 Heidelfing · Inhaberin: Corinna Landes</p>
      <p class="ab" style="top:44mm">Haltergemeinschaft D-EKLW
c/o Valentin Moosreiner
Regensburger Str. 2
94315 Straubing</p>
      <p class="ab" style="top:76mm;font-size:12pt"><b>Rechnung LTB-2611-B</b></p>
      <p class="ab" style="top:84mm">Luftfahrzeug: D-EKLW, Werknummer 28-1187, Baujahr 1978, Zelle 6.114 h
Werkstattauftrag WA 26-041, angenommen 16.03.2026, Freigabebescheinigung vom 25.03.2026</p>
      ${tabelle(
        [
          ['100-Stunden-Kontrolle, 14,5 Std. à 94,00', '1.363,00'],
          ['Öl W100, 8 Qt.', '94,40'],
          ['Ölfilter', '31,20'],
          ['Prüfung der Lufttüchtigkeit (ARC bis 24.03.2027)', '180,00'],
          ['', '1.668,60'],
          ['USt. 19 %', '317,03'],
          ['<b>Euro</b>', '<b>1.985,63</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:166mm">Bitte begleichen Sie den Betrag vor Abholung des Luftfahrzeugs.</p>
      <p class="ab" style="top:182mm">Heidelfing, 27.03.2026</p>
      <p class="ab" style="top:188mm;font-size:18pt">${handschrift('C. Landes')}</p>
      <p class="ab" style="bottom:12mm;font-size:7pt">Steuernummer 162/000/26110 · IBAN DE90 9999 0000 0000 2611 00</p>`,
    ),
  ],
  werte: {
    lieferant: 'Flugzeugservice Heidelfing',
    rechnungsnummer: 'LTB-2611-B',
    datum: '2026-03-27',
    betrag: '1985.63',
  },
};

/**
 * Style for everything the printer puts into the green form: the values in the head and the item
 * lines. The font must have a fixed character width, because the item columns are lined up with
 * runs of spaces and would drift apart in a proportional one. Like `FEDER` among the personal
 * papers, it has to come before the paper that uses it.
 */
const KETTENDRUCK = "font-family:'Nimbus Mono PS';font-weight:bold;color:#3b3b55";

/**
 * The head fields come from triples of position, caption and value; the value sits 3 mm to the
 * right and 4.6 mm below its caption, slightly off as in a preprinted form. Item line i is placed
 * at 38 + 6.6i mm, so the empty strings are needed as blank lines: the total, i = 6, lands at
 * 77.6, and the last line at 97.4 stays within the frame that ends at 109. The total of 64.25
 * already contains the 10.26 tax; 70.00 and 5.75 are cash given and change. '12.05.26' is read as
 * 2026-05-12.
 */
const BARVERKAUF: Papier = {
  name: 'counter sale, printed into a form across the sheet',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    {
      breite: 210,
      hoehe: 148,
      inhalt: [
        '<div style="position:absolute;inset:0;background:repeating-linear-gradient(#fbfbf4 0 8mm,#e9f1e6 8mm 16mm)"></div>',
        an(10, 7, 14, 'CAMPINGBEDARF THÖLE', 'font-weight:bold;color:#2e7d32'),
        an(
          10,
          14,
          7,
          'Gas · Zelte · Zubehör    Thöle & Sohn OHG, Emsstraße 19, 49716 Meppen',
          'color:#2e7d32',
        ),
        ...(
          [
            [10, 'Beleg-Nr.', '2-38820'],
            [50, 'Kunden-Nr.', '99999 BAR'],
            [90, 'Verkauf', 'THE'],
            [118, 'Datum', '12.05.26'],
            [152, 'Lieferdatum', '= DATUM'],
          ] as const
        ).flatMap(([x, titel, wert]) => [
          an(x, 22, 6, titel, 'color:#2e7d32'),
          an(x + 3, 26.6, 10, wert, KETTENDRUCK),
        ]),
        kasten(8, 33, 194, 76, 'border:.3mm solid #2e7d32'),
        ...[
          'ART-NR   BEZEICHNUNG                 MENGE   PREIS     BETRAG',
          '',
          '104400   GASREGLER 30MBAR 90GRAD        1   46,90      46,90',
          '104512   SCHLAUCH 40CM                  1   12,40      12,40',
          '110027   O-RING-SATZ                    1    4,95       4,95',
          '',
          '                              SUMME INKL.MWST EUR      64,25',
          '                              DAVON MWST 19%           10,26',
          '                              GEGEBEN BAR              70,00',
          '                              ZURUECK                   5,75',
        ].map((zeile, i) => an(12, 38 + i * 6.6, 11, zeile, KETTENDRUCK)),
        an(
          10,
          114,
          7,
          'Umtausch innerhalb 14 Tagen nur mit diesem Beleg. Gasregler sind vom Umtausch ausgeschlossen.',
          'color:#2e7d32',
        ),
        an(
          10,
          120,
          7,
          'Regler nach 10 Jahren austauschen!  Steuernummer 61/000/38820',
          'color:#2e7d32',
        ),
        stempel(142, 112, -6, 'Thöle & Sohn OHG\nBARVERKAUF'),
      ].join(''),
    },
  ],
  werte: {
    lieferant: ['Campingbedarf Thöle', 'Thöle & Sohn OHG', 'Thöle & Sohn'],
    rechnungsnummer: '2-38820',
    datum: '2026-05-12',
    betrag: '64.25',
  },
};

/**
 * 1,890.00 less 10 % plus 110.00 for cleaning is 1,811.00, and the tax of 289.15 is contained in
 * it, not added. The two instalments of 905.50 make up exactly this price, so neither of them is
 * the amount; the refundable deposit of 1,000.00 is outside it. The booking date is one day before
 * the invoice date, 2026-01-29. The letterhead is set in lower case, while `werte` has the usual
 * capitals. The empty `karte` block comes before the two paragraphs that lie on it, so it is
 * painted beneath them.
 */
const CHARTER: Papier = {
  name: 'charter invoice, payable in two parts',
  artId: 'DE_RECHNUNG',
  schrift: 'URW Gothic',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .karte{left:20mm;top:78mm;width:170mm;height:34mm;border-radius:4mm;background:#e1eef5} .s .liste{left:20mm;top:120mm;width:170mm} .s .liste td{padding:1.6mm 0;border-bottom:.1mm solid #9bb}
      .s .liste td:last-child{text-align:right} .s .raten{left:20mm;top:182mm;width:120mm} .s .raten td{padding:1mm 0}`,
      `<p class="ab" style="left:20mm;top:14mm;font-size:23pt;color:#117a8b">haus am wasser</p>
      <p class="ab" style="left:20mm;top:25mm">Hausboote Röbel · Inh. Anke Zierow · Müritzpromenade 20 · 17207 Röbel/Müritz</p>
      <p class="ab" style="left:20mm;top:44mm">Familie
Yılmaz-Hartwig
Karl-Marx-Allee 91
10243 Berlin</p>
      <p class="ab" style="left:128mm;top:44mm;text-align:right;width:62mm">Buchung 77120
gebucht am 28.01.2026</p>
      <div class="ab karte"></div>
      <p class="ab" style="left:26mm;top:82mm;font-size:13pt">Rechnung C26-0214</p>
      <p class="ab" style="left:26mm;top:91mm">ausgestellt 29.01.2026

Hausboot „Fischreiher“, 18.07.2026, 15 Uhr bis 25.07.2026, 9 Uhr</p>
      ${tabelle(
        [
          ['Charterpreis für eine Woche', '1.890,00 €'],
          ['Frühbucher 10 %', '- 189,00 €'],
          ['Endreinigung', '110,00 €'],
          ['<b>Reisepreis</b>  (enthält 289,15 € Umsatzsteuer, 19 %)', '<b>1.811,00 €</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:20mm;top:172mm;font-weight:bold">So bezahlen Sie</p>
      ${tabelle(
        [
          ['Anzahlung bis 15.02.2026', '905,50 €'],
          ['Restzahlung bis 01.06.2026', '905,50 €'],
          ['Kaution bei Übergabe, wird erstattet', '1.000,00 €'],
        ],
        'ab raten',
      )}
      <p class="ab" style="left:20mm;bottom:14mm;font-size:7pt">St.-Nr. 075/000/02140     IBAN DE37 9999 0000 0077 1202 14     Reiserücktritt: Fragen Sie uns!</p>`,
    ),
  ],
  werte: {
    lieferant: ['Haus am Wasser', 'Hausboote Röbel', 'Haus am Wasser Hausboote Röbel'],
    rechnungsnummer: 'C26-0214',
    datum: '2026-01-29',
    betrag: '1811.00',
  },
};

/**
 * The sheet has its own size of 216 by 279 mm instead of `A4`. Dates put the month first:
 * '07/21/2026' is 2026-07-21, and the order date in the same small table is a day earlier. Each
 * caption there stands above its value, two to a row. That table is written out as markup because
 * its title spans both columns; the address cells need `pre-line` so that their line breaks show.
 * 96.00, 52.50 and 24.95 add up to 173.45, which stays the amount although payment has brought the
 * balance to 0.00.
 */
const AMERIKA: Papier = {
  name: 'American parts supplier, in dollars, month first',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Roman',
  seiten: [
    bogen(
      { breite: 216, hoehe: 279 },
      `.s{font-size:10pt} .s .daten{right:16mm;top:16mm} .s .daten td{border:.2mm solid #666;padding:.8mm 3mm;text-align:center} .s .adressen{left:16mm;top:58mm;width:184mm} .s .adressen td{width:50%;white-space:pre-line}
      .s .liste{left:16mm;top:100mm;width:184mm} .s .liste td{border:.2mm solid #666;padding:1mm 2mm} .s .liste td:nth-child(n+3){text-align:right}`,
      `<p class="ab" style="left:16mm;top:16mm"><b style="font-size:15pt">Harbor Point Marine Supply</b>
2200 Wharf Rd, Unit 7
Rockhaven, ME 04999
(207) 555-0133</p>
      <table class="ab daten"><tr><td colspan="2"><b style="font-size:14pt">Sales Invoice</b></td></tr><tr><td>Date</td><td>Invoice #</td></tr><tr><td>07/21/2026</td><td>558201</td></tr><tr><td>Order Date</td><td>Web Order #</td></tr><tr><td>07/20/2026</td><td>W-90417</td></tr></table>
      <table class="ab adressen"><tr><td><b>Bill To</b>
Valentin Moosreiner
Regensburger Str. 2
94315 Straubing, Germany</td><td><b>Ship To</b>
same
<b>Ship Via</b>  Intl. Air, tracking HP 0058 2201 9 US</td></tr></table>
      ${tabelle(
        [
          ['Item', 'Description', 'Qty', 'Rate', 'Amount'],
          ['VX-2', 'Vapor valve rebuild kit', '1', '96.00', '96.00'],
          ['GSK-18', 'Gasket, fuel sender', '3', '17.50', '52.50'],
          ['SHIP', 'Shipping & handling', '1', '24.95', '24.95'],
          ['', 'Sales tax (export)', '', '0.0%', '0.00'],
          ['', '', '', '<b>Total</b>', '<b>USD 173.45</b>'],
          ['', '', '', 'Payments/Credits', '-$173.45'],
          ['', '', '', 'Balance Due', '$0.00'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:16mm;top:176mm">Thank you for your business! Returns within 30 days, 15% restocking fee.</p>`,
    ),
  ],
  werte: {
    lieferant: 'Harbor Point Marine Supply',
    rechnungsnummer: '558201',
    datum: '2026-07-21',
    betrag: '173.45',
  },
  nieSicher: ['betrag'],
};

/**
 * Every constant above is annotated as `Papier`, so the list takes that type without an
 * annotation, and papers with and without `nieSicher` can stand side by side. A new invoice must
 * be entered here to reach `SATZ5`, where this group comes first and keeps the order given.
 */
export const rechnungen = [
  SAMMELRECHNUNG,
  FRANKREICH,
  NORWEGEN,
  E_RECHNUNG,
  FLUGZEUGWERFT,
  BARVERKAUF,
  CHARTER,
  AMERIKA,
];
