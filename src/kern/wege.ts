import { seiteEinstellungenLoeschen } from './seiten/einstellungen/loeschen.ts';
import { seiteEinstellungenSpeicher } from './seiten/einstellungen/speicher.ts';
import {
  seiteEinstellungen,
  seiteEinstellungenAnzeige,
  seiteEinstellungenDaten,
  seiteEinstellungenUeber,
} from './seiten/einstellungen/uebersicht.ts';
import {
  FUNKTIONEN_ZIELE,
  seiteFunktionen,
  seiteHauptmenue,
  seiteNeuerungen,
} from './seiten/menues.ts';
import { seiteStammdaten } from './seiten/stammdaten.ts';
import { seiteStart } from './seiten/startseite.ts';
import { weg } from './seiten/wegweiser.ts';

export const kernWege = [
  weg('', seiteStart),
  // TODO(aktivitaeten): forward to #/schnellstart while schnellstartNoetig holds
  weg('auswahl', seiteHauptmenue),
  weg('stammdaten', seiteStammdaten),
  weg('funktionen', seiteFunktionen, { fuehrtZu: FUNKTIONEN_ZIELE }),
  weg('neu-im-programm', seiteNeuerungen),
  weg('einstellungen', seiteEinstellungen),
  weg('einstellungen/daten', seiteEinstellungenDaten),
  weg('einstellungen/speicher', seiteEinstellungenSpeicher),
  weg('einstellungen/loeschen', seiteEinstellungenLoeschen),
  weg('einstellungen/anzeige', seiteEinstellungenAnzeige, {
    fuehrtZu: ['#/einstellungen/wetter', '#/einstellungen/verbrauch'],
  }),
  weg('einstellungen/ueber', seiteEinstellungenUeber),
  // TODO(routen): einstellungen/wetter, the page „Wetter und Karten“ around wetterKartenBlock
  // TODO(komponenten): einstellungen/verbrauch, the page „Verbrauchseinheit“ around verbrauchEinheitBlock
  // TODO(freigaben): forward from #/freigaben to #/verleih
];
