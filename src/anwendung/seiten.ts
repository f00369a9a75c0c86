export { ankunftNachAblegen } from '../cockpit/seiten/unterwegs.ts';
export { scanBereich } from '../erfassung/seiten/scanBereich.ts';
export { seiteFormular } from '../fahrzeuge/seiten/formular/seiteFormular.ts';
export { checkliste } from '../komponenten/seiten/checkliste.ts';
export { kostenfrage } from '../kosten/seiten/ausblenden.ts';
export { kostenPostenZeile } from '../kosten/seiten/bausteine.ts';
export { kostenFormular } from '../kosten/seiten/formular/kostenFormular.ts';
export { cockpitAktionSeite, ereignisFragen } from '../logbuch/seiten/baukasten/aktionsseite.ts';
export { mobSeite } from '../notfall/seiten/mob/suchseite.ts';
export { seiteBesuch } from '../orte/seiten/besuche/seiteBesuch.ts';
export { seiteBesitzer } from '../papiere/seiten/besitzer/besitzer.ts';
export { besitzerFormular } from '../papiere/seiten/besitzer/formular.ts';
export { seiteAktivitaet } from './seiten/aktivitaet.ts';
export { seiteEinstellungenLoeschen } from './seiten/einstellungen/loeschen.ts';
export { seiteEinstellungenSpeicher } from './seiten/einstellungen/speicher.ts';
export {
  seiteEinstellungen,
  seiteEinstellungenAnzeige,
  seiteEinstellungenDaten,
  seiteEinstellungenUeber,
} from './seiten/einstellungen/uebersicht.ts';
export { seiteFahrzeug } from './seiten/fahrzeug.ts';
export { seiteFahrzeugart } from './seiten/fahrzeugart.ts';
export { seiteListe } from './seiten/fahrzeugliste.ts';
export { seiteKarte, seiteTagKarte } from './seiten/karte.ts';
export { seiteKomponente } from './seiten/komponente.ts';
export { seiteStammdaten } from './seiten/stammdaten.ts';
export { seiteTagesabschnitt } from './seiten/tag.ts';
export { abschlussFormular } from './seiten/tagesabschluss.ts';
export { seiteVorgang } from './seiten/vorgang.ts';
