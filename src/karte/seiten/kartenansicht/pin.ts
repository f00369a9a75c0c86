import type { DivIcon } from 'leaflet';
import { absatz } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Leaflet } from './baustein.ts';

// The widget takes every string as HTML. Whatever it gets from here is an element.

/** A round badge, centred on its place. */
export function pin(L: Leaflet, klasse: string, text: string, groesse = 30): DivIcon {
  return pinVersetzt(L, klasse, text, groesse, 0, 0);
}

/** The badge stands so many pixels beside its place. */
export function pinVersetzt(
  L: Leaflet,
  klasse: string,
  text: string,
  groesse: number,
  dx: number,
  dy: number,
): DivIcon {
  const radius = groesse / 2;
  return L.divIcon({
    className: 'kv-marke',
    html: abzeichen(klasse, text),
    iconSize: [groesse, groesse],
    iconAnchor: [radius - dx, radius - dy],
    popupAnchor: [dx, dy - radius],
  });
}

export function abzeichen(klasse: string, text: string): HTMLElement {
  const laenge = `${text.length > 1 ? ' zwei' : ''}${text.length > 2 ? ' drei' : ''}`;
  return h('span', { class: `kv-pin ${klasse}${laenge}`, text });
}

export function popup(titel: string, zeilen: readonly (string | null | false)[]): HTMLElement {
  const absaetze = zeilen.map((text) => (text ? absatz(text) : null));
  return h('div', { class: 'kv-popup' }, h('strong', { text: titel }), absaetze);
}
