import type { Dienstantwort } from '../../../konto/daten/senden.ts';

export const KEIN_KONTO = { ok: false, fehler: 'Kein Konto angemeldet.' } as const;

/** A service that doesn't know a call is older than what the call is for. */
export function dienstText(
  { status, fehler }: Extract<Dienstantwort, { ok: false }>,
  stand: string,
): string {
  return status === 404 ? `Der Dienst ist noch nicht auf Stand ${stand}.` : fehler;
}
