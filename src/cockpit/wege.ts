import { weg } from '../kern/seiten/wegweiser.ts';
import { cockpitFormular } from './seiten/formular/index.ts';
import { seiteEinstellungenSegeln } from './seiten/seemannschaft/einstellungen.ts';
import { cockpitKreuzenSeite } from './seiten/seemannschaft/kreuzen/seite.ts';
import { cockpitKurswechselSeite } from './seiten/seemannschaft/kurswechsel.ts';
import { cockpitSteuerkursSeite } from './seiten/seemannschaft/steuerkurs.ts';
import { cockpitWechselFormular } from './seiten/wechsel/formular.ts';

export const cockpitWege = [
  weg('aktivitaet/:id/cockpit/ereignis', ({ id }) => cockpitFormular('ereignis', id)),
  weg('aktivitaet/:id/cockpit/notiz', ({ id }) => cockpitFormular('notiz', id)),
  weg('aktivitaet/:id/cockpit/foto', ({ id }) => cockpitFormular('foto', id)),
  weg('aktivitaet/:id/cockpit/ansichten', ({ id }) => cockpitWechselFormular(id)),
  weg('aktivitaet/:id/cockpit/steuerkurs', ({ id }) => cockpitSteuerkursSeite(id)),
  weg('aktivitaet/:id/cockpit/kurswechsel', ({ id }) => cockpitKurswechselSeite(id)),
  weg('aktivitaet/:id/cockpit/kreuzen', ({ id }) => cockpitKreuzenSeite(id)),
  weg('einstellungen/segeln', seiteEinstellungenSegeln),
];
