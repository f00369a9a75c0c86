/*
 * Maps the addresses of costs, kitties and cash book to their pages. Each callback gets the loaded
 * module and, where the address has a placeholder, its value by name.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import sits in a function, so listing the routes does not yet load the pages.
 */
const weg = teil(() => import('./seiten.ts'));

export const kostenWege = [
  weg('kosten', (s) => s.seiteKostenUebersicht()),
  weg('kosten/:id', (s, { id }) => s.seitePosten(id)),
  weg('kosten/:id/aendern', (s, { id }) => s.kostenFormular('aendern', id)),
  weg('kosten/listen', (s) => s.seiteKostenListen()),
  weg('kosten/listen/art/neu', (s) => s.kostenartNeuFormular()),
  weg('kosten/listen/zahlung/neu', (s) => s.zahlungsmittelNeuFormular()),
  weg('fahrzeug/:id/kosten', (s, { id }) => s.seiteKostenFahrzeug(id)),
  weg('fahrzeug/:id/kostenstamm', (s, { id }) => s.kostenstammFormular(id)),
  weg('aktivitaet/:id/reisekasse', (s, { id }) => s.seiteReisekasse(id)),
  weg('aktivitaet/:id/kasse/neu', (s, { id }) => s.kasseBuchenFormular(id)),
  weg('aktivitaet/:id/kassensturz', (s, { id }) => s.kassensturzFormular(id)),
  weg('kassenbuch', (s) => s.seiteKassenbuch()),
];
