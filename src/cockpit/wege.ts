/*
 * Maps the addresses of the cockpit's forms and pages, and of the sailing settings, to functions
 * that build them. Each function receives the page module and, where the address has an `:id`,
 * that id. The module itself is named only inside a dynamic import, so loading this table does not
 * load the pages.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

/**
 * The first three addresses share one form and differ only in the word passed to it. The word is
 * written out by hand, so it has to be changed together with its address.
 */
export const cockpitWege = [
  weg('aktivitaet/:id/cockpit/ereignis', (s, { id }) => s.cockpitFormular('ereignis', id)),
  weg('aktivitaet/:id/cockpit/notiz', (s, { id }) => s.cockpitFormular('notiz', id)),
  weg('aktivitaet/:id/cockpit/foto', (s, { id }) => s.cockpitFormular('foto', id)),
  weg('aktivitaet/:id/cockpit/ansichten', (s, { id }) => s.cockpitWechselFormular(id)),
  weg('aktivitaet/:id/cockpit/steuerkurs', (s, { id }) => s.cockpitSteuerkursSeite(id)),
  weg('aktivitaet/:id/cockpit/kurswechsel', (s, { id }) => s.cockpitKurswechselSeite(id)),
  weg('aktivitaet/:id/cockpit/kreuzen', (s, { id }) => s.cockpitKreuzenSeite(id)),
  weg('einstellungen/segeln', (s) => s.seiteEinstellungenSegeln()),
];
