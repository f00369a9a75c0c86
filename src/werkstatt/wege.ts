/*
 * Ties the addresses of the workshop area to the functions that draw its pages and forms. Each
 * entry receives the page module and, where its pattern has one, the id from the address.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import sits inside a function, so loading this table does not by itself load the pages.
 */
const weg = teil(() => import('./seiten.ts'));

/**
 * With `:id` standing for one segment, no address fits two of these patterns, so their order is
 * free; a new `adresse/neu` would collide with `adresse/:id`. The links elsewhere are plain
 * strings, so a changed pattern needs its links changed too.
 */
export const werkstattWege = [
  weg('fahrzeug/:id/frist/neu', (s, { id }) => s.fristFormular('neu-fz', id)),
  weg('komponente/:id/frist/neu', (s, { id }) => s.fristFormular('neu-komp', id)),
  weg('frist/:id', (s, { id }) => s.seiteFrist(id)),
  weg('frist/:id/aendern', (s, { id }) => s.fristFormular('aendern', id)),
  weg('frist/:id/erledigt', (s, { id }) => s.erledigtFormular(id)),
  weg('frist/:id/frueher', (s, { id }) => s.frueherErledigtFormular(id)),

  weg('werkstatt', (s) => s.seiteWerkstattUebersicht()),
  weg('fahrzeug/:id/werkstatt', (s, { id }) => s.seiteWerkstatt(id)),
  weg('fahrzeug/:id/stoerung/neu', (s, { id }) => s.vorgangFormular('stoerung', 'fz', id)),
  weg('fahrzeug/:id/arbeit/neu', (s, { id }) => s.vorgangFormular('arbeit', 'fz', id)),
  weg('komponente/:id/stoerung/neu', (s, { id }) => s.vorgangFormular('stoerung', 'komp', id)),
  weg('komponente/:id/arbeit/neu', (s, { id }) => s.vorgangFormular('arbeit', 'komp', id)),
  weg('vorgang/:id/aendern', (s, { id }) => s.vorgangFormular(null, 'aendern', id)),
  weg('vorgang/:id/arbeit', (s, { id }) => s.vorgangZuArbeitFormular(id)),
  weg('vorgang/:id/erledigt', (s, { id }) => s.vorgangErledigtFormular(id)),

  weg('adressen', (s) => s.seiteAdressen()),
  weg('adressen/neu', (s) => s.adresseFormular('neu')),
  weg('adresse/:id', (s, { id }) => s.seiteAdresse(id)),
  weg('adresse/:id/aendern', (s, { id }) => s.adresseFormular('aendern', id)),

  weg('schadensbericht', (s) => s.seiteSchadensberichte()),
  weg('fahrzeug/:id/schadensberichte', (s, { id }) => s.seiteSchadensberichteFahrzeug(id)),
  weg('fahrzeug/:id/schadensbericht/neu', (s, { id }) => s.schadensberichtFormular('fz', id)),
  weg('vorgang/:id/schadensbericht/neu', (s, { id }) => s.schadensberichtFormular('vorgang', id)),
  weg('schadensbericht/:id', (s, { id }) => s.seiteSchadensbericht(id)),
  weg('schadensbericht/:id/aendern', (s, { id }) => s.schadensberichtFormular('aendern', id)),
];
