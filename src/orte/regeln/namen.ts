import { nameVon } from '../../fahrzeuge/regeln/fahrzeug.ts';
import { istAusgeblendet } from '../../kern/regeln/ausblenden.ts';
import type { Wahl } from '../../kern/regeln/feld.ts';
import { namenVon } from '../../kern/regeln/namen.ts';
import type { Objekt, Stand } from '../../kern/regeln/verlauf.ts';
import { UNBEKANNT } from './saetze.ts';

/** Whether a record other than `ausser` bears the name, in whatever letter case. */
export function gleicherName(
  liste: readonly Stand<Objekt>[],
  name: unknown,
  ausser: string | null = null,
): boolean {
  const gesucht = String(name ?? '').toLowerCase();
  return liste.some(
    (stand) => stand.objekt.id !== ausser && nameVon(stand).toLowerCase() === gesucht,
  );
}

/** Looks up the names of a list by identifier. */
export function namenAus(
  liste: readonly Stand<Objekt>[],
  sonst = UNBEKANNT,
): (id: unknown) => string {
  const namen = namenVon(liste) as ReadonlyMap<unknown, string>;
  return (id) => namen.get(id) ?? sonst;
}

export function alsWahl(stand: Stand<Objekt>): Wahl {
  return { wert: stand.objekt.id, label: nameVon(stand) };
}

/** What is hidden stays a choice where it is chosen already. */
export function sichtbareOptionen(
  liste: readonly Stand<Objekt>[],
  gewaehlt: readonly unknown[],
): Wahl[] {
  return liste
    .filter((stand) => !istAusgeblendet(stand) || gewaehlt.includes(stand.objekt.id))
    .map(alsWahl);
}
