/*
 * Lists the user's own versions that lost against the service and lets each be put back or thrown
 * away. The list is read after the place for it is already on the page, and it can be drawn again
 * into that same place. Each entry gets the drawing function, so discarding one refreshes the list
 * alone, while putting one back ends with a message and a move to the current address.
 */
import { rcZeit } from '../../../checks/seiten/rcZeit.ts';
import { aktionsknopf } from '../../../kern/seiten/aktionsknopf.ts';
import {
  absatz,
  block,
  eintraege,
  fehlerzeile,
  hilfe,
  knopfreihe,
} from '../../../kern/seiten/bloecke.ts';
import { meldenUndGehen } from '../../../kern/seiten/formular/index.ts';
import { h } from '../../../kern/seiten/h.ts';
import { daten } from '../../../kern/seiten/zustand.ts';
import type { Konfliktzeile } from '../../daten/abgleich.ts';

import { grund } from './bausteine.ts';

/** Own versions that gave way to the one of the service. Without any, nothing is shown. */
export function konfliktBlock(): HTMLElement {
  const platz = h('div', { class: 'nachgereicht' });
  const zeichnen = async () => {
    // A failed read counts as an empty list, so the page simply shows no conflicts.
    const liste = await daten()
      .abgleichKonflikte()
      .catch(() => []);
    // Emptied before the check for an empty list; the other way round, the last entry would stay
    // visible after being discarded.
    platz.replaceChildren();
    if (liste.length === 0) return;
    platz.append(
      block(
        'Konflikte',
        hilfe(
          'Diese Daten wurden auf zwei Geräten geändert. Es gilt der Stand des Dienstes. Deine Fassung liegt hier, du kannst sie wieder einsetzen.',
        ),
        eintraege(liste.map((konflikt) => eintrag(konflikt, zeichnen))),
      ),
    );
  };
  // Not awaited: the caller gets the empty place at once.
  void zeichnen();
  return platz;
}

function eintrag(konflikt: Konfliktzeile, neuZeichnen: () => Promise<void>): HTMLElement {
  const { nr, art, text, am } = konflikt;
  const fehler = fehlerzeile();
  const einsetzen = async () => {
    // The second argument separates the two uses of this call: false puts the own version back,
    // true discards it.
    const antwort = await daten().abgleichKonfliktEinsetzen(nr, false, konflikt);
    if (!antwort.ok) {
      fehler.textContent = grund(antwort);
      return;
    }
    const meldung =
      'Deine Fassung ist wieder eingesetzt. Beim nächsten Abgleich geht sie zum Dienst.';
    await meldenUndGehen(fehler, meldung, location.hash);
  };
  const verwerfen = async () => {
    await daten().abgleichKonfliktEinsetzen(nr, true, konflikt);
    // Reads the list anew instead of removing this one element, so the heading and explanation go
    // with the last entry.
    await neuZeichnen();
  };
  return h(
    'div',
    null,
    absatz(h('strong', { text: text || art }), ` (${rcZeit(am)})`),
    knopfreihe(
      aktionsknopf('Meine Fassung wieder einsetzen', 'knopf leise', einsetzen),
      aktionsknopf('Verwerfen', 'knopf leise', verwerfen),
    ),
    fehler,
  );
}
