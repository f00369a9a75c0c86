import { weg } from '../kern/seiten/wegweiser.ts';
import { anforderungFormular } from './seiten/anforderungen/formular.ts';
import { seiteBesitzer } from './seiten/besitzer/besitzer.ts';
import { besitzerFormular } from './seiten/besitzer/formular.ts';
import { seiteBesitzerListe } from './seiten/besitzer/liste.ts';
import { seiteDokument } from './seiten/dokumente/dokument.ts';
import { dokumentFormular } from './seiten/dokumente/formular.ts';
import { seiteDokumente } from './seiten/dokumente/liste.ts';
import { seiteNachweisart } from './seiten/nachweisarten/art.ts';
import { nachweisartFormular } from './seiten/nachweisarten/formular.ts';
import { seiteNachweisarten } from './seiten/nachweisarten/liste.ts';
import { seiteVorschlaege } from './seiten/nachweisarten/vorschlaege.ts';
import { nachweisFormular } from './seiten/nachweise/formular.ts';
import { seiteNachweis } from './seiten/nachweise/nachweis.ts';

export const papiereWege = [
  weg('fahrzeug/:id/dokumente', ({ id }) => seiteDokumente(id)),
  weg('fahrzeug/:id/dokument/neu', ({ id }) => dokumentFormular('neu-fz', id)),
  weg('komponente/:id/dokument/neu', ({ id }) => dokumentFormular('neu-komp', id)),
  weg('vorgang/:id/dokument/neu', ({ id }) => dokumentFormular('neu-vorg', id)),
  weg('kosten/:id/dokument/neu', ({ id }) => dokumentFormular('neu-kosten', id)),
  weg('dokument/:id', ({ id }) => seiteDokument(id)),
  weg('dokument/:id/aendern', ({ id }) => dokumentFormular('aendern', id)),

  weg('personen', () => seiteBesitzerListe('person')),
  weg('personen/neu', () => besitzerFormular('person', 'neu')),
  weg('person/:id', ({ id }) => seiteBesitzer('person', id)),
  weg('person/:id/aendern', ({ id }) => besitzerFormular('person', 'aendern', id)),
  weg('tiere', () => seiteBesitzerListe('tier')),
  weg('tiere/neu', () => besitzerFormular('tier', 'neu')),
  weg('tier/:id', ({ id }) => seiteBesitzer('tier', id)),
  weg('tier/:id/aendern', ({ id }) => besitzerFormular('tier', 'aendern', id)),

  weg('nachweisarten', seiteNachweisarten),
  weg('nachweisarten/vorschlaege', seiteVorschlaege),
  weg('nachweisart/neu', () => nachweisartFormular('neu')),
  weg('nachweisart/:id', ({ id }) => seiteNachweisart(id)),
  weg('nachweisart/:id/aendern', ({ id }) => nachweisartFormular('aendern', id)),

  weg('person/:id/nachweis/neu', ({ id }) => nachweisFormular('neu', 'person', id)),
  weg('tier/:id/nachweis/neu', ({ id }) => nachweisFormular('neu', 'tier', id)),
  weg('fahrzeug/:id/nachweis/neu', ({ id }) => nachweisFormular('neu', 'fahrzeug', id)),
  weg('nachweis/:id', ({ id }) => seiteNachweis(id)),
  weg('nachweis/:id/aendern', ({ id }) => nachweisFormular('aendern', null, id)),

  weg('fahrzeug/:id/anforderung/neu', ({ id }) => anforderungFormular('neu', id)),
  weg('anforderung/:id/aendern', ({ id }) => anforderungFormular('aendern', id)),
];
