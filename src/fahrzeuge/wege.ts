import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteFahrzeug } from './seiten/fahrzeug.ts';
import { seiteFahrzeugart } from './seiten/fahrzeugarten/art.ts';
import { fahrzeugartFormular } from './seiten/fahrzeugarten/formular.ts';
import { seiteFahrzeugarten } from './seiten/fahrzeugarten/liste.ts';
import { seiteFormular } from './seiten/formular/seiteFormular.ts';
import { seiteListe } from './seiten/liste.ts';

export const fahrzeugWege = [
  weg('fahrzeuge', seiteListe),
  weg('neu', () => seiteFormular()),
  weg('fahrzeug/:id', ({ id }) => seiteFahrzeug(id)),
  weg('fahrzeug/:id/aendern', ({ id }) => seiteFormular(id)),
  weg('fahrzeugarten', seiteFahrzeugarten),
  weg('fahrzeugart/neu', () => fahrzeugartFormular()),
  weg('fahrzeugart/:id', ({ id }) => seiteFahrzeugart(id)),
  weg('fahrzeugart/:id/aendern', ({ id }) => fahrzeugartFormular(id)),
  // TODO(logbuch): schnellknoepfe/:artId, the quick buttons of a kind (schnellknoepfeFormular)
];
