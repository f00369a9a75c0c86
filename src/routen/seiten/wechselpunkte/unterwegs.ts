/** The cockpit's line on the next waypoint of change. Every fix is handled from memory. */

import { frischePosition, frischerKurs } from '../../../kern/seiten/geraet/position.ts';
import { h, textSetzen } from '../../../kern/seiten/h.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import type { GueltigeRoute } from '../../regeln/ansicht.ts';
import * as Routen from '../../regeln/routen/index.ts';

/** How far a route is sailed. It outlives the builds of the cockpit. */
interface Fortschritt {
  readonly routeId: string;
  readonly punkte: readonly Routen.Routenpunkt[];
  readonly liste: readonly Routen.Wechselpunkt[];
  /** The place in the list of the last passed waypoint; nothing before the first position. */
  passiert: number | null;
  erreicht: { readonly punkt: Routen.Wechselpunkt; readonly zeitMs: number } | null;
}

const ERREICHT_ANZEIGE_MS = 120_000;

let fortschritt: Fortschritt | null = null;
let zeile: HTMLElement | null = null;

export function wechselpunktZeile(route: GueltigeRoute | null): HTMLElement | null {
  if (!route?.wechselpunkte?.moeglich) return null;
  fortschritt = weiterAuf(route, route.wechselpunkte.liste);
  zeile = h('p', { class: 'wechselpunkt-zeile', role: 'status', hidden: true });
  return zeile;
}

/** Goes on while the map stands in place of the cockpit, or a waypoint passed there would stay the next. */
export function wpZeichnen(): void {
  if (!zeile || !fortschritt) return;
  const position = frischePosition();
  zeile.hidden = !position;
  if (!position) return;
  const { liste, punkte } = fortschritt;
  const { breite, laenge } = position;
  const bisher = fortschritt.passiert ?? Routen.wpBeginn(liste, punkte, position);
  const { passiert, erreicht: punkt } = Routen.wpPassiert(liste, bisher, breite, laenge);
  fortschritt.passiert = passiert;
  if (punkt) fortschritt.erreicht = { punkt, zeitMs: jetztMs() };
  const { erreicht } = fortschritt;
  const eben =
    erreicht && jetztMs() - erreicht.zeitMs < ERREICHT_ANZEIGE_MS ? erreicht.punkt : null;
  const naechster = Routen.wpNaechster(liste, passiert, breite, laenge);
  const text =
    Routen.wpMeldung(naechster, frischerKurs().kurs, eben) ||
    'Alle Wechselpunkte der Route sind passiert.';
  if (zeile.textContent === text) return;
  const nah = !!(eben || naechster?.naehert);
  // Distance and course change with every fix. Only a waypoint that nears or is reached is read out.
  zeile.ariaLive = punkt || (nah && !zeile.classList.contains('nah')) ? 'polite' : 'off';
  zeile.classList.toggle('nah', nah);
  // What the helmsman acts on stands out of its sentence.
  const teile = text.split(/(Soll-Kurs \d+°)/);
  // Elements that came and went with each fix would cost the style of the whole page.
  if (zeile.childElementCount !== teile.length) {
    zeile.replaceChildren(...teile.map((_, i) => h(i % 2 ? 'b' : 'span')));
  }
  for (const [i, element] of [...zeile.children].entries()) textSetzen(element, teile[i] ?? '');
}

/** A new rule or hand point moves the places in the list, but not how far the boat has come. */
function weiterAuf(
  { id, punkte }: GueltigeRoute,
  liste: readonly Routen.Wechselpunkt[],
): Fortschritt {
  const bisher = fortschritt?.routeId === id ? fortschritt : null;
  const letzter = bisher?.liste[bisher.passiert ?? -1];
  const derselbe = liste.findIndex(
    (punkt) => punkt.index === letzter?.index && punkt.id === letzter.id,
  );
  const passiert =
    letzter && (derselbe >= 0 ? derselbe : Routen.wpStartIndex(liste, letzter.km ?? 0));
  return {
    routeId: id,
    punkte,
    liste,
    passiert: passiert ?? null,
    erreicht: bisher?.erreicht ?? null,
  };
}
