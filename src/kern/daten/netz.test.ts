/*
 * Runs `standardHoleJson` against local HTTP servers, each started by `dienst` with its own
 * answer, and once without any `fetch`.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, expect, test, vi } from 'vitest';
import { standardHoleJson } from './netz.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

async function dienst(antworten: (antwort: ServerResponse) => void): Promise<string> {
  // Port 0 lets the system pick a free one, known only after `listening`.
  const server = createServer((_, antwort) => antworten(antwort)).listen(0, '127.0.0.1');
  await new Promise((weiter) => server.once('listening', weiter));
  // An open server would otherwise keep the process alive.
  server.unref();
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
}

test('an answer is decoded; one that refuses carries its status', async () => {
  const gut = await dienst((antwort) => antwort.end('{"ort":"Kiel"}'));
  expect(await standardHoleJson(gut)).toEqual({ ort: 'Kiel' });
  const fort = await dienst((antwort) => antwort.writeHead(404).end('{}'));
  await expect(standardHoleJson(fort)).rejects.toMatchObject({
    message: 'Antwort 404',
    status: 404,
  });
});

test('an answer that stalls after its beginning is given up', async () => {
  const zeitgrenze = AbortSignal.timeout;
  // Shrinks the limit from 20,000 ms to 100 ms; calling `AbortSignal.timeout` here instead of the
  // kept original would call the mock again.
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => zeitgrenze(ms / 200));
  // The headers arrive but the body never ends, so the limit has to strike while the body is read.
  const url = await dienst((antwort) => antwort.writeHead(200).write('{"ort":'));
  await expect(standardHoleJson(url)).rejects.toMatchObject({ name: 'TimeoutError' });
});

test('without an HTTP client there is no network', async () => {
  vi.stubGlobal('fetch', undefined);
  await expect(standardHoleJson('http://localhost/')).rejects.toThrow('Kein Netz verfügbar.');
});
