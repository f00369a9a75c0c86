import type { Daten } from '../../kern/daten/daten.ts';
import { type Absage, absage, meldungVon } from '../../kern/regeln/ergebnis.ts';
import { alsDienstfehler } from '../regeln/dienstfehler.ts';

type Antwort = Readonly<Record<string, unknown>>;

export const TEXT_ABGELAUFEN = 'Deine Anmeldung ist abgelaufen. Bitte melde dich neu an.';
export const KEINE_ANTWORT = 'Der Dienst hat nicht geantwortet.';

/** A call inside a chain of calls: it gives the answer, or rejects with the text for the user. */
export async function dienstFrage(
  tuer: Daten,
  methode: 'GET' | 'POST',
  pfad: string,
  body?: unknown,
): Promise<Antwort> {
  const antwort = await tuer.kontoSenden(methode, pfad, body);
  if (antwort.ok) return antwort.json;
  throw Object.assign(new Error(antwort.fehler), { status: antwort.status });
}

/** The refusal that a failed chain ends with. */
export async function dienstFehlerAus(
  tuer: Daten,
  fehler: unknown,
): Promise<Absage<{ abgelaufen?: true; offline?: boolean }>> {
  const { status } = alsDienstfehler(fehler);
  if (status === 401) {
    await tuer.rcSchreiben({
      kontoToken: null,
      kontoEmail: null,
      kontoDatenraumId: null,
      kontoSeit: null,
    });
    return { ...absage({ allgemein: TEXT_ABGELAUFEN }), abgelaufen: true };
  }
  return {
    ...absage({ allgemein: meldungVon(fehler) || KEINE_ANTWORT }),
    offline: status === undefined,
  };
}
