import { weg } from '../kern/seiten/wegweiser.ts';
import { seiteEinstellungenVerbrauch } from './seiten/verbrauch.ts';
import { seiteKomponentenVerschieben } from './seiten/verschieben.ts';

export const komponentenWege = [
  weg('komponente/:id/verschieben', ({ id }) => seiteKomponentenVerschieben(id)),
  weg('einstellungen/verbrauch', seiteEinstellungenVerbrauch),
];
