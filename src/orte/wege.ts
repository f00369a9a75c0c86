import { weg } from '../kern/seiten/wegweiser.ts';
import { besuchAendernFormular, besuchFormular } from './seiten/besuche/formulare.ts';
import { benanntFormular, standortFormular } from './seiten/formulare.ts';
import { heimatstandortFormular } from './seiten/heimatstandort.ts';
import { seiteBenanntListe } from './seiten/listen.ts';
import { seiteOrtSuche } from './seiten/ortSuche.ts';
import { regelFormular } from './seiten/regeln/formular.ts';
import { seiteBenannt } from './seiten/seiteBenannt.ts';

export const orteWege = [
  weg('orte', () => seiteBenanntListe('ort')),
  weg('orte/suchen', () => seiteOrtSuche('neu')),
  weg('orte/neu', () => benanntFormular('ort', 'neu')),
  weg('ort/:id', ({ id }) => seiteBenannt('ort', id)),
  weg('ort/:id/pruefen', ({ id }) => seiteOrtSuche('pruefen', id)),
  weg('ort/:id/aendern', ({ id }) => benanntFormular('ort', 'aendern', id)),
  weg('ort/:id/standort/neu', ({ id }) => standortFormular('neu', id)),
  weg('ort/:id/regel/neu', ({ id }) => regelFormular('neu', id, true)),
  weg('standort/:id/aendern', ({ id }) => standortFormular('aendern', id)),
  weg('fahrzeug/:id/heimatstandort', ({ id }) => heimatstandortFormular(id)),
  weg('gebiete', () => seiteBenanntListe('gebiet')),
  weg('gebiete/neu', () => benanntFormular('gebiet', 'neu')),
  weg('gebiet/:id', ({ id }) => seiteBenannt('gebiet', id)),
  weg('gebiet/:id/aendern', ({ id }) => benanntFormular('gebiet', 'aendern', id)),
  weg('gebiet/:id/regel/neu', ({ id }) => regelFormular('neu', id)),
  weg('regel/:id/aendern', ({ id }) => regelFormular('aendern', id)),
  weg('aktivitaet/:id/besuch/neu', ({ id }) => besuchFormular(id)),
  weg('besuch/:id/aendern', ({ id }) => besuchAendernFormular(id)),
];
