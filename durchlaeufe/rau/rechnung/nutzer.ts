// Anna, with her phone, her diary and her habits. What she does stands in `woche.ts`.
import type { Wuerfel } from '../../../src/kern/regeln/beispiele/wuerfel.ts';
import { datum } from '../../../src/kern/regeln/hilfen/index.ts';
import { uhrzeit } from '../../../src/kern/regeln/zeit.ts';
import type { Akte } from './einrichten.ts';
import type { Fahrzeug } from './fahrzeuge.ts';
import type { Telefon } from './telefon.ts';
import { type Lage, Welt } from './welt.ts';

/** What people do now and then: once in so many times. */
export const GEWOHNHEITEN = {
  'bleibt einen Tag': 6,
  'kommt nachts an': 3,
  'fährt nach dem Tagesabschluss zurück': 4,
  'schließt erst am Morgen ab': 4,
  'vergisst die Ankunft': 6,
  'vergisst den Motor': 6,
  'fährt über eine Zeitgrenze': 8,
  'lässt das Cockpit offen': 4,
  'hat einen Plan': 2,
  'nimmt das andere Telefon': 6,
  'fährt nach einer Route': 3,
  'liest den Zähler erst nach dem Tanken': 4,
  'liest den Zähler nicht': 6,
  'liest den Zähler bei laufendem Motor': 6,
  'vertippt sich beim Zähler': 4,
  'vertippt sich beim Tanken': 5,
  'vergisst, das Tanken einzutragen': 5,
  'übernimmt die GPS-Strecke': 4,
  'macht einen Ölwechsel': 10,
  'hält den Ort fest': 2,
  'bezahlt in Franken': 3,
  'vertippt sich beim Einkauf': 4,
} as const;

export type Gewohnheit = keyof typeof GEWOHNHEITEN;

/** At a standstill, which the odometer tells from every other. */
interface Stelle {
  readonly ms: number;
  readonly tag: string;
  readonly km: number;
}

/** A tank that was filled to the brim, and the true hours of its engine. */
export type Fuellung = Stelle & { readonly liter: number; readonly stunden: number };

/** What a meter has been told: read off by somebody, or moved on by the way that was measured. */
export type Ablesung = Stelle & { readonly stand: number; readonly gemessen?: true };

export class Nutzer {
  readonly telefon: Telefon;
  readonly fahrzeug: Fahrzeug;
  readonly welt: Welt;
  readonly w: Wuerfel;
  readonly tagebuch: string[] = [];
  /** What the cockpit showed after each drive, and how far it was by then. */
  readonly gesehen: { wann: string; seite: string; lauf: number }[] = [];
  /** What it showed half way along a route, and what was still to come by then. */
  readonly halbzeiten: { wann: string; seite: string; km: number; ankunft: number }[] = [];
  /** By tank. */
  readonly fuellungen = new Map<string, Fuellung[]>();
  /** By meter. */
  readonly ablesungen = new Map<string, Ablesung[]>();
  /** Mistyped or forgotten, and noticed the next morning. */
  readonly zuBerichtigen: (() => Promise<void>)[] = [];
  /** What the meter said at the last oil change. */
  oelwechselBei = 0;
  /** The dates that were closed. */
  readonly abgeschlossen = new Set<string>();
  /** Where the vehicle has arrived last, and which place was named last, by date. */
  readonly ankuenfte = new Map<string, Lage>();
  readonly plaetze = new Map<string, Lage>();
  /** From the first start of an engine to the last stop. */
  readonly unterwegs = { vonMs: Number.POSITIVE_INFINITY, bisMs: 0 };
  /** When the trip was to begin and to end. */
  plan = { vonMs: 0, bisMs: 0 };
  /** When the engines were really switched off, until the application hears of it. */
  motorVergessenMs = 0;
  hatGrenze = false;
  /** By what the application was told. */
  angekommen = true;
  akte: Akte = { fahrzeugId: '', reiseId: '' };
  private readonly ohne: readonly Gewohnheit[];

  constructor(telefon: Telefon, fahrzeug: Fahrzeug, w: Wuerfel, ohne: readonly Gewohnheit[]) {
    this.telefon = telefon;
    this.fahrzeug = fahrzeug;
    this.w = w;
    this.ohne = ohne;
    this.welt = new Welt(telefon, fahrzeug);
  }

  get zeit(): string {
    return uhrzeit(this.welt.jetzt);
  }

  get wann(): string {
    return `${datum(this.welt.heute).slice(0, 6)} ${this.zeit}`;
  }

  get stelle(): Stelle {
    const { jetzt: ms, heute: tag, km } = this.welt;
    return { ms, tag, km };
  }

  tut(gewohnheit: Gewohnheit): boolean {
    const tut = this.w.zahl(GEWOHNHEITEN[gewohnheit]) === 0 && !this.ohne.includes(gewohnheit);
    if (tut) this.schreiben(gewohnheit);
    return tut;
  }

  async tippen(text: string): Promise<string> {
    this.schreiben(`„${text}“`);
    return this.telefon.tippen(text);
  }

  /** What happens in one minute stands in one line. */
  schreiben(tat: string): void {
    const { wann } = this;
    const letzte = this.tagebuch.at(-1) ?? '';
    if (letzte.startsWith(wann)) this.tagebuch.splice(-1, 1, `${letzte}, ${tat}`);
    else this.tagebuch.push(`${wann} ${tat}`);
  }

  async cockpit(): Promise<void> {
    await this.telefon.oeffnen(`#/aktivitaet/${this.akte.reiseId}`);
    await this.telefon.tippenWennDa('Cockpit öffnen (Vollbild)');
    await this.welt.wachen(1);
  }

  /** The page of the trip, which hides behind the cockpit while it lasts. */
  async reiseseite(): Promise<string> {
    await this.telefon.oeffnen(`#/aktivitaet/${this.akte.reiseId}`);
    await this.telefon.tippenWennDa('Logbuch');
    return this.telefon.lesen();
  }

  fahrzeugseite(): Promise<string> {
    return this.telefon.oeffnen(`#/fahrzeug/${this.akte.fahrzeugId}`);
  }
}
