/*
 * Maps the paths for documents, owners, kinds of proof, proofs and requirements to the page
 * functions that build them. The functions come from one module that is imported through a
 * callback, so this table names them without importing it statically. Where several paths share a
 * form, the entry passes the mode and the kind of owner along with the id from the path.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

/**
 * The import stands inside a function, so evaluating this table does not load the pages by itself.
 */
const weg = teil(() => import('./seiten.ts'));

/**
 * The id means what the path says: for a new document or proof it is the owner's, for a change the
 * record's own. That is why changing a proof passes null as the kind of owner. The literal
 * nachweisart/neu stands ahead of nachweisart/:id, whose pattern it would also fit.
 */
export const papiereWege = [
  weg('fahrzeug/:id/dokumente', (s, { id }) => s.seiteDokumente(id)),
  weg('fahrzeug/:id/dokument/neu', (s, { id }) => s.dokumentFormular('neu-fz', id)),
  weg('komponente/:id/dokument/neu', (s, { id }) => s.dokumentFormular('neu-komp', id)),
  weg('vorgang/:id/dokument/neu', (s, { id }) => s.dokumentFormular('neu-vorg', id)),
  weg('kosten/:id/dokument/neu', (s, { id }) => s.dokumentFormular('neu-kosten', id)),
  weg('dokument/:id', (s, { id }) => s.seiteDokument(id)),
  weg('dokument/:id/aendern', (s, { id }) => s.dokumentFormular('aendern', id)),

  weg('personen', (s) => s.seiteBesitzerListe('person')),
  weg('person/:id/aendern', (s, { id }) => s.besitzerFormular('person', 'aendern', id)),
  weg('tiere', (s) => s.seiteBesitzerListe('tier')),
  weg('tiere/neu', (s) => s.besitzerFormular('tier', 'neu')),
  weg('tier/:id', (s, { id }) => s.seiteBesitzer('tier', id)),
  weg('tier/:id/aendern', (s, { id }) => s.besitzerFormular('tier', 'aendern', id)),

  weg('nachweisarten', (s) => s.seiteNachweisarten()),
  weg('nachweisarten/vorschlaege', (s) => s.seiteVorschlaege()),
  weg('nachweisart/neu', (s) => s.nachweisartFormular('neu')),
  weg('nachweisart/:id', (s, { id }) => s.seiteNachweisart(id)),
  weg('nachweisart/:id/aendern', (s, { id }) => s.nachweisartFormular('aendern', id)),

  weg('person/:id/nachweis/neu', (s, { id }) => s.nachweisFormular('neu', 'person', id)),
  weg('tier/:id/nachweis/neu', (s, { id }) => s.nachweisFormular('neu', 'tier', id)),
  weg('fahrzeug/:id/nachweis/neu', (s, { id }) => s.nachweisFormular('neu', 'fahrzeug', id)),
  weg('nachweis/:id', (s, { id }) => s.seiteNachweis(id)),
  weg('nachweis/:id/aendern', (s, { id }) => s.nachweisFormular('aendern', null, id)),

  weg('fahrzeug/:id/anforderung/neu', (s, { id }) => s.anforderungFormular('neu', id)),
  weg('anforderung/:id/aendern', (s, { id }) => s.anforderungFormular('aendern', id)),
];
