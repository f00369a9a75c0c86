/*
 * Connects three addresses with the functions that build their pages; the pages' module is named
 * only in a dynamic import, so this table does not load it.
 */
import { einstellungenSeite, WEG_ANZEIGE } from '../kern/seiten/einstellungenSeite.ts';
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

export const karteWege = [
  weg('aktivitaet/:id/karte/offline', (s, { id }) => s.seiteKarteOffline(id)),
  weg('einstellungen/wetter', (s) =>
    einstellungenSeite(
      'Wetter und Karten',
      WEG_ANZEIGE,
      '#/einstellungen/anzeige',
      s.wetterKartenBlock(),
    ),
  ),
  weg('wetterrhythmus', (s) => s.wetterRhythmusFormular()),
];
