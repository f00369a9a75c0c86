import { hashParam, weg } from '../kern/seiten/wegweiser.ts';
import { aktivitaetsartFormular, seiteAktivitaetsarten } from './seiten/arten.ts';
import { besatzungFormular } from './seiten/besatzung/formular.ts';
import { aktivitaetFormular } from './seiten/formular/aktivitaet.ts';
import { logbuchStartFormular } from './seiten/formular/sofortstart.ts';
import { stornoFormular } from './seiten/formular/storno.ts';
import { seiteAktivitaeten } from './seiten/liste.ts';
import { seiteSchnellstart } from './seiten/schnellstart/seite.ts';
import { verantwortungFormular } from './seiten/wechsel/formular.ts';
import { ruderSeite } from './seiten/wechsel/ruder.ts';
import { cockpitWechselSeite } from './seiten/wechsel/seite.ts';

export const aktivitaetWege = [
  weg('aktivitaeten', seiteAktivitaeten),
  weg('aktivitaet/neu', () => aktivitaetFormular('neu', hashParam('fahrzeug'))),
  weg('aktivitaet/:id/aendern', ({ id }) => aktivitaetFormular('aendern', id)),
  weg('aktivitaet/:id/stornieren', ({ id }) => stornoFormular(id)),
  weg('aktivitaet/:id/besatzung/neu', ({ id }) => besatzungFormular('neu', id)),
  weg('besatzung/:id/aendern', ({ id }) => besatzungFormular('aendern', id)),
  weg('aktivitaet/:id/verantwortung', ({ id }) => verantwortungFormular(id)),
  weg('aktivitaet/:id/rudergaenger', ({ id }) => ruderSeite(id)),
  weg('aktivitaet/:id/cockpit/wechsel', ({ id }) => cockpitWechselSeite(id)),
  weg('aktivitaet/:id/cockpit/rudergaenger', ({ id }) => cockpitWechselSeite(id)),
  weg('aktivitaetsarten', seiteAktivitaetsarten),
  weg('aktivitaetsart/neu', () => aktivitaetsartFormular()),
  weg('aktivitaetsart/:id/aendern', ({ id }) => aktivitaetsartFormular(id)),
  weg('logbuch/start', () => logbuchStartFormular(hashParam('fahrzeug'))),
  weg('schnellstart', () => seiteSchnellstart()),
  weg('schnellstart/:schritt', ({ schritt }) => seiteSchnellstart(schritt)),
];
