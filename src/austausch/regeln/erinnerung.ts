import type { Dokument } from '../../kern/regeln/saetze.ts';
import { lokalesDatum } from '../../kern/regeln/zeit.ts';
import { tageZwischen } from '../../werkstatt/regeln/fristen.ts';

/** What this device knows about its backups. */
export interface SicherungDokument extends Dokument {
  readonly id: 'sicherung';
  /** When the user last gave a backup out of the application. */
  readonly letzteSicherung: string | null;
  /** The main menu reminds so many days later; 0 means never. */
  readonly erinnerungTage: number;
}

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    sicherung: SicherungDokument;
  }
}

export interface SicherungInfo {
  readonly letzte: string | null;
  readonly erinnerungTage: number;
  /** Whether there is a vehicle, a person or an animal, and so something to lose. */
  readonly hatDaten: boolean;
}

export type Erinnerung =
  | { readonly faellig: false; readonly tage?: number }
  | { readonly faellig: true; readonly grund: 'nie' }
  | { readonly faellig: true; readonly grund: 'alt'; readonly tage: number };

export const SICHERUNG_STANDARD: SicherungDokument = {
  id: 'sicherung',
  letzteSicherung: null,
  erinnerungTage: 30,
};

/** Whole calendar days count: a backup made late yesterday is one day old this morning. */
export function erinnerung(info: SicherungInfo, heute: string): Erinnerung {
  if (!info.hatDaten || info.erinnerungTage === 0) return { faellig: false };
  if (!info.letzte) return { faellig: true, grund: 'nie' };
  const tage = tageZwischen(lokalesDatum(info.letzte), heute);
  if (tage === null) return { faellig: false };
  return tage >= info.erinnerungTage
    ? { faellig: true, grund: 'alt', tage }
    : { faellig: false, tage };
}
