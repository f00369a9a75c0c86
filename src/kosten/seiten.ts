export { seiteKostenFahrzeug } from './seiten/auswertung/fahrzeug.ts';
export { seiteKostenUebersicht } from './seiten/auswertung/uebersicht.ts';
export { kostenFormular } from './seiten/formular/kostenFormular.ts';
export { kasseBuchenFormular, kassensturzFormular } from './seiten/kasse/formulare.ts';
export { seiteKassenbuch } from './seiten/kasse/kassenbuch.ts';
export { seiteReisekasse } from './seiten/kasse/reisekasse.ts';
export {
  kostenartNeuFormular,
  seiteKostenListen,
  zahlungsmittelNeuFormular,
} from './seiten/listen.ts';
export { seitePosten } from './seiten/posten.ts';
export { kostenstammFormular } from './seiten/stamm.ts';
