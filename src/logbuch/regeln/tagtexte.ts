/** What a day says of itself in one line. */
import { pluralisiert } from '../../kern/regeln/hilfen/index.ts';
import type { AbschnittWerte } from './saetze.ts';

/** The places of a day as the summary of the trip knows them. */
export interface Reisetag {
  readonly id: string;
  readonly start?: { readonly name: string } | null;
  readonly ziel?: { readonly name: string } | null;
}

export function uhrzeitenText({ beginnZeit, endeZeit }: AbschnittWerte): string | null {
  if (beginnZeit) return endeZeit ? `${beginnZeit} bis ${endeZeit} Uhr` : `ab ${beginnZeit} Uhr`;
  return endeZeit ? `bis ${endeZeit} Uhr` : null;
}

/** A place comes before the free text of an older day. */
export function vonNachText(werte: AbschnittWerte, zeile?: Reisetag | null): string | null {
  const von = zeile?.start?.name || werte.von;
  const nach = zeile?.ziel?.name || werte.nach;
  return von || nach ? `${von || '?'} → ${nach || '?'}` : null;
}

export function anzahlText(n: number, eins: string, mehr: string): string {
  return n === 0 ? `Keine ${mehr}` : pluralisiert(n, eins, mehr);
}
