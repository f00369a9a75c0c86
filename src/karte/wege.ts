import { einstellungenSeite, WEG_ANZEIGE } from '../kern/seiten/einstellungenSeite.ts';
import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteKarteOffline } from './seiten/offline/seite.ts';
import { wetterKartenBlock, wetterRhythmusFormular } from './seiten/wetterRhythmus.ts';

export const karteWege = [
  weg('aktivitaet/:id/karte/offline', ({ id }) => seiteKarteOffline(id)),
  weg('einstellungen/wetter', () =>
    einstellungenSeite(
      'Wetter und Karten',
      WEG_ANZEIGE,
      '#/einstellungen/anzeige',
      wetterKartenBlock(),
    ),
  ),
  weg('wetterrhythmus', wetterRhythmusFormular),
];
