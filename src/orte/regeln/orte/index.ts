/** What is kept about places and sites, and what the rules of areas ask of a vehicle. */
export {
  type Ausruestungsbefund,
  type Ausruestungsstatus,
  type Ausruestungsteil,
  ausruestungPruefen,
  ausruestungVorhanden,
  fahrzeugArtNamen,
  regelnAuswerten,
} from './auswertung.ts';
export {
  AUSSTATTUNG,
  ausstattungLabel,
  gebietFelder,
  herkunftText,
  ORTARTEN,
  ortartLabel,
  ortFelder,
  standortFelder,
  teilbareOrtFelder,
} from './felder.ts';
export {
  BEZUGSGROESSEN,
  bezugsgroesse,
  bezugText,
  istReisecheckRegel,
  menge,
  REGELARTEN,
  regelArt,
} from './regel.ts';
export {
  komponentenMitZuordnung,
  suchbegriff,
  type Zuordnung,
  type ZuordnungenDokument,
  zuordnungEntfernen,
  zuordnungenFuer,
  zuordnungenLeer,
  zuordnungNamen,
  zuordnungSchluessel,
  zuordnungSetzen,
} from './zuordnungen.ts';
