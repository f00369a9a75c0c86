/*
 * Exercises the automatic synchronisation through the data door of a test device, against a test
 * service that notes its requests and can be emptied or disturbed. Time enters the tick as a
 * number, so a test walks through seconds without waiting. Most tests first make a run by hand,
 * because a tick refuses without one, and then a tick at second 0, which creates the state that
 * later ticks compare with. Emptying `anfragen` before a step limits the check to the requests
 * that follow. The middle part changes accounts on one device and checks whose data it then holds
 * to be there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gelungen } from '../../anwendung/beispiele/tuer.ts';
import { Uhr } from '../../anwendung/beispiele/uhr.ts';
import type { Daten } from '../../daten.ts';
import { KEIN_PLATZ } from '../../kern/regeln/ergebnis.ts';
import type { Taktlage } from './automatik.ts';
import { EMAIL as ANNA, Testnetz } from './beispiele/dienst.ts';

let dienst: Testnetz;
let tuer: Daten;
beforeEach(async () => {
  dienst = await Testnetz.knuepfen();
  tuer = await dienst.geraet({ uhr: new Uhr() });
});
afterEach(() => dienst.beenden());

/**
 * Seconds become milliseconds. The first tick of a test also sets `vollAm`, from which the 300
 * seconds until a full run count.
 */
const takt = (sekunde: number, lage: Taktlage = {}) =>
  tuer.abgleichAutomatikTakt({ jetztMs: sekunde * 1000, ...lage });
const BEN = 'ben@example.org';
const schreiben = () => tuer.einstellungSchreiben({ id: 'kartenwahl', wert: Math.random() });

test('the first run is made by hand, also after the service was emptied', async () => {
  expect(await takt(0)).toEqual({ lief: false, grund: 'erster Abgleich von Hand' });
  gelungen(await tuer.abgleichAusfuehren());
  // The refusal at second 0 came before `abfrageAm` was set, so a query is still due. `gpsOffen`
  // starts as true, so `lief` holds even if only the files travel.
  expect(await takt(60)).toMatchObject({ lief: true });
  await dienst.leeren();
  // The query at 60 is exactly one `AUTO_TAKT_MS` old. The foreign epoch stops the tick before any
  // run, and what waits stays open until the run by hand.
  expect(await takt(120)).toMatchObject({ grund: 'Dienst geleert, Abgleich von Hand' });
  expect(await tuer.abgleichUebersicht()).toMatchObject({ offen: 1 });
  gelungen(await tuer.abgleichAusfuehren());
  expect(await tuer.abgleichUebersicht()).toMatchObject({ offen: 0 });
  await tuer.rcSchreiben({ kontoToken: null });
  expect(await takt(180)).toMatchObject({ grund: 'nicht angemeldet' });
});

test('a synchronisation that rests says why, and a missing keyword is asked for', async () => {
  const grund = () => tuer.abgleichRuhe();
  expect([await grund(), await tuer.abgleichGeht()]).toEqual(['erster', false]);
  gelungen(await tuer.abgleichAusfuehren());
  expect(await tuer.abgleichGeht()).toBe(true);
  await tuer.geheimWortEntfernen();
  expect(await grund()).toBe('wort');
  // The run that finds out may be one that nobody has started.
  gelungen(await tuer.geheimWortSetzen('Sturmvogel 8'));
  // This tick meets a count it has not seen and stamps the change with second 0. That makes
  // sending due at 15.
  await takt(0);
  expect(await takt(15)).toMatchObject({ lief: true });
  expect(await grund()).toBe('falschesWort');
  await tuer.geheimWortSetzen('Sturmvogel 7');
  expect(await grund()).toBeNull();
  await dienst.leeren();
  // 60 seconds after the query at 15, so the service is asked again. Its new epoch lands in
  // `auto.epocheDort`, and `abgleichGeht` finds that it differs from the one on the device.
  await takt(75);
  expect([await grund(), await tuer.abgleichGeht()]).toEqual(['vonHand', false]);
  gelungen(await tuer.abgleichAusfuehren());
  expect(await grund()).toBeNull();
  // Emptied while a run is under way.
  const nochLeer = () => !dienst.anfragen.slice(0, -1).includes('GET /abgleich/aenderungen');
  dienst.anfragen.length = 0;
  dienst.stoerung = async (pfad, tun) => {
    // `nochLeer` leaves out the newest entry of `anfragen`, so the service is emptied at the first
    // request for changes and not again at a later one.
    if (pfad.includes('/aenderungen') && nochLeer()) await dienst.leeren();
    return tun();
  };
  expect(await tuer.abgleichAusfuehren()).toMatchObject({ ok: false });
  expect(await grund()).toBe('vonHand');
  gelungen(await tuer.abgleichAusfuehren());
  // As after a restore.
  await tuer.rcSchreiben({ abgleich: null });
  // A state of null counts as given up and yields 'vonHand'. Only undefined, as at the start of
  // this test, yields 'erster'.
  expect(await grund()).toBe('vonHand');
  dienst.stoerung = () => Promise.reject(Object.assign(new Error('Nein.'), { status: 401 }));
  await tuer.abgleichAusfuehren();
  expect(await grund()).toBe('anmeldung');
  // Without a sign-in `abgleichRuhe` looks at `anmeldungVerloren` alone, so clearing that flag is
  // enough to end the reminder.
  await tuer.kontoVerzichten();
  expect(await grund()).toBeNull();
});

/**
 * Does not sign out first. Where a test calls it with Anna still signed in, `kontoAnmeldungMerken`
 * has to replace one account by the other directly.
 */
const als = async (email: string) => {
  const { entwicklungsCode: code } = gelungen(await tuer.kontoCodeAnfordern({ email }));
  gelungen(await tuer.kontoCodePruefen({ email, code }));
};
const alsBen = () => als(BEN);

test.each([
  'synchronised',
  'never synchronised',
  'restored from a backup',
  'synchronised by an older version',
])('no data goes from one account into another without a question: %s', async (vorher) => {
  // With a person on it the device no longer counts as empty. Otherwise Ben's sign-in would write
  // him down as the owner, and there would be nothing to ask.
  gelungen(await tuer.personAnlegen({ bezeichnung: 'Anna' }));
  if (vorher !== 'never synchronised') gelungen(await tuer.abgleichAusfuehren());
  if (vorher.startsWith('restored')) await tuer.rcSchreiben({ abgleich: null });
  if (vorher.endsWith('older version')) await tuer.rcSchreiben({ datenVon: null });
  // Can leave an epoch of Anna's account in `auto.epocheDort`, which the sign-in of Ben must
  // reset.
  await takt(0);
  await alsBen();
  const { fremdeDaten } = await tuer.kontoEinstellung();
  expect(fremdeDaten).toEqual({
    von: vorher.endsWith('older version') ? null : ANNA,
    gemischt: false,
  });
  // `abgleichRuhe` checks for foreign data before it looks at the state of the last run, so all
  // four histories give the same reason.
  expect(await tuer.abgleichRuhe()).toBe('fremd');
  dienst.anfragen.length = 0;
  expect(await tuer.wacheAbgleichen()).toEqual({ grund: 'erster' });
  expect(await tuer.abgleichAusfuehren()).toMatchObject({ ok: false, erster: true });
  expect(await tuer.leihSynchronisieren({ erzwingen: true })).toMatchObject({ keinKonto: true });
  await takt(60);
  expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
  // Signed in again, the owner goes on as if nothing had been.
  await dienst.anmelden(tuer);
  if (vorher === 'synchronised') expect(await tuer.abgleichRuhe()).toBeNull();
  gelungen(await tuer.abgleichAusfuehren());
  // What has been laid together is asked about on the way back too.
  await alsBen();
  // `zusammenlegen` names the account that is signed in. The next run succeeds without it, so the
  // consent is needed only once.
  gelungen(await tuer.abgleichAusfuehren(undefined, { zusammenlegen: BEN }));
  gelungen(await tuer.abgleichAusfuehren());
  await dienst.anmelden(tuer);
  expect((await tuer.kontoEinstellung()).fremdeDaten).toEqual({ von: BEN, gemischt: false });
});

// The last column is what `fremdeDaten` answers when Anna signs in at the end. With null her run
// needs no consent.
test.each([
  ['nobody’s', 'only looks', null],
  ['nobody’s', 'types something', { von: BEN, gemischt: true }],
  ['nobody’s', 'has signed in with an earlier version', { von: BEN, gemischt: true }],
  ['the owner’s', 'only looks', null],
  ['the owner’s', 'types something', { von: BEN, gemischt: true }],
])(
  'where the data is %s, and a guest %s, its owner is asked about the guest alone',
  async (wessen, tut, frage) => {
    gelungen(await tuer.personAnlegen({ bezeichnung: 'Anna' }));
    if (wessen !== 'nobody’s') gelungen(await tuer.abgleichAusfuehren());
    await tuer.kontoAbmelden();
    // As on a device that never had an account.
    if (wessen === 'nobody’s') await tuer.rcSchreiben({ datenVon: null });
    await alsBen();
    expect(await tuer.abgleichRuhe()).toBe(wessen === 'nobody’s' ? 'erster' : 'fremd');
    // As the cockpit does for whoever opens it.
    await tuer.wasserArtenSichern();
    if (tut === 'types something') gelungen(await tuer.personAnlegen({ bezeichnung: 'Ben' }));
    const fremde = async () => (await tuer.kontoEinstellung()).fremdeDaten;
    const beimGast = { von: ANNA, gemischt: tut === 'types something' };
    // `gemischt` follows from what the guest has typed. What `wasserArtenSichern` does for him
    // beforehand does not count.
    expect(await fremde()).toEqual(wessen === 'nobody’s' ? null : beimGast);
    await tuer.kontoAbmelden();
    if (tut.endsWith('version')) {
      // Without `eintraegeVorher` and without a state of synchronisation, `nurAngemeldet` does not
      // believe the noted owner. When Anna signs in, `datenVon` goes from Ben to null and he moves
      // into `gaeste`, hence the question about him.
      await tuer.rcSchreiben({ datenVon: BEN, eintraegeVorher: undefined });
    }
    // Entered while nobody is signed in. In the rows with 'only looks' Anna is still asked
    // nothing, so such an entry makes no guest.
    gelungen(await tuer.personAnlegen({ bezeichnung: 'Ole' }));
    await als(ANNA);
    expect(await fremde()).toEqual(frage);
    expect(await tuer.abgleichAusfuehren()).toMatchObject({ ok: !frage });
    gelungen(await tuer.abgleichAusfuehren(undefined, { zusammenlegen: ANNA }));
    expect(await fremde()).toBeNull();
    await alsBen();
    expect(await fremde()).toEqual({ von: ANNA, gemischt: false });
  },
);

// After the description come the account signed in during the restore, the owner noted on the
// device at that moment, and the question expected afterwards.
test.each([
  ['beside the data of another account', BEN, ANNA, { von: ANNA, gemischt: true }],
  ['beside that of one that nobody has noted', BEN, null, { von: null, gemischt: true }],
  ['with an account', BEN, BEN, null],
  ['without an account', null, null, null],
])('a backup that is restored %s answers no question', async (_, email, datenVon, frage) => {
  gelungen(await tuer.personAnlegen({ bezeichnung: 'Anna' }));
  gelungen(await tuer.abgleichAusfuehren());
  const gelesen = await tuer.sicherungLesen((await tuer.sicherungErzeugen()).bytes);
  await tuer.kontoAbmelden();
  if (email) {
    await alsBen();
    await tuer.rcSchreiben({ datenVon });
  }
  await tuer.sicherungEinspielen(gelesen);
  if (!email) await alsBen();
  expect((await tuer.kontoEinstellung()).fremdeDaten).toEqual(frage);
  if (!frage) return;
  await dienst.anmelden(tuer);
  expect((await tuer.kontoEinstellung()).fremdeDaten).toEqual({ von: BEN, gemischt: true });
});

test('who signs in with another account on an empty device sees that nothing is there yet', async () => {
  // Writes a setting only. With no person and no vehicle the device counts as empty, so Ben
  // becomes its owner and is not asked about Anna, yet his first run remains one by hand.
  await schreiben();
  gelungen(await tuer.abgleichAusfuehren());
  await takt(0);
  await tuer.kontoAbmelden();
  await alsBen();
  expect(await tuer.abgleichUebersicht()).toMatchObject({ letzter: null, offen: 2 });
  dienst.anfragen.length = 0;
  expect(await tuer.wacheAbgleichen()).toEqual({ grund: 'erster' });
  expect(dienst.anfragen).not.toContain('POST /abgleich/senden');
  gelungen(await tuer.abgleichAusfuehren());
  expect(await tuer.abgleichUebersicht()).toMatchObject({ offen: 0 });
  expect(await tuer.wacheAbgleichen()).toEqual({ grund: 'ok' });
});

test('a full device does not fetch the same page with every tick', async () => {
  gelungen(await tuer.abgleichAusfuehren());
  await takt(0);
  gelungen(await (await dienst.geraet()).abgleichAusfuehren());
  await schreiben();
  const voll = vi.spyOn(tuer.speicher, 'abgleichSchreiben').mockImplementation(async () => {
    throw new DOMException('Disk full.', 'QuotaExceededError');
  });
  // Notes the change at 5, so sending is due at 20. That run fails for want of room and sets
  // `vollSeit`, which blocks the tick at 25, well within the 300 seconds.
  await takt(5);
  expect(await takt(20)).toMatchObject({ ergebnis: { fehler: { allgemein: KEIN_PLATZ } } });
  expect(await takt(25)).toMatchObject({ grund: 'kein Platz' });
  voll.mockRestore();
  // A changed count clears `vollSeit` at once. The tick at 30 sees it, and 15 seconds later the
  // run goes through.
  await schreiben();
  await takt(30);
  expect(await takt(45)).toMatchObject({ lief: true });
});

test('a clock that was a year ahead and is set right silences nothing', async () => {
  const jahr = 365 * 24 * 3600;
  gelungen(await tuer.abgleichAusfuehren());
  await takt(jahr);
  expect(await takt(jahr + 15)).toMatchObject({ lief: true });
  await schreiben();
  expect(await takt(jahr + 20)).toMatchObject({ grund: 'nichts faellig' });
  // Measured from the change noted at `jahr + 20`, the difference is negative. `istHer` takes its
  // absolute value, almost a year, so sending is due at once.
  expect(await takt(5)).toMatchObject({ lief: true, ergebnis: { gesendet: 1 } });
});

test('changes go together, 15 seconds after the tick that has seen the last one', async () => {
  gelungen(await tuer.abgleichAusfuehren());
  await takt(0);
  expect(await takt(15)).toMatchObject({ lief: true });
  await schreiben();
  expect(await takt(20)).toMatchObject({ grund: 'nichts faellig' });
  await schreiben();
  // The second write was seen at 25 and restarted the wait. At 35 only 10 seconds have passed, and
  // 40 is the first tick that may send.
  for (const sekunde of [25, 30, 35]) {
    expect(await takt(sekunde)).toMatchObject({ grund: 'nichts faellig' });
  }
  expect(await takt(40, { formularOffen: true })).toMatchObject({ grund: 'formular' });
  expect(await takt(40, { online: false })).toMatchObject({ grund: 'offline' });
  expect(await takt(40, { sichtbar: false })).toMatchObject({ grund: 'unsichtbar' });
  dienst.stoerung = () => {
    throw new TypeError('Failed to fetch');
  };
  // A failed tick leaves `offen` set and the time of the change as it was, so the one at 45 sends
  // without a new wait.
  expect(await takt(40)).toMatchObject({ grund: 'fehler', ergebnis: { offline: true } });
  dienst.stoerung = (_, tun) => tun();
  expect(await takt(45)).toMatchObject({ lief: true, ergebnis: { gesendet: 1 } });
  expect(await takt(50)).toMatchObject({ grund: 'nichts faellig' });
});

test('what waits leaves when the application goes to the background, with no question too many', async () => {
  gelungen(await tuer.abgleichAusfuehren());
  await takt(0);
  await takt(15);
  await schreiben();
  expect(await takt(20)).toMatchObject({ grund: 'nichts faellig' });
  dienst.anfragen.length = 0;
  expect(await takt(21, { abschied: true })).toMatchObject({ ergebnis: { gesendet: 1 } });
  // A hurried tick with something to send skips its own query, since the run asks for the same
  // number. Otherwise that GET would stand here twice.
  expect(dienst.anfragen.slice(0, 2)).toEqual(['GET /abgleich/stand', 'POST /abgleich/senden']);
  // Even a farewell finds nothing: the run cleared `offen`, and its own writes have not moved the
  // count of changes.
  expect(await takt(23, { abschied: true })).toMatchObject({ grund: 'nichts faellig' });
});

test('with nothing new only one number is asked for, once a minute, and tracks travel alone', async () => {
  gelungen(await tuer.abgleichAusfuehren());
  await takt(0);
  await takt(15);
  dienst.anfragen.length = 0;
  expect(await takt(75)).toMatchObject({ grund: 'kein neuer Stand' });
  expect(dienst.anfragen).toEqual(['GET /abgleich/stand']);
  await tuer.gpsWegSpeichern('ak-1', { punkte: [[54, 10, 1, 0]], verworfen: 0 });
  expect(await takt(80)).toMatchObject({ grund: 'nichts faellig' });
  tuer.abgleichSpurMerken();
  const mitSpur = { lief: true, ergebnis: null, dateien: { ok: true } };
  // The track saved at 80 started nothing. The query due at 135 finds the same number, so files
  // travel without records and `ergebnis` is null.
  expect(await takt(135)).toMatchObject(mitSpur);
  expect(await takt(195)).toMatchObject({ grund: 'kein neuer Stand' });
  tuer.gpsAktiv = true;
  expect(await takt(200, { sofort: true })).toMatchObject(mitSpur);
  // More than `AUTO_VOLL_MS` lies behind the last run of the records, so a full one follows
  // although the service has nothing new.
  expect(await takt(500)).toMatchObject({
    lief: true,
    ergebnis: { ok: true },
    dateien: { ok: true },
  });
});

test('two ticks never run on top of each other', async () => {
  gelungen(await tuer.abgleichAusfuehren());
  // The first call reaches `autoLaeuft = true` before its first await, so the second, started in
  // the same turn, already finds it set.
  const [erster, zweiter] = await Promise.all([takt(0), takt(0)]);
  expect(erster.lief || erster.grund).not.toBe('laeuft');
  expect(zweiter).toMatchObject({ grund: 'laeuft' });
});
