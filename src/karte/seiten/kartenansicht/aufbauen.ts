/*
 * Puts the parts of a map view together and passes fixes, new data and button taps on to them. One
 * state object is shared by the strip, the event panel, the delay watch and, after `start`, the
 * sheet that draws. Changes are written into that state first and drawn second, so whatever
 * arrives before `start` is kept and appears as soon as the sheet is built. Following has a single
 * switch, `folgen`, which the button, the sheet and the constructor all use, so the label and the
 * state stay in step.
 */
import type { FrischePosition } from '../../../kern/seiten/geraet/position.ts';
import { h } from '../../../kern/seiten/h.ts';
import type { Weg } from '../../regeln/karte/index.ts';
import type { Karteninhalt } from '../../regeln/kartendaten.ts';
import { type Leaflet, leaflet } from './baustein.ts';
import { Kartenblatt } from './blatt.ts';
import { infoleiste } from './info.ts';
import type { Kachelzaehler } from './kachelschicht.ts';
import { kartenknopf, kartenleiste } from './leiste.ts';
import { ereignispanel } from './panel.ts';
import { verspaetungswache } from './verspaetung.ts';
import { anfangszustand, type Kartenoptionen, type Zustand } from './zustand.ts';

/** Needs `bausteinLaden` before. The page inserts `element`, gives the position and calls `start`. */
export function aufbauen(opt: Kartenoptionen): Kartenansicht | { fehler: string } {
  if (leaflet) return new Kartenansicht(leaflet, opt);
  return { fehler: 'Die Karte konnte nicht geladen werden (der Kartenbaustein Leaflet fehlt).' };
}

/** A map with its bar, its panel and its strip. Before `start` and after `zerstoeren` it draws nothing. */
export class Kartenansicht {
  readonly element: HTMLElement;
  readonly zaehler: Kachelzaehler;

  private readonly L: Leaflet;
  private readonly z: Zustand;
  private readonly infoZeichnen: () => void;
  private readonly verspaetungPruefen: () => Promise<void>;
  private readonly flaeche = h('div', {
    class: 'kv-karte',
    role: 'application',
    'aria-label': 'Karte',
  });
  private readonly meldezeile = h('p', {
    class: 'kv-meldung',
    role: 'status',
    hidden: true,
    // A weather report takes a good part of a phone's map.
    onclick: () => this.meldung(''),
  });
  private readonly folgenKnopf = kartenknopf('', () => this.folgen(!this.z.folgen));
  private blatt: Kartenblatt | null = null;
  private gestartet = false;

  constructor(L: Leaflet, opt: Kartenoptionen) {
    this.L = L;
    // The strip, the panel, the watch and the sheet all get this same object. Replace its fields,
    // never the object, or the parts would draw from different states.
    this.z = anfangszustand(opt);
    this.zaehler = this.z.zaehler;
    // The callback reads `this.element`, which is assigned further down. That works because it
    // runs on a tap and not while the strip is being built.
    const info = infoleiste(this.z, (an) => this.element.classList.toggle('kv-info-offen', an));
    const panel = opt.kd.nurRoute ? null : ereignispanel(this.z, () => this.zeichnen());
    this.infoZeichnen = info.infoZeichnen;
    this.verspaetungPruefen = verspaetungswache(this.z, () => this.blatt?.wetterZeichnen());
    // Only writes the label and the pressed state of the button: there is no sheet yet that could
    // move to the position.
    this.folgen(this.z.folgen);
    this.element = h(
      opt.eingebettet ? 'div' : 'main',
      { class: opt.eingebettet ? 'kv kv-eingebettet' : 'kv' },
      !opt.eingebettet && h('h1', { class: 'kv-titel', text: 'Karte' }),
      kartenleiste(opt, {
        folgen: this.folgenKnopf,
        ereignisse: panel?.knopf ?? null,
        alles: () => this.alles(),
        meldung: (text) => this.meldung(text),
        aktualisieren: () => this.aktualisieren(),
      }),
      this.meldezeile,
      // The panel comes first for the keyboard, which would otherwise pass every marker.
      h('div', { class: 'kv-rahmen' }, panel?.element, this.flaeche),
      info.element,
    );
  }

  /** Once, when the element can be seen: the widget needs its size. */
  start(): void {
    // `zerstoeren` sets the same flag, so a late `start` cannot build a sheet on a view that has
    // already been taken down.
    if (this.gestartet) return;
    this.gestartet = true;
    this.blatt = new Kartenblatt(this.L, this.flaeche, this.z, {
      kachelnGeaendert: this.infoZeichnen,
      // Can run while the constructor of the sheet is still at work, when it opens on the whole
      // section instead of the position. `this.blatt` is still null then, which `folgen` allows
      // for.
      losgeloest: () => this.folgen(false),
    });
    this.infoZeichnen();
  }

  position(fix: FrischePosition | null): void {
    this.z.position = fix;
    if (!this.blatt) return;
    // The sheet moves before the strip is written. A null fix still reaches the strip, which then
    // shows the search text, while `bewegen` leaves the drawing alone.
    this.blatt.bewegen();
    this.infoZeichnen();
    this.verspaetungPruefen();
  }

  neueDaten(kd: Karteninhalt): void {
    this.z.kd = kd;
    this.zeichnen();
  }

  wegNeu(weg: Weg | null | undefined): void {
    if (!weg) return;
    // A copy, so that the object the page handed in stays as it was. Only the line of the way is
    // redrawn here; the strip picks up the new distance when it is next drawn.
    this.z.kd = { ...this.z.kd, weg };
    this.blatt?.wegZeichnen();
  }

  /** When the data cannot be read, the map keeps what it has. */
  async aktualisieren(): Promise<void> {
    // Without `neuLaden` the result is undefined, after a failed read it is null; both leave the
    // map as it is.
    const kd = await this.z.opt.neuLaden?.().catch(() => null);
    if (kd) this.neueDaten(kd);
  }

  meldung(text: string): void {
    this.meldezeile.textContent = text;
    this.meldezeile.hidden = !text;
  }

  alles(): void {
    this.blatt?.alles();
  }

  groesse(): void {
    this.blatt?.groesse();
  }

  zerstoeren(): void {
    this.blatt?.zerstoeren();
    this.blatt = null;
    this.gestartet = true;
  }

  private folgen(an: boolean): void {
    this.z.folgen = an;
    this.folgenKnopf.textContent = `Folgen: ${an ? 'an' : 'aus'}`;
    this.folgenKnopf.ariaPressed = `${an}`;
    // Switching on jumps to the position at once instead of waiting for the next fix. Switching
    // off leaves the section where it is.
    if (an) this.blatt?.zurPosition();
  }

  private zeichnen(): void {
    if (!this.blatt) return;
    this.blatt.zeichnen();
    this.infoZeichnen();
  }
}
