/** A call that went out while no logbook of the boat was open. It stays on the device. */
export interface Funknotiz {
  readonly id: string;
  readonly fahrzeugId: string;
  readonly ms: number;
  readonly datum: string;
  readonly text: string;
}

declare module '../../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `notfunk-${string}`]: Funknotiz;
  }
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** Whether this device shows the two emergency buttons; absent until the user decides. */
    readonly notrufeNotfunk?: boolean;
    readonly notrufeScan?: boolean;
  }
}
