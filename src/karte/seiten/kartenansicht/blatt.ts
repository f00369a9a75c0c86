/*
 * Draws the shared state on a Leaflet map: tiles, route, way, badges and the own position. The
 * constructor builds the layers, chooses the first section and draws everything once; after that
 * the owner calls the narrowest redraw that fits the change. A zoom renews the weather points and
 * a change of size corrects the section without the owner's help. The sheet reads whether to
 * follow from the state but never writes it; it reports through `losgeloest`, and the owner
 * switches following off.
 */
import type * as L from 'leaflet';
import type { Position } from '../../../routen/regeln/routen/punkt.ts';
import { ROUTENFARBE, WEGFARBE } from '../../regeln/aussehen.ts';
import { wegStuecke } from '../../regeln/karte/index.ts';
import { alsPaar, type Paar } from '../../regeln/kartendaten.ts';
import { karteAnlegen, karteEntfernen, type Leaflet } from './baustein.ts';
import { kachelSchicht } from './kachelschicht.ts';
import { ereignismarken, planmarken, wettermarken } from './marken.ts';
import { Markenschicht } from './markenschicht.ts';
import { pin } from './pin.ts';
import type { Zustand } from './zustand.ts';

export interface Blattereignisse {
  readonly kachelnGeaendert: () => void;
  /** The user has chosen another section than the one around the position. */
  readonly losgeloest: () => void;
}

const NAHER_ZOOM = 13;
const MITTELEUROPA: Paar = [50, 10];
/**
 * Exclusive limit in metres: an accuracy of 499 gets a circle, one of 500 only the marker.
 */
const MAX_KREIS_M = 500;

/**
 * The widget of one view and all that is drawn on it. What changes under way (position, way,
 * weather points) is renewed by itself, so that a popup that somebody is reading stays open.
 */
export class Kartenblatt {
  private readonly z: Zustand;
  private readonly ereignisse: Blattereignisse;
  private readonly karte: L.Map;
  private readonly route: L.Polyline;
  private readonly weg: L.Polyline;
  private readonly marken: Markenschicht;
  private readonly wetter: Markenschicht;
  private readonly seezeichen: L.GridLayer;
  private readonly ich: L.Marker;
  private readonly kreis: L.Circle;
  private readonly beobachter = new ResizeObserver(() => this.groesse());
  /**
   * JSON of the weather badges last drawn, compared in `wetterZeichnen`.
   */
  private gezeichnetesWetter = '';
  private popupOffen = false;

  constructor(L: Leaflet, flaeche: HTMLElement, z: Zustand, ereignisse: Blattereignisse) {
    const { ablage, positionTitel = 'Du bist hier', startZoom = NAHER_ZOOM } = z.opt;
    // Reads `this.karte` when it is called, so the map has to be made before the first line is.
    const linie = (color: string, weight: number, opacity: number) =>
      L.polyline([], { color, weight, opacity, interactive: false }).addTo(this.karte);
    this.z = z;
    this.ereignisse = ereignisse;
    this.karte = karteAnlegen(L, flaeche);
    kachelSchicht(L, ablage, z.zaehler, ereignisse.kachelnGeaendert).addTo(this.karte);
    // Built but not added here; `seezeichenZeigen` puts it on the map or takes it off. It gets no
    // callback, because sea marks are not counted.
    this.seezeichen = kachelSchicht(L, ablage, z.zaehler, null, true);
    this.route = linie(ROUTENFARBE, 5, 0.75);
    this.weg = linie(WEGFARBE, 4, 0.95);
    this.marken = new Markenschicht(L, this.karte);
    this.wetter = new Markenschicht(L, this.karte);
    const kreisstil = { color: ROUTENFARBE, weight: 1, fillOpacity: 0.1, interactive: false };
    // The circle and the marker need some place to be created with. Neither is on the map until
    // `positionZeichnen` has moved it to a real position.
    this.kreis = L.circle(MITTELEUROPA, { ...kreisstil, radius: 1 });
    this.ich = L.marker(MITTELEUROPA, {
      icon: pin(L, 'kv-position', '', 22),
      title: positionTitel,
      zIndexOffset: 1000,
      keyboard: false,
      interactive: false,
    });

    // The section must be set before `zeichnen`, which turns places into screen points, and
    // Leaflet cannot do that without a centre and a zoom. For a past activity the current position
    // does not decide the section.
    if (z.position && !z.opt.vergangen) this.karte.setView(alsPaar(z.position), startZoom);
    else this.alles();
    this.zeichnen();
    this.karte.on('dragstart', ereignisse.losgeloest).on('zoomend', () => this.wetterZeichnen());
    // The arrow keys pan the map as a drag does, but Leaflet fires no `dragstart` for them.
    this.karte.on('keydown', ({ originalEvent }) => {
      if (originalEvent.key.startsWith('Arrow')) ereignisse.losgeloest();
    });
    this.karte.on('popupopen popupclose', ({ type }) => {
      this.popupOffen = type === 'popupopen';
    });
    this.beobachter.observe(flaeche);
  }

  zeichnen(): void {
    this.seezeichenZeigen();
    this.route.setLatLngs(this.z.kd.route?.punkte.map(alsPaar) ?? []);
    this.wegZeichnen();
    this.marken.setzen([...planmarken(this.z), ...ereignismarken(this.z)]);
    this.wetterZeichnen();
    this.positionZeichnen();
  }

  /**
   * A piece with a single point gives no line and is dropped: pieces of 3, 1 and 2 points leave
   * two lines.
   */
  wegZeichnen(): void {
    this.weg.setLatLngs(wegStuecke(this.z.kd.weg).filter((stueck) => stueck.length > 1));
  }

  /** Which are passed depends on the position, which make room on the zoom; most often nothing changes. */
  wetterZeichnen(): void {
    // Container pixels change with every pan, but the distances between them only with the zoom.
    // That is why `zoomend` renews the badges and a pan does not.
    const aufDemSchirm = (ort: Position) => this.karte.latLngToContainerPoint(alsPaar(ort));
    const marken = wettermarken(this.z, aufDemSchirm);
    const abbild = JSON.stringify(marken);
    // Setting the badges anew would close an open popup, so it happens only when their content
    // differs from what is drawn.
    if (abbild !== this.gezeichnetesWetter) this.wetter.setzen(marken);
    this.gezeichnetesWetter = abbild;
  }

  private seezeichenZeigen(): void {
    const { kd, wahl } = this.z;
    this.zeigen(this.seezeichen, kd.aktivitaet.welt === 'wasser' && Boolean(wahl.seezeichen));
  }

  /** Without a fix the last known place stays marked. */
  bewegen(): void {
    const { position, folgen } = this.z;
    if (!position) return;
    this.positionZeichnen();
    this.wetterZeichnen();
    // Following would push a popup over the edge; it waits for as long as the position is in sight.
    const wartet = this.popupOffen && this.karte.getBounds().contains(alsPaar(position));
    // With a popup open and the position still in sight, the map stays put. Once the position
    // leaves the section, following goes on in spite of the popup.
    if (folgen && !wartet) this.karte.panTo(alsPaar(position), { animate: true });
  }

  zurPosition(): void {
    // Zooms in to at least 13 but never out: from 9 it goes to 13, from 15 it stays at 15.
    const zoom = Math.max(this.karte.getZoom(), NAHER_ZOOM);
    if (this.z.position) this.karte.setView(alsPaar(this.z.position), zoom);
  }

  /** Takes in the events that are switched off too. */
  alles(): void {
    const { kd, position, opt } = this.z;
    // A position that is absent or does not count becomes an empty list, which `flat` removes
    // below.
    const hier = (!opt.vergangen && position) || [];
    const orte = [kd.route?.punkte ?? [], kd.planOrte, kd.ereignisse, hier].flat();
    const punkte = [...orte.map(alsPaar), ...wegStuecke(kd.weg).flat()];
    // With nothing to show, the map takes a wide default section and following stays as it was.
    if (punkte.length === 0) return void this.karte.setView(MITTELEUROPA, 5);
    // Following goes off before the section is set, or the next fix would pull the map back to the
    // position.
    this.ereignisse.losgeloest();
    this.karte.fitBounds(punkte, { padding: [36, 36], maxZoom: 15 });
  }

  groesse(): void {
    const { position, folgen } = this.z;
    // A hidden map has no size, and would lose its section by reading it.
    if (this.karte.getContainer().offsetHeight === 0) return;
    // Leaflet remembers the size of its container and has to be told to measure again. The
    // position is then centred without animation, since the resize has already moved the picture.
    this.karte.invalidateSize();
    if (folgen && position) this.karte.panTo(alsPaar(position), { animate: false });
  }

  zerstoeren(): void {
    // The observer stops first, or a change of size could still call `groesse` on a removed map.
    this.beobachter.disconnect();
    karteEntfernen(this.karte);
  }

  private positionZeichnen(): void {
    const { position } = this.z;
    // An unknown accuracy counts as 0 and hides the circle, as does a null position. A null
    // position also takes off the marker; `bewegen` returns before it gets that far.
    const radius = position?.genauigkeit ?? 0;
    const genau = radius > 0 && radius < MAX_KREIS_M;
    if (position) this.ich.setLatLng(alsPaar(position));
    if (position && genau) this.kreis.setLatLng(alsPaar(position)).setRadius(radius);
    this.zeigen(this.kreis, genau);
    this.zeigen(this.ich, position !== null);
  }

  /**
   * May be called again with the same answer: Leaflet ignores adding a layer that is already there
   * and removing one that is not.
   */
  private zeigen(schicht: L.Layer, an: boolean): void {
    if (an) schicht.addTo(this.karte);
    else schicht.remove();
  }
}
