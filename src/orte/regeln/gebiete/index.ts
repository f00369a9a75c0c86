/** The hierarchy of areas: its levels, its keys, and the chains that places stand in. */
export { baum, eigenstaendige } from './baum.ts';
export { aufgegangenIn, vertreter } from './doppelte.ts';
export {
  EBENEN,
  EBENEN_JE_WELT,
  type Ebene,
  ebeneLabel,
  ebenenFuer,
  ebenenFuerKonto,
  normal,
  schluessel,
} from './ebenen.ts';
export {
  gliedVon,
  type Kettenglied,
  kettenAusOrten,
  landVon,
  ortGebiet,
  type Pfadglied,
  pfad,
  pfadText,
  type Reiseketten,
  reviere,
} from './ketten.ts';
