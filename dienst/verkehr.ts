// What arrives and what goes out. Nothing of it is written down anywhere.

import type { IncomingMessage, ServerResponse } from 'node:http';
import { finished, pipeline } from 'node:stream/promises';
import { fremdesJson } from '../src/kern/regeln/json.ts';
import { istTafel } from '../src/kern/regeln/werte.ts';
import { MAX_DATEI_BYTES } from '../src/konto/regeln/abgleich.ts';
import { SIEGEL_BYTES } from './leihe/dateien.ts';
import { Absage, type Antwort, Bytes, Folge, type Tafel, zuViel } from './ruf.ts';
import { inRunden, jeweils } from './runden.ts';

/** Umlauts and quotes make a packet of the synchronisation three times as long as its characters. */
const MAX_JSON = 8 * 1024 * 1024 + 64 * 1024;
/** Who is not signed in has little to say. */
const MAX_OHNE_ANMELDUNG = 16 * 1024;
/** What is long is so by its texts. To read millions of tiny values would hold up all others. */
const MAX_WERTE = 100_000;
const [ANFUEHRUNG, SCHRAEG, KOMMA, LISTE, TAFEL] = Buffer.from('"\\,[{');
/** No device waits longer for the rest of an answer. */
const STILLSTAND_MS = 120_000;

export interface Eingang {
  /** Method and path. */
  readonly ruf: string;
  readonly zeichen: string;
  readonly werte: Tafel;
  readonly suche: URLSearchParams;
  readonly bytes: Buffer;
  readonly woher: string;
}

/**
 * Refuses pages of other origins. Gives true when the request was the browser's question before the
 * real one, and is answered with this.
 */
export function herkunftPruefen(
  anfrage: IncomingMessage,
  antwort: ServerResponse,
  erlaubte: readonly string[],
): boolean {
  const { origin } = anfrage.headers;
  const port = anfrage.socket.localPort;
  const eigene = [`http://localhost:${port}`, `http://127.0.0.1:${port}`];
  if (origin && !eigene.includes(origin)) {
    if (!erlaubte.includes(origin)) {
      throw new Absage(403, 'Diese App-Adresse ist beim Dienst nicht eingetragen.');
    }
    antwort.setHeader('Access-Control-Allow-Origin', origin);
    antwort.setHeader('Access-Control-Allow-Headers', 'Authorization, Content-Type');
    antwort.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT');
    antwort.setHeader('Access-Control-Expose-Headers', 'X-Verschluesselt');
    antwort.setHeader('Vary', 'Origin');
  }
  if (anfrage.method !== 'OPTIONS') return false;
  antwort.writeHead(204).end();
  return true;
}

/**
 * Who asks: an account, or without a sign-in a network address, from which nobody who reads keeps others
 * from signing in. `kontoVon` refuses a token that is none, for only a true one may send much.
 */
export async function absender(
  anfrage: IncomingMessage,
  kontoVon: (zeichen: string) => string,
): Promise<string> {
  const zeichen = zeichenAus(anfrage);
  if (!zeichen) return `${anfrage.method} ${woherAus(anfrage)}`;
  try {
    return kontoVon(zeichen);
  } catch (absage) {
    await gelesen(anfrage, 0).catch(() => {});
    throw absage;
  }
}

/** All calls that carry the bytes of a file, in one direction or the other, are named so. */
export function meintDatei({ url = '' }: IncomingMessage): boolean {
  return /datei(?:\?|$)/.test(url);
}

export async function eingangLesen(anfrage: IncomingMessage): Promise<Eingang> {
  const { pathname, searchParams: suche } = new URL(anfrage.url ?? '/', 'http://dienst');
  const zeichen = zeichenAus(anfrage);
  const alsBytes = anfrage.headers['content-type'] === 'application/octet-stream';
  const grenze = !zeichen
    ? MAX_OHNE_ANMELDUNG
    : alsBytes
      ? MAX_DATEI_BYTES + SIEGEL_BYTES
      : MAX_JSON;
  const koerper = await gelesen(anfrage, grenze);
  return {
    ruf: `${anfrage.method} ${pathname}`,
    zeichen,
    suche,
    werte: alsBytes || koerper.length === 0 ? {} : alsTafel(koerper),
    bytes: alsBytes ? koerper : Buffer.alloc(0),
    woher: woherAus(anfrage),
  };
}

/** Done when all has been fetched, for till then it takes up memory. */
export async function antworten(
  antwort: ServerResponse,
  status: number,
  inhalt: Antwort,
  wer = '',
): Promise<void> {
  antwort.setTimeout(STILLSTAND_MS, () => antwort.destroy());
  if (inhalt instanceof Bytes) {
    antwort.writeHead(status, {
      'Content-Type': 'application/octet-stream',
      'Cache-Control': 'no-store',
      ...(inhalt.verschluesselt && { 'X-Verschluesselt': '1' }),
    });
    antwort.end(inhalt.inhalt);
    await finished(antwort);
    return;
  }
  const felder = Object.entries(inhalt);
  const folgen = felder.filter((feld): feld is [string, Folge] => feld[1] instanceof Folge);
  const uebrige = felder.filter(([, wert]) => !(wert instanceof Folge));
  // Made before the header goes out: what can't be written must still become a refusal.
  const json = JSON.stringify({ ok: true, ...Object.fromEntries(uebrige) });
  antwort.writeHead(status, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
  if (folgen.length === 0) antwort.end(json);
  else await pipeline(mitFolgen(json, folgen, wer), antwort);
}

async function* mitFolgen(
  json: string,
  folgen: readonly [string, Folge][],
  wer: string,
): AsyncGenerator<string> {
  yield json.slice(0, -1);
  for (const [name, { eintraege }] of folgen) {
    yield `,${JSON.stringify(name)}:[`;
    let trennung = '';
    const texte = jeweils(eintraege, (eintrag) => eintrag && JSON.stringify(eintrag));
    for await (const stapel of inRunden(wer, texte)) {
      if (stapel.length === 0) continue;
      yield trennung + stapel.join();
      trennung = ',';
    }
    yield ']';
  }
  yield '}';
}

function zeichenAus({ headers }: IncomingMessage): string {
  return /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1] ?? '';
}

function woherAus({ socket }: IncomingMessage): string {
  return socket.remoteAddress ?? '';
}

/** Reads on to the end also where it is too much, or the browser would not hear the refusal. */
async function gelesen(anfrage: IncomingMessage, grenze: number): Promise<Buffer> {
  const stuecke: Buffer[] = [];
  let laenge = 0;
  for await (const stueck of anfrage as AsyncIterable<Buffer>) {
    laenge += stueck.length;
    if (laenge <= grenze) stuecke.push(stueck);
    else stuecke.length = 0;
  }
  if (laenge > grenze) throw zuViel();
  return Buffer.concat(stuecke);
}

function alsTafel(json: Buffer): Tafel {
  if (hatZuVieleWerte(json)) throw zuViel();
  try {
    const werte: unknown = fremdesJson(json.toString('utf8'));
    if (istTafel(werte)) return werte;
  } catch {
    // Said below.
  }
  throw new Absage(400, 'Die Anfrage ist nicht lesbar.');
}

/** Counts what begins or parts values outside of texts. */
function hatZuVieleWerte(json: Buffer): boolean {
  let [werte, imText] = [0, false];
  for (let i = 0; i < json.length && werte <= MAX_WERTE; i++) {
    const zeichen = json[i];
    if (zeichen === ANFUEHRUNG) imText = !imText;
    else if (imText && zeichen === SCHRAEG) i++;
    else if (!imText && (zeichen === KOMMA || zeichen === LISTE || zeichen === TAFEL)) werte++;
  }
  return werte > MAX_WERTE;
}
