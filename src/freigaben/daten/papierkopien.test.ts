/*
 * Plays the passing on of vehicle papers between an owner, Anna, and a borrower, Kim, over a
 * simulated network. Each test starts with a boat already lent and a kind of proof to file papers
 * under. `uebergeben` runs the owner's side and then the borrower's, and its pair of numbers,
 * given and fetched, is what the tests mostly compare. The first round usually yields nothing,
 * because it is Kim's run that gives his device a key.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { idVon } from '../../anwendung/beispiele/tuer.ts';
import type { Daten } from '../../daten.ts';
import type { Rohwerte } from '../../kern/regeln/werte.ts';
import { BREITE, kameranotizen } from '../../papiere/beispiele/foto.ts';
import { ANNA, KIM, Leihnetz, verleihen } from '../beispiele/leihe.ts';

const BRIEF = 'Zulassungsbescheinigung';

let netz: Leihnetz;
let anna: Daten;
let kim: Daten;
let boot: string;
let leihboot: string;
let art: string;

beforeEach(async () => {
  netz = await Leihnetz.knuepfen();
  [anna, kim] = [await netz.geraet(ANNA), await netz.geraet(KIM)];
  ({ boot, leihboot } = await verleihen(anna, kim));
  art = await idVon(
    anna.nachweisartAnlegen({ bezeichnung: BRIEF, gehoertZu: 'fahrzeug', hatAblauf: 'ja' }),
  );
});
afterEach(() => netz.beenden());

function papier(werte: Rohwerte = {}): Promise<string> {
  return idVon(anna.nachweisAnlegen('fahrzeug', boot, art, werte));
}

/** Both sides, as their timers do it. */
async function uebergeben() {
  // The owner goes first, so a copy given in this round can be fetched in the same one. Forcing
  // gets past the waiting times between runs.
  const geben = await anna.leihPapiereAbgleichen({ erzwingen: true });
  return [geben.gegeben, (await kim.leihPapiereAbgleichen({ erzwingen: true })).geholt];
}

const nummern = async () =>
  (await kim.leihPapiere(leihboot)).map(({ aktuell }) => aktuell.werte['nummer']);

test('the owner’s papers open on the borrower’s device alone, and go once', async () => {
  // The camera notes are put into the file to show below that they don't travel along.
  const inhalt = ['GIF89a Scan vom Brief', kameranotizen()];
  const datei = new File(inhalt, 'brief.jpg', { type: 'image/jpeg' });
  await papier({ nummer: 'B-4711', gueltigBis: '2030-01-01', notiz: 'Privat', datei });
  // Before Kim's device has a key, nobody could seal anything for it.
  expect(await uebergeben()).toEqual([0, 0]);
  // Kim's run in the first round left a key with the service, so now the copy can be sealed and
  // fetched.
  expect(await uebergeben()).toEqual([1, 1]);
  expect(await kim.leihPapiere(leihboot)).toMatchObject([
    {
      aktuell: { werte: { nummer: 'B-4711', gueltigBis: '2030-01-01' } },
      art: { aktuell: { werte: { bezeichnung: BRIEF } } },
      status: { status: 'gueltig' },
      datei: { name: 'brief.jpg', mime: 'image/jpeg', groesse: datei.size },
    },
  ]);
  const scan = (await kim.leihPapierDatei(leihboot, 0))?.inhalt as Blob;
  // The size is unchanged although the camera notes are gone, so they must be blanked out in
  // place, not cut away.
  expect([scan.type, scan.size]).toEqual(['image/jpeg', datei.size]);
  expect(await scan.text()).toMatch(/^GIF89a Scan vom Brief/);
  expect(await scan.text()).not.toContain(BREITE);
  expect(await kim.leihPapierStand(leihboot)).toMatchObject({ da: true, vollstaendig: true });
  // Binary uploads are decoded to text, or a file sent in the clear would escape the search below.
  const gesendet = netz.anfragen.map(({ inhalt }) =>
    inhalt instanceof Uint8Array ? new TextDecoder().decode(inhalt) : JSON.stringify(inhalt),
  );
  for (const geheim of ['B-4711', 'Privat', 'Scan vom Brief']) {
    expect(gesendet.join()).not.toContain(geheim);
  }
  expect(await uebergeben()).toEqual([0, 0]);
});

test('a changed paper goes again, a changed note does not, and describing reads no file', async () => {
  const id = await papier({ nummer: '1', datei: new Blob(['x']) });
  await uebergeben();
  await uebergeben();
  // Set up only after the first copy has gone, so that reads for sealing it don't count.
  const lesen = vi.spyOn(Blob.prototype, 'arrayBuffer');
  // The number stays the same, and the note is not part of what the borrower gets, so the state of
  // the copy doesn't change.
  await anna.nachweisAendern(id, { nummer: '1', notiz: 'neu' });
  expect(await uebergeben()).toEqual([0, 0]);
  expect(lesen).not.toHaveBeenCalled();
  lesen.mockRestore();
  await anna.nachweisAendern(id, { nummer: '2' });
  expect(await uebergeben()).toEqual([1, 1]);
  expect(await nummern()).toEqual(['2']);
});

test('a device that lacks a scan never takes away a complete copy', async () => {
  const id = await papier({ nummer: '1', datei: new Blob(['x']) });
  await uebergeben();
  await uebergeben();
  const [scan] = await anna.speicher.wo('nachweisdateien', 'nachweisId', id);
  // The record of the scan stays but its content is missing, which makes the new copy incomplete.
  // The changed number alone would otherwise send it.
  if (scan) await anna.speicher.speichern('nachweisdateien', { ...scan, inhalt: null });
  await anna.nachweisAendern(id, { nummer: '2' });
  expect(await uebergeben()).toEqual([0, 0]);
  expect(await nummern()).toEqual(['1']);
  // Nor does a new device on which the papers have not arrived yet.
  await anna.rcSchreiben({ abgleich: null });
  // Without a first synchronisation the owner's side stops before it asks the service, and that
  // counts as success.
  expect(await anna.leihPapiereGeben()).toEqual({ ok: true, gegeben: 0 });
});

test('two devices that see different papers for good do not drive each other out for ever', async () => {
  const id = await papier({ nummer: '1' });
  const tablet = await netz.geraet(ANNA);
  await tablet.abgleichAusfuehren();
  // The number is private, and without a keyword it stays on the first device.
  await anna.abgleichAusfuehren();
  await tablet.abgleichAusfuehren();
  await uebergeben();
  const geben = async () => [
    (await anna.leihPapiereGeben()).gegeben,
    (await tablet.leihPapiereGeben()).gegeben,
  ];
  // The phone sends its copy with the number; the tablet sees a different state at the service and
  // replaces it with its own.
  expect(await geben()).toEqual([1, 1]);
  // The phone finds its copy replaced but sent the same state less than an hour ago, so it holds
  // back. The tablet's state is the one at the service.
  expect(await geben()).toEqual([0, 0]);
  await anna.nachweisAendern(id, { nummer: '2' });
  // A new number makes a state that the phone has not sent before, so it goes at once, while the
  // tablet still holds back.
  expect(await geben()).toEqual([1, 0]);
});

test('a copy that breaks off leaves the earlier one, and comes whole with the next run', async () => {
  const id = await papier({ nummer: '1', datei: new Blob(['x']) });
  await uebergeben();
  await uebergeben();
  await anna.nachweisAendern(id, { nummer: '2' });
  // First the owner's upload fails, so no new copy comes about. Then the upload succeeds but Kim's
  // download fails, so the new copy waits at the service while he keeps the old one.
  for (const pfad of ['PUT /leihpapier/datei', 'GET /geteilt/papierdatei']) {
    netz.stoerung = (ruf, tun) => (ruf === pfad ? Promise.reject(new TypeError('weg')) : tun());
    await uebergeben();
    expect(await nummern()).toEqual(['1']);
  }
  netz.stoerung = (_, tun) => tun();
  await uebergeben();
  expect(await nummern()).toEqual(['2']);
});

test('a full device does not fetch the same files again with every run', async () => {
  await papier({ nummer: '1', datei: new Blob(['x']) });
  await uebergeben();
  const schreiben = vi.spyOn(kim, 'einstellungSchreiben');
  // Only the first write fails, the one that would store the fetched copy.
  schreiben.mockRejectedValueOnce(new DOMException('Full', 'QuotaExceededError'));
  // The copy is given once, in the first of three rounds, and Kim stores it in none. The single
  // file request checked next shows that he doesn't retry at once.
  for (let i = 0; i < 3; i++) expect(await uebergeben()).toEqual([i === 0 ? 1 : 0, 0]);
  expect(netz.gerufen('/geteilt/papierdatei')).toBe(1);
  // An hour later the fetch is tried again and succeeds. Only `Date` is faked, so real timers keep
  // running, and the clock is restored even if the round fails.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
  expect(await uebergeben().finally(() => vi.useRealTimers())).toEqual([0, 1]);
});

test('a new key of the borrower gets a copy of its own, and the largest file goes along', async () => {
  // 20 * 1024 * 1024 is 20,971,520 bytes.
  const datei = new Blob([new Uint8Array(20 * 1024 * 1024)]);
  await papier({ nummer: '1', datei });
  await uebergeben();
  await uebergeben();
  await kim.leihSchluesselSichern({ neu: true });
  // The papers are unchanged, but the key's fingerprint is part of the copy's state, so a new key
  // alone makes the owner send again.
  expect(await uebergeben()).toEqual([1, 1]);
  expect((await kim.leihPapierDatei(leihboot, 0))?.inhalt).toHaveProperty('size', datei.size);
});

test('unless forced, a run comes every two minutes, and the owner asks every fifteen', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  // Moves the clock on, then tells whether the run was skipped and how often the owner's side
  // asked the service.
  const nach = async (minuten: number) => {
    vi.setSystemTime(Date.now() + minuten * 60_000);
    const vorher = netz.gerufen('/leihpapier/auftraege');
    const { uebersprungen } = await anna.leihPapiereAbgleichen();
    return [uebersprungen === true, netz.gerufen('/leihpapier/auftraege') - vorher];
  };
  try {
    // The steps add up to minutes 0, 1, 2 and 16. Minute 1 is too soon for a run. Minute 2 allows
    // one, but the owner's part still rests. At minute 16 its fifteen minutes since minute 0 are
    // over, so it asks again.
    const zeiten = [0, 1, 1, 14];
    const gelaufen = [];
    for (const minuten of zeiten) gelaufen.push(await nach(minuten));
    expect(gelaufen).toEqual([
      [false, 1],
      [true, 0],
      [false, 0],
      [false, 1],
    ]);
    await anna.rcSchreiben({
      verleihBelegung: [{ fahrzeugId: boot, ab: '', bis: '2026-07-20', email: KIM }],
    });
    expect(await nach(2)).toEqual([false, 1]);
  } finally {
    vi.useRealTimers();
  }
});
