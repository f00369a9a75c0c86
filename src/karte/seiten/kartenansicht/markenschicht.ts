import type * as L from 'leaflet';
import { alsPaar } from '../../regeln/kartendaten.ts';
import type { Leaflet } from './baustein.ts';
import type { Marke } from './marken.ts';
import { pin, pinVersetzt, popup } from './pin.ts';

/** The browser lays every badge out anew with each frame, and a long trip has over a thousand. */
const VIELE = 150;
/** The share of the section that is kept ready on each side of it. */
const VORRAT = 0.5;
/** Badges this near to each other lie more than half on top of each other. */
const RASTER_PX = 14;
const DANEBEN_PX = 24;
/** It keeps clear of the zoom buttons; the stylesheet makes it fit a small map. */
const POPUP: L.PopupOptions = { maxWidth: 420, autoPanPaddingTopLeft: [62, 8] };

/** Badges with their popups. Of very many, only those that can be seen stand on the map. */
export class Markenschicht {
  private readonly L: Leaflet;
  private readonly karte: L.Map;
  private readonly gesetzte = new Map<Marke, L.Marker>();
  private marken: readonly Marke[] = [];

  constructor(L: Leaflet, karte: L.Map) {
    this.L = L;
    this.karte = karte.on('moveend', () => this.abgleichen());
  }

  setzen(marken: readonly Marke[]): void {
    for (const marker of this.gesetzte.values()) marker.remove();
    this.gesetzte.clear();
    this.marken = marken;
    this.abgleichen();
  }

  private abgleichen(): void {
    const sichtbare = new Set(this.sichtbare());
    for (const [marke, marker] of this.gesetzte) {
      if (sichtbare.has(marke) || marker.isPopupOpen()) continue;
      marker.remove();
      this.gesetzte.delete(marke);
    }
    for (const marke of sichtbare) {
      if (!this.gesetzte.has(marke)) this.gesetzte.set(marke, this.marker(marke));
    }
  }

  /** In a crowd one badge stands for the like ones below it, until the user zooms in. */
  private sichtbare(): Iterable<Marke> {
    if (this.marken.length <= VIELE) return this.marken;
    const umgebung = this.karte.getBounds().pad(VORRAT);
    const nahe = this.marken.filter(({ ort }) => umgebung.contains(alsPaar(ort)));
    if (nahe.length <= VIELE) return nahe;
    const feld = ({ ort, klasse }: Marke) =>
      `${klasse} ${this.karte.project(alsPaar(ort)).divideBy(RASTER_PX).floor()}`;
    return new Map(nahe.map((marke) => [feld(marke), marke])).values();
  }

  private marker({ ort, klasse, symbol, groesse, hoehe = 0, titel, ...mehr }: Marke): L.Marker {
    const { L } = this;
    const icon = mehr.daneben
      ? pinVersetzt(L, klasse, symbol, groesse, DANEBEN_PX, -DANEBEN_PX)
      : pin(L, klasse, symbol, groesse);
    const marker = L.marker(alsPaar(ort), { icon, title: titel, zIndexOffset: hoehe })
      .bindPopup(() => popup(mehr.kopf, mehr.zeilen ?? []), POPUP)
      .addTo(this.karte);
    // Whoever speaks to the device says what stands on the badge.
    marker.getElement()?.setAttribute('aria-label', `${titel}, ${symbol}`);
    return marker;
  }
}
