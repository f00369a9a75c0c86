// The ways to the account service. Each rejects with a `Dienstfehler`.

import { pluginsuche, type Umgebung } from '../../kern/daten/huelle/plugins.ts';
import { fremdesJson } from '../../kern/regeln/json.ts';
import { istTafel, textOderNull } from '../../kern/regeln/werte.ts';
import { mitAppVersion } from '../regeln/dienstadresse.ts';
import type { Dienstfehler } from '../regeln/dienstfehler.ts';

type Antwort = Record<string, unknown>;
type Sender = (url: string, methode: string, token: string, body?: unknown) => Promise<Antwort>;

const BYTES_MS = 120_000;
const KURZ_MS = 20_000;

/** Browsers open six connections to a server, and what comes after that waits. */
const VERBINDUNGEN = 6;
const HAENGT_MS = 5000;

/** What the browser still sends for a page that it has put to sleep or closed. */
const MAX_ABSCHIED_BYTES = 60_000;

/** Short calls that have no answer yet, the oldest first. */
const offene = new Map<AbortController, number>();

export async function kontoAnfrageStandard(
  url: string,
  methode: string,
  token: string,
  body?: unknown,
): Promise<Antwort> {
  const text = body === undefined || body === null ? null : JSON.stringify(body);
  // As a text, a whole packet would hold up the page while it is handed over.
  const inhalt = text === null ? null : new Blob([text]);
  const antwort = await abrufen(url, zeitgrenzeMs(url, text ?? ''), {
    method: methode,
    headers: kopfzeilen(token, text !== null && 'application/json'),
    body: inhalt,
    keepalive: imHintergrund() && inhalt !== null && inhalt.size <= MAX_ABSCHIED_BYTES,
  });
  // An answer that breaks off is no success, whatever its status said.
  if (antwort.ok) return gelesen(await antwort.text()) ?? {};
  throw await ablehnung(antwort);
}

/** Files and positions, as they are. */
export async function kontoBytesStandard(
  url: string,
  methode: string,
  token: string,
  bytes?: Uint8Array | Blob | null,
): Promise<{ bytes: Uint8Array; verschluesselt: boolean } | { json: Antwort }> {
  const antwort = await abrufen(url, BYTES_MS, {
    method: methode,
    headers: kopfzeilen(token, Boolean(bytes) && 'application/octet-stream'),
    body: (bytes ?? null) as BodyInit | null,
  });
  if (!antwort.ok) throw await ablehnung(antwort);
  if (methode === 'GET') {
    return {
      bytes: new Uint8Array(await antwort.arrayBuffer()),
      verschluesselt: antwort.headers.get('X-Verschluesselt') === '1',
    };
  }
  const json = gelesen(await antwort.text());
  if (!json) throw new Error('Die Antwort war nicht lesbar.');
  return { json };
}

/**
 * The shell's own way. Five minutes after the application went to the background the system slows
 * down what its pages send, and an alarm must still get out.
 */
export function nativeAnfrage(umgebung: Umgebung): Sender | null {
  const abruf = pluginsuche(umgebung)('Abruf');
  if (!abruf?.anfragen) return null;
  return async (url, methode, token, body) => {
    const hatDaten = body !== undefined && body !== null;
    const antwort = await abruf.anfragen?.({
      url: mitAppVersion(url),
      methode,
      kopfzeilen: kopfzeilen(token, hatDaten && 'application/json'),
      ...(hatDaten && { daten: body }),
      verbindenMs: 15_000,
      lesenMs: 20_000,
    });
    const { status = 0, daten } = antwort ?? {};
    const json = typeof daten === 'string' ? gelesen(daten) : istTafel(daten) ? daten : null;
    if (json && status >= 200 && status < 300) return { ...json };
    throw dienstfehler(status, json);
  };
}

async function abrufen(url: string, ms: number, anfrage: RequestInit): Promise<Response> {
  const [abbruch, frist] = [new AbortController(), AbortSignal.timeout(ms)];
  frist.addEventListener('abort', () => abbruch.abort(frist.reason));
  platzSchaffen();
  if (ms <= KURZ_MS) offene.set(abbruch, Date.now());
  try {
    // Without a cache no request waits for an earlier one to the same address.
    const wie = { ...anfrage, cache: 'no-store', signal: abbruch.signal } as const;
    return await fetch(mitAppVersion(url), wie);
  } finally {
    offene.delete(abbruch);
  }
}

/** The newest call may be an alarm: it must not wait behind those that a service leaves hanging. */
function platzSchaffen(): void {
  if (offene.size < VERBINDUNGEN - 1) return;
  const [[aeltester, seit] = []] = offene;
  if (!aeltester || !seit || Date.now() - seit < HAENGT_MS) return;
  offene.delete(aeltester);
  aeltester.abort(new DOMException('', 'TimeoutError'));
}

function imHintergrund(): boolean {
  return typeof document === 'object' && document.hidden;
}

function kopfzeilen(token: string, inhalt: string | false): Record<string, string> {
  return {
    ...(inhalt && { 'Content-Type': inhalt }),
    ...(token && { Authorization: `Bearer ${token}` }),
  };
}

async function ablehnung(antwort: Response): Promise<Dienstfehler> {
  const json = gelesen(await antwort.text().catch(() => ''));
  return Object.assign(dienstfehler(antwort.status, json), {
    feld: textOderNull(json?.['feld']) ?? undefined,
  });
}

function dienstfehler(status: number, json: Readonly<Antwort> | null): Dienstfehler {
  return Object.assign(new Error(textOderNull(json?.['error']) ?? `Antwort ${status}`), {
    status,
    appZuAlt: json?.['appZuAlt'] === true,
  });
}

/** The research behind a check takes minutes, and a backup is slow to send. */
function zeitgrenzeMs(url: string, text: string): number {
  if (/\/check\/senden(?:\?|$)/.test(url)) return 180_000;
  return text.length > 100_000 ? 60_000 : KURZ_MS;
}

function gelesen(text: string): Antwort | null {
  try {
    const json: unknown = fremdesJson(text);
    return istTafel(json) ? { ...json } : null;
  } catch {
    return null;
  }
}
