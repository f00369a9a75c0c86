/*
 * Gives each row a status by comparing it with the stored vehicles and with earlier rows that
 * counted as new. The order matters: of two equal new rows the first is new and the second a
 * duplicate.
 */
import type { Fahrzeugstand } from '../../../fahrzeuge/regeln/fahrzeug.ts';
import { kennungenVon } from '../../../fahrzeuge/regeln/kennungen.ts';
import { vergleichsform } from '../../../kern/regeln/sortierung.ts';
import type { Werte } from '../../../kern/regeln/werte.ts';
import type { Gelesen } from './zeilen.ts';

export type Zeilenstatus = 'neu' | 'vorhanden' | 'doppelt' | 'fehler';

export interface Importzeile extends Gelesen {
  readonly status: Zeilenstatus;
}

/**
 * Tells which rows are new vehicles. Whoever has identifiers is known by them, and any other one by
 * its name.
 */
export function einordnen(
  gelesene: readonly Gelesen[],
  vorhandene: readonly Fahrzeugstand[],
): Importzeile[] {
  const bekannt = new Set(vorhandene.flatMap(({ aktuell }) => merkmale(aktuell.werte)));
  const gesehen = new Set<string>();
  return gelesene.map((zeile) => ({ ...zeile, status: statusVon(zeile) }));

  function statusVon({ werte, fehlerListe }: Gelesen): Zeilenstatus {
    if (!werte || fehlerListe.length > 0) return 'fehler';
    const alle = merkmale(werte);
    // The name stands first, so slice(1) leaves only the identifiers: two vehicles with one name
    // but different identifiers are both new.
    const gesucht = alle.length > 1 ? alle.slice(1) : alle;
    if (gesucht.some((merkmal) => bekannt.has(merkmal))) return 'vorhanden';
    if (gesucht.some((merkmal) => gesehen.has(merkmal))) return 'doppelt';
    // The name is remembered too, which catches a later row with the same name and no identifiers.
    for (const merkmal of alle) gesehen.add(merkmal);
    return 'neu';
  }
}

/** Its name first, then its identifiers. */
function merkmale(werte: Werte): string[] {
  // The prefixes keep a name from matching an identifier with the same text.
  const name = `Name ${vergleichsform(werte['bezeichnung'])}`;
  return [name, ...kennungenVon(werte).map((kennung) => `Kennung ${kennung}`)];
}
