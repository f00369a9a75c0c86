import { istTafel, textOderNull } from '../../kern/regeln/werte.ts';
import { mitAppVersion } from '../regeln/dienstadresse.ts';

type Antwort = Record<string, unknown>;

/** Sends JSON to the account service and rejects with a `Dienstfehler`. */
export async function kontoAnfrageStandard(
  url: string,
  methode: string,
  token: string,
  body?: unknown,
): Promise<Antwort> {
  const text = body === undefined || body === null ? null : JSON.stringify(body);
  const antwort = await fetch(mitAppVersion(url), {
    method: methode,
    headers: {
      ...(text !== null && { 'Content-Type': 'application/json' }),
      ...(token && { Authorization: `Bearer ${token}` }),
    },
    body: text,
    signal: AbortSignal.timeout(zeitgrenzeMs(url, text ?? '')),
  });
  // An answer that breaks off is no success, whatever its status said.
  if (antwort.ok) return gelesen(await antwort.text());
  const { error, feld, appZuAlt } = gelesen(await antwort.text().catch(() => ''));
  throw Object.assign(new Error(textOderNull(error) ?? `Antwort ${antwort.status}`), {
    status: antwort.status,
    feld: textOderNull(feld) ?? undefined,
    appZuAlt: appZuAlt === true,
  });
}

/** The research behind a check takes minutes, and a backup is slow to send. */
function zeitgrenzeMs(url: string, text: string): number {
  if (/\/check\/senden(?:\?|$)/.test(url)) return 180_000;
  return text.length > 100_000 ? 60_000 : 20_000;
}

function gelesen(text: string): Antwort {
  try {
    const json: unknown = JSON.parse(text);
    return istTafel(json) ? json : {};
  } catch {
    return {};
  }
}
