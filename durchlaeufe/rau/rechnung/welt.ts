// The world: where a vehicle really is, how far it went on which day, and what its meters and tanks say.
import { lokalesDatum, MINUTE_MS, STUNDE_MS, TAG_MS } from '../../../src/kern/regeln/zeit.ts';
import type { Telefon } from './telefon.ts';

export interface Bauart {
  readonly kmh: number;
  readonly motoren: readonly Pick<Motor, 'name' | 'kurz' | 'liter'>[];
}

export interface Motor {
  readonly name: string;
  /** What stands on its switch. */
  readonly kurz: string;
  /** It burns so much in an hour, from a tank of its own. */
  readonly liter: number;
  stunden: number;
  laeuft: boolean;
  /** What is missing in its tank. */
  fehlt: number;
  /** How often it has been filled up. */
  getankt: number;
  /** What was burnt between the last two times that it was full, in how many days. */
  verbrauch: { readonly liter: number; readonly tage: number };
  vollMs: number;
}

const SCHRITT_MS = 2 * MINUTE_MS;
const KM_JE_GRAD = 111.195;
/** Whoever has stood so long, until another date, has slept: what follows belongs to the new day. */
const SCHLAF_MS = 4 * STUNDE_MS;

export class Welt {
  readonly telefon: Telefon;
  readonly motoren: readonly Motor[];
  /** How far it went on each day. */
  readonly tage = new Map<string, number>();
  /** What the odometer says. */
  km = 48_210;
  private readonly bauart: Bauart;
  private lage = { breite: 54.4, laenge: 10.2 };
  private tag = '';
  private bewegtMs = 0;

  constructor(telefon: Telefon, bauart: Bauart) {
    this.telefon = telefon;
    this.bauart = bauart;
    this.motoren = bauart.motoren.map((motor, i) => {
      const tank = { fehlt: 0, getankt: 0, vollMs: this.jetzt, verbrauch: { liter: 0, tage: 1 } };
      return { ...motor, stunden: 812 - 22 * i, laeuft: false, ...tank };
    });
    this.orten(0);
  }

  get jetzt(): number {
    return this.telefon.ms;
  }

  get heute(): string {
    return lokalesDatum(this.jetzt);
  }

  /** Straight on, with the phone before one's eyes. */
  async fahren(minuten: number, kurs: number): Promise<void> {
    const { kmh } = this.bauart;
    const km = (kmh * SCHRITT_MS) / STUNDE_MS;
    if (this.jetzt - this.bewegtMs >= SCHLAF_MS && this.heute !== this.tag) this.tag = this.heute;
    for (const ende = this.jetzt + minuten * MINUTE_MS; this.jetzt < ende; ) {
      this.laufen(SCHRITT_MS);
      await this.telefon.warten(SCHRITT_MS);
      this.versetzen(km, kurs);
      this.km += km;
      this.tage.set(this.tag, (this.tage.get(this.tag) ?? 0) + km);
      this.orten(kmh);
    }
    this.bewegtMs = this.jetzt;
  }

  /** The vehicle stands, and the phone is in a pocket. */
  async stehen(minuten: number): Promise<void> {
    this.laufen(minuten * MINUTE_MS);
    await this.telefon.schlafen(minuten * MINUTE_MS);
    this.orten(0);
  }

  /** Gives what goes in. */
  volltanken(motor: Motor): number {
    const liter = motor.fehlt;
    const verbrauch = { liter, tage: (this.jetzt - motor.vollMs) / TAG_MS };
    const getankt = motor.getankt + 1;
    Object.assign(motor, { fehlt: 0, vollMs: this.jetzt, verbrauch, getankt });
    return liter;
  }

  private laufen(ms: number): void {
    for (const motor of this.motoren.filter(({ laeuft }) => laeuft)) {
      motor.stunden += ms / STUNDE_MS;
      motor.fehlt += (motor.liter * ms) / STUNDE_MS;
    }
  }

  private versetzen(km: number, kurs: number): void {
    const bogen = (kurs * Math.PI) / 180;
    const { breite, laenge } = this.lage;
    const ost = Math.sin(bogen) / Math.cos((breite * Math.PI) / 180);
    this.lage = {
      breite: breite + (km * Math.cos(bogen)) / KM_JE_GRAD,
      laenge: laenge + (km * ost) / KM_JE_GRAD,
    };
  }

  private orten(kmh: number): void {
    const { breite: latitude, laenge: longitude } = this.lage;
    this.telefon.ortung({ latitude, longitude, accuracy: 8, speed: kmh / 3.6 });
  }
}
