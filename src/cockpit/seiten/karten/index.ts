import type { Bedienung } from '../bedienung.ts';
import type { Cockpitdaten } from '../laden.ts';
import { motorstoppKarten } from './motorstopp.ts';
import { ortKarte } from './ort.ts';

/** The cards between the header and the pages, the most pressing first. */
export function kartenBauen(c: Cockpitdaten, b: Bedienung): (HTMLElement | null)[] {
  return [
    // TODO(seemannschaft): the cards of running manoeuvres, then on the water the tacking card (fragekarte)

    // TODO(notfall): the card of a running person-over-board case
    ...motorstoppKarten(c, b),
    ortKarte(c, b),
  ];
}
