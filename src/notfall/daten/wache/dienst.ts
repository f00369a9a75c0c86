import type { Daten } from '../../../kern/daten/daten.ts';
import type { Dienstantwort } from '../../../konto/daten/senden.ts';
import { erfuellt } from '../notruf/dienst.ts';

export const KEIN_KONTO = { ok: false, fehler: 'Kein Konto angemeldet.' } as const;

/** Our service says `ok` each time; the page that a harbour's network puts in its place does not. */
export async function wachdienst(
  tuer: Daten,
  methode: 'GET' | 'POST',
  pfad: string,
  body?: object,
): Promise<Dienstantwort> {
  return erfuellt(await tuer.kontoSenden(methode, pfad, body), 'ok');
}

/** A service that doesn't know a call is older than what the call is for. */
export function dienstText(
  { status, fehler }: Extract<Dienstantwort, { ok: false }>,
  stand: string,
): string {
  return status === 404 ? `Der Dienst ist noch nicht auf Stand ${stand}.` : fehler;
}
