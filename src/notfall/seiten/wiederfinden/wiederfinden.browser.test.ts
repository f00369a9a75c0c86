/*
 * Drives the page and its banner in a browser, with wacheLagen replaced by a mock in most tests.
 * The mock answers from a variable of this module, so a test changes what the other devices report
 * by assigning to it while the page stays open. States that follow a timer or a late answer are
 * polled for instead of being checked at once.
 */
import '../../../stil.css';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { laufendeReise } from '../../../anwendung/beispiele/reise.ts';
import {
  finde,
  folge,
  knopf,
  neueSeiten,
  oeffnen,
  texte,
} from '../../../anwendung/beispiele/seiten.ts';
import type { Daten } from '../../../daten.ts';
import { zeige } from '../../../kern/seiten/ablauf/zyklus.ts';
import { jetztMs } from '../../../kern/seiten/zustand.ts';
import type { Wachlage } from '../../daten/wache/position.ts';
import * as Wache from '../../regeln/wache/index.ts';
import { wiederfindenBannerWeg, wiederfindenPruefen } from './banner.ts';

/**
 * One point as latitude, longitude and milliseconds, the order in which the map code takes a track
 * apart.
 */
const SPUR = [[54.5, 10, Date.parse('2026-07-04T10:00:00Z')]] as const;

/**
 * Read anew at each call of the mock. Null makes the request fail, while an empty list is a good
 * answer without alarms.
 */
let lagen: Wachlage[] | null = [];

// Both the list and the banner would otherwise reach into the next test.
beforeEach(() => {
  lagen = [];
  onTestFinished(wiederfindenBannerWeg);
});

/**
 * Readable unless told otherwise, with report and fix both one second old. The last argument
 * replaces single fields, such as paket by null together with a grund.
 */
function alarm(geraet: string, weitere: Partial<Wachlage> = {}): Wachlage {
  const pos = { breite: 54.49, laenge: 9.98, zeitMs: Date.now() - 1000 };
  const mitte = { breite: 54.5, laenge: 10 };
  const paket = { aktId: 'ak-fremd', art: 'anker', radius: 50, mitte, spur: SPUR, pos } as const;
  return { geraet, alarmAm: 1, alterMs: 1000, paket, grund: null, ...weitere };
}

/**
 * The mock is in place before the first page opens, so no request slips past it.
 */
async function seiteMit(...neue: Wachlage[]): Promise<Daten> {
  lagen = neue;
  const tuer = neueSeiten();
  vi.spyOn(tuer, 'wacheLagen').mockImplementation(async () =>
    lagen ? { ok: true, lagen } : { ok: false, fehler: 'Kein Netz.', lagen: [] },
  );
  await oeffnen('#/einstellungen');
  return tuer;
}

const banner = () =>
  [...document.querySelectorAll('.wache-banner')].map(({ textContent }) => textContent);

const wiederfinden = () => oeffnen('#/wiederfinden');

test('a banner leads to the vehicle, and only an answer without an alarm takes it away', async () => {
  await seiteMit(alarm('ge-1', { paket: null, grund: 'wort_fehlt' }));
  await wiederfindenPruefen(true);
  expect(banner()).toEqual(['WACHE-ALARM · Fahrzeug auf der Karte zeigen']);
  // A failed request says nothing about the alarm, so the banner has to stay.
  lagen = null;
  await wiederfindenPruefen(true);
  expect(banner()).toHaveLength(1);
  lagen = [];
  // Without true the banner stays despite the empty list; the same list asked for with true takes
  // it away.
  await wiederfindenPruefen();
  expect(banner()).toHaveLength(1);
  await wiederfindenPruefen(true);
  expect(banner()).toEqual([]);
  // The alarm is back, but the page that shows it is open, so no banner may appear.
  lagen = [alarm('ge-1')];
  await wiederfinden();
  await wiederfindenPruefen(true);
  expect(banner()).toEqual([]);
});

test('the end of an alarm that did not get out is told again, without a change of network', async () => {
  const tuer = await seiteMit();
  await tuer.rcSchreiben({ kontoToken: 'zeichen' });
  const senden = vi.spyOn(tuer, 'kontoSenden');
  // This failure leaves the end of alarm 7 untold. The calls are cleared afterwards, so only a
  // repeated message can satisfy the poll below.
  senden.mockResolvedValue({ ok: false, fehler: 'Zeit um.', anmeldung: null } as never);
  await tuer.wacheFernBeenden('ge-1', 7);
  senden.mockClear().mockResolvedValue({ ok: true, json: { ok: true } });
  await wiederfindenPruefen(true);
  await expect
    .poll(() => senden.mock.calls)
    .toContainEqual(['POST', '/wache/beenden', { geraet: 'ge-1', alarmAm: 7 }]);
});

test('an alarm of a device without a keyword leads to what is known of its watch', async () => {
  const tuer = await seiteMit();
  const { id } = await laufendeReise(tuer);
  const zeitMs = jetztMs();
  const alarm = { zeitMs, abstand: 84 } as Wache.Wachalarm;
  // The list of the mock stays empty throughout, so the banner and the page's text can only come
  // from this stored watch with its alarm.
  const w = { ...Wache.neu('standort', { breite: 54.5, laenge: 10 }, 20, { zeitMs }), alarm };
  await tuer.einstellungSchreiben({ ...w, id: Wache.id(id), waechter: 'ge-1' });
  await wiederfindenPruefen(true);
  expect(banner()).toHaveLength(1);
  await wiederfinden();
  expect(texte('main p').join(' ')).toContain('Es sendet keine Position. Dafür braucht es');
  await folge(texte('.wachen a')[0] ?? '');
  expect(texte('main p')).toContain('Alarm ausgelöst: 84 m vom Mittelpunkt.');
});

// The unreadable alarm stands first in the list on purpose: the map has to pass over it and show
// the second.
test('of two alarms the one that opens is on the map, until its watch has ended', async () => {
  await seiteMit(alarm('ge-1', { paket: null, grund: 'wort_anders' }), alarm('ge-2'));
  await wiederfinden();
  expect(finde('.fund-ort').textContent).toBe('54.49000, 9.98000');
  expect(finde('.fund-kopf p').textContent).toMatch(
    /^Letzte Meldung \d\d:\d\d:\d\d Uhr \(vor \d+ Sekunden\)$/,
  );
  expect(finde('.leaflet-container')).toBeTruthy();
  // The next fetch brings a report that is 180,000 ms old, which must count as silence and mark
  // the line as an error.
  lagen = [alarm('ge-2', { alterMs: 3 * 60_000 })];
  await expect
    .poll(() => finde('.fund-kopf .fehler').textContent)
    .toContain('(vor 3 Minuten). Keine neue Meldung: Das Gerät ist aus, ohne GPS');
  // The device shown is missing from a good answer, which the page takes as the end of its watch.
  lagen = [];
  await expect
    .poll(() => texte('.fund-kopf p').join())
    .toContain('Die Wache wurde beendet. Es kommen keine neuen Positionen.');
});

test('on the smallest phone with the largest letters the vehicle is still on a map', async () => {
  await page.viewport(320, 568);
  document.documentElement.style.fontSize = '225%';
  onTestFinished(() => document.documentElement.removeAttribute('style'));
  await seiteMit(alarm('ge-1'));
  await wiederfinden();
  const { bottom } = finde('.fund-ort').getBoundingClientRect();
  const karte = finde('.leaflet-container').getBoundingClientRect();
  expect(karte.top).toBeGreaterThan(bottom);
  // The map may reach below the screen, so only the part above 568 counts: with its top at 400,
  // 168 pixels are visible and the test passes.
  expect(Math.min(karte.bottom, 568) - karte.top).toBeGreaterThan(120);
});

test('an alarm that does not open says why, and a list that fails can be asked again', async () => {
  await seiteMit(alarm('ge-1', { paket: null, grund: 'wort_anders' }));
  await wiederfinden();
  expect(texte('main p').join(' ')).toContain('Das Schlüsselwort auf diesem Gerät weicht');
  lagen = null;
  await wiederfinden();
  expect(texte('main p')).toContain('Kein Netz.');
  lagen = [];
  // The address does not change here, so the button itself has to bring about the new request.
  knopf('Noch einmal prüfen').click();
  await expect
    .poll(() => texte('main p'))
    .toContain('Zurzeit meldet kein anderes Gerät einen Wache-Alarm.');
});

test('whoever is not signed in is led to where he can find his vehicle', async () => {
  // No mock this time: the answer comes from the example data without an account and must carry
  // the link to sign in.
  neueSeiten();
  await wiederfinden();
  expect(texte('main p')).toContain('Kein Konto angemeldet.');
  expect(finde<HTMLAnchorElement>('main .knopfreihe a').hash).toBe('#/konto');
});

test('a network that hangs holds up no page, and the vehicle shows when its answer comes', async () => {
  const tuer = await seiteMit();
  let antworten = (_: Awaited<ReturnType<Daten['wacheLagen']>>) => {};
  vi.spyOn(tuer, 'wacheLagen').mockReturnValue(
    new Promise((antwort) => {
      // Keeps the resolve function, so the test decides when the answer arrives.
      antworten = antwort;
    }),
  );
  location.hash = '#/wiederfinden';
  // This has to return while the request is still open; if the page waited for the answer, the
  // test would hang here.
  await zeige();
  expect(texte('main p')).toEqual(['Wird geladen …']);
  antworten({ ok: true, lagen: [alarm('ge-1')] });
  await expect.poll(() => texte('.fund-ort')).toEqual(['54.49000, 9.98000']);
});

test('what was cancelled is not copied, and what cannot be shared is', async () => {
  await seiteMit(alarm('ge-1'));
  await wiederfinden();
  const kopieren = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const teilen = vi.fn().mockRejectedValue(new DOMException('', 'AbortError'));
  Object.defineProperty(navigator, 'share', { value: teilen, configurable: true });
  onTestFinished(() => {
    Reflect.deleteProperty(navigator, 'share');
  });
  knopf('Standort weitergeben').click();
  await expect.poll(() => teilen.mock.calls).toHaveLength(1);
  // This error has no name of its own, so it is told from a real failure only by the word in its
  // message.
  teilen.mockRejectedValue(new Error('Share canceled'));
  knopf('Standort weitergeben').click();
  await expect.poll(() => teilen.mock.calls).toHaveLength(2);
  expect(kopieren).not.toHaveBeenCalled();
  // Neither name nor message speaks of cancelling, so now the text has to be copied.
  teilen.mockRejectedValue(new DOMException('', 'NotAllowedError'));
  knopf('Standort weitergeben').click();
  await expect.poll(() => texte('.fund-kopf p')).toContain('Standort und Kartenlink sind kopiert.');
  expect(kopieren.mock.lastCall?.[0]).toContain('\n54.49000, 9.98000\nhttps://');
});
