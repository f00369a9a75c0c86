/*
 * Checks what kontoSenden puts on the wire, how it words failures, and which service addresses are
 * accepted. The helper senden replaces the global fetch, makes one call on a fresh device and
 * returns the result together with the recorded request.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { neueTuer, offenesFach } from '../../anwendung/beispiele/tuer.ts';
import { VERSION } from '../../kern/regeln/programm/version.ts';
import * as Konto from '../regeln/konto.ts';

afterEach(() => vi.unstubAllGlobals());

/**
 * The token and address are written straight into the document, so no sign-in is needed. The
 * answer is a function, so a row can also reject.
 */
async function senden(antwort: () => Response | Promise<Response>, pfad = '/route/planen') {
  const netz = vi.fn(async (_url: string, _anfrage: RequestInit) => antwort());
  vi.stubGlobal('fetch', netz);
  const tuer = neueTuer(undefined, { geheimfach: offenesFach() });
  await tuer.rcSchreiben({ kontoToken: 'zeichen', kontoDienstUrl: 'https://dienst.example' });
  return { ergebnis: await tuer.kontoSenden('POST', pfad, { a: 1 }), anfrage: netz.mock.calls[0] };
}

test('a call carries version and token, but signing in goes without the token', async () => {
  const { ergebnis, anfrage } = await senden(() => Response.json({ b: 2 }));
  expect(ergebnis).toEqual({ ok: true, json: { b: 2 } });
  expect(anfrage).toMatchObject([
    `https://dienst.example/route/planen?app=${VERSION}`,
    { method: 'POST', headers: { Authorization: 'Bearer zeichen' } },
  ]);
  expect(await new Response(anfrage?.[1].body).text()).toBe('{"a":1}');
  // The query must not hide that this is a sign-in path. A body that isn't JSON counts as an empty
  // object.
  const anmelden = await senden(() => new Response('kein JSON'), '/konto/anmelden?x=1');
  expect(anmelden.ergebnis).toEqual({ ok: true, json: {} });
  expect(anmelden.anfrage?.[1].headers).toEqual({ 'Content-Type': 'application/json' });
});

/**
 * Raised while the body is read, so the time limit is tested after the headers have arrived.
 */
const ZU_SPAET = new DOMException('', 'TimeoutError');

test.each([
  [() => Response.json({ error: 'Nein.', feld: 'email' }, { status: 400 }), /^Nein\.$/],
  [
    () => Response.json({ error: 'Nein.', appZuAlt: true }, { status: 400 }),
    /zuerst aktualisieren/,
  ],
  [() => Response.json({ error: 'Fremde App-Adresse' }, { status: 403 }), /ERLAUBTE_URSPRUENGE/],
  [() => new Response('', { status: 500 }), /nicht ausführen: Antwort 500$/],
  [
    () => new Response(new ReadableStream({ pull: (strom) => strom.error(ZU_SPAET) })),
    /zu lange gebraucht/,
  ],
  [() => Promise.reject(new TypeError('Failed to fetch')), /Keine Verbindung/],
])('failure %# is told as %s', async (antwort, text) => {
  expect((await senden(antwort)).ergebnis).toMatchObject({
    ok: false,
    fehler: expect.stringMatching(text),
  });
});

// The host is lower-cased, the path keeps its case, and everything from /konto on is cut. Plain
// http passes for localhost itself, but not for a host that merely begins with it.
test.each([
  ['HTTPS://Dienst.Example/Api/konto/anmelden?x#y', 'https://dienst.example/Api'],
  ['http://localhost:8787/', 'http://localhost:8787'],
  [Konto.STANDARD_DIENST, Konto.STANDARD_DIENST],
  ['http://localhost.example', false],
  ['https://anna@dienst.example', false],
  ['https://dienst', false],
])('the address %s is %s', (roh, url) => {
  const adresse = Konto.dienstAdresse(roh);
  expect(adresse.ok && adresse.url).toBe(url);
});
