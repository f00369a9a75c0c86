import { hashParam, weg } from '../kern/seiten/wegweiser.ts';
import { verbraucherEinschaltenFormular } from './seiten/einschalten.ts';
import { standFormular, zaehlerFormular } from './seiten/formulare.ts';
import { laufKorrigierenFormular, motorFrageFormular } from './seiten/motoren/formulare.ts';
import { seiteMotoren } from './seiten/motoren/seiteMotoren.ts';
import { seiteZaehler } from './seiten/zaehler.ts';

export const zaehlerWege = [
  weg('zaehler/:id', ({ id }) => seiteZaehler(id)),
  weg('zaehler/:id/stand', ({ id }) => standFormular(id)),
  weg('zaehler/:id/aendern', ({ id }) => zaehlerFormular('aendern', id)),
  weg('fahrzeug/:id/zaehler/neu', ({ id }) => zaehlerFormular('neu-fz', id)),
  weg('komponente/:id/zaehler/neu', ({ id }) => zaehlerFormular('neu-komp', id)),
  weg('motoren/:id', ({ id }) => seiteMotoren(id, hashParam('aktivitaet'))),
  weg('verbraucher/:id/einschalten', ({ id }) => verbraucherEinschaltenFormular(id)),
  weg('motorfrage', () => motorFrageFormular(hashParam('fahrzeug'), hashParam('aktivitaet'))),
  weg('lauf/:id/korrigieren', ({ id }) =>
    laufKorrigierenFormular(id, hashParam('fahrzeug'), hashParam('aktivitaet')),
  ),
];
