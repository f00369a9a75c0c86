/*
 * Plays the watch through between several devices of one account, against a test service that runs
 * for the whole file. angemeldet signs each device in through the service, and wachdokument stores
 * a watch that names its device as waechter. Where the network has to fail, kontoAnfrage is
 * replaced for certain paths only, so that the sign-in still works. Devices share one account
 * unless a test gives another email, so what one test leaves at the service can be there in the
 * next.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Testdienst } from '../../../../dienst/beispiele/dienst.ts';
import { gelungen, neueTuer, offenesFach } from '../../../anwendung/beispiele/tuer.ts';
import { segeltoern } from '../../../cockpit/daten/seemannschaft/beispiele/segeltoern.ts';
import type { Daten } from '../../../daten.ts';
import type { DatenOptionen } from '../../../kern/daten/daten.ts';
import { kontoAnfrageStandard } from '../../../konto/daten/anfrage.ts';
import * as Wache from '../../regeln/wache/index.ts';
import * as Wiederfinden from '../../regeln/wiederfinden/index.ts';

const MITTE = { breite: 54.5, laenge: 10 };

let dienst: Testdienst;

beforeAll(async () => {
  dienst = await Testdienst.starten();
});
afterAll(() => dienst.beenden());

/**
 * A tuer that is passed in keeps its data, such as the trip of segeltoern, and optionen is then
 * not used. The code for the sign-in comes back in the service's own answer.
 */
async function angemeldet(
  optionen: DatenOptionen = {},
  tuer?: Daten,
  email = 'anna@example.org',
): Promise<Daten> {
  const geraet = tuer ?? neueTuer(undefined, optionen);
  Object.assign(geraet, { geheimfach: offenesFach() });
  gelungen(await geraet.kontoDienstSpeichern(dienst.adresse));
  const { entwicklungsCode } = gelungen(await geraet.kontoCodeAnfordern({ email }));
  gelungen(await geraet.kontoCodePruefen({ email, code: entwicklungsCode }));
  return geraet;
}

async function wachdokument(tuer: Daten, aktId: string, mehr: object = {}) {
  const id = Wache.id(aktId);
  const waechter = await tuer.geraetKennung();
  // mehr comes last, so a test can override any field, waechter included.
  const w = { ...Wache.neu('anker', MITTE, 30, { zeitMs: 5 }), id, waechter, ...mehr };
  await tuer.einstellungSchreiben(w);
  return w as Wache.Wachdokument;
}

test('where a lost boat is, only a device with the same keyword sees', async () => {
  const [boot, handy, anderes] = [await angemeldet(), await angemeldet(), await angemeldet()];
  // The third device stays without a keyword at first and gets a different one later, which gives
  // the two reasons wort_fehlt and wort_anders.
  for (const geraet of [boot, handy]) gelungen(await geraet.geheimWortSetzen('Möwe am Anker'));
  // A thousandth of a degree of latitude is about 111 metres, far outside the radius of 30.
  const fix = { breite: 54.501, laenge: 10, zeitMs: 9 };
  const paket = Wiederfinden.paket(
    Wache.neu('anker', MITTE, 30),
    'ak-1',
    Wiederfinden.punktDazu([], fix),
    fix,
  );
  // The 7 is the alarmAm by which the alarm is found again, and by which it is ended below.
  expect(await boot.wachePositionSenden(paket, 7)).toEqual({ ok: true, beendet: false });
  expect((await handy.wacheLagen()).lagen).toMatchObject([{ alarmAm: 7, paket, grund: null }]);
  expect((await anderes.wacheLagen()).lagen).toMatchObject([{ paket: null, grund: 'wort_fehlt' }]);
  gelungen(await anderes.geheimWortSetzen('ein anderes Wort'));
  expect((await anderes.wacheLagen()).lagen).toMatchObject([{ grund: 'wort_anders' }]);
  // A device does not see its own alarm in the list.
  expect((await boot.wacheLagen()).lagen).toEqual([]);
  const geraet = await boot.geraetKennung();
  await handy.wacheFernBeenden(geraet, 7);
  // The boat hears of the end in the answer to its next position, without asking for it.
  expect(await boot.wachePositionSenden(paket, 7)).toEqual({ ok: true, beendet: true });
});

test('a watch ends from afar only when its device can learn of it', async () => {
  const { tuer: boot, id } = await segeltoern();
  await angemeldet({}, boot);
  const handy = await angemeldet();
  // Neither ueberwachen nor a reported alarm: the attempt is refused before the service is told to
  // end anything.
  const stumm = await wachdokument(boot, id);
  expect(await handy.wacheFernBeendenMelden(stumm, null, id)).toMatchObject({
    ok: false,
    fehler: expect.stringContaining('lässt sich aus der Ferne nicht beenden'),
  });
  const ueberwacht = await wachdokument(boot, id, { ueberwachen: true });
  // The second device needs its own copy, as a synchronisation would bring it, or there would be
  // nothing to switch off.
  await handy.einstellungSchreiben({ ...ueberwacht, id: Wache.id(id) });
  expect(await handy.wacheFernBeendenMelden(ueberwacht, null, id)).toMatchObject({
    ok: true,
    text: expect.stringContaining('bis zu 5 Minuten'),
  });
  expect(await handy.einstellungLesen(Wache.id(id))).toMatchObject({ an: false });
  // The sign of life must carry the seit of the ended watch, since that is what the end was sent
  // with.
  expect(await boot.wacheLebenSenden(ueberwacht.seit, id)).toEqual({ ok: true, beendet: true });
});

test('an end that could not be told waits, and goes out before the next sign of life', async () => {
  let netz = false;
  const gesendet: string[] = [];
  const tuer = await angemeldet({
    kontoAnfrage: (url, ...rest) => {
      // Only watch paths fail, and a failed request is not noted in gesendet.
      if (!netz && url.includes('/wache/')) return Promise.reject(new TypeError('Failed to fetch'));
      gesendet.push(url.replace(dienst.adresse, ''));
      return kontoAnfrageStandard(url, ...rest);
    },
  });
  await tuer.wacheLebenEnde('ge-1', 1);
  // A later end of the same device replaces the earlier one, so only seit 2 is left waiting.
  await tuer.wacheLebenEnde('ge-1', 2);
  await tuer.wacheFernBeenden('ge-1', 3);
  expect((await tuer.rcGeraet()).wacheAbOffen).toEqual([{ geraet: 'ge-1', seit: 2 }]);
  netz = true;
  await tuer.wacheLebenSenden(4, '');
  // Ends of watches go first, then ends of alarms, and the sign of life last. Sent earlier, it
  // could be overtaken by an old end.
  expect(gesendet.slice(-3)).toEqual(['/wache/ab', '/wache/beenden', '/wache/lebt']);
  expect(await tuer.rcGeraet()).toMatchObject({ wacheAbOffen: [], wacheAlarmendeOffen: [] });

  // A full device keeps none, so it tells the end at once.
  vi.spyOn(tuer.speicher, 'mehrereSpeichern').mockRejectedValue(
    new DOMException('', 'QuotaExceededError'),
  );
  await tuer.wacheLebenEnde('ge-1', 5);
  // The queue was emptied above and nothing can be saved, so this request can only be the direct
  // one.
  expect(gesendet.at(-1)).toBe('/wache/ab');
});

// 4 is the first attempt and three repeats. 429 is final, so it stays at one; undefined stands for
// a failure without a status.
test.each([
  [503, 4],
  [429, 1],
  [undefined, 4],
  // The page that a harbour's network puts in place of every answer.
  [200, 4],
])('an alarm that is answered with %s goes out %i times', async (status, mal) => {
  // setImmediate must stay real, because the loop below uses it to let waiting promises go on.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const kontoAnfrage = vi.fn(async (url: string, ...rest: [string, string, unknown]) => {
    if (!url.endsWith('/alarm/senden')) return kontoAnfrageStandard(url, ...rest);
    // An answer without ok counts as a failure, although no error was thrown.
    if (status === 200) return {};
    throw Object.assign(new Error('nein'), { status });
  });
  const tuer = await angemeldet({ kontoAnfrage });
  expect(await tuer.alarmSenden({ aktId: '', art: 'anker' })).toMatchObject({ ok: false });
  // Three rounds use up the repeats; the other two would show one too many.
  for (let i = 0; i < 5; i++) {
    vi.advanceTimersByTime(30_000);
    // The repeat must have failed and set its next timer before the clock moves on.
    await new Promise((weiter) => setImmediate(weiter));
    await new Promise((weiter) => setImmediate(weiter));
  }
  const alarme = kontoAnfrage.mock.calls.filter(([url]) => url.endsWith('/alarm/senden'));
  expect(alarme).toHaveLength(mal);
  vi.useRealTimers();
});

test.each(['boot', 'handy'])(
  'the end from afar outlives an alarm that is saved once more, and asks nobody; first in the net: %s',
  async (erster) => {
    const { tuer: boot, id } = await segeltoern();
    // Each run has its own account, so the two orders do not disturb each other.
    const email = `${erster}@example.org`;
    await angemeldet({}, boot, email);
    const handy = await angemeldet({}, undefined, email);
    const alarm = { ...MITTE, zeitMs: 7, abstand: 80 };
    const w = await wachdokument(boot, id, { ueberwachen: true, alarm });
    // Both devices start from the same synchronised state, so what follows is a real clash.
    for (const geraet of [boot, handy]) gelungen(await geraet.abgleichAusfuehren());
    await handy.wacheAendern(id, (dort) => dort && Wache.ausschalten(dort));
    // The boat does not know of the end yet and saves its alarm again with a greater distance,
    // later than the other device switched off.
    await boot.einstellungSchreiben({ ...w, id: Wache.id(id), alarm: { ...alarm, abstand: 200 } });
    const reihe = erster === 'boot' ? [boot, handy] : [handy, boot];
    // Two rounds, because the device that goes first can fetch the other's change only in the
    // second.
    for (const geraet of [...reihe, ...reihe]) gelungen(await geraet.abgleichAusfuehren());
    for (const geraet of reihe) {
      expect(await geraet.wacheDokument(id)).toMatchObject({ an: false, alarm: null });
      // The clash must settle by itself: an entry here would be left for the user to decide.
      expect((await geraet.abgleichLesen()).konflikte).toEqual([]);
    }
  },
);
