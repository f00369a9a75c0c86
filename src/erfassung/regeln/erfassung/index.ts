/** Reads documents by meaning: what the words of a photo say about a person, a vehicle or a bill. */

export {
  type Angabe,
  type Angabentyp,
  type Angabenwerte,
  type Art,
  angabe,
  type Bedenken,
  type Empfaenger,
} from './arten/art.ts';
export { zoneEinfuegen } from './arten/zone.ts';
export {
  ARTEN,
  artIds,
  artName,
  artVon,
  type EigeneAngabe,
  type EigeneArt,
  eigeneArtRegistrieren,
  MAX_SCHLUESSEL,
  schluesselAus,
} from './artentabelle.ts';
export { wertRechts, wertUeber, wertUnter } from './beschriftung.ts';
export {
  type Datumsart,
  datenInText,
  datumAnzeige,
  datumLesen,
  gueltigesDatum,
} from './datum.ts';
export { type Bereich, type Bild, dokumentBereich } from './dokumentbereich.ts';
export {
  type Entscheidung,
  entscheiden,
  NICHT_GELESEN,
  zusammenfuehren,
} from './entscheidung.ts';
export { artErkennen, type Seitenergebnis, seiteLesen, type Treffer } from './erkennung.ts';
export {
  type Abbild,
  aufFelderAbbilden,
  feldFuerAngabe,
  GEMEINSAME_ROLLEN,
  meldungenJeAngabe,
} from './feldabbildung.ts';
export { alsPgm, grauNormal, grauwerte, type Modus } from './grau.ts';
export { type Kandidat, type Kandidaten, kandidat, ZIFFER_ANGEPASST } from './kandidat.ts';
export { klassenTabelle, klassenTabelleText } from './klassentabelle.ts';
export { kraftstoffWahl } from './kraftstoff.ts';
export { type Dienstantwort, type Dienstseiten, seitenAusLesedienst } from './lesedienst.ts';
export { marken } from './marken.ts';
export { type Maschinenzeile, mrzLesen, mrzPruefziffer } from './maschinenzeile.ts';
export { nameZeigen } from './namen.ts';
export {
  type Identitaet,
  identitaetAus,
  type Personenidentitaet,
  personZuordnen,
  sprichtDagegen,
  type Zuordnung,
} from './person.ts';
export { plausibel } from './plausibel.ts';
export { type Platz, vomBogen } from './schriftbogen.ts';
export {
  type Box,
  type ErkanntesWort,
  type Erkennung,
  erkannteZeilen,
  mitKleinem,
  type Seite,
  seiteAusErkennung,
  seitenText,
  seitenVereinen,
  seiteVonWoertern,
  type Wort,
  type Zeile,
} from './seite.ts';
export { abstand, gleicheBuchstaben, hatUmlaut, normal, saeubern } from './texte.ts';
export { boxAbsolut, boxRelativ, rechteckText, textRahmen } from './textrahmen.ts';
export { betragZahl, zahlText } from './zahlen.ts';
export { type Spalte, spaltenVon } from './zellen.ts';
export { szAbgleich } from './zonennamen.ts';
