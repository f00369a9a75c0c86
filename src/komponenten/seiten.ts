export { seiteKomponentenFormular } from './seiten/formular/seiteFormular.ts';
export {
  einheitNeuFormular,
  listeKomponenteNeuFormular,
  merkmalNeuFormular,
  spannungNeuFormular,
  stoffDichteFormular,
  stoffNeuFormular,
  vorgangNeuFormular,
} from './seiten/listen/formulare.ts';
export { seiteMerkmaleListen } from './seiten/listen/uebersicht.ts';
export { seiteEinstellungenVerbrauch } from './seiten/verbrauch.ts';
export { seiteKomponentenVerschieben } from './seiten/verschieben.ts';
