// Serves the built application and the account service: for use, for journeys and for measurements.
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { networkInterfaces } from 'node:os';
import { extname, join, resolve, sep } from 'node:path';

const INHALTE = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.woff2': 'font/woff2',
};

/** Everything below it goes to the account service. */
const DIENST = '/dienst';

/** Where a browser reaches a server that listens there, this machine's own name first. */
export function adressen(rechner, port) {
  const ueberall = rechner === '0.0.0.0' || rechner === '::';
  const imNetz = Object.values(networkInterfaces())
    .flat()
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address);
  const lokal = ueberall || rechner === '127.0.0.1';
  return [...(lokal ? ['localhost'] : [rechner]), ...(ueberall ? imNetz : [])].map(
    (name) => `http://${name.includes(':') ? `[${name}]` : name}:${port}/`,
  );
}

/** Port 0 takes any that is free. Without an account service its address leads nowhere. */
export async function dienen(ordner, { port = 0, rechner = '127.0.0.1', dienst = null } = {}) {
  const wurzel = resolve(ordner);
  const server = createServer((anfrage, antwort) => {
    if (dienst && anfrage.url?.startsWith(`${DIENST}/`)) {
      anfrage.url = anfrage.url.slice(DIENST.length);
      dienst.beantworten(anfrage, antwort);
      return;
    }
    beantworten(wurzel, anfrage, antwort).catch(() => antwort.writeHead(404).end('Not found'));
  });
  await new Promise((bereit, fehler) => {
    server.once('error', fehler).listen(port, rechner, bereit);
  });
  return {
    adresse: adressen(rechner, server.address().port)[0],
    async beenden() {
      server.closeAllConnections();
      await new Promise((zu) => server.close(zu));
      dienst?.beenden();
    },
  };
}

async function beantworten(wurzel, anfrage, antwort) {
  if (anfrage.method !== 'GET' && anfrage.method !== 'HEAD') {
    antwort.writeHead(405, { Allow: 'GET, HEAD' }).end();
    return;
  }
  const pfad = decodeURIComponent(new URL(anfrage.url, 'http://localhost').pathname);
  const datei = join(wurzel, pfad.endsWith('/') ? `${pfad}index.html` : pfad);
  if (!datei.startsWith(wurzel + sep)) throw new Error('outside the folder');
  const inhalt = await readFile(datei);
  antwort.writeHead(200, {
    'Content-Type': INHALTE[extname(datei)] ?? 'application/octet-stream',
    'Content-Length': inhalt.length,
    // The names in `assets` change with the content; all others must be asked for again.
    'Cache-Control': pfad.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
  });
  antwort.end(anfrage.method === 'HEAD' ? undefined : inhalt);
}
