/*
 * Describes two vehicles as data and has the printed forms drawn from them, four papers in all.
 * The descriptions are shared between papers, so a changed field shows on each paper of that
 * vehicle.
 */
import { teilEins, teilZwei, type Zulassung } from '../../vordrucke/zulassung.ts';

/**
 * The fields are one text of code, colon and value, with bars between the pairs. Dates in it are
 * written as on the paper, while the day of issue beside it is in ISO order.
 */
const WOHNMOBIL: Zulassung = {
  name: 'registration certificate I of a motorhome',
  schrift: 'Nimbus Mono PS',
  halter: ['SIEVERS', 'GUNNAR', 'KASTANIENALLEE 101', '38104 BRAUNSCHWEIG'],
  behoerde: 'Stadt Braunschweig',
  am: '2019-04-08',
  nummer: 'BS11AA04871X',
  felder: `
    A: BS-GS 452 | B: 05.06.2015 | 2.1: 4999 | 2.2: ABX000312 | J: M1 | 4: 0200 | 3: 2
    E: WNKZZZ10ZF1123456 | D.1: NORDKRAFT | D.2: N7 | Variante: CC2A7 / 35L | D.3: WANDERER 590
    2: NORDKRAFT WERKE (D) | 5: SO.KFZ WOHNMOBIL | V.9: EURO 5 | 14: EURO 5 | P.3: DIESEL
    10: 0002 | 14.1: 0335 | P.1: 2287 | L: 2 | 9: 1 | P.2/P.4: 110/3600 | T: 145 | 18: 5990
    19: 2050 | 20: 2850 | G: 2890 | F.1: 3500 | F.2: 3500 | 7.1: 1850 | 7.2: 2000 | 8.1: 1850
    8.2: 2000 | U.1: 80 | U.2: 2700 | U.3: 74 | O.1: 2500 | O.2: 750 | S.1: 4
    15.1: 225/75R16CP 118R | 15.2: 225/75R16CP 118R | R: WEISS | 11: 0 | K: e3*2007/46*0099*07
    6: 12.03.2014 | 17: K | 16: KN881234
  `,
};

/**
 * Serves two papers, the full form and the one with the technical pages alone.
 */
const KLEINWAGEN: Zulassung = {
  name: 'registration certificate I of a petrol car',
  schrift: 'DejaVu Sans Mono',
  halter: ['VOSSLOH', 'HENRIKE', 'AM MÜHLENTEICH 12', '33613 BIELEFELD'],
  behoerde: 'Stadt Bielefeld',
  am: '2021-10-12',
  nummer: 'BI55C0019377',
  felder: `
    A: BI-HV 318 | B: 21.08.2019 | 2.1: 4977 | 2.2: BQD000189 | J: M1 | 4: AB00 | 3: 2
    E: WVRZZZ3GZKE048217 | D.1: VIRELLA | D.2: 3G | Variante: ABDKRX0 / FM5 | D.3: PICO
    2: VIRELLA AUTOMOBIL | 5: FZ.Z.PERS.BEF.B. 8 SPL. | V.9: EURO 6 | 14: EURO 6 | P.3: BENZIN
    10: 0001 | 14.1: 36AP | P.1: 999 | L: 2 | 9: 1 | P.2/P.4: 55/5000 | T: 172 | 18: 3995
    19: 1682 | 20: 1461 | G: 1074 | V.7: 108 | F.1: 1530 | F.2: 1530 | 7.1: 820 | 7.2: 760
    8.1: 820 | 8.2: 760 | U.1: 71 | U.2: 3750 | U.3: 68 | O.1: 800 | O.2: 540 | S.1: 5
    15.1: 185/60R15 84H | 15.2: 185/60R15 84H | R: BLAU | 11: 5 | K: e1*2001/116*0988*21
    6: 03.05.2018 | 17: K | 16: KM401877
  `,
};

/**
 * The new name stands after the spread, so it replaces the one of the vehicle; before it, it would
 * be lost. Part two also gets a number of its own.
 */
export const zulassungen = [
  teilEins(WOHNMOBIL),
  teilEins({
    ...KLEINWAGEN,
    nurTechnik: true,
    name: 'technical pages of a registration certificate I',
  }),
  teilEins(KLEINWAGEN),
  teilZwei({ ...WOHNMOBIL, name: 'registration certificate II', nummer: 'ZB 482 917' }),
];
