import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { block, eintraege, hilfe, knopfreihe, zeile } from '../../kern/seiten/bloecke.ts';
import { verweis } from '../../kern/seiten/verweis.ts';
import type { Zaehlereintrag } from '../regeln/zaehler.ts';
import { zaehlerAdresse } from './adressen.ts';

/** The counters on the page of a vehicle or a component, whose address is `neuHash`. */
export function zaehlerBereich(
  liste: readonly Zaehlereintrag[],
  neuHash: string,
  mitBesitzer = false,
): HTMLElement {
  const zeilen = liste.map(({ zaehler, bezeichnung, komponenteId, besitzer, stand, einheit }) =>
    zeile({
      href: zaehlerAdresse(zaehler.id),
      titel: bezeichnung,
      angaben: [mitBesitzer && komponenteId && `an: ${besitzer}`],
      rechts: stand ? Hilfen.zahlMit(stand.wert, einheit) : 'noch kein Stand',
    }),
  );
  return block(
    'Zähler',
    eintraege(zeilen) ??
      hilfe(
        'Noch kein Zähler. Ein Zähler zählt Strecke (km) oder Betriebsstunden (h), zum Beispiel pro Motor.',
      ),
    knopfreihe(verweis('Zähler hinzufügen', `${neuHash}/zaehler/neu`)),
  );
}
