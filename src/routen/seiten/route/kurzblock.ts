/*
 * Sums up the route of an activity in a short block that links to the route page. Without a route
 * it explains what reading a file brings; with one it gives the name, length and travel time.
 */
import { aktivitaetAdresse } from '../../../aktivitaeten/seiten/krumen.ts';
import { absatz, block, hilfe, knopfreihe } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import { verweis } from '../../../kern/seiten/verweis.ts';
import type { Routenansicht } from '../../regeln/ansicht.ts';
import { dauerText } from '../../regeln/routen/index.ts';
import { streckeText } from '../../regeln/texte.ts';

/** Leads from the page of an activity to its route. */
export function routeKurzBlock({
  aktivitaet: { id, welt, storniert },
  route,
}: Routenansicht): HTMLElement {
  // Every state leads to the same address and only the wording changes: a cancelled activity
  // without a route offers a look instead of an import.
  const hin = (text: string) => knopfreihe(verweis(text, aktivitaetAdresse(id, 'route')));
  if (!route) {
    return block(
      'Route und Wetter',
      hilfe(
        'Noch keine Route. Lies eine Routendatei ein (GPX, KML oder GeoJSON), dann rechnet die App Fahrzeit und Ankunftszeit und holt das Wetter.',
      ),
      hin(storniert ? 'Ansehen' : 'Route einlesen'),
    );
  }
  const { werte, laengeKm, fahrplan } = route;
  // A schedule that could not be worked out is shown as a missing speed, and its dauerMin is read
  // only when ok holds.
  const fahrzeit = fahrplan.ok
    ? `Fahrzeit ${dauerText(fahrplan.dauerMin)}`
    : 'noch keine Geschwindigkeit';
  return block(
    'Route und Wetter',
    absatz(
      h('strong', { text: werte.bezeichnung }),
      ` ${streckeText(laengeKm, welt)}, ${fahrzeit}`,
    ),
    hin('Route und Wetter öffnen'),
  );
}
