/*
 * Shows components as cards, both for the main components of a vehicle and for the parts below one
 * component. Both callers hand their list to `komponentenListeBlock`, along with a function that
 * tells how many parts a component has, because the number comes from a different place in each
 * case. The list is split into groups there, and each entry becomes a card that links to its
 * component.
 */
import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, eintraege, hilfe, klappe, knopfreihe, zeile } from '../../kern/seiten/bloecke.ts';
import { h, type Kind } from '../../kern/seiten/h.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import {
  istAusgebaut,
  type KomponenteGeladen,
  type Komponentenstand,
} from '../regeln/komponente.ts';
import * as Komponenten from '../regeln/komponenten/index.ts';
import { komponentenAdresse, neuAdresse } from './krumen.ts';

/** The third shell of the vehicle page. */
export function hauptkomponentenSchale(
  fahrzeugId: string,
  alle: readonly Komponentenstand[],
): HTMLElement {
  // Maps the id of a parent to its direct children; the key null holds the main components. The
  // same map later gives the number of parts, and a component that is missing from it has none.
  const kinder = Komponenten.kinderJeKomponente(alle);
  const haupt = Komponenten.sortiert(kinder.get(null) ?? []);
  return h(
    'section',
    { class: 'schale dritte', 'aria-label': 'Hauptkomponenten' },
    h(
      'div',
      null,
      h('p', { class: 'schale-titel', text: 'Dritte Schale' }),
      h('h2', { text: 'Hauptkomponenten' }),
    ),
    komponentenListeBlock(haupt, ({ komponente }) => kinder.get(komponente.id)?.length ?? 0),
    haupt.length === 0 &&
      hilfe(
        'Noch keine Hauptkomponente. Lege zum Beispiel Motor, Getriebe oder Heizung an. Darunter lässt sich beliebig tief aufschlüsseln.',
      ),
    knopfreihe(verweis('Hauptkomponente hinzufügen', neuAdresse(fahrzeugId))),
  );
}

/**
 * The loaded children already carry their number of parts, and they are shown in the order in
 * which they come.
 */
export function teileBlock({ komponente, kinder }: KomponenteGeladen): HTMLElement {
  return block(
    'Teile darunter',
    komponentenListeBlock(kinder, ({ anzahlKinder }) => anzahlKinder),
    kinder.length === 0 &&
      hilfe('Noch kein Teil darunter. Du kannst beliebig tief weiter aufschlüsseln.'),
    knopfreihe(verweis('Teil hinzufügen', `${komponentenAdresse(komponente.id)}/neu`)),
  );
}

/** The fitted components in sight; the removed and the hidden ones folded away. */
export function komponentenListeBlock<K extends Komponentenstand>(
  liste: readonly K[],
  anzahlVon: (stand: K) => number,
): Kind[] {
  const karten = (gruppe: readonly K[]) =>
    eintraege(gruppe.map((stand) => komponentenKarte(stand, anzahlVon(stand))));
  // An empty group gives false, so no fold with a zero appears.
  const gefaltet = (titel: string, gruppe: readonly K[]) =>
    gruppe.length > 0 && klappe(`${titel} (${gruppe.length})`, karten(gruppe));
  // Hidden outranks removed: a component that is both stands only under „Ausgeblendet“. Each
  // component therefore appears in exactly one group.
  const sichtbare = liste.filter(({ komponente }) => !komponente.ausgeblendet);
  const versteckte = liste.filter(({ komponente }) => komponente.ausgeblendet);
  return [
    karten(sichtbare.filter((stand) => !istAusgebaut(stand))),
    gefaltet('Ausgebaut', sichtbare.filter(istAusgebaut)),
    gefaltet('Ausgeblendet', versteckte),
  ];
}

export function komponentenKarte(stand: Komponentenstand, anzahlTeile: number): HTMLElement {
  const { id, parentId, art } = stand.komponente;
  const { hersteller, modell, anzahl } = stand.aktuell.werte;
  // Parts that do not apply become false or empty and are filtered out before joining. A main
  // component of the kind Motor with only a model gives „Motor, “ and the model. The quantity is
  // named from two upwards; a missing one becomes NaN, fails the comparison and is left out.
  const angaben = [
    !parentId && Komponenten.art(art)?.name,
    [hersteller, modell].filter(Boolean).join(' '),
    Number(anzahl) > 1 && `${anzahl} Stück`,
  ];
  return zeile({
    href: komponentenAdresse(id),
    titel: nameVon(stand),
    angaben: [angaben.filter(Boolean).join(', ')],
    rechts:
      anzahlTeile > 0 &&
      h('span', {
        class: 'hilfe',
        text: `${Hilfen.pluralisiert(anzahlTeile, 'Teil', 'Teile')} darunter`,
      }),
  });
}
