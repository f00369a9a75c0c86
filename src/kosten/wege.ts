import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteKostenFahrzeug } from './seiten/auswertung/fahrzeug.ts';
import { seiteKostenUebersicht } from './seiten/auswertung/uebersicht.ts';
import { kostenFormular } from './seiten/formular/kostenFormular.ts';
import { kasseBuchenFormular, kassensturzFormular } from './seiten/kasse/formulare.ts';
import { seiteKassenbuch } from './seiten/kasse/kassenbuch.ts';
import { seiteReisekasse } from './seiten/kasse/reisekasse.ts';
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
  weg('kosten/:id/aendern', ({ id }) => kostenFormular('aendern', id)),
  weg('kosten/listen', seiteKostenListen),
  weg('kosten/listen/art/neu', kostenartNeuFormular),
  weg('kosten/listen/zahlung/neu', zahlungsmittelNeuFormular),
  weg('fahrzeug/:id/kosten', ({ id }) => seiteKostenFahrzeug(id)),
  weg('fahrzeug/:id/kosten/neu', ({ id }) => kostenFormular('neu', id)),
  weg('fahrzeug/:id/kostenstamm', ({ id }) => kostenstammFormular(id)),
  weg('aktivitaet/:id/reisekasse', ({ id }) => seiteReisekasse(id)),
  weg('aktivitaet/:id/kasse/neu', ({ id }) => kasseBuchenFormular(id)),
  weg('aktivitaet/:id/kassensturz', ({ id }) => kassensturzFormular(id)),
  weg('kassenbuch', seiteKassenbuch),
];
