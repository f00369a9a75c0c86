import * as Hilfen from '../../kern/regeln/hilfen/index.ts';
import { tageUeberschneiden } from './tage.ts';

/** The days on which a vehicle is lent out. The borrower's time of planning is no part of them. */
export interface Belegung {
  readonly fahrzeugId: string;
  readonly ab: string;
  readonly bis: string;
  readonly email: string;
}

declare module '../../kern/regeln/geraet.ts' {
  interface GeraetDokument {
    /** The owner's lendings as the account service last listed them. */
    readonly verleihBelegung?: readonly Belegung[] | null;
  }
}

/** Nothing when the vehicle is free on these days, otherwise the message. */
export function belegtText(
  belegung: readonly Belegung[],
  fahrzeugId: string,
  von: string | null | undefined,
  bis?: string | null,
): string | null {
  if (!von) return null;
  const verleih = belegung.find(
    (eintrag) =>
      eintrag.fahrzeugId === fahrzeugId &&
      tageUeberschneiden(eintrag.ab, eintrag.bis, von, bis || von),
  );
  if (!verleih) return null;
  return `Das Fahrzeug ist vom ${Hilfen.datum(verleih.ab)} bis ${Hilfen.datum(verleih.bis)} an ${verleih.email} verliehen. Ändere den Zeitraum oder beende den Verleih.`;
}
