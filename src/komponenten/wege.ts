/*
 * Lists the addresses of the component and feature pages with the page function that each one
 * opens. The pages sit behind a dynamic import, so the table can be read without loading their
 * code.
 */
import { teil } from '../kern/seiten/wegweiser.ts';

const weg = teil(() => import('./seiten.ts'));

/**
 * The first three share one form and differ in its mode. The id in the first is a vehicle's, in
 * the other two a component's.
 */
export const komponentenWege = [
  weg('fahrzeug/:id/komponente/neu', (s, { id }) => s.seiteKomponentenFormular('neu-haupt', id)),
  weg('komponente/:id/neu', (s, { id }) => s.seiteKomponentenFormular('neu-teil', id)),
  weg('komponente/:id/aendern', (s, { id }) => s.seiteKomponentenFormular('aendern', id)),
  weg('komponente/:id/verschieben', (s, { id }) => s.seiteKomponentenVerschieben(id)),
  weg('merkmale', (s) => s.seiteMerkmaleListen()),
  weg('merkmale/neu', (s) => s.merkmalNeuFormular()),
  weg('merkmale/einheit/neu', (s) => s.einheitNeuFormular()),
  weg('merkmale/stoff/neu', (s) => s.stoffNeuFormular()),
  weg('merkmale/stoff/:wert/dichte', (s, { wert }) => s.stoffDichteFormular(wert)),
  weg('merkmale/vorgang/neu', (s) => s.vorgangNeuFormular()),
  weg('merkmale/spannung/neu', (s) => s.spannungNeuFormular()),
  weg('merkmale/komponente/neu', (s) => s.listeKomponenteNeuFormular()),
  weg('einstellungen/verbrauch', (s) => s.seiteEinstellungenVerbrauch()),
];
