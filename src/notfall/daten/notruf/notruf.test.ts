/*
 * Plays the way of an alarm between devices of one account against a single test service that the
 * tests share. The boat comes from `segeltoern`; a second device from `neueTuer` learns of the
 * case by signing in with the same address, or by reading the code. Alarms can stay with an
 * account from test to test, so a test that expects exactly one in the service's list, or takes
 * its first, has an address to itself or runs before the others, as the opening one does.
 * Elsewhere the case is searched by its `kennung`.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Testdienst } from '../../../../dienst/beispiele/dienst.ts';
import { gelungen, idVon, neueTuer, offenesFach } from '../../../anwendung/beispiele/tuer.ts';
import { segeltoern } from '../../../cockpit/daten/seemannschaft/beispiele/segeltoern.ts';
import type { Daten } from '../../../daten.ts';
import { kontoAnfrageStandard } from '../../../konto/daten/anfrage.ts';

const HIER = { breite: 54.20575, laenge: 8.5, genauigkeit: 5 };

let dienst: Testdienst;

beforeAll(async () => {
  // The service's clock stands still at noon, local time, as the string names no zone.
  dienst = await Testdienst.starten({ jetzt: () => Date.parse('2026-06-15T12:00') });
});
afterAll(() => dienst.beenden());

/**
 * The address has to be stored before a code can be asked for. The service hands the code back in
 * its answer, so no mail is needed. Returns the device it was given, so that a new one can be
 * signed in within an expression.
 */
async function anmelden(tuer: Daten, email = 'anna@example.org'): Promise<Daten> {
  Object.assign(tuer, { geheimfach: offenesFach() });
  gelungen(await tuer.kontoDienstSpeichern(dienst.adresse));
  const { entwicklungsCode } = gelungen(await tuer.kontoCodeAnfordern({ email }));
  gelungen(await tuer.kontoCodePruefen({ email, code: entwicklungsCode }));
  return tuer;
}

async function alarm(email?: string) {
  const toern = await segeltoern();
  await anmelden(toern.tuer, email);
  const fall = await idVon(toern.tuer.personUeberBord(toern.id, { position: HIER }));
  // A function, so that each call reads the logbook as it is by then.
  const zeilen = async () =>
    (await toern.tuer.ereignisStaende(toern.id)).filter(({ aktuell }) =>
      String(aktuell.werte.text).startsWith('Notruf abgesetzt um'),
    );
  return { ...toern, fall, zeilen };
}

test('a second device calls for help, and the boat notes it once, however often it hears of it', async () => {
  const { tuer, fall, zeilen } = await alarm();
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ ok: true, neu: true });
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ ok: true, neu: false });
  const zweites = await anmelden(neueTuer());
  const { lagen } = await zweites.mobLagen();
  expect(lagen).toMatchObject([{ kennung: fall, eigen: false, daten: HIER_IM_ALARM }]);
  const [lage] = lagen;
  if (!lage) throw new Error('no alarm');
  expect(await zweites.mobQrAbgesetzt(lage)).toMatchObject({ gesendet: true });
  const eigene = (await tuer.mobLagen()).lagen;
  // Two runs at once stand for two windows. Both may find the call not yet noted, but only the one
  // whose `mobAkteSpeichern` reports a change writes the line. The third run then meets `notruf:
  // 'ja'`.
  await Promise.all([tuer.mobSignalPflegen(eigene), tuer.mobSignalPflegen(eigene)]);
  await tuer.mobSignalPflegen(eigene);
  expect(await zeilen()).toHaveLength(1);
  gelungen(await tuer.mobBeenden(fall, { position: HIER }));
  const beendete = (await tuer.mobLagen()).lagen;
  expect(beendete).toMatchObject([{ endeMs: expect.any(Number) }]);
  // The case no longer runs and the service doesn't list it as ended, so this run reports the end,
  // which the second device then sees.
  await tuer.mobSignalPflegen(beendete);
  expect((await zweites.mobLagen()).lagen).toMatchObject([{ beendet: true }]);
});

/**
 * The first test can use this although it stands above, because its body runs only once the whole
 * module has been evaluated.
 */
const HIER_IM_ALARM = { breite: HIER.breite, laenge: HIER.laenge, uebung: false };

test('what the boat learns of the place after its press reaches who has heard of the alarm', async () => {
  const toern = await segeltoern();
  const tuer = await anmelden(toern.tuer, 'ben@example.org');
  const fall = await idVon(tuer.personUeberBord(toern.id));
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ neu: true });
  const zweites = await anmelden(neueTuer(), 'ben@example.org');
  const dort = async () => (await zweites.mobLagen()).lagen.find(({ kennung }) => kennung === fall);
  expect(await dort()).toMatchObject({ daten: { breite: null } });
  const zeitMs = Date.parse(toern.uhr.jetzt());
  await tuer.mobOrtNachtragen(fall, { ...HIER, zeitMs, geschwindigkeit: 0, kurs: null });
  // A repeated send reuses the data kept in `mobSignal`. Noting the place has to make them
  // outdated, or the empty place would go out again.
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ ok: true, neu: false });
  expect(await dort()).toMatchObject({ daten: HIER_IM_ALARM });
});

test('a place that is corrected while the alarm is being sent goes out with the next attempt', async () => {
  const toern = await segeltoern();
  const tuer = await anmelden(toern.tuer, 'cleo@example.org');
  const fall = await idVon(tuer.personUeberBord(toern.id));
  const lesen = tuer.mobSignalDaten.bind(tuer);
  // The old data are read first and the place is corrected before they are returned.
  // `mobSignalSenden` takes the version before it reads, so the stale data are kept under the old
  // number and the second attempt makes them anew.
  vi.spyOn(tuer, 'mobSignalDaten').mockImplementationOnce(async (id) => {
    const alte = await lesen(id);
    const zeitMs = Date.parse(toern.uhr.jetzt());
    await tuer.mobOrtNachtragen(fall, { ...HIER, zeitMs, geschwindigkeit: 0, kurs: null });
    return alte;
  });
  for (let i = 0; i < 2; i++) await tuer.mobSignalSenden(fall);
  const { lagen } = await tuer.mobLagen();
  expect(lagen[0]?.daten).toMatchObject(HIER_IM_ALARM);
});

test('a clock that is put right without a network leaves the time of the service as it was told', async () => {
  const { tuer, uhr } = await segeltoern();
  const dienstMs = () => Date.parse(uhr.jetzt()) + (tuer.dienstVersatz ?? 0);
  const jetzt = Date.parse(uhr.jetzt());
  // An hour ahead; then the device sleeps for a while.
  tuer.dienstzeitMerken(jetzt - 3_600_000, jetzt);
  uhr.weiter({ minuten: 20 });
  tuer.uhrPruefen();
  // 20 minutes on, less the hour that the device is ahead: 40 minutes before `jetzt`.
  expect(dienstMs()).toBe(jetzt - 40 * 60_000);
  uhr.weiter({ minuten: -60 });
  tuer.uhrPruefen();
  tuer.uhrPruefen();
  // The device itself now stands at 20 - 60 = -40 minutes, so the offset must have shrunk from an
  // hour to about nothing, and the second check must not shift it again.
  expect(Math.abs(dienstMs() - jetzt + 40 * 60_000)).toBeLessThan(1000);
});

test('when the call went out is told in the time of the service, and noted in that of the boat', async () => {
  const { tuer, fall, zeilen } = await alarm('dora@example.org');
  await tuer.mobSignalSenden(fall);
  const zweites = await anmelden(neueTuer(), 'dora@example.org');
  const [lage] = (await zweites.mobLagen()).lagen;
  if (!lage) throw new Error('no alarm');
  // One clock is an hour ahead, and the other one two.
  Object.assign(zweites, { jetzt: () => '2026-06-15T12:00:00.000Z', dienstVersatz: -3_600_000 });
  // The service's 11:00Z is 11 + 2 = 13:00Z on the boat's clock, which reads 15:00 in a zone two
  // hours ahead of UTC.
  Object.assign(tuer, { dienstVersatz: -7_200_000 });
  await zweites.mobQrAbgesetzt(lage);
  // Built by hand: the second device read this alarm as not its own, which `mobSignalPflegen`
  // would skip, and `mobLagen` on the boat would measure the offset anew.
  await tuer.mobSignalPflegen([
    { ...lage, eigen: true, abgesetztAm: Date.parse('2026-06-15T11:00Z') },
  ]);
  expect((await zeilen())[0]?.aktuell.werte.text).toBe('Notruf abgesetzt um 15:00:00 Uhr');
  expect((await zweites.mobQrListe())[0]?.abgesetztAm).toBe(Date.parse('2026-06-15T11:00Z'));
});

test('a code carries the alarm without a network, and the first tap is sent when there is one', async () => {
  const { tuer, fall } = await alarm();
  const text = await tuer.mobQrText(fall);
  let netz = false;
  const zweites = neueTuer(undefined, {
    kontoAnfrage: (...anfrage) =>
      netz ? kontoAnfrageStandard(...anfrage) : Promise.reject(new TypeError('Failed to fetch')),
  });
  const merker = await zweites.mobQrUebernehmen(text);
  if (!merker) throw new Error('not read');
  const getippt = await zweites.mobQrAbgesetzt(merker);
  expect(getippt).toMatchObject({ gesendet: false, abgesetztAm: expect.any(Number) });
  netz = true;
  await anmelden(zweites);
  // The boat has not reported its alarm yet.
  await zweites.mobQrNachsenden();
  expect(await zweites.mobQrListe()).toMatchObject([{ gesendet: true }]);
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ neu: true });
  const eigene = (await tuer.mobLagen()).lagen.find(({ kennung }) => kennung === fall);
  // The stored instant of the tap is what was sent, not the time of sending, and it holds though
  // the service heard of the call before the alarm.
  expect(eigene?.abgesetztAm).toBe(getippt.abgesetztAm);
});

test('a second device without any room reads the code and notes the call', async () => {
  const { tuer, fall } = await alarm();
  const zweites = neueTuer();
  // Saving fails as on a full device; the remembered alarm must still be found, since it is
  // written with `auchOhnePlatz`.
  vi.spyOn(zweites.speicher, 'mehrereSpeichern').mockRejectedValue(
    new DOMException('', 'QuotaExceededError'),
  );
  const merker = await zweites.mobQrUebernehmen(await tuer.mobQrText(fall));
  if (!merker) throw new Error('not read');
  const abgesetztAm = expect.any(Number);
  expect(await zweites.mobQrAbgesetzt(merker)).toMatchObject({ abgesetztAm });
  expect(await zweites.mobQrListe()).toMatchObject([{ kennung: fall, abgesetztAm }]);
});

test.each([
  [true, 'is over'],
  [false, 'still runs'],
])('signing out ends the alarm (%s) of a case that %s', async (vorbei) => {
  const { tuer, fall } = await alarm();
  await tuer.mobSignalSenden(fall);
  if (vorbei) gelungen(await tuer.mobBeenden(fall, { position: HIER }));
  await tuer.kontoAbmelden();
  // A fresh device has to look, as the boat is signed out and would get no list.
  const { lagen } = await (await anmelden(neueTuer())).mobLagen();
  expect(lagen.find(({ kennung }) => kennung === fall)?.beendet).toBe(vorbei);
});

test('a page in place of the service has told nobody', async () => {
  const { tuer, fall } = await alarm();
  Object.assign(tuer, { kontoAnfrageFn: async () => ({}) });
  expect(await tuer.mobSignalSenden(fall)).toMatchObject({ ok: false });
  expect(await tuer.mobLagen()).toMatchObject({ ok: false, lagen: [] });
});

test('a remembered alarm goes after two days', async () => {
  const { tuer, uhr } = await segeltoern();
  await tuer.mobQrMerken({ kennung: 'er-1', geraet: 'ge-1', daten: null });
  uhr.weiter({ stunden: 48 });
  // Exactly 48 hours still counts, as the limit is included.
  expect(await tuer.mobQrListe()).toHaveLength(1);
  uhr.weiter({ sekunden: 1 });
  expect(await tuer.mobQrListe()).toEqual([]);
  // `mobQrListe` deletes what is too old while it reads, so the document is gone only after the
  // call above.
  expect(await tuer.einstellungLesen('mobqr-er-1')).toBeNull();
});
