// The world: where a vehicle really is, how far it went on which day, and what its meters and tanks say.
import { lokalesDatum, MINUTE_MS, STUNDE_MS, uhrzeit } from '../../../src/kern/regeln/zeit.ts';
import { Boerse } from './boerse.ts';
import type { Telefon } from './telefon.ts';

export interface Bauart {
  readonly kmh: number;
  readonly motoren: readonly {
    readonly name: string;
    /** What stands on its switch. */
    readonly kurz: string;
    /** In an hour, from all its tanks alike. */
    readonly liter: number;
    readonly tanks: readonly string[];
  }[];
}

export type Motor = Bauart['motoren'][number] & {
  /** What its meter said before the trip. */
  readonly anfangs: number;
  stunden: number;
  laeuft: boolean;
};

/** A receiver tells more often; the first fix after a stop comes soon here too. */
const SCHRITT_MS = 2 * MINUTE_MS;
const ERSTER_SCHRITT_MS = 5000;
const KM_JE_GRAD = 111.195;
/** Whoever has stood so long, until another date, has slept: what follows belongs to the new day. */
const SCHLAF_MS = 4 * STUNDE_MS;

export interface Lage {
  readonly breite: number;
  readonly laenge: number;
}

export class Welt {
  readonly telefon: Telefon;
  readonly motoren: readonly Motor[];
  readonly boerse = new Boerse();
  /** How far it went on each day. */
  readonly tage = new Map<string, number>();
  /** How far it went since it set out, or since its user has closed the day. */
  lauf = 0;
  /** What the odometer says. */
  km = 48_210;
  private readonly kmh: number;
  /** What is missing in each tank. */
  private readonly fehlt = new Map<string, number>();
  lage: Lage = { breite: 54.4, laenge: 10.2 };
  private tag = '';
  private bewegtMs = 0;

  constructor(telefon: Telefon, { kmh, motoren }: Bauart) {
    this.telefon = telefon;
    this.kmh = kmh;
    this.motoren = motoren.map((motor, i) => {
      const anfangs = 812 - 22 * i;
      return { ...motor, anfangs, stunden: anfangs, laeuft: false };
    });
    this.orten(0);
  }

  get jetzt(): number {
    return this.telefon.ms;
  }

  /** By the clock of the place. */
  get heute(): string {
    return lokalesDatum(this.jetzt);
  }

  /** On the way, how long it still takes for so many minutes of driving. */
  rest(minuten: number): { km: number; ankunft: number } {
    return { km: (this.kmh * minuten) / 60, ankunft: this.stunde + minuten / 60 };
  }

  get stunde(): number {
    const [stunden, minuten] = uhrzeit(this.jetzt).split(':').map(Number) as [number, number];
    return stunden + minuten / 60;
  }

  /** Behind a border the clocks show another time, and that of the phone with them. */
  zeitzone(name: string): void {
    process.env['TZ'] = name;
  }

  /** Straight on, with the phone before one's eyes. */
  async fahren(minuten: number, kurs: number): Promise<void> {
    if (this.jetzt - this.bewegtMs >= SCHLAF_MS && this.heute !== this.tag) {
      this.tag = this.heute;
      this.lauf = 0;
    }
    let schritt = ERSTER_SCHRITT_MS;
    for (const ende = this.jetzt + minuten * MINUTE_MS; this.jetzt < ende; schritt = SCHRITT_MS) {
      const ms = Math.min(schritt, ende - this.jetzt);
      const km = (this.kmh * ms) / STUNDE_MS;
      this.laufen(ms);
      await this.telefon.warten(ms);
      this.lage = versetzt(this.lage, km, kurs);
      this.km += km;
      this.lauf += km;
      this.tage.set(this.tag, (this.tage.get(this.tag) ?? 0) + km);
      this.orten(this.kmh);
    }
    this.bewegtMs = this.jetzt;
  }

  /** Where it is, and where it will come to on these courses. */
  voraus(minuten: number, kurse: readonly number[]): Lage[] {
    const lagen = [this.lage];
    for (const kurs of kurse) {
      let lage = lagen.at(-1) ?? this.lage;
      for (let i = 0; i < minuten; i++) lage = versetzt(lage, this.kmh / 60, kurs);
      lagen.push(lage);
    }
    return lagen;
  }

  /** The vehicle stands, and the phone is in a pocket. */
  async stehen(minuten: number): Promise<void> {
    this.laufen(minuten * MINUTE_MS);
    await this.telefon.schlafen(minuten * MINUTE_MS);
    this.orten(0);
  }

  /** It stands, and the phone lies there with its page open. */
  async wachen(minuten: number): Promise<void> {
    for (const ende = this.jetzt + Math.round(minuten * MINUTE_MS); this.jetzt < ende; ) {
      const ms = Math.min(5 * MINUTE_MS, ende - this.jetzt);
      this.laufen(ms);
      await this.telefon.warten(ms);
      this.orten(0);
    }
  }

  /** Gives how much goes into the tank. */
  volltanken(tank: string): number {
    const liter = this.fehlt.get(tank) ?? 0;
    this.fehlt.delete(tank);
    return liter;
  }

  private laufen(ms: number): void {
    for (const motor of this.motoren.filter(({ laeuft }) => laeuft)) {
      const { liter, tanks } = motor;
      motor.stunden += ms / STUNDE_MS;
      for (const tank of tanks) {
        const verbrannt = (liter / tanks.length) * (ms / STUNDE_MS);
        this.fehlt.set(tank, (this.fehlt.get(tank) ?? 0) + verbrannt);
      }
    }
  }

  private orten(kmh: number): void {
    const { breite: latitude, laenge: longitude } = this.lage;
    this.telefon.ortung({ latitude, longitude, accuracy: 8, speed: kmh / 3.6 });
  }
}

function versetzt({ breite, laenge }: Lage, km: number, kurs: number): Lage {
  const bogen = (kurs * Math.PI) / 180;
  const ost = Math.sin(bogen) / Math.cos((breite * Math.PI) / 180);
  return {
    breite: breite + (km * Math.cos(bogen)) / KM_JE_GRAD,
    laenge: laenge + (km * ost) / KM_JE_GRAD,
  };
}
