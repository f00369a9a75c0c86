import { formular } from '../vordrucke/formular.ts';
import { kassenbon } from '../vordrucke/kassenbon.ts';
import { teilEins, teilZwei, type Zulassung } from '../vordrucke/zulassung.ts';

const KASTENWAGEN: Zulassung = {
  name: 'registration certificate I of a van',
  schrift: 'Nimbus Mono PS',
  halter: ['PFLEGEDIENST SONNENHANG GMBH', '', 'DEISTERALLEE 44', '31785 HAMELN'],
  behoerde: 'Kreis Hameln',
  am: '2022-02-14',
  nummer: 'HM20220214077',
  felder: `
    A: HM-PS 909 | B: 14.02.2022 | 2.1: 4981 | 2.2: CHM000045 | J: N1 | 4: BB00 | 3: 4
    E: VTQFDAPAXNX104882 | D.1: TRAVIS | D.2: FD | Variante: PAX / L2H1 | D.3: CARGOLINE
    2: TRAVIS INDUSTRIE (F) | 5: LKW GESCHL.KASTEN | V.9: EURO 6 | 14: EURO 6 | P.3: DIESEL
    10: 0002 | 14.1: 36BI | P.1: 1997 | L: 2 | 9: 1 | P.2/P.4: 90/3700 | T: 158 | 18: 5309
    19: 1920 | 20: 1940 | G: 1788 | V.7: 189 | F.1: 3100 | F.2: 2800 | 7.1: 1500 | 7.2: 1700
    8.1: 1500 | 8.2: 1700 | U.1: 77 | U.2: 2780 | U.3: 70 | O.1: 2000 | O.2: 750 | S.1: 3
    15.1: 215/65R16C 109T | 15.2: 215/65R16C 109T | R: SILBER | 11: 7 | K: e2*2018/858*0777*03
    6: 20.10.2021 | 17: K | 16: MP330918
  `,
};

const ANHAENGER: Zulassung = {
  name: 'registration certificate I of a boat trailer',
  schrift: 'DejaVu Sans Mono',
  halter: ['KETELSEN', 'SÖNKE', 'NORDERSTRASSE 17', '24939 FLENSBURG'],
  behoerde: 'Stadt Flensburg',
  am: '2020-05-19',
  nummer: 'FL0051900288',
  felder: `
    A: FL-SK 61 | B: 19.05.2020 | 2.1: 4990 | 2.2: AAB000074 | J: O2 | 4: 1400 | 3: 8
    E: WBTR18000L0007731 | D.1: TRECKER | D.2: BT18 | Variante: A1 / 01 | D.3: MARINA 1800
    2: TRECKER ANHAENGERBAU | 5: ANH. SPORTGERAETE BOOT | L: 1 | T: 100 | 18: 6750 | 19: 2240
    20: 1050 | G: 420 | 13: 100 | F.1: 1800 | F.2: 1800 | 7.1: 1800 | 8.1: 1800
    15.1: 195/50R13C 104N | K: e1*2007/46*1414*02 | 6: 02.02.2019 | 17: K | 16: MD118200
  `,
};

export const fahrzeugpapiere = [
  teilEins(KASTENWAGEN),
  teilEins(ANHAENGER),
  teilZwei({ ...KASTENWAGEN, name: 'registration certificate II of a van', nummer: 'HT 207 551' }),
  kassenbon({
    name: 'fuel receipt with two kinds of tax',
    schrift: 'DejaVu Sans Mono',
    groesse: 7.5,
    zeilen: [
      '!WESERTANK',
      'Autohof Rehren',
      'Zum Autohof 2 · 31749 Auetal',
      '',
      ['Rechnung Nr.', '260-11-48821'],
      ['Datum 30.05.2026', 'Zeit 06:58'],
      '',
      ['Zapfsäule 11', ''],
      ['Diesel        55,70 l', ''],
      ['1,639 EUR/l', '91,29 A'],
      ['Brötchen      2 x 1,80', '3,60 B'],
      ['================', '========'],
      ['SUMME', '94,89 EUR'],
      ['Flottenkarte', '94,89 EUR'],
      '',
      ['A 19 %  Netto 76,71', 'Steuer 14,58'],
      ['B  7 %  Netto  3,36', 'Steuer  0,24'],
      ['km-Stand: 63204', 'HM-PS 909'],
      'Es bediente Sie: Kasse 3',
    ],
    werte: {
      lieferant: ['Wesertank', 'Wesertank Autohof Rehren'],
      rechnungsnummer: '260-11-48821',
      datum: '2026-05-30',
      betrag: '94.89',
    },
  }),
  kassenbon({
    name: 'Dutch marina fuel receipt',
    schrift: 'Nimbus Sans',
    groesse: 9,
    zeilen: [
      '!Jachthaven De Wouterplas',
      'Havendijk 8, 8531 XX Lemsterhoek',
      '',
      ['Bonnummer', '70214'],
      ['Datum', '11-08-2026'],
      ['Tijd', '16:20'],
      '',
      ['Diesel 80,5 L', '€ 148,12'],
      ['Drinkwater', '€ 2,00'],
      ['Totaal', '€ 150,12'],
      ['Contant', '€ 160,00'],
      ['Terug', '€ 9,88'],
      ['BTW 21 %', '€ 26,05'],
    ],
    werte: {
      lieferant: 'Jachthaven De Wouterplas',
      rechnungsnummer: '70214',
      datum: '2026-08-11',
      betrag: '150.12',
    },
  }),
  formular({
    name: 'international certificate for a motor boat',
    artId: 'DE_IBS',
    schrift: 'Nimbus Roman',
    format: [210, 148],
    farbe: '#f6f3e6',
    groesse: 8.5,
    kopf: ['Motoryachtclub-Verband Küste'],
    titel: 'Internationaler Bootsschein',
    untertitel: 'Certificat international pour bateaux de plaisance',
    jeReihe: 4,
    felder: [
      ['Bootsschein-Nr.', '44071-M'],
      ['Bootsname', 'LÜTTE DEERN'],
      ['Heimathafen', 'Nordenham'],
      ['Fahrzeugtyp', 'Motorboot'],
      ['Hersteller', 'Brandmar'],
      ['Baujahr', '2011'],
      ['Bau-Nr. (HIN)', 'FI-BRM62044K011'],
      ['Baumaterial', 'GFK'],
      ['Länge ü. a. (m)', '6,20'],
      ['Breite (m)', '2,36'],
      ['Tiefgang (m)', '0,55'],
      ['Verdrängung (t)', '1,3'],
      ['Motor, Anzahl', '1'],
      ['Fabrikat', 'Suwako'],
      ['Motor-Nr.', '11502F-310447'],
      ['Leistung (kW)', '84,6'],
    ],
    schluss: 'Ausgestellt am 18.05.2025          Gültig bis 17.05.2027',
    werte: {
      bootsname: 'Lütte Deern',
      heimathafen: 'Nordenham',
      marke: 'Brandmar',
      baujahr: '2011',
      typ: 'Motorboot',
      hin: ['FI-BRM62044K011', 'FIBRM62044K011'],
      baumaterial: 'GFK',
      laenge: '6.20',
      breite: '2.36',
      tiefgang: '0.55',
      verdraengung: '1.3',
      motorAnzahl: '1',
      motorFabrikat: 'Suwako',
      motorNummer: '11502F-310447',
      leistung: '84.6',
      nummer: ['44071-M', '44071 M'],
      aussteller: 'Motoryachtclub-Verband Küste',
      ausgestelltAm: '2025-05-18',
      gueltigBis: '2027-05-17',
    },
  }),
  formular({
    name: 'inspection report, captions above the values',
    artId: 'DE_HAUPTUNTERSUCHUNG',
    schrift: 'DejaVu Sans Condensed',
    format: [210, 297],
    groesse: 9,
    kopf: ['KFZ-PRÜFDIENST HARZ-WESER e. V.'],
    titel: 'Bericht über die Hauptuntersuchung',
    untertitel: 'gemäß § 29 StVZO',
    jeReihe: 3,
    felder: [
      ['Kennzeichen', 'BS-GS 452'],
      ['FIN', 'WNKZZZ10ZF1123456'],
      ['Erstzulassung', '05.06.2015'],
      ['Prüfdatum', '24.06.2025'],
      ['Prüfort', 'Börßum'],
      ['Bericht', 'HW 25-17 0442'],
      ['Laufleistung', '118.204 km'],
      ['Vorgeführt durch', 'Caravan-Service Okerland'],
      ['Nächste HU', 'Juni 2027'],
    ],
    text: 'Geringe Mängel: Kennzeichenleuchte links ohne Funktion.\nPlakette zugeteilt.',
    schluss: 'Rechnungsbetrag 138,00 € inkl. MwSt.',
    werte: {
      aussteller: 'Kfz-Prüfdienst Harz-Weser e. V.',
      ausgestelltAm: '2025-06-24',
      gueltigBis: ['2027-06-30', '2027-06-01', '2027-06'],
      kennzeichen: 'BS-GS 452',
      fin: 'WNKZZZ10ZF1123456',
      erstzulassung: '2015-06-05',
      nummer: 'HW 25-17 0442',
    },
  }),
  formular({
    name: 'boat insurance policy',
    artId: null,
    schrift: 'URW Bookman',
    format: [210, 297],
    kopf: ['Wassersport-Assekuranz Lührs & Partner', 'Alsterkamp 3, 20149 Hamburg'],
    titel: 'Versicherungsschein 5-880-2204',
    untertitel: 'Yacht-Haftpflicht und Yacht-Kasko',
    felder: [
      ['Versicherungsnehmerin', 'Wiebke Detlefsen'],
      ['Boot', 'Segelyacht SEESCHWALBE, Baujahr 1998'],
      ['Versichert ab', '01.03.2026, 12 Uhr'],
      ['Versichert bis', '01.03.2027, 12 Uhr'],
      ['Feste Taxe', '48.000 EUR'],
      ['Beitrag je Jahr inkl. 19 % Versicherungsteuer', '412,93 EUR'],
    ],
    schluss: 'Hamburg, 11. Februar 2026',
    werte: {
      nummer: '5-880-2204',
      bootsname: 'Seeschwalbe',
      baujahr: '1998',
      aussteller: 'Wassersport-Assekuranz Lührs & Partner',
      ausgestelltAm: '2026-02-11',
      gueltigBis: '2027-03-01',
    },
  }),
];
