import type { Ergebnis } from '../../../kern/regeln/ergebnis.ts';

/** The identifier of what an operation created. */
export async function idVon(vorgang: Promise<Ergebnis<{ id: string }>>): Promise<string> {
  const ergebnis = await vorgang;
  if (!ergebnis.ok) throw new Error(JSON.stringify(ergebnis.fehler));
  return ergebnis.id;
}
