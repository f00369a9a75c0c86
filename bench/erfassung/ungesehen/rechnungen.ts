/*
 * Draws six one-page bills as HTML and keeps beside each the values that a reader should find on
 * it. A sheet's own CSS and markup go through bogen into a page, with rows turned into tables by
 * tabelle and signatures by handschrift. Nothing derives the printed text and werte from each
 * other, so a change to one has to be carried into the other by hand. In werte a date is written
 * year first and an amount with a point and no currency, while the sheets print forms such as
 * 26.05.2026 or 1.370,00 €. A list in werte holds several accepted forms of one value.
 */
import { type Papier, tabelle } from '../papier.ts';
import { A4, bogen, handschrift } from '../vordrucke/bausteine.ts';

const MARKTPLATZ: Papier = {
  name: 'marketplace order, sold by another firm',
  artId: 'DE_RECHNUNG',
  schrift: 'Nimbus Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8.5pt} .s .kasten{left:112mm;top:26mm;width:84mm;background:#eef0f1} .s .kasten td{padding:.8mm 2mm} .s .kasten td:last-child{text-align:right}
      .s .adressen{left:14mm;top:78mm;width:182mm;border-top:.2mm solid #999;border-bottom:.2mm solid #999} .s .adressen td{width:33%;white-space:pre-line;padding:2mm 2mm 2mm 0}
      .s .liste{left:14mm;top:136mm;width:182mm} .s .liste td{white-space:pre-line;border-bottom:.1mm solid #bbb;padding:1.4mm 1mm} .s .liste td:nth-child(n+2){text-align:right} .s .liste tr:first-child td{background:#eef0f1;font-weight:bold}
      .s .steuer{left:112mm;top:206mm;width:84mm} .s .steuer td{text-align:right;border-bottom:.1mm solid #bbb}`,
      `<p class="ab" style="left:14mm;top:12mm;font-size:20pt;font-weight:bold;color:#d35400">kaufkiste</p>
      <p class="ab" style="left:112mm;top:12mm;font-size:18pt">Rechnung</p>
      <p class="ab" style="left:14mm;top:34mm;font-size:10pt">Gesine Albers
Deichstraße 12
26721 Emden
Deutschland</p>
      ${tabelle(
        [
          ['<b>Bezahlt</b>', ''],
          ['Zahlungsreferenznummer', '6kQ0TzPb8mA4'],
          ['Verkauft von', '<b>Bordtechnik Lesum GmbH</b>'],
          ['USt-IDNr.', 'DE999044180'],
          ['Rechnungsdatum/Lieferdatum', '03 Juni 2026'],
          ['Rechnungsnummer', 'DE60031KXAEOI'],
          ['<b>Zahlbetrag</b>', '<b>118,84 €</b>'],
        ],
        'ab kasten',
      )}
      <p class="ab" style="left:14mm;top:70mm;font-size:8pt">Fragen zu Ihrer Bestellung? www.kaufkiste.example/kontakt</p>
      <table class="ab adressen"><tr><td><b>Rechnungsadresse</b>
Gesine Albers
Deichstraße 12
26721 Emden
DE</td><td><b>Lieferadresse</b>
Gesine Albers
c/o Yachthafen Knock
26723 Emden
DE</td><td><b>Verkauft von</b>
Bordtechnik Lesum GmbH
Hindenburgstraße 88
28717 Bremen
DE</td></tr></table>
      <p class="ab" style="left:14mm;top:112mm;font-size:11pt"><b>Bestellinformationen</b></p>
      <p class="ab" style="left:14mm;top:119mm">Bestelldatum   01 Juni 2026          Bestellnummer   305-7718204-4417906</p>
      <p class="ab" style="left:14mm;top:128mm;font-size:11pt"><b>Rechnungsdetails</b></p>
      ${tabelle(
        [
          [
            'Beschreibung',
            'Menge',
            'Stückpreis\n(ohne USt.)',
            'USt. %',
            'Stückpreis\n(inkl. USt.)',
            'Zwischensumme\n(inkl. USt.)',
          ],
          [
            'Bilgenpumpe 12 V, 2000 l/h, mit Schwimmerschalter\nArtikel: B07KX4417Q',
            '1',
            '66,30 €',
            '19 %',
            '78,90 €',
            '78,90 €',
          ],
          [
            'Schlauchschelle Edelstahl A4, 16–27 mm, 10 Stück\nArtikel: B01LSM0088',
            '2',
            '14,68 €',
            '19 %',
            '17,47 €',
            '34,94 €',
          ],
          ['Versandkosten', '', '4,20 €', '19 %', '5,00 €', '5,00 €'],
          ['<b>Rechnungsbetrag</b>', '', '', '', '', '<b>118,84 €</b>'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['USt. %', 'Zwischensumme (ohne USt.)', 'USt.'],
          ['19 %', '99,87 €', '18,97 €'],
          ['<b>USt. gesamt</b>', '<b>99,87 €</b>', '<b>18,97 €</b>'],
        ],
        'ab steuer',
      )}
      <p class="ab" style="left:14mm;bottom:12mm;font-size:7pt;color:#666">Bordtechnik Lesum GmbH, Hindenburgstraße 88, 28717 Bremen · AG Bremen HRB 99044 · Geschäftsführung: U. Lammers
Dieser Marktplatz wird betrieben von Kaufkiste Handelsplattform SE, Dublin.                                                                                Seite 1 von 1</p>`,
    ),
  ],
  werte: {
    lieferant: ['Bordtechnik Lesum GmbH', 'Bordtechnik Lesum'],
    rechnungsnummer: 'DE60031KXAEOI',
    datum: '2026-06-03',
    betrag: '118.84',
  },
};

/**
 * The expected amount is the full price of the stay, 112,00 + 72,00 + 7,98 + 20,00 = 211,98, and
 * not the 161,98 left after the advance of 50,00. The three gross sums of the tax table, 184,00,
 * 7,98 and 20,00, give the same total, so a changed price touches both tables. Four nights for two
 * adults make the eight units of the second and fourth rows. The bill's number is short, and its
 * digits turn up again inside the tax number and the IBAN; since gleich compares whole strings,
 * 14170 does not pass for 1417. Departure and bill share one date, so either place yields the
 * right one.
 */
const CAMPINGPLATZ: Papier = {
  name: 'camp site, stay and visitors’ tax, an advance taken off',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Serif',
  seiten: [
    bogen(
      { breite: 148, hoehe: 210 },
      `.s{font-size:7.5pt} .s .ab{left:12mm} .s .gast{top:62mm;width:124mm;background:#f0f4e6} .s .gast td{padding:1mm 2mm;width:25%}
      .s .liste{top:84mm;width:124mm} .s .liste td{padding:.9mm 1mm;border-bottom:.1mm dotted #555} .s .liste td:nth-child(n+2){text-align:right}
      .s .steuer{top:150mm;width:70mm;font-size:6.5pt} .s .steuer td{text-align:right}`,
      `<p class="ab" style="left:0;right:0;text-align:center;top:9mm;font-size:15pt;color:#3d6b1f"><b>Naturcamping Dümmerblick</b></p>
      <p class="ab" style="left:0;right:0;text-align:center;top:17mm">Familie Wehmeyer · Seestraße 118 · 49459 Lembruch
★★★★  Mitglied im Landesverband der Campingwirte</p>
      <p class="ab" style="top:32mm;font-size:8.5pt">Herrn
Carsten Nöldeke
Lange Reihe 4
31675 Bückeburg</p>
      <p class="ab" style="left:86mm;top:32mm">Rechnung Nr.      <b>1417</b>
vom                      <b>26.05.2026</b>
Gast-Nr.               30662
Kennzeichen       SHG-CN 44</p>
      ${tabelle(
        [
          ['Anreise', 'Abreise', 'Platz', 'Personen'],
          ['<b>22.05.2026</b>', '<b>26.05.2026</b>', '<b>B 27</b>', '<b>2 Erw.</b>'],
        ],
        'ab gast',
      )}
      ${tabelle(
        [
          ['<b>Leistung</b>', '<b>Anzahl</b>', '<b>Preis</b>', '<b>Betrag €</b>'],
          ['Stellplatz Wohnmobil, Nebensaison', '4', '28,00', '112,00'],
          ['Übernachtung Erwachsene', '8', '9,00', '72,00'],
          ['Strom nach Zähler, kWh', '11,4', '0,70', '7,98'],
          ['Gästebeitrag der Gemeinde', '8', '2,50', '20,00'],
          ['<b>Summe</b>', '', '', '<b>211,98</b>'],
          ['abzgl. Anzahlung vom 14.01.2026', '', '', '-50,00'],
          ['noch zu zahlen, bar erhalten', '', '', '161,98'],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['MwSt', 'netto', 'Steuer', 'brutto'],
          ['7 %', '171,96', '12,04', '184,00'],
          ['19 %', '6,71', '1,27', '7,98'],
          ['0 %', '20,00', '0,00', '20,00'],
        ],
        'ab steuer',
      )}
      <p class="ab" style="top:174mm">Vielen Dank für Ihren Besuch! Frühbucherrabatt für 2027 bis 30.11.2026.</p>
      <p class="ab" style="top:194mm;font-size:6pt">Steuernummer 44/000/14170 · Volksbank Dümmer IBAN DE55 9999 0000 0014 1700 00</p>`,
    ),
  ],
  werte: {
    lieferant: ['Naturcamping Dümmerblick', 'Naturcamping Dümmerblick Familie Wehmeyer'],
    rechnungsnummer: '1417',
    datum: '2026-05-26',
    betrag: '211.98',
  },
};

/**
 * The amount is in zloty, and werte has no place for a currency. That is where nieSicher comes in:
 * urteil calls 1279.20 "right, marked" when capture is unsure of it, but "WRONG AND SURE" when
 * capture shows the same figure as certain. The total is 1 057,80 + 221,40, or 1 040,00 net plus
 * 239,20 tax, and is printed with a space between the thousands. The supplier's names are listed a
 * second time without Polish letters because gleich evens out capitals and spaces but no accents.
 * The day of issue, 14 May, is expected, not the day of sale or the day payment is due.
 */
const POLEN: Papier = {
  name: 'Polish sailmaker, in zloty',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans',
  seiten: [
    bogen(
      A4,
      `.s{font-size:8pt} .s .parteien{left:15mm;top:44mm;width:180mm} .s .parteien td{width:50%;white-space:pre-line;border:.2mm solid #000;padding:2mm}
      .s .liste{left:15mm;top:88mm;width:180mm} .s .liste td{border:.2mm solid #000;padding:1mm;text-align:right} .s .liste tr:first-child td{background:#ddd;text-align:center} .s .liste td:nth-child(2){text-align:left}`,
      `<p class="ab" style="left:15mm;top:14mm;font-size:15pt"><b>Faktura VAT nr FV/214/05/2026</b></p>
      <p class="ab" style="left:15mm;top:23mm">oryginał</p>
      <p class="ab" style="right:15mm;top:14mm;text-align:right">Miejsce wystawienia: Mikoszki
Data wystawienia: <b>14.05.2026</b>
Data sprzedaży: 12.05.2026
Termin płatności: 28.05.2026
Sposób zapłaty: przelew</p>
      <table class="ab parteien"><tr><td>Sprzedawca:
<b>Żaglownia Mazury Krystyna Wrońska</b>
ul. Portowa 9, 11-999 Mikoszki
NIP: 999-204-41-77
tel. 87 000 41 77</td><td>Nabywca:
<b>Carsten Nöldeke</b>
Lange Reihe 4, 31675 Bückeburg
Niemcy</td></tr></table>
      ${tabelle(
        [
          [
            'Lp.',
            'Nazwa towaru lub usługi',
            'J.m.',
            'Ilość',
            'Cena netto',
            'Wartość netto',
            'VAT',
            'Kwota VAT',
            'Wartość brutto',
          ],
          [
            '1',
            'Naprawa genui, nowe liki',
            'usł.',
            '1',
            '860,00',
            '860,00',
            '23%',
            '197,80',
            '1 057,80',
          ],
          ['2', 'Pokrowiec na bom', 'szt.', '1', '180,00', '180,00', '23%', '41,40', '221,40'],
          ['', 'Razem', '', '', '', '1 040,00', '', '239,20', '1 279,20'],
        ],
        'ab liste',
      )}
      <p class="ab" style="left:15mm;top:134mm;font-size:12pt"><b>Do zapłaty: 1 279,20 PLN</b></p>
      <p class="ab" style="left:15mm;top:142mm">Słownie: jeden tysiąc dwieście siedemdziesiąt dziewięć złotych 20/100
Numer konta: PL 99 9999 0000 0000 0002 1405 2026        Zapłacono: 0,00 PLN</p>
      <p class="ab" style="left:22mm;top:176mm;font-size:17pt">${handschrift('K. Wrońska')}</p>
      <p class="ab" style="left:15mm;top:186mm;font-size:7pt">.........................................................
osoba upoważniona do wystawienia</p>
      <p class="ab" style="left:130mm;top:186mm;font-size:7pt">.........................................................
osoba upoważniona do odbioru</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Żaglownia Mazury',
      'Żaglownia Mazury Krystyna Wrońska',
      'Zaglownia Mazury',
      'Zaglownia Mazury Krystyna Wronska',
    ],
    rechnungsnummer: 'FV/214/05/2026',
    datum: '2026-05-14',
    betrag: '1279.20',
  },
  nieSicher: ['betrag'],
};

/**
 * The bill's number has no label of its own and stands only in the bold subject, and the date
 * follows the town as "2. Juni 2026", with two other dates in May further down. The supplier may
 * be read with or without degree, with an initial, or with the second line of the letterhead.
 * Every paragraph gets left:25mm from the sheet's rules, so the date needs left:auto, or its box
 * would stretch from there and the text would begin at the left. The signature looks the same on
 * each run: for its first letter handschrift gets (72 * 31 + 0) % 13 = 9, thus 3/90 em down and
 * about 2.1 degrees of turn.
 */
const GUTACHTER: Papier = {
  name: 'surveyor without tax, number in the subject of a letter',
  artId: 'DE_RECHNUNG',
  schrift: 'P052',
  seiten: [
    bogen(
      A4,
      `.s{font-size:11pt} .s .ab{left:25mm} .s .liste{top:142mm;width:160mm} .s .liste td{padding:1mm 0} .s .liste td:last-child{text-align:right}`,
      `<p class="ab" style="top:16mm;left:auto;right:20mm;text-align:right;line-height:1.35"><b style="font-size:13pt">Dipl.-Ing. Harm Tjarks</b>
Sachverständiger für Yachten und Boote
Am Delft 31 · 26721 Emden
Telefon 04921 000417
h.tjarks@boote-bewerten.example</p>
      <p class="ab" style="top:50mm;font-size:7pt;text-decoration:underline">H. Tjarks, Am Delft 31, 26721 Emden</p>
      <p class="ab" style="top:56mm">Frau
Gesine Albers
Deichstraße 12
26721 Emden</p>
      <p class="ab" style="top:92mm;left:auto;right:20mm">Emden, den 2. Juni 2026</p>
      <p class="ab" style="top:104mm"><b>Honorarrechnung 31/2026
Wertgutachten Segelyacht „Regenpfeifer“, Besichtigung am 21. Mai 2026</b></p>
      <p class="ab" style="top:121mm">Sehr geehrte Frau Albers,

für meine Tätigkeit erlaube ich mir, Ihnen zu berechnen:</p>
      ${tabelle(
        [
          ['Gutachten, pauschal nach Angebot vom 11. Mai 2026', '480,00 Euro'],
          ['Fahrtkosten, 86 km zu 0,50 Euro', '43,00 Euro'],
          ['Zweitschrift und Lichtbilder', '18,50 Euro'],
          ['<b>Summe</b>', '<b>541,50 Euro</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:176mm">Als Kleinunternehmer nach § 19 UStG weise ich keine Umsatzsteuer aus.
Ich bitte um Überweisung innerhalb von 14 Tagen auf das Konto
DE08 9999 0000 0003 1202 60.

Mit freundlichen Grüßen</p>
      <p class="ab" style="top:206mm;font-size:22pt">${handschrift('H. Tjarks')}</p>
      <p class="ab" style="bottom:14mm;font-size:8pt">Steuernummer 58/000/03120</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Dipl.-Ing. Harm Tjarks',
      'Harm Tjarks',
      'H. Tjarks',
      'Dipl.-Ing. Harm Tjarks Sachverständiger für Yachten und Boote',
    ],
    rechnungsnummer: '31/2026',
    datum: '2026-06-02',
    betrag: '541.50',
  },
};

/**
 * The number wanted is the one beside "Beleg"; the member's number 0318 is only its tail and would
 * be judged wrong. The date is that of the bill, 12 January, not the day of the meeting or of the
 * debit. The five items add up to 310 + 540 + 423 + 80 + 17 = 1370, where 423 comes from 23,5 m²
 * at 18,00. Because gleich turns decimals into numbers, 1370.00 and 1370 count as equal, but 1.370
 * becomes 1.37 and fails. In the CSS, .info has to follow .ab: both selectors weigh the same, so
 * the later left wins, and otherwise the small table would land on the address.
 */
const VEREIN: Papier = {
  name: 'yearly bill of a sailing club, by direct debit',
  artId: 'DE_RECHNUNG',
  schrift: 'URW Gothic',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .ab{left:22mm} .s .info{left:132mm;top:50mm} .s .info td{padding:0 3mm .6mm 0}
      .s .liste{top:118mm;width:166mm} .s .liste td{padding:1.3mm 1mm} .s .liste tr:nth-child(odd){background:#eaf1f7} .s .liste td:last-child{text-align:right}`,
      `<div class="ab" style="left:0;right:0;top:0;height:5mm;background:linear-gradient(90deg,#0b3d66 60%,#c0392b 60%)"></div>
      <p class="ab" style="top:14mm;font-size:16pt;color:#0b3d66">Segler-Verein Wakenitz von 1908 e. V.</p>
      <p class="ab" style="top:22mm;font-size:8pt">Der Schatzmeister · Jörg Petrowski · Falkenstraße 60 · 23564 Lübeck · kasse@svw1908.example</p>
      <p class="ab" style="top:50mm">Eheleute
Heike und Olaf Brandt
Kahlhorststraße 19
23562 Lübeck</p>
      ${tabelle(
        [
          ['Mitglieds-Nr.', '0318'],
          ['Beleg', 'BR-2026-0318'],
          ['Belegdatum', '12.01.2026'],
          ['Boot', '„Windsbraut“'],
          ['Steg / Platz', 'C 14'],
        ],
        'ab info',
      )}
      <p class="ab" style="top:94mm;font-size:14pt;color:#0b3d66">Beitragsrechnung für das Jahr 2026</p>
      <p class="ab" style="top:104mm">Liebe Heike, lieber Olaf,
nach Beschluss der Hauptversammlung vom 14.11.2025 berechnen wir Euch:</p>
      ${tabelle(
        [
          ['Familienbeitrag', '01.01.–31.12.2026', '310,00 €'],
          ['Sommerliegeplatz', '8,40 m x 2,80 m', '540,00 €'],
          ['Winterlager Halle', '23,5 m² zu 18,00 €', '423,00 €'],
          ['Nicht geleistete Arbeitsstunden 2025', '4 zu 20,00 €', '80,00 €'],
          ['Verbandsumlage', '2 Personen', '17,00 €'],
          ['<b>Gesamt</b>', '', '<b>1.370,00 €</b>'],
        ],
        'ab liste',
      )}
      <p class="ab" style="top:172mm">Der Betrag wird am 02.02.2026 von Eurem Konto DE** **** **** **** **44 17 eingezogen.
Gläubiger-ID DE99ZZZ00000190800, Mandat M-0318. Bitte sorgt für Deckung.

Als gemeinnütziger Verein stellen wir keine Umsatzsteuer in Rechnung.

Mit Seglergruß
Jörg Petrowski</p>
      <p class="ab" style="bottom:12mm;font-size:7pt">Vereinsregister Lübeck VR 908 · Steuernummer 22/000/19080 · Bootshaus: Wakenitzufer 2, 23564 Lübeck</p>`,
    ),
  ],
  werte: {
    lieferant: [
      'Segler-Verein Wakenitz von 1908 e. V.',
      'Segler-Verein Wakenitz von 1908',
      'Segler-Verein Wakenitz',
    ],
    rechnungsnummer: 'BR-2026-0318',
    datum: '2026-01-12',
    betrag: '1370.00',
  },
};

/**
 * Tax is charged twice here: 19 % of 587,40 is 111,61, and 19 % of 41,25, a tenth of the price of
 * the exchanged starter, is 7,84. Only with both does the total reach 706,85; net plus the first
 * tax alone would be 699,01. A new price for the starter therefore changes the sum of material,
 * the net, both taxes, the total and betrag. The bill's number has three forms because gleich
 * shortens runs of spaces to one but does not remove them, so "WR 2604193" and "WR2604193" would
 * differ. The order's number and date stand in the same box and are not accepted.
 */
const AUTOHAUS: Papier = {
  name: 'car dealer, exchanged part with a tax of its own',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    bogen(
      A4,
      `.s{font-size:9.5pt} .s .angeben{left:126mm;top:44mm;width:68mm;border:.2mm solid #222} .s .angeben td{padding:.7mm 2mm}
      .s .wagen{left:20mm;top:88mm;width:174mm} .s .wagen td{border:.15mm solid #888;padding:.6mm 1.5mm;white-space:pre-line;line-height:1.25} .s small{font-size:6.5pt;color:#444}
      .s .liste{left:20mm;top:116mm;width:174mm} .s .liste td{padding:.6mm 1mm} .s .liste tr:first-child td{border-top:.3mm solid #222;border-bottom:.3mm solid #222} .s .liste td:nth-child(n+3){text-align:right}
      .s .summe{left:112mm;top:184mm;width:82mm} .s .summe td{padding:.6mm 1mm} .s .summe td:last-child{text-align:right}`,
      `<p class="ab" style="right:16mm;top:10mm;text-align:right"><b style="font-size:20pt">Autohaus Stieglitz</b>
Verkauf · Service · Teile · Karosserie</p>
      <p class="ab" style="left:20mm;top:40mm;font-size:6.5pt">Autohaus Stieglitz GmbH · Dresdner Straße 214 · 01705 Freital</p>
      <p class="ab" style="left:20mm;top:48mm;font-size:10.5pt">Firma
Dachdeckerei Uhlig
Inh. Maik Uhlig
Poisentalstraße 77
01705 Freital</p>
      ${tabelle(
        [
          ['<small>Bei Zahlung und Rückfragen bitte angeben:</small>', ''],
          ['Kunden-Nr.', '104882'],
          ['Rechnungs-Nr.', '<b>WR 2604193</b>'],
          ['Rechnungsdatum', '<b>17.04.2026</b>'],
          ['Auftrags-Nr. / vom', '71180 / 15.04.2026'],
          ['Ihr Serviceberater', 'T. Grahl, App. 18'],
        ],
        'ab angeben',
      )}
      <p class="ab" style="left:20mm;top:80mm;font-size:14pt"><b>RECHNUNG</b>  <span style="font-size:8pt">Werkstatt        Blatt 1</span></p>
      ${tabelle(
        [
          [
            '<small>Amtl. Kennzeichen</small>\nPIR-DU 210',
            '<small>Fahrgestellnummer</small>\nVTQPKDDCLM4193064',
            '<small>Erstzulassung</small>\n08.10.2020',
            '<small>km-Stand</small>\n118.402',
          ],
          [
            '<small>Modell</small>\nTravis Cargoline',
            '<small>Schlüssel-Nr. zu 2.1 / 2.2</small>\n4988 / BKD',
            '<small>Nächste HU</small>\n10/2026',
            '<small>Annahme</small>\n15.04.2026',
          ],
        ],
        'ab wagen',
      )}
      ${tabelle(
        [
          ['Nummer', 'Bezeichnung', 'Menge', 'Einzelpreis', 'Rabatt', 'Gesamt'],
          ['27 61 10 00', 'Anlasser aus- und eingebaut', '14 AW', '12,00', '', '168,00'],
          ['X 7711 0418', 'Anlasser im Austausch  *AT', '1', '412,50', '', '412,50'],
          ['N 910 220 1', 'Schraube', '3', '2,30', '', '6,90'],
          ['', 'Altteil wurde zurückgegeben.', '', '', '', ''],
        ],
        'ab liste',
      )}
      ${tabelle(
        [
          ['Summe Arbeitslohn', '168,00'],
          ['Summe Material', '419,40'],
          ['Nettobetrag', '587,40'],
          ['19,00 % MwSt. aus 587,40', '111,61'],
          ['19,00 % MwSt. auf Altteilwert 41,25', '7,84'],
          ['<b>Gesamtbetrag EUR</b>', '<b>706,85</b>'],
        ],
        'ab summe',
      )}
      <p class="ab" style="left:20mm;top:222mm">Zahlbar sofort ohne Abzug. Leistungsdatum entspricht Rechnungsdatum.
Die Ware bleibt bis zur vollständigen Bezahlung unser Eigentum. Radschrauben nach 50 km nachziehen!</p>
      <p class="ab" style="left:20mm;bottom:10mm;font-size:7pt">Geschäftsführer: Andrea Stieglitz        AG Dresden HRB 99214        USt-IdNr. DE999021404
Ostsächsische Bank IBAN DE61 9999 0000 0104 8820 00        Öffnungszeiten Mo–Fr 7–18 Uhr, Sa 9–12 Uhr</p>`,
    ),
  ],
  werte: {
    lieferant: ['Autohaus Stieglitz', 'Autohaus Stieglitz GmbH'],
    rechnungsnummer: ['WR 2604193', 'WR2604193', '2604193'],
    datum: '2026-04-17',
    betrag: '706.85',
  },
};

/**
 * The papers above are not exported themselves, so a new one reaches other modules only through
 * this list. Each entry brings its own pages, font and expected values and depends on none of the
 * others. When one is added, give werte just the roles that can be read on the sheet: urteilen
 * skips a role that is asked for but has no value there, yet a value that capture shows for such a
 * role counts as wrong. Amounts need the point, since 118,84 and 118.84 are different texts to
 * gleich.
 */
export const rechnungen = [MARKTPLATZ, CAMPINGPLATZ, POLEN, GUTACHTER, VEREIN, AUTOHAUS];
