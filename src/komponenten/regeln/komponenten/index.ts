/** Kinds, fields and the tree of components, their features, and the checklist of a new vehicle. */
export { MAX_BEZUG, MAX_EINHEIT } from '../../../kern/regeln/feld.ts';
export { gleichText } from '../../../kern/regeln/sortierung.ts';
export {
  art,
  arten,
  artIndex,
  istMotor,
  istVerbraucher,
  type Komponentenart,
  kannLaufen,
} from './arten.ts';
export {
  aktive,
  ausserDienstIds,
  eingebaute,
  istAusgeblendet,
  kinderJeKomponente,
  mitUnterkomponenten,
  sortiert,
  verdecktIds,
  wege,
} from './baum.ts';
export {
  type Anlagezeile,
  anlageZeilen,
  anzahlNormal,
  type Checkeintrag,
  KOMPONENTENLISTE_DOK,
  LISTE_BASIS,
  LISTE_VORLAGE,
  listeAngebot,
  listeEintraege,
  MAX_ANZAHL_ANLAGE,
  MAX_LISTE_NAME,
} from './checkliste.ts';
export { ART_FELD, felder, gruppen, STROM_ROLLE } from './felder.ts';
export { kurzAnzeige, kurznameVorschlag, MAX_KURZNAME } from './kurzname.ts';
export {
  EINHEITEN_DOK,
  EINHEITEN_VORLAGE,
  type EinheitenDokument,
  einheitenListe,
  MAX_MERKMAL,
  MERKMAL_VORLAGE,
  MERKMALE_DOK,
  type Merkmal,
  type MerkmaleDokument,
  type Merkmalzeile,
  merkmaleListe,
  merkmalText,
  merkmalVon,
  merkmalWert,
  merkmalzeilen,
} from './merkmale.ts';
export { amFahrzeug } from './platz.ts';
