import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteKostenFahrzeug } from './seiten/auswertung/fahrzeug.ts';
import { seiteKostenUebersicht } from './seiten/auswertung/uebersicht.ts';
import {
  kostenartNeuFormular,
  seiteKostenListen,
  zahlungsmittelNeuFormular,
} from './seiten/listen.ts';
import { seitePosten } from './seiten/posten.ts';
import { kostenstammFormular } from './seiten/stamm.ts';

export const kostenWege = [
  weg('kosten', seiteKostenUebersicht),
  weg('kosten/:id', ({ id }) => seitePosten(id)),
  weg('kosten/listen', seiteKostenListen),
  weg('kosten/listen/art/neu', kostenartNeuFormular),
  weg('kosten/listen/zahlung/neu', zahlungsmittelNeuFormular),
  weg('fahrzeug/:id/kosten', ({ id }) => seiteKostenFahrzeug(id)),
  weg('fahrzeug/:id/kostenstamm', ({ id }) => kostenstammFormular(id)),
];
