/** The three documents in which a device keeps what it recorded on one activity. */
import type { Weg } from '../../karte/regeln/weg.ts';
import type { Spur } from '../../routen/regeln/routen/index.ts';
import type { Stand } from './fahrt/index.ts';

type GpsDokument<Inhalt> = Inhalt & {
  readonly id: string;
  readonly aktivitaetId: string;
  readonly geaendertAm: string;
};

declare module '../../kern/regeln/saetze.ts' {
  interface Dokumente {
    [id: `gpsspur-${string}`]: GpsDokument<{ readonly spur?: Partial<Spur> }>;
    [id: `gpsfahrt-${string}`]: GpsDokument<{ readonly fahrt?: Partial<Stand> }>;
    [id: `gpsweg-${string}`]: GpsDokument<{ readonly weg?: Partial<Weg> }>;
  }
}

export function gpsSpurId(aktivitaetId: string) {
  return `gpsspur-${aktivitaetId}` as const;
}

export function gpsFahrtId(aktivitaetId: string) {
  return `gpsfahrt-${aktivitaetId}` as const;
}

export function wegDokId(aktivitaetId: string) {
  return `gpsweg-${aktivitaetId}` as const;
}
