// The user's phone: the application on it, its clock with all that waits for a time, and its receiver.

// Before the pages, which look for a browser as soon as they are loaded.
import './papier.ts';

import { neueTuer, offenesFach } from '../../../src/anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../src/anwendung/beispiele/uhr.ts';
import { verdrahten } from '../../../src/anwendung/verdrahtung.ts';
import { cockpitArbeitet } from '../../../src/cockpit/seiten/bedienung.ts';
import type { Daten } from '../../../src/daten.ts';
import { alleRufen, haken } from '../../../src/kern/seiten/ablauf/haken.ts';
import { zeige } from '../../../src/kern/seiten/ablauf/zyklus.ts';
import { datenSetzen, wurzelSetzen } from '../../../src/kern/seiten/zustand.ts';
import { Blatt, zeilen } from './papier.ts';

/** Also the network of Node sets some, and expects of them what it knows from its own. */
class Wecker {
  ms: number;
  /** None rings once. */
  readonly takt: number;
  readonly klingeln: () => unknown;

  constructor(ms: number, takt: number, klingeln: () => unknown) {
    this.ms = ms;
    this.takt = takt;
    this.klingeln = klingeln;
  }

  unref(): this {
    return this;
  }

  refresh(): this {
    return this;
  }
}

/** Of the clock on the wall: a part of the program may still have to be loaded. */
const GEDULD_MS = 60_000;

type Ort = Partial<GeolocationCoordinates>;

const { setImmediate, setTimeout, setInterval, clearTimeout, clearInterval } = globalThis;
const ECHTE_ZEITGEBER = { setTimeout, setInterval, clearTimeout, clearInterval };

export class Telefon {
  tuer: Daten;
  readonly uhr: Uhr;
  private readonly wurzel = new Blatt('div');
  private readonly wecker = new Set<Wecker>();
  private readonly wachen = new Map<number, PositionCallback>();
  private ort: Ort = {};
  private nummer = 0;

  constructor(beginn: string) {
    this.uhr = new Uhr(beginn);
    this.tuer = neueTuer(undefined, {
      jetzt: this.uhr.jetzt,
      geheimfach: offenesFach(),
    });
    this.plattformErsetzen();
    const wurzel = this.wurzel as unknown as Element;
    document.body.replaceChildren(wurzel);
    wurzelSetzen(wurzel);
    verdrahten();
    this.zurHandNehmen(this.tuer);
  }

  /** From now on the application runs over this data door, as on another phone. */
  zurHandNehmen(tuer: Daten): void {
    this.tuer = tuer;
    datenSetzen(tuer);
    alleRufen(haken.beimStart);
  }

  get ms(): number {
    return Date.parse(this.uhr.jetzt());
  }

  /** Time passes with the page open, and what waits for a time happens at it, once for each wait. */
  async warten(ms: number): Promise<void> {
    const ziel = this.ms + ms;
    for (;;) {
      const [wecker] = [...this.wecker].sort((a, b) => a.ms - b.ms);
      if (!wecker || wecker.ms > ziel) break;
      this.stellen(Math.max(this.ms, wecker.ms));
      if (wecker.takt > 0) wecker.ms = ziel + wecker.takt;
      else this.wecker.delete(wecker);
      wecker.klingeln();
      await ruhe();
    }
    this.stellen(ziel);
  }

  /** In a pocket nothing happens: what has waited comes when the phone is taken out again. */
  async schlafen(ms: number): Promise<void> {
    this.stellen(this.ms + ms);
    await this.warten(0);
  }

  /** What goes over a network waits by the clock on the wall. */
  async imNetz<T>(tun: () => Promise<T>): Promise<T> {
    const { setTimeout, setInterval, clearTimeout, clearInterval } = globalThis;
    Object.assign(globalThis, ECHTE_ZEITGEBER);
    try {
      return await tun();
    } finally {
      Object.assign(globalThis, { setTimeout, setInterval, clearTimeout, clearInterval });
    }
  }

  /** The application hears of it only while one of its pages asks. */
  ortung(ort: Ort): void {
    this.ort = ort;
    for (const beiFix of this.wachen.values()) beiFix({ coords: ort } as GeolocationPosition);
  }

  async oeffnen(adresse: string): Promise<string> {
    location.hash = adresse;
    return this.neueSeite();
  }

  /** Taps what bears this text, and waits for all that follows. */
  async tippen(text: string): Promise<string> {
    const ziel = this.finden(text);
    if (!ziel) throw new Error(`„${text}“ is not on the page: ${this.lesen()}`);
    const vorher = location.hash;
    const arbeitet = () =>
      cockpitArbeitet() ||
      (location.hash === vorher && Boolean(this.wurzel.querySelector('[aria-busy]')));
    const beginn = performance.now();
    ziel.click();
    do {
      await ruhe();
      if (performance.now() - beginn > GEDULD_MS)
        throw new Error(`„${text}“ hangs: ${this.lesen()}`);
    } while (arbeitet());
    return location.hash === vorher ? this.lesen() : this.neueSeite();
  }

  async tippenWennDa(text: string): Promise<void> {
    if (this.zeigt(text)) await this.tippen(text);
  }

  /** Fills in a form by its labels: a text is typed or chosen from a list, `true` ticks. */
  fuellen(eingaben: Readonly<Record<string, string | true>>): void {
    for (const [text, wert] of Object.entries(eingaben)) {
      const labels = this.wurzel
        .querySelectorAll('label')
        .filter(({ textContent }) => textContent.startsWith(text));
      const zu = labels.find((label) => label.hasAttribute('for'))?.getAttribute('for');
      const feld =
        wert === true
          ? labels.flatMap((label) => label.querySelector('input') ?? [])[0]
          : this.wurzel.querySelector(zu ? `#${zu}` : `[aria-label="${text}"]`);
      if (!feld) throw new Error(`no field „${text}“: ${this.lesen()}`);
      if (wert === true) feld.click();
      else eintragen(feld, wert);
    }
  }

  zeigt(text: string): boolean {
    return Boolean(this.finden(text));
  }

  lesen(): string {
    return zeilen(this.wurzel).replace(/\n\s*/g, '\n');
  }

  /** What bears just this text; else what begins with it, as a line of a list does. */
  private finden(text: string): Blatt | undefined {
    const tasten = this.wurzel.querySelectorAll('button, a');
    return (
      tasten.find((eine) => [eine, eine.firstChild].some((teil) => teil?.textContent === text)) ??
      tasten.find((eine) => eine.textContent.startsWith(text))
    );
  }

  private async neueSeite(): Promise<string> {
    history.replaceState(null, '');
    await zeige();
    await ruhe();
    return this.lesen();
  }

  private stellen(ms: number): void {
    this.uhr.stellen(new Date(ms).toISOString());
  }

  private plattformErsetzen(): void {
    const stellen = (
      aufgabe: (...a: unknown[]) => unknown,
      ms = 0,
      takt = 0,
      a: unknown[] = [],
    ) => {
      const wecker = new Wecker(this.ms + ms, takt, () => aufgabe(...a));
      this.wecker.add(wecker);
      return wecker;
    };
    const abstellen = (wecker: Wecker | NodeJS.Timeout | undefined) => {
      if (wecker instanceof Wecker) this.wecker.delete(wecker);
      else clearTimeout(wecker);
    };
    const geolocation = {
      watchPosition: (beiFix: PositionCallback) => {
        this.wachen.set(++this.nummer, beiFix);
        stellen(() => this.ortung(this.ort));
        return this.nummer;
      },
      clearWatch: (nummer: number) => this.wachen.delete(nummer),
    };
    type Aufgabe = (...argumente: unknown[]) => unknown;
    Object.assign(globalThis, {
      navigator: { geolocation },
      reportError: (fehler: unknown) => {
        throw fehler;
      },
      setTimeout: (aufgabe: Aufgabe, ms?: number, ...a: unknown[]) => stellen(aufgabe, ms, 0, a),
      setInterval: (aufgabe: Aufgabe, ms: number, ...a: unknown[]) => stellen(aufgabe, ms, ms, a),
      clearTimeout: abstellen,
      clearInterval: abstellen,
    });
  }
}

function eintragen(feld: Blatt, wert: string): void {
  const option = feld.querySelectorAll('option').find((o) => o.textContent.startsWith(wert));
  Object.assign(feld, { value: option ? Reflect.get(option, 'value') : wert });
  for (const type of ['input', 'change']) feld.dispatchEvent({ type });
}

/** All that needs no time has happened. */
async function ruhe(): Promise<void> {
  await new Promise((weiter) => setImmediate(weiter));
}
