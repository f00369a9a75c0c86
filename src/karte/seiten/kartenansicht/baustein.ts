import type * as L from 'leaflet';
import { spaeter } from '../../../kern/seiten/teile.ts';
import { QUELLE } from '../../regeln/karte/index.ts';

export type Leaflet = typeof L;

/** The map widget, once `bausteinLaden` has run. */
export let leaflet: Leaflet | null = null;

/** Tried only once: after a failure a second import would give the half that had been built. */
let geladen: Promise<Leaflet | null> | undefined;

/** It comes soon after the first page, so that the search for a person over board waits for none of it. */
const bringen = spaeter(() => {
  geladen ??= import('leaflet').then(
    (modul) => modul.default,
    () => null,
  );
  return geladen;
});

/** Every page with a map awaits this among its reads. Where it fails, the map says so. */
export async function bausteinLaden(): Promise<void> {
  leaflet = await bringen();
}

const WELT: L.LatLngBoundsLiteral = [
  [-85, -180],
  [85, 180],
];

/** An empty map of the one world, with its controls in German. */
export function karteAnlegen(L: Leaflet, flaeche: HTMLElement): L.Map {
  const karte = L.map(flaeche, {
    zoomControl: false,
    maxBounds: WELT,
    maxBoundsViscosity: 1,
    // Left to the layers, the range would shrink to that of the sea marks while the map is removed.
    minZoom: QUELLE.minZoom,
    maxZoom: QUELLE.maxZoom,
  });
  karte.attributionControl.setPrefix(false);
  L.control.zoom({ zoomInTitle: 'Vergrößern', zoomOutTitle: 'Verkleinern' }).addTo(karte);
  return karte.on('popupopen', ({ popup }) => {
    const knopf = popup.getElement()?.querySelector('.leaflet-popup-close-button');
    knopf?.setAttribute('aria-label', 'Schließen');
  });
}

export function karteEntfernen(karte: L.Map): void {
  try {
    // The widget ends a running zoom by a timer of its own, which would fail on a removed map.
    Object.assign(karte, { _animatingZoom: false }).remove();
  } catch {
    // The page goes all the same.
  }
}
