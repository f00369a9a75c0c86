/** The cockpit's line on the next waypoint of change. Every fix is handled from memory. */

import type { AktivitaetGeladen } from '../../../aktivitaeten/regeln/geladen.ts';
import { h } from '../../../kern/seiten/h.ts';
import { frischePosition, frischerKurs } from '../../../kern/seiten/position.ts';
import { daten, jetztMs } from '../../../kern/seiten/zustand.ts';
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
/** The line, once its route has been read. */
let zeile: HTMLElement | null = null;

export function wechselpunktZeile(a: AktivitaetGeladen): HTMLElement | null {
  if (a.fahrzeug.welt !== 'wasser') return null;
  const element = h('p', { class: 'wechselpunkt-zeile', role: 'status', hidden: true });
  daten()
    .routeAnsicht(a)
    .then((ansicht) => {
      if (!ansicht.ok || !ansicht.route?.wechselpunkte?.moeglich) return;
      fortschritt = weiterAuf(ansicht.route, ansicht.route.wechselpunkte.liste);
      zeile = element;
      wpZeichnen();
    })
    // The cockpit works without the line.
    .catch(() => {});
  return element;
}

export function wpZeichnen(): void {
  if (!zeile?.isConnected || !fortschritt) return;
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
  // A screen reader would read the same sentence out with every fix.
  if (zeile.textContent !== text) zeile.textContent = text;
  zeile.classList.toggle('nah', !!(eben || naechster?.naehert));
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
