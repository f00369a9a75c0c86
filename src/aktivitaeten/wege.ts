/*
 * Ties the addresses around activities, crew, activity kinds and quick start to the functions that
 * build their pages. The pages come through one dynamic import, so listing the routes does not
 * pull them in statically.
 */
import { hashParam, teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

/**
 * Names after a colon arrive as fields of the second argument, while the vehicle is read with
 * hashParam inside the arrow function, hence on opening and not when this list is built. Both
 * cockpit addresses lead to the same change page.
 */
export const aktivitaetWege = [
  weg('aktivitaeten', (s) => s.seiteAktivitaeten()),
  weg('aktivitaet/neu', (s) => s.aktivitaetFormular('neu', hashParam('fahrzeug'))),
  weg('aktivitaet/:id/aendern', (s, { id }) => s.aktivitaetFormular('aendern', id)),
  weg('aktivitaet/:id/fahrzeugwechsel', (s, { id }) => s.seiteFahrzeugwechsel(id)),
  weg('aktivitaet/:id/stornieren', (s, { id }) => s.stornoFormular(id)),
  weg('aktivitaet/:id/besatzung/neu', (s, { id }) => s.besatzungFormular('neu', id)),
  weg('besatzung/:id/aendern', (s, { id }) => s.besatzungFormular('aendern', id)),
  weg('aktivitaet/:id/verantwortung', (s, { id }) => s.verantwortungFormular(id)),
  weg('aktivitaet/:id/rudergaenger', (s, { id }) => s.ruderSeite(id)),
  weg('aktivitaet/:id/cockpit/wechsel', (s, { id }) => s.cockpitWechselSeite(id)),
  weg('aktivitaet/:id/cockpit/rudergaenger', (s, { id }) => s.cockpitWechselSeite(id)),
  weg('aktivitaetsarten', (s) => s.seiteAktivitaetsarten()),
  weg('aktivitaetsart/neu', (s) => s.aktivitaetsartFormular()),
  weg('aktivitaetsart/:id/aendern', (s, { id }) => s.aktivitaetsartFormular(id)),
  weg('logbuch/start', (s) => s.logbuchStartFormular(hashParam('fahrzeug'))),
  weg('schnellstart', (s) => s.seiteSchnellstart()),
  weg('schnellstart/:schritt', (s, { schritt }) => s.seiteSchnellstart(schritt)),
];
