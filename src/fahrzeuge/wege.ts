/*
 * Ties the vehicle paths to page functions of seiten.ts, which is imported through a callback and
 * not up front.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const fahrzeugWege = [
  weg('fahrzeug/:id/aendern', (s, { id }) => s.seiteFormular(id)),
  weg('fahrzeugarten', (s) => s.seiteFahrzeugarten()),
  weg('fahrzeugart/neu', (s) => s.fahrzeugartFormular()),
  weg('fahrzeugart/:id/aendern', (s, { id }) => s.fahrzeugartFormular(id)),
];
