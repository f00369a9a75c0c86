import type { Art } from './art.ts';
import { ZULASSUNG } from './zulassung.ts';

/** It has fewer of the fields of part I, under the same codes. */
const FELDER = [
  'kennzeichen',
  'erstzulassung',
  'marke',
  'typ',
  'modell',
  'fin',
  'hubraum',
  'leistung',
  'kraftstoff',
  'nummer',
  'aussteller',
];

export const FAHRZEUGBRIEF: Art = {
  ...ZULASSUNG,
  name: 'Zulassungsbescheinigung Teil II',
  titel: [
    'Zulassungsbescheinigung Teil II',
    'Zulassungsbescheinigung Teil II (Fahrzeugbrief)',
    'Fahrzeugbrief',
  ],
  erkennung: [...ZULASSUNG.erkennung, [/c\.?[36]\.?1.*name/, 3]],
  angaben: ZULASSUNG.angaben.filter(({ rolle }) => FELDER.includes(rolle)),
};
