const ZEITGRENZE_MS = 20_000;

/** The answer of a service that refused, with its status. */
class Antwortfehler extends Error {
  readonly status: number;

  constructor(status: number) {
    super(`Antwort ${status}`);
    this.status = status;
  }
}

/** Fetches JSON from an address. The time limit spans the whole answer, its body too. */
export async function standardHoleJson(url: string): Promise<unknown> {
  if (typeof globalThis.fetch !== 'function') throw new Error('Kein Netz verfügbar.');
  const antwort = await fetch(url, { signal: AbortSignal.timeout(ZEITGRENZE_MS) });
  if (!antwort.ok) throw new Antwortfehler(antwort.status);
  return antwort.json();
}
