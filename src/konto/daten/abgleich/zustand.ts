import type { Daten } from '../../../kern/daten/daten.ts';
import type { GeraetDokument } from '../../../kern/regeln/geraet.ts';
import { istTafel } from '../../../kern/regeln/werte.ts';
import type { Lauf } from './lauf.ts';

/** What this device knows of the synchronisation as a whole. */
export interface Abgleichstand {
  /** The service draws another one when it is emptied, and each account has its own. */
  readonly epoche: string | null;
  readonly seit: number;
  /** The last run that came to its end; nothing before the first. */
  readonly letzter: string | null;
  /** The data room of the account that all this is about. */
  readonly raum?: string | null;
}

declare module '../../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    readonly abgleich?: Partial<Abgleichstand> | null;
    readonly kontoDatenraumId?: string | null;
  }
}

const LEER: Abgleichstand = {
  epoche: null,
  seit: 0,
  letzter: null,
};

export function standAus({ abgleich }: GeraetDokument): Abgleichstand {
  return istTafel(abgleich) ? { ...LEER, ...abgleich } : LEER;
}

/** Whether somebody else has signed in since, whose account has got nothing from here yet. */
export function andererAngemeldet(geraet: GeraetDokument): boolean {
  const { raum } = standAus(geraet);
  return Boolean(raum && geraet.kontoDatenraumId && raum !== geraet.kontoDatenraumId);
}

export async function standLesen(tuer: Daten): Promise<Abgleichstand> {
  return standAus(await tuer.rcGeraet());
}

/** A run that was stopped saves nothing: the data that it knew may be gone. */
export async function standSpeichern(
  { tuer, halt }: Pick<Lauf, 'tuer' | 'halt'>,
  neu: Partial<Abgleichstand>,
): Promise<void> {
  halt.throwIfAborted();
  await tuer.rcSchreiben((geraet) => ({ abgleich: { ...standAus(geraet), ...neu } }));
}
