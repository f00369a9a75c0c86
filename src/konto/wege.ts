/*
 * Maps four account paths to page functions of one module, which is reached by a dynamic import.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const kontoWege = [
  weg('konto', (s) => s.seiteKonto()),
  weg('nur-entwickler', (s) => s.nurEntwickler(s.seiteNurEntwickler)),
  weg('entwickler', (s) => s.auchMitEigenerAdresse(s.seiteEntwickler)),
  weg('rollen', (s) => s.nurEntwickler(s.seiteRollen)),
];
