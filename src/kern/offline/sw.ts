// The offline worker. It keeps every file of the application on the device and answers from there
// before it asks the network; and it shows the alarm that a push message brings.
import { VERSION } from '../regeln/programm/version.ts';

declare const self: ServiceWorkerGlobalScope;

/** Put in by the build: each of its files with its checksum, and one checksum over them all. */
declare const DATEIEN: readonly (readonly [adresse: string, pruefsumme: string])[];
declare const BAU: string;
/** How the names of the folders begin in which capture finds its reading engine. */
declare const ERKENNUNG: string;

const EIGENE_ABLAGEN = 'drovalin-v2-';
// A build of the same version with other files gets its own, so that the old one stays whole until
// the new one is.
const ABLAGE = `${EIGENE_ABLAGEN}${VERSION}-${BAU}`;
const EINSTIEG = './';

/** The checksums of the files by their whole address. */
const EIGENE = new Map(DATEIEN.map(([adresse, summe]) => [vollstaendig(adresse), summe]));
const ERKENNUNGSORDNER = vollstaendig(`./${ERKENNUNG}`);

const ALARM = {
  body: 'Wache oder Person über Bord. Bitte Drovalin sofort öffnen.',
  tag: 'drovalin-alarm',
  requireInteraction: true,
  // Without it a second alarm would replace the first in silence.
  renotify: true,
  vibrate: [400, 200, 400, 200, 400],
};

self.addEventListener('install', (ereignis) => {
  ereignis.waitUntil(einrichten().then(() => self.skipWaiting()));
});
self.addEventListener('activate', (ereignis) => {
  ereignis.waitUntil(aufraeumen().then(() => self.clients.claim()));
});
self.addEventListener('fetch', (ereignis) => {
  if (istEigene(ereignis.request)) ereignis.respondWith(beantworten(ereignis.request));
});
self.addEventListener('push', (ereignis) => {
  ereignis.waitUntil(self.registration.showNotification('Drovalin: Alarm', ALARM));
});
self.addEventListener('notificationclick', (ereignis) => {
  ereignis.notification.close();
  ereignis.waitUntil(nachVornHolen());
});

/** Takes all files or none: with one missing or altered, the version before stays in charge. */
async function einrichten(): Promise<void> {
  const geladen = await Promise.all(
    Array.from(
      EIGENE,
      async ([adresse, pruefsumme]) => [adresse, await laden(adresse, pruefsumme)] as const,
    ),
  );
  const ablage = await caches.open(ABLAGE);
  await Promise.all(geladen.map(([adresse, antwort]) => ablage.put(adresse, antwort)));
}

/**
 * The checksum keeps files of two builds apart: while a server is being updated, or behind a cache
 * that still holds the old entry page, they would make an application that starts no more.
 */
async function laden(adresse: string, pruefsumme: string): Promise<Response> {
  const antwort = await fetch(adresse, { cache: 'reload', integrity: pruefsumme });
  if (!antwort.ok) throw new Error(`${adresse}: ${antwort.status}`);
  // Servers like to redirect the entry page; a page can't be opened with an answer that says so.
  return new Response(antwort.body, antwort);
}

/** Caches of other names hold stored maps and the like and outlive every version. */
async function aufraeumen(): Promise<void> {
  // A newer build is being stored already. It tidies up itself, and its files must not go with the old ones.
  if (self.registration.installing || self.registration.waiting) return;
  const alte = (await caches.keys()).filter((n) => n.startsWith(EIGENE_ABLAGEN) && n !== ABLAGE);
  await Promise.all(alte.map((name) => caches.delete(name)));
}

/**
 * Only files of the application. A request that goes through here doesn't end when its page gives it
 * up: one that hangs would hold its connection, and six of them every call to the account service.
 */
function istEigene({ method, mode, url }: Request): boolean {
  if (method !== 'GET') return false;
  return mode === 'navigate' || EIGENE.has(url) || url.startsWith(ERKENNUNGSORDNER);
}

async function beantworten(anfrage: Request): Promise<Response> {
  const vorhanden = await gespeichert(anfrage);
  if (vorhanden) return vorhanden;
  try {
    return await fetch(anfrage);
  } catch (ohneNetz) {
    // The entry page finds the files beside it only from its own address.
    const umleiten = anfrage.mode === 'navigate' && (await gespeichert(EINSTIEG));
    if (umleiten) return Response.redirect(EINSTIEG);
    throw ohneNetz;
  }
}

/**
 * The same file is asked for with other headers than it was stored with. An update that broke off may have
 * left the files of an older build, whose entry page would ask for parts that are no longer there.
 */
async function gespeichert(was: Request | string): Promise<Response | undefined> {
  const eigene = await caches.match(was, { ignoreVary: true, cacheName: ABLAGE });
  return eigene ?? caches.match(was, { ignoreVary: true });
}

async function nachVornHolen(): Promise<void> {
  const fenster = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  // Another application may live beside this one at the same server.
  const eigenes = fenster.find(({ url }) => url.startsWith(self.registration.scope));
  await (eigenes ? eigenes.focus() : self.clients.openWindow('./'));
}

function vollstaendig(adresse: string): string {
  return new URL(adresse, self.location.href).href;
}
