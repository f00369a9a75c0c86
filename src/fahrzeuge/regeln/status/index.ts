/** What a vehicle is doing: in motion, at rest, moored or at anchor, as its events tell. */
export { type BenannteRegel, pruefen, type Statuspruefung } from './pruefen.ts';
export { type ArtenNachName, rechnen, type Stand, type Statusereignis } from './rechnen.ts';
export {
  artSchluessel,
  KEINE,
  regelFuer,
  regelNormal,
  STANDARD,
  type Statusregel,
} from './regeln.ts';
export {
  ALLE,
  ANFANG,
  hatStatus,
  istStatus,
  listeLesen,
  STATUS,
  statusIds,
  statusListe,
  statusName,
  type Zustand,
} from './zustaende.ts';
