import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteKomponentenFormular } from './seiten/formular/seiteFormular.ts';
import {
  einheitNeuFormular,
  listeKomponenteNeuFormular,
  merkmalNeuFormular,
  spannungNeuFormular,
  stoffDichteFormular,
  stoffNeuFormular,
  vorgangNeuFormular,
} from './seiten/listen/formulare.ts';
import { seiteMerkmaleListen } from './seiten/listen/uebersicht.ts';
import { seiteEinstellungenVerbrauch } from './seiten/verbrauch.ts';
import { seiteKomponentenVerschieben } from './seiten/verschieben.ts';

export const komponentenWege = [
  weg('fahrzeug/:id/komponente/neu', ({ id }) => seiteKomponentenFormular('neu-haupt', id)),
  weg('komponente/:id/neu', ({ id }) => seiteKomponentenFormular('neu-teil', id)),
  weg('komponente/:id/aendern', ({ id }) => seiteKomponentenFormular('aendern', id)),
  weg('komponente/:id/verschieben', ({ id }) => seiteKomponentenVerschieben(id)),
  weg('merkmale', seiteMerkmaleListen),
  weg('merkmale/neu', merkmalNeuFormular),
  weg('merkmale/einheit/neu', einheitNeuFormular),
  weg('merkmale/stoff/neu', stoffNeuFormular),
  weg('merkmale/stoff/:wert/dichte', ({ wert }) => stoffDichteFormular(wert)),
  weg('merkmale/vorgang/neu', vorgangNeuFormular),
  weg('merkmale/spannung/neu', spannungNeuFormular),
  weg('merkmale/komponente/neu', listeKomponenteNeuFormular),
  weg('einstellungen/verbrauch', seiteEinstellungenVerbrauch),
];
