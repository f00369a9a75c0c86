// What has been paid, and what is still in the purse.
import { runden } from '../../../src/kern/regeln/zahl.ts';

interface Ausgabe {
  euro: number;
  /** For the vehicle, or for those aboard. */
  readonly fuer: 'Fahrzeug' | 'Reise';
}

export class Boerse {
  /** Cash, by currency. */
  readonly bar = new Map<string, number>();
  readonly ausgaben: Ausgabe[] = [];
  /** What one of each currency has cost in euros. */
  private readonly kurs = new Map([['EUR', 1]]);

  einstecken(waehrung: string, betrag: number, euro: number): void {
    this.bar.set(waehrung, betrag);
    this.kurs.set(waehrung, euro / betrag);
  }

  barZahlen(waehrung: string, betrag: number, fuer: Ausgabe['fuer']): Ausgabe {
    this.bar.set(waehrung, (this.bar.get(waehrung) ?? 0) - betrag);
    return this.zahlen(runden(betrag * (this.kurs.get(waehrung) ?? 0), 2), fuer);
  }

  zahlen(euro: number, fuer: Ausgabe['fuer']): Ausgabe {
    const ausgabe = { euro, fuer };
    this.ausgaben.push(ausgabe);
    return ausgabe;
  }

  summe(fuer?: Ausgabe['fuer']): number {
    const gefragte = this.ausgaben.filter((eine) => !fuer || eine.fuer === fuer);
    return gefragte.reduce((summe, { euro }) => summe + euro, 0);
  }
}
