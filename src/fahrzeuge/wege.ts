import { weg } from '../kern/seiten/wegweiser.ts';
import { fahrzeugartFormular } from './seiten/fahrzeugarten/formular.ts';
import { seiteFahrzeugarten } from './seiten/fahrzeugarten/liste.ts';
import { seiteFormular } from './seiten/formular/seiteFormular.ts';

export const fahrzeugWege = [
  weg('fahrzeug/:id/aendern', ({ id }) => seiteFormular(id)),
  weg('fahrzeugarten', seiteFahrzeugarten),
  weg('fahrzeugart/neu', () => fahrzeugartFormular()),
  weg('fahrzeugart/:id/aendern', ({ id }) => fahrzeugartFormular(id)),
];
