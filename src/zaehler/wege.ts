/*
 * Ties the addresses of the counter and engine pages to the functions that draw them.
 */
import { hashParam, teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import stands inside a function, so this table does not load the pages by itself.
 */
const weg = teil(() => import('./seiten.ts'));

/**
 * What :id means depends on the address: a counter, vehicle, component, consumer or run.
 */
export const zaehlerWege = [
  weg('zaehler/:id', (s, { id }) => s.seiteZaehler(id)),
  weg('zaehler/:id/stand', (s, { id }) => s.standFormular(id)),
  weg('zaehler/:id/aendern', (s, { id }) => s.zaehlerFormular('aendern', id)),
  weg('fahrzeug/:id/zaehler/neu', (s, { id }) => s.zaehlerFormular('neu-fz', id)),
  weg('komponente/:id/zaehler/neu', (s, { id }) => s.zaehlerFormular('neu-komp', id)),
  weg('motoren/:id', (s, { id }) => s.seiteMotoren(id, hashParam('aktivitaet'))),
  weg('verbraucher/:id/einschalten', (s, { id }) => s.verbraucherEinschaltenFormular(id)),
  weg('motorfrage', (s) => s.motorFrageFormular(hashParam('fahrzeug'), hashParam('aktivitaet'))),
  weg('lauf/:id/korrigieren', (s, { id }) =>
    s.laufKorrigierenFormular(id, hashParam('fahrzeug'), hashParam('aktivitaet')),
  ),
];
