/** The alarm of a person over board, as it travels to other devices. */
export interface Notrufdaten {
  readonly art: string;
  readonly name: string;
  readonly rufzeichen: string;
  readonly mmsi: string;
  readonly atis: string;
  readonly ms: number | null;
  readonly breite: number | null;
  readonly laenge: number | null;
  readonly personen: number | null;
  readonly uebung: boolean;
}

export interface Notruf {
  /** The event on the device that raised the alarm, and that device. */
  readonly kennung: string;
  readonly geraet: string;
  readonly daten: Notrufdaten;
}

/** An alarm that this device has learned of. It stays here. */
export interface Notrufmerker {
  readonly id: string;
  readonly kennung: string;
  readonly geraet: string;
  readonly daten: Notrufdaten | null;
  /** When somebody tapped here that the call for help had gone out. */
  readonly abgesetztAm: number | null;
  /** The service has heard of that. */
  readonly gesendet: boolean;
  readonly gemerktMs: number;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `mobqr-${string}`]: Notrufmerker;
  }
}
