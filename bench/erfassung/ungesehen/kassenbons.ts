/*
 * Builds sample receipts, each pairing what is printed with the values to be read from it. The car
 * park slip is drawn here: an and kasten yield strings, joined in list order into one inhalt,
 * while the other receipts hand their lines and their werte to kassenbon. Print and werte are
 * separate literals in both, so a changed sum, date or number has to be changed in both places.
 * The paper has the day first and a decimal comma, werte has the year first and a dot: EUR 11,50
 * is held as 11.50.
 */
import { an, type Papier } from '../papier.ts';
import { kasten } from '../vordrucke/bausteine.ts';
import { kassenbon } from '../vordrucke/kassenbon.ts';

/** Stiff paper out of a pay station, printed along its length. */
const PARKHAUS: Papier = {
  name: 'receipt of a car park, three times on it',
  artId: 'DE_RECHNUNG',
  schrift: 'DejaVu Sans Condensed',
  seiten: [
    {
      breite: 86,
      hoehe: 54,
      inhalt: [
        kasten(0, 0, 86, 9, 'background:#1d4e89'),
        an(4, 1.8, 11, 'P  Tiefgarage Fischmarkt', 'color:#fff;font-weight:bold'),
        an(4, 10.5, 6.5, 'Parkraum Unterweser GmbH, Am Alten Hafen 3, 27568 Bremerhaven'),
        an(4, 15, 10, 'QUITTUNG'),
        an(50, 15.6, 7.5, 'Nr. 03/118207'),
        ...(
          [
            ['Einfahrt', '30.05.26  09:48'],
            ['Bezahlt', '30.05.26  16:21'],
            ['Ausfahrt bis', '30.05.26  16:41'],
          ] as const
        ).flatMap(([titel, wert], i) => [
          an(4, 21 + i * 4, 7.5, titel),
          an(24, 21 + i * 4, 7.5, wert),
        ]),
        an(4, 35, 7.5, 'Parkentgelt brutto'),
        an(34, 33.6, 12, 'EUR 11,50', 'font-weight:bold'),
        an(4, 40, 6.5, 'enth. 19 % MwSt EUR 1,84     Steuer-Nr. 75/000/11820'),
        an(4, 44.5, 6.5, 'Automat 2   girocard kontaktlos   Es gelten die Einstellbedingungen.'),
      ].join(''),
    },
  ],
  werte: {
    lieferant: [
      'Parkraum Unterweser GmbH',
      'Parkraum Unterweser',
      'Tiefgarage Fischmarkt',
      'P Tiefgarage Fischmarkt',
    ],
    rechnungsnummer: ['03/118207', '118207'],
    datum: '2026-05-30',
    betrag: '11.50',
  },
};

/**
 * The printed figures bear each other out, so a change to one has to be carried through. On the
 * fuel receipt 41,20 l at 1,549 make 63,82, which is 52,74 plus 11,08 tax, and 70,00 in cash
 * leaves 6,18. At the truck stop 102,99 and 10,86 make 113,85 for group A, and 3,90 for group B
 * brings the total to 117,75. Only the total goes into betrag, not the net sums, the tax or the
 * cash handed over. Where lieferant is a list, it holds several forms of the issuer's name, the
 * trading name as well as the firm behind it.
 */
export const kassenbons = [
  kassenbon({
    name: 'Spanish fuel receipt',
    schrift: 'Nimbus Mono PS',
    groesse: 8.5,
    breite: 74,
    zeilen: [
      '!E.S. EL FARO',
      'COMBUSTIBLES EL FARO, S.L.',
      'CIF B99941706',
      'CTRA. N-340 KM 441 - 04999 CALA BLANCA',
      '',
      'FACTURA SIMPLIFICADA',
      ['N.FACTURA:', '0412T126/00731'],
      ['FECHA: 09/05/2026', 'HORA: 11:32'],
      '------------------------------------',
      ['DESCRIPCION', 'IMPORTE'],
      ['SURT. 04  SIN PLOMO 95', ''],
      ['41,20 L x 1,549 EUR/L', '63,82'],
      '------------------------------------',
      '!TOTAL EUROS      63,82',
      ['IVA 21%  BASE 52,74', 'CUOTA 11,08'],
      ['ENTREGADO EFECTIVO', '70,00'],
      ['CAMBIO', '6,18'],
      '',
      'IVA INCLUIDO. CONSERVE ESTE TICKET',
      'LE ATENDIO: MARISOL',
    ],
    werte: {
      lieferant: [
        'E.S. El Faro',
        'El Faro',
        'Combustibles El Faro, S.L.',
        'Combustibles El Faro',
        'Combustibles El Faro S.L.',
      ],
      rechnungsnummer: '0412T126/00731',
      datum: '2026-05-09',
      betrag: '63.82',
    },
  }),
  PARKHAUS,
  kassenbon({
    name: 'receipt of a truck stop, two fuels and a snack',
    schrift: 'DejaVu Sans Mono',
    groesse: 7,
    zeilen: [
      'Autohof Wülferode-Ost',
      'Betreiber: Tankhof Kruse & Töchter KG',
      'Zum Kronsberg 1, 30539 Hannover',
      'Tel. 0511 0009981   USt-ID DE999011775',
      '',
      ['Rechnung 88-204417', 'Kasse 3'],
      ['Es bediente Sie: Herr Öztürk', 'Schicht 2'],
      '',
      ['* Diesel  ZP 11', '102,99 A'],
      ['   61,34 l   1,679 EUR/l', ''],
      ['* AdBlue  ZP 11', '10,86 A'],
      ['   12,08 l   0,899 EUR/l', ''],
      ['1 Bockwurst m. Brot', '3,90 B'],
      ['', '=========='],
      ['Zu zahlen EUR', '117,75'],
      ['Kreditkarte EUR', '117,75'],
      '',
      ['Typ    Netto     MwSt', 'Brutto'],
      ['A 19%  95,67    18,18', '113,85'],
      ['B  7%   3,64     0,26', '3,90'],
      '',
      '- K U N D E N B E L E G -',
      ['Terminal 56009981', 'TA 004470'],
      ['Karte ############7716', 'gültig 11/28'],
      'Zahlung erfolgt',
      '',
      '22.05.2026 05:56',
      'Duschmarke: Code 4418#',
    ],
    werte: {
      lieferant: ['Autohof Wülferode-Ost', 'Tankhof Kruse & Töchter KG', 'Tankhof Kruse & Töchter'],
      rechnungsnummer: '88-204417',
      datum: '2026-05-22',
      betrag: '117.75',
    },
  }),
];
