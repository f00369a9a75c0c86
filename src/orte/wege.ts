/*
 * Maps the addresses of places, areas, sites, rules and visits to the functions that build their
 * pages. The page module is reached through a dynamic import handed to `teil`, so this table does
 * not import it statically. Each entry passes on the `:id` from the address and, where one form
 * serves several purposes, the mode.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

/**
 * `regelFormular` serves two addresses for a new rule; the extra `true` marks the one whose id
 * belongs to a place instead of an area.
 */
export const orteWege = [
  weg('orte', (s) => s.seiteBenanntListe('ort')),
  weg('orte/suchen', (s) => s.seiteOrtSuche('neu')),
  weg('orte/neu', (s) => s.benanntFormular('ort', 'neu')),
  weg('ort/:id', (s, { id }) => s.seiteBenannt('ort', id)),
  weg('ort/:id/pruefen', (s, { id }) => s.seiteOrtSuche('pruefen', id)),
  weg('ort/:id/aendern', (s, { id }) => s.benanntFormular('ort', 'aendern', id)),
  weg('ort/:id/standort/neu', (s, { id }) => s.standortFormular('neu', id)),
  weg('ort/:id/regel/neu', (s, { id }) => s.regelFormular('neu', id, true)),
  weg('standort/:id/aendern', (s, { id }) => s.standortFormular('aendern', id)),
  weg('fahrzeug/:id/heimatstandort', (s, { id }) => s.heimatstandortFormular(id)),
  weg('gebiete', (s) => s.seiteBenanntListe('gebiet')),
  weg('gebiete/neu', (s) => s.benanntFormular('gebiet', 'neu')),
  weg('gebiet/:id', (s, { id }) => s.seiteBenannt('gebiet', id)),
  weg('gebiet/:id/aendern', (s, { id }) => s.benanntFormular('gebiet', 'aendern', id)),
  weg('gebiet/:id/regel/neu', (s, { id }) => s.regelFormular('neu', id)),
  weg('regel/:id/aendern', (s, { id }) => s.regelFormular('aendern', id)),
  weg('aktivitaet/:id/besuch/neu', (s, { id }) => s.besuchFormular(id)),
  weg('besuch/:id/aendern', (s, { id }) => s.besuchAendernFormular(id)),
];
