/*
 * Runs several simulated devices of one account against a shared test network and checks which key
 * pair they end up with. The network lives for the whole run, while the address and the
 * disturbance are set afresh before each test. Through `stoerung` a test can step between a device
 * and the service, and `anfragen` shows what was really sent.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { Daten } from '../../daten.ts';
import { Leihnetz } from '../beispiele/leihe.ts';

const WORT = 'Sturmvogel 7';

let netz: Leihnetz;
let email: string;
let nummer = 0;

beforeAll(async () => {
  netz = await Leihnetz.knuepfen();
});
afterAll(() => netz.beenden());
beforeEach(() => {
  // A fresh address, kim-0, kim-1 and so on, keeps a key from an earlier test out of the next one,
  // as the service is shared.
  email = `kim-${nummer++}@example.org`;
  netz.stoerung = (_, tun) => tun();
});

/**
 * Gives the bare status on success and the whole answer on failure, so one comparison covers
 * either case.
 */
async function sichern(tuer: Daten, neu = false) {
  const antwort = await tuer.leihSchluesselSichern({ neu });
  return antwort.ok ? antwort.status : antwort;
}

async function schluessel(tuer: Daten) {
  return (await tuer.rcGeraet()).leihSchluessel;
}

test('devices with the same keyword share one key, which the service cannot read', async () => {
  const [handy, tablet] = [await netz.geraet(email, WORT), await netz.geraet(email, WORT)];
  expect([await sichern(handy), await sichern(tablet)]).toEqual(['bereit', 'bereit']);
  const eigener = await schluessel(handy);
  // Also fails if there is no key, so the comparison below can't pass with two missing ones.
  expect(eigener?.privat).toMatch(/^MII/);
  expect(await schluessel(tablet)).toEqual(eigener);
  expect(JSON.stringify(netz.anfragen)).not.toContain(eigener?.privat);
});

test('without a keyword the last device has the key, and the one before keeps its own', async () => {
  const [handy, tablet] = [await netz.geraet(email), await netz.geraet(email)];
  await sichern(handy);
  const eigener = await schluessel(handy);
  // The order matters: the tablet replaces the pair first, and only then does the phone find a
  // foreign one.
  expect([await sichern(tablet), await sichern(handy)]).toEqual(['bereit', 'anderesGeraet']);
  expect(await schluessel(handy)).toEqual(eigener);
});

test('a keyword that is set or changed later seals the same key anew', async () => {
  const handy = await netz.geraet(email);
  await sichern(handy);
  const eigener = await schluessel(handy);
  for (const wort of [WORT, 'Albatros 12']) {
    await handy.geheimWortSetzen(wort);
    const neues = await netz.geraet(email, wort);
    // Polled, as the newly sealed key need not be at the service the moment the keyword is set.
    await expect.poll(() => sichern(neues)).toBe('bereit');
    expect(await schluessel(neues)).toEqual(eigener);
  }
});

test('whoever lacks the keyword can go on with a new key', async () => {
  const [handy, tablet] = [await netz.geraet(email, WORT), await netz.geraet(email, 'Albatros 12')];
  await sichern(handy);
  expect(await sichern(tablet)).toBe('wortFehlt');
  expect(await schluessel(tablet)).toBeUndefined();
  expect(await sichern(tablet, true)).toBe('bereit');
  expect((await schluessel(tablet))?.['fp']).not.toBe((await schluessel(handy))?.['fp']);
  expect(await sichern(handy)).toBe('wortFehlt');
});

test('a key whose answer was lost is this device’s own at the next run', async () => {
  const handy = await netz.geraet(email);
  netz.stoerung = async (ruf, tun) => {
    // The service handles the request before the answer is thrown away, so it has the pair while
    // the device sees a failure.
    const antwort = await tun();
    if (ruf === 'POST /leihschluessel') throw new TypeError('Failed to fetch');
    return antwort;
  };
  expect(await sichern(handy)).toMatchObject({ ok: false });
  netz.stoerung = (_, tun) => tun();
  expect(await sichern(handy)).toBe('bereit');
  // A last request that only reads proves that the pair was recognised and not uploaded a second
  // time.
  expect(netz.anfragen.at(-1)?.ruf).toBe('GET /leihschluessel');
});

test('who signs out meanwhile keeps no key, and a page in place of the service makes none', async () => {
  const handy = await netz.geraet(email);
  netz.stoerung = async () => ({});
  expect(await sichern(handy)).toMatchObject({ ok: false });
  netz.stoerung = async (ruf, tun) => {
    const antwort = await tun();
    // Signing out falls between the service's acceptance and the device's own write, which must
    // then store nothing.
    if (ruf === 'POST /leihschluessel') await handy.kontoAbmelden();
    return antwort;
  };
  expect(await sichern(handy)).toMatchObject({ ok: false });
  expect(await schluessel(handy)).toBeNull();
  expect(await sichern(handy)).toEqual({ ok: false });
});
