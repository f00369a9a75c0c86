/*
 * Drives the offline page from click to message: a complete fetch and its deletion, failures, a
 * record whose tiles are missing, and two activities that compete for one fetch. Where tiles are
 * needed, `server` replaces the request function of the tile storage and holds back its answers
 * until `frei` is called, so that a test can look at a fetch while it is running. Results are
 * polled, because a click returns before the work behind it is done.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import {
  finde,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
  wurzel,
} from '../../../anwendung/beispiele/seiten.ts';
import { leererCache } from '../../daten/beispiele/kacheln.ts';
import { reiseMitRoute } from '../../daten/beispiele/reise.ts';
import { CACHE_NAME } from '../../regeln/kartenablage.ts';
import { ablage } from '../ablage.ts';

const adresse = (id: string) => `#/aktivitaet/${id}/karte/offline`;
const KEINE = 'Für diese Aktivität ist noch keine Offline-Karte im Gerät.';
const LOESCHEN = 'Offline-Karte dieser Aktivität löschen';

beforeEach(leererCache);

/** A server without sea marks, which answers once `frei` is called. */
function server() {
  // The executor of a promise runs at once, so `frei` already is the releasing function when it is
  // returned below. The empty function only satisfies the type checker.
  let frei = () => {};
  const bereit = new Promise<void>((weiter) => {
    frei = weiter;
  });
  const hole = vi.fn(async (url: string) => {
    await bereit;
    // Makes a new response for every call, because a body can be read only once.
    return new Response('bild', { status: url.includes('seamark') ? 404 : 200 });
  });
  Object.assign(ablage(), { hole, pauseMs: 0 });
  return { hole, frei };
}

test('fetches the chosen level with its sea marks, and deletes it again', async () => {
  const { id } = await reiseMitRoute(neueSeiten());
  const { hole, frei } = server();
  frei();
  await oeffnen(adresse(id));
  // Takes the number of tiles from the label of the preselected level, so the test does not depend
  // on how many tiles the sample route needs.
  const [, n] = /^Mittel.* – (\d+) Kacheln/.exec(texte('label:has(:checked)')[0] ?? '') ?? [];
  knopf('Karte jetzt holen').click();
  await expect
    .poll(() => texte('.meldung'))
    .toEqual([`Fertig: ${n} Kacheln im Gerät (${n} neu geholt, 0 waren schon da).`]);
  expect(hole).toHaveBeenLastCalledWith(expect.stringContaining('/seamark/11/'));
  // The body „bild“ has 4 bytes, so n tiles take 4 * n. The sea marks answer with 404 and add
  // nothing.
  expect(wurzel.textContent).toContain(
    `${n} Kacheln, etwa ${4 * Number(n)} Byte, zuletzt geholt am 15.06.2026.`,
  );

  const frage = vi.spyOn(window, 'confirm').mockReturnValue(true);
  onTestFinished(() => frage.mockRestore());
  knopf(LOESCHEN).click();
  await expect.poll(() => texte('.meldung')).toEqual([`${n} Kacheln gelöscht.`]);
  expect(texte('.leer')).toEqual([KEINE]);
});

test('a fetch that fails does not look like one that worked', async () => {
  const { id } = await reiseMitRoute(neueSeiten());
  // Replaces the waiting implementation altogether, so `frei` need not be called here.
  server().hole.mockRejectedValue(new Error('offline'));
  await oeffnen(adresse(id));
  knopf('Karte jetzt holen').click();
  await expect
    .poll(() => texte('.meldung[data-zustand=warnung]').join())
    .toMatch(/^Die Kacheln konnten nicht geholt werden.* 0 Kacheln sind im Gerät\.$/);
});

test.each(['a tile', 'the record of the tiles'])(
  'a device without room for %s says so, and gets back what the map took',
  async (wofuer) => {
    const tuer = neueSeiten();
    const { id } = await reiseMitRoute(tuer);
    server().frei();
    const voll = () => Promise.reject(new DOMException('', 'QuotaExceededError'));
    const cache = await caches.open(CACHE_NAME);
    if (wofuer === 'a tile') {
      // Bound before the spy is set, so it still reaches the real `put`.
      const put = cache.put.bind(cache);
      const einige = vi.spyOn(Cache.prototype, 'put').mockImplementation(voll);
      // The first two tiles are really stored and the third finds no room. Without those two, the
      // empty cache at the end would not show that anything had been given back.
      einige.mockImplementationOnce(put).mockImplementationOnce(put);
    } else vi.spyOn(tuer, 'karteMerken').mockImplementation(voll);
    await oeffnen(adresse(id));
    knopf('Karte jetzt holen').click();
    await expect
      .poll(() => texte('.meldung[data-zustand=warnung]').join())
      .toMatch(
        /^Auf diesem Gerät ist nicht genug Speicherplatz frei\..* 0 Kacheln sind im Gerät\.$/,
      );
    expect(await cache.keys()).toEqual([]);
  },
);

test('promises only the tiles that this device really has', async () => {
  const tuer = neueSeiten();
  const { id } = await reiseMitRoute(tuer);
  // Records two tiles with 4096 bytes while the cache holds neither of them.
  await tuer.karteMerken(id, 'grob', ['5/16/10', '5/17/10'], 4096);
  await oeffnen(adresse(id));
  expect(texte('.leer')).toEqual([KEINE]);
  // The record can still be deleted, although none of its tiles is there.
  expect(knopf(LOESCHEN)).toBeTruthy();

  server().frei();
  // Now one of the two recorded tiles exists, so the page promises half of the recorded size: 4096
  // * 1 / 2 = 2048 bytes, shown as 2 KB.
  await ablage().holen([{ z: 5, x: 16, y: 10 }]);
  await oeffnen(adresse(id));
  expect(wurzel.textContent).toContain('1 Kachel, etwa 2 KB');
});

test('one fetch runs at a time, can be stopped from any such page, and rebuilds only its own', async () => {
  const tuer = neueSeiten();
  const erste = await reiseMitRoute(tuer);
  const zweite = await reiseMitRoute(tuer, {
    bezeichnung: 'Ausflug',
    fahrzeugArt: 'wohnmobil',
    verantwortlichId: erste.personId,
  });
  const { hole, frei } = server();
  await oeffnen(adresse(erste.id));
  knopf('Karte jetzt holen').click();
  // Two requests are now under way and wait for `frei`, so the fetch is certain to be running when
  // the other page opens.
  await expect.poll(() => hole.mock.calls.length).toBe(2);

  await oeffnen(adresse(zweite.id));
  const [holen, titel] = [knopf('Karte jetzt holen'), finde('h1')];
  expect(holen.disabled).toBe(true);
  expect(texte('.karte-status')[0]).toContain('„Sommertörn“');
  // Stops before the answers are released. The two requests that were already sent still count for
  // the first activity, and no third one follows.
  knopf('Abbrechen').click();
  frei();
  await expect.poll(() => holen.disabled).toBe(false);
  // The heading is still the same element and there is no message: the end of the other activity's
  // fetch only reset the buttons here.
  expect([titel.isConnected, texte('.meldung')]).toEqual([true, []]);
  expect(await tuer.karteInfo(erste.id)).toMatchObject({ anzahl: 2 });
  expect(hole).toHaveBeenCalledTimes(2);
});

test('without route and places there is nothing to fetch', async () => {
  const { id } = await laufendeReise(neueSeiten());
  await oeffnen(adresse(id));
  expect(texte('[role=alert]')[0]).toMatch(/^Es gibt noch keine Punkte/);
  expect(texte('button')).toEqual([]);
});
