/** Help with an open fault. It guesses no cause: it shows what was entered, and who can help. */
export {
  type Aehnlicher,
  ARTEN_HILFE,
  aehnliche,
  dokumente,
  type Hilfsdokument,
  hilfe,
  type Lage,
  werkstaetten,
} from './hilfe.ts';
export { anrufLink, MAX_ORT, werkstattLink } from './links.ts';
export { CLUBS, LAENDER, land, type Rufnummer, STAND } from './notruf.ts';
export { staemme } from './staemme.ts';
