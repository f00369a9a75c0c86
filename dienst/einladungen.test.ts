/*
 * Runs the two lending calls straight on a database in memory, with twenty vehicles at once, and
 * watches what other accounts get meanwhile. The helper rufen starts a call and, until it has
 * settled, keeps queuing for turns as somebody else; the number of those turns is the measure of
 * fairness. A mocked clock makes the work look slow, so the call has to give way often. Halfway, a
 * test can change the data, which shows whether a half-finished invitation leaves anything behind.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { satzSchreiben } from './bestand.ts';
import { Datenbank } from './datenbank.ts';
import { Geheimnisse } from './geheimnisse.ts';
import type { Konto, Tafel } from './ruf.ts';
import { einladungen } from './rufe/freigaben.ts';
import { anDerReihe, RUNDE_MS } from './runden.ts';

const FAHRZEUGE = Array.from({ length: 20 }, (_, i) => `fz-${i}`);
const EINLADUNG = {
  ...{ fahrzeugIds: FAHRZEUGE, email: 'kim@example.org', ab: '2026-07-10', bis: '2026-07-20' },
  ...{ nachweisArt: 'SBF See', rechte: 'mitnutzen', gastName: 'Kim', bestaetigt: true },
};

let db: Datenbank;
const geheim = new Geheimnisse('x');
const schreiben = (id: string, mehr: object = {}) =>
  satzSchreiben(db, 'anna', 'fahrzeuge', id, JSON.stringify({ id, ...mehr }));
const verliehene = (wo = 'true') => db.alle(`SELECT id FROM freigaben WHERE ${wo}`).length;

beforeEach(() => {
  db = new Datenbank(null);
  for (const id of ['anna', 'kim']) {
    const sql = "INSERT INTO konten (id, email, datenraum, epoche) VALUES (?, ?, '', '')";
    db.tun(sql, id, `${id}@example.org`);
  }
  for (const id of FAHRZEUGE) schreiben(id);
  // As if each step took more than half a round.
  let uhr = 0;
  // Two readings in a row lie 1.2 rounds apart, so code that measures its round by this clock
  // finds it used up at once.
  vi.spyOn(performance, 'now').mockImplementation(() => {
    uhr += 0.6 * RUNDE_MS;
    return uhr;
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  db.schliessen();
});

/** Calls as one account, and counts the turns that others have meanwhile. */
async function rufen(
  name: 'einladen' | 'annehmen',
  wer: string,
  werte: Tafel,
  dazwischen = () => {},
): Promise<{ antwort: Tafel; anderer: number }> {
  const konto = db.eine<Konto>('SELECT * FROM konten WHERE id = ?', wer) as Konto;
  const ruf = {
    ...{ db, geheim, werte, wer, konto, anbieter: {}, woher: '', bytes: Buffer.alloc(0) },
    ...{ jetzt: () => Date.parse('2026-07-01T10:00:00Z'), suche: new URLSearchParams() },
  };
  let [fertig, anderer] = [false, 0];
  // The async wrapper turns an error thrown before the first await into a rejection as well.
  const laeuft = (async () => einladungen[`POST /freigabe/${name}`]?.(ruf) as Promise<Tafel>)();
  // This side branch swallows a rejection so that it isn't reported as unhandled while the loop
  // still runs. The await at the end still throws it.
  laeuft
    .finally(() => {
      fertig = true;
    })
    .catch(() => {});
  for (; !fertig; anderer++) {
    await anDerReihe('jemand');
    // With twenty vehicles this is after the eleventh turn, while the call is still under way.
    if (anderer === FAHRZEUGE.length / 2) dazwischen();
  }
  return { antwort: await laeuft, anderer };
}

test('others have their turn while many vehicles are lent and taken at once', async () => {
  const eingeladen = await rufen('einladen', 'anna', EINLADUNG);
  expect(eingeladen.anderer).toBeGreaterThan(FAHRZEUGE.length);
  const code = eingeladen.antwort['entwicklungsCode'];
  const angenommen = await rufen('annehmen', 'kim', { code });
  expect(angenommen.anderer).toBeGreaterThan(FAHRZEUGE.length);
  expect(verliehene("gast = 'kim'")).toBe(FAHRZEUGE.length);
});

test('all vehicles of an invitation are lent or none, also when one is sold meanwhile', async () => {
  const verkaufen = () => schreiben('fz-0', { abgabe: { art: 'verkauft' } });
  await expect(rufen('einladen', 'anna', EINLADUNG, verkaufen)).rejects.toThrow('Dienst');
  expect(verliehene()).toBe(0);
});
