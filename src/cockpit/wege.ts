import { weg } from '../kern/seiten/wegweiser.ts';
import { cockpitFormular } from './seiten/formular/index.ts';
import { cockpitWechselFormular } from './seiten/wechsel/formular.ts';

export const cockpitWege = [
  weg('aktivitaet/:id/cockpit/ereignis', ({ id }) => cockpitFormular('ereignis', id)),
  weg('aktivitaet/:id/cockpit/notiz', ({ id }) => cockpitFormular('notiz', id)),
  weg('aktivitaet/:id/cockpit/foto', ({ id }) => cockpitFormular('foto', id)),
  weg('aktivitaet/:id/cockpit/ansichten', ({ id }) => cockpitWechselFormular(id)),
];
