import type * as L from 'leaflet';
import type { Suchbereich } from '../../../cockpit/regeln/seemann/index.ts';
import { warnzeile } from '../../../kern/seiten/bloecke.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Position } from '../../../routen/regeln/routen/punkt.ts';
import type { Kachelvorrat } from '../../daten/ersatzkachel.ts';
import { WEGFARBE } from '../../regeln/aussehen.ts';
import { QUELLE } from '../../regeln/karte/index.ts';
import { alsPaar, type Paar } from '../../regeln/kartendaten.ts';
import { karteAnlegen, karteEntfernen, type Leaflet, leaflet } from './baustein.ts';
import { kachelSchicht } from './kachelschicht.ts';
import { pin } from './pin.ts';

export interface MobKartenoptionen {
  readonly ablage: Kachelvorrat;
  /** The user has put the person where he sees it. The pin stays there until this is stored. */
  readonly beiGezogen?: (position: Position) => Promise<unknown>;
}

export interface MobZeichnung {
  /** Where the button was pressed, and where the person is believed to be. */
  readonly anfang: Position;
  readonly person: Position;
  readonly gesichtet: boolean;
  readonly boot: Position | null;
  readonly weg: readonly Wegpunkt[];
  readonly bereich: Suchbereich;
  readonly offen: boolean;
}

export interface MobKarte {
  readonly element: HTMLElement;
  /** Once, when the element can be seen. */
  start(): void;
  zeichnen(neu?: MobZeichnung): void;
  /** Follows boat and person again. */
  nah(): void;
  /** Shows all of the search area. */
  alles(): void;
  zerstoeren(): void;
}

type Wegpunkt = readonly [breite: number, laenge: number, ...mehr: readonly number[]];

const FEHLT = 'Die Karte konnte nicht geladen werden. Entfernung und Kurs oben gelten trotzdem.';
const BEREICHSFARBE = '#c62828';
const BEREICH = { color: BEREICHSFARBE, weight: 2, fillOpacity: 0.18, interactive: false };
const MITTELEUROPA: Paar = [50, 10];
/** A search may last for hours. Only the last piece of the way is drawn anew with every second. */
const STUECK = 600;

/** The map of the search for a person over board. Where it fails, the search goes on without it. */
export function mobKarte(opt: MobKartenoptionen): MobKarte {
  if (!leaflet) return ohneKarte();
  const L = leaflet;
  const element = h('div', {
    class: 'kv-karte',
    role: 'application',
    'aria-label': 'Karte Person über Bord',
  });
  let blatt: Suchblatt | null = null;
  let letzte: MobZeichnung | null = null;
  const versuchen = (schritt: () => void) => {
    try {
      schritt();
    } catch (fehler) {
      reportError(fehler);
      blatt?.zerstoeren();
      blatt = null;
      element.replaceChildren(warnzeile('gefahr', FEHLT));
    }
  };
  return {
    element,
    start: () =>
      versuchen(() => {
        blatt = new Suchblatt(L, element, opt);
      }),
    zeichnen: (neu) => {
      letzte = neu ?? letzte;
      versuchen(() => letzte && blatt?.zeichnen(letzte));
    },
    nah: () => versuchen(() => blatt?.nah()),
    alles: () => versuchen(() => blatt?.alles()),
    zerstoeren: () => {
      blatt?.zerstoeren();
      blatt = null;
    },
  };
}

function ohneKarte(): MobKarte {
  const nichts = () => {};
  const element = warnzeile('gefahr', FEHLT);
  return {
    element,
    start: nichts,
    zeichnen: nichts,
    nah: nichts,
    alles: nichts,
    zerstoeren: nichts,
  };
}

/** All that is drawn is made once and then only moved: this happens with every second and every fix. */
class Suchblatt {
  private readonly karte: L.Map;
  private readonly faecher: L.Polygon;
  private readonly mitte: L.Polyline;
  private readonly kreis: L.Circle;
  private readonly beschriftung: L.Tooltip;
  private readonly wegstueck: () => L.Polyline;
  private readonly anfang: L.Marker;
  private readonly person: L.Marker;
  private readonly boot: L.Marker;
  private readonly beobachter = new ResizeObserver(() => this.groesse());
  private weg: L.Polyline[] = [];
  private gezeichneterWeg: readonly Wegpunkt[] | null = null;
  private letzte: MobZeichnung | null = null;
  private folgen = true;
  private zieht = false;
  /** What the view was last fitted to. */
  private ausschnitt = '';

  constructor(L: Leaflet, flaeche: HTMLElement, { ablage, beiGezogen }: MobKartenoptionen) {
    const marke = (klasse: string, text: string, groesse: number, mehr: L.MarkerOptions) =>
      L.marker(MITTELEUROPA, {
        icon: pin(L, klasse, text, groesse),
        interactive: false,
        keyboard: false,
        ...mehr,
      });
    this.karte = karteAnlegen(L, flaeche).setView(MITTELEUROPA, 5);
    kachelSchicht(L, ablage, { lokal: 0, netz: 0, fehlt: 0 }).addTo(this.karte);
    L.control.scale({ imperial: false, maxWidth: 140, position: 'topright' }).addTo(this.karte);
    this.faecher = L.polygon([], BEREICH);
    this.mitte = L.polyline([], { ...BEREICH, dashArray: '8 6' });
    this.kreis = L.circle(MITTELEUROPA, { ...BEREICH, radius: 1 });
    this.beschriftung = L.tooltip({ permanent: true, direction: 'bottom', offset: [0, 20] })
      .setLatLng(MITTELEUROPA)
      .setContent(h('span', { text: 'geschätzt' }));
    this.wegstueck = () =>
      L.polyline([], { color: WEGFARBE, weight: 4, interactive: false }).addTo(this.karte);
    this.anfang = marke('kv-vorbei', '1', 26, { title: 'Ursprüngliche Stelle' });
    this.person = marke('kv-warnung', 'P', 32, {
      title: 'Person',
      zIndexOffset: 500,
      interactive: true,
    });
    this.boot = marke('kv-position', '', 22, { title: 'Boot', zIndexOffset: 1000 });
    let zuege = 0;
    this.person.on('dragstart', () => {
      zuege++;
      this.zieht = true;
    });
    this.person.on('dragend', async () => {
      const dieser = zuege;
      const { lat: breite, lng: laenge } = this.person.getLatLng();
      await beiGezogen?.({ breite, laenge });
      // Already taken again: a redraw would pull the pin from the finger, and it would be dropped there.
      if (dieser !== zuege) return;
      this.zieht = false;
      if (this.letzte) this.zeichnen(this.letzte);
    });
    const losgeloest = () => {
      this.folgen = false;
    };
    this.karte.on('dragstart', losgeloest).on('keydown', ({ originalEvent }) => {
      if (originalEvent.key.startsWith('Arrow')) losgeloest();
    });
    this.beobachter.observe(flaeche);
  }

  zeichnen(neu: MobZeichnung): void {
    this.letzte = neu;
    if (this.zieht) return;
    const { anfang, person, gesichtet, boot, offen } = neu;
    this.bereichZeichnen(neu);
    this.wegZeichnen(neu.weg);
    this.setzen(this.anfang, gesichtet ? anfang : null);
    this.setzen(this.person, person);
    this.setzen(this.boot, boot);
    const ziehbar = offen && gesichtet;
    if (ziehbar !== this.person.dragging?.enabled()) {
      if (ziehbar) this.person.dragging?.enable();
      else this.person.dragging?.disable();
    }
    if (this.folgen) this.einpassen([person, ...(boot ? [boot] : [])]);
  }

  nah(): void {
    this.folgen = true;
    this.ausschnitt = '';
    if (this.letzte) this.zeichnen(this.letzte);
  }

  alles(): void {
    if (!this.letzte) return;
    this.folgen = false;
    const { bereich } = this.letzte;
    const grenzen = bereich.art === 'kreis' ? this.kreis.getBounds() : this.faecher.getBounds();
    this.karte.fitBounds(grenzen, { padding: [24, 24], maxZoom: QUELLE.maxZoom });
  }

  zerstoeren(): void {
    // A place that is still being stored would be drawn on a map that is gone.
    this.letzte = null;
    this.beobachter.disconnect();
    karteEntfernen(this.karte);
  }

  private bereichZeichnen({ bereich, person }: MobZeichnung): void {
    const faecher = bereich.art === 'faecher';
    if (faecher) {
      const [links, mitte, rechts] = [bereich.links, bereich.mitte, bereich.rechts].map(alsPaar);
      const ecken = [alsPaar(person), links, mitte, rechts] as Paar[];
      this.faecher.setLatLngs(ecken);
      this.mitte.setLatLngs([alsPaar(person), alsPaar(bereich.mitte)]);
    } else {
      this.kreis.setLatLng(alsPaar(bereich.mittel)).setRadius(bereich.radius);
    }
    this.zeigen(this.faecher, faecher);
    this.zeigen(this.mitte, faecher);
    this.zeigen(this.kreis, !faecher);
    this.beschriftung.setLatLng(
      faecher ? this.faecher.getBounds().getCenter() : this.kreis.getLatLng(),
    );
    this.zeigen(this.beschriftung, true);
  }

  private wegZeichnen(weg: readonly Wegpunkt[]): void {
    if (weg !== this.gezeichneterWeg) {
      for (const stueck of this.weg) stueck.remove();
      this.weg = [];
    }
    this.gezeichneterWeg = weg;
    for (let i = Math.max(0, this.weg.length - 1); i * STUECK < weg.length - 1; i++) {
      this.weg[i] ??= this.wegstueck();
      const punkte = weg.slice(i * STUECK, (i + 1) * STUECK + 1);
      this.weg[i]?.setLatLngs(punkte.map(([breite, laenge]): Paar => [breite, laenge]));
    }
  }

  /** To about 11 metres, so that the map does not jump with every second. */
  private einpassen(orte: readonly Position[]): void {
    const ausschnitt = orte
      .map(({ breite, laenge }) => `${breite.toFixed(4)},${laenge.toFixed(4)}`)
      .join(';');
    // A hidden map has no size to fit anything into.
    if (ausschnitt === this.ausschnitt || this.karte.getContainer().offsetHeight === 0) return;
    this.ausschnitt = ausschnitt;
    // A margin wider than a small map would leave both places outside it.
    const { x, y } = this.karte.getSize();
    const seitlich = Math.min(40, x / 4);
    this.karte.fitBounds(orte.map(alsPaar), {
      paddingTopLeft: [seitlich, Math.min(40, y / 4)],
      // Below the person there is a label.
      paddingBottomRight: [seitlich, Math.min(64, y / 3)],
      maxZoom: QUELLE.maxZoom,
      animate: false,
    });
  }

  private groesse(): void {
    if (this.karte.getContainer().offsetHeight === 0) return;
    this.karte.invalidateSize();
    this.ausschnitt = '';
    if (this.folgen && this.letzte) this.zeichnen(this.letzte);
  }

  private setzen(marke: L.Marker, ort: Position | null): void {
    if (ort) marke.setLatLng(alsPaar(ort));
    this.zeigen(marke, ort !== null);
  }

  private zeigen(schicht: L.Layer, an: boolean): void {
    if (an === this.karte.hasLayer(schicht)) return;
    if (an) schicht.addTo(this.karte);
    else schicht.remove();
  }
}
