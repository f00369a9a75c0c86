/** The cockpit's line on the next waypoint of change. Every fix is handled from memory. */

import { frischePosition, frischerKurs } from '../../../kern/seiten/geraet/position.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import type { GueltigeRoute } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';
import type { Fahrtlage } from '../../regeln/unterwegs/stelle.ts';

const ERREICHT_ANZEIGE_MS = 120_000;

interface Fortschritt {
  readonly routeId: string;
  readonly stand: Routen.Wegstand | null;
  readonly erreichtMs: number;
}

/** How far a route is sailed. It outlives the builds of the cockpit. */
let fortschritt: Fortschritt = { routeId: '', stand: null, erreichtMs: 0 };

/** `stelle` tells where on the route a position lies. The line is drawn with each fix. */
export function wechselpunktZeile(
  { id: routeId, wechselpunkte }: GueltigeRoute,
  stelle: (position: Routen.Position) => Fahrtlage | null,
): { zeile: HTMLElement; wpZeichnen: () => void } | null {
  if (!wechselpunkte?.moeglich) return null;
  const { liste } = wechselpunkte;
  const zeile = h('p', { class: 'wechselpunkt-zeile', role: 'status', hidden: true });
  if (fortschritt.routeId !== routeId) {
    fortschritt = { routeId, stand: null, erreichtMs: 0 };
  }

  function wpZeichnen(): void {
    const position = frischePosition();
    const hier = position && stelle(position);
    zeile.hidden = !hier;
    if (!hier) return;
    const stand = Routen.wpWeiter(liste, fortschritt.stand, hier, position);
    const neuErreicht = stand.erreicht !== (fortschritt.stand?.erreicht ?? null);
    const erreichtMs = neuErreicht ? jetztMs() : fortschritt.erreichtMs;
    fortschritt = { routeId, stand, erreichtMs };
    const eben = jetztMs() - erreichtMs < ERREICHT_ANZEIGE_MS ? stand.erreicht : null;
    const naechster = Routen.wpNaechster(liste, stand.passiert, position.breite, position.laenge);
    const text =
      Routen.wpMeldung(naechster, frischerKurs().kurs, eben) ||
      'Alle Wechselpunkte der Route sind passiert.';
    if (zeile.textContent === text) return;
    const nah = !!(eben || naechster?.naehert);
    // Distance and course change with every fix. Only a waypoint that nears or is reached is read out.
    zeile.ariaLive = neuErreicht || (nah && !zeile.classList.contains('nah')) ? 'polite' : 'off';
    zeile.classList.toggle('nah', nah);
    beschriften(text);
  }

  function beschriften(text: string): void {
    // What the helmsman acts on stands out of its sentence.
    const teile = text.split(/(Soll-Kurs \d+°)/);
    // Elements that came and went with each fix would cost the style of the whole page.
    if (zeile.childElementCount !== teile.length) {
      zeile.replaceChildren(...teile.map((_, i) => h(i % 2 ? 'b' : 'span')));
    }
    for (const [i, element] of [...zeile.children].entries()) textSetzen(element, teile[i] ?? '');
  }

  return { zeile, wpZeichnen };
}
