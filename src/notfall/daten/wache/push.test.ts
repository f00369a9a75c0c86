/*
 * Checks how a device registers for push messages, in a browser and in the shell, and what it does
 * when the service or the user does not go along. angemeldet gives a signed-in device with a
 * replaced account service that notes registrations in ziele; imBrowser and inHuelle supply the
 * surroundings. The tests compare the returned result with ziele, because a refusal must also
 * leave nothing registered.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { inHuelle } from '../../../anwendung/beispiele/huelle.ts';
import { neueTuer, offenesFach } from '../../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../../anwendung/beispiele/uhr.ts';

// Otherwise the browser of one test would still be there in the next.
afterEach(() => void vi.unstubAllGlobals());

/** A device whose service answers to the question for its keys, and takes every address. */
async function angemeldet(schluessel: object | null) {
  const uhr = new Uhr();
  const ziele: unknown[] = [];
  const kontoAnfrage = async (url: string, _methode: string, _token: string, body: unknown) => {
    // Registrations are noted before schluessel is looked at, so an Error given there hits only
    // the other requests.
    if (url.endsWith('/push/anmelden')) ziele.push(body);
    else if (schluessel instanceof Error) throw schluessel;
    // null is passed on as it is and stands for an answer that does not come from the service.
    return schluessel && { ok: true, ...schluessel };
  };
  const tuer = neueTuer(undefined, { jetzt: uhr.jetzt, kontoAnfrage });
  Object.assign(tuer, { geheimfach: offenesFach() });
  await tuer.rcSchreiben({ kontoToken: 'geheim', kontoSeit: uhr.jetzt() });
  return { tuer, uhr, ziele };
}

/**
 * ANMELDUNG is declared further down; that works because the default function reads it only when
 * it is called.
 */
function imBrowser({ erlaubt = 'granted', subscribe = vi.fn(async () => ANMELDUNG) } = {}) {
  const unsubscribe = vi.fn(async () => true);
  const pushManager = { subscribe, getSubscription: async () => ({ unsubscribe }) };
  vi.stubGlobal('navigator', { serviceWorker: { ready: Promise.resolve({ pushManager }) } });
  // pushAnmelden only asks whether this name exists, so an empty class will do.
  vi.stubGlobal('PushManager', class {});
  vi.stubGlobal('Notification', { requestPermission: async () => erlaubt });
  return { subscribe, unsubscribe };
}

const ANMELDUNG = { endpoint: 'https://push.example/1' };

test('a browser registers its address, which counts for this sign-in alone', async () => {
  const { tuer, uhr, ziele } = await angemeldet({ vapid: 'BKey' });
  const { unsubscribe } = imBrowser();
  expect(await tuer.pushAnmelden()).toEqual({ ok: true });
  // toMatchObject also compares the length of the list, so this proves exactly one registration.
  expect(ziele).toMatchObject([{ art: 'web', ziel: ANMELDUNG.endpoint }]);
  expect(unsubscribe).not.toHaveBeenCalled();
  expect(await tuer.pushStatus()).toMatchObject({ art: 'web', angemeldetAm: expect.any(Number) });
  uhr.weiter({ minuten: 1 });
  // Stands for a new sign-in one minute after the registration. The stored time is now older than
  // kontoSeit, so it no longer counts, although the account is there.
  await tuer.rcSchreiben({ kontoSeit: uhr.jetzt() });
  expect(await tuer.pushStatus()).toMatchObject({ art: null, angemeldetAm: null, konto: true });
});

test('an address that was made with another key of the service gives way', async () => {
  const { tuer, ziele } = await angemeldet({ vapid: 'BNeu' });
  // Only the first call fails; the second, after unsubscribe, gets the address.
  const subscribe = vi.fn(async () => ANMELDUNG).mockRejectedValueOnce(new Error('another key'));
  const { unsubscribe } = imBrowser({ subscribe });
  expect(await tuer.pushAnmelden()).toEqual({ ok: true });
  expect(unsubscribe).toHaveBeenCalledOnce();
  expect(ziele).toHaveLength(1);
});

// The first three rows fail at the question for the key, the last at the permission. In the second
// row fcm is there, but a browser needs vapid, so it does not help.
test.each([
  ['is too old', Object.assign(new Error(), { status: 404 }), {}, 'Stand 13h nötig'],
  ['has no key', { fcm: true, vapid: '' }, {}, 'noch keinen Push-Schlüssel'],
  ['is a page of the harbour', null, {}, 'Der Dienst hat nicht geantwortet.'],
  ['may not tell', { vapid: 'BKey' }, { erlaubt: 'denied' }, 'sind für Drovalin nicht erlaubt'],
])('when the service %s, nothing is registered', async (_, schluessel, browser, text) => {
  const { tuer, ziele } = await angemeldet(schluessel);
  imBrowser(browser);
  expect(await tuer.pushAnmelden()).toEqual({ ok: false, fehler: expect.stringContaining(text) });
  expect(ziele).toEqual([]);
  expect((await tuer.pushStatus()).angemeldetAm).toBeNull();
});

test('the shell renews its address at the start, and asks nobody for it', async () => {
  // erlaubnis reads this variable at each call, so the test can grant the permission later.
  let zustand = 'prompt';
  const erlaubnisErfragen = vi.fn(async () => ({ zustand: 'granted' }));
  const melder = new Map<string, (nachricht: object) => void>();
  inHuelle({
    Nachrichten: {
      erlaubnis: async () => ({ zustand }),
      erlaubnisErfragen,
      kanalAnlegen: async () => {},
      // The token comes by an event and not as a return value. The listener is kept here, so
      // anmelden can deliver only if somebody listened before.
      async horchen(ereignis: string, melden: (nachricht: object) => void) {
        melder.set(ereignis, melden);
        return { entfernen() {} };
      },
      anmelden: async () => melder.get('anmeldung')?.({ token: 'fcm-1' }),
    },
  });
  const { tuer, ziele } = await angemeldet({ fcm: true });
  expect(await tuer.pushAuffrischen()).toEqual({ ok: false, uebersprungen: true });
  zustand = 'granted';
  expect(await tuer.pushAuffrischen()).toEqual({ ok: true });
  expect(ziele).toMatchObject([{ art: 'fcm', ziel: 'fcm-1' }]);
  expect(erlaubnisErfragen).not.toHaveBeenCalled();
  // The permission is still granted, so only the missing sign-in can be the reason for skipping.
  await tuer.rcSchreiben({ kontoToken: null });
  expect(await tuer.pushAuffrischen()).toEqual({ ok: false, uebersprungen: true });
});

// Only a service that has no key and says mail: false warns nobody. An unknown answer to either
// question counts as yes.
test.each([
  ['neither notifies nor writes', { vapid: '' }, { mail: false }, false],
  ['writes', { vapid: '' }, { mail: true }, true],
  ['notifies', { vapid: 'BKey' }, { mail: false }, true],
  ['does not say', { vapid: '' }, null, true],
  ['is a page of the harbour', null, { mail: false }, true],
])('an account service that %s warns others accordingly', async (_, schluessel, dienst, warnt) => {
  const { tuer } = await angemeldet(schluessel);
  // Replaces the request to /gesundheit, which is made only when the service has named no key.
  Object.assign(tuer, { holeJson: async () => dienst });
  expect(await tuer.nachrichtenMoeglich()).toBe(warnt);
});
