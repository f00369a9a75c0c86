/*
 * Checks, in a real browser with a fake clock, the weather button and the entries that the cockpit
 * makes by itself. `mitRhythmus` stores the rhythm before the cockpit opens, cuts off the weather
 * service and sends one fix, so that a position is there. The tests then move the time with
 * `warten` or `fahren`, act through the buttons or directly through `t.tuer`, and read the logbook
 * back. Page and test share the same `tuer`, so an entry made there directly stands for one from
 * another window.
 */
import { expect, test, vi } from 'vitest';
import { finde, knopf, oeffnen, texte } from '../../anwendung/beispiele/seiten.ts';
import { idVon } from '../../anwendung/beispiele/tuer.ts';
import { bis, imCockpit, tippen, warten } from './beispiele/cockpit.ts';

/** The weather service is out of reach until `online` is called. */
async function mitRhythmus(minuten: number) {
  // The planners take the rhythm from the page as it was built, so it has to be stored before
  // that. With 0 they return at once, and the button alone asks the service.
  const t = await imCockpit('auto', { vorher: (tuer) => tuer.geraetWetterRhythmusSetzen(minuten) });
  const dienst = vi.spyOn(t.tuer, 'holeJson').mockRejectedValue(new TypeError('Failed to fetch'));
  // The hour is worked out at each call, so it follows the fake clock: at 12:04 the nearest full
  // hour is 12:00, given in seconds.
  const antwort = async () => ({
    hourly: { time: [Math.round(Date.now() / 3_600_000) * 3600], temperature_2m: [21] },
  });
  t.stehen();
  return {
    ...t,
    dienst,
    online: () => dienst.mockImplementation(antwort),
    zeiten: async (art: string) =>
      (await t.eintraege()).filter(({ artName }) => artName === art).map(({ zeit }) => zeit),
  };
}

test('the weather button says that there is no network, and otherwise reports briefly', async () => {
  const t = await mitRhythmus(0);
  expect(await tippen('Wetter')).toContain('Vermutlich ist gerade kein Netz da.');
  t.online();
  // The lookahead refuses a text that says "Wetter" a second time right after the confirmation.
  expect(await tippen('Wetter')).toMatch(/^Wetter gespeichert, 12:00 Uhr\. (?!Wetter).*21/);
  await warten(6);
  expect(texte('.meldung')).toEqual([]);

  // Without quick buttons the weather is entered from the page of events, and saving leads back to
  // the cockpit. The clock has moved six seconds, so both entries say 12:00.
  await t.tuer.geraetKnoepfeSetzen(0);
  await oeffnen(`${t.adresse}/cockpit/ereignis`);
  expect(await tippen('Wetter')).toMatch(/^Wetter gespeichert/);
  expect([location.hash, await t.zeiten('Wetter')]).toEqual([t.adresse, ['12:00', '12:00']]);
});

test('a weather service that takes its time holds back no other button', async () => {
  const t = await mitRhythmus(0);
  const antworten = vi.fn();
  // The promise stays open until the test calls `antworten`, which passes the answer on to its
  // `resolve`.
  t.dienst.mockImplementation(() => new Promise((weiter) => antworten.mockImplementation(weiter)));
  knopf('Wetter').click();
  await bis(() => t.dienst.mock.calls.length > 0);
  // A minute between the two taps tells the times apart: the weather keeps 12:00, when it was
  // asked for, although it is written after the departure of 12:01.
  await warten(60);
  expect(await tippen('Abfahrt')).toBe('Abfahrt gespeichert, 12:01 Uhr.');
  expect(texte('.tastenfeld button')).toContain('Wetter wird geholt …');
  antworten({ hourly: { time: [Date.parse('2026-06-15T12:00') / 1000], temperature_2m: [21] } });
  await bis(() => /^Wetter gespeichert, 12:00 Uhr/.test(texte('.meldung')[0] ?? ''));
  expect(await t.eintraege()).toMatchObject([{ artName: 'Wetter' }, { artName: 'Abfahrt' }]);
});

test('the weather is refused beyond the end of a trip, and the button does not wait for ever', async () => {
  const t = await mitRhythmus(0);
  t.online();
  await warten(48 * 3600);
  // The first fix is two days old by now, so a new one is sent.
  t.stehen();
  expect(await tippen('Wetter')).toContain('Die Aktivität war bis 15.06.2026.');
});

test('the speed is entered in the rhythm, only under way, and without a stir', async () => {
  const t = await mitRhythmus(30);
  await t.fahren(6);
  expect([await t.eintraege(), t.dienst.mock.calls]).toEqual([[], []]);
  await tippen('Abfahrt');
  const cockpit = finde('.cockpit');
  // The queues work in real time: the clock must not run away from an entry that waits in one.
  const imHaus = vi.spyOn(navigator, 'locks', 'get').mockReturnValue(undefined as never);
  // Seventy fixes half a minute apart take 35 minutes, from 12:03 to 12:38: room for two entries
  // 30 minutes apart.
  await t.fahren(70);
  imHaus.mockRestore();
  expect(await t.zeiten('Geschwindigkeit')).toEqual(['12:04', '12:34']);
  expect(cockpit.isConnected).toBe(true);
  // The weather was tried in vain every ten minutes.
  expect(t.dienst).toHaveBeenCalledTimes(4);
});

test('what another window has entered in the rhythm is not entered a second time', async () => {
  const t = await mitRhythmus(30);
  await tippen('Abfahrt');
  await t.tuer.ereignisartenSichern([
    { bezeichnung: 'Wetter' },
    { bezeichnung: 'Geschwindigkeit' },
  ]);
  // Written past the page, whose loaded events know nothing of them. The timer finds an entry due,
  // reads the logbook again and stops there, before it asks the service.
  for (const art of ['Wetter', 'Geschwindigkeit']) await idVon(t.tuer.ereignisSchnell(t.id, art));
  const imHaus = vi.spyOn(navigator, 'locks', 'get').mockReturnValue(undefined as never);
  await t.fahren(10);
  imHaus.mockRestore();
  expect(await t.zeiten('Geschwindigkeit')).toEqual(['12:00']);
  expect(t.dienst).not.toHaveBeenCalled();
});

test('the last evening, on which nobody closed the day, gets its figures in the morning', async () => {
  const t = await mitRhythmus(0);
  await tippen('Abfahrt');
  await t.fahren(10);
  await tippen('Ankunft');
  // From 12:05 to 08:05 of the next day, without running the timers in between.
  vi.setSystemTime(Date.now() + 20 * 3_600_000);
  await oeffnen(t.adresse);
  await warten(10);
  const geschwindigkeit = async () =>
    (await t.tuer.ereignisStaende(t.id)).map(({ aktuell }) => aktuell.werte.text ?? '').join();
  await expect.poll(geschwindigkeit).toContain('Geschwindigkeit (Tagesabschluss)');
});

test('the automatic weather is told, and does not free the buttons of an action that runs', async () => {
  const t = await mitRhythmus(30);
  t.online();
  await tippen('Abfahrt');
  await warten(5);
  await bis(() => /^Wetter automatisch gespeichert, 12:00 Uhr/.test(texte('.meldung')[0] ?? ''));

  await t.fahren(59);
  // This arrival never finishes, so its button stays at work while the next weather falls due.
  vi.spyOn(t.tuer, 'ereignisSchnell').mockReturnValueOnce(new Promise(() => {}));
  const beschaeftigt = knopf('Ankunft');
  beschaeftigt.click();
  // After 29.5 minutes these two more cross the half hour, and the second weather is written.
  await t.fahren(4);
  await bis(async () => (await t.zeiten('Wetter')).length === 2);
  expect(beschaeftigt.isConnected).toBe(true);
});
