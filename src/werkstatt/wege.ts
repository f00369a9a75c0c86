import { weg } from '../kern/seiten/wegweiser.ts';
import { adresseFormular } from './seiten/adressen/adresseFormular.ts';
import { seiteAdresse, seiteAdressen } from './seiten/adressen/adressen.ts';
import { erledigtFormular } from './seiten/fristen/erledigtFormular.ts';
import { fristFormular } from './seiten/fristen/fristFormular.ts';
import { seiteFrist } from './seiten/fristen/seiteFrist.ts';
import { seiteSchadensbericht } from './seiten/schaden/bericht.ts';
import { schadensberichtFormular } from './seiten/schaden/formular.ts';
import { seiteSchadensberichte, seiteSchadensberichteFahrzeug } from './seiten/schaden/listen.ts';
import { vorgangErledigtFormular, vorgangZuArbeitFormular } from './seiten/vorgaenge/schritte.ts';
import { vorgangFormular } from './seiten/vorgaenge/vorgangFormular.ts';
import { seiteWerkstatt, seiteWerkstattUebersicht } from './seiten/vorgaenge/werkstatt.ts';

export const werkstattWege = [
  weg('fahrzeug/:id/frist/neu', ({ id }) => fristFormular('neu-fz', id)),
  weg('komponente/:id/frist/neu', ({ id }) => fristFormular('neu-komp', id)),
  weg('frist/:id', ({ id }) => seiteFrist(id)),
  weg('frist/:id/aendern', ({ id }) => fristFormular('aendern', id)),
  weg('frist/:id/erledigt', ({ id }) => erledigtFormular(id)),

  weg('werkstatt', seiteWerkstattUebersicht),
  weg('fahrzeug/:id/werkstatt', ({ id }) => seiteWerkstatt(id)),
  weg('fahrzeug/:id/stoerung/neu', ({ id }) => vorgangFormular('stoerung', 'fz', id)),
  weg('fahrzeug/:id/arbeit/neu', ({ id }) => vorgangFormular('arbeit', 'fz', id)),
  weg('komponente/:id/stoerung/neu', ({ id }) => vorgangFormular('stoerung', 'komp', id)),
  weg('komponente/:id/arbeit/neu', ({ id }) => vorgangFormular('arbeit', 'komp', id)),
  weg('vorgang/:id/aendern', ({ id }) => vorgangFormular(null, 'aendern', id)),
  weg('vorgang/:id/arbeit', ({ id }) => vorgangZuArbeitFormular(id)),
  weg('vorgang/:id/erledigt', ({ id }) => vorgangErledigtFormular(id)),

  weg('adressen', seiteAdressen),
  weg('adressen/neu', () => adresseFormular('neu')),
  weg('adresse/:id', ({ id }) => seiteAdresse(id)),
  weg('adresse/:id/aendern', ({ id }) => adresseFormular('aendern', id)),

  weg('schadensbericht', seiteSchadensberichte),
  weg('fahrzeug/:id/schadensberichte', ({ id }) => seiteSchadensberichteFahrzeug(id)),
  weg('fahrzeug/:id/schadensbericht/neu', ({ id }) => schadensberichtFormular('fz', id)),
  weg('vorgang/:id/schadensbericht/neu', ({ id }) => schadensberichtFormular('vorgang', id)),
  weg('schadensbericht/:id', ({ id }) => seiteSchadensbericht(id)),
  weg('schadensbericht/:id/aendern', ({ id }) => schadensberichtFormular('aendern', id)),
];
