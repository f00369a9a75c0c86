/*
 * Checks how the page and the watch service of the shell share one watch: who raises the alarm,
 * who sends it, and who takes over when the other fails. The service is a set of mocks put into an
 * imitated shell. A test sets what the service reports, lets time pass so that the page asks for
 * it, and then waits until the screen, the stored record or the calls show the result.
 */
import '../../../stil.css';
import { beforeEach, expect, test, vi } from 'vitest';
import { inHuelle } from '../../../anwendung/beispiele/huelle.ts';
import { finde, texte } from '../../../anwendung/beispiele/seiten.ts';
import { bis, warten } from '../../../cockpit/seiten/beispiele/cockpit.ts';
import { alarmanzeige, liegend, MITTE } from './beispiele/liegend.ts';
import { wacheBeenden } from './enden.ts';
import { wache } from './stand.ts';

/**
 * Neither resolves nor rejects, like a service that does not answer at all.
 */
const nie = () => new Promise<never>(() => {});

/** The watch service of the shell: its state is what a test says. */
const Waechter = {
  starten: vi.fn<(angaben: { wache: { seit: number } }) => Promise<object>>(),
  stand: vi.fn<() => Promise<object>>(),
  quittieren: vi.fn(async () => ({})),
  beenden: vi.fn(async () => ({})),
};

beforeEach(() => {
  // This forgets the calls but not the behaviour that a test has set, so the defaults for starting
  // and for the state are set again below.
  vi.clearAllMocks();
  Waechter.starten.mockResolvedValue({});
  meldet({});
  inHuelle({ Waechter });
});

function meldet(stand: object): void {
  // The start time is read at each call, so the report fits whichever watch is running then. What
  // a test passes comes last and wins, such as a service that is down or a fixed start time.
  Waechter.stand.mockImplementation(async () => ({
    stand: { seit: wache.dok?.seit, laeuft: true, ...stand },
  }));
}

const ALARM = { zeitMs: 7, abstand: 84, breite: 54.4994, laenge: 9.9992 };

test('an alarm of the service is shown and kept, and neither sounds nor is sent a second time', async () => {
  const { tuer, starten, abtreiben, dokument } = await liegend();
  const selbst = [vi.spyOn(tuer, 'alarmSenden'), vi.spyOn(tuer, 'wachePositionSenden')];
  const ende = vi.spyOn(tuer, 'wacheFernBeenden');
  await starten();
  expect(Waechter.starten.mock.lastCall?.[0].wache).toMatchObject({ radius: 20, breite: 54.5 });
  await abtreiben();
  // The vehicle has left its circle, but while the service watches, the page only fetches its
  // state and does not judge the fix itself.
  expect(alarmanzeige()).toBeNull();
  meldet({ alarm: ALARM, spur: [[54.4994, 9.9992, 7]], sendeErgebnis: { push: 2, mail: true } });
  await warten(3);
  await bis(async () => Boolean((await dokument())?.alarm));
  expect(alarmanzeige()?.textContent).toContain('Push an 2 Gerät(e); E-Mail gesendet.');
  expect(await dokument()).toMatchObject({ alarm: ALARM, spur: [[54.4994, 9.9992, 7]] });
  alarmanzeige()?.querySelector('button')?.click();
  expect(Waechter.quittieren).toHaveBeenCalledOnce();
  await wacheBeenden('hier');
  expect(Waechter.beenden).toHaveBeenCalled();
  // Ending on this device names the alarm by its time, here the 7 that came from the service, so
  // that the other devices stop showing that one.
  expect(ende).toHaveBeenCalledWith(await tuer.geraetKennung(), ALARM.zeitMs);
  for (const ruf of selbst) expect(ruf).not.toHaveBeenCalled();
});

test('an alarm that was silenced at the notification of the shell is quiet on the screen too', async () => {
  const { starten, dokument } = await liegend();
  await starten();
  meldet({ alarm: ALARM });
  await warten(3);
  await bis(() => alarmanzeige() !== null);
  meldet({ alarm: ALARM, quittiert: true });
  await warten(3);
  await bis(() => alarmanzeige() === null);
  // And stays quiet when the page is opened anew.
  await bis(async () => (await dokument())?.alarm?.quittiert === true);
});

test('the service is handed the watch that begins anew after „Ton aus“', async () => {
  const { gps, starten, dokument } = await liegend();
  await starten();
  const { seit } = (await dokument()) ?? {};
  // The start time is pinned to the first watch: the service goes on reporting the old alarm even
  // after the renewal, and the new record must stay free of it.
  meldet({ seit, alarm: ALARM, quittiert: true });
  await warten(3);
  await bis(async () => (await dokument())?.alarm?.quittiert === true);
  // Six fixes in the circle, a minute apart: the first starts the clock and the sixth comes five
  // minutes later, which is just the time a silenced watch needs before it begins anew.
  for (let minute = 0; minute <= 5; minute++) {
    gps.fix(MITTE);
    await warten(60);
  }
  await bis(async () => (await dokument())?.alarm === null);
  const neue = (await dokument())?.seit;
  expect(neue).not.toBe(seit);
  await bis(() => Waechter.starten.mock.lastCall?.[0].wache.seit === neue);
  expect(Waechter.starten.mock.lastCall?.[0].wache).not.toHaveProperty('alarm');
});

test('a watch that the service has heard to be ended elsewhere ends here', async () => {
  const { starten, dokument } = await liegend();
  await starten();
  // The second field makes the difference: not running and ended closes the watch, while not
  // running alone, as in the next test, makes the page take over.
  meldet({ laeuft: false, beendet: true });
  await warten(3);
  await bis(() => texte('.meldung').includes('Die Wache wurde auf einem anderen Gerät beendet.'));
  expect((await dokument())?.an).toBe(false);
});

test('a service that is down is told, and the page watches until it is up again', async () => {
  const { tuer, starten, abtreiben } = await liegend();
  await starten();
  await warten(6);
  meldet({ laeuft: false });
  // Starting it again fails as well; otherwise the service would be back before the page had to
  // watch.
  Waechter.starten.mockRejectedValue(new Error('no permission'));
  await warten(3);
  await bis(() => finde('.wache-waechter').textContent !== '');
  expect(finde('.wache-waechter').textContent).toContain('Der Android-Wächter läuft nicht.');
  const positionen = vi.spyOn(tuer, 'wachePositionSenden');
  await abtreiben();
  expect(alarmanzeige()?.textContent).toContain('STANDORT-ALARM');
  await bis(() => positionen.mock.calls.length === 1);
  meldet({});
  // The failed attempts are forgotten, so that the one call counted below is the start that
  // succeeds.
  Waechter.starten.mockClear().mockResolvedValue({});
  await warten(30);
  await bis(() => Waechter.starten.mock.calls.length === 1);
  // The alarm was raised by the page while the service was down, and is handed over with the
  // watch. From then on the page must send no more positions, or each would go out twice.
  expect(Waechter.starten.mock.lastCall?.[0].wache).toMatchObject({ alarm: { abstand: 646 } });
  positionen.mockClear();
  await warten(60);
  expect(positionen).not.toHaveBeenCalled();
});

test('while the service does not answer, the page watches by itself', async () => {
  Waechter.starten.mockImplementation(nie);
  const { starten, abtreiben } = await liegend();
  await starten();
  await warten(11);
  await abtreiben();
  expect(alarmanzeige()?.textContent).toContain('STANDORT-ALARM');
});

test('a service that starts after minutes is told anew what it watches, or that it need not', async () => {
  // Holds the resolver of the latest start, so that the test decides when the service answers.
  let erlaubt = (_: object) => {};
  Waechter.starten.mockImplementation(() => new Promise((weiter) => (erlaubt = weiter)));
  const { starten } = await liegend();
  await starten();
  await warten(11);
  expect(wache.nativ).toBe(false);
  Waechter.beenden.mockClear();
  Waechter.starten.mockClear();
  const spaet = erlaubt;
  // Set before the late answer is given, so that the start which follows it succeeds at once.
  Waechter.starten.mockResolvedValue({});
  spaet({});
  await bis(() => Waechter.starten.mock.calls.length === 1);
  // The late answer belongs to a start the page had given up: the service is stopped once and
  // started anew with the watch as it is now.
  expect(Waechter.beenden).toHaveBeenCalledOnce();
  expect(wache.nativ).toBe(true);

  Waechter.starten.mockImplementation(() => new Promise((weiter) => (erlaubt = weiter)));
  await warten(60);
  await bis(() => Waechter.starten.mock.calls.length === 2);
  await wacheBeenden('hier');
  // Ending the watch may have called this already; only the stop that follows the late start is to
  // count.
  Waechter.beenden.mockClear();
  erlaubt({});
  await bis(() => Waechter.beenden.mock.calls.length === 1);
});
