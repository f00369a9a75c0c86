import { bildBefehl, flaecheBefehl, linieBefehl, type Schrift, textBefehl } from './befehle.ts';
import type { JpegInfo } from './jpeg.ts';
import { rand, SEITENANFANG } from './masse.ts';
import type { Druckwert } from './text.ts';

export type Seite = { befehle: string[]; bilder: number[] };
export type Bild = JpegInfo & { bytes: Uint8Array };

/** The pages of one document and the height `y` on the last of them at which the next item begins. */
export class Seitenfluss {
  #seite: Seite = { befehle: [], bilder: [] };
  readonly seiten = [this.#seite];
  readonly bilder: Bild[] = [];
  #wartend: { hoehe: number; setzen: () => void } | null = null;
  y = SEITENANFANG;

  neueSeite(): void {
    this.#seite = { befehle: [], bilder: [] };
    this.seiten.push(this.#seite);
    this.y = SEITENANFANG;
  }

  /** Begins a new page when less than `hoehe` is left on this one. */
  platz(hoehe: number): void {
    if (!this.reicht(hoehe + (this.#wartend?.hoehe ?? 0))) this.neueSeite();
    this.kopfSetzen();
  }

  /** A heading waits for what comes below it, or it could stay behind alone at the foot of a page. */
  kopf(hoehe: number, setzen: () => void): void {
    this.#wartend = { hoehe, setzen };
  }

  kopfSetzen(): void {
    const wartend = this.#wartend;
    this.#wartend = null;
    wartend?.setzen();
  }

  reicht(hoehe: number): boolean {
    return this.y - hoehe >= rand.unten;
  }

  /** The height that is left on this page. */
  get frei(): number {
    return this.y - (this.#wartend?.hoehe ?? 0) - rand.unten;
  }

  text(x: number, y: number, text: Druckwert, schrift: Schrift): void {
    this.#seite.befehle.push(textBefehl(x, y, text, schrift));
  }

  linie(x1: number, y1: number, x2: number, y2: number, grau?: number): void {
    this.#seite.befehle.push(linieBefehl(x1, y1, x2, y2, grau));
  }

  flaeche(x: number, y: number, b: number, h: number, grau: number): void {
    this.#seite.befehle.push(flaecheBefehl(x, y, b, h, grau));
  }

  bild(bild: Bild, x: number, y: number, b: number, h: number): void {
    const nummer = this.bilder.push(bild);
    this.#seite.bilder.push(nummer);
    this.#seite.befehle.push(bildBefehl(nummer, x, y, b, h));
  }
}
